/*
 * Tries the checks of `parseSchema` on small schemas, then sends messages of the real schema
 * through two codecs, one given the schema as text and one given the compiled `root`. Both must
 * give the same bytes and values.
 */
import { expect, test } from 'vitest';
import { ByteArrayMsgByCompiledProtobuf, ByteArrayMsgByProtobuf } from '../../src/net/FrameCodec.ts';
import { root } from '../../src/gen/protocol.ts';
import { idTable, parseSchema, readSchema, schemaText } from './schema.ts';

/**
 * The package needs the id 75: without one, `checkIds` returns early and neither missing nor
 * doubled ids are refused.
 */
const teaHouse = (messages: string, madeUp: Record<string, number> = {}) =>
  parseSchema(
    [{ file: 'schema/teaHouse.proto', text: `syntax = "proto2"; message teaHouse { ${messages} }` }],
    {
      packages: { teaHouse: 75 },
      madeUp: { teaHouse: madeUp },
    },
  );

// An id comment runs to the end of its line, hence the line break behind it. For `Drink: 2` the
// highest known id is 3, so 4 would be the lowest allowed.
test.each([
  [
    'message Pour { // 1\n }\nmessage PourR { // 1\n }',
    {},
    'teaHouse.PourR and teaHouse.Pour have the same id 1',
  ],
  ['message Pour { }', {}, 'teaHouse.Pour has no id'],
  ['message Pour { // 1\n optional Cup cup = 1; }', {}, 'teaHouse.Pour.cup has the unknown type Cup'],
  ['message Pour { // 1\n optional bool a = 1; optional bool b = 1; }', {}, 'teaHouse.Pour.b'],
  ['message Pour { // 1\n optional bool a = 1 }', {}, /teaHouse\.proto: .*line 2/],
  [
    'message Pour { // 3\n }\nmessage Drink { }',
    { Drink: 2 },
    'teaHouse.Drink should lie above the known ids',
  ],
  ['message Pour { // 3\n }', { Pour: 4 }, 'teaHouse.Pour has an id of its own'],
  ['message Pour { // 3\n }', { Drink: 4 }, 'teaHouse.Drink does not exist'],
])('refuses %j', (messages, madeUp, error) => {
  expect(() => teaHouse(messages, madeUp)).toThrow(error);
});

const packages = readSchema('schema');
const ids = idTable(packages);

// `root` comes from the last build while ids and text are read afresh, so a stale
// `src/gen/protocol.ts` can fail the second codec.
test.each([
  ['by the text of the schema', new ByteArrayMsgByProtobuf(ids, schemaText(packages))],
  ['by what the build has read', new ByteArrayMsgByCompiledProtobuf(ids, root)],
])('the client speaks the protocol %s', (_, codec) => {
  const request = { pkg: 'loginGame', message: 'SetGuideInfo', session: 9, body: { guide: '501' } };
  // The last five bytes are the body: 0x12 is field 2 with a length in front, 3 is that length,
  // and the rest is the text 501.
  const bytes = [0, 9, 2, 0, 5, 9, 0x12, 3, 0x35, 0x30, 0x31];
  expect([...codec.encode(request)]).toEqual(bytes);
  expect(codec.decode(new Uint8Array(bytes))).toEqual(request);

  const pass = (pkg: string, message: string, body: object) =>
    codec.decode(codec.encode({ pkg, message, session: 0, body }))?.body;
  // 2 ** 32 no longer fits in 32 bits, -1 tests the sign, and an absent repeated field must come
  // back as an empty list.
  expect(pass('loginGame', 'PingR', { sysDt: 2 ** 32 })).toEqual({ sysDt: 2 ** 32 });
  expect(pass('bag', 'Item', { num: -1 })).toEqual({ num: -1 });
  expect(pass('bag', 'GetPlayerItemR', {})).toEqual({ items: [] });

  expect(() => pass('bag', 'UseProp', { code: 'tea' })).toThrow('bag.UseProp: code');
  expect(() => pass('bag', 'PourTea', {})).toThrow('bag.PourTea');
});
