import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { history } from '../app/history.ts';
import { layers } from '../app/layers.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { settle, tap } from '../engine/testing.ts';
import type { ButtonEntry } from './buttons/entry.ts';
import { MainBtnConfig } from './MainBtnConfig.ts';
import { MainMediator } from './MainMediator.ts';

const player = { level: 1, exp: 0, playerVip: { vipLevel: 0 }, playerMoney: {} };
const offers = MainBtnConfig.groups.find(({ part }) => part === 'gp_top_right')!.entries as ButtonEntry[];
const DOTS = 900_000;
let main: MainMediator;

/** The city with as many offers. */
async function enter(count: number): Promise<void> {
  for (const { entries } of MainBtnConfig.groups)
    for (const entry of entries as ButtonEntry[])
      Object.assign(entry, { isOpenCheck: () => offers.includes(entry) && offers.indexOf(entry) < count });
  for (const [index, entry] of offers.entries())
    Object.assign(entry, { unlockModule: undefined, updateFunc: undefined, noticeType: () => DOTS + index });
  main.showSubView(MainMediator.SV.MAIN);
  history.lastEvent = 'CITY';
  notify(CN.CHANGE_STYLE, 65535);
  await settle(1000);
}

beforeEach(() => {
  loadGenerated();
  startShell();
  GameMVC.playerPy = { playerInfoVO: player, GetPlayerInfo: () => {} } as never;
  GameMVC.guajiPy = { mines: { updateNotice: () => {} } } as never;
  vi.spyOn(GameRootLayer.gameLayer, 'onEnterMain').mockReturnValue(undefined);
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue(undefined);
  facade().removeMediator(MainMediator.N);
  facade().registerMediator((main = new MainMediator()));
});

test('offers come in pages, and a dot tells of one on another page', async () => {
  NoticeManager.registerCB(DOTS + 2, () => true);
  NoticeManager.updateNotice(DOTS + 2);
  await enter(20);
  const { gp_top_right, btn_more } = main.mainUI!;
  const buttons = () => gp_top_right.children.filter(child => 'entry' in child);
  const page = () => {
    const shown = buttons().map(({ entry }) => offers.indexOf(entry as ButtonEntry));
    const isCalling = btn_more.numChildren > 3;
    tap(btn_more);
    return [shown[0], shown.at(-1), isCalling];
  };
  expect([page(), page(), page()]).toEqual([
    [0, 3, false],
    [4, 7, true],
    [8, 11, true],
  ]);
});

test('what the style of a screen hides stays hidden while its buttons are refreshed', async () => {
  await enter(3);
  const { gp_offers, gp_companions, gp_bottom_right, gp_bottom_banner } = main.mainUI!;
  const seen = () => [gp_offers, gp_companions, gp_bottom_right, gp_bottom_banner].map(part => part.visible);
  expect(seen()).toEqual([true, true, true, true]);
  notify(CN.CHANGE_STYLE, 2);
  await settle(6000);
  expect(seen()).toEqual([false, false, false, false]);
});

test('few offers need no further page', async () => {
  await enter(5);
  expect(main.mainUI!.btn_more.isPresent).toBe(false);
});

test('broadcasts run beside the own head, and below the tabs of other screens', async () => {
  await enter(1);
  const strip = layers.bannerLayer.children.at(-1)!;
  const place = () => strip.localToStage(0, 0).y;
  await settle();
  const besideHead = place();
  notify(CN.CHANGE_STYLE, 2);
  await settle();
  expect([besideHead, place()]).toEqual([128, 232]);
});
