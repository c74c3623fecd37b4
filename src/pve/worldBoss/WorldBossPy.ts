import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { afterFight, fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { mirror } from '../../data/vo/mirror.ts';
import { clock } from '../../engine/clock.ts';
import { readList } from '../../engine/json.ts';
import type { serverBoss } from '../../gen/messages.ts';

/** The boss of all players; without a row there is none now. */
class BossInfoVO extends mirror({ configId: 0, bossId: 0, lives: 0 }) {
  /** Another one has taken its place; the screen shows it fall first. */
  isDeadAndReBoth = false;

  override update(message: serverBoss.BossInfo): void {
    const before = this.isInited ? this.lives : Infinity;
    super.update(message);
    this.isDeadAndReBoth = this.lives > before;
  }
}

class PlayerBossInfoVO extends mirror({
  hasBuyTimes: 0,
  /** Challenges left. */
  cTimes: 0,
  /** JSON text of the ids of taken rewards. */
  timesReward: '',
  /** Challenges made. */
  challengeTimes: 0,
  /** When the next challenge comes back, in server seconds. */
  reTimesDt: 0,
}) {
  override update(message: serverBoss.PlayerBossInfo): void {
    super.update(message);
    NoticeManager.updateNotice([NT.WORLD_BOSS_REWARD, NT.WORLD_BOSS_NUM]);
  }

  hasGot(id: number): boolean {
    return readList<number>(this.timesReward).includes(id);
  }
}

const { WORLD_BOSS, WORLD_BOSS_REWARD, WORLD_BOSS_NUM } = NT;
const CHALLENGE_TIMES = 2;
/** The last battles end a little after the window. */
const CLOSING = 5000;

/** What so many challenges bring. */
export const timesRewards = () => Config.serverBossReward(CHALLENGE_TIMES);

/** Once a day all players fight one boss. */
export class WorldBossPy extends BaseProxy {
  static readonly N = 'WorldBossPy';
  bossInfo: BossInfoVO | undefined;
  playerInfo: PlayerBossInfoVO | undefined;
  /** The battle that closed the screen is to be followed by the next one. */
  fightsOn = false;
  /** When the challenge came back that was asked for last. */
  #recovered = 0;

  constructor() {
    super(WorldBossPy.N);
    NoticeManager.setChildType(WORLD_BOSS, [WORLD_BOSS_REWARD, WORLD_BOSS_NUM]);
    NoticeManager.registerCB(WORLD_BOSS_REWARD, () => this.checkNotice());
    NoticeManager.registerCB(
      WORLD_BOSS_NUM,
      () => this.getOpenInfo().isOpen && (this.playerInfo?.cTimes ?? 0) > 0,
    );
  }

  getOpenInfo() {
    return Utils.UnlockMgr.getOpenInfo(MODULE.ServerBoss);
  }

  checkNotice(): boolean {
    const info = this.playerInfo;
    if (!info || !this.getOpenInfo().isOpen) return false;
    return timesRewards().some(({ id, rankUpper }) => info.challengeTimes >= rankUpper && !info.hasGot(id));
  }

  async GetServerBossInfo(): Promise<void> {
    const reply = await ask('serverBoss', 'GetServerBossInfo');
    if (!reply) return;
    if (reply.bossInfo) (this.bossInfo ??= new BossInfoVO()).update(reply.bossInfo);
    this.updatePlayerInfo(reply.playerBossInfo);
  }

  updatePlayerInfo(info: serverBoss.PlayerBossInfo | undefined): void {
    if (info) (this.playerInfo ??= new PlayerBossInfoVO()).update(info);
    notify(CN.WORLD_BOSS_UPDATE);
  }

  /** Nobody tells when a challenge has come back. */
  followRecovery(): void {
    const { reTimesDt = 0 } = this.playerInfo ?? {};
    if (reTimesDt <= this.#recovered || reTimesDt >= serverTime() || !this.getOpenInfo().isOpen) return;
    this.#recovered = reTimesDt;
    void this.GetServerBossInfo();
  }

  async BuyChanllengeTimes(times: number): Promise<void> {
    const reply = await ask('serverBoss', 'BuyChanllengeTimes', { times });
    if (!reply) return;
    tell(`成功购买${times}次`);
    this.updatePlayerInfo(reply.playerBossInfo);
  }

  /** 0 takes all that wait. */
  async GetPlayerTimesReward(id: number): Promise<void> {
    const reply = await ask('serverBoss', 'PlayerTimesReward', { id });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    if (reply.bossInfo) this.bossInfo?.update(reply.bossInfo);
    this.updatePlayerInfo(reply.playerBossInfo);
  }

  Challenge(refused: () => void): void {
    fight(
      EBattleType.EBattleTypeServerBoss,
      'serverBoss',
      'Challenge',
      {},
      ({ cbRet }) => cbRet ?? refused(),
    );
  }
}

export const WorldBossProcessor = pushGroup({
  'serverBoss.PushBossInfoP': ({ bossInfo }) => {
    const { worldBossPy } = GameMVC;
    if (bossInfo) worldBossPy.bossInfo?.update(bossInfo);
    notify(CN.WORLD_BOSS_UPDATE);
  },
  // Whoever fights the boss just now sees its state afterwards.
  'serverBoss.PushFinishBattleInfoP': ({ bossInfo, playerBossInfo }) => {
    const { worldBossPy } = GameMVC;
    if (bossInfo) worldBossPy.bossInfo?.update(bossInfo);
    if (playerBossInfo) worldBossPy.playerInfo?.update(playerBossInfo);
    afterFight('WORLD_BOSS', () => notify(CN.WORLD_BOSS_UPDATE));
  },
  'serverBoss.PushPlayerBossInfoP': ({ info }) => GameMVC.worldBossPy.updatePlayerInfo(info),
  'serverBoss.OnCloseP': () =>
    void clock.setTimeout(() => NoticeManager.updateNotice([WORLD_BOSS_REWARD, WORLD_BOSS_NUM]), CLOSING),
});
