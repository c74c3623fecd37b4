import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';

type Done = () => void;

/** What the stores of modes for several players offer to who is invited. */
interface Hosts {
  guildPy: { isInGuild(): boolean; operationReq(type: number, id: number, done: Done): void };
  teamExpePy: {
    info?: { teamInfo?: { team?: { id?: number } } };
    isInTeam(): boolean;
    GetTeamExpeditionInfo(done: Done): void;
    Apply(id: number, done: Done, isInvite: boolean): void;
    Quit(done: Done, silent: boolean): void;
  };
  battleZoneArenaPy: {
    arenaInfo?: object;
    GetBattleZoneArenaInfo(done: Done): void;
    Apply(id: number, done: Done, isInvite: boolean): void;
  };
  zzqPy: Pick<GameMVC['zzqPy'], 'isIdle' | 'isCanJoinTeam' | 'JoinRoom'>;
  guajiPy: {
    riskMultiRoomInfo?: { members: readonly unknown[] };
    RiskMultiCommand(message: string, params: object, done: Done): void;
  };
  championPy: { HelpChallenge(uuid: number): void };
  DeepNestPy: { isFirst: boolean };
}

type Invitation<Host> = (host: Host, id: number, isPrivate: boolean) => void;

const inOtherRoom = () => tell('当前已在房间，无法加入');
const showTeam = (mediator: string) => facade().showSubView(mediator, 'JIJIE_MY_TEAM');

const joinGuild: Invitation<Hosts['guildPy']> = (guild, id) => {
  if (guild.isInGuild()) tell('已在公会中');
  else guild.operationReq(EGuildOperationType.Join, id, () => tell('申请成功'));
};

const joinExpedition: Invitation<Hosts['teamExpePy']> = (expedition, id, isPrivate) => {
  const apply = () =>
    expedition.Apply(
      id,
      () => {
        if (!isPrivate) return;
        MainJumpConfig.jumpTo(MODULE.TeamExpedition);
        showTeam('TeamExpeMediator');
      },
      isPrivate,
    );
  if (!expedition.info) expedition.GetTeamExpeditionInfo(apply);
  else if (!expedition.isInTeam()) apply();
  else if (expedition.info.teamInfo?.team?.id === id) tell('你已经在该队伍了');
  else
    facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
      commonTips: '你现在已经在其他队伍中\n是否退出并加入该队伍？',
      clickCB: ({ type }: { type: number }) => type === 1 && expedition.Quit(apply, true),
    });
};

const joinArenaTeam: Invitation<Hosts['battleZoneArenaPy']> = (arena, id, isPrivate) => {
  const apply = () => {
    MainJumpConfig.jumpTo(MODULE.TeamArena);
    arena.Apply(id, () => showTeam('BattleZoneArenaMediator'), isPrivate);
  };
  if (arena.arenaInfo) apply();
  else arena.GetBattleZoneArenaInfo(apply);
};

const joinChess: Invitation<Hosts['zzqPy']> = (chess, id) => {
  if (chess.isIdle) MainJumpConfig.jumpTo('ZZQ', undefined, { id });
  else if (chess.isCanJoinTeam) void chess.JoinRoom(id);
  else inOtherRoom();
};

const joinAdventure: Invitation<Hosts['guajiPy']> = (adventure, id) => {
  if ((adventure.riskMultiRoomInfo?.members.length ?? 0) > 1) return inOtherRoom();
  const request = { id, isInvite: true };
  adventure.RiskMultiCommand('ApplyRoom', request, () => void MainJumpConfig.jumpTo(MODULE.RiskMulti));
};

const host =
  <Name extends keyof Hosts>(
    name: Name,
    needed: keyof Hosts[Name] & string,
    accept: Invitation<Hosts[Name]>,
  ) =>
  (id: number, isPrivate: boolean): boolean => {
    const store = (GameMVC as unknown as Partial<Hosts>)[name];
    if (!store || !(needed in store)) return false;
    accept(store, id, isPrivate);
    return true;
  };

const invitations: Record<number, (id: number, isPrivate: boolean) => boolean> = {
  [MODULE.GuildHall]: host('guildPy', 'operationReq', joinGuild),
  [MODULE.TeamExpedition]: host('teamExpePy', 'Apply', joinExpedition),
  [MODULE.TeamArena]: host('battleZoneArenaPy', 'Apply', joinArenaTeam),
  [MODULE.Wchess]: host('zzqPy', 'JoinRoom', joinChess),
  [MODULE.RiskMulti]: host('guajiPy', 'RiskMultiCommand', joinAdventure),
  [MODULE.ChampionHelp]: host('championPy', 'HelpChallenge', (tower, uuid) => tower.HelpChallenge(uuid)),
};

/** False for modules that a link only leads to, and for modes that are still to come. */
export function followInvitation(module: number, id: number, isPrivate: boolean): boolean {
  const { DeepNestPy: nest } = GameMVC as unknown as Partial<Hosts>;
  // Its next reply opens its screen.
  if (nest) nest.isFirst = true;
  return invitations[module]?.(id, isPrivate) ?? false;
}
