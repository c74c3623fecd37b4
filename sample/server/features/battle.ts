import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import type { battle as wire, gameDef } from '../../../src/gen/messages.ts';
import { heroCode } from '../../tables/heroes.ts';
import { now } from '../days.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { fight } from '../fight.ts';

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;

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

/** Who fights for somebody: a player's own team, or one that is as strong as the card says. */
export function heroesOf(world: World, { playerId, fightCap = 0 }: gameDef.BaseInfo): gameDef.Hero[] {
  const player = world.playerWith(playerId);
  return player ? teamOf(player) : makeTeam(fightCap, playerId!);
}

interface Duel {
  record: wire.SBattleResultP;
  hasWon: boolean;
  /** As each side finds it among its battles. */
  own: gameDef.BattleRecord;
  theirs: gameDef.BattleRecord;
}

/** A battle against somebody else. */
export function duel(
  { player, world }: Pick<Context, 'player' | 'world'>,
  rival: gameDef.BaseInfo,
  type: number,
  { heroes = teamOf(player), rivals = heroesOf(world, rival) } = {},
): Duel {
  if (!heroes.length) throw new Refusal(Refused.condition);
  const record = fight({ card: player.card, heroes }, { card: rival, heroes: rivals }, type);
  const hasWon = record.result === WIN;
  const common = {
    challengerId: player.id,
    playerId: rival.playerId!,
    battleDt: now(),
    battleUuid: remember(record),
  };
  return {
    record,
    hasWon,
    own: { ...common, result: record.result!, baseInfo: rival } as gameDef.BattleRecord,
    theirs: { ...common, result: hasWon ? LOSE : WIN, baseInfo: player.card } as gameDef.BattleRecord,
  };
}

/** Made-up friends hold back: they come with as many heroes as the challenger, and as strong. */
const friendlyTeam = (playerId: number, team: readonly gameDef.Hero[]): gameDef.Hero[] =>
  team.map(({ level = 1, battlePos = 1, code = 0 }, index) =>
    makeHero(heroCode(((playerId + index * 7) % 20) + 1, code % 1000), { level, battlePos }),
  );

export const battle: Handlers<'battle'> = {
  ChallengePlayer({ playerId = 0 }, context) {
    const { player, world, push } = context;
    const other = world.cardOf(playerId);
    if (!other || playerId === player.id) throw new Refusal(Refused.parameter);
    const rivals = world.playerWith(playerId)
      ? heroesOf(world, other)
      : friendlyTeam(playerId, teamOf(player));
    push('battle.SBattleResultP', duel(context, other, EBattleType.EBattleTypePvP, { rivals }).record);
  },
  BattlePlayBack({ uuids = [] }, { push }) {
    const found = uuids.flatMap(uuid => records.get(uuid) ?? []);
    if (!found.length) throw new Refusal(Refused.parameter);
    // What it has brought was granted then.
    for (const record of found) push('battle.SBattleResultP', { ...record, clientReward: undefined });
  },
  BattleEnd: () => ({}),
};
