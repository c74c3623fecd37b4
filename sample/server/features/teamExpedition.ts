import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { battle, gameDef, teamExpedition as wire } from '../../../src/gen/messages.ts';
import { MaxTeamExpeditionHelpRewardTime, sectionPower } from '../../tables/teamExpedition.ts';
import { CREW, crewOf } from '../crews.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { leadTo } from './coordinate.ts';

const OWN_TEAM = 7000;
const FIRST_LEVEL = 5;
/** How many battles somebody else leads the player into. */
const BATTLES = 3;
const [TO_ACCEPT, TO_APPLY, TO_WALK, TO_FIGHT] = [1500, 4000, 5000, 6000];

/** Who is older has come further. */
const progressOf = ({ level = 0 }: gameDef.BaseInfo): number =>
  Math.min(30, Math.max(0, level - FIRST_LEVEL));

const makeTeamInfo = (
  id: number,
  name: string,
  sectionId: number,
  cards: readonly gameDef.BaseInfo[],
): Required<wire.TeamInfo> => ({
  sectionId,
  team: {
    id,
    name,
    leader: cards[0]!.playerId!,
    serverId: 1,
    serverName: '',
    members: cards.map(baseInfo => ({ baseInfo })),
  } as gameDef.Team,
});

/** Teams that are about as far as the player. */
const openTeams = (player: Player) =>
  everybody
    .slice(40, 46)
    .map((card, index) =>
      makeTeamInfo(OWN_TEAM + 1 + index, `${card.name}的队伍`, crewOf(player).sectionId + 1 + (index % 3), [
        card,
        ...(index % 2 ? [everybody[50 + index]!] : []),
      ]),
    );

const tell = ({ player, push }: Context) =>
  push('teamExpedition.TeamExpeditionInfoP', { info: crewOf(player) });

/** The members fight one after another until one of them wins. */
function challenge(context: Context, sectionId: number): boolean {
  const { player, world, push } = context;
  const crew = crewOf(player);
  const { name, rewards } = world.tables.t_team_expedition![sectionId]!;
  const members = crew.teamInfo?.team.members ?? [{ baseInfo: player.card }];
  const guard = { playerId: 0, name: name!, level: 4 + sectionId, avatar: 'head_012_1' };
  const records: battle.SBattleResultP[] = [];
  let hasWon = false;
  for (const { baseInfo } of members) {
    const card = baseInfo!;
    const heroes = card.playerId === player.id ? teamOf(player) : makeTeam(card.fightCap!, card.playerId!);
    const defender = { card: guard, heroes: makeTeam(sectionPower(sectionId), sectionId) };
    const record = fight({ card, heroes }, defender, EBattleType.EBattleTypeTeamExpedition);
    remember(record);
    records.push(record);
    hasWon = record.result === EBattleResult.EBattleResultWin;
    if (hasWon) break;
  }
  const isNew = sectionId > crew.sectionId;
  const helps = !isNew && members.length > 1 && crew.helpTime < MaxTeamExpeditionHelpRewardTime;
  if (hasWon && isNew) crew.sectionId = sectionId;
  if (hasWon && helps) crew.helpTime++;
  if (hasWon && (isNew || helps)) records.at(-1)!.clientReward = player.earn(JSON.parse(rewards as string));
  setTimeout(() => {
    tell(context);
    for (const record of records) push('battle.SBattleResultP', record);
  });
  return hasWon;
}

/** Somebody else leads: to the next section, and into a battle. */
function follow(context: Context, battles = BATTLES): void {
  const { player, world } = context;
  const { teamInfo, sectionId } = crewOf(player);
  const next = Math.min(sectionId + 1, teamInfo!.sectionId);
  const { sectionLocation, chapterId = 1 } = world.tables.t_team_expedition![next]!;
  const [x, y] = JSON.parse(sectionLocation as string);
  const later = (ms: number, run: () => void) =>
    void setTimeout(() => crewOf(player).teamInfo === teamInfo && run(), ms).unref();
  later(TO_WALK, () => {
    leadTo(context, MODULE.TeamExpedition, { x, y: y + 1, z: chapterId });
    later(TO_FIGHT, () => {
      if (challenge(context, next) && battles > 1) later(TO_WALK * 4, () => follow(context, battles - 1));
    });
  });
}

/** What only the leader may do. */
function led(player: Player) {
  const crew = crewOf(player);
  const { teamInfo } = crew;
  if (teamInfo?.team.leader !== player.id) throw new Refusal(Refused.position);
  return { crew, teamInfo, team: teamInfo.team };
}

export const teamExpedition: Handlers<'teamExpedition'> = {
  GetTeamExpeditionInfo: (_body, { player }) => ({ info: crewOf(player) }),
  GetTeamList: (_body, { player }) => ({ teams: openTeams(player) }),
  SearchTeam: ({ id }, { player }) => ({ teams: openTeams(player).filter(({ team }) => team.id === id) }),
  CreateTeam({ name = '', sectionId = 1 }, { player, push }) {
    const crew = crewOf(player);
    if (crew.teamInfo) throw new Refusal(Refused.condition);
    crew.teamInfo = makeTeamInfo(OWN_TEAM, name, sectionId, [player.card]);
    everybody.slice(10, 13).forEach((baseInfo, index) =>
      setTimeout(
        () => {
          const record = { member: { baseInfo }, dt: now() };
          crew.applicants.push(record);
          push('teamExpedition.ApplyRecordP', { record });
        },
        TO_APPLY * (index + 1),
      ).unref(),
    );
    return { team: crew.teamInfo };
  },
  ApplyTeam({ id }, context) {
    const crew = crewOf(context.player);
    const found = openTeams(context.player).find(({ team }) => team.id === id);
    if (crew.teamInfo || !found) throw new Refusal(Refused.condition);
    setTimeout(() => {
      if (crew.teamInfo) return;
      found.team.members.push({ baseInfo: context.player.card });
      crew.teamInfo = found;
      tell(context);
      const { t_team_expedition: sections, t_team_chapter: chapters } = context.world.tables;
      const { chapterId: z = 1 } = sections![crew.sectionId + 1] ?? {};
      const [x, y] = JSON.parse(chapters![z]!.initLocation as string);
      leadTo(context, MODULE.TeamExpedition, { x, y, z });
      follow(context);
    }, TO_ACCEPT);
  },
  QuitTeam(_body, { player }) {
    Object.assign(crewOf(player), { teamInfo: undefined, applicants: [] });
    return { teams: openTeams(player) };
  },
  TickMember({ playerId }, { player }) {
    const { teamInfo, team } = led(player);
    team.members = team.members.filter(({ baseInfo }) => baseInfo!.playerId !== playerId);
    return { team: teamInfo };
  },
  ChangeFormation({ playerIds = [] }, { player }) {
    const { teamInfo, team } = led(player);
    const placeOf = ({ baseInfo }: gameDef.TeamMember) => playerIds.indexOf(baseInfo!.playerId!);
    team.members.sort((a, b) => placeOf(a) - placeOf(b));
    return { team: teamInfo };
  },
  TransferLeader({ playerId = 0 }, { player }) {
    const { teamInfo, team } = led(player);
    team.leader = playerId;
    return { team: teamInfo };
  },
  GetApplyRecord: (_body, { player }) => ({ records: crewOf(player).applicants }),
  AgreeMember({ playerId }, { player }) {
    const { crew, teamInfo, team } = led(player);
    const accepted = crew.applicants.find(({ member }) => member!.baseInfo!.playerId === playerId);
    if (!accepted || team.members.length >= CREW) throw new Refusal(Refused.full);
    team.members.push(accepted.member!);
    crew.applicants = crew.applicants.filter(record => record !== accepted);
    return { team: teamInfo, records: crew.applicants };
  },
  RefuseMember({ playerId }, { player }) {
    const { crew, teamInfo } = led(player);
    crew.applicants = crew.applicants.filter(
      ({ member }) => playerId && member!.baseInfo!.playerId !== playerId,
    );
    return { team: teamInfo, records: crew.applicants };
  },
  Challenge({ sectionId = 0 }, context) {
    const { teamInfo, sectionId: cleared } = crewOf(context.player);
    if (teamInfo) led(context.player);
    if (sectionId < 1 || sectionId > Math.min(cleared + 1, teamInfo?.sectionId ?? Infinity))
      throw new Refusal(Refused.condition);
    challenge(context, sectionId);
  },
  GetTeamExpeditionRewards({ sectionId = 0 }, { player, world }) {
    const crew = crewOf(player);
    const rows = Object.values(world.tables.t_team_rewards!).filter(
      ({ id = 0 }) => id <= crew.sectionId && !crew.targeted.includes(id) && (!sectionId || id === sectionId),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    crew.targeted.push(...rows.map(({ id }) => id!));
    return { info: crew, clientReward: player.earn(rows.flatMap(row => JSON.parse(row.rewards as string))) };
  },
  GetPlayerTeamExpeditionInfo({ playerId = 0 }, { world }) {
    const sectionId = progressOf(world.cardOf(playerId) ?? {});
    return { info: { sectionId, helpTime: 0, challengeList: [], targeted: [] } };
  },
  GetInviteFriendIds: ({ playerIds = [] }, { world }) => ({
    playerIds: playerIds.filter(id => (world.cardOf(id)?.level ?? 0) >= FIRST_LEVEL),
  }),
};
