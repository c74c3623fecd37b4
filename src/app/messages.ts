import type { Requests } from '../gen/messages.ts';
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

/** The reply, or nothing if there was none or it was refused: no reply is no success. */
export async function ask<P extends Package, M extends keyof Requests[P] & string>(
  pkg: P,
  message: M,
  body?: Body<P, M>,
  options: { noErrTips?: boolean } = {},
): Promise<Reply<P, M> | undefined> {
  try {
    return await Utils.Socket.send(pkg, message, body, options.noErrTips);
  } catch (refused) {
    console.log(`【${pkg}.${message}】`, refused);
    return undefined;
  }
}
