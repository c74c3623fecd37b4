import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Triple } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import type { Privilege } from './privileges.ts';

const GEAR: readonly number[] = [EEntityType.EEntityTypeHeroEquip, EEntityType.EEntityTypeHeroArtifact];

/** New gear has no record of its own yet. */
const asNew = (entityType: number, code: number) => ({
  vo: { code, entityType, exp: 0, fightCap: 0, level: 0, level2: 0, filterShow: true },
});

function fill(group: Group, rewards: readonly Triple[], scale: number): void {
  group.removeAll();
  for (const reward of rewards) {
    const [type, code] = reward;
    const item = BaseItemFactory.create({ reward, ...(GEAR.includes(type) && asNew(type, code)) });
    group.add(Object.assign(item, { scaleX: scale, scaleY: scale }));
  }
}

/** What a VIP level brings every day; an activity may replace it. */
function dailyRewards(vipLevel: number): Triple[] {
  const { activityPy } = GameMVC;
  const activity = activityPy.allActivityData[EActivityType.VipWelfare];
  if (!activity?.data || !activityPy.isOpen(EActivityType.VipWelfare))
    return readTriples(Config.VIPUpgradeConfig()[vipLevel]?.wholeLifeCardEmailRewards);
  const [rows] = activity.content;
  return readTriples(rows.find(([, level]) => level === vipLevel)?.[2]);
}

class PrivilegeItem extends skinned('RechargeView_PrivilegeSkin', ItemRenderer)<Privilege> {
  protected override dataChanged(): void {
    const [before, value, after] = this.data;
    this.lb_text.textFlow = [
      { text: before },
      { text: value === '' ? '' : ` ${value} `, style: { textColor: colors.danger } },
      { text: after },
    ];
  }
}

export interface VipLevelPage {
  vipLevel: number;
  info: Privilege[];
}

/** The privileges of a VIP level, and its gift, which can be bought once. */
export class RechargeView_VipPage extends skinned('RechargeView_VipPage', ItemRenderer)<VipLevelPage> {
  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => {
      if (this.#isBought) tell('已购买');
      else void GameMVC.rechargePy.GetVipLevelGift(this.data.vipLevel);
    });
  }

  get #isBought(): boolean {
    return Boolean(GameMVC.playerPy.playerInfoVO.playerVip.vipGiftGot[this.data.vipLevel]);
  }

  protected override dataChanged(): void {
    const { vipLevel, info } = this.data;
    const row = Config.VIPUpgradeConfig()[vipLevel];
    const price = readTriples(row?.costs)[0]?.[2] ?? 0;
    this.gp_desc.show(PrivilegeItem, info);
    this.vipItem.update(vipLevel);
    this.blb_price_cur.text = String(price);
    this.lb_price_origin.text = `原价${Math.round((price * 100) / (row?.discount || 100))}`;
    fill(this.gp_reward, readTriples(row?.gifts), 0.8);
    fill(this.gp_dailyreward, dailyRewards(vipLevel), 0.7);
    this.btn_buy.label = this.#isBought ? '已购买' : '购买';
    this.btn_buy.enabled = !this.#isBought && vipLevel <= GameMVC.playerPy.playerInfoVO.playerVip.vipLevel;
  }
}
