import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A button of the hall that may have to wait for its next use. */
export class GuildTool extends skinned('GuildToolSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  set label(text: string) {
    this.button.label = text;
  }

  set icon(source: string) {
    this.button.icon = source;
  }

  /** Grey with a countdown while seconds are left. */
  wait(seconds: number): void {
    const waits = seconds > 0;
    if (waits !== Boolean(this.lb_wait.text)) UIActionManager.setAbsGrey(this.button, waits);
    this.lb_wait.text = waits ? Utils.TimerManager.getFormatBySecond1(seconds) : '';
  }
}
registerClass('GuildTool', GuildTool);
