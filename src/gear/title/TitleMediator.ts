import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TitleMainView } from './TitleMainView.ts';

export const TitleProcessor = pushGroup({
  'title.TitleInfoP': ({ info }) => GameMVC.titlePy.update(info),
});

export class TitleMediator extends BaseMediator {
  static readonly N = 'TitleMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: TitleMainView,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Title);
  protected override readonly askOnce = () => void GameMVC.titlePy.GetTitleInfo();
  override readonly interests = {
    [CN.TITLE_UPDATE]: () => this.createdView<TitleMainView>(TitleMediator.SV.MAIN)?.follow(),
  };

  constructor() {
    super(TitleMediator.N);
    NoticeManager.followAmounts(NT.TITLE);
  }
}
