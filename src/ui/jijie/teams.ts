import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import type { ApplyRecordVO, TeamVO } from '../../data/vo/teams.ts';

export const TEAM_SIZE = 3;

/** What a mode's store must know and do for the team panels. Requests give whether they succeeded. */
export interface ICommonJiJieInterface {
  isInTeam(): boolean;
  amILeader(): boolean;
  team: TeamVO;
  centerTeams: TeamVO[];
  applyRecords: ApplyRecordVO[];
  GetCenterTeam(): Promise<boolean>;
  Refresh(): Promise<boolean>;
  Search(text: string): Promise<boolean>;
  Create(name: string): Promise<boolean>;
  Apply(teamId: number): Promise<boolean>;
  Agree(playerId: number): Promise<boolean>;
  Refuse(playerId: number): Promise<boolean>;
  Kick(playerId: number): Promise<boolean>;
  SwitchLeader(playerId: number): Promise<boolean>;
  SaveFormation(playerIds: number[]): Promise<boolean>;
  Quit(): Promise<boolean>;
}

export const openCard = (playerId: number | undefined) =>
  facade().showSubView('FriendMediator', 'INFO', { playerId });

/** Realms of several servers name the server first. */
export const nameWithServer = (serverId: number | undefined, name = '', always = false): string =>
  GameMVC.loginPy.loginGameVO.singleSign && !always ? name : `S${serverId ?? 0}·${name}`;
