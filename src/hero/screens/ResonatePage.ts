/*
 * Lists the bonds of a hero and lets the player activate them. ResonatePage.update turns config
 * rows into Bond objects, and the list hands them to its items, which draw the members and decide
 * whether the button shows. Activating sends a request and, on success, plays an effect over the
 * page. The module variable `delay` links the items: it holds back the glow of bonds drawn shortly
 * after an activation.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { NUM_TO_ROMAN_NUM } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { awakeningOf } from '../notices.ts';
import type { HeroPage, Stage } from './HeroPage.ts';

const AWAKENING_STAR = 10;
const MEMBER = 60;
/** After a new bond the others light up a moment later. */
const CELEBRATION = 500;

/**
 * The uuid is that of the hero whose page it is; the partners come from the config row.
 */
interface Bond {
  uuid: string;
  config: Row<'t_hero_resonate'>;
  activated: boolean;
}

/**
 * Shared by all items. It is 0 except during the CELEBRATION span after an activation.
 */
let delay = 0;

/** Heroes who make each other stronger. */
export class HeroResonatePanel_ListItem extends skinned('HeroResonatePanel_ListItem', ItemRenderer)<Bond> {
  #canActivate = false;

  protected override childrenCreated(): void {
    this.btn_activate.onTap(() => this.#activate());
  }

  protected override dataChanged(): void {
    const { uuid, config, activated } = this.data;
    // Takes the first pair of the cell. An empty cell gives id 0 and value 0 instead of throwing.
    const [[id = 0, value = 0] = []] = readCell(config.attrAdd1);
    this.lb_title.text = `${getAttrName(id)}加成：${getAttrValue(value)}`;
    const { heroHistoryInfo, allHeroByUuid } = GameMVC.heroPy;
    const others = readCell(config.heroId);
    const members = [allHeroByUuid.get(uuid)?.code ?? 0, ...others];
    // An item can be given new data, so the faces and effects of the old bond have to go first.
    this.gp_members.removeAll();
    this.gp_effect.removeAll();
    for (const [index, code] of members.entries()) {
      // A plus goes before each member but the first.
      if (index)
        this.gp_members.add(Object.assign(new Image('common_img_jia_png'), { width: 28, height: 28 }));
      // The hero of the page, at index 0, is never grey. The partners are looked up by code in
      // heroHistoryInfo, not among the heroes in allHeroByUuid.
      const isMissing = index > 0 && !heroHistoryInfo.has(code);
      const item = BaseItemFactory.create({ type: EEntityType.EEntityTypeHero, code, ignoreLevel: true });
      this.gp_members.add(Object.assign(item, { scaleX: MEMBER / 100, scaleY: MEMBER / 100 }));
      UIActionManager.setAbsGrey(item, isMissing);
    }
    // An empty list of partners counts as fulfilled.
    this.#canActivate = others.every(code => heroHistoryInfo.has(code));
    this.img_activated.visible = activated;
    this.btn_activate.visible = this.#canActivate && !activated;
    if (activated) this.#shine(members.length);
  }

  #shine(count: number): void {
    // Kept to compare later, as the item may show another bond by the time the timer fires.
    const { data } = this;
    clock.setTimeout(() => {
      // Gives up if the item has left the stage, has got other data, or already glows.
      if (!this.stage || this.data !== data || this.gp_effect.numChildren) return;
      // The first effect stands at 60 / 2 = 30, the second at 30 + 104 = 134, where 104 is a face
      // of 60, a plus of 28 and two gaps of 8.
      for (let index = 0; index < count; index++)
        void Utils.DragonBoneTools.playOnce({
          effectName: 'common_jiban',
          parent: this.gp_effect,
          // Between two faces stand a plus and two gaps.
          x: MEMBER / 2 + index * (MEMBER + 28 + 16),
          y: 32,
          scaleX: 0.6,
          scaleY: 0.6,
          loop: true,
        });
    }, delay);
  }

  async #activate(): Promise<void> {
    // Read before the wait, so the request belongs to the bond that was tapped.
    const { uuid, config } = this.data;
    if (!this.#canActivate) return tell('条件不满足');
    if (!(await GameMVC.heroPy.HeroResonate({ uuid, order: config.order }))) return;
    // Climbs from the item to its third ancestor, so it depends on how the list is nested. If the
    // item was removed during the wait, the chain ends early and the effect is left out.
    const page = this.parent?.parent?.parent;
    if (!page) return;
    // #shine reads the value when it starts its timer. Bonds drawn from now until the reset light
    // up 500 later, after the effect below has begun.
    delay = CELEBRATION;
    clock.setTimeout(() => (delay = 0), CELEBRATION);
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_ty_jihuo',
      parent: page,
      x: page.width / 2,
      y: -200,
    });
  }
}

/** The hero's bonds, and the way to awaken more. */
export class ResonatePage extends skinned('ResonatePageSkin', Component) implements HeroPage {
  constructor(private readonly owner: Stage) {
    super();
    this.createParts();
    this.btn_attr.onTap(() => facade().showSubView('HeroMediator', 'RESONATE_ATTR', { vo: owner.hero }));
    this.btn_awake.onTap(() => facade().showSubView('HeroMediator', 'HERO_PRACTICE', { vo: owner.hero }));
  }

  update(): void {
    const { hero } = this.owner;
    const { subType, initStar = 0 } = hero.config ?? {};
    const level = awakeningOf(hero);
    const done = GameMVC.heroPy.getHeroResonateOrders(hero);
    // `map` makes a new array, so sorting leaves the config's own order alone. A bond counts as
    // activated if its order is among those already done.
    this.list_bonds.show(
      HeroResonatePanel_ListItem,
      Config.heroResonateConfig(subType, level)
        .map(config => ({ uuid: hero.uuid, config, activated: done.includes(config.order) }))
        .sort((a, b) => a.config.order - b.config.order),
    );
    const canAwake = Utils.UnlockMgr.isUnlocked(MODULE.HeroAwaken) && initStar >= AWAKENING_STAR;
    this.img_awake.visible = canAwake;
    // Level 0 takes the picture for not awakened; level 2 takes jiban_img_juexing2_png.
    this.img_awake.source = `jiban_img_${level ? `juexing${level}` : 'weijuexing'}_png`;
    // Three cases: awakened shows the level as a Roman numeral, able but not yet awakened shows
    // nothing, and otherwise the plain title stands.
    this.lb_awake.text =
      canAwake && level ? `羁绊${NUM_TO_ROMAN_NUM[level] ?? ''}` : canAwake ? '' : '羁绊英雄';
    this.lb_awake.left = canAwake ? 112 : 0;
    // Without a row for level 1 the limit is Infinity, and the button stays hidden.
    const firstStar = Config.heroResonateLevelConfig(subType, 1)?.starLevel ?? Infinity;
    this.btn_awake.visible = canAwake && initStar >= firstStar;
    // Makes room for the awakening button, or moves to the edge when that one is hidden.
    this.btn_attr.right = this.btn_awake.visible ? 166 : 0;
  }
}
