import { AttrAddAttr, ArrAttr2Obj, ObjAttr2Arr } from '../../src/data/attributes.ts';
import type { AttrPair } from '../../src/data/tables.ts';
import type { gameDef } from '../../src/gen/messages.ts';
import { equipCode, relicCode } from '../tables/gear.ts';
import { tables } from '../tables/index.ts';
import { parse, worthOf } from './heroes.ts';

let made = 0;

interface Thing {
  uuid?: string;
  code?: number;
  level?: number;
  attachLevel?: number;
  attr?: string;
  baptizeAttr?: string;
  heroUuid?: string;
  num?: number;
  fightCap?: number;
  isLocked?: boolean;
}

/** Nobody has worn or improved it: it can lie in a stack with others. */
const isFresh = ({ heroUuid, level, attachLevel, baptizeAttr, isLocked }: Thing) =>
  !heroUuid && !level && !attachLevel && !baptizeAttr && !isLocked;

/** Things of one kind that heroes wear. Equal ones share a uuid until one of them is worn or improved. */
export class Stacks<T extends Thing> extends Map<string, T> {
  /** Every code that was ever there. */
  readonly history = new Set<number>();

  constructor(private readonly attributesOf: (thing: T) => AttrPair[]) {
    super();
  }

  /** Works out what follows from a thing's levels. */
  settle(thing: T): T {
    const attributes = this.attributesOf(thing);
    this.history.add(thing.code!);
    return Object.assign(thing, {
      attr: JSON.stringify(ArrAttr2Obj(attributes)),
      fightCap: worthOf(attributes),
    });
  }

  add(code: number, num = 1, more: Partial<T> = {}): T {
    const same = [...this.values()].find(thing => thing.code === code && isFresh(thing));
    if (same && isFresh(more)) return Object.assign(same, { num: same.num! + num });
    const thing = {
      uuid: `gear-${++made}`,
      code,
      level: 0,
      heroUuid: '',
      num,
      isLocked: false,
      ...more,
    } as T;
    this.set(thing.uuid!, thing);
    return this.settle(thing);
  }

  /** Some copies get a uuid of their own. */
  split(thing: T, num = 1): T {
    if (thing.num === num) return thing;
    thing.num! -= num;
    const part = { ...thing, uuid: `gear-${++made}`, num };
    this.set(part.uuid, part);
    return part;
  }

  wornBy(heroUuid: string): T[] {
    return [...this.values()].filter(thing => thing.heroUuid === heroUuid);
  }

  reduce(uuid: string, num: number): void {
    const thing = this.get(uuid)!;
    thing.num! -= num;
    if (!thing.num) this.delete(uuid);
  }
}

type Row = Record<string, any>;

const rowsOf = (table: Row | undefined): Row[] => Object.values(table ?? {});

const rowAt = (table: Row | undefined, code: number, level = 0): Row =>
  rowsOf(table).find(row => row.code === code && row.level === level) ?? {};

const sum = (...lists: AttrPair[][]): AttrPair[] => lists.reduce(AttrAddAttr, []);

/** Everything that a player's heroes can wear. */
export class Gear {
  readonly equipment = new Stacks<gameDef.HeroEquip>(({ code = 0, level, attachLevel, quenchceLevel }) =>
    sum(
      parse(tables.t_hero_equip![code]!.baseAttr),
      parse(rowAt(tables.t_hero_equip_upgrade_costs, code, level).attr),
      parse(rowAt(tables.t_hero_equip_enchant_costs, code, attachLevel).attr),
      parse(rowAt(tables.t_hero_equip_quenchce_costs, code, quenchceLevel).attr),
    ),
  );

  readonly relics = new Stacks<gameDef.HeroArtifact>(({ code = 0, level, baptizeAttr }) => {
    const row: Row = tables.t_hero_artifact![code]!;
    const washed = ObjAttr2Arr(baptizeAttr || '{}').map(([key, value]): AttrPair => [key % 10_000, value]);
    return sum(
      level
        ? parse(rowAt(tables.t_hero_artifact_upgrade_costs, row.subType, level).attr)
        : parse(row.baseAttr),
      parse(row.sectionAttr),
      washed,
    );
  });

  readonly treasures = new Stacks<gameDef.Treasure>(({ jewelLevel }) => {
    const levels = Object.entries(parse(jewelLevel ?? '{}') as Record<string, number>);
    const weakest = levels.length === 4 ? Math.min(...levels.map(([, level]) => level)) : 0;
    const resonance = rowsOf(tables.t_treasure).findLast(({ level }) => level <= weakest);
    const jewels = rowsOf(tables.t_treasure_jewel_upgrade).filter(row =>
      levels.some(([type, level]) => Number(type) === row.type && level === row.level),
    );
    return sum(parse(resonance?.resonateAttr), ...jewels.map(({ attr }) => parse(attr)));
  });

  readonly skins = new Stacks<gameDef.HeroDerma>(({ code = 0 }) => parse(tables.t_hero_derma![code]!.attr));

  constructor() {
    for (const type of [1, 2, 3, 4]) {
      for (const [color, num] of [
        [2, 5],
        [3, 3],
        [4, 1],
      ])
        this.equipment.add(equipCode(type, color!), num);
      // A suit for warriors: with it a hero can become a master.
      this.equipment.add(equipCode(type, 7, 1));
    }
    this.equipment.add(equipCode(1, 5));
    for (const [line, color, num] of [
      [1, 3, 6],
      [2, 3, 4],
      [1, 4, 5],
      [3, 4, 4],
      [1, 5, 4],
      [2, 5, 1],
    ])
      this.relics.add(relicCode(line!, color!), num, { isInit: true });
    // One that has grown already: the smithy can make it new again.
    this.relics.add(relicCode(3, 5, 1), 1, { level: 4 });
    // One that has grown: it stands alone, and can rise at the cost of its equals.
    this.relics.add(relicCode(1, 5), 1, { level: 1 });
    this.relics.add(90_009_003, 8, { isInit: true });
    this.relics.add(90_009_004, 2, { isInit: true });
  }

  /** With heroes who came or went; the client has still to hear of it. */
  hasMoved = false;

  /** A hero goes for ever, and leaves everything here. */
  leave(heroUuid: string): void {
    for (const stacks of [this.equipment, this.relics, this.treasures, this.skins])
      for (const thing of (stacks as Stacks<Thing>).wornBy(heroUuid)) {
        thing.heroUuid = '';
        this.hasMoved = true;
      }
  }

  /** Who takes another one's place takes over its equipment as well, and leaves the own. */
  exchange(oneUuid: string, otherUuid: string): void {
    const [ones, others] = [this.equipment.wornBy(oneUuid), this.equipment.wornBy(otherUuid)];
    for (const piece of ones) piece.heroUuid = otherUuid;
    for (const piece of others) piece.heroUuid = oneUuid;
    this.hasMoved ||= ones.length + others.length > 0;
  }

  /** What a hero gains from all that it wears, suits and masters included. Saved teams dress it in other things. */
  attributesFor(
    heroUuid: string,
    pieces = this.equipment.wornBy(heroUuid),
    relics = this.relics.wornBy(heroUuid),
  ): AttrPair[] {
    const suits = pieces.map(({ code }) => tables.t_hero_equip![code!]!.suitType);
    const suitRows = rowsOf(tables.t_hero_equip_suit).filter(
      ({ type, num }) => suits.filter(suit => suit === type).length >= num,
    );
    const masterRows = (['level', 'attachLevel', 'quenchceLevel'] as const).flatMap((field, index) => {
      const weakest = pieces.length === 4 ? Math.min(...pieces.map(piece => piece[field] ?? 0)) : 0;
      return rowsOf(tables.t_hero_equip_master)
        .filter(({ type, level }) => type === index + 1 && level <= weakest)
        .slice(-1);
    });
    const own = [this.treasures, this.skins].flatMap(stacks => (stacks as Stacks<Thing>).wornBy(heroUuid));
    return sum(
      ...[...pieces, ...relics, ...own].map(({ attr }) =>
        ObjAttr2Arr(attr).map(([id, value]): AttrPair => [Number(id), value]),
      ),
      ...suitRows.map(({ attrAdd }) => parse(attrAdd)),
      ...masterRows.map(({ attr }) => parse(attr)),
    ).filter(([id]) => id < 2000);
  }
}
