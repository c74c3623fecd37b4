import { BaseMediator } from '../app/BaseMediator.ts';
import type { BaseView } from '../app/BaseView.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { DAY, nextMidnight, serverTime } from '../data/calendar.ts';
import { Config } from '../data/Config.ts';
import { ACTIVITY_ENTRANCE } from '../data/display/screens.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { RelationType, WeChatTargetType } from '../data/enums/social.ts';
import { classByName } from '../engine/classes.ts';
import { clock } from '../engine/clock.ts';
import type { TextRun } from '../engine/text/Label.ts';
import { colors } from '../data/display/colors.ts';
import { ActivityConfig } from './ActivityConfig.ts';
import { recordOf } from './base/byCode.ts';
import { ActivityCommonView, closeEnded } from './base/screens.ts';
import { ActivityFishingChallengePanel } from './fishing/ActivityFishingChallengePanel.ts';
import { ActivityFishingShopPanel } from './fishing/ActivityFishingShopPanel.ts';
import { ActivityRootPanel } from './hall/ActivityRootPanel.ts';
import { kinds } from './kinds.ts';
import { tellFriends } from './platform/friends.ts';
import { showPlatformOffer, takeLinkedGift } from './platform/prompts.ts';
import { ActivitySFQuora, hubCodes } from './quiz/ActivitySFQuora.ts';
import type { Activity1186 } from './quiz/timed.ts';
import { offerGiftBag, offerHeroGift, offerTriggered } from './gifts/prompts.ts';
import type { TriggeredGift } from './gifts/triggered.ts';

const A = EActivityType;
/** Of the entrances, the one for offers that run for a while. */
const HALL = ACTIVITY_ENTRANCE.ACTIVITY;

/** What does not run now says so; 0 is the hall. */
function isRunning(code: number): boolean {
  const { activityPy } = GameMVC;
  const runs = code
    ? activityPy.isOpen(code)
    : activityPy.codesOfEntrance(HALL).some(open => activityPy.isOpen(open));
  if (!runs) tell('活动未开启');
  return runs;
}

/** Numbers are those of the other screens. */
const idOf = (code: number): `#${number}` => `#${code}`;

/** They stand in the hall. */
const isHosted = (code: number): boolean =>
  ActivityConfig.Config[code]?.View?.prototype instanceof ActivityCommonView;

const refreshDots = (...codes: number[]) =>
  NoticeManager.updateNotice(codes.map(code => NT.ALL_ACTIVITY[code]));

const runningCodes = (): number[] => Object.keys(GameMVC.activityPy.allActivityData).map(Number);
const refreshAllDots = () => refreshDots(...runningCodes());

function fetchAll(): void {
  // Days of activities begin a second after midnight; until then everything would be drawn as of yesterday.
  if (serverTime() + DAY === nextMidnight(serverTime())) return void clock.setTimeout(fetchAll, 1000);
  const { activityPy } = GameMVC;
  void activityPy.GetActivityList();
  void activityPy.relations.GetRelationInfo(RelationType.Recommend);
  void activityPy.relations.GetRelationInfo(RelationType.Share);
  // Most can be taken every day.
  if (activityPy.platform.hasGifts) void activityPy.platform.getFetchedList();
}

/** What the platform gives at the login; known as soon as it is known what was taken. */
function greet(): void {
  showPlatformOffer({ type: 4 });
  takeLinkedGift();
}

/** Opens the screens of activities by their codes: in the hall of their entrance, or on their own. */
export class ActivityMediator extends BaseMediator {
  static readonly N = 'ActivityMediator';
  static readonly SV = { MAIN: 1, FISHINGSHOP: 2, FISHINGCHALLGE: 3, SF_QUORA: 8 } as const;
  static readonly VIEWS = {
    MAIN: ActivityRootPanel,
    FISHINGSHOP: ActivityFishingShopPanel,
    FISHINGCHALLGE: ActivityFishingChallengePanel,
    SF_QUORA: ActivitySFQuora,
  };

  #triggered: TriggeredGift[] = [];
  /** The occasion for which the share panel is due. */
  #shareInfo: number | undefined;

  protected override readonly askDaily = fetchAll;
  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      const { platform } = GameMVC.activityPy;
      if (platform.hasGifts) void platform.getFetchedList({ cb: greet });
      else greet();
      void platform.claimShare();
    },
    // These come and go with time alone.
    [CN.GAME_HEARTBEAT]: () =>
      refreshDots(A.SF2020GuaJi, A.NewZoneQuora, A.NewZoneQuora1, A.TimerLuckyMoney, A.NewYearChallenge),
    [CN.PLAYER_LEVEL_UP]: refreshAllDots,
    [CN.PLAYER_VIP_LEVEL_UP]: refreshAllDots,
    [CN.MONEY_UPDATE]: () => this.updateViewByCode(A.TriggerGifts),
    // Many sell these goods: on a slow line a screen may be open before their names and prices are known.
    [CN.RECHARGE_UPDATE]: () => runningCodes().forEach(code => this.updateViewByCode(code)),
    [CN.ACTIVITY_ADD_TRIGGER]: (gift: TriggeredGift) => void this.#triggered.push(gift),
    [CN.ACTIVITY_SHOW_TRIGGER]: ({ clear }: { clear?: boolean } = {}) => {
      const gifts = this.#triggered;
      this.#triggered = [];
      if (!clear) offerTriggered(gifts);
    },
    [CN.ACTIVITY_BASIC_HERO_GIFG_UPDATE]: offerHeroGift,
    [CN.FIRST_INTO_CITY_FOR_EVERYDAY]: offerGiftBag,
    [CN.QQZONE_POPUP_VIEW]: showPlatformOffer,
    [CN.QQZONE_GIFT_VIEW]: takeLinkedGift,
    [CN.QQZONE_PUSH_MESSAGE]: tellFriends,
    [CN.RANK_LIST_UPDATE]: () => {
      for (const code of [A.NewZoneQuora, A.NewZoneQuora1])
        void (this.getViewByCode(code) as Activity1186 | undefined)?.updateRank();
    },
    [CN.ADD_WECHAT_SHARE_INFO]: ({ type }: { type: number }) => void (this.#shareInfo = type),
    [CN.SHOW_WECHAT_SHARE]: ({ filter }: { filter?: boolean } = {}) => {
      const type = this.#shareInfo;
      if (filter && type !== WeChatTargetType.ObtainFiveStarHero) return;
      this.#shareInfo = undefined;
      if (type !== undefined) this.showViewByCode(A.WeChatShare, { type });
    },
  };

  constructor() {
    super(ActivityMediator.N);
    const open = (code: number) => {
      this.hideAllSubView();
      if (code) this.showViewByCode(code);
      else this.showSubView(ActivityMediator.SV.MAIN, { viewType: HALL });
    };
    MainJumpConfig.register({
      [MODULE.Activity]: {
        isOpen: (key = 0) => isRunning(key % MODULE.Activity),
        clickFunc: (key = 0) => open(key % MODULE.Activity),
      },
      // The auction itself opens from another activity, which tells when it runs.
      [MODULE.Activity + A.ZoneAuction1]: {
        isOpen: () => isRunning(A.ZoneAuction),
        clickFunc: () => open(A.ZoneAuction1),
      },
    });
  }

  protected override initSubView(): void {
    super.initSubView();
    for (const { View, codes, resPack } of kinds)
      if (View) for (const code of codes) this.addSubView(idOf(code), View, resPack ? { resPack } : {});
  }

  get hall(): ActivityRootPanel | undefined {
    const hall = this.getSubView<ActivityRootPanel>(ActivityMediator.SV.MAIN);
    return hall?.stage ? hall : undefined;
  }

  get quizHub(): ActivitySFQuora | undefined {
    return this.getSubView<ActivitySFQuora>(ActivityMediator.SV.SF_QUORA);
  }

  showViewByCode(code: number, params?: object): void {
    if (!this.subViewIds.includes(idOf(code))) return tell('敬请期待');
    const index = hubCodes.indexOf(code);
    if (index >= 0) return this.showSubView(ActivityMediator.SV.SF_QUORA, { index });
    const { inList, entrance } = Config.activityConfigs()[code] ?? {};
    // Some stand in the hall though no tab leads to them.
    if (inList || isHosted(code))
      this.showSubView(ActivityMediator.SV.MAIN, { viewType: inList ? entrance : undefined, code, params });
    else this.showView(code, params ?? { code, activityType: code });
  }

  showIfOpen(code: number): void {
    if (isRunning(code)) this.showViewByCode(code);
  }

  /** The activity's own screen; the hall calls it for the chosen tab. */
  showView(code: number, params: object): void {
    const { activityPy, rechargePy } = GameMVC;
    // The login's questions may have been lost.
    if (ActivityConfig.Config[code]?.needPullWhenOpen || !recordOf(code)?.data)
      void activityPy.GetActivityInfo(code);
    if (!rechargePy.goodList) void rechargePy.getGoodList();
    this.showSubView(idOf(code), params);
  }

  updateViewByCode(code: number, params?: object): void {
    if (this.getViewByCode(code)) this.updateView(idOf(code), { ...params, activityType: code });
  }

  getViewByCode(code: number): BaseView | undefined {
    const id = idOf(code);
    return this.subViewIds.includes(id) ? this.getSubView(id) : undefined;
  }

  hideViewByCode(code: number): void {
    this.hideSubView(idOf(code));
  }

  /** Nobody pays for what has ended. What stands in a hall goes with its tab, or takes the hall along. */
  closeScreens(codes: readonly number[]): void {
    for (const code of codes) {
      const view = this.getViewByCode(code);
      if (!view) continue;
      const hall = hubCodes.includes(code) ? this.quizHub : this.hall;
      if (isHosted(code)) closeEnded(hall, Boolean(Config.activityConfigs()[code]?.inList));
      else closeEnded(view);
    }
  }

  /** Every screen but the hall. */
  hideViews(): void {
    for (const id of this.subViewIds) if (id !== ActivityMediator.SV.MAIN) this.hideSubView(id);
  }

  /** Rules of an activity: lines of texts, of which every second one stands out. */
  showHelpDialog(lines: readonly (readonly string[])[]): void {
    const text = lines.flatMap((texts): TextRun[] => [
      ...texts.map((part, index) => ({
        text: part,
        ...(index % 2 && { style: { textColor: colors.teal } }),
      })),
      { text: '\n' },
    ]);
    PopUpManager.addPopUp({ obj: new (classByName('HelpDialog'))({ text }) });
  }
}
