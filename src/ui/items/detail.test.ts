import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { viewStack } from '../../app/viewStack.ts';
import { EEntityType, EExpType, EPropertyType } from '../../data/enums/economy.ts';
import { settle, texts } from '../../engine/testing.ts';
import { HelpDialog } from '../dialogs/HelpDialog.ts';
import { previewRewards } from '../dialogs/RewardPanel.ts';
import { BaseItem, BaseItemFactory } from './BaseItem.ts';

const { EEntityTypeExp: EXP, EEntityTypeMagical: WEAPON, EEntityTypeHeroArtifactCode: RELIC } = EEntityType;

test('whatever can be won or is short tells its own name and amount, and where there is more', async () => {
  const game = await playGame();
  GameMVC.playerPy.playerInfoVO.exp = 77;
  for (const [params, line] of [
    [{ reward: [WEAPON, 120_000_001, 1] }, '晨曦之翼'],
    [{ reward: [EXP, EExpType.EExpTypePlayer, 50] }, '数量 77'],
    [{ code: EPropertyType.EPropertyTypeGold }, '矮人宝藏'],
  ] as const) {
    BaseItemFactory.create(params).onClick();
    await settle(600);
    await game.tap('BaseItemDetailViewSkin#btn_left');
    expect(texts(layers.panelLayer)).toContain(line);
    await game.clear();
  }
  GameMVC.backpackPy.checkEnough([[RELIC, 90_001_030, 99]], true);
  expect(game.toasts()).toContain('蒙尘圣杯不足');
});

test('what a thing’s card leads to opens above all panels from which it was looked up', async () => {
  const game = await playGame(player => (player.level = 60));
  const mail = [...GameMVC.mailPy.mailList.values()].find(({ attachments }) => attachments.length)!;
  await game.open('MailMediator', 'MAIN');
  await game.open('MailMediator', 'INFO', { uuid: mail.uuid });
  await game.tap('MailInfoSkin#gp_things#0');
  await game.tap('BaseItemDetailViewSkin#btn_left');
  await game.tap('BaseItemDetailViewSkin#gp_ways#2');
  await settle(1000);
  const { mainLayer, panelLayer } = viewStack.current();
  expect(mainLayer.at(-1)).toBe('ChampionSkin');
  expect(panelLayer).not.toContain('MailUISkin');
});

test('a preview shows heroes and equipment, too, whose messages tell no type', async () => {
  await playGame();
  previewRewards({ heros: [{ code: 40_001_005 }], heroEquips: [{ code: 80_001_002 }] });
  await settle(1500);
  const cells = (part: any): BaseItem[] =>
    part instanceof BaseItem ? [part] : (part.children ?? []).flatMap(cells);
  expect(cells(layers.panelLayer).map(({ config }) => config?.name)).toEqual(['洛岚', '巡夜短剑']);
});

test('who follows a way to a thing leaves all panels behind, unless it is still locked', async () => {
  for (const level of [1, 60]) {
    const game = await playGame(player => void (player.level = level));
    await game.clear();
    const panels = [1, 2].map(() => new HelpDialog({ text: [] }));
    for (const obj of panels) PopUpManager.addPopUp({ obj });
    // It is won in the arena.
    BaseItemFactory.create({ reward: [EEntityType.EEntityTypeMoney, 3, 1] }).onClick();
    await settle(600);
    await game.tap('BaseItemDetailViewSkin#btn_left');
    await game.tap('BaseItemDetailViewSkin#gp_ways#0');
    await settle(600);
    expect(panels.map(({ stage }) => Boolean(stage))).toEqual([level === 1, false]);
  }
});
