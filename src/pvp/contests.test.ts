import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { playGame } from '../../sample/playGame.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { startShell } from '../app/testing.ts';
import { viewStack } from '../app/viewStack.ts';
import { Config } from '../data/Config.ts';
import { PEAK_WAR_TYPE } from '../data/display/screens.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { WorldKingRewardType } from '../data/enums/pvp.ts';
import { settle, tap } from '../engine/testing.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { winScore } from './peakWar/scores.ts';
import { PeakWarPy } from './peakWar/PeakWarPy.ts';
import { WorldKingPy } from './worldKing/WorldKingPy.ts';

loadGenerated();

const { FREE, FREE_END, HIGH, HIGH_WAITING, HIGH_END } = PEAK_WAR_TYPE;
const workdays = [1, 2, 3, 4, 5];
const always = [
  [
    [0, 0],
    [24, 0],
    [1, 2, 3, 4, 5, 6, 7],
  ],
];

beforeEach(() => {
  startShell();
  Object.assign(Config.pack, {
    t_const: {
      PeakWarFreedomTime: {
        constValue: JSON.stringify([
          [[0, 0], [24, 0], workdays],
          [[0, 0], [22, 0], [6]],
        ]),
      },
      WorldKingDt: { constValue: JSON.stringify(always) },
    },
    t_entrance_time: { [MODULE.PeakWar]: { timeConfig: JSON.stringify([[[8, 0], [21, 30], [7]]]) } },
    // Two tiers of three stars each.
    t_world_king_levels: Object.fromEntries(
      [1, 2, 3, 4, 5, 6].map(code => [code, { code, stars: ((code - 1) % 3) + 1 }]),
    ),
    t_world_king_rewards: {
      1: { code: 1, type: WorldKingRewardType.Level, key: '[4]', rewards: '[]' },
      2: { code: 2, type: WorldKingRewardType.BattleTimes, key: '[3]', rewards: '[]' },
    },
  });
  GameMVC.loginPy = { loginGameVO: {} } as never;
});

test('the week of the peak war: challenges, a break, and the ladder on its last day', () => {
  const peakWarPy = new PeakWarPy();
  peakWarPy.initSchedule();
  // 1970 began on a Thursday.
  const at = (weekday: number, hour: number) => (weekday + 3) * 86_400 + hour * 3600;
  const phases = [at(1, 0), at(5, 23), at(6, 21), at(6, 22), at(7, 7), at(7, 8), at(7, 22)];
  expect(phases.flatMap(time => peakWarPy.schedule.checkCurrentStatus(time))).toEqual([
    FREE,
    FREE,
    FREE,
    FREE_END,
    HIGH_WAITING,
    HIGH,
    HIGH_END,
  ]);
});

test.each([
  [400_000, 90],
  [1_000_000, 117],
  [3_000_000, 167],
  [10_000_000, 250],
  [60_000_000, 700],
])('a win over a strength of %i brings %i points', (fightCap, score) => {
  expect(winScore(fightCap)).toBe(score);
});

test('a new tier is celebrated after the battle, another star is not', () => {
  const worldKingPy = new WorldKingPy();
  const addDelayCBAfterFightExit = vi.fn();
  GameMVC.fightPy = { addDelayCBAfterFightExit } as never;
  const climbs = [2, 3, 4, 5, 3].map(levelConfigId => {
    worldKingPy.updateInfo({ levelConfigId } as never);
    return addDelayCBAfterFightExit.mock.calls.length;
  });
  expect(climbs).toEqual([0, 0, 1, 1, 1]);
});

test('dots of the ranked match tell of matches left, chests and tiers, until they are taken', () => {
  const worldKingPy = new WorldKingPy();
  GameMVC.fightPy = { addDelayCBAfterFightExit: vi.fn() } as never;
  const dots = (info: object) => {
    worldKingPy.updateInfo(info as never);
    return [worldKingPy.checkTimesNotice(), worldKingPy.checkRewardNotice()];
  };
  expect(dots({ times: 0, challengeTimes: 2, hLevel: 3, gotRewards: '[]' })).toEqual([false, false]);
  expect(dots({ times: 1 })).toEqual([true, false]);
  expect(dots({ times: 0, challengeTimes: 3, hLevel: 4 })).toEqual([true, true]);
  expect(dots({ gotRewards: '[1,2]' })).toEqual([false, false]);
});

test.each([
  [MODULE.StormWar, 'StormWarMediator', 'StormWarRecordPanelSkin'],
  [MODULE.Manor, 'ManorMediator', 'ManorRecordPanelSkin'],
] as const)(
  'records of battles in %i open where they were asked for, or not at all',
  async (module, name, skin) => {
    const game = await playGame(player => (player.level = 60));
    const isOpen = () => viewStack.current().panelLayer.includes(skin);
    MainJumpConfig.jumpTo(module);
    for (const stays of [true, false]) {
      await settle(3000);
      await game.clear();
      const answer = game.holdReplies();
      const { btn_record } = facade().retrieveMediator<any>(name).getSubView(1);
      tap(btn_record);
      if (!stays) MainJumpConfig.jumpTo('CITY');
      await answer();
      await settle(1000);
      expect(isOpen()).toBe(stays);
    }
  },
);
