import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EFriendType, FriendGoodType } from '../../data/enums/social.ts';
import type { friend } from '../../gen/messages.ts';

/** The lists of the friend screen. */
export const TAB_VIEW = { FRIEND: 0, APPLY: 1, BLACKLIST: 2, RECOMMEND: 3, SEARCH: 7 } as const;

/** Today's gifts between the player and one friend. */
interface FriendGiftVO {
  /** Given to the friend. */
  giveRecord: friend.FriendGoodContainerInfo | undefined;
  getRecord: friend.FriendGoodContainerInfo | undefined;
  /** From the friend: an item without a number has been received. */
  bagRecord: friend.FriendGoodContainerInfo | undefined;
}

/** Another player, as the friend screens show them. */
export class FriendVO {
  friendId = 0;
  friendName = '';
  friendAvatar = '';
  friendLevel = 0;
  friendPower = 0;
  friendGuild: unknown;
  /** Server seconds of going offline; 0: online. */
  lastOnlineTime = 0;
  vipLevel = 0;
  frame = '';
  relation: number = EFriendType.EFriendTypeStranger;
  friendGiftVO: FriendGiftVO | undefined;

  constructor(info: friend.FriendInfo) {
    this.update(info);
  }

  update({ baseInfo: base, relation }: friend.FriendInfo): void {
    this.friendId = base?.playerId ?? 0;
    this.friendName = base?.name ?? '';
    this.friendAvatar = base?.avatar ?? '';
    this.friendLevel = base?.level ?? 0;
    this.friendPower = base?.fightCap ?? 0;
    this.friendGuild = base?.guild;
    this.lastOnlineTime = base?.offlineTime ?? 0;
    this.vipLevel = base?.vipLevel ?? 0;
    this.frame = base?.frame ?? '';
    this.relation = relation ?? this.relation;
  }

  get hasGift(): boolean {
    return (this.friendGiftVO?.bagRecord?.info ?? []).some(({ num = 0 }) => num > 0);
  }

  /** Not yet, as far as today's records are known. */
  get canBeGiven(): boolean {
    return !this.friendGiftVO?.giveRecord;
  }
}

type FriendMap = Map<number, FriendVO>;

/** Friends, requests, gifts between friends, and whom the player does not want to hear. */
export class FriendPy extends BaseProxy {
  static readonly N = 'FriendProxy';

  readonly friendList: FriendMap = new Map();
  readonly requestList: FriendMap = new Map();
  readonly recommendList: FriendMap = new Map();
  readonly searchList: FriendMap = new Map();
  readonly blackList: FriendMap = new Map();
  readonly inviteHistory = new Map<number, number[]>();
  /** Gifts received today. */
  #giftCount = 0;

  constructor() {
    super(FriendPy.N);
    NoticeManager.registerCB(NT.FRIEND_APPLY, () => this.requestList.size > 0);
    NoticeManager.registerCB(NT.FRIEND_GIFT, () => this.canReceive());
  }

  getListByType(tab: number = TAB_VIEW.FRIEND): FriendMap {
    const lists: Record<number, FriendMap> = {
      [TAB_VIEW.FRIEND]: this.friendList,
      [TAB_VIEW.APPLY]: this.requestList,
      [TAB_VIEW.BLACKLIST]: this.blackList,
      [TAB_VIEW.RECOMMEND]: this.recommendList,
      [TAB_VIEW.SEARCH]: this.searchList,
    };
    return lists[tab] ?? new Map();
  }

  getFriendListNum(tab?: number): number {
    return this.getListByType(tab).size;
  }

  /** Entries are changed in place. */
  updateFriendList(infos: readonly friend.FriendInfo[] | undefined, tab: number = TAB_VIEW.FRIEND): void {
    const list = this.getListByType(tab);
    for (const info of infos ?? []) {
      const id = info.baseInfo?.playerId;
      if (!id) continue;
      const held = list.get(id);
      if (held) held.update(info);
      else list.set(id, new FriendVO(info));
    }
    notify(CN.FRIEND_LIST_UPDATE, { updateIndex: tab });
    NoticeManager.updateNotice(NT.FRIEND_APPLY);
  }

  deleteFriendListByIds(ids: readonly number[], tab: number = TAB_VIEW.FRIEND): void {
    const list = this.getListByType(tab);
    // Whoever was a friend can be asked again.
    if (tab === TAB_VIEW.FRIEND) for (const id of ids) this.#relate(id, EFriendType.EFriendTypeStranger);
    if (ids.filter(id => list.delete(id)).length) notify(CN.FRIEND_LIST_UPDATE, { updateIndex: tab });
    // Whoever goes takes a waiting gift along.
    NoticeManager.updateNotice([NT.FRIEND_APPLY, NT.FRIEND_GIFT]);
  }

  getInitListInfo(): void {
    for (const list of [this.friendList, this.requestList, this.recommendList]) list.clear();
    void this.getRequestList();
    void this.getFriendList();
    void this.getRecommendList();
  }

  async getFriendList(): Promise<void> {
    const [friends, gifts] = await Promise.all([
      ask('friend', 'GetFriendList'),
      ask('friend', 'GetFriendGoodInfo'),
    ]);
    this.updateFriendList(friends?.friendList);
    this.#applyGifts(gifts?.friendGoodInfo);
  }

  /** Who has become a friend in another way, or was silenced, asks no more. */
  async getRequestList(): Promise<void> {
    const reply = await ask('friend', 'GetRequestList');
    if (!reply) return;
    this.requestList.clear();
    this.updateFriendList(reply.requestList, TAB_VIEW.APPLY);
  }

  async getRecommendList(): Promise<void> {
    const reply = await ask('friend', 'SelectFriend', { condition: '' });
    this.updateFriendList(reply?.friendList, TAB_VIEW.RECOMMEND);
  }

  /** Without a condition: other recommendations. */
  async selectFriend({ condition } = { condition: '' }): Promise<void> {
    const reply = await ask('friend', 'SelectFriend', { condition });
    if (!reply) return;
    const isSelf = GameMVC.loginPy.isSelf(condition);
    if (!condition) tell('刷新成功');
    else if (isSelf) tell('不可加自己为好友');
    else if (!reply.friendList?.length) tell('该名玩家不存在');
    const tab = condition ? TAB_VIEW.SEARCH : TAB_VIEW.RECOMMEND;
    this.getListByType(tab).clear();
    this.updateFriendList(reply.friendList, tab);
  }

  async addFriend({ friendId }: { friendId: number }, tab: number = TAB_VIEW.RECOMMEND): Promise<void> {
    if (!(await ask('friend', 'AddFriend', { friendId }))) return;
    tell('申请成功');
    if (tab === TAB_VIEW.RECOMMEND) this.deleteFriendListByIds([friendId], tab);
    this.#relate(friendId, EFriendType.EFriendTypeApply);
  }

  /** 0: all who ask. */
  async agreeRequest({ friendId }: { friendId: number }): Promise<void> {
    const reply = await ask('friend', 'AgreeRequest', { friendId });
    if (!reply) return;
    tell('同意成功');
    if (friendId) {
      if (reply.friend) this.updateFriendList([reply.friend]);
      this.deleteFriendListByIds([friendId], TAB_VIEW.APPLY);
    } else {
      await Promise.all([this.getFriendList(), this.getRequestList()]);
    }
    void this.getGiftMsg();
  }

  async rejectRequest({ friendId }: { friendId: number }): Promise<void> {
    if (!(await ask('friend', 'RejectRequest', { friendId }))) return;
    tell('拒绝成功');
    this.deleteFriendListByIds(friendId ? [friendId] : [...this.requestList.keys()], TAB_VIEW.APPLY);
  }

  async delFriend({ friendId }: { friendId: number }): Promise<void> {
    if (!(await ask('friend', 'DelFriend', { friendId }))) return;
    tell('删除成功');
    this.deleteFriendListByIds([friendId]);
  }

  /** Friendship points, for one friend or for all at once (0). */
  async OperateFriendGift({
    friendId,
    operationType,
  }: {
    friendId: number;
    operationType: number;
  }): Promise<boolean> {
    const reply = await ask('friend', 'OperateFriendGood', {
      friendId,
      operationType,
      type: EEntityType.EEntityTypeMoney,
      code: FriendGoodType.FriendPokeBall,
      num: pointsOfGift(),
    });
    if (!reply) return false;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.#applyGifts(reply.friendGoodInfo);
    return true;
  }

  getGiftCount(): number {
    return this.#giftCount;
  }

  get giftLimit(): number {
    return Math.floor((constant('FriendPokeBallGetLimit') ?? 0) / pointsOfGift());
  }

  /** Some friend's gift waits, and today's limit is not reached. */
  canReceive(): boolean {
    return this.#giftCount < this.giftLimit && [...this.friendList.values()].some(({ hasGift }) => hasGift);
  }

  async getGiftMsg(): Promise<void> {
    this.#applyGifts((await ask('friend', 'GetFriendGoodInfo'))?.friendGoodInfo);
  }

  /** A friend's gift has just come. */
  receiveGift(record: friend.FriendGoodContainerInfo | undefined): void {
    const sender = this.friendList.get(record?.friendId ?? 0);
    if (sender) {
      const { giveRecord, getRecord } = sender.friendGiftVO ?? {};
      sender.friendGiftVO = { giveRecord, getRecord, bagRecord: record };
    }
    NoticeManager.updateNotice(NT.FRIEND_GIFT);
    notify(CN.FRIEND_GIFT_UPDATE);
  }

  async getblacklist(): Promise<void> {
    const reply = await ask('friend', 'GetBlackList');
    if (!reply) return;
    this.blackList.clear();
    this.updateFriendList(reply.blackList, TAB_VIEW.BLACKLIST);
  }

  isInBlacklist = (playerId: number): boolean => this.blackList.has(playerId);

  async JoinBlackList(playerId: number): Promise<void> {
    if (this.isInBlacklist(playerId)) return tell('该玩家已被加入黑名单');
    const reply = await ask('friend', 'JoinBlackList', { playerId });
    if (!reply) return;
    if (reply.friend) this.updateFriendList([reply.friend], TAB_VIEW.BLACKLIST);
    this.deleteFriendListByIds([playerId]);
    void this.getRequestList();
  }

  /** 0: everyone. */
  async TickOutBlackList(playerId: number): Promise<void> {
    if (playerId && !this.isInBlacklist(playerId)) return tell('该玩家不在黑名单');
    if (!(await ask('friend', 'TickOutBlackList', { playerId }))) return;
    this.deleteFriendListByIds(playerId ? [playerId] : [...this.blackList.keys()], TAB_VIEW.BLACKLIST);
  }

  // ---- Whom the player has invited into a team or room

  getInviteHistory(moduleId: number): readonly number[] {
    return moduleId === MODULE.Wchess ? [] : (this.inviteHistory.get(moduleId) ?? []);
  }

  addInviteHistory(moduleId: number, playerId: number): void {
    this.inviteHistory.set(moduleId, [...(this.inviteHistory.get(moduleId) ?? []), playerId]);
  }

  clearInviteHistory(moduleId: number): void {
    this.inviteHistory.delete(moduleId);
  }

  #applyGifts(info: friend.FriendGoodInfo | undefined): void {
    if (!info) return;
    for (const { friendId } of this.friendList.values()) {
      const of = (records: readonly friend.FriendGoodContainerInfo[] = []) =>
        records.find(record => record.friendId === friendId);
      this.friendList.get(friendId)!.friendGiftVO = {
        giveRecord: of(info.giveRecord),
        getRecord: of(info.getRecord),
        bagRecord: of(info.bagRecord),
      };
    }
    this.#giftCount = (info.bagRecord ?? []).filter(
      ({ info: items }) => items?.length && !items[0]!.num,
    ).length;
    NoticeManager.updateNotice(NT.FRIEND_GIFT);
    notify(CN.FRIEND_GIFT_UPDATE);
  }

  /** A player who was found may have become a friend, or stopped being one. */
  #relate(playerId: number, relation: number): void {
    const found = this.searchList.get(playerId);
    if (!found) return;
    found.relation = relation;
    notify(CN.FRIEND_LIST_UPDATE, { updateIndex: TAB_VIEW.SEARCH });
  }
}

export const pointsOfGift = (): number => constant('OnceFriendIntimacyNum') || 1;
