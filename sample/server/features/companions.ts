import { ArrAttr2Obj, AttrAddAttr, getAttrValueWithData } from '../../../src/data/attributes.ts';
import type { AttrPair } from '../../../src/data/tables.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import { tables } from '../../tables/index.ts';
import type { Handlers } from '../handlers.ts';
import { parse } from '../heroes.ts';
import { Refusal, Refused, type Player } from '../World.ts';

type Row = Record<string, any>;
type Companion = gameDef.Pet | gameDef.Magical;

/** Skills' levels by code; the client gets them as text. */
type Pet = gameDef.Pet & { ranks: Record<number, number> };

let born = 0;

function demand<T>(value: T | undefined | false | 0): T {
  if (!value) throw new Refusal(Refused.parameter);
  return value;
}

const rows = (table: Row | undefined, cells: Row = {}): Row[] =>
  Object.values(table ?? {}).filter(row =>
    Object.entries(cells).every(([cell, value]) => row[cell] === value),
  );

const sum = (...cells: unknown[]): AttrPair[] =>
  cells.reduce<AttrPair[]>((all, cell) => AttrAddAttr(all, parse(cell)), []);

const powerOf = (attributes: readonly AttrPair[]): number =>
  Math.round(attributes.reduce((power, [, value]) => power + getAttrValueWithData(value)[0] / 10, 0));

/** What follows from level and section. */
function settle<T extends Companion>(one: T, levels: Row[], sections: Row[]): T {
  const attributes = sum(levels[one.level!]?.attr, sections[one.sectionLevel!]?.attr);
  return Object.assign(one, {
    attr: JSON.stringify(ArrAttr2Obj(attributes)),
    fightCap: powerOf(attributes),
  });
}

/** One level up, or into the next section; `from` is the cell with the level at which a section begins. */
function grow(
  player: Player,
  one: Companion,
  levels: Row[],
  sections: Row[],
  from: string,
  isAdvance: boolean,
) {
  const next = sections[one.sectionLevel! + 1];
  const isCapped = one.level === next?.[from];
  const rung = demand(isAdvance ? isCapped && next : !isCapped && levels[one.level! + 1]);
  const clientCost = player.spend(parse(rung.costs));
  if (isAdvance) one.sectionLevel!++;
  else one.level!++;
  return clientCost;
}

/** The chosen one goes, the one before stays; both have changed. */
function carry<T extends Companion>(all: Iterable<T>, chosen: T | undefined): T[] {
  const changed = [...all].filter(one => one === chosen || one.pos);
  for (const one of changed) one.pos = one === chosen ? 1 : 0;
  return changed;
}

const fresh = (code: number) => ({
  uuid: `companion-${++born}`,
  code,
  sectionLevel: 0,
  pos: 0,
  skillList: [],
});

// ---- Pets

const pets = new WeakMap<Player, Map<string, Pet>>();

function petsOf(player: Player): Map<string, Pet> {
  let own = pets.get(player);
  if (!own) pets.set(player, (own = new Map()));
  return own;
}

const petOf = (player: Player, uuid = ''): Pet => demand(petsOf(player).get(uuid));
const kindOf = ({ code }: Companion): Row => tables.t_pet![code!]!;
const petLevels = () => rows(tables.t_pet_upgrade_costs);
const petSections = (pet: Pet) => rows(tables.t_pet_section, { subType: kindOf(pet).subType });

const wire = ({ ranks, ...pet }: Pet): gameDef.Pet => ({
  ...settle(pet, petLevels(), petSections({ ranks, ...pet })),
  skillDetailList: JSON.stringify(ranks),
  skillAttr: JSON.stringify({ 16: 5 * Object.values(ranks).reduce((all, rank) => all + rank, 0) }),
});

const historyOf = (player: Player) => [...petsOf(player).values()].map(({ code }) => ({ code, num: 1 }));

export const pet: Handlers<'pet'> = {
  GetPetInfo: (_body, { player }) => ({
    petList: [...petsOf(player).values()].map(wire),
    historyList: historyOf(player),
  }),
  ActivatePet({ code = 0 }, { player }) {
    const own = petsOf(player);
    const row = demand(![...own.values()].some(one => one.code === code) && tables.t_pet![code]);
    const clientCost = player.spend(parse(row.activateCosts));
    const hatched: Pet = { ...fresh(code), level: 1, ranks: {} };
    own.set(hatched.uuid!, hatched);
    return {
      clientCost,
      clientReward: { ...player.earn([]), pets: [wire(hatched)] },
      historyList: historyOf(player),
    };
  },
  PetUpGrade({ uuid }, { player }) {
    const one = petOf(player, uuid);
    const clientCost = grow(player, one, petLevels(), petSections(one), 'level', false);
    return { clientCost, pet: wire(one) };
  },
  PetUpSection({ uuid }, { player }) {
    const one = petOf(player, uuid);
    const clientCost = grow(player, one, petLevels(), petSections(one), 'level', true);
    return { clientCost, pet: wire(one) };
  },
  PutOnPet: ({ uuid }, { player }) => ({
    petList: carry(petsOf(player).values(), petOf(player, uuid)).map(wire),
  }),
  PutDownPet: (_body, { player }) => ({ petList: carry(petsOf(player).values(), undefined).map(wire) }),
  UpGradeSkill({ uuid, code: slot = 0 }, { player }) {
    const one = petOf(player, uuid);
    const kind = kindOf(one);
    const skillCode = demand([kind.actSkill, kind.posSkill1, kind.posSkill2][slot - 1] as number);
    demand(one.level! >= parse(kind.skillUnlock)[slot - 1]);
    const rank = (one.ranks[skillCode] ?? 1) + 1;
    const [next] = rows(tables.t_pet_skill_costs, { subType: kind.subType, skillCode, level: rank });
    const clientCost = player.spend(parse(demand(next).costs));
    one.ranks[skillCode] = rank;
    return { clientCost, pet: wire(one) };
  },
};

// ---- Magical weapons

const weapons = new WeakMap<Player, Map<string, gameDef.Magical>>();

function weaponsOf(player: Player): Map<string, gameDef.Magical> {
  let own = weapons.get(player);
  if (!own) weapons.set(player, (own = new Map()));
  return own;
}

const weaponOf = (player: Player, uuid = ''): gameDef.Magical => demand(weaponsOf(player).get(uuid));
const levelsOf = ({ code }: Companion) => rows(tables.t_magical_upgrade_costs, { code });
const sectionsOf = ({ code }: Companion) => rows(tables.t_magical_upsection_costs, { code });

function forged(weapon: gameDef.Magical): gameDef.Magical {
  const levels = levelsOf(weapon);
  const [first] = parse(levels[weapon.level!]!.skills);
  return { ...settle(weapon, levels, sectionsOf(weapon)), skillList: [{ code: first }] };
}

/** The player's figure holds what the team carries. */
function arm(player: Player, weapon: gameDef.Magical | undefined): gameDef.Magical[] {
  player.worn.magicalCode = weapon?.code ?? 0;
  return carry(weaponsOf(player).values(), weapon).map(forged);
}

/** A hero wears one weapon, and a weapon has one bearer. */
function wear(player: Player, weapon: gameDef.Magical, heroUuid: string): gameDef.Magical[] {
  const changed = [...weaponsOf(player).values()].filter(
    one => one === weapon || (heroUuid && one.heroUuid === heroUuid),
  );
  for (const one of changed) one.heroUuid = one === weapon ? heroUuid : '';
  return changed.map(forged);
}

/** What goes with the main team. */
export const companyOf = (player: Player) => ({
  petList: [...petsOf(player).values()].filter(({ pos }) => pos).map(wire),
  magicalList: [...weaponsOf(player).values()].filter(({ pos }) => pos).map(forged),
});

/** Copies for a saved team. */
export function copiesFor(player: Player, teamId: number) {
  const copy = <T extends Companion>(one: T | undefined, heroUuid = ''): T | undefined =>
    one && { ...one, uuid: `team${teamId}-${one.uuid}`, originalUuid: one.uuid!, pos: 1, heroUuid };
  return {
    pet: (uuid = '') => {
      const own = petsOf(player).get(uuid);
      return copy(own && wire(own));
    },
    weapon: (uuid = '', heroUuid = '') => {
      const own = weaponsOf(player).get(uuid);
      return copy(own && forged(own), heroUuid);
    },
  };
}

export const magical: Handlers<'magical'> = {
  GetMagicalInfo: (_body, { player }) => ({ magicalList: [...weaponsOf(player).values()].map(forged) }),
  MagicalActivate({ code = 0 }, { player }) {
    const own = weaponsOf(player);
    const levels = levelsOf({ code, skillList: [] });
    demand(levels.length && ![...own.values()].some(one => one.code === code));
    const clientCost = player.spend(parse(levels[0]!.costs));
    const weapon: gameDef.Magical = { ...fresh(code), level: 1, heroUuid: '' };
    own.set(weapon.uuid!, weapon);
    return { clientCost, clientReward: { ...player.earn([]), magicals: [forged(weapon)] } };
  },
  MagicalUpGrade({ uuid }, { player }) {
    const weapon = weaponOf(player, uuid);
    const clientCost = grow(player, weapon, levelsOf(weapon), sectionsOf(weapon), 'magicalLevel', false);
    return { clientCost, magical: forged(weapon) };
  },
  MagicalUpSection({ uuid }, { player }) {
    const weapon = weaponOf(player, uuid);
    const clientCost = grow(player, weapon, levelsOf(weapon), sectionsOf(weapon), 'magicalLevel', true);
    return { clientCost, magical: forged(weapon) };
  },
  MagicalPutOn: ({ uuid }, { player }) => ({ magicalList: arm(player, weaponOf(player, uuid)) }),
  MagicalPutDown: (_body, { player }) => ({ magicalList: arm(player, undefined) }),
  PutMagicalOn: ({ uuid, heroUuid = '' }, { player }) => ({
    magicalList: wear(player, weaponOf(player, uuid), demand(player.heroes.has(heroUuid) && heroUuid)),
  }),
  PutMagicalDown: ({ uuid }, { player }) => ({ magicalList: wear(player, weaponOf(player, uuid), '') }),
};
