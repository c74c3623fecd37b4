import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import type { Label } from '../../engine/text/Label.ts';
import { playGame } from '../../../sample/playGame.ts';

test('many words about a hero cover neither values nor skills', async () => {
  const game = await playGame();
  const [hero] = GameMVC.heroPy.allHeroByUuid.values();
  const { code } = hero!;
  Config.allHeroConfig()[code]!.desc = '剑光所至，黑夜退散。'.repeat(7);
  const bottomOf = ({ lb_desc }: { lb_desc: Label }) => lb_desc.y + lb_desc.textHeight;
  const card = await game.open('HeroMediator', 'HERO_DETAIL', { code });
  expect(bottomOf(card)).toBeLessThan(card.gp_upgrade_attr.y);
  const page = await game.open('HeroMediator', 'HERO_COMMENT', { info: { code } });
  expect(bottomOf(page)).toBeLessThan(page.scenery.height);
});
