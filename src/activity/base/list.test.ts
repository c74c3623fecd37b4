import { expect, test } from 'vitest';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { stage } from '../../engine/display/Stage.ts';
import { List } from '../../engine/ui/List.ts';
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

function makeList(): List<ActivityRow> {
  startActivities();
  const list = stage.add(Object.assign(new List<ActivityRow>(), { width: 672 }));
  list.itemRenderer = ActivityCommonListItem;
  return list;
}

test('a few offers stand in larger rows, as long as all their things find a place', () => {
  const list = makeList();
  const rowHeight = (rows: ActivityRow[]) => {
    showOffers(list, rows);
    stage.layOutNow();
    return list.cellAt(0)!.height;
  };
  expect([offers(4), offers(5), offers(1, 3), offers(1, 4)].map(rowHeight)).toEqual([186, 144, 186, 144]);
});

test('many things end before the button of their row', () => {
  const list = makeList();
  showOffers(list, offers(1, 8));
  stage.layOutNow();
  const { gp_rewards, btn_operate } = list.cellAt(0) as unknown as ActivityCommonListItem;
  expect(gp_rewards.x + gp_rewards.width).toBeLessThan(btn_operate.x);
});
