import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { TaskSubType, TaskType } from '../src/data/enums/task.ts';
import { slotsOf } from '../src/map/layers/slots.ts';
import { playGame } from './playGame.ts';
import { journeyOf } from './server/journeys.ts';
import { takenTasks } from './server/takenTasks.ts';

test('the way to the third layer opens with the reward of the task that it waits for', async () => {
  await playGame(player => {
    player.level = 10;
    player.counts.set(TaskSubType.RiskLayerNewEnter, 2);
    for (const code of [100_000, 100_001, 100_002]) takenTasks(player).add(code);
    const journey = journeyOf(player);
    journey.layers[0] = 2;
    journey.visit(0);
  });
  const third = () => slotsOf(0, 1)[2]!;
  expect(third().reason).toBe('(完成当前地图任务解锁)');
  await GameMVC.taskPy.GetTaskReward(TaskType.Guide, 100_003);
  expect(third().isOpen).toBe(true);
});
