import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { ZoneAuctionInfoPType } from '../../data/enums/activity.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { readJson, readList } from '../../engine/json.ts';
import type { activity } from '../../gen/messages.ts';
import { recordOf } from '../base/byCode.ts';
import type { AuctionActivity, AuctionState, Item } from './lots.ts';

type News = Partial<AuctionState>;

/** Only the items that have changed are pushed, and their records. */
export function applyNews({ info, clientReward }: activity.CommonActivityInfoP): void {
  // Both forms are in use: the lots themselves, or within `info`.
  const { type, ...told } = readJson<News & { type?: ZoneAuctionInfoPType; info?: News }>(info, {});
  const { items, record } = told.info ?? told;
  const { data } = recordOf<AuctionActivity>(A.ZoneAuction) ?? {};
  if (data) {
    const { isSelf } = GameMVC.loginPy;
    // An empty list may come as an empty object.
    const lots = (data.items = readList<Item>(data.items));
    let isOutbid = false;
    for (const item of readList<Item>(items)) {
      const index = lots.findIndex(({ confId }) => confId === item.confId);
      const held = lots[index];
      if (!held) continue;
      isOutbid ||= isSelf(held.buyerInfo?.playerId) && !isSelf(item.buyerInfo?.playerId);
      lots[index] = item;
    }
    if (isOutbid) tell('商品价格已刷新，请重新竞拍');
    data.record = record ?? data.record;
  }
  GameMVC.backpackPy.handleClientReward(clientReward);
  GameMVC.activityMed.updateViewByCode(A.ZoneAuction1);
  notify(CN.MAIN_UPDATE_BTN);
  if (type === ZoneAuctionInfoPType.Account) void GameMVC.activityPy.GetActivityInfo(A.ZoneAuction);
}
