/*
 * Opens the lucky table when its module is jumped to, and ties its view to the name MAIN.
 * LuckyTablePy addresses the view by the strings 'LuckyTableMed' and 'MAIN', so N and the keys
 * here must keep matching them.
 */
import { BaseMediator } from '../../app/BaseMediator.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { LuckyTableMainView } from './LuckyTableMainView.ts';

export class LuckyTableMed extends BaseMediator {
  static readonly N = 'LuckyTableMed';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: LuckyTableMainView,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.LuckyTurntable);
  protected override readonly askDaily = () => void GameMVC.luckyTablePy.GetLuckyTurntable();

  constructor() {
    super(LuckyTableMed.N);
    MainJumpConfig.register({
      [MODULE.LuckyTurntable]: { clickFunc: () => this.showSubView(LuckyTableMed.SV.MAIN) },
    });
  }
}
