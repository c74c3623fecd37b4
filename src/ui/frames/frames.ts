import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A panel with its title, as large as its owner. */
export class PanelFrame extends skinned('PanelFrameSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  get title(): string {
    return this.lb_title.text;
  }
  set title(text: string) {
    this.lb_title.text = text;
  }
}
registerClass('PanelFrame', PanelFrame);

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

/** Stands where a list has nothing to show: a picture and a line. Its state names the picture. */
export class Nothing extends skinned('NothingSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  get text(): string {
    return this.lb_text.text;
  }
  set text(text: string) {
    this.lb_text.text = text;
    this.img_picture.visible = Boolean(text);
  }
}
registerClass('Nothing', Nothing);
