import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { advance, texts } from '../../engine/testing.ts';
import type { gameDef } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { startThings } from '../testing.ts';
import { HeroThingMasterView } from './HeroThingMasterView.ts';

loadGenerated();

const GOLD = 7;

test('the weakest piece decides the tier; the quenched suit of another profession wakes no skill', () => {
  const types = [1, 2, 3, 4];
  const piece = (type: number, professionSuit: number) => ({
    type,
    color: GOLD,
    suitType: 5,
    professionSuit,
  });
  const tier = (type: number, level: number, showLevel: number) => ({ type, level, showLevel, attr: '[]' });
  const { store } = startThings({
    t_hero_equip: Object.fromEntries(types.map(type => [type, piece(type, 2)])),
    t_hero_equip_master: { 1: tier(1, 30, 1), 2: tier(1, 40, 2), 3: tier(3, 2, 1) },
    t_hero_equip_suit: { 1: { type: 5, num: 4, talent: '[[8,0],[9,1]]' } },
    t_skill_base: { 8: { name: '一', desc: '第一招' }, 9: { name: '二', desc: '第二招' } },
  });
  const wear = (levels: number[]) =>
    store.updateEquipInfo(
      levels.map((level, i): gameDef.HeroEquip => ({
        uuid: `${i}`,
        code: types[i]!,
        level,
        heroUuid: 'hero',
      })),
    );
  wear([40, 40, 35, 50]);
  const view = new HeroThingMasterView();
  PopUpManager.addPopUp({ obj: view, effectType: 0 });
  view.updateView({ heroUuid: 'hero' });
  advance(50);
  const shown = () => texts(view).join('|');
  expect(shown()).toContain('强化大师1级|无属性');
  expect(shown()).toContain('(全身装备强化至40级)');
  expect(shown()).toMatch(/40\/40.*40\/40.*35\/40.*50\/40/);
  expect(view.lb_conditionName.visible).toBe(false);
  wear([40, 40, 40, 50]);
  view.updateView({});
  expect(shown()).toContain('强化大师2级(已满级)');
  expect(view.gp_attrs.numChildren).toBe(1);

  // With an empty slot, nothing is reached.
  GameMVC.heroThingPy.AllEquipInfo.get('3')!.heroUuid = '';
  view.updateView({});
  expect(shown()).toContain('强化大师0级|无属性');
  expect(shown()).toContain('(全身装备强化至30级)');
  GameMVC.heroThingPy.AllEquipInfo.get('3')!.heroUuid = 'hero';

  view.tabbar_top.selectedIndex = 2;
  view.updateView();
  expect(shown()).toContain('第一招');
  expect(view.lb_conditionName.visible).toBe(true);
});
