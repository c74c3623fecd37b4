import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/byCode.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { buyCard, cardText, type Goods } from '../money.ts';
import { lifeCard, type MonthCard } from './cards.ts';

interface Card {
  name: string;
  /** Nothing before the goods are known. */
  goods: Goods | undefined;
  isBought: boolean;
  isTaken: boolean;
  /** At once, and how much every day. */
  rewards: readonly Triple[];
  daily: Triple | undefined;
  time?: string;
  claim: () => void;
}

/** One of the two cards: what it brings, and the button that buys it or takes today's gift. */
export class CardOffer extends skinned('CardOfferSkin', Component) {
  #tap = () => {};

  protected override childrenCreated(): void {
    this.btn_purchase.onTap(() => this.#tap());
  }

  draw({ name, goods, isBought, isTaken, rewards, daily, time = '', claim }: Card): void {
    const status: RewardStatus = isBought ? (isTaken ? S.RECEIVED : S.AVAILABLE) : S.CANBUY;
    this.lb_name.text = name;
    this.bm_time.text = time;
    this.bm_rewardInstant.text = String(rewards[0]?.[2] ?? 0);
    this.bm_rewardEveryday.text = String(daily?.[2] ?? 0);
    showRewards(this.gp_reward, rewards as Triple[]);
    this.gp_reward.alpha = isTaken && isBought ? 0.45 : 1;
    updateBtn(this.btn_purchase, status, status === S.CANBUY && goods ? cardText(goods) : '');
    if (status === S.AVAILABLE) UIActionManager.addEffect(this.gp_glow, 'common_lingquanniu');
    else UIActionManager.hideEffect(this.gp_glow);
    const btnFunc = { [S.CANBUY]: () => buyCard(goods), [S.AVAILABLE]: claim, [S.RECEIVED]: undefined }[
      status as 1 | 2 | 6
    ];
    this.#tap = () => act({ status, btnFunc });
  }
}
registerClass('CardOffer', CardOffer);

/** The month card and the card for life. */
export class ActivityMonthCard extends skinned('ActivityMonthCardSkin', ActivityCommonView<MonthCard>) {
  protected override childrenCreated(): void {
    // Each VIP level has a daily gift of its own.
    followAmounts(this, () => this.redraw());
  }

  override draw({ code, content, data: { day = 0, giftFlag } }: MonthCard): void {
    const { activityPy, rechargePy } = GameMVC;
    this.img_title.source = titleImage(code);
    this.card_month.draw({
      name: '月卡',
      goods: rechargePy.getMonthCardInfo(),
      isBought: day > 0,
      isTaken: Boolean(giftFlag),
      rewards: readTriples(content[2]),
      daily: readTriples(content[3])[0],
      time: day > 0 ? `剩余天数:${day}天` : '',
      claim: () => void this.getReward(),
    });
    const life = lifeCard();
    this.card_life.visible = Boolean(life);
    if (!life) return;
    const { vipLevel } = GameMVC.playerPy.playerInfoVO.playerVip;
    this.card_life.draw({
      name: '终身卡',
      goods: rechargePy.getWholeLifeCardInfo(),
      isBought: activityPy.hasWholeLifeCard,
      isTaken: Boolean(life.data?.giftFlag),
      rewards: readTriples(life.content[1]),
      daily: readTriples(Config.VIPUpgradeConfig()[vipLevel || 1]?.wholeLifeCardEmailRewards)[0],
      claim: () => void activityPy.GetCommonReward(A.WholeLifeCard, 0),
    });
  }
}
