import type { coordinate, gameDef } from '../../gen/messages.ts';
import { BaseVO } from './BaseVO.ts';

export interface TeamMemberVO {
  baseInfo: gameDef.BaseInfo;
  isLeader: boolean;
}

/** Players who go together. */
export class TeamVO extends BaseVO<gameDef.Team | undefined> {
  /** 0: no team. */
  id = 0;
  name = '';
  leader = 0;
  serverId = 0;
  serverName = '';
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
    const { id = 0, name = '', leader = 0, serverId = 0, serverName = '', members = [] } = message ?? {};
    Object.assign(this, { id, name, leader, serverId, serverName });
    this.members = members.map(({ baseInfo = {} }) => ({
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

/** Where a player or a team stands on a shared map. */
export class CoordinateVO {
  x = 0;
  y = 0;
  /** The map's chapter. */
  z = 0;
  /** The chapter has changed since the map was drawn. */
  isDirty = false;
  playerBaseInfo: gameDef.BaseInfo = {};
  readonly team = new TeamVO();
  amILeader = false;

  update({ coordinate, playerBaseInfo = {}, team }: coordinate.SCoordianteBase): void {
    this.amILeader = false;
    this.playerBaseInfo = playerBaseInfo;
    this.team.update(team);
    if (!coordinate) return;
    const { x = 0, y = 0, z = 0 } = coordinate;
    this.isDirty ||= z !== this.z;
    Object.assign(this, { x, y, z });
  }
}
