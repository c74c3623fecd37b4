import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../Config.ts';
import { SWchessPlayerVO, SWchessRoomVO } from './chess.ts';
import { ArenaInfo, ChampionInfoVO, PWHighMatchInfoVO, TBInfoVO, TeamArenaInfoVO } from './contests.ts';
import { GuildWarGuildEntityVO, PlayerGuildVO } from './guilds.ts';
import { DungeonMapVO, type EventVO, LayerVO, ManorEntityInfo, SPositionVO } from './maps.ts';
import { PlayerInfoVO } from './player.ts';
import { CoordinateVO, TeamVO } from './teams.ts';

beforeEach(() => {
  startShell();
  Object.assign(Config.pack, { t_champion: { 1: {}, 2: {} }, t_risk: { 7: { type: 2 } } });
});

test('after a fight the arena tells only what has changed', () => {
  const info = new ArenaInfo();
  info.update({ rank: 90, hRank: 80, hRankTargeted: [1], challengeInfo: { challengeNum: 3 } as never });
  info.update({ rank: 0, hRankTargeted: [] });
  expect(info).toMatchObject({ rank: 90, hRank: 80, hRankTargeted: [], challengeInfo: { challengeNum: 3 } });
});

test('the tower ends at its last floor', () => {
  const info = new ChampionInfoVO();
  const tell = (message: object) => {
    info.update({ targeted: [], ...message });
    return [info.id, info.allPassed, info.passed, info.targeted.length];
  };
  expect([{}, { id: 2, targeted: [{ id: 1, num: 1 }] }, { id: 3 }].map(tell)).toEqual([
    [0, false, 0, 0],
    [2, false, 1, 1],
    [2, true, 2, 1],
  ]);
});

test('levels that are won during a battle are announced together when it has closed', () => {
  const queue = new Map<string, () => void>();
  GameMVC.fightPy = {
    addDelayCBAfterFightExit: (run: () => void, source: string) =>
      queue.has(source) || queue.set(source, run),
    queueExceExitCB: () => {},
  } as never;
  const told = vi.spyOn(facade(), 'sendNotification');
  const player = new PlayerInfoVO(true);
  for (const level of [3, 4, 6]) player.updateFromPush({ level });
  queue.forEach(run => run());
  const announced = told.mock.calls.filter(([name]) => name === CN.PLAYER_LEVEL_UP);
  expect(announced).toEqual([[CN.PLAYER_LEVEL_UP, { oldLevel: 3, newLevel: 6 }]]);
});

test('the wire leaves out what is empty, and the lists that stand for it are not shared', () => {
  const [one, other] = [new SWchessRoomVO(), new SWchessRoomVO()];
  one.update({ status: 3, players: [], opponentList: [] });
  one.update({} as never);
  one.opponentList.push({});
  expect([one.status, other.opponentList]).toEqual([0, []]);
});

test('without a team the old one is gone', () => {
  const info = new TeamArenaInfoVO();
  const member = (playerId: number, fightCap: number) => ({ baseInfo: { playerId, fightCap } });
  const team = { id: 5, leader: 2, members: [member(1, 100), member(2, 200)] };
  info.update({ teamInfo: { rank: 3, team } });
  expect(info.teamInfo.rank).toBe(3);
  expect(info.teamInfo.team.fightCap).toBe(300);
  expect(info.teamInfo.team.members.map(({ isLeader }) => isLeader)).toEqual([false, true]);
  info.update({});
  expect([info.teamInfo.rank, info.teamInfo.team.id, info.teamInfo.team.members]).toEqual([0, 0, []]);
  expect(new TeamVO().fightCap).toBe(0);
});

test('a map is drawn again for another chapter only', () => {
  const place = new CoordinateVO();
  place.update({ coordinate: { x: 1, y: 1, z: 4 } });
  place.isDirty = false;
  place.update({ coordinate: { x: 2, y: 9, z: 4 } });
  expect([place.x, place.isDirty]).toEqual([2, false]);
  place.update({});
  expect(place.x).toBe(2);
});

test('places nest, and know what has changed', () => {
  const place = new SPositionVO({ x: 1, y: 2, layerId: 7, type: 1, position: { x: 5, type: 2, num: 1 } });
  expect([place.difficultyType, place.innermost().x]).toEqual([2, 5]);
  place.layerId = 0;
  expect(place.difficultyType).toBe(2);
  place.iAmClean();
  place.update({ x: 1, y: 2, layerId: 0, type: 1, position: { x: 5, type: 2, num: 1 } });
  expect(place.isDirty).toBe(false);
  const inner = place.position;
  place.update({ x: 1, y: 2, type: 1, num: 3 });
  expect([place.isDirty, place.position === inner, inner!.x]).toEqual([true, true, undefined]);

  const layer = new LayerVO();
  const event = (x: number, dt = 0) => ({ type: 1, eventId: x, dt, info: '{"a":1}', position: { x } });
  const layerWith = (...events: object[]) => ({ uuid: 'u', events, grids: [] });
  layer.update(layerWith(event(1), event(2), event(3)));
  const [first] = layer.events as [EventVO];
  first.iAmClean();
  layer.update(layerWith(event(2), event(1, 99)));
  expect([layer.events.length, layer.events[1] === first, first.isDirty]).toEqual([2, true, false]);
  layer.update({ ...(layerWith(event(1)) as object), uuid: 'another layer' } as never);
  expect(layer.events[0]).not.toBe(first);
});

test('the player stands on the last point that is neither passed nor ahead', () => {
  const map = new DungeonMapVO();
  const point = (id: number, status: number, eventInfo = '') => ({ id, status, eventInfo });
  map.update({ points: [point(1, 2), point(2, 3), point(3, 4), point(4, 1)], edges: [] });
  const kept = map.points.get(2);
  expect(map.curPointId).toBe(3);
  map.update({ points: [point(2, 2, '{"actualEventId":0}')], edges: [] });
  expect([[...map.points.keys()], map.points.get(2) === kept, map.curPointId]).toEqual([
    [2],
    true,
    undefined,
  ]);
});

test('a mine belongs to most of those who fight for it', () => {
  const worker = (id: number) => ({ baseInfo: { guild: { id, name: `g${id}` } } });
  const list = [7, 7, 3, 3].map(worker) as never;
  const owner = (message: object) => new ManorEntityInfo({ playerManorList: list, ...message }).guildId;
  expect(owner({ isBattleStatus: true })).toBe(3);
  expect(owner({})).toBe(7);
  expect(owner({ guildId: 9 })).toBe(9);
  expect(new ManorEntityInfo({ guildId: 15_000, playerManorList: [] }).guildServerId).toBe(2);
});

test('joining a guild is told once', () => {
  const sent = vi.fn();
  vi.spyOn(Utils.UnlockMgr, 'clearCacheByType').mockImplementation(sent);
  const guild = new PlayerGuildVO();
  guild.update({ guildId: 4, skill: '{"1":2}', devoteNum: 8 });
  guild.update({ guildId: 4 });
  expect(sent).toHaveBeenCalledTimes(1);
  expect([guild.skill, guild.devoteNum]).toEqual([{ 1: 2 }, 0]);
  const war = new GuildWarGuildEntityVO();
  war.update({ routes: [{ entities: [{}, {}] }, { entities: [] }, { entities: [{}] }] });
  expect(war.enrolledMemberNum).toBe(3);
});

test('the more often somebody was looted, the less is left to take', () => {
  const constants = {
    TribeBattleChallengeGoodsReduceRatio: 30,
    TribeBattleMaxRatioReduceTime: 10,
    TribeBattleChallengeFixedGoods: 5,
    TribeBattleInitChallengeTime: 3,
  };
  Config.pack.t_const = Object.fromEntries(
    Object.entries(constants).map(([name, value]) => [name, { constValue: String(value) }]),
  );
  GameMVC.playerPy = { playerGuildVO: { guildId: 1 } } as never;
  const info = new TBInfoVO();
  const guild = (id: number) => ({ baseInfo: { id }, playerEntityList: [] });
  const player = { holdGoods: 900, fixedGoods: 100, hasChallengedTime: 1 };
  info.update({ playerEntityInfo: player, guildEntityList: [guild(1), guild(2)] });
  expect(info.guildList.map(({ baseInfo }) => baseInfo.id)).toEqual([2]);
  expect([info.playerInfo.lootGoods, info.playerInfo.challengeTimes]).toEqual([305, 2]);
  info.playerInfo.update({ ...player, beChallengedTime: 25 });
  expect(info.playerInfo.lootGoods).toBe(105);
});

test('ladders are sorted; lives can be debts; rooms keep their players', () => {
  const ladder = new PWHighMatchInfoVO();
  ladder.updateChallengeList([{ rank: 12 }, { rank: 3 }, { rank: 7 }]);
  expect(ladder.chalList.map(({ rank }) => rank)).toEqual([3, 7, 12]);

  const lifeOf = (life: number) => new SWchessPlayerVO({ life } as never).life;
  expect([1003, 999].map(lifeOf)).toEqual([-3, 999]);

  const room = new SWchessRoomVO();
  const players = (...uuids: string[]) => ({ players: uuids.map(uuid => ({ uuid })), opponentList: [] });
  room.update(players('a', 'b', 'c') as never);
  const [, second] = room.players;
  room.update(players('b', 'd') as never);
  expect(room.players.map(({ uuid }) => uuid)).toEqual(['b', 'd']);
  expect(room.players[0]).toBe(second);
});
