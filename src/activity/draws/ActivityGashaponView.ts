/*
 * Shows a summon event and carries out its single and multiple summons. Drawing turns the event's
 * content into the title, the hero model, the featured heroes and the two prices. Both buttons go
 * through one private method, which claims from the server and hands the reply to a result screen.
 * That screen gets callbacks into the same method, so summoning can go on from there without
 * returning to this view.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import type { News } from '../claims.ts';
import { figureOf } from '../base/figures.ts';
import { RecordPanel, type DrawRecord } from './RecordPanel.ts';

export type SummonActivity = ActivityVO<
  [
    one: Json<Triple[]>,
    unused: unknown,
    many: Json<Triple[]>,
    /** Special ones come with a card of their own. */
    featured: [hero: [...Triple, isSpecial?: number]][],
    model: string,
  ],
  { records?: DrawRecord[] }
>;

/** A multiple summon. */
const MANY = 3;

/** Summons of an event, with heroes of their own. */
export class ActivityGashaponView extends skinned(
  'ActivityGashaponView',
  ActivityCommonView<SummonActivity>,
) {
  protected override childrenCreated(): void {
    this.btn_1.onTap(() => this.#summon(1));
    this.btn_10.onTap(() => this.#summon(MANY));
    this.btn_record.onTap(() => {
      const records = this.info?.data?.records ?? [];
      if (records.length) PopUpManager.addPopUp({ obj: new RecordPanel({ records }) });
      else tell('当前无中奖记录');
    });
  }

  override draw({ content }: SummonActivity): void {
    const look = { style: CommonIconStyle.RIGHT, needBg: true };
    // The single price is at index 0 of the content and the multiple one at index 2; the entry
    // between them is skipped, here as in `#summon`.
    const [one, many] = [readTriples(content[0]), readTriples(content[2])];
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.heroModel.update({ ...figureOf(content[4]), isStatic: true });
    // Each featured row holds one hero entry, of which just the code is taken: [[3, 101, 1, 1]]
    // becomes one hero with code 101, and the special mark is dropped.
    showRewards(
      this.gp_top,
      content[3].map(([[, code]]): Triple => [EEntityType.EEntityTypeHero, code, 1]),
      0.95,
    );
    this.costIcon1.updateItem({ cost: one[0]!, ...look });
    this.costIcon10.updateItem({ cost: many[0]!, ...look });
    this.resourceBar.updateBar({ costs: one, width: 156 });
  }

  /**
   * Does nothing until the activity's info is there. `num` goes both to the server and to the
   * result screen, as `rewardLength`.
   */
  #summon(num: number): Promise<unknown> | void {
    const { code, info } = this;
    if (!info) return;
    const [one, , many, featured] = info.content;
    const play = ({ clientReward }: News): true => {
      facade().showSubView('HeroMediator', 'COMMON_GACHA_RESULT', {
        cost1: readTriples(one)[0],
        cost10: readTriples(many)[0],
        freeTimes: 0,
        rewards: clientReward?.heros ?? [],
        rewardLength: num,
        manyLabel: this.btn_10.label,
        gacha_1_cb: () => void this.#summon(1),
        gacha_10_cb: () => void this.#summon(MANY),
        // Special means a featured hero with a truthy fourth value: with [3, 101, 1, 1] and [3,
        // 102, 1] listed, 101 gets the effect and 102 does not.
        showSpecialEffect: (hero: number) =>
          featured.some(([[, own, , isSpecial]]) => own === hero && isSpecial),
      });
      return true;
    };
    return GameMVC.activityPy.claim(code, 'DoCommonOperation', { code, num }, { play });
  }
}
