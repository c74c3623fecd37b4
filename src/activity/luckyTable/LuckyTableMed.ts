import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { LuckyTableMainView } from './LuckyTableMainView.ts';

function fetchTable(): void {
  if (Utils.UnlockMgr.checkPass(MODULE.LuckyTurntable, false).allow)
    void GameMVC.luckyTablePy.GetLuckyTurntable();
}

export class LuckyTableMed extends BaseMediator {
  static readonly N = 'LuckyTableMed';
  static readonly SV = { MAIN: 1 } as const;

  protected override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: fetchTable,
    [CN.GENERAL_PASS_DAY]: fetchTable,
  };

  constructor() {
    super(LuckyTableMed.N);
    MainJumpConfig.register({
      [MODULE.LuckyTurntable]: { clickFunc: () => this.showSubView(LuckyTableMed.SV.MAIN) },
    });
  }

  protected override initSubView(): void {
    this.addSubView(LuckyTableMed.SV.MAIN, LuckyTableMainView);
  }
}
