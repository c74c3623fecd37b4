import { beforeEach, expect, test, vi } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { serverClock, wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { clock, pause } from '../../engine/clock.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import type { ActivitySFQuora } from './ActivitySFQuora.ts';
import type { Activity184 } from './daily.ts';
import { momentOf, PHASE, type TimedQuizActivity } from './phases.ts';
import type { Activity186 } from './timed.ts';

const questions = {
  1: { question: '一加一？', answer: '["一","二"]', correct: 2 },
  2: { question: '二加二？', answer: '["三","四","五"]', correct: 2 },
};

let world: World;

beforeEach(() => {
  world = startActivities({ t_quora: questions, t_zone_quora: questions });
  GameMVC.rankPy = { GetRankList: async () => ({ ranks: [] }) } as never;
});

/** From nine o'clock on, two questions: 20 seconds to answer, 10 to look. */
const content = [[[[9, 0], [9, 1]]], 2, Array(20).fill(1), 10]; // prettier-ignore
const quoras = [{ order: 1, quoraCode: 1 }, { order: 2, quoraCode: 2 }]; // prettier-ignore

const wait = (seconds: number) => (serverClock.offset += seconds * 1000);

test('the questions follow the beat of the clock; afterwards the reward waits until it is taken', () => {
  const quiz = run(A.NewZoneQuora, content, { quoras, selfPlayer: { rewards: [[1, 1, 5]] } });
  const { ANSWERING, SHOWING, FINISHED, WAITING } = PHASE;
  const at = (seconds: number) => {
    wait(seconds);
    const { phase, order, left } = momentOf(quiz);
    wait(-seconds);
    return [phase, order, left];
  };
  expect([-1, 10, 20, 21, 30, 60, 61].map(at)).toEqual([
    [WAITING, undefined, 0],
    [ANSWERING, 1, 10],
    [ANSWERING, 1, 0],
    [SHOWING, 1, 0],
    [ANSWERING, 2, 20],
    [ANSWERING, 3, 20],
    [FINISHED, undefined, 0],
  ]);
  quiz.updateData({ selfPlayer: { rewards: [[1, 1, 5]], isTargeted: true } });
  expect(at(61)).toEqual([WAITING, undefined, 0]);
});

test('nobody learns whether they were right before the others have answered', async () => {
  run(A.NewZoneQuora, content, { quoras, selfPlayer: { score: 0, records: [] } });
  wait(5);
  GameMVC.activityMed.showViewByCode(A.NewZoneQuora);
  await settle(200);
  const screen = GameMVC.activityMed.getViewByCode(A.NewZoneQuora) as Activity186;
  const { board } = screen;
  const record = { order: 1, quoraCode: 1, optionNum: 2 };
  world.replies.ZoneQuoraAnswer = { info: JSON.stringify({ quoras, selfPlayer: { score: 15, records: [record] } }) }; // prettier-ignore
  tap(board.gp_answer1);
  tap(board.gp_answer0);
  await settle();
  const answers = world.sent.filter(([message]) => message === 'ZoneQuoraAnswer');
  expect(answers).toEqual([['ZoneQuoraAnswer', { code: A.NewZoneQuora, ...record }]]);
  const shown = () => [board.lb_correctNum.text, board.lb_grade.text, board.gp_answer1.img_mark.visible];
  expect(shown()).toEqual(['0', '0', false]);
  expect(board.gp_answer2.isPresent).toBe(false);
  advance(16_000);
  expect(shown()).toEqual(['1', '15', true]);
  expect([screen.lb_answerResult.text, screen.lb_firstOne.text]).toEqual([
    '非常棒，回答正确！',
    '无人答对此题',
  ]);
  advance(10_000);
  expect([board.lb_question.text, board.gp_answer2.isPresent]).toEqual(['二加二？', true]);
  expect(screen.lb_firstOne.text).toBe('');
});

test('a day of questions: the answered one stays until the player goes on, and counts when they leave', async () => {
  const state = (order: number, correctNum: number) => ({ quora: { order, quoraCode: order }, correctNum });
  run(A.Quora, [2, [[1, 2, '状元']]], state(1, 0)); // prettier-ignore
  const open = async () => {
    GameMVC.activityMed.showViewByCode(A.Quora);
    await settle(200);
    return GameMVC.activityMed.getViewByCode(A.Quora) as Activity184;
  };
  let screen = await open();
  const isFree = () => screen.board.gp_answerParent.touchChildren;

  world.replies.DoCommonOperation = { info: JSON.stringify(state(2, 1)) };
  tap(screen.board.gp_answer0);
  await settle();
  expect(texts(screen)).toEqual(expect.arrayContaining(['一加一？', '遗憾，回答错误！', '下一题']));
  advance(10_000);
  expect(isFree()).toBe(false);
  GameMVC.activityMed.hall!.hide();
  await settle(200);

  screen = await open();
  expect(texts(screen)).toEqual(expect.arrayContaining(['二加二？', '第2题(2/2)', '请回答下列题目']));
  world.replies.DoCommonOperation = {
    info: JSON.stringify({ correctNum: 2, rewards: { rewards: [{ type: 1, code: 2, num: 5 }] } }),
  };
  tap(screen.board.gp_answer1);
  await settle();
  expect(screen.btn_next.label).toBe('交卷');
  tap(screen.btn_next);
  await settle();
  expect(texts(screen)).toEqual(expect.arrayContaining(['成绩为状元', '领取']));
  expect(isFree()).toBe(true);
});

test('on a slow line the answer that the server has taken is judged, not a later one', async () => {
  run(A.Quora, [2, []], { quora: { order: 1, quoraCode: 1 } }); // prettier-ignore
  GameMVC.activityMed.showViewByCode(A.Quora);
  await settle(200);
  const { board, lb_answerResult } = GameMVC.activityMed.getViewByCode(A.Quora) as Activity184;
  vi.mocked(Utils.Socket.send)
    .mockImplementationOnce(() => pause(4000).then(() => ({ info: '{"correctNum":0}' }) as never))
    .mockRejectedValueOnce({ err: 1 });
  tap(board.gp_answer0);
  await settle(3500);
  tap(board.gp_answer1);
  await settle(1000);
  expect(lb_answerResult.text).toBe('遗憾，回答错误！');
});

test('the hub shows one quiz at a time, a jump to a quiz leads into it, and it ends with the quiz that it shows', async () => {
  run(A.Quora1, [2, []], { quora: { order: 1, quoraCode: 1 } }); // prettier-ignore
  run(A.NewZoneQuora1, content, { quoras });
  GameMVC.activityMed.showViewByCode(A.NewZoneQuora1);
  await settle(1000);
  const hub = GameMVC.activityMed.quizHub as ActivitySFQuora;
  const codes = () => hub.gp_content.children.map(child => (child as unknown as { code: number }).code);
  expect([codes(), hub.tabbar.selectedIndex]).toEqual([[A.NewZoneQuora1], 1]);
  tap(hub.tabbar.cellAt(0)!);
  await settle(200);
  expect(codes()).toEqual([A.Quora1]);
  world.replies.GetActivityList = { activityList: [] };
  await GameMVC.activityPy.GetActivityList();
  await settle(200);
  expect([hub.stage, GameMVC.activityMed.getViewByCode(A.Quora1)]).toEqual([undefined, undefined]);
});

test('the end of a quiz brings its reward, and asks for nothing else', async () => {
  const game = await playGame();
  const code = A.NewZoneQuora;
  const {
    content: [[window]],
  } = GameMVC.activityPy.allActivityData[code] as TimedQuizActivity;
  const { openTimeDt, endTimeDt } = Utils.TimerManager.checkIsOpen_FormatA(window);
  const until = async (time: number) => {
    clock.sleep((time - wallClock()) * 1000);
    await settle(1000);
  };
  if (wallClock() < openTimeDt + 1) await until(openTimeDt + 1);
  GameMVC.activityMed.showViewByCode(code);
  await settle(1000);
  const { board } = GameMVC.activityMed.getViewByCode(code) as Activity186;
  tap(board.gp_answer0);
  await settle();
  await until(endTimeDt - 1);
  game.sent.length = 0;
  await settle(3000);
  expect(game.sent.map(([name]) => name).filter(name => name.startsWith('activity'))).toEqual([
    'activity.GetCommonActivityInfo',
  ]);
  tap(board.btn_getReward);
  await settle();
  expect(game.sent.at(-1)).toEqual(['activity.GetZoneQuoraReward', { code }]);
});

test('an answer whose reply is lost is told no earlier than the others', async () => {
  const game = await playGame();
  const code = A.NewZoneQuora;
  const { content } = GameMVC.activityPy.allActivityData[code] as TimedQuizActivity;
  const beat = content[2].length + content[3];
  const { openTimeDt } = Utils.TimerManager.checkIsOpen_FormatA(content[0][0]);
  const begin = openTimeDt + beat * Math.max(0, Math.ceil((wallClock() - openTimeDt) / beat));
  const until = async (time: number) => {
    clock.sleep((time - wallClock()) * 1000);
    await settle(1000);
  };
  const open = async () => {
    GameMVC.activityMed.showViewByCode(code);
    await settle(1000);
    return GameMVC.activityMed.getViewByCode(code) as Activity186;
  };
  const answer = async ({ board, curQuora }: Activity186) => {
    tap(board.answerGp[Config.zoneQuoraConfig()[curQuora!.quoraCode]!.correct - 1]!);
    await settle();
  };
  await until(begin + 1);
  const screen = await open();
  await answer(screen);
  await until(begin + beat + 1);
  const before = Number(screen.board.lb_grade.text);
  expect(before).toBeGreaterThan(0);
  game.holdReplies();
  await answer(screen);
  await game.disconnect();
  await settle(1000);
  const { board } = await open();
  expect(Number(board.lb_grade.text)).toBe(before);
});

test('the dot of a timed quiz comes and goes with its hour', async () => {
  await playGame();
  const code = A.NewZoneQuora;
  const { content } = GameMVC.activityPy.allActivityData[code] as TimedQuizActivity;
  const { openTimeDt, endTimeDt } = Utils.TimerManager.checkIsOpen_FormatA(content[0][0]);
  const isLitAt = async (time: number) => {
    clock.sleep(Math.max(0, time - wallClock()) * 1000);
    await settle(16_000);
    return NoticeManager.isNoticeShow(NT.ALL_ACTIVITY[code]!);
  };
  expect([await isLitAt(openTimeDt), await isLitAt(endTimeDt)]).toEqual([true, false]);
});
