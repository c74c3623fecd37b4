import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { EMailType } from '../../../src/data/enums/mail.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { EChatChannelType as Channel, WeChatTargetType } from '../../../src/data/enums/social.ts';
import type { battle, champion as wire, gameDef } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember } from './battle.ts';
import { say, spread } from './chat.ts';
import { sendMail } from './mail.ts';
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

function infoOf(
  context: Pick<Context, 'player' | 'world'>,
): wire.ChampionInfo & { challengeInfo: wire.ChallengeInfo } {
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

/** Broadcasts: who asks for help, on which floor, and a link; who helped whom. */
const [HELP, HELPED] = [41, 42];
/** Somebody of the town has come by then, in ms. */
const NEIGHBOUR_COMES = 20_000;

/** The floor is passed, and what lay there comes by mail. */
function helpOn(world: World, player: Player, floor: number, helper: gameDef.BaseInfo): void {
  const own = climbers(player);
  if (own.id !== floor) return;
  own.id++;
  own.requestCount = 0;
  const attachs = JSON.parse(world.tables.t_champion![floor]!.passReward as string);
  sendMail(player, EMailType.EMailTypeReward, { attachs });
  online.get(player.id)?.push('champion.PushChampionInfoP', { info: infoOf({ player, world }) });
  const params = JSON.stringify([[helper.name, helper.playerId], [player.name, player.id], [String(floor)]]);
  spread(say(Channel.EChatChannelTypeSystem, helper, '', { broadcastId: HELPED, params, sourceType: 2 }));
}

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
    const { player, world } = context;
    const own = of(context);
    const { id } = own;
    own.requestCount = 1;
    const params = JSON.stringify([[player.name, player.id], [String(id)], ['', `${player.id} ${id}`]]);
    spread(
      say(Channel.EChatChannelTypeSystem, player.card, '', { broadcastId: HELP, params, sourceType: 2 }),
    );
    context.push('champion.PushChampionInfoP', { info: infoOf(context) });
    clock.setTimeout(() => helpOn(world, player, id, neighbours[id % neighbours.length]!), NEIGHBOUR_COMES);
    return {};
  },
  HelpChallenge({ uuid = '' }, context) {
    const { player, world } = context;
    const own = of(context);
    const [asker, floor] = uuid.split(' ').map(Number) as [number, number];
    if (own.helpCount >= constantOf(world, 'ChampionHelpCount')) throw new Refusal(Refused.condition);
    own.helpCount++;
    const record = fightFor(floor, context, EBattleType.EBattleTypeChampionHelp);
    const other = world.playerWith(asker);
    if (record.result === EBattleResult.EBattleResultWin && other && other !== player)
      helpOn(world, other, floor, player.card);
    context.push('battle.SBattleResultP', record);
    return {};
  },
};
