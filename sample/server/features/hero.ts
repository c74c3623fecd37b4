import { clock } from '../../../src/engine/clock.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { gameDef, hero as messages } from '../../../src/gen/messages.ts';
import type { Context, Handlers } from '../handlers.ts';
import { heroCode } from '../../tables/heroes.ts';
import { dress, parse, rowOf, settle } from '../heroes.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { now } from '../days.ts';

type Costs = [type: number, code: number, num: number][];

export function heroOf(player: Player, uuid = ''): gameDef.Hero {
  const hero = player.heroes.get(uuid);
  if (!hero) throw new Refusal(Refused.parameter);
  return hero;
}

/** A row must exist and its conditions hold, or the request is refused. */
function demand<T>(value: T | undefined | false): T {
  if (!value) throw new Refusal(Refused.unusable);
  return value;
}

const familyRow = (table: Record<string, any>, subType: number, cell: string, value: number) =>
  demand(Object.values(table).find(row => row.subType === subType && row[cell] === value));

/** Heroes given as material go for ever. */
export function consume(player: Player, uuids: readonly string[]): string[] {
  const heroes = uuids.map(uuid => heroOf(player, uuid));
  if (new Set(uuids).size < uuids.length || heroes.some(({ pos, isLocked }) => pos || isLocked))
    throw new Refusal(Refused.parameter);
  for (const uuid of uuids) {
    player.heroes.delete(uuid);
    player.gear.leave(uuid);
  }
  return [...uuids];
}

/** After the reply, as the real server does: the digits fly when the numbers have changed. */
export function tellPower({ player, push }: Context): void {
  const { id: playerId, name, level, exp, fightCap } = player;
  clock.setTimeout(() => push('playerInfo.PlayerInfoP', { playerId, name, level, exp, fightCap, source: 0 }));
}

/** Kinds of things that players have ever had. Their clients ask for all at the login, and then hear of new ones. */
export class Kinds {
  /** How many each player's client knows of. */
  readonly #told = new WeakMap<Player, number>();

  constructor(private readonly kindsOf: (player: Player) => ReadonlySet<number>) {}

  all(player: Player): messages.HeroHistoryInfo[] {
    this.#told.set(player, 0);
    return this.news(player);
  }

  news(player: Player): messages.HeroHistoryInfo[] {
    const kinds = [...this.kindsOf(player)];
    const fresh = kinds.slice(this.#told.get(player) ?? Infinity);
    if (fresh.length) this.#told.set(player, kinds.length);
    return fresh.map(code => ({ code, num: 1, dt: now() }));
  }
}

const kinds = new Kinds(player => player.heroHistory);

export function tellHeroHistory({ player, push }: Context): void {
  const historyList = kinds.news(player);
  if (historyList.length) push('hero.HeroHistoryListP', { historyList });
}

function raise(context: Context, hero: gameDef.Hero, changes: Partial<gameDef.Hero>): gameDef.Hero {
  settle(Object.assign(hero, changes));
  tellPower(context);
  return hero;
}

/** Copies of the hero, and what its levels have taken. */
const returnsOf = (hero: gameDef.Hero): Costs => [
  [4, heroCode(rowOf(hero).subType), hero.starLevel! - 5],
  [3, 30_000_001, 30 * hero.level!],
  [3, 30_000_002, 10 * (hero.sectionLevel! + 1)],
];

const needed = (slots: readonly unknown[]): number =>
  slots.reduce<number>((sum, cell) => {
    const [kind, wanted] = parse(cell);
    return sum + (kind === 1 ? wanted[0][2] : (wanted?.at(-1) ?? 0));
  }, 0);

function materialsFor(player: Player, row: Record<string, any>, infos: readonly messages.SlotUuidInfo[]) {
  const { oneSlotCosts, twoSlotCosts, threeSlotCosts, fourSlotCosts } = row;
  if (infos.length !== needed([oneSlotCosts, twoSlotCosts, threeSlotCosts, fourSlotCosts]))
    throw new Refusal(Refused.parameter);
  const clientCost = player.spend(parse(row.fiveSlotCosts)[1] as Costs);
  clientCost.heroUuids = consume(
    player,
    infos.map(({ uuid = '' }) => uuid),
  );
  return clientCost;
}

export const hero: Handlers<'hero'> = {
  GetHeroInfo: (_body, { player }) => ({
    heroList: [...player.heroes.values()],
    historyList: kinds.all(player),
    resonateList: [],
  }),

  HeroUpGrade({ uuid, num = 1 }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const level = hero.level!;
    const section = world.tables.t_hero_section![hero.sectionLevel! + 1]?.level ?? Infinity;
    const { subType, maxLevel } = rowOf(hero);
    const guardian = Object.values(world.tables.t_hero_defend!).find(
      row => row.subType === subType && row.level === hero.defendLevel,
    );
    demand(level + num <= Math.min(section, guardian?.maxLevel ?? maxLevel));
    const costs = parse(world.tables.t_hero_upgrade_costs![level]!.costs) as Costs;
    const clientCost = player.spend(costs, num);
    player.count(TaskSubType.HeroUpGradeTimes, num);
    return { clientCost, hero: raise(context, hero, { level: level + num }) };
  },

  HeroPutOn({ uuid, pos = 0 }, context) {
    const { player } = context;
    const hero = heroOf(player, uuid);
    const before = [...player.heroes.values()].find(other => other.pos === pos);
    const free = [1, 2, 3, 4, 5, 6].find(
      place => ![...player.heroes.values()].some(({ battlePos }) => battlePos === place),
    );
    const battlePos = before?.battlePos ?? hero.battlePos ?? 0;
    if (before) Object.assign(before, { pos: hero.pos, battlePos: hero.battlePos });
    Object.assign(hero, { pos, battlePos: battlePos || free || 0 });
    if (before && before !== hero) {
      player.gear.exchange(before.uuid!, hero.uuid!);
      for (const one of [before, hero]) dress(one, player.gear.attributesFor(one.uuid!));
    }
    tellPower(context);
    return { heroList: before && before !== hero ? [before, hero] : [hero] };
  },

  HeroChangeFormation({ formation }, { player }) {
    const places = Object.entries(parse(formation) as Record<string, string>);
    return {
      heroList: places.map(([battlePos, uuid]) =>
        Object.assign(heroOf(player, uuid), { battlePos: Number(battlePos) }),
      ),
    };
  },

  HeroUpStar({ uuid, uuidInfos }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const row = demand(world.tables.t_hero_upstar_costs![hero.code!]);
    demand(player.level >= row.level!);
    const clientCost = materialsFor(player, row, uuidInfos ?? []);
    player.heroHistory.add(row.nextCode!);
    return { clientCost, hero: raise(context, hero, { code: row.nextCode! }) };
  },

  UpHeroDefend({ uuid, uuidInfos }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const defendLevel = hero.defendLevel! + 1;
    const row = familyRow(world.tables.t_hero_defend!, rowOf(hero).subType, 'level', defendLevel);
    return {
      clientCost: materialsFor(player, row, uuidInfos ?? []),
      hero: raise(context, hero, { defendLevel }),
    };
  },

  HeroUpSection({ uuid }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const sectionLevel = hero.sectionLevel! + 1;
    const row = demand(world.tables.t_hero_section![sectionLevel]);
    demand(hero.level === row.level);
    return {
      clientCost: player.spend(parse(row.costs) as Costs),
      hero: raise(context, hero, { sectionLevel }),
    };
  },

  HeroResonate({ uuid, order = 0 }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const row = familyRow(world.tables.t_hero_resonate!, rowOf(hero).subType, 'order', order);
    demand((parse(row.heroId) as number[]).every(code => player.heroHistory.has(code)));
    const resonate = [...new Set([...hero.resonate, order])];
    return { hero: raise(context, hero, { resonate }), resonateList: [] };
  },

  HeroPractice({ uuid }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const practiceLevel = hero.practiceLevel! + 1;
    const row = familyRow(world.tables.t_hero_practice!, rowOf(hero).subType, 'order', practiceLevel);
    return {
      clientCost: player.spend(parse(row.costs) as Costs),
      hero: raise(context, hero, { practiceLevel }),
    };
  },

  UnlockHeroResonate({ uuid, level = 0, uuids }, context) {
    const { player, world } = context;
    const hero = heroOf(player, uuid);
    const row = familyRow(world.tables.t_hero_resonate_level!, rowOf(hero).subType, 'level', level);
    demand(uuids?.length === row.selfNum);
    const clientCost = player.spend(parse(row.costs) as Costs);
    clientCost.heroUuids = consume(player, uuids!);
    const resonateLevelList = [...hero.resonateLevelList, level];
    return { clientCost, hero: raise(context, hero, { resonateLevelList }) };
  },

  HeroRollback({ uuid }, { player, world }) {
    const hero = heroOf(player, uuid);
    const { costs } = demand(world.tables.t_hero_rollback![hero.starLevel!]);
    const clientCost = player.spend(parse(costs) as Costs);
    clientCost.heroUuids = consume(player, [hero.uuid!]);
    return { clientCost, clientReward: player.earn(returnsOf(hero)) };
  },

  HeroRollbackPreview({ uuid }, { player }) {
    const rewards = returnsOf(heroOf(player, uuid)).map(([type, code, num]) => ({ type, code, num }));
    return { rewardPreview: { rewards } as gameDef.SClientReward };
  },

  ActiveArtifactResonate({ uuid, color = 0 }, context) {
    const hero = heroOf(context.player, uuid);
    return { hero: raise(context, hero, { artifactResonate: [...hero.artifactResonate, color] }) };
  },
};
