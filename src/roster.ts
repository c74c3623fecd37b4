import type { Roster } from './app/AppFacade.ts';
import { BackpackMediator, BackpackProcessor } from './economy/BackpackMediator.ts';
import { BackpackPy } from './economy/BackpackPy.ts';
import { GuildPy } from './guild/GuildPy.ts';
import { PlayerProcessor } from './main/PlayerProcessor.ts';
import { PlayerPy } from './main/PlayerPy.ts';
import { LoadingMediator } from './net/LoadingMediator.ts';
import { LoginMediator } from './net/LoginMediator.ts';
import { LoginPy } from './net/LoginPy.ts';

/**
 * What start-up registers, in its fixed order: a store that takes another one at its start comes after it, and
 * mediators hear notifications in this order. A new feature puts its rows at their place.
 */
export const roster: Roster = {
  processors: [PlayerProcessor, BackpackProcessor],
  proxies: [
    [PlayerPy, 'playerPy'],
    [LoginPy, 'loginPy'],
    [GuildPy, 'guildPy'],
    [BackpackPy, 'backpackPy'],
  ],
  mediators: [
    [LoadingMediator, 'loadingMed'],
    [LoginMediator, 'loginMed'],
    [BackpackMediator, 'backpackMed'],
  ],
};
