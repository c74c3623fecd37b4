import { facade } from '../app/AppFacade.ts';
import { serverTime } from '../data/calendar.ts';
import { MovieClipTools } from '../app/effects.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { oneAtATime } from '../app/oneAtATime.ts';
import { Utils } from '../app/Utils.ts';
import { readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import type { Triple } from '../data/tables.ts';
import { registerClass } from '../engine/classes.ts';
import { clock } from '../engine/clock.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';

const MINUTE = 60;
/** Seconds since the last payout from which each pile lies there; the last of them only asks no more. */
const STAGES = [10, 10 * MINUTE, 30 * MINUTE, 60 * MINUTE, 120 * MINUTE, 180 * MINUTE];
const LAST_PICTURE = 5;
const FLOATS_EVERY = 10_000;

/** Where the gold glitters, and from which pile on. */
const sparkles = [
  { x: 70, y: 74, isLit: (stage: number) => stage >= 3 },
  { x: 140, y: 40, isLit: (stage: number) => stage !== 3 },
  { x: 210, y: 74, isLit: (stage: number) => stage >= 3 },
];

const miners = [
  { name: 'kuangren_1', x: 46, y: 78, scaleX: -1 },
  { name: 'kuangren_2', x: 122, y: 62, scaleX: 1 },
  { name: 'kuangren_1', x: 104, y: 90, scaleX: 1 },
];

/** How high the pile is after this time; 0: there is none. */
export const stageOf = (seconds: number): number =>
  Math.min(LAST_PICTURE, STAGES.filter(from => seconds >= from).length);

/** What the player's mines have brought since they last paid out: a pile that grows, and is taken with a tap. */
export class GoldPile extends skinned('GoldPileSkin', Component) {
  #refresh: number | undefined;
  #floats: number | undefined;
  #isWorking = false;

  protected override childrenCreated(): void {
    this.gp_jinkuang.onTap(() => facade().showSubView('GuajiMediator', 'MINES_LIST'));
    this.img_gold.onTap(oneAtATime(() => this.#collect()));
    this.on(Ev.REMOVED, () => {
      clock.clearTimeout(this.#refresh);
      clock.clearTimeout(this.#floats);
    });
  }

  set isFull(isFull: boolean) {
    this.img_resFull.visible = isFull;
  }

  /** Asks for the mines and draws what they have brought; without an answer it grows by the clock alone. */
  load(): void {
    void GameMVC.guajiPy.mines.GetMineInfo().then(() => this.stage && this.update());
  }

  update(): void {
    clock.clearTimeout(this.#refresh);
    const hasMines = GameMVC.guajiPy.mines.minesInfo.length > 0;
    this.gp_jinkuang.visible = hasMines;
    if (!hasMines) return void (this.gp_pile.visible = false);
    const waited = this.#waited;
    const stage = stageOf(waited);
    this.gp_pile.visible = stage > 0;
    if (stage) {
      this.img_gold.source = `mx_img_jinbidui${stage}_png`;
      this.#sparkle(stage);
    }
    const next = STAGES.find(from => from > waited);
    if (next)
      this.#refresh = clock.setTimeout(() => this.load(), (stage ? next - waited : STAGES[0]!) * 1000);
    this.#work();
    this.#floats ??= clock.setTimeout(() => this.#showIncome(), FLOATS_EVERY);
  }

  /** Mines have paid out: at least some gold lies there. */
  addSome(): void {
    if (this.gp_pile.visible || this.#waited < STAGES[0]!) return;
    this.img_gold.source = 'mx_img_jinbidui1_png';
    this.gp_pile.visible = true;
  }

  /** Since the youngest payout. */
  get #waited(): number {
    const now = serverTime();
    const times = GameMVC.guajiPy.mines.minesInfo.flatMap(({ lastGiveDt }) => lastGiveDt || []);
    return times.length ? now - Math.max(...times) : 0;
  }

  async #collect(): Promise<void> {
    const parent = this.gp_jinbi_effect;
    for (const sparkle of parent.children) sparkle.visible = false;
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_airenbaozangkcz_1', parent });
    await GameMVC.guajiPy.mines.GetMineRewards({ delay: 500 });
    if (this.stage) this.update();
  }

  #sparkle(stage: number): void {
    const parent = this.gp_jinbi_effect;
    sparkles.forEach(({ x, y, isLit }, index) => {
      const name = `sparkle${index}`;
      const held = parent.childByName(name);
      if (held) held.visible = isLit(stage);
      else if (isLit(stage))
        MovieClipTools.play({ effectName: 'common_jinbishan', parent, x, y, loop: true, name }).catch(
          () => {},
        );
    });
  }

  /** Three miners, one after the other so that they don't strike as one. */
  #work(): void {
    if (this.#isWorking) return;
    this.#isWorking = true;
    miners.forEach(({ name, ...place }, index) =>
      clock.setTimeout(() => {
        if (!this.stage) return;
        const parent = this.gp_effect;
        MovieClipTools.play({ effectName: name, parent, ...place, loop: true, name: `${index}` }).catch(
          () => {},
        );
      }, index * 160),
    );
  }

  /** What each kind of mine yields in a step, one after the other. */
  #showIncome(): void {
    const outputs = new Map<number, Triple>();
    for (const { id = 0 } of GameMVC.guajiPy.mines.minesInfo) {
      const row = Config.riskMine()[id];
      const [output] = readTriples(row?.rewards);
      if (!row || !output) continue;
      const held = outputs.get(row.type);
      if (held) held[2] += output[2];
      else outputs.set(row.type, [...output]);
    }
    const list = [...outputs.values()];
    const next = () => {
      if (!this.stage) return;
      const reward = list.shift();
      if (!reward) return void (this.#floats = clock.setTimeout(() => this.#showIncome(), FLOATS_EVERY));
      const options = { oriY: 40, offsetY1: -60, offsetY2: -30, cb: () => clock.setTimeout(next, 100) };
      Utils.MsgUtils.addRewardMsg({ rewards: [reward] }, this.gp_jinkuang, options);
    };
    if (list.length) next();
  }
}
registerClass('GoldPile', GoldPile);
