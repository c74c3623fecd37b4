/*
 * Checks the engine's data helpers against literal inputs with no display or network: JSON
 * reading, placeholder formatting, digests, Base64, archives and byte buffers. The JSON cases
 * split in two: `parseJson` must throw on broken text, while the `read…` helpers must fall back to
 * a usable value. Archives are zipped in memory, so no fixture files are needed.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { ByteArray } from './bytes.ts';
import { decodeBase64, md5 } from './digest.ts';
import { onError } from './guard.ts';
import { format, parseJson, readEach, readJson, readList, readRecord } from './json.ts';
import { openZip } from './zip.ts';

test('JSON: lists pass, what is empty is an empty list, and other texts must be JSON', () => {
  const list = [1, 2];
  expect(parseJson(list)).toBe(list);
  for (const nothing of [undefined, null, '', 0, false]) expect(parseJson(nothing)).toEqual([]);
  expect(parseJson(' [1,2]\n')).toEqual([1, 2]);
  for (const broken of ['   ', '[1', '你好']) {
    // Blanks are truthy text, not an empty value, so three spaces must fail with a count of 3.
    expect(() => parseJson(broken)).toThrow(`Json解析失败：${broken.length}字`);
  }
});

test('what others wrote is read as far as it fits, and never repeated', () => {
  const logged = vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const [value, list, record] of [
    ['[1,{}]', [1, []], {}],
    ['{"a":{},"b":2,"c":null}', [], { a: [], b: 2 }],
    [{ a: 1 }, [], { a: 1 }],
    ['{}', [], {}],
    ['null', [], {}],
    ['"secret', [], {}],
    [undefined, [], {}],
  ] as const)
    expect([value, readList(value), readRecord(value)]).toEqual([value, list, record]);
  expect(readJson('[维护] 亲爱的玩家', 'as it is')).toBe('as it is');
  expect(readList('[[1],null,5]', Array.isArray)).toEqual([[1]]);
  // The spy has collected the warnings of the rows above; the unparsable text must not be quoted
  // in them.
  expect(logged.mock.calls.join()).not.toMatch('secret');
  onError(() => {});
  expect(readEach([{ a: 1 }, null, { a: 2 }], entry => entry!.a)).toEqual([1, 2]);
});

test('placeholders take their values in order, whatever is in them', () => {
  // `$&` would insert the match if it were used as a replacement string.
  expect(format('%s送给%s 100%', ['$&', '%s'])).toBe('$&送给%s 100%');
  expect(format('%s和%s', ['甲'])).toBe('甲和%s');
});

test('digests and Base64 work on bytes', () => {
  expect(md5('中文')).toBe('a7bac2239fcdcb3a067903d8077c4a07');
  // Filtering leaves `5Lita`; the fifth character cannot complete a byte and is dropped, so `5Lit`
  // gives the three bytes.
  expect(decodeBase64('5L ita\n-_!')).toBe('\xe4\xb8\xad');
  expect([decodeBase64('YQ=='), decodeBase64('YQ'), decodeBase64('Y')]).toEqual(['a', 'a', '']);
});

test('an archive gives its entries by their exact names', () => {
  const zip = openZip(
    zipSync({ 'config/t_item.json': strToU8('{"名":1}'), 'config/t_hero.json': strToU8('') }),
  );
  expect(zip.read('config/t_item.json')).toBe('{"名":1}');
  expect(zip.read('config/t_hero.json')).toBe('');
  expect(zip.read('t_item.json')).toBeUndefined();
  expect(() => openZip(strToU8('<html>404</html>'))).toThrow();
});

test('bytes are read as they were written', () => {
  const bytes = new ByteArray();
  bytes.writeShort(0x1234);
  bytes.writeByte(0xff);
  bytes.writeBytes(new Uint8Array(200));
  expect([...bytes.bytes.subarray(0, 4)]).toEqual([0x12, 0x34, 0xff, 0]);
  bytes.position = 0;
  expect([bytes.readUnsignedShort(), bytes.readUnsignedByte()]).toEqual([0x1234, 255]);
  // 2 + 1 + 200 bytes were written and 3 read, so asking for 201 is one too many.
  expect(bytes.bytesAvailable).toBe(200);
  expect(() => bytes.readBytes(201)).toThrow(RangeError);
  bytes.clear();
  expect([bytes.length, bytes.position]).toEqual([0, 0]);
});
