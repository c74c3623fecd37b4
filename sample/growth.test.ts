import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { NoticeManager } from '../src/app/NoticeManager.ts';
import { NT } from '../src/app/NT.ts';
import { TaskSubType, TaskType } from '../src/data/enums/task.ts';
import { settle } from '../src/engine/testing.ts';
import { slotsOf } from '../src/map/layers/slots.ts';
import { playGame } from './playGame.ts';
import { online, pushLevel } from './server/handlers.ts';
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

test('experience from a reward raises the level at once', async () => {
  await playGame(player => {
    player.counts.set(TaskSubType.RiskCreeep, 1);
    player.exp = 100;
  });
  await GameMVC.taskPy.GetTaskReward(TaskType.Guide, 100_000);
  await settle(1000);
  expect(GameMVC.playerPy.playerInfoVO.level).toBe(2);
});

test('what opens while one plays lights the same dots as after a login', async () => {
  const game = await playGame();
  const lit = () =>
    Object.entries(NT).flatMap(([name, ids]) =>
      [ids]
        .flat()
        .flatMap((id, index) => (NoticeManager.isNoticeShow(id as number) ? `${name} ${index}` : [])),
    );
  await settle(3000);
  game.player.exp = 2000;
  pushLevel(online.get(game.player.id)!);
  await settle(5000);
  const before = lit();
  await game.restart();
  await settle(5000);
  expect(before).toEqual(lit());
});
