/*
 * Shows a collection page of heroes or relics, with filters, a count and a help window. The page
 * type picks a row of ITEM_TYPE_CONFIG, which supplies the title, the filters, the kinds and the
 * history of ownership. updateView stores the parameters and then draws, and a tap on a filter
 * draws again from the same parameters. Tapping an entry opens the detail screen that suits its
 * page.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { VIEW_SOURCE } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { HeroProfessionType, HeroRaceType } from '../../data/enums/hero.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { grownRelic, ITEM_TYPE_CONFIG, type Filter, type Kind } from './pages.ts';

interface Entry {
  info: Kind;
  /** The player has owned one. */
  get: boolean;
}

interface Params {
  /** Page of the bag. */
  type: number;
  closeCB?: () => void;
}

const RELIC_POWER = 12_000;

class FilterItem extends skinned('HandBookFilterSkin', ItemRenderer)<Filter> {
  protected override dataChanged(): void {
    this.img_icon.source = this.data.icon;
  }
}

class HandbookItem extends skinned('HandBookItemSkin', ItemRenderer)<Entry> {
  readonly #item = new BaseItem();

  protected override childrenCreated(): void {
    // Leaves the tap to the cell, so that the list's own tap handler opens the entry.
    this.#item.touchEnabled = false;
    this.gp_content.add(this.#item);
  }

  protected override dataChanged(): void {
    const { info, get } = this.data;
    this.#item.updateData(info.item);
    this.lb_name.text = info.name;
    // Set both ways on each change of data, so a cell that was grey gets its colour back.
    UIActionManager.setAbsGrey(this.#item, !get);
  }
}

/**
 * Compares the first place where the two orders differ: [2, 5, 1] against [2, 3, 9] gives 5 - 3,
 * so the second goes first. Both lists need the same length, and equal ones keep their given
 * order.
 */
function byOrder(a: Kind, b: Kind): number {
  const index = a.order.findIndex((value, place) => value !== b.order[place]);
  return index < 0 ? 0 : a.order[index]! - b.order[index]!;
}

/** Every kind of hero or relic; those that the player has ever owned are in colour. */
export class HandBookMainView extends skinned('HandBookMainViewSkin', BasePanel)<Params> {
  /**
   * Undefined until the first update with a known page, which is how updateView recognises the
   * first call.
   */
  #params: Params | undefined;
  /**
   * Trait of the chosen filter; 0 shows everything, so no filter can use 0 for itself.
   */
  #trait = 0;

  protected override childrenCreated(): void {
    this.btn_help.onTap(() => PopUpManager.addPopUp({ obj: new HandBookHeroHelp() }));
    this.list_filter.onItemTap(({ trait }: Filter) => {
      // Tapping the chosen filter again turns it off.
      this.#trait = this.#trait === trait ? 0 : trait;
      // The list has marked the tapped filter, so the mark must be removed as well.
      if (!this.#trait) this.list_filter.selectedIndex = -1;
      this.#draw();
    });
    this.list_item.onItemTap(({ info }: Entry) => this.#open(info.code));
  }

  override updateView(params?: Params): void {
    super.updateView();
    // A missing type becomes -1, which has no page, and the view stays as it is.
    const page = ITEM_TYPE_CONFIG[params?.type ?? -1];
    if (!params || !page) return;
    // Runs once, so that a later update doesn't throw away the filter the player has chosen.
    if (!this.#params) {
      this.blb_title.text = page.desc;
      this.list_filter.show(FilterItem, page.filters);
      if (page.startsFiltered) {
        // The filter value and the mark in the list are separate and have to be set together.
        this.#trait = page.filters[0]!.trait;
        this.list_filter.selectedIndex = 0;
      }
    }
    // Has to be stored before drawing, which reads the page type from it.
    this.#params = params;
    this.btn_help.visible = page.needHelp;
    this.#draw();
  }

  #draw(): void {
    const page = ITEM_TYPE_CONFIG[this.#params!.type]!;
    // Fetched at each drawing, so a kind gained in the meantime turns to colour.
    const history = page.historyInfo();
    // The filter step makes a new array, so sorting leaves the list from getAllInfo in its own
    // order.
    const entries = page
      .getAllInfo()
      .filter(({ trait }) => !this.#trait || trait === this.#trait)
      .sort(byOrder)
      .map((info): Entry => ({ info, get: Boolean(history.get(info.code)?.num) }));
    this.gp_empty.visible = !entries.length;
    this.scroller.visible = entries.length > 0;
    this.list_item.show(HandbookItem, entries);
    // Another filter gives another list, which starts at the top.
    this.list_item.scrollY = 0;
    // Both numbers cover the filtered entries only, so with a filter on they speak of that trait
    // alone.
    this.lb_count.text = `已收集 ${entries.filter(({ get }) => get).length}/${entries.length}`;
  }

  #open(code: number): void {
    // Page 0 holds the heroes, whose detail screen needs no more than the code.
    if (this.#params!.type === 0) return facade().showSubView('HeroMediator', 'HERO_DETAIL', { code });
    // A relic screen needs a whole object, and the player may own none of this kind, so a grown
    // one is built. The fixed power comes after the spread and therefore wins over one in the
    // relic.
    facade().showSubView('HeroThingMediator', 'MAIN', {
      entityType: EEntityType.EEntityTypeHeroArtifact,
      vo: { ...grownRelic(code), fightCap: RELIC_POWER },
      source: VIEW_SOURCE.HANDBOOK,
    });
  }
}

/**
 * The lines of the help window appear in the order of these two lists, races first.
 */
const races: readonly (readonly [race: number, desc: string])[] = [
  [HeroRaceType.Human, '人类是勤劳的化身，创造了璀璨的文明。'],
  [HeroRaceType.Orc, '拥有野兽的力量，是追求自由的强大族群。'],
  [HeroRaceType.Athanasy, '侵入世界的恐怖力量，强大的存在。'],
  [HeroRaceType.Elf, '居住在森林，具有神秘的力量。'],
  [HeroRaceType.Demon, '神秘的族群，有着统治一切的魔力。'],
  [HeroRaceType.Eldar, '和魔族抗衡的正义力量，光明的使者。'],
];

const professions: readonly (readonly [profession: number, desc: string])[] = [
  [HeroProfessionType.Warrior, '作为团队的肉盾，具有超强的生存能力。'],
  [HeroProfessionType.Enchanter, '拥有爆炸的技能伤害，瞬间秒杀一切。'],
  [HeroProfessionType.Pastor, '团队的守护神，是不容忽视的职业。'],
  [HeroProfessionType.Hunter, '持续强大的核心输出，保证团队战无不胜。'],
];

class HelpLine extends skinned('HandBookHelpLineSkin', Component) {
  constructor(icon: string | undefined, name: string | undefined, desc: string) {
    super();
    // The parts must exist before the icon and texts below can be set.
    this.createParts();
    this.img_icon.source = icon;
    this.lb_name.text = name;
    this.lb_desc.text = desc;
  }
}

/** What the races and professions are like. */
export class HandBookHeroHelp extends skinned('HandBookHeroHelp', BasePanel) {
  protected override childrenCreated(): void {
    for (const [race, desc] of races) {
      // Each race listed above needs a row in HeroRaceConfig, or this throws and the window stays
      // unfinished. The same holds for the professions below.
      const { raceIconBig, name } = HeroRaceConfig[race]!;
      this.gp_lines.add(new HelpLine(raceIconBig, name, desc));
    }
    for (const [profession, desc] of professions) {
      const { icon, name } = ProfessionConfig[profession]!;
      this.gp_lines.add(new HelpLine(icon, name, desc));
    }
  }
}
