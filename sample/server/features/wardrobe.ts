/*
 * Manages the mounts and costumes that players own, raise and wear. Both kinds go through the same
 * functions, with wardrobes naming the tables and the worn field for each, and the handlers only
 * shape the replies. Every activation or upgrade takes its price, changes the thing and ends in
 * settle, which works out its power again. The totals in coreInfoOf rest on those stored results.
 */
import { parseJson } from '../../../src/engine/json.ts';
import type { gameDef, horse as horseMessages } from '../../../src/gen/messages.ts';
import { attributesOf, costumes, mounts, powerOf } from '../../tables/wardrobe.ts';
import type { Context, Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { tellPower } from './hero.ts';

/** Costumes and mounts are the same thing in other tables. */
const wardrobes = {
  horse: { kinds: mounts, rows: 't_horse', levels: 't_horse_upgrade_costs', worn: 'horseCode' },
  fashion: { kinds: costumes, rows: 't_fashion', levels: 't_fashion_upgrade_costs', worn: 'fashionCode' },
} as const;
type Wardrobe = keyof typeof wardrobes;

/**
 * Both maps of a player are made together, and their things are shared objects: a change to one
 * shows in every later reply.
 */
const held = new WeakMap<Player, Record<Wardrobe, Map<string, gameDef.Horse>>>();

function thingsOf(player: Player, wardrobe: Wardrobe): Map<string, gameDef.Horse> {
  let things = held.get(player);
  if (!things) held.set(player, (things = { horse: new Map(), fashion: new Map() }));
  return things[wardrobe];
}

function thingOf(player: Player, wardrobe: Wardrobe, uuid = ''): gameDef.Horse {
  const thing = thingsOf(player, wardrobe).get(uuid);
  if (!thing) throw new Refusal(Refused.parameter);
  return thing;
}

/** Works out anew what a thing adds. */
function settle(context: Context, wardrobe: Wardrobe, thing: gameDef.Horse): gameDef.Horse {
  // kinds is a list from 0 while codes start at 1, hence the step back by one.
  const base = powerOf(wardrobes[wardrobe].kinds[thing.code! - 1]!);
  // Levels add a tenth of the base and stars a quarter, without compounding: base 200 at level 5
  // with 2 stars gives 200 * (1 + 0.5 + 0.5) = 400.
  const power = Math.round(base * (1 + thing.level! / 10 + thing.starLevel! / 4));
  thing.attr = JSON.stringify(Object.fromEntries(attributesOf(power)));
  thing.fightCap = power;
  // Stored under the uuid, so a new power replaces the old one instead of adding to it. This
  // stands before tellPower so that the player's record is already up to date then.
  context.player.collected.set(thing.uuid!, power);
  tellPower(context);
  return thing;
}

/**
 * Counts everything owned, worn or not. Each thing must have been through settle, as its attr and
 * fightCap are read without a check.
 */
function coreInfoOf(player: Player, wardrobe: Wardrobe): horseMessages.HorseCoreInfo {
  const attr: Record<string, number> = {};
  let fightCap = 0;
  for (const thing of thingsOf(player, wardrobe).values()) {
    fightCap += thing.fightCap!;
    for (const [id, value] of Object.entries(parseJson<Record<string, number>>(thing.attr)))
      attr[id] = (attr[id] ?? 0) + value;
  }
  return { attr: JSON.stringify(attr), fightCap };
}

const infoOf = (player: Player, wardrobe: Wardrobe) => ({
  coreInfo: coreInfoOf(player, wardrobe),
  handbookList: [],
});

/**
 * Finds the row that leads to the given level. When there is none, the thing can go no higher and
 * the request is refused before anything is paid.
 */
function stepTo(world: World, table: string, code: number, level: number) {
  const rows = Object.values((world.tables as Record<string, object>)[table]!);
  const row = rows.find(step => step.code === code && step.level === level);
  if (!row) throw new Refusal(Refused.unusable);
  return row;
}

function activate(context: Context, wardrobe: Wardrobe, code = 0) {
  const { player, world } = context;
  const things = thingsOf(player, wardrobe);
  const row = world.tables[wardrobes[wardrobe].rows]![code];
  if (!row || [...things.values()].some(thing => thing.code === code)) throw new Refusal(Refused.parameter);
  const clientCost = player.spend(parseJson(row.costs));
  // One thing per code is allowed, so kind and code make a uuid that is unique for the player,
  // such as horse3.
  const thing = { uuid: `${wardrobe}${code}`, code, level: 0, starLevel: 0, pos: 0, skillList: [] };
  things.set(thing.uuid, thing);
  return { clientCost, thing: settle(context, wardrobe, thing) };
}

function raise(context: Context, wardrobe: Wardrobe, uuid?: string) {
  const { player, world } = context;
  const thing = thingOf(player, wardrobe, uuid);
  const step = stepTo(world, wardrobes[wardrobe].levels, thing.code!, thing.level! + 1);
  // A step without a playerLevel is open to everybody.
  if (player.level < (step.playerLevel ?? 0)) throw new Refusal(Refused.condition);
  const clientCost = player.spend(parseJson(step.costs));
  thing.level!++;
  return { clientCost, thing: settle(context, wardrobe, thing) };
}

function putOn(player: Player, wardrobe: Wardrobe, uuid?: string) {
  const thing = thingOf(player, wardrobe, uuid);
  // A pos other than 0 marks the thing being worn. It is cleared before the new one is set, so
  // putting on the same thing again still ends with pos 1, and then no earlier thing is reported.
  const before = [...thingsOf(player, wardrobe).values()].find(({ pos }) => pos);
  if (before) before.pos = 0;
  thing.pos = 1;
  player.worn[wardrobes[wardrobe].worn] = thing.code!;
  return { thing, before: before === thing ? undefined : before };
}

function putDown(player: Player, wardrobe: Wardrobe, uuid?: string): gameDef.Horse {
  player.worn[wardrobes[wardrobe].worn] = 0;
  return Object.assign(thingOf(player, wardrobe, uuid), { pos: 0 });
}

export const horse: Handlers<'horse'> = {
  GetHorseInfo: (_body, { player }) => ({
    horseList: [...thingsOf(player, 'horse').values()],
    info: infoOf(player, 'horse'),
  }),
  ActivateHorse({ code }, context) {
    const { clientCost, thing } = activate(context, 'horse', code);
    // Put together by hand, because activate has already stored the horse and nothing is left to
    // earn.
    const clientReward = { horses: [thing] } as gameDef.SClientReward;
    return { clientCost, clientReward, info: infoOf(context.player, 'horse') };
  },
  UpHorseGrade({ uuid }, context) {
    const { clientCost, thing } = raise(context, 'horse', uuid);
    return { clientCost, horse: thing, info: infoOf(context.player, 'horse') };
  },
  UpHorseStar({ uuid }, context) {
    const { player, world } = context;
    const thing = thingOf(player, 'horse', uuid);
    // Stars have a cost table of their own, looked up by the next star. The count must rise before
    // settle, which reads it for the power.
    const { costs } = stepTo(world, 't_horse_upstar_costs', thing.code!, thing.starLevel! + 1);
    const clientCost = player.spend(parseJson(costs));
    thing.starLevel!++;
    return { clientCost, horse: settle(context, 'horse', thing), info: infoOf(player, 'horse') };
  },
  PutHorseOn({ uuid }, { player }) {
    const { thing, before } = putOn(player, 'horse', uuid);
    // Spreading undefined adds nothing, so oldHorse is missing from the reply when no other horse
    // was taken off.
    return { horse: thing, ...(before && { oldHorse: before }) };
  },
  PutHorseDown: ({ uuid }, { player }) => ({ horse: putDown(player, 'horse', uuid) }),
};

export const fashion: Handlers<'fashion'> = {
  GetFashionInfo: (_body, { player }) => ({
    fashionList: [...thingsOf(player, 'fashion').values()],
    info: infoOf(player, 'fashion'),
  }),
  ActivateFashion({ code }, context) {
    const { clientCost, thing } = activate(context, 'fashion', code);
    const clientReward = { fashions: [thing] } as gameDef.SClientReward;
    return { clientCost, clientReward, info: infoOf(context.player, 'fashion') };
  },
  UpFashionGrade({ uuid }, context) {
    const { clientCost, thing } = raise(context, 'fashion', uuid);
    // Sends the bare totals here, while activation wraps them in info.
    return { clientCost, fashion: thing, coreInfo: coreInfoOf(context.player, 'fashion') };
  },
  PutFashionOn({ uuid }, { player }) {
    const { thing, before } = putOn(player, 'fashion', uuid);
    return { fashion: thing, ...(before && { oldFashion: before }) };
  },
  PutFashionDown: ({ uuid }, { player }) => ({ fashion: putDown(player, 'fashion', uuid) }),
};
