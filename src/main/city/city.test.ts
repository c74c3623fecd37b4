import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { clock } from '../../engine/clock.ts';
import { settle } from '../../engine/testing.ts';
import { CityMediator } from './CityMediator.ts';
import type { CityUI } from './CityUI.ts';

beforeEach(() => {
  loadGenerated();
  startShell();
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue(undefined);
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue(undefined);
  GameMVC.playerPy = { playerInfoVO: { level: 1, playerVip: { vipLevel: 0 } } } as never;
  GameMVC.activityPy = { allActivityData: {} } as never;
  GameMVC.heroChallenge2Py = { challengeInfo: { code: 1, creeps: [40_001_005] } } as never;
  GameMVC.taskPy = { isHiddenAchievementTaken: (code: number) => code === 500_008 } as never;
});

test('a city that is built late knows who waits on its squares, and which chest is empty', async () => {
  // A Sunday, 23:00 in the city.
  clock.hold(Date.UTC(2020, 0, 5, 15));
  const city = new CityMediator();
  facade().registerMediator(city);
  city.showSubView(CityMediator.SV.MAIN);
  await settle(100);
  const { btn_3_6, btn_3_7, btn_3_9, btn_3_11 } = city.getSubView<CityUI>(CityMediator.SV.MAIN)!;
  expect([btn_3_6, btn_3_7, btn_3_9, btn_3_11].map(({ visible }) => visible)).toEqual([
    false,
    true,
    true,
    false,
  ]);
  expect((btn_3_9 as any).time.text).toBe(Utils.TimerManager.getFormatBySecond2(3600));
});
