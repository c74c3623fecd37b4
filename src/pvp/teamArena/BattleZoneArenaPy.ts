import { facade, notify } from '../../app/AppFacade.ts';
import { DAY, wallClock, weekdayOf, type ClockTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { TATeamInfoVO, TeamArenaInfoVO } from '../../data/vo/contests.ts';
import { TeamVO } from '../../data/vo/teams.ts';
import type { gameDef, teamArena } from '../../gen/messages.ts';
import { TeamStore } from '../../ui/jijie/TeamStore.ts';
import { MatchDay } from './MatchDay.ts';

const S = TeamArenaStatus;
const WEEK = [1, 2, 3, 4, 5, 6, 7];
const MIDNIGHT: ClockTime = [24, 0];

/** Four teams that fight for the group's championship. */
export interface TeamGroup {
  teams: TATeamInfoVO[];
  isMyGroup: boolean;
}

/** Teams of three enrol in one week; in the next one they are matched, and the best of them fight in brackets. */
export class BattleZoneArenaPy extends TeamStore {
  static readonly N = 'BattleZoneArenaProxy';
  protected override readonly pkg = 'teamArena';
  protected override readonly applyNotice = NT.TEAM_ARENA_APPLY;
  readonly arenaInfo = new TeamArenaInfoVO();
  readonly schedule = Utils.TimerManager.createWeeklySchedule<TeamArenaStatus>();
  /** Of today; undefined until the server has told them. */
  groupInfos: TeamGroup[] | undefined;
  matchDay: MatchDay | undefined;

  constructor() {
    super(BattleZoneArenaPy.N);
    NoticeManager.setChildType(NT.CITY_PVP_ENTRANCE, NT.TEAM_ARENA_ENTRANCE);
    NoticeManager.setChildType(NT.TEAM_ARENA_ENTRANCE, [
      NT.TEAM_ARENA_APPLY_CENTER,
      NT.TEAM_ARENA_ENROLL,
      NT.TEAM_ARENA_VOTE,
    ]);
    NoticeManager.setChildType(NT.TEAM_ARENA_APPLY_CENTER, NT.TEAM_ARENA_APPLY);
    for (const [notice, isLit] of [
      [NT.TEAM_ARENA_APPLY, () => this.checkApplyNotice()],
      [NT.TEAM_ARENA_ENROLL, () => this.checkEnrollNotice()],
      [NT.TEAM_ARENA_VOTE, () => this.getOpenInfo().isOpen && this.checkVotable()],
    ] as const)
      NoticeManager.registerCB(notice, isLit, this, MODULE.TeamArena);
  }

  // ---- The calendar

  initSchedule(): void {
    const { schedule } = this;
    const times = constant('EliminateTeamArenaDt');
    schedule.resetSchedule();
    if (!times || GameMVC.loginPy.loginGameVO.singleSign)
      return schedule.addSchedule(S.Close, WEEK, [[0, 0], MIDNIGHT]);
    const [[enrolment, begin, end], [days, adjust, wait, battle], enrolsInEvenWeeks] = times;
    const isOdd = !enrolsInEvenWeeks;
    schedule.addSchedule(S.Enroll, enrolment, [begin, end], isOdd);
    schedule.addSchedule(S.Wait, enrolment, [end, MIDNIGHT], isOdd);
    schedule.addSchedule(S.Close, WEEK.slice(0, 6), [[0, 0], MIDNIGHT], isOdd);
    for (let day = 0; day < days; day++) {
      const weekday = ((enrolment + day) % 7) + 1;
      const [first, second, third] = day
        ? [S.Adjust, S.WaitBattle, S.Battle]
        : [S.MatchAdjust, S.MatchWaitBattle, S.MatchBattle];
      schedule.addSchedule(first!, weekday, [adjust, wait], !isOdd);
      schedule.addSchedule(second!, weekday, [wait, battle], !isOdd);
      schedule.addSchedule(third!, weekday, [battle, MIDNIGHT], !isOdd);
    }
    schedule.addSchedule(S.Close, 7, [[0, 0], MIDNIGHT], !isOdd);
  }

  getTeamArenaStatus(): TeamArenaStatus {
    const isUnlocked = Utils.UnlockMgr.isUnlocked(MODULE.TeamArena);
    return (isUnlocked && this.schedule.checkCurrentStatus()[0]) || S.Close;
  }

  /** `remainingTime` are the seconds until the phase ends; while the arena is closed, until it opens. */
  getOpenInfo() {
    const status = this.getTeamArenaStatus();
    const isOpen = status !== S.Close;
    const changeDt = isOpen
      ? this.schedule.getCurrentTimeInterval().endDt
      : this.schedule.nextBegin(next => next !== S.Close);
    return { isOpen, status, remainingTime: Math.max(0, changeDt - wallClock()) };
  }

  /** On the first day of the brackets everybody may bet once. */
  checkVotable(): boolean {
    const enrolment = constant('EliminateTeamArenaDt')?.[0][0];
    return (
      enrolment !== undefined &&
      !GameMVC.loginPy.loginGameVO.singleSign &&
      !this.arenaInfo.voteTeamId &&
      this.groupInfos?.length !== 1 &&
      weekdayOf(wallClock()) === ((enrolment + 1) % 7) + 1
    );
  }

  checkApplyNotice(): boolean {
    return (
      this.amILeader() &&
      !this.isFull() &&
      this.applyRecords.length > 0 &&
      this.getTeamArenaStatus() === S.Enroll
    );
  }

  checkEnrollNotice(): boolean {
    return !this.isEnrolled() && this.getTeamArenaStatus() === S.Enroll;
  }

  // ---- The arena

  /** False without an answer. */
  async GetBattleZoneArenaInfo(): Promise<boolean> {
    const reply = await ask('teamArena', 'GetTeamArenaInfo');
    if (reply) this.updateArenaInfo(reply.info);
    return Boolean(reply);
  }

  updateArenaInfo(info: teamArena.TeamArenaInfo = {}): void {
    const hasLed = this.amILeader();
    this.arenaInfo.update(info);
    // Applications that came before wait for the new leader.
    if (!hasLed && this.amILeader()) void this.GetApplyRecord();
    this.#tell();
  }

  async Enroll(): Promise<void> {
    const reply = await ask('teamArena', 'Enroll');
    if (!reply) return;
    this.updateArenaInfo(reply.info);
    tell('报名成功');
  }

  async Vote(teamId: number): Promise<void> {
    const reply = await ask('teamArena', 'Vote', { teamId });
    if (!reply) return;
    this.updateArenaInfo(reply.info);
    tell('投票成功');
  }

  async GetGroupInfo(): Promise<void> {
    const reply = await ask('teamArena', 'GetGroupInfo');
    if (!reply) return;
    this.groupInfos = reply.groups.map(group => {
      const teams = group.teams.map(message => {
        const info = new TATeamInfoVO();
        info.update(message);
        return info;
      });
      return { teams, isMyGroup: this.isInTeam() && teams.some(({ team }) => team.id === this.team.id) };
    });
  }

  // ---- The player's team

  get team(): TeamVO {
    return this.arenaInfo.teamInfo.team;
  }

  isEnrolled(): boolean {
    return this.arenaInfo.teamInfo.enrolled;
  }

  /** Another team has neither enrolled nor won anything yet. */
  override updateTeam(team?: gameDef.Team): void {
    if (team?.id === this.team.id) this.team.update(team);
    else this.arenaInfo.teamInfo.update(team && { team });
    this.#tell();
  }

  protected override readTeam(team: gameDef.Team): TeamVO {
    return new TeamVO(team);
  }

  override async Apply(id: number, isInvite = false): Promise<boolean> {
    const reply = await ask('teamArena', 'ApplyTeam', { id, isInvite });
    if (reply) tell('已申请');
    return Boolean(reply);
  }

  override async Create(name: string): Promise<boolean> {
    return this.takeNewTeam(await ask('teamArena', 'CreateTeam', { name }));
  }

  override async Quit(): Promise<boolean> {
    if (!(await ask('teamArena', 'QuitTeam'))) return false;
    this.updateTeam();
    return true;
  }

  async GetApplyRecord(): Promise<void> {
    const reply = await ask('teamArena', 'GetApplyRecord');
    if (reply) this.updateApplyRecord(reply.records);
  }

  // ---- Battles

  /** On the matching day a team's own list tells no more than is known. */
  async GetBattleRecord(teamId: number): Promise<gameDef.TeamBattleRecord[] | undefined> {
    const reply = await ask('teamArena', 'GetBattleRecord', { teamId });
    return this.getTeamArenaStatus() === S.MatchBattle
      ? reply?.records.slice(0, this.matchDay?.battlesOf(teamId) ?? 0)
      : reply?.records;
  }

  /** Page by page, once a day. It is asked for again and again until the results are there: a refusal is no news. */
  readonly fetchAllRecord = oneAtATime(async () => {
    const battle = constant('EliminateTeamArenaDt')?.[1][3];
    if (!battle) return;
    const midnight = wallClock() - (wallClock() % DAY);
    const matchDay = (this.matchDay ??= new MatchDay(midnight + (battle[0] * 60 + battle[1]) * 60));
    while (!matchDay.isComplete) {
      const page = { index: matchDay.pages };
      const reply = await ask('teamArena', 'GetAllBattleRecord', page, { noErrTips: true });
      if (!reply?.records.length) break;
      matchDay.add(reply);
    }
  });

  #tell(): void {
    NoticeManager.updateNotice(NT.TEAM_ARENA_ENTRANCE);
    notify(CN.TEAM_ARENA_UPDATE_INFO);
    notify(CN.TEAM_ARENA_UPDATE_TEAM_INFO);
  }
}

export const BattleZoneArenaProcessor = pushGroup({
  'teamArena.TeamArenaInfoP': ({ info }) => GameMVC.battleZoneArenaPy.updateArenaInfo(info),
  'teamArena.ApplyRecordP': ({ record }) => {
    const { battleZoneArenaPy } = GameMVC;
    if (!record || !battleZoneArenaPy.amILeader()) return;
    tell('组队竞技场有人申请加入队伍');
    void battleZoneArenaPy
      .GetApplyRecord()
      .then(() => facade().updateView('BattleZoneArenaMediator', 'JIJIE_MY_TEAM'));
  },
});
