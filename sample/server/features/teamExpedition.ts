import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { battle, gameDef, teamExpedition as wire } from '../../../src/gen/messages.ts';
import { tables } from '../../tables/index.ts';
import { MaxTeamExpeditionHelpRewardTime, sectionPower } from '../../tables/teamExpedition.ts';
import { crewHandlers, Crews, messageOf, type Crew } from '../crews.ts';
import { fight } from '../fight.ts';
import { online, type Handlers } from '../handlers.ts';
import { every, perPlayer } from '../life.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type World } from '../World.ts';
import { heroesOf, remember } from './battle.ts';
import { leadTo } from './coordinate.ts';

const FIRST_LEVEL = 5;
const sections = tables.t_team_expedition!;
const LAST = Object.keys(sections).length;

/** How far a player has come, and how often they have helped others today. */
export const pioneerOf = perPlayer(
  () => ({ sectionId: 0, targeted: [] as number[] }),
  () => ({ helpTime: 0 }),
);

const teamInfo = (world: World, crew: Crew): wire.TeamInfo => ({
  sectionId: crew.sectionId,
  team: messageOf(world, crew),
});

function infoOf(world: World, playerId: number): wire.TeamExpeditionInfo {
  const player = world.playerWith(playerId);
  // Of the town, who is older has come further.
  const { level = 0 } = world.cardOf(playerId) ?? {};
  const own = player
    ? pioneerOf(player)
    : { sectionId: Math.min(LAST, Math.max(0, level - FIRST_LEVEL)), targeted: [], helpTime: 0 };
  const crew = crews.of(playerId);
  return { ...own, challengeList: [], ...(crew && { teamInfo: teamInfo(world, crew) }) };
}

const crews: Crews = new Crews({
  module: MODULE.TeamExpedition,
  size: 3,
  firstId: 7000,
  tell: (world, id) =>
    online.get(id)?.push('teamExpedition.TeamExpeditionInfoP', { info: infoOf(world, id) }),
  tellLeader: (leader, record) => online.get(leader)?.push('teamExpedition.ApplyRecordP', { record }),
});

/** Teams of the town: some for beginners, some that have come further. */
for (const [index, { playerId, name }] of everybody.slice(40, 46).entries())
  crews.found(
    `${name}的队伍`,
    [playerId!, ...(index % 2 ? [everybody[50 + index]!.playerId!] : [])],
    1 + index,
  );

/** The members fight one after another until one of them wins; all see it, and each earns their part. */
function challenge(world: World, members: readonly number[], sectionId: number): boolean {
  const { name, rewards } = sections[sectionId]!;
  const guard = { playerId: 0, name: name!, level: 4 + sectionId, avatar: 'head_012_1' };
  const records: battle.SBattleResultP[] = [];
  let hasWon = false;
  for (const id of members) {
    const card = world.cardOf(id)!;
    const heroes = heroesOf(world, card);
    if (!heroes.length) continue;
    const defender = { card: guard, heroes: makeTeam(sectionPower(sectionId), sectionId) };
    const record = fight({ card, heroes }, defender, EBattleType.EBattleTypeTeamExpedition);
    remember(record);
    records.push(record);
    hasWon = record.result === EBattleResult.EBattleResultWin;
    if (hasWon) break;
  }
  if (!records.length) throw new Refusal(Refused.condition);
  for (const id of members) {
    const player = world.playerWith(id);
    if (!player) continue;
    const clientReward = hasWon ? earn(player, sectionId, members.length > 1, rewards as string) : undefined;
    const { push } = online.get(id) ?? {};
    // After the reply: a battle may not come before it.
    clock.setTimeout(() => {
      push?.('teamExpedition.TeamExpeditionInfoP', { info: infoOf(world, id) });
      for (const record of records)
        push?.('battle.SBattleResultP', {
          ...record,
          ...(record === records.at(-1) && clientReward && { clientReward }),
        });
    });
  }
  return hasWon;
}

/** A section pays the first time, and to those who help others through it. */
function earn(
  player: Parameters<typeof pioneerOf>[0],
  sectionId: number,
  isTeam: boolean,
  rewards: string,
): gameDef.SClientReward | undefined {
  const own = pioneerOf(player);
  const isNew = sectionId === own.sectionId + 1;
  if (!isNew && (!isTeam || own.helpTime >= MaxTeamExpeditionHelpRewardTime)) return undefined;
  if (isNew) own.sectionId = sectionId;
  else own.helpTime++;
  return player.earn(JSON.parse(rewards));
}

/** When a team has passed what it was formed for, it goes on. */
function advance(world: World, crew: Crew, sectionId: number): void {
  if (!challenge(world, crew.members, sectionId)) return;
  crew.sectionId = Math.min(LAST, Math.max(crew.sectionId, sectionId + 1));
  crews.tell(world, crew);
}

/** The section before which a leader from the town stands, and whether the team was beaten there. */
const camps = new WeakMap<Crew, { sectionId: number; isBeaten: boolean }>();

// First to the next section, then into its battle; a defeat is enough for them.
every(20, world => {
  for (const crew of crews.all) {
    if (world.playerWith(crew.leader) || !crew.members.some(id => online.has(id))) continue;
    const { sectionId } = crew;
    const camp = camps.get(crew);
    if (camp?.sectionId === sectionId) {
      if (!camp.isBeaten) advance(world, crew, sectionId);
      camp.isBeaten = crew.sectionId === sectionId;
      continue;
    }
    const { sectionLocation, chapterId = 1 } = sections[sectionId]!;
    const [x, y] = JSON.parse(sectionLocation as string);
    leadTo(world, MODULE.TeamExpedition, crew.leader, { x, y: y + 1, z: chapterId });
    camps.set(crew, { sectionId, isBeaten: false });
  }
});

export const teamExpedition: Handlers<'teamExpedition'> = {
  ...crewHandlers(crews, teamInfo),
  GetTeamExpeditionInfo: (_body, { player, world }) => ({ info: infoOf(world, player.id) }),
  Challenge({ sectionId = 0 }, { player, world }) {
    const crew = crews.of(player.id) && crews.ledBy(player);
    const next = crew ? crew.sectionId : pioneerOf(player).sectionId + 1;
    if (sectionId < 1 || sectionId > Math.min(next, LAST)) throw new Refusal(Refused.condition);
    if (crew) advance(world, crew, sectionId);
    else challenge(world, [player.id], sectionId);
  },
  GetTeamExpeditionRewards({ sectionId = 0 }, { player, world }) {
    const own = pioneerOf(player);
    const rows = Object.values(tables.t_team_rewards!).filter(
      ({ id = 0 }) => id <= own.sectionId && !own.targeted.includes(id) && (!sectionId || id === sectionId),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    own.targeted.push(...rows.map(({ id }) => id!));
    const clientReward = player.earn(rows.flatMap(row => JSON.parse(row.rewards as string)));
    return { info: infoOf(world, player.id), clientReward };
  },
  /** Whoever may not come along has no section. */
  GetPlayerTeamExpeditionInfo({ playerId = 0 }, { player, world }) {
    const info = infoOf(world, playerId);
    const reached = info.sectionId! + 1;
    const isReady = reached >= (crews.of(player.id)?.sectionId ?? 1);
    return { info: { ...info, sectionId: isReady ? Math.max(1, info.sectionId!) : 0 } };
  },
  GetInviteFriendIds: ({ playerIds = [] }, { world }) => ({
    playerIds: playerIds.filter(id => (world.cardOf(id)?.level ?? 0) >= FIRST_LEVEL),
  }),
};
