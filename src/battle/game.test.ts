import { expect, test } from 'vitest';
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { viewStack } from '../app/viewStack.ts';
import { Config } from '../data/Config.ts';
import { FishingActivityOper } from '../data/enums/activity.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { pause } from '../engine/clock.ts';
import { device } from '../engine/fetch.ts';
import { settle, tap } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';
import { guilds } from '../../sample/server/guilds.ts';
import { BattleEndPanel } from '../ui/dialogs/BattleEndPanel.ts';
import { BaseItemFactory } from '../ui/items/BaseItem.ts';
import { FightResultPanel } from './FightResultPanel.ts';

const RESULT = 'FightResultPanelSkin';
/** One of its things can be chosen. */
const CHEST = 30_000_016;

/** Every battle ends as the test wants it. */
const start = (result: EBattleResult) =>
  playGame(
    player => {
      player.level = 60;
      guilds[0]!.admit(player.id);
    },
    body => ('entityResults' in body ? { ...body, result } : body),
  );

async function untilResult(): Promise<void> {
  await settle(4000);
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(2000);
}

test.each([
  [MODULE.Arena, () => GameMVC.arenaPy.Challenge(GameMVC.arenaPy.opponents[0]!.rank!)],
  [MODULE.Champion, () => GameMVC.championPy.ChampionBattle()],
  [
    MODULE.DailyFortress,
    () => GameMVC.copyEntrancePy.ChallengeDailyFortress(Object.values(Config.dailyFortressStage())[0]!),
  ],
  [
    MODULE.HeroChallenge,
    () => {
      const { heroChallenge2Py: ladder, heroPy } = GameMVC;
      ladder.addHero([...heroPy.allHeroByUuid.keys()][0]!);
      ladder.Challenge();
    },
  ],
  [
    MODULE.GuildCopy,
    () => {
      const { guildInstancePy: stages } = GameMVC;
      stages.ChallengeGuildFortress({ id: stages.guildTranscriptInfo.killedId });
    },
  ],
  [
    MODULE.Activity + EActivityType.ExtremeBattle,
    () => GameMVC.activityPy.events.ChallengeExtremeChallenge(),
  ],
])('after a defeat in %i nothing lies over the summoning that it has led to', async (module, fight) => {
  const game = await start(EBattleResult.EBattleResultLose);
  MainJumpConfig.jumpTo(module);
  await settle(2000);
  const [screens, step] = [viewStack.current().mainLayer, history.current()];
  fight();
  await untilResult();
  await game.tap(`${RESULT}#btn_summon`);
  await settle(2000);
  const { mainLayer, panelLayer } = viewStack.current();
  expect([mainLayer, panelLayer]).toEqual([[...screens, 'HeroGachaSkin'], []]);
  await game.tap('HeroGachaSkin#btn_close');
  await settle(1000);
  expect([viewStack.current().mainLayer, history.current()]).toEqual([screens, step]);
});

test('on a slow line, too, a defeat leads to the summoning at once', async () => {
  const game = await start(EBattleResult.EBattleResultLose);
  MainJumpConfig.jumpTo(MODULE.Arena);
  await settle(2000);
  GameMVC.arenaPy.Challenge(GameMVC.arenaPy.opponents[0]!.rank!);
  await untilResult();
  const { fetch } = device;
  device.fetch = async (...file) => {
    await pause(10_000);
    return fetch(...file);
  };
  await game.tap(`${RESULT}#btn_summon`);
  await settle(2000);
  const screen = () => viewStack.current().mainLayer.at(-1);
  expect(screen()).toBe('HeroGachaSkin');
  device.fetch = fetch;
  await settle(20_000);
  expect(screen()).toBe('HeroGachaSkin');
});

test('an event whose battle was lost does not lie over the activities that the loss has led to', async () => {
  const game = await start(EBattleResult.EBattleResultLose);
  const { activityMed, activityPy } = GameMVC;
  activityMed.showViewByCode(EActivityType.ExtremeBattle);
  await settle(1000);
  activityPy.events.ChallengeExtremeChallenge();
  await untilResult();
  await game.tap(`${RESULT}#btn_activities`);
  await settle(2000);
  const { mainLayer, panelLayer } = viewStack.current();
  expect([mainLayer.at(-1), panelLayer]).toEqual(['ActivityRootPanelSkin', []]);
});

test('the list that a battle was chosen from does not lie over what its loss has led to', async () => {
  const game = await start(EBattleResult.EBattleResultLose);
  const list = await game.open('GuajiMediator', 'DEMON');
  const { demons } = GameMVC.guajiPy;
  demons.ChallengeDemon(demons.availableDemons[0]!.uuid);
  await untilResult();
  await game.tap(`${RESULT}#btn_summon`);
  await settle(2000);
  expect([viewStack.current().mainLayer.at(-1), list.stage]).toEqual(['HeroGachaSkin', undefined]);
});

test('whoever follows a way to a thing from the result of a battle comes back to where that was asked for', async () => {
  const game = await start(EBattleResult.EBattleResultWin);
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(2000);
  GameMVC.championPy.ChampionBattle();
  await untilResult();
  BaseItemFactory.create({ reward: [EEntityType.EEntityTypeItem, CHEST, 1] }).onClick();
  await settle(600);
  await game.tap('BaseItemChoseViewSkin#list_item#2#gp_baseitem#0');
  await game.tap('BaseItemDetailViewSkin#btn_left');
  await game.tap('BaseItemDetailViewSkin#gp_ways#0');
  await settle(2000);
  const { current } = viewStack;
  expect([current().mainLayer.at(-1), current().panelLayer]).toEqual(['ChampionSkin', ['RechargeSkin']]);
});

test('whose next stage of the ladder is refused sees that one, not the one that was beaten', async () => {
  const game = await start(EBattleResult.EBattleResultWin);
  const { heroChallenge2Py: ladder } = GameMVC;
  await ladder.GetHeroChallengeInfo();
  const beaten = ladder.challengeInfo.code!;
  ladder.addHero([...game.player.heroes.keys()][0]!);
  ladder.Challenge();
  await untilResult();
  game.refuse(name => name === 'heroChallenge.Challenge');
  await game.tap(`${RESULT}#btn_next`);
  await settle(1000);
  expect([GameMVC.fightPy.isInFight, ladder.challengeInfo.code]).toEqual([false, beaten + 1]);
});

test('the second battle in a row counts, though its answer came late', async () => {
  const game = await start(EBattleResult.EBattleResultWin);
  const { heroChallenge2Py: ladder } = GameMVC;
  await ladder.GetHeroChallengeInfo();
  const first = ladder.challengeInfo.code!;
  const [strongest] = [...GameMVC.heroPy.allHeroByUuid.values()].sort((a, b) => b.fightCap - a.fightCap);
  ladder.addHero(strongest!.uuid);
  ladder.Challenge();
  await untilResult();
  const answer = game.holdReplies();
  await game.tap(`${RESULT}#btn_next`);
  await settle(8000);
  await answer();
  await game.winBattle();
  expect(ladder.challengeInfo.code).toBe(first + 2);
});

test.each([
  [
    'the ladder',
    () => {
      const { heroChallenge2Py: ladder, heroPy } = GameMVC;
      ladder.addHero([...heroPy.allHeroByUuid.keys()][0]!);
      ladder.Challenge();
      const { code } = ladder.challengeInfo;
      return () => ladder.challengeInfo.code! - code!;
    },
  ],
  [
    'a guardian',
    () => {
      const { demons } = GameMVC.guajiPy;
      const { count } = demons.playerDemonInfo!;
      demons.ChallengeDemon(demons.availableDemons[0]!.uuid);
      return () => count! - demons.playerDemonInfo!.count!;
    },
  ],
  [
    'an angler',
    () => {
      const { allActivityData, events } = GameMVC.activityPy;
      const pond = () => allActivityData[EActivityType.ZoneFishing]!.data.playerInfo!;
      const { snatchTimes, snatchList } = pond();
      events.FishingChallenge({ type: FishingActivityOper.Snatch, target: snatchList![0]![0] });
      return () => snatchTimes! - pond().snatchTimes!;
    },
  ],
  [
    'a guard of the extreme ladder',
    () => {
      const { allActivityData, events } = GameMVC.activityPy;
      const stage = () => allActivityData[EActivityType.ExtremeBattle]!.data.id ?? 1;
      const before = stage();
      events.ChallengeExtremeChallenge();
      return () => stage() - before;
    },
  ],
])('a battle against %s counts, though its answer came late', async (_name, begin) => {
  const game = await start(EBattleResult.EBattleResultWin);
  await GameMVC.heroChallenge2Py.GetHeroChallengeInfo();
  const answer = game.holdReplies();
  const fought = begin();
  await settle(8000);
  await answer();
  await game.winBattle();
  expect(fought()).toBe(1);
});

test('who asks again for a battle that the server has not answered yet is told to wait', async () => {
  const game = await playGame(player => (player.level = 60));
  game.drop(name => name === 'champion.ChampionBattle');
  GameMVC.championPy.ChampionBattle();
  await settle(6000);
  expect([GameMVC.fightPy.isInFight, game.toasts()]).toEqual([false, []]);
  GameMVC.championPy.ChampionBattle();
  await settle(100);
  expect([GameMVC.fightPy.isInFight, game.toasts()]).toEqual([false, ['服务器没有回应，请稍后再试']]);
});

test.each([
  [
    'of a storm war',
    MODULE.StormWar,
    () => {
      const { stormWarPy, loginPy } = GameMVC;
      stormWarPy.Challenge(
        stormWarPy.players.find(({ playerId }) => !loginPy.isSelf(playerId))!.playerId!,
        false,
      );
    },
    ['StormWarResultPanel', 'FightResultPanel'],
  ],
  [
    'that goes on with the next one',
    MODULE.DailyFortress,
    () => GameMVC.copyEntrancePy.ChallengeDailyFortress(Object.values(Config.dailyFortressStage())[0]!),
    ['FightResultPanel', 'FightResultPanel', 'FightResultPanel'],
  ],
])('a ranked match waits for the end of a battle %s', async (_name, module, begin, results) => {
  await start(EBattleResult.EBattleResultWin);
  const { worldKingPy, fightPy } = GameMVC;
  MainJumpConfig.jumpTo(module);
  await settle(2000);
  await worldKingPy.JoinMatching();
  begin();
  await settle(4000);
  const seen: string[] = [];
  let battleType: number | undefined;
  for (let second = 0; second < 30 && fightPy.isInFight; second++) {
    notify(CN.FIGHT_SKIP_FIGHT);
    await settle(1000);
    const result = layers.panelLayer.children.find(panel => panel instanceof BattleEndPanel);
    if (!result) continue;
    seen.push(result.constructor.name);
    ({ battleType } = fightPy.fight!.sBattleResultVO!);
    if (result instanceof FightResultPanel && result.gp_next.isPresent) tap(result.btn_next);
    else result.hide();
    await settle(2000);
  }
  expect([seen, battleType]).toEqual([results, EBattleType.EBattleTypeWorldKing]);
});
