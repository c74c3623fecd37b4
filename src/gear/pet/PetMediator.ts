import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { ladderOf } from './growth.ts';
import { PetAttrDetailsPanel } from './PetAttrDetailsPanel.ts';
import { PetMainView } from './PetMainView.ts';
import { PetUpsectionPanel } from './PetUpsectionPanel.ts';

/** Pets change only by replies and rewards: what is pushed about them says nothing new. */
export const PetProcessor = pushGroup({});

export class PetMediator extends BaseMediator {
  static readonly N = 'PetMediator';
  static readonly SV = { MAIN: 1, UP_SECTION_PANEL: 2, ATTR_DETAIL: 3 } as const;
  static readonly VIEWS = {
    MAIN: PetMainView,
    UP_SECTION_PANEL: PetUpsectionPanel,
    ATTR_DETAIL: PetAttrDetailsPanel,
  };

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      if (Utils.UnlockMgr.checkPass(MODULE.Pet, false).allow) void GameMVC.petPy.GetPetInfo();
    },
    [CN.CONFIG_ALL_LOADED]: () => this.#watchCosts(),
    [CN.PET_UPDATE]: () => this.updateView(PetMediator.SV.MAIN),
    [CN.PLAYER_LEVEL_UP]: () => notify(CN.MAIN_UPDATE_PET),
  };

  constructor() {
    super(PetMediator.N);
    MainJumpConfig.register({
      [MODULE.Pet]: { clickFunc: () => this.showSubView(PetMediator.SV.MAIN) },
    });
  }

  /** All levels and sections take the same items: the first ones stand for them. */
  #watchCosts(): void {
    const watch = (notice: number, costs: Json<Triple[]> | undefined) => {
      if (costs) NoticeManager.addCareCost(costs, () => NoticeManager.updateNotice(notice));
    };
    const kinds = Object.values(Config.allPetConfig());
    for (const { activateCosts } of kinds) watch(NT.PET_UPGRADE, activateCosts);
    const { levels, sections } = kinds[0] ? ladderOf(kinds[0]) : { levels: [], sections: [] };
    watch(NT.PET_UPGRADE, levels[1]?.costs);
    watch(NT.PET_UPGRADE, sections[1]?.costs);
    for (const { costs } of Object.values(Config.petSkillConfig())) watch(NT.PET_SKILL_UPGRADE, costs);
  }
}
