import { BaseProxy } from '../../app/BaseProxy.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { tell } from '../../app/tell.ts';
import type { ApplyRecordVO, TeamVO } from '../../data/vo/teams.ts';
import type { gameDef, teamArena, teamExpedition } from '../../gen/messages.ts';
import { TEAM_SIZE, type ICommonJiJieInterface } from './teams.ts';

/** Some modes know more of a team than who is in it. */
type TeamMessage = gameDef.Team | teamExpedition.TeamInfo;
type ApplyRecord = teamArena.ApplyRecord | teamExpedition.ApplyRecord;

/** What the protocol has room for. */
const LARGEST_ID = { teamArena: Number.MAX_SAFE_INTEGER, teamExpedition: 2 ** 32 - 1 };

/** What the modes in which players form teams have in common: their requests have the same names. */
export abstract class TeamStore extends BaseProxy implements ICommonJiJieInterface {
  centerTeams: TeamVO[] = [];
  applyRecords: ApplyRecordVO[] = [];
  /** The hall shows the team that was sought: news of all teams would take it away. */
  protected hasFound = false;
  protected abstract readonly pkg: keyof typeof LARGEST_ID;
  /** Red dot for the leader: somebody wants to join. */
  protected abstract readonly applyNotice: number;

  abstract readonly team: TeamVO;
  /** Without a message the player is in no team. */
  abstract updateTeam(team?: TeamMessage): void;
  protected abstract readTeam(team: TeamMessage): TeamVO;
  abstract Create(name: string): Promise<boolean>;
  abstract Apply(id: number, isInvite?: boolean): Promise<boolean>;
  abstract Quit(): Promise<boolean>;

  isInTeam(): boolean {
    return this.team.id !== 0;
  }

  amILeader(): boolean {
    return this.isInTeam() && GameMVC.loginPy.isSelf(this.team.leader);
  }

  /** Nobody else can come. */
  isFull(): boolean {
    return this.team.members.length >= TEAM_SIZE;
  }

  updateApplyRecord(records: readonly ApplyRecord[] = []): void {
    this.applyRecords = records.map(({ member, dt = 0 }) => ({
      member: { baseInfo: member?.baseInfo ?? {}, isLeader: false },
      dt,
    }));
    NoticeManager.updateNotice(this.applyNotice);
  }

  async GetCenterTeam(): Promise<boolean> {
    this.hasFound = false;
    return this.showTeams(await ask(this.pkg, 'GetTeamList'));
  }

  Refresh(): Promise<boolean> {
    return this.GetCenterTeam();
  }

  async Search(text: string): Promise<boolean> {
    const id = /^\d+$/.test(text) ? Number(text) : Infinity;
    if (id > LARGEST_ID[this.pkg]) {
      tell('请输入正确的队伍ID');
      return false;
    }
    const isNew = this.showTeams(await ask(this.pkg, 'SearchTeam', { id }));
    this.hasFound = isNew && this.centerTeams.length > 0;
    return isNew;
  }

  async Kick(playerId: number): Promise<boolean> {
    return this.takeTeam(await ask(this.pkg, 'TickMember', { playerId }));
  }

  async Agree(playerId: number): Promise<boolean> {
    return this.takeTeam(await ask(this.pkg, 'AgreeMember', { playerId }));
  }

  /** 0 refuses everybody. */
  async Refuse(playerId: number): Promise<boolean> {
    return this.takeTeam(await ask(this.pkg, 'RefuseMember', { playerId }));
  }

  async SwitchLeader(playerId: number): Promise<boolean> {
    return this.takeTeam(await ask(this.pkg, 'TransferLeader', { playerId }));
  }

  async SaveFormation(playerIds: number[]): Promise<boolean> {
    return this.takeTeam(await ask(this.pkg, 'ChangeFormation', { playerIds }));
  }

  protected takeTeam(reply: { team?: TeamMessage; records?: readonly ApplyRecord[] } | undefined): boolean {
    if (!reply) return false;
    this.updateTeam(reply.team);
    if (reply.records) this.updateApplyRecord(reply.records);
    return true;
  }

  /** Whoever asked to join the player's last team did not ask for this one. */
  protected takeNewTeam(reply: { team?: TeamMessage } | undefined): boolean {
    return this.takeTeam(reply && { ...reply, records: [] });
  }

  protected showTeams(reply: { teams: readonly TeamMessage[] } | undefined): boolean {
    if (!reply) return false;
    this.centerTeams = reply.teams.map(team => this.readTeam(team));
    return true;
  }
}
