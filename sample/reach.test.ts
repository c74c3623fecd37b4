import { expect, test } from 'vitest';
import { openings } from './openings.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { usePhone } from '../src/app/testing.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { TabBar } from '../src/engine/ui/TabBar.ts';
import { coveredIn, isOpen, open, screens, start, untilFree } from './everyScreen.ts';
import { clear } from './playGame.ts';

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
