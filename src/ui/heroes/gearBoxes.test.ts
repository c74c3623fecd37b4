import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';

test('the places for a relic and a treasure open with their modules, whatever those wait for', async () => {
  const game = await playGame(player => Object.assign(player, { level: 60, vipLevel: 4 }));
  for (const module of [MODULE.HeroArtifact, MODULE.Treasure])
    game.world.tables.t_unlock![module]!.condition = '[1,5]';
  const uuid = [...GameMVC.heroPy.allHeroByUuid.keys()].at(-1)!;
  const view = await game.open('HeroMediator', 'HERO_QUICK_TRAIN', { uuid });
  await game.clear(view);
  const { growth } = view;
  tap(growth.tabs.cellAt(1)!);
  await settle();
  const { artifact, treasure } = growth.things;
  for (const box of [artifact, treasure]) tap(box);
  await settle(100);
  expect([texts(artifact), texts(treasure)]).toEqual([[], ['VIP5解锁']]);
  expect(game.toasts()).toEqual(['VIP5解锁', 'VIP5解锁']);
});
