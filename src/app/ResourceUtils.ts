import { constant } from '../data/Config.ts';
import { resources } from '../engine/resources.ts';

let defaultAvatar: string | undefined;

export const ResourceUtils = {
  /** Switches that lighten the main screens. */
  behaviourWeakConfig: { GUAJI_MAIN_BTN_EFF: 0 },

  /** What players have set: only a picture of the game, never an address, which would learn who looks. */
  known: (name: string | undefined): string | undefined => (name && resources.has(name) ? name : undefined),

  /** The picture of an icon, or the default avatar where it is missing. */
  png(name: string | undefined): string {
    if (name && resources.has(`${name}_png`)) return `${name}_png`;
    defaultAvatar ??= constant('DefaultAvatar')?.[0];
    return `${defaultAvatar}_png`;
  },
};
