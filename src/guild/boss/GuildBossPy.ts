import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime, type ClockTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { mirror } from '../../data/vo/mirror.ts';
import type { guildBoss } from '../../gen/messages.ts';

/** The boss of the day. */
class BossInfoVO extends mirror({ day: 0, lives: 0, count: 0, bossId: 0, totalLife: 0 }) {
  /** Another one has taken its place; the screen shows it fall first. */
  isDeadAndReBoth = false;

  override update(message: guildBoss.BossInfo): void {
    const before = this.isInited ? this.lives : Infinity;
    super.update(message);
    this.isDeadAndReBoth = this.lives > before;
  }
}

/** The player's challenges. */
class PlayerBossInfoVO extends mirror({ hurt: 0, hasBuyTimes: 0, challengeTimes: 0 }) {}

/** Once a day a guild has a boss to fight together. */
export class GuildBossPy extends BaseProxy {
  static readonly N = 'GuildBossPy';

  /** Nothing before the server has told them. */
  bossInfo: BossInfoVO | undefined;
  playerInfo: PlayerBossInfoVO | undefined;

  constructor() {
    super(GuildBossPy.N);
    NoticeManager.registerCB(NT.GUILD_BOSS_NUM, () => (this.playerInfo?.challengeTimes ?? 0) > 0);
    NoticeManager.setChildType(NT.GUILD_BOSS, NT.GUILD_BOSS_NUM);
  }

  async GetBossInfo(): Promise<void> {
    if (!Utils.UnlockMgr.isUnlocked(MODULE.GuildBoss)) return;
    const reply = await ask('guildBoss', 'GetBossInfo');
    if (!reply) return;
    this.playerInfo ??= new PlayerBossInfoVO();
    this.bossInfo ??= new BossInfoVO();
    this.updatePlayer(reply.playerBossInfo);
    this.updateBoss(reply.bossInfo);
    this.refresh();
  }

  async BuyChallengeTimes(num: number): Promise<void> {
    const reply = await ask('guildBoss', 'BuyChallengeTimes', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    // It does not repeat the damage.
    this.updatePlayer({ hurt: this.playerInfo?.hurt ?? 0, ...reply.playerBossInfo });
    this.refresh();
  }

  Challenge(): void {
    fight(EBattleType.EBattleTypeServerBoss, 'guildBoss', 'Challenge', {});
  }

  /** What is told before the first answer is part of it. */
  updateBoss(info: guildBoss.BossInfo | undefined): void {
    if (info) this.bossInfo?.update(info);
  }

  updatePlayer(info: guildBoss.PlayerBossInfo | undefined): void {
    if (info) this.playerInfo?.update(info);
    NoticeManager.updateNotice(NT.GUILD_BOSS_NUM);
  }

  refresh(): void {
    notify(CN.GUILD_BOSS_UPDATE_MAP);
  }

  /** Every day between two times, for guilds and servers that are old enough. */
  getOpenInfo(): { isOpen: boolean; openTime: ClockTime; endTime: ClockTime } {
    const { TimerManager } = Utils;
    const openTime = constant('GuildBossStartDt') ?? [0, 0];
    const endTime = constant('GuildBossEndDt') ?? [0, 0];
    const firstDay = TimerManager.getTimeInDaysAfterServerOpen(constant('GuildBossUnlockServerOpenDt') ?? 0);
    const { guildDetail } = GameMVC.guildPy;
    const isOldEnough =
      (guildDetail?.level ?? -1) >= (constant('GuildBossUnlockLevel') ?? 0) && serverTime() >= firstDay;
    const { isOpen } = TimerManager.checkIsOpen_FormatA([openTime, endTime]);
    return { isOpen: isOldEnough && isOpen, openTime, endTime };
  }
}
