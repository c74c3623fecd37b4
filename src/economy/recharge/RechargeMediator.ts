import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RechargeView, VIEW_TYPE } from './RechargeView.ts';

export class RechargeMediator extends BaseMediator {
  static readonly N = 'RechargeMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: RechargeView,
  };

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => void GameMVC.rechargePy.getGoodList(),
    [CN.RECHARGE_GET_DATA]: () => void GameMVC.rechargePy.getGoodList(),
    // Offers that have ended can't be paid for.
    [CN.ACTIVITY_LIST_UPDATED]: () => this.updateView(RechargeMediator.SV.MAIN),
    [CN.RECHARGE_UPDATE]: (params?: { isJump: boolean }) => this.updateView(RechargeMediator.SV.MAIN, params),
  };

  constructor() {
    super(RechargeMediator.N);
    const { MAIN } = RechargeMediator.SV;
    const isOpen = () => !GameMVC.rechargePy.isPaymentClosed();
    MainJumpConfig.register({
      [MODULE.Recharge]: { clickFunc: params => this.showSubView(MAIN, params), isOpen },
      [MODULE.VIP]: { clickFunc: () => this.showSubView(MAIN, { viewType: VIEW_TYPE.PRIVILEGE }), isOpen },
    });
  }
}
