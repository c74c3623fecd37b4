import { EBattleType } from '../../../src/data/enums/battle.ts';
import type { battle as wire, gameDef } from '../../../src/gen/messages.ts';
import { heroCode } from '../../tables/heroes.ts';
import type { Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { neighbours } from '../neighbours.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { fight } from '../fight.ts';

/** The latest battles by their uuid, for whoever wants to see them again. */
const KEPT = 1000;
const records = new Map<string, wire.SBattleResultP>();

/** Its uuid brings it back. */
export function remember(record: wire.SBattleResultP): string {
  const { uuid = '' } = record.battleInfo!;
  records.set(uuid, record);
  if (records.size > KEPT) records.delete(records.keys().next().value!);
  return uuid;
}

export const teamOf = ({ heroes }: Player): gameDef.Hero[] => [...heroes.values()].filter(({ pos }) => pos);

/** Friends hold back: they come with as many heroes as the challenger, and as strong. */
const friendlyTeam = (playerId: number, team: readonly gameDef.Hero[]): gameDef.Hero[] =>
  team.map(({ level = 1, battlePos = 1, code = 0 }, index) =>
    makeHero(heroCode(((playerId + index * 7) % 20) + 1, code % 1000), { level, battlePos }),
  );

export const battle: Handlers<'battle'> = {
  ChallengePlayer({ playerId = 0 }, { player, push }) {
    const other = neighbours.find(card => card.playerId === playerId);
    const own = teamOf(player);
    if (!other || !own.length) throw new Refusal(Refused.parameter);
    const record = fight(
      { card: player.card, heroes: own },
      { card: other, heroes: friendlyTeam(playerId, own) },
      EBattleType.EBattleTypePvP,
    );
    remember(record);
    push('battle.SBattleResultP', record);
  },
  BattlePlayBack({ uuids = [] }, { push }) {
    const found = uuids.flatMap(uuid => records.get(uuid) ?? []);
    if (!found.length) throw new Refusal(Refused.parameter);
    for (const record of found) push('battle.SBattleResultP', record);
  },
  BattleEnd: () => ({}),
};
