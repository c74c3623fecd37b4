import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { onError } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { resources } from '../engine/resources.ts';
import { Sound } from '../engine/sound.ts';
import { advance, settle } from '../engine/testing.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { battle, battleDef } from '../gen/messages.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { layoutOf } from './FIGHT_CONST.ts';
import { FightMediator } from './FightMediator.ts';
import type { FightRequest } from './Fight.ts';
import { FightProcessor, FightPy } from './FightPy.ts';
import type { SFinalBattleResult } from './records.ts';
import type { FightResultPanel } from './FightResultPanel.ts';
import type { FightUI } from './FightUI.ts';

loadGenerated();

const PVP = 9;
const HIT = 1001;
const sent: unknown[] = [];
let reply: object | undefined;
const med = new FightMediator();
facade().registerMediator(med);
FightProcessor.registerAll();

const entity = (entityId: number): battleDef.SBattleEntity => ({
  entityId,
  code: 1,
  life: 100,
  lifeMax: 100,
});

/** One blow in each round; the last one kills. */
const record = (
  uuid: string,
  blows: number,
  more: Partial<battle.SBattleResultP> = {},
): battle.SBattleResultP => ({
  result: 1,
  battleType: PVP,
  teams: [1, 2].map(camp => ({ camp, playerId: camp, name: `${camp}`, entities: [entity(camp * 100 + 11)] })),
  battleInfo: {
    uuid,
    rounds: Array.from({ length: blows }, (_, i) => round(i + 1, i === blows - 1 ? 0 : 50)),
  },
  entityResults: [],
  normalRewards: [],
  extRewards: [],
  ...more,
});

/** The server doesn't tell what life is left. */
const suffers = (entityId: number, value: number, skillId = 0): battleDef.SBattleRes => ({
  entityId,
  skillId,
  value,
  buffAdd: [],
  buffRemove: [],
});

const round = (roundNum: number, life: number): battleDef.SBattleRound => ({
  roundNum,
  beforeBattleRes: [],
  afterBattleRes: [],
  seqAttack: [
    {
      entityId: 111,
      skillId: HIT,
      buffStatus: [],
      buffRemove: [],
      seqBattleEffect: [
        { seqBattleRes: [{ entityId: 211, skillId: HIT, value: -50, life, buffAdd: [], buffRemove: [] }] },
      ],
    },
  ],
});

const request = (more: Partial<FightRequest> = {}) =>
  notify(CN.FIGHT_REQ_ANY_FIGHT, { type: PVP, pb1: 'battle', pb2: 'ChallengePlayer', params: {}, ...more });
const push = (body: battle.SBattleResultP) => facade().sendNotification('battle.SBattleResultP', body);
const pass = async (ms: number) => {
  for (let time = 0; time < ms; time += 100) {
    advance(100);
    await settle();
  }
};
const result = () => med.getSubView<FightResultPanel>(FightMediator.SV.RESULT);

beforeEach(() => {
  startShell();
  sent.length = 0;
  reply = {};
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  GameMVC.guajiPy = {} as never;
  GameMVC.fightMed = med;
  Object.assign(Config.pack, {
    t_hero: { 1: { name: '洛岚', race: 1 } },
    t_skill_base: { [HIT]: { modelId: 'hit' } },
    g_skill: { hit: { attackFrameDelay: 100, attackDoneDelay: 200 } },
  });
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((_name, _done, _context, _options, failed) =>
    failed?.(),
  );
  vi.spyOn(Utils.DragonBoneTools, 'preload').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string) => {
    sent.push(message);
    return reply;
  });
  GameMVC.fightPy = new FightPy();
});

test('a battle is played to its end, and what waited for it follows in its order', async () => {
  const { fightPy } = GameMVC;
  const after: unknown[] = [];
  const follow = (name: string) => () => {
    after.push(name);
    fightPy.queueExceExitCB();
  };
  request({
    doneCB: ({ totalC, result: outcome }) => {
      after.push([totalC, outcome]);
      fightPy.queueExceExitCB();
    },
  });
  request({ doneCB: follow('refused') });
  fightPy.addDelayCBAfterFightExit(follow('level'), 'levelUp', 5);
  fightPy.addDelayCBAfterFightExit(follow('again'), 'levelUp', 9);
  push(record('a', 2));
  await pass(400);
  const screen = (med as any).viewComponent as FightUI;
  expect([screen.lb_round.text, screen.lb_name_2.text, fightPy.isInFight]).toEqual(['回合 1', '2', true]);
  await pass(1500);
  expect([result()?.stage !== undefined, after]).toEqual([true, []]);

  result()!.hide();
  expect(after).toEqual(['level', [1, 1]]);
  expect([sent, screen.stage, fightPy.isInFight]).toEqual([
    ['ChallengePlayer', 'BattleEnd'],
    undefined,
    false,
  ]);
});

test('the sound of a skill is loaded, then played', async () => {
  const blow = 'sound_jiaobu_mp3';
  Object.assign(Config.pack, { t_skill_base: { [HIT]: { modelId: 'hit', sound: `["${blow}"]` } } });
  resources.destroy(blow);
  const play = vi.spyOn(Sound.prototype, 'play');
  vi.spyOn(resources, 'loadGroup').mockResolvedValue(true);
  Utils.SoundManager.init();
  Utils.SoundManager.preloadEffect();
  request();
  push(record('a', 2));
  await pass(1500);
  // Beside the battle's music.
  expect(play.mock.contexts.filter(sound => sound === resources.get(blow)).length).toBe(2);
  result()!.hide();
});

test('who fights stays on the ground when the phone is turned', async () => {
  request();
  push(record('a', 9));
  const heights: number[] = [];
  for (const height of [1280, 960, 1600]) {
    stage.setScreen(720, height);
    await pass(300);
    const [fighter] = ((med as any).viewComponent as FightUI).gp_battle.children;
    heights.push(Math.round(fighter!.localToStage(0, fighter!.height).y - height * 0.8));
  }
  stage.setScreen(720, 1280);
  notify(CN.FIGHT_SKIP_FIGHT);
  await pass(1500);
  result()!.hide();
  expect(new Set(heights).size).toBe(1);
});

test('the records of one request are played one after the other; those of other modes are dropped', async () => {
  const doneCB = vi.fn();
  request({ doneCB });
  push(record('a', 1));
  push(record('b', 1, { result: 2 }));
  push(record('other', 1, { battleType: 5 }));
  // More rounds of the one that waits, and for one that nobody knows.
  for (const uuid of ['b', 'x'])
    facade().sendNotification('battle.SBattleInfoP', { battleInfo: { uuid, rounds: [round(2, 0)] } });
  await pass(1500);
  result()!.hide();
  await pass(300);
  expect(GameMVC.fightPy.fight!.battleInfo).toMatchObject({ uuid: 'b', rounds: { length: 2 } });
  expect(doneCB).not.toHaveBeenCalled();
  notify(CN.FIGHT_SKIP_FIGHT);
  result()!.hide();
  expect(doneCB.mock.calls.map(([{ totalC, winC, result: outcome }]) => [totalC, winC, outcome])).toEqual([
    [2, 1, 2],
  ]);
});

test('who flees from the first of several battles reads so before the next one begins', async () => {
  request();
  push(record('fled', 1, { escaped: true, result: 2 }));
  push(record('b', 9));
  await pass(1500);
  expect([result()?.stage !== undefined, (med as any).viewComponent?.stage]).toEqual([true, undefined]);
  result()!.hide();
  await pass(300);
  expect(GameMVC.fightPy.fight?.battleInfo?.uuid).toBe('b');
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
});

test('battles of a team are for who is on its screen, or watches the first of them', async () => {
  const pushTeam = (uuid: string) =>
    push(record(uuid, 9, { battleType: EBattleType.EBattleTypeTeamExpedition }));
  history.lastEvents = [];
  pushTeam('away');
  expect(GameMVC.fightPy.isInFight).toBe(false);
  history.lastEvents = [String(MODULE.TeamExpedition)];
  pushTeam('a');
  await pass(1500);
  expect(history.current()).toBe('FIGHT');
  pushTeam('b');
  expect(GameMVC.fightPy.fight!.multiFightOriginPushs.length).toBe(1);
  for (let battles = 0; battles < 2; battles++) notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  history.lastEvents = [];
});

test('who waits behind an event of the map is introduced before the first round, once', async () => {
  const event = { eventId: 5 };
  GameMVC.guajiPy = { tempData: event, curLayerTheme: { bg: 'snow' } } as never;
  Object.assign(Config.pack, { t_risk_creep: { 5: { heroShowID: 1 } } });
  const playsWithin = async (ms: number) => {
    push(record('a', 1, { battleType: EBattleType.EBattleTypeRisk }));
    await pass(ms);
    return result()?.stage !== undefined;
  };
  expect(await playsWithin(2500)).toBe(false);
  expect(((med as any).viewComponent as FightUI).img_bg.source).toBe('snow');
  await pass(4000);
  expect([result()?.stage !== undefined, event]).toEqual([true, { eventId: 5, showed: true }]);
  result()!.hide();
  expect(await playsWithin(2500)).toBe(true);
});

test.each([false, true])(
  'skipped behind its door, a battle only shows its result; closed: %s',
  async isClosed => {
    let closeDoor = () => {};
    vi.spyOn(GameRootLayer.gameLayer, 'switchMenLoading').mockImplementation((isClosing, done) => {
      if (isClosing) closeDoor = done!;
      else done?.();
    });
    request();
    push(record('a', 1));
    // The second time its result is open.
    for (let i = 0; i < 2; i++) {
      facade().sendNotification('SOCKET_RECONNECT');
      await pass(100);
    }
    if (isClosed) result()!.hide();
    closeDoor();
    await pass(1000);
    expect([(med as any).viewComponent?.stage, Boolean(result()?.stage)]).toEqual([undefined, !isClosed]);
    result()?.hide();
    expect([GameMVC.fightPy.isInFight, sent]).toEqual([false, ['ChallengePlayer', 'BattleEnd']]);
    vi.mocked(GameRootLayer.gameLayer.switchMenLoading).mockRestore();
  },
);

test('a battle that ends while its door opens makes room for the next one', async () => {
  let finishOpening = () => {};
  vi.spyOn(GameRootLayer.gameLayer, 'switchMenLoading').mockImplementation((isClosing, done) => {
    if (isClosing) done!();
    else if (done) finishOpening = done;
  });
  request();
  push(record('a', 1));
  await pass(100);
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  finishOpening();
  vi.mocked(GameRootLayer.gameLayer.switchMenLoading).mockRestore();
  request();
  push(record('b', 1));
  await pass(1500);
  expect(result()?.stage).toBeDefined();
  result()!.hide();
});

test('a result that is left open goes with its battle, and does not end the next one', async () => {
  request();
  push(record('a', 1));
  await pass(1500);
  const old = result()!;
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  expect([old.stage, GameMVC.fightPy.isInFight]).toEqual([undefined, false]);
  request();
  push(record('b', 2));
  await pass(1500);
  old.hide();
  expect(GameMVC.fightPy.fight?.battleInfo?.uuid).toBe('b');
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
});

test.each([false, true])(
  'after a battle the player is back where it began, whatever opened behind its door; skipped there: %s',
  async isSkipped => {
    const home = vi.fn(() => void history.confirmPush());
    MainJumpConfig.register({ HOME: { clickFunc: home, noCheck: true } });
    history.lastEvents = [];
    MainJumpConfig.jumpTo('HOME');
    for (const uuid of ['a', 'b']) {
      home.mockClear();
      request();
      push(record(uuid, 1));
      if (isSkipped) notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
      // Another view opens, and closes again.
      const step = history.confirmPush();
      if (step) history.confirmSpliceIfTop(step);
      await pass(1500);
      expect(Boolean(result()?.stage)).toBe(!isSkipped);
      result()?.hide();
      expect([home.mock.calls.length, history.lastEvents, GameMVC.fightPy.isInFight]).toEqual([
        1,
        ['HOME'],
        false,
      ]);
    }
  },
);

test('what a fighter suffers from outlasts a blow; a skipped battle leaves nothing behind', async () => {
  const [STONE, GREY_AND_FROZEN] = [7, 3];
  Object.assign(Config.pack, {
    t_buff_res: { [STONE]: { type: STONE, icon: 'stone' } },
    g_skill: {
      buff: { [STONE]: { buffStatus: GREY_AND_FROZEN } },
      hit: { attackFrameDelay: 100, customAct: [{ type: 'sky_color', CMOffsetFactor: -0.5, dt: 50 }] },
    },
  });
  const body = record('a', 3);
  body.battleInfo!.rounds[0]!.seqAttack[0]!.seqBattleEffect[0]!.seqBattleRes[0]!.buffAdd = [{ type: STONE }];
  request();
  push(body);
  await pass(1500);
  const { gp_evr, gp_battle } = (med as any).viewComponent as FightUI;
  const target = med.getFightModelById(211)!;
  expect([target.entity.life, target.gp_model.filters.length, gp_evr.filters.length]).toEqual([50, 1, 1]);
  notify(CN.FIGHT_SKIP_FIGHT);
  await pass(1000);
  expect([gp_battle.numChildren, gp_evr.filters.length]).toEqual([0, 0]);
  result()!.hide();
});

test('a table that fills its gaps with zeros and empty objects stops no battle', async () => {
  const gaps = { meFlyConfig: 0, tarFlyConfig: {}, effectSrc: {}, delyEachTar: 0 };
  Object.assign(Config.pack, { g_skill: { hit: { attackFrameDelay: 100, attackDoneDelay: 200, ...gaps } } });
  request();
  push(record('a', 2));
  await pass(1500);
  expect(result()?.stage).toBeDefined();
  result()!.hide();
});

test('a skill whose row can’t be read still hits, and the battle goes on', async () => {
  const errors = vi.fn();
  onError(errors);
  Object.assign(Config.pack, { t_skill_base: { [HIT]: { modelId: 'hit', sound: 'blow_mp3' } } });
  request();
  push(record('a', 2));
  await pass(1500);
  expect([errors.mock.calls.length, result()?.stage !== undefined]).toEqual([2, true]);
  result()!.hide();
});

const SILENT = { type: 99, value: -100 };

test.each<[string, Partial<battleDef.SBattleEffect>, battleDef.Buff[]]>([
  ['blows that strike back', { antiInjury: 50 }, []],
  ['an answer to a blow that gave life', { sockBlood: 30, seqBattleRes: [suffers(111, -100)] }, []],
  ['what has no look', {}, [SILENT]],
])('who has lost all life falls, though the server leaves out the 0: by %s', async (_title, more, ticks) => {
  const body = record('a', 9);
  for (const { seqAttack, afterBattleRes } of body.battleInfo!.rounds) {
    const { seqBattleRes = [], ...rest } = more;
    seqAttack[0]!.seqBattleEffect = [{ ...rest, seqBattleRes: [suffers(211, -50, HIT), ...seqBattleRes] }];
    afterBattleRes.push({ ...suffers(111, 0), buffAdd: ticks });
  }
  request();
  push(body);
  await pass(1500);
  const fighters = [111, 211].map(id => med.getFightModelById(id)!);
  expect(fighters.map(({ entity, stage }) => [entity.life, stage])).toEqual(Array(2).fill([0, undefined]));
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
});

test('a battle that begins with the end of another one is followed by its own', async () => {
  const told: unknown[] = [];
  const tell = (name: string) => (outcome: SFinalBattleResult) => {
    told.push([name, outcome.winC]);
    GameMVC.fightPy.queueExceExitCB();
  };
  request({
    doneCB: outcome => {
      request({ doneCB: tell('second') });
      tell('first')(outcome);
    },
  });
  GameMVC.fightPy.addDelayCBAfterFightExit(tell('level'), 'levelUp');
  push(record('a', 1));
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  expect(told).toEqual([
    ['first', 1],
    ['level', 1],
  ]);
  push(record('b', 1, { result: 2 }));
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  expect(told.slice(2)).toEqual([['second', 0]]);
});

test('who gives up waiting for a battle hears no more of it', async () => {
  const errors = vi.spyOn(Utils.MsgUtils, 'addErrMsg');
  request();
  notify(CN.FIGHT_SKIP_FIGHT);
  await pass(6000);
  expect([GameMVC.fightPy.isInFight, errors.mock.calls]).toEqual([false, []]);
});

test.each([
  ['is refused', undefined, 0],
  ['leads to no record', {}, 5000],
])('a request that %s frees the way for the next one', async (_title, answer, wait) => {
  const doneCB = vi.fn();
  reply = answer;
  request({ doneCB });
  await settle();
  expect(GameMVC.fightPy.isInFight).toBe(wait > 0);
  await pass(wait);
  expect([doneCB.mock.calls.length, GameMVC.fightPy.isInFight, result()]).toEqual([1, false, undefined]);
  expect(sent).toEqual(['ChallengePlayer']);
});

test.each([
  [1, 3, 1],
  [1, 4, 0],
  [4, 1, 4],
  [undefined, 6, 0],
])('a team that names layout %s with %s fighters stands in %s', (positionType, count, expected) => {
  const entities = Array.from({ length: count }, (_, i) => entity(211 + i));
  expect(layoutOf({ camp: 2, positionType, entities } as battleDef.SBattleTeam)).toBe(expected);
});
