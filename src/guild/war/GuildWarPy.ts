import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { DAY, wallClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import type { Constants } from '../../data/constants.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { GuildWarStatus } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { GuildWarGuildEntityVO } from '../../data/vo/guilds.ts';
import type { gameDef, guildWar } from '../../gen/messages.ts';
import { BattleRecordController } from './BattleRecordController.ts';
import type { Route } from './routes.ts';
import { fillSchedule } from './timetable.ts';

const S = GuildWarStatus;

/** What has already been shown on this day. */
const notShown = () => ({
  battleStart: false,
  battleResult: false,
  matchSuccess: false,
});

/** Guilds that have not enrolled come without their card, or with an empty one. */
function ownGuild(): gameDef.GuildBaseInfo {
  const { guildId: id = 0, name = '', avatar = '', level = 0 } = GameMVC.guildPy.guildDetail ?? {};
  return { id, name, avatar, level };
}

/** What the main screen hears when a battle is over. */
export interface NewBattle {
  route: Route;
  record: guildWar.BattleRecord;
}

interface Sides {
  self: number;
  opp: number;
}

interface Duel {
  self: guildWar.WarPlayerEntity | undefined;
  opp: guildWar.WarPlayerEntity | undefined;
  result: boolean;
}

/** Every second week the guilds fight each other, on three routes. */
export class GuildWarPy extends BaseProxy {
  static readonly N = 'GuildWarPy';

  readonly schedule = Utils.TimerManager.createWeeklySchedule<GuildWarStatus>();
  /** Empty until the schedule has been made. */
  constValue: Partial<
    Pick<Constants, 'GuildWarDt' | 'GuildWarEnrollLimit' | 'GuildWarRouteLimit' | 'GuildWarDailyRewards'>
  > = {};
  readonly selfInfo = new GuildWarGuildEntityVO();
  /** Nothing while the guild has no opponent. */
  opponentInfo: GuildWarGuildEntityVO | undefined;
  /** Everybody who has been on a route, also before a change of the line-up. */
  readonly memberMap = {
    self: new Map<number, guildWar.WarPlayerEntity>(),
    opponent: new Map<number, guildWar.WarPlayerEntity>(),
  };
  firstRecord = notShown();
  /** Day on which the player was reminded to enrol. */
  remindedDay = 0;
  curStatus: GuildWarStatus = S.Close;
  recordController: BattleRecordController | undefined;

  constructor() {
    super(GuildWarPy.N);
    NoticeManager.registerCB(NT.GUILD_WAR, () => this.#shouldEnroll(), this, MODULE.GuildWar);
  }

  // ---- The calendar

  initSchedule(): void {
    this.schedule.resetSchedule();
    const isSingle = GameMVC.loginPy.loginGameVO.singleSign;
    this.constValue = {
      // Such a server has no others to fight against.
      GuildWarDt: isSingle ? undefined : constant('GuildWarDt'),
      GuildWarEnrollLimit: constant('GuildWarEnrollLimit'),
      GuildWarRouteLimit: constant('GuildWarRouteLimit'),
      GuildWarDailyRewards: constant('GuildWarDailyRewards'),
    };
    if (this.constValue.GuildWarDt) fillSchedule(this.schedule, this.constValue.GuildWarDt);
  }

  getGuildWarStatus(): GuildWarStatus {
    if (!Utils.UnlockMgr.isUnlocked(MODULE.GuildWar)) return S.Close;
    const status = this.schedule.checkCurrentStatus()[0] ?? S.Close;
    if (status === S.Close || status === S.Enroll || this.selfInfo.enrolled) return status;
    return this.nowEnrollable() ? S.Enroll : S.UnEnroll;
  }

  /** Not only on the enrolment day: until the last day of battle, everybody can still join for the next one. */
  nowEnrollable(): boolean {
    const [enrolment] = this.constValue.GuildWarDt ?? [];
    if (!enrolment || Utils.TimerManager.getLeftTime(enrolment[2]) <= 0) return false;
    const now = wallClock();
    const noonOfTomorrow = now - (now % DAY) + 1.5 * DAY;
    return [now, noonOfTomorrow].every(time => this.schedule.checkCurrentStatus(time)[0] !== S.Close);
  }

  getOpenInfo(): { isOpen: boolean; status: GuildWarStatus; remainingTime: number } {
    const status = this.getGuildWarStatus();
    const { endDt } = this.schedule.getCurrentTimeInterval();
    return { isOpen: status !== S.Close, status, remainingTime: Math.max(0, endDt - wallClock()) };
  }

  // ---- The guilds

  /** 0: the player is on none. */
  getMyRoute(): number {
    return this.#routeOf(GameMVC.playerPy.playerInfoVO.playerId);
  }

  /** How many of both guilds stood on a route before the battles. */
  membersOn(route: Route): Sides {
    const countOf = (guild?: GuildWarGuildEntityVO) => guild?.routes[route - 1]?.entities.length ?? 0;
    return { self: countOf(this.selfInfo), opp: countOf(this.opponentInfo) };
  }

  /** How many of them are left. */
  frontOf(route: Route): Sides {
    const { self, opp } = this.membersOn(route);
    const [won, lost] = this.recordController?.curBattleRecords[route].slay ?? [0, 0];
    return { self: Math.max(0, self - lost), opp: Math.max(0, opp - won) };
  }

  /** Nobody as long as both sides, or neither, have somebody left. Without an opponent all is the own guild's. */
  takerOf(route: Route): keyof Sides | undefined {
    const { self, opp } = this.frontOf(route);
    if (!this.opponentInfo || (self && !opp)) return 'self';
    return opp && !self ? 'opp' : undefined;
  }

  async GetGuildWarInfo(): Promise<void> {
    const reply = await ask('guildWar', 'GetGuildWarInfo');
    if (!reply) return;
    this.updateInfo(reply);
    notify(CN.GUILD_WAR_UPDATE);
    const { curStatus, opponentInfo, recordController } = this;
    const hasBattles = curStatus === S.BattleEnd || (curStatus === S.Battle && opponentInfo);
    if (hasBattles && !recordController) await this.GetBattleRecord();
  }

  async Enroll(): Promise<void> {
    const reply = await ask('guildWar', 'Enroll');
    if (!reply) return;
    this.#updateSelf(reply.self);
    notify(CN.GUILD_WAR_UPDATE);
  }

  async ChangeRoute({ playerId, index }: { playerId: number; index: number }): Promise<void> {
    const members = this.selfInfo.routes[index - 1]?.entities.length ?? 0;
    if (members >= (this.constValue.GuildWarRouteLimit ?? Infinity)) return tell('该线路人数已达上限');
    const reply = await ask('guildWar', 'ChangeRoute', { playerId, index });
    if (!reply) return;
    this.#updateSelf(reply.self);
    notify(CN.GUILD_WAR_UPDATE);
  }

  async ChangePosition({ playerId, position }: { playerId: number; position: number }): Promise<void> {
    const reply = await ask('guildWar', 'ChangePosition', { playerId, position });
    if (!reply) return;
    this.#updateSelf(reply.self);
    notify(CN.GUILD_WAR_UPDATE);
  }

  /** The whole state, of both guilds. */
  updateInfo({ self, opponent }: Pick<guildWar.WarGuildInfoP, 'self' | 'opponent'>): void {
    // Who fell yesterday stands again.
    if (this.recordController?.openDt !== this.#openDt) this.#play(undefined);
    if (opponent?.guild) {
      this.opponentInfo ??= new GuildWarGuildEntityVO();
      this.#take(this.opponentInfo, opponent, this.memberMap.opponent);
    } else this.opponentInfo = undefined;
    this.#updateSelf(self);
  }

  onWarGuildInfo(message: guildWar.WarGuildInfoP): void {
    this.updateInfo(message);
    notify(CN.GUILD_WAR_UPDATE);
    // Whoever enrols in the evening does so for the next day: the result of this one stands.
    const keepsBattles: readonly GuildWarStatus[] = [S.Battle, S.BattleEnd, S.Close];
    if (!keepsBattles.includes(this.curStatus)) this.#play(undefined);
  }

  /** The player has left the guild: the next one has fought other battles, with other people. */
  forget(): void {
    this.#play(undefined);
    for (const members of Object.values(this.memberMap)) members.clear();
    this.firstRecord = notShown();
  }

  /** The next phase begins without a message, and may bring an opponent, or battles. */
  followClock(): void {
    NoticeManager.updateNotice(NT.GUILD_WAR);
    const status = this.getGuildWarStatus();
    if (status === this.curStatus) return;
    this.curStatus = status;
    notify(CN.GUILD_WAR_UPDATE);
    if (status !== S.Close) void this.GetGuildWarInfo();
  }

  /** Whoever can enrol and hasn't is reminded of it once a day. */
  checkEnroll(): void {
    NoticeManager.updateNotice(NT.GUILD_WAR);
    // Before the map is there, the player is still on the way into the game.
    const isBusy = !GameMVC.guajiMed.guajiUI || GameMVC.fightPy.isInFight;
    const today = Math.floor(wallClock() / DAY);
    if (this.remindedDay === today || isBusy || !this.#shouldEnroll()) return;
    this.remindedDay = today;
    GameMVC.guildWarMed.remindToEnroll();
  }

  // ---- The battles

  async GetBattleRecord(): Promise<void> {
    const reply = await ask('guildWar', 'GetBattleRecord');
    if (reply) this.updateBattleRecord(reply.records);
  }

  updateBattleRecord(records: readonly guildWar.RouteBattleRecord[]): void {
    if (!records.length) return;
    this.#play(
      new BattleRecordController(records, this.#openDt, this.#hasChallenged(records), (route, record) =>
        notify(CN.GUILD_WAR_UPDATE, { route, record }),
      ),
    );
    notify(CN.GUILD_WAR_UPDATE);
  }

  /** Both fighters of a battle, and whether the own one has won. */
  duelOf(record: guildWar.BattleRecord): Duel {
    const { active = false } = this.recordController ?? {};
    const [own, other] = active
      ? [record.challenger, record.beChallenger]
      : [record.beChallenger, record.challenger];
    const { EBattleResultWin, EBattleResultLose } = EBattleResult;
    return {
      self: this.memberMap.self.get(own ?? 0),
      opp: this.memberMap.opponent.get(other ?? 0),
      // A draw is nobody's victory.
      result: record.result === (active ? EBattleResultWin : EBattleResultLose),
    };
  }

  /** Of each guild some may have left since, or even gone over to the other: most of them tell which one it was. */
  #hasChallenged(records: readonly guildWar.RouteBattleRecord[]): boolean {
    const { self, opponent } = this.memberMap;
    const sideOf = (id = 0) => Number(self.has(id)) - Number(opponent.has(id));
    const fought = records.flatMap(route => route.records);
    return fought.reduce((sum, duel) => sum + sideOf(duel.challenger) - sideOf(duel.beChallenger), 0) > 0;
  }

  /** Wall-clock second at which the battles of today begin. */
  get #openDt(): number {
    const now = wallClock();
    const [hour, minute] = this.constValue.GuildWarDt?.[1][3] ?? [0, 0];
    return now - (now % DAY) + hour * 3600 + minute * 60;
  }

  #routeOf(playerId: number | undefined): number {
    const isOn = ({ entities }: guildWar.RouteInfo) =>
      entities.some(({ baseInfo }) => baseInfo?.playerId === playerId);
    return this.selfInfo.routes.findIndex(isOn) + 1;
  }

  #play(playback: BattleRecordController | undefined): void {
    this.recordController?.stop();
    this.recordController = playback;
    // The next result has not been seen yet.
    if (playback && !playback.allOver) this.firstRecord.battleResult = false;
  }

  /** Answers to what a member does tell nothing of the opponent. */
  #updateSelf(self: guildWar.WarGuildEntity | undefined): void {
    const guild = self?.guild?.name ? self.guild : ownGuild();
    if (self) this.#take(this.selfInfo, { ...self, guild }, this.memberMap.self);
    this.curStatus = this.getGuildWarStatus();
    this.checkEnroll();
    if (this.curStatus === S.BattleEnd) this.firstRecord = notShown();
  }

  #take(
    guild: GuildWarGuildEntityVO,
    message: guildWar.WarGuildEntity,
    members: Map<number, guildWar.WarPlayerEntity>,
  ): void {
    guild.update(message);
    for (const member of message.routes.flatMap(({ entities }) => entities))
      members.set(member.baseInfo?.playerId ?? 0, member);
  }

  #shouldEnroll(): boolean {
    return this.getGuildWarStatus() !== S.Close && this.nowEnrollable() && !this.selfInfo.selfEnrolled;
  }
}
