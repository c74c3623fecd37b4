import type { Switch } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { Utils } from './Utils.ts';

/** For the host's word, in ms. */
const PATIENCE = 10_000;

/** Some channels read what players write; what they say nothing about is not allowed. */
export function isTextAllowed(text: string, config: Switch): Promise<boolean> {
  if (!text || !Utils.SDKMgr.getPerformConfig(config)) return Promise.resolve(true);
  return new Promise(resolve => {
    clock.setTimeout(() => resolve(false), PATIENCE);
    Utils.SDKMgr.cmd({ type: 'CheckTextVaild', text }, answer => resolve(Boolean(answer?.vaild)));
  });
}
