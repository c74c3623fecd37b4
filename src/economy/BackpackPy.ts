import { facade } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager, type ChangeSet } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Utils } from '../app/Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import { MULTI_TEAM_MODULE_NAME } from '../data/display/screens.ts';
import { EEntityType, EExpType, EPropertyType, EPropType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { GeneralConfig, typeOfCode, type EntityRow } from '../data/GeneralConfig.ts';
import type { Triple } from '../data/tables.ts';
import { classByName } from '../engine/classes.ts';
import { guard } from '../engine/clock.ts';
import type { bag, gameDef, team } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    backpackPy: BackpackPy;
  }
}

const E = EEntityType;

interface Bucket {
  num: number;
  dt?: number;
}

export type Cost = Triple | { type?: number; code: number; num: number };

interface RewardOptions {
  type?: number;
  action?: string;
  onCloseCB?: () => void;
  closeCB?: () => void;
  [key: string]: unknown;
}

const readCost = (cost: Cost): { type: number; code: number; num: number } => {
  const { type, code, num } = Array.isArray(cost) ? { type: cost[0], code: cost[1], num: cost[2] } : cost;
  return { type: type || typeOfCode(code), code: Number(code), num: Number(num) };
};

/** Everything that the player owns passes through here: each reward and cost that any message brings. */
export class BackpackPy extends BaseProxy {
  static readonly N = 'BackpackProxy';

  /** Item code to counts by expiry; 0 never expires. */
  readonly AllItemInfo = new Map<number, Map<number, Bucket>>();
  #moduleTeams = new Map<number, team.SModuleTeam>();
  readonly #heroTeams = new Map<string, number>();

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
    this.sendNotification(CN.BACKPACK_UPDATE);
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
      this.sendNotification(CN.MONEY_UPDATE);
    }
    return amount;
  }

  updateExpNum(kind: number, change = 0): number {
    const { playerInfoVO } = GameMVC.playerPy;
    if (kind === EExpType.EExpTypePlayer) return (playerInfoVO.exp += change);
    if (kind === EExpType.EExpTypeVip) return (playerInfoVO.playerVip.exp += change);
    return 0;
  }

  getInfoByCode(code: number): { info: EntityRow | undefined; haveNum: number } {
    return this.getInfoByTypeCodeNum(typeOfCode(code), code);
  }

  getInfoByTypeCodeNum(type: number, code: number): { info: EntityRow | undefined; haveNum: number } {
    return { info: GeneralConfig.getEntityConfigByCode(type, code), haveNum: this.#held(type, code) };
  }

  /** Whether all of it can be paid; the first thing that is short can be told. */
  checkEnough(costs: readonly Cost[], showTips = false): boolean {
    const short = costs.map(readCost).find(({ type, code, num }) => this.#held(type, code) < num);
    if (short && showTips) this.#tellShortage(short);
    return !short;
  }

  #held(type: number, code: number): number {
    switch (type) {
      case E.EEntityTypeMoney:
        return this.updateMoneyNum(code);
      case E.EEntityTypeExp:
        return this.updateExpNum(code);
      case E.EEntityTypeItem:
        return this.getItemNumByCode(code);
      default:
        return 0;
    }
  }

  #tellShortage({ type, code }: { type: number; code: number }): void {
    if (type === E.EEntityTypeMoney && code === EPropertyType.EPropertyTypeDiamond) {
      Utils.MsgUtils.addMidMsg('钻石不足');
      facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
        commonTips: '很遗憾，您的钻石不足，购买失败',
        clickCB: ({ type: answer }: { type: number }) => answer && MainJumpConfig.jumpTo(MODULE.VIP),
      });
      return;
    }
    const config = GeneralConfig.getEntityConfigByCode(type, code);
    Utils.MsgUtils.addMidMsg(`${config?.name ?? ''}不足`);
    PopUpManager.addPopUp({ obj: new (classByName('game.BaseItemDetailView'))({ type, code, config }) });
  }

  // ---- Rewards and costs, applied before anybody else sees the message

  handleClientRewardCore(reward: gameDef.SClientReward | undefined): void {
    if (!reward) return;
    this.#apply(reward.rewards, 1);
    this.sendNotification(CN.BACKPACK_UPDATE);
  }

  handleClientCostCore(cost: gameDef.SClientCost | undefined): void {
    if (!cost) return;
    this.#apply(cost.costs, -1);
    this.sendNotification(CN.BACKPACK_UPDATE);
  }

  #apply(entries: readonly gameDef.SReward[] = [], sign: 1 | -1): void {
    const changes: ChangeSet = {};
    for (const { type = 0, code = 0, num = 0, expiredDt = 0 } of entries) {
      // Whatever one entry holds, the others count.
      guard(() => {
        if (type === E.EEntityTypeItem) changes[type] = [...((changes[type] as number[]) ?? []), code];
        else changes[type] = true;
        if (type === E.EEntityTypeItem) this.#changeItem(code, expiredDt, num * sign);
        else if (type === E.EEntityTypeMoney) this.updateMoneyNum(code, num * sign);
        else if (type === E.EEntityTypeExp) this.updateExpNum(code, num * sign);
        if (type === E.EEntityTypeMoney || type === E.EEntityTypeExp)
          this.sendNotification(CN.PLAYER_INFO_UPDATE);
      });
    }
    NoticeManager.localResUpdate(changes);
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

  /** Shows what a message has brought; it is applied already. */
  handleClientReward(reward: gameDef.SClientReward | undefined, options?: RewardOptions | number): void {
    if (!reward) return;
    const isHidden = ({ type, code }: gameDef.SReward) =>
      type === E.EEntityTypeExp && code === EExpType.EExpTypeNewBraveBook;
    reward.rewards = (reward.rewards ?? []).filter(entry => !isHidden(entry));
    if (!Object.values(reward).some(list => Array.isArray(list) && list.length)) return;
    facade().showSubView('CommonMediator', 'REWARD_PANEL', {
      rewards: reward,
      ...(typeof options === 'object' && options),
    });
    for (const { type } of reward.rewards) {
      if (type !== E.EEntityTypeMoney && type !== E.EEntityTypeItem) continue;
      this.sendNotification(CN.MONEY_UPDATE);
      this.sendNotification(CN.PLAYER_INFO_UPDATE);
    }
  }

  // ---- Requests

  async GetPlayerItem(): Promise<void> {
    const reply = await this.ask('bag', 'GetPlayerItem');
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
    const reply = await this.ask('bag', 'UseProp', { code, num, id, ext });
    if (!reply) return;
    if (showReward) this.handleClientReward(reply.clientReward);
    callback?.();
  }

  async compound({ code, num, cb }: { code: number; num: number; cb?: () => void }): Promise<void> {
    const reply = await this.ask('bag', 'Compound', { code, num });
    if (!reply) return;
    cb?.();
    this.sendNotification(CN.BACKPACK_UPDATE);
    this.handleClientReward(reply.clientReward, { action: 'Compound' });
  }

  async SellProp(item: { code: number; num: number }, callback?: () => void): Promise<void> {
    const reply = await this.ask('bag', 'SellProp', item);
    if (!reply) return;
    callback?.();
    this.handleClientReward(reply.clientReward);
  }

  // ---- Saved teams of modules

  async GetTeamInfo(type = 0, callback?: () => void): Promise<void> {
    const reply = await this.ask('team', 'GetTeamInfo', { type });
    if (!reply) return;
    this.updateModuleTeam(reply.moduleTeams);
    callback?.();
  }

  async ChangeFormation(moduleTeam: team.SModuleTeam, callback?: () => void): Promise<void> {
    const reply = await this.ask('team', 'ChangeFormation', { moduleTeams: moduleTeam });
    if (!reply) return;
    this.updateModuleTeam(reply.moduleTeams);
    callback?.();
  }

  /** A list replaces all, a single team its module's. */
  updateModuleTeam(teams: team.SModuleTeam | readonly team.SModuleTeam[] | undefined): void {
    if (!teams) return;
    if (Array.isArray(teams)) this.#moduleTeams.clear();
    for (const one of [teams].flat() as team.SModuleTeam[]) this.#moduleTeams.set(one.type ?? 0, one);
    this.sendNotification(CN.BACKPACK_MULTI_TEAM_UPDATE);
  }

  getModuleTeam(type: number): team.SModuleTeam | undefined {
    return this.#moduleTeams.get(type);
  }

  /** The module in whose saved line-up a hero stands. */
  checkHeroInTeam(uuid: string, type?: number): number | undefined {
    const known = this.#heroTeams.get(uuid);
    if (known) return known;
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
