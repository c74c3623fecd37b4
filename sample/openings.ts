// Every screen of the game, what it is given to show something, and the ways to those that no call alone opens. It
// runs beside the game: in the page on a tour, and in Node.
import type { FishingActivity } from '../src/activity/fishing/pond.ts';
import { facade, notify } from '../src/app/AppFacade.ts';
import { CN } from '../src/app/CN.ts';
import { GameMVC, type Mediators, type ViewKey, type ViewParams } from '../src/app/GameMVC.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { PopUpManager } from '../src/app/PopUpManager.ts';
import { Utils } from '../src/app/Utils.ts';
import { layers } from '../src/app/layers.ts';
import type { BaseMediator, Id } from '../src/app/BaseMediator.ts';
import type { BaseView } from '../src/app/BaseView.ts';
import { serverTime } from '../src/data/calendar.ts';
import { PEAK_WAR_TYPE } from '../src/data/display/screens.ts';
import { EActivityType } from '../src/data/enums/EActivityType.ts';
import { WeChatTargetType } from '../src/data/enums/social.ts';
import { pause } from '../src/engine/clock.ts';
import type { ManorView } from '../src/pvp/manor/ManorView.ts';
import { roster } from '../src/roster.ts';
import { classByName, type Classes } from '../src/engine/classes.ts';

type Parameters = {
  [Name in keyof Mediators]?: { [Key in ViewKey<Name>]?: () => Partial<ViewParams<Name, Key>> };
};
type Ways = { [Name in keyof Mediators]?: { [Key in ViewKey<Name>]?: () => unknown } };

/** Records of which a screen reads only a part. */
const part = (value: object): any => value;

const heroes = () => [...GameMVC.heroPy.allHeroByUuid.values()];
const hero = () => heroes()[0]!;
/** At the level from which it can be trained on. */
const grown = () => heroes().find(({ starLevel }) => starLevel === 10)!;
/** Orange: it can gain stars and a better quality. */
const relic = () => [...GameMVC.heroThingPy.AllArtiInfo.values()].find(({ config }) => config?.color === 5)!;
/** The lake of the anglers. */
const lake = () => GameMVC.activityPy.allActivityData[EActivityType.ZoneFishing] as FishingActivity;

const items: [number, number, number][] = [
  [3, 30000001, 20],
  [3, 30000002, 5],
  [1, 1, 200],
  [1, 2, 88888],
];
const rider = { playerId: 20003, serverId: 1, name: '骄傲的骑士', fightCap: 9000 };
const chessPlayer = {
  uuid: '1',
  name: '勇敢的骑士',
  level: 5,
  gold: 12,
  life: 64,
  grade: 130,
  winNum: 7,
  loseNum: 4,
  stationList: '[[1,40001003],[2,40005004],[4,40003003],[5,40007003]]',
};

const parameters: Parameters = {
  ActivityMediator: {
    FISHINGSHOP: () => ({ info: lake().data, content: lake().content }),
    FISHINGCHALLGE: () => ({
      info: {
        baseInfo: rider,
        heros: [1, 4, 7].map(id => ({ code: 40000005 + id * 1000, level: 20 })),
        fishes: [1, 3, 5].map(code => ({ code, num: code })),
      },
      content: lake().content,
    }),
    MAIN: () => ({ viewType: 1 }),
  },
  BraveBookMediator: {
    GETWAYS: () => ({ type: 5, code: 2 }),
  },
  CommonMediator: {
    REWARD_PANEL: () => ({ rewards: items, closeTimer: true }),
    TIPS_DIALOG: () => ({ cost: [[1, 1, 200]], cb: true, source: 'tour' }),
    QUICK_BATTLE_DIALOG: () => ({
      cost: [[1, 1, 50]],
      costTips: '，快速获得',
      costTips2: '小时收益？',
      num: 3,
    }),
    BUY_TIMES: () => ({ moduleId: 1901, hasBuyNum: 0, maxBuyNum: 10 }),
    TEAM_CHOOSE: () => ({ module: 2001 }),
    TEAM_PET_ART: () => ({ type: 10, team: 1, list: [], doneCB() {} }),
    MOP_UP: () => ({
      pb1: 'expedition',
      pb2: 'MopUpExpedition',
      mopUpTimes: 3,
      tipsFunc: row => `第${row}关`,
    }),
  },
  CopyEntranceMediator: {
    DAILY_COPY_LIST: () => ({ id: 1 }),
  },
  DeepNestMediator: {
    CHALLENGE: () => ({
      info: part({ code: 1, name: '入口', fightCap: 5400, rewards: items, creep11: '[40001005]' }),
      nowChoose: { stages: [], fetched: [] },
    }),
    RESULT: () => ({ info: { winC: 2, clientReward: { rewards: [] }, battleResultEach: [] }, doneCB() {} }),
  },
  FriendMediator: {
    INFO: () => ({ playerId: rider.playerId }),
  },
  GuildInstanceMediator: {
    CHAPTERVIEW: () => ({ id: 3 }),
  },
  GuildMediator: {
    INFO: () => ({
      id: 10001,
      name: '灯塔守望',
      avatar: '_guild_m_json.gonghui_icon_qizhi01',
      level: 9,
      num: 26,
    }),
  },
  HandBookMediator: {
    MAIN: () => ({ type: 0 }),
  },
  HeroMediator: {
    GACHA_RESULT: () => ({
      type: 1,
      subType: 1,
      isGacha: false,
      rewards: [{ type: 3, code: 30000001, num: 5 }],
    }),
    COMMON_GACHA_RESULT: () => ({
      freeTimes: 0,
      rewardLength: 2,
      rewards: [
        { type: 3, code: 30000001, num: 5 },
        { type: 1, code: 1, num: 20 },
      ],
    }),
    SELECT_UPSTAR: () => ({ data: part({ 1: { condition: '[2,[0,5,0,1]]', uuids: [] } }), slot: 1 }),
    SECTION: () => ({ data: hero() }),
    HERO_QUICK_TRAIN: () => ({ uuid: heroes()[3]!.uuid, allUuids: heroes().map(({ uuid }) => uuid) }),
    HERO_DETAIL: () => ({ code: 40008005 }),
    HERO_COMMENT: () => ({ info: hero() }),
    ATTR_DETAIL: () => ({ info: hero() }),
    HERO_HALO: () => ({
      codeList: heroes()
        .slice(0, 3)
        .map(({ code }) => code),
    }),
    ARTIFACT_RESONATE: () => ({ vo: hero() }),
    RESONATE_ATTR: () => ({ vo: hero() }),
    RESONATE_UNLOCK: () => ({ vo: grown() }),
    HERO_PRACTICE: () => ({ vo: grown() }),
    COMMON_LEVEL_MASTER: () => ({
      title: '大师',
      totalLevel: 20,
      config: [{ level: 10, attr: '[[1,9000000]]' }],
    }),
    HERO_STAR_DEFEND: () => ({ info: hero() }),
    HERO_STAR_DEFEND_ALL: () => ({ info: hero(), chooseLevel: 3 }),
    HERO_STAR_DEFEND_ALLATTR: () => ({ info: hero(), chooseLevel: 3 }),
    HERO_DERMA: () => ({ info: hero().config, uuid: hero().uuid, isCanActivate: true, isShowAllBtn: true }),
    MASTER: () => ({ heroUuid: hero().uuid }),
  },
  MagicalArtifactMediator: {
    MAGIC_COMMENT: () => ({ info: { code: 120000001 } }),
  },
  PetMediator: {
    ATTR_DETAIL: () => ({ info: { attr: '{"1":5000000}' } }),
  },
  HeroThingMediator: {
    MAIN: () => ({
      entityType: 8,
      vo: GameMVC.heroThingPy.AllEquipInfo.values().next().value,
      hero: hero(),
      source: 1,
    }),
    SELECT: () => ({ entityType: 9, heroUuid: hero().uuid }),
    TREASURE_PEIYANG: () => ({ vo: part({ uuid: '', heroUuid: hero().uuid, jewelLevel: { 1: 2 } }) }),
    ARTIFACT_PEIYANG: () => ({ vo: relic(), mode: 1 }),
    ARTIFACT_PEIYANG2: () => ({ vo: relic() }),
    ARTIFACT_PEIYANG3: () => ({ vo: relic() }),
    ARTIFACT_PEIYANG4: () => ({ vo: relic() }),
    ARTIFACT_INFO: () => ({ code: relic().code }),
    SPECIAL_TREASURE: () => ({ hero: hero() }),
  },
  HeroSpiritMediator: {
    UP_STAR_PANEL: () => ({ code: 1 }),
    ALL_ATTR_SHOW: () => ({
      list: [
        [1, 12000000],
        [2, 96000000],
        [16, 20],
      ],
    }),
  },
  ManorMediator: {
    COLLECT: () => ({
      textFlow: [{ text: '队伍1已被送回安全区，采集获得以下资源' }],
      rewards: [{ type: 1, code: 2, num: 800 }],
      entityList: [],
    }),
  },
  MailMediator: {
    INFO: () => ({ uuid: [...GameMVC.mailPy.mailList.keys()][0] }),
  },
  ModuleOpenMediator: {
    MAIN: () => ({ popModule: [] }),
  },
  FashionMediator: {
    MAIN: () => ({ chooseIndex: 2 }),
    SKILL_UP: () => ({
      config: part({ code: 112, name: '战意', iconName: 'skill_icon_1', attr: '[[1,0]]', desc: '全体英雄' }),
      isOpen: true,
    }),
    ALL_INFO: () => ({
      module: 10270,
      allUuid: new Map([['', { code: 1 }]]),
      bookConfig: { 1: { dermaIds: '[1]', desc: '王城的四季', attr: '[[1,30]]' } },
      modelConfig: { 1: { name: '守灯人', dermaPic: 'shizhuang_tujian_01' } },
    }),
  },
  MountMediator: {
    MAIN: () => ({ chooseIndex: 0 }),
    UP_STAR: () => (
      GameMVC.mountPy.updateMountDict(part({ uuid: 'tour', code: 1, starLevel: 1, attr: '{"1":180000000}' })),
      { code: 1 }
    ),
    UP_STAR_RESULT: () => ({ info: { skill: 1201, stars: [1, 2], attributes: [['攻击', '180', '225']] } }),
  },
  ShopyMediator: {
    SHOP_BUY_NUM: () => ({
      shopConfig: {
        name: '经验水晶',
        rewards: [[3, 30000001, 1]],
        cost: [[1, 2, 500]],
        countFun: count => ({ unit: 500, total: 500 * count }),
      },
      maxCount: 20,
    }),
    SHOP_SELL_NUM: () => ({
      shopConfig: { name: '经验水晶', info: { id: 30000001, name: '经验水晶', sellRewards: '[[1,2,500]]' } },
      maxCount: 20,
    }),
  },
  StormWarMediator: {
    DIALOG: () => ({ data: { creepCode: 9 }, isCreep: true }),
    RECORD: () => ({
      records: [1, 2].map(result => ({
        challengerId: 3,
        result,
        battleDt: serverTime() - 3600,
        baseInfo: rider,
        keyStr: '{"oldLayer":3,"newLayer":4}',
      })),
    }),
    RESULT: () => ({ info: { clientReward: { rewards: [] }, battleResultEach: [] }, doneCB() {} }),
  },
  TeamExpeMediator: {
    DETAIL: () => ({ config: part({ id: 1, rewards: items, creep1: '[40001005]' }) }),
  },
  ZzqMediator: {
    STATISTICS: () => ({
      resultData: part({
        result: 1,
        teams: [1, 2].map(camp => ({
          camp,
          name: '棋手' + camp,
          avatar: 'head_00' + camp + '_1',
          entities: [{ entityId: camp * 100 + 11, code: 40001003, life: 900 }],
        })),
        entityResults: [
          { entityId: 111, totalHurt: 900, life: 400 },
          { entityId: 211, totalHurt: 500, life: 0 },
        ],
      }),
    }),
    DETAIL: () => ({ vo: part({ code: 40001003 }), isShowBtn: true }),
    PLAYERINFO: () => ({ vo: part(chessPlayer) }),
    RESULT: () => ({ vo: [1, 2, 3, 4, 5, 6].map(rank => part({ ...chessPlayer, rank })), ownRank: 2 }),
    DATAINFO: () => ({
      info: {
        grade: 130,
        hGrade: 220,
        rankTimes: '[[1,3],[2,2],[4,5]]',
        records: JSON.stringify(
          [1, 2, 4].map(rank => ({
            rank,
            dt: rank,
            resultUuid: '',
            grade: 130,
            stationList: chessPlayer.stationList,
          })),
        ),
      },
    }),
    ACHIEVEMENT: () => ({ info: { level: 2, exp: 35, received: [], completeNum: 3, taskCode: 1 } }),
    ACHIEVEMENTREWARD: () => ({ info: part({ level: 2 }) }),
    ACHIEVEMENTREWARDSHOW: () => ({ info: { code: 2, key: 4, isTarget: false } }),
    GETACHIEVEMENT: () => ({ info: { allTask: [1, 2, 3].map(code => ({ code, key: 1, isTarget: true })) } }),
  },
  BattleZoneArenaMediator: {
    TEAM_INFO: () => ({
      team: {
        name: '晚风',
        members: [3, 5, 8].map(id => ({
          baseInfo: { playerId: 20000 + id, name: '骄傲的骑士', fightCap: 9000 },
        })),
      },
    }),
  },
  DungeonMed: {
    CAMP: () => ({ point: part({ id: 1, eventId: 6, eventInfo: {} }) }),
    RANDOM_EVENT: () => ({ point: part({ id: 1, eventId: 71, eventInfo: {} }) }),
    RANDOM_RESULT: () => ({ point: part({ id: 1, eventId: 71, eventInfo: {} }), result: 2 }),
    RESULT() {
      const { dungeonPy } = GameMVC;
      const deeds = [1, 2, 2, 5, 3, 2].map((eventType, index) => ({
        eventType,
        eventSubType: [0, 2001, 2002, 0, 0, 2003][index],
        times: 6 - index,
      }));
      dungeonPy.lastReward = items.map(([type, code, num]) => ({ type, code, num }));
      dungeonPy.baseInfo.update({ isCompleted: true, records: JSON.stringify(deeds) });
      return {};
    },
  },
  GuildWarMediator: {
    SEQ: () => ({ type: 2, playerId: 1, curPos: 3, maxPos: 8 }),
  },
  RankMediator: {
    COMMON: () => ({ rankType: 1, mainTitle: '战力排行' }),
  },
};

async function until(isDone: () => unknown): Promise<void> {
  while (!isDone()) await pause(100);
}

/** Screens that only members of a guild see: whoever is in none founds one. */
const asMember = (open: () => unknown) => (): void => {
  const { guildPy } = GameMVC;
  const name = `旅人${Math.random().toString().slice(-5)}`;
  if (guildPy.isInGuild()) open();
  else void guildPy.createGuildReq(name, '_guild_m_json.gonghui_icon_qizhi05').then(open);
};

/** Screens that only those see who have enrolled for the guild war. */
const asEnrolled = (key: 'FORMATION' | 'RECORD') =>
  asMember(async () => {
    const { guildWarPy } = GameMVC;
    await guildWarPy.GetGuildWarInfo();
    if (!guildWarPy.selfInfo.selfEnrolled) await guildWarPy.Enroll();
    facade().showSubView('GuildWarMediator', key);
  });

/** The free war and the ladder have days of their own: the phase stands still while one of them is looked at. */
const inPeakWar = (key: 'FREE' | 'HIGH') => (): void => {
  const { peakWarPy } = GameMVC;
  // Who is new has none yet.
  peakWarPy.initSchedule();
  peakWarPy.curType = PEAK_WAR_TYPE[key];
  peakWarPy.updateCurType = () => peakWarPy.curType;
  facade().showSubView('PeakWarMed', key);
};

/** On the land of the mines, as soon as they are known. */
const atMines = (open: () => void) => async (): Promise<void> => {
  Utils.UnlockMgr.forceChangeUnlockInfo(10000, true);
  MainJumpConfig.jumpTo(10000);
  const { manorMed, manorPy } = GameMVC;
  await until(() => manorMed.getSubView<ManorView>(1)?.map?.terrain && manorPy.manorList.length);
  open();
};

/** The members of a guild that can be plundered. */
async function camp() {
  const { tribeBattlePy } = GameMVC;
  await tribeBattlePy.GetTribeBattleInfo();
  const guild = tribeBattlePy.battleInfo.guildList[0]!;
  await tribeBattlePy.GetTribeBattleDetailInfo(guild.baseInfo!.id!);
  return guild;
}

/** On a run through the ruins. */
const asRunner = (open: () => void) => async (): Promise<void> => {
  const { dungeonPy } = GameMVC;
  await dungeonPy.GetVestageMapInfo();
  const uuids = heroes().map(({ uuid }) => uuid);
  if (!dungeonPy.heroDict.size && (await dungeonPy.SelectInitHero(uuids.slice(0, 6))))
    await dungeonPy.GetStartedBuff();
  open();
};

const jump = (key: string | number) => () => MainJumpConfig.jumpTo(key);

const ways: Ways = {
  BackpackMediator: { MAIN: jump('BACKPACK') },
  BattleZoneArenaMediator: {
    MAIN() {
      GameMVC.battleZoneArenaPy.getTeamArenaStatus = () => 3;
      facade().showSubView('BattleZoneArenaMediator', 'MAIN');
    },
    // Whoever comes for the first time finds a team.
    async JIJIE_CENTER() {
      const { battleZoneArenaPy } = GameMVC;
      await battleZoneArenaPy.GetBattleZoneArenaInfo();
      if (battleZoneArenaPy.isInTeam()) await battleZoneArenaPy.Quit();
      facade().showSubView('BattleZoneArenaMediator', 'JIJIE_CENTER');
    },
    async JIJIE_MY_TEAM() {
      const { battleZoneArenaPy } = GameMVC;
      await battleZoneArenaPy.GetBattleZoneArenaInfo();
      if (!battleZoneArenaPy.isInTeam()) await battleZoneArenaPy.Create('晚风');
      facade().showSubView('BattleZoneArenaMediator', 'JIJIE_MY_TEAM');
    },
    async TEAM_BATTLE_RECORD() {
      const records = await GameMVC.battleZoneArenaPy.GetBattleRecord(9000);
      facade().showSubView('BattleZoneArenaMediator', 'TEAM_BATTLE_RECORD', { records: records!, id: 9000 });
    },
  },
  DeepNestMediator: {
    async MAIN() {
      await GameMVC.DeepNestPy.GetAbyssLairInfo();
      facade().showSubView('DeepNestMediator', 'MAIN');
    },
  },
  CommonMediator: {
    // Whatever was asked: the battles are pushed.
    CONTINUOUS_BATTLE() {
      const { commonMed, playerPy } = GameMVC;
      void commonMed.showContinuousBattleView({ pb1: 'expedition', pb2: 'GetExpeditionInfo', params: {} });
      for (const blood of [60, 20, 0])
        commonMed.pushBattleRecord({
          win: blood ? 2 : 1,
          attackEntity: { baseInfo: playerPy.playerInfoVO, blood: 40 + blood, decreaseBlood: 20 },
          defenceEntity: { baseInfo: rider, blood, decreaseBlood: 40 },
          battleRecord: part({
            keyStr: '{"oldIntegral":320,"newIntegral":332}',
            tKeyStr: '{"oldIntegral":410,"newIntegral":405}',
          }),
        });
    },
  },
  CopyEntranceMediator: {
    async EXPEDITION_CHALLENGE() {
      await GameMVC.copyEntrancePy.GetExpeditionInfo();
      const id = GameMVC.copyEntrancePy.sectionId! + 1;
      facade().showSubView('CopyEntranceMediator', 'EXPEDITION_CHALLENGE', { id, cu: true });
    },
  },
  DungeonMed: {
    MAP: asRunner(() => facade().showSubView('DungeonMed', 'MAP')),
    CHOOSE: asRunner(() => facade().showSubView('DungeonMed', 'CHOOSE', { isInit: false })),
    HERO_UP: asRunner(() =>
      facade().showSubView('DungeonMed', 'HERO_UP', { point: part({ id: 1, eventId: 6, eventInfo: {} }) }),
    ),
  },
  GuajiMediator: {
    MAIN: jump('GUAJI'),
    async MINI_MAP() {
      MainJumpConfig.jumpTo('GUAJI');
      await until(() => GameMVC.guajiMed.guajiUI?.map?.terrain);
      facade().showSubView('GuajiMediator', 'MINI_MAP', { map: GameMVC.guajiMed.guajiUI!.map });
    },
  },
  GuildMediator: {
    MAIN_MAP: asMember(jump('GUILD')),
    MANAGER_VIEW: asMember(() => facade().showSubView('GuildMediator', 'MANAGER_VIEW')),
  },
  GuildBossMediator: { MAIN: asMember(jump(4003)) },
  GuildCollectMediator: {
    MAIN: asMember(jump(4013)),
    // What was done yesterday, but never handed in.
    REWARD: asMember(() => {
      const { collectInfoVO } = GameMVC.guildCollectPy;
      collectInfoVO.update({ ...collectInfoVO, rewardList: [1, 2, 4, 7, 8].map(id => ({ id })) });
    }),
  },
  GuildInstanceMediator: { MAIN: asMember(jump(4002)) },
  GuildWarMediator: {
    MAIN: asMember(() => {
      GameMVC.guildWarPy.getGuildWarStatus = () => 2;
      MainJumpConfig.jumpTo(4015);
    }),
    FORMATION: asEnrolled('FORMATION'),
    RECORD: asEnrolled('RECORD'),
  },
  GuildSkillMediator: { MAIN: asMember(jump(4008)) },
  GuildFarmMediator: { MAIN: asMember(jump(4020)) },
  HeroMediator: { MAIN: jump('HERO') },
  HeroMutiTeamMediator: {
    async DETAIL() {
      const teams = GameMVC.heroMutiTeamPy;
      await teams.server_GetBattleFormationInfo();
      await teams.changeHero(1, 1, hero().uuid);
      facade().showSubView('HeroMutiTeamMediator', 'DETAIL', { teamId: 1 });
    },
  },
  ManorMediator: {
    MAIN: atMines(() => {}),
    MINI_MAP: atMines(() =>
      facade().showSubView('ManorMediator', 'MINI_MAP', {
        map: GameMVC.manorMed.getSubView<ManorView>(1)!.map,
      }),
    ),
    DETAIL: atMines(() => {
      const { manorList } = GameMVC.manorPy;
      const info = manorList.find(({ num }) => num) ?? manorList[0];
      facade().showSubView('ManorMediator', 'DETAIL', { vo: part({ info }) });
    }),
    DETAIL_SIMPLE: atMines(() =>
      facade().showSubView('ManorMediator', 'DETAIL_SIMPLE', { mine: GameMVC.manorPy.manorList[0]! }),
    ),
  },
  PeakWarMed: { FREE: inPeakWar('FREE'), HIGH: inPeakWar('HIGH') },
  // The next section of the first pet or weapon, which the player gets for it.
  PetMediator: {
    async UP_SECTION_PANEL() {
      await GameMVC.petPy.PetActivate(100000001);
      const [data] = GameMVC.petPy.allPetByUuid.values();
      facade().showSubView('PetMediator', 'UP_SECTION_PANEL', { data: data! });
    },
  },
  MagicalArtifactMediator: {
    async UP_SECTION_PANEL() {
      await GameMVC.magicalArtifactPy.MagicalActivate(120000001);
      const [data] = GameMVC.magicalArtifactPy.allMagicalArtifactByUuid.values();
      facade().showSubView('MagicalArtifactMediator', 'UP_SECTION_PANEL', { data: data! });
    },
  },
  TribeBattleMed: {
    MAIN: asMember(async () => {
      await GameMVC.tribeBattlePy.GetTribeBattleInfo();
      facade().showSubView('TribeBattleMed', 'MAIN');
    }),
    CHALLENGE: asMember(async () => {
      const { baseInfo } = await camp();
      facade().showSubView('TribeBattleMed', 'CHALLENGE', { guildId: baseInfo!.id! });
    }),
    REVENGE: asMember(async () => {
      const { players } = await camp();
      GameMVC.tribeBattlePy.battleRecords = players
        .slice(0, 3)
        .map(playerInfo => part({ playerInfo, beLootedGoods: 820 }));
      facade().showSubView('TribeBattleMed', 'REVENGE');
    }),
  },
  TeamExpeMediator: {
    async JIJIE_MY_TEAM() {
      const { teamExpePy } = GameMVC;
      await teamExpePy.GetTeamExpeditionInfo();
      if (!teamExpePy.isInTeam()) await teamExpePy.Create('晚风');
      facade().showSubView('TeamExpeMediator', 'JIJIE_MY_TEAM');
    },
  },
  ZzqMediator: { MATCHING: jump('ZZQ_MATCH') },
  ShopyMediator: {
    COMMON_SHOP: () => GameMVC.shopyMed.openShop({ shopType: 2 }),
    REFRESH_SHOP: () => GameMVC.shopyMed.openShop({ shopType: 4 }),
    REFRESH_SHOP_PANEL: () => GameMVC.shopyMed.openShop({ shopType: 20 }),
  },
};

/** Pop-ups that no mediator holds, with what they are given. */
const popUps: { [Name in keyof Classes]?: ConstructorParameters<Classes[Name]> } = {
  ActivityFriendRedBagPanel: [],
  ActivitySDKSMRZView2: [{ title: '公众号礼包', rewards: items, okCB() {} }],
  ActivitySQRZView: [],
  GiftBagsView: [{ giftId: 2401, isGet: true }],
  NativeDownloadView: [],
  QQCommonGiftView: [{ type: 'QQVip' }],
  QQLiveView: [],
  XinyueCLubView: [],
};

/** What led to an activity's screen, where that decides what it shows. */
const occasions: Partial<Record<string, object>> = {
  [EActivityType.WeChatShare]: { type: WeChatTargetType.ObtainFiveStarHero },
};

type AnyTable = Record<string, Record<string, (() => unknown) | undefined> | undefined>;

export interface Screen {
  /** "MailMediator.INFO" */
  name: string;
  mediator: string;
  /** Of an activity's screen: its code. */
  key: string;
  id: number | string;
  /** It comes by a way of its own, which may close others. */
  hasWay: boolean;
  /** Opening it does something else than show a screen: it closes at once, or asks the host. */
  isFleeting: boolean;
}

const POP_UP = 'PopUp';

/** What stands there before the tour, what only a battle leads to, and contents of other screens. */
const SKIPPED = /^(Login|Loading|Main|City|Fight)Mediator|^RankMediator.COMMON_/;

const FLEETING = ['ModuleOpenMediator.MAIN', 'WorldKingMediator.REWARD'];

const ownerOf = (mediator: string) => facade().retrieveMediator<BaseMediator>(mediator)!;

export const openings = {
  /** Every registered sub-view of every mediator, the screens of the activities that run, and loose pop-ups. */
  screens(): Screen[] {
    const views = roster.mediators.flatMap(([{ N, SV = {} }]: any) => {
      const registered = ownerOf(N).subViewIds;
      return Object.entries(SV as Record<string, number>).flatMap(([key, id]) =>
        registered.includes(id) ? [{ mediator: N as string, key, id }] : [],
      );
    });
    const activities = GameMVC.activityMed.subViewIds
      .map(id => ({ mediator: 'ActivityMediator', key: String(id).split('#')[1] ?? '', id }))
      // The auction (1055) runs with its poster (55).
      .filter(({ key }) => key && GameMVC.activityPy.isOpen(key === '1055' ? 55 : Number(key)));
    const loose = Object.keys(popUps).map(key => ({ mediator: POP_UP, key, id: key }));
    return [...views, ...activities, ...loose]
      .map(screen => {
        const { mediator, key } = screen;
        const name = `${mediator}.${key}`;
        const hasWay = Boolean((ways as AnyTable)[mediator]?.[key]);
        return { ...screen, name, hasWay, isFleeting: FLEETING.includes(name) };
      })
      .filter(({ name }) => !SKIPPED.test(name));
  },

  open({ mediator, key, id }: Screen): void {
    if (mediator === POP_UP) {
      const Panel = classByName<BaseView>(key);
      return PopUpManager.addPopUp({ obj: new Panel(...(popUps as any)[key]) });
    }
    if (typeof id === 'string') return GameMVC.activityMed.showViewByCode(Number(key), occasions[key]);
    const way = (ways as AnyTable)[mediator]?.[key];
    if (way) return void way();
    const params = (parameters as AnyTable)[mediator]?.[key]?.();
    facade().showSubView(mediator as never, key as never, params as never);
  },

  /** Closes all panels but the one with this view, and skips a battle. Names those that are open still. */
  closePanels(but?: BaseView): string[] {
    // At the title screen there is no game yet.
    if (GameMVC.fightPy?.isInFight) notify(CN.FIGHT_SKIP_FIGHT);
    // A game of chess outlives every jump, and would cover what opens next.
    if (!but) notify(CN.ZZQ_STATUS_QUIT);
    const panels = (layers.panelLayer.children as BaseView[]).filter(
      panel => 'hide' in panel && !panel.contains(but),
    );
    for (const panel of panels) if (panel.enabled) panel.hide();
    return panels.map(panel => panel.constructor.name);
  },

  /** The screen while it is open. */
  viewOf: ({ mediator, key, id }: Screen): BaseView | undefined =>
    mediator === POP_UP
      ? (layers.panelLayer.children.find(child => child instanceof classByName(key)) as BaseView | undefined)
      : ownerOf(mediator).getSubView(id as Id),
};
