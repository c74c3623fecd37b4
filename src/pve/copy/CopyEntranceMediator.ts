import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { CopyEntranceView } from './CopyEntranceView.ts';
import { DailyCopyEntrance } from './DailyCopyEntrance.ts';
import { DailyCopyListPanel } from './DailyCopyListPanel.ts';
import { ExpeditionAchievementRewardPanel } from './ExpeditionAchievementRewardPanel.ts';
import { ExpeditionehCallengeView } from './ExpeditionehCallengeView.ts';
import { ExpeditionView } from './ExpeditionView.ts';

export const CopyEntranceProcessor = pushGroup({
  'fortress.DailyFortressP': ({ dailyFortress }) =>
    dailyFortress && GameMVC.copyEntrancePy.updateDailyFortressInfo([dailyFortress]),
  'expedition.ExpeditionInfoP': ({ info }) => GameMVC.copyEntrancePy.updateExpeditionInfo(info),
});

const isOpen = (module: number): boolean => Utils.UnlockMgr.isUnlocked(module);

/** Levels open modes, and each day begins with new attempts. */
function fetchAll(): void {
  if (isOpen(MODULE.DailyFortress)) void GameMVC.copyEntrancePy.GetDailyFortress();
  if (isOpen(MODULE.Expedition)) void GameMVC.copyEntrancePy.GetExpeditionInfo();
}

/** Resource dungeons and the expedition, and the hub that leads to them. */
export class CopyEntranceMediator extends BaseMediator {
  static readonly N = 'CopyEntranceMediator';
  static readonly SV = {
    ENTRANCE: 1,
    DAILY_COPY: 2,
    DAILY_COPY_LIST: 3,
    EXPEDITION: 4,
    EXPEDITION_CHALLENGE: 5,
    ACHIEVE_REWARD: 6,
  } as const;
  static readonly VIEWS = {
    ENTRANCE: CopyEntranceView,
    DAILY_COPY: DailyCopyEntrance,
    DAILY_COPY_LIST: DailyCopyListPanel,
    EXPEDITION: ExpeditionView,
    EXPEDITION_CHALLENGE: ExpeditionehCallengeView,
    ACHIEVE_REWARD: ExpeditionAchievementRewardPanel,
  };

  protected override readonly askDaily = fetchAll;
  override readonly interests = {
    [CN.PLAYER_LEVEL_UP]: fetchAll,
    [CN.DAILY_FORTRESS_UPDATE]: () => {
      this.updateView(CopyEntranceMediator.SV.DAILY_COPY);
      this.updateView(CopyEntranceMediator.SV.DAILY_COPY_LIST);
    },
    [CN.DAILY_FORTRESS_FOUGHT]: (fortress: { id: number | undefined }) => {
      // A defeat may have led the player elsewhere.
      if (this.getSubView(CopyEntranceMediator.SV.DAILY_COPY)?.visible)
        this.showSubView(CopyEntranceMediator.SV.DAILY_COPY_LIST, fortress);
    },
    [CN.EXPEDITION_UPDATE]: () => {
      this.updateView(CopyEntranceMediator.SV.EXPEDITION);
      this.updateView(CopyEntranceMediator.SV.EXPEDITION_CHALLENGE);
      this.updateView(CopyEntranceMediator.SV.ACHIEVE_REWARD);
    },
  };

  constructor() {
    super(CopyEntranceMediator.N);
    MainJumpConfig.registerViews(
      MODULE.DailyFortress,
      CopyEntranceMediator,
      'ENTRANCE',
      'DAILY_COPY',
      'EXPEDITION',
      'ACHIEVE_REWARD',
    );
  }
}
