import { expect, test } from 'vitest';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { stage } from '../../engine/display/Stage.ts';
import { List } from '../../engine/ui/List.ts';
import { ActivityExchangeListItem } from '../exchanges/ActivityExchangeListItem.ts';
import { startActivities } from '../testing.ts';
import { ActivityCommonListItem, showOffers, type ActivityRow } from './ActivityCommonListItem.ts';

const offers = (count: number, things = 1): ActivityRow[] =>
  Array.from({ length: count }, (_, id) => ({
    id,
    title: '礼包',
    goal: [3, 5],
    rewards: Array.from({ length: things }, (): Triple => [1, 1, 5]),
    status: S.UNAVAILABLE,
  }));

function makeList(itemRenderer: unknown, width: number): List<ActivityRow> {
  startActivities();
  return stage.add(Object.assign(new List<ActivityRow>(), { itemRenderer, width }));
}

test('a few offers stand in larger rows, as long as all their things find a place', () => {
  const list = makeList(ActivityCommonListItem, 672);
  const rowHeight = (rows: ActivityRow[]) => {
    showOffers(list, rows);
    stage.layOutNow();
    return list.cellAt(0)!.height;
  };
  expect([offers(4), offers(5), offers(1, 3), offers(1, 4)].map(rowHeight)).toEqual([186, 144, 186, 144]);
});

test.each([
  ['many things', ActivityCommonListItem, offers(1, 8)],
  ['what a wish of five words brings', ActivityExchangeListItem, offers(1).map(row => ({ ...row, costs: Array(5).fill([3, 1, 1]) }))], // prettier-ignore
])('%s: the last of it ends before the button, also in a pop-up', (_name, Row, rows) => {
  const list = makeList(Row, 632);
  showOffers(list, rows);
  stage.layOutNow();
  const { gp_rewards, btn_operate } = list.cellAt(0) as unknown as ActivityCommonListItem;
  const last = gp_rewards.children.at(-1)!;
  expect(last.localToStage(last.width, 0).x).toBeLessThan(btn_operate.localToStage(0, 0).x);
});
