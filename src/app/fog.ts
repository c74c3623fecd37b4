import { clock } from '../engine/clock.ts';
import type { EffectDisplay } from './effects.ts';
import { layers } from './layers.ts';
import { Utils } from './Utils.ts';

const FOG_CLOSES = 700;
const FOG_OPENS = 900;

let fog: EffectDisplay | undefined;
let calls = 0;

export function preloadFog(): void {
  if (fog) return;
  Utils.DragonBoneTools.create(
    'common_miwu',
    display => {
      fog = display;
      Object.assign(fog, {
        x: layers.maskLayer.width / 2,
        y: layers.maskLayer.height / 2,
        touchEnabled: true,
        visible: false,
      });
      layers.loadLayer.add(fog);
    },
    undefined,
    { noCleanAfterRemove: true },
  );
}

/** Fog closes over the screen, or opens. */
export function switchCloudLoading(close: boolean, callback?: () => void): void {
  const shown = fog;
  if (!shown || (!close && !shown.visible)) return callback?.();
  const call = ++calls;
  if (close) shown.visible = true;
  shown.animation.play(close ? 'guan' : 'kai', 1);
  clock.setTimeout(
    () => {
      // Closed again meanwhile: it stays.
      if (!close && call === calls) shown.visible = false;
      callback?.();
    },
    close ? FOG_CLOSES : FOG_OPENS,
  );
}

export function isMiWuShow(): boolean {
  return fog?.visible ?? false;
}
