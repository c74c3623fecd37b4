/*
 * Shows a text as a row of images, one for each character, with pictures from a font's sheet.
 * Until the sheet has arrived `#compose` does nothing, and the text set meanwhile is shown when it
 * comes. `#compose` fits the images to the characters and measures them, then `#place` sets them
 * side by side. A character that the sheet lacks is drawn on a canvas and kept in the sheet.
 */
import { Group } from '../display/Group.ts';
import { X, type Axis } from '../display/layout.ts';
import { Picture } from '../display/Picture.ts';
import { page } from '../page.ts';
import { resources, Sheet } from '../resources.ts';
import { Image } from '../ui/Image.ts';
import { cssFont, measureText } from './fonts.ts';

/** How a font's pictures were drawn, so that missing characters can be drawn like them. */
interface FontStyle {
  size: number;
  colors: readonly [top: string, bottom: string];
  stroke: number;
  strokeColor: string;
}

const fallback: FontStyle = { size: 32, colors: ['#FFF3CF', '#F5B13D'], stroke: 5, strokeColor: '#3B1E08' };

/** Height of a line, in parts of the letters' size. */
const LINE = 1.2;

/** All letters of fonts that are missing or failed to load. */
const drawnSheet = new Sheet(new Map(), {});

/** Numbers and short words in painted letters. */
export class BitmapLabel extends Group {
  #text = '';
  #font = '';
  #letterSpacing = 0;
  #textAlign: 'left' | 'center' | 'right' = 'left';
  #sheet: Sheet | undefined;
  #size = { width: 0, height: 0 };

  constructor() {
    super();
    this.touchChildren = false;
  }

  get text(): string {
    return this.#text;
  }
  set text(value: string | number | undefined) {
    const text = String(value ?? '');
    if (text === this.#text) return;
    this.#text = text;
    this.#compose();
  }

  /** Name of a font resource, such as "white_num_fnt". */
  get font(): string {
    return this.#font;
  }
  set font(name: string) {
    if (name === this.#font) return;
    this.#font = name;
    // Without a sheet `#compose` leaves the children alone, so the old letters stay until the new
    // font is there.
    this.#sheet = undefined;
    const arrived = (sheet?: unknown) => {
      // Another font was chosen while this one loaded; its late answer must not replace the newer
      // sheet.
      if (this.#font !== name) return;
      this.#sheet = sheet instanceof Sheet ? sheet : drawnSheet;
      this.#compose();
    };
    resources.load(name, arrived, () => arrived());
  }

  get letterSpacing(): number {
    return this.#letterSpacing;
  }
  set letterSpacing(value: number) {
    this.#letterSpacing = value;
    this.#compose();
  }

  get textAlign(): 'left' | 'center' | 'right' {
    return this.#textAlign;
  }
  set textAlign(value: 'left' | 'center' | 'right') {
    this.#textAlign = value;
    this.#compose();
  }

  override measure(axis: Axis): number {
    return axis === X ? this.#size.width : this.#size.height;
  }

  protected override sizeChanged(): void {
    super.sizeChanged();
    // Letters aligned to the left start at 0 whatever the width, so only the others have to move.
    if (this.#textAlign !== 'left') this.#place();
  }

  #compose(): void {
    if (!this.#sheet) return;
    // Spreading splits by code points: a character stored as a surrogate pair stays one glyph.
    const glyphs = [...this.#text].map(character => glyph(this.#sheet!, character));
    while (this.numChildren > glyphs.length) this.removeAt(this.numChildren - 1);
    while (this.numChildren < glyphs.length) this.add(new Image()).includeInLayout = false;
    glyphs.forEach((picture, index) => ((this.childAt(index) as Image).source = picture));
    // Spacing is added after each letter and taken back once below: widths 10, 12 and 8 with
    // spacing 2 sum to 36 and give 34. For an empty text the maximum keeps the width from going
    // below 0.
    const width = glyphs.reduce((sum, picture) => sum + picture.width + this.#letterSpacing, 0);
    this.#size = {
      width: Math.max(0, width - this.#letterSpacing),
      height: Math.max(0, ...glyphs.map(picture => picture.height)),
    };
    // `#place` aligns against the actual width, so the new size has to be set before it runs.
    this.setActualSize(this.explicitWidth ?? this.#size.width, this.explicitHeight ?? this.#size.height);
    this.invalidateLayout();
    this.#place();
  }

  #place(): void {
    // In a label 100 wide, 60 of letters start at 20 when centered and at 40 when right. Letters
    // wider than the label give a negative start and hang out.
    let x = (this.actualWidth - this.#size.width) * { left: 0, center: 0.5, right: 1 }[this.#textAlign];
    for (const image of this.children) {
      image.x = x;
      x += ((image as Image).source as Picture).width + this.#letterSpacing;
    }
  }
}

function glyph(sheet: Sheet, character: string): Picture {
  const known = sheet.frames.get(character);
  if (known) return known;
  // Where the sheet's data tells a style, its fields win over those guessed from the letters.
  const drawn = drawGlyph(character, { ...likeOthers(sheet), ...sheet.data.style });
  (sheet.frames as Map<string, Picture>).set(character, drawn);
  return drawn;
}

/** A font that comes with its own letters doesn't tell how they were drawn: new ones are as high as they. */
function likeOthers({ frames }: Sheet): FontStyle {
  const height = Math.max(0, ...[...frames.values()].map(picture => picture.height));
  // Letters 48 high give size 40 and a stroke of 5 * 40 / 32 = 6.25. A sheet without letters gives
  // 0 and so the fallback's size.
  const size = Math.floor(height / LINE) || fallback.size;
  return { ...fallback, size, stroke: (fallback.stroke * size) / fallback.size };
}

function drawGlyph(character: string, { size, colors, stroke, strokeColor }: FontStyle): Picture {
  const density = 2;
  const font = cssFont(size, true, false, 'sans');
  // The outline hangs over into the neighbours, so that the letters stand close.
  const rim = Math.ceil(stroke / 2);
  const advance = Math.ceil(measureText(character, font, size));
  const height = Math.ceil(size * LINE);
  // Size 32 with stroke 5 has a rim of 3 and a height of 39; an advance of 20 then makes a bitmap
  // of 52 by 90. The frame states the size without the rim and shifts the picture back by it.
  const bitmap = { width: (advance + 2 * rim) * density, height: (height + 2 * rim) * density, density };
  const frame = {
    x: 0,
    y: 0,
    w: bitmap.width,
    h: bitmap.height,
    offX: -rim * density,
    offY: -rim * density,
    sourceW: advance * density,
    sourceH: height * density,
  };
  const canvas = page.canvas(bitmap.width, bitmap.height);
  // Without a canvas the picture still has its measures, so the layout comes out the same.
  if (!canvas) return new Picture(bitmap, frame);
  const context = canvas.getContext('2d')!;
  context.scale(density, density);
  context.translate(rim, rim);
  Object.assign(context, { font, lineJoin: 'round', lineWidth: stroke, strokeStyle: strokeColor });
  // The outline goes first, so that the fill covers its inner half.
  context.strokeText(character, 0, size);
  const fill = context.createLinearGradient(0, size * 0.2, 0, size);
  fill.addColorStop(0, colors[0]);
  fill.addColorStop(1, colors[1]);
  context.fillStyle = fill;
  context.fillText(character, 0, size);
  return new Picture({ ...bitmap, image: canvas }, frame);
}
