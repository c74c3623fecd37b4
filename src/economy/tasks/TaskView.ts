import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { TaskSubType, TaskType } from '../../data/enums/task.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showGoal } from '../../ui/bars/bars.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { entriesOf, type TaskEntry } from './entries.ts';

const ICON = 0.72;

/** A task with its progress; its button takes the reward or leads to where the task is done. */
export class TaskItem extends skinned('CommonItemRenderTaskSkin', ItemRenderer)<TaskEntry> {
  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.#go());
  }

  protected override dataChanged(): void {
    const { current, total, desc, rewards, finish, isTarget, subType } = this.data;
    const isAll = subType === TaskSubType.DoneAllDailyTask;
    this.state = finish && !isTarget ? 'due' : '';
    this.lb_info.text = desc;
    showGoal(this.progressBar, [current, total]);
    this.btn_go.visible = !isTarget;
    this.btn_gone.visible = isTarget;
    this.btn_go.label = finish || isAll ? '领取' : '前往';
    this.btn_go.skinName = finish || isAll ? 'PrimarySmallButtonSkin' : 'SecondarySmallButtonSkin';
    this.btn_go.enabled = finish || !isAll;
    showRewards(this.gp_reward, rewards, ICON);
  }

  #go(): void {
    const { type, code, finish, jumpModule } = this.data;
    if (finish) return void GameMVC.taskPy.GetTaskReward(type, code);
    if (!jumpModule) return tell('无跳转途径');
    MainJumpConfig.jumpTo(jumpModule);
    GameMVC.taskMed.hideSubView(1);
  }
}
registerClass('TaskItem', TaskItem);

const tabs = [
  { type: TaskType.Daily, title: '任务' },
  { type: TaskType.Achievement, title: '成就' },
] as const;

/** Tasks of the day, and achievements. */
export class TaskView extends skinned('TaskViewSkin', BasePanel) {
  #tab: (typeof tabs)[number] = tabs[0];

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = tabs.map(({ title }) => title);
    this.tabbar.onItemTap((_title, index) => {
      this.#tab = tabs[index]!;
      this.sl_root.stop();
      this.list_root.scrollY = 0;
      this.updateView();
    });
    this.btn_onekey.onTap(() => void GameMVC.taskPy.GetTaskAllReward(TaskType.Daily));
    this.#countDown();
    this.repeat(1000, () => this.#countDown());
  }

  override updateView(): void {
    super.updateView();
    const { type, title } = this.#tab;
    const { all, list } = entriesOf(type);
    this.frame.title = title;
    this.gp_daily.isPresent = type === TaskType.Daily;
    this.item_all.visible = Boolean(all);
    if (all) this.item_all.data = all;
    this.list_root.show(TaskItem, list);
    // It claims the day's tasks.
    this.btn_onekey.visible = type === TaskType.Daily;
    this.btn_onekey.enabled = [all, ...list].some(entry => entry?.finish && !entry.isTarget);
  }

  /** The day ends at the server's midnight. */
  #countDown(): void {
    const { TimerManager } = Utils;
    const now = serverTime();
    this.lb_time.text = TimerManager.getFormatBySecond1(TimerManager.getNextDayTime(now) - now);
  }
}
