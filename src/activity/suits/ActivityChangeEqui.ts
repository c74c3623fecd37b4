/*
 * Trades four worn-out choices of one profession's suit for the suit picked in the preview. A tap
 * on a slot opens the panel, which writes into that slot's list in `#selected`; the pieces are
 * then redrawn from those lists. `#forge` checks the choice, leaves the request to the preview,
 * and clears the lists only once that has succeeded.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { uuidOfCopy } from '../../data/copies.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroEquipCompoundType, HeroEquipType } from '../../data/enums/hero.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { choosePieces, recipesOf, showGuide, timesLeft, type SuitActivity } from './suits.ts';

/**
 * The index ties everything together: entry 2 belongs to `#selected[2]`, `gp_equi_2`, `item_2` and
 * `blb_num2`. Reordering the entries means reordering those parts too.
 */
const slots = [
  { type: HeroEquipType.Weapon, title: '请选择职业武器装备。' },
  { type: HeroEquipType.Armour, title: '请选择职业护甲装备。' },
  { type: HeroEquipType.Ornament, title: '请选择职业头盔装备。' },
  { type: HeroEquipType.Shoe, title: '请选择职业鞋子装备。' },
] as const;

/** What has been improved least goes first. */
const byGrowth = ({ info: a }: { info: HeroEquipVO }, { info: b }: { info: HeroEquipVO }): number =>
  a.quenchceLevel - b.quenchceLevel || a.attachLevel - b.attachLevel || a.level - b.level;

/** The four pieces of a profession's suit become those of another. */
export class ActivityChangeEqui extends skinned('ActivityChangeEquiSkin', ActivityCommonView<SuitActivity>) {
  /** Of each slot: the key of the chosen piece. */
  #selected: string[][] = slots.map(() => []);
  /**
   * Gives the colour asked for and the costs. It is undefined if no recipe has this type; then no
   * piece fits.
   */
  readonly #recipe = recipesOf(HeroEquipCompoundType.ProfessionSuitReplacement)[0];

  protected override childrenCreated(): void {
    // Needed before the first tap on the preview, which lists the recipes of this type.
    this.gp_preview.showType = HeroEquipCompoundType.ProfessionSuitReplacement;
    for (const [index, slot] of [this.gp_equi_0, this.gp_equi_1, this.gp_equi_2, this.gp_equi_3].entries())
      slot.onTap(() => this.#choose(index));
    this.btn_forge.onTap(oneAtATime(() => this.#forge()));
    this.btn_guide.onTap(showGuide);
  }

  override draw(activity: SuitActivity): void {
    this.blb_limitTimes.text = String(timesLeft(activity));
    this.updateActivityTime(this.blb_time, '', Utils.TimerManager.getFormatBySecond1);
    fillCosts(this.gp_costs, readTriples(this.#recipe?.costs));
    this.#showPieces();
  }

  /**
   * A slot shows either its piece or the count 0/1, never both.
   */
  #showPieces(): void {
    const places = [
      [this.item_0, this.blb_num0],
      [this.item_1, this.blb_num1],
      [this.item_2, this.blb_num2],
      [this.item_3, this.blb_num3],
    ] as const;
    for (const [index, [item, count]] of places.entries()) {
      const piece = this.#pieceOf(index);
      item.visible = Boolean(piece);
      count.visible = !piece;
      count.text = '0/1';
      if (piece) item.updateData({ type: EEntityType.EEntityTypeHeroEquip, code: piece.code });
    }
  }

  /**
   * Keys name single copies, while equipment is stored by uuid, so the key is reduced first.
   * Undefined means that nothing is chosen or that the piece is no longer owned.
   */
  #pieceOf(slot: number): HeroEquipVO | undefined {
    const [key] = this.#selected[slot]!;
    return key ? GameMVC.heroThingPy.AllEquipInfo.get(uuidOfCopy(key)) : undefined;
  }

  /**
   * The panel gets the slot's own list and changes it in place, so `done` has only to redraw.
   */
  #choose(index: number): void {
    const { type: slot, title } = slots[index]!;
    choosePieces({
      title,
      chosen: this.#selected[index]!,
      num: 1,
      isFit: ({ color, professionSuit, type }) =>
        color === this.#recipe?.color && professionSuit > 0 && type === slot,
      sortFunc: byGrowth,
      done: () => this.#showPieces(),
    });
  }

  /**
   * The first failed check tells its message and ends the attempt, with the choice kept.
   */
  async #forge(): Promise<void> {
    const { info, gp_preview } = this;
    if (!info?.data) return;
    // An empty slot yields undefined here, which the next line catches before the suits are
    // compared.
    const suits = slots.map((_, index) => this.#pieceOf(index)?.config?.professionSuit);
    if (suits.includes(undefined)) return tell('当前所需置换职业装备为空');
    if (!gp_preview.targetId) return tell('当前未选择置换套装');
    // Suits 1, 1, 1, 2 make a set of two and are turned down; 1, 1, 1, 1 make a set of one.
    if (new Set(suits).size > 1) return tell('所需套装必须为同一职业套装，请重新选择');
    if (!canPay(this.#recipe?.costs)) return tell('当前道具不足');
    if (!timesLeft(info)) return tell('当前次数不足');
    if (!(await gp_preview.forge(this.#selected.flat(), this.code))) return;
    // The pieces are used up, so their keys must not be handed in again.
    this.#selected = slots.map(() => []);
    // The view may have been closed while the forging was awaited.
    if (this.stage) this.updateView();
  }
}
