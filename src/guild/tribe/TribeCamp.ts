import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import type { TBGuildEntityVO } from '../../data/vo/contests.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { BitmapLabel } from '../../engine/text/BitmapLabel.ts';
import { Button } from '../../engine/ui/Button.ts';
import { colors } from '../../ui/colors.ts';

/** Where there is much to take, the number warns and tempts in red. */
export function showLoot(label: BitmapLabel, goods: number, loot: number, [rich, poor]: [number, number]) {
  const isRich = loot >= (constant<number>('TribeBattleColorNumPersion') ?? Infinity);
  label.font = isRich ? 'RedBlackStrocke_fnt' : 'white_num_fnt';
  label.scaleX = label.scaleY = isRich ? rich : poor;
  label.text = goods;
}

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
    showLoot(this.blb_goods, totalGoods, maxPlayerlootGoods, [0.9, 1]);
  }

  light(effectName: string): void {
    const { gp_camp: parent } = this;
    void Utils.DragonBoneTools.playOnce({ effectName, parent, loop: true, notWait: true });
  }
}
registerClass('TribeCamp', TribeCamp);
