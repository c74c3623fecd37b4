/*
 * Breaks a text into lines and hands their pieces to a peer, but puts the drawing off. A change of
 * text or style drops the broken lines, invalidates the layout and marks a label on the stage as
 * stale; `drawLabels` later draws the stale ones that are seen. The lines are cached with the
 * width they were broken for, and height, drawing and link taps share them through `#wrapped`.
 * Alignment moves lines without breaking them anew, so it asks for a drawing only.
 */
import { DisplayObject } from '../display/DisplayObject.ts';
import { isStretched, X, Y, type Axis } from '../display/layout.ts';
import { peerFactory, type Peer, type PeerFactory } from '../display/Peer.ts';
import type { TouchInfo } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import { guard } from '../guard.ts';
import { breakLines, type Line, type TextRun, type TextStyle } from './lines.ts';
import { moveLineBreaks } from './markup.ts';

export type { TextRun } from './lines.ts';

const defaults = {
  textColor: 0x38271b,
  size: 24,
  bold: false,
  italic: false,
  underline: false,
  stroke: 0,
  strokeColor: 0,
  fontFamily: 'sans',
} satisfies TextStyle;

/**
 * The part of the spare room that goes before the text, for both directions.
 */
const shares = { left: 0, top: 0, center: 0.5, middle: 0.5, right: 1, bottom: 1 };
/**
 * `fit` takes the label's own size no lower than this, even if the text is still too large.
 */
const SMALLEST = 14;

/** Labels on the stage whose letters are old or missing. */
const stale = new Set<Label>();
/** Milliseconds of a frame after which new labels wait for the next one. */
const SHARE = 12;

/** A text in one style, or in runs of several. It wraps where its width is given. */
// eslint-disable-next-line typescript/no-unsafe-declaration-merging -- the style's accessors are made below
export class Label extends DisplayObject {
  /**
   * A copy for each label, as the accessors made below write into it. Writing here directly
   * changes no letters, because `changed` isn't called.
   */
  readonly style: TextStyle = { ...defaults };
  /** It shows letters, perhaps old ones. */
  isDrawn = false;
  #runs: TextRun[] = [];
  #text = '';
  #textAlign: 'left' | 'center' | 'right' = 'left';
  #verticalAlign: 'top' | 'middle' | 'bottom' = 'top';
  #lineSpacing = 0;
  #fit = false;
  #lines: { width: number; lines: Line[] } | undefined;

  /** Never read as markup: it may hold what players wrote. */
  get text(): string {
    return this.#text;
  }
  set text(value: string | number | undefined) {
    const text = String(value ?? '');
    // The same letters may have come through `textFlow` with styles; only a single plain run can
    // be kept.
    if (text === this.#text && this.#runs.length === 1 && !this.#runs[0]!.style) return;
    this.#text = text;
    this.#runs = [{ text }];
    this.changed();
  }

  get textFlow(): TextRun[] {
    return this.#runs;
  }
  set textFlow(runs: TextRun[] | undefined) {
    this.#runs = moveLineBreaks(runs ?? []);
    this.#text = this.#runs.map(run => run.text).join('');
    this.changed();
  }

  get textAlign(): 'left' | 'center' | 'right' {
    return this.#textAlign;
  }
  set textAlign(value: 'left' | 'center' | 'right') {
    this.#textAlign = value;
    this.#draw();
  }

  get verticalAlign(): 'top' | 'middle' | 'bottom' {
    return this.#verticalAlign;
  }
  set verticalAlign(value: 'top' | 'middle' | 'bottom') {
    this.#verticalAlign = value;
    this.#draw();
  }

  get lineSpacing(): number {
    return this.#lineSpacing;
  }
  set lineSpacing(value: number) {
    this.#lineSpacing = value;
    this.changed();
  }

  /** Shrinks the letters until the text fits the given width and height. */
  get fit(): boolean {
    return this.#fit;
  }
  set fit(value: boolean) {
    this.#fit = value;
    this.changed();
  }

  get textWidth(): number {
    return widthOf(this.#wrapped());
  }

  get textHeight(): number {
    return heightOf(this.#wrapped(), this.#lineSpacing);
  }

  get numLines(): number {
    return this.#text ? this.#wrapped().length : 0;
  }

  /** A label that nothing stretches knows its size without a layout. */
  override get width(): number {
    if (this.dirty && !isStretched(this, X)) return this.explicitWidth ?? this.measure(X);
    return this.actualWidth;
  }
  override set width(value: number | undefined) {
    super.width = value;
  }

  override get height(): number {
    if (this.dirty && !isStretched(this, Y)) return this.explicitHeight ?? this.textHeight;
    return this.actualHeight;
  }
  override set height(value: number | undefined) {
    super.height = value;
  }

  override measure(axis: Axis): number {
    // An empty label is 0 wide but still one line high, about 28.8 at size 24.
    if (!this.#text) return axis === X ? 0 : this.style.size * 1.2;
    if (axis !== X) return this.textHeight;
    // An explicit width plays no part here: this is the width that the text would take by itself,
    // limited by `maxWidth` alone.
    const room = this.maxWidth ?? Infinity;
    const lines = breakLines(this.#runs, this.style, room);
    return widthOf(this.#fit ? this.#shrink(lines, room) : lines);
  }

  protected changed(): void {
    this.#lines = undefined;
    this.invalidateLayout();
    this.#watchLinks();
    this.#draw();
  }

  protected override sizeChanged(): void {
    // Shrinking depends on the height too, but the cache knows only the width, so it has to be
    // dropped here.
    if (this.#fit) this.#lines = undefined;
    this.#draw();
  }

  protected override createPeer(factory: PeerFactory): Peer {
    return factory.text();
  }

  override attachPeer(index: number): void {
    super.attachPeer(index);
    // `#draw` ignores a label without a peer, so whatever was set before is picked up now.
    this.#draw();
  }

  override leaveStage(): void {
    super.leaveStage();
    // Left in the set, it would be kept alive there although it is gone from the stage.
    stale.delete(this);
    this.isDrawn = false;
    if (this.peer) peerFactory()!.releaseText(this.peer);
  }

  #wrapped(): Line[] {
    // The explicit width comes first, then the one that the layout gave. A stretched label that
    // has no width yet counts as endless, or its text would be broken for a width of 0.
    const given =
      this.explicitWidth ??
      (isStretched(this, X) ? this.actualWidth || Infinity : (this.maxWidth ?? Infinity));
    if (this.#lines?.width === given) return this.#lines.lines;
    let lines = breakLines(this.#runs, this.style, given);
    if (this.#fit) lines = this.#shrink(lines, given);
    this.#lines = { width: given, lines };
    return lines;
  }

  #shrink(lines: Line[], width: number): Line[] {
    // Without a given or stretched height there is room for about one line, so a text that wraps
    // is shrunk towards a single line.
    const height =
      this.explicitHeight ??
      (isStretched(this, Y) && this.actualHeight ? this.actualHeight : this.style.size * 1.2 + 1);
    // Each turn first tests the lines of the turn before, so a text that fits comes back
    // unchanged. Runs with their own size shrink in proportion: when the label goes from 24 to 18,
    // a run of 32 goes to 24. The lines of the last size are returned untested.
    for (let size = this.style.size - 1; size >= SMALLEST; size--) {
      if (heightOf(lines, this.#lineSpacing) <= height + 1 && lines.every(line => line.width <= width + 1))
        break;
      const scale = size / this.style.size;
      const runs = this.#runs.map(run =>
        run.style?.size ? { ...run, style: { ...run.style, size: run.style.size * scale } } : run,
      );
      lines = breakLines(runs, { ...this.style, size }, width);
    }
    return lines;
  }

  #draw(): void {
    if (this.peer && this.stage) stale.add(this);
  }

  drawNow(): void {
    this.isDrawn = true;
    const lines = this.#placed();
    const pieces = lines.flatMap(({ line, left, top }) =>
      line.pieces.map(piece => ({ ...piece, x: piece.x + left, y: piece.y + top })),
    );
    // Relies on at least one line, for an empty text as well.
    const { line, top } = lines.at(-1)!;
    // The area is at least as large as the text, even where that is larger than the label.
    peerFactory()!.setText(
      this.peer!,
      pieces,
      Math.max(this.width, this.textWidth),
      Math.max(this.height, top + line.height + this.#lineSpacing),
    );
  }

  /** The lines where the alignment puts them. */
  #placed(): { line: Line; left: number; top: number }[] {
    const lines = this.#wrapped();
    // Two lines of 30 with spacing 4 take 64; in a height of 100, aligned to the middle, they
    // start at 18 and 52. A text that is too high starts at 0.
    const spare = this.height - heightOf(lines, this.#lineSpacing);
    let next = Math.max(0, spare) * shares[this.#verticalAlign];
    return lines.map(line => {
      const top = next;
      next += line.height + this.#lineSpacing;
      // A closing mark hangs over the right end, however the text is aligned.
      return { line, left: Math.max(0, this.width - line.width) * shares[this.#textAlign], top };
    });
  }

  #watchLinks(): void {
    if (this.#runs.some(run => run.style?.href)) this.on(Ev.TAP, this.#tapped, this);
    else this.off(Ev.TAP, this.#tapped, this);
  }

  #tapped(event: TouchInfo): void {
    const at = this.stageToLocal(event.stageX, event.stageY);
    for (const { line, left, top } of this.#placed()) {
      // The gap below a line belongs to it: a line at 18, 30 high with spacing 4, takes taps from
      // 18 up to 52.
      const inLine = at.y >= top && at.y < top + line.height + this.#lineSpacing;
      const piece = inLine && line.pieces.find(({ x, width }) => at.x >= left + x && at.x < left + x + width);
      // The link "event:shop" is told as "shop".
      if (piece && piece.href) return this.emit(Ev.LINK, piece.href.replace(/^event:/, ''));
    }
  }
}

// eslint-disable-next-line typescript/no-unsafe-declaration-merging
export interface Label extends Omit<TextStyle, 'href'> {}

// Gives labels a property for each style field. Setting an equal value ends early and costs no new
// layout.
for (const name of Object.keys(defaults) as (keyof typeof defaults)[]) {
  Object.defineProperty(Label.prototype, name, {
    get(this: Label) {
      return this.style[name];
    },
    set(this: Label, value: never) {
      if (this.style[name] === value) return;
      this.style[name] = value;
      this['changed']();
    },
  });
}

/** Each is drawn once for a frame, however often it has changed, and not before it is seen. */
export function drawLabels(share = SHARE): void {
  const end = performance.now() + share;
  for (const label of stale) {
    // Unseen labels stay in the set for a later call. Once the time is up only labels without
    // letters wait; those showing old letters are still redrawn.
    if (!label.isSeen || (!label.isDrawn && performance.now() > end)) continue;
    // Removed before it is drawn, so a label whose drawing throws isn't tried again until
    // something marks it anew.
    stale.delete(label);
    guard(() => label.drawNow());
  }
}

const widthOf = (lines: readonly Line[]): number => Math.ceil(Math.max(0, ...lines.map(line => line.width)));

/**
 * Spacing counts between lines only: three lines of 30 with spacing 5 are 100 high, and no lines
 * are 0.
 */
function heightOf(lines: readonly Line[], spacing: number): number {
  return Math.ceil(
    lines.reduce((sum, line) => sum + line.height, 0) + spacing * Math.max(0, lines.length - 1),
  );
}
