import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';

const find = (pattern: string): string => execFileSync('fc-match', ['-f', '%{file}', pattern]).toString();

/** The machine's files for the game's own fonts. */
const files = {
  plain: find('Noto Sans CJK SC'),
  bold: find('Noto Sans CJK SC:bold'),
  serif: find('Noto Serif CJK SC:bold'),
};

export const fontFiles = [...new Set(Object.values(files))];

type Face = keyof typeof files;

const faceOf = (font: string): Face =>
  font.includes('Serif') ? 'serif' : font.includes('bold') ? 'bold' : 'plain';

export function svgFont(font: string, size: number): string {
  const face = faceOf(font);
  const family = face === 'serif' ? 'Noto Serif CJK SC' : 'Noto Sans CJK SC';
  return `font-family="${family}" font-weight="${face === 'plain' ? 400 : 700}" font-size="${size}"`;
}

/** Reads how wide characters are, as a share of the size. */
function readWidths(file: string): (character: string) => number {
  const bytes = readFileSync(file);
  const [u16, u32] = [(at: number) => bytes.readUInt16BE(at), (at: number) => bytes.readUInt32BE(at)];
  const isCollection = bytes.toString('latin1', 0, 4) === 'ttcf';
  const start = isCollection ? u32(12) : 0;
  const tables = Array.from({ length: u16(start + 4) }, (_, index) => start + 12 + 16 * index);
  const table = (name: string): number =>
    u32(tables.find(at => bytes.toString('latin1', at, at + 4) === name)! + 8);
  const [cmap, metrics, em, count] = [
    table('cmap'),
    table('hmtx'),
    u16(table('head') + 18),
    u16(table('hhea') + 34),
  ];
  // Of the ways from characters to glyphs, the one that knows all of them.
  const ways = Array.from({ length: u16(cmap + 2) }, (_, index) => cmap + u32(cmap + 8 + 8 * index));
  const way = ways.find(at => u16(at) === 12)!;
  const runs = Array.from({ length: u32(way + 12) }, (_, index) => way + 16 + 12 * index);
  return character => {
    const code = character.codePointAt(0)!;
    const run = runs.find(at => code >= u32(at) && code <= u32(at + 4));
    if (run === undefined) return 1;
    return u16(metrics + 4 * Math.min(u32(run + 8) + code - u32(run), count - 1)) / em;
  };
}

const widths: Partial<Record<Face, (character: string) => number>> = {};

export function widthOf(character: string, font: string): number {
  const face = faceOf(font);
  return (widths[face] ??= readWidths(files[face]))(character);
}
