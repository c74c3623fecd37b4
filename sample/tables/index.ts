import { activityTables } from './activities.ts';
import { arenaTables } from './arena.ts';
import { battleTables } from './battle.ts';
import { bookTables } from './braveBooks.ts';
import { chessTables } from './chess.ts';
import { companionTables } from './companions.ts';
import { dungeonTables } from './dungeon.ts';
import { farmTables } from './farm.ts';
import { guildTables } from './guilds.ts';
import { copyTables } from './copies.ts';
import { contestTables } from './contests.ts';
import { gearTables } from './gear.ts';
import { deepNestTables } from './deepNest.ts';
import { ruinsTables } from './ruins.ts';
import { heroTables } from './heroes.ts';
import { ladderTables } from './ladder.ts';
import { itemTables } from './items.ts';
import { manorTables } from './manor.ts';
import { mailTables } from './mails.ts';
import { drawTables } from './draws.ts';
import { offerTables } from './offers.ts';
import { playerTables } from './player.ts';
import { rankingTables } from './rankings.ts';
import { sharingTables } from './sharing.ts';
import { shopTables } from './shops.ts';
import { spiritTables } from './spirits.ts';
import { stormWarTables } from './stormWar.ts';
import { summonTables } from './summons.ts';
import { taskTables } from './tasks.ts';
import { teamExpeditionTables } from './teamExpedition.ts';
import { titleTables } from './titles.ts';
import { talentTables } from './talents.ts';
import { wardrobeTables } from './wardrobe.ts';
import { quizTables } from './quizzes.ts';
import { riskTables } from './risk.ts';
import { tribeTables } from './tribe.ts';
import type { Tables } from './table.ts';
import { towerTables } from './tower.ts';
import { vipTables } from './vip.ts';
import { wayTables } from './ways.ts';

/** All tables of the sample world; each stands in one place. */
export const tables: Tables = {};

for (const part of [
  itemTables,
  heroTables,
  gearTables,
  companionTables,
  chessTables,
  contestTables,
  dungeonTables,
  spiritTables,
  teamExpeditionTables,
  stormWarTables,
  manorTables,
  guildTables,
  tribeTables,
  farmTables,
  titleTables,
  towerTables,
  wardrobeTables,
  talentTables,
  copyTables,
  deepNestTables,
  ruinsTables,
  ladderTables,
  battleTables,
  playerTables,
  sharingTables,
  summonTables,
  taskTables,
  rankingTables,
  riskTables,
  mailTables,
  shopTables,
  vipTables,
  activityTables,
  bookTables,
  offerTables,
  drawTables,
  quizTables,
  arenaTables,
])
  for (const [name, rows] of Object.entries(part)) {
    if (name in tables) throw new Error(`${name} stands in two files`);
    Object.assign(tables, { [name]: rows });
  }
Object.assign(tables, wayTables(tables));
