import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { WeChatTargetType } from '../../../src/data/enums/social.ts';
import type { champion as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type World } from '../World.ts';
import { remember } from './battle.ts';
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

export const champion: Handlers<'champion'> = {
  Champion: (_body, context) => ({ info: infoOf(context) }),
  ChampionBattle(_body, context) {
    const { player, world, push } = context;
    const own = of(context);
    const row = world.tables.t_champion![own.id];
    if (!row || !own.count) throw new Refusal(Refused.condition);
    const card = { playerId: 0, name: row.name!, level: own.id, avatar: 'head_008_1' };
    const record = fight(
      { card: player.card, heroes: teamFor(player, MODULE.Champion) },
      { card, heroes: makeTeam(row.fightCapacity!, own.id) },
      EBattleType.EBattleTypeChampion,
    );
    remember(record);
    if (record.result === EBattleResult.EBattleResultWin) {
      record.clientReward = player.earn(JSON.parse(row.passReward as string));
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
    of(context).requestCount = 1;
    context.push('champion.PushChampionInfoP', { info: infoOf(context) });
    return {};
  },
  HelpChallenge: (_body, context) => {
    of(context).helpCount++;
  },
};
