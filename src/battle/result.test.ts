import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { advance, settle, tap } from '../engine/testing.ts';
import type { battle } from '../gen/messages.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { FightMediator } from './FightMediator.ts';
import { FightPy } from './FightPy.ts';
import type { FightResultPanel } from './FightResultPanel.ts';

const [WIN, LOSE, DRAW] = [1, 2, 3];
const T = EBattleType;
let med: FightMediator;
const done = vi.fn();

const record = (battleType: number, result = WIN): battle.SBattleResultP => ({
  result,
  battleType,
  // Nobody fights: the result comes at once.
  teams: [1, 2].map(camp => ({ camp, name: `p${camp}`, entities: [] })),
  battleInfo: { uuid: `${battleType}`, rounds: [] },
  entityResults: [],
  normalRewards: [],
  extRewards: [],
});

async function play(
  records: readonly battle.SBattleResultP[],
  reply: object = {},
): Promise<FightResultPanel> {
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue(reply);
  notify(CN.FIGHT_REQ_ANY_FIGHT, { type: records[0]!.battleType!, pb1: 'a', pb2: 'b', doneCB: done });
  await settle();
  for (const one of records) GameMVC.fightPy.respBattleResultP(one);
  return shown();
}

async function shown(): Promise<FightResultPanel> {
  for (let step = 0; step < 12; step++) {
    advance(100);
    await settle();
  }
  return med.getSubView<FightResultPanel>(FightMediator.SV.RESULT)!;
}

beforeEach(() => {
  loadGenerated();
  startShell();
  vi.restoreAllMocks();
  done.mockReset();
  facade().removeMediator(FightMediator.N);
  facade().registerMediator((med = new FightMediator()));
  Object.assign(Config.pack, {
    t_hero: {},
    t_daily_stage: { 12: { fortressId: 3 } },
    g_skill: {},
    t_const: {},
  });
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  GameMVC.guajiPy = {} as never;
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((_name, _done, _context, _options, failed) =>
    failed?.(),
  );
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'preload').mockResolvedValue();
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  GameMVC.fightPy = new FightPy();
});

test('after three matches the result tells how the teams have done', async () => {
  const results = [WIN, LOSE, WIN].map((result, index) => ({
    ...record(T.EBattleTypeTeamArena, result),
    battleInfo: { uuid: `${index}`, rounds: [] },
  }));
  let panel = await play(results);
  const scores = [panel.blb_team_0.text];
  for (let match = 1; match < 3; match++) {
    tap(panel.btn_ok);
    panel = await shown();
    scores.push(panel.blb_team_0.text);
  }
  expect(scores).toEqual(['1:0', '1:1', '2:1']);
  tap(panel.btn_ok);
  expect([panel.btn_statistics.visible, done.mock.calls.length]).toEqual([false, 0]);
  tap(panel.btn_ok);
  expect(done).toHaveBeenCalledTimes(1);
});

test('tribes see what has become of their supplies', async () => {
  const goods = (oldGoods: number, newGoods: number) => JSON.stringify({ oldGoods, newGoods });
  const battleRecord = { keyStr: goods(100, 130), tKeyStr: goods(80, 50) };
  const panel = await play([record(T.EBattleTypeTribeBattle)], { battleRecord });
  const text = (side: 0 | 1) => [panel[`lb_score_${side}`].text, panel[`lb_change_${side}`].text];
  expect([text(0), text(1)]).toEqual([
    ['130', '+30'],
    ['50', '-30'],
  ]);
});

test.each([
  [T.EBattleTypeArena, DRAW, 'common_shengli_2'],
  [T.EBattleTypePvP, DRAW, 'common_zhanbai_2'],
])('a draw in mode %s looks like %s', async (type, result, effectName) => {
  await play([record(type, result)]);
  expect(Utils.DragonBoneTools.playOnce).toHaveBeenCalledWith(expect.objectContaining({ effectName }));
});

test.each([
  ['who was challenged sees their defeat', undefined, [5, 1], 'common_zhanbai_2'],
  ['so does a friend of theirs', 6, [5, 6], 'common_zhanbai_2'],
  ['strangers see who attacked win', undefined, [5, 6], 'common_shengli_2'],
])('a battle is seen again: %s', async (_name, ownId, [attacker, defender], effectName) => {
  const seen = record(T.EBattleTypeArena);
  [seen.teams[0]!.playerId, seen.teams[1]!.playerId] = [attacker!, defender!];
  seen.normalRewards = [{ type: 1, code: 1, num: 50 }];
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({});
  GameMVC.fightPy.BattlePlayBack('a', { ownId });
  await settle();
  GameMVC.fightPy.respBattleResultP(seen);
  expect((await shown()).gp_ret_0.isPresent).toBe(false);
  expect(Utils.DragonBoneTools.playOnce).toHaveBeenCalledWith(expect.objectContaining({ effectName }));
});

test('the next battle of a fortress is fought on the same screen', async () => {
  const fortress = { leftChallenge: 1 };
  const ask = () => notify(CN.FIGHT_REQ_ANY_FIGHT, { type: T.EBattleTypeDailyFortress, pb1: 'a', pb2: 'b' });
  Object.assign(GameMVC, {
    copyEntrancePy: {
      curFortessId: 12,
      dailyFortressInfo: new Map([[3, fortress]]),
      ChallengeDailyFortress: vi.fn(ask),
    },
  });
  const first = await play([record(T.EBattleTypeDailyFortress)]);
  expect([first.gp_next.visible, first.cb_needGuide.visible]).toEqual([true, false]);
  tap(first.btn_next);
  expect([first.stage, done.mock.calls.length]).toEqual([undefined, 0]);
  fortress.leftChallenge = 0;
  GameMVC.fightPy.respBattleResultP(record(T.EBattleTypeDailyFortress));
  const second = await shown();
  expect(second.gp_next.visible).toBe(false);
  tap(second.btn_ok);
  expect([done.mock.calls.length, GameMVC.fightPy.isInFight]).toEqual([1, false]);
});

test('a chained battle that never comes leads out of the scene', async () => {
  const ask = () => notify(CN.FIGHT_REQ_ANY_FIGHT, { type: T.EBattleTypeDailyFortress, pb1: 'a', pb2: 'b' });
  Object.assign(GameMVC, {
    copyEntrancePy: {
      curFortessId: 12,
      dailyFortressInfo: new Map([[3, { leftChallenge: 1 }]]),
      ChallengeDailyFortress: ask,
    },
  });
  const panel = await play([record(T.EBattleTypeDailyFortress)]);
  vi.mocked(Utils.Socket.send).mockResolvedValue(undefined);
  tap(panel.btn_next);
  await settle();
  expect([done.mock.calls.length, GameMVC.fightPy.isInFight]).toEqual([1, false]);
});

test('the tower goes on by itself, unless the player takes the tick away', async () => {
  const tower = { championInfo: { id: 7 }, isZiDong: true, isTwo: false };
  Object.assign(GameMVC, { championPy: tower, teamExpePy: {} });
  const panel = await play([record(T.EBattleTypeChampion)]);
  tap(panel.cb_needGuide);
  advance(6000);
  expect([tower.isZiDong, tower.isTwo, panel.stage !== undefined]).toEqual([false, false, true]);
  tap(panel.btn_ok);
  tower.isZiDong = true;
  await play([record(T.EBattleTypeChampion)]);
  advance(5000);
  expect([tower.isTwo, done.mock.calls.length]).toEqual([true, 2]);
});

test('a tick in the nest goes on there, and asks nothing of the tower', async () => {
  const tower = { isZiDong: false, isTwo: false };
  Object.assign(GameMVC, { championPy: tower, teamExpePy: {} });
  const panel = await play([1, 2].map(floor => ({ ...record(T.EBattleTypeAbyssLair), star: floor })));
  tap(panel.cb_needGuide);
  await settle();
  expect([tower, GameMVC.fightPy.fight?.sBattleResultVO?.star]).toEqual([
    { isZiDong: true, isTwo: false },
    2,
  ]);
});
