import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** The frame of large dialogs: title and close button. */
export class CommonDaTanChuKuang extends skinned('CommonDaTanChuKuangSkin', Component) {
  onCloseCB: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.img_close.onTap(() => this.onCloseCB?.());
  }

  set title(text: string) {
    this.blb_title.text = text;
  }
}
registerClass('CommonDaTanChuKuang', CommonDaTanChuKuang);

/** The frame of small ones. */
export class CommonXiaoTanChuKuang extends skinned('CommonXiaoTanChuKuangSkin', Component) {
  onCloseCB: (() => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.btn_close.onTap(() => this.onCloseCB?.());
  }

  set title(text: string) {
    this.blb_title.text = text;
  }
}
registerClass('CommonXiaoTanChuKuang', CommonXiaoTanChuKuang);
