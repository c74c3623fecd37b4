import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { HeroThingMainView } from './detail/HeroThingMainView.ts';
import { HeroThingSelectPanel } from './detail/HeroThingSelectPanel.ts';
import { HeroArtifactInfoPanel } from './relics/HeroArtifactInfoPanel.ts';
import { HeroArtifactPeiYangView } from './relics/HeroArtifactPeiYangView.ts';
import { HeroArtifactPeiYangView2 } from './relics/HeroArtifactPeiYangView2.ts';
import { HeroArtifactPeiYangView3 } from './relics/HeroArtifactPeiYangView3.ts';
import { HeroArtifactPeiYangView4 } from './relics/HeroArtifactPeiYangView4.ts';
import { HeroTreasurePeiYangView } from './treasure/HeroTreasurePeiYangView.ts';
import { TreasureSpecialView } from './treasure/TreasureSpecialView.ts';

export const HeroThingProcessor = pushGroup({
  'heroArtifact.HeroArtifactInfoP': ({ heroArtifactList }) =>
    GameMVC.heroThingPy.updateArtifactInfo(heroArtifactList),
  'heroEquip.HeroEquipInfoP': ({ heroEquipList }) => GameMVC.heroThingPy.updateEquipInfo(heroEquipList),
  'heroArtifact.ArtifactHistoryListP': ({ historyList }) =>
    GameMVC.heroThingPy.updateArtiHistoryInfo(historyList),
  'treasure.TreasureInfoP': ({ treasureList }) => GameMVC.heroThingPy.updateTreasureInfo(treasureList),
});

/** Everything that heroes wear, piece by piece. */
export class HeroThingMediator extends BaseMediator {
  static readonly N = 'HeroThingMediator';
  static readonly SV = {
    MAIN: 1,
    SELECT: 2,
    TREASURE_PEIYANG: 3,
    ARTIFACT_PEIYANG: 4,
    ARTIFACT_PEIYANG2: 5,
    ARTIFACT_PEIYANG3: 6,
    SPECIAL_TREASURE: 7,
    ARTIFACT_PEIYANG4: 8,
    ARTIFACT_INFO: 9,
  } as const;
  static readonly VIEWS = {
    MAIN: HeroThingMainView,
    SELECT: HeroThingSelectPanel,
    TREASURE_PEIYANG: HeroTreasurePeiYangView,
    ARTIFACT_PEIYANG: HeroArtifactPeiYangView,
    ARTIFACT_PEIYANG2: HeroArtifactPeiYangView2,
    ARTIFACT_PEIYANG3: HeroArtifactPeiYangView3,
    ARTIFACT_PEIYANG4: HeroArtifactPeiYangView4,
    ARTIFACT_INFO: HeroArtifactInfoPanel,
    SPECIAL_TREASURE: TreasureSpecialView,
  };

  readonly #refresh = () => this.updateView(HeroThingMediator.SV.MAIN);

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      const { heroThingPy } = GameMVC;
      void heroThingPy.GetHeroArtifactInfo();
      void heroThingPy.GetHeroEquipInfo();
      void heroThingPy.GetTreasureInfo();
      void heroThingPy.GetDermaInfo();
    },
    [CN.HERO_EQUIP_UPDATE]: this.#refresh,
    [CN.HERO_ARTIFACT_UPDATE]: this.#refresh,
    [CN.HERO_DERMA_UPDATE]: this.#refresh,
    [CN.MONEY_UPDATE]: this.#refresh,
  };

  constructor() {
    super(HeroThingMediator.N);
  }
}
