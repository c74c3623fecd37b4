import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType, EChatJumpType } from '../../data/enums/social.ts';
import { GeneralConfig } from '../../data/GeneralConfig.ts';

/** [jump type, id, module or kind of thing, …], as texts of messages carry it. */
type Link = readonly [jump: number, id: number, target: number, ...more: unknown[]];

interface Context {
  channelType?: number;
}

/** Team modes take a link as an application. The feature registers how. */
type Action = (id: number, isPrivate: boolean) => void;
const actions = new Map<number, Action>();

export const registerChatLink = (module: number, action: Action): void => void actions.set(module, action);

function showInfo([, id, kind]: Link): void {
  if (kind === EEntityType.EEntityTypePlayer)
    facade().showSubView('FriendMediator', 'INFO', { playerId: id });
  else if (kind === EEntityType.EEntityTypeGuild) facade().showSubView('GuildMediator', 'INFO', { id });
  else GeneralConfig.showItemDetail([kind, id]);
}

function jumpModule([, id, module]: Link, { channelType }: Context): void {
  if (!Utils.UnlockMgr.checkPass(module === MODULE.GuildHall ? MODULE.Guild : module).allow) return;
  const action = actions.get(module);
  if (action) action(id, channelType === EChatChannelType.EChatChannelTypePrivate);
  else MainJumpConfig.jumpTo(module);
  // An application to a guild is only sent.
  if (module !== MODULE.GuildHall) facade().hideSubView('ChatMediator', 'CHAT');
}

/** Links come from other players: what cannot be read does nothing. */
export function followLink(text: string, context: Context): void {
  if (GameMVC.fightPy?.isInFight) return console.log('战斗中无法跳转');
  let link: Link;
  try {
    link = JSON.parse(text.replace(/^event:/, ''));
  } catch {
    return console.log('Unreadable link', text);
  }
  if (!Array.isArray(link)) return;
  if (link[0] === EChatJumpType.JumpModule) jumpModule(link as unknown as Link, context);
  else if (link[0] === EChatJumpType.ShowInfo) showInfo(link as unknown as Link);
}
