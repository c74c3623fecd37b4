import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { Group } from '../../engine/display/Group.ts';
import { Shape } from '../../engine/display/Shape.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseEpView } from '../events/BaseEpView.ts';
import { STROKE, StrokeBoard } from './boards.ts';

type Board = [columns: number, rows: number, cells: [row: number, column: number, kind: number][]];

const WIDTH = 500;
const GAP = 14;
const pictures = { free: '_event_m_json.mx_img_zgz_02', passed: '_event_m_json.mx_img_zgz_03' };

/** One line through all free cells, without lifting the finger or with it. */
export class EpUnicursalView extends BaseEpView {
  #board: StrokeBoard | undefined;
  readonly #cells: Image[] = [];
  readonly #line = new Shape();
  #size = 0;

  protected override makeContent(): void {
    const [, boardId, [rewards] = []] = this.detail;
    this.addBottomReward(rewards ?? []);
    this.gp_img.isPresent = false;
    const row = Config.riskEventUnicursal()[boardId];
    if (!row) return;
    const [columns, rows, cells] = readCell<Board>(row.detail);
    this.#board = new StrokeBoard(
      columns,
      cells.map(([, , kind]) => kind),
    );
    this.#size = Math.min(96, (WIDTH - GAP * (columns - 1)) / columns);
    const step = this.#size + GAP;
    const field = new Group();
    Object.assign(field, { width: columns * step - GAP, height: rows * step - GAP, touchChildren: false });
    cells.forEach(([, , kind], index) => {
      const cell = new Image(kind === STROKE.BLOCKED ? '_event_m_json.mx_img_zgz_01' : pictures.free);
      const place = { x: (index % columns) * step, y: Math.floor(index / columns) * step };
      this.#cells.push(field.add(Object.assign(cell, place, { width: this.#size, height: this.#size })));
    });
    field.add(this.#line);
    this.gp_free.isPresent = true;
    this.gp_free.add(field);
    const touched = ({ stageX, stageY }: TouchInfo) => {
      const { x, y } = field.stageToLocal(stageX, stageY);
      const index = this.#cells.findIndex(cell => cell.containsLocal(x - cell.x, y - cell.y));
      if (index >= 0 && this.#board!.touch(index)) this.#draw();
    };
    field.on(Ev.TOUCH_BEGIN, touched);
    field.on(Ev.TOUCH_MOVE, touched);
    for (const end of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE]) field.on(end, () => this.#check());
    this.#draw();
  }

  protected override makeBtns(): void {
    if (!this.#board) return;
    this.addBtn({ text: '放弃', look: 'quiet', cb: () => this.choose(0) });
    this.addBtn({
      text: '重置',
      look: 'secondary',
      cb: () => {
        this.#board!.path = [];
        this.#draw();
      },
    });
  }

  #draw(): void {
    const { path, kinds } = this.#board!;
    const middle = (index: number): [number, number] => {
      const { x, y } = this.#cells[index]!;
      return [x + this.#size / 2, y + this.#size / 2];
    };
    this.#cells.forEach((cell, index) => {
      if (kinds[index] !== STROKE.BLOCKED)
        cell.source = path.includes(index) ? pictures.passed : pictures.free;
    });
    this.#line.clear();
    path
      .slice(1)
      .forEach((index, at) =>
        this.#line.line([...middle(path[at]!), ...middle(index)], 18, colors.amberEdge),
      );
    for (const index of path) this.#line.pie(...middle(index), 9, 0, 360, colors.amberEdge);
    const start = kinds.indexOf(STROKE.BEGIN);
    if (start >= 0) this.#line.pie(...middle(start), 22, 0, 360, colors.success);
    const head = path.at(-1);
    if (head !== undefined) this.#line.pie(...middle(head), 16, 0, 360, colors.amberLight);
  }

  #check(): void {
    if (!this.#board!.isSolved || this.opperationParams) return;
    this.opperationParams = 1;
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.delay(1000, () => {
      release();
      this.hide();
    });
  }
}
