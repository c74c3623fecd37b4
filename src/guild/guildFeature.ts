import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';

/** A destination on the guild's grounds: they show first, and without a guild nothing else does. */
export const guildFeature = (open: () => unknown) => ({
  clickFunc: () => {
    // The grounds are a step of their own, and this one the feature's.
    const resume = history.hold();
    const hasJumped = MainJumpConfig.jumpTo('GUILD');
    if (!GameMVC.guildPy.isInGuild()) return undefined;
    // After a battle they are still the last step of the way, but closed.
    if (!hasJumped) facade().showSubView('GuildMediator', 'MAIN_MAP');
    resume();
    return open();
  },
});
