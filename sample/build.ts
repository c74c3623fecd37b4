// Makes the resources of the sample world: tables, pictures, animations, sounds, and the list of them all.
import { zipSync } from 'fflate';
import { mkdirSync, writeFileSync } from 'node:fs';
import { update } from '../tools/files.ts';
import { drawActivities } from './art/activities.ts';
import { drawWheels } from './art/wheels.ts';
import { drawBattle } from './art/battle.ts';
import { drawBraveBooks } from './art/braveBooks.ts';
import { drawChess } from './art/chess.ts';
import { drawCity } from './art/city.ts';
import { drawChallenges } from './art/challenges.ts';
import { drawChests } from './art/chests.ts';
import { drawCompanions } from './art/companions.ts';
import { drawComic } from './art/comic.ts';
import { drawContests } from './art/contests.ts';
import { drawCopies } from './art/copies.ts';
import { drawDeepNest } from './art/deepNest.ts';
import { drawRuins } from './art/ruins.ts';
import { drawEffects } from './art/effects.ts';
import { heroes } from './art/cast.ts';
import { drawHeroes } from './art/heroes.ts';
import { drawExploration } from './art/exploration.ts';
import { drawArrival } from './art/arrival.ts';
import { drawFarm } from './art/farm.ts';
import { drawGuild } from './art/guild.ts';
import { drawGuildWar } from './art/guildWar.ts';
import { drawHunts } from './art/hunts.ts';
import { drawFortunes } from './art/fortunes.ts';
import { drawGear } from './art/gear.ts';
import { drawHeroScreen } from './art/heroScreen.ts';
import { drawIcons } from './art/icons.ts';
import { drawLogin } from './art/login.ts';
import { drawMapEffects } from './art/mapEffects.ts';
import { drawQuiz } from './art/quiz.ts';
import { drawManor } from './art/manor.ts';
import { drawNewYear } from './art/newYear.ts';
import { drawRewards } from './art/rewards.ts';
import { drawRiches } from './art/riches.ts';
import { drawSharing } from './art/sharing.ts';
import { drawSmithy } from './art/smithy.ts';
import { sounds } from './art/sounds/render.ts';
import { drawSummoning } from './art/summoning.ts';
import { drawSpring } from './art/spring.ts';
import { drawStarDoor } from './art/starDoor.ts';
import { drawDragonBoat } from './art/dragonBoat.ts';
import { drawNewYearBoss } from './art/newYearBoss.ts';
import { drawStall } from './art/stall.ts';
import { drawDungeon } from './art/dungeon.ts';
import { drawSpirits } from './art/spirits.ts';
import { drawTitles } from './art/titles.ts';
import { drawFishing } from './art/fishing.ts';
import { drawZoneEvents } from './art/zoneEvents.ts';
import { drawTribes } from './art/tribe.ts';
import { drawTower } from './art/tower.ts';
import { drawWardrobe } from './art/wardrobe.ts';
import { world } from './art/world.ts';
import { agentConfig } from './server/agent.ts';
import { tables } from './tables/index.ts';

function packTables(): void {
  const { t_const, t_error_code, ...others } = tables;
  world.json('t_const_json', t_const);
  world.json('t_error_code_json', t_error_code);
  world.json('g_help_json', {
    text1: '用户协议：请遵守社区规则，友善待人。账号内的虚拟物品仅供游戏内使用。',
    text2: '隐私政策：游戏只在本机运行，不会收集任何个人信息。',
  });
  const entries = Object.entries({ t_const, t_error_code, ...others }).map(([name, rows]) => [
    `config/${name}.json`,
    [new TextEncoder().encode(JSON.stringify(rows)), { mtime: '2000-01-01T00:00:00Z' }] as const,
  ]);
  mkdirSync(world.folder, { recursive: true });
  writeFileSync(`${world.folder}/config_all.zip`, zipSync(Object.fromEntries(entries), { level: 6 }));
  world.resources.push({ name: 'config_all_zip', type: 'bin', url: 'config_all.zip' });
}

// In the place of the client's own.
update(`${world.folder}/agent_json.json`, JSON.stringify(agentConfig));
packTables();
drawIcons();
drawHeroes();
drawHeroScreen();
drawGear();
drawWardrobe();
drawCompanions();
drawCity();
drawExploration();
drawMapEffects();
drawLogin();
drawComic(heroes['001']!);
drawEffects();
drawArrival();
drawBattle();
drawRewards();
drawRiches();
drawChess();
drawStarDoor();
drawSmithy();
drawDungeon();
drawSpirits();
drawTitles();
drawGuild();
drawGuildWar();
drawFarm();
drawActivities();
drawSharing();
drawWheels();
drawHunts();
drawFortunes();
drawBraveBooks();
drawQuiz();
drawContests();
drawNewYear();
drawSpring();
drawSummoning();
drawDragonBoat();
drawNewYearBoss();
drawStall();
drawChallenges();
drawChests();
drawTower();
drawTribes();
drawZoneEvents();
drawFishing();
drawCopies();
drawDeepNest();
drawRuins();
drawManor();
for (const name of Object.keys(sounds))
  world.resources.push({ name, type: 'sound', url: `sound/${name}.flac` });
const digits = { size: 32, stroke: 5, strokeColor: '#3B1E08' };
for (const [name, colors] of Object.entries({
  white_num_fnt: ['#FFFFFF', '#E6EEF0'],
  yellow_attr_fnt: ['#FFF3CF', '#F5B13D'],
  green_num_fnt: ['#E3FFE9', '#57C08A'],
  RedBlackStrocke_fnt: ['#FFD9CF', '#E5402B'],
} as const))
  world.font(name, { ...digits, colors });
// Shown at half its size.
world.font('activity_trigger_fnt', { ...digits, size: 60, stroke: 9, colors: ['#FFF3CF', '#F5B13D'] });
const names = world.resources.map(({ name }) => name);
world.group('preload_pack', [
  'config_all_zip',
  '_main_m_json',
  '_border_m_json',
  '_hero_ar_m_json',
  'white_num_fnt',
  'yellow_attr_fnt',
  // Shown when the connection is lost: then nothing can be loaded.
  'hero_040_01_ske_json',
  'hero_040_01_texture_json',
  'hero_040_01_texture_png',
]);
world.group(
  'group_city',
  names.filter(name => name.startsWith('zhujiemian_bg_')),
);
world.group('start_anim', [
  'hero_009_01_ske_json',
  'hero_009_01_texture_json',
  'hero_009_01_texture_png',
  ...names.filter(name => name.startsWith('comic_')),
]);
world.group('GuajiFixed', [
  'common_dianji_ske_json',
  'common_dianji_texture_json',
  'common_dianji_texture_png',
]);
world.group(
  'preloadEffect',
  names.filter(name => name.startsWith('sound_')),
);
world.group('group_decompose', []);
world.group('group_exchange_code', []);
const doubles = names.filter((name, index) => names.indexOf(name) !== index);
if (doubles.length) throw new Error(`Several resources are called ${doubles.join(', ')}`);
update(
  `${world.folder}/resources.json`,
  JSON.stringify({ resources: world.resources, groups: world.groups }),
);
