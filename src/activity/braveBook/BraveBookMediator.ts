import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TaskType as T } from '../../data/enums/task.ts';
import { ActivityBraveBookView } from './ActivityBraveBookView.ts';
import { tellNewLevel } from './ActivityBraveBookViewNew.ts';
import { BraveBookRewardsView } from './BraveBookRewardsView.ts';
import { BuxiuBaoxiangView } from './BuxiuBaoxiangView.ts';

interface LevelChange {
  data: { level?: number } | undefined;
  preLevel: number | undefined;
}

/** The first edition of the brave book, and what both editions open. */
export class BraveBookMediator extends BaseMediator {
  static readonly N = 'BraveBookMediator';
  static readonly SV = { MAIN: 1, BAOXIANG: 2, BRAVEBOOKREWARDS: 4, GETWAYS: 6 } as const;
  static readonly VIEWS = {
    MAIN: ActivityBraveBookView,
    BAOXIANG: BuxiuBaoxiangView,
    BRAVEBOOKREWARDS: BraveBookRewardsView,
    GETWAYS: 'CommonGetWaysView',
  } as const;

  override readonly interests = {
    [CN.TASK_UPDATE]: ({ type, params }: { type: number; params?: object }) => {
      if (type === T.BraveBook) this.updateView(BraveBookMediator.SV.MAIN, params);
      if (type === T.NewBraveBook || type === T.NewNewBraveBook)
        GameMVC.activityMed.updateViewByCode(A.NewBraveBook, params);
    },
    [CN.BRAVEBOOK_LEVEL_UPDATE]: ({ data, preLevel }: LevelChange) => {
      if (preLevel !== undefined && data?.level !== preLevel) Utils.MsgUtils.braveBookShengjiEffect();
    },
    [CN.NEWBRAVEBOOK_LEVEL_UPDATE]: tellNewLevel,
    // Levels were bought.
    [CN.ACTIVITY_BRAVEBOOKSHOP]: () => {
      for (const code of [A.BraveBook, A.NewBraveBook]) GameMVC.activityMed.updateViewByCode(code);
    },
  };

  constructor() {
    super(BraveBookMediator.N);
    const { MAIN, BAOXIANG } = BraveBookMediator.SV;
    const ifOpen = (codes: readonly number[], show: () => void) => ({
      clickFunc: () => (codes.some(code => GameMVC.activityPy.isOpen(code)) ? show() : tell('活动未开启')),
    });
    MainJumpConfig.register({
      [MODULE.ActivityBrave]: ifOpen([A.BraveBook], () => this.showSubView(MAIN)),
      [MODULE.ActivityNewBrave]: ifOpen([A.NewBraveBook], () =>
        GameMVC.activityMed.showViewByCode(A.NewBraveBook),
      ),
      [MODULE.ActivityBraveBaoZang]: ifOpen([A.NewBraveBook, A.BraveBook], () => this.showSubView(BAOXIANG)),
    });
  }
}
