import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { playGame } from '../../../sample/playGame.ts';
import { attrOf, HeroSpiritPy } from './HeroSpiritPy.ts';

const SOUL = 7;
const held = { [SOUL]: 2 } as Record<number, number>;
let heroSpiritPy: HeroSpiritPy;

const page = (code: number, chapterId: number, num: number, condition?: number[]) => ({
  code,
  chapterId,
  firstCode: condition ? 1 : 0,
  condition: JSON.stringify(condition ?? []),
  costs: JSON.stringify([[3, SOUL, num]]),
  attr: '[[1,10]]',
});

/** Activates pages: code and stars. */
async function load(...pages: [code: number, level: number][]): Promise<void> {
  const coreInfo = pages.map(([code, level]) => ({ code, level }));
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ info: { coreInfo, targeted: [] } });
  await heroSpiritPy.GetHeroSpiritInfo();
}

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  Object.assign(Config.pack, {
    t_hero_spirit_chapter: { 1: { id: 1, img: '' }, 2: { id: 2, img: '' } },
    t_hero_spirit: { 1: page(11, 1, 1, [0, 0, 0]), 2: page(12, 1, 3), 3: page(21, 2, 1, [30, 1, 2]) },
    t_hero_spirit_upstar_costs: {
      1: { code: 11, level: 1, costs: '[]', attr: '[[1,5],[2,1]]' },
      2: { code: 11, level: 2, costs: '[]', attr: '[[1,5]]' },
    },
  });
  GameMVC.playerPy = { playerInfoVO: { level: 30 } } as never;
  GameMVC.backpackPy = { getItemNumByCode: (code: number) => held[code] ?? 0 } as never;
  heroSpiritPy = new HeroSpiritPy();
});

test('a chapter opens by level and by the pages of another one', async () => {
  const [first, second] = Config.heroSpiritChapterConfig();
  await load([11, 0]);
  expect([heroSpiritPy.judgeLock(first!).isOpen, heroSpiritPy.judgeLock(second!).isOpen]).toEqual([
    true,
    false,
  ]);
  await load([11, 0], [12, 0]);
  expect(heroSpiritPy.judgeLock(second!)).toMatchObject({ hasLevel: true, hasPages: true, isOpen: true });
  GameMVC.playerPy.playerInfoVO.level = 29;
  expect(heroSpiritPy.judgeLock(second!)).toMatchObject({ hasLevel: false, hasPages: true, isOpen: false });
});

test('a chapter tells of a page that can be activated, not of stars', async () => {
  const [first] = Config.heroSpiritChapterConfig();
  await load();
  expect(heroSpiritPy.checkChaterNotice(first!)).toBe(true);
  await load([11, 1]);
  expect(heroSpiritPy.checkChaterNotice(first!)).toBe(false);
});

test('stars add up', async () => {
  await load([11, 2], [12, 0]);
  expect(heroSpiritPy.getAllLevelInfo()).toBe(4);
  expect(heroSpiritPy.totalAttributes()).toEqual([
    [1, 30],
    [2, 1],
  ]);
  const first = Config.heroSpiritConfigByCode(11)!;
  expect([0, 1, 2].map(stars => attrOf(first, stars))).toEqual([
    [[1, 10]],
    [
      [1, 15],
      [2, 1],
    ],
    [
      [1, 20],
      [2, 1],
    ],
  ]);
});

test('a page that takes several souls tells how many of each', async () => {
  const game = await playGame();
  for (const row of Object.values(game.world.tables.t_hero_spirit!))
    row.costs = '[[3,30000031,2],[3,30000032,25],[3,30000033,50],[3,30000034,75]]';
  const view = await game.open('HeroSpiritMediator', 'UP_STAR_PANEL', { code: 1 });
  const { gp_costs, btn_operate } = view.list_pages.cellAt(0) as any;
  const ends = gp_costs.children.map(({ blb_num }: any) => blb_num.localToStage(blb_num.width, 0).x);
  const nexts = [...gp_costs.children.slice(1), btn_operate].map(next => next.localToStage(0, 0).x);
  expect(ends.filter((end: number, index: number) => end > nexts[index])).toEqual([]);
});
