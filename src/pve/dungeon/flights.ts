import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { vestage } from '../../gen/messages.ts';

class Relic extends skinned('DungeonRelicSkin', Component) {
  constructor(code: number) {
    super();
    this.createParts();
    this.touchChildren = false;
    const row = Config.vestageItemConfig()[code];
    this.item.updateData({ type: EEntityType.EEntityTypeVestageItem, code });
    this.lb_name.text = row?.name;
    this.lb_desc.text = row?.desc;
  }
}

/** A relic shows itself before it takes its place. */
export async function flyBuff({ code = 0 }: vestage.SBuff): Promise<void> {
  const relic = layers.popMsgLayer.add(new Relic(code));
  await Utils.DragonBoneTools.playOnce({ effectName: 'common_zengyi02', parent: relic.gp_effect });
  relic.removeSelf();
}

const FLIGHT = 500;

/** Somebody joins the run: a light flies to where the heroes stand. */
export function flyHero(): void {
  const parent = layers.popMsgLayer;
  const { width, height } = parent;
  const [x, y] = [width - 125, height - 260];
  void Utils.DragonBoneTools.playOnce({
    effectName: 'common_equip_02',
    parent,
    loop: true,
    loadFinishCB: light => {
      // Its head is above.
      light.rotation = 90 + (Math.atan2(y - height / 2, x - width / 2) * 180) / Math.PI;
      Tween.get(light)
        .to({ x, y }, FLIGHT)
        .call(() => {
          light.removeSelf();
          void Utils.DragonBoneTools.playOnce({ effectName: 'common_gonghuiqiandao_2', parent, x, y });
        });
    },
  });
}
