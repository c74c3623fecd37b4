import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC, type ViewParams } from '../app/GameMVC.ts';
import { NoticeManager, type ChangeSet } from '../app/NoticeManager.ts';
import { EEntityType as E, EExpType } from '../data/enums/economy.ts';
import { guard } from '../engine/clock.ts';
import type { gameDef } from '../gen/messages.ts';
import { isWorthShowing } from '../ui/dialogs/RewardPanel.ts';

// What messages bring and take. It is applied before anybody else sees the message.

type RewardOptions = Omit<ViewParams<'CommonMediator', 'REWARD_PANEL'>, 'rewards'>;

export function applyReward(reward: gameDef.SClientReward | undefined): void {
  if (!reward) return;
  const changes = apply(reward.rewards, 1);
  const { heroPy, heroThingPy, magicalArtifactPy, petPy, guajiPy, dungeonPy } = GameMVC;
  const lists = [
    [E.EEntityTypeHero, reward.heros, () => heroPy.updateHeroDict(reward.heros)],
    [
      E.EEntityTypeHeroEquip,
      reward.heroEquips,
      () => {
        const gains = heroThingPy.getEquipDifference(reward.heroEquips);
        heroThingPy.updateEquipInfo(reward.heroEquips, false);
        reward.heroEquips = gains as never;
      },
    ],
    [
      E.EEntityTypeHeroArtifact,
      reward.heroArtifacts,
      () => {
        const gains = heroThingPy.getArtiDifference(reward.heroArtifacts);
        heroThingPy.updateArtifactInfo(reward.heroArtifacts);
        reward.heroArtifacts = gains as never;
      },
    ],
    [E.EEntityTypeMagical, reward.magicals, () => magicalArtifactPy.updateMagicalDict(reward.magicals)],
    [E.EEntityTypePet, reward.pets, () => petPy.updatePetDict(reward.pets)],
    [E.EEntityTypeTreasure, reward.treasures, () => heroThingPy.updateTreasureInfo(reward.treasures, false)],
    [E.EEntityTypeMap, reward.maps, () => guajiPy.treasures.updateMapInfo(reward.maps)],
    [E.EEntityTypeVestageHero, reward.vestageHeros, () => dungeonPy.updateHeroListInfo(reward.vestageHeros)],
  ] as const;
  mergeLists(lists, changes);
}

export function applyCost(cost: gameDef.SClientCost | undefined): void {
  if (!cost) return;
  const changes = apply(cost.costs, -1);
  const { heroPy, heroThingPy, magicalArtifactPy, dungeonPy } = GameMVC;
  const lists = [
    [E.EEntityTypeHero, cost.heroUuids, () => heroPy.deteleByUuids(cost.heroUuids)],
    [E.EEntityTypeHeroEquip, cost.heroEquips, () => heroThingPy.deleteEquipInfo(cost.heroEquips)],
    [E.EEntityTypeHeroArtifact, cost.heroArtifacts, () => heroThingPy.deleteArtifactInfo(cost.heroArtifacts)],
    [
      E.EEntityTypeMagical,
      cost.magicals,
      () => magicalArtifactPy.deteleByUuids(cost.magicals.map(({ uuid = '' }) => uuid)),
    ],
    [E.EEntityTypeTreasure, cost.treasures, () => heroThingPy.deleteTreasureInfo(cost.treasures)],
    [
      E.EEntityTypeVestageHero,
      cost.vestageHeroUuids,
      () => dungeonPy.deleteHeroByUuids(cost.vestageHeroUuids),
    ],
  ] as const;
  mergeLists(lists, changes);
}

function mergeLists(
  lists: readonly (readonly [type: number, list: readonly unknown[] | undefined, merge: () => void])[],
  changes: ChangeSet,
): void {
  for (const [type, list, merge] of lists) {
    if (!list?.length) continue;
    changes[type] = true;
    // Whatever one list holds, the others count.
    guard(merge);
  }
  NoticeManager.localResUpdate(changes);
  notify(CN.BACKPACK_UPDATE);
}

function apply(entries: readonly gameDef.SReward[] = [], sign: 1 | -1): ChangeSet {
  const { backpackPy, dungeonPy } = GameMVC;
  const changes: ChangeSet = {};
  for (const { type = 0, code = 0, num = 0, expiredDt = 0 } of entries) {
    // Whatever one entry holds, the others count.
    guard(() => {
      if (type === E.EEntityTypeItem) changes[type] = [...((changes[type] as number[]) ?? []), code];
      else changes[type] = true;
      if (type === E.EEntityTypeItem) backpackPy.changeItem(code, expiredDt, num * sign);
      else if (type === E.EEntityTypeVestageItem) {
        const { itemInfo } = dungeonPy;
        if (sign > 0 || itemInfo.get(code)) itemInfo.set(code, (itemInfo.get(code) ?? 0) + num * sign);
      } else if (type === E.EEntityTypeMoney) backpackPy.updateMoneyNum(code, num * sign);
      else if (type === E.EEntityTypeExp) backpackPy.updateExpNum(code, num * sign);
      if (type === E.EEntityTypeMoney || type === E.EEntityTypeExp) notify(CN.PLAYER_INFO_UPDATE);
    });
  }
  return changes;
}

/** Shows what a message has brought; it is applied already. With nothing to show it counts as closed. */
export function showReward(
  reward: gameDef.SClientReward | undefined,
  options?: RewardOptions | number,
): void {
  const params = typeof options === 'object' ? options : {};
  const close = () => {
    params.onCloseCB?.();
    params.closeCB?.(undefined);
  };
  if (!reward) return close();
  const isHidden = ({ type, code }: gameDef.SReward) =>
    type === E.EEntityTypeExp && code === EExpType.EExpTypeNewBraveBook;
  reward.rewards = (reward.rewards ?? []).filter(entry => !isHidden(entry));
  if (!isWorthShowing(reward)) return close();
  facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: reward, ...params });
  for (const { type } of reward.rewards) {
    if (type !== E.EEntityTypeMoney && type !== E.EEntityTypeItem) continue;
    notify(CN.MONEY_UPDATE);
    notify(CN.PLAYER_INFO_UPDATE);
  }
}
