import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { hasSucceeded } from '../../net/Http.ts';
import { pageParams } from '../../net/pageParams.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import type { ActivityParams } from '../base/screens.ts';
import { isTaken } from './gifts.ts';

interface Membership {
  ret: number | string;
  level: number;
  /** What is missing for the next level. */
  pay_fee_min?: number;
}

const levelNow = (): number => Number(pageParams().QQVipLevel) || 0;

async function askMembership(gift: number): Promise<Membership | undefined> {
  const { appid, openid, openkey, pf } = pageParams();
  const query = { action: 'get_vipLev', appid, openid, openkey, pf, gift_id: gift };
  const vip: Membership | undefined = (await Utils.Http.toGet(query))?.vip;
  if (vip && hasSucceeded(vip)) pageParams().QQVipLevel = vip.level;
  return vip;
}

/** The gift of the player's level on the platform, and the next one. */
export class VIPPrivilegeView extends skinned('VIPPrivilegeSkin', ActivityCommonListView) {
  /** The gifts are those of a table: they show whether or not the activity runs. */
  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    this.#show();
    void askMembership(0).then(vip => vip && this.stage && this.#show());
  }

  protected override getDataList(): ActivityRow[] {
    const level = levelNow();
    const gifts = Object.entries(Config.giftConfig())
      .map(([id, row]) => ({ ...row, id: Number(id) }))
      .filter(({ qqZoneVip }) => qqZoneVip > 0 && qqZoneVip >= level);
    const next = gifts.findIndex(({ qqZoneVip }) => qqZoneVip > level);
    const hasTaken = Object.entries(Config.giftConfig()).some(
      ([id, { qqZoneVip }]) => qqZoneVip && isTaken(Number(id)),
    );
    return gifts.slice(0, next < 0 ? undefined : next + 1).map(({ id, rewards, qqZoneVip }) =>
      qqZoneVip > level
        ? {
            id,
            rewards,
            title: `下一个小游戏VIP${qqZoneVip}礼包，可领取：`,
            status: S.NEXT_REWARD,
          }
        : {
            id,
            rewards,
            title: `小游戏VIP${qqZoneVip}礼包`,
            status: hasTaken ? S.RECEIVED : S.AVAILABLE,
            btnFunc: () => void this.#claim(id, qqZoneVip),
          },
    );
  }

  #show(): void {
    this.lb_vipLevel.text = `VIP${levelNow()}`;
    this.list_itemList.dataProvider = this.getDataList();
  }

  /** The platform has the last word: membership may have ended meanwhile. */
  async #claim(giftId: number, level: number): Promise<void> {
    const vip = await askMembership(giftId);
    if (!vip) return tell('领取礼包失败');
    if (hasSucceeded(vip))
      return GameMVC.activityPy.platform.getGiftReward({ giftId, isVIPPri: true, cb: () => this.#show() });
    if (level > vip.level) tell(`等级不足，需消费${vip.pay_fee_min}星币到达等级`);
    else tell(level < vip.level ? '当前礼包已过期' : '领取礼包失败');
  }
}
