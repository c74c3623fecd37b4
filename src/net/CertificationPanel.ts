import { BasePanel } from '../app/BaseFull.ts';
import { Utils } from '../app/Utils.ts';
import { skinned } from '../engine/skin/skinned.ts';

interface Identity {
  name: string;
  num: string;
}

/** Asks for the player's real name and identity number. */
export class CertificationPanel extends skinned('CertificationPanelSkin', BasePanel) {
  constructor(
    private readonly known: { realName?: string; idNumber?: string },
    private readonly confirm: (identity: Identity) => void,
  ) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.ed_name.text = this.known.realName ?? '';
    this.ed_num.text = this.known.idNumber ?? '';
    this.btn_close.onTap(() => this.hide());
    this.btn_ok.onTap(() => {
      const [name, num] = [this.ed_name.text.trim(), this.ed_num.text.trim()];
      if (name && num) this.confirm({ name, num });
      else Utils.MsgUtils.addMidMsg('请输入内容');
    });
  }
}
