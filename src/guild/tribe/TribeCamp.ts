import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import type { TBGuildEntityVO } from '../../data/vo/contests.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Button } from '../../engine/ui/Button.ts';
import { colors } from '../../data/display/colors.ts';

/** Where there is much to take, the number warns and tempts in red. */
export const isRich = (loot: number): boolean => loot >= (constant('TribeBattleColorNumPersion') ?? Infinity);

/** The camp of another guild. */
export class TribeCamp extends skinned('TribeCampSkin', Button) {
  show(guild: TBGuildEntityVO | undefined): void {
    this.visible = Boolean(guild);
    if (!guild) return;
    const { baseInfo, totalGoods, maxPlayerlootGoods } = guild;
    this.lb_name.textFlow = [
      { text: `S${baseInfo.serverId ?? 0}·`, style: { textColor: colors.amberLight } },
      { text: baseInfo.name ?? '' },
    ];
    const rich = isRich(maxPlayerlootGoods);
    this.blb_goods.font = rich ? 'RedBlackStrocke_fnt' : 'white_num_fnt';
    this.blb_goods.scaleX = this.blb_goods.scaleY = rich ? 0.9 : 1;
    this.blb_goods.text = totalGoods;
  }

  light(effectName: string): void {
    const { gp_camp: parent } = this;
    void Utils.DragonBoneTools.playOnce({ effectName, parent, loop: true, notWait: true });
  }
}
registerClass('TribeCamp', TribeCamp);
