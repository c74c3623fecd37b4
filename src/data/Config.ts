import { wallClock, weekdayOf } from './calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { clock, guard } from '../engine/clock.ts';
import { parseJson } from '../engine/json.ts';
import { resources } from '../engine/resources.ts';
import { openZip, type Zip } from '../engine/zip.ts';
import { readCell } from './cells.ts';
import type { Constants } from './constants.ts';
import { EActivityType } from './enums/EActivityType.ts';
import { VestageEventType } from './enums/dungeon.ts';
import { MODULE } from './enums/MODULE.ts';
import { SWITCH } from './enums/SWITCH.ts';
import { TABLES, WHOLE_TABLES, type NoCells, type Row, type Table, type TableName } from './tables.ts';

interface Progress {
  itemsLoaded: number;
  itemsTotal: number;
}

const ARCHIVE = 'config_all_zip';
/** Each table takes two. */
const STEPS_A_FRAME = 6;
/** Milliseconds of a frame after which the next table waits: the loading screen must go on moving. */
const FRAME_SHARE = 8;

const pack: { [Name in TableName]?: Table<Name> } = {};
const custom: { championMaxLayer?: number; baptizeColor?: number } = {};

// ---- Looking rows up. Screens ask the same questions for each of their rows, so tables are indexed by cell.

/** Columns with the values that they must have. */
type Cells<R> = { [Column in keyof R]?: string | number | undefined };

const indexes = new WeakMap<object, Map<string, Map<string, unknown[]>>>();

function indexOf(table: object, cell: string): Map<string, unknown[]> {
  let ofTable = indexes.get(table);
  if (!ofTable) indexes.set(table, (ofTable = new Map()));
  let index = ofTable.get(cell);
  if (!index) {
    ofTable.set(cell, (index = new Map()));
    for (const row of Object.values(table)) {
      const key = String(row[cell]);
      const rows = index.get(key);
      if (rows) rows.push(row);
      else index.set(key, [row]);
    }
  }
  return index;
}

const tableOf = <Name extends TableName>(name: Name): Table<Name> => pack[name] ?? ({} as Table<Name>);

const listOf = <Name extends TableName>(name: Name): Row<Name>[] => Object.values(tableOf(name));

const rowOf = <Name extends TableName>(name: Name, key: string | number | undefined): Row<Name> | undefined =>
  key === undefined ? undefined : tableOf(name)[key];

/** Rows whose cells hold these values, in table order; a number equals its text. */
function rowsWhere<Name extends TableName>(name: Name, cells: Cells<Row<Name>>): Row<Name>[] {
  const [[first, value] = ['', ''], ...others] = Object.entries(cells);
  const rows = (indexOf(tableOf(name), first).get(String(value)) ?? []) as Record<string, unknown>[];
  return rows.filter(row =>
    others.every(([cell, wanted]) => String(row[cell]) === String(wanted)),
  ) as Row<Name>[];
}

const firstWhere = <Name extends TableName>(name: Name, cells: Cells<Row<Name>>): Row<Name> | undefined =>
  rowsWhere(name, cells)[0];

/** Type and value agree: a text finds no number. */
const exact = <R>(rows: R[], cells: Cells<R>): R[] =>
  rows.filter(row => Object.entries(cells).every(([cell, value]) => row[cell as keyof R] === value));

const sortBy = <R>(rows: R[], cell: keyof R): R[] => rows.sort((a, b) => Number(a[cell]) - Number(b[cell]));

/** What a key finds; without a key, the whole table. */
interface ByKey<Name extends TableName, Key extends unknown[], Found> {
  (): Table<Name>;
  (...key: Key): Found;
}

const byKey = <Name extends TableName, Key extends unknown[], Found>(
  name: Name,
  find: (...key: Key) => Found,
) => ((...key: Key) => (key.length ? find(...key) : tableOf(name))) as ByKey<Name, Key, Found>;

type LevelTable = {
  [Name in TableName]: Row<Name> extends { code: number; level: number } ? Name : never;
}[TableName];

interface ByLevel<R> {
  /** All levels, in their order. */
  (code: number): R[];
  (code: number, level: number): R | undefined;
}

const byLevel = <Name extends LevelTable>(name: Name, keyOf = (code: number) => code) =>
  ((code: number, level?: number) => {
    const rows = rowsWhere(name, { code: keyOf(code) } as Cells<Row<Name>>);
    return level === undefined
      ? sortBy(rows, 'level')
      : rows.find(row => Number(row.level) === Number(level));
  }) as ByLevel<Row<Name>>;

const unlockLevelOf = (module: number): number =>
  Number(readCell(rowOf('t_unlock', module)?.condition)[1] ?? 0);

// ---- Accessors

const lookups = {
  chessLevelHero: (level: number) => rowOf('t_chess_level', level),
  /** The top level needs no more experience: the one below is shown. */
  chessLevelHeroOther: (level: number) => {
    const row = rowOf('t_chess_level', level);
    return row && !Number(row.exp) ? rowOf('t_chess_level', level - 1) : row;
  },
  chessLevelHeroLength: () => listOf('t_chess_level').length,
  chessAchieveLevelList: () => listOf('t_chess_achieve_level'),
  chessAchieveTaskList: () => listOf('t_chess_achieve_task'),
  /** The row of the player's VIP level, or all. */
  VIPConfig: ((all = false) =>
    all ? tableOf('t_vip') : rowOf('t_vip', GameMVC.playerPy?.playerInfoVO.playerVip.vipLevel)) as {
    (): Row<'t_vip'> | undefined;
    (all: true): Table<'t_vip'>;
  },
  unlockConfig: byKey('t_unlock', (id: number) => {
    const hidden =
      id === MODULE.Activity + EActivityType.FriendShare && Utils.SDKMgr.getPerformConfig(SWITCH.isQQ);
    return hidden ? undefined : rowOf('t_unlock', id);
  }),
  /** What the next purchase costs; beyond the table the last price stays. */
  publicBuyCostConfig: byKey('t_public_buy_cost', (type: number, times?: number) => {
    const rows = exact(rowsWhere('t_public_buy_cost', { type }), { type });
    return exact(rows, { num: (times ?? 0) + 1 })[0] ?? rows.at(-1);
  }),
  getMainWayConfigByIdAndEntityType: (code: number, entityType: number): number[] =>
    readCell(exact(rowsWhere('t_main_way', { code }), { code, entityType })[0]?.way),
  /** A creep is shown as a hero. An unknown one reads as a row without cells. */
  creepConfig: (id?: number | string): Row<'t_hero'> | NoCells<'t_hero'> =>
    rowOf('t_hero', rowOf('t_creep', id)?.heroId) ?? (tableOf('t_creep') as {}),
  heroConfigBySubType: (subType: number) => (subType ? rowsWhere('t_hero', { subType }) : []),
  rankingRewardByTypeConfig: (type: number, rank?: number) => {
    // 0 is every day; weekdays count from Sunday 0, so no row is for Sundays alone.
    const day = weekdayOf(wallClock()) % 7;
    const rows = exact(rowsWhere('t_ranking_reward', { type }), { type }).filter(
      ({ wDay }) => !Number(wDay) || Number(wDay) === day,
    );
    return rank ? rows.filter(row => row.rankUpper <= rank && rank <= row.rankLower).slice(0, 1) : rows;
  },
  taskConfigByTypeSperBySubtype: (type: number) => {
    const bySubType: Record<number, Row<'t_task'>[]> = {};
    for (const row of sortBy(rowsWhere('t_task', { type }), 'code'))
      (bySubType[row.subType] ??= []).push(row);
    return bySubType;
  },
  /** A shop without a row of its own reads as a row without cells. */
  shopWork: (shopType: number): Row<'t_shop_work'> | NoCells<'t_shop_work'> =>
    firstWhere('t_shop_work', { shopType }) ?? (tableOf('t_shop_work') as {}),
  heroModelOffsetConfig: (model: string) => rowOf('t_hero_model_offset', model),
  heroResonateConfig: byKey('t_hero_resonate', (subType: number | undefined, level?: number) =>
    rowsWhere('t_hero_resonate', level === undefined ? { subType } : { subType, level }),
  ),
  heroResonateLevelConfig: byKey(
    't_hero_resonate_level',
    (subType: number | undefined, level: number) =>
      exact(rowsWhere('t_hero_resonate_level', { subType }), { subType, level })[0],
  ),
  heroDefendConfig: (subType: number) => sortBy(rowsWhere('t_hero_defend', { subType }), 'level'),
  heroPracticeConfig: byKey('t_hero_practice', (subType: number | undefined, level?: number) =>
    exact(rowsWhere('t_hero_practice', { subType }), level === undefined ? { subType } : { subType, level }),
  ),
  petUpgradeConfig: () => listOf('t_pet_upgrade_costs'),
  petSectionConfig: (subType: number) => rowsWhere('t_pet_section', { subType }),
  petSkillConfig: byKey('t_pet_skill_costs', (subType: number, skillCode: number) =>
    sortBy(rowsWhere('t_pet_skill_costs', { subType, skillCode }), 'level'),
  ),
  magicalUpgradeConfig: (code: number) => rowsWhere('t_magical_upgrade_costs', { code }),
  magicalSectionConfig: (code: number) => rowsWhere('t_magical_upsection_costs', { code }),
  getHeroEquipMasterConfig: (type: number) => sortBy(rowsWhere('t_hero_equip_master', { type }), 'level'),
  getHeroEquipSuitConfig: (type: number) => sortBy(rowsWhere('t_hero_equip_suit', { type }), 'num'),
  getHeroEquipUnlockLevel: (type: number): number =>
    firstWhere('t_hero_equip_unlock', { type })?.unlockLevel ?? -1,
  getHeroEquipUpgradeConfig: byLevel('t_hero_equip_upgrade_costs'),
  getHeroEquipEnchantConfig: byLevel('t_hero_equip_enchant_costs'),
  getHeroEquipQuenchceConfig: byLevel('t_hero_equip_quenchce_costs'),
  getHeroArtifactConfig: byKey('t_hero_artifact', (subType: number) =>
    sortBy(rowsWhere('t_hero_artifact', { subType }), 'sectionLevel'),
  ),
  getCanShowHeroArtifactBaptizeColor: () =>
    (custom.baptizeColor ||= Math.min(99999, ...listOf('t_hero_artifact_baptize').map(row => row.color))),
  getHeroArtifactUnlockLevel: () => unlockLevelOf(MODULE.HeroArtifact),
  /** Costs are kept by the artifact's family. */
  getHeroArtifactUpgradeConfig: byLevel(
    't_hero_artifact_upgrade_costs',
    code => rowOf('t_hero_artifact', code)?.subType ?? 0,
  ),
  getHeroArtifactUpstarConfig: byLevel('t_hero_artifact_upstar_costs'),
  heroArtifactResonate: byKey(
    't_hero_artifact_resonate',
    (subType: number | undefined): Table<'t_hero_artifact_resonate'> =>
      Object.fromEntries(
        Object.entries(tableOf('t_hero_artifact_resonate')).filter(
          ([, row]) => Number(row.subType) === Number(subType),
        ),
      ),
  ),
  heroArtifactRollbackConfig: byKey('t_hero_artifact_rollback', (color: number, section: number) =>
    firstWhere('t_hero_artifact_rollback', { color, section }),
  ),
  getRiskMapByCode: (code: number) => rowOf('t_risk_map', code),
  getRiskMapItemsByCode: (code: number) => rowOf('t_risk_map_items', code),
  getHeroDermaConfig: byKey('t_hero_derma', (code: number) => rowOf('t_hero_derma', code)),
  getHeroTreasureUnlockLevel: () =>
    Math.max(unlockLevelOf(MODULE.Treasure), Number(rowOf('t_treasure', 0)?.putOnLevel ?? 0)),
  getTreasureLockInfo: (type: number, heroLevel: number): number | undefined => {
    const level = rowOf('t_treasure_jewel_unlock', type)?.unlockLevel;
    return level !== undefined && level > heroLevel ? level : undefined;
  },
  getTreasureJewelUpgradeConfig: (type: number) =>
    sortBy(rowsWhere('t_treasure_jewel_upgrade', { type }), 'level'),
  championMaxLayer: () => (custom.championMaxLayer ||= listOf('t_champion').length),
  getTeamExpeditionDetailByChapter: (chapterId: number | string) =>
    sortBy(rowsWhere('t_team_expedition', { chapterId: Number(chapterId) }), 'id'),
  /** The rows of a type, numbered anew from 1. */
  worldKingRewardConfig: byKey('t_world_king_rewards', (type: number): Table<'t_world_king_rewards'> =>
    Object.fromEntries(rowsWhere('t_world_king_rewards', { type }).map((row, index) => [index + 1, row])),
  ),
  serverBossReward: byKey('t_server_boss_reward', (type: number) =>
    rowsWhere('t_server_boss_reward', { type }).map(({ id, key, rewards }) => {
      const [rankUpper, rankLower] = readCell(key);
      return { id, type, rankUpper, rankLower, rewards };
    }),
  ),
  getHeroChallengeEvent: byKey('t_challenge_event', (code: number) =>
    firstWhere('t_challenge_event', { code }),
  ),
  heroChallengeStage: byKey('t_hero_challenge_stage', (code: number) =>
    firstWhere('t_hero_challenge_stage', { code }),
  ),
  deepNestConfig: (chapter: number) => sortBy(rowsWhere('t_abyssLair', { chapter }).slice(0, 5), 'code'),
  deepNestRewardConfig: (chapter: number) =>
    sortBy(rowsWhere('t_abyssLair_box', { chapter }).slice(0, 3), 'star'),
  deepNestWayConfig: (chapter: number) => rowOf('t_abyssLair_chapter', chapter),
  vestageEventDescConfigByCreep: () =>
    rowsWhere('t_vestage_event_desc', { eventType: VestageEventType.Creep }),
  fashionConfigList: () => listOf('t_fashion'),
  fashionUpConfigByCode: (code: number) => rowsWhere('t_fashion_upgrade_costs', { code }),
  farm_skillConfigByTab: (tab: number) => rowsWhere('t_topFarm_research_skill', { tab, level: 1 }),
  farm_skillConfigByType: (type: number) => rowsWhere('t_topFarm_research_skill', { type }),
  farm_skillConfigByTypeAndLevel: (type: number, level: number) =>
    firstWhere('t_topFarm_research_skill', { type, level }),
  farm_skillResetConfigByNum: (num: number) =>
    firstWhere('t_topFarm_research_skill_reset', { num }) ?? listOf('t_topFarm_research_skill_reset').at(-1),
  heroSpiritConfigByChapterId: (chapterId: number) => rowsWhere('t_hero_spirit', { chapterId }),
  heroSpiritConfig: (chapterId: number) => rowsWhere('t_hero_spirit', { chapterId }),
  heroSpiritConfigByCode: (code: number) => firstWhere('t_hero_spirit', { code }),
  heroSpiritConfigByFirst: (chapterId: number) => firstWhere('t_hero_spirit', { chapterId, firstCode: 1 }),
  heroSpiritChapterConfig: () => listOf('t_hero_spirit_chapter'),
  heroSpiritUpstarConfig: (code: number) => rowsWhere('t_hero_spirit_upstar_costs', { code }),
  roleSkillTree: () => listOf('t_role_skill_tree'),
  roleSkill: () => listOf('t_role_skill'),
  roleSkillById: (treeId: number) => rowsWhere('t_role_skill', { treeId }),
  roleSkillUpByCode: (code: number) => rowsWhere('t_role_skill_upgrade_costs', { code }),
  horseConfig: () => listOf('t_horse'),
  horseGradeConfigByCode: (code: number) => rowsWhere('t_horse_upgrade_costs', { code }),
  horseStarConfigByCode: (code: number) => rowsWhere('t_horse_upstar_costs', { code }),
};

type Whole = { [Name in keyof typeof WHOLE_TABLES]: () => Table<(typeof WHOLE_TABLES)[Name]> };

const whole = Object.fromEntries(
  Object.entries(WHOLE_TABLES).map(([accessor, name]) => [accessor, () => tableOf(name)]),
) as Whole;

// ---- Loading

const early = <Name extends 't_const' | 't_error_code'>(name: Name): Table<Name> | undefined =>
  (pack[name] ??= resources.get(`${name}_json`));

/** A large table is read in one frame and parsed in the next; yields how many are done. */
function* unpack(zip: Zip): Generator<number, number> {
  for (const [index, name] of TABLES.entries()) {
    let text: string | undefined;
    // A broken entry costs its own table only.
    guard(() => void (text = zip.read(`config/${name}.json`)));
    if (text === undefined) continue;
    yield index;
    guard(() => void (pack[name] = parseJson(text)));
    yield index + 1;
  }
  return TABLES.length;
}

interface Waiting {
  progress: ((event: Progress, context: unknown) => void) | undefined;
  done: ((complete: boolean) => void) | undefined;
  context: unknown;
}

/** Who waits for the tables while they are unpacked. */
let waiting: Waiting[] = [];

const loading = {
  pack,
  /** All tables are there. They stay for the life of the page. */
  unzipFinish: false,

  /** Known since start-up, before the other tables. */
  constConfig: () => early('t_const'),
  errConfig: () => early('t_error_code'),

  helpConfig(callback: (texts: Table<'g_help'> | undefined) => void): void {
    if (pack.g_help) return callback(pack.g_help);
    const arrived = (texts?: Table<'g_help'>) => callback((pack.g_help = texts));
    resources.loadAsync('g_help_json').then(arrived, () => arrived());
  },

  /** Unpacks the tables over the following frames, once for all who ask; `done` learns whether they are there. */
  unzipSync(
    progress: ((event: Progress, context: unknown) => void) | undefined,
    done?: (complete: boolean) => void,
    context?: unknown,
  ): void {
    if (waiting.length) return void waiting.push({ progress, done, context });
    let zip: Zip;
    try {
      zip = openZip(resources.get(ARCHIVE)!);
    } catch (error) {
      console.error('The game tables are missing', error);
      resources.refuse(ARCHIVE);
      done?.call(context, false);
      return;
    }
    waiting = [{ progress, done, context }];
    const work = unpack(zip);
    const step = () => {
      const start = performance.now();
      let state = work.next();
      for (let steps = 1; steps < STEPS_A_FRAME && !state.done; steps++) {
        if (performance.now() - start > FRAME_SHARE) break;
        state = work.next();
      }
      const event = { itemsLoaded: state.value, itemsTotal: TABLES.length };
      for (const one of waiting) guard(() => one.progress?.call(one.context, event, one.context));
      if (!state.done) return;
      clock.offFrame(step);
      Config.unzipFinish = true;
      resources.useUp(ARCHIVE);
      for (const one of waiting.splice(0)) guard(() => one.done?.call(one.context, true));
    };
    clock.onFrame(step);
  },
};

/**
 * The game's tables. Accessors hand out the tables' own rows, shared by all callers: a list that marks its rows
 * takes copies.
 */
export const Config = Object.assign(loading, whole, lookups);

/** A number or a JSON value of the constant table. */
export function constant<Name extends keyof Constants>(name: Name): Constants[Name] | undefined {
  const value = Config.constConfig()?.[name]?.constValue;
  if (value === undefined) return undefined;
  return (
    Number.isFinite(Number(value)) && value !== '' ? Number(value) : readCell(value)
  ) as Constants[Name];
}
