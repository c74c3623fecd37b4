import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { settle, tap } from '../../engine/testing.ts';
import { RankConfig, type TabDefinition } from '../../ui/ranks/definitions.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { GuildInstanceChapterView } from './GuildInstanceChapterView.ts';
import { GuildInstancePy } from './GuildInstancePy.ts';
import { GuildInstanceView } from './GuildInstanceView.ts';
import './ranking.ts';
import { bossOf, lifeText, stagePages } from './stages.ts';

loadGenerated();

const stage = (id: number, more = {}) => ({ id, nextId: id + 1, zoneBossUnlock: 0, ...more });
let store: GuildInstancePy;

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  Object.assign(Config.pack, {
    t_guild_transcript: Object.fromEntries(
      Array.from({ length: 20 }, (_, index) => [index + 1, stage(index + 1)]),
    ),
    t_guild_transcript_ranking: {},
    t_creep: { 3: { heroId: 30 }, 5: { heroId: 50 } },
    t_hero: { 30: { code: 30 }, 50: { code: 50 } },
    t_vip: { 0: { guildTranscriptBuyTimes: 2 } },
  });
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
  GameMVC.playerPy = { playerInfoVO: { playerVip: { vipLevel: 0 } } } as never;
  GameMVC.loginPy = { isSelf: (id: number) => id === 7 } as never;
  store = GameMVC.guildInstancePy = new GuildInstancePy();
});

test('nine stages make a page, and one of another mode keeps its place', () => {
  expect(stagePages().map(({ length }) => length)).toEqual([9, 9, 2]);
  Config.pack.t_guild_transcript![4] = stage(4, { zoneBossUnlock: 1 }) as never;
  expect(stagePages().map(({ length }) => length)).toEqual([8, 9, 2]);
});

test.each([
  [{ creep1: '[3,0]', creep2: '[5,0]' }, 30],
  [{ creep1: '', creep3: '[3,1]', creep5: '[5,1]' }, 50],
])('of %j the boss is %i', (creeps, code) => {
  expect(bossOf(creeps as never)?.code).toBe(code);
});

test.each([
  [0, '0%'],
  [4.99, '??%'],
  [12.5, '12.5%'],
  [33.333, '33.33%'],
  [100, '100%'],
])('a life of %f percent reads %s', (life, text) => expect(lifeText(life, 100)).toBe(text));

test.each([
  [0, 0, 1],
  [9, 1, 1],
  // Everything is cleared: there is nothing to fight for.
  [20, 2, 0],
])('after %i stages the next one is on page %i', async (killedId, page, isLit) => {
  store.update({ killedId, num: 1 });
  const screen = layers.panelLayer.add(new GuildInstanceView());
  await settle();
  screen.updateView();
  await settle(1000);
  expect([screen.pages.curPage, Number(NoticeManager.isNoticeShow(NT.GUILD_INSTANCE))]).toEqual([
    page,
    isLit,
  ]);
});

test('news of the stage leave the player on the page that they look at; the next stage turns it', async () => {
  store.update({ killedId: 3 });
  const screen = layers.panelLayer.add(new GuildInstanceView());
  const hear = async (killedId: number) => {
    store.update({ killedId });
    screen.updateView();
    await settle(1000);
    return screen.pages.curPage;
  };
  await settle();
  await hear(3);
  tap(screen.btn_next);
  await settle(1000);
  expect([await hear(3), await hear(4)]).toEqual([1, 0]);
});

test('the life of a boss who was just beaten is not that of the next one', () => {
  store.update({ killedId: 3 }, { sectionId: 3, killInfo: [], bossLifeInfo: [{ maxLife: 9 }] });
  expect(store.guildTranscriptBossInfo.bossLifeInfo).toEqual([]);
});

test('without challenges the player buys some, as far as their rank allows', async () => {
  const panel = layers.panelLayer.add(new GuildInstanceChapterView());
  await settle();
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  tap(panel.btn_challenge);
  expect(show.mock.lastCall?.[1]).toBe('BUY_TIMES');
  store.update({ purchasedNum: 2 });
  tap(panel.btn_challenge);
  expect([toast.mock.lastCall?.[0], show.mock.calls.length]).toEqual(['您今日可购买次数已达到上限', 1]);
});

test('whoever has done no damage stands behind the last', () => {
  const [ranks] = RankConfig.GUILD_COPY as readonly TabDefinition[];
  const killInfo = [
    { baseInfo: { playerId: 1 }, num: 90 },
    { baseInfo: { playerId: 2 }, num: 50 },
  ];
  store.upGuildTranscriptBossInfo = { killInfo, bossLifeInfo: [], sectionId: 1 };
  expect(ranks!.getRank!()).toEqual([{ rank: 3, key: 0 }]);
  killInfo.push({ baseInfo: { playerId: 7 }, num: 20 });
  expect(ranks!.getRank!()).toEqual([{ rank: 3, key: 20 }]);
});
