import { expect, test } from 'vitest';
import { openings } from './openings.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { layers } from '../src/app/layers.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { usePhone } from '../src/app/testing.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { Image } from '../src/engine/ui/Image.ts';
import { TabBar } from '../src/engine/ui/TabBar.ts';
import { CENTER_BTN_CONFIG } from '../src/main/city/buildings.ts';
import { CityMediator } from '../src/main/city/CityMediator.ts';
import type { CityUI } from '../src/main/city/CityUI.ts';
import { coveredIn, isOpen, open, screens, start, untilFree } from './everyScreen.ts';
import { clear, pathOf } from './playGame.ts';

const tabBarsIn = (object: DisplayObject): TabBar[] => {
  if (!object.visible) return [];
  if (object instanceof TabBar) return [object];
  return object instanceof Group ? object.children.flatMap(tabBarsIn) : [];
};

test.each([{ height: 1280 }, { height: 1620, top: 60, bottom: 48 }, { height: 960 }])(
  'on a phone of 720 × $height a finger reaches whatever can be tapped',
  { timeout: 600_000 },
  async phone => {
    const game = await start();
    usePhone(phone);

    const faults = new Set<string>();
    const look = async (name: string, screen: Group) => {
      await untilFree();
      for (const fault of coveredIn(screen)) faults.add(`${name}: ${fault}`);
    };
    for (const scene of ['CITY', 'GUAJI']) {
      MainJumpConfig.jumpTo(scene);
      await settle(3000);
      await clear();
      await look(scene, GameRootLayer.gameLayer);
    }
    await open(screens().find(({ name }) => name === 'GuajiMediator.MINI_MAP')!);
    await game.tap('GuajiMiniMapPanelSkin#btn_layers');
    await settle(600);
    await look('the world', layers.panelLayer);
    await clear();
    for (const screen of screens()) {
      if (!(await open(screen))) continue;
      const view = openings.viewOf(screen)!;
      await clear(view);
      await look(screen.name, view);
      for (const bar of tabBarsIn(view)) {
        for (let index = 1; index < bar.dataProvider.length && isOpen(screen); index++) {
          const cell = bar.cellAt(index);
          if (!cell?.stage) break;
          tap(cell);
          await settle(500);
          await clear(view);
          if (isOpen(screen)) await look(`${screen.name}, tab ${index + 1}`, view);
        }
      }
      openings.viewOf(screen)?.hide();
      await settle(300);
      await clear();
    }

    MainJumpConfig.jumpTo('ZZQ');
    await settle(1000);
    await GameMVC.zzqPy.StartMatch();
    const board = () => GameMVC.zzqMed.chessRootView;
    for (let second = 0; second < 90 && !board()?.blb_tips.text; second++) await settle(1000);
    // The heroes to choose from lie above the board until they are closed.
    await game.tap('ZzqChessSkin#gp_pick#0#btn_close');
    await look('chess', board()!);
    expect([...faults]).toEqual([]);
  },
);

test('the name of a building belongs to it, also where a neighbour reaches over it', async () => {
  await start();
  MainJumpConfig.jumpTo('CITY');
  await settle(1000);
  await clear();
  const city = GameMVC.cityMed.getSubView<CityUI>(CityMediator.SV.MAIN)!;
  const faults = new Set<string>();
  for (const { btnId, effNamePic } of CENTER_BTN_CONFIG) {
    const plate = city[btnId].children.find(part => part instanceof Image && part.source === effNamePic);
    if (!effNamePic || !plate) continue;
    // Into the middle of the phone, as far as the city reaches.
    for (let step = 0; step < 10; step++) {
      city.gp_content.scrollX += plate.localToStage(0, 0).x - stage.width / 2;
      stage.layOutNow();
    }
    for (const part of [0.1, 0.5, 0.9]) {
      const { x, y } = plate.localToStage(plate.width * part, plate.height / 2);
      if (!city[btnId].contains(stage.hitTest(x, y))) faults.add(`${btnId}: ${pathOf(stage.hitTest(x, y))}`);
    }
  }
  expect([...faults]).toEqual([]);
});
