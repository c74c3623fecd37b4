import { expect, test } from 'vitest';
import { startShell } from '../../src/app/testing.ts';
import { Config } from '../../src/data/Config.ts';
import { EEntityType } from '../../src/data/enums/economy.ts';
import { GeneralConfig } from '../../src/data/GeneralConfig.ts';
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
