import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { recordOf } from '../base/byCode.ts';
import { canPay } from '../base/costs.ts';
import { countOf, rowsOfCycle, type Cycles } from '../rows.ts';

// Things for things, each exchange as often as it says.

type Row = [
  id: number,
  rewards: Json<Triple[]>,
  costs: Json<Triple[]>,
  limit: number,
  /** The discount, in percent of the full price; in the workshop: that it makes a material. */
  mark?: number,
  /** The row that has to be used up before. */
  after?: number,
];

export type ExchangeActivity = ActivityVO<[days: number, cycles: Cycles<Row>], activity.ActivityBaseInfo>;

export function exchangeRows({ content, data }: ExchangeActivity) {
  return rowsOfCycle(content[1], data.curCycle || 1).map(([id, rewards, costs, limit, mark, after]) => {
    const times = countOf(data.targeted, id);
    const status: RewardStatus = times >= limit ? S.RECEIVED : canPay(costs) ? S.AVAILABLE : S.UNAVAILABLE;
    return {
      id,
      rewards: readTriples(rewards),
      costs: readTriples(costs),
      limit,
      mark,
      after,
      times,
      status,
    };
  });
}

/** What can be had for nothing lights no dot, nor do the materials of the workshop. */
export const canExchange = (activity: ExchangeActivity): boolean =>
  exchangeRows(activity).some(
    ({ status, costs, mark }) =>
      status === S.AVAILABLE && costs.length > 0 && !(activity.code === A.NewNewItemGifts && mark),
  );

export interface ExchangeRow extends ActivityRow {
  costs: readonly Triple[];
  /** How often it can be made. */
  limit: number;
}

export const nameOf = ([thing]: readonly Triple[]): string =>
  (thing && GeneralConfig.getEntityConfigByCode(thing[0], thing[1])?.name) ?? '';

const held = (code: number): number => GameMVC.backpackPy.getInfoByCode(code).haveNum;

/** The cost that runs out first, and how often it can be paid. */
function scarcest(costs: readonly Triple[]): { cost: Triple | undefined; count: number } {
  let found = { cost: costs[0], count: 9999 };
  for (const cost of costs) {
    const count = Math.floor(held(cost[1]) / cost[2]);
    if (count < found.count) found = { cost, count };
  }
  return found;
}

type Exchange = ReturnType<typeof exchangeRows>[number];

function askAmount({ rewards, costs, limit, times }: Exchange, exchange: (num: number) => void): void {
  const { cost, count } = scarcest(costs);
  const unit = cost?.[2] ?? 0;
  facade().showSubView('ShopyMediator', 'SHOP_BUY_NUM', {
    shopConfig: {
      rewards,
      cost: cost ? [cost] : [],
      name: nameOf(rewards),
      countFun: (num: number) => ({ unit, total: unit * num }),
      // The dialog takes the first exchange for one that was made.
      limit: [5, limit + 1],
    },
    buyNum: times + 1,
    maxCount: Math.min(count, limit - times),
    btnLabel: '兑换',
    costTip: '兑换消耗',
    limitTip: '兑换次数',
    doneCB: ({ num }: { num: number }) => exchange(num),
  });
}

/** The exchanges as offers; `exchange` asks the server. */
export function exchangeOffers(
  activity: ExchangeActivity,
  exchange: (body: { code: number; giftCode: number; num: number }) => void,
): ExchangeRow[] {
  const { code, data } = activity;
  // The next cycle gives its numbers to other exchanges, and may begin while the player still wonders how many.
  const isOver = (): boolean => (recordOf<ExchangeActivity>(code)?.data ?? data).curCycle !== data.curCycle;
  return exchangeRows(activity)
    .map(row => {
      const { id, rewards, costs, limit, mark, times, status } = row;
      const actions: Partial<Record<RewardStatus, () => void>> = {
        [S.AVAILABLE]: () =>
          askAmount(row, num => (isOver() ? tell('本轮兑换已结束') : exchange({ code, giftCode: id, num }))),
        [S.RECEIVED]: () => tell('已换取'),
      };
      return {
        id,
        title: code === A.NewYear2020ItemGift1 ? `收集${nameOf(costs)}` : `兑换${nameOf(rewards)}`,
        tips: `${times}/${limit}`,
        rewards,
        costs,
        limit,
        discount: mark,
        status,
        btnText: status === S.RECEIVED ? '' : '兑换',
        btnFunc: actions[status],
      };
    })
    .sort(byStatus);
}
