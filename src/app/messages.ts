import type { Requests } from '../gen/messages.ts';
import { untilTimeout } from './oneAtATime.ts';
import { Utils } from './Utils.ts';

export type Package = keyof Requests;
export type Reply<P extends Package, M extends keyof Requests[P]> = Requests[P][M] extends { reply: infer R }
  ? R
  : never;
export type Body<P extends Package, M extends keyof Requests[P]> = Requests[P][M] extends { body: infer B }
  ? B
  : never;

/** The connection to the game server, as stores see it. */
export interface SocketService {
  /** Gives nothing while disconnected; rejects with the reply that carries `err`, after its text was shown. */
  send<P extends Package, M extends keyof Requests[P] & string>(
    pkg: P,
    message: M,
    body?: Body<P, M>,
    noErrTips?: boolean,
  ): Promise<Reply<P, M> | undefined>;
}

/** These only ask, whatever else begins with "Get" takes something. */
const QUESTION =
  /^(FishingGet|Get|HasExec|Ping|Search|SelectFriend)(?!.*(Buff|Gift|RedBag|Rewards?|Targeted)$)|Preview$/;
export const isQuestion = (message: string): boolean => QUESTION.test(message);

const underWay = new Map<string, Promise<any>>();
let changes = 0;

/**
 * The reply, or nothing if there was none or it was refused: no reply is no success. While a request is under way, an
 * equal one is not sent: it shares the answer to a question, and gets nothing where something changes.
 */
export function ask<P extends Package, M extends keyof Requests[P] & string>(
  pkg: P,
  message: M,
  body?: Body<P, M>,
  options: { noErrTips?: boolean } = {},
): Promise<Reply<P, M> | undefined> {
  const asks = isQuestion(message);
  // An answer that is on its way does not know what was changed after its question.
  const key = JSON.stringify([pkg, message, body, asks && changes]);
  const earlier = underWay.get(key);
  if (earlier) return asks ? earlier : Promise.resolve(undefined);
  if (!asks) changes++;
  const free = untilTimeout(() => underWay.delete(key));
  const answer = (async () => {
    try {
      return await Utils.Socket.send(pkg, message, body, options.noErrTips);
    } catch (refused) {
      console.log(`【${pkg}.${message}】`, (refused as { err?: number } | undefined)?.err ?? refused);
      return undefined;
    } finally {
      free();
    }
  })();
  underWay.set(key, answer);
  return answer;
}
