import { beforeEach, expect, test } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { advance, drag } from '../../engine/testing.ts';
import { List } from '../../engine/ui/List.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroPlaces } from './HeroPlaces.ts';

const heroes = ['a', 'b'].map(uuid => ({
  uuid,
  code: 1,
  level: 1,
  starLevel: 5,
  dermaCode: 0,
  config: undefined,
}));

beforeEach(() => {
  loadGenerated();
  startShell();
});

test('heroes change places by dragging, and a screen that closes under the finger leaves nothing behind', () => {
  const stores = ['petPy', 'heroThingPy', 'magicalArtifactPy', 'guajiPy', 'dungeonPy'];
  Object.assign(GameMVC, Object.fromEntries(stores.map(name => [name, {}])), {
    heroPy: { allHeroByUuid: new Map(heroes.map(hero => [hero.uuid, hero])) },
  });
  const screen = stage.add(Object.assign(new Group(), { width: 720, height: 400 }));
  const places = new HeroPlaces({
    type: EEntityType.EEntityTypeHero,
    cells: screen.add(Object.assign(new Group(), { width: 720, height: 100 })),
    list: screen.add(Object.assign(new List(), { y: 200 })),
    filter: screen.add(Object.assign(new List(), { y: 200 })),
    places: 3,
    scale: 1,
    pos2XY: place => ({ x: place * 200, y: 0 }),
    owned: () => heroes,
    markOf: () => '',
  });
  places.heroes = ['a', 'b'];
  places.draw();
  drag([50, 50], 400, 0);
  expect(places.heroes).toEqual([undefined, 'b', 'a']);

  stage.touch('begin', 250, 50);
  advance(200);
  screen.removeSelf();
  stage.touch('move', 300, 50);
  stage.touch('end', 300, 50);
  stage.touch('move', 310, 50);
  expect(places.heroes).toEqual([undefined, 'b', 'a']);
});

test('the list for three teams shows the own level of each hero, that for the illusion their highest one', async () => {
  const game = await playGame(player => (player.level = 60));
  const levels = async (view: Promise<{ list_hero: List }>) => {
    const { base_item, data } = (await view).list_hero.cellAt(0) as any;
    const { level, config } = data.info;
    expect(level).toBeLessThan(config.maxLevel);
    return [base_item.blb_level.text, `${level}`, `${config.maxLevel}`];
  };
  const [inTeams, own] = await levels(game.open('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.Manor }));
  const [inIllusion, , highest] = await levels(game.open('DungeonMed', 'CHOOSE', { isInit: true }));
  expect([inTeams, inIllusion]).toEqual([own, highest]);
});
