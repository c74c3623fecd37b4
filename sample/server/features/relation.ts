/*
 * Plays the friends whom a player brings into the game by sharing links, and the rewards for it.
 * Following a link starts timers that let a neighbour join, gain levels and pay, each changing the
 * player's circle and pushing the new state to the client. The circle is kept per player and also
 * records which rewards were claimed. The handlers check a claim against it, mark it and pay out,
 * while totalOf turns it into the message that replies and pushes share.
 */
import { clock } from '../../../src/engine/clock.ts';
import { RelationRewardRequireType, RelationType } from '../../../src/data/enums/social.ts';
import type { relation as wire } from '../../../src/gen/messages.ts';
import { sharingConstants } from '../../tables/sharing.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

const { Recommend, Share } = RelationType;
const MONEY = 1;

/** From this level on it is told whose link has brought the player. */
const TOLD_FROM = 5;
/**
 * Claims are checked against this list, and cardOf needs every id here to exist among the
 * neighbours.
 */
const inviters = [20_004, 20_009, 20_017];

/** Seconds until somebody follows a link. */
const COMES_AFTER = 4;
/** The level that they have reached after so many seconds. */
const life = [
  [45, 30],
  [120, 60],
] as const;
/** They pay for the first time, and the player gets a share. */
const PAYS_AFTER = 70;
const PAYMENT = 300;

/** Whom a player has brought into the game, and what that has earned. */
class Circle {
  /** How many links were shared. */
  links = 0;
  /**
   * Holds the same objects that the timers in followLink go on changing, so a new level shows here
   * without another write.
   */
  readonly came: wire.RelationInfo[] = [];
  /**
   * Inviters whose share reward has been claimed; its size counts towards the limit on such
   * claims.
   */
  readonly opened = new Set<number>();
  /**
   * Claimed reward ids, apart for each relation type. A type without a set here cannot claim at
   * all.
   */
  readonly taken: Record<number, Set<number>> = { [Recommend]: new Set(), [Share]: new Set() };
  bags: wire.RelationRedBagInfo[] = [];
  isTold = false;
}

const circleOf = perPlayer(() => new Circle());

/**
 * Builds a fresh object, so raising a friend's level later leaves the neighbour's own entry alone.
 * An id that no neighbour has makes the destructuring throw.
 */
const cardOf = (id: number): wire.RelationInfo => {
  const { playerId, name, level, avatar, fightCap } = everybody.find(one => one.playerId === id)!;
  return { playerId, name, level, avatar, fightCap, serverId: 1 } as wire.RelationInfo;
};

/**
 * Depends on the id alone, so the amount shown matches the amount paid: 20,004 gives 30 + 4 * 10 =
 * 70, and 20,017 gives 50.
 */
const diamondsOf = (inviter: number): number => 30 + (inviter % 5) * 10;

/**
 * Friends brought in are listed for either type, inviters just for Share from the telling level
 * on, and bags just for Recommend. An inviter's diamonds are named once the reward is claimed;
 * until then extraData is an empty object.
 */
function totalOf(player: Player, relationType = 0): wire.RelationTotalInfo {
  const { came, opened, taken, bags } = circleOf(player);
  const isTold = relationType === Share && player.level >= TOLD_FROM;
  return {
    relationType,
    downRelationInfo: came,
    upRelationInfo: (isTold ? inviters : []).map((id, index) => ({
      ...cardOf(id),
      dt: player.created - 300 + index,
      isShareGotten: opened.has(id),
      extraData: JSON.stringify(opened.has(id) ? { diamondNum: diamondsOf(id) } : {}),
    })),
    targeted: [...(taken[relationType] ?? [])],
    redBagInfo: relationType === Recommend ? bags : [],
  };
}

/** Somebody follows the link that a player has shared. */
export function followLink(player: Player): void {
  const circle = circleOf(player);
  // Counts the link and picks from the end of the list: the first link brings the last neighbour,
  // the second the one before. When the list is used up, at() gives undefined and nobody comes.
  const person = everybody.at(-++circle.links);
  if (!person) return;
  const friend = cardOf(person.playerId!);
  // Applies a change after a delay, then sends both relation types. The connection is looked up
  // when the timer fires, so the change happens offline too and a player who has reconnected still
  // hears of it.
  const tell = (seconds: number, change: () => void) =>
    clock.setTimeout(() => {
      change();
      for (const relationType of [Recommend, Share])
        online.get(player.id)?.push('relation.RelationInfoP', {
          relationType,
          info: totalOf(player, relationType),
        });
    }, seconds * 1000);
  // One friend object serves all timers: it joins at 4 seconds with level 1, has level 30 at 45,
  // leaves a red bag at 70 and reaches level 60 at 120.
  tell(COMES_AFTER, () => circle.came.push(Object.assign(friend, { level: 1, dt: now() })));
  for (const [seconds, level] of life) tell(seconds, () => (friend.level = level));
  tell(PAYS_AFTER, () =>
    circle.bags.push({ playerId: friend.playerId!, num: PAYMENT, uuid: crypto.randomUUID() }),
  );
}

/** At their level players learn whose link they have followed. */
export function tellRelations({ player, push }: Context): void {
  const circle = circleOf(player);
  // May be called repeatedly: it does nothing below level 5 and pushes once after that.
  if (circle.isTold || player.level < TOLD_FROM) return;
  circle.isTold = true;
  push('relation.RelationInfoP', { relationType: Share, info: totalOf(player, Share) });
}

export const relation: Handlers<'relation'> = {
  GetRelationInfo: ({ relationType }, { player }) => ({ info: totalOf(player, relationType) }),

  GetRelationReward({ relationType = 0, id = 0 }, { player, world }) {
    const { came, taken } = circleOf(player);
    const row = world.tables.t_relation_reward![id];
    const own = taken[relationType];
    if (!row || !own || row.relationType !== relationType || own.has(id))
      throw new Refusal(Refused.parameter);
    const isLevel = row.requireType === RelationRewardRequireType.Level;
    // A level requirement counts only friends who have reached the row's level; other requirements
    // count everyone who came.
    const players = came.filter(({ level = 0 }) => !isLevel || level >= row.level!);
    if (players.length < row.count!) throw new Refusal(Refused.condition);
    // Marked before paying, so the same reward id cannot be claimed again for this type.
    own.add(id);
    return { relationType, targeted: [id], clientReward: player.earn(JSON.parse(row.reward as string)) };
  },

  GetShareRelationRewards({ relationType, tPlayerId = 0 }, { player }) {
    const { opened } = circleOf(player);
    const isFull = opened.size >= sharingConstants.MaxShareRelationRewardsGetTime;
    // Accepts known inviters only, each one once, and none after the limit is reached.
    if (!inviters.includes(tPlayerId) || opened.has(tPlayerId) || isFull)
      throw new Refusal(Refused.condition);
    opened.add(tPlayerId);
    const clientReward = player.earn([[MONEY, 1, diamondsOf(tPlayerId)]]);
    return { info: totalOf(player, relationType), clientReward };
  },

  GetRelationRedBag({ uuid, relationType }, { player }) {
    const circle = circleOf(player);
    const bag = circle.bags.find(one => one.uuid === uuid);
    if (!bag) throw new Refusal(Refused.parameter);
    // The bag is taken out before the share is paid, so its uuid works once.
    circle.bags = circle.bags.filter(one => one !== bag);
    // The ratio is a percentage and fractions are dropped: a ratio of 15 would turn a payment of
    // 300 into 45.
    const share = Math.floor((bag.num! * sharingConstants.FriendRelationRedBagRatio) / 100);
    return { info: totalOf(player, relationType), clientReward: player.earn([[MONEY, 1, share]]) };
  },
};
