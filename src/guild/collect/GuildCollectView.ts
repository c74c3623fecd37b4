import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { colors } from '../../data/display/colors.ts';
import { TaskItemRender } from './TaskItemRender.ts';
import { byUrgency, tasksOf } from './tasks.ts';

/** Today's tasks of the collect centre. */
export class GuildCollectView extends skinned('GuildCollectViewSkin', BasePanel) {
  #dayEnd = 0;

  protected override childrenCreated(): void {
    this.btn_refresh.onTap(() => this.#askToRefresh());
    this.repeat(1000, () => this.#tick());
    void this.#fetch();
  }

  override updateView(): void {
    super.updateView();
    const { collectInfoVO, hasTasksLeft } = GameMVC.guildCollectPy;
    const { num, taskList } = collectInfoVO;
    const tasks = tasksOf(taskList).filter(({ isDone }) => !isDone);
    this.list_tasks.show(TaskItemRender, tasks.sort(byUrgency));
    this.lb_empty.visible = !tasks.length;
    this.btn_refresh.enabled = hasTasksLeft;
    this.lb_tip.textFlow = [
      { text: '任务' },
      { text: `(${num}/${taskList.length})`, style: { textColor: colors.danger } },
      { text: '将在' },
    ];
    this.building.updateView({ type: TopFarmBuild.Collect });
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }

  override perClose(): void {
    super.perClose();
    facade().updateView('GuildMediator', 'MAIN_MAP');
  }

  async #fetch(): Promise<void> {
    const { TimerManager } = Utils;
    await GameMVC.guildCollectPy.GetGuildCollectInfo();
    this.#dayEnd = TimerManager.getNextDayTime(serverTime());
    this.#tick();
  }

  #tick(): void {
    for (const cell of this.list_tasks.shownCells) (cell as TaskItemRender).tick();
    const left = this.#dayEnd - serverTime();
    if (left > 0) this.lb_left.text = Utils.TimerManager.getFormatBySecond1(left);
    else void this.#fetch();
  }

  /** Each task that is replaced has its price. */
  #askToRefresh(): void {
    const { collectInfoVO } = GameMVC.guildCollectPy;
    const fresh = collectInfoVO.taskList.filter(({ dt = 0 }) => !dt).length;
    if (!fresh) return tell('无可刷新任务，请先完成');
    const [[type, code, num] = [0, 0, 0]] = constant('GuildCollectRefreshCosts') ?? [];
    confirm(
      {
        cost: [[type, code, fresh * num]],
        costTips: '进行刷新任务吗？\n（已接受的任务，不会被刷新）',
        cb: true,
        source: 'GUILD_COLLECT_REFREASH',
      },
      () => GameMVC.guildCollectPy.RefreshGuildCollect(),
    );
  }
}
