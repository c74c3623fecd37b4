import { expect, test, vi } from 'vitest';
import { serverTime } from '../src/data/calendar.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { playGame } from './playGame.ts';
import { tables } from './tables/index.ts';

test('fourteen days: the game asks anew, forgets what has ended, and shows no error that nobody caused', async () => {
  const errors = vi.spyOn(console, 'error');
  const game = await playGame(player => (player.level = 60));
  const refusals = Object.values(tables.t_error_code!).map(({ errorStr }) => errorStr);
  const { activityPy, touchGoldHandPy } = GameMVC;
  const openChest = () => touchGoldHandPy.touchGold({ times: 1 });
  for (let day = 1; day <= 14; day++) {
    const { freeTimes } = touchGoldHandPy.touchGoldHandInfo!;
    await openChest();
    expect(touchGoldHandPy.touchGoldHandInfo!.freeTimes).toBe(freeTimes! - 1);
    await game.passMidnight();
    expect(touchGoldHandPy.touchGoldHandInfo!.freeTimes).toBe(freeTimes);
    expect(game.toasts().filter(text => refusals.includes(text))).toEqual([]);
    const activities = Object.values(activityPy.allActivityData);
    expect(activities.filter(activity => activity!.endDt <= serverTime())).toEqual([]);
  }
  expect(errors).not.toHaveBeenCalled();
});
