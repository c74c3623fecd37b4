import { beforeEach, expect, test } from 'vitest';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { openThing, startThings } from '../testing.ts';
import type { HeroThingMainView } from './HeroThingMainView.ts';

loadGenerated();

const relic = (color: number) => ({
  code: 90 + color,
  name: '圣杯',
  color,
  subType: color,
  sectionLevel: 1,
  sectionMax: 5,
  baseAttr: '[[1,1000000,1,3]]',
  sectionAttr: '[[16,10]]',
});
const piece = { color: 7, suitType: 5, professionSuit: 2, baseAttr: '', type: 1 };

const tables = {
  t_hero_artifact: { 94: relic(4), 95: relic(5) },
  t_hero_artifact_baptize: { 1: { color: 5, attrType: 1, attr: '[[1,1000000]]', maxValue: 9 } },
  t_hero_equip: { 1: { ...piece, code: 1 } },
  t_hero_equip_suit: {
    1: { type: 5, num: 2, professionType: 2, talent: '', attrAdd: '[[1,1000000]]' },
    2: { type: 5, num: 4, professionType: 2, talent: '[[7,0]]' },
  },
  t_skill_base: { 7: { name: '星火', desc: '点燃敌人' } },
  t_treasure: {
    1: { code: 1, level: 0, resonateLevel: 0 },
    2: { code: 2, level: 3, resonateLevel: 1, resonateAttr: '[[1,5000000]]' },
    3: { code: 3, level: 6, resonateLevel: 2 },
  },
  t_treasure_jewel_unlock: { 4: { unlockLevel: 99 } },
};

let player: ReturnType<typeof startThings>;
beforeEach(() => {
  player = startThings(tables);
});

const open = (entityType: number, vo: object, source: number) =>
  openThing<HeroThingMainView>('MAIN', { entityType, vo, hero: player.hero, source });
const shown = (view: HeroThingMainView) => texts(view).join('|');

test('what can be done with a relic depends on where it is shown, and on its quality', () => {
  const { HANDBOOK, HERO, MUTI_TEAM } = VIEW_SOURCE;
  const held = (code: number) => ({ code, level: 0, uuid: 'r', baptizeAttr: '{"1":3000000}' });
  const facts = (view: HeroThingMainView) => {
    const text = shown(view);
    view.hide();
    return [
      text.includes('洗炼属性'),
      text.includes('升星属性'),
      view.btn_lock.visible,
      text.includes('洗 炼'),
    ];
  };
  expect(facts(open(9, { code: 95, level: 0 }, HANDBOOK))).toEqual([false, false, false, false]);
  expect(facts(open(9, held(95), HERO))).toEqual([true, true, true, true]);
  // Too plain to be washed.
  expect(facts(open(9, held(94), HERO))).toEqual([true, true, false, false]);
  expect(facts(open(9, held(95), MUTI_TEAM))).toEqual([true, true, false, false]);
  expect(shown(open(9, held(95), HERO))).toContain('+1 对牧师攻击');
});

test('the suit of another profession stays grey, however many pieces are worn', () => {
  const worn = [1, 2, 3, 4].map(uuid => ({ uuid: String(uuid), code: 1, heroUuid: 'hero' }));
  player.store.updateEquipInfo(worn);
  const text = () => {
    const view = open(8, player.store.AllEquipInfo.get('1')!, VIEW_SOURCE.HERO);
    const all = shown(view);
    view.hide();
    return all;
  };
  expect(text()).toContain('职业套装属性（法师）\n   +1 攻击（穿戴2件激活）');
  Object.assign(player.hero.config!, { profession: 2 });
  expect(text()).not.toContain('（穿戴2件激活）');
  expect(text()).toContain('星火|点燃敌人（穿戴4件激活）');
});

test.each([
  ['{"1":4,"2":4,"3":9}', '全身宝石等级达到3级可激活'],
  ['{"1":4,"2":4,"3":9,"4":5}', '宝石共鸣(1级)(下级共鸣于全身宝石6级解锁)\n   +5 攻击'],
])('four jewels resonate at the level of the weakest: %s', (jewelLevel, expected) => {
  player.store.updateTreasureInfo([{ uuid: 't', code: 1, heroUuid: 'hero', jewelLevel }]);
  const text = shown(open(11, player.store.AllTreasureInfo.get('t')!, VIEW_SOURCE.HERO));
  expect(text).toContain(expected);
  expect(text).toContain('99级解锁');
});
