import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { recordOf } from '../base/byCode.ts';
import type { BookActivity, Prize } from './books.ts';

const glows = ['lan', 'zi', 'jin'];

class BuxiuBaoxiangItem extends skinned('BuxiuBaoxiangItemSkin', ItemRenderer)<Prize> {
  protected override childrenCreated(): void {
    this.heroModel.onTap(() => facade().showSubView('HeroMediator', 'HERO_DETAIL', { code: this.data[1] }));
  }

  protected override dataChanged(): void {
    const [type, code, num, , rarity] = this.data;
    const isHero = type === EEntityType.EEntityTypeHero;
    this.img_back.source = `yslz_img_jianglidi${rarity + 1}_png`;
    UIActionManager.addEffect(this.gp_effect, `common_buxiudebaozang_${glows[rarity]}`);
    this.heroModel.visible = isHero;
    if (isHero) this.heroModel.update({ code, isStatic: true });
    showRewards(this.gp_item, isHero ? [] : [[type, code, num]], 0.72);
  }
}

/** Ways to open the chest: how often, and the numbers by which the server knows how it is paid. */
const draws = [
  { times: 1, money: { slot: 0, costIndex: 1 }, key: { slot: 1, costIndex: 2 } },
  { times: 10, money: { slot: 2, costIndex: 3 }, key: { slot: 3, costIndex: 4 } },
] as const;
type Draw = (typeof draws)[number];

/** The brave book's chest, opened with keys or money. */
export class BuxiuBaoxiangView extends skinned('BuxiuBaoxiangViewSkin', BasePanel) {
  /** Of the book that runs. */
  readonly #book: number = GameMVC.activityPy.isOpen(A.NewBraveBook) ? A.NewBraveBook : A.BraveBook;

  protected override childrenCreated(): void {
    this.list_prizes.show(BuxiuBaoxiangItem, this.#chest?.[1][1] ?? []);
    const open = oneAtATime((draw: Draw) => this.#open(draw));
    this.btn_1.onTap(() => void open(draws[0]));
    this.btn_10.onTap(() => void open(draws[1]));
    const end = GameMVC.activityPy.getActivityEndDt(this.#book);
    if (end) this.repeat(1000, () => serverTime() > end && this.hide());
    for (const number of [1, 2])
      UIActionManager.addEffect(this.gp_light, `common_buxiudebaozang_${number}`, { multi: true });
  }

  override updateView(): void {
    super.updateView();
    const look = { style: CommonIconStyle.RIGHT, needBg: true };
    this.cost_1.updateItem({ cost: this.#payment(draws[0]).cost, ...look });
    this.cost_10.updateItem({ cost: this.#payment(draws[1]).cost, ...look });
    this.resourceBar.updateBar({ costs: [this.#cost(draws[0].key.slot)!.slice(0, 2)], width: 190 });
  }

  override perClose(): void {
    super.perClose();
    if (this.#book === A.BraveBook)
      facade().updateView('BraveBookMediator', 'MAIN', { unresetChapter: true });
    else GameMVC.activityMed.updateViewByCode(this.#book);
  }

  get #chest() {
    return recordOf<BookActivity>(this.#book)?.content[1];
  }

  /** An empty slot: not for money. */
  #cost(slot: number): Triple | undefined {
    const cost = readTriples(this.#chest?.[0][slot])[0];
    return cost?.length ? cost : undefined;
  }

  /** Keys first. */
  #payment({ money, key }: Draw): { cost: Triple; costIndex: number; isEnough: boolean } {
    const [price, keys] = [this.#cost(money.slot), this.#cost(key.slot)!];
    const hasKeys = GameMVC.backpackPy.checkEnough([keys]);
    if (hasKeys || !price) return { cost: keys, costIndex: key.costIndex, isEnough: hasKeys };
    return { cost: price, costIndex: money.costIndex, isEnough: GameMVC.backpackPy.checkEnough([price]) };
  }

  async #open(draw: Draw): Promise<void> {
    const { costIndex, isEnough } = this.#payment(draw);
    if (!isEnough) return tell('道具不足');
    this.img_chest.visible = false;
    await Utils.DragonBoneTools.playOnce({
      effectName: 'common_buxiudebaozang_bxdk',
      parent: this.gp_effect,
    });
    const { activityPy } = GameMVC;
    if (this.#book === A.BraveBook) await activityPy.events.BraveBookHuntTreasure(costIndex);
    else await activityPy.DoCommonOperation(this.#book, costIndex, 0);
    this.img_chest.visible = true;
    if (this.stage) this.updateView();
  }
}
