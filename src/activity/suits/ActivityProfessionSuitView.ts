/*
 * Forges a number of plain pieces into the suit picked in the preview. The choosing panel writes
 * the keys into `#selectedUuids`, the counter follows, and `#forge` hands them over through the
 * preview. After a success the choice starts afresh; after a refusal it stays.
 */
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { HeroEquipCompoundType } from '../../data/enums/hero.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { colors } from '../../data/display/colors.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { choosePieces, recipesOf, showGuide, timesLeft, type SuitActivity } from './suits.ts';

/** Plain pieces of equipment become a profession's suit. */
export class ActivityProfessionSuitView extends skinned(
  'ActivityProfessionSuitSkin',
  ActivityCommonView<SuitActivity>,
) {
  /**
   * Only a default: the code also goes along with the forging request, where it must be that of
   * the running event.
   */
  override code: number = EActivityType.ProfessionSuit;
  /** Keys of the chosen copies. */
  #selectedUuids: string[] = [];
  readonly #recipe = recipesOf(HeroEquipCompoundType.ProfessionSuit)[0];

  protected override childrenCreated(): void {
    this.gp_preview.showType = HeroEquipCompoundType.ProfessionSuit;
    fillCosts(this.gp_costs, readTriples(this.#recipe?.costs));
    // List and number are read at the tap, not when the view is built, because `#forge` later puts
    // a new list in place.
    this.gp_slot.onTap(() =>
      choosePieces({
        title: '请选择装备',
        chosen: this.#selectedUuids,
        num: this.#num,
        // A piece that already belongs to a suit is not plain and cannot be used.
        isFit: ({ color, professionSuit }) => color === this.#recipe?.color && !professionSuit,
        done: () => this.#count(),
      }),
    );
    this.btn_forge.onTap(oneAtATime(() => this.#forge()));
    this.btn_guide.onTap(showGuide);
  }

  override draw(activity: SuitActivity): void {
    this.blb_limitTimes.text = String(timesLeft(activity));
    this.updateActivityTime(this.blb_time, '', Utils.TimerManager.getFormatBySecond1);
    this.#count();
  }

  /**
   * 0 if there is no recipe.
   */
  get #num(): number {
    return this.#recipe?.num ?? 0;
  }

  /**
   * With two needed, one chosen piece shows 1/2 in the colour of danger, two show 2/2 in that of
   * success.
   */
  #count(): void {
    const { length } = this.#selectedUuids;
    this.blb_num.textColor = length < this.#num ? colors.danger : colors.success;
    this.blb_num.text = `${length}/${this.#num}`;
  }

  async #forge(): Promise<void> {
    const { gp_preview } = this;
    if (!gp_preview.targetId) return tell('请选择套装');
    if (this.#selectedUuids.length < this.#num) return tell('所需装备不足');
    if (!(await gp_preview.forge(this.#selectedUuids, this.code))) return;
    this.#selectedUuids = [];
    // Skipped if the view was closed during the forging.
    if (this.stage) this.updateView();
  }
}
