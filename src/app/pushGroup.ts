import { SimpleCommand, type Notification } from '../engine/mvc.ts';
import type { gameDef, Pushes } from '../gen/messages.ts';
import { facade } from './AppFacade.ts';
import { Utils } from './Utils.ts';

interface Told extends Pushes {
  /** Every reply to a tester's command, with its name. */
  'test.CommonR': {
    key: string;
    code?: number;
    num?: number;
    clientReward?: gameDef.SClientReward;
    playerMoney?: gameDef.PlayerMoney;
  };
}

type Handlers = { [Name in keyof Told]?: (body: Told[Name]) => void };

/** Pushes whose error is their news. */
const HEARS_ERRORS = new Set<string>([
  'playerInfo.PushErrorP',
  'worldKing.PushOpponentInfoP',
] satisfies (keyof Pushes)[]);

/**
 * What the server pushes for one feature: `pushGroup({ 'bag.ItemP': ({ items }) => … })`. Each push gets a fresh
 * handler; what that throws is caught where the message was received. A push that carries an error holds nothing else:
 * the player reads it, and the handler never runs.
 */
export function pushGroup(handlers: Handlers): { registerAll(): void } {
  return {
    registerAll() {
      for (const [name, handle] of Object.entries(handlers) as [string, (body: unknown) => void][]) {
        class PushCommand extends SimpleCommand {
          execute(notification: Notification): void {
            const body = notification.getBody();
            if (HEARS_ERRORS.has(name) || checkCB(body)) handle(body);
          }
        }
        facade().registerCommand(name, PushCommand);
      }
    },
  };
}

/** False if the push carries an error, whose text is shown. */
function checkCB({ err }: { err?: number }): boolean {
  if (!err) return true;
  Utils.MsgUtils.addErrMsg(err);
  return false;
}
