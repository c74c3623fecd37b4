import { facade } from '../../app/AppFacade.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import type { Triple } from '../../data/tables.ts';
import { clock, pause } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { rankTabs } from '../../ui/ranks/bands.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { showRules } from '../base/byCode.ts';
import {
  chestsOf,
  course,
  findBoat,
  PAGE,
  pageOf,
  type BoatActivity,
  type BoatPlace,
  type Chest,
} from './course.ts';

const RANK = 'DragonBoatGradeRank';
RankConfig[RANK] = rankTabs(RankingType.RankingTypeActivityNewZoneDragonBoatGradeRank, '龙舟里程');

const TEN = 10;
/** The first boost is paid in zongzi, the second as its list says. */
const PAID = 2;
/** Numbers of chests that are farther away say nothing yet. */
const SIGHT = 1000;
const OPENING = 1000;

/** A chest in its whirlpool. */
class ActivityDragonBoatGradeItem extends skinned('ActivityDragonBoatGradeItem', Component) {
  onOpen: ((chest: Chest) => void) | undefined;
  #chest: Chest | undefined;

  protected override childrenCreated(): void {
    UIActionManager.addEffect(this.gp_whirl, 'common_dwxuanwo');
    this.btn_box.onTap(() => this.#tap());
  }

  update(chest: Chest, grade: number): void {
    this.#chest = chest;
    const { at, isReached, isOpened } = chest;
    this.gp_way.visible = !isOpened && at - grade <= SIGHT;
    this.bm_cur.font = isReached ? 'green_num_fnt' : 'white_num_fnt';
    this.bm_cur.text = grade;
    this.bm_tar.text = `/${at}`;
    this.img_box.source = `dwj_img_baoxiang${isOpened ? 0 : 1}_png`;
    this.img_notice.visible = isReached && !isOpened;
    this.img_got.visible = isOpened;
  }

  async open(): Promise<void> {
    this.img_box.source = 'dwj_img_baoxiang0_png';
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_jxbaoxiangkai', parent: this.btn_box });
  }

  #tap(): void {
    const chest = this.#chest;
    if (chest?.isReached) this.onOpen?.(chest);
    else if (chest) previewRewards(chest.rewards);
  }
}

/** The boat goes on by itself; boosts and zongzi make it faster. */
export class ActivityDragonBoatGrade extends skinned(
  'ActivityDragonBoatGrade',
  ActivityCommonView<BoatActivity>,
) {
  /** Unset: the page that the boat is on. */
  pageIndex: 0 | 1 | undefined;
  readonly boxs = Array.from({ length: PAGE }, () => new ActivityDragonBoatGradeItem());
  #lines: Image[] = [];

  protected override childrenCreated(): void {
    const middle = this.gp_boxs.width / 2;
    for (const [index, box] of this.boxs.entries()) {
      const [x, y] = course[index + 1]!;
      this.gp_boxs.add(Object.assign(box, { x: middle + x - BOX.width / 2, y: y - BOX.height / 2 }));
      box.onOpen = chest => void this.#open(chest, index);
    }
    this.#lines = course.slice(1).map((to, leg) => this.gp_lines.add(lineBetween(course[leg]!, to, middle)));
    UIActionManager.addEffect(this.gp_rowing, 'common_dwlongzhou');
    UIActionManager.addEffect(this.gp_effect, 'common_dwbowen');
    this.btn_help.onTap(() => showRules(this.code));
    this.btn_rank.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: RANK }));
    this.btn_cost0.onTap(() => this.#boost(1));
    this.btn_cost1.onTap(() => this.info?.data && GameMVC.activityMed.showIfOpen(EActivityType.EatingZongZi));
    this.btn_cost2.onTap(() => this.#boost(TEN));
    this.btn_lastOne.onTap(() => this.#turnTo(0));
    this.btn_nextOne.onTap(() => this.#turnTo(1));
  }

  override draw(activity: BoatActivity): void {
    const { grade = 0 } = activity.data;
    const chests = chestsOf(activity);
    const own = pageOf(chests);
    const page = (this.pageIndex ??= own);
    this.img_text.visible = page === 0;
    this.btn_lastOne.visible = page === 1;
    this.btn_nextOne.visible = page === 0;
    point(this.btn_lastOne, page > own);
    point(this.btn_nextOne, page < own);
    const shown = chests.slice(page * PAGE, (page + 1) * PAGE);
    for (const [index, box] of this.boxs.entries()) {
      const chest = shown[index];
      box.visible = Boolean(chest);
      this.#lines[index]!.visible = Boolean(chest?.isReached);
      if (chest) box.update(chest, grade);
    }
    this.#placeBoat(findBoat(chests, page, grade));
    this.bm_speed.text = `距离:${grade}m`;
    this.#drawCosts(activity);
  }

  #placeBoat(place: BoatPlace | undefined): void {
    this.gp_boat.visible = Boolean(place);
    if (!place) return;
    const { x, y, isMirrored, isResting } = place;
    Object.assign(this.gp_boat, { horizontalCenter: x, top: y, scaleX: isMirrored ? -1 : 1 });
    this.img_boat.visible = isResting;
    this.gp_rowing.visible = !isResting;
  }

  #drawCosts({ content }: BoatActivity): void {
    const zongzi = readTriples(content[2][0][0]);
    const [[type, code, num] = [0, 0, 0]] = readTriples(content[2][1][0]);
    for (const [icon, cost] of [
      [this.cost_0, [type, code, num]],
      [this.cost_1, zongzi[0] ?? []],
      [this.cost_2, [type, code, num * TEN]],
    ] as const)
      icon.updateItem({ cost, style: CommonIconStyle.RIGHT, needBg: true });
    this.CommonResourceBar.updateBar({ costs: zongzi, width: 132, gap: 8 });
  }

  #turnTo(page: 0 | 1): void {
    this.pageIndex = page;
    this.updateView();
  }

  #boost(num: number): void {
    const { info, code } = this;
    if (!info?.data) return;
    const [costs, metres] = info.content[2][1];
    const [[type, item, each] = [0, 0, 0]] = readTriples(costs);
    const cost: Triple[] = [[type, item, each * num]];
    confirm(
      {
        cost,
        costTips: `前进${metres * num}m`,
        cb: true,
        source: `ActivityDragonBoatGrade${num === 1 ? 0 : 2}`,
      },
      () => GameMVC.activityPy.DoCommonOperation(code, num, PAID),
    );
  }

  /** The reward shows when the chest is open; the last one of a page leads on to the next. */
  async #open({ at }: Chest, index: number): Promise<void> {
    const { code } = this;
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const guard = this.delay(OPENING, release);
    const play = async () => {
      if (this.stage) await Promise.race([this.boxs[index]!.open(), pause(OPENING)]);
      clock.clearTimeout(guard);
      release();
      if (index === PAGE - 1) this.pageIndex = undefined;
    };
    await GameMVC.activityPy.claim(code, 'GetCommonReward', { code, id: at }, { play });
  }
}

const BOX = { width: 150, height: 140 } as const;

/** The lamps on the water behind the boat. */
function lineBetween(
  [fromX, fromY]: readonly [number, number],
  [toX, toY]: readonly [number, number],
  middle: number,
): Image {
  const isUpward = fromX === toX;
  const line = new Image(isUpward ? 'dwj_img_shu_png' : 'dwj_img_heng_png');
  const [width, height] = isUpward ? [28, fromY - toY] : [Math.abs(toX - fromX), 28];
  const [x, y] = [(fromX + toX) / 2, (fromY + toY) / 2];
  return Object.assign(line, { width, height, x: middle + x - width / 2, y: y - height / 2 });
}

function point(button: Component, isOn: boolean): void {
  if (isOn) UIActionManager.addEffect(button, 'common_btn_jiantou');
  else UIActionManager.hideEffect(button);
}
