import { ZZQ_CONST } from '../data/display/screens.ts';
import type { SWchessHeroVO } from '../data/vo/chess.ts';
import { clock } from '../engine/clock.ts';
import type { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { BaseItemForChessFactory, openPlaces, type BaseItemForChess } from './icons.ts';

interface Finger {
  stageX: number;
  stageY: number;
}

interface Drag {
  icon: BaseItemForChess;
  pos: number;
  since: number;
  x: number;
  y: number;
}

const {
  QIANPAI_NUM: FRONT,
  SHANGZHEN_NUM: BOARD,
  BEIBAO_NUM: BENCH,
  BEIBAO_LINE_EACH_COUNT: LINE,
} = ZZQ_CONST;
const SCALE = 0.9;

/** Three in front, five behind, and the bench in two lines. */
function placeOf(pos: number): { x: number; y: number } {
  if (pos <= FRONT) return { x: 105 * (pos - 1) + 105, y: 20 };
  if (pos <= BOARD) return { x: 105 * (pos - 1) - 210, y: 130 };
  const index = pos - BOARD - 1;
  return { x: 107 * (index % LINE) + 5, y: 100 * Math.floor(index / LINE) + 295 };
}

interface Actions {
  move(from: number, to: number): void;
  open(hero: SWchessHeroVO): void;
}

/** The places of the own heroes. A finger drags them to others; a short touch opens them. */
export class Slots {
  isLocked = false;
  readonly #icons = new Map<number, BaseItemForChess>();
  #open: number[] = [];
  #drag: Drag | undefined;

  constructor(
    private readonly field: Group,
    private readonly actions: Actions,
  ) {
    for (let pos = 1; pos <= BOARD + BENCH; pos++) {
      const icon = BaseItemForChessFactory.create();
      icon.touchEnabled = false;
      this.#icons.set(pos, Object.assign(icon, { scaleX: SCALE, scaleY: SCALE }));
      field.add(icon);
      this.#settle(pos);
    }
    field.on(Ev.TOUCH_BEGIN, (finger: Finger) => this.#begin(finger));
    field.on(Ev.REMOVED, () => this.#release());
  }

  get openCount(): number {
    return this.#open.filter(Boolean).length;
  }

  update(heroes: readonly SWchessHeroVO[], level: number): void {
    this.#open = openPlaces(level);
    for (const [pos, icon] of this.#icons) {
      const vo = heroes.find(hero => hero.pos === pos);
      if (vo) icon.updateData({ vo });
      else icon.resetFixedStyle(!this.#isOpen(pos));
      if (icon !== this.#drag?.icon) this.#settle(pos);
    }
  }

  playEffect(pos: number, name: string): void {
    this.#icons.get(pos)?.playEffect(name);
  }

  firstEmpty(): number | undefined {
    for (const [pos, icon] of this.#icons) if (pos > BOARD && !icon.isHave) return pos;
    return undefined;
  }

  #isOpen(pos: number): boolean {
    return pos > BOARD || Boolean(this.#open[pos - 1]);
  }

  #settle(pos: number): void {
    Object.assign(this.#icons.get(pos)!, placeOf(pos));
  }

  #posAt({ stageX, stageY }: Finger): number | undefined {
    for (const [pos, icon] of this.#icons) {
      if (!this.#isOpen(pos) || icon === this.#drag?.icon) continue;
      const { x, y } = icon.stageToLocal(stageX, stageY);
      if (x >= 0 && y >= 0 && x < icon.width && y < icon.height) return pos;
    }
    return undefined;
  }

  #begin(finger: Finger): void {
    const pos = this.isLocked ? undefined : this.#posAt(finger);
    const icon = pos && this.#icons.get(pos);
    if (!icon || !icon.isHave) return;
    this.#drag = { icon, pos, since: clock.now(), x: finger.stageX, y: finger.stageY };
    this.field.setIndex(icon, -1);
    // The finger may leave the field.
    const { stage } = this.field;
    stage!.on(Ev.TOUCH_MOVE, this.#move, this);
    stage!.on(Ev.TOUCH_END, this.#end, this);
  }

  #move({ stageX, stageY }: Finger): void {
    const { icon, x, y } = this.#drag!;
    const from = this.field.stageToLocal(x, y);
    const to = this.field.stageToLocal(stageX, stageY);
    icon.x += to.x - from.x;
    icon.y += to.y - from.y;
    Object.assign(this.#drag!, { x: stageX, y: stageY });
  }

  #end(finger: Finger): void {
    const { icon, pos, since } = this.#drag!;
    const isTap = clock.now() - since < ZZQ_CONST.TOUCH_AS_CLICK;
    const target = isTap ? pos : (this.#posAt(finger) ?? pos);
    this.#release();
    const other = this.#icons.get(target)!;
    this.#icons.set(pos, other);
    this.#icons.set(target, icon);
    this.#settle(pos);
    this.#settle(target);
    if (isTap) this.actions.open(icon.vo as SWchessHeroVO);
    else if (target !== pos) this.actions.move(pos, target);
  }

  #release(): void {
    this.#drag = undefined;
    const { stage } = this.field;
    stage?.off(Ev.TOUCH_MOVE, this.#move, this);
    stage?.off(Ev.TOUCH_END, this.#end, this);
  }
}
