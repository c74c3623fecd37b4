import { beforeEach, expect, test, vi } from 'vitest';
import { DAY, serverClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import { NOW, run, startActivities, type World } from '../testing.ts';
import type { ActivityNewYearChallenge } from './ActivityNewYearChallenge.ts';
import { hasRedPocket, lifeOf, openingAt, tidings } from './challenge.ts';

let world: World;
const play = vi.fn();

beforeEach(() => {
  world = startActivities();
  play.mockReset();
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockImplementation(async ({ effectName }) => play(effectName));
});

const section = (cost: number) => [0, [[3, 22, cost]], 0, [[[[1, 2, 5]]]], 0, [[1, 1, 9]]];
const content = [[[9, 0], [10, 0]], [section(1), section(1)]]; // prettier-ignore
const attack = (playerId: number, dt: number, isKilled = false) => ({
  playerId,
  name: `勇士${playerId}`,
  dt,
  isKilled,
});

const boss = (data: object = {}, more: object = {}) =>
  run(A.NewYearChallenge, content, { sectionId: 1, life: [100, 100], attackList: {}, ...data }, more);

test('it waits for the window of the day, or of the next one, as long as the activity runs', () => {
  const at = (seconds: number, endDt = NOW + 5 * DAY) => {
    const { isOpen, until } = openingAt(boss({}, { endDt }), NOW + seconds);
    return [isOpen, until && until - NOW];
  };
  expect([at(-5), at(0), at(1), at(3600), at(3601), at(3601, NOW + DAY)]).toEqual([
    [false, 0],
    [false, 0],
    [true, 3600],
    [true, 3600],
    [false, DAY],
    [false, undefined],
  ]);
});

test('the last fifth of its life is a secret', () => {
  expect([21, 20].map(left => lifeOf(boss({ life: [100, left] })))).toEqual([
    { maximum: 100, value: 21, text: '21%' },
    { maximum: 100, value: 20, text: '??%' },
  ]);
});

test('of the attacks only the new ones of others are told, and who killed the last boss', () => {
  const attackList = {
    1: [attack(2, 10), attack(3, 20, true)],
    2: [attack(1, 30), attack(4, 40), attack(5, 50, true)],
  };
  const activity = boss({ sectionId: 3, attackList });
  const isSelf = (id: number) => id === 1;
  expect(tidings(activity, 1, isSelf)).toEqual({
    texts: ['喜贺新春，鞭炮除岁，勇士4对boss发起过攻击。', '勇士5豪气冲天，驱除魔物，一波红包来袭！！！'],
    count: 5,
  });
  expect(hasRedPocket(activity)).toBe(true);
  expect(hasRedPocket(boss({ sectionId: 3, attackList, targeted: [0] }))).toBe(false);
});

test('the first boss of the day dies: red pockets rain, and the next one comes after a countdown', async () => {
  vi.mocked(Utils.DragonBoneTools.playOnce).mockImplementation(({ effectName }) => {
    play(effectName);
    return effectName === 'common_shijiebossdjs' ? new Promise(() => {}) : Promise.resolve();
  });
  serverClock.offset += 60_000;
  const activity = boss({ attackList: { 1: [attack(2, 10)] } });
  GameMVC.activityMed.showViewByCode(A.NewYearChallenge);
  await settle(500);
  const screen = GameMVC.activityMed.getViewByCode(A.NewYearChallenge) as ActivityNewYearChallenge;
  expect(screen.gp_boss.visible).toBe(true);
  activity.updateData({
    sectionId: 2,
    life: [200, 200],
    attackList: { 1: [attack(2, 10), attack(3, 20, true)] },
  });
  await settle(100);
  expect(play.mock.calls.flat()).toEqual(['common_hongbaoyu', 'common_shijiebossdjs']);
  expect([screen.gp_boss.visible, screen.btn_redPocket.visible]).toEqual([false, true]);
  for (let second = 0; second < 7; second++) await settle(1000);
  expect([screen.gp_boss.visible, GameRootLayer.gameLayer.touchChildren]).toEqual([true, true]);
});

test('a hit shows its reward first, then what has become of the boss; a refused one changes nothing', async () => {
  serverClock.offset += 60_000;
  const activity = boss();
  GameMVC.activityMed.showViewByCode(A.NewYearChallenge);
  await settle(500);
  const screen = GameMVC.activityMed.getViewByCode(A.NewYearChallenge) as ActivityNewYearChallenge;
  const clientReward = { rewards: [{ type: 1, code: 2, num: 5 }] };
  const state = { sectionId: 1, life: [100, 60], attackList: { 1: [attack(1, 30)] } };
  world.replies.DoCommonOperation = { info: JSON.stringify(state), clientReward };
  tap(screen.btn_1);
  expect(GameRootLayer.gameLayer.touchChildren).toBe(false);
  await settle(1000);
  expect(world.sent.at(-1)).toEqual(['DoCommonOperation', { code: A.NewYearChallenge, num: 1 }]);
  const { calls } = vi.mocked(GameMVC.backpackPy.handleClientReward).mock;
  expect([calls[0]![0], activity.data.life]).toEqual([clientReward, [100, 100]]);
  (calls[0]![1] as { closeCB(): void }).closeCB();
  await settle();
  expect([screen.bm_hp.text, screen.barrageTextArr]).toEqual(['60%', []]);
  vi.mocked(Utils.Socket.send).mockRejectedValueOnce({ err: 1 });
  tap(screen.btn_1);
  await settle();
  expect([GameRootLayer.gameLayer.touchChildren, activity.data.life]).toEqual([true, [100, 60]]);
});
