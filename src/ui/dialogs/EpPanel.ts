import { BasePanel } from '../../app/BaseFull.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { parseMarkup } from '../../engine/text/markup.ts';
import { Button } from '../../engine/ui/Button.ts';
import type { ItemParams } from '../items/BaseItem.ts';
import { showRewards } from '../items/rewards.ts';
import { CommonBtnWithNum } from '../money/costs.ts';

const skins = {
  primary: 'PrimaryButtonSkin',
  secondary: 'SecondaryButtonSkin',
  quiet: 'QuietButtonSkin',
} as const;

interface EpButton {
  text: string;
  cb?: () => void;
  cost?: Triple | undefined;
  look?: keyof typeof skins;
}

/** Text, picture, rewards and buttons. What is not filled is not there. */
export class EpPanel extends skinned('BaseEpViewSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { gp_img, lb_desc, lb_desc2, gp_costs, gp_reward, gp_free, gp_bottomReward, gp_btns } = this;
    for (const part of [gp_img, lb_desc, lb_desc2, gp_costs, gp_reward, gp_free, gp_bottomReward, gp_btns])
      part.isPresent = false;
  }

  protected showText(title: string, desc: string): void {
    this.frame.title = title;
    this.lb_desc.isPresent = Boolean(desc);
    this.lb_desc.textFlow = parseMarkup(desc || '');
  }

  /** A line below the text. */
  protected set note(text: string) {
    this.lb_desc2.isPresent = true;
    this.lb_desc2.text = text;
  }

  /** An image, or somebody who stands there. */
  protected showPicture(name: string | undefined, isStatic = true): void {
    this.gp_img.isPresent = Boolean(name);
    if (!name) return;
    const [kind, picture] = GeneralConfig.getGuajiImg(name);
    this.img_icon.source = kind === 1 ? picture : undefined;
    this.HeroDynamicModel.visible = kind === 2;
    if (kind === 2) this.HeroDynamicModel.update({ model: picture, isStatic });
  }

  protected addReward(rewards: readonly ItemParams['reward'][]): void {
    fill(this.gp_reward, rewards, 1);
  }

  /** What may be won. */
  protected addBottomReward(rewards: readonly ItemParams['reward'][]): void {
    fill(this.gp_bottomRewardDetail, rewards, 0.8);
    this.gp_bottomReward.isPresent = rewards.length > 0;
  }

  protected addBtn({ text, cb, cost, look = 'primary' }: EpButton): Button {
    this.gp_btns.isPresent = true;
    if (cost) {
      const priced = this.gp_btns.add(new CommonBtnWithNum());
      priced.updateData({ cost, text });
      priced.btn_oppr.skinName = skins[look];
      if (cb) priced.btn_oppr.onTap(cb);
      return priced.btn_oppr;
    }
    const button = this.gp_btns.add(Object.assign(new Button(), { skinName: skins[look], label: text }));
    return cb ? button.onTap(cb) : button;
  }
}

function fill(group: Group, rewards: readonly ItemParams['reward'][], scale: number): void {
  showRewards(group, rewards, scale);
  group.isPresent = rewards.length > 0;
}
