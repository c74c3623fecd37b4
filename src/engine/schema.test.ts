import { expect, test } from 'vitest';
import { SchemaDecoder } from './schema.ts';

const decoder = new SchemaDecoder(`syntax = "proto2";
message bag {
  message Item { optional uint32 code = 1; optional string name = 2; }
  message ItemsR {
    repeated Item items = 4;
    optional int64 time = 3;
    optional uint32 num = 2;
    optional int32 err = 1 [default = 1];
    repeated uint64 ids = 5;
    optional bool free = 6;
    optional Item best = 7;
  }
}`);

const pass = (body: object) => decoder.decode('bag.ItemsR', decoder.encode('bag.ItemsR', body));

test('what is absent stays absent, lists are empty, declared defaults count', () => {
  const empty = pass({});
  expect(empty).toEqual({ items: [], err: 1, ids: [] });
  expect('num' in empty).toBe(false);
  expect(pass({ num: 0, free: false })).toEqual({ items: [], err: 1, ids: [], num: 0, free: false });
});

test('records come back plain, with 64-bit numbers as numbers, and without what the schema does not know', () => {
  const body = {
    items: [{ code: 7, name: '木头' }, {}],
    time: -1,
    err: 0,
    ids: [1_608_640_000_000, 2 ** 53 - 1],
    best: { code: 8 },
  };
  const decoded = pass({ ...body, unknown: { deep: 1 } });
  expect(decoded).toStrictEqual(body);
});

test.each([
  ['a text for a number', { num: '7' }],
  ['a fraction', { num: 1.5 }],
  ['a record for a list', { items: {} }],
  ['a wrong value inside a record', { items: [{ code: 'x' }] }],
])('refuses %s', (_, body) => {
  expect(() => pass(body)).toThrow('bag.ItemsR');
});

test('tells what is wrong with a schema or a name', () => {
  expect(() => new SchemaDecoder('message { }')).toThrow(/line 1/);
  expect(() => decoder.decode('bag.Nothing', new Uint8Array())).toThrow('bag.Nothing');
  // A type is found by its full name only.
  expect(decoder.has('Item')).toBe(false);
  expect(() => decoder.decode('bag.ItemsR', new Uint8Array([0xff]))).toThrow();
});
