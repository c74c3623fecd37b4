import { BasePanel } from '../app/BaseFull.ts';
import { tell } from '../app/tell.ts';
import { skinned } from '../engine/skin/skinned.ts';

/** 18 characters: region, birthday, serial number and a check digit, which only the host verifies. */
const NUMBER = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])([0-2][1-9]|10|20|30|31)\d{3}[\dXx]$/;

interface Identity {
  name: string;
  num: string;
}

/** Asks for the player's real name and identity number. */
export class CertificatePanel extends skinned('CertificatePanelSkin', BasePanel) {
  constructor(
    private readonly known: { realName?: string; idNumber?: string },
    private readonly confirm: (identity: Identity) => void,
  ) {
    super();
  }

  protected override childrenCreated(): void {
    this.ed_name.text = this.known.realName ?? '';
    this.ed_num.text = this.known.idNumber ?? '';
    this.btn_ok.onTap(() => {
      const [name, num] = [this.ed_name.text, this.ed_num.text];
      if (!name) tell('请输入名字');
      else if (!NUMBER.test(num)) tell('身份证号格式不符合规则，请重填');
      else this.confirm({ name, num });
    });
  }
}
