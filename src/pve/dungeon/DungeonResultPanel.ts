import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { VestageCreepType, VestageEventType } from '../../data/enums/dungeon.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { fillRewards } from '../../ui/dialogs/RewardPanel.ts';

const { Unknown, Creep, Campsite, Shop } = VestageEventType;
const { Normal, Elite, Boss } = VestageCreepType;

const deeds: readonly (readonly [name: string, type: number, subType?: number])[] = [
  ['完成不明事件', Unknown],
  ['击杀普通怪物', Creep, Normal],
  ['击杀精英怪物', Creep, Elite],
  ['进入营地', Campsite],
  ['遇见商人', Shop],
  ['打败Boss', Creep, Boss],
];

/** Each deed appears so many ms after the last. */
const NEXT = 250;

class Deed extends skinned('DungeonDeedSkin', Component) {
  constructor(name: string, times: number) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_times.text = times;
  }
}

/** The end of a run, and what was done in it. */
export class DungeonResultPanel extends skinned('DungeonResultPanelSkin', BasePanel) {
  protected override childrenCreated(): void {
    const { dungeonPy } = GameMVC;
    const records = dungeonPy.baseInfo.records ?? [];
    const { isCompleted } = dungeonPy.baseInfo;
    Utils.SoundManager.playSound(isCompleted ? 'sound_shengli_mp3' : 'sound_shibai_mp3');
    void Utils.DragonBoneTools.playOnce({
      effectName: isCompleted ? 'common_shengli_2' : 'common_zhanbai_2',
      parent: this.gp_effect,
      keep: true,
    });
    fillRewards(this.gp_rewards, isCompleted ? dungeonPy.lastReward : []);
    let total = 0;
    for (const [name, type, subType] of deeds) {
      const times = records
        .filter(
          record => record.eventType === type && (!record.eventSubType || record.eventSubType === subType),
        )
        .reduce((sum, record) => sum + record.times, 0);
      const deed = this.gp_deeds.add(Object.assign(new Deed(name, times), { alpha: 0 }));
      Tween.get(deed)
        .wait(NEXT * this.gp_deeds.numChildren)
        .to({ alpha: 1 }, 100);
      total += times;
    }
    this.lb_total.text = total;
    this.btn_yes.onTap(async () => {
      if (!(await dungeonPy.Restart(false))) return;
      this.hide();
      GameMVC.dungeonMed.goTo('MAIN');
    });
  }
}
