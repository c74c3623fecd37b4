import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { statusOf, TASK_STATUS, workedTime, type CollectTask, type TaskStatus } from './tasks.ts';

const labels: Record<TaskStatus, string> = {
  [TASK_STATUS.READY]: '接受',
  [TASK_STATUS.WORKING]: '',
  [TASK_STATUS.GET]: '完成',
  [TASK_STATUS.DONE]: '已完成',
};

/** A task: to accept, at work, or to finish. */
export class TaskItemRender extends skinned('GuildCollectViewSkin_1', ItemRenderer)<CollectTask> {
  protected override childrenCreated(): void {
    const { guildCollectPy } = GameMVC;
    this.btn_main.onTap(() => {
      const { id } = this.data;
      const isReady = statusOf(this.data) === TASK_STATUS.GET;
      return isReady ? guildCollectPy.FinishGuildCollect(id) : guildCollectPy.AcceptGuildCollectTask(id);
    });
    // By the time of the answer this cell may show another task.
    this.btn_cancel.onTap(() => {
      const { id } = this.data;
      confirm({ commonTips: '关闭该任务将重置当前采集进度。', source: 'guild_collect_cancel' }, () =>
        guildCollectPy.CancelGuildCollect(id),
      );
    });
    this.btn_now.onTap(() => {
      const { id, row } = this.data;
      confirm(
        { cost: row.costs, costTips: '钻石，立即完成采集', cb: true, source: 'guild_collect_time' },
        () => guildCollectPy.FinishGuildCollect(id),
      );
    });
  }

  protected override dataChanged(): void {
    const { desc, star, rewards, cycle } = this.data.row;
    this.lb_name.text = desc;
    this.lb_star.text = `x${star}`;
    this.img_star.source = `_guild_m_json.gonghui_icon_cjrw${star}`;
    this.pb_time.maximum = cycle;
    showRewards(this.gp_rewards, rewards, 0.72);
    this.tick();
  }

  /** Every second. */
  tick(): void {
    const { TimerManager } = Utils;
    const { cycle } = this.data.row;
    const status = statusOf(this.data);
    const worked = Math.min(workedTime(this.data), cycle);
    const isWorking = status === TASK_STATUS.WORKING;
    this.btn_main.label = labels[status];
    this.btn_main.visible = !isWorking;
    this.btn_main.enabled = status !== TASK_STATUS.DONE;
    this.gp_working.visible = isWorking;
    this.lb_time.visible = status === TASK_STATUS.READY;
    this.lb_time.text = TimerManager.getFormatBySecond2(cycle);
    this.pb_time.visible = status !== TASK_STATUS.READY;
    this.pb_time.value = worked;
    this.lb_left.text = isWorking
      ? TimerManager.getFormatBySecond1(cycle - worked)
      : status === TASK_STATUS.READY
        ? ''
        : '完成';
  }
}
