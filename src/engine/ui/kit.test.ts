import { beforeEach, expect, test } from 'vitest';
import '../kit.ts';
import { clock } from '../clock.ts';
import { Group } from '../display/Group.ts';
import { HorizontalLayout } from '../display/layout.ts';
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
import { TabBar } from './TabBar.ts';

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
    this.label.text = `第${this.data}行`;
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

test('the picture that was asked for last is shown, whichever arrives last', () => {
  const { getAsset } = resources;
  const arrive: Record<string, () => void> = {};
  resources.getAsset = (name, callback) => {
    const size = name.length * 10;
    arrive[name] = () => callback(new Picture({ width: size, height: size, density: 1 }), name);
  };
  try {
    const image = new Image('a');
    image.source = 'bb';
    arrive['bb']!();
    arrive['a']!();
    expect(image.width).toBe(20);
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
