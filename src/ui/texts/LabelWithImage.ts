import { COMPONENT_ENUM } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { HorizontalLayout, VerticalLayout } from '../../engine/display/layout.ts';
import { Ev } from '../../engine/events.ts';
import { Label } from '../../engine/text/Label.ts';
import { closing } from '../../engine/text/lines.ts';
import { Image } from '../../engine/ui/Image.ts';

interface TextPiece {
  text: string;
  size?: number | undefined;
  textColor?: number | undefined;
  /** For those who make the labels themselves. */
  href?: string | undefined;
}

interface ImagePiece {
  source: string;
  /** Under it, for what would be lost on paper. */
  plate?: string | undefined;
  width?: number;
  height?: number;
}

export type RichPiece =
  | { type: typeof COMPONENT_ENUM.LABEL; data: TextPiece }
  | { type: typeof COMPONENT_ENUM.IMAGE; data: ImagePiece };

type Row = (TextPiece | ImagePiece)[];

const isNarrow = (character: string) => /[0-9a-zA-Z]/.test(character);

/** Breaks pieces into rows. What is wider than a row stands alone in one. */
export function breakRows(pieces: readonly RichPiece[], width: number, size: number): Row[] {
  const rows: Row[] = [[]];
  let left = width;
  const next = () => {
    rows.push([]);
    left = width;
  };
  // One closing mark may hang over the end.
  const place = (needed: number, hangs = false) => {
    if (needed > left && left < width && !(hangs && left >= 0)) next();
    left -= needed;
  };
  for (const { type, data } of pieces) {
    if (type === COMPONENT_ENUM.IMAGE) {
      place(data.width ?? GeneralConfig.fixedSizeWH);
      rows.at(-1)!.push(data);
      continue;
    }
    const letter = data.size ?? size;
    let run: TextPiece | undefined;
    for (const character of data.text) {
      if (character === '\n') {
        next();
        run = undefined;
        continue;
      }
      const row = rows.length;
      place(isNarrow(character) ? letter / 2 : letter, closing.test(character));
      if (!run || rows.length > row) rows.at(-1)!.push((run = { ...data, text: '' }));
      run.text += character;
    }
  }
  return rows;
}

/** Texts with pictures between them, in centred rows. */
export class LabelWithImage extends Group {
  size = 20;
  textColor = 0;
  #data: readonly RichPiece[] = [];
  #width = 0;

  constructor(input?: { data: readonly RichPiece[] }) {
    super();
    this.layout = new VerticalLayout({ gap: 3, horizontalAlign: 'center', verticalAlign: 'middle' });
    this.on(Ev.RESIZE, () => this.width !== this.#width && this.update());
    if (input) this.update(input);
  }

  update(input?: { data: readonly RichPiece[] }): void {
    if (input) this.#data = input.data;
    this.#width = this.width;
    this.removeAll();
    if (!this.#width) return;
    for (const row of breakRows(this.#data, this.#width, this.size)) {
      const line = this.add(new Group());
      line.layout = new HorizontalLayout({ gap: 0, horizontalAlign: 'center', verticalAlign: 'middle' });
      for (const piece of row) {
        if ('source' in piece) {
          const { width = GeneralConfig.fixedSizeWH, height = GeneralConfig.fixedSizeWH } = piece;
          const picture = line.add(new Group());
          for (const source of [piece.plate, piece.source])
            if (source) picture.add(Object.assign(new Image(source), { width, height }));
        } else {
          const { text, size = this.size, textColor = this.textColor } = piece;
          line.add(Object.assign(new Label(), { text, size, textColor }));
        }
      }
    }
  }
}
registerClass('LabelWithImage', LabelWithImage);
