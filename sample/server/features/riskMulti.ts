/*
 * Hands each player a room built on first request and kept in a WeakMap under the player object,
 * so repeated asking or applying returns the same one. Quitting drops the kept room and builds its
 * successor at once, so even that answer carries a full room with new join times.
 */
import type { riskMulti as wire } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { type Player } from '../World.ts';
import { now } from '../days.ts';

const all = new WeakMap<Player, wire.SRoomInfo>();

/** The player's own room; two neighbours have joined it. */
function roomOf(player: Player): wire.SRoomInfo {
  let room = all.get(player);
  if (!room) {
    const members = [player.card, neighbours[24]!, neighbours[27]!].map((baseInfo, index) => ({
      baseInfo,
      dt: now() - index * 3000,
      pos: index + 1,
    }));
    all.set(player, (room = { id: player.id, ownerId: player.id, gain: 125, members }));
  }
  return room;
}

export const riskMulti: Handlers<'riskMulti'> = {
  GetRoomInfo: (_body, { player }) => ({ info: roomOf(player) }),
  ApplyRoom: (_body, { player }) => ({ info: roomOf(player) }),
  QuitRoom(_body, { player }) {
    all.delete(player);
    return { info: roomOf(player) };
  },
};
