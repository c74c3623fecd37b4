import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Config } from '../../data/Config.ts';
import { settle } from '../../engine/testing.ts';
import type { Label } from '../../engine/text/Label.ts';
import { playGame } from '../../../sample/playGame.ts';
import type { UpgradePage } from '../screens/UpgradePage.ts';
import { HeroCard } from './HeroDetailView.ts';

const bottomOf = ({ lb_desc }: { lb_desc: Label }) => lb_desc.y + lb_desc.textHeight;

test('many words about a hero cover neither values nor skills', async () => {
  const game = await playGame();
  const [hero] = GameMVC.heroPy.allHeroByUuid.values();
  const { code } = hero!;
  Config.allHeroConfig()[code]!.desc = '剑光所至，黑夜退散。'.repeat(6);
  const card = await game.open('HeroMediator', 'HERO_DETAIL', { code });
  expect(bottomOf(card)).toBeLessThan(card.gp_upgrade_attr.y);
  const page = await game.open('HeroMediator', 'HERO_COMMENT', { info: { code } });
  expect(bottomOf(page)).toBeLessThan(page.scenery.height);
  const called = layers.panelLayer.add(new HeroCard());
  called.updateView({ code });
  await settle();
  expect(bottomOf(called)).toBeLessThan(called.gp_upgrade_attr.y);
  const { growth } = await game.open('HeroMediator', 'MAIN', { uuid: hero!.uuid });
  const growing = growth.gp_page.childAt(0) as UpgradePage;
  expect(bottomOf(growing)).toBeLessThan(growing.gp_attr.y);
});

test('a halo of many tiers has room for all that they bring', async () => {
  const game = await playGame();
  const places = [1, 2, 3, 4];
  const tier = (count: number) => ({
    haloType: 1,
    type: 1,
    subType: 1,
    attr: '[[1,50]]',
    ...Object.fromEntries(places.map(place => [`slot${place}`, place <= count])),
  });
  Config.pack.t_hero_halo = places.map(tier) as never;
  const { list_halo } = await game.open('HeroMediator', 'HERO_HALO', { codeList: [] });
  const card = list_halo.cellAt(0) as any;
  expect(bottomOf(card)).toBeLessThan(card.height);
});
