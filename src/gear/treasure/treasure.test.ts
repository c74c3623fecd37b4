import { expect, test } from 'vitest';
import { settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { openThing, replies, startThings } from '../testing.ts';
import type { HeroTreasurePeiYangView } from './HeroTreasurePeiYangView.ts';

loadGenerated();

test('jewels are set into open places and raised to their last level', async () => {
  const level = (type: number, at: number) => ({
    type,
    level: at,
    attr: `[[${type},${at}000000]]`,
    costs: '[]',
  });
  const rows = [1, 2, 3, 4].flatMap(type => [0, 1, 2].map(at => level(type, at)));
  const { store, sent, toasts } = startThings({
    t_treasure: { 5: { code: 5, level: 0 } },
    t_treasure_jewel_unlock: { 3: { unlockLevel: 40 } },
    t_treasure_jewel_upgrade: Object.fromEntries(rows.entries()),
  });
  const treasure = (jewelLevel: string) => ({ uuid: 't', code: 5, heroUuid: 'hero', jewelLevel });
  store.updateTreasureInfo([treasure('{"1":1}')]);
  const view = openThing<HeroTreasurePeiYangView>('TREASURE_PEIYANG', { vo: store.AllTreasureInfo.get('t') });
  const socket = (type: number) => view.gp_sockets.children[type - 1]!;
  expect(texts(view)).toEqual(expect.arrayContaining(['LV 40', '当前属性：1级', '下级属性：2级']));
  tap(socket(3));
  expect(toasts).toEqual(['英雄40级解锁']);
  replies.TreasureInlayUpGrade = { treasure: treasure('{"1":1,"2":1}') };
  tap(socket(2));
  tap(socket(2));
  await settle();
  expect(view.curType).toBe(1);
  replies.TreasureInlayUpGrade = { treasure: treasure('{"1":1,"2":2}') };
  tap(socket(2));
  tap(view.btn_upgrade);
  await settle();
  expect(sent).toEqual(['TreasureInlayUpGrade t 2', 'TreasureInlayUpGrade t 2']);
  expect([view.lb_next.text, view.btn_upgrade.visible]).toEqual(['已满级', false]);
});
