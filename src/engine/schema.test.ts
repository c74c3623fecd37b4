/*
 * Builds message types from one inline schema and checks them by round trips, by exact bytes and
 * by the errors they throw. The schema is parsed once, when the module loads, and the tests share
 * the resulting types. `pass` encodes a body and decodes it again, so what it returns shows what
 * survives the wire.
 */
import { expect, test } from 'vitest';
import { messageTypes, parseSchema } from './schema.ts';

const types = messageTypes(
  parseSchema(`syntax = "proto2";
option optimize_for = SPEED;
message bag { // a package
  message Item { reserved 3, 4; optional uint32 code = 1; optional string name = 2; };
  message ItemsR {
    repeated Item items = 4;
    optional int64 time = 3;
    optional uint32 num = 2;
    optional int32 err = 1 [default = 1];
    repeated uint64 ids = 5;
    optional bool free = 6;
    optional bag.Item best = 7; /* the
    first */
    optional double part = 8;
  }
}`),
);
const items = types('bag.ItemsR')!;
const pass = (body: object) => items.decode(items.encode(body));

test('what is absent stays absent, lists are empty, declared defaults count', () => {
  const empty = pass({});
  expect(empty).toEqual({ items: [], err: 1, ids: [] });
  // `toEqual` takes a key that holds undefined for a missing one, so the key itself is checked.
  expect('num' in empty).toBe(false);
  expect(pass({ num: 0, free: false })).toEqual({ items: [], err: 1, ids: [], num: 0, free: false });
});

test('records come back plain, with 64-bit numbers as numbers, and without what the schema does not know', () => {
  const body = {
    items: [{ code: 2 ** 32 - 1, name: '木头' }, {}],
    time: -1,
    err: -(2 ** 31),
    ids: [1_608_640_000_000, 2 ** 53 - 1],
    best: { code: 8 },
    part: -0.5,
  };
  const decoded = pass({ ...body, unknown: { deep: 1 } });
  expect(decoded).toStrictEqual(body);
});

test('messages travel as on every server', () => {
  const bytes = [0x08, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 1, 0x10, 0x96, 1];
  const body = { items: [{ name: 'a' }], err: -1, num: 150 };
  // Sorted, because the order of fields is free: here num goes out before err, as declared. The -1
  // fills ten bytes after its tag 0x08, nine 0xff and a 1; 150 is 0x96, 1.
  expect([...items.encode({ err: -1, num: 150 })].sort()).toEqual([...bytes].sort());
  // Lists of numbers may come packed, and newer servers know more fields.
  const more = [0x22, 3, 0x12, 1, 0x61, 0x2a, 3, 7, 0x96, 1, 0x78, 1, 0x7d, 0, 0, 0, 0, 0x82, 1, 1, 9];
  // 0x2a brings the packed ids 7 and 150. Fields 15 and 16 are unknown and come in three wire
  // types, each to be skipped by its own length.
  expect(items.decode(new Uint8Array([...bytes, ...more]))).toEqual({ ...body, ids: [7, 150] });
});

test.each([
  ['a text for a number', { num: '7' }, 'num'],
  ['a fraction', { num: 1.5 }, 'num'],
  ['a number beyond its field', { num: 2 ** 32 }, 'num'],
  ['a number below its field', { ids: [-1] }, 'ids'],
  ['a record for a list', { items: {} }, 'items'],
  ['a wrong value inside a record', { items: [{ code: 'x' }] }, 'code'],
])('refuses %s', (_, body, field) => {
  // A text given to `toThrow` must occur in the error's message, so an error inside a record has
  // to name the inner field.
  expect(() => items.encode(body)).toThrow(field);
});

test('tells what is wrong with a schema or a message', () => {
  expect(() => parseSchema('syntax = "proto2";\nmessage { }')).toThrow('line 2');
  expect(() => parseSchema('message bag { message Item {')).toThrow('bag.Item');
  // A type is found by its full name only.
  expect(types('Item')).toBeUndefined();
  // A tag that never ends, a length of 9 with one byte behind it, a tag without its value, and a
  // double with one of its eight bytes.
  for (const cut of [[0xff], [0x22, 9, 0x12], [0x10], [0x41, 1]])
    expect(() => items.decode(new Uint8Array(cut))).toThrow(RangeError);
});
