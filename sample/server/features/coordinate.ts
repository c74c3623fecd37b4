import { clock } from '../../../src/engine/clock.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { coordinate as wire } from '../../../src/gen/messages.ts';
import { crewIn, messageOf } from '../crews.ts';
import { guildOf } from '../guilds.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import type { World } from '../World.ts';

/** Where players stand, by map. */
const maps = new Map<number, Map<number, wire.SCoordinate>>();
const START = { x: 5, y: 5, z: 1 };
/** Who stands on one of these hides nobody on another, nor the boss above them. */
const spots = [-2, 0, 2].flatMap(dx =>
  [-2, 0, 2].filter(dy => dx + dy >= 0).map(dy => ({ ...START, x: START.x + dx, y: START.y + dy })),
);

function placesOn(type: number): Map<number, wire.SCoordinate> {
  let places = maps.get(type);
  if (!places) maps.set(type, (places = new Map()));
  return places;
}

/** Who shares a map: a team on its expedition, a guild before its boss, everybody before that of the world. */
function companyOf(playerId: number, type: number): number[] {
  if (type === MODULE.TeamExpedition) return crewIn(type, playerId)?.members ?? [playerId];
  const guild = guildOf(playerId);
  const isNear = (id: number) => type !== MODULE.GuildBoss || guildOf(id) === guild;
  return [...placesOn(type).keys()].filter(id => id === playerId || (online.has(id) && isNear(id)));
}

/** A team is where its leader is; before the bosses some neighbours stroll around. */
function infosFor(world: World, playerId: number, type: number): wire.SCoordianteBase[] {
  const places = placesOn(type);
  const isExpedition = type === MODULE.TeamExpedition;
  const crew = crewIn(type, playerId);
  if (crew)
    return [{ team: messageOf(world, crew), coordinate: places.get(crew.leader) ?? { x: 0, y: 0, z: 0 } }];
  if (!places.has(playerId)) places.set(playerId, isExpedition ? { x: 0, y: 0, z: 0 } : START);
  const players = companyOf(playerId, type).map(id => ({
    playerBaseInfo: world.cardOf(id)!,
    coordinate: places.get(id)!,
  }));
  const taken = players.map(({ coordinate }) => coordinate);
  const strollers = neighbours.slice(3, 6).flatMap(playerBaseInfo => {
    const free = spots.filter(({ x, y }) =>
      taken.every(other => Math.abs((other.x ?? 0) - x) > 1 || Math.abs((other.y ?? 0) - y) > 1),
    );
    const coordinate = free[Math.floor(Math.random() * free.length)];
    if (!coordinate) return [];
    taken.push(coordinate);
    return { playerBaseInfo, coordinate };
  });
  return isExpedition ? players : [...players, ...strollers];
}

/** Somebody goes somewhere, and whoever is near sees it. */
export function leadTo(world: World, type: number, leader: number, place: wire.SCoordinate): void {
  placesOn(type).set(leader, place);
  for (const id of companyOf(leader, type))
    online.get(id)?.push('coordinate.CoordinateInfoP', { type, infos: infosFor(world, id, type) });
}

export const coordinate: Handlers<'coordinate'> = {
  GetCoordinateInfo: ({ type = 0 }, { world, player }: Context) => ({
    infos: infosFor(world, player.id, type),
  }),
  SyncCoordinateInfo({ type = 0, coordinate: { x = 0, y = 0, z = 0 } = {} }, { world, player }) {
    clock.setTimeout(() => leadTo(world, type, player.id, { x, y, z }));
  },
};
