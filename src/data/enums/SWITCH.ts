/** The channel's switches, by the keys of the configuration's block `isChecking`. */
export const CHECKING = {
  /** Pictures are replaced as the table t_res_change says. */
  ResChange: 0,
  /** Payments are closed. */
  Recharge: 1,
  /** For a store's review: server lists of its own, no comments, no sharing. */
  PHP: 2,
  /** Who has a voucher for the goods pays with it. */
  Coupon: 3,
  /** What players read when payments are closed. */
  ReqSDKPayTips: 4,
  /** Nothing reads it. */
  ResChange_Login: 5,
  /** Plain pictures in the place of moving ones. */
  EffectYange: 6,
  /** The notice waits for the main screen. */
  DelayPopNoticePanel: 7,
  HideLoginLogo: 8,
  /** Auto-chess is open. */
  SwitchZzq: 9,
  /** Players may wear their portrait from the platform. */
  SwitchAvatar: 10,
  /** Frames a second. */
  FPS: 11,
  /** News of the game are shown once. */
  PopUpdateLog: 12,
  /** The page checks what players write in chat and guild. */
  CheckTextVaildCommon: 13,
  /** The page checks names. */
  CheckTextVaildRename: 14,
  /** The gift for a shortcut on the desktop. */
  Switch_ShouCangYouLi: 15,
  /** The gift for sharing. */
  Switch_Share: 16,
  /** No tutorial unless the player ticks it. */
  CloseGuide: 17,
  /** New players, too, enter by a tap. */
  CloseAutoLoginWhenNoRole: 18,
  /** While payments are closed, who wants to buy is led to the gift for a shortcut. */
  RechargePopGZGZH: 19,
  /** The game is closed; players read this text. */
  ForceMaintainTips: 20,
  /** While payments are closed, offers for money are hidden, and the activities of HAS_RECHARGE_ACT_CODE. */
  RechargeHideRechargeAct: 21,
  HideSysSetting: 23,
  /** Guilds choose their notice among fixed texts. */
  GuildPost: 24,
  /** Hides ShowLoginInfoDetail. */
  ShowLoginInfo: 25,
  /** "Invite" is said for "share". */
  HideAllFenXiangWord: 27,
  /** No customer service in the settings. */
  HideKefuBtn: 28,
  /** No other account in the settings. */
  HideSwitchLoginBtn: 29,
  /** Characters that no name may have are left out of it, not refused. */
  RenameReplaceLegal: 30,
  HideSwitchPerformanceBtn: 31,
  /** Nobody can write in the chat. */
  HideChatSend: 32,
  /** Mini-games: names are not taken from the platform. */
  CloseAuthorize: 33,
  /** No other account on the title screen. */
  HideAccountBtn: 34,
  /** Nothing is shown in grey. */
  ForceCloseFilter: 36,
  /** No opening comic. */
  CLOSE_GUIDE_MANHUA: 37,
  /** The illusion is open. */
  SWITCH_DUNGEON: 38,
  /** A word on the chances where heroes are summoned. */
  SWITCH_CHOUKA_SHUOMING: 39,
  /** Players explore together. */
  SWITCH_MULTI_GUAJI: 40,
  /** Customer service floats over the title screen. */
  SWITCH_FLOW_WINDOW: 41,
  /** Players agree to the terms before they enter. */
  SWITCH_USER_XIEYI: 42,
  /** The app's shell restarts the game, not its page. */
  SWITCH_MIC_KILL_POCESS_WHEN_RESTART: 43,
  /** No comments on heroes. */
  HIDE_PINGLUN: 44,
  /** Mini-games: the gift for binding the account. */
  SWITCH_XYX_AUTHORIZE_BINDING_GZH: 48,
  /** Mini-games: the gift of the customer service. */
  SWITCH_XYX_KEFU_GIFT: 49,
  /** Real names are certified, and minors play at certain hours only. */
  SWITCH_CERTIFICATE: 50,
  /** Codes of activities. */
  HAS_RECHARGE_ACT_CODE: 51,
  /** The gift for installing the app. */
  SwitchMicDownload: 1016,
  /** The gift for following the game's account. */
  SwitchGuanzhu: 1026,
  /** Sharing without what friends do for each other. */
  HideShareFriendConnect: 2016,
  /** QQ: its gifts and ways of sharing. */
  isQQ: 10018,
  /** QQ: what its web view may show, and a survey. */
  isExtra: 10021,
  /** QQ's mini-games: the red bag. */
  check_isqqxyx: 20001,
  /** Accounts made since then get the red bag. */
  QQXYX_REDBAG_TIME: 20002,
} as const;

/** What else a channel sets for us, by the keys of its block `other`. */
export const OTHER = {
  /** Picture behind the title. */
  LoginBgRes: 22,
  /** Lines at the foot of the title screen: { lb_1: "…", … }. */
  ShowLoginInfoDetail: 26,
  /** Minutes between two invitation codes. */
  TimeEachSendYQM: 35,
  /** Pictures that are shown once. */
  ADS_IMG_ARR: 200001,
  /** Picture that asks to follow the game's account; without it nobody is asked. */
  GZGZH_FULL_PIC: 200002,
  LOGO_PIC: 200003,
  /** Pictures after the tutorial's first chapter. */
  FIRST_GUIDE_END_IMG_ARR: 200004,
  /** Name of the game's account, to be copied. */
  GZGZH_NAME: 200005,
  /** As GZGZH_FULL_PIC, once after the tutorial's first chapter. */
  GZGZH_FULL_PIC_EXIT: 200006,
  /** 2: the account is offered in words, not by a picture. */
  GZGZH_VIEW_TYPE: 200007,
  /** What the button to it is called. */
  GZGZH_ENTRANCE_NAME: 200008,
} as const;

/** For `Utils.SDKMgr.getPerformConfig(SWITCH.Recharge)`. */
export const SWITCH = { ...CHECKING, ...OTHER } as const;
export type Switch = (typeof SWITCH)[keyof typeof SWITCH];
