/*
 * Lists exchanges in which the player gives things and chosen heroes for a reward. Rows are built
 * anew at each update from the activity and a selection that belongs to the view, so choices
 * survive a redraw. A tap on a hero slot opens the choice panel, which changes the slot's own
 * array, and closing it refreshes the rows. The exchange button checks the slots, asks before
 * heroes are spent, sends the request and then empties the choice.
 */
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { classByName } from '../../engine/classes.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { anyHeroPicture } from '../../ui/heroes/cells.ts';
import { askBeforeSpending } from '../../ui/heroes/spending.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { ActivityCommonListItem, byStatus, CELL, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { sign } from './ActivityExchangeListItem.ts';
import { nameOf } from './exchanges.ts';
import {
  candidatesOf,
  convertRows,
  exampleOf,
  isFilled,
  Selection,
  type ConvertActivity,
  type Slot,
} from './heroConvert.ts';

interface ConvertRow extends ActivityRow {
  slots: readonly Slot[];
  /** Nothing when the exchange is used up. */
  choose: ((slot: Slot) => void) | undefined;
}

const BLINK = 1000;

/** What is asked for: a thing, or heroes whom a tap chooses. */
class ActivityHeroConvertView_HeroChooseItem extends skinned(
  'ActivityHeroConvertView_HeroChooseItem',
  Component,
) {
  constructor(slot: Slot, choose: ConvertRow['choose']) {
    super();
    this.createParts();
    const { heroes, costs, selected } = slot;
    const item = this.gp_item.add(BaseItemFactory.create());
    item.touchEnabled = false;
    // Grey means still missing, so a row that is used up, which has no choose function, stays in
    // colour.
    UIActionManager.setAbsGrey(this.gp_item, Boolean(choose) && !isFilled(slot));
    if (!heroes) {
      item.updateData({ reward: costs[0] });
      return;
    }
    const example = exampleOf(heroes);
    item.updateData({ type: EEntityType.EEntityTypeHero, code: example?.code, ignoreLevel: true });
    item.img_icon.source = anyHeroPicture(example?.initStar ?? 0);
    this.lb_num.text = `${selected.length}/${heroes.count}`;
    if (!choose) return;
    this.onTap(() => choose(slot));
    // The plus shows only if enough heroes are free to fill the slot: with one candidate for a
    // count of two it stays hidden, though a tap still opens the panel.
    this.img_jia.visible = !isFilled(slot) && candidatesOf(heroes).length >= heroes.count;
  }

  protected override childrenCreated(): void {
    Tween.get(this.img_jia, { loop: true }).to({ alpha: 0 }, BLINK).to({ alpha: 1 }, BLINK);
  }
}

/** An equation: what is given is what is got. */
class ActivityHeroConvertView_Item extends ActivityCommonListItem<ConvertRow> {
  /**
   * One is added for the single reward; this must match the cut to one reward in content().
   */
  static override thingsIn({ slots }: ConvertRow): number {
    return slots.length + 1;
  }

  protected override content(): DisplayObject[] {
    const { cellSize } = this;
    const scale = cellSize / CELL;
    const { slots, choose } = this.data;
    const cells = slots.flatMap((slot, index) => [
      ...(index ? [sign('+', cellSize)] : []),
      Object.assign(new ActivityHeroConvertView_HeroChooseItem(slot, choose), {
        scaleX: scale,
        scaleY: scale,
      }),
    ]);
    return [...cells, sign('=', cellSize), ...super.content().slice(0, 1)];
  }
}

/** Heroes and things for other ones. */
export class ActivityHeroConvertView extends ActivityCommonListView<ConvertActivity> {
  protected override readonly renderer = ActivityHeroConvertView_Item;
  readonly #selection = new Selection();

  protected override childrenCreated(): void {
    super.childrenCreated();
    // Stock decides whether slots for things are filled, so a change of amounts has to redraw the
    // rows.
    followAmounts(this, () => this.redraw());
  }

  protected override getDataList(activity: ConvertActivity): ConvertRow[] {
    return convertRows(activity, this.#selection)
      .map(({ id, slots, rewards, times, limit }) => {
        // With a limit of 1, times 0 leaves the row open and times 1 closes it. An open row can be
        // tapped even if slots are unfilled; the check comes in #exchange.
        const isLeft = times < limit;
        return {
          id,
          title: `兑换${nameOf(rewards)}`,
          tips: `${times}/${limit}`,
          rewards,
          slots,
          status: isLeft ? S.CANBUY : S.RECEIVED,
          btnText: isLeft ? '兑换' : '已兑换',
          btnFunc: isLeft ? () => this.#exchange(id, slots) : () => {},
          choose: isLeft ? (slot: Slot) => this.#choose(slot) : undefined,
        };
      })
      .sort(byStatus);
  }

  #choose({ heroes, selected }: Slot): void {
    if (!heroes) return;
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择英雄',
      type: EEntityType.EEntityTypeHero,
      // The candidates are looked up when the panel asks for them, not when the row was built.
      getInfos: () => new Map(candidatesOf(heroes).map(hero => [hero.uuid, hero])),
      selectUuids: selected,
      checkFull: (chosen: readonly string[]) => chosen.length >= heroes.count,
      uniNum: true,
    });
    // The view may have been closed in the meantime, so it updates only while it is on the stage.
    PopUpManager.addPopUp({ obj, closeCB: () => this.stage && this.updateView() });
  }

  #exchange(id: number, slots: readonly Slot[]): void {
    if (!slots.every(isFilled)) return tell('条件未满足');
    // Slots are shown with things first, but the request goes by slot number, so a copy is sorted
    // back. Slots for things have nothing selected and add no entries.
    const uuidInfos = slots
      .toSorted((a, b) => a.slotNum - b.slotNum)
      .flatMap(({ slotNum, selected }) => selected.map(uuid => ({ slotNum, uuid })));
    void askBeforeSpending(
      uuidInfos.map(({ uuid }) => uuid),
      async () => {
        if (!(await this.getReward({ uuidInfos, code: this.code, id }))) return;
        // Emptying the arrays in place also clears them in the selection, which holds the same
        // ones; a new array here would leave the old choice standing.
        for (const { selected } of slots) selected.length = 0;
        if (this.stage) this.updateView();
      },
    );
  }
}
