import { vi } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import type { gameDef } from '../gen/messages.ts';
import { HeroPy } from './HeroPy.ts';

/** What the server answers, by message. */
export const replies: Record<string, object | undefined> = {};

export const message = (uuid: string, code: number, more: Partial<gameDef.Hero> = {}): gameDef.Hero =>
  ({
    uuid,
    code,
    level: 1,
    starLevel: code % 100,
    attr: '{"1":10000000}',
    skillList: [],
    resonate: [],
    artifactResonate: [],
    resonateLevelList: [],
    ...more,
  }) as gameDef.Hero;

/** Codes end in the stars; the digit before them is the race. */
const kind = (code: number, more: object = {}) => ({
  code,
  name: `h${code}`,
  initStar: code % 100,
  race: Math.floor(code / 100) % 10,
  subType: Math.floor(code / 100),
  profession: 1,
  maxLevel: 100,
  color: 5,
  isStar: 1,
  skillUnlock: '[0,0,1]',
  ...more,
});

/** A store with a rich player, a handful of kinds of heroes, and a server that answers with `replies`. */
export function startHeroes(): HeroPy {
  vi.restoreAllMocks();
  startShell();
  for (const name of Object.keys(replies)) delete replies[name];
  const codes = [104, 105, 106, 115, 204, 205, 305];
  Object.assign(Config.pack, {
    t_hero: Object.fromEntries(codes.map(code => [code, kind(code)])),
    t_hero_upstar_costs: {},
    t_hero_section: {
      1: { id: 1, level: 10, costs: '[[1,2,50]]', attr: '[]' },
      2: { id: 2, level: 20, costs: '[]', attr: '[]' },
    },
    t_hero_upgrade_costs: Object.fromEntries(
      [1, 9, 10].map(level => [level, { costs: '[[3,30000001,5],[1,2,50]]' }]),
    ),
    t_unlock: { 3: { condition: '[0,99]' }, 4: { condition: '[1,5]' } },
    t_const: {},
  });
  const send = async (_package: string, name: string) => replies[name];
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send);
  Utils.UnlockMgr.clearCacheByType([0, 1]);
  const money: Record<number, number> = { 30000001: 1000, 2: 1000 };
  const enough = (costs: readonly (readonly number[])[]) =>
    costs.every(([, code = 0, num = 0]) => (money[code] ?? 0) >= num);
  GameMVC.playerPy = { playerInfoVO: { level: 30, playerVip: { vipLevel: 0 }, playerMoney: {} } } as never;
  GameMVC.backpackPy = {
    money,
    checkEnough: enough,
    checkMultiTeamTips: () => undefined,
    checkHeroInTeam: () => undefined,
    getInfoByCode: () => ({ info: { icon: 'x' }, haveNum: 1 }),
  } as never;
  const things = { AllEquipInfo: new Map(), AllArtiInfo: new Map(), AllTreasureInfo: new Map() };
  const nothing = new Map();
  const others = { allPetByUuid: nothing, allMagicalArtifactByUuid: nothing };
  Object.assign(GameMVC, { heroThingPy: things, petPy: others, magicalArtifactPy: others });
  GameMVC.dungeonPy = { heroDict: new Map() } as never;
  return (GameMVC.heroPy = new HeroPy());
}
