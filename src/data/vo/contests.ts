import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import type {
  arena,
  champion,
  gameDef,
  peakWar,
  stormWar,
  teamArena,
  teamExpedition,
  tribeBattle,
} from '../../gen/messages.ts';
import { Config, constant } from '../Config.ts';
import { UnlockType } from '../enums/unlock.ts';
import { Utils } from '../../app/Utils.ts';
import { BaseVO } from './BaseVO.ts';
import { mirror } from './mirror.ts';
import { TeamVO } from './teams.ts';

// Where players compete. Opponents and lists that only repeat their messages are the messages themselves.

/** The player's place in the arena. Messages after a fight tell only what has changed. */
export class ArenaInfo extends BaseVO<arena.ArenaInfo> {
  rank = 0;
  /** The best place so far. */
  hRank = 0;
  hRankTargeted: number[] = [];
  challengeInfo: gameDef.ChallengeInfo = {};

  override update({ rank, hRank, hRankTargeted, challengeInfo }: arena.ArenaInfo): void {
    this.rank = rank || this.rank;
    this.hRank = hRank || this.hRank;
    this.hRankTargeted = hRankTargeted ?? this.hRankTargeted;
    this.challengeInfo = challengeInfo ?? this.challengeInfo;
    NoticeManager.updateNotice(NT.ARENA_REWARD_LINQU);
  }
}

/** A team of the team arena. */
export class TATeamInfoVO extends mirror({
  rank: 0,
  score: 0,
  enrolled: false,
  ballot: 0,
  winNum: 0,
  loseNum: 0,
}) {
  readonly #team = new TeamVO();

  /** Without a message there is no team. */
  override update(message: Partial<teamArena.TeamInfo> = {}): void {
    const { team, ...plain } = message;
    super.update(plain);
    this.#team.update(team);
  }

  get team(): TeamVO {
    return this.#team;
  }
}

export class TeamArenaInfoVO {
  readonly teamInfo = new TATeamInfoVO();
  voteTeamId: number | undefined;

  update({ teamInfo, voteTeamId }: teamArena.TeamArenaInfo): void {
    this.teamInfo.update(teamInfo);
    this.voteTeamId = voteTeamId;
  }
}

/** A team of the team expedition, and the section that it is formed for. */
export class TETeamInfoVO extends mirror({ sectionId: 0 }) {
  readonly #team = new TeamVO();

  /** Without a message there is no team. */
  override update({ team, ...plain }: teamExpedition.TeamInfo = {}): void {
    super.update(plain);
    this.#team.update(team);
    // Only its leader is told of applications.
    NoticeManager.updateNotice(NT.TEAM_EXPE_APPLY_BTN);
  }

  get team(): TeamVO {
    return this.#team;
  }
}

/** `sectionId`: the last one that the player has cleared. */
export class TeamExpeInfoVO extends mirror({ sectionId: 0, helpTime: 0, targeted: [] as number[] }) {
  readonly teamInfo = new TETeamInfoVO();

  override update({ teamInfo, challengeList: _, ...plain }: teamExpedition.TeamExpeditionInfo): void {
    super.update(plain);
    this.teamInfo.update(teamInfo);
    NoticeManager.updateNotice(NT.TEAM_EXPE_REWARD);
  }
}

/** The tower. */
export class ChampionInfoVO extends mirror({
  mopUpNum: 0,
  lastMopUpDt: 0,
  num: 0,
  canMopUp: false,
  curNum: 0,
}) {
  /** The next floor, or the last one when all are passed; 0: not known, or closed to the player. */
  id = 0;
  allPassed = false;
  targeted: readonly champion.ChampionAchievementInfo[] = [];
  challengeInfo: champion.ChallengeInfo = {};

  /** Floors behind the player. */
  get passed(): number {
    return this.allPassed ? this.id : Math.max(0, this.id - 1);
  }

  /** Nobody waits above: there is no floor more, or it is not open yet. */
  get isAtTop(): boolean {
    return this.allPassed || Boolean(Config.champion()[this.id]?.forceLock);
  }

  override update({ id, targeted, challengeInfo, ...plain }: champion.ChampionInfo): void {
    super.update(plain);
    const { passed: before, id: known } = this;
    if (id) {
      this.allPassed = !Config.champion()[id];
      this.id = this.allPassed ? id - 1 : id;
    }
    // Not every message repeats what has been claimed.
    this.targeted = [...targeted, ...this.targeted.slice(targeted.length)];
    this.challengeInfo = challengeInfo ?? this.challengeInfo;
    if (this.passed !== before || this.id !== known)
      Utils.UnlockMgr.clearCacheByType([UnlockType.ChampionNum]);
    NoticeManager.updateNotice(NT.CHAMPION);
  }
}

/** The free matches of the peak war. */
export class PWFreeMatchInfoVO extends mirror({
  grade: 0,
  rank: 0,
  chalList: [] as peakWar.SChalInfo[],
  chalCount: 0,
  buyChalCount: 0,
  freCount: 0,
  buyFreCount: 0,
  winCount: 0,
  dailyTargeted: [] as number[],
}) {}

/** The ladder of the peak war; its opponents come with every refresh. */
export class PWHighMatchInfoVO extends mirror({
  rank: 0,
  chalCount: 0,
  buyChalCount: 0,
  hRank: 0,
  targeted: [] as number[],
  inMatch: false,
}) {
  chalList: peakWar.SChalInfo[] = [];

  updateChallengeList(list: readonly peakWar.SChalInfo[]): void {
    this.chalList = [...list].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0));
  }
}

/** The player in the storm war. */
export class StormPlayerVO extends mirror({
  playerId: 0,
  pos: { x: 0, y: 0 } as stormWar.SPos,
  status: 0,
  layerCode: 0,
  hangUpIncome: [] as gameDef.SReward[],
  /** Seconds. */
  hangUpIncomeDuration: 0,
  /** Wins in a row. */
  doubleHit: 0,
  targeted: [] as stormWar.Targeted[],
  score: 0,
  lBattleDt: 0,
}) {}

// ---- Tribe battle

/** What a win takes away: the more often somebody was beaten, the less. */
function loot(goods: number, beaten: number): number {
  const ratio = Math.max(
    (constant('TribeBattleChallengeGoodsReduceRatio') ?? 0) - beaten,
    constant('TribeBattleMaxRatioReduceTime') ?? 0,
  );
  return Math.floor((goods * ratio) / 100) + (constant('TribeBattleChallengeFixedGoods') ?? 0);
}

export class TBPlayerEntityVO extends mirror({
  baseInfo: {} as gameDef.BaseInfo,
  fixedGoods: 0,
  holdGoods: 0,
  hasChallengedTime: 0,
  hasPurchasedTime: 0,
  lastChallengeRefreshDt: 0,
  hasRevengedTime: 0,
  hasPurchasedRevengeTime: 0,
  targeted: undefined as tribeBattle.Targeted | undefined,
  guildGoods: 0,
  refreshTime: 0,
  playerMaxGoods: 0,
  guildMaxGoods: 0,
  beChallengedTime: 0,
  lastBeLootedDt: 0,
}) {
  get challengeTimes(): number {
    const start = constant('TribeBattleInitChallengeTime') ?? 0;
    return start + this.hasPurchasedTime - this.hasChallengedTime + this.refreshTime;
  }

  get revengeTimes(): number {
    const start = constant('TribeBattleInitRevengeTime') ?? 0;
    return start + this.hasPurchasedRevengeTime - this.hasRevengedTime;
  }

  get goods(): number {
    return this.holdGoods + this.fixedGoods;
  }

  get lootGoods(): number {
    return loot(this.goods, this.beChallengedTime);
  }
}

const playerOf = (message: tribeBattle.PlayerEntityInfo = {}): TBPlayerEntityVO => {
  const player = new TBPlayerEntityVO();
  player.update(message);
  return player;
};

export class TBGuildEntityVO extends mirror({
  baseInfo: {} as gameDef.GuildBaseInfo,
  totalGoods: 0,
  maxPlayerGoods: 0,
  maxGoodsPlayerBeChallengedTime: 0,
}) {
  /** Those of the last message that named them: lists of guilds leave them out. */
  players: readonly TBPlayerEntityVO[] = [];

  override update({ playerEntityList, ...plain }: tribeBattle.GuildEntityInfo): void {
    super.update(plain);
    if (playerEntityList.length) this.players = playerEntityList.map(playerOf);
  }

  get maxPlayerlootGoods(): number {
    return loot(this.maxPlayerGoods, this.maxGoodsPlayerBeChallengedTime);
  }
}

/** Somebody who took goods from the player. */
export class TBBattleRecordVO {
  readonly playerInfo: TBPlayerEntityVO;
  readonly beLootedGoods: number;

  constructor({ playerEntityInfo, beLootedGoods = 0 }: tribeBattle.BattleRecordEntityInfo) {
    this.playerInfo = playerOf(playerEntityInfo);
    this.beLootedGoods = beLootedGoods;
  }
}

export class TBInfoVO {
  readonly playerInfo = new TBPlayerEntityVO();
  readonly guildInfo = new TBGuildEntityVO();
  guildList: TBGuildEntityVO[] = [];

  update({ playerEntityInfo, guildEntityList }: tribeBattle.TribeBattleInfo): void {
    if (playerEntityInfo) this.playerInfo.update(playerEntityInfo);
    this.updateGuildList(guildEntityList);
  }

  /** All guilds, or one of the others. */
  updateGuildList(guilds: readonly tribeBattle.GuildEntityInfo[] | tribeBattle.GuildEntityInfo): void {
    if (!Array.isArray(guilds)) {
      const one = guilds as tribeBattle.GuildEntityInfo;
      return this.guildList.find(({ baseInfo }) => baseInfo.id === one.baseInfo?.id)?.update(one);
    }
    const own = GameMVC.playerPy.playerGuildVO.guildId;
    const before = this.guildList;
    this.guildList = [];
    for (const message of guilds as readonly tribeBattle.GuildEntityInfo[]) {
      const id = message.baseInfo?.id;
      const guild =
        id === own
          ? this.guildInfo
          : (before.find(({ baseInfo }) => baseInfo.id === id) ?? new TBGuildEntityVO());
      guild.update(message);
      if (guild !== this.guildInfo) this.guildList.push(guild);
    }
  }
}
