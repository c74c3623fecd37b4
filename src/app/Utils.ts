import type { AgentConfig } from './agentConfig.ts';
import type { BaseClass } from './BaseClass.ts';

/**
 * The one place through which the client reaches its services. Each service adds its type and itself where its
 * class stands; it is made when it is first asked for.
 */
export interface Utils {
  /** Installed during start-up, before any service is used. */
  agentConfig: AgentConfig;
  /** The services are ready; script errors are reported from now on. */
  isInit: boolean;
  isNeedGuide: boolean;
  /** Host of the resources of a mini-game build. */
  XYX_REMOTE_RES_HOST: string;
}

export const Utils = {
  isInit: false,
  isNeedGuide: false,
  XYX_REMOTE_RES_HOST: '',
} as Utils;

export function provide<Name extends keyof Utils>(
  name: Name,
  service: { getInstance(): Utils[Name] & BaseClass },
): void {
  Object.defineProperty(Utils, name, {
    get: () => service.getInstance(),
    configurable: true,
    enumerable: true,
  });
}

/** Whether this is a mini-game build, which loads its resources from a host of its own. */
export const isXYX = (): boolean =>
  !Utils.agentConfig.RemoteResHostForWeb && Boolean(Utils.XYX_REMOTE_RES_HOST);
