import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { copiesOf, countByUuid } from '../../data/copies.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroEquipCompoundType } from '../../data/enums/hero.ts';
import type { Row, Triple } from '../../data/tables.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { classByName, registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { followAmounts } from '../../ui/money/amounts.ts';

type Recipe = Row<'t_hero_equip_compound'>;

interface RecipeData {
  recipe: Recipe;
  /** Keys of the chosen copies. */
  selectUuids: string[];
  onSelect: (recipe: Recipe, chosen: string[]) => void;
  btnFunc: (data: RecipeData) => Promise<void>;
}

const CELL_SCALE = 0.7;
const BLINK = 1000;

const sparePieces = (color: number): HeroEquipVO[] =>
  GameMVC.heroThingPy.getHeroEquips('').filter(({ config }) => config?.color === color);

/** Pieces of a quality: how many are chosen, and whether there are enough. */
class EquipCompoundCostItem extends skinned('EquipCompoundCostItem', Component) {
  constructor(color: number, chosen: number, target: number) {
    super();
    this.createParts();
    const any = Object.values(Config.getHeroEquipConfig()).find(row => row.color === color);
    this.item.updateData({ type: EEntityType.EEntityTypeHeroEquip, code: any?.code, isNum: true });
    this.item.img_icon.source = `equip_ty_${color}_png`;
    this.lb_num.text = `${chosen}/${target}`;
    const owned = sparePieces(color).reduce((sum, { num = 0 }) => sum + num, 0);
    // The frame says which quality is wanted.
    UIActionManager.setAbsGrey(this.item.img_icon, chosen < target);
    this.img_add.visible = chosen < target && owned >= target;
    if (this.img_add.visible) UIActionManager.fadeBlink(this.img_add, true, false, BLINK);
  }
}

const smallItem = ([type, code, num]: Triple) =>
  Object.assign(BaseItemFactory.create({ type, code, num }), { scaleX: CELL_SCALE, scaleY: CELL_SCALE });

/** What else it takes, and what there is of it. */
class PriceItem extends skinned('EquipCompoundPriceSkin', Component) {
  constructor([type, code, need]: Triple) {
    super();
    this.createParts();
    const { haveNum } = GameMVC.backpackPy.getInfoByCode(code);
    this.item.updateData({ type, code });
    this.lb_num.text = `${MathUtils.formatNumStyle1(haveNum)}/${need}`;
    UIActionManager.setAbsGrey(this.item, haveNum < need);
  }
}

class EquipCompoundItem extends skinned('EquipCompoundItem', ItemRenderer)<RecipeData> {
  protected override childrenCreated(): void {
    this.btn_compound.onTap(() => (this.#isReady() ? this.data.btnFunc(this.data) : tell('材料不足')));
  }

  protected override dataChanged(): void {
    const { recipe, selectUuids } = this.data;
    const { color, num } = recipe;
    this.gp_content.removeAll();
    if (color && num) {
      const cell = new EquipCompoundCostItem(color, selectUuids.length, num);
      this.gp_content.add(cell.onTap(() => this.#choose()));
    }
    for (const cost of readTriples(recipe.costs)) {
      this.gp_content.add(new Image('common_img_jia_png'));
      this.gp_content.add(new PriceItem(cost));
    }
    this.gp_content.add(new Image('newactivity_img_denghao_png'));
    for (const reward of readTriples(recipe.rewards)) this.gp_content.add(smallItem(reward));
    this.btn_compound.waits = !this.#isReady();
  }

  #isReady(): boolean {
    const { recipe, selectUuids } = this.data;
    return (
      recipe.num > 0 &&
      selectUuids.length >= recipe.num &&
      GameMVC.backpackPy.checkEnough(readTriples(recipe.costs))
    );
  }

  #choose(): void {
    const { recipe, selectUuids, onSelect } = this.data;
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择材料装备',
      type: EEntityType.EEntityTypeHeroEquip,
      getInfos: () => copiesOf(sparePieces(recipe.color)),
      selectUuids: [...selectUuids],
      checkFull: (selected: readonly string[]) => selected.length >= recipe.num,
      uniNum: true,
    });
    PopUpManager.addPopUp({
      obj,
      closeCB: chosen => chosen && onSelect(recipe, chosen as string[]),
    });
  }
}

/** Several spare pieces of one quality become a better one. */
export class EquipCompound extends skinned('EquipCompound', BasePanel) {
  /** Materials are chosen for one recipe at a time. */
  #selection: { recipe: Recipe | undefined; uuids: string[] } = { recipe: undefined, uuids: [] };

  protected override childrenCreated(): void {
    followAmounts(this, () => this.#select(this.#selection.recipe, this.#selection.uuids));
    this.#select();
  }

  #select(recipe?: Recipe, uuids: string[] = []): void {
    this.#selection = { recipe, uuids };
    const recipes = Object.values(Config.HeroEquipCompound()).filter(
      ({ type }) => type === HeroEquipCompoundType.Normal,
    );
    this.list_recipes.show(
      EquipCompoundItem,
      recipes.map((row): RecipeData => ({
        recipe: row,
        selectUuids: row === this.#selection.recipe ? this.#selection.uuids : [],
        onSelect: (chosen, keys) => this.#select(chosen, keys),
        btnFunc: data => this.#compound(data),
      })),
    );
  }

  async #compound({ recipe, selectUuids }: RecipeData): Promise<void> {
    const reply = await GameMVC.heroThingPy.HeroEquipCompound({
      id: recipe.id,
      uuidInfos: countByUuid(selectUuids).map(([equipUuid, num]) => ({ equipUuid, num })),
    });
    if (reply && this.stage) this.#select();
  }
}
registerClass('EquipCompound', EquipCompound);
