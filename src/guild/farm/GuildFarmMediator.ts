import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { refreshAmounts } from '../../ui/money/amounts.ts';
import { guildFeature } from '../guildFeature.ts';
import { GuildFarmCenter } from './GuildFarmCenter.ts';
import { GuildFarmInstitute } from './GuildFarmInstitute.ts';
import { GuildFarmMainView } from './GuildFarmMainView.ts';
import { GuildFarmMarket } from './GuildFarmMarket.ts';
import { GuildFarmStoreHouse } from './GuildFarmStoreHouse.ts';

export const GuildFarmProcessor = pushGroup({
  'topFarm.MoneyChangeP': ({ money }) => GameMVC.guildFarmPy.updateMoney(money),
  'topFarm.BuildLevelChangeP': ({ buildLevel }) => GameMVC.guildFarmPy.updateBuildLevel(buildLevel),
  'topFarm.LandChangeP': ({ land }) => GameMVC.guildFarmPy.updateLand(land),
  'topFarmResearch.TopFarmResearchInfoP': ({ info }) => GameMVC.guildFarmPy.updateSkills(info),
  'topFarm.AutoCollectP': ({ autoCollect, uuid }) => GameMVC.guildFarmPy.offerHarvest(autoCollect, uuid),
});

/** The guild's farm: its field and its buildings. */
export class GuildFarmMediator extends BaseMediator {
  static readonly N = 'GuildFarmMediator';
  static readonly SV = { MAIN: 1, CENTER: 2, INSTITUTE: 4, MARKET: 5, STORE_HOUSE: 6 } as const;
  static readonly VIEWS = {
    MAIN: GuildFarmMainView,
    CENTER: GuildFarmCenter,
    INSTITUTE: GuildFarmInstitute,
    MARKET: GuildFarmMarket,
    STORE_HOUSE: GuildFarmStoreHouse,
  };

  protected override readonly canAsk = () => GameMVC.guildPy.isInGuild();
  protected override readonly askDaily = () => {
    void GameMVC.guildFarmPy.GetTopFarmInfo();
    void GameMVC.guildFarmPy.GetTopFarmResearchInfo();
  };
  override readonly interests = {
    [CN.GUILDFARM_FARM_LAND_UPDATE]: () => this.updateView(GuildFarmMediator.SV.MAIN),
    // Another leader of the guild may have paid for the next level.
    [CN.GUILDFARM_FARM_BUILDING_UPDATE]: () => this.#updateBuildings(),
    // The player may be one of its leaders now, or no longer.
    [CN.GUILD_INFO_UPDATE]: () => this.#updateBuildings(),
    [CN.GUILDFARM_FARM_SKILL_UPDATE]: () => this.updateView(GuildFarmMediator.SV.INSTITUTE),
    [CN.GUILDFARM_FARM_GOLD_UPDATE]: refreshAmounts,
    // Crops ripen without a message.
    [CN.GAME_HEARTBEAT]: () => NoticeManager.updateNotice(NT.FARM_SELF_CANCOLLECT),
  };

  constructor() {
    super(GuildFarmMediator.N);
    MainJumpConfig.register({
      [MODULE.TopFarm]: guildFeature(
        asking(
          () => {
            void GameMVC.guildFarmPy.GetTopFarmResearchInfo();
            return GameMVC.guildFarmPy.GetTopFarmInfo();
          },
          () => this.showSubView(GuildFarmMediator.SV.MAIN),
        ),
      ),
    });
  }

  #updateBuildings(): void {
    const { MAIN, CENTER, INSTITUTE, MARKET } = GuildFarmMediator.SV;
    for (const id of [MAIN, CENTER, INSTITUTE, MARKET]) this.updateView(id);
  }
}
