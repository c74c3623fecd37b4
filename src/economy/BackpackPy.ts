import { facade, notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { confirm } from '../app/confirm.ts';
import { GameMVC, type ViewParams } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager, type ChangeSet } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import { MULTI_TEAM_MODULE_NAME } from '../data/display/screens.ts';
import { EEntityType, EExpType, EPropertyType, EPropType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { GeneralConfig, typeOfCode, type EntityRow } from '../data/GeneralConfig.ts';
import type { Triple } from '../data/tables.ts';
import { classByName } from '../engine/classes.ts';
import { guard } from '../engine/clock.ts';
import type { HeroThingVO, HeroVO } from '../data/vo/gear.ts';
import type { bag, decompose, gameDef, lock, team } from '../gen/messages.ts';
import { isWorthShowing, previewRewards } from '../ui/dialogs/RewardPanel.ts';
import { askBeforeSpending } from '../ui/heroes/spending.ts';
import { offering, type Offering } from './decompose/offering.ts';

const E = EEntityType;

interface Bucket {
  num: number;
  dt?: number;
}

export type Cost = Triple | { type?: number; code: number; num: number };

type RewardOptions = Omit<ViewParams<'CommonMediator', 'REWARD_PANEL'>, 'rewards'>;

interface Decomposition {
  chosenItem: readonly Offering[];
  /** Entity type of all of them. */
  type: number;
  preview?: boolean;
  cb?: (reply?: decompose.DecomposeR) => void;
  /** The caller shows the reward. */
  noShowReward?: boolean;
}

const readCost = (cost: Cost): { type: number; code: number; num: number } => {
  const { type, code, num } = Array.isArray(cost) ? { type: cost[0], code: cost[1], num: cost[2] } : cost;
  return { type: type || typeOfCode(code), code: Number(code), num: Number(num) };
};

type HeldThing = HeroVO | HeroThingVO<any>;

/** Everything that the player owns passes through here: each reward and cost that any message brings. */
export class BackpackPy extends BaseProxy {
  static readonly N = 'BackpackProxy';

  /** Item code to counts by expiry; 0 never expires. */
  readonly AllItemInfo = new Map<number, Map<number, Bucket>>();
  #moduleTeams = new Map<number, team.SModuleTeam>();
  readonly #heroTeams = new Map<string, number>();
  /** How far decomposing has come towards its rewards. */
  DecomposeInfo: decompose.DecomposeInfo | undefined;

  constructor() {
    super(BackpackPy.N);
    NoticeManager.registerCB(NT.BACKPACK_CHIP, this.checkChipNotice, this);
    NoticeManager.registerCB(NT.SMITHY, this.checkSmithyNotice, this, MODULE.Smithy);
    NoticeManager.setChildType(NT.SMITHY_ENTRANCE, NT.SMITHY);
  }

  // ---- What is held

  updateItemInfo(items: readonly bag.Item[]): void {
    this.AllItemInfo.clear();
    for (const { code = 0, num = 0, dt, expiredDt = 0 } of items)
      this.#bucketsOf(code).set(expiredDt, { num, dt });
    notify(CN.BACKPACK_UPDATE);
  }

  getItemNumByCode(code: number): number {
    return [...(this.AllItemInfo.get(Number(code))?.values() ?? [])].reduce((sum, { num }) => sum + num, 0);
  }

  getItemsBySubType(type: number): number[] {
    return [...this.AllItemInfo.keys()].filter(code => Config.itemConfig()[code]?.type === type);
  }

  /** Changes an amount of money, or just reads it. */
  updateMoneyNum(code: number, change = 0): number {
    const { playerMoney } = GameMVC.playerPy.playerInfoVO;
    const amount = (playerMoney[code] ?? 0) + change;
    if (change) {
      playerMoney[code] = amount;
      notify(CN.MONEY_UPDATE);
    }
    return amount;
  }

  updateExpNum(kind: number, change = 0): number {
    const { playerInfoVO } = GameMVC.playerPy;
    if (kind === EExpType.EExpTypePlayer) return (playerInfoVO.exp += change);
    if (kind === EExpType.EExpTypeVip) return (playerInfoVO.playerVip.exp += change);
    return 0;
  }

  /** `locked` counts only relics with that lock. */
  getInfoByCode(code: number, locked?: boolean): { info: EntityRow | undefined; haveNum: number } {
    return this.getInfoByTypeCodeNum(typeOfCode(code), code, locked);
  }

  getInfoByTypeCodeNum(
    type: number,
    code: number,
    locked?: boolean,
  ): { info: EntityRow | undefined; haveNum: number } {
    const kind = type === E.EEntityTypeHeroArtifactCode ? E.EEntityTypeHeroArtifact : type;
    return { info: GeneralConfig.getEntityConfigByCode(kind, code), haveNum: this.#held(kind, code, locked) };
  }

  getInfoByUuidAndType(uuid: string, type: number): HeldThing | undefined {
    const { heroPy, heroThingPy } = GameMVC;
    switch (type) {
      case E.EEntityTypeHero:
        return heroPy.allHeroByUuid.get(uuid);
      case E.EEntityTypeHeroEquip:
        return heroThingPy.AllEquipInfo.get(uuid);
      case E.EEntityTypeHeroArtifact:
        return heroThingPy.AllArtiInfo.get(uuid);
      case E.EEntityTypeTreasure:
        return heroThingPy.AllTreasureInfo.get(uuid);
      default:
        return undefined;
    }
  }

  /** Relics that nobody wears and nobody has worked on. */
  getHeroAritfactInfoByCode(code: number, locked?: boolean): number {
    const { heroThingPy } = GameMVC;
    return [...heroThingPy.AllArtiInfo.values()]
      .filter(
        ({ code: own, uuid, heroUuid }) => own === code && !heroUuid && heroThingPy.isArtifactNewOne(uuid),
      )
      .filter(relic => locked === undefined || relic.isLocked === locked)
      .reduce((sum, { num = 0 }) => sum + num, 0);
  }

  /** Whether all of it can be paid; the first thing that is short can be told. */
  checkEnough(costs: readonly Cost[], showTips = false): boolean {
    const short = costs.map(readCost).find(({ type, code, num }) => !this.#has(type, code, num));
    if (short && showTips) this.#tellShortage(short);
    return !short;
  }

  #has(type: number, code: number, num: number): boolean {
    // A hero is asked for by its kind: one is enough.
    if (type === E.EEntityTypeHero)
      return [...GameMVC.heroPy.allHeroByUuid.values()].some(hero => hero.code === code);
    const kind = type === E.EEntityTypeHeroArtifactCode ? E.EEntityTypeHeroArtifact : type;
    return this.#held(kind, code, false) >= num;
  }

  #held(type: number, code: number, locked?: boolean): number {
    switch (type) {
      case E.EEntityTypeMoney:
        return this.updateMoneyNum(code);
      case E.EEntityTypeExp:
        return this.updateExpNum(code);
      case E.EEntityTypeItem:
        return this.getItemNumByCode(code);
      case E.EEntityTypeHeroArtifact:
        return this.getHeroAritfactInfoByCode(code, locked);
      case E.EEntityTypeVestageItem:
        return GameMVC.dungeonPy.itemInfo.get(code) ?? 0;
      default:
        return 0;
    }
  }

  #tellShortage({ type, code }: { type: number; code: number }): void {
    if (type === E.EEntityTypeMoney && code === EPropertyType.EPropertyTypeDiamond) {
      tell('钻石不足');
      confirm('很遗憾，您的钻石不足，购买失败', () => MainJumpConfig.jumpTo(MODULE.VIP));
      return;
    }
    const config = GeneralConfig.getEntityConfigByCode(type, code);
    tell(`${config?.name ?? ''}不足`);
    PopUpManager.addPopUp({ obj: new (classByName('BaseItemDetailView'))({ type, code }) });
  }

  // ---- Rewards and costs, applied before anybody else sees the message

  handleClientRewardCore(reward: gameDef.SClientReward | undefined): void {
    if (!reward) return;
    const changes = this.#apply(reward.rewards, 1);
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
      [
        E.EEntityTypeTreasure,
        reward.treasures,
        () => heroThingPy.updateTreasureInfo(reward.treasures, false),
      ],
      [E.EEntityTypeMap, reward.maps, () => guajiPy.updateMapInfo(reward.maps)],
      [
        E.EEntityTypeVestageHero,
        reward.vestageHeros,
        () => dungeonPy.updateHeroListInfo(reward.vestageHeros),
      ],
    ] as const;
    this.#mergeLists(lists, changes);
  }

  handleClientCostCore(cost: gameDef.SClientCost | undefined): void {
    if (!cost) return;
    const changes = this.#apply(cost.costs, -1);
    const { heroPy, heroThingPy, magicalArtifactPy, dungeonPy } = GameMVC;
    const lists = [
      [E.EEntityTypeHero, cost.heroUuids, () => heroPy.deteleByUuids(cost.heroUuids)],
      [E.EEntityTypeHeroEquip, cost.heroEquips, () => heroThingPy.deleteEquipInfo(cost.heroEquips)],
      [
        E.EEntityTypeHeroArtifact,
        cost.heroArtifacts,
        () => heroThingPy.deleteArtifactInfo(cost.heroArtifacts),
      ],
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
    this.#mergeLists(lists, changes);
  }

  #mergeLists(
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

  #apply(entries: readonly gameDef.SReward[] = [], sign: 1 | -1): ChangeSet {
    const changes: ChangeSet = {};
    for (const { type = 0, code = 0, num = 0, expiredDt = 0 } of entries) {
      // Whatever one entry holds, the others count.
      guard(() => {
        if (type === E.EEntityTypeItem) changes[type] = [...((changes[type] as number[]) ?? []), code];
        else changes[type] = true;
        if (type === E.EEntityTypeItem) this.#changeItem(code, expiredDt, num * sign);
        else if (type === E.EEntityTypeVestageItem) {
          const { itemInfo } = GameMVC.dungeonPy;
          if (sign > 0 || itemInfo.get(code)) itemInfo.set(code, (itemInfo.get(code) ?? 0) + num * sign);
        } else if (type === E.EEntityTypeMoney) this.updateMoneyNum(code, num * sign);
        else if (type === E.EEntityTypeExp) this.updateExpNum(code, num * sign);
        if (type === E.EEntityTypeMoney || type === E.EEntityTypeExp) notify(CN.PLAYER_INFO_UPDATE);
      });
    }
    return changes;
  }

  #bucketsOf(code: number): Map<number, Bucket> {
    let buckets = this.AllItemInfo.get(code);
    if (!buckets) this.AllItemInfo.set(code, (buckets = new Map()));
    return buckets;
  }

  #changeItem(code: number, expiry: number, change: number): void {
    const held = this.AllItemInfo.get(code)?.get(expiry);
    if (!held && change < 0) return;
    const buckets = this.#bucketsOf(code);
    const bucket = held ?? { num: 0 };
    bucket.num += change;
    buckets.set(expiry, bucket);
    if (bucket.num <= 0) buckets.delete(expiry);
    if (!this.getItemNumByCode(code)) this.AllItemInfo.delete(code);
  }

  /** Shows what a message has brought; it is applied already. With nothing to show it counts as closed. */
  handleClientReward(reward: gameDef.SClientReward | undefined, options?: RewardOptions | number): void {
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

  // ---- Requests

  async GetPlayerItem(): Promise<void> {
    const reply = await ask('bag', 'GetPlayerItem');
    if (reply) this.updateItemInfo(reply.items);
  }

  async UseProp(
    code: number,
    num: number,
    id = 0,
    showReward = true,
    ext = '',
    callback?: () => void,
  ): Promise<void> {
    const reply = await ask('bag', 'UseProp', { code, num, id, ext });
    if (!reply) return;
    if (showReward) this.handleClientReward(reply.clientReward);
    callback?.();
  }

  async compound({ code, num, cb }: { code: number; num: number; cb?: () => void }): Promise<void> {
    const reply = await ask('bag', 'Compound', { code, num });
    if (!reply) return;
    cb?.();
    notify(CN.BACKPACK_UPDATE);
    this.handleClientReward(reply.clientReward, { action: 'Compound' });
  }

  async SellProp(item: { code: number; num: number }, callback?: () => void): Promise<void> {
    const reply = await ask('bag', 'SellProp', item);
    if (!reply) return;
    callback?.();
    this.handleClientReward(reply.clientReward);
  }

  async switchLock(options: {
    lock: boolean;
    type: number;
    uuid: string;
    cb?: (reply: lock.LockR) => void;
  }): Promise<void> {
    const { lock: close, type, uuid, cb } = options;
    const reply = await ask('lock', close ? 'Lock' : 'Unlock', { type, uuid });
    if (!reply) return;
    tell(close ? '上锁成功' : '解锁成功');
    const { hero, heroEquip, heroArtifact } = reply;
    if (hero) GameMVC.heroPy.updateHeroDict(hero);
    if (heroEquip) GameMVC.heroThingPy.updateEquipInfo([heroEquip], false);
    if (heroArtifact) GameMVC.heroThingPy.updateArtifactInfo([heroArtifact]);
    cb?.(reply);
  }

  // ---- Decomposition

  /** With `preview` it only shows what would come of it. */
  async Decompose(request: Decomposition, confirm = true): Promise<void> {
    const { chosenItem, type, preview, cb, noShowReward } = request;
    const heroes = type === E.EEntityTypeHero ? chosenItem.map(({ uuid = '' }) => uuid) : [];
    if (confirm) return askBeforeSpending(heroes, () => this.Decompose(request, false));
    const body = offering(type, chosenItem);
    if (preview) {
      const reply = await ask('decompose', 'DecomposePreview', body);
      if (!reply) return;
      cb?.();
      return previewRewards(reply.rewardPreview);
    }
    const reply = await ask('decompose', 'Decompose', body);
    if (!reply) return;
    this.DecomposeInfo = reply.info;
    cb?.(reply);
    if (noShowReward) return;
    this.handleClientReward(reply.clientReward, { onCloseCB: () => tell('领取成功') });
  }

  async GetDecomposeInfo(): Promise<void> {
    const reply = await ask('decompose', 'GetDecomposeInfo');
    if (reply) this.DecomposeInfo = reply.info;
  }

  async GetDecomposeRewards(type: number, callback?: () => void): Promise<void> {
    const reply = await ask('decompose', 'GetDecomposeRewards', { type });
    if (!reply) return;
    this.DecomposeInfo = reply.info;
    this.handleClientReward(reply.clientReward);
    callback?.();
  }

  getDecomposeProcess(type: number): number {
    return this.DecomposeInfo?.coreInfo.find(info => info.type === type)?.num ?? 0;
  }

  // ---- Saved teams of modules

  async GetTeamInfo(type = 0, callback?: () => void): Promise<void> {
    const reply = await ask('team', 'GetTeamInfo', { type });
    if (!reply) return;
    this.updateModuleTeam(reply.moduleTeams);
    callback?.();
  }

  async ChangeFormation(moduleTeam: team.SModuleTeam, callback?: () => void): Promise<void> {
    const reply = await ask('team', 'ChangeFormation', { moduleTeams: moduleTeam });
    if (!reply) return;
    this.updateModuleTeam(reply.moduleTeams);
    callback?.();
  }

  /** A list replaces all, a single team its module's. */
  updateModuleTeam(teams: team.SModuleTeam | readonly team.SModuleTeam[] | undefined): void {
    if (!teams) return;
    if (Array.isArray(teams)) this.#moduleTeams.clear();
    for (const one of [teams].flat() as team.SModuleTeam[]) this.#moduleTeams.set(one.type ?? 0, one);
    notify(CN.BACKPACK_MULTI_TEAM_UPDATE);
  }

  getModuleTeam(type: number): team.SModuleTeam | undefined {
    return this.#moduleTeams.get(type);
  }

  /** The module in whose saved line-up a hero stands. */
  checkHeroInTeam(uuid: string, type?: number): number | undefined {
    const known = this.#heroTeams.get(uuid);
    if (known) return known;
    if (GameMVC.heroPy.heroUuid22Pos.has(uuid)) return undefined;
    const only = type === undefined ? undefined : this.#moduleTeams.get(type);
    const searched = only
      ? [only]
      : [...this.#moduleTeams.values()].sort((a, b) => (a.type ?? 0) - (b.type ?? 0));
    const found = searched.find(({ teams }) =>
      teams.some(({ heros }) => heros.some(hero => hero.uuid === uuid)),
    )?.type;
    if (found) this.#heroTeams.set(uuid, found);
    return found;
  }

  /** The first of these heroes who stands in a saved line-up, and where. */
  checkMultiTeamTips(
    uuids: string | readonly string[],
  ): { name: string; teamModuleName: string } | undefined {
    for (const uuid of [uuids].flat()) {
      const type = this.checkHeroInTeam(uuid);
      if (type)
        return {
          name: GameMVC.heroPy.allHeroByUuid.get(uuid)?.config?.name ?? '',
          teamModuleName: this.moduleTeamName(type),
        };
    }
    return undefined;
  }

  resetHeroUuid2ModuleTeamCache(): void {
    this.#heroTeams.clear();
  }

  moduleTeamName(type: number): string {
    return MULTI_TEAM_MODULE_NAME[type] ?? '玩法';
  }

  // ---- Red dots

  /** Some chips, or those of one code, are enough to make something of them. */
  checkChipNotice(code?: number): boolean {
    const codes = code ? [code] : this.getItemsBySubType(EPropType.EPropTypeChip);
    return codes.some(chip => {
      const needed = Number(readCell(Config.itemConfig()[chip]?.effectEx)) || 0;
      return needed > 0 && this.getItemNumByCode(chip) >= needed;
    });
  }

  checkSmithyNotice(): boolean {
    const costs = constant<Triple[]>('SmithyForgeIronCosts');
    return Boolean(costs?.length) && this.checkEnough(costs!);
  }
}
