import type { gameDef } from '../../gen/messages.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { BaseVO } from '../../data/vo/BaseVO.ts';

export const TEAM_SIZE = 3;

/** A player in a team or on the way into it. */
export interface TeamMemberVO {
  baseInfo: gameDef.BaseInfo;
  isLeader: boolean;
}

/** A team as the modes that have teams keep it. */
export class TeamVO extends BaseVO<gameDef.Team | undefined> {
  id = 0;
  name = '';
  serverId = 0;
  members: TeamMemberVO[] = [];
  /** What only one mode knows of its teams. */
  otherInfo: Record<string, any> = {};

  constructor(message?: gameDef.Team) {
    super();
    this.update(message);
  }

  get fightCap(): number {
    return this.members.reduce((sum, { baseInfo }) => sum + (baseInfo.fightCap ?? 0), 0);
  }

  override update(message: gameDef.Team | undefined): void {
    super.update(message);
    this.id = message?.id ?? 0;
    this.name = message?.name ?? '';
    this.serverId = message?.serverId ?? 0;
    this.members = (message?.members ?? []).map(({ baseInfo = {} }) => ({
      baseInfo,
      isLeader: baseInfo.playerId === message?.leader,
    }));
  }
}

export interface ApplyRecordVO {
  member: TeamMemberVO;
  /** Server second. */
  dt: number;
}

type Done = () => void;

/** What a mode's store must know and do for the team panels. Callbacks run after success only. */
export interface ICommonJiJieInterface {
  isInTeam(): boolean;
  amILeader(): boolean;
  team: TeamVO;
  centerTeams: TeamVO[];
  applyRecords: ApplyRecordVO[];
  GetCenterTeam(cb?: Done): void;
  Refresh(cb?: Done): void;
  Search(text: string, cb?: Done): void;
  Create(name: string, cb?: Done, options?: object): void;
  Apply(teamId: number, cb?: Done): void;
  Agree(playerId: number, cb?: Done): void;
  Refuse(playerId: number, cb?: Done): void;
  Kick(playerId: number, cb?: Done): void;
  SwitchLeader(playerId: number, cb?: Done): void;
  SaveFormation(playerIds: number[], cb?: Done): void;
  Quit(cb?: Done): void;
}

/** Realms of several servers name the server first. */
export const nameWithServer = (serverId: number | undefined, name = '', always = false): string =>
  GameMVC.loginPy.loginGameVO.singleSign && !always ? name : `S${serverId ?? 0}·${name}`;
