import type { Triple } from '../../src/data/tables.ts';
import { tables } from '../tables/index.ts';

/** What further purchases of a module cost together: each has its price, and the last one stays. */
export function priceOf(module: number, bought: number, count: number): Triple[] {
  const prices = Object.values(tables.t_public_buy_cost!)
    .filter(({ type }) => type === module)
    .map(({ costs }): Triple => JSON.parse(costs as string)[0]);
  const [type, code] = prices[0]!;
  const sum = Array.from({ length: count }, (_, i) => (prices[bought + i] ?? prices.at(-1)!)[2]).reduce(
    (total, price) => total + price,
    0,
  );
  return [[type, code, sum]];
}
