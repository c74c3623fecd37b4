// The game tables: their names, in the order in which they are unpacked, and the cells that the client reads.

/** A cell that holds a value as JSON text. `readCell` reads it. */
export type Json<T = any> = string | (T & { readonly json?: never });
/** Entity type, code, amount. */
export type Triple = [type: number, code: number, num: number];
export type AttrPair = [id: number, value: number];

export const TABLES = [
  't_error_code',
  't_const',
  't_mail',
  't_operation',
  't_property_color',
  't_public_buy_cost',
  't_unlock',
  't_module_open',
  't_vip',
  't_vip_upgrade',
  't_way',
  't_main_way',
  't_target_rewards',
  't_random_reward',
  't_attribute_restraint',
  't_attribute_desc',
  't_player_level_upgrade',
  't_player_change_avatar',
  't_guide_flow',
  't_guide_step',
  't_guide_hero_show',
  't_risk',
  't_risk_fortress',
  't_risk_layer',
  't_risk_layer_theme',
  't_risk_maze',
  't_risk_mine',
  't_risk_creep',
  't_risk_quora',
  't_risk_event',
  't_risk_event_desc',
  't_risk_unicursal',
  't_risk_task',
  't_demon',
  't_demon_creep',
  't_creep',
  't_item',
  't_shop',
  't_shop_game',
  't_shop_work',
  't_refresh_shop',
  't_task',
  't_braveBook_task',
  't_progressBar_node',
  't_ranking_reward',
  't_dailyTaskExp',
  't_secondAchievement_level',
  't_secondAchievement_task',
  't_rand_name_list',
  't_perfix_name_list',
  't_next_name_list',
  't_activity_img',
  't_relation_reward',
  't_magpie_talk',
  't_magpie_event',
  't_magpie_achieve',
  't_national_achieve',
  't_broadcast',
  't_broadcast_link',
  't_broadcast_sentences',
  't_lucky_money',
  't_devote',
  't_guild_level_upgrade',
  't_guild_skill',
  't_guild_collect',
  't_guild_boss',
  't_guild_skill_reset',
  't_guild_transcript',
  't_guild_transcript_ranking',
  't_zone_boss_boss',
  't_zone_boss_task',
  'g_help',
  'g_skill',
  't_buff_res',
  't_recharge_level',
  't_res_change',
  't_chess_hero',
  't_chess_level',
  't_chess_exp_shop',
  't_chess_star_level',
  't_chess_recommend',
  't_chess_card_pool_grasp',
  't_chess_achieve_level',
  't_chess_achieve_task',
  't_manor_layer',
  't_manor',
  't_storm_war_layer',
  't_storm_war_double_hit',
  't_storm_war_creep',
  't_storm_war_rewards',
  't_abyssLair',
  't_abyssLair_box',
  't_abyssLair_chapter',
  't_hero_spirit',
  't_hero_spirit_chapter',
  't_hero_spirit_upstar_costs',
  't_hero_spirit_achievement',
  't_hero',
  't_hero_model_offset',
  't_hero_exp',
  't_hero_upstar_costs',
  't_hero_upgrade_costs',
  't_hero_section',
  't_hero_resonate',
  't_hero_resonate_level',
  't_replacement',
  't_hero_halo',
  't_hero_practice',
  't_hero_defend',
  't_pet',
  't_pet_upgrade_costs',
  't_pet_section',
  't_pet_skill_costs',
  't_pet_master',
  't_magical',
  't_magical_upgrade_costs',
  't_magical_upsection_costs',
  't_magical_master',
  't_hero_equip',
  't_hero_equip_unlock',
  't_hero_equip_upgrade_costs',
  't_hero_equip_enchant_costs',
  't_hero_equip_suit',
  't_hero_equip_compound',
  't_hero_equip_quenchce_costs',
  't_hero_equip_master',
  't_hero_artifact',
  't_hero_artifact_level_exp',
  't_hero_artifact_upstar_costs',
  't_hero_artifact_upgrade_costs',
  't_hero_artifact_upsection_costs',
  't_hero_artifact_rollback',
  't_hero_artifact_baptize',
  't_hero_artifact_compound',
  't_hero_artifact_resonate',
  't_treasure',
  't_treasure_jewel_unlock',
  't_treasure_jewel_upgrade',
  't_treasure_jewel_resonate',
  't_hero_derma',
  't_hero_derma_handbook',
  't_hero_derma_upgrade_costs',
  't_risk_map',
  't_risk_map_items',
  't_gashapon_entry',
  't_gashapon_items',
  't_gashapon_times',
  't_skill_base',
  't_skill_effect',
  't_champion',
  't_champion_achievement',
  't_daily_fortress',
  't_daily_stage',
  't_expedition',
  't_expedition_achievement',
  't_team_expedition',
  't_team_chapter',
  't_team_rewards',
  't_world_king_levels',
  't_world_king_rewards',
  't_server_boss',
  't_server_boss_reward',
  't_challenge_boss',
  't_challenge_map',
  't_challenge_event',
  't_question',
  't_story',
  't_story_sub',
  't_touchGoldHand_rewards',
  't_how_to_strong',
  't_arena_hRankReward',
  't_braveBook_level',
  't_braveBook_starReward',
  't_newBraveBook_task',
  't_newBraveBook_level',
  't_newBraveBook_starReward',
  't_hero_challenge_stage',
  't_hero_challenge_creep',
  't_hero_challenge_buff',
  't_hero_rollback',
  't_lucky_turntable_pool',
  't_lucky_turntable',
  't_gift',
  't_vestage_item',
  't_vestage_map',
  't_vestage_event',
  't_vestage_result',
  't_vestage_question',
  't_vestage_event_desc',
  't_fashion',
  't_fashion_handbook',
  't_fashion_upgrade_costs',
  't_fashion_master',
  't_hero_spirit_master',
  't_title',
  't_role_skill',
  't_role_skill_tree',
  't_role_skill_upgrade_costs',
  't_entrance_time',
  't_tribeBattle_achieveRewards',
  't_peakWar_base',
  't_peakWar_daily_rewards',
  't_peakWar_highLadder_achieve',
  't_horse',
  't_horse_handbook',
  't_horse_upgrade_costs',
  't_horse_upstar_costs',
  't_quora',
  't_zone_quora',
  't_topFarm_farm',
  't_topFarm_fruit',
  't_topFarm_market',
  't_topFarm_collect',
  't_topFarm_seed',
  't_topFarm_building',
  't_topFarm_research',
  't_topFarm_research_skill',
  't_topFarm_research_skill_reset',
  't_module_help',
] as const;

export type TableName = (typeof TABLES)[number];

/** Accessors that hand out a whole table. */
export const WHOLE_TABLES = {
  skillConfig: 'g_skill',
  chessHero: 't_chess_hero',
  chessStarLevel: 't_chess_star_level',
  chessRecommend: 't_chess_recommend',
  chessGrasp: 't_chess_card_pool_grasp',
  chessAchieveLevel: 't_chess_achieve_level',
  chessAchieveTask: 't_chess_achieve_task',
  manorLayer: 't_manor_layer',
  manor: 't_manor',
  stormWarLayer: 't_storm_war_layer',
  stormWarDoubleHit: 't_storm_war_double_hit',
  stormWarCreep: 't_storm_war_creep',
  stormWarRewards: 't_storm_war_rewards',
  buffResConfig: 't_buff_res',
  getRandNameList: 't_rand_name_list',
  getPerNameList: 't_perfix_name_list',
  getNextNameList: 't_next_name_list',
  guideFlowConfig: 't_guide_flow',
  guideStepConfig: 't_guide_step',
  guideHeroShow: 't_guide_hero_show',
  mailConfig: 't_mail',
  getRechargeConfig: 't_recharge_level',
  getResChangeConfig: 't_res_change',
  attrDescConfig: 't_attribute_desc',
  petMasterConfig: 't_pet_master',
  magicalMasterConfig: 't_magical_master',
  VIPUpgradeConfig: 't_vip_upgrade',
  getModuleConfig: 't_module_open',
  propertyConfig: 't_property_color',
  wayConfig: 't_way',
  playerLevelUpgrade: 't_player_level_upgrade',
  risk: 't_risk',
  riskFortress: 't_risk_fortress',
  riskLayer: 't_risk_layer',
  riskLayerTheme: 't_risk_layer_theme',
  riskMaze: 't_risk_maze',
  riskMine: 't_risk_mine',
  strongConfig: 't_how_to_strong',
  riskCreep: 't_risk_creep',
  riskQuora: 't_risk_quora',
  riskEvent: 't_risk_event',
  riskEventDesc: 't_risk_event_desc',
  riskEventUnicursal: 't_risk_unicursal',
  riskEventTask: 't_risk_task',
  quoraConfig: 't_quora',
  zoneQuoraConfig: 't_zone_quora',
  demonConfig: 't_demon',
  taskConfig: 't_task',
  braveBook: 't_braveBook_task',
  HeroEquipCompound: 't_hero_equip_compound',
  arena_hRankReward: 't_arena_hRankReward',
  shop: 't_shop',
  refreshShop: 't_refresh_shop',
  itemConfig: 't_item',
  activityConfigs: 't_activity_img',
  relationRewardConfigs: 't_relation_reward',
  magpieAchieveConfigs: 't_magpie_achieve',
  braveBookLevelConfigs: 't_braveBook_level',
  braveBookstarRewardConfigs: 't_braveBook_starReward',
  newBraveBookTasksConfig: 't_newBraveBook_task',
  newBraveBookLevelConfig: 't_newBraveBook_level',
  newBraveBookRewardConfig: 't_newBraveBook_starReward',
  broadcastConfig: 't_broadcast',
  getGuildtranscriptConfig: 't_guild_transcript',
  getGuildtranscriptRewardConfig: 't_guild_transcript_ranking',
  guildLevelUpgradeConfig: 't_guild_level_upgrade',
  guildSkillConfig: 't_guild_skill',
  getGuildCollect: 't_guild_collect',
  guildBossConfig: 't_guild_boss',
  guild_skill_reset: 't_guild_skill_reset',
  allHeroConfig: 't_hero',
  heroAndPetUpgradeConfig: 't_hero_upgrade_costs',
  heroAndPetUpstarConfig: 't_hero_upstar_costs',
  heroAndPetSectionConfig: 't_hero_section',
  heroHaloConfig: 't_hero_halo',
  heroReplacementConfig: 't_replacement',
  allPetConfig: 't_pet',
  allMagicalConfig: 't_magical',
  getHeroEquipConfig: 't_hero_equip',
  getHeroArtifactBaptizeConfig: 't_hero_artifact_baptize',
  getHeroArtifactUpSectionConfig: 't_hero_artifact_upsection_costs',
  heroArtifactCompound: 't_hero_artifact_compound',
  getHeroTreasureConfig: 't_treasure',
  getHeroDermaHandbookConfig: 't_hero_derma_handbook',
  gashaponEntry: 't_gashapon_entry',
  gashaponTimes: 't_gashapon_times',
  skillBaseConfig: 't_skill_base',
  champion: 't_champion',
  championAchievement: 't_champion_achievement',
  dailyFortress: 't_daily_fortress',
  dailyFortressStage: 't_daily_stage',
  expedition: 't_expedition',
  expeditionAchievement: 't_expedition_achievement',
  teamExpedition: 't_team_expedition',
  teamExpeditionChatper: 't_team_chapter',
  teamRewardConfig: 't_team_rewards',
  worldKingLevelConfig: 't_world_king_levels',
  serverBoss: 't_server_boss',
  heroSpriteAchievementReward: 't_hero_spirit_achievement',
  getHeroChallengeBoss: 't_challenge_boss',
  questionConfig: 't_question',
  storyConfig: 't_story',
  storySubConfig: 't_story_sub',
  touchGoldHandRewards: 't_touchGoldHand_rewards',
  tribeBattleRewards: 't_tribeBattle_achieveRewards',
  heroChallengeCreep: 't_hero_challenge_creep',
  heroChallengeBuff: 't_hero_challenge_buff',
  heroRollBackConfig: 't_hero_rollback',
  operationConfig: 't_operation',
  luckyTablePoolConfig: 't_lucky_turntable_pool',
  giftConfig: 't_gift',
  vestageItemConfig: 't_vestage_item',
  vestageMapConfig: 't_vestage_map',
  vestageEventConfig: 't_vestage_event',
  vestageResultConfig: 't_vestage_result',
  vestageQuestionConfig: 't_vestage_question',
  vestageEventDescConfig: 't_vestage_event_desc',
  fashionConfig: 't_fashion',
  fashionBookConfig: 't_fashion_handbook',
  fashionMasterConfig: 't_fashion_master',
  spirteMasterConfig: 't_hero_spirit_master',
  titleConfig: 't_title',
  farm_farmConfig: 't_topFarm_farm',
  farm_fruitConfig: 't_topFarm_fruit',
  farm_marketConfig: 't_topFarm_market',
  farm_collectConfig: 't_topFarm_collect',
  farm_seedConfig: 't_topFarm_seed',
  farm_buildingConfig: 't_topFarm_building',
  farm_ResearchConfig: 't_topFarm_research',
  moduleHelpConfig: 't_module_help',
  entranceTimeConfig: 't_entrance_time',
  peakWarFreeReward: 't_peakWar_daily_rewards',
  roleSkillByCode: 't_role_skill',
  getSecAchievementConfig: 't_secondAchievement_task',
  getSecAchievementLevelConfig: 't_secondAchievement_level',
  horseConfigList: 't_horse',
  horseBookConfig: 't_horse_handbook',
} as const satisfies Record<string, TableName>;

/** A costume or a mount. */
export interface Collectible {
  code: number;
  name: string;
  desc: string;
  color: number;
  /** Name of its portrait, without "_png". */
  avatar: string;
  /** In the collection book. */
  dermaPic: string;
  /** What it brings at first. */
  attr: Json<AttrPair[]>;
  /** Of its activation. */
  costs: Json<Triple[]>;
  jumpcode: string | number;
  wayDesc: string;
  /** The last number of each is a skill. */
  skills: Json<number[][]>;
  /** The level that opens each skill. */
  skillUnlock: Json<number[]>;
}

/** Things that belong together, and what they bring when the player has them all. */
interface Collection {
  dermaIds: Json<number[]>;
  desc: string;
  attr: Json<AttrPair[]>;
}

/** What the team gains when levels add up to this one. */
export interface Threshold {
  level: number;
  attr: Json<AttrPair[]>;
}

/** What it takes to reach a level. */
interface Step {
  code: number;
  level: number;
  costs: Json<Triple[]>;
}

/** Talents with the levels they must have: any of them, or all. */
export type TalentCondition = [mode: 0 | 1, talents: [code: number, level: number][]];

/** A task of the brave book, in sections and chapters that count on through the whole book. */
interface BookTask {
  code: number;
  type: number;
  subType: number;
  sectionCode: number;
  chapterCode: number;
  target: Json<number[]>;
  desc: string;
  rewards: Json<Triple[]>;
  jumpModule: number | string;
}

interface BookLevel {
  level: number;
  /** What it takes to finish it. */
  exp: number;
  /** "": none. */
  rewards: Json<Triple[]>;
  /** Its reward is shown before the player has it. */
  isShow: number;
  isRare: number;
  /** It stays in sight above the list. */
  isShow2: number;
}

/** A kind and its parameters. */
export type GuideCondition = readonly [kind: number, parameters: readonly any[]];

/** Rows of the tables whose cells are read somewhere. A feature adds the cells that it reads. */
export interface Rows {
  t_vip: {
    /** Chests of gold can be opened by ten. */
    touchGoldTen: number;
    maxBagSize: number;
    /** Gifts of lower VIP levels than this can be bought. */
    vipGiftsLevel: number;
    autoChallenge: number;
    expeditionSaoDang: number;
    autoArena: number;
    fightSpeed: number;
    /** What can be bought a day. */
    quickBattleTimes: number;
    dailyFortressTimes: number;
    arenaBuyTimes: number;
    serverBossBuyTimes: number;
    guildBossBuyTimes: number;
    guildTranscriptBuyTimes: number;
    peakWarFreedomChalBuy: number;
    peakWarHighLadderChalBuy: number;
    tribeBattleChallengePurchaseTime: number;
    tribeBattleRevengePurchaseTime: number;
  };
  /** Pictures that a channel replaces. */
  t_res_change: { src: string; tar: string };
  /** Texts by their names instead of rows. */
  g_help: string;
  t_magpie_achieve: { code: number; type: number; target: Json<number[]> };
  t_hero_equip_unlock: { type: number; unlockLevel: number };
  t_hero_artifact_upstar_costs: { code: number; level: number };
  t_chess_hero: {
    name: string;
    race: number;
    color: number;
    subType: number;
    subProfession: number;
    costNum: number;
    nextCode: number;
    model: string;
    baseAttr: Json<AttrPair[]>;
    /** What a sale brings. */
    decomposeNum: number;
    code: number;
    desc: string;
    avatar: string;
    initStar: number;
    profession: number;
    isShow: number;
    actSkill: number;
    posSkill1: number;
    posSkill2: number;
    posSkill3: number;
  };
  /** `stationList`: which of the eight places on the board are open. */
  t_chess_level: { level: number; exp: number; stationList: Json<number[]> };
  t_chess_star_level: {
    code: number;
    name: string;
    /** Step within the tier; 0: it has none. */
    num: number;
    stars: number;
    icon: string;
    requestGrade: number;
  };
  t_chess_recommend: { content: string; stationList: Json<number[]> };
  t_chess_card_pool_grasp: { level: number; color: number; weight: number };
  t_chess_achieve_level: { level: number; playerLevel: number; exp: number; rewards: Json<Triple[]> };
  t_chess_achieve_task: {
    name: string;
    desc: string;
    img: string;
    target: Json<number[]>;
    expRewards: number;
  };
  /** `long`: its rows. */
  t_manor_layer: { tiled: string; wide: number; long: number; theme: string };
  t_manor: {
    name: string;
    model: string;
    /** Teams that have room there. */
    num: number;
    /** Seconds of one team's work for a unit. */
    collectCycle: number;
    /** What it holds. */
    maxCollectTime: number;
    /** In thousandths: for the guild that owns it, for one that is alone there, and for a rich mine. */
    improveRatio: Json<[owner: number, alone: number, rich: number]>;
    /** Of five seconds. */
    oneDayRewards: Json<Triple[]>;
  };
  /** `long`: its rows. `winScore`: what a win over a player brings there. */
  t_storm_war_layer: { tiled: string; wide: number; long: number; theme: string; winScore: Json<Triple[]> };
  t_storm_war_creep: {
    model: string;
    /** 0 to 3. */
    difficulty: number;
    creeps: Json<[code: number][]>;
    rewards: Json<Triple[]>;
  };
  /** More for wins in a row. */
  t_storm_war_double_hit: { num: number; battleScore: Json<Triple[]> };
  t_storm_war_rewards: { code: number; score: number; rewards: Json<Triple[]> };
  t_tribeBattle_achieveRewards: {
    code: number;
    /** `TribeBattleAchieveType`. */
    rewardsType: number;
    goods: number;
    rewards: Json<Triple[]>;
  };
  t_buff_res: { type: number; icon: string; modelId: string };
  t_mail: { key: number; theme: string; content: Json<string[]> };
  t_vip_upgrade: {
    exp: number;
    costs: Json<Triple[]>;
    gifts: Json<Triple[]>;
    discount: number;
    wholeLifeCardEmailRewards: Json<Triple[]>;
  };
  /** `moduleId`: where it leads; 0: nowhere. */
  t_way: { desc: string; moduleId: number };
  t_risk: { chapterId: number; type: number; name: string };
  t_risk_fortress: { name: string };
  t_risk_layer: {
    tiled: string;
    /** Columns and rows. */
    long: number;
    wide: number;
    theme: number;
    /** For exploring all of it; none: a place to be left by its exit. */
    rewards: Json<Triple[]>;
    /** Code of the main task that comes first. */
    taskUnlock: number;
    unlockLevel: number;
    isOpen: number;
    storyId: number;
    /** JSON: lines. */
    bigStoryId: string;
  };
  t_risk_layer_theme: {
    deep: Json<string[][]>;
    hinder: Json<string[]>;
    bg: string;
    battleBg: string;
    bgm: string;
  };
  t_risk_maze: { name: string };
  t_risk_mine: {
    name: string;
    icon: string;
    type: number;
    /** Seconds of a step, and after which the mine is full. */
    interval: number;
    upLimit: number;
    /** Of one step: the first of them. */
    rewards: Json<Triple[]>;
  };
  t_risk_creep: {
    model: string;
    /** 0 to 3. */
    difficulty: number;
    rewards: Json<Triple[]>;
    /** Heroes first in each entry. */
    creeps: Json<number[][]>;
    heroShowID: number;
  };
  t_risk_quora: { questions: Json<number[]>; model: string };
  t_risk_event: {
    type: number;
    subType: number;
    descId: number;
    detail: Json;
    story: Json<number[]>;
    isShow: number;
    /** What lies on the ground afterwards. */
    dropImg: Json<[picture: string, count: number, glow: number][]>;
  };
  t_risk_event_desc: {
    title: string;
    desc: string;
    buttonDesc: string;
    icon: string;
    img: string;
    /** Percent. */
    scaleX: number;
    scaleY: number;
    titleFixed: string;
    resultDesc: Json<string[]>;
  };
  t_risk_unicursal: { detail: Json };
  t_risk_task: {
    name: string;
    desc: string;
    progress: number;
    rewards: Json<Triple[]>;
    jumpModule: string | number;
  };
  t_quora: { question: string; answer: Json<string[]>; correct: number };
  t_zone_quora: { question: string; answer: Json<string[]>; correct: number };
  t_task: {
    code: number;
    type: number;
    subType: number;
    target: Json<number[]>;
    desc: string;
    rewards: Json<Triple[]>;
    /** Main tasks of the map: what they are called, where they are done, and how often. */
    name: string;
    map: string;
    progress: number;
    /** Key of the place where the task is done. */
    jumpModule: number | string;
  };
  /** `num` pieces of one quality, and what else it takes. */
  t_hero_equip_compound: {
    id: number;
    type: number;
    color: number;
    num: number;
    costs: Json<Triple[]>;
    rewards: Json<Triple[]>;
    suitType: number;
  };
  /** The level that all four pieces reach, and the one that is shown for it. */
  t_hero_equip_master: { type: number; level: number; showLevel: number; attr: Json<AttrPair[]> };
  t_hero_equip_suit: {
    type: number;
    /** Pieces that it takes. */
    num: number;
    /** 1: works for every hero; 2: for those of the suit's profession. */
    professionType: number;
    /** Skills by the master level of quenching. */
    talent: Json<[skill: number, master: number][]>;
    attrAdd: Json<AttrPair[]>;
  };
  t_shop: {
    id: number;
    /** Kind of the shop. */
    type: number;
    subType: number;
    name: string;
    /** What one purchase brings: the first of them. */
    reward: Json<Triple[]>;
    costs: Json<Triple[]>;
    /** For those who have the card for life. */
    wholeLifeCosts: Json<Triple[]>;
    wholeLifeDiscountDisplay: number;
    wholeLifeDiscountReview: number;
    /** By the ordinal of the purchase; `to` 0 is open-ended. */
    discount: Json<[from: number, to: number, percent: number][]>;
    discountDisplay: number;
    discountReview: number;
    unlock: Json<[kind: number, value: number]>;
    limit: Json<[kind: number, count: number]>;
    displayPriority: number;
    isSpecial: number;
  };
  t_refresh_shop: { shopType: number; id: number; timesLimit: number; level: number };
  t_item: {
    name: string;
    type: number;
    color: number;
    icon: string;
    race: number;
    effect: Json;
    effectEx: Json;
    showInPropWarehouse: number;
  };
  t_activity_img: {
    id: number;
    entrance: number;
    inList: number;
    rotation: number;
    priority: number;
    img_icon: Json<string[]>;
    des_title: Json<string[]>;
    img_title: Json<string[]>;
  };
  t_braveBook_task: BookTask;
  t_braveBook_level: BookLevel;
  t_braveBook_starReward: { code: number; rewards: Json<Triple[]> };
  t_newBraveBook_task: BookTask;
  t_newBraveBook_level: BookLevel;
  /** The chest of a chapter; the first reward tells how many levels it gives. */
  t_newBraveBook_starReward: { code: number; chapterCode: number; type: number; rewards: Json<Triple[]> };
  t_broadcast: {
    content: string;
    /** Whose tabs list it. */
    channel: Json<number[]>;
    /** For each value of the text: what completes it to a link. */
    param: Json<(readonly any[])[]>;
    /** `SystemMessageShow` */
    show: number;
    /** Characters before and behind each value that take its colour. */
    colorOffect: Json<[before: number, behind: number][]>;
  };
  t_guild_transcript: {
    id: number;
    nextId: number;
    /** Six places: a creep and, for the boss, a mark. */
    [creep: `creep${number}`]: Json<[id: number, bossMark: number]>;
    challengeRewards: Json<Triple[]>;
    killRewards: Json<Triple[]>;
    zoneBossUnlock: number;
  };
  t_guild_transcript_ranking: {
    sectionId: number;
    rankUpper: number;
    rankLower: number;
    rewards: Json<Triple[]>;
  };
  t_guild_level_upgrade: { exp: number; mLimit: number };
  t_guild_boss: {
    tiled: string;
    theme: number;
    w: number;
    h: number;
    initLocation: Json<[x: number, y: number]>;
    bossLocation: Json<[x: number, y: number]>;
    /** Of every challenge. */
    hurtReward: Json<Triple[]>;
    /** Of the first victory, and of each further one. */
    guildReward: Json<[first: Triple[], later: Triple[]]>;
  };
  t_guild_skill: {
    /** The same on all levels of a skill. */
    type: number;
    level: number;
    name: string;
    icon: string;
    attrAdd: Json<AttrPair[]>;
    costs: Json<Triple[]>;
    /** Another skill of the profession, and the level that it must have. */
    condition: Json<[type: number, level: number][]>;
  };
  t_guild_collect: {
    id: number;
    desc: string;
    star: number;
    rewards: Json<Triple[]>;
    /** Seconds of work. */
    cycle: number;
    /** Finishes it at once. */
    costs: Json<Triple[]>;
  };
  t_guild_skill_reset: { costs: Json<Triple[]> };
  t_hero: {
    code: number;
    name: string;
    race: number;
    profession: number;
    subType: number;
    tier: number;
    initStar: number;
    /** The next form in the ruins; 0: none. */
    nextVestageCode: number;
    maxLevel: number;
    model: string;
    avatar: string;
    voice: string;
    actSkill: number;
    normalSkill: number;
    posSkill1: number;
    posSkill2: number;
    posSkill3: number;
    posSkill4: number;
    subProfession: number;
    color: number;
    /** It can rise to more stars. */
    isStar: number;
    isShow: number;
    /** Skill slot to the section that opens it. */
    skillUnlock: Json<number[]>;
    baseAttr: Json<AttrPair[]>;
    upAttr: Json<AttrPair[]>;
    /** Of six kinds. */
    talentScore: Json<number[]>;
    [talent: `talent${number}`]: number;
    desc: string;
  };
  t_hero_upgrade_costs: { costs: Json<Triple[]> };
  t_hero_upstar_costs: {
    level: number;
    nextCode: number;
    /** Four slots for heroes, and a pair whose second element are the things to pay. */
    oneSlotCosts: string;
    twoSlotCosts: string;
    threeSlotCosts: string;
    fourSlotCosts: string;
    fiveSlotCosts: Json<[number, Triple[]]>;
    /** Slot of the skill that gets better. */
    upSkill: number;
    /** Percent. */
    attrShow: number;
    upAttr: Json<AttrPair[]>;
  };
  t_hero_section: { id: number; level: number; attr: Json<AttrPair[]>; costs: Json<Triple[]> };
  t_replacement: { costs: Json<Triple[]> };
  t_pet: {
    code: number;
    name: string;
    desc: string;
    avatar: string;
    model: string;
    /** Selects the sections and the skills' costs. */
    subType: number;
    activateCosts: Json<Triple[]>;
    jumpcode: string | number;
    wayDesc: string;
    /** JSON: the pet's level that opens each skill. */
    skillUnlock: Json<number[]>;
    actSkill: number;
    posSkill1: number;
    posSkill2: number;
  };
  t_pet_upgrade_costs: { level: number; costs: Json<Triple[]>; attr: Json<AttrPair[]> };
  t_pet_section: {
    subType: number;
    level: number;
    costs: Json<Triple[]>;
    attr: Json<AttrPair[]>;
    skill: number;
  };
  t_pet_skill_costs: {
    subType: number;
    skillCode: number;
    level: number;
    skill: number;
    costs: Json<Triple[]>;
  };
  t_magical: {
    code: number;
    name: string;
    desc: string;
    wayDesc: string;
    model: string;
    initAttr: Json<AttrPair[]>;
    /** How a figure holds it. Its picture is `ol_model` with "_z_png". */
    ol_model: string;
  } & { [Cell in `ol_${'scaleXY' | 'acOffsetX' | 'acOffsetY' | 'rotation'}_${'z' | 'b'}`]?: number } & {
    [Cell in `ol_slotKey_${'z' | 'b'}`]?: string;
  };
  t_magical_upgrade_costs: {
    code: number;
    level: number;
    costs: Json<Triple[]>;
    attr: Json<AttrPair[]>;
    skills: Json<number[]>;
    /** In the first row: the section that opens each skill. */
    skillUnlock: Json<number[]>;
  };
  t_magical_upsection_costs: {
    code: number;
    /** The section. */
    level: number;
    /** The weapon's level at which it can be entered. */
    magicalLevel: number;
    costs: Json<Triple[]>;
    attr: Json<AttrPair[]>;
    skills: Json<number[]>;
    skillShow: number;
  };
  t_hero_equip: {
    code: number;
    name: string;
    type: number;
    color: number;
    icon: string;
    starLevel: number;
    suitType: number;
    professionSuit: number;
    baseAttr: Json<AttrPair[]>;
    /** 1: it can't be smelted. */
    canDecompose: number;
    /** What one piece adds to the smelting gauge. */
    decomposeProcesses: number;
    /** Place among what the smithy shows; 0: none. */
    isShow: number;
  };
  t_hero_artifact: {
    code: number;
    name: string;
    type: number;
    /** Line and quality: all stars of a kind share it. */
    subType: number;
    color: number;
    icon: string;
    desc: string;
    sectionLevel: number;
    sectionMax: number;
    baseAttr: Json<AttrPair[]>;
    sectionAttr: Json<AttrPair[]>;
    sectionSkill: number;
    /** What one copy is worth as food. */
    exp: number;
    /** Of the hero. */
    putOnLevel: number;
    /** Level that opens each row of washing. */
    baptizeUnlock: Json<number[]>;
    handbookShow: number;
  };
  t_hero_artifact_baptize: { color: number; attrType: number; attr: Json<AttrPair[]>; maxValue: number };
  t_hero_artifact_compound: {
    id: number;
    rewards: Json<Triple[]>;
    requireList: Json<[color: number, num: number][]>;
    costs: Json<Triple[]>;
  };
  t_hero_artifact_upsection_costs: { nextCode: number } & {
    [Cell in `${'one' | 'two' | 'three' | 'four'}SlotCosts`]: string;
  };
  t_treasure: {
    code: number;
    name: string;
    type: number;
    /** Of the weakest jewel. */
    level: number;
    color: number;
    icon: string;
    desc: string;
    skillAttr: string;
    /** Of the hero; the row 0 has that of the first treasure. */
    putOnLevel: number;
    resonateLevel: number;
    resonateAttr: Json<AttrPair[]>;
  };
  t_treasure_jewel_upgrade: { type: number; level: number; attr: Json<AttrPair[]>; costs: Json<Triple[]> };
  t_hero_derma: {
    code: number;
    subType: number;
    /** Place among the skins of its kind, from 1. */
    index: number;
    name: string;
    avatar: string;
    model: string;
    attr: Json<AttrPair[]>;
    costs: Json<Triple[]>;
    dermaPic: string;
  };
  t_skill_base: {
    name: string;
    desc: string;
    level: number;
    skillType: number;
    iconName: string;
    modelId: string;
    dermaModelId: string;
    action: string;
    forceAction: string;
    /** Of skills that raise attributes. */
    attr: Json<AttrPair[]>;
    /** JSON: names of sounds. */
    sound: string;
  };
  t_arena_hRankReward: { rank: number; rewards: Json<Triple[]> };
  t_ranking_reward: {
    type: number;
    /** The band's best and worst place. */
    rankUpper: number;
    rankLower: number;
    rewards: Json<Triple[]>;
    /** In words, where a list has no room for pictures. */
    rewardsDesc: string;
    /** 0: every day. */
    wDay: number;
  };
  /** Stages of the deep nest; the enemies' teams stand in "creep11" to "creep36". */
  t_abyssLair: {
    code: number;
    chapter: number;
    name: string;
    fightCap: number;
    rewards: Json<Triple[]>;
  };
  t_abyssLair_box: { code: number; chapter: number; star: number; rewards: Json<Triple[]> };
  t_abyssLair_chapter: {
    /** Stars of all chapters that open it. */
    unlock: number;
    icon: string;
    img: string;
    /** Where its stages lie on the map. */
    points: Json<[x: number, y: number][]>;
  };
  t_champion: {
    id: number;
    name: string;
    /** Shown instead of the number. */
    names: string;
    fightCapacity: number;
    passReward: Json<Triple[]>;
    achievementReward: Json<Triple[]>;
    forceLock: number;
  };
  t_champion_achievement: { id: number; reachReward: Json<Triple[]> };
  t_daily_fortress: {
    id: number;
    name: string;
    levelLimit: number;
    /** Free challenges a day. */
    initTimes: number;
    stages: Json<number[]>;
  };
  t_daily_stage: {
    id: number;
    fortressId: number;
    /** Its difficulty, from 1 to 10. */
    name: string;
    levelLimit: number;
    fightCap: number;
    rewards: Json<Triple[]>;
  };
  t_expedition: { rewards: Json<Triple[]> };
  /** `id`: how many sections it takes. */
  t_expedition_achievement: { id: number; rewards: Json<Triple[]> };
  t_team_expedition: {
    /** Their team: slots from 1 to 6. */
    [creep: `creep${number}`]: Json<[code: number]>;
    id: number;
    chapterId: number;
    name: string;
    /** 1: an ordinary opponent; others are bosses. */
    type: number;
    sectionLocation: Json<[x: number, y: number]>;
    rewards: Json<Triple[]>;
    model: string;
    /** Percent. */
    scaleX: number;
    scaleY: number;
  };
  t_team_chapter: {
    id: number;
    name: string;
    tiled: string;
    theme: string;
    w: number;
    h: number;
    initLocation: Json<[x: number, y: number]>;
    /** The player's level. */
    unlockLv: number;
  };
  /** `id`: the section that must be cleared. */
  t_team_rewards: { id: number; rewards: Json<Triple[]> };
  t_world_king_levels: Rows['t_chess_star_level'];
  t_hero_spirit_chapter: { id: number; img: string };
  t_hero_spirit: {
    code: number;
    chapterId: number;
    /** 1: the chapter's first page. */
    firstCode: number;
    name: string;
    /** Of the chapter's first page: what opens the chapter. */
    condition: Json<number[]>;
    costs: Json<Triple[]>;
    attr: Json<AttrPair[]>;
  };
  t_hero_spirit_upstar_costs: { code: number; level: number; costs: Json<Triple[]>; attr: Json<AttrPair[]> };
  t_hero_spirit_achievement: { id: number; num: number; rewards: Json<Triple[]> };
  t_server_boss: {
    tiled: string;
    theme: string;
    w: number;
    h: number;
    initLocation: Json<[x: number, y: number]>;
    bossLocation: Json<[x: number, y: number]>;
    lives: number;
    killReward: Json<Triple[]>;
  };
  t_question: {
    title: string;
    question: string;
    img: string;
    answer: Json<string[]>;
    /** Leaves without an answer. */
    backIsAnswer: string;
    /** For each answer. */
    costs: Json<Triple[][]>;
    story: Json<number[]>;
    rewards: Json<Triple[][]>;
    resultDesc: Json<string[]>;
    titleFixed: string;
  };
  t_hero_challenge_buff: { attrType: number; value: number };
  t_challenge_boss: { creep1: Json<number[]> };
  t_story: { subs: Json<number[]> };
  t_hero_rollback: { costs: Json<Triple[]> };
  t_operation: { reward: Json<Triple[]> };
  t_relation_reward: {
    id: number;
    relationType: number;
    /** How many invited players it takes. */
    count: number;
    requireType: number;
    /** Which they must have reached. */
    level: number;
    reward: Json<Triple[]>;
  };
  t_gift: { rewards: Json<Triple[]>; qqZoneVip: number; vipRange: number };
  t_vestage_item: { name: string; desc: string; icon: string; type: number; useType: number; effect: Json };
  t_vestage_map: { name: string };
  t_vestage_event: { type: number; detail: Json };
  t_vestage_result: { type: number; subType: number; desc: string; detail: Json };
  /** A text and a price for each answer. */
  t_vestage_question: { question: string; img: string; desc: Json<string[]>; costs: Json<Triple[][]> };
  t_vestage_event_desc: { eventType: number; eventSubType: number; eventDesc: string };
  t_fashion: Collectible & { model: string; ol_height: number };
  t_fashion_upgrade_costs: Step & { playerLevel: number };
  t_title: {
    code: number;
    /** Full name of the picture, as it is worn over the head. */
    icon: string;
    color: number;
    costs: Json<Triple[]>;
    attr: Json<AttrPair[]>;
    desc: string;
    /** Seconds; only for titles that begin at a time. */
    cycle: number;
    jumpModule: string | number;
  };
  /** Crops with a flag are bought by the travelling merchant, the others by the market. */
  t_topFarm_fruit: { rewards: Json<Triple[]>; eventDesc: string; flag: number };
  t_topFarm_farm: { farmLevel: number; land: number; costs: Json<Triple[]> };
  /** Thousandths. */
  t_topFarm_market: { upPercent: number; costs: Json<Triple[]> };
  t_topFarm_research: { skillLevel: number; costs: Json<Triple[]> };
  t_topFarm_collect: { maxStar: number; num: number; costs: Json<Triple[]> };
  t_topFarm_seed: {
    code: number;
    /** Seconds. */
    ripeTime: number;
    crop: Json<Triple[]>;
    plant_img: string;
    eventDesc: string;
  };
  /** Lines, each a list that begins with its text. */
  t_topFarm_building: { desc: Json<string[][]> };
  t_topFarm_research_skill: {
    type: number;
    level: number;
    tab: number;
    name: string;
    icon: string;
    /** What the skill does, and after each "$" what its level gives. */
    desc: string;
    costs: Json<Triple[]>;
    /** Level of the research centre. */
    condition: number;
    /** Thousandths by which crops ripen sooner. */
    ripeTimeRatio: number;
  };
  t_topFarm_research_skill_reset: { num: number; costs: Json<Triple[]> };
  t_module_help: { content: string };
  t_entrance_time: {
    timeConfig: Json;
    timeGaoLiang: Json;
    imgBg: string;
    rewards: Json<Triple[]>;
  };
  t_role_skill: {
    code: number;
    treeId: number;
    name: string;
    iconName: string;
    /** Row and column in its tree. */
    pos: Json<[row: number, column: number]>;
    /** Before it is learned. */
    attr: Json<AttrPair[]>;
    desc: string;
  };
  t_role_skill_tree: {
    id: number;
    name: string;
    pic: string;
    treeType: 1 | 2 | 3;
    /** Points that other trees must have. */
    condition: Json<[treeId: number, points: number][]>;
  };
  t_role_skill_upgrade_costs: Step & { attr: Json<AttrPair[]>; condition: Json<TalentCondition> };
  t_hero_derma_handbook: Collection;
  t_fashion_handbook: Collection;
  t_horse_handbook: Collection;
  t_pet_master: Threshold;
  t_magical_master: Threshold;
  t_fashion_master: Threshold;
  t_hero_spirit_master: Threshold;
  t_horse: Collectible & { modelId: string };
  t_horse_upgrade_costs: Step;
  t_horse_upstar_costs: Step & { attr: Json<AttrPair[]>; skills: Json<number[][]> };
  t_error_code: {
    errorStr: string;
    showServerMsg: number;
  };
  t_property_color: {
    id: number;
    type: number;
    code: number;
    name: string;
    icon: string;
    color: number;
    desc: string;
    shortDesc: string;
  };
  t_public_buy_cost: {
    id: number;
    type: number;
    num: number;
    costs: Json<Triple[]>;
  };
  t_unlock: {
    condition: Json<number[]>;
  };
  t_module_open: {
    id: number;
    moduleId: number;
    name: string;
    pic: string;
    /** Screens by their skins, or "Default" first; and the path of the module's button in each. */
    flyView: Json<string[]>;
    flyPos: Json<string[]>;
  };
  t_main_way: {
    id: number;
    code: number;
    entityType: number;
    way: Json<number[]>;
  };
  t_attribute_desc: {
    type: number;
    isShow: number;
    priority: number;
    shortDesc: string;
    desc: string;
  };
  t_player_level_upgrade: {
    id: number;
    level: number;
    exp: number;
  };
  t_guide_flow: {
    id: number;
    order: number;
    cond: Json<GuideCondition[]>;
    target: Json<GuideCondition[]>;
    steps: Json<number[]>;
    levelLimit: number;
    enable: number;
    remarks: string;
  };
  t_guide_step: {
    isForce: number;
    isKeyOppr: number;
    figType: number;
    figDir: number;
    tips: Json<number[]>;
    tipsAfter: Json<number[]>;
    cond: Json<GuideCondition[]>;
    target: Json<GuideCondition[]>;
    tipsDir: Json<[direction?: number, text?: string, offset?: readonly [number, number]]>;
    tipsDir2: Json<[unused?: unknown, text?: string]>;
    id: number;
    operation: Json<[kind?: number, parameters?: readonly any[]]>;
  };
  t_guide_hero_show: {
    desc1: string;
    desc2: string;
  };
  t_demon: {
    name: string;
    killRewards: Json<Triple[]>;
  };
  t_creep: {
    id: number;
    heroId: number;
  };
  t_shop_work: {
    id: number;
    shopType: number;
    workType: number;
    reFreeRefreshTimesCD: number;
    maxFreeRefreshTimes: number;
  };
  t_secondAchievement_level: {
    level: number;
    isShow: number;
    rewards: Json<Triple[]>;
  };
  t_secondAchievement_task: {
    code: number;
    subType: number;
    target: Json<number[]>;
    desc: string;
    icon: string;
    progress: number;
    rewards: Json<Triple[]>;
  };
  t_perfix_name_list: {
    id: number;
    name: string;
  };
  t_next_name_list: {
    id: number;
    name: string;
  };
  t_recharge_level: {
    id: number;
    money: number;
  };
  t_hero_model_offset: {
    scale: number;
    x: number;
    y: number;
    headOY: number;
    attkOX: number;
    shejiOX: number;
    shejiOY: number;
  };
  t_hero_resonate: {
    id: number;
    subType: number;
    level: number;
    order: number;
    attrAdd1: Json<AttrPair[]>;
    heroId: Json<number[]>;
  };
  t_hero_resonate_level: {
    id: number;
    subType: number;
    level: number;
    starLevel: number;
    selfNum: number;
    costs: Json<Triple[]>;
  };
  t_hero_halo: {
    id: number;
    haloType: number;
    type: number;
    subType: number;
    img: string;
    /** Of auto-chess. */
    name?: string;
    haloSkillDesc?: string;
    /** Of heroes. */
    attr?: Json<AttrPair[]>;
    /** Heroes who take part; "": none. */
    [slot: `slot${number}`]: number | string;
  };
  t_hero_practice: {
    id: number;
    subType: number;
    level: number;
    order: number;
    starLevel: number;
    icon: string;
    attr: Json<AttrPair[]>;
    costs: Json<Triple[]>;
  };
  t_hero_defend: {
    id: number;
    subType: number;
    level: number;
    name: string;
    maxLevel: number;
    attr: Json<AttrPair[]>;
    skills: Json<number[]>;
    oneSlotCosts: string;
    twoSlotCosts: string;
    threeSlotCosts: string;
    fourSlotCosts: string;
    fiveSlotCosts: Json<[number, Triple[]]>;
  };
  t_hero_equip_upgrade_costs: Step & { attr: Json<AttrPair[]> };
  t_hero_equip_enchant_costs: Step & { attr: Json<AttrPair[]> };
  t_hero_equip_quenchce_costs: Step & { attr: Json<AttrPair[]> };
  t_hero_artifact_upgrade_costs: {
    id: number;
    code: number;
    level: number;
    exp: number;
    attr: Json<AttrPair[]>;
  };
  t_hero_artifact_rollback: {
    id: number;
    color: number;
    section: number;
    costs: Json<Triple[]>;
  };
  t_hero_artifact_resonate: {
    id: number;
    subType: number;
    color: number;
    attr: Json<AttrPair[]>;
  };
  t_treasure_jewel_unlock: {
    unlockLevel: number;
  };
  t_risk_map: {
    code: number;
    name: string;
    icon: string;
    color: number;
    desc: string;
  };
  t_risk_map_items: {
    desc: string;
  };
  t_gashapon_entry: {
    code: number;
    type: number;
    subType: number;
    times: number;
    itemCosts: Json<Triple[]>;
    moneyCosts: Json<Triple[]>;
    fixedRewards: Json<Triple[]>;
  };
  t_gashapon_times: {
    code: number;
    type: number;
    times: number;
    rewards: Json<Triple[]>;
  };
  t_world_king_rewards: {
    id: number;
    type: number;
    key: Json<number[]>;
    rewards: Json<Triple[]>;
    code: number;
  };
  t_server_boss_reward: {
    id: number;
    type: number;
    /** The band's best and worst place, or a number of challenges. */
    key: Json<[from: number, to: number]>;
    rewards: Json<Triple[]>;
  };
  t_challenge_event: {
    code: number;
    type: number;
    img: string;
    contents: Json<Triple[]>;
  };
  t_story_sub: {
    id: number;
    content: string;
    /** Instead of a content. */
    question?: string;
    /** 1: spoken by nobody who is there. */
    others: number;
    flipX: number;
  };
  t_touchGoldHand_rewards: {
    id: number;
    levelLimit: Json<number[]>;
    rewards: Json<Triple[]>;
  };
  t_how_to_strong: {
    id: number;
    subType: number;
    icon: string;
    title: string;
    desc: string;
    moduleId: number;
    /** A thing whose sources are shown, or "". */
    source: Json<[type: number, code: number]>;
  };
  t_hero_challenge_stage: {
    code: number;
    num: number;
    model: number;
    rewards: Json<Triple[]>;
  };
  t_lucky_turntable_pool: {
    id: number;
    rewards: Json<Triple[]>;
  };
  t_peakWar_daily_rewards: {
    code: number;
    target: number;
    rewards: Json<Triple[]>;
  };
  t_const: { constValue: Json };
}

/** What nobody reads has no columns. */
export type Row<Name extends TableName> = Name extends keyof Rows ? Rows[Name] : {};
/** An unknown row, read like a known one; a column that is there tells them apart. */
export type NoCells<Name extends TableName> = { [Column in keyof Row<Name>]?: undefined };
/** Rows by key; numbers and their text find the same row. */
export type Table<Name extends TableName> = Record<string | number, Row<Name>>;
