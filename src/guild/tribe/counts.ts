import { facade } from '../../app/AppFacade.ts';
import { confirm } from '../../app/confirm.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { BTN_STYLE } from '../../ui/dialogs/TipsDialog.ts';

interface Purchase {
  moduleId: number;
  curNum: number;
  hasBuyNum: number;
  maxBuyNum: number | undefined;
  tips?: string;
  buyCB: (num: number) => unknown;
}

/** Sells challenges or revenges; who has bought all that the VIP level allows is told how to get more. */
export function offerCounts({ maxBuyNum = 0, ...purchase }: Purchase): void {
  if (maxBuyNum > purchase.hasBuyNum)
    return facade().showSubView('CommonMediator', 'BUY_TIMES', { ...purchase, maxBuyNum });
  confirm(
    { commonTips: '主人，听闻提升VIP等级可获得更多购买次数哦！', btnStyle: { confirm: BTN_STYLE.GOTO } },
    () => MainJumpConfig.jumpTo(MODULE.Recharge),
  );
}
