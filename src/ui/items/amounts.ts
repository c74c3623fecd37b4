import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** Asks how many times something is to be done with an item. */
abstract class AmountPanel extends skinned('AmountPanelSkin', BasePanel) {
  protected abstract readonly button: string;
  protected abstract readonly shortage: string;
  protected readonly excess: string = '超过最大数量！';
  #amount = 1;

  constructor(protected readonly code: number) {
    super();
  }

  /** Items that one time takes. */
  protected get requestNum(): number {
    return 1;
  }

  protected abstract act(amount: number): void;

  protected get held(): number {
    return GameMVC.backpackPy.getItemNumByCode(this.code);
  }

  get #most(): number {
    return Math.max(1, Math.floor(this.held / this.requestNum));
  }

  protected override childrenCreated(): void {
    this.frame.title = Config.itemConfig()[this.code]?.name ?? '';
    this.item.updateData({ code: this.code });
    this.lb_have.text = `拥有 ${this.held}`;
    this.btn_confirm.label = this.button;
    this.ed_num.restrict = /\d/;
    const steps = [
      [this.btn_min, () => 1],
      [this.btn_max, () => this.#most],
      [this.btn_sub, () => this.#amount - 1],
      [this.btn_add, () => Math.min(this.#amount + 1, this.#most)],
    ] as const;
    for (const [button, amount] of steps) button.onTap(() => this.setTargetNum(amount()));
    this.ed_num.on(Ev.CHANGE, () => {
      const typed = Number(this.ed_num.text);
      if (typed > this.#most) tell(this.excess);
      if (typed) this.setTargetNum(Math.min(typed, this.#most));
    });
    this.ed_num.on(Ev.FOCUS_OUT, () => {
      if (Number(this.ed_num.text)) return;
      tell('请输入有效数值！');
      this.setTargetNum(this.#most);
    });
    this.btn_confirm.onTap(() => {
      if (this.held < this.requestNum * this.#amount) tell(this.shortage);
      else this.act(this.#amount);
    });
    this.setTargetNum(this.#most);
  }

  setTargetNum(amount = 1): void {
    this.#amount = Math.max(1, amount);
    this.ed_num.text = String(this.#amount);
    this.pb.value = this.#amount * this.requestNum;
  }
}

interface UseParams {
  code: number;
  btnText?: string | undefined;
  /** Instead of using it. */
  btnFunc?: (answer: { num: number }) => void;
}

export class UsePropPanel extends AmountPanel {
  protected readonly button: string;
  protected readonly shortage: string = '道具不足';

  constructor(private readonly params: UseParams) {
    super(params.code);
    this.button = params.btnText ?? '使用';
  }

  protected act(num: number): void {
    if (this.params.btnFunc) this.params.btnFunc({ num });
    else void GameMVC.backpackPy.UseProp(this.code, num);
    this.hide();
  }
}
registerClass('UsePropPanel', UsePropPanel);

/** For what the owner does with the items itself, perhaps with several at a time. */
export class SimpleUsePanel extends UsePropPanel {
  protected override readonly shortage = '资源不足';
  readonly #perUse: number;

  constructor(params: {
    code: number;
    callBack: (answer: { num: number }) => void;
    /** If the table does not say. */
    requestNum?: number;
    btnText?: string;
  }) {
    super({ code: params.code, btnText: params.btnText, btnFunc: params.callBack });
    this.#perUse = Number(Config.itemConfig()[params.code]?.effectEx) || params.requestNum || 1;
  }

  protected override get requestNum(): number {
    return this.#perUse;
  }
}
registerClass('SimpleUsePanel', SimpleUsePanel);

/** Makes heroes and other things of their pieces. */
export class CompoundPanel extends AmountPanel {
  protected readonly button = '合成';
  protected readonly shortage = '碎片不足';
  protected override readonly excess = '超过最大合成数量！';

  constructor({ code }: { code: number }) {
    super(code);
  }

  protected override get requestNum(): number {
    return Number(Config.itemConfig()[this.code]?.effectEx) || 1;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.item.touchEnabled = false;
    this.pb.visible = true;
    this.pb.maximum = this.held;
  }

  protected act(num: number): void {
    void GameMVC.backpackPy.compound({ code: this.code, num, cb: () => this.hide() });
  }
}
registerClass('CompoundPanel', CompoundPanel);
