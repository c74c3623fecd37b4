import { expect, test } from 'vitest';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import type { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import type { Skins } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { List } from '../../engine/ui/List.ts';
import { showRewards } from '../../ui/items/rewards.ts';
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

/** Where nothing stands beside the things, they have room up to the edge. */
type Row = readonly [things: Group, beside?: Group];

/** In a pop-up. */
const offer = (Item: unknown, rows: ActivityRow[]) => (): Row => {
  const list = makeList(Item, 632);
  showOffers(list, rows);
  stage.layOutNow();
  const { gp_rewards, btn_operate } = list.cellAt(0) as unknown as ActivityCommonListItem;
  return [gp_rewards, btn_operate];
};

/** Rows and panels of other features, with many things. */
const drawn = (skinName: keyof Skins, things: string, beside?: string) => (): Row => {
  startActivities();
  const parts: any = stage.add(Object.assign(new Component(), { skinName }));
  showRewards(parts[things], offers(1, 12)[0]!.rewards);
  stage.layOutNow();
  return [parts[things], beside && parts[beside]];
};

const edgesOf = (first: DisplayObject, last = first) =>
  [first.localToStage(0, 0).x, last.localToStage(last.width, 0).x] as const;

test.each([
  ['offers', offer(ActivityCommonListItem, offers(1, 8))],
  ['what a wish of five words brings', offer(ActivityExchangeListItem, offers(1).map(row => ({ ...row, costs: Array(5).fill([3, 1, 1]) })))], // prettier-ignore
  ['tasks', drawn('CommonItemRenderTaskSkin', 'gp_reward', 'btn_go')],
  ['achievements of growth', drawn('SecondAchievementPanel_Item', 'gp_rewards', 'btn_get')],
  ['levels of growth', drawn('SecondAchievementPanelSkin', 'gp_rewards', 'btn_level')],
  ['daily copies', drawn('DailyCopyListPanel_ItemList', 'gp_rewards', 'gp_fightCap')],
  ['guild errands', drawn('GuildCollectViewSkin_1', 'gp_rewards', 'btn_main')],
  ['tasks of the brave book', drawn('BookTaskItemSkin', 'gp_rewards', 'pb_progress')],
  ['places of a ranking', drawn('RankRewardItemSkin', 'gp_rewards', 'lb_rank')],
  ['goals beside a ranking', drawn('GoalRewardItemSkin', 'gp_rewards', 'btn_get')],
  ['team expedition', drawn('TeamExpeditionChallengeSkin', 'gp_rewards', 'img_cleared')],
  ['storm war', drawn('StormWarDialogSkin', 'gp_reward_show')],
  ['deep nest', drawn('DeepNestChallengePanelSkin', 'gp_reward_show')],
  ['guild instance', drawn('GuildCopyChallengeSkin', 'gp_rewards')],
  ['tower', drawn('ChampionBossPreviewSkin', 'gp_rewards')],
  ['hero challenge', drawn('HeroChallegne2MainSkin', 'gp_rewards')],
  ['special rewards of the brave book', drawn('BraveBookRewardsSkin', 'gp_specialRewards')],
  ['what may be in a zongzi', drawn('ActivityEatingZongZi', 'gp_rewards')],
])('%s: a long row covers nothing beside it', (_name, make) => {
  const [{ children, parent }, beside] = make();
  const [from, to] = edgesOf(children[0]!, children.at(-1));
  const [left, right] = edgesOf(parent!);
  const [start, end] = beside ? edgesOf(beside) : [right, right];
  expect(from > left && to < right && (to < start || from > end)).toBe(true);
});
