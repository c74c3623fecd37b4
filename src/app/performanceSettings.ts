import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { ArmatureFactory } from './effects.ts';
import { MathUtils } from './numbers.ts';
import { Utils } from './Utils.ts';

const SMOOTH = 60;
const storedKeys = { skip: 'SETTING_PERFORMANCE_MODEL_SKIP_FRAME', fps: 'SETTING_PERFORMANCE_FPS' };

export function defaultFrameRate(): number {
  const given = Utils.SDKMgr.getPerformConfig(SWITCH.FPS);
  return MathUtils.isNumber(given) ? Number(given) : 30;
}

/** How much the game draws: what players with slow devices have chosen. */
export const performanceSettings = {
  load(): void {
    const read = (key: string) => Number(Utils.LocalStorageUtil.getItem(key, true)) || undefined;
    ArmatureFactory.skipFrame = read(storedKeys.skip) ?? ArmatureFactory.skipFrame;
    clock.frameRate = read(storedKeys.fps) ?? clock.frameRate;
  },

  /** Whether the player has chosen the high frame rate; the channel's own may be as high. */
  get isSmooth(): boolean {
    return Boolean(Utils.LocalStorageUtil.getItem(storedKeys.fps, true));
  },

  choose(isSmooth: boolean, isSimple: boolean): void {
    const keep = (key: string, value: number | undefined) => {
      if (value) Utils.LocalStorageUtil.setItem(key, String(value), true);
      else Utils.LocalStorageUtil.removeItem(key, true);
    };
    clock.frameRate = isSmooth ? SMOOTH : defaultFrameRate();
    keep(storedKeys.fps, isSmooth ? SMOOTH : undefined);
    ArmatureFactory.skipFrame = isSimple ? Number(Utils.agentConfig.other?.performance?.skipFrame) || 1 : 0;
    keep(storedKeys.skip, ArmatureFactory.skipFrame);
  },

  reset(): void {
    ArmatureFactory.skipFrame = 0;
    clock.frameRate = defaultFrameRate();
    for (const key of Object.values(storedKeys)) Utils.LocalStorageUtil.removeItem(key, true);
  },
};
