import { beforeEach, expect, test, vi } from 'vitest';
import { Ev } from '../events.ts';
import { advance, startStage, tap } from '../testing.ts';
import { Tween } from '../tween.ts';
import { ItemRenderer } from '../ui/ItemRenderer.ts';
import { List } from '../ui/List.ts';
import type { DisplayObject } from './DisplayObject.ts';
import { Group } from './Group.ts';
import { HorizontalLayout, TileLayout, VerticalLayout } from './layout.ts';
import { installPeers, type Peer, type PeerFactory } from './Peer.ts';
import { Shape } from './Shape.ts';
import { stage } from './Stage.ts';

beforeEach(() => startStage());

function box(width: number, height: number, values: Partial<DisplayObject> = {}): Group {
  return Object.assign(new Group(), { width, height }, values);
}

test('leaving the stage is told at once and top down; moving between two shown parents is not leaving', () => {
  const [left, right, icon, dot] = [box(100, 100), box(100, 100), box(10, 10), box(5, 5)];
  const told: string[] = [];
  icon.add(dot);
  for (const [name, object] of Object.entries({ icon, dot })) {
    object.on(Ev.ADDED, () => told.push(`+${name}`)).on(Ev.REMOVED, () => told.push(`-${name}`));
  }
  stage.add(left);
  stage.add(right);
  left.add(icon);
  right.add(icon);
  right.add(box(1, 1));
  right.setIndex(icon, 1);
  expect(told).toEqual(['+icon', '+dot']);
  right.remove(icon);
  expect(told).toEqual(['+icon', '+dot', '-icon', '-dot']);
});

test('a listener may take a child away while its parent comes onto the stage', () => {
  const [row, first, second] = [new Group(), box(1, 1), box(1, 1)];
  row.add(first);
  row.add(second);
  first.on(Ev.ADDED, () => first.removeSelf());
  stage.add(row);
  expect([first.stage, second.stage]).toEqual([undefined, stage]);
});

test('constraints, scale and limits find the place and size of a box', () => {
  startStage(1136);
  const view = stage.add(
    Object.assign(new Group(), { percentWidth: 100, percentHeight: 100, scaleX: 0.8875, scaleY: 0.8875 }),
  );
  const stretched = view.add(Object.assign(new Group(), { left: 24, right: 24, top: 10, bottom: 30 }));
  const centered = view.add(
    box(100, 50, { horizontalCenter: 0, verticalCenter: -10, anchorX: 50, anchorY: 25 }),
  );
  const mirrored = view.add(box(100, 50, { right: 0, bottom: 0, scaleX: -1 }));
  view.validateNow();
  expect(view.width).toBeCloseTo(811.27, 1);
  expect(view.height).toBeCloseTo(1280);
  expect([stretched.x, stretched.y, stretched.height]).toEqual([24, 10, 1240]);
  expect(stretched.width).toBeCloseTo(763.27, 1);
  // The anchor says where x and y are, and shifts nothing.
  expect(centered.localToStage(0, 0).x).toBeCloseTo(((811.27 - 100) / 2) * 0.8875, 1);
  expect(centered.y).toBeCloseTo(630);
  expect(mirrored.bounds(view).x).toBeCloseTo(711.27, 1);
});

test('what bleeds runs on to the edge of the stage, wherever it reaches the end of its frame', () => {
  startStage(1620);
  const frame = stage.add(
    Object.assign(new Group(), { left: 0, right: 0, top: 60, bottom: 48, isFrame: true }),
  );
  const full = { percentWidth: 100, percentHeight: 100 };
  const screen = frame.add(Object.assign(new Group(), full, { scaleX: 0.5, scaleY: 0.5 }));
  const page = screen.add(Object.assign(new Group(), { left: 0, right: 0, top: 112, bottom: 0 }));
  const wide = { left: 0, right: 0 };
  const middle = { horizontalCenter: 0, verticalCenter: 0 };
  const bars: [object, parent: Group, from: number, to: number][] = [
    [{ ...wide, top: 0, height: 112 }, screen, 0, 116],
    [{ ...wide, bottom: 0, height: 100 }, screen, 1522, 1620],
    [{ ...wide, top: 0, bottom: 0 }, page, 116, 1620],
    [{ ...wide, top: 20, bottom: 20 }, page, 126, 1562],
    [full, screen, 0, 1620],
    [{ ...middle, width: 960, height: 1600 }, screen, 0, 1620],
    [{ ...middle, width: 1600, height: 960 }, screen, 0, 1620],
    [{ horizontalCenter: 0, bottom: 512, width: 960, height: 1000 }, screen, 0, 1316],
  ];
  const placed = bars.map(([values, parent]) =>
    parent.add(Object.assign(new Group(), values, { bleeds: true })),
  );
  for (const height of [1500, 1620]) {
    stage.setScreen(720, height);
    stage.layOutNow();
  }
  for (const [index, bar] of placed.entries()) {
    const { y, height } = bar.bounds(stage);
    expect([index, y, y + height]).toEqual([index, ...bars[index]!.slice(2)]);
    expect(bar.bounds(stage).width).toBeGreaterThanOrEqual(720);
  }
});

test('rows, columns and tiles: hidden children keep their room, empty ones take none', () => {
  const row = box(300, 40, {
    layout: new HorizontalLayout({ gap: 10, horizontalAlign: 'center' }),
  } as object);
  row.add(box(50, 20));
  row.add(box(30, 20, { visible: false }));
  row.add(box(0, 20));
  row.add(box(20, 20));
  const column = new Group();
  column.layout = new VerticalLayout({ gap: 5, paddingTop: 3, paddingBottom: 4 });
  column.add(box(10, 10));
  column.add(box(20, 10));
  const tiles = box(320, 0, {
    layout: new TileLayout({ columns: 3, justifyColumns: true, verticalGap: 10 }),
  } as object);
  tiles.height = undefined;
  for (let i = 0; i < 4; i++) tiles.add(box(100, 50));
  for (const group of [row, column, tiles]) stage.add(group);
  stage.layOutNow();
  expect(row.children.map(child => child.x)).toEqual([90, 150, 180, 190]);
  expect([column.width, column.height]).toEqual([20, 32]);
  expect(tiles.children.map(child => [child.x, child.y])).toEqual([
    [0, 0],
    [110, 0],
    [220, 0],
    [0, 60],
  ]);
  expect(tiles.height).toBe(110);
  // Half as wide, the first child makes room for one that takes what is left.
  row.childAt(0)!.scaleX = 0.5;
  const rest = row.add(Object.assign(new Group(), { percentWidth: 100 }));
  stage.layOutNow();
  expect([rest.x, rest.width]).toEqual([105, 195]);
});

class Card extends ItemRenderer<{ place: object; count: number }> {
  readonly row = this.add(new Group());

  protected override dataChanged(): void {
    const { place, count } = this.data;
    Object.assign(this, { width: 720, height: 100 });
    Object.assign(this.row, place, { fit: true, layout: new HorizontalLayout({ gap: 10 }) });
    this.row.removeAll();
    for (let i = 0; i < count; i++) this.row.add(box(90, 60));
  }
}

test('a row that must fit is smaller while it is longer than its room, and keeps its place', () => {
  // Where three things stand, and where eight.
  const rows: [place: object, few: number[], many: number[]][] = [
    [{ left: 20, top: 0, maxWidth: 395 }, [20, 0, 310, 60], [20, 0, 415, 30]],
    [{ right: 20, bottom: 0, maxWidth: 395 }, [410, 40, 700, 100], [305, 70, 700, 100]],
    [{ horizontalCenter: 0, verticalCenter: 0, maxWidth: 395 }, [215, 20, 505, 80], [162.5, 35, 557.5, 65]],
    [{ left: 20, right: 305, top: 0 }, [20, 0, 310, 60], [20, 0, 415, 30]],
    [{ right: 20, top: 0, width: 395, height: 60 }, [305, 0, 595, 60], [305, 0, 700, 30]],
  ];
  const list = stage.add(new List());
  for (const count of [3, 8, 3]) {
    list.show(Card, rows.map(([place]) => ({ place, count }))); // prettier-ignore
    advance(50);
    for (const [index, [, few, many]] of rows.entries()) {
      const { row } = list.cellAt(index) as Card;
      const last = row.children.at(-1)!;
      const [from, to] = [row.children[0]!.localToStage(0, 0), last.localToStage(90, 60)];
      const top = list.cellAt(index)!.y;
      expect([from.x, from.y - top, to.x, to.y - top]).toEqual(count === 3 ? few : many);
      const tapped = vi.fn();
      last.onTap(tapped);
      tap([to.x - 1, to.y - 1]);
      expect(tapped).toHaveBeenCalled();
    }
  }
});

test('a box that is bound stays where it is when its anchor moves', () => {
  const icon = stage.add(box(100, 50, { horizontalCenter: 0, top: 10 }));
  advance(20);
  Object.assign(icon, { anchorX: 50, anchorY: 50 });
  advance(20);
  expect([icon.localToStage(0, 0), icon.x]).toEqual([{ x: 310, y: 10 }, 360]);
});

test('a mirrored half counts where it lies', () => {
  const frame = stage.add(new Group());
  frame.add(box(100, 50));
  frame.add(box(100, 50, { x: 200, scaleX: -1 }));
  stage.layOutNow();
  expect([frame.width, frame.contentWidth]).toEqual([200, 200]);
});

test.each([undefined, new HorizontalLayout(), new TileLayout()])(
  'who takes no part in a layout has its own size all the same',
  layout => {
    const row = stage.add(Object.assign(new Group(), { layout }));
    const badge = row.add(Object.assign(new Group(), { includeInLayout: false }));
    badge.add(box(30, 20));
    stage.layOutNow();
    expect([badge.width, badge.height, row.width]).toEqual([30, 20, 0]);
  },
);

// Whatever changed and in which order, the result is that of a tree laid out for the first time.
test('a changed tree is laid out like a new one', () => {
  let seed = 7;
  const random = (most: number) => (seed = (seed * 16_807) % 2_147_483_647) % most;
  const layouts = [
    undefined,
    new HorizontalLayout(),
    new VerticalLayout({ horizontalAlign: 'center' }),
    new TileLayout({ columns: 2 }),
  ];
  const constraints = [
    'left',
    'right',
    'top',
    'bottom',
    'horizontalCenter',
    'percentWidth',
    'percentHeight',
  ] as const;
  const objects: Group[] = [];
  const change = (group: Group) => {
    const constraint = constraints[random(constraints.length)]!;
    if (random(3)) group[constraint] = random(2) ? random(90) : undefined;
    else if (random(2)) group.width = random(2) ? random(200) : undefined;
    else group.height = random(2) ? random(200) : undefined;
  };
  const grow = (parent: Group, depth: number) => {
    for (let i = 0; i < 3; i++) {
      const group = parent.add(new Group());
      group.layout = layouts[random(layouts.length)];
      group.fit = !random(3);
      objects.push(group);
      change(group);
      if (depth) grow(group, depth - 1);
      else Object.assign(group, { width: random(50), height: random(50) });
    }
  };
  const root = stage.add(box(700, 700));
  grow(root, 3);
  const sizes = () => objects.map(({ width, height }) => [width, height].map(Math.round));
  for (let round = 0; round < 300; round++) {
    const away = objects[random(objects.length)]!;
    const { parent } = away;
    for (let i = 0; i < 6; i++) {
      // Some changes come while a part is away for a while.
      if (random(6) === i) away.removeSelf();
      if (random(3)) change(objects[random(objects.length)]!);
      else stage.layOutNow();
    }
    if (!away.parent) parent!.add(away);
    stage.layOutNow();
    const found = sizes();
    for (const object of objects) object.invalidateLayout();
    stage.layOutNow();
    expect(found, `round ${round}`).toEqual(sizes());
  }
});

test.each(['before it leaves', 'while it is away'])(
  'a screen that is shown again is laid out for what changed %s',
  moment => {
    const view = new Group();
    const panel = view.add(box(200, 100));
    const part = panel.add(box(10, 10, { right: 0 }));
    stage.add(view);
    advance(20);
    if (moment === 'before it leaves') part.width = 50;
    view.removeSelf();
    advance(20);
    if (moment === 'while it is away') part.width = 50;
    stage.add(view);
    advance(20);
    expect(part.x).toBe(150);
  },
);

test('a tap goes to the frontmost object and rises to the root', () => {
  const heard: string[] = [];
  const row = stage.add(box(400, 100, { name: 'row' }));
  const button = row.add(box(100, 60, { name: 'button' }));
  const icon = button.add(box(40, 40, { name: 'icon' }));
  button.touchChildren = false;
  for (const object of [stage, row, button, icon]) {
    object.on(Ev.TAP, event => heard.push(`${event.target.name}>${object.name}`));
  }
  tap(icon);
  expect(heard).toEqual(['button>button', 'button>row', 'button>']);
  heard.length = 0;
  row.touchEnabled = false;
  tap(icon);
  tap([300, 50]);
  expect(heard).toEqual(['button>button', 'button>row', 'button>', '>']);
  heard.length = 0;
  row.touchChildren = false;
  tap(icon);
  expect(heard).toEqual(['>']);
});

test('where nobody listens, a group lets touches through to what lies behind it; a shape does not', () => {
  const heard: string[] = [];
  const button = stage.add(box(100, 100)).onTap(() => heard.push('button'));
  const cover = stage.add(box(100, 100));
  const sign = cover.add(new Shape().rect(0, 0, 40, 40));
  tap(button);
  tap(sign);
  cover.touchChildren = false;
  tap(sign);
  expect(heard).toEqual(['button', 'button']);
  cover.onTap(() => heard.push('cover'));
  tap(button);
  expect(heard.at(-1)).toBe('cover');
});

test('sliding off an object is told, and is no tap', () => {
  const button = stage.add(box(100, 100));
  const heard: string[] = [];
  for (const type of [Ev.TOUCH_BEGIN, Ev.TOUCH_LEAVE, Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TAP]) {
    button.on(type, () => heard.push(type));
  }
  stage.layOutNow();
  stage.touch('begin', 50, 50);
  stage.touch('move', 300, 50);
  stage.touch('move', 310, 50);
  stage.touch('end', 310, 50);
  expect(heard).toEqual([Ev.TOUCH_BEGIN, Ev.TOUCH_LEAVE, Ev.TOUCH_RELEASE_OUTSIDE]);
});

test('a tween goes on off the stage and ends exactly before its call', () => {
  const ball = stage.add(new Shape().rect(0, 0, 10, 10));
  const ends: number[] = [];
  Tween.get(ball)
    .to({ x: 100, alpha: 0.3 }, 300, 'backOut')
    .call(() => ends.push(ball.x, ball.alpha));
  advance(150);
  ball.removeSelf();
  advance(200);
  expect(ends).toEqual([100, 0.3]);
});

test('what is taken out of a group while both are off the stage is drawn no more', () => {
  const set = () => {};
  const peer = (): Peer => {
    const children: unknown[] = [];
    return {
      scale: { set },
      pivot: { set },
      children,
      addChildAt: (child: unknown, index: number) => children.splice(index, 0, child),
      removeChild: (child: unknown) => children.splice(children.indexOf(child), 1),
    } as unknown as Peer;
  };
  installPeers({ group: peer } as PeerFactory);
  try {
    const row = new Group();
    const [first, second] = [row.add(new Group()), row.add(new Group())];
    stage.add(row);
    row.removeSelf();
    row.remove(first);
    new Group().add(second);
    expect(row.peer!.children).toEqual([]);
  } finally {
    installPeers(undefined);
  }
});
