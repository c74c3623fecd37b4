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
  GetCenterTeam(cb?: Done): Promise<void>;
  Refresh(cb?: Done): Promise<void>;
  Search(text: string, cb?: Done): Promise<void>;
  Create(name: string, cb?: Done): Promise<void>;
  Apply(teamId: number, cb?: Done): Promise<void>;
  Agree(playerId: number, cb?: Done): Promise<void>;
  Refuse(playerId: number, cb?: Done): Promise<void>;
  Kick(playerId: number, cb?: Done): Promise<void>;
  SwitchLeader(playerId: number, cb?: Done): Promise<void>;
  SaveFormation(playerIds: number[], cb?: Done): Promise<void>;
  Quit(cb?: Done): Promise<void>;
}

/** Realms of several servers name the server first. */
export const nameWithServer = (serverId: number | undefined, name = '', always = false): string =>
  GameMVC.loginPy.loginGameVO.singleSign && !always ? name : `S${serverId ?? 0}·${name}`;
