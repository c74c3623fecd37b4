/*
 * Shows a GuideTask as its name, its progress and a mark that is visible only while the status is
 * TaskStatus.DONE; each update overwrites all three, so nothing of the task before remains.
 */
import { TaskStatus } from '../data/enums/task.ts';
import { registerClass } from '../engine/classes.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { GuideTask } from './guideTasks.ts';

/** The main task of the map, in short. */
export class MainTaskStrip extends skinned('MainTaskStripSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  update({ name, progress, status }: GuideTask): void {
    this.lb_desc.text = name;
    this.lb_progress.text = progress;
    this.img_complete.visible = status === TaskStatus.DONE;
  }
}
registerClass('MainTaskStrip', MainTaskStrip);
