import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { WeChatTargetType } from '../../../src/data/enums/social.ts';
import type { champion as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { now, Refusal, Refused, type Player, type World } from '../World.ts';
import { remember } from './battle.ts';
import { offerSharing } from './platform.ts';
import { teamFor } from './battleFormation.ts';

interface Climber {
  /** To be fought next. */
  id: number;
  targeted: wire.ChampionAchievementInfo[];
  challengeInfo: Required<wire.ChallengeInfo>;
}

const all = new WeakMap<Player, Climber>();

const constantOf = ({ tables }: World, name: string): number => Number(tables.t_const![name]!.constValue);

/** Challenges come back with time. */
function of({ player, world }: Context): Climber {
  let own = all.get(player);
  if (!own) {
    const challengeInfo = { count: 10, buyCount: 0, lRCD: now(), requestCount: 0, helpCount: 0 };
    all.set(player, (own = { id: 1, targeted: [], challengeInfo }));
  }
  const { challengeInfo } = own;
  const wait = constantOf(world, 'ChampionRecoveryCD');
  const most = constantOf(world, 'ChampionMaxCount');
  const back = Math.floor((now() - challengeInfo.lRCD) / wait);
  challengeInfo.count = Math.max(challengeInfo.count, Math.min(most, challengeInfo.count + back));
  challengeInfo.lRCD += back * wait;
  return own;
}

export const floorsPassed = (context: Context): number => of(context).id - 1;

export const champion: Handlers<'champion'> = {
  Champion: (_body, context) => ({ info: of(context) }),
  ChampionBattle(_body, context) {
    const { player, world, push } = context;
    const own = of(context);
    const row = world.tables.t_champion![own.id];
    if (!row || !own.challengeInfo.count) throw new Refusal(Refused.condition);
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
      if (own.challengeInfo.count === constantOf(world, 'ChampionMaxCount')) own.challengeInfo.lRCD = now();
      own.challengeInfo.count--;
    }
    push('champion.PushChampionInfoP', { info: own });
    push('battle.SBattleResultP', record);
    return {};
  },
  BuyChallengeCount({ num = 1 }, context) {
    const { challengeInfo } = of(context);
    const clientCost = context.player.spend(priceOf(MODULE.Champion, challengeInfo.buyCount, num));
    challengeInfo.count += num;
    challengeInfo.buyCount += num;
    return { clientCost, challengeInfo };
  },
  /** The chest of a floor, or an achievement: no floor has both. */
  ChampionAchievement({ id = 0 }, context) {
    const own = of(context);
    const { t_champion, t_champion_achievement } = context.world.tables;
    const rewards = t_champion![id]?.achievementReward || t_champion_achievement![id]?.reachReward;
    if (!rewards || id >= own.id || own.targeted.some(entry => entry.id === id))
      throw new Refusal(Refused.condition);
    own.targeted.push({ id, num: 1 });
    return { clientReward: context.player.earn(JSON.parse(rewards as string)), info: own };
  },
  RequestHelp(_body, context) {
    const own = of(context);
    own.challengeInfo.requestCount = 1;
    context.push('champion.PushChampionInfoP', { info: own });
    return {};
  },
  HelpChallenge: (_body, context) => {
    of(context).challengeInfo.helpCount++;
  },
};
