import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { TribeBattleAchieveType } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TBBattleRecordVO, TBInfoVO } from '../../data/vo/contests.ts';
import type { tribeBattle } from '../../gen/messages.ts';
import type { Goal } from '../../ui/ranks/goals.ts';

/** The player's goods before and after a change. */
export interface GoodsChange {
  fGoods: number;
  cGoods: number;
}

type Rival = { guildId: number; tPlayerId: number } | { tPlayerId: number };

/** Guilds plunder each other's goods. */
export class TribeBattlePy extends BaseProxy {
  static readonly N = 'TribeBattlePy';
  readonly battleInfo = new TBInfoVO();
  /** On whom the player may take revenge. */
  battleRecords: readonly TBBattleRecordVO[] = [];

  constructor() {
    super(TribeBattlePy.N);
    const { GUILD_TRIBE_BATTLE: ALL, GUILD_TRIBE_BATTLE_CHALLENGE, GUILD_TRIBE_BATTLE_REWARD } = NT;
    const module = MODULE.TribeBattle;
    NoticeManager.setChildType(ALL, [GUILD_TRIBE_BATTLE_CHALLENGE, GUILD_TRIBE_BATTLE_REWARD]);
    NoticeManager.registerCB(
      GUILD_TRIBE_BATTLE_CHALLENGE,
      () => this.battleInfo.playerInfo.isInited && this.battleInfo.playerInfo.challengeTimes > 0,
      this,
      module,
    );
    NoticeManager.registerCB(
      GUILD_TRIBE_BATTLE_REWARD,
      () =>
        Object.values(TribeBattleAchieveType)
          .flatMap(type => this.achievements(type))
          .some(({ isReached, isTaken }) => isReached && !isTaken),
      this,
      module,
    );
  }

  get isOpen(): boolean {
    const { isOpen, allow } = Utils.UnlockMgr.getOpenInfo(MODULE.TribeBattle);
    return isOpen && allow;
  }

  /** True if there was an answer, as with all requests. */
  async GetTribeBattleInfo(): Promise<boolean> {
    const reply = await ask('tribeBattle', 'GetTribeBattleInfo');
    if (reply?.info) this.updateInfo(reply.info.playerEntityInfo, reply.info.guildEntityList);
    return Boolean(reply);
  }

  /** Asks for the members of a guild. */
  async GetTribeBattleDetailInfo(guildId: number): Promise<boolean> {
    const reply = await ask('tribeBattle', 'GetTribeBattleDetailInfo', { guildId });
    if (reply) this.updateInfo(undefined, reply.guildEntityInfo);
    return Boolean(reply);
  }

  async GetRevengeList(): Promise<boolean> {
    const reply = await ask('tribeBattle', 'GetRevengeList');
    if (!reply) return false;
    this.battleRecords = reply.battleRecords.map(record => new TBBattleRecordVO(record));
    notify(CN.TRIBE_BATTLE_REVENGE_UPDATED);
    return true;
  }

  /** Other guilds to plunder. */
  async RefreshGuildEntityList(): Promise<boolean> {
    const reply = await ask('tribeBattle', 'RefreshGuildEntityList');
    if (reply) this.updateInfo(reply.playerEntityInfo, reply.guildEntityList);
    return Boolean(reply);
  }

  async PurchaseChallengeTime(num: number): Promise<void> {
    const reply = await ask('tribeBattle', 'PurchaseChallengeTime', { num });
    if (reply) this.updateInfo(reply.playerEntityInfo);
  }

  async PurchaseRevengeTime(num: number): Promise<void> {
    const reply = await ask('tribeBattle', 'PurchaseRevengeTime', { num });
    if (reply) this.updateInfo(reply.playerEntityInfo);
  }

  /** Without a code: all that can be had. */
  async GetAchieveRewards(rewardsType: TribeBattleAchieveType, rewardsId = 0): Promise<void> {
    const body = { rewardsType, tar: Number(!rewardsId), rewardsId };
    const reply = await ask('tribeBattle', 'GetAchieveRewards', body);
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateInfo(reply.playerEntityInfo);
  }

  Challenge(guildId: number, tPlayerId: number, done: () => void): void {
    this.#fight('Challenge', { guildId, tPlayerId }, done);
  }

  Revenge(tPlayerId: number, done: () => void): void {
    this.#fight('Revenge', { tPlayerId }, done);
  }

  updateInfo(
    player?: tribeBattle.PlayerEntityInfo,
    guilds?: Parameters<TBInfoVO['updateGuildList']>[0],
  ): void {
    const { playerInfo } = this.battleInfo;
    const fGoods = playerInfo.goods;
    if (player) playerInfo.update(player);
    if (guilds) this.battleInfo.updateGuildList(guilds);
    notify(CN.TRIBE_BATTLE_INFO_UPDATED, {
      fGoods,
      cGoods: playerInfo.goods,
    } satisfies GoodsChange);
  }

  /** Seconds until the next challenge comes back; nothing while none does. */
  get untilNextChallenge(): number | undefined {
    const { lastChallengeRefreshDt } = this.battleInfo.playerInfo;
    if (!lastChallengeRefreshDt || !this.#cycle) return undefined;
    return lastChallengeRefreshDt + this.#cycle - serverTime();
  }

  /** Between two answers of the server the client counts by itself which challenges have come back. */
  regainChallenges(): void {
    const { playerInfo } = this.battleInfo;
    const since = serverTime() - playerInfo.lastChallengeRefreshDt;
    const regained = Math.max(1, Math.floor(since / this.#cycle));
    playerInfo.hasChallengedTime -= regained;
    playerInfo.lastChallengeRefreshDt += regained * this.#cycle;
  }

  /** The most goods that the player, or the guild, ever had are rewarded. */
  achievements(type: TribeBattleAchieveType): Goal[] {
    const { playerMaxGoods, guildMaxGoods, targeted } = this.battleInfo.playerInfo;
    const isOwn = type === TribeBattleAchieveType.SelfAchieve;
    const most = isOwn ? playerMaxGoods : guildMaxGoods;
    const taken = (isOwn ? targeted?.private : targeted?.guild) ?? [];
    return Object.values(Config.tribeBattleRewards())
      .filter(({ rewardsType }) => rewardsType === type)
      .map(({ code, goods, rewards }) => ({
        code,
        order: goods,
        desc: `${isOwn ? '个人' : '公会'}物资达到${goods}`,
        rewards,
        isReached: most >= goods,
        isTaken: taken.some(({ rewardId }) => rewardId === code),
      }));
  }

  get #cycle(): number {
    return Math.max(0, constant('TribeBattleChallengeTimeRefreshCycle') ?? 0);
  }

  #fight(pb2: 'Challenge' | 'Revenge', params: Rival, done: () => void): void {
    fight(EBattleType.EBattleTypeTribeBattle, 'tribeBattle', pb2, params, ({ cbRet }) => {
      if (cbRet) {
        const reply: Partial<tribeBattle.ChallengeR> = cbRet;
        this.updateInfo(reply.playerEntityInfo, reply.guildEntityInfo);
        // The contest may have ended meanwhile; then there is nothing to go back to.
        if (this.isOpen) done();
      }
    });
  }
}
