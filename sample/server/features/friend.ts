import { EEntityType } from '../../../src/data/enums/economy.ts';
import { EFriendType, FriendGoodOperationType } from '../../../src/data/enums/social.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { friend as wire } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { now, type Player, type World } from '../World.ts';

const POINTS = 11;

/** What a player has with others. */
class Relations {
  readonly friends = new Set([20_003, 20_006, 20_009, 20_012]);
  readonly requests = new Set([20_015, 20_020]);
  readonly black = new Set<number>();
  readonly given = new Set<number>();
  /** Gifts from friends; false: received. */
  readonly gifts = new Map([20_003, 20_009].map(id => [id, true]));
}

const all = new WeakMap<Player, Relations>();
const of = (player: Player): Relations => {
  let relations = all.get(player);
  if (!relations) all.set(player, (relations = new Relations()));
  return relations;
};

const infos = (
  world: World,
  ids: Iterable<number>,
  relation: number = EFriendType.EFriendTypeNormal,
): wire.FriendInfo[] =>
  [...ids].flatMap(id => {
    const baseInfo = world.cardOf(id);
    const offlineTime = baseInfo?.offlineTime ? now() - baseInfo.offlineTime : 0;
    return baseInfo ? [{ baseInfo: { ...baseInfo, offlineTime }, relation }] : [];
  });

function gifts({ given, gifts: waiting }: Relations): wire.FriendGoodInfo {
  const record = (friendId: number, num: number) => ({
    friendId,
    info: [{ type: EEntityType.EEntityTypeMoney, code: POINTS, num }],
  });
  return {
    giveRecord: [...given].map(id => record(id, 10)),
    getRecord: [...waiting].filter(([, waits]) => !waits).map(([id]) => record(id, 10)),
    bagRecord: [...waiting].map(([id, waits]) => record(id, waits ? 10 : 0)),
  };
}

export const friend: Handlers<'friend'> = {
  GetFriendList: (_body, { player, world }) => ({ friendList: infos(world, of(player).friends) }),
  GetRequestList: (_body, { player, world }) => ({
    requestList: infos(world, of(player).requests, EFriendType.EFriendTypeApply),
  }),
  GetBlackList: (_body, { player, world }) => ({
    blackList: infos(world, of(player).black, EFriendType.EFriendTypeBlack),
  }),
  GetFriendGoodInfo: (_body, { player }) => ({ friendGoodInfo: gifts(of(player)) }),
  SelectFriend({ condition = '' }, { player, world }) {
    const { friends } = of(player);
    const found = neighbours.filter(({ playerId = 0, name = '' }) =>
      condition
        ? String(playerId) === condition || name.includes(condition)
        : !friends.has(playerId) && (playerId + now()) % 4 === 0,
    );
    return {
      condition,
      friendList: found.flatMap(({ playerId = 0 }) =>
        infos(
          world,
          [playerId],
          friends.has(playerId) ? EFriendType.EFriendTypeNormal : EFriendType.EFriendTypeStranger,
        ),
      ),
    };
  },
  /** Everybody in this world is friendly, after a moment's thought. */
  AddFriend({ friendId = 0 }, { player, world, push }) {
    setTimeout(() => {
      of(player).friends.add(friendId);
      push('friend.AgreeRequestP', { friendInfo: infos(world, [friendId])[0]! });
    }, 3000);
  },
  AgreeRequest({ friendId = 0 }, { player, world }) {
    const { friends, requests } = of(player);
    for (const id of friendId ? [friendId] : [...requests]) if (requests.delete(id)) friends.add(id);
    return friendId ? { friend: infos(world, [friendId])[0]! } : {};
  },
  RejectRequest({ friendId = 0 }, { player }) {
    const { requests } = of(player);
    if (friendId) requests.delete(friendId);
    else requests.clear();
  },
  DelFriend({ friendId = 0 }, { player }) {
    of(player).friends.delete(friendId);
    return { friendId };
  },
  JoinBlackList({ playerId = 0 }, { player, world }) {
    of(player).friends.delete(playerId);
    of(player).black.add(playerId);
    return { friend: infos(world, [playerId], EFriendType.EFriendTypeBlack)[0]! };
  },
  TickOutBlackList({ playerId = 0 }, { player }) {
    const { black } = of(player);
    if (playerId) black.delete(playerId);
    else black.clear();
  },
  OperateFriendGood({ friendId = 0, operationType, num = 0 }, { player }) {
    const relations = of(player);
    const { GiveOperation, GetOperation } = FriendGoodOperationType;
    const affected = friendId ? [friendId] : [...relations.friends];
    let received = 0;
    for (const id of affected) {
      if (operationType !== GetOperation && !relations.given.has(id)) {
        relations.given.add(id);
        player.count(TaskSubType.GiveFriendPokeBall);
      }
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
