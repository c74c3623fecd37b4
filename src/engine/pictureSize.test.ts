/*
 * Feeds pictureSize hand-made beginnings of files and compares the pair it returns. Width and
 * height differ in every case, so swapping them would show.
 */
import { expect, test } from 'vitest';
import { pictureSize } from './pictureSize.ts';

/**
 * Sixteen bytes, so the width that follows starts at offset 16 and the height at 20.
 */
const start = [0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52];
// With a segment before it whose content looks like a frame.
const photo = [0xff, 0xd8, 0xff, 0xe1, 0, 6, 0xff, 0xc0, 0, 1, 0xff, 0xc2, 0, 17, 8, 0x1f, 0x40, 2, 0, 3];

/** What stands in a WebP file before its size. */
const webp = (kind: string, ...more: number[]) => [...Buffer.from(`RIFF....WEBP${kind}....`), ...more];

// Without loss, the four bytes read 0x10021f3f: the low 14 bits are 7999, the next 14 are 8, each
// one less than the size.
test.each([
  ['a PNG', [...start, 0, 0, 0x1f, 0x40, 0, 0, 0, 9], [8000, 9]],
  ['a JPEG', photo, [512, 8000]],
  ['a WebP', webp('VP8 ', 0x30, 1, 0, 0x9d, 1, 0x2a, 0x40, 0x1f, 9, 0), [8000, 9]],
  ['a WebP without loss', webp('VP8L', 0x2f, 0x3f, 0x1f, 2, 0x10), [8000, 9]],
  ['a WebP with transparency', webp('VP8X', 0x10, 0, 0, 0, 0x3f, 0x1f, 0, 8, 0, 0), [8000, 9]],
  ['a JPEG without its picture', photo.slice(0, 12), undefined],
  ['a page', [...'<html>'].map(letter => letter.charCodeAt(0)), undefined],
  ['nothing', [], undefined],
])('tells the size of %s', (_, bytes, size) => {
  expect(pictureSize(new Uint8Array(bytes))).toEqual(size);
});
