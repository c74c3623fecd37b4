import { BaseProxy } from '../../app/BaseProxy.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { tell } from '../../app/tell.ts';
import type { ApplyRecordVO, TeamVO } from '../../data/vo/teams.ts';
import type { gameDef, teamArena, teamExpedition } from '../../gen/messages.ts';
import { TEAM_SIZE, type ICommonJiJieInterface } from './teams.ts';

type Done = () => void;
/** Some modes know more of a team than who is in it. */
type TeamMessage = gameDef.Team | teamExpedition.TeamInfo;
type ApplyRecord = teamArena.ApplyRecord | teamExpedition.ApplyRecord;

/** What the modes in which players form teams have in common: their requests have the same names. */
export abstract class TeamStore extends BaseProxy implements ICommonJiJieInterface {
  centerTeams: TeamVO[] = [];
  applyRecords: ApplyRecordVO[] = [];
  protected abstract readonly pkg: 'teamArena' | 'teamExpedition';
  /** Red dot for the leader: somebody wants to join. */
  protected abstract readonly applyNotice: number;

  abstract readonly team: TeamVO;
  /** Without a message the player is in no team. */
  abstract updateTeam(team?: TeamMessage): void;
  protected abstract readTeam(team: TeamMessage): TeamVO;
  abstract Create(name: string, done?: Done): Promise<void>;
  abstract Apply(id: number, done?: Done, isInvite?: boolean): Promise<void>;
  abstract Quit(done?: Done): Promise<void>;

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

  async GetCenterTeam(done?: Done): Promise<void> {
    this.showTeams(await ask(this.pkg, 'GetTeamList'), done);
  }

  async Refresh(done?: Done): Promise<void> {
    await this.GetCenterTeam(done);
  }

  async Search(text: string, done?: Done): Promise<void> {
    if (!/^\d+$/.test(text)) return tell('请输入正确的队伍ID');
    this.showTeams(await ask(this.pkg, 'SearchTeam', { id: Number(text) }), done);
  }

  async Kick(playerId: number, done?: Done): Promise<void> {
    this.takeTeam(await ask(this.pkg, 'TickMember', { playerId }), done);
  }

  async Agree(playerId: number, done?: Done): Promise<void> {
    this.takeTeam(await ask(this.pkg, 'AgreeMember', { playerId }), done);
  }

  /** 0 refuses everybody. */
  async Refuse(playerId: number, done?: Done): Promise<void> {
    this.takeTeam(await ask(this.pkg, 'RefuseMember', { playerId }), done);
  }

  async SwitchLeader(playerId: number, done?: Done): Promise<void> {
    this.takeTeam(await ask(this.pkg, 'TransferLeader', { playerId }), done);
  }

  async SaveFormation(playerIds: number[], done?: Done): Promise<void> {
    this.takeTeam(await ask(this.pkg, 'ChangeFormation', { playerIds }), done);
  }

  protected takeTeam(
    reply: { team?: TeamMessage; records?: readonly ApplyRecord[] } | undefined,
    done?: Done,
  ): void {
    if (!reply) return;
    this.updateTeam(reply.team);
    if (reply.records) this.updateApplyRecord(reply.records);
    done?.();
  }

  /** Whoever asked to join the player's last team did not ask for this one. */
  protected takeNewTeam(reply: { team?: TeamMessage } | undefined, done?: Done): void {
    this.takeTeam(reply && { ...reply, records: [] }, done);
  }

  protected showTeams(reply: { teams: readonly TeamMessage[] } | undefined, done?: Done): void {
    if (!reply) return;
    this.centerTeams = reply.teams.map(team => this.readTeam(team));
    done?.();
  }
}
