import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { MathUtils } from '../../app/numbers.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { abyssLair } from '../../gen/messages.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { RoleDynamicModel } from '../../ui/models/RoleDynamicModel.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import '../../ui/items/RewardChest.ts';
import type { DeepNestParams } from './DeepNestPy.ts';

const MOST_STARS = 15;
const STAGES = [0, 1, 2, 3, 4] as const;
const TRIO = [0, 1, 2] as const;
/** Kinds of the three chests. */
const FIRST_CHEST = 3;
const [CELL, GAP] = [150, 12];

const chapterName = (chapter = 0): string => `第${MathUtils.formatNumToCharacter(chapter)}章`;
const rowOf = ({ chapter = 0 }: abyssLair.SChapter) => Config.deepNestWayConfig(chapter)!;

class DeepNestChapterItem extends skinned('DeepNestChapterSkin', ItemRenderer)<abyssLair.SChapter> {
  protected override dataChanged(): void {
    const { chapter, stars = 0, isOpen } = this.data;
    const { icon, unlock } = rowOf(this.data);
    this.img_pic.source = `${icon}_png`;
    this.lbl_text.text = chapterName(chapter);
    this.lb_jindu.text = isOpen ? `${Math.floor((100 * stars) / MOST_STARS)}%` : `${unlock}★可解锁`;
    this.img_perfect.visible = stars === MOST_STARS;
    UIActionManager.setAbsGrey(this.gp_root, !isOpen);
    NoticeManager.redp(this.img_pic, GameMVC.DeepNestPy.checkRewardNotice()[this.itemIndex] ?? false, {
      x: 40,
      y: -4,
    });
  }
}

/** A chapter's map with its stages, its chests, and the three teams that fight there. */
export class DeepNestMainView extends skinned('DeepNestMainViewSkin', BaseFull)<DeepNestParams> {
  /** Place of the shown chapter in the list. */
  #index = 0;
  #isInClouds = false;
  readonly #figure = new RoleDynamicModel();

  protected override childrenCreated(): void {
    const moduleId = MODULE.AbyssLair;
    this.gp_player.add(Object.assign(this.#figure, { scaleX: 0.75, scaleY: 0.75 }));
    void this.#figure.update({ reqStyle: ROLE_STYLE.Fashion });
    this.list_chapter.onItemTap((_chapter, index) => this.#visit(index));
    this.btn_left.onTap(() => this.#visit(this.#index - 1));
    this.btn_right.onTap(() => this.#visit(this.#index + 1));
    this.btn_back.onTap(() => {
      GameMVC.DeepNestPy.isFirst = true;
      this.leave();
    });
    this.btn_help.onTap(showHelp(moduleId));
    this.btn_rank.onTap(showRanking('DeepNest'));
    this.btn_add.onTap(() => this.buyCount());
    this.gp_heroList.onTap(() => editTeams());
    for (const stage of STAGES) this[`gp_level_${stage}`].onTap(() => this.showChallengePanel(stage));
    for (const chest of TRIO) this[`chest_${chest}`].onTap(() => this.#openChest(chest));
  }

  override updateView({ nowIndex, nowLevel, isOpen }: DeepNestParams = {}): void {
    super.updateView();
    if (isOpen) {
      this.#isInClouds = true;
      this.delay(500, () => this.#openClouds());
    }
    const { chapters } = GameMVC.DeepNestPy;
    if (!chapters.length) return;
    this.list_chapter.show(DeepNestChapterItem, chapters);
    this.#show(nowIndex ? nowIndex - 1 : chapters.findLastIndex(chapter => chapter.isOpen));
    if (nowLevel) this.updatePlayerPos(nowLevel - 1);
    this.updateNowHeroList();
    this.updateChalCount();
    this.lbl_allStart.text = GameMVC.DeepNestPy.allStars;
  }

  /** A battle only interrupts the visit. */
  override onDestroy(): void {
    this.#openClouds();
    if (!GameMVC.fightPy.isInFight) GameMVC.DeepNestPy.isFirst = true;
  }

  updateNowHeroList(): void {
    const teams = GameMVC.backpackPy.getModuleTeam(MODULE.AbyssLair)?.teams ?? [];
    for (const index of TRIO)
      this[`team_${index}`].show(
        index + 1,
        teams.find(({ teamNo }) => teamNo === index + 1),
      );
  }

  updateChalCount(): void {
    this.blb_count.text = GameMVC.DeepNestPy.chalCount;
  }

  updateNowReward(): void {
    const chests = GameMVC.DeepNestPy.chestsOf(this.#chapter);
    for (const index of TRIO)
      if (chests[index]) this[`chest_${index}`].show(FIRST_CHEST + index, chests[index]);
    this.list_chapter.show(DeepNestChapterItem, GameMVC.DeepNestPy.chapters);
  }

  updatePlayerPos(stage: number): void {
    const [x, y] = this.#points[stage]!;
    Object.assign(this.gp_player, { x, y });
  }

  showChallengePanel(stage: number): void {
    if (!GameMVC.DeepNestPy.chalCount) {
      tell('挑战次数不足');
      return this.buyCount();
    }
    const nowChoose = this.#chapter;
    const info = Config.deepNestConfig(nowChoose.chapter!)[stage];
    facade().showSubView('DeepNestMediator', 'CHALLENGE', { info, nowChoose });
    this.updatePlayerPos(stage);
  }

  buyCount(): void {
    const { DeepNestPy, backpackPy } = GameMVC;
    const moduleId = MODULE.AbyssLair;
    if (!backpackPy.checkEnough(readTriples(Config.publicBuyCostConfig(moduleId)?.costs)))
      return tell('您的货币不足');
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId,
      curNum: DeepNestPy.chalCount,
      hasBuyNum: DeepNestPy.buyCount,
      buyCB: (num: number) => DeepNestPy.BuyAbyssLairChal(num),
    });
  }

  /** For designers: taps put the stages to their places, one after the other, and tell the table's cell. */
  placeStages(map: number): void {
    this.img_map.source = `sycx_img_ditu${map + 1}_png`;
    const points = [...this.#points];
    let stage = 0;
    this.gp_map.touchChildren = false;
    this.gp_map.on(Ev.TAP, ({ stageX, stageY }: TouchInfo) => {
      const { x, y } = this.gp_map.stageToLocal(stageX, stageY);
      points[stage] = [Math.round(x), Math.round(y)];
      Object.assign(this[`gp_level_${stage as 0}`], { x, y, visible: true });
      stage = (stage + 1) % STAGES.length;
      console.log('当前地图：', this.img_map.source, JSON.stringify(points));
    });
  }

  #openClouds(): void {
    if (this.#isInClouds) GameRootLayer.gameLayer.switchCloudLoading(false);
    this.#isInClouds = false;
  }

  get #chapter(): abyssLair.SChapter {
    return GameMVC.DeepNestPy.chapters[this.#index]!;
  }

  get #points(): [x: number, y: number][] {
    return readCell(rowOf(this.#chapter).points);
  }

  #visit(index: number): void {
    const chapter = GameMVC.DeepNestPy.chapters[index];
    if (!chapter) return;
    if (chapter.isOpen) this.#show(index);
    else tell(`总星数达到${rowOf(chapter).unlock}后解锁该章节`);
  }

  #show(index: number): void {
    const { chapters } = GameMVC.DeepNestPy;
    this.#index = Math.max(0, Math.min(index, chapters.length - 1));
    const { chapter, stars = 0, stages } = this.#chapter;
    this.btn_left.visible = this.#index > 0;
    this.btn_right.visible = this.#index < chapters.length - 1;
    this.list_chapter.selectedIndex = this.#index;
    this.list_chapter.validateNow();
    const middle = this.#index * (CELL + GAP) + CELL / 2;
    this.list_chapter.scrollX = Math.max(
      0,
      Math.min(this.scroller_chapter.maxScrollX, middle - this.scroller_chapter.width / 2),
    );
    this.lbl_text.text = chapterName(chapter);
    this.lbl_startNum.text = `${stars}/${MOST_STARS}`;
    this.pb_stars.value = stars;
    this.img_map.source = `${rowOf(this.#chapter).img}_png`;
    const rows = Config.deepNestConfig(chapter!);
    for (const stage of STAGES) {
      const [x, y] = this.#points[stage]!;
      const star = stages.find(({ code }) => code === rows[stage]?.code)?.star ?? 0;
      // What was cleared, and the next one.
      Object.assign(this[`gp_level_${stage}`], { x, y, visible: stage <= stages.length });
      for (const place of TRIO)
        this[`star_${stage}_${place}`].source = `kit_json.star_${place < star ? 'on' : 'off'}`;
    }
    this.updatePlayerPos(Math.min(stages.length, STAGES.length - 1));
    this.updateNowReward();
  }

  #openChest(index: number): Promise<void> | void {
    const { DeepNestPy } = GameMVC;
    const { row, isReached, isTaken } = DeepNestPy.chestsOf(this.#chapter)[index]!;
    if (isReached && !isTaken) return DeepNestPy.GetBoxReward(row.code);
    previewRewards(readTriples(row.rewards));
  }
}

export function editTeams(): void {
  facade().showSubView('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.AbyssLair, clickDarkClose: false });
}
