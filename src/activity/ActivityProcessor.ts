import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { afterFight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { readJson } from '../engine/json.ts';
import { ActivityConfig } from './ActivityConfig.ts';
import { recordOf } from './base/byCode.ts';
import type { News } from './claims.ts';
import { giftsOf } from './gifts/triggered.ts';
import type { GroupActivity } from './packs/groupPurchase.ts';
import { Activity1186 } from './quiz/timed.ts';

const A = EActivityType;

/** Applies a push, and shows what it has brought. */
const apply =
  (code: number) =>
  (push: News): void =>
    GameMVC.activityPy.updateData_View_Reward(code, push);

/** Of several that run at once a push may mean any: if it doesn't say which, all of them are asked. */
function applyToOneOf(kind: number, push: News, named?: number): void {
  const { activityPy } = GameMVC;
  const messageOf = (code: number) => ActivityConfig.Config[code]?.protoName;
  const running = Object.keys(activityPy.allActivityData)
    .map(Number)
    .filter(code => messageOf(code) === messageOf(kind));
  const code = named || (running.length === 1 ? running[0]! : 0);
  apply(code)(push);
  if (!code) for (const one of running) void activityPy.GetActivityInfo(one);
}

const applyByCode = (push: News & { code?: number }): void => apply(push.code ?? 0)(push);

/** Occasions whose panel waits until their own screen asks for it. */
const SHARE_RESOURCE_FILTER: Partial<Record<number, { skip: boolean }>> = {};

export const ActivityProcessor = pushGroup({
  'activity.CommonActivityInfoP': push =>
    (ActivityConfig.Config[push.code ?? 0]?.applyPush ?? applyByCode)(push),
  'activity.ActivityBaseInfoP': applyByCode,
  'activity.EnjoyCardRewardP': applyByCode,
  'activity.SecondOpenServerRechargeInfoP': push => applyToOneOf(A.SecondOpenServerRecharge, push),
  'activity.FirstRechargeInfoP': apply(A.FirstRecharge1),
  'activity.PurchaseWholeLifeCardP': apply(A.WholeLifeCard),
  'activity.PurchaseDiscountGiftBagP': push => applyToOneOf(A.DiscountGiftBag, push, push.info?.code),
  'activity.MonthCardRewardP': apply(A.MonthCard),
  'activity.CollectHeroInfoP': apply(A.CollectHero),
  'activity.TriggerGiftRewardP': apply(A.TriggerGifts),
  'activity.TriggerGiftNewP': push => {
    const known = new Set(giftsOf(A.TriggerGifts).map(({ uuid }) => uuid));
    apply(A.TriggerGifts)(push);
    for (const gift of giftsOf(A.TriggerGifts))
      if (!known.has(gift.uuid)) notify(CN.ACTIVITY_ADD_TRIGGER, gift);
  },
  'activity.BraveBookBuyP': push => {
    apply(A.BraveBook)(push);
    facade().updateView('BraveBookMediator', 'MAIN');
  },
  'activity.BraveBookLevelBuyP': () => notify(CN.ACTIVITY_BRAVEBOOKSHOP),
  'activity.WeChatShareInfoP': ({ type = 0 }) => {
    if (!Utils.SDKMgr.getPerformConfig(SWITCH.Switch_Share)) return;
    if (SHARE_RESOURCE_FILTER[type]?.skip) return notify(CN.ADD_WECHAT_SHARE_INFO, { type });
    afterFight('WeChatShareInfoP', () => GameMVC.activityMed.showViewByCode(A.WeChatShare, { type }));
  },
  'activity.ZoneQuoraRoundQuoraEndP': ({ firstAnswerInfo }) => {
    Activity1186.firstName = firstAnswerInfo ?? '';
    for (const code of [A.NewZoneQuora, A.NewZoneQuora1]) GameMVC.activityMed.updateViewByCode(code);
  },
  // The zone's numbers; how often the player has bought stays with the client.
  'activity.NewZoneGroupPurchaseP': ({ info }) => {
    const held = recordOf<GroupActivity>(A.NewZoneGroupPurchase);
    if (!held?.data) return;
    const news = readJson<GroupActivity['data']>(info, {});
    for (const item of news.itemList ?? [])
      item.times ||= held.data.itemList?.find(({ code }) => code === item.code)?.times ?? 0;
    held.updateData(news);
  },
  'relation.RelationInfoP': ({ info }) => GameMVC.activityPy.relations.updateRelationTotalInfo(info),
  'relation.SyncDownRelationDataP': push => GameMVC.activityPy.relations.updateRelation(push),
  'relation.NewDownRelationP': push => GameMVC.activityPy.relations.updateRelation(push),
  'operation.NewOperationExecP': ({ clientReward }) => GameMVC.backpackPy.handleClientReward(clientReward),
});
