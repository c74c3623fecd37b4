import { clock } from '../../../src/engine/clock.ts';
import { HeroEquipCompoundType } from '../../../src/data/enums/hero.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import { contentOf, deedsOf } from '../activityRules.ts';
import type { Stacks } from '../gear.ts';
import type { Context, Handlers } from '../handlers.ts';
import { dress, parse, rowOf } from '../heroes.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { exchangeRelic } from './battleFormation.ts';
import { heroOf, Kinds, tellPower } from './hero.ts';
import { now } from '../days.ts';

type Costs = [type: number, code: number, num: number][];
type Row = Record<string, any>;

/** A thing, a row or a condition must be there, or the request is refused. */
function demand<T>(value: T | undefined | false | 0): T {
  if (!value) throw new Refusal(Refused.parameter);
  return value;
}

const rowAt = (table: Row | undefined, code: number | undefined, level: number): Row =>
  demand(Object.values(table ?? {}).find(row => row.code === code && row.level === level));

/** Heroes put something on or off, or what they wear got better. */
function fit(context: Context, ...heroUuids: (string | undefined)[]): void {
  const { player, push } = context;
  const heroes = [...new Set(heroUuids)].flatMap(uuid => player.heroes.get(uuid ?? '') ?? []);
  if (!heroes.length) return;
  for (const hero of heroes) dress(hero, player.gear.attributesFor(hero.uuid!));
  clock.setTimeout(() => push('hero.HeroInfoP', { heroList: heroes }));
  tellPower(context);
}

interface Wearable {
  uuid?: string;
  code?: number;
  heroUuid?: string;
  num?: number;
  isLocked?: boolean;
}

/** One copy on the hero. Gives all records that have changed. */
function wear<T extends Wearable & { fightCap?: number }>(
  stacks: Stacks<T>,
  thing: T,
  heroUuid: string,
  replaced: T | undefined,
): T[] {
  const one = stacks.split(thing);
  if (replaced && replaced !== one) replaced.heroUuid = '';
  one.heroUuid = heroUuid;
  return [thing, one, ...(replaced ? [replaced] : [])];
}

/** Materials must be free, unlocked and really there. */
function use<T extends Wearable>(stacks: Stacks<T>, uuids: readonly (string | undefined)[]): T[] {
  const counts = new Map<string, number>();
  for (const uuid of uuids) counts.set(uuid ?? '', (counts.get(uuid ?? '') ?? 0) + 1);
  const used = [...counts].map(([uuid, num]) => {
    const thing = demand(stacks.get(uuid));
    demand(!thing.heroUuid && !thing.isLocked && thing.num! >= num);
    return { ...thing, num };
  });
  for (const { uuid, num } of used) stacks.reduce(uuid!, num);
  return used;
}

const relicCosts = (used: readonly Wearable[]) =>
  used.map(({ uuid, num }) => ({ artifactUuid: uuid!, num: num! }));

// ---- Equipment

const equipList = ({ gear }: Player): gameDef.HeroEquip[] => [...gear.equipment.values()];
const slotOf = ({ tables }: World, { code }: Wearable): number => tables.t_hero_equip![code!]!.type!;

const improve =
  (table: string, field: 'level' | 'attachLevel' | 'quenchceLevel') =>
  ({ uuid }: { uuid?: string }, context: Context) => {
    const { player, world } = context;
    const { equipment } = player.gear;
    const piece = demand(equipment.get(uuid ?? ''));
    const next = (piece[field] ?? 0) + 1;
    const { costs } = rowAt(world.tables[table as 't_hero_equip_upgrade_costs'], piece.code, next);
    const clientCost = player.spend(parse(costs) as Costs);
    const one = equipment.split(piece);
    one[field] = next;
    equipment.settle(one);
    fit(context, one.heroUuid);
    return { clientCost, heroEquip: piece, ...(one !== piece && { newHeroEquip: one }) };
  };

export const heroEquip: Handlers<'heroEquip'> = {
  GetHeroEquipInfo: (_body, { player }) => ({ heroEquipList: equipList(player) }),
  HeroEquipPutOn({ uuid = '', heroUuid = '' }, context) {
    const { player, world } = context;
    const { equipment } = player.gear;
    const piece = demand(equipment.get(uuid));
    const before = piece.heroUuid;
    const slot = slotOf(world, piece);
    const replaced = equipment.wornBy(heroOf(player, heroUuid).uuid!).find(p => slotOf(world, p) === slot);
    wear(equipment, piece, heroUuid, replaced);
    fit(context, heroUuid, before);
    return { heroEquipList: equipList(player) };
  },
  HeroEquipPutDown({ uuid = '', heroUuid }, context) {
    demand(context.player.gear.equipment.get(uuid)).heroUuid = '';
    fit(context, heroUuid);
    return { heroEquipList: equipList(context.player) };
  },
  HeroEquipUpGrade: improve('t_hero_equip_upgrade_costs', 'level'),
  HeroEquipEnchant: improve('t_hero_equip_enchant_costs', 'attachLevel'),
  HeroEquipQuenchce: improve('t_hero_equip_quenchce_costs', 'quenchceLevel'),
  HeroEquipCompound({ id = 0, uuidInfos = [], code = 0 }, { player, world }) {
    const recipe = demand(world.tables.t_hero_equip_compound![id]) as Row;
    const isSuit = recipe.type !== HeroEquipCompoundType.Normal;
    const deeds = deedsOf(player, code);
    if (isSuit) demand(deeds.days < contentOf(code)[0]);
    const uuids = uuidInfos.flatMap(({ equipUuid, num = 0 }) => Array.from({ length: num }, () => equipUuid));
    demand(uuids.length === recipe.num);
    const pieces = uuids.map(
      (uuid = '') => demand(world.tables.t_hero_equip![player.gear.equipment.get(uuid)?.code ?? 0]) as Row,
    );
    const suit =
      recipe.type === HeroEquipCompoundType.ProfessionSuitReplacement ? pieces[0]!.professionSuit : 0;
    demand(pieces.every(({ color, professionSuit }) => color === recipe.color && professionSuit === suit));
    const clientCost = player.spend(parse(recipe.costs) as Costs);
    if (isSuit) deeds.days++;
    clientCost.heroEquips = use(player.gear.equipment, uuids).map(({ uuid, num }) => ({
      equipUuid: uuid!,
      num: num!,
    }));
    return { clientCost, clientReward: player.earn(parse(recipe.rewards) as Costs) };
  },
};

// ---- Relics

const relicRow = ({ tables }: World, code = 0): Row => tables.t_hero_artifact![code]!;

/** Attributes that washing has opened: keys beyond 10,000 stand for further rows of the same one. */
function wash({ tables }: World, count: number, from: Record<string, number> = {}): string {
  const rows: Row[] = Object.values(tables.t_hero_artifact_baptize!);
  const washed = { ...from };
  while (Object.keys(washed).length < count) {
    const { attrType } = rows[Math.floor(Math.random() * rows.length)]!;
    let key = attrType;
    while (washed[key]) key += 10_000;
    washed[key] = 0;
  }
  for (const key of Object.keys(washed)) {
    const { attr, maxValue } = rows.find(({ attrType }) => attrType === Number(key) % 10_000)!;
    const unit = parse(attr)[0][1];
    const grown = washed[key]! / unit + 1 + Math.floor(Math.random() * maxValue * 0.12);
    washed[key] = unit * Math.min(maxValue, grown);
  }
  return JSON.stringify(washed);
}

const rowsOpen = (world: World, { code, level = 0 }: gameDef.HeroArtifact): number =>
  (parse(relicRow(world, code).baptizeUnlock) as number[]).filter(needed => level >= needed).length;

/** The relic alone keeps its uuid: replies about washing have no place for the rest of its stack. */
function isolate({ player, push }: Context, uuid = ''): gameDef.HeroArtifact {
  const { relics } = player.gear;
  const relic = demand(relics.get(uuid));
  if (relic.num! > 1) {
    const rest = relics.split(relic, relic.num! - 1);
    clock.setTimeout(() => push('heroArtifact.HeroArtifactInfoP', { heroArtifactList: [relic, rest] }));
  }
  return Object.assign(relic, { isInit: false });
}

/** What a relic gives to the one that it is fed to. */
function feedValue(world: World, { code, level = 0 }: gameDef.HeroArtifact): number {
  const { subType, exp } = relicRow(world, code);
  const spent = Array.from({ length: level }, (_, step) =>
    rowAt(world.tables.t_hero_artifact_upgrade_costs, subType, step),
  );
  return spent.reduce((sum, row) => sum + row.exp, exp);
}

function relicReturns(world: World, { code, level = 0 }: gameDef.HeroArtifact): Costs {
  const { sectionLevel } = relicRow(world, code);
  demand(sectionLevel);
  return [
    [9, code! - sectionLevel, 1 + sectionLevel],
    ...(level ? ([[9, 90_009_003, 2 * level]] as Costs) : []),
  ];
}

const relicKinds = new Kinds(({ gear }) => gear.relics.history);

export function tellRelicHistory({ player, push }: Context): void {
  const historyList = relicKinds.news(player);
  if (historyList.length) push('heroArtifact.ArtifactHistoryListP', { historyList });
}

export const heroArtifact: Handlers<'heroArtifact'> = {
  GetHeroArtifactInfo: (_body, { player }) => ({
    heroArtifactList: [...player.gear.relics.values()],
    historyList: relicKinds.all(player),
  }),
  HeroArtifactPutOn({ uuid = '', heroUuid = '' }, context) {
    const { relics } = context.player.gear;
    const relic = demand(relics.get(uuid));
    const before = relic.heroUuid;
    const [replaced] = relics.wornBy(heroOf(context.player, heroUuid).uuid!);
    const heroArtifactList = wear(relics, relic, heroUuid, replaced);
    fit(context, heroUuid, before);
    return { heroArtifactList };
  },
  HeroArtifactPutDown({ uuid = '', heroUuid }, context) {
    const relic = Object.assign(demand(context.player.gear.relics.get(uuid)), { heroUuid: '' });
    fit(context, heroUuid);
    return { heroArtifactList: [relic] };
  },
  HeroArtifactUpGrade({ uuid = '', uuids = [] }, context) {
    const { player, world } = context;
    const { relics } = player.gear;
    const relic = demand(relics.get(uuid));
    const { subType } = relicRow(world, relic.code);
    const table = world.tables.t_hero_artifact_upgrade_costs;
    // A grown relic has no use for food.
    demand(rowAt(table, subType, relic.level ?? 0).exp);
    const copies = (food: string) => demand(relics.get(food)).num! - Number(food === uuid);
    const eaten = use(
      relics,
      uuids.flatMap(food => Array.from({ length: copies(food) }, () => food)),
    );
    const one = relics.split(relic);
    let exp = eaten.reduce((sum, food) => sum + food.num! * feedValue(world, food), 0);
    for (;;) {
      const { exp: need } = rowAt(table, subType, one.level ?? 0);
      if (!need || exp < need) break;
      exp -= need;
      one.level = (one.level ?? 0) + 1;
    }
    relics.settle(Object.assign(one, { isInit: false }));
    fit(context, one.heroUuid);
    return {
      clientCost: { heroArtifacts: relicCosts(eaten) } as gameDef.SClientCost,
      heroArtifactList: [relic, one],
      ...(one !== relic && { newHeroArtifact: one }),
    };
  },
  HeroArtifactBaptize({ uuid }, context) {
    const { player, world } = context;
    const washed = parse(player.gear.relics.get(uuid ?? '')?.baptizeAttr || '{}');
    const isFirst = !Object.keys(washed).length;
    const price = isFirst ? 'HeroArtifactBaptizeActivateCosts' : 'HeroArtifactBaptizeCosts';
    const clientCost = player.spend(parse(world.tables.t_const![price]!.constValue) as Costs);
    const relic = isolate(context, uuid);
    relic.baptizeAttr = wash(world, rowsOpen(world, relic), washed);
    player.gear.relics.settle(relic);
    fit(context, relic.heroUuid);
    return { clientCost, heroArtifact: relic };
  },
  HeroArtifactBaptizeReset({ uuid = '' }, { player, world }) {
    const relic = demand(player.gear.relics.get(uuid));
    const { constValue } = world.tables.t_const!.HeroArtifactBaptizeResetCosts!;
    const clientCost = player.spend(parse(constValue) as Costs);
    relic.newBaptizeAttr = wash(world, Object.keys(parse(relic.baptizeAttr)).length);
    return { clientCost, heroArtifact: relic };
  },
  MakeSureBaptizeReset({ uuid = '', isSure }, context) {
    const { relics } = context.player.gear;
    const relic = demand(relics.get(uuid));
    const recast = demand(relic.newBaptizeAttr);
    if (isSure) relic.baptizeAttr = recast;
    relic.newBaptizeAttr = '';
    relics.settle(relic);
    fit(context, relic.heroUuid);
    return { heroArtifact: relic };
  },
  HeroArtifactCompound({ id, uuidInfos = [], uuid = '' }, context) {
    const { player, world } = context;
    const { relics } = player.gear;
    const before = demand(relics.get(uuid));
    const row = demand(world.tables.t_hero_artifact_compound![before.code!]) as Row;
    demand(row.id === id);
    const wanted = (parse(row.requireList) as [color: number, num: number][]).flatMap(([color, num]) =>
      Array.from({ length: num }, () => color),
    );
    const given = uuidInfos.map(
      ({ artifactUuid = '' }) => relicRow(world, demand(relics.get(artifactUuid)).code).color,
    );
    demand(String(given) === String(wanted));
    demand(before.num! > uuidInfos.filter(({ artifactUuid }) => artifactUuid === uuid).length);
    const clientCost = player.spend(parse(row.costs) as Costs);
    const used = use(
      relics,
      uuidInfos.map(({ artifactUuid }) => artifactUuid),
    );
    clientCost.heroArtifacts = [...relicCosts(used), { artifactUuid: uuid, num: 1 }];
    const { heroUuid, level } = before;
    relics.reduce(uuid, 1);
    const [[, code]] = parse(row.rewards);
    const risen = relics.add(code, 1, {
      heroUuid,
      level,
      isInit: !level && !heroUuid,
    } as gameDef.HeroArtifact);
    if (!relics.has(uuid)) exchangeRelic(player, uuid, risen.uuid!);
    fit(context, heroUuid);
    return { clientCost, clientReward: { heroArtifacts: [risen] } as gameDef.SClientReward };
  },
  HeroArtifactNewUpStar({ uuid = '', uuidInfos = [] }, context) {
    const { player, world } = context;
    const { relics } = player.gear;
    const relic = demand(relics.get(uuid));
    const row = demand(world.tables.t_hero_artifact_upsection_costs![relic.code!]) as Row;
    const used = use(
      relics,
      uuidInfos.map(info => info.uuid),
    );
    const one = relics.split(demand(relics.get(uuid)));
    relics.settle(Object.assign(one, { code: row.nextCode, isInit: false }));
    fit(context, one.heroUuid);
    return {
      clientCost: { heroArtifacts: relicCosts(used) } as gameDef.SClientCost,
      heroArtifactList: [relic, one],
      ...(one !== relic && { newHeroArtifact: one }),
    };
  },
  HeroArtifactRollback({ uuid = '' }, { player, world }) {
    const relic = demand(player.gear.relics.get(uuid));
    const { color, sectionLevel } = relicRow(world, relic.code);
    const price = Object.values(world.tables.t_hero_artifact_rollback!).find(
      row => row.color === color && row.section === sectionLevel,
    );
    const returns = relicReturns(world, relic);
    const clientCost = player.spend(parse(demand(price).costs) as Costs);
    clientCost.heroArtifacts = relicCosts(use(player.gear.relics, [uuid]));
    return { clientCost, clientReward: player.earn(returns), heroArtifactList: [] };
  },
  HeroArtifactRollbackPreview({ uuid = '' }, { player, world }) {
    const returns = relicReturns(world, demand(player.gear.relics.get(uuid)));
    const rewards = returns.map(([type, code, num]) => ({ type, code, num }));
    return { rewardPreview: { rewards } as gameDef.SClientReward };
  },
};

// ---- Treasures

const treasureList = ({ gear }: Player): gameDef.Treasure[] => [...gear.treasures.values()];

export const treasure: Handlers<'treasure'> = {
  GetTreasureInfo: (_body, { player }) => ({ treasureList: treasureList(player) }),
  /** Each hero grows its own: the first time there is none to name. */
  TreasurePutOn({ uuid, heroUuid = '' }, context) {
    const { player, world } = context;
    const { treasures } = player.gear;
    demand(!treasures.wornBy(heroOf(player, heroUuid).uuid!).length);
    if (uuid) demand(treasures.get(uuid)).heroUuid = heroUuid;
    else treasures.add(Object.values(world.tables.t_treasure!)[0]!.code!, 1, { heroUuid, jewelLevel: '{}' });
    fit(context, heroUuid);
    return { treasureList: treasureList(player) };
  },
  TreasurePutDown({ uuid = '', heroUuid }, context) {
    demand(context.player.gear.treasures.get(uuid)).heroUuid = '';
    fit(context, heroUuid);
    return { treasureList: treasureList(context.player) };
  },
  TreasureInlayUpGrade({ uuid = '', type = 0 }, context) {
    const { player, world } = context;
    const one = demand(player.gear.treasures.get(uuid));
    const levels = parse(one.jewelLevel) as Record<number, number>;
    const level = (levels[type] ?? 0) + 1;
    const unlock = demand(world.tables.t_treasure_jewel_unlock![type]) as Row;
    demand(heroOf(player, one.heroUuid).level! >= unlock.unlockLevel);
    const rows: Row[] = Object.values(world.tables.t_treasure_jewel_upgrade!);
    const { costs } = demand(rows.find(row => row.type === type && row.level === level));
    const clientCost = player.spend(parse(costs) as Costs);
    one.jewelLevel = JSON.stringify({ ...levels, [type]: level });
    player.gear.treasures.settle(one);
    fit(context, one.heroUuid);
    return { clientCost, treasure: one };
  },
};

// ---- Skins

const wearSkin =
  (isOn: boolean) =>
  ({ uuid = '', heroUuid = '' }: { uuid?: string; heroUuid?: string }, context: Context) => {
    const { player, world } = context;
    const skin = demand(player.gear.skins.get(uuid));
    const hero = heroOf(player, heroUuid);
    demand(world.tables.t_hero_derma![skin.code!]!.subType === rowOf(hero).subType);
    const before = player.heroes.get(skin.heroUuid ?? '');
    if (before) before.dermaCode = 0;
    const replaced = player.gear.skins.wornBy(heroUuid);
    for (const other of replaced) other.heroUuid = '';
    skin.heroUuid = isOn ? heroUuid : '';
    hero.dermaCode = isOn ? skin.code! : 0;
    fit(context, heroUuid, before?.uuid);
    return { dermaList: [...replaced, skin] };
  };

export const heroDerma: Handlers<'heroDerma'> = {
  GetHeroDermaInfo: (_body, { player }) => ({
    dermaList: [...player.gear.skins.values()],
    historyList: [...player.gear.skins.history].map(code => ({ code, num: 1, dt: now() })),
  }),
  HeroDermaActivate({ code = 0 }, { player, world }) {
    const { costs } = demand(world.tables.t_hero_derma![code]) as Row;
    demand(!player.gear.skins.history.has(code));
    const clientCost = player.spend(parse(costs) as Costs);
    player.gear.skins.add(code);
    return { clientCost };
  },
  HeroDermaPutOn: wearSkin(true),
  HeroDermaPutDown: wearSkin(false),
};

// ---- All at once

const byWorth = (a: { fightCap?: number }, b: { fightCap?: number }) => b.fightCap! - a.fightCap!;

/** The best piece that lies free for each place, if it is better than what the hero has there. */
function dressBest({ player, world }: Context, heroUuid: string): gameDef.HeroArtifact[] {
  const { equipment, relics } = player.gear;
  const better = <T extends Wearable & { fightCap?: number }>(
    stacks: Stacks<T>,
    isFit: (thing: T) => boolean,
  ) => {
    const [worn] = stacks.wornBy(heroUuid).filter(isFit);
    const [best] = stacks.wornBy('').filter(isFit).sort(byWorth);
    return best && best.fightCap! > (worn?.fightCap ?? 0) ? wear(stacks, best, heroUuid, worn) : [];
  };
  for (const slot of [1, 2, 3, 4]) better(equipment, piece => slotOf(world, piece) === slot);
  return better(relics, ({ code }) => relicRow(world, code).type === 1);
}

const outfit = (context: Context, heroUuid: string, heroArtifactList: gameDef.HeroArtifact[]) => {
  const { player } = context;
  fit(context, heroUuid);
  return {
    hero: heroOf(player, heroUuid),
    heroEquipList: equipList(player),
    heroArtifactList,
    treasureList: treasureList(player),
  };
};

export const outfits: Handlers<'hero'> = {
  HeroOneKeyPutOn: ({ uuid = '' }, context) => outfit(context, uuid, dressBest(context, uuid)),
  /** Treasures grow with their heroes and stay. */
  HeroOneKeyPutDown({ uuid = '' }, context) {
    const { equipment, relics } = context.player.gear;
    const worn = relics.wornBy(heroOf(context.player, uuid).uuid!);
    for (const thing of [...equipment.wornBy(uuid), ...worn]) thing.heroUuid = '';
    return outfit(context, uuid, worn);
  },
};

const setLock =
  (isLocked: boolean) =>
  ({ type, uuid = '' }: { type?: number; uuid?: string }, { player }: Context) => {
    const { equipment, relics } = player.gear;
    if (type === 8) return { heroEquip: Object.assign(demand(equipment.get(uuid)), { isLocked }) };
    if (type === 9) return { heroArtifact: Object.assign(demand(relics.get(uuid)), { isLocked }) };
    return { hero: Object.assign(heroOf(player, uuid), { isLocked }) };
  };

export const lock: Handlers<'lock'> = { Lock: setLock(true), Unlock: setLock(false) };

/** After a request that has cost heroes, their gear lies in the bag. */
export function tellGear({ player, push }: Context): void {
  const { gear } = player;
  if (!gear.hasMoved) return;
  gear.hasMoved = false;
  push('heroEquip.HeroEquipInfoP', { heroEquipList: equipList(player) });
  push('heroArtifact.HeroArtifactInfoP', { heroArtifactList: gear.relics.wornBy('') });
  push('treasure.TreasureInfoP', { treasureList: treasureList(player) });
}
