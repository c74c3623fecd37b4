import { facade } from '../app/AppFacade.ts';
import { BasePanel } from '../app/BaseFull.ts';
import { Config } from '../data/Config.ts';
import { HERO_SORT_ORDER, HeroRaceConfig, SubProfessionConfig } from '../data/display/heroes.ts';
import type { Row } from '../data/tables.ts';
import type { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { BaseItemForChessFactory } from './icons.ts';
import { familiesOf, HaloCard, type HaloFamily } from './halos.ts';

type Kind = Row<'t_chess_hero'>;

interface Grouping {
  label: string;
  of: (hero: Kind) => number;
  nameOf: (id: number) => string | undefined;
  /** Families of halos follow the ids of their group. */
  families: Record<number, number>;
}

const byIndex = (ids: readonly number[], first: number): Record<number, number> =>
  Object.fromEntries(ids.map((id, index) => [id, first + index]));

const GROUPINGS: readonly Grouping[] = [
  {
    label: '种族',
    of: ({ race }) => race,
    nameOf: id => HeroRaceConfig[id]?.name,
    families: byIndex([1, 2, 3, 4, 5, 6], 13),
  },
  {
    label: '职业',
    of: ({ subProfession }) => subProfession,
    nameOf: id => ({ 201: '元素', 202: '魔导' })[id] ?? SubProfessionConfig[id]?.name,
    families: byIndex([101, 102, 201, 202, 203, 301, 302, 501, 502], 19),
  },
];

const BASE_STARS = 3;

const byOrder = (a: Kind, b: Kind): number =>
  a.costNum - b.costNum ||
  a.race - b.race ||
  (HERO_SORT_ORDER[b.profession] ?? 0) - (HERO_SORT_ORDER[a.profession] ?? 0) ||
  a.code - b.code;

class BookGroup extends skinned('ZzqBookGroupSkin', Component) {
  constructor(name: string, heroes: readonly Kind[], family: HaloFamily | undefined, card: Group) {
    super();
    this.createParts();
    this.lb_name.text = name;
    for (const vo of heroes) {
      const tapEvent = () => facade().showSubView('ZzqMediator', 'DETAIL', { vo, isShowBtn: true });
      this.gp_heroes.add(BaseItemForChessFactory.create({ code: vo.code, noStar: true, tapEvent }));
    }
    if (!family) return;
    // As long as a finger rests there.
    this.lb_guanhuan.on(Ev.TOUCH_BEGIN, () => {
      const item = new HaloCard();
      item.data = family;
      card.add(item);
    });
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL, Ev.TOUCH_RELEASE_OUTSIDE])
      this.lb_guanhuan.on(type, () => card.removeAll());
  }
}

/** Every chess hero, by race or by school. */
export class ZzqHeroBookView extends skinned('ZzqHeroBookSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.tabbar.dataProvider = GROUPINGS.map(({ label }) => label);
    this.tabbar.onItemTap((_label, index) => this.#show(GROUPINGS[index]!));
    this.#show(GROUPINGS[0]!);
  }

  #show({ of, nameOf, families }: Grouping): void {
    const heroes = Object.values(Config.chessHero())
      .filter(({ isShow, initStar }) => isShow && initStar === BASE_STARS)
      .sort(byOrder);
    const halos = new Map(familiesOf().map(family => [family.subType, family]));
    const ids = [...new Set(heroes.map(of))].sort((a, b) => a - b);
    this.gp_groups.removeAll();
    for (const id of ids) {
      const members = heroes.filter(hero => of(hero) === id);
      const family = halos.get(families[id] ?? 0);
      this.gp_groups.add(new BookGroup(nameOf(id) ?? '', members, family, this.gp_guanhuan));
    }
    this.scroller.viewport!.scrollY = 0;
  }
}
