import { isXYX, Utils } from '../app/Utils.ts';
import { guard } from '../engine/guard.ts';
import { page } from '../engine/page.ts';
import { MicMgr } from './MicMgr.ts';
import { WebMgr, type ISDKInterface, type SDKMgr } from './SDKMgr.ts';
import { WebMgrQQZone } from './WebMgrQQZone.ts';
import { WebMgrXYX } from './WebMgrXYX.ts';

let chosen: (SDKMgr & ISDKInterface) | undefined;

/** What leads into functions of the page or the shell: everything but the way back. */
const OUTWARDS: Record<Exclude<keyof ISDKInterface, 'callJS'>, true> = {
  init: true,
  goSwitchAccount: true,
  onLoginPHPSuccess: true,
  showLoadingTips: true,
  dismissLoading: true,
  goLogin: true,
  invokeLog: true,
  goPurchase: true,
  restart: true,
  cmd: true,
  copyToClipBoard: true,
  nodeRecord: true,
  getChannelName: true,
  share: true,
  addShortcut: true,
  enterFlow: true,
  onCustomError: true,
};

/** Errors of the host are its own: they must not end the login, or whatever else asks it for something. */
function guarded<Bridge extends ISDKInterface>(bridge: Bridge): Bridge {
  for (const name of Object.keys(OUTWARDS) as (keyof typeof OUTWARDS)[]) {
    const ask = bridge[name] as (...given: unknown[]) => void;
    Object.assign(bridge, { [name]: (...given: unknown[]) => void guard(() => ask.apply(bridge, given)) });
  }
  return bridge;
}

function choose(): SDKMgr & ISDKInterface {
  const { isRuntime, AgentCode, channelName, isHunFu } = Utils.agentConfig;
  if (isRuntime && page.isInShell) return MicMgr.getInstance();
  if (AgentCode === 'qqzone')
    return channelName === 'qq_xyx' ? WebMgrXYX.getInstance() : WebMgrQQZone.getInstance();
  return !isHunFu && isXYX() ? WebMgrXYX.getInstance() : WebMgr.getInstance();
}

declare module '../app/Utils.ts' {
  interface Utils {
    /** The bridge to the host; chosen at its first use, when the configuration is there. */
    readonly SDKMgr: SDKMgr & ISDKInterface;
  }
}
function get(): SDKMgr & ISDKInterface {
  if (chosen) return chosen;
  chosen = guarded(choose());
  // Only now: a subclass has no members of its own while the constructor above it runs.
  chosen.init();
  return chosen;
}
Object.defineProperty(Utils, 'SDKMgr', { get, configurable: true });
