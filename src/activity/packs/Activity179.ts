import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { colors } from '../../data/display/colors.ts';
import { CarouselItem } from '../../ui/frames/Carousel.ts';
import { ActivityCommonListItem, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { buyOffer, moneyText } from '../money.ts';
import { canPay } from '../base/costs.ts';
import {
  hasLevelPacks,
  hasPack,
  packKinds,
  packLevels,
  type LevelPack,
  type LevelPackActivity,
  type PackLevel,
} from './levelPacks.ts';

/** A level, with what it opens. */
class Activity179Item extends skinned('Activity179Item', CarouselItem<PackLevel>) {
  static readonly itemWidth = 216;

  constructor() {
    super();
    this.minScale = 0.7;
    this.createParts();
    this.btn_go.onTap(() => {
      const { jump } = this.data.packs[0]!;
      if (jump) MainJumpConfig.jumpTo(jump);
      else tell('没有跳转模块');
    });
  }

  override dataChanged(): void {
    const { level, packs } = this.data;
    const { icon, desc } = packs[0]!;
    this.img_icon.source = ResourceUtils.png(icon);
    this.lb_desc.text = desc;
    this.lb_level.text = `${level}级`;
    this.img_notice.visible = hasPack(this.data);
  }

  override place(distance: number): void {
    super.place(distance);
    this.btn_go.touchEnabled = distance < 0.1;
  }
}

/** Packs of the levels: each is on sale for a while after the level was reached. */
export class Activity179 extends skinned('Activity179', ActivityCommonView<LevelPackActivity>) {
  #levels: PackLevel[] = [];
  #chosen = 0;
  /** With which the levels began when they were drawn last. */
  #first = 0;
  #tab = 0;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.redraw());
    this.tabbar.dataProvider = ['钻石礼包', '特惠充值'];
    this.tabbar.onItemTap((_tab, index) => {
      this.#tab = index;
      this.#drawLevel();
    });
    this.levels.itemRenderer = Activity179Item;
    this.levels.gap = 0;
    this.levels.setItemTapEvent(({ itemIndex }) => {
      this.#chosen = itemIndex;
      this.#drawLevel();
    });
    this.btn_jump1.onTap(() => MainJumpConfig.jumpTo(MODULE.Champion));
    this.btn_jump2.onTap(() => MainJumpConfig.jumpTo(MODULE.Risk));
    this.repeat(1000, () => this.#countDown());
  }

  override draw(activity: LevelPackActivity): void {
    this.#levels = packLevels(activity);
    const [first] = this.#levels;
    // The activity goes on: what the last pack has brought may lie above.
    if (!first) return GameMVC.activityMed.hall?.hide();
    if (first.level !== this.#first) this.#chosen = 0;
    this.#first = first.level;
    this.#chosen = Math.min(this.#chosen, this.#levels.length - 1);
    this.levels.setDataProvider(this.#levels, false);
    this.validateNow();
    this.levels.jumpTo(this.#chosen);
    this.#drawLevel();
  }

  #drawLevel(): void {
    const level = this.#levels[this.#chosen];
    if (!level) return;
    this.gp_empty.visible = level.isLocked;
    this.tabbar.visible = this.sl_root.visible = !level.isLocked;
    if (level.isLocked) this.#invite(level);
    this.tabbar.selectedIndex = this.#tab;
    this.list_root.show(
      ActivityCommonListItem,
      level.packs.filter(({ kind }) => kind === packKinds[this.#tab]).map(pack => this.#offerOf(pack)),
    );
    this.#countDown();
  }

  /** How far it is, and where levels are gained. */
  #invite({ level, packs }: PackLevel): void {
    const missing = level - GameMVC.playerPy.playerInfoVO.level;
    const strong = { textColor: colors.teal, bold: true };
    const texts = ['可惜，还差', `${missing}级`, '就可以激活', packs[0]!.desc, '，请前往', '永恒之塔', '和冒险的', '快速开采', '获取大量经验']; // prettier-ignore
    this.lb_noEnought.textFlow = texts.map((text, index) => ({ text, ...(index % 2 && { style: strong }) }));
  }

  #offerOf({ kind, id, costs, goods, rewards, status }: LevelPack): ActivityRow {
    const { code } = this;
    const title =
      kind === 'diamond'
        ? `${costs[0]?.[2] ?? 0}钻礼包`
        : goods
          ? `${moneyText(goods.price)}礼包`
          : '找不到商品配置';
    const buy = {
      diamond: () => (canPay(costs) ? void this.getReward({ code, id: 1, num: id }) : tell('钻石不足')),
      recharge: () => (goods ? buyOffer(goods, code, { uuid: id }) : tell('找不到商品配置')),
    }[kind];
    const actions: Partial<Record<RewardStatus, () => void>> = {
      [S.CANBUY]: buy,
      [S.RECEIVED]: () => tell('已购买'),
      [S.UNAVAILABLE]: () => tell('等级不足'),
    };
    return { id, title, rewards, status, btnFunc: actions[status] };
  }

  #countDown(): void {
    const { endDt = 0 } = this.#levels[this.#chosen] ?? {};
    const left = endDt - serverTime();
    this.bm_time.text = endDt ? `剩余时间:${Utils.TimerManager.getFormatBySecond1(left)}` : '';
    if (!endDt || left > 0) return;
    // What has run out leaves the list; with the last of all goes what was opened from it.
    if (hasLevelPacks(this.info)) this.updateView();
    else this.expire();
  }
}
