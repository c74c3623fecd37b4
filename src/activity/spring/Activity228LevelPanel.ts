/*
 * Lists the rewards for the summed levels of all ornaments, each with its progress and a button
 * that fits its status. The rows come from totalRewards, and a successful claim draws the list
 * again.
 */
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { OPERATION, totalLevel, totalRewards, type CottageActivity } from './ornaments.ts';

/** What the levels of all ornaments together bring. */
export class Activity228LevelPanel extends ActivityListPanel<CottageActivity> {
  override code = EActivityType.SF2020SnowyCottage as number;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.updateView();
  }

  protected getDataList(activity: CottageActivity): ActivityRow[] {
    // Levels 3 and 4 make 7: a reward that needs 5 is then available unless it was taken, and one
    // that needs 10 shows 7 of 10.
    const total = totalLevel(activity);
    return totalRewards(activity)
      .map(({ id, need, rewards, status }): ActivityRow => ({
        id,
        title: `装饰总等级达到${need}`,
        goal: [total, need],
        rewards,
        status,
        btnFunc: {
          [S.AVAILABLE]: () => void this.#claim(id),
          [S.UNAVAILABLE]: () => tell('等级不足'),
          [S.RECEIVED]: undefined,
        }[status as number],
      }))
      .sort(byStatus);
  }

  /**
   * The id names the operation, so the reward's own id has to travel as num.
   */
  async #claim(num: number): Promise<void> {
    if (await this.getReward({ code: this.code, id: OPERATION.claim, num })) this.updateView();
  }
}
