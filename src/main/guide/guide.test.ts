import { beforeEach, describe, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { layers } from '../../app/layers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { GuideConditionSubType as C, GuideOperationType } from '../../data/enums/guide.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { onError } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { Button } from '../../engine/ui/Button.ts';
import { Image } from '../../engine/ui/Image.ts';
import { Scroller } from '../../engine/ui/Scroller.ts';
import { pageParams } from '../../net/pageParams.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { checkAllTarget } from './conditions.ts';
import type { GuideStep } from './flows.ts';
import { GuideMediator } from './GuideMediator.ts';
import { GuidePy } from './GuidePy.ts';

const RECORD = 7;

/** A panel with two buttons; the tutorial wants the first one tapped. */
class Host extends BasePanel {
  readonly first = Object.assign(new Button(), { x: 100, y: 100, width: 100, height: 60 });
  readonly second = Object.assign(new Button(), { x: 100, y: 400, width: 100, height: 60 });
  override get skinName(): string {
    return 'HostSkin';
  }
  readonly scroller = new Scroller();
  override get parts() {
    return { scroller: this.scroller };
  }
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.add(this.first);
    this.add(this.second);
  }
}

const step = (button: string, more: object = {}) => ({
  cond: '[]',
  target: '[]',
  tips: '[]',
  tipsAfter: '[]',
  tipsDir: '[]',
  tipsDir2: '[]',
  figType: 1,
  figDir: 1,
  operation: JSON.stringify([GuideOperationType.BUTTON_TAP, [`HostSkin#${button}`]]),
  ...more,
});

/** What the key step saves, and what its flow waits for. */
const target = JSON.stringify([[C.GUIDE_RECODRD, [RECORD]]]);

let host: Host;

beforeEach(() => {
  loadGenerated();
  startShell();
  GameMVC.playerPy = { playerInfoVO: { level: 1 } } as typeof GameMVC.playerPy;
  GameMVC.guidePy = new GuidePy();
  facade().removeMediator(GuideMediator.N);
  facade().registerMediator(new GuideMediator());
  Utils.isNeedGuide = true;
  Object.assign(Config.pack, {
    t_guide_flow: {
      1: { id: 1, cond: '[]', target, steps: '[11,12]', levelLimit: 0, enable: 1, remarks: '' },
    },
    t_guide_step: { 11: step('first', { isForce: 1, isKeyOppr: 1, target }), 12: step('second') },
  });
  vi.spyOn(Utils.Socket, 'send').mockReset().mockResolvedValue({ err: 0 });
  host = new Host();
  PopUpManager.addPopUp({ obj: host, effectType: 0 });
  advance(300);
});

const current = () => GameMVC.guidePy.curTodoStep.map(({ id }) => id);

test('a forced step follows its target when the phone is turned', () => {
  host.first.bottom = 60;
  stage.setScreen(720, 1700);
  advance(300);
  notify(CN.GUIDE_MAKE_FLOW);
  advance(50);
  stage.setScreen(720, 1280);
  advance(300);
  const tapped = vi.fn();
  host.first.onTap(tapped);
  tap(host.first);
  expect(tapped).toHaveBeenCalled();
  GameMVC.guidePy.clearCurEffect(true);
});

test('a forced step leaves only its target open, and its tap is saved before the next step shows', async () => {
  notify(CN.GUIDE_MAKE_FLOW);
  advance(50);
  expect(current()).toEqual([11]);
  expect(layers.maskLayer.childByName('GUIDE_MASK')).toBeDefined();
  expect(GameRootLayer.gameLayer.touchChildren).toBe(true);
  const beside = vi.fn();
  host.second.onTap(beside);
  tap(host.second);
  expect(beside).not.toHaveBeenCalled();

  tap(host.first);
  await settle();
  expect(Utils.Socket.send).toHaveBeenCalledWith(
    'loginGame',
    'SetGuideInfo',
    { guide: String(RECORD) },
    undefined,
  );
  notify(CN.GUIDE_NET_RESP, 'loginGame.SetGuideInfoR');
  advance(200);
  expect(current()).toEqual([12]);
  expect(layers.maskLayer.childByName('GUIDE_MASK')).toBeUndefined();
  tap(host.second);
  expect(beside).toHaveBeenCalled();
});

test('the step after the closing words finds its screen on top again', async () => {
  Config.pack.t_story_sub = { 105: { content: '很好！' } } as never;
  const onHost = JSON.stringify([[C.VIEW_STACK, ['HostSkin']]]);
  Config.pack.t_guide_step = {
    11: step('first', { isForce: 1, isKeyOppr: 1, tipsAfter: '[105]', target }),
    12: step('second', { cond: onHost }),
  } as never;
  notify(CN.GUIDE_MAKE_FLOW);
  advance(50);
  tap(host.first);
  await settle();
  notify(CN.GUIDE_NET_RESP, 'loginGame.SetGuideInfoR');
  advance(2000);
  const story = layers.panelLayer.children.at(-1)!;
  tap(story);
  advance(1000);
  expect([story.stage, current()]).toEqual([undefined, [12]]);
});

test('a forced step whose target is hidden leaves the screen open', () => {
  host.first.visible = false;
  notify(CN.GUIDE_MAKE_FLOW);
  advance(50);
  expect(layers.maskLayer.childByName('GUIDE_MASK')).toBeUndefined();
});

test('what a step has to say is told once, however often its flow is made anew', () => {
  Config.pack.t_story_sub = { 104: { content: '点一下你的头像。' } } as never;
  Config.pack.t_guide_step = { 11: step('first', { tips: '[104]' }), 12: step('second') } as never;
  notify(CN.GUIDE_MAKE_FLOW);
  advance(2000);
  tap(layers.panelLayer.children.at(-1)!);
  advance(1000);
  notify(CN.GUIDE_MAKE_FLOW);
  advance(1000);
  expect([layers.panelLayer.children.at(-1), current()]).toEqual([host, [11, 12]]);
});

test('while a step is forced its screen stands still and the side buttons are gone', () => {
  const hideSideButtons = vi.fn();
  GameMVC.mainMed = { mainUI: { hideSideButtons } } as never;
  notify(CN.GUIDE_MAKE_FLOW);
  expect([host.scroller.policyV, hideSideButtons.mock.lastCall]).toEqual(['off', [true]]);
  Config.pack.t_guide_flow = {};
  notify(CN.GUIDE_MAKE_FLOW);
  expect([host.scroller.policyV, hideSideButtons.mock.lastCall]).toEqual(['auto', [false]]);
});

test('a screen that leaves before it is ready does not keep the touches blocked', () => {
  const late = new Host();
  host.removeSelf();
  PopUpManager.addPopUp({ obj: late, effectType: 0 });
  notify(CN.GUIDE_MAKE_FLOW);
  expect(GameRootLayer.gameLayer.touchChildren).toBe(false);
  late.removeSelf();
  expect(GameRootLayer.gameLayer.touchChildren).toBe(true);
});

test('a flow with a missing step is reported and harms nothing else', () => {
  const reported = vi.fn();
  onError(reported);
  Object.assign(Config.pack.t_guide_flow![1]!, { steps: '[99]' });
  notify(CN.GUIDE_MAKE_FLOW);
  expect(reported).toHaveBeenCalledOnce();
});

describe('on the exploration map', () => {
  const tile = { x: 4, y: 2 };
  const map = Object.assign(new Group(), {
    terrain: { placeOf: ({ x, y }: typeof tile) => ({ x: x * 100, y: y * 100 }) },
    curValidTouchPosXY: [] as object[],
    handleTouchTap: vi.fn(() => notify(CN.GUAJI_MAP_ON_TOUCH_TILE_POS, { source: MODULE.Risk })),
    getEpByEventId: (id: number) => (id === 31 ? thing : undefined),
  });
  const thing = Object.assign(new Group(), { x: 300, y: 500, width: 139, height: 70, tile });

  beforeEach(() => {
    layers.tabLayer.add(map);
    map.add(thing);
    GameMVC.guajiMed = { guajiUI: { map } } as never;
  });

  const pointAt = (operation: unknown[], isForce: number) => {
    Config.pack.t_guide_flow![1]!.steps = '[11]';
    Config.pack.t_guide_step = {
      11: step('', { isForce, target, operation: JSON.stringify(operation) }),
    } as never;
    notify(CN.GUIDE_MAKE_FLOW);
    advance(50);
  };
  const { MAP_GUIDE, EVENT_INTERACT } = GuideOperationType;

  test('a forced step leaves one tile open, and nothing until the player has come there', async () => {
    pointAt([MAP_GUIDE, [tile.x, tile.y]], 1);
    expect(map.curValidTouchPosXY).toEqual([{ tileX: 4, tileY: 2 }]);
    tap(host.second);
    expect(map.handleTouchTap).toHaveBeenCalledWith(tile);
    expect(map.curValidTouchPosXY).toEqual([]);
    expect(GameRootLayer.gameLayer.touchChildren).toBe(false);
    expect(Utils.Socket.send).not.toHaveBeenCalled();
    notify(CN.GUAJI_ON_ME_STOP_ON);
    expect(GameRootLayer.gameLayer.touchChildren).toBe(true);
    await settle();
    expect(GameMVC.guidePy.serverGuideInfo).toEqual({ [RECORD]: 1 });
  });

  test('a forced step leads to what stands out of sight', () => {
    map.handleTouchTap.mockClear();
    pointAt([EVENT_INTERACT, [31]], 1);
    tap(host.second);
    expect(map.handleTouchTap).toHaveBeenCalledWith(tile);
  });

  test('a finger shows what stands there, on the map or on the dark screen', () => {
    for (const [isForce, layer] of [
      [0, map],
      [1, layers.maskLayer],
    ] as const) {
      pointAt([EVENT_INTERACT, [31]], isForce);
      const finger = layer.children.find(child => child instanceof Image);
      expect(finger && layer.localToStage(finger.x, finger.y).x).toBe(thing.localToStage(69.5, 35).x);
    }
  });
});

test('a record that the server did not keep is saved at the next tap', async () => {
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue(undefined);
  notify(CN.GUIDE_MAKE_FLOW);
  advance(50);
  for (let taps = 1; taps <= 2; taps++) {
    tap(host.first);
    await settle();
    expect(send).toHaveBeenCalledTimes(taps);
  }
});

test('a target that names a record is reached exactly when that record is saved', () => {
  const both = [[C.PLAYER_LEVEL_MATCH, [3, 99]], [C.GUIDE_RECODRD, [RECORD]]] as const; // prettier-ignore
  expect([checkAllTarget([]), checkAllTarget(both)]).toEqual([false, false]);
  GameMVC.guidePy.setServerGuideInfo(`{"${RECORD}":1}`);
  expect(checkAllTarget(both)).toBe(true);
});

test('a step that ends with an offer waits for the server to say whether it was taken', async () => {
  const game = await playGame();
  Utils.agentConfig.isChecking = { isExtra: true };
  pageParams().channel = 'PC';
  GameMVC.guideMed.autoPopupView({ id: 260 } as GuideStep);
  await settle(1500);
  expect(game.sent.map(([name]) => name)).toContain('operation.HasExec');
  expect(layers.panelLayer.children.at(-1)?.constructor.name).toBe('ActivityShouCangYouLiView');
});
