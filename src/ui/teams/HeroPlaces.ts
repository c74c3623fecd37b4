import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { HERO_SORT_ORDER } from '../../data/display/heroes.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { stage, type TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { List } from '../../engine/ui/List.ts';
import { BaseItemFactory, type BaseItem } from '../items/BaseItem.ts';
import { ChipCell, teamRaceChips } from '../items/choices.ts';

type Hero = Pick<HeroVO, 'uuid' | 'code' | 'level' | 'starLevel' | 'dermaCode' | 'config'> & {
  life?: number;
};

interface Options {
  /** `EEntityType` of the heroes. */
  type: number;
  /** The list shows the highest level that they can reach, not their own. */
  isShowMax?: boolean;
  cells: Group;
  list: List;
  filter: List;
  places: number;
  scale: number;
  pos2XY: (place: number) => { x: number; y: number };
  owned: () => Iterable<Hero>;
  /** Picture on a hero of the list who stands in a place. */
  markOf: (place: number) => string;
}

interface HeroEntry {
  info: Hero;
  type: number;
  isShowMax: boolean;
  mark: string | undefined;
  touchCB: () => void;
}

/** A shorter touch, in ms, is a tap. */
const TAP = 150;

const avatarOf = ({ dermaCode }: Hero): string | undefined =>
  dermaCode ? Config.getHeroDermaConfig(dermaCode)?.avatar : undefined;

/** Only heroes of a run can fall. */
const hasFallen = ({ life }: Hero): boolean => life === 0;

/** The strongest first. */
export function byStrength(a: Hero, b: Hero): number {
  const key = ({ starLevel, level, code, config }: Hero) => [
    -starLevel,
    -level,
    config?.race ?? 0,
    -(HERO_SORT_ORDER[config?.profession ?? 0] ?? 0),
    code,
  ];
  const other = key(b);
  return (
    key(a)
      .map((value, index) => value - other[index]!)
      .find(Boolean) ?? 0
  );
}

/** A hero of the list, marked if it stands in a place. */
class CommonTeamHeroItem extends skinned('CommonTeamHeroItemSkin', ItemRenderer)<HeroEntry> {
  protected override childrenCreated(): void {
    this.onTap(() => this.data.touchCB());
  }

  protected override dataChanged(): void {
    const { info, type, isShowMax, mark } = this.data;
    this.base_item.updateData({
      uuid: info.uuid,
      type,
      avatar: avatarOf(info),
      isShowZhongZhu: true,
      isShowMax,
    });
    this.img_bg.visible = Boolean(mark);
    this.img_bg.source = mark;
    if (hasFallen(info)) UIActionManager.setAbsGrey(this.base_item);
    else UIActionManager.setGrey(this.base_item, Boolean(mark));
  }
}

/** Places for heroes: tapped in from a list and out of it, and dragged around. */
export class HeroPlaces {
  /** Uuids by place. */
  heroes: (string | undefined)[] = [];
  readonly #cells: BaseItem[] = [];
  #race = 0;
  #drag: { from: number; x: number; y: number; since: number } | undefined;

  constructor(private readonly options: Options) {
    const { cells, filter, places, scale, pos2XY } = options;
    filter.onItemTap(({ chip: { race } }: { chip: (typeof teamRaceChips)[number] }) => {
      this.#race = race === this.#race ? 0 : race;
      this.#showHeroes();
    });
    for (let place = 0; place < places; place++) {
      const cell = cells.add(BaseItemFactory.create());
      Object.assign(cell, { scaleX: scale, scaleY: scale, ...pos2XY(place) });
      cell.addTapEvent(() => true);
      this.#cells.push(cell);
    }
    cells.on(Ev.TOUCH_BEGIN, this.#grab, this);
  }

  /** Two places, filled or not, change what stands in them. */
  swap(from: number, to: number): void {
    [this.heroes[from], this.heroes[to]] = [this.heroes[to], this.heroes[from]];
  }

  draw(): void {
    const { type, isShowMax = false, owned, pos2XY } = this.options;
    const heroes = new Map([...owned()].map(hero => [hero.uuid, hero]));
    this.#cells.forEach((cell, place) => {
      const hero = heroes.get(this.heroes[place] ?? '');
      Object.assign(cell, pos2XY(place));
      if (hero) cell.updateData({ uuid: hero.uuid, type, avatar: avatarOf(hero), isShowMax });
      else cell.resetFixedStyle(type);
    });
    this.#showHeroes();
  }

  /** Into the first free place, or out. */
  #touchHero(hero: Hero): void {
    const held = this.heroes.indexOf(hero.uuid);
    if (held >= 0) this.heroes[held] = undefined;
    else if (hasFallen(hero)) return tell('该英雄已阵亡，无法上阵');
    else {
      const free = this.#cells.findIndex((_, place) => !this.heroes[place]);
      if (free < 0) return tell('当前阵容已上满');
      this.heroes[free] = hero.uuid;
    }
    this.draw();
  }

  #showHeroes(): void {
    const { type, isShowMax = false, list, filter, owned, markOf } = this.options;
    filter.show(
      ChipCell,
      teamRaceChips.map(chip => ({ chip, chosen: chip.race === this.#race })),
    );
    const entries = [...owned()]
      .filter(({ config }) => config && (config.race || config.profession))
      .filter(({ config }) => !this.#race || config!.race === this.#race)
      .sort(byStrength)
      .map((info): HeroEntry => {
        const place = this.heroes.indexOf(info.uuid);
        return {
          info,
          type,
          isShowMax,
          mark: place < 0 ? undefined : markOf(place),
          touchCB: () => this.#touchHero(info),
        };
      });
    list.show(CommonTeamHeroItem, entries);
  }

  // ---- Dragging

  #placeAt(x: number, y: number, except = -1): number {
    return this.#cells.findIndex((cell, place) => place !== except && cell.coversStagePoint(x, y));
  }

  #grab({ stageX: x, stageY: y }: TouchInfo): void {
    const { cells } = this.options;
    const from = this.#placeAt(x, y);
    if (!this.heroes[from] || !cells.stage) return;
    this.#drag = { from, x, y, since: clock.time };
    cells.setIndex(this.#cells[from]!, -1);
    stage.on(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) stage.on(type, this.#drop, this);
  }

  #move({ stageX, stageY }: TouchInfo): void {
    const drag = this.#drag!;
    const cell = this.#cells[drag.from]!;
    const scale = Utils.DeviceUtils.additionScale;
    cell.x += (stageX - drag.x) / scale;
    cell.y += (stageY - drag.y) / scale;
    Object.assign(drag, { x: stageX, y: stageY });
  }

  #drop({ stageX, stageY }: TouchInfo): void {
    const drag = this.#drag;
    this.#drag = undefined;
    stage.off(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) stage.off(type, this.#drop, this);
    // The screen may have closed under the finger; its cells serve others by now.
    if (!drag || !this.options.cells.stage) return;
    const to = clock.time - drag.since < TAP ? -1 : this.#placeAt(stageX, stageY, drag.from);
    if (to < 0) this.heroes[drag.from] = undefined;
    else this.swap(drag.from, to);
    this.draw();
  }
}
