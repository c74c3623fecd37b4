import { confirm } from '../../app/confirm.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { readList } from '../../engine/json.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { BaseEpView } from '../events/BaseEpView.ts';
import { SlidingBoard, waysOf } from './boards.ts';

type Board = [columns: number, rows: number, picture: string, start: number[]];

const WIDTH = 520;
const GAP = 10;
const SLIDE = 300;
const SAVE_EVERY = 3;

/** A picture in pieces. It lies there as the player left it. */
export class EpPuzzleView extends BaseEpView {
  #board: SlidingBoard | undefined;
  #start: number[] = [];
  /** By piece; the gap has the last one, which is seen at the end. */
  readonly #tiles: Image[] = [];
  #size = 0;
  #moves = 0;
  #isPreview = false;
  #touch: { tile: Image; x: number; y: number } | undefined;

  protected override makeContent(): void {
    const [, boardId, [rewards] = []] = this.detail;
    this.addBottomReward(rewards ?? []);
    this.gp_img.isPresent = false;
    const row = Config.riskEventUnicursal()[boardId];
    if (!row) return;
    const [columns, rows, picture, start] = readCell<Board>(row.detail);
    const saved = readList<number>(Utils.LocalStorageUtil.getItem(this.#key));
    // The table may have another board by now.
    const fits = saved.length === start.length && start.every(piece => saved.includes(piece));
    this.#start = start;
    this.#board = new SlidingBoard(columns, fits ? saved : start);
    this.#size = (WIDTH - GAP * (columns - 1)) / columns;
    this.gp_free.isPresent = true;
    Object.assign(this.gp_free, { width: WIDTH, height: rows * (this.#size + GAP) - GAP });
    for (let piece = 0; piece < columns * rows; piece++) {
      const number = String(piece || columns * rows).padStart(2, '0');
      const tile = new Image(`_guaji_pt_m_json.${picture}_${number}`);
      Object.assign(tile, { width: this.#size, height: this.#size, alpha: Number(piece > 0) });
      this.#tiles.push(this.gp_free.add(tile));
      tile.on(Ev.TOUCH_BEGIN, ({ stageX: x, stageY: y }: TouchInfo) => (this.#touch ??= { tile, x, y }));
      for (const end of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE])
        tile.on(end, (event: TouchInfo) => this.#end(tile, event));
      tile.on(Ev.TOUCH_CANCEL, () => (this.#touch = undefined));
    }
    this.#draw();
  }

  protected override makeBtns(): void {
    if (!this.#board) return;
    const preview = this.addBtn({ text: '预览', look: 'secondary' });
    preview.on(Ev.TOUCH_BEGIN, () => this.#draw(true));
    for (const end of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL])
      preview.on(end, () => this.#draw());
    this.addBtn({
      text: '重置',
      look: 'quiet',
      cb: () =>
        confirm('确定重置', () => {
          this.#board!.pieces = [...this.#start];
          this.#draw();
        }),
    });
  }

  override onDestroy(): void {
    this.#save();
  }

  get #key(): string {
    return `guaji_pt_${this.vo.eventId}`;
  }

  #save(): void {
    this.#moves = 0;
    if (this.#board) Utils.LocalStorageUtil.setItem(this.#key, JSON.stringify(this.#board.pieces));
  }

  #placeOf(cell: number): { x: number; y: number } {
    const { columns } = this.#board!;
    const step = this.#size + GAP;
    return { x: (cell % columns) * step, y: Math.floor(cell / columns) * step };
  }

  /** Each piece in its cell, or where it belongs. */
  #draw(isPreview = false): void {
    const { pieces } = this.#board!;
    this.#isPreview = isPreview;
    this.#tiles.forEach((tile, piece) => {
      const home = piece ? piece - 1 : pieces.length - 1;
      Object.assign(tile, this.#placeOf(isPreview ? home : pieces.indexOf(piece)));
    });
  }

  #end(tile: Image, { stageX, stageY }: TouchInfo): void {
    const touch = this.#touch;
    if (touch?.tile !== tile) return;
    this.#touch = undefined;
    if (++this.#moves >= SAVE_EVERY) this.#save();
    const piece = this.#tiles.indexOf(tile);
    if (!this.#board!.move(piece, waysOf(stageX - touch.x, stageY - touch.y))) return;
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const [gap] = this.#tiles;
    const { pieces } = this.#board!;
    Tween.get(gap!).to(this.#placeOf(pieces.indexOf(0)), SLIDE);
    Tween.get(tile)
      .to(this.#placeOf(pieces.indexOf(piece)), SLIDE)
      .call(() => {
        if (this.#isPreview || !this.#board!.isSolved) return release();
        Tween.get(gap!)
          .to({ alpha: 1 }, 500)
          .wait(500)
          .call(() => {
            release();
            this.choose(1);
          });
      });
  }
}
