import { DAY, serverTime, wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { RelationRewardRequireType, RelationType } from '../../data/enums/social.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { classByName } from '../../engine/classes.ts';
import type { gameDef, relation } from '../../gen/messages.ts';
import { hasAvailable, type Statused } from '../rows.ts';

const { Recommend, Share } = RelationType;
const dayOf = (time: number): number => Math.floor(wallClock(time) / DAY);

export type Relation = relation.RelationInfo;

interface InvitationReward extends Statused {
  id: number;
  /** How many players it takes, or which of them it is for. */
  count: number;
  reward: Json<Triple[]>;
}

/** The earliest first. */
const sorted = (list: readonly Relation[]): Relation[] =>
  list.toSorted((a, b) => (a.dt ?? 0) - (b.dt ?? 0) || (a.playerId ?? 0) - (b.playerId ?? 0));

/** Whom the player has brought into the game, who has brought the player, and what that earns. */
export class Relations {
  /** Invited by the player. */
  downRelationInfos: readonly Relation[] = [];
  /** Come by a link that the player shared. */
  downRelationInfosAny: readonly Relation[] = [];
  /** Whose link the player has followed. */
  upRelationInfos: readonly Relation[] = [];
  relationRedBagInfos: readonly relation.RelationRedBagInfo[] = [];
  /** Rows whose reward was taken, for invited players and for those who came by a link. */
  releationTargeted: readonly number[] = [];
  releationTargetedNew: readonly number[] = [];
  #areInvitersKnown = false;
  #isRedBagDue = false;

  constructor() {
    this.#rules.forEach((isLit, index) => NoticeManager.registerCB(NT.FRIEND_SHARE_REWARD[index], isLit));
    NoticeManager.registerCB(
      NT.FRIEND_SHARE_DAY_FIRST_SHARE,
      () => !Utils.LocalStorageUtil.getTodayVaild('FriendShare'),
    );
    if (!Utils.SDKMgr.getPerformConfig(SWITCH.isQQ))
      NoticeManager.setChildType(NT.ALL_ACTIVITY[EActivityType.FriendShare], [
        NT.COMMON_SHOP[ShopType.ShopTypeShare],
        ...NT.FRIEND_SHARE_REWARD,
        NT.FRIEND_SHARE_DAY_FIRST_SHARE,
      ]);
  }

  async GetRelationInfo(relationType: number, done?: () => void): Promise<void> {
    const reply = await ask('relation', 'GetRelationInfo', { relationType });
    if (!reply) return;
    this.updateRelationTotalInfo(reply.info);
    done?.();
  }

  updateRelationTotalInfo(info: relation.RelationTotalInfo | undefined): void {
    if (info?.relationType === Recommend) {
      this.downRelationInfos = sorted(info.downRelationInfo);
      this.relationRedBagInfos = info.redBagInfo;
      this.releationTargeted = info.targeted;
    } else if (info?.relationType === Share) {
      this.downRelationInfosAny = sorted(info.downRelationInfo);
      this.upRelationInfos = sorted(info.upRelationInfo);
      this.releationTargetedNew = info.targeted;
      this.#areInvitersKnown = true;
      if (this.#isRedBagDue) this.checkRedBag();
    }
    this.#tell();
  }

  /** One player has come, or has changed. */
  updateRelation({ relationType, downRelationInfo: record }: relation.NewDownRelationP): void {
    if (!record) return;
    const merge = (list: readonly Relation[]) =>
      sorted([...list.filter(({ playerId }) => playerId !== record.playerId), record]);
    if (relationType === Recommend) this.downRelationInfos = merge(this.downRelationInfos);
    else if (relationType === Share) this.downRelationInfosAny = merge(this.downRelationInfosAny);
    this.#tell();
  }

  // ---- Rewards

  /** The red bag of whoever has brought the player. */
  async GetShareRelationRewards(
    body: { relationType: number; tPlayerId: number },
    done?: (reward: gameDef.SClientReward | undefined) => void,
  ): Promise<void> {
    const reply = await ask('relation', 'GetShareRelationRewards', body);
    if (!reply) return;
    this.updateRelationTotalInfo(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    done?.(reply.clientReward);
  }

  /** The red bag that an invited player has brought; false if it was refused. */
  async GetRelationRedBag(relationType: number, uuid: string, closeCB?: () => void): Promise<boolean> {
    const reply = await ask('relation', 'GetRelationRedBag', { relationType, uuid });
    if (!reply) return false;
    this.updateRelationTotalInfo(reply.info);
    if (reply.clientReward) GameMVC.backpackPy.handleClientReward(reply.clientReward, closeCB && { closeCB });
    else closeCB?.();
    return true;
  }

  async GetRelationReward(relationType: number, id: number, done?: () => void): Promise<void> {
    const reply = await ask('relation', 'GetRelationReward', { relationType, id });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    const field = relationType === Recommend ? 'releationTargeted' : 'releationTargetedNew';
    this[field] = [...this[field], ...reply.targeted];
    this.#tell();
    done?.();
  }

  /** Once the player stands in the game: what the one who has brought them gives. */
  checkRedBag(): void {
    // On a slow line the inviters come later than the main screen.
    this.#isRedBagDue = !this.#areInvitersKnown;
    const [first] = this.upRelationInfos;
    if (first && !first.isShareGotten)
      PopUpManager.addPopUpQueue({ obj: new (classByName('ActivityFriendRedBagPanel'))() });
  }

  // ---- What invitations earn

  /** How many players count today, and the rewards for their number. */
  rewardsForNumbers(relationType: number): { players: number; rows: InvitationReward[] } {
    const isShare = relationType === Share;
    const players = isShare
      ? this.downRelationInfosAny.length
      : this.downRelationInfos.filter(({ dt = 0 }) => dayOf(dt) === dayOf(serverTime())).length;
    const taken = isShare ? this.releationTargetedNew : this.releationTargeted;
    const rows = Object.values(Config.relationRewardConfigs())
      .filter(row => row.relationType === relationType && row.requireType === RelationRewardRequireType.None)
      .map(({ id, count, reward }) => ({
        id,
        count,
        reward,
        status: taken.includes(id) ? S.RECEIVED : players >= count ? S.AVAILABLE : S.UNAVAILABLE,
      }));
    return { players, rows };
  }

  /** The first reward is for the first invited player who has reached the level, and so on. */
  rewardsForLevel(level: number): (InvitationReward & { friend: Relation | undefined })[] {
    const grown = this.downRelationInfos.filter(({ level: reached = 0 }) => reached >= level);
    return Object.values(Config.relationRewardConfigs())
      .filter(row => row.level === level)
      .map(({ id, count, reward }, index) => ({
        id,
        count,
        reward,
        friend: grown[index],
        status: !grown[index]
          ? S.UNAVAILABLE
          : this.releationTargeted.includes(id)
            ? S.RECEIVED
            : S.AVAILABLE,
      }));
  }

  /** Whether something waits, by the tabs of the screen of the invitations. */
  readonly #rules: readonly (() => boolean)[] = [
    () => hasAvailable(this.rewardsForNumbers(Share).rows),
    () => hasAvailable(this.rewardsForNumbers(Recommend).rows),
    () => this.upRelationInfos.some(({ isShareGotten }) => !isShareGotten),
    () => hasAvailable(this.rewardsForLevel(30)),
    () => hasAvailable(this.rewardsForLevel(60)),
    () => this.relationRedBagInfos.length > 0,
  ];

  #tell(): void {
    GameMVC.activityMed.updateViewByCode(EActivityType.FriendShare);
    NoticeManager.updateNotice(NT.ALL_ACTIVITY[EActivityType.FriendShare]);
  }
}
