import { expect, test } from 'vitest';
import { openings } from './openings.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { settle } from '../src/engine/testing.ts';
import { Button } from '../src/engine/ui/Button.ts';
import { open, screens, start } from './everyScreen.ts';
import { clear } from './playGame.ts';

/** Buttons that are grey, by where they stand. */
function greyIn(object: DisplayObject, path = ''): string[] {
  if (!object.visible) return [];
  const here = `${path}/${object.name || object.constructor.name}`;
  if (object instanceof Button) return object.waits || !object.enabled ? [`${here} ${object.label}`] : [];
  return object instanceof Group ? object.children.flatMap(child => greyIn(child, here)) : [];
}

test(
  'no button stays grey for want of what has come while its screen was open',
  { timeout: 600_000 },
  async () => {
    const game = await start();
    const { backpackPy } = GameMVC;
    const kinds = [
      ...Object.keys(game.world.tables.t_item!).map(code => [3, Number(code)] as const),
      ...game.player.money.map((_amount, index) => [1, index + 1] as const),
    ];
    const takeAll = () =>
      backpackPy.handleClientCostCore({
        costs: kinds.map(([type, code]) => ({ type, code, num: backpackPy.getInfoByCode(code).haveNum })),
      } as never);
    const faults: string[] = [];
    for (const screen of screens()) {
      takeAll();
      // What waits for nothing needs no second look.
      if (!(await open(screen)) || !greyIn(openings.viewOf(screen)!).length) {
        openings.viewOf(screen)?.hide();
        await clear();
        continue;
      }
      await clear(openings.viewOf(screen));
      backpackPy.handleClientRewardCore({
        rewards: kinds.map(([type, code]) => ({ type, code, num: 1e7 })),
      } as never);
      await settle(1500);
      const kept = openings.viewOf(screen);
      const grey = kept ? greyIn(kept) : [];
      kept?.hide();
      await clear();
      if (!(await open(screen))) continue;
      const again = new Set(greyIn(openings.viewOf(screen)!));
      faults.push(...grey.filter(button => !again.has(button)).map(button => `${screen.name} ${button}`));
      openings.viewOf(screen)?.hide();
      await clear();
    }
    expect([...new Set(faults)]).toEqual([]);
  },
);
