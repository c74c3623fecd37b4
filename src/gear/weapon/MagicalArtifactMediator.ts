import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { MagicalArtifactView, WEAPON_PACK } from './MagicalArtifactView.ts';
import { MagicCommentView } from './MagicCommentView.ts';
import { MagicUpsectionPanel } from './MagicUpsectionPanel.ts';
import './MagicPutOnPanel.ts';

export const MagicalProcessor = pushGroup({
  'magical.MagicalInfoP': ({ magicalList }) => GameMVC.magicalArtifactPy.updateMagicalDict(magicalList),
});

export class MagicalArtifactMediator extends BaseMediator {
  static readonly N = 'MagicalArtifactMediator';
  static readonly SV = { MAIN: 1, UP_SECTION_PANEL: 2, MAGIC_COMMENT: 3 } as const;
  static readonly VIEWS = {
    MAIN: { View: MagicalArtifactView, resPack: WEAPON_PACK },
    UP_SECTION_PANEL: MagicUpsectionPanel,
    MAGIC_COMMENT: MagicCommentView,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Magical);
  protected override readonly askOnce = () => void GameMVC.magicalArtifactPy.GetMagicalInfo();
  override readonly interests = {
    [CN.MAGICAL_UPDATE]: () => this.updateView(MagicalArtifactMediator.SV.MAIN),
  };

  constructor() {
    super(MagicalArtifactMediator.N);
    NoticeManager.followAmounts(NT.MAGICAL);
    MainJumpConfig.registerViews(MODULE.Magical, MagicalArtifactMediator, 'MAIN');
  }
}
