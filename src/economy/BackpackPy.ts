import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { tell } from '../app/tell.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import { EEntityType, EExpType, EPropType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { GeneralConfig, typeOfCode, type EntityRow } from '../app/GeneralConfig.ts';
import type { Triple } from '../data/tables.ts';
import type { HeroThingVO, HeroVO } from '../data/vo/gear.ts';
import type { bag, lock } from '../gen/messages.ts';
import { applyCost, applyReward, showReward } from './changes.ts';
import { Decomposition } from './decompose/Decomposition.ts';
import { ModuleTeams } from './ModuleTeams.ts';
import { tellShortage } from './shortage.ts';

const E = EEntityType;

interface Bucket {
  num: number;
  dt?: number;
}

export type Cost = Triple | { type?: number; code: number; num: number };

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

  readonly handleClientRewardCore = applyReward;
  readonly handleClientCostCore = applyCost;
  readonly handleClientReward = showReward;

  readonly #teams = new ModuleTeams();
  readonly GetTeamInfo = this.#teams.GetTeamInfo;
  readonly ChangeFormation = this.#teams.ChangeFormation;
  readonly updateModuleTeam = this.#teams.updateModuleTeam;
  readonly getModuleTeam = this.#teams.getModuleTeam;
  readonly checkHeroInTeam = this.#teams.checkHeroInTeam;
  readonly checkMultiTeamTips = this.#teams.checkMultiTeamTips;
  readonly resetHeroUuid2ModuleTeamCache = this.#teams.resetHeroUuid2ModuleTeamCache;

  readonly #decomposition = new Decomposition();
  readonly Decompose = this.#decomposition.Decompose;
  readonly GetDecomposeInfo = this.#decomposition.GetDecomposeInfo;
  readonly GetDecomposeRewards = this.#decomposition.GetDecomposeRewards;
  readonly getDecomposeProcess = this.#decomposition.getDecomposeProcess;

  constructor() {
    super(BackpackPy.N);
    NoticeManager.registerCB(NT.BACKPACK_CHIP, this.checkChipNotice, this);
    NoticeManager.registerCB(NT.SMITHY, this.checkSmithyNotice, this, MODULE.Smithy);
    NoticeManager.setChildType(NT.SMITHY_ENTRANCE, NT.SMITHY);
    NoticeManager.followAmounts([NT.BACKPACK_CHIP, NT.SMITHY]);
  }

  // ---- What is held

  updateItemInfo(items: readonly bag.Item[]): void {
    this.AllItemInfo.clear();
    for (const { code = 0, num = 0, dt, expiredDt = 0 } of items)
      this.#bucketsOf(code).set(expiredDt, { num, dt });
    NoticeManager.localResUpdate({ [EEntityType.EEntityTypeItem]: true });
    notify(CN.BACKPACK_UPDATE);
  }

  #bucketsOf(code: number): Map<number, Bucket> {
    let buckets = this.AllItemInfo.get(code);
    if (!buckets) this.AllItemInfo.set(code, (buckets = new Map()));
    return buckets;
  }

  /** `expiry` 0 never expires. */
  changeItem(code: number, expiry: number, change: number): void {
    const held = this.AllItemInfo.get(code)?.get(expiry);
    if (!held && change < 0) return;
    const buckets = this.#bucketsOf(code);
    const bucket = held ?? { num: 0 };
    bucket.num += change;
    buckets.set(expiry, bucket);
    if (bucket.num <= 0) buckets.delete(expiry);
    if (!this.getItemNumByCode(code)) this.AllItemInfo.delete(code);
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
    if (short && showTips) tellShortage(short);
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
        return this.#heldOnRun(code);
      default:
        return 0;
    }
  }

  /** A relic is held as what it does: a buff, in stacks. */
  #heldOnRun(code: number): number {
    const { itemInfo, buffInfo } = GameMVC.dungeonPy;
    const relics = buffInfo.filter(buff => buff.code === code);
    return relics.reduce((sum, { count }) => sum + (count || 1), 0) || (itemInfo.get(code) ?? 0);
  }

  // ---- Requests

  async GetPlayerItem(): Promise<void> {
    const reply = await ask('bag', 'GetPlayerItem');
    if (reply) this.updateItemInfo(reply.items);
  }

  /** False if it was not used. */
  async UseProp(code: number, num: number, id = 0, showsReward = true, ext = ''): Promise<boolean> {
    const reply = await ask('bag', 'UseProp', { code, num, id, ext });
    if (reply && showsReward) this.handleClientReward(reply.clientReward);
    return Boolean(reply);
  }

  async compound({ code, num, cb }: { code: number; num: number; cb?: () => void }): Promise<void> {
    const reply = await ask('bag', 'Compound', { code, num });
    if (!reply) return;
    cb?.();
    notify(CN.BACKPACK_UPDATE);
    this.handleClientReward(reply.clientReward, { action: 'Compound' });
  }

  /** False if it was not sold. */
  async SellProp(item: { code: number; num: number }): Promise<boolean> {
    const reply = await ask('bag', 'SellProp', item);
    if (reply) this.handleClientReward(reply.clientReward);
    return Boolean(reply);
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
    const costs = constant('SmithyForgeIronCosts');
    return Boolean(costs?.length) && this.checkEnough(costs!);
  }
}
