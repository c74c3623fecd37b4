import { facade, showing } from '../app/AppFacade.ts';
import type { BaseView } from '../app/BaseView.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { serverTime } from '../data/calendar.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Utils } from '../app/Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { ACTIVITY_ENTRANCE } from '../data/display/screens.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { OperationType } from '../data/enums/social.ts';
import { SWITCH, type Switch } from '../data/enums/SWITCH.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import { classByName, type Classes } from '../engine/classes.ts';
import { readRecord } from '../engine/json.ts';
import type { Label } from '../engine/text/Label.ts';
import type { Button } from '../engine/ui/Button.ts';
import type { Group } from '../engine/display/Group.ts';
import { pageParams } from '../net/pageParams.ts';
import {
  hasOffer,
  families,
  isActivityUnlocked,
  isOpen,
  isOperationDue,
  pick,
  recordOf,
  redPackets,
  showActivity,
  timeLeft,
} from './activities.ts';

/** What a button's refresh may change. */
export interface ButtonParts {
  btn: Button;
  bm_time: Label;
  /** The strip behind the countdown. */
  gp_bottom: Group;
}

export interface ButtonEntry {
  /** Name of the icon; one button exists for each. */
  img: string;
  name?: string;
  /** Asked when the button is built. */
  noticeType?: () => number | undefined;
  unlockModule?: number;
  isOpenCheck?: () => unknown;
  clickFunc: () => void;
  updateFunc?: (parts: ButtonParts) => void;
  /** Where the picture isn't the whole button. */
  skin?: string;
  /** A clip that plays on the button. */
  effect?: string;
}

type Tail = Partial<Omit<ButtonEntry, 'img' | 'clickFunc' | 'isOpenCheck'>>;

const SHINE = 'common_qiriicon';
const ACTIVITY = MODULE.Activity;
const on = (id: Switch): boolean => Boolean(Utils.SDKMgr.getPerformConfig(id));
const dot = (code: number) => () => NT.ALL_ACTIVITY[code];
const format = (seconds: number): string => Utils.TimerManager.getFormatBySecond2(Math.max(0, seconds));

const entry = (
  img: string,
  isOpenCheck: () => unknown,
  clickFunc: () => void,
  more: Tail = {},
): ButtonEntry => ({ img, isOpenCheck, clickFunc, ...more });

/** Shows as long as the activity has something for the player. */
const left = (code: number) => () => hasOffer(code);

/** An offer of one activity: its dot, its unlock and its screen. */
const offer = (
  img: string,
  code: number,
  isOpenCheck: () => unknown = left(code),
  more: Tail = {},
): ButtonEntry =>
  entry(img, isOpenCheck, () => showActivity(code, { code }), {
    noticeType: dot(code),
    unlockModule: ACTIVITY + code,
    ...more,
  });

/** The same for whichever member of a family runs. */
const familyOffer = (img: string, family: readonly number[], more: Tail = {}): ButtonEntry =>
  entry(
    img,
    () => hasOffer(pick(family)),
    () => showActivity(pick(family), { code: pick(family) }),
    {
      noticeType: () => NT.ALL_ACTIVITY[pick(family)],
      ...more,
    },
  );

const countdown =
  (code: number) =>
  ({ bm_time }: ButtonParts): void => {
    if (recordOf(code)?.endDt) bm_time.text = format(timeLeft(code));
  };

/** Shows while any activity of its hall is open; the seasons bring their own icons. */
function hall(img: string, entrance: number, counts = true): ButtonEntry {
  const running = () => GameMVC.activityPy.codesOfEntrance(entrance).filter(isOpen);
  const season = entrance - ACTIVITY_ENTRANCE.HOLIDAY;
  return entry(
    img,
    () => running().length > 0,
    () => facade().showSubView('ActivityMediator', 'MAIN', { viewType: entrance }),
    {
      noticeType: () => NT.ACTIVITY_ENTRANCE[entrance],
      ...(counts && {
        updateFunc: ({ btn, bm_time }) => {
          const icons = season < 0 ? [] : readCell(Config.activityConfigs()[0]?.img_icon);
          if (season >= 0) btn.icon = icons[season] ? GeneralConfig.getGuajiImg(icons[season])[1] : '';
          const left = Math.max(0, ...running().map(GameMVC.activityPy.getActivityEndDt)) - serverTime();
          bm_time.text = left > 0 ? format(left) : '';
        },
      }),
    },
  );
}

/** A celebration with a screen of its own, which runs as long as its main activity. */
const feast = (img: string, code: number, main = code): ButtonEntry =>
  entry(img, left(main), () => showActivity(code), {
    noticeType: dot(code),
    unlockModule: ACTIVITY + code,
    updateFunc: countdown(main),
  });

const TOP: ButtonEntry[] = [
  entry(
    'common_icon_yaoqingyouli_png',
    () => isOpen(A.InvitationCode),
    () => showActivity(A.InvitationCode),
    {
      unlockModule: ACTIVITY + A.InvitationCode,
    },
  ),
  hall('common_icon_jingcaihuodong_png', ACTIVITY_ENTRANCE.JINGCAI, false),
  hall('common_icon_xianshihuodong_png', ACTIVITY_ENTRANCE.ACTIVITY),
  entry('common_icon_denglulibao_png', left(A.DailyLogin), () => showActivity(A.DailyLogin), {
    noticeType: dot(A.DailyLogin),
    updateFunc: countdown(A.DailyLogin),
  }),
  hall('common_icon_hefuhuodon_png', ACTIVITY_ENTRANCE.HEFU),
  hall('common_icon_qingminghuodong_png', ACTIVITY_ENTRANCE.HOLIDAY),
  hall('common_icon_liuyihuodong_png', ACTIVITY_ENTRANCE.HOLIDAY2),
  hall('common_icon_kaixuehuodong_png', ACTIVITY_ENTRANCE.HOLIDAY3),
  hall('common_icon_shuqihuodong_png', ACTIVITY_ENTRANCE.HOLIDAY4),
  entry(
    'common_icon_zhongqiu_png',
    () => isOpen(A.MidAutumn),
    () => MainJumpConfig.jumpTo(ACTIVITY + A.MidAutumn),
    { noticeType: dot(A.MidAutumn), updateFunc: countdown(A.MidAutumn) },
  ),
  feast('common_icon_huanqingyuandan_png', A.NewYear2020, A.NewYear2020Rank),
  feast('common_icon_xiyingxinchun_png', A.SF2020, A.SF2020SnowyCottage),
  feast('common_icon_taotieshengyan_png', A.NationalDay),
];

const parameter = (name: string): any => pageParams()[name];
const canShow = (type: string): boolean =>
  Utils.SDKMgr.extraFuncForAgent({ type: 'canShow', params: { type } });
const hideStrip = ({ gp_bottom }: ButtonParts): void => void (gp_bottom.visible = false);
const withIcon =
  (icon: () => string) =>
  (parts: ButtonParts): void => {
    parts.btn.icon = icon();
    hideStrip(parts);
  };
const popUp = (name: keyof Classes, params?: unknown) => () =>
  PopUpManager.addPopUp({ obj: new (classByName<BaseView>(name))(params) });

/** Following, verifying, downloading: shown until it was done, or always if the page says so. */
const operation = (
  img: string,
  code: number,
  number: number,
  isAllowed: () => unknown,
  always = '',
): ButtonEntry =>
  entry(
    img,
    () => isAllowed() && recordOf(code) && (isOperationDue(number) || parameter(always)),
    () => showActivity(code),
    { unlockModule: ACTIVITY + code },
  );

function isBookmarkShown(): boolean {
  if (on(SWITCH.isQQ) && on(SWITCH.Switch_ShouCangYouLi))
    return !on(SWITCH.isExtra) || (canShow('favoritesToDesktop') && parameter('channel') !== 'xinYueClub');
  if (!recordOf(A.ShouCangYouLi) || !on(SWITCH.Switch_ShouCangYouLi)) return false;
  if (on(SWITCH.check_isqqxyx)) return isOperationDue(6);
  return Utils.DeviceUtils.getPlatform() === IOS && isOperationDue(OperationType.Act_ShouCangYouLi);
}
const IOS = 4;

const TOP_RIGHT: ButtonEntry[] = [
  entry(
    'common_icon_xuyuanzhuanpan_png',
    () => !(on(SWITCH.Recharge) && on(SWITCH.RechargeHideRechargeAct)),
    () => MainJumpConfig.jumpTo(MODULE.LuckyTurntable),
    { noticeType: () => NT.LUCKY_TABLE, unlockModule: MODULE.LuckyTurntable },
  ),
  entry(
    'common_icon_tehuijinka_png',
    () => isOpen(A.EnjoyCard1),
    () => showActivity(A.EnjoyCard1),
    {
      noticeType: () => NT.ACTIVITY_EnjoyCard1,
    },
  ),
  familyOffer('common_icon_meirihaoli_png', families.luxury),
  entry(
    'common_icon_chaozhilibao_png',
    () => hasOffer(A.BasicHeroGifts) || hasOffer(A.TriggerGifts),
    () => showActivity(A.TriggerGifts),
  ),
  entry(
    'common_icon_zhuanshutouxiang_png',
    () =>
      isOpen(A.QqzoneOpenServerRecharge) &&
      parameter('channel') === 'QQVip' &&
      Number(parameter('QQVipLevel')) > 0,
    () => MainJumpConfig.jumpTo(ACTIVITY + A.QqzoneOpenServerRecharge),
    { noticeType: dot(A.QqzoneOpenServerRecharge) },
  ),
  entry('common_icon_shouchonglibao_png', left(A.FirstRecharge1), () => showActivity(A.FirstRecharge1), {
    noticeType: dot(A.FirstRecharge1),
    effect: SHINE,
  }),
  familyOffer('common_icon_yiyuanlingqu_png', families.oneYuan, {
    unlockModule: ACTIVITY + A.OneYuanGifts,
    effect: SHINE,
  }),
  familyOffer('common_icon_yiyuanlingquNew_png', families.newOneYuan, {
    unlockModule: ACTIVITY + A.NewOneYuanGifts,
    effect: SHINE,
  }),
  familyOffer('common_icon_meiribuji_png', families.supply, {
    unlockModule: ACTIVITY + families.supply[0],
  }),
  offer('common_icon_tehuihuikui_png', A.VipPreferentialGift),
  offer('common_icon_pifulibao_png', A.SecondDailyGifts),
  offer('wanba_icon_chongzhipaihang_png', A.WorldRechargeRank, () => isOpen(A.WorldRechargeRank)),
  familyOffer('common_icon_zunxianglibao_png', families.premium, {
    unlockModule: ACTIVITY + families.premium[0],
    effect: SHINE,
  }),
  entry('common_icon_xinchunhesui_png', left(A.NewYearWeekCrad), () => showActivity(A.NewYearWeekCrad), {
    unlockModule: ACTIVITY + A.NewYearWeekCrad,
  }),
  entry(
    'common_icon_shimingrenzheng2_png',
    () => {
      const { trueRechargeTimes = 0 } = GameMVC.playerPy.playerInfoVO.playerVip.rechargeInfo as any;
      return hasOffer(A.CertificationReward) && trueRechargeTimes >= 2;
    },
    () => showActivity(A.CertificationReward),
  ),
  entry(
    'common_icon_gongzhonghaofuli_png',
    () =>
      isOperationDue(OperationType.Act_EnterIntoByGongZhongHao) && parameter('Act_EnterIntoByGongZhongHao'),
    () =>
      popUp('ActivitySDKSMRZView2', {
        title: '公众号礼包',
        rewards: Config.operationConfig()[OperationType.Act_EnterIntoByGongZhongHao]?.reward,
        okCB: () => GameMVC.activityPy.platform.getOperationReward(OperationType.Act_EnterIntoByGongZhongHao),
      })(),
  ),
  entry(
    'common_icon_zhanqujingpai_png',
    () => hasOffer(A.ZoneAuction) && isActivityUnlocked(A.ZoneAuction),
    () => showActivity(A.ZoneAuction1),
    { noticeType: dot(A.ZoneAuction), unlockModule: ACTIVITY + A.ZoneAuction },
  ),
  entry('common_icon_xianjinhongbao_png', left(A.RedBag1), () => showActivity(A.RedBag1), {
    unlockModule: ACTIVITY + A.RedBag1,
  }),
  entry(
    'common_icon_jingxibaoxiang_png',
    () => isActivityUnlocked(A.PushGiftBag) && hasOffer(A.PushGiftBag),
    () => showActivity(A.PushGiftBag),
    {
      updateFunc: ({ bm_time }) => {
        const left = timeLeft(A.PushGiftBag);
        bm_time.text = left > 0 ? format(left) : '';
      },
    },
  ),
  operation(
    'common_icon_guanzhu_png',
    A.GuanZhuGongZhongHao,
    OperationType.Act_GuanZhuGongZhongHao,
    () => on(SWITCH.SwitchGuanzhu),
    'SwitchGuanzhuAlthoughGet',
  ),
  operation(
    'common_icon_shimingrenzheng_png',
    A.ShiMingRenZheng,
    OperationType.Act_ShiMingRenZheng,
    () => true,
  ),
  operation(
    'common_icon_weiduanxiazai_png',
    A.WeiDuanXiaZai,
    OperationType.Act_AppDownload,
    () => on(SWITCH.SwitchMicDownload),
    'SwitchMicDownloadAlthoughGet',
  ),
  entry('common_icon_shoucangyouli_png', isBookmarkShown, () => showActivity(A.ShouCangYouLi), {
    unlockModule: ACTIVITY + A.ShouCangYouLi,
    updateFunc: withIcon(() =>
      on(SWITCH.isExtra) && parameter('channel') === 'QQLive'
        ? 'huodong_icon_shoucangyouxi_png'
        : 'common_icon_shoucangyouli_png',
    ),
  }),
  entry(
    'common_icon_viptequan_png',
    () => (on(SWITCH.isExtra) ? canShow('miniGameVIP') : Utils.agentConfig.other?.isJhb),
    () => showActivity(A.QQZoneVipGift),
  ),
  entry(
    'huodong_icon_xingqubuluo_png',
    () =>
      (on(SWITCH.isExtra) ? canShow('buluo') : Utils.agentConfig.other?.isJhb) &&
      Utils.agentConfig.other?.buluoUrl,
    () =>
      void Utils.SDKMgr.extraFuncForAgent({
        type: 'openUrl',
        params: { url: Utils.agentConfig.other?.buluoUrl },
      }),
  ),
  entry(
    'sdk_custom1_cb',
    () => parameter('sdk_custom1_config')?.canShow,
    () => parameter('sdk_custom1_config')?.cb?.(),
    {
      updateFunc: withIcon(
        () => parameter('sdk_custom1_config')?.enter_icon || 'common_icon_shoucangyouli_png',
      ),
    },
  ),
  entry(
    'common_icon_fulihuikui_png',
    () => isOpen(A.NewTurntable),
    () => showActivity(A.NewTurntable),
    {
      noticeType: dot(A.NewTurntable),
    },
  ),
  entry(
    'common_icon_shouquanrenzheng_png',
    () =>
      on(SWITCH.SWITCH_XYX_AUTHORIZE_BINDING_GZH) &&
      isOperationDue(OperationType.Act_XYX_AUTHORIZE_BINDING_GZH),
    popUp('ActivitySQRZView'),
  ),
  entry(
    'common_icon_mianfeilingjiang_png',
    () => on(SWITCH.SWITCH_XYX_KEFU_GIFT),
    () =>
      popUp('AdsPanel', {
        arrs: ['mflj_res_02_png'],
        cb: () =>
          Utils.SDKMgr.cmd({
            type: 'GetcCusward',
            role_id: GameMVC.playerPy.playerInfoVO.playerId,
            server_id: GameMVC.loginPy.serverSelect?.s_id,
          }),
      })(),
  ),
];

/** How the platform's gift button looks and what it opens, by the channel through which the player came. */
const platforms: Record<string, readonly [icon: string, panel: keyof Classes]> = {
  xinYueClub: ['huodong_icon_xinyuetequan_png', 'XinyueCLubView'],
  PC: ['huodong_icon_dengluyouli_png', 'QQCommonGiftView'],
  QQVip: ['huodong_icon_qqhuiyuantequan_png', 'QQCommonGiftView'],
  huangzuan: ['huodong_icon_qqhuangzuantequan_png', 'QQCommonGiftView'],
  gameApp: ['huodong_icon_weiduanyouli_png', 'NativeDownloadView'],
  QQLive: ['huodong_icon_aiwanfuli_png', 'QQLiveView'],
};
const deviceApp = (): string => readRecord(parameter('qua')).app ?? '';
const platform = (): string =>
  parameter('channel') !== 'xinYueClub' && deviceApp() === 'PC' ? 'PC' : String(parameter('channel') ?? '');
const oncePlatformGift: Record<string, number> = { QQVip: 2404, huangzuan: 2403 };

function hasPlatformGift(): boolean {
  const channel = platform();
  if (!on(SWITCH.isExtra) || !Object.hasOwn(platforms, channel)) return false;
  if (channel === 'gameApp') return Number(parameter('platform')) === 1 && deviceApp() === 'SQ';
  const gift = oncePlatformGift[channel];
  return !gift || !GameMVC.activityPy.platform.giftList.includes(gift);
}

const TOP_RIGHT2: ButtonEntry[] = [
  entry(
    'common_icon_jinrihuodong_png',
    () => !on(SWITCH.PHP),
    () => showActivity(A.TodayActivity),
    {
      unlockModule: ACTIVITY + A.TodayActivity,
    },
  ),
  entry('common_icon_hongbao_png', redPackets.isShown, () => showActivity(A.TimerLuckyMoney), {
    noticeType: dot(A.TimerLuckyMoney),
    unlockModule: ACTIVITY + A.TimerLuckyMoney,
    updateFunc: ({ bm_time, gp_bottom }) => {
      const wait = redPackets.wait();
      gp_bottom.visible = wait !== undefined;
      if (wait !== undefined) bm_time.text = Utils.TimerManager.getFormatBySecond1(wait);
    },
  }),
  entry(
    'huodong_icon_qqhuangzuantequan_png',
    hasPlatformGift,
    () => popUp(platforms[platform()]![1], { type: platform() })(),
    {
      updateFunc: withIcon(() => {
        if (platform() === 'QQLive' && Number(parameter('platform')) !== 1)
          return 'huodong_icon_gengduojingcai_png';
        return platforms[platform()]?.[0] ?? '';
      }),
    },
  ),
];

function isShareShown(): boolean {
  if (!on(SWITCH.Switch_Share)) return false;
  if (!on(SWITCH.isQQ)) return hasOffer(A.FriendShare) && isActivityUnlocked(A.FriendShare);
  const channel = parameter('channel');
  return !on(SWITCH.isExtra) || ((canShow('share') || channel === 'WX') && channel !== 'xinYueClub');
}

const TOP_LEFT: ButtonEntry[] = [
  entry(
    '_btn_lb_m_json.common_icon_fenxiang',
    isShareShown,
    () => showActivity(on(SWITCH.isQQ) ? A.WeChatShare : A.FriendShare),
    { name: '分享', noticeType: dot(A.FriendShare), unlockModule: ACTIVITY + A.FriendShare },
  ),
];

const open = () => true;

/** The first two places are blank. */
async function showCostumes(): Promise<void> {
  if (await GameMVC.fashionPy.GetFashionInfo())
    facade().showSubView('FashionMediator', 'MAIN', { chooseIndex: 2 });
}

/** Begins with the one that is ridden. */
async function showMounts(): Promise<void> {
  if (!(await GameMVC.mountPy.GetHorseInfo())) return;
  const ridden = Config.horseConfig().findIndex(({ code }) => GameMVC.mountPy.mountOf(code)?.pos === 1);
  facade().showSubView('MountMediator', 'MAIN', { chooseIndex: Math.max(0, ridden) });
}

const BOTTOM_LEFT: ButtonEntry[] = [
  entry('common_icon_chongwu_png', open, () => MainJumpConfig.jumpTo(MODULE.Pet), {
    noticeType: () => NT.PET,
    unlockModule: MODULE.Pet,
  }),
  entry('common_icon_yinghunwangshi_png', open, showing('HeroSpiritMediator', 'MAIN'), {
    noticeType: () => NT.HERO_SPIRIT,
    unlockModule: MODULE.HeroSpirit,
  }),
  entry('common_icon_zhujue_png', open, showCostumes, {
    noticeType: () => NT.FASHION,
    unlockModule: MODULE.Fashion,
  }),
  entry('common_icon_zuoqi_png', open, showMounts, {
    noticeType: () => NT.MOUNT,
    unlockModule: MODULE.Horse,
  }),
];

const BRAVE_LEVELS = 999;

const BOTTOM_RIGHT: ButtonEntry[] = [
  entry(
    'common_icon_yongshilingzhuang2_png',
    () => {
      const record = recordOf(A.NewBraveBook);
      return record && serverTime() >= record.startDt && serverTime() < record.endDt;
    },
    () => showActivity(A.NewBraveBook),
    {
      noticeType: () => NT.NEWBRAVABOOK,
      skin: 'PassButtonSkin',
      updateFunc: parts => {
        const level = GameMVC.taskPy.newBraveBookTask?.level ?? 0;
        parts.btn.icon = `common_icon_yongshilingzhuang${level <= BRAVE_LEVELS ? 2 : 1}_png`;
        parts.btn.label = String(level);
        hideStrip(parts);
      },
    },
  ),
];

const isModuleOpen = (module: number) => () => {
  const { allow, isOpen: now } = Utils.UnlockMgr.getOpenInfo(module);
  return allow && now;
};

const BANNERS: ButtonEntry[] = [
  entry('blzb_img_fbzc_png', isModuleOpen(MODULE.StormWar), () => MainJumpConfig.jumpTo(MODULE.StormWar)),
  entry('jsjhd_img_tnwz_png', left(A.NewZoneQuora), () => MainJumpConfig.jumpTo(ACTIVITY + A.NewZoneQuora)),
  entry('cjq_img_xinchundati_png', left(A.NewZoneQuora1), () =>
    facade().showSubView('ActivityMediator', 'SF_QUORA', { index: 1 }),
  ),
  entry('blzb_img_kmzdz_png', isModuleOpen(MODULE.Manor), () => MainJumpConfig.jumpTo(MODULE.Manor)),
];

const BUTTON = { width: 86, height: 86 };

/** The main screen's groups of buttons; `city`: not on the exploration map; `inRow`: they share one row in pages. */
export const MainBtnConfig = {
  groups: [
    { part: 'gp_top', entries: TOP, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_right', entries: TOP_RIGHT, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_right2', entries: TOP_RIGHT2, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_left2', entries: TOP_LEFT, city: true, inRow: true, size: BUTTON },
    {
      part: 'gp_bottom_left',
      entries: BOTTOM_LEFT,
      city: true,
      inRow: false,
      size: { width: 86, height: 88 },
    },
    {
      part: 'gp_bottom_right',
      entries: BOTTOM_RIGHT,
      city: false,
      inRow: false,
      size: { width: 256, height: 88 },
    },
    {
      part: 'gp_bottom_banner',
      entries: BANNERS,
      city: false,
      inRow: false,
      size: { width: 245, height: 94 },
    },
  ],
  /** The tabs of the bottom bar, from the left. */
  tabs: ['CITY', 'HERO', 'GUAJI', 'BACKPACK', 'GUILD'],
} as const;
