import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { TaskSubType } from '../../data/enums/task.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { pageParams } from '../../net/pageParams.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { holds, type Ids } from '../rows.ts';
import { platformIds } from './unitServer.ts';

type Task = [id: number, target: number, cents: number, kind: number];

type RedBagActivity = ActivityVO<
  [tasks: Task[], least: number, rules: string[][]],
  { /** In cents, to be paid out. */ totalMoney: number; targeted: Ids }
>;

const goals: Record<number, (target: number) => string> = {
  [TaskSubType.LevelUpTeam]: target => `升到${target}级`,
  [TaskSubType.JoinGuild]: target => `加入${target}个公会`,
  [TaskSubType.HeroNum]: target => `获得${target}个英雄`,
};

const yuan = (cents: number): string => `${cents / 100}元`;

const tasksOf = ({ content, data }: RedBagActivity) =>
  content[0].map(([id, target, cents, kind]) => ({
    id,
    cents,
    kind,
    text: goals[kind]?.(target) ?? '完成任务',
    isDone: holds(data.targeted, id),
  }));

class RedBagTaskItem extends skinned('RedBagTaskItemSkin', ItemRenderer)<ReturnType<typeof tasksOf>[number]> {
  protected override dataChanged(): void {
    const { text, cents, isDone } = this.data;
    this.lb_desc.text = text;
    this.lb_price.text = yuan(cents);
    this.lb_done.visible = isDone;
    this.lb_open.visible = !isDone;
  }
}

/** Tasks for which a platform pays real money, and the way to have it paid out. */
export class Activity210 extends skinned('Activity210', ActivityCommonPanel<RedBagActivity>) {
  #isReported = false;

  protected override childrenCreated(): void {
    this.btn_get.onTap(oneAtATime(() => this.#withdraw()));
    this.lb_rule.onTap(() => this.#known && GameMVC.activityMed.showHelpDialog(this.#known.content[2]));
    this.lb_hasGet.onTap(() => this.#known && this.#tellPaid(this.#known));
  }

  override draw(activity: RedBagActivity): void {
    const tasks = tasksOf(activity);
    this.list_tasks.show(RedBagTaskItem, tasks);
    this.lb_tip.text = `金额达到${yuan(activity.content[1])}可提现，当前可提现金额${yuan(activity.data.totalMoney ?? 0)}`;
    if (this.#isReported) return;
    this.#isReported = true;
    const report = tasks.map(({ id, text, cents, kind, isDone }) => ({
      activity_id: this.code,
      task_id: id,
      task_type: kind === TaskSubType.LevelUpTeam ? 3 : 2,
      task_desc: text,
      task_state: isDone ? 2 : 1,
      amt: cents,
    }));
    Utils.SDKMgr.cmd({ type: 'redbag_submit', data: report });
  }

  /** The activity, once its state is there. */
  get #known(): RedBagActivity | undefined {
    return this.info?.data && this.info;
  }

  #tellPaid(activity: RedBagActivity): void {
    const earned = tasksOf(activity).reduce((sum, { cents, isDone }) => sum + (isDone ? cents : 0), 0);
    tell(`已提现${yuan(earned - (activity.data.totalMoney ?? 0))}`);
  }

  async #withdraw(): Promise<void> {
    if (!this.#known?.data.totalMoney) return tell('无可提取金额');
    const info = {
      ...platformIds(),
      access_token: pageParams().token,
      activity_id: this.code,
      pf: 'qqqgame',
      remark: '',
      tm: Math.floor(Date.now() / 1000),
    };
    await this.getReward({ code: this.code, num: 1, id: 1, info: JSON.stringify(info) });
  }
}
