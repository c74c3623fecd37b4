import { ITEM_TYPE } from '../../data/enums/economy.ts';
import { tell } from '../../app/tell.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BackpackUI_Item } from './BackpackUI.ts';

/** Asks how many times something is to be done with an item. */
abstract class AmountPanel extends skinned('AmountPanelSkin', BasePanel) {
  protected readonly cell = new BackpackUI_Item();
  protected targetNum = 1;
  protected readonly excess: string = '超过最大数量！';

  constructor(protected readonly code: number) {
    super();
  }

  /** Items that one time takes. */
  protected abstract get requestNum(): number;
  protected abstract confirm(): void;

  protected get num(): number {
    return GameMVC.backpackPy.getItemNumByCode(this.code);
  }

  protected get most(): number {
    return Math.max(1, Math.floor(this.num / this.requestNum));
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.gp_item.add(this.cell);
    this.frame.title = Config.itemConfig()[this.code]?.name ?? '';
    this.lb_have.text = `拥有 ${this.num}`;
    this.ed_num.restrict = /\d/;
    const steps = [
      [this.btn_min, () => 1],
      [this.btn_max, () => this.most],
      [this.btn_sub, () => this.targetNum - 1],
      [this.btn_add, () => Math.min(this.targetNum + 1, this.most)],
    ] as const;
    for (const [button, amount] of steps) button.onTap(() => this.setTargetNum(amount()));
    this.ed_num.on(Ev.CHANGE, () => {
      const typed = Number(this.ed_num.text);
      if (typed > this.most) tell(this.excess);
      if (typed) this.setTargetNum(Math.min(typed, this.most));
    });
    this.ed_num.on(Ev.FOCUS_OUT, () => {
      if (Number(this.ed_num.text)) return;
      tell('请输入有效数值！');
      this.setTargetNum(this.most);
    });
    this.btn_confirm.onTap(() => this.confirm());
    this.setTargetNum(this.most);
  }

  setTargetNum(amount = 1): void {
    this.targetNum = Math.max(1, amount);
    this.ed_num.text = String(this.targetNum);
    this.drawCell();
  }

  protected drawCell(): void {
    this.cell.data = { type: ITEM_TYPE.ITEM, info: { code: this.code } };
  }
}

interface UseParams {
  code: number;
  btnText?: string;
  /** Instead of using it. */
  btnFunc?: (answer: { num: number }) => void;
}

export class UsePropPanel extends AmountPanel {
  constructor(private readonly params: UseParams) {
    super(params.code);
  }

  protected get requestNum(): number {
    return 1;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_confirm.label = this.params.btnText ?? '使用';
  }

  protected confirm(): void {
    const num = this.targetNum;
    if (this.num < num) return tell('道具不足');
    if (this.params.btnFunc) this.params.btnFunc({ num });
    else void GameMVC.backpackPy.UseProp(this.code, num);
    this.hide();
  }
}
registerClass('UsePropPanel', UsePropPanel);

/** Makes heroes and other things of their pieces. */
export class CompoundPanel extends AmountPanel {
  protected override readonly excess = '超过最大合成数量！';

  constructor({ code }: { code: number }) {
    super(code);
  }

  protected get requestNum(): number {
    return Number(Config.itemConfig()[this.code]?.effectEx) || 1;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_confirm.label = '合成';
  }

  protected override drawCell(): void {
    const info = { code: this.code, requestNum: this.num, num: this.targetNum * this.requestNum };
    this.cell.data = { type: ITEM_TYPE.CHIP, info };
    this.cell.baseItem.touchEnabled = false;
  }

  protected confirm(): void {
    const { code, targetNum: num } = this;
    if (this.num < this.requestNum * num) return tell('碎片不足');
    void GameMVC.backpackPy.compound({ code, num, cb: () => this.hide() });
  }
}
registerClass('CompoundPanel', CompoundPanel);
