import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ArenaInfo } from '../../data/vo/contests.ts';
import type { arena } from '../../gen/messages.ts';
import { ArenaHigherRankPanel } from './ArenaHigherRankPanel.ts';

/** The ladder on which every player of the server has a place. */
export class ArenaPy extends BaseProxy {
  static readonly N = 'ArenaProxy';
  arenaInfo: ArenaInfo | undefined;
  /** Whom the server offers, the best place first. */
  opponents: readonly arena.ArenaPlayerInfo[] = [];
  /** Of a new best place, until the player has seen it. */
  highestRewardData: arena.ArenaRankRewardP | undefined;

  constructor() {
    super(ArenaPy.N);
    NoticeManager.setChildType(NT.ARENA, NT.ARENA_REWARD);
    NoticeManager.setChildType(NT.ARENA_REWARD, NT.ARENA_REWARD_LINQU);
    NoticeManager.registerCB(
      NT.ARENA_REWARD_LINQU,
      () => Object.values(Config.arena_hRankReward()).some(({ rank }) => this.canClaim(rank)),
      this,
      MODULE.Arena,
    );
  }

  async GetArenaInfo(): Promise<void> {
    const reply = await ask('arena', 'GetArenaInfo');
    if (reply?.arenaInfo) this.updateArenaInfo(reply.arenaInfo);
  }

  async ChangeOpponent(): Promise<void> {
    const reply = await ask('arena', 'ChangeOpponent');
    if (reply) this.updateOpponentInfo(reply.opponents);
  }

  async BuyChallengeCount(num: number): Promise<void> {
    const reply = await ask('arena', 'BuyChallengeCount', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    this.updateChallengeInfo(reply.challengeInfo);
  }

  /** Without a rank: all that can be had. */
  async ReceiveHRankReward(rank = 0): Promise<void> {
    const reply = await ask('arena', 'ReceiveHRankReward', { rank });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    if (reply.arenaInfo) this.updateArenaInfo(reply.arenaInfo);
  }

  /** The new places come by themselves. */
  Challenge(rank: number): void {
    fight(EBattleType.EBattleTypeArena, 'arena', 'Challenge', { rank }, () => {
      void this.ChangeOpponent();
      this.#showBestRank();
    });
  }

  updateArenaInfo(info: arena.ArenaInfo): void {
    (this.arenaInfo ??= new ArenaInfo()).update(info);
    notify(CN.ARENA_UPDATE_INFO);
  }

  updateChallengeInfo(info: arena.ArenaInfo['challengeInfo']): void {
    if (this.arenaInfo && info) this.arenaInfo.challengeInfo = info;
    notify(CN.ARENA_UPDATE_OPPONENT);
  }

  updateOpponentInfo(opponents: readonly arena.ArenaPlayerInfo[] = []): void {
    this.opponents = [...opponents].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0));
    notify(CN.ARENA_UPDATE_OPPONENT);
  }

  /** Having once been this good is rewarded once. */
  canClaim(rank: number): boolean {
    const { hRank = 0, hRankTargeted = [] } = this.arenaInfo ?? {};
    return rank > 0 && hRank > 0 && rank >= hRank && !hRankTargeted.includes(rank);
  }

  #showBestRank(): void {
    if (!this.highestRewardData) return;
    PopUpManager.addPopUp({ obj: new ArenaHigherRankPanel(this.highestRewardData) });
    notify(CN.QQZONE_PUSH_MESSAGE, { type: 'areanChallenge' });
  }
}
