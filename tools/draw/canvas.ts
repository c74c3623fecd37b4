/*
 * Takes the drawing calls of a canvas and writes SVG text instead of painting. Callers set font,
 * fill and stroke on the context as usual; each call that writes text reads them at that moment
 * and appends to svg. Moves and scales open groups that stay open, so the finished picture has to
 * be taken from drawing, which closes them.
 */
import { svgFont, widthOf } from './fonts.ts';

/**
 * The ampersand goes first, or the one in an escaped bracket would be escaped again.
 */
export const escaped = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');

/**
 * Needs a size in px: "bold 24px Arial" gives 24, a font without one throws.
 */
const sizeOf = (font: string): number => Number.parseFloat(/([\d.]+)px/.exec(font)![1]!);

/**
 * Counts across all canvases, so ids stay unique when several drawings end up in one document.
 */
let gradients = 0;

/** As much of a canvas as the game writes its numbers with; `svg` has what is on it. */
export class Canvas {
  svg = '';
  readonly #context = {
    font: '',
    lineWidth: 0,
    strokeStyle: '',
    fillStyle: '' as string | { stops: string[] },
    // Groups nest, so a later move happens within an earlier scale, as on a canvas.
    scale: (by: number) => void (this.svg += `<g transform="scale(${by})">`),
    translate: (x: number, y: number) => void (this.svg += `<g transform="translate(${x} ${y})">`),
    /** Where a picture is painted is not asked here: all of it counts. */
    drawImage: () => {},
    getImageData: (_x: number, _y: number, width: number, height: number) => ({
      data: new Uint8Array(width * height * 4).fill(255),
    }),
    measureText: (text: string) => ({
      width: sizeOf(this.#context.font) * widthOf(text, this.#context.font),
    }),
    // Only the vertical run is kept. The first entry completes the opening tag that fillText
    // begins, so it has to stay in front of the colours.
    createLinearGradient(_x: number, from: number, _toX: number, to: number) {
      const stops = [`y1="${from}" y2="${to}">`];
      const addColorStop = (at: number, color: string) =>
        void stops.push(`<stop offset="${at}" stop-color="${color}"/>`);
      return { stops, addColorStop };
    },
    strokeText: (text: string, x: number, y: number) => {
      const { lineWidth, strokeStyle } = this.#context;
      const style = `fill="none" stroke="${strokeStyle}" stroke-width="${lineWidth}" stroke-linejoin="round"`;
      this.#write(text, x, y, style);
    },
    fillText: (text: string, x: number, y: number) => {
      const { fillStyle } = this.#context;
      if (typeof fillStyle === 'string') return this.#write(text, x, y, `fill="${fillStyle}"`);
      const id = `gradient${++gradients}`;
      this.svg += `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" x2="0" ${fillStyle.stops.join('')}</linearGradient>`;
      this.#write(text, x, y, `fill="url(#${id})"`);
    },
  };

  constructor(
    readonly width: number,
    readonly height: number,
  ) {}

  getContext(): unknown {
    return this.#context;
  }

  #write(text: string, x: number, y: number, style: string): void {
    const { font } = this.#context;
    this.svg += `<text x="${x}" y="${y}" ${svgFont(font, sizeOf(font))} ${style}>${escaped(text)}</text>`;
  }

  /** All that was opened is closed. */
  get drawing(): string {
    // Two groups split the text into three pieces, so two are closed. Escaped text can't be
    // mistaken for a group.
    return this.svg + '</g>'.repeat(this.svg.split('<g ').length - 1);
  }
}
