import { expect, test, vi } from 'vitest';
import { facade } from '../../src/app/AppFacade.ts';
import { MainJumpConfig } from '../../src/app/MainJumpConfig.ts';
import { startShell } from '../../src/app/testing.ts';
import { Utils } from '../../src/app/Utils.ts';
import { Config } from '../../src/data/Config.ts';
import { GeneralConfig } from '../../src/app/GeneralConfig.ts';
import { StrokeBoard } from '../../src/map/games/boards.ts';
import { roster } from '../../src/roster.ts';
import { gearConstants } from './gear.ts';
import { tables } from './index.ts';
import { things } from './ways.ts';

test('whatever a table hands out or asks for exists', () => {
  startShell();
  Object.assign(Config.pack, tables);
  const unknown: string[] = [];
  for (const [name, table] of Object.entries(tables))
    for (const [key, row] of Object.entries(table))
      for (const [cell, text] of Object.entries(row)) {
        // Slots ask for heroes of a kind.
        if (typeof text !== 'string' || !text.startsWith('[') || /Slot/.test(cell)) continue;
        if (!/reward|cost|gift|effect$|price|goods/i.test(cell)) continue;
        for (const [type, code] of things(JSON.parse(text)))
          if (!/^[^ ]/.test(GeneralConfig.getEntityConfigByCode(type, code)?.name ?? ''))
            unknown.push(`${name}[${key}].${cell}: ${type} ${code}`);
      }
  expect(unknown).toEqual([]);
});

test('everything that growing takes is earned somewhere, and each way that a card promises leads there', () => {
  const placesOf = (type: number, code: number): unknown[] =>
    JSON.parse(
      (Object.values(tables.t_main_way!).find(row => row.code === code && row.entityType === type)?.way ??
        '[]') as string,
    ).map((way: number) => tables.t_way![way]!.moduleId);
  const missing: string[] = [];
  for (const [name, table] of [...Object.entries(tables), ['constants', { all: gearConstants }] as const])
    for (const [key, row] of Object.entries(table))
      for (const [cell, value] of Object.entries(row))
        if (/costs/i.test(cell) && !/Slot/.test(cell))
          for (const [type, code] of things(value)) {
            // Heroes and their gear are summoned and forged.
            if (type > 3) continue;
            const places = placesOf(type, code);
            const promised = (row.jumpcode ?? row.jumpModule) as number | undefined;
            if (!places.length || (promised && !places.includes(promised)))
              missing.push(`${name}[${key}].${cell}: ${type} ${code}`);
          }
  expect(missing).toEqual([]);
});

test('every VIP level has its limits: 0 would be none', () => {
  const limits = Object.entries(tables.t_vip!)
    .filter(([level]) => level !== '999999')
    .flatMap(([level, row]) => Object.entries(row).map(([cell, limit]) => ({ level, cell, limit })));
  const purchases = limits.filter(({ cell }) => /Times?$|Buy$/.test(cell));
  expect(purchases.length).toBeGreaterThan(0);
  expect(purchases.filter(({ limit }) => !limit)).toEqual([]);
});

test('wherever a table sends the player, there is a screen', () => {
  startShell();
  for (const [Mediator] of roster.mediators) facade().registerMediator(new Mediator());
  // Locked destinations refuse in silence, those that don't exist say so.
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ id: '', allow: false });
  const told = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(() => {});
  const missing: string[] = [];
  for (const [name, table] of Object.entries(tables))
    for (const [key, row] of Object.entries(table))
      for (const cell of ['jumpModule', 'moduleId', 'jump']) {
        const target = (row as Record<string, unknown>)[cell];
        if (!target || name === 't_module') continue;
        told.mockClear();
        MainJumpConfig.jumpTo(target as number);
        if (told.mock.calls.length) missing.push(`${name}[${key}].${cell}: ${target}`);
      }
  expect(missing).toEqual([]);
});

test('every riddle can be solved', () => {
  type Cell = [row: number, column: number, kind: number];
  const solve = (board: StrokeBoard): boolean =>
    board.isSolved ||
    board.kinds.some((_kind, cell) => {
      const { path } = board;
      if (cell === path.at(-2) || !board.touch(cell)) return false;
      const isEnd = solve(board);
      board.path = path.slice(0, path.indexOf(cell));
      return isEnd;
    });
  const riddles = Object.values(tables.t_risk_unicursal!).map(({ detail }) => JSON.parse(detail as string));
  const strokes = riddles.filter(([, , cells]) => Array.isArray(cells[0]));
  const slides = riddles.filter(([, , , pieces]) => pieces);
  expect([strokes, slides]).not.toContainEqual([]);
  for (const [columns, , cells] of strokes)
    expect(solve(new StrokeBoard(columns, cells.map(([, , kind]: Cell) => kind)))).toBe(true); // prettier-ignore
  // On a board with an odd number of columns each move keeps the number of pairs in the wrong order even.
  for (const [columns, , , pieces] of slides) {
    const wrong = pieces.flatMap((piece: number, at: number) =>
      pieces.slice(at + 1).filter((later: number) => later && later < piece),
    );
    expect([columns % 2, wrong.length % 2]).toEqual([1, 0]);
  }
});
