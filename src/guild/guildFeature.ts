import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';

/** A destination on the guild's grounds: they show first, and without a guild nothing else does. */
export const guildFeature = (open: () => void) => ({
  clickFunc: () => {
    MainJumpConfig.jumpTo('GUILD');
    if (GameMVC.guildPy.isInGuild()) open();
  },
});
