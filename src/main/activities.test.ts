import { expect, test } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { pick } from './activities.ts';

test('the open member of a family stands for it, else the first', () => {
  const open: number[] = [];
  GameMVC.activityPy = { isOpen: (code: number) => open.includes(code) } as never;
  expect(pick([93, 1093])).toBe(93);
  open.push(1093);
  expect(pick([93, 1093])).toBe(1093);
});
