/*
 * Runs the contests hub through the facade in a test shell and checks its rows by their index: 0
 * is the arena, 1 the team arena, 2 the peak war. Time moves only through `advance`, and a fake
 * proxy supplies the team arena's opening times.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { advance, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { PvpEntranceMediator } from './PvpEntranceMediator.ts';
import type { PvpEntranceView } from './PvpEntranceView.ts';

loadGenerated();

const { N, SV } = PvpEntranceMediator;
const hub = () => facade().retrieveMediator<PvpEntranceMediator>(N)!.getSubView<PvpEntranceView>(SV.ENTRANCE);
const rowOf = (index: number) => hub()!.list_entrances.cellAt(index) as any;

beforeEach(() => {
  startShell();
  // Level 5 lies between the two conditions below, so the arena (3) is unlocked and the peak war
  // (30) is locked.
  GameMVC.playerPy = { playerInfoVO: Object.assign(new PlayerInfoVO(), { level: 5 }) } as never;
  Object.assign(Config.pack, {
    t_unlock: {
      [MODULE.Arena]: { condition: `[${UnlockType.Level},3]` },
      [MODULE.PeakWar]: { condition: `[${UnlockType.Level},30]` },
    },
  });
  facade().registerMediator(new PvpEntranceMediator());
});

test('each mode tells whether it is open, and until when', () => {
  let window = { isOpen: false, remainingTime: 2 };
  const nextWindow = () => {
    // Each call uses up one second before it answers: the first returns 1, the second 0, and the
    // third finds 0 and switches to an open window of 60.
    if (!window.remainingTime--) window = { isOpen: true, remainingTime: 60 };
    return window;
  };
  GameMVC.battleZoneArenaPy = { getOpenInfo: nextWindow } as never;
  facade().showSubView(N, 'ENTRANCE');
  advance(600);
  expect(texts(rowOf(0))).toEqual(['可获取竞技币、兑换道具和碎片']);
  expect(texts(rowOf(1))).toEqual(['开启倒计时：', '00:00:01']);
  expect(texts(rowOf(2))).toEqual(['角色等级30级开启', '商店']);
  // Rows 1 and 2 are both greyed by a filter, one because it is shut, the other because of the
  // level.
  expect([rowOf(0), rowOf(1), rowOf(2)].map(row => row.gp_bg.filters.length)).toEqual([0, 1, 1]);
  advance(2000);
  expect(texts(rowOf(1))).toEqual(['结束倒计时：', '00:01:00']);
  expect(rowOf(1).gp_bg.filters).toEqual([]);
});

test('the hub closes when a mode opens', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  facade().showSubView(N, 'ENTRANCE');
  advance(600);
  tap(rowOf(2).lb_unlock);
  expect(Boolean(hub())).toBe(true);
  // The click handler does nothing, so the closing checked below comes from the hub's own handling
  // of the tap.
  MainJumpConfig.register({ [MODULE.Arena]: { clickFunc: () => {} } });
  tap(rowOf(0));
  expect(Boolean(hub())).toBe(false);
});
