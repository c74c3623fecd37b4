import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { BackpackPanel, BackpackUI } from './bag/BackpackUI.ts';
import { DecomposePanel, DecomposeUI } from './decompose/DecomposeUI.ts';
import { HeroRollBackView } from './decompose/HeroRollBackView.ts';
import { DECOMPOSE_KIND } from './decompose/kinds.ts';

export const BackpackProcessor = pushGroup({
  'team.TeamInfoP': ({ moduleTeam }) => GameMVC.backpackPy.updateModuleTeam(moduleTeam),
});

/** Keeps the backpack loaded. */
export class BackpackMediator extends BaseMediator {
  static readonly N = 'BackpackMediator';
  static readonly SV = {
    MAIN: 1,
    DECOMPOSE: 2,
    HEROROLLBACKVIEW: 3,
    BACKPACK_PANEL: 4,
    DECOMPOSE_PANEL: 5,
  } as const;
  static readonly VIEWS = {
    MAIN: BackpackUI,
    DECOMPOSE: DecomposeUI,
    HEROROLLBACKVIEW: HeroRollBackView,
    BACKPACK_PANEL: BackpackPanel,
    DECOMPOSE_PANEL: DecomposePanel,
  };

  protected override readonly askDaily = () => {
    void GameMVC.backpackPy.GetPlayerItem();
    void GameMVC.backpackPy.GetTeamInfo();
    void GameMVC.backpackPy.GetDecomposeInfo();
  };
  override readonly interests = {
    [CN.BACKPACK_UPDATE]: () => this.getSubView(BackpackMediator.SV.MAIN)?.updateView(),
    // With it the bags grow.
    [CN.PLAYER_VIP_LEVEL_UP]: () => {
      this.getSubView(BackpackMediator.SV.MAIN)?.updateView();
      this.#spirits?.updateView();
    },
    [CN.BACKPACK_MULTI_TEAM_UPDATE]: () => GameMVC.backpackPy.resetHeroUuid2ModuleTeamCache(),
    [CN.CHANGE_PANEL]: (change?: { isRemove?: boolean }) =>
      this.getSubView(BackpackMediator.SV.DECOMPOSE)?.onOtherPanelPopup(!change?.isRemove),
  };

  constructor() {
    super(BackpackMediator.N);
    const open = () => {
      this.showSubView(BackpackMediator.SV.MAIN);
      notify(CN.MAIN_CHANGE_BTN, 'BACKPACK');
    };
    const decompose = (view: number, type: number) => ({
      // The bag of spirits hides its list meanwhile.
      clickFunc: () => this.showSubView(view, { type, closeCB: () => this.#spirits?.showList() }),
    });
    const { DECOMPOSE, DECOMPOSE_PANEL } = BackpackMediator.SV;
    MainJumpConfig.register({
      [MODULE.Decompose]: decompose(DECOMPOSE, DECOMPOSE_KIND.HERO),
      [MODULE.DecomposeEquip]: decompose(DECOMPOSE, DECOMPOSE_KIND.EQUIP),
      [MODULE.DecomposeHeroSpirit]: decompose(DECOMPOSE_PANEL, DECOMPOSE_KIND.SPIRIT),
      BACKPACK: { moduleStyle: ModuleStyle.BACKPACK, clickFunc: open },
      [MODULE.Bag]: { clickFunc: () => MainJumpConfig.jumpTo('BACKPACK'), ignoreStack: true },
    });
  }

  get #spirits(): BackpackPanel | undefined {
    return this.getSubView(BackpackMediator.SV.BACKPACK_PANEL);
  }
}
