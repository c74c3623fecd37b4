import { BasePanel } from '../../app/BaseFull.ts';
import { follow, isUnderWay } from '../../app/oneAtATime.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { COLOR_2_FRAME } from '../../data/display/qualities.ts';
import { COMPONENT_ENUM } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { colors } from '../../data/display/colors.ts';
import type { RichPiece } from '../texts/LabelWithImage.ts';

interface ButtonStyle {
  text: string;
  skin: string;
}

export interface TipsParams {
  /** The question. */
  commonTips?: string | readonly TextRun[];
  /** Or a price with texts around it. */
  cost?: Json<Triple[]>;
  costTips?: string;
  /** Asks "是否花费" instead of "确定消耗". */
  reset?: boolean;
  /** With the box that silences this question for today; `source` names it. */
  cb?: boolean;
  source?: string;
  /** Returns the promise of what it does: until then the same question is not answered again by itself. */
  clickCB?: (answer: { type: 0 | 1 }) => unknown;
  btnStyle?: { cancel?: ButtonStyle; confirm?: ButtonStyle };
  noOKBtn?: boolean;
  /** True: the answer is yes without asking. */
  directCall?: () => boolean;
}

const STORAGE_PREFIX = 'CommonTipsDialog';

export const BTN_STYLE = {
  CONFIRM: { text: '确定', skin: 'PrimaryButtonSkin' },
  CANCEL: { text: '取消', skin: 'SecondaryButtonSkin' },
  GOTO: { text: '前往', skin: 'PrimaryButtonSkin' },
  RECHARGE: { text: '充值', skin: 'PrimaryButtonSkin' },
} as const;

export const textPiece = (text: string, style: TextRun['style'] = {}): RichPiece => ({
  type: COMPONENT_ENUM.LABEL,
  data: { text, size: style.size, textColor: style.textColor },
});

/** Text, icon of the currency, amount and text. */
export function priceQuestion(
  before: string,
  [type, code, num]: readonly number[],
  after: string,
): RichPiece[] {
  const { icon, color = 0 } = GeneralConfig.getEntityConfigByCode(type, code) ?? {};
  if (!icon) return [];
  const plate = type === EEntityType.EEntityTypeItem ? COLOR_2_FRAME[color] : undefined;
  return [
    textPiece(`${before} `),
    { type: COMPONENT_ENUM.IMAGE, data: { source: `${icon}_png`, plate, width: 40, height: 40 } },
    textPiece(` x${num}${after}`),
  ];
}

function question({ commonTips, cost, costTips = '', reset }: TipsParams): RichPiece[] {
  if (commonTips !== undefined)
    return typeof commonTips === 'string'
      ? [textPiece(commonTips)]
      : commonTips.map(({ text, style }) => textPiece(text, style));
  const [price] = readTriples(cost);
  if (!price) return [textPiece(reset ? costTips : `确定${costTips}`)];
  return priceQuestion(reset ? '是否花费' : '确定消耗', price, costTips || '，购买一次挑战次数？');
}

function answer({ source, clickCB }: TipsParams, type: 0 | 1): void {
  const work = clickCB?.({ type });
  if (source) follow(source, work);
}

/** A question with two answers. */
export class CommonTipsDialog extends skinned('CommonTipsDialogSkin', BasePanel)<TipsParams> {
  static readonly BTN_STYLE = BTN_STYLE;
  #params: TipsParams = {};
  #silence = false;

  get namesPrice(): boolean {
    return readTriples(this.#params.cost).length > 0;
  }

  override perShow(params: TipsParams = {}): boolean {
    const { directCall, source, clickCB, cost } = params;
    const isAnswered =
      directCall?.() || (source && clickCB && Utils.LocalStorageUtil.getTodayVaild(STORAGE_PREFIX + source));
    const isBusy = isUnderWay(source ?? '');
    if (isAnswered && !isBusy) answer(params, 1);
    // The next price comes with the answer.
    return !isAnswered && !(isBusy && cost);
  }

  protected override childrenCreated(): void {
    Object.assign(this.lbWithImage, { size: 24, textColor: colors.text });
    this.btn_cancle.onTap(() => this.#answer(0));
    this.btn_confirm.onTap(() => this.#answer(1));
    this.cb_tips.onTap(() => (this.#silence = this.cb_tips.selected));
  }

  override updateView(params: TipsParams = {}): void {
    super.updateView();
    this.#params = params;
    this.#silence = false;
    this.lbWithImage.update({ data: question(params) });
    this.gp_cb.visible = Boolean(params.cb);
    this.cb_tips.selected = Boolean(
      params.source && Utils.LocalStorageUtil.getTodayVaild(STORAGE_PREFIX + params.source),
    );
    if (params.btnStyle) {
      dress(this.btn_cancle, params.btnStyle.cancel ?? BTN_STYLE.CANCEL);
      dress(this.btn_confirm, params.btnStyle.confirm ?? BTN_STYLE.CONFIRM);
    }
    this.btn_confirm.visible = !params.noOKBtn;
    const place = params.noOKBtn
      ? { left: undefined, horizontalCenter: 0 }
      : { left: 32, horizontalCenter: undefined };
    Object.assign(this.btn_cancle, place);
  }

  #answer(type: 0 | 1): void {
    const { source } = this.#params;
    if (type === 1 && source) {
      if (this.#silence) Utils.LocalStorageUtil.setTodayVaild(STORAGE_PREFIX + source);
      else Utils.LocalStorageUtil.removeItem(STORAGE_PREFIX + source);
    }
    this.hide();
    answer(this.#params, type);
  }
}

const dress = (button: Button, { text, skin }: ButtonStyle) =>
  Object.assign(button, { label: text, skinName: skin });
