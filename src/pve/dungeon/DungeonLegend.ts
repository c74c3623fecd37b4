import { BasePanel } from '../../app/BaseFull.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { eventKinds, type EventKind } from './events.ts';

class LegendLine extends skinned('DungeonLegendLineSkin', Component) {
  constructor({ name, icon, type, subType }: EventKind) {
    super();
    this.createParts();
    this.img_icon.source = icon;
    this.lb_name.text = name;
    this.lb_desc.text = Object.values(Config.vestageEventDescConfig()).find(
      row => row.eventType === type && (!subType || row.eventSubType === subType),
    )?.eventDesc;
  }
}

/** What the signs on the map mean. */
export class DungeonLegend extends skinned('DungeonLegendSkin', BasePanel) {
  protected override childrenCreated(): void {
    for (const kind of eventKinds) this.gp_lines.add(new LegendLine(kind));
  }
}
