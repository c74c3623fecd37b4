import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { refusalOf, type BookTask } from './books.ts';

/** A task of a brave book: its button takes the reward or leads to where the task is done. */
export class BookTaskItem extends skinned('BookTaskItemSkin', ItemRenderer)<BookTask> {
  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.#go());
  }

  protected override dataChanged(): void {
    const { desc, current, total, rewards, isReached, isTarget, type } = this.data;
    this.lb_desc.text = desc;
    Object.assign(this.pb_progress, { maximum: total, value: current });
    this.btn_go.visible = !isTarget;
    this.lb_got.visible = isTarget;
    this.btn_go.label = isReached ? '领取' : '前往';
    this.btn_go.skinName = isReached ? 'PrimarySmallButtonSkin' : 'SecondarySmallButtonSkin';
    showRewards(this.gp_rewards, rewards, 0.65);
    if (isReached && !isTarget && !refusalOf(type))
      UIActionManager.addEffect(this.gp_shine, 'common_lingquanniu', { scaleX: 0.9, scaleY: 0.9 }); // prettier-ignore
    else UIActionManager.hideEffect(this.gp_shine);
  }

  #go(): Promise<void> | void {
    const { type, code, sectionCode, isReached, jumpModule } = this.data;
    if (isReached) {
      const refusal = refusalOf(type);
      if (refusal) return tell(refusal);
      // The book's new level has redrawn the screen meanwhile.
      const stay = () => GameMVC.activityMed.updateViewByCode(EActivityType.NewBraveBook, { sectionCode });
      return GameMVC.taskPy.GetTaskReward(type, code, stay, { unresetChapter: true, sectionCode });
    }
    if (jumpModule) MainJumpConfig.jumpTo(jumpModule);
    else tell('无跳转途径');
  }
}
