import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { ChampionAchievement } from './ChampionAchievement.ts';
import { ChampionBossPreview } from './ChampionBossPreview.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { CHAMPION_PACK, ChampionView } from './ChampionView.ts';

RankConfig.CHAMPION = { rankType: RankingType.RankingTypeChampion, keyWord: '关卡数' };

export const ChampionProcessor = pushGroup({
  'champion.PushChampionInfoP': ({ info }) => GameMVC.championPy.updateInfo(info),
});

export class ChampionMediator extends BaseMediator {
  static readonly N = 'ChampionMediator';
  static readonly SV = { MAIN: 1, PREVIEW: 2, ACHIEVEMENT: 3 } as const;
  static readonly VIEWS = {
    MAIN: { View: ChampionView, resPack: CHAMPION_PACK },
    PREVIEW: ChampionBossPreview,
    ACHIEVEMENT: ChampionAchievement,
  };

  protected override readonly askDaily = () => void GameMVC.championPy.Champion();
  override readonly interests = {
    [CN.CHAMPION_UPDATE_INFO]: () => {
      this.updateView(ChampionMediator.SV.MAIN);
      this.updateView(ChampionMediator.SV.PREVIEW);
      this.updateView(ChampionMediator.SV.ACHIEVEMENT);
    },
  };

  constructor() {
    super(ChampionMediator.N);
    MainJumpConfig.registerViews(MODULE.Champion, ChampionMediator, 'MAIN', 'ACHIEVEMENT');
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
  }
}
