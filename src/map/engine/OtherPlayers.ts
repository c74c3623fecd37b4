import type { gameDef } from '../../gen/messages.ts';
import type { PlayerNpc } from './PlayerNpc.ts';
import { isSame, type Terrain, type Tile } from './terrain.ts';

/** Who else is on a map. */
export interface OtherPlayer {
  /** Where players have several avatars: which one it is. */
  key?: number;
  /** Led there by the server, not walked. */
  isLed?: boolean;
  coordinate: Partial<Tile>;
  playerBaseInfo?: gameDef.BaseInfo & Record<string, any>;
  team?: { id?: number };
}

/** Avatars of the other players, by player or key. */
export class OtherPlayers {
  readonly avatars = new Map<number, PlayerNpc>();

  constructor(
    private readonly make: (player: NonNullable<OtherPlayer['playerBaseInfo']>) => PlayerNpc,
    /** Gives the way for those who walk; others are put where they are. */
    private readonly wayOf?: (from: Tile, to: Tile) => Tile[],
  ) {}

  /** Everybody who is there; who has no place gets one, and keeps it. */
  update(players: readonly OtherPlayer[], terrain: Terrain, fallback: Tile): void {
    const present = new Set<number>();
    for (const { key, isLed, coordinate, playerBaseInfo, team } of players) {
      const id = key ?? playerBaseInfo?.playerId ?? team?.id;
      if (id === undefined) continue;
      present.add(id);
      const held = this.avatars.get(id);
      if (!terrain.at(coordinate as Tile)) {
        const found = held && terrain.at(held.tile) ? held.tile : terrain.getRandomValidPoint();
        Object.assign(coordinate, found ?? fallback);
      }
      const npc = held ?? this.make(playerBaseInfo ?? {});
      this.avatars.set(id, npc);
      if (held && this.wayOf && !isLed) held.walkByPath(this.wayOf(held.tile, coordinate as Tile));
      // The map puts whoever moves in order among all others: those who stay need none of that.
      else if (!held || held.isMoving || !isSame(held.tile, coordinate as Tile))
        npc.setTilePos(coordinate as Tile);
    }
    for (const [id, npc] of this.avatars)
      if (!present.has(id)) {
        this.avatars.delete(id);
        npc.removeSelf();
      }
  }
}
