import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { follow, isUnderWay } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextInput } from '../../engine/text/TextInput.ts';
import { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';
import { priceQuestion, textPiece } from './TipsDialog.ts';

const COLOR = colors.text;

/** A whole number of at least 1; anything else counts as 1. */
const wholeNumber = (text: string): number => Math.max(1, Math.floor(Number(text)) || 1);

/** An amount that is typed, or stepped to by buttons; `set` keeps it within its limits and shows it. */
export function enterAmount(
  field: TextInput,
  steps: readonly (readonly [button: DisplayObject, step: number])[],
  set: (amount: number) => void,
): void {
  field.restrict = /\d/;
  field.on(Ev.CHANGE, () => field.text && set(wholeNumber(field.text)));
  field.on(Ev.FOCUS_OUT, () => set(wholeNumber(field.text)));
  for (const [button, step] of steps) button.onTap(() => set(wholeNumber(field.text) + step));
}

export interface BuyTimesParams {
  /** Kind of the purchase in the price table. */
  moduleId: number;
  curNum?: number;
  maxNum?: number;
  hasBuyNum: number;
  /** 0: no limit. */
  maxBuyNum?: number;
  /** No more than `maxNum` may be held. */
  numLimit?: boolean;
  tips?: string;
  /** Returns the promise of what it does: until then the price of the next one is not known. */
  buyCB?: (num: number) => unknown;
}

/** How many can be bought with what the player has, one after the other at their own prices. */
export function affordable(prices: readonly number[], has: number, bought: number): number {
  let count = 0;
  let left = has;
  for (; bought + count < prices.length; count++) {
    const price = prices[bought + count]!;
    if (price > left) return count;
    left -= price;
  }
  const last = prices.at(-1) ?? 0;
  return last > 0 ? count + Math.floor(left / last) : count;
}

/** Buys challenges: the price rises with each. */
export class CommonBuyTimesPanel extends skinned('CommonBuyTimesPanelSkin', BasePanel)<BuyTimesParams> {
  #params!: BuyTimesParams;
  #prices: number[] = [];
  #currency: Triple = [1, 1, 0];
  #most = 0;

  override perShow(params: BuyTimesParams): boolean {
    const { moduleId, curNum = 0, maxNum, hasBuyNum, maxBuyNum, numLimit } = params;
    const refuse = (text: string) => {
      tell(text);
      return false;
    };
    if (isUnderWay(moduleId)) return false;
    if (numLimit && maxNum !== undefined && curNum >= maxNum) return refuse('次数已达上限');
    if (maxBuyNum && hasBuyNum >= maxBuyNum) return refuse('无购买次数');
    const rows = Object.values(Config.publicBuyCostConfig())
      .filter(({ type }) => Number(type) === Number(moduleId))
      .sort((a, b) => a.num - b.num);
    if (!rows.length) return refuse('无配置');
    this.#params = params;
    const prices = rows.map(({ costs }) => readTriples(costs)[0]);
    // What is free has none.
    this.#currency = prices.find(Boolean) ?? this.#currency;
    this.#prices = prices.map(price => price?.[2] ?? 0);
    const { haveNum } = GameMVC.backpackPy.getInfoByCode(this.#currency[1]);
    const limits = [
      affordable(this.#prices, haveNum, hasBuyNum),
      ...(maxBuyNum ? [maxBuyNum - hasBuyNum] : []),
      ...(numLimit && maxNum ? [maxNum - curNum] : []),
    ];
    this.#most = Math.min(...limits);
    return true;
  }

  protected override childrenCreated(): void {
    Object.assign(this.gp_tips, { size: 24, textColor: COLOR });
    const steps = [
      [this.btn_min, -10],
      [this.btn_max, 10],
      [this.btn_sub, -1],
      [this.btn_add, 1],
    ] as const;
    enterAmount(this.lb_num, steps, num => this.setValueTo(num));
    this.btn_cancle.onTap(() => this.hide());
    this.btn_confirm.onTap(() => {
      const num = wholeNumber(this.lb_num.text);
      const { moduleId, buyCB } = this.#params;
      this.hide();
      follow(moduleId, buyCB?.(num));
    });
  }

  override updateView(): void {
    super.updateView();
    this.setValueTo(1);
  }

  setValueTo(value: number): void {
    const num = Math.max(1, Math.min(this.#most, Math.floor(value)));
    this.lb_num.text = String(num);
    const [type, code] = this.#currency;
    const after = `，${this.#params.tips ?? '购买一次挑战次数？'}`;
    this.gp_tips.update({ data: priceQuestion('确定消耗', [type, code, this.calPrice(num)], after) });
  }

  /** Beyond the table the last price stays. */
  calPrice(num: number): number {
    const { hasBuyNum } = this.#params;
    const listed = this.#prices.slice(hasBuyNum, hasBuyNum + num);
    const rest = (num - listed.length) * this.#prices.at(-1)!;
    return listed.reduce((sum, price) => sum + price, rest);
  }
}

interface QuickBattleParams {
  /** Empty: free. */
  cost?: Triple[] | '';
  costTips: string;
  costTips2: string;
  reset?: boolean;
  /** Left today. */
  num: number;
  clickCB?: (answer: { type: 0 | 1 }) => void;
  noOKBtn?: boolean;
}

/** Asks before some hours of income are taken at once. */
export class CommonQuickBattleTips extends skinned(
  'CommonQuickBattleTipsSkin',
  BasePanel,
)<QuickBattleParams> {
  #params!: QuickBattleParams;

  protected override childrenCreated(): void {
    Object.assign(this.gp_tips, { size: 24, textColor: COLOR });
    this.btn_cancle.onTap(() => this.#answer(0));
    this.btn_confirm.onTap(() => {
      if (this.#params.num > 0) this.#answer(1);
      else tell('今日快速开采次数已达上限，请提升vip等级！');
    });
  }

  override updateView(params: QuickBattleParams): void {
    super.updateView();
    this.#params = params;
    const { cost, costTips, costTips2, reset, num } = params;
    const [first = 0, more = 0] = constant('QuickBattleGainTime') ?? [];
    const times = GameMVC.guajiPy.mines.quickBattleInfo?.hCount ?? 0;
    const tail = `${costTips}${(first + times * more) / 3600}${costTips2}`;
    const price = cost && cost[0];
    this.gp_tips.update({
      data: price
        ? priceQuestion(reset ? '是否花费' : '确定消耗', price, tail)
        : [textPiece(reset ? tail : `确定${tail}`)],
    });
    this.lb_num.text = `今日剩余次数：${num}`;
    this.btn_confirm.visible = !params.noOKBtn;
  }

  #answer(type: 0 | 1): void {
    const { clickCB } = this.#params;
    this.hide();
    clickCB?.({ type });
  }
}

const FACE_STAYS = 1000;

/** Throws the die and shows how it fell. */
export class CommonRollDicePanel extends skinned('CommonRollDicePanelSkin', BasePanel) {
  constructor(private readonly params: { num: number }) {
    super();
  }

  protected override childrenCreated(): void {
    const { gp_root: parent } = this;
    const fallen = () => {
      const face = new Image(`touzi_${this.params.num}_png`);
      parent.add(Object.assign(face, { horizontalCenter: 0, verticalCenter: 0 }));
      this.delay(FACE_STAYS, () => this.hide());
    };
    // With the first layout it is known where the middle is.
    this.once(Ev.CREATED, () =>
      Utils.DragonBoneTools.playOnce({
        effectName: 'common_toushaizi',
        parent,
        y: parent.height / 2 + 80,
        doneCB: () => this.stage && fallen(),
      }),
    );
  }
}
