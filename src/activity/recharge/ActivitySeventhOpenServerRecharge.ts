/*
 * Draws recharge amounts as a ladder of steps, each with a stretch of line and, where a bonus row
 * has the same amount, a chest. getDataList folds the rows of amountRows into steps of rising
 * target, and the item draws one step. Once the list is drawn, #scrollToNext reads the steps back
 * from it to find the first reward not taken.
 */
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonListItem, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { ActivityBox, type BoxParams } from '../hall/ActivityBox.ts';
import { chestLook } from '../hall/chestLook.ts';
import { goRecharge, moneyText } from '../money.ts';
import { amountRows, type AmountActivity } from './amounts.ts';

interface Step extends ActivityRow {
  /** How much of the line beside it is filled, from 0 to 1. */
  filled: number;
  /** The amount that the player has come to. */
  isSelected: boolean;
  bonus: BoxParams | undefined;
}

const look = chestLook(
  () => 5,
  () => '',
);

/** A step of the ladder: its stretch of the line, and perhaps a chest. */
class ActivitySeventhOpenServerRechargeItem extends skinned(
  'ActivitySeventhOpenServerRechargeItem',
  ActivityCommonListItem<Step>,
) {
  static override readonly largeSkin = undefined;

  readonly #chest = new ActivityBox();

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.#chest.setDecorateData(look);
    this.gp_btn.add(this.#chest);
  }

  protected override dataChanged(): void {
    super.dataChanged();
    const { filled, isSelected, bonus } = this.data;
    this.img_line.height = filled * this.height;
    this.img_arrow.visible = this.img_select.visible = isSelected;
    // A step without a bonus leaves the chest's old contents in place, so hiding the group around
    // it keeps them out of sight.
    this.gp_btn.visible = Boolean(bonus);
    if (bonus) this.#chest.update(bonus);
  }
}

/** Amounts as a ladder, with chests beside some of its steps. */
export class ActivitySeventhOpenServerRecharge extends ActivityCommonListView<AmountActivity> {
  protected override readonly renderer = ActivitySeventhOpenServerRechargeItem;

  override draw(activity: AmountActivity): void {
    super.draw(activity);
    this.lb_round.isPresent = true;
    this.lb_round.text = `已充值${moneyText(activity.data.amount ?? 0)}`;
    this.#scrollToNext();
  }

  protected override getDataList(activity: AmountActivity): Step[] {
    const { code } = this;
    const rows = amountRows(activity);
    const steps = rows.filter(({ isBonus }) => !isBonus).sort((a, b) => a.target - b.target);
    // An amount equal to the target counts as reached. The count serves as an index below only
    // because steps are sorted by target.
    const reached = steps.filter(({ target }) => target <= (activity.data.amount ?? 0)).length;
    return steps.map(({ id, target, rewards, status }, index) => {
      const bonus = rows.find(row => row.isBonus && row.target === target);
      // With targets 6, 30 and 98 and an amount of 30, reached is 2: the lines are filled 1, 0.5
      // and 0, and the second step is selected. Below 6 no line is filled, yet the first step is
      // selected.
      return {
        id,
        title: `累充${moneyText(target)}${status === S.GO_RECHARGE ? '（未达到）' : ''}`,
        rewards,
        status,
        btnFunc: status === S.GO_RECHARGE ? goRecharge : this.claimOf(status, { id, code }),
        filled: index < reached - 1 || reached === steps.length ? 1 : index === reached - 1 ? 0.5 : 0,
        isSelected: index === Math.max(0, reached - 1),
        bonus: bonus && { ...bonus, btnFunc: () => this.getReward({ id: bonus.id, code }) },
      };
    });
  }

  /** To the first reward that waits. */
  #scrollToNext(): void {
    const steps: readonly Step[] = this.list_itemList.dataProvider;
    const next = steps.findIndex(({ status }) => status !== S.RECEIVED);
    // Cells must be laid out before the height of the first one is read.
    this.validateNow();
    const pitch = this.list_itemList.cellAt(0)?.height ?? 0;
    const isBelow = steps.findIndex(({ isSelected }) => isSelected) >= next;
    // Nothing scrolls when all is taken (next is -1) or when the first untaken step lies past the
    // selected one. With next 2 and a pitch of 120 the list goes to 240, or less if the scroller
    // ends sooner.
    if (next > 0 && isBelow) this.list_itemList.scrollY = Math.min(this.sl_root.maxScrollY, next * pitch);
  }
}
