import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { HeroArtifactType } from '../../data/enums/hero.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { HeroThingMediator } from '../HeroThingMediator.ts';
import type { HeroThingMainView } from './HeroThingMainView.ts';
import type { HeroArtifactPeiYangView3 } from '../relics/HeroArtifactPeiYangView3.ts';

test('a relic that a saved team wears rises as the player’s own', async () => {
  const game = await playGame(player => (player.level = 60));
  const { heroMutiTeamPy: teams, heroPy, heroThingPy } = GameMVC;
  const [hero] = heroPy.team;
  const spare = [...heroThingPy.AllArtiInfo.values()].find(
    ({ config, num = 1 }) => config?.type === HeroArtifactType.Normal && num > 2,
  )!;
  await teams.changeHero(1, 1, hero!.uuid);
  await teams.changeArtifact(1, hero!.uuid, spare.uuid);
  const [vo] = teams.getHeroArtifact(1);
  const source = VIEW_SOURCE.MUTI_TEAM;
  await game.open('HeroThingMediator', 'MAIN', { entityType: 9, vo: vo!, hero, source, teamId: 1 });
  await game.tap('HeroThingMainViewSkin#btn_compound');
  const rise = GameMVC.heroThingMed.getSubView<HeroArtifactPeiYangView3>(
    HeroThingMediator.SV.ARTIFACT_PEIYANG3,
  )!;
  const others = [...heroThingPy.AllArtiInfo.values()].filter(
    ({ config, uuid }) => config?.color === spare.config!.color && uuid !== spare.uuid,
  );
  rise.selectedUuids[0] = [spare, ...others].slice(0, 2).map(({ uuid }) => uuid);
  await game.tap('HeroArtifactPeiYangViewSkin3#btn_op');
  expect(game.toasts()).toContain('升品成功');
});

test('a relic that rises from within a saved team is worn there as what it has become', async () => {
  const game = await playGame(player => (player.level = 60));
  const { heroMutiTeamPy: teams, heroPy, heroThingPy } = GameMVC;
  const relics = [...heroThingPy.AllArtiInfo.values()];
  // It has grown, and so lies in no stack.
  const lone = relics.find(({ level, config }) => level && !config?.sectionLevel)!;
  const hero = heroPy.team[0]!.uuid;
  await teams.changeHero(1, 1, hero);
  await teams.changeArtifact(1, hero, lone.uuid);
  await game.clear(await game.open('HeroMutiTeamMediator', 'DETAIL', { teamId: 1, pos: 1 }));
  await game.tap('HeroMutiTeamDetailView#gp_page#0#gp_boxes#5');
  await game.tap('HeroThingMainViewSkin#btn_compound');
  const rise = GameMVC.heroThingMed.getSubView<HeroArtifactPeiYangView3>(
    HeroThingMediator.SV.ARTIFACT_PEIYANG3,
  )!;
  const { requireList, rewards } = Config.heroArtifactCompound()[lone.code]!;
  readCell(requireList).forEach(([color, count], slot) => {
    const others = relics.filter(relic => relic !== lone && relic.config?.color === color);
    rise.selectedUuids[slot] = others.slice(0, count).map(({ uuid }) => uuid);
  });
  await game.tap('HeroArtifactPeiYangViewSkin3#btn_op');
  const [[, risen] = []] = readTriples(rewards);
  expect(teams.getHeroArtifact(1).map(({ code }) => code)).toEqual([risen]);
});

test('a relic that gives a lot has room for all of it', async () => {
  const game = await playGame();
  const baseAttr = JSON.stringify([1, 2, 3, 4, 11, 16].map(id => [id, 1_000_000]));
  for (const row of Object.values(game.world.tables.t_hero_artifact!)) row.baseAttr = baseAttr;
  const vo = [...GameMVC.heroThingPy.AllArtiInfo.values()].find(({ level }) => !level)!;
  const feeding = await game.open('HeroThingMediator', 'ARTIFACT_PEIYANG', { vo, mode: 1 });
  expect(feeding.lb_attr.y + feeding.lb_attr.textHeight).toBeLessThan(feeding.pb_exp.y);
  feeding.hide();
  const { lb_leftAttr } = await game.open('HeroThingMediator', 'ARTIFACT_PEIYANG3', { vo });
  expect(lb_leftAttr.textHeight).toBeLessThan(lb_leftAttr.parent!.height);
});

test('an awakened treasure does not follow who has left', async () => {
  const game = await playGame();
  const view = await game.open('HeroThingMediator', 'SPECIAL_TREASURE', { hero: GameMVC.heroPy.team[0]! });
  const release = game.holdReplies();
  tap(view.btn_replace);
  view.hide();
  await release();
  await settle(500);
  const details = GameMVC.heroThingMed.getSubView(HeroThingMediator.SV.MAIN);
  expect([GameMVC.heroThingPy.AllTreasureInfo.size, details]).toEqual([1, undefined]);
});

test('a link to where a piece comes from leaves nothing above what it opens', async () => {
  const game = await playGame(player => (player.level = 60));
  const smithy = await game.open('SmithyMediator', 'MAIN');
  await game.clear();
  tap(smithy.btn_compound);
  await settle(600);
  BaseItemFactory.create({ reward: [8, 80_001_005, 1] }).onClick();
  await settle(600);
  const { commonSourceJumpLabel } = GameMVC.heroThingMed.getSubView<HeroThingMainView>(
    HeroThingMediator.SV.MAIN,
  )!;
  const tower = texts(commonSourceJumpLabel).indexOf('永恒之塔');
  tap(commonSourceJumpLabel.gp_list.children[tower]!);
  await settle(1000);
  expect(GameMVC.championMed.getSubView(1)?.visible).toBe(true);
  expect(layers.panelLayer.children.filter(({ visible }) => visible)).toEqual([]);
});
