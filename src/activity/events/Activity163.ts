/*
 * Shows two blessings side by side, the player's own and that of the whole server, each with a
 * pack to buy and a bar of chests. The activity view passes its data to both parts on every draw,
 * together with a function for claiming. A part does not claim by itself: it only hands the id of
 * a chest back to the view.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { titleImage } from '../base/byCode.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { ActivityCommonView } from '../base/screens.ts';
import type { BarChest } from '../hall/ChestBar.ts';
import { chestLook } from '../hall/chestLook.ts';
import { buyOffer, moneyText } from '../money.ts';
import { blessingChests, blessingPack, PARTS, type BlessingActivity } from './blessings.ts';

const look = chestLook<BarChest>(
  () => 4,
  ({ at }) => String(at),
);

/** A pack, and the chests that its blessing opens. */
export class Blessing extends skinned('BlessingSkin', Component) {
  /**
   * Replaced on each draw, while the tap handler is added once and calls whatever is current.
   * Adding a handler in `draw` would buy several times per tap after a few redraws.
   */
  #buy = () => {};

  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.#buy());
  }

  draw(
    activity: BlessingActivity,
    part: (typeof PARTS)[number],
    claim: (id: number) => Promise<unknown>,
  ): void {
    const { uuid, goods, rewards, limit, bought } = blessingPack(activity, part);
    const { value, chests } = blessingChests(activity, part);
    // With a limit of 3, the pack can still be bought at 2/3 and is sold out at 3/3.
    const isSold = bought >= limit;
    this.lb_name.text = part ? '全服祝福' : '我的祝福';
    this.lb_value.text = String(value);
    showRewards(this.gp_rewards, rewards, 0.8);
    this.lb_count.text = `${bought}/${limit}`;
    updateBtn(this.btn_buy, isSold ? S.HASBUY : S.CANBUY, !isSold && goods ? moneyText(goods.price) : '');
    // A sold pack is reported first, even if its goods are unknown. The `uuid` goes along with the
    // purchase.
    this.#buy = () => {
      if (isSold) tell('已购买');
      else if (goods) buyOffer(goods, activity.code, { uuid });
      else tell('找不到商品信息');
    };
    this.bar.update(
      value,
      chests.map(chest => ({ ...chest, btnFunc: () => claim(chest.id) })),
      look,
    );
  }
}
// `Activity163` never constructs a part; it finds two of them as `blessing0` and `blessing1`, and
// the class can be looked up by this name.
registerClass('Blessing', Blessing);

/** The blessing box: one for the player, one for all. */
export class Activity163 extends skinned('Activity163', ActivityCommonView<BlessingActivity>) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[4] ?? []));
  }

  override draw(activity: BlessingActivity): void {
    const { code } = this;
    this.img_title.source = titleImage(code);
    this.updateActivityTime(this.bm_time);
    // The part is also the index of its component: 0 is the player's blessing, 1 the server's.
    for (const part of PARTS)
      [this.blessing0, this.blessing1][part]!.draw(activity, part, id =>
        this.getReward({ code, id, num: 1 }),
      );
  }
}
