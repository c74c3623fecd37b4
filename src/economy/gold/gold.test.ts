import { expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { advance, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { TouchGoldHand } from './TouchGoldHand.ts';
import { TouchGoldHandMediator } from './TouchGoldHandMediator.ts';
import { TouchGoldHandPy } from './TouchGoldHandPy.ts';

loadGenerated();

test('free first, then at a rising price; ten at once from a VIP level on', async () => {
  startShell();
  const playerInfoVO = Object.assign(new PlayerInfoVO(), { level: 4 });
  GameMVC.playerPy = { playerInfoVO } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }), handleClientReward: vi.fn() } as never;
  Object.assign(Config.pack, {
    t_vip: { 0: { touchGoldTen: 0 }, 1: { touchGoldTen: 0 }, 2: { touchGoldTen: 1 } },
    t_public_buy_cost: Object.fromEntries(
      [1, 2, 3].map(num => [num, { type: 2801, num, costs: `[[1,1,${num * 20}]]` }]),
    ),
    t_touchGoldHand_rewards: { 1: { levelLimit: '[1,10]', rewards: '[[1,2,20000]]' } },
  });
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  let info = { freeTimes: 1, hBuyTimes: 0 };
  let isRefused = true;
  const send = vi
    .spyOn(Utils.Socket, 'send')
    .mockImplementation(async (_package: string, message: string) => {
      if (message === 'GetTouchGoldHandInfo') return { info };
      if (isRefused) throw new Error('refused');
      return { clientReward: {} };
    });
  const store = (GameMVC.touchGoldHandPy = new TouchGoldHandPy());
  facade().registerMediator(new TouchGoldHandMediator());
  // Nothing calls the player to a door that is still closed.
  const pass = vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ id: '', allow: false });
  await store.getTouchGoldHandInfo();
  expect(NoticeManager.isNoticeShow(NT.GOLDHAND)).toBe(false);
  pass.mockReturnValue({ id: '', allow: true });
  notify(CN.PLAYER_LEVEL_UP, { oldLevel: 1, newLevel: 2 });
  expect(NoticeManager.isNoticeShow(NT.GOLDHAND)).toBe(true);

  const { SV, N } = TouchGoldHandMediator;
  facade().showSubView(N, 'MAIN');
  advance(1000);
  const panel = facade().retrieveMediator<TouchGoldHandMediator>(N)!.getSubView<TouchGoldHand>(SV.MAIN)!;
  panel.updateView();
  const shown = () => [
    panel.btn_click_1.label,
    panel.common_1.visible && panel.common_1.blb_num.text,
    panel.common_10.blb_num.text,
  ];
  expect(shown()).toEqual(['免费', false, '200']);
  tap(panel.btn_click_10);
  expect(toast).toHaveBeenCalledWith('vip2开启十连宝藏功能');

  // Refused: nothing opens, nothing is asked again.
  send.mockClear();
  await store.touchGold({ times: 1 });
  expect(send).toHaveBeenCalledTimes(1);
  isRefused = false;
  info = { freeTimes: 0, hBuyTimes: 7 };
  await store.touchGold({ times: 1 });
  expect(shown()).toEqual(['1次宝藏', '60', '600']);
  expect(NoticeManager.isNoticeShow(NT.GOLDHAND)).toBe(false);
});
