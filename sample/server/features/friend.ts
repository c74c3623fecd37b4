import { clock } from '../../../src/engine/clock.ts';
import { EEntityType } from '../../../src/data/enums/economy.ts';
import { EFriendType, FriendGoodOperationType } from '../../../src/data/enums/social.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { friend as wire, gameDef } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

const POINTS = 11;
/** Points of one gift. */
const GIFT = 10;
/** How many a search shows. */
const FOUND = 20;

/** What a player has with others. */
const of = perPlayer(
  () => ({
    friends: new Set([20_003, 20_006, 20_009, 20_012]),
    requests: new Set([20_015, 20_020]),
    black: new Set<number>(),
  }),
  () => ({
    given: new Set<number>(),
    /** Gifts from friends; false: received. Some of the town think of everybody. */
    gifts: new Map([20_003, 20_009].map(id => [id, true])),
  }),
);
type Relations = ReturnType<typeof of>;

const { EFriendTypeNormal, EFriendTypeStranger, EFriendTypeApply, EFriendTypeBlack } = EFriendType;

const infoOf = (baseInfo: gameDef.BaseInfo, relation: number): wire.FriendInfo => ({ baseInfo, relation });

const infos = (
  world: World,
  ids: Iterable<number>,
  relation: number = EFriendTypeNormal,
): wire.FriendInfo[] =>
  [...ids].flatMap(id => {
    const baseInfo = world.cardOf(id);
    return baseInfo ? [infoOf(baseInfo, relation)] : [];
  });

const gift = (friendId: number, num: number): wire.FriendGoodContainerInfo => ({
  friendId,
  info: [{ type: EEntityType.EEntityTypeMoney, code: POINTS, num }],
});

const gifts = ({ given, friends, gifts: all }: Relations): wire.FriendGoodInfo => {
  const waiting = [...all].filter(([id]) => friends.has(id));
  return {
    giveRecord: [...given].map(id => gift(id, GIFT)),
    getRecord: waiting.filter(([, waits]) => !waits).map(([id]) => gift(id, GIFT)),
    bagRecord: waiting.map(([id, waits]) => gift(id, waits ? GIFT : 0)),
  };
};

/** Both are friends from now on, and whoever has asked for it hears of it. */
function befriend(world: World, asked: Player, asker: number): void {
  of(asked).requests.delete(asker);
  of(asked).friends.add(asker);
  const other = world.playerWith(asker);
  if (!other) return;
  of(other).requests.delete(asked.id);
  of(other).friends.add(asked.id);
  online.get(asker)?.push('friend.AgreeRequestP', { friendInfo: infoOf(asked.card, EFriendTypeNormal) });
}

function part(world: World, player: Player, friendId: number): void {
  of(player).friends.delete(friendId);
  const other = world.playerWith(friendId);
  if (other && of(other).friends.delete(player.id))
    online.get(friendId)?.push('friend.DelFriendP', { friendId: player.id });
}

function give(world: World, player: Player, friendId: number): void {
  of(player).given.add(friendId);
  player.count(TaskSubType.GiveFriendPokeBall);
  const other = world.playerWith(friendId);
  if (!other) return;
  of(other).gifts.set(player.id, true);
  online.get(friendId)?.push('friend.OperateFriendGoodP', { newRecord: gift(player.id, GIFT) });
}

export const friend: Handlers<'friend'> = {
  GetFriendList: (_body, { player, world }) => ({ friendList: infos(world, of(player).friends) }),
  GetRequestList: (_body, { player, world }) => ({
    requestList: infos(world, of(player).requests, EFriendTypeApply),
  }),
  GetBlackList: (_body, { player, world }) => ({
    blackList: infos(world, of(player).black, EFriendTypeBlack),
  }),
  GetFriendGoodInfo: (_body, { player }) => ({ friendGoodInfo: gifts(of(player)) }),
  /** Without a condition: whom the player could get to know, players first. */
  SelectFriend({ condition = '' }, { player, world }) {
    const { friends, black } = of(player);
    const others = world.people.filter(({ playerId }) => playerId !== player.id);
    const found = condition
      ? others.filter(({ playerId, name = '' }) => String(playerId) === condition || name.includes(condition))
      : others.filter(
          ({ playerId = 0 }) =>
            !friends.has(playerId) &&
            !black.has(playerId) &&
            (world.playerWith(playerId) || (playerId + now()) % 12 === 0),
        );
    return {
      condition,
      friendList: found
        .slice(0, FOUND)
        .map(card => infoOf(card, friends.has(card.playerId!) ? EFriendTypeNormal : EFriendTypeStranger)),
    };
  },
  /** Players decide for themselves; everybody else is friendly, after a moment's thought. */
  AddFriend({ friendId = 0 }, { player, world, push }) {
    const other = world.playerWith(friendId);
    if (!world.cardOf(friendId) || friendId === player.id) throw new Refusal(Refused.parameter);
    if (other) {
      if (of(other).black.has(player.id) || of(other).friends.has(player.id)) return;
      of(other).requests.add(player.id);
      online
        .get(friendId)
        ?.push('friend.NewRequestP', { requestInfo: infoOf(player.card, EFriendTypeApply) });
      return;
    }
    clock.setTimeout(() => {
      of(player).friends.add(friendId);
      push('friend.AgreeRequestP', { friendInfo: infos(world, [friendId])[0]! });
    }, 3000);
  },
  AgreeRequest({ friendId = 0 }, { player, world }) {
    const { requests } = of(player);
    for (const id of friendId ? [friendId] : [...requests]) if (requests.has(id)) befriend(world, player, id);
    return friendId ? { friend: infos(world, [friendId])[0]! } : {};
  },
  RejectRequest({ friendId = 0 }, { player }) {
    const { requests } = of(player);
    if (friendId) requests.delete(friendId);
    else requests.clear();
  },
  DelFriend({ friendId = 0 }, { player, world }) {
    part(world, player, friendId);
    return { friendId };
  },
  JoinBlackList({ playerId = 0 }, { player, world }) {
    part(world, player, playerId);
    of(player).requests.delete(playerId);
    of(player).black.add(playerId);
    return { friend: infos(world, [playerId], EFriendTypeBlack)[0]! };
  },
  TickOutBlackList({ playerId = 0 }, { player }) {
    const { black } = of(player);
    if (playerId) black.delete(playerId);
    else black.clear();
  },
  OperateFriendGood({ friendId = 0, operationType, num = 0 }, { player, world }) {
    const relations = of(player);
    const { GiveOperation, GetOperation } = FriendGoodOperationType;
    const affected = friendId ? [friendId] : [...relations.friends];
    let received = 0;
    for (const id of affected) {
      if (operationType !== GetOperation && !relations.given.has(id)) give(world, player, id);
      if (operationType === GiveOperation || !relations.gifts.get(id)) continue;
      relations.gifts.set(id, false);
      received += num;
    }
    return {
      friendGoodInfo: gifts(relations),
      ...(received && { clientReward: player.earn([[EEntityType.EEntityTypeMoney, POINTS, received]]) }),
    };
  },
};
