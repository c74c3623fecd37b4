import { confirm } from '../../app/confirm.ts';
import { tell } from '../../app/tell.ts';
import { GameMVC } from '../../app/GameMVC.ts';

interface Question {
  costTips: string;
  /** Names the question for those who don't want to be asked again today. */
  source: string;
  /** Instead of telling what is short. */
  shortage?: string;
  /** The next refresh for nothing may come while the player is asked. */
  isUpToDate?: () => Promise<boolean>;
}

/** New goods: for nothing as long as the shop allows it, then for a price. */
export function refreshGoods(type: number, { costTips, source, shortage, isUpToDate }: Question): void {
  const { shopPy, backpackPy } = GameMVC;
  const done = (isNew: boolean) => void (isNew && tell('刷新成功'));
  if (shopPy.curShopInfo?.count) return void shopPy.RefeshShop(type).then(done);
  const cost = shopPy.refreshCosts(type);
  if (!cost.length) {
    console.warn('No price for a refresh of shop', type);
    return tell('暂时无法购买');
  }
  if (!backpackPy.checkEnough(cost, !shortage)) return shortage ? tell(shortage) : undefined;
  confirm({ cost, costTips, source, cb: true }, async () => {
    if (isUpToDate && !(await isUpToDate())) return;
    done(await (shopPy.curShopInfo?.count ? shopPy.RefeshShop(type) : shopPy.BuyRefreshCount(type)));
  });
}
