import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { EEffectStatus } from '../data/enums/battle.ts';
import { Group } from '../engine/display/Group.ts';
import { BitmapLabel } from '../engine/text/BitmapLabel.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import { FIGHT_CONST } from './FIGHT_CONST.ts';
import { field, speed } from './field.ts';

interface Params {
  /** Numbers of the left side hop to the left. */
  side: number;
  /** Change of life. */
  value: number;
  /** Bits of `EEffectStatus`. */
  status: number;
  x: number;
  y: number;
  /** Of the fighter: the hops follow it. */
  stature: number;
}

const { POP_TIPS_FLY: STEP } = FIGHT_CONST;
/** Widths of a digit and of a word, and how far a tip hops. */
const [DIGIT, MARK, DRIFT] = [25, 80, 42];
const has = (status: number, effect: EEffectStatus) => Boolean(status & (1 << effect));

/** A number, or a word, that flies off a fighter and is gone. */
export class FightPopTips extends Group {
  constructor({ side, value, status, x, y, stature }: Params) {
    super();
    const isCrit = has(status, EEffectStatus.Crit);
    const label = new BitmapLabel();
    label.font = value > 0 ? 'fight_green_fnt' : isCrit ? 'fight_yellow_fnt' : 'fight_white_fnt';
    label.text = value ? String(Math.abs(Math.round(value))) : '';
    label.scaleX = label.scaleY = isCrit ? 1.5 : 1;
    const mark = has(status, EEffectStatus.Miss)
      ? 'icon_buff_sb'
      : has(status, EEffectStatus.Parry) && 'zhandou_txt_gedang';
    // Nobody stands so close to the edge that a number could not be read.
    const half = value ? (label.text.length * DIGIT * label.scaleX) / 2 : MARK / 2;
    const [left, right] = [
      half + (side > 0 ? DRIFT : 0),
      half + (mark && value ? MARK : 0) + (side < 0 ? DRIFT : 0),
    ];
    Object.assign(this, {
      x: Math.max(left, Math.min(field.gp_battle_up.width - right, x)),
      y: y - stature / 4,
      width: 200,
      height: 50,
      anchorX: 100,
      anchorY: 25,
    });
    this.add(Object.assign(label, { horizontalCenter: 0, verticalCenter: 0 }));
    if (mark) {
      const image = new Image(`_fight_m_json.${mark}`);
      this.add(Object.assign(image, { horizontalCenter: value ? half + MARK / 2 : 0, verticalCenter: 0 }));
    }
    if (isCrit) notify(CN.FIGHT_PZ, { pz: 5 });
    if (value > 0) this.#rise();
    else this.#hop(side, stature);
  }

  #rise(): void {
    const { y } = this;
    const ms = STEP / speed();
    this.alpha = 0;
    Tween.get(this as Group)
      .to({ alpha: 1, y: y - 50 }, ms)
      .wait(ms)
      .to({ alpha: 0, y: y - 100 }, ms)
      .call(() => this.removeSelf());
  }

  /** Like a ball: each hop is lower and shorter than the one before. */
  #hop(side: number, stature: number): void {
    const { x, y } = this;
    const ms = STEP / speed();
    const hops = [
      [0, 30, stature / 2],
      [30, 40, stature / 5],
      [40, DRIFT, stature / 8],
    ] as const;
    const way = { done: 0 };
    const move = () => {
      const index = Math.min(2, Math.floor(way.done));
      const [from, to, lift] = hops[index]!;
      const part = way.done - index;
      this.x = x - side * (from + (to - from) * part);
      this.y = y - 2 * part * (1 - part) * lift;
    };
    Tween.get(way, { onChange: move })
      .to({ done: 1 }, ms)
      .to({ done: 2 }, ms / 1.5)
      .to({ done: 3 }, ms / 3)
      .call(() => {
        Tween.get(this as Group)
          .to({ alpha: 0 }, ms)
          .call(() => this.removeSelf());
      });
  }
}
