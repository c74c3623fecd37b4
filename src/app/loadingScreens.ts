import { Utils } from './Utils.ts';
import { LOADING_TIPS } from '../data/display/tips.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { Group } from '../engine/display/Group.ts';
import { Shape } from '../engine/display/Shape.ts';
import { Ev } from '../engine/events.ts';
import { host } from '../engine/page.ts';
import { random } from '../engine/random.ts';
import { Label } from '../engine/text/Label.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import { colors } from '../data/display/colors.ts';

const TIP_EVERY = 3000;
const DOOR_TIME = 500;
const BAR_WIDTH = 500;

/** A bar that is there before any picture or skin is. */
class PlainBar extends Group {
  readonly #fill: Shape;
  #value = 0;

  constructor(
    private readonly thickness: number,
    private readonly color: number,
  ) {
    super();
    Object.assign(this, { width: BAR_WIDTH, height: thickness, horizontalCenter: 0 });
    this.add(new Shape().rect(0, 0, BAR_WIDTH, thickness, colors.ink950, 1, thickness / 2));
    this.#fill = this.add(new Shape());
    this.value = 0;
  }

  /** 0 to 100. */
  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = Math.max(0, Math.min(100, value));
    const inner = this.thickness * 0.7;
    const edge = (this.thickness - inner) / 2;
    const width = Math.max(inner, ((BAR_WIDTH - 2 * edge) * this.#value) / 100);
    this.#fill.clear().rect(edge, edge, width, inner, this.color, 1, inner / 2);
  }
}

/** Covers the game while it loads, with progress and tips. Who closed it opens it again, nobody else. */
export abstract class LoadingCover extends Group {
  override touchEnabled = true;
  protected readonly bar = new PlainBar(20, colors.amber);
  /** Fills again and again: something goes on. */
  protected readonly shimmer = new PlainBar(8, colors.onInkSecond);
  /** What the bar stands for, "12/50". */
  protected readonly count = new Label();
  protected readonly tips = new Label();
  #owner: string | undefined;
  #shown = false;
  #ticker: number | undefined;
  /** How far the bar may creep before the next report. */
  #next = 1;

  constructor() {
    super();
    this.percentWidth = this.percentHeight = 100;
    this.visible = false;
    this.bar.bottom = 200;
    this.shimmer.bottom = 180;
    Object.assign(this.count, { size: 20, textColor: colors.onInk, horizontalCenter: 0, bottom: 226 });
    Object.assign(this.tips, {
      size: 23,
      textColor: colors.onInk,
      textAlign: 'center',
      horizontalCenter: 0,
      bottom: 120,
      maxWidth: 615,
    });
    this.on(Ev.REMOVED, () => this.#rest());
  }

  isMenShow(): boolean {
    return this.#shown;
  }

  switchMenLoading(show: boolean, callback?: () => void, owner?: string): void {
    if (show && owner) this.#owner = owner;
    if (!show && this.#owner && this.#owner !== owner) return callback?.();
    if (!show) this.#owner = undefined;
    if (show === this.#shown) return callback?.();
    if (show) this.#begin(callback);
    else this.#finish(callback);
  }

  /** Reports that would set the bar back are left out: several loads follow each other. */
  setProgress(current: number, total: number): void {
    const percent = Math.floor((current / (total || 1)) * 100);
    if (this.#owner && percent < this.bar.value) return;
    this.count.text = `${current}/${total}`;
    this.#next = Math.min(99, ((current + 1) / (total || 1)) * 100);
    Tween.removeTweens(this.bar);
    Tween.get(this.bar).to({ value: percent }, 200);
  }

  onProgress(current: number, total: number): void {
    this.setProgress(current, total);
  }

  protected abstract close(done: () => void): void;
  protected abstract open(done: () => void): void;

  // Closing and opening take a while; either may be turned round before its end.

  #begin(callback?: () => void): void {
    this.#shown = this.visible = true;
    this.bar.value = 0;
    this.count.text = '';
    this.#showTip();
    this.#rest();
    this.#sweep();
    let time = 0;
    this.#ticker = clock.setInterval(() => {
      time += 250;
      if (time % TIP_EVERY === 0) this.#showTip();
      if (time % 1000 === 0 && this.bar.value < this.#next) this.bar.value++;
    }, 250);
    this.close(() => callback?.());
  }

  #finish(callback?: () => void): void {
    this.#shown = false;
    this.#rest();
    Tween.removeTweens(this.bar);
    this.bar.value = 100;
    const end = () => {
      this.visible = this.#shown;
      callback?.();
    };
    clock.setTimeout(() => (this.#shown ? end() : this.open(end)), 100);
  }

  #sweep(): void {
    this.shimmer.value = 0;
    Tween.get(this.shimmer)
      .to({ value: 100 }, random.int(50, 1000))
      .call(() => this.#sweep());
  }

  #rest(): void {
    clock.clearInterval(this.#ticker);
    Tween.removeTweens(this.shimmer);
  }

  #showTip(): void {
    this.tips.textFlow = [
      { text: '提示：', style: { textColor: colors.successOnInk } },
      { text: random.pick(LOADING_TIPS), style: { textColor: 0xffffff } },
    ];
  }
}

/** The game's name as the channel writes it, or nothing. */
export const logoPicture = (): string =>
  Utils.SDKMgr.getPerformConfig(SWITCH.HideLoginLogo)
    ? ''
    : Utils.SDKMgr.getPerformConfig(SWITCH.LOGO_PIC) || 'chuanghao_img_logo_png';

/** They rise over the picture of the title. */
export const playLanterns = (parent: Group): void =>
  void Utils.DragonBoneTools.playOnce({ effectName: 'dljm_wyw', parent, x: 140, y: 560, loop: true });

/** While the game starts: nothing but the page is there yet. Picture and name stay when the title screen comes. */
export class EasyLoadingUI extends LoadingCover {
  readonly #background = new Image();
  readonly #lanterns = new Group();
  readonly #logo = new Image();

  constructor() {
    super();
    this.add(new Shape().rect(-400, -400, 1600, 3200, colors.ink900));
    this.add(Object.assign(this.#background, { horizontalCenter: 0, verticalCenter: 0, bleeds: true }));
    this.add(this.#lanterns);
    this.add(Object.assign(this.#logo, { horizontalCenter: 0 }));
    for (const part of [this.bar, this.shimmer, this.tips]) this.add(part);
  }

  /** Pictures can be loaded now. */
  defaultResDone(): void {
    const own = Utils.SDKMgr.getPerformConfig(SWITCH.LoginBgRes);
    const plain = Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)
      ? 'bg_dengluditu_jpg'
      : 'bg_dengluditu_ditu_jpg';
    this.#background.once(Ev.LOADED, () => host.showGame?.());
    this.#background.source = own || plain;
    this.#logo.source = logoPicture();
    this.#logo.top = 110;
  }

  /** What moves on the title screen goes on behind the bars. */
  initDbAct(): void {
    if (!this.#lanterns.children.length) playLanterns(this.#lanterns);
  }

  protected close(done: () => void): void {
    done();
  }

  protected open(done: () => void): void {
    done();
  }
}

/** In the game: two leaves of a door close from above and below. */
export class LoadingUI extends LoadingCover {
  readonly #leaves = [new Image('jiazai_img_men_png'), new Image('jiazai_img_men_png')] as const;

  constructor() {
    super();
    this.bleeds = true;
    for (const leaf of this.#leaves) this.add(Object.assign(leaf, { percentWidth: 100, percentHeight: 50 }));
    this.#leaves[1].scaleY = -1;
    for (const part of this.#signs) this.add(part);
  }

  get #signs() {
    return [this.count, this.bar, this.shimmer, this.tips];
  }

  protected close(done: () => void): void {
    this.#move(true, () => {
      for (const part of this.#signs) part.visible = this.isMenShow();
      done();
    });
  }

  protected open(done: () => void): void {
    for (const part of this.#signs) part.visible = false;
    this.#move(false, done);
  }

  #move(closed: boolean, done: () => void): void {
    this.validateNow();
    const half = this.height / 2;
    const places = [
      [-half, 0],
      [3 * half, 2 * half],
    ] as const;
    this.#leaves.forEach((leaf, index) => {
      const [away, shut] = places[index]!;
      leaf.y = closed ? away : shut;
      Tween.removeTweens(leaf);
      Tween.get(leaf).to({ y: closed ? shut : away }, DOOR_TIME, closed ? 'bounceOut' : 'cubicIn');
    });
    clock.setTimeout(done, DOOR_TIME);
  }
}
