/*
 * Holds the state of guild, membership, collecting and war line-up, and passes changes on to the
 * rest of the app. The guild and the membership compare old values with new ones and clear the
 * cached guild-level unlocks when the level or the guild differs. Collecting refreshes its notice
 * on each update without comparing. The war line-up announces nothing and counts its members on
 * demand.
 */
import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { readJson } from '../../engine/json.ts';
import type { gameDef, guild, guildCollect, guildWar } from '../../gen/messages.ts';
import { UnlockType } from '../enums/unlock.ts';
import { BaseVO } from './BaseVO.ts';
import { mirror } from './mirror.ts';

/** The player's guild. */
export class GuildDetailVO extends BaseVO<guild.GuildDetail> {
  guildId = 0;
  name = '';
  avatar = '';
  level = 0;
  exp = 0;
  /** Members. */
  num = 0;
  notice = '';
  presidentName = '';
  lModifyDt = 0;
  /** Of all members, as soon as their list is there. */
  fightCap = 0;

  constructor(message?: guild.GuildDetail) {
    super();
    if (message) this.update(message);
  }

  /** Whoever tells nothing but the experience leaves the rest as it is. */
  override update({ guild: card, exp = 0, lModifyDt = 0 }: guild.GuildDetail): void {
    // Runs even without a card, so a message that lacks exp or lModifyDt sets it to 0.
    Object.assign(this, { exp, lModifyDt });
    if (!card) return;
    const { id = 0, name = '', avatar = '', level = 0, num = 0, notice = '', presidentName = '' } = card;
    // Compared before the assignment below overwrites the old level. A fall counts as well as a
    // rise, and so does the first load from 0.
    const isGrown = level !== this.level;
    Object.assign(this, { guildId: id, name, avatar, level, num, notice, presidentName });
    // Cleared after the new level is stored, so that a check made from then on reads it.
    if (isGrown) Utils.UnlockMgr.clearCacheByType([UnlockType.GuildLevel]);
  }
}

/** The player's membership. */
export class PlayerGuildVO extends BaseVO<guild.PlayerGuild> {
  /** 0: in no guild. */
  guildId = 0;
  position = 0;
  lastQuitGuildDt = 0;
  dDevote = 0;
  wDevote = 0;
  devoteNum = 0;
  skill: any;

  override update(message: guild.PlayerGuild): void {
    const { guildId = 0, position = 0, lastQuitGuildDt = 0 } = message;
    const { dDevote = 0, wDevote = 0, devoteNum = 0, skill } = message;
    const before = this.guildId;
    Object.assign(this, { guildId, position, lastQuitGuildDt, dDevote, wDevote, devoteNum });
    // A message without skill text keeps the skills already known, while the numbers above fall to
    // 0.
    if (skill) this.skill = readJson(skill);
    if (before === guildId) return;
    Utils.UnlockMgr.clearCacheByType([UnlockType.GuildLevel]);
    // Joining, leaving and switching all clear the cache, but only a start from 0 is announced: 0
    // to 7 notifies, 7 to 9 and 7 to 0 do not. The first message for a member counts as such a
    // start.
    if (!before) notify(CN.GUILD_FIRST_INFO_UPDATE);
  }
}

/** Collecting for the guild. */
export class GuildCollectInfoVO extends mirror({
  num: 0,
  dt: 0,
  yesterdayNum: 0,
  rewardList: [] as guildCollect.CollectRewardInfo[],
  taskList: [] as guildCollect.CollectTaskInfo[],
}) {
  override update(message: guildCollect.GuildCollectInfo): void {
    // The fields are filled first, so the notice and the listeners see the new state. Creating the
    // record triggers neither, because the mirror's constructor does not go through update.
    super.update(message);
    NoticeManager.updateNotice(NT.GUILD_COLLECT);
    notify(CN.GUILD_COLLECT_INFO_UPDATE);
  }

  taskOf(id: number): guildCollect.CollectTaskInfo | undefined {
    return this.taskList.find(task => task.id === id);
  }
}

/** A guild's line-up in the guild war. */
export class GuildWarGuildEntityVO extends mirror({
  guild: {} as gameDef.GuildBaseInfo,
  routes: [] as guildWar.RouteInfo[],
  score: 0,
  enrolled: false,
  selfEnrolled: false,
}) {
  /**
   * Adds up entries per route: routes with 3 and 2 entities give 5, no routes give 0. An entity
   * listed on two routes counts twice.
   */
  get enrolledMemberNum(): number {
    return this.routes.reduce((sum, { entities }) => sum + entities.length, 0);
  }
}
