import { facade } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { ask } from '../../app/messages.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { TIP_COLOR } from '../../data/display/help.ts';
import { guard } from '../../engine/clock.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { manor } from '../../gen/messages.ts';
import { refreshAmounts } from '../money/amounts.ts';
import { CommonTeamChoosePanel, CommonTeamPetAndArtPanel } from '../teams/TeamChoose.ts';
import { battleResultCache, CommonContinuousBattlePanel, CommonMopUpPanel } from './battles.ts';
import {
  CommonBuyTimesPanel,
  CommonQuickBattleTips,
  CommonRollDicePanel,
  type BuyTimesParams,
} from './counts.ts';
import { HelpDialog } from './HelpDialog.ts';
import { CommonRewardPreviewPanel } from './RewardPanel.ts';
import { CommonTipsDialog } from './TipsDialog.ts';

/** The dialogs that all features share. */
export class CommonMediator extends BaseMediator {
  static readonly N = 'CommonMediator';
  static readonly SV = {
    REWARD_PANEL: 1,
    TIPS_DIALOG: 2,
    HELP: 3,
    QUICK_BATTLE_DIALOG: 4,
    SIMPLE_USE_PANEL: 5,
    BUY_TIMES: 6,
    MOP_UP: 7,
    CONTINUOUS_BATTLE: 8,
    TEAM_CHOOSE: 9,
    TEAM_PET_ART: 10,
  } as const;
  static readonly VIEWS = {
    REWARD_PANEL: CommonRewardPreviewPanel,
    TIPS_DIALOG: CommonTipsDialog,
    QUICK_BATTLE_DIALOG: CommonQuickBattleTips,
    BUY_TIMES: CommonBuyTimesPanel,
    MOP_UP: CommonMopUpPanel,
    CONTINUOUS_BATTLE: CommonContinuousBattlePanel,
    TEAM_CHOOSE: CommonTeamChoosePanel,
    TEAM_PET_ART: CommonTeamPetAndArtPanel,
  };

  /** Runs once, with the next reward panel or battle result that closes. */
  static RewardCloseCallBack: ((battle?: { result?: number | undefined }) => void) | undefined;

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    // The only one that fills the screen: it would lie over the next one.
    [CN.HIDE_ALL_SUBVIEW]: () => this.hideSubView(CommonMediator.SV.TEAM_CHOOSE, undefined, true),
    [CN.REWARD_CLOSE]: (battle?: { result?: number | undefined }) => {
      const callback = CommonMediator.RewardCloseCallBack;
      CommonMediator.RewardCloseCallBack = undefined;
      guard(() => callback?.(battle));
    },
    // The battle that it was meant for has ended with its connection.
    [CN.LOGIN_FINAL_DONE]: () => (CommonMediator.RewardCloseCallBack = undefined),
    // Prices begin anew with the day, and what was for sale may be free again.
    [CN.GENERAL_PASS_DAY]: () => {
      const { BUY_TIMES, QUICK_BATTLE_DIALOG, TIPS_DIALOG } = CommonMediator.SV;
      this.hideSubView(BUY_TIMES);
      this.hideSubView(QUICK_BATTLE_DIALOG);
      if (this.getSubView<CommonTipsDialog>(TIPS_DIALOG)?.namesPrice) this.hideSubView(TIPS_DIALOG);
    },
    [CN.BACKPACK_MULTI_TEAM_UPDATE]: () =>
      this.createdView<CommonTeamChoosePanel>(CommonMediator.SV.TEAM_CHOOSE)?.updatePetAndArtList(),
    [CN.MONEY_UPDATE]: refreshAmounts,
    [CN.BACKPACK_UPDATE]: refreshAmounts,
    [CN.PLAYER_LEVEL_UP]: refreshAmounts,
    [CN.PLAYER_VIP_LEVEL_UP]: refreshAmounts,
  };

  constructor() {
    super(CommonMediator.N);
  }

  protected override initSubView(): void {
    super.initSubView();
    // HELP and SIMPLE_USE_PANEL get their parameters when they are made: their callers pop them up themselves.
  }

  /** Help of the modules whose rules stand in a table: "%a" begins and ends what matters. */
  showHelpDialog(moduleId: number): void {
    const row = Config.moduleHelpConfig()[moduleId];
    if (!row) return tell('未找到说明配置');
    const text = readCell<string[]>(row.content).flatMap((line): TextRun[] => [
      ...line
        .split('%a')
        .map((part, index) => (index % 2 ? { text: part, style: { textColor: TIP_COLOR } } : { text: part })),
      { text: '\n' },
    ]);
    PopUpManager.addPopUp({ obj: new HelpDialog({ text }) });
  }

  showCommonBuyNum(params: BuyTimesParams): void {
    this.showSubView(CommonMediator.SV.BUY_TIMES, params);
  }

  commonRollDice(num: number, done?: () => void): void {
    PopUpManager.addPopUp({ obj: new CommonRollDicePanel({ num }), closeCB: done });
  }

  async showContinuousBattleView(options: {
    pb1: string;
    pb2: string;
    params: object;
    tipsFunc?: (row: number) => string;
    closeCB?: () => void;
  }): Promise<void> {
    const { pb1, pb2, params, tipsFunc, closeCB } = options;
    // The last series may have been closed before its end.
    battleResultCache.length = 0;
    const reply = await ask(pb1 as never, pb2 as never, params as never);
    if (reply) this.showSubView(CommonMediator.SV.CONTINUOUS_BATTLE, { tipsFunc, closeCB });
  }

  pushBattleRecord(result: manor.BattleRecordEntityInfo): void {
    battleResultCache.push(result);
    facade().updateView('CommonMediator', 'CONTINUOUS_BATTLE');
  }
}
