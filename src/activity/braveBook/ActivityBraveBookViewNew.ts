import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EExpType } from '../../data/enums/economy.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TaskType } from '../../data/enums/task.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { ActivityCommonFull, type ActivityParams } from '../base/screens.ts';
import { moneyText } from '../money.ts';
import { BookTaskItem } from './BookTaskItem.ts';
import {
  activate,
  inPieces,
  isReady,
  newLevels,
  nextPrize,
  prizeText,
  showStars,
  taskOf,
  type BookActivity,
  type BookTask,
} from './books.ts';

const BOOK = EActivityType.NewBraveBook;
const MAXTASKNUM = 20;
const TASKNUM = 4;

/** A section of the chapter: its tasks as stars. */
export class ChapterItemViewNew extends skinned('ChapterItemNewViewSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  update(tasks: readonly BookTask[], isCurrent: boolean): void {
    showStars(this.gp_stars, tasks);
    const isDone = tasks.every(({ isTarget }) => isTarget);
    this.img_top.source = `yslz_img_lingzhuang${isDone ? (isCurrent ? 3 : 0) : isCurrent ? 2 : 1}_png`;
    this.img_back.source = `yslz_img_gezi${isCurrent ? 2 : ''}_png`;
    this.img_notice.visible = tasks.some(isReady);
    if (isCurrent) UIActionManager.addEffect(this.gp_effect, 'common_yslzxuanzhong');
    else UIActionManager.hideEffect(this.gp_effect);
  }
}
registerClass('ChapterItemViewNew', ChapterItemViewNew);

/** The brave book: the tasks of the newest chapter, with its chest at the end. */
export class ActivityBraveBookViewNew extends skinned(
  'BraveBookViewNewSkin',
  ActivityCommonFull<BookActivity>,
) {
  override code: number = BOOK;
  /** Of the five shown; its tasks are listed below. */
  #section = 0;
  #sections: BookTask[][] = [];
  #type: number = TaskType.NewBraveBook;
  #prize = 0;

  protected override childrenCreated(): void {
    this.btn_help.onTap(showHelp(MODULE.ActivityNewBrave));
    this.btn_treasure.onTap(() => facade().showSubView('BraveBookMediator', 'BAOXIANG'));
    this.btn_exp.onTap(() =>
      facade().showSubView('BraveBookMediator', 'GETWAYS', { type: EExpType.EExpTypeNewBraveBook, code: 2 }),
    );
    this.btn_rewards.onTap(() => facade().showSubView('BraveBookMediator', 'BRAVEBOOKREWARDS'));
    this.btn_onekey.onTap(() => this.#takeAll());
    this.gp_chest.onTap(() => this.#openChest());
    this.heroModel.onTap(() => facade().showSubView('HeroMediator', 'HERO_DETAIL', { code: this.#prize }));
    for (const [index, cell] of this.gp_sections.children.entries())
      cell.onTap(() => {
        this.#section = index;
        this.#showSections();
      });
    UIActionManager.addEffect(this.gp_light, 'common_zhihuanhou', { scaleX: 0.6, scaleY: 0.6 });
    tellNewLevel();
  }

  override updateView(
    params: ActivityParams & { LevelEffect?: boolean; unresetChapter?: boolean; sectionCode?: number } = {},
  ): void {
    if (params.LevelEffect) tellNewLevel();
    const wanted = this.#sections.findIndex(([task]) => task && task.sectionCode === params.sectionCode);
    if (!params.unresetChapter || wanted >= 0) this.#section = wanted;
    super.updateView();
  }

  override draw(activity: BookActivity): void {
    const { content, data } = activity;
    const progress = GameMVC.taskPy.newBraveBookTask;
    const levels = newLevels();
    const ready = GameMVC.taskPy.readyLevels(TaskType.NewBraveBook).length;
    const [key] = readTriples(content[1][0][1]);
    this.#type = content[3] === TaskType.NewNewBraveBook ? TaskType.NewNewBraveBook : TaskType.NewBraveBook;
    this.lb_level.text = String(progress?.level ?? 0);
    this.gp_ready.visible = ready > 0;
    this.lb_ready.text = String(ready);
    this.img_treasure.visible = Boolean(key) && GameMVC.backpackPy.checkEnough([key!]);
    this.lb_tip.text = data.isBuy
      ? '完成本章所有令状任务可解锁下一章哦！'
      : '激活勇士令状可获取大量高级道具、英雄奖励！！';
    this.updateActivityTime(this.lb_time);
    const isPrize = ({ isShow, isRare }: (typeof levels)[number]) => isShow === 1 && isRare === 1;
    const prize = nextPrize(levels, progress, isPrize) ?? levels.findLast(isPrize);
    if (prize) {
      this.#prize = readTriples(prize.rewards)[0]![1];
      this.lb_prize.text = prizeText(prize);
      this.heroModel.update({ code: this.#prize, isStatic: true });
    }
    this.#showChapter(Boolean(data.isBuy));
  }

  override onDestroy(): void {
    super.onDestroy();
    NoticeManager.updateNotice(NT.NEWBRAVABOOK);
  }

  get #star() {
    const { starTargeted = [] } = GameMVC.taskPy.newBraveBookTask ?? {};
    const chapter = this.#sections[0]?.[0]?.chapterCode;
    const row = Object.values(Config.newBraveBookRewardConfig()).find(
      ({ chapterCode, type }) => chapterCode === chapter && type === this.#type,
    );
    const isTaken = Boolean(row) && starTargeted.includes(row!.code);
    const isFull = this.#sections.flat().filter(({ isTarget }) => isTarget).length >= MAXTASKNUM;
    return { row, isTaken, canOpen: isFull && !isTaken };
  }

  #showChapter(isBuy: boolean): void {
    const tasks = GameMVC.taskPy
      .getTasks(this.#type)
      .flatMap(({ config }) => config ?? [])
      .sort((a, b) => a.code - b.code)
      .slice(-MAXTASKNUM)
      .map(row => taskOf(row as never));
    this.#sections = inPieces(tasks, TASKNUM);
    const { isTaken, canOpen } = this.#star;
    const finished = tasks.filter(({ isTarget }) => isTarget).length;
    const ready = tasks.filter(isReady).length + Number(canOpen);
    this.lb_chapter.text = `第${MathUtils.formatNumToCharacter(tasks[0]?.chapterCode ?? 1)}章`;
    Object.assign(this.pb_chapter, { maximum: MAXTASKNUM, value: finished });
    this.img_chest.source = `yslz_img_hongbaozang${isTaken ? 0 : canOpen ? '' : 1}_png`;
    if (canOpen)
      UIActionManager.addEffect(this.gp_chestLight, 'common_buxiudebaozang_1', { scaleX: 0.3, scaleY: 0.3 }); // prettier-ignore
    else UIActionManager.hideEffect(this.gp_chestLight);
    this.btn_onekey.label = isBuy
      ? '一键领取'
      : `${moneyText(1)}${Utils.SDKMgr.globalIAPSuffixLen <= 1 ? '激活' : ''}`;
    this.btn_onekey.enabled = ready > 0 || !isBuy;
    this.gp_count.visible = ready > 0;
    this.lb_count.text = String(ready);
    if (this.#section < 0) {
      const open = this.#sections.findIndex(section => section.some(({ isReached }) => !isReached));
      this.#section = open < 0 ? this.#sections.length - 1 : open;
    }
    this.#showSections();
  }

  #showSections(): void {
    for (const [index, cell] of this.gp_sections.children.entries()) {
      const tasks = this.#sections[index];
      cell.visible = Boolean(tasks);
      if (tasks) (cell as ChapterItemViewNew).update(tasks, index === this.#section);
    }
    this.list_tasks.show(BookTaskItem, this.#sections[this.#section] ?? []);
  }

  /** Before the book is active this is the way to it. */
  #takeAll(): Promise<void> | void {
    if (!this.info?.data) return;
    if (this.info.data.isBuy) return GameMVC.taskPy.GetTaskAllReward(this.#type);
    activate(this.info);
  }

  async #openChest(): Promise<void> {
    const { row, isTaken, canOpen } = this.#star;
    if (!row) return tell('没有该星级奖励配置');
    if (isTaken) return tell('已领取该奖励');
    if (canOpen) {
      if (await GameMVC.taskPy.getNewBraveBookStarReward(row.code, this.#type))
        GameMVC.activityMed.updateViewByCode(BOOK, { LevelEffect: true });
      return;
    }
    const rewards = readTriples(row.rewards);
    previewRewards(rewards, { bottom_tips: `勇士令状等级+${rewards[0]?.[2] ?? 0}` });
  }
}

/** A new level is announced once: when a reward has been closed, or at the book's own next chance. */
export function tellNewLevel(): void {
  const change = GameMVC.taskPy.NewBraveBooklevelParams;
  if (!change || change.isShow) return;
  const { level = 0, preLevel = level } = change;
  if (level !== preLevel) Utils.MsgUtils.NewBraveBookShenjiEffect(preLevel, level);
  change.isShow = true;
}
