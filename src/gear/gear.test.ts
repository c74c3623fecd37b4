import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { VIEW_SOURCE } from '../data/display/screens.ts';
import { advance, settle, tap, texts } from '../engine/testing.ts';
import type { gameDef } from '../gen/messages.ts';
import { loadGenerated } from '../../tools/generated.ts';
import type { HeroThingMainView } from './detail/HeroThingMainView.ts';
import { HeroThingMediator } from './HeroThingMediator.ts';
import type { HeroThingPy } from './HeroThingPy.ts';
import { openThing, replies, startThings } from './testing.ts';

loadGenerated();

const GOLD = 2;
const steps = (type: string) =>
  Object.fromEntries(
    [0, 1, 2].map(level => [
      level,
      {
        code: 11,
        level,
        attr: level ? `[[1,${level}000000]]` : '[]',
        costs: `[[1,${GOLD},${level * 10}]]`,
        type,
      },
    ]),
  );

const tables = {
  t_hero_equip: {
    11: { code: 11, name: '长剑', type: 1, color: 4, suitType: 5, baseAttr: '[[1,9000000]]', desc: '' },
    12: { code: 12, name: '铠甲', type: 2, color: 7, suitType: 6, professionSuit: 1 },
    13: { code: 13, name: '战靴', type: 3, color: 7, suitType: 6, professionSuit: 2 },
  },
  t_hero_equip_upgrade_costs: steps('upgrade'),
  t_hero_equip_enchant_costs: {},
  t_hero_equip_quenchce_costs: {},
  t_hero_equip_suit: {
    1: { type: 5, num: 2, professionType: 1, talent: '', attrAdd: '[[1,2000000]]' },
    2: { type: 5, num: 4, professionType: 1, talent: '', attrAdd: '[[2,3000000]]' },
  },
  t_hero_equip_master: {
    1: { type: 1, level: 10, showLevel: 1 },
    2: { type: 1, level: 30, showLevel: 2 },
    3: { type: 3, level: 1, showLevel: 1 },
  },
  t_hero_equip_compound: { 1: { id: 1, type: 1, color: 4, num: 4, costs: '[]', rewards: '[]' } },
  t_hero_derma: {
    1: { code: 1, subType: 7, costs: `[[1,${GOLD},999]]` },
    2: { code: 2, subType: 7, costs: `[[1,${GOLD},1]]` },
  },
};

const equip = (uuid: string, code: number, more: Partial<gameDef.HeroEquip> = {}) => ({
  uuid,
  code,
  num: 1,
  ...more,
});

let player: ReturnType<typeof startThings>;
let store: HeroThingPy;

beforeEach(() => {
  player = startThings(tables, { [GOLD]: 15 });
  store = player.store;
});

test('full lists replace what is held, rewards and costs change single stacks', () => {
  const held = () => [...store.AllEquipInfo.values()].map(({ uuid, num }) => `${uuid}${num}`);
  store.updateEquipInfo([equip('a', 11, { num: 3 }), equip('b', 11)]);
  store.updateEquipInfo([equip('a', 11, { num: 5 })], false);
  expect(held()).toEqual(['a5', 'b1']);
  expect(NoticeManager.isNoticeShow(NT.HERO_THING_COMPOUND)).toBe(true);
  const rewards = [equip('a', 11, { num: 8 }), equip('c', 11, { num: 2 })];
  expect(store.getEquipDifference(rewards).map(({ num }) => num)).toEqual([3, 2]);
  store.deleteEquipInfo([{ equipUuid: 'a', num: 9 }]);
  expect(held()).toEqual(['b1']);
  expect(NoticeManager.isNoticeShow(NT.HERO_THING_COMPOUND)).toBe(false);
  store.updateEquipInfo([]);
  expect(held()).toEqual([]);
  store.updateArtifactInfo([{ uuid: 'r', code: 1, skillList: [] }]);
  store.updateArtifactInfo([{ uuid: 's', code: 1, skillList: [] }]);
  expect([...store.AllArtiInfo.keys()]).toEqual(['r', 's']);
});

test('a master is as good as the weakest of four pieces; quenching asks for the suit of one profession', () => {
  const wear = (levels: number[], codes = [12, 12, 12, 12]) =>
    store.updateEquipInfo(
      levels.map((level, i) => equip(String(i), codes[i]!, { level, quenchceLevel: 1, heroUuid: 'hero' })),
    );
  wear([40, 40, 40]);
  expect(store.getMasterLevel('hero', 1)).toBe(0);
  wear([30, 30, 30, 12]);
  expect(store.getMasterLevel('hero', 1)).toBe(1);
  expect(store.getMasterLevel('hero', 3, true)).toBe(1);
  wear([30, 30, 30, 30], [12, 12, 12, 13]);
  expect(store.getMasterLevel('hero', 1)).toBe(2);
  expect([store.getMasterLevel('hero', 3), store.getMasterLevel('hero', 3, true)]).toEqual([1, 0]);
});

test('a skin calls as long as the first one of the hero that could be had is not owned', () => {
  const info = player.hero;
  const isLit = () => {
    NoticeManager.updateNotice(NT.HERO_DERMA, { info });
    return NoticeManager.isNoticeShow(NT.HERO_DERMA);
  };
  expect(isLit()).toBe(true);
  store.updateDermaInfo([{ uuid: 'd', code: 1 }], false);
  expect(isLit()).toBe(false);
});

const open = (vo: object, source: number) =>
  openThing<HeroThingMainView>('MAIN', { entityType: 8, vo, hero: player.hero, source });

test('a strengthened copy leaves its stack, and the screen stays with it', async () => {
  store.updateEquipInfo([equip('stack', 11, { num: 3, heroUuid: 'hero' })]);
  const view = open(store.AllEquipInfo.get('stack')!, VIEW_SOURCE.HERO);
  const shown = () => texts(view).join('|');
  expect(shown()).toContain('强化属性\n   无');
  expect(shown()).toContain('+2 攻击（穿戴2件激活）');
  const button = () => view.gp_attr.children[0] as any;
  replies.HeroEquipUpGrade = {
    heroEquip: equip('stack', 11, { num: 2 }),
    newHeroEquip: equip('one', 11, { level: 1 }),
  };
  tap(button().row_upgrade.btn_step);
  tap(button().row_upgrade.btn_step);
  await settle();
  expect(player.sent).toEqual(['HeroEquipUpGrade stack 1']);
  expect(shown()).toContain('强化属性\n   +1 攻击');
  // The next step costs more than there is.
  GameMVC.backpackPy.checkEnough = () => false;
  tap(button().row_upgrade.btn_step);
  await settle();
  expect(player.sent).toHaveLength(1);
});

test('what is only shown can be neither worn nor improved; a free piece can be put on', async () => {
  const only = open({ code: 11, level: 0 }, VIEW_SOURCE.HANDBOOK);
  expect([only.gp_btns.visible, only.btn_lock.visible, only.cu_resBar.visible]).toEqual([
    false,
    false,
    false,
  ]);
  only.hide();
  advance(1000);
  const { SELECT } = HeroThingMediator.SV;
  GameMVC.heroThingMed.showSubView(SELECT, { entityType: 8, heroUuid: 'hero', type: 1 });
  expect(player.toasts).toEqual(['无替换的装备']);
  store.updateEquipInfo([
    equip('weak', 11, { fightCap: 1 }),
    equip('good', 11, { fightCap: 9 }),
    equip('other', 12),
  ]);
  const picker = openThing<any>('SELECT', { entityType: 8, heroUuid: 'hero', type: 1 });
  expect(picker.list_things.shownCells.map(({ data }: any) => data.uuid)).toEqual(['good', 'weak']);
  tap(picker.list_things.cellAt(0));
  advance(1000);
  const view = GameMVC.heroThingMed.getSubView<HeroThingMainView>(HeroThingMediator.SV.MAIN)!;
  replies.HeroEquipPutOn = { heroEquipList: [equip('good', 11, { heroUuid: 'hero' })] };
  tap(view.btn_replace);
  await settle();
  expect(player.sent).toEqual(['HeroEquipPutOn good hero 1']);
  expect([view.stage, picker.stage]).toEqual([undefined, undefined]);
  expect(store.getHeroEquips('hero')).toHaveLength(1);
});
