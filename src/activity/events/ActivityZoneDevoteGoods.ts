/*
 * Shows a wishing event in which the player's own points and the zone's total each open a row of
 * chests. Wishing spends an item through the item panel. More of that item is bought in a number
 * dialog reached from the resource bar. Chests and wishes are claimed through the activity proxy,
 * whereas a purchase is asked for directly and has to take care of its reward, the notice and the
 * redraw itself.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { rankTabs } from '../../ui/ranks/bands.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { ActivityBox, type BoxParams } from '../hall/ActivityBox.ts';
import { chestLook } from '../hall/chestLook.ts';
import { devotionChests, wishItem, type DevotionActivity } from './devotion.ts';

const RANK = 'ZoneDevoteGoods';
// Registered when the module loads, under the same key that the rank button passes as `module`.
RankConfig[RANK] = rankTabs(RankingType.RankingTypeActivityZoneDevoteGoodsRank, '祈愿积分');

const MOST = 99_999_999;

/** They grow on the way. */
const SIZES = [1, 3, 5] as const;

interface Chest extends BoxParams {
  at: number;
  size: (typeof SIZES)[number];
}

const look = chestLook<Chest>(
  ({ size }) => size,
  ({ at }) => String(at),
);

/** A chest on the way; the way to it lights up when it is reached. */
class ActivityZoneDevoteGoodsItem extends skinned('ActivityZoneDevoteGoodsItem', ItemRenderer)<Chest> {
  readonly #box = new ActivityBox<Chest>();

  protected override childrenCreated(): void {
    this.gp_box.add(this.#box);
    this.#box.setDecorateData(look);
  }

  protected override dataChanged(): void {
    // Anything but unavailable counts as reached, so the way stays lit after the chest has been
    // claimed.
    this.state = this.data.status === S.UNAVAILABLE ? '' : 'reached';
    this.#box.update(this.data);
  }
}

/** The zone wishes together: everybody's wishes open everybody's chests. */
export class ActivityZoneDevoteGoods extends skinned(
  'ActivityZoneDevoteGoods',
  ActivityCommonView<DevotionActivity>,
) {
  protected override childrenCreated(): void {
    this.btn_rank.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: RANK }));
    this.btn_devote.onTap(() => this.#askDevotion());
  }

  /**
   * Missing points count as 0. The lights start at 0.4 and grow with the zone's total against its
   * last chest: with that chest at 1000, a total of 300 gives 0.7, and from 600 on they are fully
   * lit. Without chests the division by Infinity leaves them at 0.4.
   */
  override draw(activity: DevotionActivity): void {
    const { grade = 0, totalGrade = 0 } = activity.data;
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.lb_own.text = `我的祈愿 ${grade}`;
    this.lb_zone.text = `全服 ${totalGrade}`;
    const own = this.#chests(activity, 'own', 'GetZoneDevoteGooddsTargeted');
    const zone = this.#chests(activity, 'zone', 'GetZoneDevoteGooddsZoneTargeted');
    this.list_own.show(ActivityZoneDevoteGoodsItem, own);
    this.list_zone.show(ActivityZoneDevoteGoodsItem, zone);
    // A few are always awake.
    this.img_lights.alpha = Math.min(1, 0.4 + totalGrade / (zone.at(-1)?.at ?? Infinity));
    this.CommonResourceBar.updateBar({
      costs: wishItem(activity).item,
      width: 156,
      needAdd: true,
      wayFunc: () => this.#askAmount(activity),
    });
  }

  #chests(
    activity: DevotionActivity,
    whose: 'own' | 'zone',
    message: 'GetZoneDevoteGooddsTargeted' | 'GetZoneDevoteGooddsZoneTargeted',
  ): Chest[] {
    // Spreads the sizes evenly over however many chests there are. Five chests give the indexes 0,
    // 0, 1, 1, 2 and so the sizes 1, 1, 3, 3, 5. As `index` stays below `length`, the result never
    // leaves the array.
    return devotionChests(activity, whose).map((chest, index, { length }) => ({
      ...chest,
      size: SIZES[Math.floor((SIZES.length * index) / length)]!,
      // A chest is claimed by the points it stands at, not by its position in the row.
      btnFunc: () => GameMVC.activityPy.claim(this.code, message, { grade: chest.at }),
    }));
  }

  /**
   * Nothing opens until the activity's data and the item's code are there. The amount comes from
   * the panel, which passes it to `devote`.
   */
  #askDevotion(): void {
    const code = this.info?.data && wishItem(this.info).item[0]?.[1];
    if (!code) return;
    const devote = ({ num }: { num: number }) =>
      void GameMVC.activityPy.claim(this.code, 'ZoneDevoteGoods', { id: 1, num });
    PopUpManager.addPopUp({
      obj: new (classByName('UsePropPanel'))({ code, btnText: '祈愿', btnFunc: devote }),
    });
  }

  /**
   * The total shown follows the number chosen: at 20 each, 3 cost 60. Without a price the unit is
   * 0.
   */
  #askAmount(activity: DevotionActivity): void {
    const { price, item } = wishItem(activity);
    const unit = price[0]?.[2] ?? 0;
    facade().showSubView('ShopyMediator', 'SHOP_BUY_NUM', {
      shopConfig: {
        name: GameMVC.backpackPy.getInfoByCode(item[0]![1]).info?.name,
        rewards: item,
        cost: price,
        countFun: (num: number) => ({ unit, total: unit * num }),
      },
      maxCount: MOST,
      btnLabel: '购买',
      costTip: '购买消耗',
      doneCB: ({ num }: { num: number }) => void this.#buy(num),
    });
  }

  /**
   * Without a reply everything stays as it was. The reward and the notice are dealt with even if
   * the view was closed while waiting; only the redraw needs it on the stage.
   */
  async #buy(num: number): Promise<void> {
    const reply = await ask('activity', 'ZoneDevoteGoodsBuy', { num });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    NoticeManager.updateNotice(NT.ALL_ACTIVITY[this.code]);
    if (this.stage) this.updateView();
  }
}
