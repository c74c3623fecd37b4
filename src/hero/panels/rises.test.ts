import { expect, test } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { snapshotOf } from '../growth.ts';
import { startHeroes } from '../testing.ts';
import { HeroUpResultPanel } from './HeroUpResultPanel.ts';

test.each([
  ['HeroUpStar', { code: 106, sectionLevel: 0 }, '100', '120'],
  ['HeroUpSection', { code: 105, sectionLevel: 1 }, '10', '20'],
] as const)('%s tells the limit that it has raised', (type, after, from, to) => {
  loadGenerated();
  startHeroes();
  Config.allHeroConfig()[106]!.maxLevel = 120;
  const [oldData, newData] = [{ code: 105, sectionLevel: 0 }, after].map(snapshotOf);
  const panel = new HeroUpResultPanel({ oldData: oldData!, newData: newData!, type });
  PopUpManager.addPopUp({ obj: panel, effectType: 0 });
  const shown = texts(panel);
  expect(shown.slice(shown.indexOf('等级上限')).slice(1, 3)).toEqual([from, to]);
});

test('a hero awakens once, with all the copies that it takes, however often the button is tapped', async () => {
  const game = await playGame(player => {
    for (const code of player.items.keys()) player.items.set(code, 2000);
    player.earn([...player.heroes.values()].map(({ code }) => [EEntityType.EEntityTypeHero, code!, 1]));
    for (const hero of player.heroes.values()) hero.practiceLevel = 6;
  });
  for (const row of Object.values(game.world.tables.t_hero_resonate_level!)) row.selfNum = 2;
  const vo = [...GameMVC.heroPy.allHeroByUuid.values()].find(({ starLevel }) => starLevel === 10)!;
  const panel = await game.open('HeroMediator', 'HERO_PRACTICE', { vo });
  panel.slot.fill();
  for (let taps = 0; taps < 2; taps++) {
    tap(panel.btn_operate);
    await settle(300);
  }
  expect(game.sent.filter(([name]) => name === 'hero.UnlockHeroResonate')).toHaveLength(1);
  expect(game.player.heroes.get(vo.uuid)!.resonateLevelList).toEqual([1]);
});
