import { activityTables } from './activities.ts';
import { arenaTables } from './arena.ts';
import { battleTables } from './battle.ts';
import { chessTables } from './chess.ts';
import { guildTables } from './guilds.ts';
import { copyTables } from './copies.ts';
import { heroTables } from './heroes.ts';
import { itemTables } from './items.ts';
import { mailTables } from './mails.ts';
import { playerTables } from './player.ts';
import { rankingTables } from './rankings.ts';
import { shopTables } from './shops.ts';
import { summonTables } from './summons.ts';
import { taskTables } from './tasks.ts';
import { titleTables } from './titles.ts';
import { wardrobeTables } from './wardrobe.ts';
import { riskTables } from './risk.ts';
import type { Tables } from './table.ts';
import { towerTables } from './tower.ts';
import { vipTables } from './vip.ts';

/** All tables of the sample world. */
export const tables: Tables = {
  ...itemTables,
  ...heroTables,
  ...chessTables,
  ...battleTables,
  ...playerTables,
  ...summonTables,
  ...taskTables,
  ...rankingTables,
  ...riskTables,
  ...mailTables,
  ...shopTables,
  ...vipTables,
  ...guildTables,
  ...activityTables,
  ...arenaTables,
  ...titleTables,
  ...towerTables,
  ...wardrobeTables,
  ...copyTables,
};
