import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType, EChatJumpType } from '../../data/enums/social.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readList } from '../../engine/json.ts';
import { followInvitation } from './invitations.ts';

/** [jump type, id, module or kind of thing, …], as texts of messages carry it. */
type Link = readonly [jump: number, id: number, target: number, ...more: unknown[]];

function isLink(link: unknown): link is Link {
  if (!Array.isArray(link)) return false;
  const [jump, id, target] = link.map(value => value ?? 0);
  // The server names requests for help by texts.
  const isNamed = typeof id === 'number' || (typeof id === 'string' && target === MODULE.ChampionHelp);
  return isNamed && typeof jump === 'number' && typeof target === 'number';
}

interface Context {
  channelType?: number;
}

async function showGuild(guildId: number): Promise<void> {
  const info = await GameMVC.guildPy.GetGuildBaseInfo(guildId);
  if (info) facade().showSubView('GuildMediator', 'INFO', info);
}

const { EEntityTypeMoney, EEntityTypeItem, EEntityTypeHero, EEntityTypePlayer, EEntityTypeGuild } =
  EEntityType;
const showThing = (code: number, kind: number) => GeneralConfig.showItemDetail([kind, code]);

const views: Record<number, (id: number, kind: number) => unknown> = {
  [EEntityTypePlayer]: playerId => facade().showSubView('FriendMediator', 'INFO', { playerId }),
  [EEntityTypeGuild]: showGuild,
  [EEntityTypeHero]: showThing,
  [EEntityTypeMoney]: showThing,
  [EEntityTypeItem]: showThing,
};

function jumpModule([, id, module]: Link, { channelType }: Context): void {
  if (!Utils.UnlockMgr.checkPass(module === MODULE.GuildHall ? MODULE.Guild : module).allow) return;
  const isPrivate = channelType === EChatChannelType.EChatChannelTypePrivate;
  if (!followInvitation(module, id, isPrivate)) MainJumpConfig.jumpTo(module);
  // An application to a guild is only sent.
  if (module !== MODULE.GuildHall) facade().hideSubView('ChatMediator', 'CHAT');
}

/** Links come from other players: what cannot be read does nothing. */
export function followLink(text: string, context: Context): void {
  if (GameMVC.fightPy?.isInFight) return console.log('战斗中无法跳转');
  const link: unknown = readList(text.replace(/^event:/, ''));
  if (!isLink(link)) return;
  if (link[0] === EChatJumpType.JumpModule) jumpModule(link, context);
  else if (link[0] === EChatJumpType.ShowInfo) views[link[2]]?.(link[1], link[2]);
}
