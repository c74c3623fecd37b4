import { CN } from '../../app/CN.ts';
import { afterFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { notify } from '../../app/AppFacade.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { readRecord } from '../../engine/json.ts';
import type { gameDef, playerInfo } from '../../gen/messages.ts';
import { UnlockType } from '../enums/unlock.ts';

type Profile = playerInfo.GetPlayerInfoR | playerInfo.PlayerInfoP;

const common = [
  'playerId',
  'name',
  'level',
  'fightCap',
  'createDt',
  'exp',
  'titleCode',
  'fashionCode',
  'horseCode',
  'magicalCode',
] as const satisfies (keyof Profile)[];

/** Runs when the battle screen has closed, or at once outside of battles. */
const afterBattle = (run: () => void): void => {
  const { fightPy } = GameMVC;
  if (!fightPy) return run();
  const first = 5;
  afterFight('levelUp', run, first);
};

export class PlayerVipVO {
  vipLevel = 0;
  exp = 0;
  /** Levels whose gift has been bought. */
  vipGiftGot: Record<number, number> = {};
  rechargeInfo: {
    count: number;
    record: Record<string, number>;
    totalMoney: number;
    trueRechargeTimes: number;
  } = {
    count: 0,
    record: {},
    totalMoney: 0,
    trueRechargeTimes: 0,
  };
  #known = false;

  constructor(private readonly isOwn = false) {}

  update(vip: playerInfo.PlayerVip | undefined): void {
    if (!vip) return;
    const before = this.vipLevel;
    this.vipLevel = vip.vipLevel ?? 0;
    this.exp = vip.exp ?? 0;
    this.vipGiftGot = readRecord(vip.vipGiftGot);
    const recharged = vip.rechargeInfo ?? this.rechargeInfo;
    const { count = 0, record, totalMoney = 0, trueRechargeTimes = 0 } = recharged;
    this.rechargeInfo = { count, record: readRecord(record), totalMoney, trueRechargeTimes };
    if (!this.isOwn) return;
    NoticeManager.updateNotice(NT.VIP_GIFT);
    if (this.#known && before !== this.vipLevel) {
      const { VipLevel, LevelOrVipLevel, LevelAndVipLevel, VipLevelTask } = UnlockType;
      Utils.UnlockMgr.clearCacheByType([VipLevel, LevelOrVipLevel, LevelAndVipLevel, VipLevelTask]);
      notify(CN.PLAYER_VIP_LEVEL_UP);
    }
    this.#known = true;
  }
}

/** A player. Only the own one announces level-ups and opens modules; others are shown in lists and cards. */
export class PlayerInfoVO {
  /** Unknown until the game server has told it. */
  playerId: number | undefined;
  name = '';
  level = 0;
  exp = 0;
  fightCap = 0;
  createDt = 0;
  /** A resource name or a web address. */
  avatar = '';
  /** Empty: the default frame. */
  frame = '';
  camp: number | undefined;
  serverName: string | undefined;
  serverId: number | undefined;
  titleCode = 0;
  fashionCode = 0;
  horseCode = 0;
  magicalCode = 0;
  /** Amounts by money kind. */
  readonly playerMoney: number[] = [];
  readonly playerVip: PlayerVipVO;

  constructor(private readonly isOwn = false) {
    this.playerVip = new PlayerVipVO(isOwn);
  }

  /** The whole profile. */
  update(profile: playerInfo.GetPlayerInfoR): void {
    this.#updateCommon({ exp: 0, titleCode: 0, fashionCode: 0, horseCode: 0, magicalCode: 0, ...profile });
    this.avatar = profile.avatar || this.avatar;
    this.frame = profile.frame ?? '';
    this.updateMoney(profile.playerMoney);
    this.playerVip.update(profile.playerVip);
  }

  updateMoney(all: gameDef.PlayerMoney | undefined): void {
    all?.money.forEach((amount, index) => (this.playerMoney[index + 1] = amount));
  }

  /** What changed while playing; frame, avatar and money stay as they are. */
  updateFromPush(push: playerInfo.PlayerInfoP): void {
    this.#updateCommon(push);
  }

  #updateCommon(profile: Profile): void {
    const oldLevel = this.level;
    for (const key of common) if (profile[key] !== undefined) (this as any)[key] = profile[key];
    if (!this.isOwn || this.level === oldLevel) return;
    const { Level, VipLevel, LevelAndVipLevel, LevelOrVipLevel, LevelAndServerOpenDay } = UnlockType;
    Utils.UnlockMgr.clearCacheByType([
      Level,
      VipLevel,
      LevelAndVipLevel,
      LevelOrVipLevel,
      LevelAndServerOpenDay,
    ]);
    // Levels that are won until the battle has closed are announced together.
    if (oldLevel) afterBattle(() => notify(CN.PLAYER_LEVEL_UP, { oldLevel, newLevel: this.level }));
  }
}
