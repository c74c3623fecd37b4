import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { Component } from '../../engine/ui/Component.ts';
import { CommonIconWithNum } from '../../ui/money/costs.ts';

interface Content {
  text: TextRun[];
  /** Instead of costs and button. */
  note?: string | undefined;
  costs?: readonly Triple[];
  /** Without a label the button is an arrow. */
  label?: string;
  tap?: (() => void) | undefined;
}

/** Attributes on the left, and on the right a way to improve them. */
export class AttributeRow extends skinned('GearAttributeRowSkin', Component) {
  #tap: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.btn_step.onTap(() => this.#tap?.());
  }

  show({ text, note = '', costs = [], label = '', tap }: Content): void {
    this.isPresent = true;
    this.lb_text.textFlow = text;
    this.lb_note.text = note;
    this.lb_note.isPresent = Boolean(note);
    this.gp_cost.removeAll();
    for (const cost of costs) {
      const icon = new CommonIconWithNum({ cost, style: CommonIconStyle.RIGHT, showDetail: true });
      this.gp_cost.add(Object.assign(icon, { width: 54 + icon.blb_num.textWidth }));
    }
    this.#tap = tap;
    this.btn_step.isPresent = Boolean(tap);
    this.btn_step.label = label;
    this.btn_step.icon = label ? '' : 'common_btn_shang_png';
    this.btn_step.width = label ? 124 : 64;
  }
}
registerClass('AttributeRow', AttributeRow);
