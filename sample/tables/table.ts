import type { Row, TableName } from '../../src/data/tables.ts';

type Cells<Name extends TableName> = Row<Name> & { readonly [cell: string]: any };

/** Tables as the client reads them: rows by key. */
export type Tables = { [Name in TableName]?: Record<string | number, Cells<Name>> };

/** Rows whose key is one of their cells. */
export const byCell = <R extends Record<string, any>>(cell: string, rows: readonly R[]): Record<string, R> =>
  Object.fromEntries(rows.map(row => [row[cell], row]));

/** Rows numbered from 1 whose first cell is their number. */
export const numbered = <R extends object>(rows: readonly R[]): Record<string, R & { id: number }> =>
  Object.fromEntries(rows.map((row, index) => [index + 1, { id: index + 1, ...row }]));

export const range = <T>(from: number, to: number, make: (value: number) => T): T[] =>
  Array.from({ length: to - from + 1 }, (_, index) => make(from + index));

/** A cell that holds JSON text. */
export const json = (value: unknown): any => JSON.stringify(value);
