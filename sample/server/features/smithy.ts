/*
 * Forges one or ten times for a price and hands out random equipment or material. Each draw picks
 * a quality, then a piece of that quality, and falls back to material if there is none. Equal
 * prizes are merged before they are earned and previewed, so both show the same list. The total
 * per player is kept in memory and sent with each answer.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { parseJson } from '../../../src/engine/json.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';

const EQUIP = 8;
/** Chances of each quality from white on, in percent; what is missing comes as material. */
const chances = [22, 26, 22, 12, 5, 2, 1];
const materials: readonly Triple[] = [
  [1, 2, 3000],
  [3, 30_000_004, 3],
];

const forged = new WeakMap<Player, number>();

function prize({ tables }: World): Triple {
  let luck = Math.random() * 100;
  // The chances are subtracted in turn until luck falls below 0: 50 becomes 28, 2, then -20, which
  // is colour 3. They add up to 90, so the rest finds no index, and -1 becomes colour 0.
  const color = 1 + chances.findIndex(chance => (luck -= chance) < 0);
  const pieces = Object.values(tables.t_hero_equip!).filter(row => row.isShow && row.color === color);
  const piece = pieces[Math.floor(Math.random() * pieces.length)];
  // Material also steps in when a quality has no piece on show, since the list is then empty.
  return piece ? [EQUIP, piece.code!, 1] : materials[Math.floor(Math.random() * materials.length)]!;
}

/** Equal ones as one. */
function gathered(prizes: readonly Triple[]): Triple[] {
  const sums = new Map<number, Triple>();
  // A code seen before adds its earlier sum: two prizes of [1, 2, 3000] become [1, 2, 6000].
  for (const [type, code, num] of prizes) sums.set(code, [type, code, num + (sums.get(code)?.[2] ?? 0)]);
  return [...sums.values()];
}

export const smithy: Handlers<'smithy'> = {
  GetSmithyInfo: (_body, { player }) => ({ info: { num: forged.get(player) ?? 0 } }),
  SmithyForgeIron({ num = 1 }, { player, world }) {
    // The price is multiplied by num, so ten at once cost ten times as much as one.
    if (num !== 1 && num !== 10) throw new Refusal(Refused.parameter);
    const costs = parseJson<Triple[]>(world.tables.t_const!.SmithyForgeIronCosts!.constValue as string);
    const clientCost = player.spend(costs, num);
    forged.set(player, (forged.get(player) ?? 0) + num);
    const prizes = gathered(Array.from({ length: num }, () => prize(world)));
    const rewardPreview = { rewards: prizes.map(([type, code, count]) => ({ type, code, num: count })) };
    return {
      info: { num: forged.get(player)! },
      clientCost,
      clientReward: player.earn(prizes),
      rewardPreview: rewardPreview as gameDef.SClientReward,
    };
  },
};
