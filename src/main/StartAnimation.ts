import { BasePanel } from '../app/BaseFull.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { registerClass } from '../engine/classes.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';

const TICK = 50;
const WIDTH = 720;
const CAPTION = 350;
const MOVE = 500;
const SETTLE = 200;
const OVERSHOOT = 100;
/** Earlier taps are those of the screen before. */
const DEAF = 2000;
/** The tick at which the villagers' panel begins. */
const FLIGHT = 33;
/** Ticks after the end at which the hint shows and the comic closes. */
const HINT = 10;
const CLOSE = 80;
const END = 264;
/** When the town's lights go on, in ms after it has risen. */
const LIGHTS = [500, 900, 1100, 1300, 1650, 1850, 2050, 2250];

/** What a new player sees first: five panels that slide and grow in. The first tap shows the whole page. */
export class StartAnimation extends skinned('StartAnimationSkin', BasePanel) {
  #clock = 0;
  #afterEnd = 0;
  #taps = 0;
  /** Where the pictures lie when nothing moves. */
  readonly #places = new Map<Image, { x: number; y: number }>();

  /** Panels by the tick at which they start. */
  readonly #panels: Readonly<Record<number, () => void>> = {
    10: () => this.#slide(this.img_1, 1, () => this.#grow(this.img_lb_1)),
    [FLIGHT]: () => this.#slide(this.img_2, -1, () => this.#slide(this.img_3, -1, () => this.#flee())),
    117: () => this.#appear(this.img_4, () => this.#grow(this.img_lb_4)),
    154: () =>
      this.#slide(this.img_5, -1, () =>
        this.#slide(this.img_6, -1, () => {
          this.#grow(this.img_lb_6);
          this.#from(this.img_fade_0, { x: -400 }, 800);
        }),
      ),
    196: () => this.#light(),
  };

  constructor(private readonly options: { cb?: () => void } = {}) {
    super();
  }

  protected override childrenCreated(): void {
    this.lb_hint.visible = false;
    for (const part of Object.values(this.parts))
      if (part instanceof Image) this.#places.set(part, { x: part.x, y: part.y });
    for (const part of [...this.#pictures, this.img_move_1, ...this.#walkers, this.img_fade_0])
      part.visible = part === this.img_4;
    for (const part of [this.img_4, ...this.#lights, ...this.#captions]) part.alpha = 0;
    this.onTap(() => this.#tapped());
    this.repeat(TICK, () => this.#tick());
  }

  startGame(): void {
    if (!this.stage) return;
    this.hide();
    this.options.cb?.();
  }

  get #pictures(): Image[] {
    return [this.img_1, this.img_2, this.img_3, this.img_4, this.img_5, this.img_6, this.img_7];
  }

  get #walkers(): Image[] {
    return [this.img_fade_1, this.img_fade_2, this.img_fade_3];
  }

  get #lights(): Image[] {
    return this.#named(/^img_fade_([4-9]|1\d)$/);
  }

  get #captions(): Image[] {
    return this.#named(/^img_lb_/);
  }

  #named(pattern: RegExp): Image[] {
    return Object.entries(this.parts).flatMap(([name, part]) =>
      part instanceof Image && pattern.test(name) ? [part] : [],
    );
  }

  #tick(): void {
    this.#clock++;
    if (this.#taps || this.#clock >= END) this.#afterEnd++;
    if (!this.#afterEnd) this.#panels[this.#clock]?.();
    if (this.#afterEnd === HINT) this.lb_hint.visible = true;
    if (this.#afterEnd === CLOSE) this.startGame();
  }

  #tapped(): void {
    if (this.#clock * TICK < DEAF) return;
    if (this.#taps++) return this.startGame();
    const away = [this.img_fade_0, ...(this.#clock < FLIGHT ? this.#walkers : [])].filter(
      ({ visible }) => !visible,
    );
    for (const [part, place] of this.#places) {
      if (away.includes(part)) continue;
      Tween.removeTweens(part);
      Object.assign(part, place, { visible: true, alpha: 1, scaleX: 1, scaleY: 1 });
      if (this.#walkers.includes(part)) UIActionManager.breathe(part);
    }
    this.lb_hint.visible = true;
  }

  /** From a side, beyond its place and back. */
  #slide(image: Image, side: 1 | -1, next: () => void): void {
    if (this.#taps) return;
    const { x } = image;
    Object.assign(image, { x: x + side * WIDTH, visible: true });
    Tween.get(image)
      .to({ x: x - side * OVERSHOOT }, MOVE - SETTLE)
      .call(next)
      .to({ x }, SETTLE, 'backOut');
  }

  #from(image: Image, { x = 0, y = 0 }: { x?: number; y?: number }, ms: number, next?: () => void): void {
    if (this.#taps) return;
    const home = { x: image.x, y: image.y };
    Object.assign(image, { x: home.x + x, y: home.y + y, visible: true, alpha: 1 });
    const tween = Tween.get(image).to(home, ms);
    if (next) tween.call(next);
  }

  #appear(image: Image, next?: () => void, ms = MOVE): void {
    if (this.#taps) return;
    const { x, y, width, height } = image;
    Object.assign(image, { x: x + width / 4, y: y + height / 4, scaleX: 0.5, scaleY: 0.5, alpha: 0 });
    const tween = Tween.get(image).to({ x, y, scaleX: 1, scaleY: 1, alpha: 1 }, ms);
    if (next) tween.call(next);
  }

  #grow(caption: Image, next?: () => void, ms = CAPTION): void {
    this.#appear(caption, next, ms);
  }

  /** The beast rises, and the villagers run one after the other. */
  #flee(): void {
    this.#from(this.img_move_1, { y: 250 }, MOVE, () => {
      const { y } = this.img_move_1;
      Tween.get(this.img_move_1, { loop: true })
        .to({ y: y + 5 }, 700)
        .to({ y }, 700);
    });
    const run = ([walker, ...others]: Image[]): void => {
      if (!walker) return;
      this.#from(walker, { x: WIDTH }, MOVE, () => {
        if (walker === this.img_fade_1) this.#grow(this.img_lb_3, undefined, 1000);
        UIActionManager.breathe(walker);
        run(others);
      });
    };
    this.#grow(this.img_lb_2, () => this.delay(600, () => run(this.#walkers)));
  }

  /** The town appears, and its lights go on. */
  #light(): void {
    const [first, ...others] = this.#lights;
    this.#from(first!, { y: 400 }, 1500);
    this.delay(500, () => this.#grow(this.img_lb_7));
    this.#from(this.img_7, { y: 400 }, 1500, () => {
      others.forEach((light, index) => {
        Tween.get(light).wait(LIGHTS[index]!).to({ alpha: 1 }, CAPTION);
      });
      this.delay(1650, () => this.#grow(this.img_lb_8, undefined, 950));
    });
  }
}
registerClass('StartAnimation', StartAnimation);
