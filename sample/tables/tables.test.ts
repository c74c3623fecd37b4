import { expect, test, vi } from 'vitest';
import { facade } from '../../src/app/AppFacade.ts';
import { MainJumpConfig } from '../../src/app/MainJumpConfig.ts';
import { startShell } from '../../src/app/testing.ts';
import { Utils } from '../../src/app/Utils.ts';
import { Config } from '../../src/data/Config.ts';
import { EEntityType } from '../../src/data/enums/economy.ts';
import { GeneralConfig } from '../../src/app/GeneralConfig.ts';
import { roster } from '../../src/roster.ts';
import { tables } from './index.ts';

const types = new Set<unknown>(Object.values(EEntityType));

/** All [entity type, code, amount] within a value. */
function things(value: unknown): number[][] {
  if (!Array.isArray(value)) return [];
  const isThing = value.length === 3 && value.every(Number.isInteger) && types.has(value[0]) && value[1];
  return isThing ? [value] : value.flatMap(things);
}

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
