import { GameMgr } from './GameMgr.ts';
import { defaultFrameRate } from '../app/performanceSettings.ts';
import '../app/AssetsMgr.ts';
import '../app/CacheMgr.ts';
import '../app/DebugUtils.ts';
import '../app/effects.ts';
import '../app/LocalStorageUtil.ts';
import '../app/MsgUtils.ts';
import '../app/SoundManager.ts';
import '../app/TimerManager.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import '../app/UnlockMgr.ts';
import './bridge.ts';
import './DeviceUtils.ts';
import './Http.ts';
import './Socket.ts';
import { NT } from '../app/NT.ts';
import { isXYX, Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { GUILD_POST_INFO, LOADING_TIPS } from '../data/display/tips.ts';
import { clock } from '../engine/clock.ts';
import { parseJson } from '../engine/json.ts';
import { page } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';
import { Scroller } from '../engine/ui/Scroller.ts';
import { pageParams } from './pageParams.ts';

/** After the start-up resources, before the registries. */
export async function initServices(): Promise<void> {
  const config = Utils.agentConfig;
  if (config.jsPb) await GameMgr.loadProtocol();
  const { SDKMgr, DeviceUtils } = Utils;
  Utils.DebugUtils.setDebug(Boolean(config.IsDebug));
  console.log(
    '===========Utils init info==========',
    DeviceUtils.getPlatform(),
    DeviceUtils.getBrowser(),
    page.address.split('?')[0],
  );
  resources.maxParallel = isXYX() ? 6 : 20;
  pageParams().other = { ...pageParams().other, PHP: SDKMgr.getPerformConfig(SWITCH.PHP) };
  config.channelName ??= '';
  if (!SDKMgr.getPerformConfig(SWITCH.HIDE_PINGLUN)) {
    for (const tips of [LOADING_TIPS, GUILD_POST_INFO]) tips.push('英雄评论是一个辨识英雄强弱的好地方哦');
  }
  Scroller.threshold = 15;
  Utils.SoundManager.init();
  NT.initDynamic();
  clock.frameRate = defaultFrameRate();
  GameMgr.loadPerformance();
  readRechargeCodes();
  Utils.isInit = true;
}

function readRechargeCodes(): void {
  const checking = Utils.agentConfig.isChecking;
  if (!checking || typeof checking.HAS_RECHARGE_ACT_CODE !== 'string') return;
  try {
    checking.HAS_RECHARGE_ACT_CODE = parseJson(checking.HAS_RECHARGE_ACT_CODE);
  } catch (error) {
    console.error(error);
    checking.HAS_RECHARGE_ACT_CODE = [];
  }
}

/** The offline test mode: tables and open doors, no server. */
export async function enterOffline(): Promise<void> {
  await resources.loadGroup('preload_pack');
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  await new Promise(resolve => Config.unzipSync(undefined, resolve));
}
