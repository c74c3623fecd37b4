import { expect, test } from 'vitest';
import { ByteArrayMsgByProtobuf } from './FrameCodec.ts';

const ids = { 3: 'bag', bag: { id: 3, id2s: { 1: 'ItemR' } } };
const codec = new ByteArrayMsgByProtobuf(ids, 'message bag { message ItemR { optional string name = 1; } }');

test('a frame without a length says that the server has failed, unless the length was too great to be told', () => {
  expect(codec.decode(new Uint8Array(6))).toBeUndefined();
  const name = 'a'.repeat(65_528);
  const bytes = [0, 0, 3, 0, 1, 9, 0x0a, 0xf8, 0xff, 0x03, ...new TextEncoder().encode(name)];
  expect(codec.decode(new Uint8Array(bytes))).toMatchObject({ session: 9, body: { name } });
});
