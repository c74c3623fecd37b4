import './gen/widgets.ts';
import type { Roster } from './app/AppFacade.ts';
import { ActivityMediator } from './activity/ActivityMediator.ts';
import { ActivityProcessor } from './activity/ActivityProcessor.ts';
import { ActivityPy } from './activity/ActivityPy.ts';
import { BraveBookMediator } from './activity/braveBook/BraveBookMediator.ts';
import { LuckyTableMed } from './activity/luckyTable/LuckyTableMed.ts';
import { LuckyTableProcessor, LuckyTablePy } from './activity/luckyTable/LuckyTablePy.ts';
import { ZzqMediator } from './chess/ZzqMediator.ts';
import { ZzqProcessor, ZzqPy } from './chess/ZzqPy.ts';
import { FightMediator } from './battle/FightMediator.ts';
import { FightProcessor, FightPy } from './battle/FightPy.ts';
import { BackpackMediator, BackpackProcessor } from './economy/BackpackMediator.ts';
import { BackpackPy } from './economy/BackpackPy.ts';
import { TouchGoldHandMediator } from './economy/gold/TouchGoldHandMediator.ts';
import { TouchGoldHandPy } from './economy/gold/TouchGoldHandPy.ts';
import { MailMediator, MailProcessor } from './economy/mail/MailMediator.ts';
import { MailPy } from './economy/mail/MailPy.ts';
import { RechargeMediator } from './economy/recharge/RechargeMediator.ts';
import { RechargePy } from './economy/recharge/RechargePy.ts';
import { ShopProcessor, ShopPy } from './economy/shop/ShopPy.ts';
import { ShopyMediator } from './economy/shop/ShopyMediator.ts';
import { TaskAllProcessor, TaskMediator } from './economy/tasks/TaskMediator.ts';
import { TaskPy } from './economy/tasks/TaskPy.ts';
import { HeroThingMediator, HeroThingProcessor } from './gear/HeroThingMediator.ts';
import { HeroThingPy } from './gear/HeroThingPy.ts';
import { FashionMediator } from './gear/costume/FashionMediator.ts';
import { FashionPy } from './gear/costume/FashionPy.ts';
import { MountMediator } from './gear/mount/MountMediator.ts';
import { MountPy } from './gear/mount/MountPy.ts';
import { PetMediator, PetProcessor } from './gear/pet/PetMediator.ts';
import { PetPy } from './gear/pet/PetPy.ts';
import { SmithyMediator } from './gear/smithy/SmithyMediator.ts';
import { SmithyPy } from './gear/smithy/SmithyPy.ts';
import { TitleMediator, TitleProcessor } from './gear/title/TitleMediator.ts';
import { TitlePy } from './gear/title/TitlePy.ts';
import { GuildBossMediator, GuildBossProcessor } from './guild/boss/GuildBossMediator.ts';
import { GuildBossPy } from './guild/boss/GuildBossPy.ts';
import { GuildCollectMediator, GuildCollectProcessor } from './guild/collect/GuildCollectMediator.ts';
import { GuildCollectPy } from './guild/collect/GuildCollectPy.ts';
import { MagicalArtifactMediator, MagicalProcessor } from './gear/weapon/MagicalArtifactMediator.ts';
import { MagicalArtifactPy } from './gear/weapon/MagicalArtifactPy.ts';
import { GuildMediator, GuildProcessor } from './guild/GuildMediator.ts';
import { GuildPy } from './guild/GuildPy.ts';
import { GuildFarmMediator, GuildFarmProcessor } from './guild/farm/GuildFarmMediator.ts';
import { GuildFarmPy } from './guild/farm/GuildFarmPy.ts';
import { GuildInstanceMediator, GuildInstanceProcessor } from './guild/instance/GuildInstanceMediator.ts';
import { GuildInstancePy } from './guild/instance/GuildInstancePy.ts';
import { GuildSkillMediator, GuildSkillProcessor } from './guild/skills/GuildSkillMediator.ts';
import { GuildSkillPy } from './guild/skills/GuildSkillPy.ts';
import { TribeBattleMed } from './guild/tribe/TribeBattleMed.ts';
import { TribeBattlePy } from './guild/tribe/TribeBattlePy.ts';
import { GuildWarMediator, GuildWarProcessor } from './guild/war/GuildWarMediator.ts';
import { GuildWarPy } from './guild/war/GuildWarPy.ts';
import { HandBookMediator } from './hero/handbook/HandBookMediator.ts';
import { HeroMediator, HeroProcessor } from './hero/HeroMediator.ts';
import { HeroPy } from './hero/HeroPy.ts';
import { HeroMutiTeamMediator } from './hero/teams/HeroMutiTeamMediator.ts';
import { HeroMutiTeamPy } from './hero/teams/HeroMutiTeamPy.ts';
import { CityMediator } from './main/city/CityMediator.ts';
import { GuideMediator } from './main/guide/GuideMediator.ts';
import { GuidePy } from './main/guide/GuidePy.ts';
import { MainMediator } from './main/MainMediator.ts';
import { ModuleOpenMediator } from './main/ModuleOpenMediator.ts';
import { PlayerMediator } from './main/player/PlayerMediator.ts';
import './main/StartAnimation.ts';
import { StrongMediator } from './main/strong/StrongUI.ts';
import { PlayerProcessor } from './main/PlayerProcessor.ts';
import { PlayerPy } from './main/PlayerPy.ts';
import { GuajiMediator, GuajiProcessor } from './map/GuajiMediator.ts';
import { GuajiPy } from './map/GuajiPy.ts';
import { LoadingMediator } from './net/LoadingMediator.ts';
import { LoginMediator } from './login/LoginMediator.ts';
import { LoginPy } from './login/LoginPy.ts';
import { ChampionMediator, ChampionProcessor } from './pve/champion/ChampionMediator.ts';
import { ChampionPy } from './pve/champion/ChampionPy.ts';
import { CopyEntranceMediator, CopyEntranceProcessor } from './pve/copy/CopyEntranceMediator.ts';
import { CopyEntrancePy } from './pve/copy/CopyEntrancePy.ts';
import { PeakWarMed } from './pvp/peakWar/PeakWarMed.ts';
import { PeakWarProcessor, PeakWarPy } from './pvp/peakWar/PeakWarPy.ts';
import { BattleZoneArenaMediator } from './pvp/teamArena/BattleZoneArenaMediator.ts';
import { BattleZoneArenaProcessor, BattleZoneArenaPy } from './pvp/teamArena/BattleZoneArenaPy.ts';
import { HeroSpiritMediator } from './gear/spirit/HeroSpiritMediator.ts';
import { HeroSpiritPy } from './gear/spirit/HeroSpiritPy.ts';
import { WorldBossMediator } from './pve/worldBoss/WorldBossMediator.ts';
import { WorldBossProcessor, WorldBossPy } from './pve/worldBoss/WorldBossPy.ts';
import { WorldKingMediator } from './pvp/worldKing/WorldKingMediator.ts';
import { WorldKingProcessor, WorldKingPy } from './pvp/worldKing/WorldKingPy.ts';
import { DeepNestMediator } from './pve/deepNest/DeepNestMediator.ts';
import { DeepNestPy } from './pve/deepNest/DeepNestPy.ts';
import { TeamExpeMediator } from './pve/teamExpedition/TeamExpeMediator.ts';
import { TeamExpeProcessor, TeamExpePy } from './pve/teamExpedition/TeamExpePy.ts';
import { DungeonMed } from './pve/dungeon/DungeonMed.ts';
import { DungeonProcessor, DungeonPy } from './pve/dungeon/DungeonPy.ts';
import { ZoneBossPy } from './pve/ZoneBossPy.ts';
import { ExtEntranceMediator } from './pve/hubs/ExtEntranceMediator.ts';
import { ArenaMediator, ArenaProcessor } from './pvp/arena/ArenaMediator.ts';
import { ManorMediator } from './pvp/manor/ManorMediator.ts';
import { ManorProcessor, ManorProxy } from './pvp/manor/ManorProxy.ts';
import { StormWarMediator } from './pvp/stormWar/StormWarMediator.ts';
import { StormWarProcessor, StormWarProxy } from './pvp/stormWar/StormWarProxy.ts';
import { ArenaPy } from './pvp/arena/ArenaPy.ts';
import { HeroChallenge2Mediator, HeroChallenge2Processor } from './pve/ladder/HeroChallenge2Mediator.ts';
import { HeroChallenge2Py } from './pve/ladder/HeroChallenge2Py.ts';
import { HeroChallengeMediator, HeroChallengeProcessor } from './pve/ruins/HeroChallengeMediator.ts';
import { HeroChallengePy } from './pve/ruins/HeroChallengePy.ts';
import { PvpEntranceMediator, PvpEntrancePy } from './pvp/hubs/PvpEntranceMediator.ts';
import { TeamPlayEntranceMediator, TeamPlayEntrancePy } from './pvp/hubs/TeamPlayEntranceMediator.ts';
import { ChatMediator, MainProcessor } from './social/chat/ChatMediator.ts';
import { MainPy } from './social/chat/MainPy.ts';
import { FriendMediator, FriendProcessor } from './social/friends/FriendMediator.ts';
import { FriendPy } from './social/friends/FriendPy.ts';
import { RankMediator, RankProcessor } from './social/RankMediator.ts';
import { RankPy } from './social/RankPy.ts';
import { CommonMediator } from './ui/dialogs/CommonMediator.ts';

/**
 * What start-up registers, in its fixed order: a store that takes another one at its start comes after it, and
 * mediators hear notifications in this order. A new feature puts its rows at their place.
 */
export const roster = {
  processors: [
    PlayerProcessor,
    FightProcessor,
    BackpackProcessor,
    HeroProcessor,
    HeroThingProcessor,
    RankProcessor,
    GuajiProcessor,
    GuildProcessor,
    GuildCollectProcessor,
    GuildBossProcessor,
    GuildSkillProcessor,
    GuildFarmProcessor,
    GuildInstanceProcessor,
    GuildWarProcessor,
    MailProcessor,
    TaskAllProcessor,
    ActivityProcessor,
    ShopProcessor,
    FriendProcessor,
    MainProcessor,
    ZzqProcessor,
    LuckyTableProcessor,
    WorldKingProcessor,
    PeakWarProcessor,
    DungeonProcessor,
    WorldBossProcessor,
    BattleZoneArenaProcessor,
    TeamExpeProcessor,
    ManorProcessor,
    StormWarProcessor,
    ArenaProcessor,
    MagicalProcessor,
    PetProcessor,
    TitleProcessor,
    ChampionProcessor,
    HeroChallengeProcessor,
    HeroChallenge2Processor,
    CopyEntranceProcessor,
  ],
  proxies: [
    [PlayerPy, 'playerPy'],
    [LoginPy, 'loginPy'],
    [MailPy, 'mailPy'],
    [FriendPy, 'friendPy'],
    [FightPy, 'fightPy'],
    [HeroPy, 'heroPy'],
    [PetPy, 'petPy'],
    [MagicalArtifactPy, 'magicalArtifactPy'],
    [HeroSpiritPy, 'heroSpiritPy'],
    [HeroThingPy, 'heroThingPy'],
    [GuajiPy, 'guajiPy'],
    [CopyEntrancePy, 'copyEntrancePy'],
    [PvpEntrancePy, 'pvpEntrancePy'],
    [MainPy, 'mainPy'],
    [ShopPy, 'shopPy'],
    [RechargePy, 'rechargePy'],
    [RankPy, 'rankPy'],
    [TaskPy, 'taskPy'],
    [ActivityPy, 'activityPy'],
    [GuildPy, 'guildPy'],
    [GuildFarmPy, 'guildFarmPy'],
    [BackpackPy, 'backpackPy'],
    [ArenaPy, 'arenaPy'],
    [ManorProxy, 'manorPy'],
    [StormWarProxy, 'stormWarPy'],
    [WorldKingPy, 'worldKingPy'],
    [BattleZoneArenaPy, 'battleZoneArenaPy'],
    [TeamExpePy, 'teamExpePy'],
    [TeamPlayEntrancePy, 'teamEntrancePy'],
    [ChampionPy, 'championPy'],
    [WorldBossPy, 'worldBossPy'],
    [ZoneBossPy, 'zoneBossProxy'],
    [HeroChallengePy, 'heroChallengePy'],
    [HeroChallenge2Py, 'heroChallenge2Py'],
    [GuildCollectPy, 'guildCollectPy'],
    [GuildBossPy, 'guildBossPy'],
    [GuildWarPy, 'guildWarPy'],
    [GuildInstancePy, 'guildInstancePy'],
    [TouchGoldHandPy, 'touchGoldHandPy'],
    [SmithyPy, 'smithyPy'],
    [TitlePy, 'titlePy'],
    [ZzqPy, 'zzqPy'],
    [LuckyTablePy, 'luckyTablePy'],
    [DeepNestPy, 'DeepNestPy'],
    [DungeonPy, 'dungeonPy'],
    [TribeBattlePy, 'tribeBattlePy'],
    [PeakWarPy, 'peakWarPy'],
    [FashionPy, 'fashionPy'],
    [MountPy, 'mountPy'],
    [HeroMutiTeamPy, 'heroMutiTeamPy'],
    [GuidePy, 'guidePy'],
    [GuildSkillPy, 'guildSkillPy'],
  ],
  mediators: [
    [LoadingMediator, 'loadingMed'],
    [LoginMediator, 'loginMed'],
    [MainMediator, 'mainMed'],
    [CityMediator, 'cityMed'],
    [FightMediator, 'fightMed'],
    [GuajiMediator, 'guajiMed'],
    [MailMediator, 'mailMed'],
    [BackpackMediator, 'backpackMed'],
    [CopyEntranceMediator, 'copyEntranceMed'],
    [PvpEntranceMediator, 'pvpEntranceMed'],
    [ExtEntranceMediator, 'extEntranceMed'],
    [FriendMediator, 'friendMed'],
    [ShopyMediator, 'shopyMed'],
    [RechargeMediator, 'rechargeMed'],
    [TaskMediator, 'taskMed'],
    [GuideMediator, 'guideMed'],
    [ActivityMediator, 'activityMed'],
    [RankMediator, 'rankMed'],
    [CommonMediator, 'commonMed'],
    [GuildMediator, 'guildMed'],
    [GuildFarmMediator, 'guildFarmMed'],
    [HeroMediator, 'heroMed'],
    [HeroThingMediator, 'heroThingMed'],
    [ArenaMediator, 'arenaMed'],
    [ManorMediator, 'manorMed'],
    [StormWarMediator, 'stormWarMed'],
    [WorldKingMediator, 'worldKingMed'],
    [BattleZoneArenaMediator, 'battleZoneArenaMed'],
    [TeamExpeMediator, 'teamExpeMed'],
    [TeamPlayEntranceMediator, 'teamPlayEntranceMed'],
    [ChampionMediator, 'championMed'],
    [PetMediator, 'petMed'],
    [MagicalArtifactMediator, 'magicalArtifactMed'],
    [HeroSpiritMediator, 'heroSpiritMed'],
    [GuildCollectMediator, 'guildCollectMed'],
    [GuildBossMediator, 'guildBossMed'],
    [GuildWarMediator, 'guildWarMed'],
    [WorldBossMediator, 'worldBossMed'],
    [HeroChallengeMediator, 'heroChallengeMed'],
    [HeroChallenge2Mediator, 'heroChallenge2Med'],
    [GuildSkillMediator, 'guildSkillMed'],
    [GuildInstanceMediator, 'guildInstanceMed'],
    [PlayerMediator, 'playerMed'],
    [ChatMediator, 'chatMed'],
    [TouchGoldHandMediator, 'touchGoldHandMed'],
    [StrongMediator, 'strongMed'],
    [HandBookMediator, 'handBookMed'],
    [ModuleOpenMediator, 'moduleOpenMed'],
    [BraveBookMediator, 'braveBookMed'],
    [SmithyMediator, 'smithyMed'],
    [TitleMediator, 'titleMed'],
    [ZzqMediator, 'zzqMed'],
    [LuckyTableMed, 'luckyTableMed'],
    [DeepNestMediator, 'DeepNestMed'],
    [DungeonMed, 'dungeonMed'],
    [TribeBattleMed, 'tribeBattleMed'],
    [PeakWarMed, 'peakWarMed'],
    [FashionMediator, 'fashionMed'],
    [MountMediator, 'mountMediator'],
    [HeroMutiTeamMediator, 'heroMutiTeamMed'],
  ],
} as const satisfies Roster;

type Entries = (typeof roster.proxies)[number] | (typeof roster.mediators)[number];
type ByAlias = { [E in Entries as E[1]]: InstanceType<E[0]> };
type ByName = { [E in (typeof roster.mediators)[number] as E[0]['N']]: E[0] };

declare module './app/GameMVC.ts' {
  interface GameMVC extends ByAlias {}
  interface Mediators extends ByName {}
}
