import { facade } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { tell } from '../app/tell.ts';
import { Config } from '../data/Config.ts';
import { ROLE_ACTION_NAME } from '../data/display/animations.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { TextInput } from '../engine/text/TextInput.ts';

const { DJ, GJ, PB, SJ } = ROLE_ACTION_NAME;
const ACTIONS = [DJ, GJ, PB, SJ] as const;
/** Directions of the four figures. */
const FACINGS = [3, 1, 0, 2] as const;
/** Where a figure holds its weapon, from the front and from behind. */
const PLACEMENT = ['ol_scaleXY', 'ol_rotation', 'ol_acOffsetX', 'ol_acOffsetY', 'ol_slotKey'].flatMap(
  cell => [`${cell}_z`, `${cell}_b`] as const,
);

/** Dresses four figures with what developers name, and lets them try how a weapon lies in the hand. */
export class RoleTestView extends skinned('RoleTestViewSkin', BaseFull) {
  #action = 0;
  #field: TextInput | undefined;
  #magical: string | undefined;

  protected override childrenCreated(): void {
    for (const cell of PLACEMENT) {
      const look = { skinName: 'TextInputSkin', width: 218, height: 52, prompt: cell, name: cell };
      const field = this.gp_input.add(Object.assign(new TextInput(), look));
      field.on(Ev.FOCUS_IN, () => (this.#field = field));
      field.on(Ev.FOCUS_OUT, () => this.#place());
    }
    this.btn_begin.onTap(() => this.#dress());
    this.btn_change.onTap(() => {
      this.#action++;
      for (const figure of this.#figures) figure.curModelAct = ACTIONS[this.#action % ACTIONS.length]!;
    });
    this.btn_return.onTap(() => {
      this.hide();
      facade().showSubView('LoginMediator', 'BEFORE_LOGIN');
    });
  }

  get #figures() {
    return [this.cu_model0, this.cu_model1, this.cu_model2, this.cu_model3];
  }

  /** Lasts until the tables are loaded again. */
  #place(): void {
    if (!this.#field) return tell('请选中输入框');
    const row = Config.allMagicalConfig()[this.#magical ?? ''];
    if (!row) return tell('当前模型没有指定神器');
    const { name, text } = this.#field;
    Object.assign(row, { [name]: name.startsWith('ol_slotKey') ? text : Number(text) });
  }

  #dress(): void {
    const magicalModel = this.et_shenqi.text;
    const rows = Object.entries(Config.allMagicalConfig());
    const found = rows.find(([, { ol_model: model }]) => magicalModel && model === magicalModel);
    if (found) this.#magical = found[0];
    const row: Record<string, any> = Config.allMagicalConfig()[this.#magical ?? ''] ?? {};
    for (const field of this.gp_input.children as TextInput[])
      if (row[field.name]) field.text = String(row[field.name]);
    for (const [index, figure] of this.#figures.entries()) {
      void figure.update({
        fashionModel: this.et_pf.text,
        titleModel: this.et_chenghao.text,
        magicalModel,
        horseModel: this.et_zuoqi.text,
      });
      figure.onChangingDir(FACINGS[index]);
    }
  }
}
