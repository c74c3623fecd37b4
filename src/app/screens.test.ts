import { beforeEach, expect, test, vi } from 'vitest';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { resources } from '../engine/resources.ts';
import { theme } from '../engine/skin/theme.ts';
import { advance, tap } from '../engine/testing.ts';
import { facade } from './AppFacade.ts';
import { BaseFull, BasePanel, BaseTab } from './BaseFull.ts';
import { BaseMediator } from './BaseMediator.ts';
import { CN } from './CN.ts';
import { GameRootLayer } from './GameRootLayer.ts';
import { history } from './history.ts';
import { layers } from './layers.ts';
import { TIMEOUT } from './oneAtATime.ts';
import { startShell, usePhone } from './testing.ts';

const root = GameRootLayer.gameLayer;
const calls: string[] = [];
const names = ['City', 'Map', 'Hud', 'Bag', 'Info', 'Help', 'Refused', 'FightUI'];
theme.load({ skins: Object.fromEntries(names.map(name => [`${name}Skin`, {}])) });

type Base = typeof BaseFull | typeof BasePanel | typeof BaseTab;

function screen(name: string, Parent: Base) {
  return class extends (Parent as typeof BaseFull<string>) {
    constructor() {
      super();
      this.skinName = `${name}Skin`;
      calls.push('constructor');
    }
    override perShow(params: string): boolean {
      calls.push(`perShow ${params}`);
      return name !== 'Refused';
    }
    protected override childrenCreated(): void {
      super.childrenCreated();
      calls.push('childrenCreated');
    }
    override updateView(params?: string, fromCreate?: boolean): void {
      super.updateView(params, fromCreate);
      calls.push(`updateView ${params} ${fromCreate}`);
    }
    override perClose(): void {
      calls.push('perClose');
    }
    override onDestroy(): void {
      calls.push('onDestroy');
    }
  };
}

class TestMediator extends BaseMediator {
  static readonly N = 'TestMediator';
  static readonly SV = {
    CITY: 1,
    HUD: 2,
    BAG: 3,
    INFO: 4,
    HELP: 5,
    REFUSED: 6,
    BATTLE: 7,
    PACKED: 8,
    MAP: 9,
  } as const;

  constructor() {
    super(TestMediator.N);
  }

  protected override initSubView(): void {
    const { CITY, HUD, BAG, INFO, HELP, REFUSED, BATTLE, PACKED } = TestMediator.SV;
    class Battle extends screen('FightUI', BaseFull) {
      override getParentView(): Group {
        return layers.panelLayer;
      }
    }
    this.addSubView(CITY, screen('City', BaseTab));
    this.addSubView(TestMediator.SV.MAP, screen('Map', BaseTab));
    this.addSubView(HUD, screen('Hud', BaseFull));
    this.addSubView(BAG, screen('Bag', BaseFull));
    this.addSubView(INFO, screen('Info', BasePanel));
    this.addSubView(HELP, screen('Help', BasePanel));
    this.addSubView(REFUSED, screen('Refused', BaseFull));
    this.addSubView(BATTLE, Battle);
    this.addSubView(PACKED, screen('Bag', BaseFull), { resPack: 'bag_pack' });
  }

  protected override onViewCreate(id?: number | string): void {
    calls.push(`onViewCreate ${id}`);
  }

  protected override onViewResume(id: number | string): void {
    calls.push(`onViewResume ${id}`);
  }
}

let mediator: TestMediator;
const show = (name: keyof typeof TestMediator.SV, params?: string) =>
  facade().showSubView(TestMediator.N as never, name as never, params as never);
const hide = (name: keyof typeof TestMediator.SV) =>
  facade().hideSubView(TestMediator.N as never, name as never);

beforeEach(() => {
  startShell();
  facade().removeMediator(TestMediator.N);
  facade().registerMediator((mediator = new TestMediator()));
  calls.length = 0;
});

/** Skin names of the screens that can be seen, bottom to top. */
const seen = () =>
  [layers.tabLayer, layers.mainLayer, layers.panelLayer]
    .flatMap(layer => layer.children)
    .flatMap(child => ('skinName' in child && child.skinName && child.visible ? [child.skinName] : []))
    .map(name => String(name).replace('Skin', ''))
    .join(' ');

test('a screen is asked, built, brought to the front, filled, refreshed and ended, in this order', () => {
  show('BAG', 'first');
  // Not complete yet: this waits for its creation too.
  show('BAG', 'second');
  advance(50);
  show('BAG', 'third');
  hide('BAG');
  expect(calls).toEqual([
    'constructor',
    'perShow first',
    'childrenCreated',
    'onViewResume 3',
    'onViewResume 3',
    'onViewCreate 3',
    'updateView first true',
    'updateView second true',
    'updateView third false',
    'onViewResume 3',
    'perClose',
    'onDestroy',
  ]);
  expect(mediator.getSubView(3)).toBeUndefined();
  show('REFUSED', 'nothing');
  expect([seen(), mediator.getSubView(6)]).toEqual(['', undefined]);
});

test('a screen takes no tap before it is filled', () => {
  const tapped = vi.fn();
  const button = Object.assign(new Group(), { width: 100, height: 100 });
  button.onTap(tapped);
  show('BAG');
  mediator.getSubView(TestMediator.SV.BAG)!.add(button);
  tap(button);
  expect(tapped).not.toHaveBeenCalled();
  advance(50);
  tap(button);
  expect(tapped).toHaveBeenCalledOnce();
});

test('a screen that an answer draws after it has closed starts no timer', () => {
  const tick = vi.fn();
  class Countdown extends BasePanel {
    override updateView(): void {
      this.repeat(1000, tick);
    }
  }
  const view = layers.panelLayer.add(new Countdown());
  view.updateView();
  advance(1000);
  view.removeSelf();
  view.updateView();
  advance(5000);
  expect(tick).toHaveBeenCalledTimes(1);
});

test('a full screen hides what lies below it, the battle everything but what opens above it', () => {
  const steps: [() => void, string][] = [
    [() => show('CITY'), 'City'],
    [() => show('HUD'), 'City Hud'],
    [() => show('INFO'), 'City Hud Info'],
    [() => show('BAG'), 'Bag Info'],
    [() => show('BATTLE'), 'FightUI'],
    [() => show('HELP'), 'FightUI Help'],
    [() => hide('BATTLE'), 'Bag Info Help'],
    [() => hide('BAG'), 'City Hud Info Help'],
  ];
  for (const [step, expected] of steps) {
    step();
    advance(50);
    expect(seen()).toBe(expected);
  }
  expect(root.getViewStackJsonStr()).toBe(
    '{"tabLayer":["CitySkin"],"mainLayer":["HudSkin"],"panelLayer":["InfoSkin","HelpSkin"]}',
  );
  expect(root.getCurViewSkinName()).toBe('HelpSkin');
});

test('of the base scenes the one that was shown last is seen', () => {
  for (const [name, expected] of [
    ['CITY', 'City'],
    ['MAP', 'Map'],
    ['CITY', 'City'],
  ] as const) {
    show(name);
    advance(50);
    expect(seen()).toBe(expected);
  }
});

test('a screen that is covered before it is complete stays hidden', () => {
  for (const name of ['HUD', 'CITY', 'BAG'] as const) show(name);
  advance(50);
  expect(seen()).toBe('Bag');
});

test('a screen that loads its pack first opens once, and not at all if the player has turned away meanwhile', () => {
  const packs: (() => void)[] = [];
  const load = vi.spyOn(resources, 'isGroupLoaded').mockReturnValue(false);
  const notified = vi.spyOn(facade(), 'sendNotification').mockImplementation((name, body: any) => {
    if (name === CN.SHOW_LOADING) packs.push(body.resDoneCB);
  });
  for (const params of ['one', 'two']) {
    history.lastEvent = 'PACKED';
    show('PACKED', params);
  }
  for (const done of packs) {
    done();
    advance(50);
    expect([layers.mainLayer.numChildren, history.lastEvents]).toEqual([1, ['PACKED']]);
  }
  hide('PACKED');
  expect(layers.mainLayer.numChildren).toBe(0);
  const loadsWhile = (act: () => void) => {
    packs.length = 0;
    show('PACKED', 'late');
    act();
    packs.forEach(done => done());
    advance(50);
  };
  loadsWhile(() => mediator.hideAllSubView());
  expect(layers.mainLayer.numChildren).toBe(0);
  loadsWhile(() => show('BAG'));
  expect(layers.mainLayer.numChildren).toBe(1);
  load.mockRestore();
  notified.mockRestore();
});

test('of a screen that is closed at once nobody hears', () => {
  show('BAG', 'one');
  hide('BAG');
  advance(50);
  expect(calls.filter(call => /onView|updateView/.test(call))).toEqual([]);
});

test('the way back loses a step when its screen is closed alone, not when all are closed', () => {
  const open = (name: 'BAG' | 'INFO' | 'HELP') => {
    history.lastEvent = name;
    show(name);
  };
  for (const name of ['BAG', 'INFO', 'HELP'] as const) open(name);
  advance(600);
  expect(history.lastEvents).toEqual(['BAG', 'INFO', 'HELP']);
  // Refreshed on the way.
  show('HELP');
  hide('HELP');
  expect(history.lastEvents).toEqual(['BAG', 'INFO']);
  mediator.hideAllSubView();
  expect([history.lastEvents, seen()]).toEqual([['BAG', 'INFO'], '']);
});

test('touches come back when the last who blocked them has let go, or has left the stage', () => {
  const owner = root.popMsgLayer.add(new Group());
  const tapped = vi.fn();
  const button = root.mainLayer.add(Object.assign(new Group(), { width: 100, height: 100 }).onTap(tapped));
  const answers = () => {
    tapped.mockClear();
    tap(button);
    return tapped.mock.calls.length === 1;
  };
  root.switchTouchEnable(false, 'effect');
  root.blockTouches(owner);
  root.switchTouchEnable(true);
  expect(answers()).toBe(false);
  root.switchTouchEnable(true, 'effect');
  expect(answers()).toBe(false);
  owner.removeSelf();
  expect(answers()).toBe(true);
  root.blockTouches(owner);
  expect(answers()).toBe(true);
  // A reply that never comes does not leave the game deaf.
  root.blockTouches(button);
  advance(TIMEOUT);
  expect(answers()).toBe(true);
  button.removeSelf();
});

test('the tutorial lets only its target be tapped, also at the edge of the stage', () => {
  const [below, beside] = [vi.fn(), vi.fn()];
  const button = root.mainLayer.add(Object.assign(new Group(), { width: 720, height: 1280 }).onTap(below));
  root.switchDarkMaskForGuide(true, { x: 30, y: 1250, r: 40, maskCB: beside });
  for (const at of [
    [10, 10],
    [700, 1270],
    [80, 1250],
    [30, 1200],
  ] as const)
    tap(at);
  expect([below.mock.calls.length, beside.mock.calls.length]).toEqual([0, 4]);
  tap([30, 1250]);
  tap([60, 1220]);
  expect([below.mock.calls.length, beside.mock.calls.length]).toEqual([2, 4]);
  root.switchDarkMaskForGuide(false);
  button.removeSelf();
});

test('a tap anywhere or the end of its time ends the waiting layer, once', () => {
  const done = vi.fn();
  root.makeTouchLayer(done, undefined, 3000);
  advance(1000);
  tap([10, 10]);
  advance(5000);
  root.makeTouchLayer(done, undefined, 3000);
  advance(2990);
  expect(done).toHaveBeenCalledTimes(1);
  advance(20);
  expect(done).toHaveBeenCalledTimes(2);
});

test('many changes of the page lead to one new fit of the stage', () => {
  const fit = vi.spyOn(root, 'fitScreen');
  for (let i = 0; i < 3; i++) {
    stage.emit(Ev.PAGE_RESIZE);
    advance(100);
  }
  expect(fit).not.toHaveBeenCalled();
  advance(60);
  expect(fit).toHaveBeenCalledTimes(1);
});

test('a screen makes room for what the host says late, and shrinks if too little is left', () => {
  const view = new (screen('Bag', BaseFull))();
  const scenery = Object.assign(new Group(), { left: 0, right: 0, top: 0, bottom: 0, bleeds: true });
  view.add(scenery);
  layers.mainLayer.add(view);
  const placeOf = (object: Group) => {
    stage.layOutNow();
    return [0, object.height].map(y => object.localToStage(0, y).y);
  };
  const places = [{ height: 1620 }, { height: 1620, top: 60, bottom: 48 }, { height: 1000, top: 40 }, {}].map(
    phone => {
      usePhone(phone);
      return [...placeOf(view), view.height, ...placeOf(scenery)].map(Math.round);
    },
  );
  expect(places).toEqual([
    [0, 1620, 1620, 0, 1620],
    [60, 1572, 1512, 0, 1620],
    [40, 1000, 1280, 0, 1000],
    [0, 1280, 1280, 0, 1280],
  ]);
});

test('scenery reaches the edges of a smaller window, too, though the page that holds it keeps its size', () => {
  const view = new (screen('Bag', BaseFull))();
  const page = view.add(Object.assign(new Group(), { width: 720, height: 1280 }));
  const scenery = page.add(
    Object.assign(new Group(), { left: 0, right: 0, top: 0, bottom: 0, bleeds: true }),
  );
  usePhone({ height: 1000, top: 40 });
  layers.mainLayer.add(view);
  stage.layOutNow();
  usePhone({ height: 840, top: 40 });
  stage.layOutNow();
  const ends = [0, scenery.height].map(y => Math.round(scenery.localToStage(0, y).y));
  expect(ends).toEqual([0, 840]);
});

test('an open screen fits the phone that is turned', () => {
  const turn = (height: number) => {
    root.fitScreen = () => stage.setScreen(720, height);
    stage.emit(Ev.PAGE_RESIZE);
    advance(1000);
  };
  const view = new (screen('Bag', BaseFull))();
  const page = view.add(new (screen('Bag', BaseFull))());
  layers.mainLayer.add(view);
  const sizes = [960, 1600, 1280].map(height => {
    turn(height);
    return [page.height, view.height * view.scaleY, view.width * view.scaleX];
  });
  root.fitScreen = () => {};
  expect(sizes).toEqual([
    [1280, 960, 720],
    [1600, 1600, 720],
    [1280, 1280, 720],
  ]);
});
