import type { TableName, Triple } from '../../src/data/tables.ts';
import { EEntityType } from '../../src/data/enums/economy.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { ShopType as S } from '../../src/data/enums/shop.ts';
import { happenings, riskGoods } from './risk.ts';
import { json, numbered, type Tables } from './table.ts';

const types: readonly unknown[] = Object.values(EEntityType);

/** All [entity type, code, amount] within lists, records and cells with JSON text. */
export function things(value: unknown): Triple[] {
  if (typeof value === 'string') return /^[[{]/.test(value) ? things(JSON.parse(value)) : [];
  if (!value || typeof value !== 'object') return [];
  const isThing = Array.isArray(value) && value.length === 3 && value.every(Number.isInteger);
  if (isThing) return types.includes(value[0]) && value[1] ? [value as unknown as Triple] : [];
  return Object.values(value).flatMap(things);
}

type Place = readonly [desc: string, module: number, gifts: unknown];

/** Where things are earned: what players read, where it leads, and what is paid there. The best come first. */
function placesIn(tables: Tables): readonly Place[] {
  const rewards = (...names: readonly TableName[]) =>
    names
      .flatMap(name => Object.values(tables[name]!))
      .flatMap(row => Object.entries(row).filter(([cell]) => /reward|gift/i.test(cell)));
  const shop = (type: S) =>
    Object.values(tables.t_shop!)
      .filter(goods => goods.type === type)
      .map(({ reward }) => reward);
  /** Tasks bring it, and many of them are done there. */
  const bookExperience = [2, 5, 1];
  const onTheMap = [
    ...Object.values(happenings).map(({ rewards: own }) => own),
    ...Object.values(riskGoods).map(({ reward }) => reward),
  ];
  return [
    ['商城充值', MODULE.Recharge, [[1, 1, 1], rewards('t_vip_upgrade')]],
    ['矮人宝藏', MODULE.TouchGoldHand, rewards('t_touchGoldHand_rewards')],
    // Friends give each other points; what is decomposed is worth what it took.
    ['好友赠送', MODULE.Friend, [[1, 11, 1]]],
    [
      '分解英雄',
      MODULE.Decompose,
      [
        [1, 12, 1],
        [3, 30_000_046, 1],
      ],
    ],
    ['分解装备', MODULE.DecomposeEquip, [[3, 30_000_027, 1]]],
    ['主线冒险', MODULE.Risk, [onTheMap, rewards('t_risk_mine'), bookExperience]],
    ['永恒之塔', MODULE.Champion, rewards('t_champion', 't_champion_achievement')],
    ['每日副本', MODULE.DailyFortress, rewards('t_daily_stage')],
    ['深渊巢穴', MODULE.AbyssLair, rewards('t_abyssLair', 't_abyssLair_box')],
    ['远征', MODULE.Expedition, rewards('t_expedition', 't_expedition_achievement')],
    ['组队副本', MODULE.TeamExpedition, rewards('t_team_expedition', 't_team_rewards')],
    ['风暴战场', MODULE.StormWar, rewards('t_storm_war_creep', 't_storm_war_rewards')],
    ['部落争霸', MODULE.TribeBattle, rewards('t_tribeBattle_achieveRewards')],
    ['矿战', MODULE.Manor, [rewards('t_manor'), shop(S.ShopTypeManor)]],
    ['竞技场', MODULE.Arena, [[1, 3, 1]]],
    ['巅峰竞技场', MODULE.PeakWar, [rewards('t_peakWar_daily_rewards'), shop(S.ShopTypePeakWar)]],
    ['排位赛', MODULE.WorldKing, rewards('t_world_king_rewards')],
    ['竞技商店', MODULE.ShopArean, shop(S.ShopTypeArena)],
    ['远征商店', MODULE.ShopExpedition, shop(S.ShopTypeExpedition)],
    ['组队商店', MODULE.ShopTeamExpedition, shop(S.ShopTypeTeamExpedition)],
    ['分解商店', MODULE.ShopDecompose, shop(S.ShopTypeDecompose)],
    ['公会商店', MODULE.GuildShop, shop(S.ShopTypeGuild)],
    ['公会农场', MODULE.TopFarm, [rewards('t_topFarm_fruit'), shop(S.ShopTypeTopFarm)]],
    ['公会采集', MODULE.GuildCollect, rewards('t_guild_collect')],
    ['公会首领', MODULE.GuildBoss, rewards('t_guild_boss')],
    ['神秘商店', MODULE.ShopMystical, shop(S.ShopTypeRefresh)],
    ['时空之门', MODULE.StarDoor, [[1, 13, 1]]],
    ['英雄召唤', MODULE.HeroGaCha, [bookExperience, rewards('t_gashapon_times')]],
    ['每日任务', MODULE.Task, rewards('t_task')],
  ];
}

/** More would not fit on the card of a thing. */
const SHOWN = 4;

/** Each thing leads to the places that pay it. */
export function wayTables(tables: Tables): Tables {
  const places = placesIn(tables);
  const ways = new Map<string, Set<number>>();
  for (const [index, [, , gifts]] of places.entries())
    for (const [type, code] of things(gifts)) {
      const key = `${type},${code}`;
      ways.set(key, (ways.get(key) ?? new Set()).add(index + 1));
    }
  return {
    t_way: numbered(places.map(([desc, moduleId]) => ({ desc, moduleId }))),
    t_main_way: numbered(
      [...ways].map(([key, way]) => {
        const [entityType, code] = key.split(',').map(Number) as [number, number];
        return { code, entityType, way: json([...way].slice(0, SHOWN)) };
      }),
    ),
  };
}
