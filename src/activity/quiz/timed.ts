import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { readJson, readList } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { GameMgr } from '../../net/GameMgr.ts';
import { colors } from '../../data/display/colors.ts';
import { fillRewards } from '../../ui/dialogs/RewardPanel.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW, type RankRow } from '../../ui/ranks/definitions.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { momentOf, PHASE, type Answered, type Asked, type Phase, type TimedQuizActivity } from './phases.ts';
import { isRight, verdictOn } from './QuizBoard.ts';
import { QuizView } from './QuizView.ts';

const HOST = 'hero_activity_018_01';
/** Seconds for which a ranking is good. */
const FRESH = 35;

const questionOf = ({ quoraCode }: Asked) => Config.zoneQuoraConfig()[quoraCode];

const rankings = {
  ACTIVITY_QUORA: RankingType.RankingTypeNewZoneActivityQuora,
  SF_ACTIVITY_QUORA: RankingType.RankingTypeNewZoneActivityQuora1,
} as const;

for (const [key, rankType] of Object.entries(rankings))
  RankConfig[key as keyof typeof rankings] = {
    type: TAB_VIEW.REWARD,
    configs: [bandList(rankType)],
  };

const strong = { textColor: colors.teal, bold: true };

/** One place of the quiz's ranking. */
class Activity186Item extends skinned('Activity186Item', ItemRenderer)<RankRow> {
  protected override dataChanged(): void {
    const { rank = 0, key = 0, playerBaseInfo } = this.data;
    const { name = '', serverId = 0 } = playerBaseInfo ?? {};
    this.lb_rank.textFlow = [{ text: '第' }, { text: String(rank), style: strong }, { text: '名' }];
    this.lb_name.textFlow = [{ text: name, style: strong }, { text: `(${serverId}服)` }];
    this.lb_key.textFlow = [{ text: String(key), style: strong }, { text: '积分' }];
  }
}

/** All servers of a zone answer the same questions at the same moment. */
export class Activity1186 extends skinned('Activity1186Skin', QuizView<TimedQuizActivity>) {
  /** JSON text {name, serverId}: who was the first to answer the last question. Told once for all quizzes. */
  static firstName = '';
  /** By activity: the score before the last answer, which shows until the others have answered, too. */
  static readonly oldGrade = new Map<number, number>();

  curStatus: Phase = PHASE.NONE;
  curOrder = -1;
  curQuora: Asked | undefined;
  protected readonly ranking: keyof typeof rankings = 'SF_ACTIVITY_QUORA';

  protected override childrenCreated(): void {
    UIActionManager.addEffect(this.gp_effect, HOST);
    this.board.onAnswer = option => this.#answer(option);
    this.board.btn_getReward.onTap(() => void this.getReward({ code: this.code }));
    this.btn_help.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[4] ?? []));
    this.btn_reward.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: this.ranking }));
    this.repeat(1000, () => this.updateStatus());
    void this.updateRank();
  }

  override draw(activity: TimedQuizActivity): void {
    const { phase, order = this.curOrder } = momentOf(activity);
    [this.curStatus, this.curOrder] = [phase, order];
    this.lb_rankTitle.text = isRunning(phase) ? '当前排名' : '上期排名';
    this.gp_curTime.visible = phase === PHASE.ANSWERING;
    this.#countDown(activity);
    if (isRunning(phase)) this.#drawQuestion(activity);
    else this.#drawPause(activity);
    this.#drawScore(activity);
  }

  /** Every second: the next question comes by itself. */
  updateStatus(): void {
    const { info } = this;
    if (!info?.data) return;
    const { phase, order = this.curOrder } = momentOf(info);
    // What it has brought is known at the end.
    if (isRunning(this.curStatus) && !isRunning(phase)) void GameMVC.activityPy.GetActivityInfo(this.code);
    if (phase !== this.curStatus || order !== this.curOrder) this.updateView();
    else this.#countDown(info);
  }

  async updateRank(): Promise<void> {
    const source = { rankType: rankings[this.ranking], refreshInterval: FRESH };
    const list = await GameMVC.rankPy.GetRankList(source);
    if (!list || !this.stage) return;
    const { ranks } = list;
    this.img_noRank.visible = !ranks.length;
    this.list_rank.show(
      Activity186Item,
      [...ranks].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0)),
    );
  }

  #countDown(activity: TimedQuizActivity): void {
    this.bm_leftCanAnswerTime.text = Utils.TimerManager.getFormatBySecond1(momentOf(activity).left);
  }

  /** A quiz may last longer than its questions: then the last one stays. */
  #drawQuestion({ content, data }: TimedQuizActivity): void {
    const { curOrder, board } = this;
    const isShowing = this.curStatus === PHASE.SHOWING;
    this.state = board.state = '';
    this.lb_firstOne.text = isShowing ? firstOne() : '';
    const quora = data.quoras?.find(({ order }) => order === curOrder);
    if (!quora) return;
    this.curQuora = { order: quora.order, quoraCode: quora.quoraCode };
    const chosen = recordsOf(data).find(({ order }) => order === curOrder)?.optionNum ?? 0;
    const question = questionOf(quora);
    board.showQuestion(`第${curOrder}题(${curOrder}/${content[1]})`, question, chosen, isShowing);
    this.say(isShowing ? verdictOn(question, chosen) : '请回答下列题目');
  }

  #drawPause({ content, data }: TimedQuizActivity): void {
    const { board } = this;
    const isFinished = this.curStatus === PHASE.FINISHED;
    this.lb_firstOne.text = '';
    this.state = board.state = isFinished ? 'done' : 'waiting';
    board.lb_answerDone.text = isFinished ? '交卷完成' : '未开始';
    this.say(isFinished ? '领取奖励吧' : '欢迎各位同学');
    const [begin, end] = content[0][0];
    [board.bm_beginTime.text, board.bm_endTime.text] = [clockText(begin), clockText(end)];
    updateBtn(board.btn_getReward, S.AVAILABLE);
    if (isFinished) fillRewards(board.gp_rewards, data.selfPlayer?.rewards);
  }

  /** While others still answer, nothing tells whether the own answer was right. */
  #drawScore({ data }: TimedQuizActivity): void {
    const { board, curQuora, code } = this;
    const records = recordsOf(data);
    const isOpen = ({ order }: Answered) => this.curStatus === PHASE.ANSWERING && order === curQuora?.order;
    const correct = records.filter(
      record => !isOpen(record) && isRight(questionOf(record), record.optionNum),
    );
    if (!records.some(isOpen)) Activity1186.oldGrade.set(code, data.selfPlayer?.score ?? 0);
    board.lb_correctNum.text = correct.length;
    board.lb_grade.text = Activity1186.oldGrade.get(code) ?? 0;
  }

  async #answer(optionNum: number): Promise<void> {
    const { board, code, curQuora, info } = this;
    if (!curQuora) return;
    board.block();
    const reply = await ask('activity', 'ZoneQuoraAnswer', { code, ...curQuora, optionNum });
    if (!reply) return;
    board.release();
    GameMgr.updateTimeDValue(readJson<{ sysdt?: number }>(reply.info).sysdt);
    info?.updateData(reply.info);
  }
}

export class Activity186 extends skinned('Activity186', Activity1186) {
  protected override readonly isInHub = false;
  protected override readonly ranking = 'ACTIVITY_QUORA';

  protected override say(words: string): void {
    this.lb_answerResult.text = words;
  }
}

const isRunning = (phase: Phase): boolean => phase === PHASE.ANSWERING || phase === PHASE.SHOWING;

const recordsOf = ({ selfPlayer }: TimedQuizActivity['data']): Answered[] => readList(selfPlayer?.records);

const clockText = ([hour, minute = 0]: readonly number[]): string =>
  `${hour}:${String(minute).padStart(2, '0')}`;

function firstOne(): string {
  const { name, serverId } = readJson<{ name?: string; serverId?: number }>(Activity1186.firstName);
  return name ? `最快答对此题玩家：${name}(${serverId}服)` : '无人答对此题';
}
