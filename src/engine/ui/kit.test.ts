import { beforeEach, expect, test } from 'vitest';
import '../kit.ts';
import { clock, onError } from '../clock.ts';
import { Group } from '../display/Group.ts';
import { HorizontalLayout, TileLayout, VerticalLayout } from '../display/layout.ts';
import { Picture } from '../display/Picture.ts';
import { stage } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import { resources } from '../resources.ts';
import { theme } from '../skin/theme.ts';
import { advance, drag, startStage, tap, texts } from '../testing.ts';
import { Label } from '../text/Label.ts';
import { Tween } from '../tween.ts';
import { Component } from './Component.ts';
import { Image } from './Image.ts';
import { ItemRenderer } from './ItemRenderer.ts';
import { List } from './List.ts';
import { Scroller } from './Scroller.ts';
import { Button } from './Button.ts';
import { ProgressBar } from './ProgressBar.ts';
import { TabBar } from './TabBar.ts';
import { RadioButton } from './ToggleButton.ts';

beforeEach(() => startStage());

class Row extends ItemRenderer<number> {
  readonly icon = new Group();
  readonly label = Object.assign(new Label(), { x: 60 });

  constructor() {
    super();
    Object.assign(this, { width: 300, height: 100 });
    this.add(Object.assign(this.icon, { width: 50, height: 50 }));
    this.add(this.label);
  }

  protected override childrenCreated(): void {
    this.icon.onTap(() => tapped.push(this.data));
    // Leaving the stage would cost an icon its listeners.
    this.icon.on(Ev.REMOVED, () => tapped.push(NaN));
  }

  protected override dataChanged(): void {
    this.label.text = `第${this.data}行${this.selected ? '✓' : ''}`;
  }
}

let tapped: number[] = [];

function longList() {
  tapped = [];
  const list = Object.assign(new List<number>(), { itemRenderer: Row });
  list.dataProvider = Array.from({ length: 100 }, (_, index) => index);
  const scroller = stage.add(Object.assign(new Scroller(), { width: 300, height: 600 }));
  scroller.add(list);
  advance(50);
  return { list, scroller };
}

test.each([
  [14, [1], 0],
  [16, [], 16],
])('a finger that moves %i points', (distance, taps, scrolled) => {
  const { list } = longList();
  const chosen: number[] = [];
  list.onItemTap(item => chosen.push(item));
  stage.touch('begin', 100, 150);
  stage.touch('move', 100, 150 - distance);
  stage.touch('end', 100, 150 - distance);
  expect([chosen, list.scrollY]).toEqual([taps, scrolled]);
});

test('a row that was scrolled out of view and back shows its item and can be tapped', () => {
  const { list } = longList();
  for (const scrollY of [5000, 250, 0]) {
    list.scrollY = scrollY;
    advance(20);
  }
  expect(texts(list).toSorted()).toEqual([0, 1, 2, 3, 4, 5].map(index => `第${index}行`));
  tap((list.cellAt(2) as Row).icon);
  expect(tapped).toEqual([2]);
});

test('a row knows whether it is chosen when it draws its item, also one that was used before', () => {
  const { list } = longList();
  tap((list.cellAt(1) as Row).label);
  for (const scrollY of [5000, 0]) {
    list.scrollY = scrollY;
    advance(20);
  }
  expect(texts(list).filter(text => text.includes('✓'))).toEqual(['第1行✓']);
});

test('a row that comes at the end draws no other anew, and the first ones make room for it', () => {
  const { list } = longList();
  list.virtual = false;
  let draws = 0;
  class Counted extends Row {
    protected override dataChanged(): void {
      super.dataChanged();
      draws++;
    }
  }
  list.show(Counted, [1, 2, 3]);
  advance(20);
  draws = 0;
  for (const item of [4, 5]) list.append(item, 3);
  advance(20);
  expect([texts(list), draws]).toEqual([['第3行', '第4行', '第5行'], 2]);
  expect(list.shownCells.map(cell => [cell.itemIndex, cell.y])).toEqual([
    [0, 0],
    [1, 106],
    [2, 212],
  ]);
});

test('a tapped row keeps the look that it has given itself', () => {
  const { list } = longList();
  const [own, plain] = [list.cellAt(0)!, list.cellAt(1)!];
  own.state = 'taken';
  for (const row of [own, plain]) tap(row);
  expect([own.state, plain.state]).toEqual(['taken', 'selected']);
});

test.each([true, false])(
  'a shorter list is shown up to its end (cells only for what is seen: %s)',
  virtual => {
    const { list } = longList();
    list.virtual = virtual;
    list.scrollY = 5000;
    advance(20);
    list.dataProvider = Array.from({ length: 10 }, (_, index) => index);
    advance(20);
    expect(list.scrollY).toBe(10 * 106 - 6 - 600);
  },
);

test('a shorter text is shown up to its end', () => {
  const page = new Group();
  const text = page.add(Object.assign(new Label(), { width: 400, text: '长'.repeat(3000) }));
  const scroller = stage.add(Object.assign(new Scroller(), { width: 400, height: 400 }));
  scroller.add(page);
  advance(20);
  page.scrollY = scroller.maxScrollY;
  text.text = '短';
  advance(20);
  expect(page.scrollY).toBe(0);
});

test.each([
  new VerticalLayout({ horizontalAlign: 'center', paddingTop: 10 }),
  new HorizontalLayout({ verticalAlign: 'middle', horizontalAlign: 'right' }),
  new TileLayout({ columns: 2, horizontalAlign: 'center' }),
])('cells stand at the same places, whether all exist or only those in view', layout => {
  const [some, all] = [true, false].map(virtual => {
    const list = Object.assign(new List<number>(), { itemRenderer: Row, virtual, layout });
    list.dataProvider = [1, 2, 3];
    stage.add(Object.assign(new Scroller(), { width: 1000, height: 600 })).add(list);
    advance(20);
    return list.shownCells.map(({ x, y }) => [x, y]);
  });
  expect(some).toEqual(all);
});

test('a row that fails does not take the others with it', () => {
  onError(() => {});
  const { list } = longList();
  list.itemRenderer = class extends Row {
    protected override dataChanged(): void {
      if (this.data === 1) throw new Error('no such item');
      super.dataChanged();
    }
  };
  list.dataProvider = [0, 1, 2];
  advance(20);
  expect(texts(list)).toEqual(['第0行', '第2行']);
});

test('a list that changes what it shows asks no cell to draw the rows of another', () => {
  const { list } = longList();
  const drawn: unknown[] = [];
  class Name extends ItemRenderer<string> {
    protected override dataChanged(): void {
      drawn.push(this.data);
    }
  }
  list.show(Name, ['甲']);
  advance(20);
  expect(new Set(drawn)).toEqual(new Set(['甲']));
});

test('a touch that stopped the throw of an inner scroller moves only that one', () => {
  const [page, row] = [new Group(), new Group()];
  row.add(Object.assign(new Group(), { width: 2000, height: 200 }));
  const inner = page.add(
    Object.assign(new Scroller(), { width: 600, height: 200, policyH: 'auto' as const }),
  );
  inner.add(row);
  page.add(Object.assign(new Group(), { y: 200, width: 600, height: 3000 }));
  stage.add(Object.assign(new Scroller(), { width: 600, height: 800 })).add(page);
  advance(20);
  drag([300, 100], -200, 0, 60);
  const { scrollX } = row;
  drag([300, 100], -100, -90);
  expect([row.scrollX > scrollX, page.scrollY]).toEqual([true, 0]);
});

test('a wheel scrolls the innermost list that can go further', () => {
  const [page, list] = [new Group(), new Group()];
  list.add(Object.assign(new Group(), { width: 600, height: 300 }));
  page.add(Object.assign(new Scroller(), { width: 600, height: 200 })).add(list);
  page.add(Object.assign(new Group(), { y: 200, width: 600, height: 680 }));
  stage.add(Object.assign(new Scroller(), { width: 600, height: 800 })).add(page);
  advance(20);
  const places = [60, 60, 60, 60, 60, -30].map(dy => [
    stage.wheel(300, 50, 0, dy),
    list.scrollY,
    page.scrollY,
  ]);
  expect(places).toEqual([
    [true, 60, 0],
    [true, 100, 0],
    [true, 100, 60],
    [true, 100, 80],
    [false, 100, 80],
    [true, 70, 80],
  ]);
});

test('another viewport does not take over the motion of the one before', () => {
  const { list, scroller } = longList();
  drag(scroller, 0, -300, 60);
  scroller.viewport = undefined;
  advance(50);
  scroller.viewport = list;
  const { scrollY } = list;
  advance(200);
  expect(list.scrollY).toBe(scrollY);
  stage.touch('begin', 100, 100);
  scroller.removeSelf();
  expect(stage.has(Ev.TOUCH_MOVE)).toBe(false);
});

test('a throw ends within the content, also when a finger stops it beyond the end', () => {
  const { list, scroller } = longList();
  list.scrollY = scroller.maxScrollY - 50;
  drag(scroller, 0, -400, 60);
  while (list.scrollY <= scroller.maxScrollY) advance(16);
  tap(scroller);
  advance(2000);
  expect(list.scrollY).toBe(scroller.maxScrollY);
  expect(scroller.isMoving).toBe(false);
});

test('on a slow device, where moves come all at once, a throw does not lose the content', () => {
  const { list, scroller } = longList();
  list.scrollY = 500;
  clock.frameRate = 4;
  drag(scroller, 0, 300, 0);
  const offsets = Array.from({ length: 12 }, () => {
    advance(250);
    return list.scrollY;
  });
  expect(Math.min(...offsets)).toBeGreaterThanOrEqual(-150);
  expect(offsets.at(-1)).toBe(0);
});

test('a tap does not stop a motion that the code has begun', () => {
  const { list, scroller } = longList();
  Tween.get(list).to({ scrollY: 700 }, 400);
  advance(100);
  tap(scroller);
  advance(400);
  expect(list.scrollY).toBe(700);
});

test('tabs: setting the index tells nobody, every tap does, and new items keep the index', () => {
  const tabs = new TabBar();
  const heard: number[] = [];
  tabs.itemRenderer = class extends ItemRenderer {
    override readonly touchChildren = false;
    protected override childrenCreated(): void {
      Object.assign(this, { width: 100, height: 50 });
    }
  };
  tabs.dataProvider = ['甲', '乙', '丙'];
  tabs.onItemTap((_, index) => heard.push(index));
  stage.add(tabs);
  advance(20);
  tabs.selectedIndex = 1;
  expect(heard).toEqual([]);
  tap(tabs.cellAt(1)!);
  tabs.dataProvider = ['丁', '戊', '己'];
  expect([heard, tabs.selectedItem]).toEqual([[1], '戊']);
});

test('a button looks pressed until the touch ends or a scroller takes it; disabled it answers no touch; one that waits looks the same and answers', () => {
  const skin = {
    children: [{ type: 'Label', id: 'labelDisplay', states: { down: { x: 1 }, disabled: { x: 2 } } }],
  };
  theme.load({ skins: { PressSkin: skin } });
  const row = new Group();
  row.add(Object.assign(new Group(), { width: 300, height: 2000 }));
  const button = row.add(Object.assign(new Button(), { skinName: 'PressSkin', width: 300, height: 100 }));
  let taps = 0;
  button.onTap(() => taps++);
  stage.add(Object.assign(new Scroller(), { width: 300, height: 600 })).add(row);
  advance(20);
  const looks = (act: () => void) => {
    act();
    return button.labelDisplay!.x;
  };
  expect([
    looks(() => stage.touch('begin', 100, 50)),
    looks(() => stage.touch('move', 100, 30)),
    looks(() => stage.touch('end', 100, 30)),
    looks(() => (button.enabled = false)),
    looks(() => tap([100, 50])),
    taps,
  ]).toEqual([1, 0, 0, 2, 2, 0]);
  Object.assign(button, { enabled: true, waits: true });
  tap(button);
  expect([taps, button.labelDisplay!.x]).toEqual([1, 2]);
  button.waits = false;
  tap(button);
  expect([taps, button.labelDisplay!.x]).toEqual([2, 0]);
});

test('one radio button of a group is chosen, also when the choice was made off the stage', () => {
  const [first, second, third] = [0, 1, 2].map(index =>
    Object.assign(new RadioButton(), { group: 'side', width: 50, height: 50, x: index * 50 }),
  ) as [RadioButton, RadioButton, RadioButton];
  second.selected = true;
  first.selected = true;
  for (const button of [first, second, third]) stage.add(button);
  const chosen = () => [first, second, third].map(button => button.selected);
  expect(chosen()).toEqual([true, false, false]);
  tap(third);
  expect(chosen()).toEqual([false, false, true]);
});

test('a progress bar takes its limits in any order and slides for its share of the time', () => {
  const children = [
    { type: 'Group', id: 'thumb' },
    { type: 'Label', id: 'labelDisplay' },
  ];
  theme.load({ skins: { BarSkin: { children } } });
  const bar = stage.add(Object.assign(new ProgressBar(), { skinName: 'BarSkin', width: 100, height: 10 }));
  Object.assign(bar, { slideDuration: 0, value: 150, maximum: 200, minimum: 100 });
  bar.labelFunction = (value, maximum) => `${value} / ${maximum}`;
  const shown = () => [bar.value, Math.round(bar.thumb!.width), bar.labelDisplay!.text];
  expect(shown()).toEqual([150, 50, '150 / 200']);
  bar.slideDuration = 1000;
  bar.value = 200;
  advance(250);
  expect(shown()).toEqual([200, 75, '175 / 200']);
  advance(250);
  expect(shown()).toEqual([200, 100, '200 / 200']);
  bar.width = 300;
  advance(20);
  expect(bar.thumb!.width).toBe(300);
});

test('the picture that was asked for last is shown, whichever arrives last, and a lost one is asked for again', () => {
  const { getAsset } = resources;
  const arrive: Record<string, () => void> = {};
  const lose: Record<string, () => void> = {};
  resources.getAsset = (name, callback) => {
    lose[name] = () => callback(undefined, name);
    const size = name.length * 10;
    arrive[name] = () => callback(new Picture({ width: size, height: size, density: 1 }), name);
  };
  try {
    const image = new Image('a');
    image.source = 'bb';
    arrive['bb']!();
    arrive['a']!();
    expect(image.width).toBe(20);
    image.source = 'ccc';
    lose['ccc']!();
    advance(5000);
    image.source = 'ccc';
    arrive['ccc']!();
    expect(image.width).toBe(30);
    image.source = '';
    expect([image.width, image.picture]).toEqual([0, undefined]);
  } finally {
    resources.getAsset = getAsset;
  }
});

test('a component is created once; data set before shows in its first frame', () => {
  theme.load({ skins: { NameSkin: { children: [{ type: 'Label', id: 'lb_name' }] } } });
  const told: string[] = [];
  class Card extends Component {
    declare lb_name: Label;
    protected override childrenCreated(): void {
      told.push('childrenCreated');
      this.lb_name.text = '洛岚';
    }
  }
  const card = Object.assign(new Card(), { skinName: 'NameSkin' });
  card.on(Ev.CREATED, () => told.push(`created ${card.width}`));
  stage.add(card);
  const { draw } = clock.phases;
  clock.phases.draw = () => told.push(...texts(card));
  advance(17);
  clock.phases.draw = draw;
  card.removeSelf();
  stage.add(card);
  advance(50);
  expect(told).toEqual(['childrenCreated', 'created 48', '洛岚']);
});

test('after a new text its row has the new size at once, on the stage and off it', () => {
  const row = Object.assign(new Group(), { layout: new HorizontalLayout({ gap: 0 }) });
  const label = row.add(Object.assign(new Label(), { size: 20, text: '一' }));
  for (const [text, width] of [
    ['一二三', 60],
    ['一二', 40],
  ] as const) {
    label.text = text;
    row.validateNow();
    expect([label.width, row.width]).toEqual([width, width]);
    stage.add(row);
  }
});
