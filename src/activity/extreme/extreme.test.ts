import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { run, startActivities } from '../testing.ts';
import type { ActivityExtremeChallengeView } from './ActivityExtremeChallengeView.ts';
import { stagesOf } from './stages.ts';

const toast = vi.fn();
const fight = vi.fn();

beforeEach(() => {
  startActivities();
  vi.spyOn(GameMVC.activityMed, 'preloadRes').mockImplementation((_groups, done) => done());
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(GameMVC.activityPy.events, 'ChallengeExtremeChallenge').mockImplementation(fight.mockReset());
});

const ladder = Array.from({ length: 20 }, (_, index) => [index + 1, 0, [[1, 1]], [[1, 1, 5]]]);

async function open(data: object): Promise<ActivityExtremeChallengeView> {
  run(A.ExtremeBattle, [7, [[3, ladder]]], { curCycle: 3, ...data });
  GameMVC.activityMed.showViewByCode(A.ExtremeBattle);
  await settle(1500);
  return GameMVC.activityMed.getViewByCode(A.ExtremeBattle) as ActivityExtremeChallengeView;
}

const state = ({ list_level, img_lastOne, img_nextOne }: ActivityExtremeChallengeView) => ({
  shown: list_level.dataProvider.map(({ id, isChosen }) => (isChosen ? `(${id})` : `${id}`)).join(' '),
  passed: list_level.dataProvider.filter(({ isPassed }) => isPassed).length,
  arrows: `${img_lastOne.visible ? '<' : ''}${img_nextOne.visible ? '>' : ''}`,
});

test('the ladder opens at the stage to fight, and only that one can be fought', async () => {
  const view = await open({ id: 12 });
  expect(state(view)).toEqual({ shown: '11 (12) 13 14 15', passed: 1, arrows: '>' });
  tap(view.img_nextOne);
  expect(state(view)).toEqual({ shown: '16 (17) 18 19 20', passed: 0, arrows: '<' });
  tap(view.btn_challenge);
  expect(toast).toHaveBeenLastCalledWith('请先通关前面的关卡');
  tap(view.img_lastOne);
  tap(view.list_level.cellAt(0)!);
  tap(view.btn_challenge);
  expect(toast).toHaveBeenLastCalledWith('已通过该关卡');
  expect(fight).not.toHaveBeenCalled();
  tap(view.list_level.cellAt(1)!);
  tap(view.btn_challenge);
  expect(fight).toHaveBeenCalledOnce();
});

test('the ladder of a new cycle is shown from where it begins', async () => {
  const view = await open({ id: 17 });
  const activity = view.info!;
  activity.content[1] = [3, 4].map(cycle => [cycle, ladder]) as never;
  activity.updateData({ id: 1, curCycle: 4 });
  expect(state(view)).toEqual({ shown: '(1) 2 3 4 5', passed: 0, arrows: '>' });
});

test('a ladder that was climbed shows its end', async () => {
  const view = await open({ id: 20, passed: true });
  expect(state(view)).toEqual({ shown: '16 17 18 19 (20)', passed: 5, arrows: '<' });
  tap(view.btn_challenge);
  expect(toast).toHaveBeenLastCalledWith('恭喜您已通过');
});

test('a stage shows the creep that is marked, else the first', () => {
  const stages = [[1, 0, [[7, 0], [9, 1]], []], [2, 0, [[5, 0], [6, 0]], []]]; // prettier-ignore
  const activity = run(A.ExtremeBattle, [7, [[1, stages]]], { id: 1, curCycle: 1 });
  expect(stagesOf(activity).map(({ creep }) => creep)).toEqual([9, 5]);
});

test('a battle that was refused is not told as lost', async () => {
  vi.restoreAllMocks();
  const game = await playGame(player => (player.level = 60));
  game.refuse(name => name === 'activity.ChallengeExtremeBattle');
  GameMVC.activityPy.events.ChallengeExtremeChallenge();
  await settle(1000);
  expect(game.toasts()).toEqual(['条件尚未达成']);
});
