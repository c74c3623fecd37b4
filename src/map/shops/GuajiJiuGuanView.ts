import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ProfessionConfig } from '../../data/display/heroes.ts';
import type { Row } from '../../data/tables.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { risk } from '../../gen/messages.ts';

/** Heroes who look for work, one at a time. */
export class GuajiJiuGuanView extends skinned('GuajiJiuGuanViewSkin', BasePanel) {
  #index = 0;

  constructor(private readonly vo: EventVO) {
    super();
  }

  get #items(): risk.SShopItem[] {
    return this.vo.info.items ?? [];
  }

  get #hero(): Row<'t_hero'> | undefined {
    const [reward] = readTriples(Config.shop()[this.#items[this.#index]?.id ?? 0]?.reward);
    return Config.allHeroConfig()[reward?.[1] ?? 0];
  }

  protected override childrenCreated(): void {
    this.btn_left.onTap(() => this.#turn(-1));
    this.btn_right.onTap(() => this.#turn(1));
    this.btn_detail.onTap(() =>
      facade().showSubView('HeroMediator', 'HERO_DETAIL', { code: this.#hero?.code }),
    );
    this.btn_buy.btn_oppr.onTap(() => {
      const { grid = 0 } = this.#items[this.#index] ?? {};
      return GameMVC.guajiPy.ShopBuy(grid, 1, this.vo.position);
    });
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    const hero = this.#hero;
    if (!hero) return;
    this.btn_left.visible = this.btn_right.visible = this.#items.length > 1;
    this.lb_name.text = hero.name;
    this.lb_desc.text = hero.desc;
    this.img_profession.source = ProfessionConfig[hero.profession]?.icon;
    this.scenery.race = hero.race;
    this.model.update({ code: hero.code, isStatic: true });
    const [cost] = readTriples(Config.shop()[this.#items[this.#index]!.id ?? 0]?.costs);
    this.btn_buy.updateData({ cost, text: '招募' });
  }

  #turn(by: number): void {
    const { length } = this.#items;
    this.#index = (this.#index + by + length) % length;
    this.updateView();
  }
}
