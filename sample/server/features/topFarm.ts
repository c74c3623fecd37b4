/*
 * Runs a field of plots that all members of a guild share, with its buildings, market and
 * research. Handlers fetch the one Farm of the player's guild through farmOf, check, take the
 * price, change the farm and then tell the members who are online. Members nobody plays keep the
 * field busy through a repeating call of live. Harvests left too long move into kept when the
 * player opens the farm, and GetAutoCollectReward pays them out.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { TopFarmBuild, TopFarmWork } from '../../../src/data/enums/guild.ts';
import { EGuildPositionType as Position } from '../../../src/data/enums/guild.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { Pushes, topFarm as wire, topFarmResearch as research } from '../../../src/gen/messages.ts';
import { tables } from '../../tables/index.ts';
import { guildOf, type Guild } from '../guilds.ts';
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { shop } from './shop.ts';
import { now } from '../days.ts';
import { every, perDay } from '../life.ts';

/** Chores that a member may do in a day. */
const WORK_TIMES = 12;
/** Seconds after which the harvest is brought in for the player. */
const PATIENCE = 3600;
/** How often there is a surprise. */
const LUCK = 0.12;

type Plot = Required<wire.LandInfo>;
/**
 * An empty or missing cell reads as an empty list. The type is only asserted, so a cell of another
 * shape goes unnoticed here.
 */
const parse = <T = Triple[]>(cell: unknown): T => JSON.parse(String(cell || '[]'));
/**
 * Gives undefined for an empty list in spite of its type; helper relies on that.
 */
const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;
const seeds = Object.values(tables.t_topFarm_seed!);
const common = seeds.slice(0, 6);

/**
 * A playerId of 0 marks a plot as empty. Each call makes a new stealList, so plots never share
 * one.
 */
const free = (pos: number): Plot => ({
  pos,
  playerId: 0,
  plantDt: 0,
  seedCode: 0,
  nEvent: 0,
  stealList: [],
});

/**
 * The state of one guild's farm. Plots are numbered from 1 without gaps, skills maps a research
 * type to its learned level, and ripeness is worked out from plantDt whenever it is asked for.
 */
class Farm {
  readonly levels = { farmLevel: 1, marketLevel: 1, researchLevel: 1, collectLevel: 1 };
  readonly skills: Record<number, number> = {};
  resetNum = 1;
  readonly plots: Plot[] = [];

  constructor(readonly guild: Guild) {
    // A guild of level 5 starts with farm 5, market 3 and research 3; one of level 1 starts with 1
    // everywhere. This happens once, so later guild levels do not raise the buildings.
    this.levels.farmLevel = Math.min(8, guild.level);
    this.levels.marketLevel = this.levels.researchLevel = Math.max(1, guild.level - 2);
    // Needs farmLevel to be set, since that decides how many plots are opened.
    this.clear();
    // Its members have been at work for a while.
    for (const plot of this.plots) {
      const owner = this.helper();
      if (!owner || Math.random() < 0.35) continue;
      this.plant(plot, owner, pick(common).code!);
      // Moves the planting back by up to 1.4 times the growing time. With 1000 seconds that is 0
      // to 1399, so about two in seven of these plots are ripe at once. The seed must be planted
      // first, as durationOf reads it.
      plot.plantDt -= Math.floor(Math.random() * 1.4 * this.durationOf(plot));
    }
  }

  /** One of the members who are not played by anybody. */
  helper(): number | undefined {
    return pick([...this.guild.members.keys()].filter(id => id > 20_000));
  }

  /** Opens the plots that the farm's level allows. */
  clear(): void {
    const { land = 0 } = tables.t_topFarm_farm![this.levels.farmLevel]!;
    // Only adds plots: going from 4 to 6 appends positions 5 and 6 and leaves what grows on the
    // others alone.
    while (this.plots.length < land) this.plots.push(free(this.plots.length + 1));
  }

  plant(plot: Plot, playerId: number, seedCode: number): void {
    // About six plantings in ten draw an event; 0 means that there is no chore to do.
    const nEvent = Math.random() < 0.6 ? pick(Object.values(TopFarmWork)) : 0;
    Object.assign(plot, { playerId, seedCode, nEvent, plantDt: now(), stealList: [] });
  }

  durationOf({ seedCode }: Plot): number {
    const { ripeTime = 0 } = tables.t_topFarm_seed![seedCode] ?? {};
    // A row counts only if it is the level now learned for its type. The ratio is in thousandths:
    // 3600 seconds with a ratio of 100 become 3240.
    const faster = Object.values(tables.t_topFarm_research_skill!).find(
      ({ type, level, ripeTimeRatio }) => ripeTimeRatio && this.skills[type!] === level,
    );
    return Math.floor((ripeTime * (1000 - (faster?.ripeTimeRatio ?? 0))) / 1000);
  }

  isRipe(plot: Plot): boolean {
    return plot.playerId > 0 && now() - plot.plantDt >= this.durationOf(plot);
  }

  /** What other members do while somebody looks. */
  live(): boolean {
    const helper = this.helper();
    // One random plot takes at most one step per call. Plots of ids up to 20,000 are never
    // harvested or tended here, so players keep theirs. The result says whether anything changed
    // and needs telling.
    const plot = pick(this.plots);
    if (!helper) return false;
    if (!plot.playerId) this.plant(plot, helper, pick(common).code!);
    else if (plot.playerId > 20_000 && this.isRipe(plot)) Object.assign(plot, free(plot.pos));
    else if (plot.nEvent && plot.playerId > 20_000) plot.nEvent = 0;
    else return false;
    return true;
  }
}

/**
 * Farms hang on the guild object and are made when a member first needs one; they last no longer
 * than that object.
 */
const farms = new WeakMap<Guild, Farm>();
const choresOf = perDay(() => ({ left: WORK_TIMES }));
/** Harvests that were brought in for players. */
const kept = new WeakMap<Player, Triple[]>();

function farmOf({ id }: Player): Farm {
  const guild = guildOf(id);
  if (!guild) throw new Refusal(Refused.guild);
  let farm = farms.get(guild);
  if (!farm) farms.set(guild, (farm = new Farm(guild)));
  return farm;
}

/** All members of the guild see what one of them does. */
function tell<Name extends keyof Pushes>({ guild }: Farm, name: Name, body: Partial<Pushes[Name]>): void {
  for (const id of guild.members.keys()) online.get(id)?.push(name, body);
}

const tellField = (farm: Farm): void => tell(farm, 'topFarm.LandChangeP', { land: farm.plots });

every(9, () => {
  // The set keeps a guild with several members online from getting several turns. Looking in farms
  // directly, not through farmOf, leaves guilds without a farm as they are.
  for (const guild of new Set([...online.keys()].flatMap(id => guildOf(id) ?? []))) {
    const farm = farms.get(guild);
    if (farm?.live()) tellField(farm);
  }
});

function plotAt(farm: Farm, pos: number | undefined): Plot {
  const plot = farm.plots.find(other => other.pos === pos);
  if (!plot) throw new Refusal(Refused.parameter);
  return plot;
}

function mustLead({ guild }: Farm, { id }: Player): void {
  if (guild.members.get(id)!.position < Position.EGuildPositionTypeVicePresident)
    throw new Refusal(Refused.position);
}

/**
 * Takes only the player's own plots that have been ripe for PATIENCE: a seed of 600 seconds is
 * brought in 4200 seconds after planting. The crop has to be read before free wipes seedCode. What
 * is held piles up over several calls until GetAutoCollectReward fetches it.
 */
function bringIn(farm: Farm, player: Player): string {
  const held = kept.get(player) ?? [];
  for (const plot of farm.plots) {
    if (plot.playerId !== player.id || now() - plot.plantDt < farm.durationOf(plot) + PATIENCE) continue;
    held.push(...parse(tables.t_topFarm_seed![plot.seedCode]!.crop));
    Object.assign(plot, free(plot.pos));
  }
  kept.set(player, held);
  return held.length ? JSON.stringify(held) : '';
}

const buildings = {
  [TopFarmBuild.Farm]: ['farmLevel', 't_topFarm_farm'],
  [TopFarmBuild.Market]: ['marketLevel', 't_topFarm_market'],
  [TopFarmBuild.Research]: ['researchLevel', 't_topFarm_research'],
} as const;

const isSurprise = (): boolean => Math.random() < LUCK;

export const topFarm: Handlers<'topFarm'> = {
  GetTopFarmInfo(_body, { player }) {
    const farm = farmOf(player);
    const autoCollect = bringIn(farm, player);
    const { plots: land, levels: buildLevel } = farm;
    return { land, buildLevel, workTimes: choresOf(player).left, money: player.money[17]!, autoCollect };
  },
  Plant({ pos, code = 0 }, { player }) {
    const farm = farmOf(player);
    const plot = plotAt(farm, pos);
    const own = farm.plots.filter(({ playerId }) => playerId === player.id).length;
    const most = Number(tables.t_const!.TopFarmPlayerLandCount!.constValue);
    // All checks come before spend, so a refused planting costs nothing.
    if (plot.playerId || !tables.t_topFarm_seed![code] || own >= most) throw new Refusal(Refused.condition);
    const clientCost = player.spend([[3, code, 1]]);
    farm.plant(plot, player.id, code);
    tellField(farm);
    return { clientCost };
  },
  Collect({ pos }, { player }) {
    const farm = farmOf(player);
    const plot = plotAt(farm, pos);
    // A guest may take from a planting once. The owner is never on the list, because an own
    // harvest frees the plot.
    if (!farm.isRipe(plot) || plot.stealList.includes(player.id)) throw new Refusal(Refused.condition);
    const isOwn = plot.playerId === player.id;
    const [[type, code, num] = [0, 0, 0]] = parse(tables.t_topFarm_seed![plot.seedCode]!.crop);
    const eventFlag = isOwn && isSurprise();
    // Guests leave most of it to the owner.
    const rewards: Triple[] = [[type, code, isOwn ? num : 1], ...(eventFlag ? [[1, 1, 10] as Triple] : [])];
    // Comes after the crop and the ripeness were read, as free resets both seed and planting time.
    if (isOwn) Object.assign(plot, free(plot.pos));
    else plot.stealList = [...plot.stealList, player.id];
    player.count(TaskSubType.TopFarmCollectTime);
    tellField(farm);
    return { clientReward: player.earn(rewards), land: farm.plots, eventFlag };
  },
  UpGradeBuild({ id }, { player }) {
    const farm = farmOf(player);
    mustLead(farm, player);
    const [level, table] = buildings[id as keyof typeof buildings] ?? [];
    // An unknown id leaves level undefined, and a missing next row means that the building is at
    // its highest level; both are refused.
    if (!level || !tables[table]![farm.levels[level] + 1]) throw new Refusal(Refused.parameter);
    // The price stands in the row of the present level: going from 3 to 4 costs what row 3 says.
    const clientCost = player.spend(parse(tables[table]![farm.levels[level]]!.costs));
    farm.levels[level]++;
    farm.clear();
    tellField(farm);
    tell(farm, 'topFarm.BuildLevelChangeP', { buildLevel: farm.levels });
    return { clientCost, buildLevel: farm.levels };
  },
  FarmWork({ id, pos }, { player }) {
    const farm = farmOf(player);
    const plot = plotAt(farm, pos);
    const own = choresOf(player);
    // The check of id keeps a request with 0 from matching a plot without an event and using up a
    // chore.
    if (!id || plot.nEvent !== id || !own.left) throw new Refusal(Refused.condition);
    own.left--;
    plot.nEvent = 0;
    tellField(farm);
    const clientReward = player.earn([
      [1, 18, 6],
      [1, 4, 2],
    ]);
    return { workTimes: own.left, clientReward };
  },
  GetAutoCollectReward(_body, { player }) {
    const held = kept.get(player) ?? [];
    // Forgotten before it is paid, so a second call earns an empty list.
    kept.delete(player);
    return { clientReward: player.earn(held) };
  },
  GetShopInfo: (body, context) => shop.GetShopInfo!(body, context) as object,
  Buy: (body, context) => shop.Buy!(body, context) as object,
  ExChange({ code = 0, num = 0 }, { player }) {
    const farm = farmOf(player);
    const row = tables.t_topFarm_fruit![code];
    if (!row || num < 1) throw new Refusal(Refused.parameter);
    const clientCost = player.spend([[3, code, num]]);
    // The market's bonus is in thousandths and applies only to rows without a flag. Ten fruits at
    // 5 with a bonus of 50 bring 52, rounded down from 52.5.
    const more = row.flag ? 0 : tables.t_topFarm_market![farm.levels.marketLevel]!.upPercent!;
    const [[type, money, price] = [0, 0, 0]] = parse(row.rewards);
    const eventFlag = isSurprise();
    const rewards: Triple[] = [[type, money, Math.floor((price * num * (1000 + more)) / 1000)]];
    if (eventFlag) rewards.push([3, pick(seeds).code!, 2]);
    return { clientCost, clientReward: player.earn(rewards), eventFlag };
  },
};

const infoOf = ({ resetNum, skills }: Farm): research.ResearchSkillInfo => ({
  resetNum,
  skills: JSON.stringify(skills),
});

const levelsOf = (type: number) =>
  Object.values(tables.t_topFarm_research_skill!).filter(row => row.type === type);

export const topFarmResearch: Handlers<'topFarmResearch'> = {
  GetTopFarmResearchInfo: (_body, { player }) => ({ info: infoOf(farmOf(player)) }),
  LearnResearchSkill({ type = 0 }, { player }) {
    const farm = farmOf(player);
    mustLead(farm, player);
    // The learned level serves as the index of the next row: at level 2, index 2 is the third row.
    // This needs each type's rows to stand in level order, starting at 1.
    const next = levelsOf(type)[farm.skills[type] ?? 0];
    if (!next || next.condition! > farm.levels.researchLevel) throw new Refusal(Refused.condition);
    const clientCost = player.spend(parse(next.costs));
    farm.skills[type] = next.level!;
    tell(farm, 'topFarmResearch.TopFarmResearchInfoP', { info: infoOf(farm) });
    return { clientCost, info: infoOf(farm) };
  },
  ResetResearchSkill({ tab }, { player }) {
    const farm = farmOf(player);
    mustLead(farm, player);
    const prices = Object.values(tables.t_topFarm_research_skill_reset!);
    // The first reset takes the first price; once the prices run out, the last one is used again.
    const clientCost = player.spend(parse((prices[farm.resetNum - 1] ?? prices.at(-1)!).costs));
    // Lists every row paid for on this tab: a type at level 3 yields its first three rows. They
    // are gathered before the skills are deleted, because the refund is summed from them.
    const learned = Object.entries(farm.skills).flatMap(([type, level]) =>
      levelsOf(Number(type))
        .filter(row => row.tab === tab)
        .slice(0, level),
    );
    for (const { type } of learned) delete farm.skills[type!];
    farm.resetNum++;
    tell(farm, 'topFarmResearch.TopFarmResearchInfoP', { info: infoOf(farm) });
    // Adds up the amounts alone, whatever the cost entries name: 20, 30 and 40 give back 90 of one
    // currency.
    const paid = learned.flatMap(({ costs }) => parse(costs)).reduce((sum, [, , num]) => sum + num, 0);
    return { clientCost, clientReward: player.earn(paid ? [[1, 18, paid]] : []), info: infoOf(farm) };
  },
};
