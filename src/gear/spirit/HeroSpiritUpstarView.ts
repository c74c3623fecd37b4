import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { CommonIconWithNum } from '../../ui/money/costs.ts';
import { fillMaterials, isHeld } from '../materials.ts';
import { attrOf, type Page } from './HeroSpiritPy.ts';

interface PageRow {
  page: Page;
  /** Nothing before the page is activated. */
  stars: number | undefined;
  onActivated: () => void;
}

class HeroSpiritUpstarViewItem extends skinned('HeroSpiritUpstarViewItem', ItemRenderer)<PageRow> {
  protected override childrenCreated(): void {
    this.btn_operate.onTap(() => this.#operate());
  }

  protected override dataChanged(): void {
    const { page, stars } = this.data;
    const costs = this.#costs;
    const isWhole = !costs;
    this.lb_name.text = page.name;
    fillStars(this.gp_stars, stars ?? 0, 0.6);
    this.lb_attr.text = attrOf(page, stars ?? 0)
      .map(([id, value]) => `${getAttrName(id)}加成：${getAttrValue(value)}`)
      .join('  ');
    UIActionManager.setAbsGrey(this.lb_attr, stars === undefined);
    fillMaterials(this.gp_costs, costs ?? []);
    if (stars === 0) this.#showSpent(readTriples(page.costs));
    this.btn_operate.visible = !isWhole;
    this.btn_operate.label = stars === undefined ? '激活' : '升星';
    this.btn_operate.waits = !this.#isAffordable;
    this.lb_got.visible = isWhole;
    this.img_notice.visible = !isWhole && this.#isAffordable;
  }

  /** A page without stars shows what it was activated with. */
  #showSpent(costs: readonly Triple[]): void {
    for (const cost of costs) {
      const style = CommonIconStyle.RIGHT;
      const icon = new CommonIconWithNum({ cost, style, needBg: true, showEnough: false, showDetail: true });
      UIActionManager.addEffect(this.gp_costs.add(icon), 'common_jiban', { scaleX: 0.6, scaleY: 0.6 });
    }
  }

  /** Of the next step; nothing at its end. */
  get #costs() {
    const { page, stars } = this.data;
    if (stars === undefined) return readTriples(page.costs);
    const next = stars && Config.heroSpiritUpstarConfig(page.code).find(({ level }) => level === stars + 1);
    return next ? readTriples(next.costs) : undefined;
  }

  get #isAffordable(): boolean {
    return (this.#costs ?? []).every(isHeld);
  }

  async #operate(): Promise<void> {
    const { heroSpiritPy } = GameMVC;
    const { page, stars, onActivated } = this.data;
    if (!this.#isAffordable) return tell('所需英魂不足');
    if (stars !== undefined) await heroSpiritPy.UpHeroSpiritStar(page.code);
    else if (await heroSpiritPy.ActivateHeroSpirit(page.code)) onActivated();
  }
}

/** The pages of a chapter: first what can be activated, last what is. */
export class HeroSpiritUpstarView extends skinned('HeroSpiritUpstarView', BasePanel)<{ code: number }> {
  #chapter = 0;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
  }

  override updateView({ code } = { code: this.#chapter }): void {
    super.updateView();
    const { heroSpiritPy } = GameMVC;
    this.#chapter = code;
    this.frame.title = `第${code}章`;
    const onActivated = () => {
      if (this.stage)
        void Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_jihuo', parent: this.gp_effect });
    };
    const orderOf = ({ page, stars }: PageRow) =>
      stars !== undefined ? 2 : heroSpiritPy.canActivate(page) ? 0 : 1;
    this.list_pages.show(
      HeroSpiritUpstarViewItem,
      Config.heroSpiritConfig(code)
        .map((page): PageRow => ({ page, stars: heroSpiritPy.starsOf(page.code), onActivated }))
        .sort((a, b) => orderOf(a) - orderOf(b)),
    );
  }
}
