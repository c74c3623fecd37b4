import { C, rect } from '../../tools/art/svg.ts';

interface Lettering {
  size?: number;
  fill?: string;
  stroke?: string;
  width?: number;
  anchor?: 'start' | 'middle' | 'end';
  /** As all titles are; the whole picture has one font. */
  isTitle?: boolean;
}

/** Words that are part of a picture; `y` is their middle. */
export function words(
  text: string,
  x: number,
  y: number,
  {
    size = 22,
    fill = C.onInk,
    stroke = C.ink950,
    width = 6,
    anchor = 'middle',
    isTitle = false,
  }: Lettering = {},
): string {
  const outline = width
    ? `stroke="${stroke}" stroke-width="${width}" stroke-linejoin="round" paint-order="stroke"`
    : '';
  const family = isTitle ? 'font-family="serif" ' : '';
  return `<text x="${x}" y="${(y + size * 0.36).toFixed(1)}" font-size="${size}" font-weight="700" text-anchor="${anchor}" fill="${fill}" ${family}${outline}>${text}</text>`;
}

/** The dark plate with the name of a place; its own width follows the text. */
export const namePlate = (text: string): { width: number; height: number; svg: string } => {
  const width = text.length * 24 + 32;
  return {
    width,
    height: 40,
    svg:
      rect(0, 0, width, 40, 20, C.ink950, 'fill-opacity="0.82"') +
      words(text, width / 2, 20, { size: 24, width: 0 }),
  };
};
