import { Utils } from '../app/Utils.ts';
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
import { colors } from '../ui/colors.ts';

const TIP_EVERY = 3000;
const DOOR_TIME = 500;
const BAR = { width: 500, height: 20 };

/** A bar that is there before any picture or skin is. */
class PlainBar extends Group {
  readonly #fill: Shape;
  #value = 0;

  constructor() {
    super();
    Object.assign(this, { ...BAR, horizontalCenter: 0 });
    this.add(new Shape().rect(0, 0, BAR.width, BAR.height, colors.ink950, 1, 10));
    this.#fill = this.add(new Shape());
    this.value = 0;
  }

  /** 0 to 100. */
  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = Math.max(0, Math.min(100, value));
    const width = Math.max(14, ((BAR.width - 6) * this.#value) / 100);
    this.#fill.clear().rect(3, 3, width, BAR.height - 6, colors.amber, 1, 7);
  }
}

/** Covers the game while it loads, with progress and tips. Who closed it opens it again, nobody else. */
export abstract class LoadingCover extends Group {
  protected readonly bar = new PlainBar();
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
    Object.assign(this.bar, { bottom: 200 });
    Object.assign(this.tips, {
      size: 23,
      textColor: colors.onInk,
      textAlign: 'center',
      horizontalCenter: 0,
      bottom: 120,
      maxWidth: 615,
    });
    this.on(Ev.REMOVED, () => clock.clearInterval(this.#ticker));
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
    this.#showTip();
    let time = 0;
    clock.clearInterval(this.#ticker);
    this.#ticker = clock.setInterval(() => {
      time += 250;
      if (time % TIP_EVERY === 0) this.#showTip();
      if (time % 1000 === 0 && this.bar.value < this.#next) this.bar.value++;
    }, 250);
    this.close(() => callback?.());
  }

  #finish(callback?: () => void): void {
    this.#shown = false;
    clock.clearInterval(this.#ticker);
    Tween.removeTweens(this.bar);
    this.bar.value = 100;
    const end = () => {
      this.visible = this.#shown;
      callback?.();
    };
    clock.setTimeout(() => (this.#shown ? end() : this.open(end)), 100);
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

/** While the game starts: nothing but the page is there yet. Picture and name stay when the title screen comes. */
export class EasyLoadingUI extends LoadingCover {
  readonly #background = new Image();
  readonly #logo = new Image();

  constructor() {
    super();
    this.add(new Shape().rect(-400, 0, 1600, 2400, colors.ink900));
    this.add(Object.assign(this.#background, { horizontalCenter: 0, verticalCenter: 0 }));
    this.add(Object.assign(this.#logo, { horizontalCenter: 0 }));
    this.add(this.bar);
    this.add(this.tips);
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
    this.#logo.top = 110 + Utils.DeviceUtils.statusBarHeight;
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
    for (const leaf of this.#leaves) this.add(Object.assign(leaf, { percentWidth: 100, percentHeight: 50 }));
    this.#leaves[1].scaleY = -1;
    this.add(this.bar);
    this.add(this.tips);
  }

  protected close(done: () => void): void {
    this.#move(true, () => {
      this.bar.visible = this.tips.visible = this.isMenShow();
      done();
    });
  }

  protected open(done: () => void): void {
    this.bar.visible = this.tips.visible = false;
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
