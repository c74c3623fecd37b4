/*
 * Connects the pet views to notifications, notice dots and jumps from elsewhere in the game. A pet
 * update redraws the main view, while a player level-up is passed on as another notification. Pet
 * data is asked for through askOnce, with the Pet unlock as the condition.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { PetAttrDetailsPanel } from './PetAttrDetailsPanel.ts';
import { PetMainView } from './PetMainView.ts';
import { PetUpsectionPanel } from './PetUpsectionPanel.ts';

/** Pets change only by replies and rewards: what is pushed about them says nothing new. */
export const PetProcessor = pushGroup({});

export class PetMediator extends BaseMediator {
  static readonly N = 'PetMediator';
  /**
   * The keys must match those of VIEWS, as PetMainView opens its panels by these names.
   */
  static readonly SV = { MAIN: 1, UP_SECTION_PANEL: 2, ATTR_DETAIL: 3 } as const;
  static readonly VIEWS = {
    MAIN: PetMainView,
    UP_SECTION_PANEL: PetUpsectionPanel,
    ATTR_DETAIL: PetAttrDetailsPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Pet);
  protected override readonly askOnce = () => void GameMVC.petPy.GetPetInfo();
  override readonly interests = {
    [CN.PET_UPDATE]: () => this.updateView(PetMediator.SV.MAIN),
    [CN.PLAYER_LEVEL_UP]: () => notify(CN.MAIN_UPDATE_PET),
  };

  constructor() {
    super(PetMediator.N);
    // Upgrades and skill upgrades are paid with materials, so their dots have to follow the
    // amounts held.
    NoticeManager.followAmounts([NT.PET_UPGRADE, NT.PET_SKILL_UPGRADE]);
    MainJumpConfig.register({
      [MODULE.Pet]: { clickFunc: () => this.showSubView(PetMediator.SV.MAIN) },
    });
  }
}
