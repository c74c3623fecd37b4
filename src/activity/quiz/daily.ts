import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { clock } from '../../engine/clock.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { fillRewards } from '../../ui/dialogs/RewardPanel.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { verdictOn } from './QuizBoard.ts';
import { QuizView } from './QuizView.ts';

const HOST = 'hero_activity_018_01';
/** Time to look at the right answer. */
const LOOK = 3_000_000;

export type DailyQuizActivity = ActivityVO<
  [questions: number, grades: [id: number, right: number, name: string][], rules: string[][]],
  {
    /** What is asked now; nothing after the last question. */
    quora?: { order: number; quoraCode: number };
    correctNum?: number;
    isTargeted?: boolean;
    rewards?: Triple[];
  }
>;

/** The day's questions, one after the other; the next one comes when the player wants it. */
export class Activity1184 extends skinned('Activity1184Skin', QuizView<DailyQuizActivity>) {
  lastChoseId = -1;
  /** The state after the last answer. It holds from the next question on. */
  safeData: unknown;
  /** What was asked when that answer was given. */
  #answered: unknown;
  #look: number | undefined;

  protected override childrenCreated(): void {
    UIActionManager.addEffect(this.gp_effect, HOST);
    this.board.gp_grade.visible = false;
    this.board.onAnswer = option => this.#answer(option - 1);
    this.board.btn_getReward.onTap(() => this.#claim());
    this.btn_next.onTap(() => this.#goOn());
  }

  override draw({ content, data }: DailyQuizActivity): void {
    // A new day has other questions: the answer to the old one is over.
    if (this.safeData !== undefined && data !== this.#answered) this.#release();
    const [total] = content;
    const { board, lastChoseId } = this;
    const isHeld = this.safeData !== undefined;
    const answered = data.quora?.order ? data.quora.order - 1 : total;
    board.lb_correctNum.text = data.correctNum ?? 0;
    this.btn_next.visible = isHeld;
    this.img_everyDayReset.visible = !isHeld;
    if (!isHeld && answered >= total) return this.#drawResult(content, data);
    const question = Config.quoraConfig()[data.quora?.quoraCode ?? 0];
    const number = answered + 1;
    board.showQuestion(`第${number}题(${number}/${total})`, question, lastChoseId + 1, isHeld);
    this.btn_next.label = number === total ? '交卷' : '下一题';
    this.say(isHeld ? verdictOn(question, lastChoseId + 1) : answered ? '请回答下列题目' : '开始答题吧');
  }

  /** No answer is lost. */
  override onDestroy(): void {
    super.onDestroy();
    this.#goOn();
  }

  #drawResult(
    [, grades]: DailyQuizActivity['content'],
    { correctNum = 0, isTargeted, rewards }: DailyQuizActivity['data'],
  ): void {
    const { board } = this;
    board.state = 'done';
    updateBtn(board.btn_getReward, isTargeted ? S.RECEIVED : S.AVAILABLE);
    fillRewards(board.gp_rewards, rewards);
    const grade = grades?.findLast(([, right]) => right === correctNum)?.[2];
    if (grade) this.say(`成绩为${grade}`);
  }

  async #answer(option: number): Promise<void> {
    const { board, code, info } = this;
    const { order, quoraCode } = info?.data?.quora ?? {};
    this.lastChoseId = option;
    if (!order) return;
    board.block();
    const answer = JSON.stringify({ order, quoraCode, optionNum: option + 1 });
    const reply = await ask('activity', 'DoCommonOperation', { code, num: 1, info: answer });
    if (!reply) return;
    if (!this.stage) return info!.updateData(reply.info);
    board.block(LOOK);
    // Of several taps while the server was slow, this is the one that counts.
    this.lastChoseId = option;
    this.safeData = reply.info;
    this.#answered = info!.data;
    this.#look = this.delay(LOOK, () => this.#goOn());
    this.updateView();
  }

  #goOn(): void {
    const { safeData } = this;
    const isCurrent = safeData !== undefined && this.info?.data === this.#answered;
    this.#release();
    if (isCurrent) this.info!.updateData(safeData);
  }

  #release(): void {
    clock.clearTimeout(this.#look);
    this.board.release();
    this.lastChoseId = -1;
    this.safeData = undefined;
  }

  #claim(): void {
    const { code } = this;
    const status = this.info?.data?.isTargeted ? S.RECEIVED : S.AVAILABLE;
    const btnFunc = this.claimOf(status, { code, num: 2, id: 1, info: JSON.stringify({ code }) });
    act({ status, btnFunc });
  }
}

export class Activity184 extends skinned('Activity184', Activity1184) {
  protected override readonly isInHub = false;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_help.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[2] ?? []));
  }

  protected override say(words: string): void {
    this.lb_answerResult.text = words;
  }
}
