import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Classes } from '../../engine/classes.ts';
import { readRecord } from '../../engine/json.ts';
import { hasOffer, isActivityUnlocked, showActivity } from '../activities.ts';
import {
  ACTIVITY,
  canShow,
  dot,
  entry,
  left,
  on,
  parameter,
  popUp,
  withIcon,
  type ButtonEntry,
} from './entry.ts';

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

export const TOP_RIGHT2: ButtonEntry[] = [
  entry(
    'common_icon_jinrihuodong_png',
    () => !on(SWITCH.PHP),
    () => showActivity(A.TodayActivity),
    {
      unlockModule: ACTIVITY + A.TodayActivity,
    },
  ),
  entry('common_icon_hongbao_png', left(A.TimerLuckyMoney), () => showActivity(A.TimerLuckyMoney), {
    noticeType: dot(A.TimerLuckyMoney),
    unlockModule: ACTIVITY + A.TimerLuckyMoney,
    updateFunc: ({ bm_time, gp_bottom }) => {
      const wait = GameMVC.activityPy.untilPacket;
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

export const TOP_LEFT: ButtonEntry[] = [
  entry(
    '_btn_lb_m_json.common_icon_fenxiang',
    isShareShown,
    () => showActivity(on(SWITCH.isQQ) ? A.WeChatShare : A.FriendShare),
    { name: '分享', noticeType: dot(A.FriendShare), unlockModule: ACTIVITY + A.FriendShare },
  ),
];
