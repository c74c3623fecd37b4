/** Width and height of a PNG, JPEG or WebP file, without decoding it; nothing for other files. */
export function pictureSize(bytes: Uint8Array): [width: number, height: number] | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  try {
    if (view.getUint32(0) === 0x89504e47) return [view.getUint32(16), view.getUint32(20)];
    if (view.getUint32(8) === 0x57454250) return webpSize(view);
    if (view.getUint16(0) !== 0xffd8) return undefined;
    // Segments, each with its length, until the one that begins the picture.
    for (let at = 2; view.getUint8(at) === 0xff; at += 2 + view.getUint16(at + 2)) {
      const kind = view.getUint8(at + 1);
      const isFrame = kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind);
      if (isFrame) return [view.getUint16(at + 7), view.getUint16(at + 5)];
    }
  } catch {
    // The file ends too early.
  }
  return undefined;
}

/** Its first piece says how the picture is packed, and where its size stands. */
function webpSize(view: DataView): [width: number, height: number] | undefined {
  const kind = view.getUint32(12);
  // With transparency or more: three bytes each, one less than the size.
  if (kind === 0x56503858)
    return [(view.getUint32(23, true) >>> 8) + 1, (view.getUint32(26, true) >>> 8) + 1];
  // Without loss: 14 bits each behind the first byte, one less than the size.
  if (kind === 0x5650384c) {
    const bits = view.getUint32(21, true);
    return [(bits & 0x3fff) + 1, ((bits >> 14) & 0x3fff) + 1];
  }
  if (kind === 0x56503820) return [view.getUint16(26, true) & 0x3fff, view.getUint16(28, true) & 0x3fff];
  return undefined;
}
