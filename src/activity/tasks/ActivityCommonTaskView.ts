/*
 * Lists an event's tasks with their rounds. Claiming goes through `getReward`, and other tasks
 * lead to where they are done. For `ConsumeDiamondTask` the offers are changed afterwards and a
 * button to the ranking may appear.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { rankTabs } from '../../ui/ranks/bands.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { taskOffers } from './taskOffers.ts';
import type { TaskActivity } from './taskRows.ts';

const RANK = 'ActivityNewZoneConsumeRank';
// Entered while the module loads, so the tabs are there before a tap asks for them by the same
// key.
RankConfig[RANK] = rankTabs(RankingType.RankingTypeActivityNewZoneConsumeRank, '祈愿积分');

/** Tasks that are done anywhere in the game while the activity runs. */
export class ActivityCommonTaskView extends ActivityCommonListView<TaskActivity> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_left.label = '排行榜';
    this.btn_left.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: RANK }));
  }

  protected override getDataList(activity: TaskActivity): ActivityRow[] {
    const { code } = this;
    const { offers, rounds, completed } = taskOffers(activity, {
      claim: id => void this.getReward({ code, id }),
      // A jump of 0 means that there is no place to go, and the tap does nothing.
      go: jump => jump && MainJumpConfig.jumpTo(jump),
    });
    this.showRounds(completed, rounds);
    if (code !== A.ConsumeDiamondTask) return offers;
    // Decided anew with each list, as the ranking is an activity of its own that may not be open.
    this.btn_left.isPresent = GameMVC.activityPy.isOpen(A.NewZoneConsumeRank);
    // Diamonds are spent everywhere: there is nowhere to lead to.
    return offers.map(offer =>
      offer.status === S.CANBUY
        ? { ...offer, status: S.UNAVAILABLE, btnText: '', btnFunc: undefined }
        : offer,
    );
  }
}
