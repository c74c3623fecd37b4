import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { coordinate as wire } from '../../../src/gen/messages.ts';
import { crewOf } from '../crews.ts';
import type { Context, Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import type { Player } from '../World.ts';

/** Where a player stands on each shared map. */
const places = new WeakMap<Player, Map<number, wire.SCoordinate>>();

function placesOf(player: Player): Map<number, wire.SCoordinate> {
  let own = places.get(player);
  if (!own) places.set(player, (own = new Map()));
  return own;
}

const START = { x: 5, y: 5, z: 1 };

/** An expedition has its lands for itself; elsewhere some neighbours stroll around. */
function everybody({ player }: Context, type: number): wire.SCoordianteBase[] {
  if (type === MODULE.TeamExpedition) {
    const team = crewOf(player).teamInfo?.team;
    const coordinate = placesOf(player).get(type) ?? { x: 0, y: 0, z: 0 };
    return [{ ...(team ? { team } : { playerBaseInfo: player.card }), coordinate }];
  }
  const own = placesOf(player).get(type) ?? START;
  const stroll = () => Math.floor(Math.random() * 5) - 2;
  const others = neighbours.slice(3, 6).map(playerBaseInfo => ({
    playerBaseInfo,
    coordinate: { x: START.x + stroll(), y: START.y + stroll(), z: own.z! },
  }));
  return [{ playerBaseInfo: player.card, coordinate: own }, ...others];
}

/** The player is led somewhere. */
export function leadTo(context: Context, type: number, place: wire.SCoordinate): void {
  placesOf(context.player).set(type, place);
  context.push('coordinate.CoordinateInfoP', { type, infos: everybody(context, type) });
}

export const coordinate: Handlers<'coordinate'> = {
  GetCoordinateInfo: ({ type = 0 }, context) => ({ infos: everybody(context, type) }),
  SyncCoordinateInfo({ type = 0, coordinate: { x = 0, y = 0, z = 0 } = {} }, context) {
    placesOf(context.player).set(type, { x, y, z });
    setTimeout(() => leadTo(context, type, placesOf(context.player).get(type)!), 500);
  },
};
