import type { gameDef } from '../../src/gen/messages.ts';
import { everybody, neighbours } from './neighbours.ts';
import type { Player, World } from './World.ts';
import { guilds } from './guilds.ts';

/** Players or guilds, by id, with what they have reached. */
export type Standing = readonly (readonly [id: number, key: number])[];

/** Some depend on who looks. */
export type Board = (world: World, player?: Player) => Standing;

/** The best first; who has nothing stands nowhere. */
export const inOrder = (standing: Iterable<readonly [number, number]>): Standing =>
  [...standing].filter(([, key]) => key > 0).sort(([, a], [, b]) => b - a);

/** Players as it is; the town by a rule of its own, in which the strongest come first. */
export const amongAll =
  (
    own: (player: Player, world: World) => number,
    town: (card: gameDef.BaseInfo, place: number) => number,
  ): ((world: World) => Standing) =>
  world =>
    inOrder([
      ...world.players
        .filter(({ isCreated }) => isCreated)
        .map(player => [player.id, own(player, world)] as const),
      ...everybody.map((card, place) => [card.playerId!, Math.round(town(card, place))] as const),
    ]);

/** What the members of each guild have together. */
export const byGuild = (standing: Standing): Standing =>
  inOrder(
    guilds.map(({ id, members }) => [
      id,
      standing.reduce((sum, [member, key]) => sum + (members.has(member) ? key : 0), 0),
    ]),
  );

/** Places to fight for: newcomers stand at the end, and who beats somebody above takes their place. */
export class Ladder {
  readonly #ids = neighbours.map(({ playerId }) => playerId!);

  get size(): number {
    return this.#ids.length;
  }

  /** Newcomers without a name can't be met yet. */
  cardAt(world: World, place: number): gameDef.BaseInfo | undefined {
    const card = world.cardOf(this.#ids[place - 1]);
    return card?.name ? card : undefined;
  }

  placeOf(id: number): number {
    return this.#ids.indexOf(id) + 1 || this.#ids.push(id);
  }

  climb(winner: number, loser: number): void {
    const [own, other] = [this.placeOf(winner), this.placeOf(loser)];
    if (other < own) [this.#ids[other - 1], this.#ids[own - 1]] = [winner, loser];
  }

  /** The best place counts most. */
  get standing(): Standing {
    return this.#ids.map((id, index) => [id, this.size - index]);
  }
}
