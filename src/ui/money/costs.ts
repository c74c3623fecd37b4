import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseItemFactory } from '../items/BaseItem.ts';
import { followAmounts } from './amounts.ts';

interface IconWithNum {
  code?: number;
  cost?: readonly number[];
  /** What is needed; else what the cost says. */
  num?: number;
  style?: number;
  needBg?: boolean;
  /** Shows what the player has as well. */
  needShowHave?: boolean;
  /** A tap tells more about the thing. */
  showDetail?: boolean;
  /** Red while the player has less; not for what they get. */
  showEnough?: boolean;
}

/** A small icon with an amount below or beside it. */
export class CommonIconWithNum extends skinned('CommonIconWithNumSkin', Component) {
  #data: IconWithNum = {};
  #have = 0;

  constructor(data?: IconWithNum) {
    super();
    this.createParts();
    this.touchChildren = false;
    followAmounts(this, () => this.#code && this.#stock.haveNum !== this.#have && this.updateItem());
    this.onTap(() => this.onClick());
    if (data) this.updateItem(data);
  }

  updateItem(data: IconWithNum = this.#data): void {
    this.#data = data;
    const beside = data.style === CommonIconStyle.RIGHT;
    const need = data.num ?? data.cost?.[2] ?? 0;
    const { info, haveNum } = this.#stock;
    this.#have = haveNum;
    this.img_bg.visible = Boolean(beside && data.needBg);
    this.img_icon.source = ResourceUtils.png(info?.icon);
    const isShort = (data.showEnough ?? true) && haveNum < need;
    this.blb_num.textColor = isShort ? colors.dangerOnInk : colors.white;
    // What the player has tells whether it is enough; what is needed steps back.
    this.blb_num.textFlow = data.needShowHave
      ? [
          { text: MathUtils.formatNumStyle1(haveNum) },
          { text: `/${need}`, style: { textColor: colors.onInkSecond } },
        ]
      : [{ text: MathUtils.formatNumStyle1(need) }];
    const place = beside
      ? { left: 54, verticalCenter: 0, horizontalCenter: undefined, bottom: undefined }
      : { horizontalCenter: 0, bottom: -8, left: undefined, verticalCenter: undefined };
    Object.assign(this.blb_num, place);
    this.img_bg.right = Math.min(-70, -20 - this.blb_num.textWidth);
  }

  onClick(): void {
    if (!this.#data.showDetail) return;
    // The icon of the thing knows what a tap on it opens.
    const item = this.add(BaseItemFactory.create({ code: this.#code }));
    item.onClick();
    item.removeSelf();
  }

  get #code(): number | undefined {
    return this.#data.code ?? this.#data.cost?.[1];
  }

  get #stock() {
    return GameMVC.backpackPy.getInfoByCode(this.#code ?? 0);
  }
}
registerClass('CommonIconWithNum', CommonIconWithNum);

/** One icon for each cost, in place of what was there. */
export function fillCosts(group: Group, costs: readonly Triple[]): void {
  group.removeAll();
  for (const cost of costs)
    group.add(new CommonIconWithNum({ cost, style: CommonIconStyle.RIGHT, needBg: true, showDetail: true }));
}

interface ButtonCost {
  cost?: Triple | undefined;
  text?: string;
  source?: string;
}

/** A large button that tells what it costs. */
export class CommonBtnWithNum extends skinned('CommonBtnWithNumSkin', Component) {
  #cost: Triple | undefined;

  constructor() {
    super();
    this.createParts();
    followAmounts(this, () => this.#judge());
    this.cui_freshCost.visible = false;
    const press = (scale: number, left: number) => () =>
      Object.assign(this.cui_freshCost, { scaleX: scale, scaleY: scale, left });
    this.btn_oppr.on(Ev.TOUCH_BEGIN, press(0.8, 27));
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL])
      this.btn_oppr.on(type, press(0.9, 23));
  }

  updateData({ cost, text }: ButtonCost): void {
    this.cui_freshCost.visible = Boolean(cost);
    if (cost) this.cui_freshCost.updateItem({ cost, style: CommonIconStyle.RIGHT });
    this.#cost = cost;
    this.#judge();
    if (text) this.btn_oppr.label = cost ? `    ${text}` : text;
  }

  #judge(): void {
    this.btn_oppr.waits = Boolean(this.#cost) && !GameMVC.backpackPy.checkEnough([this.#cost!]);
  }
}
registerClass('CommonBtnWithNum', CommonBtnWithNum);

/** A price on a plate. */
export class CommonCostBtn extends skinned('CommonCostBtnSkin', Component) {
  constructor(data?: ButtonCost) {
    super();
    this.createParts();
    if (data) this.updateData(data);
  }

  updateData({ cost }: ButtonCost = {}): void {
    if (cost) this.CommonIconWithNum.updateItem({ cost, style: CommonIconStyle.RIGHT });
  }
}
registerClass('CommonCostBtn', CommonCostBtn);

/** A large button with an icon, and its price above. */
export class ButtonWithCost extends skinned('ButtonWithCostSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  updateData({ source = '', text = '', cost }: ButtonCost): void {
    Object.assign(this.btn_btn, { icon: source, label: text });
    this.cost.visible = Boolean(cost);
    if (cost) this.cost.updateItem({ cost, style: CommonIconStyle.RIGHT, needBg: true });
  }
}
registerClass('ButtonWithCost', ButtonWithCost);

/** Where a thing can be had, as links. */
export class CommonSourceJumpLabel extends skinned('CommonSourceJumpLabelSkin', Component) {
  /** Before a link leads away: the panel that it stands on would cover what opens. */
  onFollow: () => void = () => {};

  constructor() {
    super();
    this.createParts();
  }

  setNeedCode(need: number | readonly [type: number, code: number]): void {
    const [type, code] =
      typeof need === 'number' ? [Math.floor(need / 10_000_000), need] : (need as [number, number]);
    const codes = readCell<number[]>(GeneralConfig.getEntityConfigByCode(type, code)?.jumpCode);
    this.gp_list.removeAll();
    this.isPresent = codes.length > 0;
    for (const way of codes) this.addWayCode(way);
  }

  addWayCode(way: number): void {
    const row = Config.wayConfig()[way];
    if (!row) return;
    const link = this.gp_list.add(new Label());
    Object.assign(link, {
      text: row.desc,
      textColor: colors.teal,
      bold: true,
      underline: Boolean(row.moduleId),
    });
    if (!row.moduleId) return;
    link.onTap(() => {
      this.onFollow();
      MainJumpConfig.jumpTo(row.moduleId);
    });
  }
}
registerClass('CommonSourceJumpLabel', CommonSourceJumpLabel);

/** Fight power with its sign. In the state "paper" it is written, not painted: rows on paper hold many of them. */
export class CommonFightCapItem extends skinned('CommonFightCapSkin', Component) {
  #value = 0;

  constructor(value?: number) {
    super();
    this.createParts();
    this.update(value);
  }

  update(value = this.#value, iconRight = false): void {
    this.#value = value;
    this.setIndex(this.img_icon, iconRight ? 1 : 0);
    this.blb_fightCap.text = this.lb_fightCap.text = MathUtils.formatNumStyle2(value);
  }
}
registerClass('CommonFightCapItem', CommonFightCapItem);

export class CommonVipItem extends skinned('CommonVipItemSkin', Component) {
  constructor(level?: number) {
    super();
    this.createParts();
    if (level !== undefined) this.update(level);
  }

  update(level: number): void {
    this.blb_vipLevel.text = `VIP${level}`;
  }
}
registerClass('CommonVipItem', CommonVipItem);

/** Stars beyond the tenth, as a number. */
export class HighStarLevelIcon extends skinned('HighStarLevelIconSkin', Component) {
  constructor(data?: number | { num: number; scale?: number }) {
    super();
    this.createParts();
    if (data !== undefined) this.update(data);
  }

  update(data: number | { num: number; scale?: number }): void {
    const { num, scale } = typeof data === 'number' ? { num: data, scale: undefined } : data;
    this.blb_num.text = String(num);
    if (scale) this.scaleX = this.scaleY = scale;
  }
}
registerClass('HighStarLevelIcon', HighStarLevelIcon);
