// Opens every screen of every mediator in the real browser, against the sample world, and keeps its picture:
// `npm run tour -- [part of a name]`.
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { startWorld } from '../sample/start.ts';
import { openPhone, type Case, type Phone } from './browser.ts';
import { Game } from './game.ts';

const PICTURES = '.build/pictures';

/** What stands there before the tour, what only a battle leads to, and contents of other screens. */
const SKIPPED = /^(Login|Loading|Main|City|Fight)Mediator|^RankMediator.COMMON_/;

const heroes = `[...facade().retrieveProxy('HeroPy').allHeroByUuid.values()]`;

const things = `facade().retrieveProxy('HeroThingPy')`;

/** Orange: it can gain stars and a better quality. */
const relic = `[...${things}.AllArtiInfo.values()].find(({ config }) => config.color === 5)`;

const items = '[[3,30000001,20],[3,30000002,5],[1,1,200],[1,2,88888]]';

const chessPlayer = `{ uuid: '1', name: '勇敢的骑士', level: 5, gold: 12, life: 64, grade: 130, winNum: 7, loseNum: 4, stationList: '[[1,40001003],[2,40005004],[4,40003003],[5,40007003]]' }`;

/** The lake of the anglers. */
const lake = 'GameMVC.activityPy.allActivityData[150]';

/** What screens need to show something, as code. A screen without a row opens without parameters. */
const parameters: Record<string, string> = {
  'ActivityMediator.FISHINGSHOP': `{ info: ${lake}.data, content: ${lake}.content }`,
  'ActivityMediator.FISHINGCHALLGE': `{ info: { baseInfo: { playerId: 20003, serverId: 1, name: '骄傲的骑士', fightCap: 9000 }, heros: [1, 4, 7].map(id => ({ code: 40000005 + id * 1000, level: 20 })), fishes: [1, 3, 5].map(code => ({ code, num: code })) }, content: ${lake}.content }`,
  'ActivityMediator.MAIN': '{ viewType: 1 }',
  'BraveBookMediator.GETWAYS': '{ type: 5, code: 2 }',
  'CommonMediator.REWARD_PANEL': `{ rewards: ${items}, closeTimer: true }`,
  'CommonMediator.TIPS_DIALOG': `{ cost: [[1, 1, 200]], cb: true, source: 'tour' }`,
  'CommonMediator.QUICK_BATTLE_DIALOG': `{ cost: [[1, 1, 50]], costTips: '，快速获得', costTips2: '小时收益？', num: 3 }`,
  'CommonMediator.BUY_TIMES': '{ moduleId: 1901, hasBuyNum: 0, maxBuyNum: 10 }',
  'CommonMediator.TEAM_CHOOSE': '{ module: 2001 }',
  'CommonMediator.TEAM_PET_ART': '{ type: 10, team: 1, list: [], doneCB() {} }',
  'CommonMediator.MOP_UP': `{ pb1: 'champion', pb2: 'MopUp', mopUpTimes: 1, tipsFunc: row => '第' + row + '次' }`,
  'CommonMediator.CONTINUOUS_BATTLE': `{ tipsFunc: row => '第' + row + '场' }`,
  'GuajiMediator.EVENT': '{ event: GameMVC.guajiPy.curLayerInfo.events[0] }',
  'CopyEntranceMediator.DAILY_COPY_LIST': '{ id: 1 }',
  'DeepNestMediator.CHALLENGE': `{ info: { code: 1, name: '入口', fightCap: 5400, rewards: ${items}, creep11: '[40001005]' }, nowChoose: { stages: [] } }`,
  'DeepNestMediator.RESULT':
    '{ info: { winC: 2, clientReward: { rewards: [] }, battleResultEach: [] }, doneCB() {} }',
  'FriendMediator.INFO': '{ playerId: 20003 }',
  'GuildInstanceMediator.CHAPTERVIEW': '{ id: 3 }',
  'GuildMediator.INFO': `{ id: 10001, name: '灯塔守望', avatar: '_guild_m_json.gonghui_icon_qizhi01', level: 9, num: 26 }`,
  'HandBookMediator.MAIN': '{ type: 0 }',
  'HeroMediator.GACHA_RESULT': `{ type: 1, subType: 1, isGacha: false, rewards: [{ type: 3, code: 30000001, num: 5 }] }`,
  'HeroMediator.COMMON_GACHA_RESULT': `{ freeTimes: 0, rewardLength: 2, rewards: [{ type: 3, code: 30000001, num: 5 }, { type: 1, code: 1, num: 20 }] }`,
  'HeroMediator.SELECT_UPSTAR': `{ data: { 1: { condition: '[2,[0,5,0,1]]', uuids: [] } }, slot: 1 }`,
  'HeroMediator.SECTION': `{ data: ${heroes}[0] }`,
  'HeroMediator.HERO_QUICK_TRAIN': `{ uuid: ${heroes}[3].uuid, allUuids: ${heroes}.map(({ uuid }) => uuid) }`,
  'HeroMediator.HERO_DETAIL': '{ code: 40008005 }',
  'HeroMediator.HERO_COMMENT': `{ info: ${heroes}[0] }`,
  'HeroMediator.ATTR_DETAIL': `{ info: ${heroes}[0] }`,
  'HeroMediator.HERO_HALO': `{ codeList: ${heroes}.slice(0, 3).map(({ code }) => code) }`,
  'HeroMediator.ARTIFACT_RESONATE': `{ vo: ${heroes}[0] }`,
  'HeroMediator.RESONATE_ATTR': `{ vo: ${heroes}[0] }`,
  'HeroMediator.RESONATE_UNLOCK': `{ vo: ${heroes}.find(({ starLevel }) => starLevel === 10) }`,
  'HeroMediator.HERO_PRACTICE': `{ vo: ${heroes}.find(({ starLevel }) => starLevel === 10) }`,
  'HeroMediator.COMMON_LEVEL_MASTER': `{ title: '大师', totalLevel: 20, config: [{ level: 10, attr: '[[1,9000000]]' }] }`,
  'HeroMediator.HERO_STAR_DEFEND': `{ info: ${heroes}[0] }`,
  'HeroMediator.HERO_STAR_DEFEND_ALL': `{ info: ${heroes}[0], chooseLevel: 3 }`,
  'HeroMediator.HERO_STAR_DEFEND_ALLATTR': `{ info: ${heroes}[0], chooseLevel: 3 }`,
  'MagicalArtifactMediator.MAGIC_COMMENT': '{ info: { code: 120000001 } }',
  'PetMediator.ATTR_DETAIL': `{ info: { attr: '{"1":5000000}' } }`,
  'HeroMediator.HERO_DERMA': `{ info: ${heroes}[0].config, uuid: ${heroes}[0].uuid, isCanActivate: true, isShowAllBtn: true }`,
  'HeroMediator.MASTER': `{ heroUuid: ${heroes}[0].uuid }`,
  'HeroThingMediator.MAIN': `{ entityType: 8, vo: ${things}.AllEquipInfo.values().next().value, hero: ${heroes}[0], source: 1 }`,
  'HeroThingMediator.SELECT': `{ entityType: 9, heroUuid: ${heroes}[0].uuid }`,
  'HeroThingMediator.TREASURE_PEIYANG': `{ vo: { uuid: '', heroUuid: ${heroes}[0].uuid, jewelLevel: { 1: 2 } } }`,
  'HeroThingMediator.ARTIFACT_PEIYANG': `{ vo: ${relic}, mode: 1 }`,
  'HeroThingMediator.ARTIFACT_PEIYANG2': `{ vo: ${relic} }`,
  'HeroThingMediator.ARTIFACT_PEIYANG3': `{ vo: ${relic} }`,
  'HeroThingMediator.ARTIFACT_PEIYANG4': `{ vo: ${relic} }`,
  'HeroThingMediator.ARTIFACT_INFO': `{ code: ${relic}.code }`,
  'HeroThingMediator.SPECIAL_TREASURE': `{ hero: ${heroes}[0] }`,
  'HeroSpiritMediator.UP_STAR_PANEL': '{ code: 1 }',
  'HeroSpiritMediator.ALL_ATTR_SHOW': '{ list: [[1, 12000000], [2, 96000000], [16, 20]] }',
  'ManorMediator.COLLECT': `{ textFlow: [{ text: '队伍1已被送回安全区，采集获得以下资源' }], rewards: [{ type: 1, code: 2, num: 800 }], entityList: [] }`,
  'MailMediator.INFO': '{ uuid: [...GameMVC.mailPy.mailList.keys()][0] }',
  'ModuleOpenMediator.MAIN': `{ popModule: [] }`,
  'FashionMediator.MAIN': '{ chooseIndex: 2 }',
  'FashionMediator.SKILL_UP': `{ config: { code: 112, name: '战意', iconName: 'skill_icon_1', attr: '[[1,0]]', desc: '全体英雄' }, isLock: true }`,
  'FashionMediator.ALL_INFO': `{ module: 10270, allUuid: new Map([['', { code: 1 }]]), bookConfig: [{ dermaIds: '[1]', desc: '王城的四季', attr: '[[1,30]]' }], modelConfig: { 1: { name: '守灯人', dermaPic: 'shizhuang_tujian_01' } } }`,
  'MountMediator.MAIN': '{ chooseIndex: 0 }',
  'MountMediator.UP_STAR': `(GameMVC.mountPy.updateMountDict({ uuid: 'tour', code: 1, starLevel: 1, attr: '{"1":180000000}' }), { code: 1 })`,
  'MountMediator.UP_STAR_RESULT': `{ info: { skill: 1201, stars: [1, 2], attributes: [['攻击', '180', '225']] } }`,
  'ShopyMediator.SHOP_BUY_NUM': `{ shopConfig: { name: '经验药剂', rewards: [[3, 30000001, 1]], cost: [[1, 2, 500]], countFun: count => ({ unit: 500, total: 500 * count }) }, maxCount: 20 }`,
  'ShopyMediator.SHOP_SELL_NUM': `{ shopConfig: { name: '经验药剂', info: { id: 30000001, name: '经验药剂', sellRewards: '[[1,2,500]]' } }, maxCount: 20 }`,
  'StormWarMediator.DIALOG': `{ data: { creepCode: 9 }, isCreep: true }`,
  'StormWarMediator.RECORD': `{ records: [1, 2].map(result => ({ challengerId: 3, result, battleDt: 5, baseInfo: { playerId: 20003, name: '骄傲的骑士', fightCap: 9000 }, keyStr: '{"oldLayer":3,"newLayer":4}' })) }`,
  'StormWarMediator.RESULT': `{ info: { clientReward: { rewards: [] }, battleResultEach: [] }, doneCB() {} }`,
  'TeamExpeMediator.DETAIL': `{ config: { id: 1, rewards: ${items}, creep1: '[40001005]' } }`,
  'ZzqMediator.STATISTICS': `{ resultData: { result: 1, teams: [1, 2].map(camp => ({ camp, name: '棋手' + camp, avatar: 'head_00' + camp + '_1', entities: [{ entityId: camp * 100 + 11, code: 40001003, life: 900 }] })), entityResults: [{ entityId: 111, totalHurt: 900, life: 400 }, { entityId: 211, totalHurt: 500, life: 0 }] } }`,
  'ZzqMediator.DETAIL': '{ vo: { code: 40001003 }, isShowBtn: true }',
  'ZzqMediator.PLAYERINFO': `{ vo: ${chessPlayer} }`,
  'ZzqMediator.RESULT': `{ vo: [1, 2, 3, 4, 5, 6].map(rank => ({ ...${chessPlayer}, rank })) }`,
  'ZzqMediator.DATAINFO': `{ info: { grade: 130, hGrade: 220, rankTimes: '[[1,3],[2,2],[4,5]]', records: JSON.stringify([1, 2, 4].map(rank => ({ rank, dt: rank, resultUuid: '', grade: 130, stationList: ${chessPlayer}.stationList }))) } }`,
  'ZzqMediator.ACHIEVEMENT': '{ info: { level: 2, exp: 35, received: [], completeNum: 3, taskCode: 1 } }',
  'ZzqMediator.ACHIEVEMENTREWARD': '{ info: { level: 2 } }',
  'ZzqMediator.ACHIEVEMENTREWARDSHOW': '{ info: { code: 2, key: 4, isTarget: false } }',
  'ZzqMediator.GETACHIEVEMENT':
    '{ info: { allTask: [1, 2, 3].map(code => ({ code, key: 1, isTarget: true })) } }',
  'BattleZoneArenaMediator.TEAM_INFO': `{ team: { name: '晚风', members: [3, 5, 8].map(id => ({ baseInfo: { playerId: 20000 + id, name: '骄傲的骑士', fightCap: 9000 } })) } }`,
  'DungeonMed.CAMP': '{ point: { id: 1, eventId: 6, eventInfo: {} } }',
  'DungeonMed.HERO_UP': '{ point: { id: 1, eventId: 6, eventInfo: {} } }',
  'DungeonMed.RANDOM_EVENT': '{ point: { id: 1, eventId: 71, eventInfo: {} } }',
  'DungeonMed.RANDOM_RESULT': '{ point: { id: 1, eventId: 71, eventInfo: {} }, result: 2 }',
  'GuildWarMediator.SEQ': '{ type: 2, playerId: 1, curPos: 3, maxPos: 8 }',
  'RankMediator.COMMON': `{ rankType: 1, mainTitle: '战力排行' }`,
};

/** Screens that only members of a guild see: whoever is in none founds one. */
const asMember = (open: string) =>
  `((guild, open) => guild.isInGuild() ? open() : guild.createGuildReq('旅人' + Math.random().toString().slice(-5), '_guild_m_json.gonghui_icon_qizhi05', '', open))(GameMVC.guildPy, () => ${open})`;

/** On the land of the mines, as soon as they are known. */
const atMines = (open: string) => `(async () => {
    Utils.UnlockMgr.forceChangeUnlockInfo(10000, true);
    MainJumpConfig.jumpTo(10000);
    const rest = () => new Promise(done => setTimeout(done, 100));
    while (!GameMVC.manorMed.getSubView(1)?.map?.terrain || !GameMVC.manorPy.manorList.length) await rest();
    ${open}
  })()`;
/** Screens that only those see who have enrolled for the guild war. */
const asEnrolled = (key: string) =>
  asMember(
    `GameMVC.guildWarPy.GetGuildWarInfo().then(() => GameMVC.guildWarPy.selfInfo.selfEnrolled || GameMVC.guildWarPy.Enroll()).then(() => facade().showSubView('GuildWarMediator', '${key}'))`,
  );

/** Shows the next section of the first pet or weapon, which the player gets for it. */
const nextSection = (mediator: string, activation: string, owned: string) =>
  `GameMVC.${activation}.then(() => facade().showSubView('${mediator}', 'UP_SECTION_PANEL', { data: [...GameMVC.${owned}.values()][0] }))`;

/** Asks for the members of a guild that can be plundered. */
const camp = `GameMVC.tribeBattlePy.GetTribeBattleInfo().then(() => {
  const [guild] = GameMVC.tribeBattlePy.battleInfo.guildList;
  return GameMVC.tribeBattlePy.GetTribeBattleDetailInfo(guild.baseInfo.id).then(() => guild);
})`;

/** Screens that are reached by a destination of their own, and how. */
const ways: Record<string, string> = {
  'BattleZoneArenaMediator.MAIN': `(GameMVC.battleZoneArenaPy.getTeamArenaStatus = () => 3, facade().showSubView('BattleZoneArenaMediator', 'MAIN'))`,
  'BattleZoneArenaMediator.JIJIE_MY_TEAM': `GameMVC.battleZoneArenaPy.GetBattleZoneArenaInfo(() => facade().showSubView('BattleZoneArenaMediator', 'JIJIE_MY_TEAM'))`,
  'BattleZoneArenaMediator.TEAM_BATTLE_RECORD': `GameMVC.battleZoneArenaPy.GetBattleRecord(9000).then(records => facade().showSubView('BattleZoneArenaMediator', 5, { records, id: 9000 }))`,
  'BackpackMediator.MAIN': `MainJumpConfig.jumpTo('BACKPACK')`,
  'DeepNestMediator.MAIN': `GameMVC.DeepNestPy.GetAbyssLairInfo(() => facade().showSubView('DeepNestMediator', 1))`,
  'GuajiMediator.MAIN': `MainJumpConfig.jumpTo('GUAJI')`,
  'GuajiMediator.MINI_MAP': `(async () => {
    MainJumpConfig.jumpTo('GUAJI');
    const rest = () => new Promise(done => setTimeout(done, 100));
    while (!GameMVC.guajiMed.guajiUI?.map?.terrain) await rest();
    facade().showSubView('GuajiMediator', 'MINI_MAP', { map: GameMVC.guajiMed.guajiUI.map });
  })()`,
  'GuildMediator.CREATE_OR_APPLY': `MainJumpConfig.jumpTo('GUILD_CREATE')`,
  'GuildMediator.MAIN_MAP': asMember(`MainJumpConfig.jumpTo('GUILD')`),
  'GuildMediator.MANAGER_VIEW': asMember(`facade().showSubView('GuildMediator', 'MANAGER_VIEW')`),
  'GuildBossMediator.MAIN': asMember('MainJumpConfig.jumpTo(4003)'),
  'GuildCollectMediator.MAIN': asMember('MainJumpConfig.jumpTo(4013)'),
  'GuildInstanceMediator.MAIN': asMember('MainJumpConfig.jumpTo(4002)'),
  'GuildWarMediator.MAIN': asMember('MainJumpConfig.jumpTo(4015)'),
  'GuildWarMediator.FORMATION': asEnrolled('FORMATION'),
  'GuildWarMediator.RECORD': asEnrolled('RECORD'),
  'GuildSkillMediator.MAIN': asMember('MainJumpConfig.jumpTo(4008)'),
  'GuildFarmMediator.MAIN': asMember('MainJumpConfig.jumpTo(4020)'),
  'HeroMediator.MAIN': `MainJumpConfig.jumpTo('HERO')`,
  'HeroMutiTeamMediator.DETAIL': `(teams => teams.server_GetBattleFormationInfo(() => teams.changeHero(1, 1, ${heroes}[0].uuid, () => facade().showSubView('HeroMutiTeamMediator', 'DETAIL', { teamId: 1 }))))(GameMVC.heroMutiTeamPy)`,
  'ManorMediator.MAIN': atMines(''),
  'ManorMediator.MINI_MAP': atMines(
    `facade().showSubView('ManorMediator', 'MINI_MAP', { map: GameMVC.manorMed.getSubView(1).map })`,
  ),
  'ManorMediator.DETAIL': atMines(
    `facade().showSubView('ManorMediator', 'DETAIL', { vo: { info: GameMVC.manorPy.manorList.find(({ num }) => num) } })`,
  ),
  'ManorMediator.DETAIL_SIMPLE': atMines(
    `facade().showSubView('ManorMediator', 'DETAIL_SIMPLE', { mine: GameMVC.manorPy.manorList[0] })`,
  ),
  'PetMediator.UP_SECTION_PANEL': nextSection(
    'PetMediator',
    'petPy.PetActivate(100000001)',
    'petPy.allPetByUuid',
  ),
  'MagicalArtifactMediator.UP_SECTION_PANEL': nextSection(
    'MagicalArtifactMediator',
    'magicalArtifactPy.MagicalActivate(120000001)',
    'magicalArtifactPy.allMagicalArtifactByUuid',
  ),
  'TribeBattleMed.MAIN': asMember(
    `GameMVC.tribeBattlePy.GetTribeBattleInfo().then(() => facade().showSubView('TribeBattleMed', 'MAIN'))`,
  ),
  'TribeBattleMed.CHALLENGE': asMember(
    `${camp}.then(({ baseInfo }) => facade().showSubView('TribeBattleMed', 'CHALLENGE', { guildId: baseInfo.id }))`,
  ),
  'TribeBattleMed.REVENGE': asMember(`${camp}.then(({ players }) => {
    GameMVC.tribeBattlePy.battleRecords = players.slice(0, 3).map(playerInfo => ({ playerInfo, beLootedGoods: 820 }));
    facade().showSubView('TribeBattleMed', 'REVENGE');
  })`),
  'TeamExpeMediator.JIJIE_MY_TEAM': `GameMVC.teamExpePy.GetTeamExpeditionInfo(() => GameMVC.teamExpePy.Create('晚风', () => facade().showSubView('TeamExpeMediator', 'JIJIE_MY_TEAM')))`,
  'ZzqMediator.MATCHING': `MainJumpConfig.jumpTo('ZZQ_MATCH')`,
  'ShopyMediator.COMMON_SHOP': 'GameMVC.shopyMed.openShop({ shopType: 2 })',
  'ShopyMediator.REFRESH_SHOP': 'GameMVC.shopyMed.openShop({ shopType: 4 })',
  'ShopyMediator.REFRESH_SHOP_PANEL': 'GameMVC.shopyMed.openShop({ shopType: 20 })',
};

/** Pop-ups that no mediator holds, by the names of their classes, with what they are given. */
const popUps: Record<string, string> = {
  ActivityFriendRedBagPanel: '',
  ActivitySDKSMRZView2: `{ title: '公众号礼包', rewards: ${items}, okCB() {} }`,
  ActivitySQRZView: '',
  GiftBagsView: '{ giftId: 2401, isGet: true }',
  NativeDownloadView: '',
  QQCommonGiftView: `{ type: 'QQVip' }`,
  QQLiveView: '',
  XinyueCLubView: '',
};
const POP_UP = 'PopUp';

/** Opening these does something else than show a screen: they close at once, or ask the host. */
const FLEETING = ['ModuleOpenMediator.MAIN', 'WorldKingMediator.REWARD'];

interface Screen {
  mediator: string;
  /** Of an activity's screen: its code. */
  key: string;
  id: number | string;
}

/** Every registered sub-view of every mediator, and the screens of the activities that run. The auction (1055) runs with its poster (55). */
const SCREENS = `roster.mediators.flatMap(([{ N, SV = {} }]) => {
  const registered = facade().retrieveMediator(N).subViewIds;
  return Object.entries(SV).flatMap(([key, id]) => registered.includes(id) ? [{ mediator: N, key, id }] : []);
}).concat(GameMVC.activityMed.subViewIds
  .map(id => ({ mediator: 'ActivityMediator', key: String(id).split('#')[1], id }))
  .filter(({ key }) => key && GameMVC.activityPy.isOpen(key === '1055' ? 55 : key)))`;

/** Pictures that the visible parts of a screen name, but that don't come. */
const MISSING = `(function missing(object) {
  if (!object.visible) return [];
  const own = typeof object.source === 'string' && object.source && !object.picture ? [object.source] : [];
  return own.concat(...(object.children ?? []).map(missing));
})`;

/** Throws what is wrong with the screen. */
async function visit(game: Game, { mediator, key, id }: Screen): Promise<void> {
  const name = `${mediator}.${key}`;
  const isPopUp = mediator === POP_UP;
  const view = isPopUp
    ? `layers.panelLayer.children.find(child => child instanceof classByName('${key}'))`
    : `facade().retrieveMediator('${mediator}').getSubView(${JSON.stringify(id)})`;
  const open = isPopUp
    ? `PopUpManager.addPopUp({ obj: new (classByName('${key}'))(${popUps[key]}) })`
    : `facade().showSubView('${mediator}', ${id}, ${parameters[name] ?? '{}'})`;
  const way =
    ways[name] ?? (typeof id === 'string' && !isPopUp ? `GameMVC.activityMed.showViewByCode(${key})` : open);
  await game.run(`void ${way}`);
  if (FLEETING.includes(name)) return;
  await game.until(`${view}?.isCreateComplete`, 8000);
  const settled = async () => {
    try {
      await game.until(`!${MISSING}(${view}).length`, 6000);
    } catch {
      throw new Error(`Pictures are missing: ${await game.run(`${MISSING}(${view})`)}`);
    }
  };
  await settled();
  await game.page.waitForTimeout(700);
  await game.page.screenshot({ path: `${PICTURES}/${name}.png` });
  const tabs = await game.run<{ x: number; y: number }[]>(`((view) => view.partNames
    .map(name => view[name])
    .filter(part => part instanceof TabBar && part.visible)
    .flatMap(bar => bar.children.map(cell => cell.localToStage(cell.width / 2, cell.height / 2)))
    .filter(({ x }) => x > 0 && x < stage.width))(${view})`);
  for (const at of tabs.slice(1)) {
    await game.touch(at);
    await game.page.waitForTimeout(150);
    await settled();
  }
  await game.run(`${view}?.hide()`);
  if (ways[name]) await game.run(`void MainJumpConfig.jumpTo('CITY')`);
  await game.closeAll();
  await game.until(`!${view}?.stage || !${view}.visible`);
  if (!(await game.run('GameRootLayer.gameLayer.touchChildren'))) throw new Error('Touches stay blocked');
}

const nameOf = ({ mediator, key }: Screen) => `${mediator}.${key}`;

/** All screens that whoever has entered the game can see, or those with a part of a name. */
export async function listScreens(game: Game, wanted = ''): Promise<Screen[]> {
  return [
    ...(await game.run<Screen[]>(SCREENS)),
    ...Object.keys(popUps).map(key => ({ mediator: POP_UP, key, id: key })),
  ].filter(screen => !SKIPPED.test(nameOf(screen)) && nameOf(screen).includes(wanted));
}

/** Opens one screen after the other until none is left, and tells what is wrong with them. */
export async function visitAll(
  game: Game,
  errors: string[],
  left: Screen[],
  tell = (_line: string) => {},
): Promise<string[]> {
  const faults: string[] = [];
  for (let screen = left.shift(); screen; screen = left.shift()) {
    errors.length = 0;
    try {
      await visit(game, screen);
      if (errors.length) throw new Error(errors.join('\n'));
      tell(`✓ ${nameOf(screen)}`);
    } catch (error) {
      faults.push(`${nameOf(screen)}: ${(error as Error).message}`);
      tell(`✗ ${faults.at(-1)}`);
      await game.closeAll().catch(() => {});
    }
  }
  return faults;
}

/** How many go around at the same time. */
const VISITORS = 3;

/** What is wrong, screen by screen. */
async function tour(open: () => Promise<Phone>, wanted?: string): Promise<string[]> {
  let left: Screen[] | undefined;
  const goAround = async () => {
    const { page, errors } = await open();
    const game = new Game(page);
    await game.enter();
    left ??= await listScreens(game, wanted);
    return visitAll(game, errors, left, wanted ? console.log : undefined);
  };
  return (await Promise.all(Array.from({ length: VISITORS }, goAround))).flat();
}

/** The tour as a test. */
export const screens: Record<string, Case> = {
  async 'every screen opens, shows its pictures and closes'({ open }) {
    const faults = await tour(() => open('index.html'));
    if (faults.length) throw new Error(faults.join('\n'));
  },
};

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  mkdirSync(PICTURES, { recursive: true });
  const { vite, url } = await startWorld({ server: { port: 0, hmr: false }, logLevel: 'error' });
  const phones: Phone[] = [];
  const open = async () => {
    const phone = await openPhone(`${url}index.html`);
    phones.push(phone);
    return phone;
  };
  const faults = await tour(open, process.argv[2] ?? 'Mediator');
  console.log(`${faults.length} faults; the pictures are in ${PICTURES}`);
  await Promise.all(phones.map(({ browser }) => browser.close()));
  await vite.close();
  process.exit(faults.length ? 1 : 0);
}
