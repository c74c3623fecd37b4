import type { gameDef, teamExpedition as wire } from '../../src/gen/messages.ts';
import type { Context } from './handlers.ts';
import type { Player } from './World.ts';

export const CREW = 3;
const TO_COME = 3000;

type Crew = Required<Omit<wire.TeamExpeditionInfo, 'teamInfo'>> & {
  /** While the player is in a team. */
  teamInfo?: Required<wire.TeamInfo> | undefined;
  applicants: wire.ApplyRecord[];
};

const crews = new WeakMap<Player, Crew>();

/** How far a player has come in the team expedition, and with whom. */
export function crewOf(player: Player): Crew {
  let crew = crews.get(player);
  if (!crew)
    crews.set(
      player,
      (crew = { sectionId: 0, helpTime: 0, challengeList: [], targeted: [], applicants: [] }),
    );
  return crew;
}

/** An invited player comes after a while, if there is still a place. */
export function join({ player, push }: Context, baseInfo: gameDef.BaseInfo): void {
  const crew = crewOf(player);
  setTimeout(() => {
    const members = crew.teamInfo?.team.members;
    if (!members || members.length >= CREW || members.some(member => member.baseInfo === baseInfo)) return;
    members.push({ baseInfo });
    push('teamExpedition.TeamExpeditionInfoP', { info: crew });
  }, TO_COME);
}
