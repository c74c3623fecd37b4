/*
 * Checks in a whole sample game that newly gained items light the marks they pay for. Each test
 * empties the bag, notes the state before, hands a reward to backpackPy and looks again after
 * settling.
 */
import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { settle } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { FashionSkillItem } from './TalentNode.ts';

test('the cloth for a new costume lights the dot of the wardrobe wherever it was found', async () => {
  await playGame(player => player.items.clear());
  const isLit = () => NoticeManager.isNoticeShow(NT.FASHION);
  const before = isLit();
  // Exactly the first cost of the first costume in the table, so that the reward just suffices.
  const [cloth] = readTriples(Config.fashionConfigList()[0]!.costs);
  const [type, code, num] = cloth!;
  GameMVC.backpackPy.handleClientRewardCore({ rewards: [{ type, code, num }] } as never);
  await settle(2000);
  expect([before, isLit()]).toEqual([false, true]);
});

test('talents are marked as soon as their stones are there', async () => {
  const game = await playGame(player => {
    // The tables are the game's own here, so the level is set high and only the stones are
    // lacking.
    player.level = 60;
    player.items.clear();
  });
  const view = await game.open('FashionMediator', 'MAIN', { chooseIndex: 2 });
  view.onBarItemTap({ itemIndex: 1 });
  await settle(500);
  const marked = () =>
    view.talents.tree.children.filter(node => node instanceof FashionSkillItem && node.img_canLearn.visible)
      .length;
  const before = marked();
  // The price of a single first level; one node is expected to gain the mark.
  const [[type, code, num] = [0, 0, 0]] = view.talents.costs;
  GameMVC.backpackPy.handleClientRewardCore({ rewards: [{ type, code, num }] } as never);
  await settle(2000);
  expect([before, marked()]).toEqual([0, 1]);
});
