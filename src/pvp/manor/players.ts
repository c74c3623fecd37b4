import { facade } from '../../app/AppFacade.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { manor as wire } from '../../gen/messages.ts';

/** The card of the player who leads a team, with that team. */
export function showPlayer({ baseInfo, entityIndex }: wire.PlayerRecordEntityInfo): void {
  const { playerId } = baseInfo ?? {};
  facade().showSubView('FriendMediator', 'INFO', { playerId, moduleId: MODULE.Manor, entityIndex });
}
