import { page } from '../page.ts';

const families = {
  sans: '"Noto Sans CJK SC", "PingFang SC", "Microsoft YaHei", sans-serif',
  serif: '"Noto Serif CJK SC", "Songti SC", SimSun, serif',
};

export type FontFamily = keyof typeof families;

export function cssFont(size: number, bold: boolean, italic: boolean, family: FontFamily): string {
  return `${italic ? 'italic ' : ''}${bold ? 'bold ' : ''}${size}px ${families[family]}`;
}

/** Widths of characters for each font. */
const widths = new Map<string, Map<string, number>>();
let context: CanvasRenderingContext2D | undefined;

/** Width of a text. Without a browser, a character takes its share of the size. */
export function measureText(text: string, font: string, size: number): number {
  let known = widths.get(font);
  if (!known) widths.set(font, (known = new Map()));
  let width = 0;
  for (const character of text) {
    // Chinese characters are all as wide as the first of them.
    const sample = character >= '\u4e00' && character <= '\u9fff' ? '\u4e00' : character;
    let own = known.get(sample);
    if (own === undefined) known.set(sample, (own = measure(sample, font, size)));
    width += own;
  }
  return width;
}

function measure(character: string, font: string, size: number): number {
  context ??= page.canvas(1, 1)?.getContext('2d') ?? undefined;
  if (!context) return size * advance(character);
  if (context.font !== font) context.font = font;
  context.fontKerning = 'none';
  return context.measureText(character).width;
}

function advance(character: string): number {
  if (character > '\u2e7f') return 1;
  if (/[il.,:;'|!]/.test(character)) return 0.28;
  if (/[mwMW@%]/.test(character)) return 0.88;
  return /[A-Z]/.test(character) ? 0.64 : 0.56;
}
