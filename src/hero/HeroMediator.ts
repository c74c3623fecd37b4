import { notify } from '../app/AppFacade.ts';
import { BaseMediator, type Id } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC, type ViewParams } from '../app/GameMVC.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { SocketConst } from '../net/Socket.ts';
import { HeroAttrDetailsPanel } from '../ui/heroes/HeroAttrDetailsPanel.ts';
import { HeroMainView } from './screens/HeroMainView.ts';
import { HeroQuickTrainView } from './screens/HeroQuickTrainView.ts';
import { HeroCommentView } from './comments/HeroCommentView.ts';
import { CommonLevelMasterPanel } from './panels/CommonLevelMasterPanel.ts';
import { HeroDefendAllAttrPanel, HeroDefendAllPanel, HeroStarDefendPanel } from './panels/defend.ts';
import { HeroArtifactResonatePanel } from './panels/HeroArtifactResonatePanel.ts';
import { HeroDetailView } from './panels/HeroDetailView.ts';
import { HeroHaloPanel } from './panels/HeroHaloPanel.ts';
import { HeroPracticePanel } from './panels/HeroPracticePanel.ts';
import { HeroResonateAttrPanel } from './panels/HeroResonateAttrPanel.ts';
import { HeroResonateUnlockPanel } from './panels/HeroResonateUnlockPanel.ts';
import { HeroUpsectionPanel } from './panels/HeroUpsectionPanel.ts';
import { HeroSelectPanel } from './pickers/HeroSelectPanel.ts';
import { HeroUpstarSelectPanel } from './pickers/HeroUpstarSelectPanel.ts';
import { CommonGachaResultView } from './summon/CommonGachaResultView.ts';
import { HeroGachaResultView } from './summon/HeroGachaResultView.ts';
import { HeroGachaView } from './summon/HeroGachaView.ts';
import { HeroReplacementView } from './starDoor/HeroReplacementView.ts';
import { STAR_DOOR_PACK, StarDoorView } from './starDoor/StarDoorView.ts';
import { HeroFormationPanel } from './teams/HeroFormationPanel.ts';

const refresh = () => GameMVC.heroMed.updateView(HeroMediator.SV.MAIN);

export const HeroProcessor = pushGroup({
  'hero.HeroInfoP': ({ heroList }) => {
    GameMVC.heroPy.updateHeroDict(heroList);
    refresh();
  },
  'hero.HeroPutOnInfoP': ({ heroList }) => {
    GameMVC.heroPy.updateHeroDict(heroList);
    refresh();
  },
  'hero.HeroHistoryListP': ({ historyList }) => GameMVC.heroPy.updateHeroHistoryInfo(historyList),
  'hero.HeroResonateInfoP': ({ resonateList }) => GameMVC.heroPy.updateResonateList(resonateList),
  // The dots of summons wait for the next occasion.
  'gashapon.ReFreeTimesP': ({ info }) =>
    info && GameMVC.heroPy.summons.gashaponInfo.set(info.type ?? 0, info),
  'hero.SingleHeroInfoP': ({ hero }) => hero && GameMVC.heroPy.updateHeroDict(hero),
});

/** The heroes' screens. */
export class HeroMediator extends BaseMediator {
  static readonly N = 'HeroMediator';
  static readonly SV = {
    MAIN: 1,
    GACHA: 2,
    SELECT: 3,
    SELECT_UPSTAR: 4,
    GACHA_RESULT: 5,
    SECTION: 6,
    RESONATE: 7,
    HERO_QUICK_TRAIN: 8,
    FORMATION: 9,
    HERO_DETAIL: 10,
    ATTR_DETAIL: 11,
    HERO_COMMENT: 12,
    STARDOOR: 13,
    HERO_REPLACEMENT: 14,
    HERO_HALO: 15,
    COMMON_GACHA_RESULT: 16,
    ARTIFACT_RESONATE: 17,
    HERO_DERMA: 18,
    RESONATE_ATTR: 20,
    RESONATE_UNLOCK: 21,
    HERO_PRACTICE: 22,
    MASTER: 23,
    COMMON_LEVEL_MASTER: 24,
    HERO_STAR_DEFEND: 25,
    HERO_STAR_DEFEND_ALL: 26,
    HERO_STAR_DEFEND_ALLATTR: 27,
  } as const;
  static readonly VIEWS = {
    MAIN: HeroMainView,
    HERO_QUICK_TRAIN: HeroQuickTrainView,
    SELECT: HeroSelectPanel,
    SELECT_UPSTAR: HeroUpstarSelectPanel,
    GACHA: HeroGachaView,
    GACHA_RESULT: HeroGachaResultView,
    COMMON_GACHA_RESULT: CommonGachaResultView,
    STARDOOR: { View: StarDoorView, resPack: STAR_DOOR_PACK },
    HERO_REPLACEMENT: HeroReplacementView,
    SECTION: HeroUpsectionPanel,
    FORMATION: HeroFormationPanel,
    HERO_DETAIL: HeroDetailView,
    HERO_COMMENT: HeroCommentView,
    ATTR_DETAIL: HeroAttrDetailsPanel,
    HERO_HALO: HeroHaloPanel,
    ARTIFACT_RESONATE: HeroArtifactResonatePanel,
    RESONATE_ATTR: HeroResonateAttrPanel,
    RESONATE_UNLOCK: HeroResonateUnlockPanel,
    HERO_PRACTICE: HeroPracticePanel,
    COMMON_LEVEL_MASTER: CommonLevelMasterPanel,
    HERO_STAR_DEFEND: HeroStarDefendPanel,
    HERO_STAR_DEFEND_ALL: HeroDefendAllPanel,
    HERO_STAR_DEFEND_ALLATTR: HeroDefendAllAttrPanel,
    // The gear feature's panels about one hero.
    HERO_DERMA: 'HeroDermaPanel',
    MASTER: 'HeroThingMasterView',
  } as const;

  protected override readonly askDaily = () => void GameMVC.heroPy.summons.GetUserGashaponInfos();
  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      void GameMVC.heroPy.GetHeroInfo();
      void GameMVC.heroPy.replacement.getReplaceInfo();
    },
    [SocketConst.SOCKET_RECONNECT]: () => GameMVC.heroPy.summons.cutShort(),
    [CN.HERO_UPDATE]: (shown?: ViewParams<'HeroMediator', 'MAIN'>) =>
      this.updateView(HeroMediator.SV.MAIN, shown),
    // Places in the team and further stars wait for levels.
    [CN.PLAYER_LEVEL_UP]: () => this.updateView(HeroMediator.SV.MAIN),
    // What panels above the heroes have brought or taken.
    [CN.CHANGE_PANEL]: (change?: { isRemove?: boolean }) => {
      if (change?.isRemove) this.updateView(HeroMediator.SV.MAIN);
    },
    [CN.HERO_GACHA_UPDATE]: () => this.updateView(HeroMediator.SV.GACHA),
    [CN.HERO_EQUIP_UPDATE]: () => {
      this.updateView(HeroMediator.SV.MAIN);
      this.updateView(HeroMediator.SV.MASTER);
    },
    [CN.HERO_ARTIFACT_UPDATE]: () => this.updateView(HeroMediator.SV.MAIN),
    [CN.HERO_DERMA_UPDATE]: () => {
      this.updateView(HeroMediator.SV.MAIN);
      this.updateView(HeroMediator.SV.HERO_DERMA);
    },
  };

  constructor() {
    super(HeroMediator.N);
    MainJumpConfig.registerViews(
      MODULE.Hero,
      HeroMediator,
      'GACHA',
      'FORMATION',
      'STARDOOR',
      'HERO_REPLACEMENT',
    );
    const toHeroes = { clickFunc: () => MainJumpConfig.jumpTo('HERO'), ignoreStack: true };
    MainJumpConfig.register({
      HERO: {
        moduleStyle: ModuleStyle.HERO,
        clickFunc: () => {
          this.showSubView(HeroMediator.SV.MAIN);
          notify(CN.MAIN_CHANGE_BTN, 'HERO');
        },
      },
      [MODULE.Hero]: toHeroes,
      [MODULE.HeroEquip]: toHeroes,
      [MODULE.HeroArtifact]: toHeroes,
    });
  }

  /** While it is shown. */
  get starDoor(): StarDoorView | undefined {
    return this.getSubView(HeroMediator.SV.STARDOOR);
  }

  /** Both hero screens show the same heroes. */
  override updateView(id?: Id, ...args: [params?: any, ...rest: any[]]): void {
    super.updateView(id, ...args);
    if (id === HeroMediator.SV.MAIN) super.updateView(HeroMediator.SV.HERO_QUICK_TRAIN, ...args);
  }
}
