import { beforeEach, expect, test } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { startShell } from '../../app/testing.ts';
import { Config } from '../../data/Config.ts';
import { EPropType, ITEM_TYPE } from '../../data/enums/economy.ts';
import { advance, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { UsePropPanel } from '../../ui/items/amounts.ts';
import { BackpackPy } from '../BackpackPy.ts';
import { CommonChosePanel } from './CommonChosePanel.ts';
import { arrange, bagTabs } from './tabs.ts';

const item = (id: number, type: number, color: number, more = {}) => ({
  id,
  type,
  color,
  name: `${id}`,
  ...more,
});

beforeEach(() => {
  loadGenerated();
  startShell();
  const rows = [
    item(1, EPropType.EPropTypeGemeral, 2),
    item(2, EPropType.EPropTypeGemeral, 5),
    item(3, EPropType.EPropTypeGem, 1),
    item(4, EPropType.EPropTypeChip, 4, { effectEx: 10, effect: '[[4,41000001,1]]' }),
    item(5, EPropType.EPropTypeChip, 4, { effectEx: 10, effect: '[]' }),
    item(6, EPropType.EPropTypeGemeral, 6, { showInPropWarehouse: 0 }),
  ];
  Object.assign(Config.pack, {
    t_item: Object.fromEntries(rows.map(row => [row.id, row])),
    t_hero: { 41000001: { initStar: 5 } },
  });
  GameMVC.guajiPy = { treasures: { AllMapInfo: new Map() } } as never;
  GameMVC.playerPy = { playerInfoVO: { playerVip: { vipLevel: 0 }, playerMoney: {} } } as never;
  GameMVC.backpackPy = new BackpackPy();
  GameMVC.backpackPy.updateItemInfo([
    { code: 1, num: 9 },
    { code: 2, num: 1 },
    { code: 2, num: 7, expiredDt: 99 },
    { code: 3, num: 3 },
    { code: 4, num: 4 },
    { code: 5, num: 12 },
    { code: 6, num: 1 },
  ]);
});

const shown = (type: number, chip?: object): string[] => {
  const tab = bagTabs[type]!;
  return arrange(tab, tab.getAllInfo(), chip as never).map(({ code, num }) => `${code}x${num}`);
};

test('items stand by worth, each expiry for itself; pieces that suffice come first', () => {
  expect(shown(ITEM_TYPE.ITEM)).toEqual(['3x3', '2x7', '2x1', '1x9']);
  expect(shown(ITEM_TYPE.ITEM, { color: 5 })).toEqual(['2x7', '2x1']);
  expect(shown(ITEM_TYPE.CHIP)).toEqual(['5x12', '4x4']);
});

test('no more can be used than there is, however it is typed', () => {
  const used: number[] = [];
  const panel = new UsePropPanel({ code: 1, btnFunc: ({ num }) => used.push(num) });
  PopUpManager.addPopUp({ obj: panel, effectType: 0 });
  advance(50);
  panel.ed_num.text = '';
  panel.ed_num.type('50');
  expect(panel.ed_num.text).toBe('9');
  tap(panel.btn_sub);
  tap(panel.btn_confirm);
  advance(50);
  expect(used).toEqual([8]);
});

test('things are picked until there are enough; locked ones never', () => {
  const things = { a: { code: 1 }, b: { code: 2 }, c: { code: 3, isLocked: true, entityType: 8 } };
  const selectUuids: string[] = [];
  const panel = new CommonChosePanel({
    getInfos: () => new Map(Object.entries(things)),
    selectUuids,
    isOnlyCode: true,
    checkFull: chosen => chosen.length >= 1,
  });
  let result: unknown;
  PopUpManager.addPopUp({ obj: panel, effectType: 0, closeCB: chosen => (result = chosen) });
  advance(50);
  const pick = (index: number) => tap(panel.list_things.cellAt(index)!);
  pick(2);
  pick(1);
  pick(0);
  expect(selectUuids).toEqual(['b']);
  pick(1);
  pick(0);
  tap(panel.btn_confirm);
  advance(50);
  expect(result).toBe(selectUuids);
  expect(selectUuids).toEqual(['a']);
});
