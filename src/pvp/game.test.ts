import { afterEach, expect, test, vi } from 'vitest';
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { viewStack } from '../app/viewStack.ts';
import { DAY } from '../data/calendar.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';
import { stormWar as stormServer } from '../../sample/server/features/stormWar.ts';
import { online } from '../../sample/server/handlers.ts';
import { makeMatchless } from '../../sample/server/heroes.ts';
import { everybody } from '../../sample/server/neighbours.ts';
import type { battle, stormWar } from '../gen/messages.ts';
import type { Tile } from '../map/engine/terrain.ts';
import { TileMap } from '../map/engine/TileMap.ts';
import type { CommonRewardPanel } from '../ui/ranks/panels.ts';
import type { StormWarDialog } from './stormWar/StormWarDialog.ts';
import { StormWarMediator } from './stormWar/StormWarMediator.ts';
import type { StormWarView } from './stormWar/StormWarView.ts';

afterEach(() => void vi.restoreAllMocks());

test('whoever loses the connection in a battle still sees how it has ended', async () => {
  const game = await playGame(player => (player.level = 60));
  const { stormWarPy, stormWarMed, fightPy } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  stormWarPy.Challenge(rival.playerId!, false);
  await settle(3000);
  await game.disconnect();
  await settle(2000);
  const result = stormWarMed.getSubView(StormWarMediator.SV.RESULT)!;
  expect(texts(result)).toContain(game.player.name);
  result.hide();
  await settle(500);
  expect(fightPy.isInFight).toBe(false);
});

test('who comes to the arena for the first time reads the place that the first opponents bring', async () => {
  let rank = 0;
  const game = await playGame(undefined, (body: { arenaInfo?: object; opponents?: object }) => {
    if (body.opponents) rank = 77;
    return body.arenaInfo ? { ...body, arenaInfo: { ...body.arenaInfo, rank } } : body;
  });
  expect(texts(await game.open('ArenaMediator', 'MAIN'))).toContain('第77名');
});

test('the guards of a storm war’s layer stay as they are while news of it come', async () => {
  const game = await playGame(player => (player.level = 60));
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const { stormWarPy, stormWarMed } = GameMVC;
  const view = stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!;
  const partsOf = (object: DisplayObject): number =>
    1 + (object instanceof Group ? object.children.reduce((sum, child) => sum + partsOf(child), 0) : 0);
  const before = partsOf(view.cu_mls);
  expect(stormWarPy.layer.creeps.length).toBeGreaterThan(0);
  for (let news = 0; news < 5; news++) game.push('stormWar.StormWarLayerInfoP', { layer: stormWarPy.layer });
  await settle(2000);
  expect(partsOf(view.cu_mls)).toBe(before);
});

test('of several players on a tile of the storm war the one with the smallest id is challenged', async () => {
  const game = await playGame(player => (player.level = 60));
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const { stormWarPy, stormWarMed } = GameMVC;
  const { layer, players } = stormWarPy;
  const [own, { pos }] = players as [stormWar.SPlayerBase, stormWar.SPlayerBase];
  const others = [9, 8].map(playerId => ({ playerId, pos: pos! }));
  game.push('stormWar.StormWarLayerInfoP', {
    layer: { ...layer, players: [own, ...others] },
  });
  await settle(1000);
  const view = stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!;
  const map = view.cu_mls.children.find(child => child instanceof TileMap)!;
  // The first tap asks for a walk: they come one a second.
  for (const place of [own.pos, pos]) map.handleTouchTap(place as Tile);
  await settle(1000);
  const dialog = stormWarMed.getSubView<StormWarDialog>(StormWarMediator.SV.DIALOG)!;
  tap(dialog.btn_challge);
  await settle();
  expect(game.sent.at(-1)).toMatchObject(['stormWar.Challenge', { defenceId: 8 }]);
});

test('on a layer that is too crowded to show everybody players see themselves all the same', async () => {
  const crowd = everybody.slice(0, 60).map(({ playerId }) => ({ playerId, pos: { x: 2, y: 4 } }));
  const fill = ({ layer, ...body }: Partial<stormWar.StormWarLayerInfoP>) =>
    layer ? { ...body, layer: { ...layer, players: [...crowd, ...layer.players] } } : body;
  const game = await playGame(player => (player.level = 60), fill);
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const view = GameMVC.stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!;
  expect(texts(view.cu_mls)).toContain(`S1.${game.player.name}`);
});

test('a battle of the storm war that leads to another layer tells so', async () => {
  const game = await playGame(player => {
    player.level = 60;
    makeMatchless(player);
  });
  const { stormWarPy, stormWarMed } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const effect = () => stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!.gp_effect;
  expect(effect().visible).toBe(false);
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  stormWarPy.Challenge(rival.playerId!, false);
  await game.winBattle();
  expect(effect().visible).toBe(true);
  expect(texts(effect())).toEqual(['第2层']);
});

test('when the manor closes, what was opened above its land goes as well', async () => {
  const game = await playGame(player => (player.level = 60));
  for (const module of [MODULE.Pet, MODULE.Manor]) {
    MainJumpConfig.jumpTo(module);
    await settle(3000);
  }
  const panel = await game.open('ManorMediator', 'RECORD');
  const question = await game.open('CommonMediator', 'TIPS_DIALOG', {
    commonTips: '是否花费20钻石立即复活?',
  });
  vi.spyOn(Utils.UnlockMgr, 'getOpenInfo').mockReturnValue({
    id: MODULE.Manor,
    allow: true,
    isOpen: false,
  } as never);
  await settle(2000);
  expect([panel.stage, question.stage]).toEqual([undefined, undefined]);
  expect(viewStack.current().mainLayer.at(-1)).toBe('PetMainView');
});

test('who is met in the storm war fights with the team that was shown; skins are worn in battle', async () => {
  const SKIN = 140_000_101;
  const game = await playGame(player => {
    player.level = 60;
    for (const hero of player.heroes.values()) hero.dermaCode = SKIN;
  });
  const { stormWarPy, playerPy, fightPy } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  const { publicPlayer } = (await playerPy.publicInfos.get(rival.playerId!))!;
  stormWarPy.Challenge(rival.playerId!, false);
  await settle(1000);
  const [own, other] = fightPy.fight!.sBattleResultVO!.teams;
  expect(other!.entities.map(({ code }) => code)).toEqual(publicPlayer!.heroList.map(({ code }) => code));
  expect(own!.entities.map(({ dermaCode }) => dermaCode)).toContain(SKIN);
});

test('who is attacked in a battle of the storm war sees how their own one has ended', async () => {
  const game = await playGame(player => (player.level = 60));
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const { stormWarPy, stormWarMed, fightPy } = GameMVC;
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  stormWarPy.Challenge(rival.playerId!, false);
  await settle(3000);
  const battleRecord = { challengerId: 5, baseInfo: { playerId: 5, name: '偷袭者' } };
  game.push('stormWar.StormWarBattleRecordP', { battleRecord });
  game.push('battle.SBattleResultP', fightPy.fight!.sBattleResultVO!);
  await settle(100);
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(2000);
  const result = stormWarMed.getSubView(StormWarMediator.SV.RESULT)!;
  expect(texts(result)).toContain(rival.name);
  result.hide();
  await settle(500);
  expect(fightPy.isInFight).toBe(false);
});

test('who is attacked by two one after another reads how the battle has ended that they have watched', async () => {
  const game = await playGame(player => (player.level = 60));
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const { stormWarPy, fightPy } = GameMVC;
  const attack = (name: string) => {
    const battleInfo = { uuid: name, rounds: [] };
    const record = { battleType: EBattleType.EBattleTypeStormWar, result: 1, battleInfo, teams: [] };
    game.push('stormWar.StormWarBattleRecordP', { battleRecord: { battleUuid: name, baseInfo: { name } } });
    game.push('battle.SBattleResultP', record);
  };
  attack('先来的');
  await settle(1000);
  expect(fightPy.isInFight).toBe(true);
  attack('后来的');
  await settle(1000);
  expect(stormWarPy.challengeResultInfo!.baseInfo!.name).toBe('先来的');
});

test('a ranked match is told from the side on which the player stands', async () => {
  const battleType: number = EBattleType.EBattleTypeWorldKing;
  const defend = (body: Partial<battle.SBattleResultP>) =>
    body.battleType === battleType
      ? {
          ...body,
          result: EBattleResult.EBattleResultWin,
          teams: body.teams!.map(team => ({ ...team, camp: 3 - team.camp! })),
        }
      : body;
  const game = await playGame(player => {
    player.level = 60;
    makeMatchless(player);
  }, defend);
  await GameMVC.worldKingPy.JoinMatching();
  await settle(8000);
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(3000);
  expect(texts(layers.panelLayer)).toContain('变得更强，再来挑战');
  await game.clear();
});

test('a battle of the storm war that was missed elsewhere has led to another layer all the same', async () => {
  const game = await playGame(player => {
    player.level = 60;
    makeMatchless(player);
  });
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const { stormWarPy, stormWarMed, fightPy } = GameMVC;
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  const before = stormWarPy.layer.layerCode!;
  MainJumpConfig.jumpTo(MODULE.Arena);
  await settle(1000);
  stormServer.Challenge!({ defenceId: rival.playerId! }, online.get(game.player.id)!);
  await settle(1000);
  expect(fightPy.isInFight).toBe(false);
  MainJumpConfig.jumpTo();
  await settle(1000);
  const screen = stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!;
  expect(screen.blb_layer.text).toBe(`第${before + 1}层`);
});

test('the ladder follows the week of challenges without a message', async () => {
  const game = await playGame(player => (player.level = 60));
  // From Monday to Saturday.
  clock.sleep(5 * DAY * 1000);
  await settle(2000);
  MainJumpConfig.jumpTo(MODULE.PeakWar);
  await settle(1000);
  await game.passMidnight();
  expect(viewStack.current().mainLayer.at(-1)).toBe('PeakWarHighWarSkin');
  MainJumpConfig.jumpTo('CITY');
  clock.sleep(8 * 3600 * 1000);
  await settle(16_000);
  expect(NoticeManager.isNoticeShow(NT.PEAK_WAR_CHALLENGE)).toBe(true);
});

test('a ranked match that is found during another battle follows it, and changes nothing about how that has ended', async () => {
  const { EBattleTypeWorldKing: battleType } = EBattleType;
  const loseMatch = (body: Partial<battle.SBattleResultP>) =>
    body.battleType === battleType ? { ...body, result: EBattleResult.EBattleResultLose } : body;
  await playGame(player => {
    player.level = 60;
    makeMatchless(player);
  }, loseMatch);
  const { worldKingPy, activityPy, fightPy } = GameMVC;
  await worldKingPy.GetWorldKingInfo();
  const { times } = worldKingPy.worldKingInfo!;
  await worldKingPy.JoinMatching();
  activityPy.events.ChallengeExtremeChallenge();
  await settle(4000);
  const told = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const battles = new Set<number | undefined>();
  for (let second = 0; second < 20 && fightPy.isInFight; second++) {
    battles.add(fightPy.fight!.sBattleResultVO?.battleType);
    notify(CN.FIGHT_SKIP_FIGHT);
    await settle(1000);
  }
  expect([...battles]).toEqual([EBattleType.EBattleTypeExtremeBattle, battleType]);
  expect(told).toHaveBeenCalledWith('恭喜您挑战第1关成功');
  expect(worldKingPy.worldKingInfo!.times).toBe(times - 1);
});

test.each(['ARENA2', 'PEAK_WAR_REWARD_HIGH'] as const)(
  'the rewards of %s are promised by the present place, beside the best one ever',
  async module => {
    const game = await playGame(player => (player.level = 60));
    const { arenaPy, peakWarPy } = GameMVC;
    await arenaPy.GetArenaInfo();
    for (const info of [arenaPy.arenaInfo!, peakWarPy.highInfo]) Object.assign(info, { rank: 40, hRank: 1 });
    const { gp_content } = await game.open('RankMediator', 'COMMON', { module });
    const panel = gp_content.childAt(0) as CommonRewardPanel;
    expect(panel.lb_bestRank.text).toBe('1');
    const promised = texts(panel.gp_target);
    expect(promised).not.toEqual([]);
    expect(texts(panel.list_reward.cellAt(0) as Group)).not.toEqual(expect.arrayContaining(promised));
  },
);
