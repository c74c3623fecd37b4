/*
 * Connects the manor's notifications to its windows and registers how a jump to the module opens
 * the map. Most handlers look a window up and pass the news on, so news for a window that hasn't
 * been created is dropped. The windows then read the current data themselves or take it from the
 * notification's body. The exceptions open the homecoming panel, leave the map, or tell the player
 * the outcome of a changed setting.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { gameDef } from '../../gen/messages.ts';
import type { Homecoming } from './homecoming.ts';
import { ManorCollectRewardPanel } from './ManorCollectRewardPanel.ts';
import { ManorDetailPanel } from './ManorDetailPanel.ts';
import { ManorDetailSimplePanel } from './ManorDetailSimplePanel.ts';
import { ManorMiniMapPanel } from './ManorMiniMapPanel.ts';
import { ManorRecordPanel } from './ManorRecordPanel.ts';
import { ManorTargetBuyPanel } from './ManorTargetBuyPanel.ts';
import { ManorTargetPanel } from './ManorTargetPanel.ts';
import { ManorView } from './ManorView.ts';
import './rankings.ts';

/** How often the red dot is checked while the player is elsewhere. */
const POLL = 3_000_000;

export class ManorMediator extends BaseMediator {
  static readonly N = 'ManorMediator';
  /**
   * The numbers identify windows and needn't be consecutive; the keys must match those of `VIEWS`.
   */
  static readonly SV = {
    MAIN: 1,
    MINI_MAP: 2,
    RECORD: 3,
    DETAIL: 4,
    DETAIL_SIMPLE: 5,
    TARGET: 7,
    TARGET_BUY: 8,
    COLLECT: 9,
  } as const;
  static readonly VIEWS = {
    MAIN: ManorView,
    MINI_MAP: ManorMiniMapPanel,
    RECORD: ManorRecordPanel,
    DETAIL: ManorDetailPanel,
    DETAIL_SIMPLE: ManorDetailSimplePanel,
    TARGET: ManorTargetPanel,
    TARGET_BUY: ManorTargetBuyPanel,
    COLLECT: ManorCollectRewardPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Manor);
  protected override readonly askOnce = () => GameMVC.manorPy.startTimer(POLL);
  override readonly interests = {
    [CN.MANOR_FORCE_EXIT]: () => this.leaveSubView(ManorMediator.SV.MAIN),
    [CN.MONEY_UPDATE]: () => this.#target?.updatePlayerInfo(),
    [CN.MANOR_ALL_MANOR_UPDATE]: () => this.#main?.updateManorEntityInfo(),
    [CN.MANOR_ALL_PLAYER_UPDATE]: ({ isInit }: { isInit: boolean }) =>
      this.#main?.updatePlayerEntityInfo(isInit),
    // This and the next two notifications lead to the same refresh, since each can change what the
    // map shows of the player's teams.
    [CN.MANOR_PLAYER_PROXY_INFO_UPDATE]: () => this.#main?.updatePlayerProxyInfo(),
    [CN.MANOR_BLOODNUM_UPDATE]: () => this.#main?.updatePlayerProxyInfo(),
    [CN.BACKPACK_MULTI_TEAM_UPDATE]: () => this.#main?.updatePlayerProxyInfo(),
    // This makes the panel ask the server again, or close if its mine is gone; the detail update
    // below only redraws from the store.
    [CN.MANOR_REQUIRE_DETAIL]: () =>
      this.createdView<ManorDetailPanel>(ManorMediator.SV.DETAIL)?.requireDetail(),
    [CN.MANOR_DETAIL_UPDATE]: () => this.createdView(ManorMediator.SV.DETAIL)?.updateView(),
    [CN.MANOR_RECORD_UPDATE]: () => this.createdView(ManorMediator.SV.RECORD)?.updateView(),
    [CN.MANOR_GET_AWARD]: (body: { clientReward?: gameDef.SClientReward }) =>
      this.#main?.showRewardView(body),
    [CN.ME_MOVE_FINISH]: () => this.#main?.onMeMoveFinish(),
    [CN.MANOR_CAPTURE_SUCCESS]: () => this.#main?.playSuccessEffect(),
    [CN.MANOR_UPDATE_RANKS]: () => this.#main?.updateRank(),
    /** A battle isn't disturbed: the next news of the teams tells it again. */
    [CN.MANOR_COLLECT_REWARD_SHOW]: (homecoming: Homecoming) =>
      GameMVC.fightPy.isInFight || this.showSubView(ManorMediator.SV.COLLECT, homecoming),
    [CN.MANOR_AUTO_CAPTURE_UPDATE]: ({ reason }: { reason: string }) =>
      this.#target?.updateAutoCapture(reason),
    [CN.MANOR_COLLECT_SETTING_UPDATE]: async ({ value, action }: { value: number; action: string }) => {
      // Success is told only if the target panel exists and its update resolves to a truthy value.
      // Without the panel, the awaited value is undefined and nothing is said.
      if (await this.#target?.updateLimit(value)) tell(action === 'reset' ? '重置成功' : '更新设定成功');
    },
  };

  constructor() {
    super(ManorMediator.N);
    // Registered on construction, so a jump can open the map before any manor window exists.
    MainJumpConfig.register({
      [MODULE.Manor]: {
        // Besides answering, this tells the player why the jump fails. A missing permission comes
        // first, with its own tip if there is one; the activity's period is mentioned only once
        // access is allowed.
        isOpen() {
          const { isOpen, allow, ext } = Utils.UnlockMgr.getOpenInfo(MODULE.Manor);
          if (!allow) tell(ext?.tips ?? '暂未开启');
          else if (!isOpen) tell('不在活动期限内');
          return allow && isOpen;
        },
        clickFunc: () => this.showSubView(ManorMediator.SV.MAIN),
      },
    });
  }

  protected override onViewCreate(id: number): void {
    // Only the map sends these two notifications; the panels opened over it don't repeat them.
    if (id !== ManorMediator.SV.MAIN) return;
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
    notify(CN.GUAJI_HIDE_ALL_SUBVIEW);
  }

  /**
   * Looked up on each use instead of being stored, so no handler holds on to a view that has since
   * been replaced.
   */
  get #main(): ManorView | undefined {
    return this.createdView(ManorMediator.SV.MAIN);
  }

  get #target(): ManorTargetPanel | undefined {
    return this.createdView(ManorMediator.SV.TARGET);
  }
}
