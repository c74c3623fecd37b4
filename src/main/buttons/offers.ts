import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { OperationType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import {
  hasOffer,
  families,
  isActivityUnlocked,
  isOpen,
  isOperationDue,
  recordOf,
  showActivity,
  timeLeft,
} from '../activities.ts';
import {
  ACTIVITY,
  canShow,
  dot,
  entry,
  familyOffer,
  format,
  left,
  offer,
  on,
  parameter,
  popUp,
  withIcon,
  type ButtonEntry,
} from './entry.ts';

const SHINE = 'common_qiriicon';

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

export const TOP_RIGHT: ButtonEntry[] = [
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
      const { trueRechargeTimes = 0 } = GameMVC.playerPy.playerInfoVO.playerVip.rechargeInfo;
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
