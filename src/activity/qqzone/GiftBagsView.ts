import { BasePanel } from '../../app/BaseFull.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { hasSucceeded } from '../../net/Http.ts';
import { showGift } from './gifts.ts';

interface Claim {
  giftId: number | string;
  /** It had been taken before. */
  isGet: boolean;
  /** Whether the player is entitled to it, as the platform says. */
  ret?: { ret?: number; msg?: string } | undefined;
  /** The server did not give it. */
  isRefused?: boolean;
}

interface Result {
  title: string;
  tips?: string;
  hints?: string;
  /** Instead of the rewards. */
  refusal?: string | undefined;
}

const BUSY = '系统繁忙，请稍后重试或联系客服进行处理。';
const refusals: Record<number, string> = {
  2000: BUSY,
  2007: 'VIP等级不匹配，无法领取',
  2008: '很遗憾，您的VIP等级已失效，点亮特权后重新领取。',
};

function resultOf({ giftId, isGet, ret, isRefused }: Claim): Result {
  if (isRefused) return { title: '领取失败', refusal: BUSY };
  const vip = Config.giftConfig()[giftId]?.vipRange;
  if (!vip)
    return {
      title: isGet ? '每天只能领取一次哦' : '领取成功',
      tips: isGet ? '你今天已经领取过' : '恭喜你领取了：',
      hints: '记得明天继续到\n玩吧礼包中心领取新的礼包哦！~',
    };
  if (!hasSucceeded(ret)) return { title: '领取失败', refusal: refusals[ret?.ret ?? 0] ?? ret?.msg ?? BUSY };
  return {
    title: '领取成功',
    tips: isGet ? `你已经领取过VIP${vip}礼包` : `恭喜你，获得VIP${vip}礼包：`,
    hints: '明天请记得再来领取喔~',
  };
}

/** How it went with a gift to which a link of the platform has led. */
export class GiftBagsView extends skinned('GiftBagsSkin', BasePanel) {
  constructor(private readonly claim: Claim) {
    super();
  }

  protected override childrenCreated(): void {
    const { title, tips, hints, refusal } = resultOf(this.claim);
    this.frame.title = title;
    this.lb_tips.text = tips;
    this.lb_hints.text = hints;
    this.lb_gotTips.text = refusal;
    if (!refusal) showGift(this.gp_rewards, Number(this.claim.giftId));
  }
}
registerClass('GiftBagsView', GiftBagsView);
