import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { settle, tap, texts } from '../../engine/testing.ts';

test('a hero who is put into a free place of the team stands there, and counts, in the open profile', async () => {
  const game = await playGame(player => void (player.level = 60));
  const read = async () => {
    const profile = await game.open('PlayerMediator', 'MAIN');
    await game.clear(profile);
    return { profile, team: texts(profile.gp_team), power: profile.lb_fightCap.text };
  };
  const { profile, team } = await read();
  tap(profile.gp_team.children[3]!);
  await settle(600);
  await game.tap('HeroSelectSkin#list_hero#0#btn_operate');
  await settle(1000);
  const kept = [texts(profile.gp_team), profile.lb_fightCap.text];
  profile.hide();
  await settle(600);
  const anew = await read();
  expect(anew.team).not.toEqual(team);
  expect(kept).toEqual([anew.team, anew.power]);
});
