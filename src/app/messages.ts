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
  /^(Champion$|FishingGet|Get|HasExec|Login|Ping|Search|SelectFriend)(?!.*(Buff|Gift|RedBag|Rewards?|Targeted)$)|Preview$/;
export const isQuestion = (message: string): boolean => QUESTION.test(message);

const underWay = new Map<string, Promise<any>>();
let changes = 0;

interface Options {
  noErrTips?: boolean;
  /** Also when the refusal comes late. */
  refused?: (err: number | undefined) => void;
}

/**
 * The reply, or nothing if there was none in time or it was refused: no reply is no success. While a request is under
 * way, an equal one is not sent: it shares the answer to a question, and gets nothing where something changes.
 *
 * Whoever asks goes on when the time is over. If the server says later that it has changed something after all, a new
 * login tells the stores how everything stands now.
 */
export function ask<P extends Package, M extends keyof Requests[P] & string>(
  pkg: P,
  message: M,
  body?: Body<P, M>,
  { noErrTips, refused }: Options = {},
): Promise<Reply<P, M> | undefined> {
  const asks = isQuestion(message);
  // An answer that is on its way does not know what was changed after its question.
  const key = JSON.stringify([pkg, message, body, asks && changes]);
  const earlier = underWay.get(key);
  if (earlier) return asks ? earlier : Promise.resolve(undefined);
  if (!asks) changes++;
  const answer = new Promise<Reply<P, M> | undefined>(settle => {
    let reply: Reply<P, M> | undefined;
    let isOver = false;
    const end = untilTimeout(() => {
      isOver = true;
      underWay.delete(key);
      settle(reply);
    });
    const send = async () => {
      try {
        reply = await Utils.Socket.send(pkg, message, body, noErrTips);
        if (reply && !asks && isOver) Utils.Socket.reconnect();
      } catch (refusal) {
        const { err } = (refusal ?? {}) as { err?: number };
        console.log(`【${pkg}.${message}】`, err ?? refusal);
        refused?.(err);
      }
      end();
    };
    void send();
  });
  underWay.set(key, answer);
  return answer;
}
