import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { TaskStatus } from '../../data/enums/task.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { colors } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { currentGuideTask } from '../guideTasks.ts';

const line = (heading: string, text: string): TextRun[] => [
  { text: heading, style: { textColor: colors.danger, bold: true } },
  { text },
];

/** The main task of the map, and its reward. */
export class GuajiMainTaskPanel extends skinned('GuajiMainTaskSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => {
      const task = currentGuideTask();
      if (task?.status !== TaskStatus.DONE) this.hide();
      else void GameMVC.taskPy.GetTaskReward(task.type, task.code, () => this.hide());
    });
  }

  override updateView(): void {
    super.updateView();
    const task = currentGuideTask();
    if (!task) return;
    this.lb_target.textFlow = line('[任务目标]：', task.name + task.progress);
    this.lb_map.textFlow = line('[任务地点]：', task.map);
    this.lb_desc.textFlow = line('[任务内容]：', task.desc);
    showRewards(this.gp_rewards, task.rewards);
    this.btn_get.label = task.status === TaskStatus.DONE ? '领取' : '我知道了';
  }
}
