import type { AgentConfig } from '../app/agentConfig.ts';

/** The channel's switches: keys of the configuration's block `isChecking`, or of `other`. */
const checking = {
  0: 'ResChange',
  1: 'Recharge',
  2: 'PHP',
  3: 'Coupon',
  4: 'ReqSDKPayTips',
  5: 'ResChange_Login',
  6: 'EffectYange',
  7: 'DelayPopNoticePanel',
  8: 'HideLoginLogo',
  9: 'SwitchZzq',
  10: 'SwitchAvatar',
  11: 'FPS',
  12: 'PopUpdateLog',
  13: 'CheckTextVaildCommon',
  14: 'CheckTextVaildRename',
  15: 'Switch_ShouCangYouLi',
  16: 'Switch_Share',
  17: 'CloseGuide',
  18: 'CloseAutoLoginWhenNoRole',
  19: 'RechargePopGZGZH',
  20: 'ForceMaintainTips',
  21: 'RechargeHideRechargeAct',
  23: 'HideSysSetting',
  24: 'GuildPost',
  25: 'ShowLoginInfo',
  27: 'HideAllFenXiangWord',
  28: 'HideKefuBtn',
  29: 'HideSwitchLoginBtn',
  30: 'RenameReplaceLegal',
  31: 'HideSwitchPerformanceBtn',
  32: 'HideChatSend',
  33: 'CloseAuthorize',
  34: 'HideAccountBtn',
  36: 'ForceCloseFilter',
  37: 'CLOSE_GUIDE_MANHUA',
  38: 'SWITCH_DUNGEON',
  39: 'SWITCH_CHOUKA_SHUOMING',
  40: 'SWITCH_MULTI_GUAJI',
  41: 'SWITCH_FLOW_WINDOW',
  42: 'SWITCH_USER_XIEYI',
  43: 'SWITCH_MIC_KILL_POCESS_WHEN_RESTART',
  44: 'HIDE_PINGLUN',
  48: 'SWITCH_XYX_AUTHORIZE_BINDING_GZH',
  49: 'SWITCH_XYX_KEFU_GIFT',
  50: 'SWITCH_CERTIFICATE',
  51: 'HAS_RECHARGE_ACT_CODE',
  1016: 'SwitchMicDownload',
  1026: 'SwitchGuanzhu',
  2016: 'HideShareFriendConnect',
  10018: 'isQQ',
  10021: 'isExtra',
  20001: 'check_isqqxyx',
  20002: 'QQXYX_REDBAG_TIME',
} as const;

const other = {
  22: 'LoginBgRes',
  26: 'ShowLoginInfoDetail',
  35: 'TimeEachSendYQM',
  200001: 'ADS_IMG_ARR',
  200002: 'GZGZH_FULL_PIC',
  200003: 'LOGO_PIC',
  200004: 'FIRST_GUIDE_END_IMG_ARR',
  200005: 'GZGZH_NAME',
  200006: 'GZGZH_FULL_PIC_EXIT',
  200007: 'GZGZH_VIEW_TYPE',
  200008: 'GZGZH_ENTRANCE_NAME',
} as const;

/** These can be narrowed by a page parameter of this name, where the configuration has them on. */
export const narrowedBy: Partial<Record<number, string>> = {
  1: 'isCheckingRecharge',
  16: 'Switch_Share',
  1016: 'SwitchMicDownload',
  1026: 'SwitchGuanzhu',
};

export function readSwitch(config: AgentConfig, id: number): unknown {
  if (!config.isChecking) return undefined;
  if (id in checking) return config.isChecking[checking[id as keyof typeof checking]];
  return config.other?.[other[id as keyof typeof other]];
}
