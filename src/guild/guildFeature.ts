import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';

/** A destination on the guild's grounds: they show first, and without a guild nothing else does. */
export const guildFeature = (open: () => unknown) => ({
  clickFunc: () => {
    // The grounds are a step of their own, and this one the feature's.
    const resume = history.hold();
    MainJumpConfig.jumpTo('GUILD');
    if (!GameMVC.guildPy.isInGuild()) return undefined;
    resume();
    return open();
  },
});
