import { isXYX, Utils } from '../app/Utils.ts';
import { page } from '../engine/page.ts';
import { MicMgr } from './MicMgr.ts';
import { WebMgr, type ISDKInterface, type SDKMgr } from './SDKMgr.ts';
import { WebMgrQQZone } from './WebMgrQQZone.ts';
import { WebMgrXYX } from './WebMgrXYX.ts';

let chosen: (SDKMgr & ISDKInterface) | undefined;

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
  chosen = choose();
  // Only now: a subclass has no members of its own while the constructor above it runs.
  chosen.init();
  return chosen;
}
Object.defineProperty(Utils, 'SDKMgr', { get, configurable: true });
