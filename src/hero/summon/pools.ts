import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row, Triple } from '../../data/tables.ts';

export interface Summon {
  type: number;
  /** The race of a race summon. */
  subType: number;
  times: 1 | 10;
  /** The result opens at once. */
  hideLeiShenEffect?: boolean;
  /** Asked for on the screen of the last result. */
  fromResult?: boolean;
}

type Entry = Row<'t_gashapon_entry'>;

export const entryOf = ({ type, subType, times }: Summon): Entry | undefined =>
  Object.values(Config.gashaponEntry()).find(
    row => row.type === type && row.subType === subType && row.times === times,
  );

const canPay = (costs: readonly Triple[]): boolean =>
  costs.length > 0 && GameMVC.backpackPy.checkEnough(costs);

/** Items go first; money steps in where it may. */
export function priceOf(entry: Entry | undefined): { cost: Triple | undefined; isMoney: boolean } {
  const items = readTriples(entry?.itemCosts);
  const money = readTriples(entry?.moneyCosts);
  const isMoney = money.length > 0 && !canPay(items);
  return { cost: (isMoney ? money : items)[0], isMoney };
}

export const freeTimesOf = (type: number): number =>
  GameMVC.heroPy.summons.gashaponInfo.get(type)?.freeTimes ?? 0;

export const isFree = ({ type, times }: Summon): boolean => freeTimesOf(type) >= times;

/** For nothing, for items or for money. */
export function canSummon(request: Summon): boolean {
  const entry = entryOf(request);
  const { cost } = priceOf(entry);
  return isFree(request) || !entry || Boolean(cost && canPay([cost]));
}
