import { facade, notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskType } from '../../data/enums/task.ts';
import { SecondAchievementPanel } from './SecondAchievementPanel.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TaskView } from './TaskView.ts';

export const TaskAllProcessor = pushGroup({
  'task.TaskP': ({ tasks }) => GameMVC.taskPy.update(tasks),
  'task.DoneTaskP': ({ tasks }) => {
    const type = Config.taskConfig()[tasks?.[0]?.code ?? 0]?.type;
    if (type !== undefined) GameMVC.taskPy.updateTaskDone(type, tasks);
  },
  'task.BraveBookTaskP': ({ braveBookTask }) => {
    const { taskPy } = GameMVC;
    notify(CN.BRAVEBOOK_LEVEL_UPDATE, { data: braveBookTask, preLevel: taskPy.braveBookTask?.level });
    taskPy.braveBookTask = braveBookTask;
    NoticeManager.updateNotice(NT.BRAVABOOK);
    facade().updateView('BraveBookMediator', 'MAIN');
  },
  'task.NewBraveBookTaskP': ({ braveBookTask }) => {
    const { taskPy, activityMed } = GameMVC;
    taskPy.NewBraveBooklevelParams = {
      level: braveBookTask?.level,
      preLevel: taskPy.newBraveBookTask?.level,
    };
    taskPy.newBraveBookTask = braveBookTask;
    NoticeManager.updateNotice(NT.NEWBRAVABOOK);
    activityMed.updateViewByCode(EActivityType.NewBraveBook);
  },
});

/** Tasks of the day, achievements and growth. */
export class TaskMediator extends BaseMediator {
  static readonly N = 'TaskMediator';
  static readonly SV = { MAIN: 1, SECOND_ACHIEVEMENT: 3 } as const;
  static readonly VIEWS = {
    MAIN: TaskView,
    SECOND_ACHIEVEMENT: SecondAchievementPanel,
  };

  protected override readonly askDaily = () => GameMVC.taskPy.fetchAll();
  override readonly interests = {
    [CN.TASK_UPDATE]: ({ type }: { type: number }) => {
      if (type === TaskType.Daily || type === TaskType.Achievement) this.updateView(TaskMediator.SV.MAIN);
      if (type === TaskType.SecondAchievement) this.updateView(TaskMediator.SV.SECOND_ACHIEVEMENT);
    },
    [CN.TASK_GET_REWARDS_POP_CLOSE]: () => this.getSubView(TaskMediator.SV.MAIN)?.updateView(),
  };

  constructor() {
    super(TaskMediator.N);
    MainJumpConfig.registerViews(MODULE.Task, TaskMediator, 'MAIN', 'SECOND_ACHIEVEMENT');
  }
}
