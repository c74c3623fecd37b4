import { beforeEach, expect, test } from 'vitest';
import '../gen/widgets.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { startShell } from '../app/testing.ts';
import { advance, tap } from '../engine/testing.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { StartAnimation } from './StartAnimation.ts';

beforeEach(() => {
  loadGenerated();
  startShell();
});

test('a tap shows the whole page of the comic, whatever moves at that moment, and the next one closes it', () => {
  const still = new StartAnimation();
  PopUpManager.addPopUp({ obj: still, effectType: 0 });
  const places = ({ img_1, img_2, img_3, img_4, img_7, img_lb_2 }: StartAnimation) =>
    [img_1, img_2, img_3, img_4, img_7, img_lb_2].map(({ x, y, visible, alpha }) => [x, y, visible, alpha]);
  advance(20_000);
  const comic = new StartAnimation();
  PopUpManager.addPopUp({ obj: comic, effectType: 0 });
  // The third picture slides in.
  advance(2100);
  tap([360, 640]);
  advance(1000);
  expect(places(comic)).toEqual(places(still));
  tap([360, 640]);
  advance(600);
  expect([still.stage, comic.stage]).toEqual([undefined, undefined]);
});
