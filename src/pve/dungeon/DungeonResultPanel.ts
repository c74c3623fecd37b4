import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { VestageCreepType, VestageEventType } from '../../data/enums/dungeon.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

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
    super.childrenCreated();
    const { dungeonPy } = GameMVC;
    const records = dungeonPy.baseInfo.records ?? [];
    this.frame.title = dungeonPy.baseInfo.isCompleted ? '幻境通关' : '挑战结束';
    let total = 0;
    for (const [name, type, subType] of deeds) {
      const times = records
        .filter(
          record => record.eventType === type && (!record.eventSubType || record.eventSubType === subType),
        )
        .reduce((sum, record) => sum + record.times, 0);
      this.gp_deeds.add(new Deed(name, times));
      total += times;
    }
    this.lb_total.text = total;
    this.btn_yes.onTap(
      oneAtATime(async () => {
        if (!(await dungeonPy.Restart(false))) return;
        this.hide();
        GameMVC.dungeonMed.goTo('MAIN');
      }),
    );
  }
}
