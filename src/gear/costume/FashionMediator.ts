import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { FashionAllInfoPanel } from './FashionAllInfoPanel.ts';
import { FashionMainView } from './FashionMainView.ts';
import { FashionUpsectionPanel } from './FashionUpsectionPanel.ts';

/** Costumes, talents, and the collection book that mounts and the heroes' skins share. */
export class FashionMediator extends BaseMediator {
  static readonly N = 'FashionMediator';
  static readonly SV = { MAIN: 1, SKILL_UP: 2, ALL_INFO: 3 } as const;
  static readonly VIEWS = {
    MAIN: FashionMainView,
    SKILL_UP: FashionUpsectionPanel,
    ALL_INFO: FashionAllInfoPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Fashion);
  protected override readonly askOnce = () => {
    void GameMVC.fashionPy.GetFashionInfo();
    if (Utils.UnlockMgr.isUnlocked(MODULE.RoleSkill)) void GameMVC.fashionPy.GetRoleSkillInfo();
  };
  override readonly interests = {
    [CN.FASHION_UPDATEMAIN]: () => this.screen?.onBarItemTap(),
    [CN.TITLE_UPDATE]: () => this.screen?.updateModel(),
    [CN.SKILL_UPDATE]: () => this.screen?.updateSkillInfo(),
    [CN.SKILL_CHOOSE_CLEAN]: () => this.screen?.cleanSkillChoose(),
  };

  constructor() {
    super(FashionMediator.N);
  }

  /** While it is shown. */
  get screen(): FashionMainView | undefined {
    return this.getSubView<FashionMainView>(FashionMediator.SV.MAIN);
  }
}
