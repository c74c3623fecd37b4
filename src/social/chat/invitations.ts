import { facade } from '../../app/AppFacade.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';

type Follow = (id: number, isPrivate: boolean) => void;

const inOtherRoom = () => tell('当前已在房间，无法加入');
const showTeam = (mediator: 'TeamExpeMediator' | 'BattleZoneArenaMediator') =>
  facade().showSubView(mediator, 'JIJIE_MY_TEAM');

const joinGuild: Follow = async id => {
  const { guildPy } = GameMVC;
  if (guildPy.isInGuild()) tell('已在公会中');
  else if (await guildPy.operationReq(EGuildOperationType.Join, id)) tell('申请成功');
};

const joinChess: Follow = id => {
  const { zzqPy } = GameMVC;
  if (zzqPy.isIdle) MainJumpConfig.jumpTo('ZZQ', undefined, { id });
  else if (zzqPy.isCanJoinTeam) void zzqPy.JoinRoom(id);
  else inOtherRoom();
};

const joinAdventure: Follow = id => {
  const { guajiPy, loginPy } = GameMVC;
  const { members } = guajiPy.room.riskMultiRoomInfo;
  // Whose time there is over still knows the room, but isn't in it.
  if (members.length > 1 && members.some(({ baseInfo }) => loginPy.isSelf(baseInfo?.playerId)))
    return inOtherRoom();
  const request = { id, isInvite: true };
  void guajiPy.room
    .RiskMultiCommand('ApplyRoom', request)
    .then(reply => reply && void MainJumpConfig.jumpTo(MODULE.RiskMulti));
};

const joinArenaTeam: Follow = async (id, isPrivate) => {
  MainJumpConfig.jumpTo(MODULE.TeamArena);
  if (await GameMVC.battleZoneArenaPy.Apply(id, isPrivate)) showTeam('BattleZoneArenaMediator');
};

const joinExpedition: Follow = async (id, isPrivate) => {
  const { teamExpePy } = GameMVC;
  /** When `first` has succeeded. */
  const applyAfter = async (first: Promise<boolean> | true) => {
    if (!(await first) || !(await teamExpePy.Apply(id, isPrivate)) || !isPrivate) return;
    MainJumpConfig.jumpTo(MODULE.TeamExpedition);
    showTeam('TeamExpeMediator');
  };
  if (!teamExpePy.info) await applyAfter(teamExpePy.GetTeamExpeditionInfo());
  else if (!teamExpePy.isInTeam()) await applyAfter(true);
  else if (teamExpePy.team.id === id) tell('你已经在该队伍了');
  else confirm('你现在已经在其他队伍中\n是否退出并加入该队伍？', () => applyAfter(teamExpePy.Quit(true)));
};

const invitations: Record<number, Follow> = {
  [MODULE.GuildHall]: joinGuild,
  [MODULE.Wchess]: joinChess,
  [MODULE.RiskMulti]: joinAdventure,
  [MODULE.TeamArena]: joinArenaTeam,
  [MODULE.TeamExpedition]: joinExpedition,
  [MODULE.ChampionHelp]: uuid => GameMVC.championPy.HelpChallenge(uuid),
};

export const isInvitation = (module: number): boolean => module in invitations;

/** False for modules that a link only leads to. */
export function followInvitation(module: number, id: number, isPrivate: boolean): boolean {
  // The nest's next reply opens its screen.
  GameMVC.DeepNestPy.isFirst = true;
  const follow = invitations[module];
  follow?.(id, isPrivate);
  return Boolean(follow);
}
