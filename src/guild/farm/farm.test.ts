import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverClock, serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { TopFarmBuild, TopFarmWork } from '../../data/enums/guild.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { topFarm } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { effectOf } from './buildings.ts';
import { GuildFarmInstitute } from './GuildFarmInstitute.ts';
import type { GuildFarmItem } from './GuildFarmItem.ts';
import { GuildFarmMainView } from './GuildFarmMainView.ts';
import { GuildFarmMediator, GuildFarmProcessor } from './GuildFarmMediator.ts';
import { GuildFarmPy } from './GuildFarmPy.ts';
import { GuildFarmRewardPanel } from './GuildFarmRewardPanel.ts';

loadGenerated();

const SELF = 7;
const WHEAT = 30_000_901;
const RIPE_TIME = 100;

let store: GuildFarmPy;
let sent: [message: string, body: any][];
let replies: Record<string, object>;
let toasts: string[];

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  serverClock.offset = 0;
  const skill = { type: 1, tab: 3, name: '', icon: '', desc: 'a$ +b', costs: '[[1,18,5]]', condition: 1 };
  Object.assign(Config.pack, {
    t_const: { TopFarmPlayerLandCount: { constValue: '2' } },
    t_item: { 30_000_921: { name: '小麦', icon: 'nc_xiaomai', type: 26 } },
    t_topFarm_seed: {
      [WHEAT]: { ripeTime: RIPE_TIME, crop: '[[3,30000921,4]]', plant_img: 'mhnc_img_zw_xiaomai' },
    },
    t_topFarm_fruit: { 30_000_921: { rewards: '[[1,18,7]]', flag: 0, eventDesc: '' } },
    t_topFarm_farm: Object.fromEntries(
      [9, 12, 15].map((land, i) => [i + 1, { farmLevel: i + 1, land, costs: '[[1,18,5]]' }]),
    ),
    t_topFarm_market: { 1: { upPercent: 0 }, 2: { upPercent: 55 } },
    t_topFarm_research: { 1: { skillLevel: 2 } },
    t_topFarm_building: { 1: { desc: '[["x%s"],["%a"],["end"]]' }, 2: { desc: '[["x%s"],["%a"]]' } },
    t_topFarm_research_skill: {
      1: { ...skill, level: 1, ripeTimeRatio: 0 },
      2: { ...skill, level: 2, ripeTimeRatio: 0, condition: 2 },
      3: { ...skill, type: 2, level: 1, ripeTimeRatio: 100 },
      4: { ...skill, type: 3, level: 1, ripeTimeRatio: 500 },
    },
  });
  sent = [];
  replies = {};
  toasts = [];
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (_pkg: string, message: string, body: object) => {
    sent.push([message, body]);
    return replies[message] ?? {};
  }) as never);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void toasts.push(String(text)));
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'playUniqueEffect').mockResolvedValue();
  GameMVC.playerPy = {
    playerInfoVO: { playerId: SELF, playerMoney: [] },
    publicInfos: { get: async () => undefined },
  } as never;
  GameMVC.loginPy = { isSelf: (id: number) => id === SELF } as never;
  GameMVC.guildPy = { isInGuild: () => true, isManager: true } as never;
  GameMVC.shopPy = { curShopType: 0 } as never;
  GameMVC.backpackPy = {
    getInfoByCode: () => ({ haveNum: 0 }),
    getInfoByTypeCodeNum: () => ({ haveNum: 100 }),
    checkEnough: () => true,
    getItemsBySubType: () => [],
    handleClientReward: vi.fn(),
  } as never;
  store = GameMVC.guildFarmPy = new GuildFarmPy();
  facade().removeMediator(GuildFarmMediator.N);
  facade().registerMediator(new GuildFarmMediator());
  GuildFarmProcessor.registerAll();
});

const planted = (pos: number, age: number, more: Partial<topFarm.LandInfo> = {}): topFarm.LandInfo => ({
  pos,
  playerId: SELF,
  seedCode: WHEAT,
  plantDt: serverTime() - age,
  ...more,
  stealList: more.stealList ?? [],
});

test.each([
  ['nothing', '', 100],
  ['what does not concern crops', '{"1":1}', 100],
  ['the first of two skills for it', '{"3":1,"2":1}', 90],
])('after learning %s crops take their time', (_what, skills, seconds) => {
  store.updateSkills({ resetNum: 1, skills });
  store.updateLand([planted(1, seconds), planted(2, seconds - 1), planted(3, 999, { seedCode: 1 })]);
  expect([1, 2, 3].map(pos => store.getLand(pos)!.stage)).toEqual([2, 1, 1]);
  expect(store.hasRipePlots()).toBe(true);
});

const open = async (...land: topFarm.LandInfo[]) => {
  store.updateLand(land);
  facade().showSubView(GuildFarmMediator.N, 'MAIN');
  await settle();
  const screen = layers.mainLayer.children.find(child => child instanceof GuildFarmMainView)!;
  const cells = screen.gp_cells.children as GuildFarmItem[];
  return { screen, at: (pos: number) => cells.find(cell => cell.pos === pos)! };
};

test('plots show how far they are, and locked ones which level opens them', async () => {
  const { at } = await open(
    { pos: 1, stealList: [] },
    planted(2, 50),
    planted(3, 51),
    planted(4, 100),
    planted(5, 200, { stealList: [SELF] }),
  );
  expect([2, 3, 4].map(pos => at(pos).img_plant.source)).toEqual([
    'mhnc_img_zw01_png',
    'mhnc_img_zw02_png',
    'mhnc_img_zw_xiaomai_png',
  ]);
  expect([1, 2, 4, 5].map(pos => at(pos).img_work.source)).toEqual([
    'mhnc_img_kongxian_png',
    undefined,
    'mhnc_img_kecaiji_png',
    undefined,
  ]);
  store.updateLand(Array.from({ length: 9 }, (_, i) => ({ pos: i + 1, stealList: [] })));
  await settle();
  expect([9, 10, 12, 13].map(pos => at(pos).gp_lock.visible)).toEqual([false, true, true, false]);
  expect(at(10).lb_lock.text).toBe('农场2级解锁');
});

test('a crop ripens before the eyes of the player', async () => {
  const { screen, at } = await open(planted(1, 98));
  expect(texts(screen.list_own)).toContain('0分02秒');
  advance(2500);
  await settle();
  expect([at(1).img_plant.source, texts(screen.list_own).includes('已成')]).toEqual([
    'mhnc_img_zw_xiaomai_png',
    true,
  ]);
});

test('a tap does what the plot needs, as long as the player may', async () => {
  const thirsty = planted(1, 5, { nEvent: TopFarmWork.Water });
  const { at } = await open(thirsty, { ...thirsty, pos: 2 }, planted(9, 100), { pos: 16, stealList: [] });
  tap(at(1).img_work);
  await settle();
  expect([sent, toasts]).toEqual([[], ['今日务农次数已全部用完，请明天再来。']]);
  store.farmInfo.workTimes = 1;
  tap(at(2).img_work);
  await settle();
  tap(at(9).img_plant);
  await settle();
  tap(at(16).img_work);
  await settle();
  expect(sent).toEqual([
    ['FarmWork', { id: TopFarmWork.Water, pos: 2 }],
    ['Collect', { pos: 9 }],
  ]);
  expect(toasts.at(-1)).toBe('每人最多同时种植2块地');
});

test('the field is empty while a panel lies over it', async () => {
  const { screen } = await open(planted(1, 5));
  tap(screen.btn_center);
  await settle(1000);
  expect(screen.gp_plots.visible).toBe(false);
  facade().hideSubView(GuildFarmMediator.N, 'CENTER');
  await settle(1000);
  expect(screen.gp_plots.visible).toBe(true);
});

test('who looks at a building sees that another leader has raised it', async () => {
  facade().showSubView(GuildFarmMediator.N, 'CENTER');
  await settle(1000);
  facade().sendNotification('topFarm.BuildLevelChangeP', { buildLevel: { farmLevel: 2 } });
  expect(texts(layers.panelLayer)).toContain('2级农场');
});

test('buildings tell what they give, and what the next level adds', () => {
  const lines = (type: TopFarmBuild) => effectOf(type).map(({ text }) => text);
  expect(lines(TopFarmBuild.Farm)).toEqual(['x9', ' +3\n', 'end\n']);
  expect(lines(TopFarmBuild.Market)).toEqual(['x0%', ' +5.5%\n']);
  store.updateBuildLevel({ farmLevel: 3, marketLevel: 2 });
  expect(lines(TopFarmBuild.Farm)).toEqual(['x15', '\n', 'end\n']);
  expect(store.getMarketUpPercent()).toBe(1.055);
});

test('skills wait for the research centre, and a reset for something to forget', async () => {
  store.updateSkills({ resetNum: 2, skills: '{"1":1}' });
  const screen = layers.panelLayer.add(new GuildFarmInstitute());
  await settle();
  screen.updateView();
  await settle();
  tap(screen.btn_reset);
  tap(screen.tabs.cellAt(2)!);
  await settle();
  expect(texts(screen.list_skills)).toEqual(expect.arrayContaining(['研究所2级解锁', '0/1']));
  expect([toasts, sent]).toEqual([['当前页签未学习任何技能'], []]);
});

test('a harvest that was brought in is claimed once, however its panel is closed', async () => {
  for (let times = 0; times < 2; times++)
    store.offerHarvest('{"rewards":[{"type":3,"code":30000921,"num":4}]}', 'id');
  await settle(1000);
  const panel = layers.panelLayer.children.find(child => child instanceof GuildFarmRewardPanel)!;
  expect(panel.gp_rewards.numChildren).toBe(1);
  panel.hide();
  await settle(1000);
  expect(sent).toEqual([['GetAutoCollectReward', { uuid: 'id' }]]);
});
