import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskType } from '../../data/enums/task.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonFull, type ActivityParams } from '../base/screens.ts';
import { BookTaskItem } from './BookTaskItem.ts';
import {
  activate,
  inPieces,
  isBought,
  isReady,
  nextPrize,
  prizeText,
  showStars,
  taskOf,
  type BookActivity,
  type BookTask,
  type LevelRow,
} from './books.ts';

const BOOK = EActivityType.BraveBook;
const SECTION = 3;
const SECTIONS = 9;
const CELL = 156;

interface Place {
  /** Shows this section. */
  sectionCode?: number;
  /** The shown section stays. */
  unresetChapter?: boolean;
}

interface Section {
  tasks: BookTask[];
  isCurrent: boolean;
}

interface Chapter {
  sections: Section[];
  isStarGet: boolean;
}

const isDone = (tasks: readonly BookTask[]): boolean => tasks.every(({ isTarget }) => isTarget);
const tasksIn = ({ sections }: Chapter): BookTask[] => sections.flatMap(({ tasks }) => tasks);
const hasReward = (chapter: Chapter): boolean =>
  tasksIn(chapter).some(isReady) || (!chapter.isStarGet && isDone(tasksIn(chapter)));

const showAgain = (place?: Place) => facade().updateView('BraveBookMediator', 'MAIN', place);
/** A reward was taken: the player goes on where they are. */
const stay = (isTaken: boolean) => isTaken && showAgain({ unresetChapter: true });

/** A section of a chapter: its tasks as stars. The player's head stands on the shown one. */
export class ChapterItemView extends skinned('ChapterItemViewSkin', Component) {
  #section: Section | undefined;

  constructor() {
    super();
    this.createParts();
    this.onTap(() => {
      const [first] = this.#section!.tasks;
      if (this.#section!.tasks.some(({ isOpen }) => isOpen)) showAgain({ sectionCode: first!.sectionCode });
      else tell('未解锁！');
    });
  }

  update(section: Section): void {
    this.#section = section;
    const { tasks, isCurrent } = section;
    showStars(this.gp_stars, tasks);
    this.lb_section.text = String(((tasks[0]!.sectionCode - 1) % SECTIONS) + 1);
    this.state = isCurrent ? 'selected' : '';
    this.touchEnabled = !isCurrent;
    this.img_lock.visible = !tasks.some(({ isOpen }) => isOpen);
    this.img_notice.visible = !isCurrent && tasks.some(isReady);
    this.head.visible = isCurrent;
    if (!isCurrent) return;
    this.head.updateData({ vo: GameMVC.playerPy.playerInfoVO, ignoreLevel: true });
    UIActionManager.jumping(this.head);
  }
}
registerClass('ChapterItemView', ChapterItemView);

/** A chapter: nine sections and its chest. */
class BraveBook_page extends skinned('BraveBookPageSkin', ItemRenderer)<Chapter> {
  protected override childrenCreated(): void {
    this.gp_chest.onTap(() => this.#openChest());
    UIActionManager.addEffect(this.gp_effect, 'common_buxiudebaozang_xbx');
  }

  protected override dataChanged(): void {
    const tasks = tasksIn(this.data);
    const { isStarGet, sections } = this.data;
    const finished = tasks.filter(({ isTarget }) => isTarget).length;
    const canOpen = !isStarGet && finished === tasks.length;
    this.lb_progress.text = `${finished}/${tasks.length}`;
    this.img_chest.source = `_yslz_m_json.yslz_img_baoxiang${isStarGet ? 'dakai' : ''}`;
    this.gp_chest.touchEnabled = !isStarGet;
    this.img_notice.visible = canOpen;
    if (canOpen) UIActionManager.douDong(this.img_chest);
    for (const [index, section] of sections.entries())
      (this.gp_sections.children[index] as ChapterItemView).update(section);
  }

  #openChest(): void {
    const row = Config.braveBookstarRewardConfigs()[tasksIn(this.data)[0]!.chapterCode];
    if (!row) return;
    if (isDone(tasksIn(this.data))) void GameMVC.taskPy.getBraveBookStarReward(row.code).then(stay);
    else previewRewards(readTriples(row.rewards));
  }
}

interface LevelReward {
  row: LevelRow;
  isReached: boolean;
  isTaken: boolean;
}

class RewardItem extends skinned('BraveBookRewardItemSkin', ItemRenderer)<LevelReward> {
  protected override childrenCreated(): void {
    this.onTap(() => {
      const { row, isReached, isTaken } = this.data;
      if (isTaken) tell('已领取该奖励');
      else if (!isReached) tell('未达到解锁条件');
      else void GameMVC.taskPy.getBraveLevelReward([row.level]).then(stay);
    });
  }

  protected override dataChanged(): void {
    const { row, isReached, isTaken } = this.data;
    this.lb_level.text = `${row.level}级`;
    this.state = isTaken ? 'taken' : isReached ? 'reached' : '';
    // Beyond two they are small, three a row.
    const scale = [0.92, 0.6][readTriples(row.rewards).length - 1] ?? 0.42;
    showRewards(this.gp_rewards, row.rewards, scale);
  }
}

/** The first edition of the brave book. */
export class ActivityBraveBookView extends skinned('BraveBookViewSkin', ActivityCommonFull<BookActivity>) {
  override code: number = BOOK;
  /** From 1, through the whole book; 0 before the first drawing. */
  #section = 0;
  #place: Place = {};
  #chapters: Chapter[] = [];
  /** Whose reward waits. */
  #levels: number[] = [];
  #prize = 0;
  #level: number | undefined;

  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.info && activate(this.info));
    this.btn_treasure.onTap(() => {
      if (isBought(BOOK)) facade().showSubView('BraveBookMediator', 'BAOXIANG');
      else tell('请先购买勇士令状');
    });
    this.btn_all.onTap(() => void GameMVC.taskPy.getBraveLevelReward(this.#levels).then(stay));
    this.heroModel.onTap(() => facade().showSubView('HeroMediator', 'HERO_DETAIL', { code: this.#prize }));
    this.btn_last.onTap(() => this.sl_chapters.scrollToLast(() => this.#showArrows()));
    this.btn_next.onTap(() => this.sl_chapters.scrollToNext(() => this.#showArrows()));
    UIActionManager.addEffect(this.gp_light, 'common_zhihuanhou', { scaleX: 0.6, scaleY: 0.6 });
    void GameMVC.taskPy.getBraveBookTask().then(() => this.stage && this.updateView());
  }

  override updateView(params: ActivityParams & Place = {}): void {
    this.#place = params;
    super.updateView();
  }

  override draw(activity: BookActivity): void {
    const { isBuy } = activity.data;
    const [key] = readTriples(activity.content[1][0][1]);
    this.btn_buy.enabled = !isBuy;
    this.btn_buy.label = isBuy ? '已激活' : '激活令状';
    this.img_treasure.visible = Boolean(key) && GameMVC.backpackPy.checkEnough([key!]);
    this.updateActivityTime(this.lb_time);
    this.#showLevel(Boolean(isBuy));
    this.#showTasks();
  }

  override onDestroy(): void {
    super.onDestroy();
    NoticeManager.updateNotice(NT.BRAVABOOK);
  }

  #showLevel(isBuy: boolean): void {
    const progress = GameMVC.taskPy.braveBookTask;
    const { level = 0, exp = 0, levelTargeted = [] } = progress ?? {};
    const rows = Object.values(Config.braveBookLevelConfigs()) as LevelRow[];
    if (this.#level !== undefined && level > this.#level)
      UIActionManager.addEffect(this.gp_levelUp, 'common_ysdjts', {}, effect => effect.animation.play(undefined, 1)); // prettier-ignore
    this.#level = level;
    this.lb_level.text = String(level);
    Object.assign(this.pb_exp, { maximum: rows[level - 1]?.exp ?? exp, value: Number(exp) });
    const prize = nextPrize(rows, progress, ({ isShow }) => isShow > 0);
    if (prize) this.#showPrize(prize);
    this.#levels = GameMVC.taskPy.readyLevels(TaskType.BraveBook);
    this.lb_ready.text = `${this.#levels.length}件未领取奖励`;
    this.gp_all.visible = this.#levels.length > 0 && isBuy;
    const isFirst = !this.list_levels.dataProvider.length;
    const rewards = rows
      .filter(({ rewards }) => rewards)
      .map(row => ({ row, isReached: row.level <= level, isTaken: levelTargeted.includes(row.level) }));
    this.list_levels.show(RewardItem, rewards);
    if (!isFirst) return;
    const next = rewards.findIndex(({ isTaken }) => !isTaken);
    this.list_levels.scrollX = Math.min(Math.max(0, next) * CELL, Math.max(0, rewards.length * CELL - 672));
  }

  #showPrize(prize: LevelRow): void {
    const [type, code, num] = readTriples(prize.rewards)[0]!;
    const isHero = type === EEntityType.EEntityTypeHero;
    this.#prize = code;
    this.lb_prize.text = prizeText(prize);
    this.heroModel.visible = isHero;
    this.gp_prize.visible = !isHero;
    if (isHero) this.heroModel.update({ code, isStatic: true });
    else showRewards(this.gp_prize, [[type, code, num]], 1.2);
  }

  #showTasks(): void {
    const sections = inPieces(Object.values(Config.braveBook()).map(taskOf), SECTION);
    this.#section = this.#sectionToShow(sections);
    const { starTargeted = [] } = GameMVC.taskPy.braveBookTask ?? {};
    this.#chapters = inPieces(
      sections.map((tasks, index) => ({ tasks, isCurrent: index === this.#section - 1 })),
      SECTIONS,
    ).map((parts, index): Chapter => ({ sections: parts, isStarGet: starTargeted.includes(index + 1) }));
    this.list_tasks.show(BookTaskItem, sections[this.#section - 1] ?? []);
    this.list_chapters.show(BraveBook_page, this.#chapters);
    const page = Math.floor((this.#section - 1) / SECTIONS);
    this.sl_chapters.scrollerToPage(page, true, () => this.#showArrows());
  }

  /** The chosen one; else it goes on behind the last that is done, and never back. */
  #sectionToShow(sections: readonly BookTask[][]): number {
    const { sectionCode, unresetChapter } = this.#place;
    const isOpen = (tasks: readonly BookTask[] | undefined) => tasks?.some(task => task.isOpen);
    if (sectionCode && !unresetChapter) return sectionCode;
    if (!this.#section) return Math.max(1, sections.findLastIndex(isOpen) + 1);
    if (unresetChapter) return this.#section;
    const next = sections.findLastIndex(isDone) + 1;
    return isOpen(sections[next]) ? Math.max(this.#section, next + 1) : this.#section;
  }

  #showArrows(): void {
    const chapters = this.#chapters;
    const { curPage } = this.sl_chapters;
    const next = chapters[curPage + 1];
    this.btn_last.visible = curPage > 0;
    this.btn_next.visible = Boolean(next && tasksIn(next).some(({ isOpen }) => isOpen));
    this.img_last.visible = chapters.slice(0, curPage).some(hasReward);
    this.img_next.visible = this.btn_next.visible && chapters.slice(curPage + 1).some(hasReward);
  }
}
