import { expect, test } from 'vitest';
import { findPath } from './findPath.ts';

/** A digit is what a cell costs; S is the start and G the goal, both cost 1. The path is drawn with dots. */
function walk(map: string, closest = false): string {
  const rows = map.trim().split(/\s+/);
  const find = (mark: string) => {
    const x = rows.findIndex(row => row.includes(mark));
    return { x, y: rows[x]!.indexOf(mark) };
  };
  const grid = rows.map(row =>
    [...row].map(cell => (cell === 'G' ? 1 : cell === 'X' ? 0 : Number(cell) || 0)),
  );
  const goal = find(map.includes('X') ? 'X' : 'G');
  const drawn = rows.map(row => [...row]);
  for (const { x, y } of findPath(grid, find('S'), goal, { closest })) drawn[x]![y] = '.';
  return drawn.map(row => row.join('')).join(' ');
}

test.each([
  ['goes around walls', 'S01 101 11G', false, 'S01 .01 ...'],
  ['goes around what is dear, but not at any price', 'S9G 111', false, 'S9. ...'],
  ['goes through what is dear when the detour is longer', 'S3G 101 101 111', false, 'S.. 101 101 111'],
  ['finds nothing behind walls', 'S10G 1100', false, 'S10G 1100'],
  ['comes as near as it can, the cheapest way', 'S110X 11100', true, 'S..0X 11100'],
  ['stays when no cell is nearer', 'S0X 100', true, 'S0X 100'],
])('%s', (_, map, closest, expected) => {
  expect(walk(map, closest)).toBe(expected);
});

test('a large open map is searched in a moment', () => {
  const grid = Array.from({ length: 200 }, () => Array.from({ length: 200 }, () => 1));
  const start = performance.now();
  expect(findPath(grid, { x: 0, y: 0 }, { x: 199, y: 199 })).toHaveLength(398);
  expect(performance.now() - start).toBeLessThan(500);
});
