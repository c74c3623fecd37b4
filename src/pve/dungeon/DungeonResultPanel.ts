import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { eventKinds } from './events.ts';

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
    const timesOf = (type: number, subType?: number) =>
      records
        .filter(
          record => record.eventType === type && (!record.eventSubType || record.eventSubType === subType),
        )
        .reduce((sum, { times }) => sum + times, 0);
    const deeds = eventKinds
      .filter(({ deed }) => deed)
      .map(({ deed, type, subType }) => [deed!, timesOf(type, subType)] as const);
    for (const [name, times] of deeds) this.gp_deeds.add(new Deed(name, times));
    this.lb_total.text = deeds.reduce((sum, [, times]) => sum + times, 0);
    this.btn_yes.onTap(
      oneAtATime(async () => {
        if (!(await dungeonPy.Restart(false))) return;
        this.hide();
        GameMVC.dungeonMed.goTo('MAIN');
      }),
    );
  }
}
