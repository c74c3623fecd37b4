import type { Body, Package, Reply } from '../../src/app/messages.ts';
import type { Pushes, Requests } from '../../src/gen/messages.ts';
import type { Player, World } from './World.ts';

/** Whom a request came from, and the way to tell them more. */
export interface Context {
  readonly world: World;
  /** Set by the login to the game server. */
  player: Player;
  /** Address under which the client reached this server. */
  readonly host: string;
  /** Hangs up. */
  close(): void;
  /** Tells it to this connection. */
  send<Name extends keyof Pushes>(name: Name, body: Partial<Pushes[Name]>): void;
  /** Tells the player something, by whatever connection they play now. */
  push<Name extends keyof Pushes>(name: Name, body: Partial<Pushes[Name]>): void;
}

/** The requests of one package; a refusal is thrown. */
export type Handlers<P extends Package> = {
  [M in keyof Requests[P] & string]?: (body: Body<P, M>, context: Context) => Partial<Reply<P, M>> | void;
};

/** Everybody who plays, by id. */
export const online = new Map<number, Context>();

/** After anything that may bring experience. */
export function pushLevel({ player, push }: Context): void {
  if (!player.levelUp()) return;
  const { id: playerId, name, level, exp, fightCap } = player;
  push('playerInfo.PlayerInfoP', { playerId, name, level, exp, fightCap, source: 0 });
}
