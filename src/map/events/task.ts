import { asking } from '../../app/asking.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType, RiskTaskStatus } from '../../data/enums/map.ts';
import type { BaseView } from '../../app/BaseView.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { colors } from '../../data/display/colors.ts';
import { EventPointFactory } from '../engine/EventPoint.ts';
import { BaseEpView } from './BaseEpView.ts';
import { EPDialog } from './points.ts';
import { trigger } from './trigger.ts';

const S = RiskTaskStatus;
const heading = (text: string): TextRun => ({ text, style: { textColor: colors.danger, bold: true } });

/** A task that somebody on the map has for the player. */
class EpTaskView extends BaseEpView {
  get #task() {
    return Config.riskEventTask()[this.detail[0]];
  }

  protected override makeThreeComponent(): void {
    this.frame.title = this.vo.description?.title ?? '';
    if (!this.#task) tell('找不到任务配置');
  }

  protected override makeContent(): void {
    const task = this.#task;
    if (!task) return;
    this.lb_desc.isPresent = true;
    this.lb_desc.textAlign = 'left';
    this.note = '奖励';
    this.addReward(readTriples(task.rewards));
    this.refresh();
  }

  /** Its button follows the state. */
  protected override makeBtns(): void {}

  /** The server has told more of the task. */
  refresh(): void {
    const task = this.#task;
    if (!task || !this.created) return;
    const { status = S.UnGot, key = 0 } = this.vo.info;
    this.lb_desc.textFlow = [
      heading('[任务目标]：'),
      { text: `${task.name}(${key}/${task.progress})` },
      { text: '\n\n' },
      heading('[任务内容]：'),
      { text: task.desc },
    ];
    this.gp_btns.removeAll();
    if (status === S.UnGot) this.addBtn({ text: '领取任务', cb: () => void trigger(this.vo.position, '1') });
    else if (status === S.Finish) this.#finished();
    else if (key >= task.progress) this.addBtn({ text: '领取', cb: () => this.choose(1) });
    else
      this.addBtn({
        text: '前往',
        cb: () => {
          this.choose(0);
          MainJumpConfig.jumpTo(task.jumpModule);
        },
      });
  }

  #finished(): void {
    tell('任务已完成');
    this.hide();
  }
}

class EPTask extends EPDialog {
  #dialog: EpTaskView | undefined;

  protected override onDataChange(): void {
    super.onDataChange();
    const [id] = this.detail;
    const task = Config.riskEventTask()[id];
    if (!task) tell('找不到任务配置');
    const isReached = task && this.vo.info.status === S.Got && (this.vo.info.key ?? 0) >= task.progress;
    this.showSign('done', isReached ? '_guaji_m_json.mx_img_gth' : undefined, 100);
    if (this.#dialog?.stage) this.#dialog.refresh();
  }

  protected override makeDialog(): BaseView {
    return (this.#dialog = new EpTaskView(this.vo));
  }

  /** Whoever comes for the first time has taken the task, and hears its story then. */
  override onTrigger(done?: () => void, cancel?: () => void): void {
    const { status = S.UnGot } = this.vo.info;
    if (status === S.Finish) return tell('任务已完成');
    if (!this.checkTriggerCD()) return cancel?.();
    const open = () => this.handleStory(() => this.openDialog(done, cancel));
    if (status === S.UnGot) void asking(() => trigger(this.vo.position, '1'), open)();
    else open();
  }
}

EventPointFactory.register({
  [RiskEventType.Task]: (map, vo) => new EPTask(map, vo, { View: EpTaskView, keyOf: () => '1' }),
});
