import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { history } from '../../app/history.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { Component } from '../../engine/ui/Component.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import type { abyssLair } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { DeepNestMainView } from './DeepNestMainView.ts';
import { DeepNestMediator } from './DeepNestMediator.ts';
import { DeepNestPy } from './DeepNestPy.ts';
import type { DeepNestResultPanel } from './DeepNestResultPanel.ts';

loadGenerated();

const { N, SV } = DeepNestMediator;
let nest: DeepNestPy;
let battle: any;
const send = vi.fn();
const toast = vi.fn();

beforeEach(() => {
  startShell();
  const chapters = [1, 2, 3];
  Object.assign(Config.pack, {
    t_abyssLair: Object.fromEntries(
      Array.from({ length: 15 }, (_, i) => [
        i + 1,
        { code: i + 1, chapter: Math.floor(i / 5) + 1, name: `s${i + 1}`, rewards: '[]', creep11: '[1]' },
      ]),
    ),
    t_abyssLair_box: Object.fromEntries(
      chapters.flatMap(chapter =>
        [1, 2, 3].map(chest => {
          const code = chapter * 10 + chest;
          return [code, { code, chapter, star: chest * 5, rewards: '[]' }];
        }),
      ),
    ),
    t_abyssLair_chapter: Object.fromEntries(
      chapters.map(chapter => [
        chapter,
        { unlock: chapter * 8, points: '[[10,10],[20,20],[30,30],[40,40],[50,50]]' },
      ]),
    ),
  });
  send.mockReset().mockResolvedValue(undefined);
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue();
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => (battle = notification.getBody()),
  });
  GameMVC.playerPy = { playerInfoVO: new PlayerInfoVO() } as never;
  GameMVC.heroPy = { allHeroByUuid: new Map() } as never;
  GameMVC.fightPy = { isInFight: false, queueExceExitCB: vi.fn() } as never;
  GameMVC.backpackPy = {
    getModuleTeam: () => ({ teams: [{ teamNo: 1, heros: [{}] }] }),
    checkEnough: () => false,
    handleClientReward: vi.fn(),
  } as never;
  nest = GameMVC.DeepNestPy = new DeepNestPy();
  // Its destination leads to this one.
  if (!facade().retrieveMediator(N)) facade().registerMediator(new DeepNestMediator());
});

const chapter = (number: number, stars: readonly number[], isOpen = true, fetched: number[] = []) =>
  ({
    chapter: number,
    stars: stars.reduce((sum, star) => sum + star, 0),
    stages: stars.map((star, index) => ({ code: number * 5 - 4 + index, star })),
    isOpen,
    fetched,
  }) satisfies abyssLair.SChapter;

async function enter(chalCount: number, ...chapterInfos: abyssLair.SChapter[]) {
  send.mockResolvedValue({ chalCount, chapterInfos });
  MainJumpConfig.jumpTo(MODULE.AbyssLair);
  await settle();
  advance(700);
  return facade().retrieveMediator<DeepNestMediator>(N)!.getSubView<DeepNestMainView>(SV.MAIN)!;
}

test('a chest waits from its stars on until it is taken', async () => {
  const view = await enter(0, chapter(1, [3, 3, 3], true, [11]));
  expect([nest.checkRewardNotice(), NoticeManager.isNoticeShow(NT.DEEP_NEST)]).toEqual([[false], false]);
  send.mockResolvedValue({ chalCount: 0, chapterInfos: [chapter(1, [3, 3, 3, 1], true, [11])] });
  await nest.GetAbyssLairInfo();
  expect([nest.checkRewardNotice(), NoticeManager.isNoticeShow(NT.DEEP_NEST)]).toEqual([[true], true]);
  view.updateView();
  send.mockClear();
  tap(view.chest_1);
  tap(view.chest_1);
  await settle();
  expect(send).toHaveBeenCalledExactlyOnceWith('abyssLair', 'GetBoxReward', { boxCode: 12 }, undefined);
  view.hide();
});

test('the last open chapter is shown, with its cleared stages and the next', async () => {
  const view = await enter(2, chapter(1, [3, 3, 3, 3, 3]), chapter(2, [2]), chapter(3, [], false));
  expect(view.lbl_text.text).toBe('第二章');
  expect([view.gp_level_1.visible, view.gp_level_2.visible]).toEqual([true, false]);
  expect([view.gp_player.x, view.star_0_1.source, view.star_0_2.source]).toEqual([
    20,
    'kit_json.star_on',
    'kit_json.star_off',
  ]);
  tap(view.btn_right);
  expect(toast).toHaveBeenCalledWith('总星数达到24后解锁该章节');

  // From a battle that was fought again the player returns to its stage.
  tap(view.btn_left);
  nest.Challenge(3, false);
  expect(battle.params).toEqual({ code: 3 });
  battle.doneCB({ cbRet: { chalCount: 1, chapterInfos: nest.chapters } });
  expect([view.lbl_text.text, view.gp_player.x, view.blb_count.text]).toEqual(['第一章', 30, '1']);
  nest.Challenge(7, true);
  battle.doneCB({ cbRet: { chalCount: 0, chapterInfos: [nest.chapters[0], chapter(2, [2, 1])] } });
  expect([view.lbl_text.text, view.gp_player.x]).toEqual(['第二章', 30]);
  tap(view.gp_level_0);
  expect(toast.mock.calls.slice(-2)).toEqual([['挑战次数不足'], ['您的货币不足']]);
  view.hide();
  expect(nest.isFirst).toBe(true);
});

test('whoever comes back from another screen finds the nest in front', async () => {
  const view = await enter(2, chapter(1, [3]));
  const layer = view.parent!;
  const other = layer.add(new Component());
  history.push('elsewhere');
  await enter(2, chapter(1, [3]));
  expect(layer.children.at(-1)).toBe(view);
  other.removeSelf();
  view.hide();
});

test('from a battle the player comes back to the stage, and stays there', async () => {
  const view = await enter(2, chapter(1, [3, 3]), chapter(2, [1]));
  history.push('FIGHT');
  nest.Challenge(1, false);
  MainJumpConfig.jumpTo();
  battle.doneCB({ cbRet: { chalCount: 1, chapterInfos: nest.chapters } });
  await settle(700);
  expect([view.lbl_text.text, view.gp_player.x]).toEqual(['第一章', 10]);
  view.hide();
});

test('a refused entry leaves the next screen its own way back', async () => {
  MainJumpConfig.jumpTo(MODULE.AbyssLair);
  await settle();
  expect(history.take()).toBeUndefined();
});

test('the result shows the attackers on the left, with or without a name', () => {
  const teams = [2, 1].map(camp => ({ camp, entities: Array.from({ length: camp }, () => ({ code: 1 })) }));
  const info: any = { winC: 1, clientReward: { rewards: [] }, battleResultEach: [{ result: 1, teams }] };
  facade().showSubView(N, 'RESULT', { info, doneCB: vi.fn() });
  advance(100);
  const panel = facade().retrieveMediator<DeepNestMediator>(N)!.getSubView<DeepNestResultPanel>(SV.RESULT)!;
  const row = panel.list.cellAt(0) as any;
  expect([row.gp_myTeam.numChildren, row.gp_otherTeam.numChildren]).toEqual([1, 2]);
  panel.hide();
});

test('clouds never stay, whatever the player does meanwhile', async () => {
  const clouds = vi.spyOn(GameRootLayer.gameLayer, 'switchCloudLoading');
  clouds.mockImplementation((_close, callback) => callback?.());
  const view = await enter(2, chapter(1, [3, 3, 3, 3]));
  nest.Challenge(5, true);
  battle.doneCB({ cbRet: { chalCount: 1, chapterInfos: [chapter(1, [3, 3, 3, 3, 3]), chapter(2, [])] } });
  expect([clouds.mock.lastCall![0], view.lbl_text.text]).toEqual([true, '第二章']);
  view.hide();
  expect(clouds.mock.lastCall![0]).toBe(false);
  clouds.mockClear();
  // The player has left: nothing is shown, so nothing is covered.
  nest.Challenge(10, true);
  battle.doneCB({ cbRet: { chalCount: 1, chapterInfos: [...nest.chapters, chapter(3, [])] } });
  expect(clouds).not.toHaveBeenCalled();
});
