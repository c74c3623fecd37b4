import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { TriggerGiftsTriggerType } from '../../data/enums/activity.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { BTN_STYLE } from '../../ui/dialogs/TipsDialog.ts';
import { recordOf } from '../base/byCode.ts';
import { giftBagOfToday, type GiftBagActivity } from './giftBag.ts';
import { giftsOf, triggered, type GiftsActivity, type TriggeredGift } from './triggered.ts';

const A = EActivityType;

const isSold = (goods: number | undefined): boolean =>
  goods !== undefined && Boolean(GameMVC.rechargePy.getGoodInfo(goods));

const heroOf = (code = 0) => Config.allHeroConfig()[code];

/** What has happened, by what triggers a gift. */
const occasions: Partial<Record<number, (key: number | undefined) => string>> = {
  [TriggerGiftsTriggerType.TeamLevelUp]: level => `恭喜你激活了${level}级等级礼包，\n是否前往购买`,
  [TriggerGiftsTriggerType.HeroUpStar]: hero =>
    `恭喜你激活了${heroOf(hero)?.initStar ?? 0}星英雄成长礼包，\n是否前往购买`,
};

/** A question about money waits until the player has seen what they have won. By then there may be none any more. */
function offer(code: number, question: () => string | undefined): void {
  PopUpManager.whenFree(() => {
    const commonTips = question();
    if (!commonTips) return;
    confirm({ commonTips, btnStyle: { cancel: BTN_STYLE.CANCEL, confirm: BTN_STYLE.GOTO } }, () =>
      MainJumpConfig.jumpTo(MODULE.Activity + code),
    );
  });
}

/** Asks about the first gift that is sold; the others are on the same screen. */
export function offerTriggered(gifts: readonly TriggeredGift[]): void {
  offer(A.TriggerGifts, () => {
    const isNew = (uuid: TriggeredGift['uuid']) => gifts.some(gift => gift.uuid === uuid);
    const gift = triggered().find(({ uuid, goods }) => goods && isNew(uuid));
    return gift && (occasions[gift.triggerType ?? 0]?.(gift.triggerKey) ?? '\n');
  });
}

export function offerHeroGift(): void {
  const { content, data } = recordOf<GiftsActivity>(A.BasicHeroGifts) ?? {};
  if (!data) return;
  const gift = giftsOf(A.BasicHeroGifts).find(({ buyDt }) => !buyDt);
  if (!gift) return GameMVC.activityMed.updateViewByCode(A.TriggerGifts);
  if (!isSold(content?.[0][gift.code - 1]?.[1])) return;
  const name = heroOf(gift.triggerKey)?.name;
  offer(A.BasicHeroGifts, () => `恭喜激活了英雄礼包${name ? `-${name}` : ''}，\n是否前往购买？`);
}

export function offerGiftBag(): void {
  const activity = recordOf<GiftBagActivity>(A.PushGiftBag);
  if (!activity?.data || !Utils.UnlockMgr.isUnlocked(MODULE.Activity + A.PushGiftBag)) return;
  if (giftBagOfToday(activity)?.goods) GameMVC.activityMed.showViewByCode(A.PushGiftBag);
}
