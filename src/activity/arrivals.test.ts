import { describe, expect, test } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { viewStack } from '../app/viewStack.ts';
import { serverTime } from '../data/calendar.ts';
import { FishingActivityOper } from '../data/enums/activity.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { clock } from '../engine/clock.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';
import { makeMatchless } from '../../sample/server/heroes.ts';
import type { ActivityCommonListItem } from './base/ActivityCommonListItem.ts';
import type { ActivityItemGifts } from './exchanges/ActivityItemGifts.ts';
import type { LevelPackActivity } from './packs/levelPacks.ts';
import { numberOf } from './rows.ts';
import { ActivityFriendRedBagPanel } from './sharing/ActivityFriendRedBagPanel.ts';

const bringItems = (codes: number[], num: number) =>
  GameMVC.backpackPy.handleClientRewardCore({
    rewards: codes.map(code => ({ type: 3, code, num })),
  } as never);

test('what is shown follows the things that arrive and the levels that are reached', async () => {
  const game = await playGame(player => {
    player.items.clear();
    player.level = 30;
  });
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  const bring = () => bringItems(Object.keys(game.world.tables.t_item!).map(Number), 7);
  const rise = () => {
    const { playerInfoVO } = GameMVC.playerPy;
    playerInfoVO.update({ level: playerInfoVO.level + 1 } as never);
  };
  const pay = () => {
    const { playerVip } = GameMVC.playerPy.playerInfoVO;
    playerVip.update({ vipLevel: playerVip.vipLevel + 1 } as never);
  };
  const changes: [code: number, change: () => void][] = [
    [A.ItemGifts, bring],
    [A.CollectWords, bring],
    [A.NewNewItemGifts, bring],
    [A.NewYear2020ItemGift, bring],
    [A.EatingZongZi, bring],
    [A.BreakEggs, bring],
    [A.LevelReward, rise],
    [A.VipLevelGift, pay],
    [A.MonthCard, pay],
  ];
  for (const [code, change] of changes) {
    GameMVC.activityMed.showViewByCode(code);
    await settle(1000);
    const view = GameMVC.activityMed.getViewByCode(code)!;
    const before = texts(view);
    change();
    await settle(100);
    const after = texts(view);
    view.updateView();
    await settle(100);
    expect([code, after]).toEqual([code, texts(view)]);
    expect([code, after]).not.toEqual([code, before]);
    GameMVC.activityMed.hideAllSubView();
  }
});

test('who has done nothing in an activity yet can begin, though the server has nothing to tell of it', async () => {
  await playGame(undefined, body =>
    'info' in body && typeof body.info === 'string' ? { ...body, info: '' } : body,
  );
  GameMVC.activityMed.showViewByCode(A.DailySignIn);
  await settle(1000);
  expect(texts(GameMVC.activityMed.getViewByCode(A.DailySignIn)!)).toContain('占 卜');
});

test('dots are right after the login, and follow whatever comes and goes', async () => {
  const lit = async () => {
    await settle(2500);
    return [NT.LUCKY_TABLE, NT.MOUNT].map(NoticeManager.isNoticeShow);
  };
  await playGame();
  expect(await lit()).toEqual([true, true]);
  const game = await playGame(player => player.items.clear());
  expect(await lit()).toEqual([false, false]);
  const codes = Object.keys(game.world.tables.t_item!).map(Number);
  bringItems(codes, 100);
  expect(await lit()).toEqual([true, true]);
  bringItems(codes, -100);
  expect(await lit()).toEqual([false, false]);
});

test('a new day leaves the tabs of the hall and the open packs of the day where they are', async () => {
  const game = await playGame();
  const { activityMed } = GameMVC;
  const tabs = () => activityMed.hall?.list_actItem.dataProvider.map(({ id }) => id);
  activityMed.showViewByCode(A.NewGrowFund);
  await settle(600);
  const before = tabs();
  await game.passMidnight();
  expect(before).toContain(A.NewGrowFund);
  expect([tabs(), Boolean(activityMed.getViewByCode(A.NewGrowFund))]).toEqual([before, true]);

  activityMed.hideAllSubView();
  activityMed.showViewByCode(A.DailyLuxuryGifts);
  await settle(600);
  await game.passMidnight();
  expect(texts(activityMed.getViewByCode(A.DailyLuxuryGifts)!)).toContain('23小时59分');
});

test('the red bag of an inviter is offered as soon as the server has named them', async () => {
  const game = await playGame(player => (player.level = 20));
  game.drop(name => name === 'relation.GetRelationInfo');
  await game.restart();
  const isOffered = async () => {
    await settle(2000);
    return layers.panelLayer.children.some(panel => panel instanceof ActivityFriendRedBagPanel);
  };
  expect(await isOffered()).toBe(false);
  game.drop(() => false);
  await game.disconnect();
  expect(await isOffered()).toBe(true);
});

test('what bites during a fight for fish is still there after it', async () => {
  let isQuiet = false;
  const game = await playGame(
    player => {
      player.level = 60;
      makeMatchless(player);
    },
    body => (isQuiet && 'code' in body && body.code === A.ZoneFishing ? {} : body),
  );
  const { allActivityData, events } = GameMVC.activityPy;
  const pond = () => allActivityData[A.ZoneFishing]!.data.playerInfo!;
  await events.FishingOperation({ code: A.ZoneFishing, type: FishingActivityOper.StartFishing });
  const [target] = pond().snatchList![0]!;
  events.FishingChallenge({ type: FishingActivityOper.Snatch, target });
  await settle(20_000);
  const { creel } = pond();
  expect(creel).not.toEqual([]);
  isQuiet = true;
  await game.winBattle();
  expect(pond().creel).toEqual(creel);
});

test('offers show their goods as soon as they are known, also if the first question about them was lost', async () => {
  await playGame();
  const { activityMed, rechargePy } = GameMVC;
  rechargePy.goodList = undefined;
  activityMed.showViewByCode(A.WeekGift);
  await settle(1000);
  expect(texts(activityMed.getViewByCode(A.WeekGift)!)).toContain('6元礼包');
});

test('an activity whose state was lost at the login is asked for again when it opens', async () => {
  const game = await playGame(player => (player.level = 60));
  game.drop(name => name === 'activity.GetLuckyRotateInfo');
  await game.restart();
  await settle(40_000);
  game.drop(() => false);
  GameMVC.activityMed.showViewByCode(A.LuckyRotate);
  await settle(1000);
  expect(texts(GameMVC.activityMed.getViewByCode(A.LuckyRotate)!)).toContain('免费刷新');
});

test('who still wonders how many when a cycle ends is given nothing of the next one instead', async () => {
  const game = await playGame(player => {
    for (const code of player.items.keys()) player.items.set(code, 2000);
  });
  const { activityMed } = GameMVC;
  activityMed.showViewByCode(A.CollectWords);
  await settle(1000);
  const { list_itemList } = activityMed.getViewByCode(A.CollectWords) as ActivityItemGifts;
  tap((list_itemList.cellAt(0) as ActivityCommonListItem).btn_operate);
  // It need not be midnight.
  game.push('activity.ActivityBaseInfoP', { code: A.CollectWords, info: { curCycle: 2, targeted: [] } });
  await settle(1000);
  game.sent.length = 0;
  await game.tap('ShopBuyNumSkin#btn_confirm');
  expect([game.sent, game.toasts()]).toEqual([[], ['本轮兑换已结束']]);
});

test.each([
  ['a pack', A.OneYuanGifts],
  ['the packs of the day', A.DailyLuxuryGifts],
  ['what an ornament brings', A.SF2020SnowyCottage, 'Activity228Skin#btn_reward'],
  ['a choice of equipment', A.ProfessionSuit, 'ActivityRootPanelSkin#gp_content#0#gp_slot'],
  ['a question', A.NewYear2020Rank, 'Activity223Skin#place1#btn_vote'],
])(
  'whoever looks at %s when its activity ends stands in the city again',
  async (_what, code, button = '') => {
    const game = await playGame(player => (player.level = 60));
    const { activityMed, activityPy } = GameMVC;
    clock.sleep((activityPy.allActivityData[code]!.endDt - serverTime() - 10) * 1000);
    await settle(1000);
    await game.clear();
    const { current } = viewStack;
    const before = current();
    activityMed.showViewByCode(code);
    await settle(1000);
    if (button) await game.tap(button);
    expect(current()).not.toEqual(before);
    await settle(15_000);
    expect(current()).toEqual(before);
  },
);

describe('the last pack that there is for a level', () => {
  const start = async () => {
    const game = await playGame(player => (player.level = 60));
    const activity = GameMVC.activityPy.allActivityData[A.SecondLevelReward] as LevelPackActivity;
    // One for diamonds, and one for money.
    activity.content = activity.content.map(packs => packs.slice(0, 1)) as typeof activity.content;
    return { ...game, endDt: numberOf(activity.data.diamondGifts, activity.content[0][0]![0]) };
  };
  const open = async () => {
    GameMVC.activityMed.showViewByCode(A.SecondLevelReward);
    await settle(1000);
  };
  const ROWS = 'ActivityRootPanelSkin#gp_content#0#list_root';

  test('whoever pays for it sees what was in it', async () => {
    const game = await start();
    await open();
    for (const kind of [0, 1]) {
      await game.clear(GameMVC.activityMed.hall);
      await game.tap(`ActivityRootPanelSkin#gp_content#0#tabbar#${kind}`);
      await game.tap(`${ROWS}#0#btn_operate`);
      await settle(500);
    }
    const { mainLayer, panelLayer } = viewStack.current();
    expect([mainLayer, panelLayer]).toEqual([['MainUISkin'], ['CommonRewardPreviewPanelSkin']]);
  });

  test('whoever looks into it when its time runs out stands in the city again', async () => {
    const game = await start();
    clock.sleep((game.endDt - serverTime() - 10) * 1000);
    await settle(1000);
    await game.clear();
    const before = viewStack.current();
    await open();
    await game.tap(`${ROWS}#0#gp_rewards#0`);
    expect(viewStack.current().panelLayer).not.toEqual([]);
    await settle(15_000);
    expect(viewStack.current()).toEqual(before);
  });
});

/** Of things, or of several such lists that the server draws from. */
const isList = (value: unknown): boolean =>
  Array.isArray(value) &&
  value.every(entry => isList(entry) || (entry.length > 2 && entry.every?.(Number.isFinite)));

/** As servers write it that keep the lists of an offer as text. */
function withTexts(value: unknown): unknown {
  if (!Array.isArray(value)) return value;
  return isList(value) ? JSON.stringify(value) : value.map(withTexts);
}

test('offers whose lists come as text show and sell the same things', async () => {
  await playGame();
  const { activityMed, activityPy } = GameMVC;
  for (const code of [A.SignIn, A.ActivityShop, A.NewOneYuanGifts, A.FifthOpenServerRecharge, A.WeekFund]) {
    activityMed.showViewByCode(code);
    await settle(1000);
    const view = activityMed.getViewByCode(code)!;
    const draw = () => {
      view.updateView();
      return texts(view);
    };
    const before = draw();
    const activity = activityPy.allActivityData[code]!;
    Object.assign(activity, { content: withTexts(activity.content) });
    expect([code, draw()]).toEqual([code, before]);
    activityMed.hideAllSubView();
  }
});
