import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { EChatChannelType as Channel, WeChatTargetType } from '../../../src/data/enums/social.ts';
import type { battle, champion as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type World } from '../World.ts';
import { remember } from './battle.ts';
import { say, spread } from './chat.ts';
import { offerSharing } from './platform.ts';
import { teamFor } from './battleFormation.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

const climbers = perPlayer(
  () => ({
    /** The floor to be fought next. */
    id: 1,
    targeted: [] as wire.ChampionAchievementInfo[],
    count: 10,
    lRCD: now(),
  }),
  () => ({ buyCount: 0, requestCount: 0, helpCount: 0 }),
);

const constantOf = ({ tables }: World, name: string): number => Number(tables.t_const![name]!.constValue);

/** Challenges come back with time. */
function of({ player, world }: Pick<Context, 'player' | 'world'>): ReturnType<typeof climbers> {
  const own = climbers(player);
  const wait = constantOf(world, 'ChampionRecoveryCD');
  const back = Math.floor((now() - own.lRCD) / wait);
  own.count = Math.max(own.count, Math.min(constantOf(world, 'ChampionMaxCount'), own.count + back));
  own.lRCD += back * wait;
  return own;
}

function infoOf(context: Context): wire.ChampionInfo & { challengeInfo: wire.ChallengeInfo } {
  const { id, targeted, ...challengeInfo } = of(context);
  return { id, targeted, challengeInfo };
}

export const floorsPassed = (context: Pick<Context, 'player' | 'world'>): number => of(context).id - 1;

function fightFor(floor: number, { player, world }: Context, type: EBattleType): battle.SBattleResultP {
  const row = world.tables.t_champion![floor];
  if (!row) throw new Refusal(Refused.condition);
  const card = { playerId: 0, name: row.name!, level: floor, avatar: 'head_008_1' };
  const record = fight(
    { card: player.card, heroes: teamFor(player, MODULE.Champion) },
    { card, heroes: makeTeam(row.fightCapacity!, floor) },
    type,
  );
  remember(record);
  return record;
}

/** The broadcast that asks for help: who, on which floor, and a link. */
const HELP = 41;

export const champion: Handlers<'champion'> = {
  Champion: (_body, context) => ({ info: infoOf(context) }),
  ChampionBattle(_body, context) {
    const { player, world, push } = context;
    const own = of(context);
    if (!own.count) throw new Refusal(Refused.condition);
    const record = fightFor(own.id, context, EBattleType.EBattleTypeChampion);
    if (record.result === EBattleResult.EBattleResultWin) {
      record.clientReward = player.earn(JSON.parse(world.tables.t_champion![own.id]!.passReward as string));
      own.id++;
      if (own.id % 5 === 0) offerSharing(player, WeChatTargetType.Champion);
    } else {
      if (own.count === constantOf(world, 'ChampionMaxCount')) own.lRCD = now();
      own.count--;
    }
    push('champion.PushChampionInfoP', { info: infoOf(context) });
    push('battle.SBattleResultP', record);
    return {};
  },
  BuyChallengeCount({ num = 1 }, context) {
    const own = of(context);
    const clientCost = context.player.spend(priceOf(MODULE.Champion, own.buyCount, num));
    own.count += num;
    own.buyCount += num;
    return { clientCost, challengeInfo: infoOf(context).challengeInfo };
  },
  /** The chest of a floor, or an achievement: no floor has both. */
  ChampionAchievement({ id = 0 }, context) {
    const own = of(context);
    const { t_champion, t_champion_achievement } = context.world.tables;
    const rewards = t_champion![id]?.achievementReward || t_champion_achievement![id]?.reachReward;
    if (!rewards || id >= own.id || own.targeted.some(entry => entry.id === id))
      throw new Refusal(Refused.condition);
    own.targeted.push({ id, num: 1 });
    return { clientReward: context.player.earn(JSON.parse(rewards as string)), info: infoOf(context) };
  },
  RequestHelp(_body, context) {
    const { player } = context;
    const own = of(context);
    own.requestCount = 1;
    const params = JSON.stringify([[player.name, player.id], [String(own.id)], ['', `floor ${own.id}`]]);
    spread(
      say(Channel.EChatChannelTypeSystem, player.card, '', { broadcastId: HELP, params, sourceType: 2 }),
    );
    context.push('champion.PushChampionInfoP', { info: infoOf(context) });
    return {};
  },
  HelpChallenge({ uuid = '' }, context) {
    const record = fightFor(Number(uuid.split(' ')[1]), context, EBattleType.EBattleTypeChampionHelp);
    of(context).helpCount++;
    context.push('battle.SBattleResultP', record);
    return {};
  },
};
