import { SimpleCommand, type Notification } from '../engine/mvc.ts';
import type { Pushes } from '../gen/messages.ts';
import { facade } from './AppFacade.ts';
import { Utils } from './Utils.ts';

type Handlers = { [Name in keyof Pushes]?: (body: Pushes[Name]) => void };

/**
 * What the server pushes for one feature: `pushGroup({ 'bag.ItemP': ({ items }) => … })`. Each push gets a fresh
 * handler; an error in it is caught where the message was received.
 */
export function pushGroup(handlers: Handlers): { registerAll(): void } {
  return {
    registerAll() {
      for (const [name, handle] of Object.entries(handlers) as [string, (body: unknown) => void][]) {
        class PushCommand extends SimpleCommand {
          execute(notification: Notification): void {
            handle(notification.getBody());
          }
        }
        facade().registerCommand(name, PushCommand);
      }
    },
  };
}

/** False if the push carries an error, whose text is shown. */
export function checkCB(body: object, showError = true): boolean {
  const { err } = body as { err?: number };
  if (!err || !showError) return true;
  Utils.MsgUtils.addErrMsg(err);
  return false;
}
