import { GameMVC } from '../../app/GameMVC.ts';
import type { ApplyRecordVO, TeamVO } from '../../data/vo/teams.ts';

export const TEAM_SIZE = 3;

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
  Create(name: string, cb?: Done): void;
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
