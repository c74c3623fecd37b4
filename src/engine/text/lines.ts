import type { TextPiece } from '../display/Peer.ts';
import { cssFont, measureText, type FontFamily } from './fonts.ts';

export interface TextStyle {
  textColor: number;
  size: number;
  bold: boolean;
  italic: boolean;
  underline: boolean;
  stroke: number;
  strokeColor: number;
  fontFamily: FontFamily;
  /** "event:" and a text that the label's link event carries. */
  href?: string;
}

/** A stretch of text; what its style lacks comes from the label. */
export interface TextRun {
  text: string;
  style?: Partial<TextStyle>;
}

export interface Line {
  pieces: (TextPiece & { href: string | undefined })[];
  width: number;
  height: number;
}

const LINE_HEIGHT = 1.2;
/** Share of the line above the baseline. */
const BASELINE = 0.9;

// A word stays together; everything from the Chinese planes may break anywhere, but opening marks stay with what follows,
// and of two closing marks the first with what it closes: only the last can hang over the end.
const tokens =
  /\n|[^\S\n]+|[“‘（《【「]*(?:[\u2e80-\uffff](?:[，。！？、；：）】》](?=[”’）】》]))?|[^\s“‘\u2e80-\uffff]+)|[“‘]/gu;
/** These never begin a line. */
export const closing = /^[，。！？、；：）】》”’…%]/;

/** One Chinese character, perhaps with the mark behind it. */
const alone = /^[\u2e80-\uffff][，。！？、；：）】》”’…]?$/;
/** Two characters that may part. */
const pair = /[^“‘（《【「](?![，。！？、；：）】》])[\u2e80-\uffff]$/;

/** No character stays behind on a line of its own: the one before it comes along. */
function keepCompany([before, last]: readonly Line[]): void {
  const [source, piece] = [before?.pieces.at(-1), last?.pieces[0]];
  if (!source || !piece || last!.pieces.length > 1 || !alone.test(piece.text) || !pair.test(source.text))
    return;
  if (source.font !== piece.font || source.color !== piece.color || source.href !== piece.href) return;
  const character = source.text.at(-1)!;
  const width = measureText(character, piece.font, piece.size);
  source.text = source.text.slice(0, -1);
  piece.text = character + piece.text;
  for (const part of [source, before!]) part.width -= width;
  for (const part of [piece, last!]) part.width += width;
}

/** Breaks runs into lines no wider than `maxWidth`; pieces stand at their place in the line. */
export function breakLines(runs: readonly TextRun[], base: TextStyle, maxWidth: number): Line[] {
  const lines: Line[] = [];
  let paragraph = 0;
  let line: Line = { pieces: [], width: 0, height: 0 };
  const end = (size: number) => {
    line.height ||= size * LINE_HEIGHT;
    lines.push(line);
    line = { pieces: [], width: 0, height: 0 };
  };
  for (const { text, style } of runs) {
    const full = { ...base, ...style };
    const font = cssFont(full.size, full.bold, full.italic, full.fontFamily);
    let piece: Line['pieces'][number] | undefined;
    const put = (part: string, width: number) => {
      if (!piece) {
        const { size, stroke, strokeColor, underline, href, textColor: color } = full;
        piece = {
          text: '',
          x: line.width,
          y: 0,
          width: 0,
          font,
          size,
          color,
          stroke,
          strokeColor,
          underline,
          href,
        };
        line.pieces.push(piece);
        line.height = Math.max(line.height, size * LINE_HEIGHT);
      }
      piece.text += part;
      piece.width += width;
      line.width += width;
    };
    for (const token of text.match(tokens) ?? []) {
      if (token === '\n') {
        end(full.size);
        keepCompany(lines.slice(paragraph).slice(-2));
        paragraph = lines.length;
        piece = undefined;
        continue;
      }
      const width = measureText(token, font, full.size);
      // One closing mark may hang over the end, a row of them wraps like any text.
      const hangs = line.width <= maxWidth + 0.5 && closing.test(token);
      const fits = line.width + width <= maxWidth + 0.5 || !line.pieces.length || hangs;
      if (!fits) {
        end(full.size);
        piece = undefined;
        if (!token.trim()) continue;
      }
      if (width <= maxWidth + 0.5) {
        put(token, width);
        continue;
      }
      // A word longer than the line breaks anywhere; a single character always finds its place.
      for (const character of token) {
        const own = measureText(character, font, full.size);
        if (line.pieces.length && line.width + own > maxWidth + 0.5) {
          end(full.size);
          piece = undefined;
        }
        put(character, own);
      }
    }
  }
  if (line.pieces.length || !lines.length || runs.at(-1)?.text.endsWith('\n')) end(base.size);
  keepCompany(lines.slice(paragraph).slice(-2));
  for (const { pieces, height } of lines)
    for (const piece of pieces) piece.y = height * 0.5 + piece.size * (BASELINE - 0.53);
  return lines;
}
