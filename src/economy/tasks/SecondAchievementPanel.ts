import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import type { Row } from '../../data/tables.ts';
import { TaskStatus, TaskType } from '../../data/enums/task.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showGoal } from '../../ui/bars/bars.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { goalOf, type TaskVO } from './TaskVO.ts';

interface Entry {
  info: TaskVO;
  target: number;
  status: number;
}

const statuses = {
  [TaskStatus.DONE]: REWARD_STATUS.AVAILABLE,
  [TaskStatus.UNDONE]: REWARD_STATUS.UNAVAILABLE,
  [TaskStatus.RECEIVE]: REWARD_STATUS.RECEIVED,
} as const;

class AchievementItem extends skinned('SecondAchievementPanel_Item', ItemRenderer)<Entry> {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => void GameMVC.taskPy.GetSecondAchievementReward(this.data.info.code));
  }

  protected override dataChanged(): void {
    const { info, target, status } = this.data;
    const { icon, desc, progress, rewards } = Config.getSecAchievementConfig()[info.code]!;
    const isAvailable = status === REWARD_STATUS.AVAILABLE;
    const isReceived = status === REWARD_STATUS.RECEIVED;
    this.state = isAvailable ? 'due' : '';
    this.img_icon.source = `${icon}_png`;
    this.lb_desc.text = desc;
    // Some goals are met or not; their counters mean nothing to the player.
    const goal = progress === 1 ? ([Number(isAvailable), 1] as const) : ([info.key, target] as const);
    showGoal(this.pb, isReceived ? undefined : goal);
    this.btn_get.visible = !isReceived;
    this.lb_got.visible = isReceived;
    this.btn_get.enabled = isAvailable;
    showRewards(this.gp_rewards, rewards, 0.64);
  }
}

/** The growth of an account: tasks raise its level, and levels are rewarded. */
export class SecondAchievementPanel extends skinned('SecondAchievementPanelSkin', BasePanel) {
  #target: Row<'t_secondAchievement_level'> | undefined;

  protected override childrenCreated(): void {
    this.btn_level.onTap(async () => {
      await GameMVC.taskPy.GetSecondAchievementLevelReward(this.#target!.level);
      if (this.stage) this.updateView();
    });
  }

  override updateView(): void {
    super.updateView();
    this.#showLevel();
    const entries = GameMVC.taskPy
      .getTasks(TaskType.SecondAchievement)
      .filter(({ config }) => config)
      .map((info): Entry => ({ info, target: goalOf(info.config!), status: statuses[info.status] }));
    this.list_root.show(
      AchievementItem,
      entries.sort((a, b) => a.status - b.status || a.info.code - b.info.code),
    );
  }

  /** The first level whose reward has not been taken. */
  #showLevel(): void {
    const { level = 0, levelTargeted = [] } = GameMVC.taskPy.secAchInfo;
    const rows = Object.values(Config.getSecAchievementLevelConfig());
    const target = rows.find(row => row.isShow && (row.level > level || !levelTargeted.includes(row.level)));
    this.#target = target;
    this.lb_level.text = String(level);
    this.lb_progress.text = target ? `(${level}/${target.level})` : '已达到最高等级';
    this.btn_level.visible = Boolean(target && level >= target.level);
    showRewards(this.gp_rewards, target?.rewards, 0.72);
  }
}
