import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { tell } from '../app/tell.ts';
import { constant } from '../data/Config.ts';
import { EGuildOperationType as Operation, EGuildPositionType as Position } from '../data/enums/guild.ts';
import { EChatChannelType } from '../data/enums/social.ts';
import { GuildDetailVO } from '../data/vo/guilds.ts';
import type { gameDef, guild } from '../gen/messages.ts';

/** These concern the player alone, who is in no guild before or after. */
const WITHOUT_MEMBERS: readonly number[] = [
  Operation.Join,
  Operation.CancelJoin,
  Operation.Quit,
  Operation.CancelAll,
];

/** Online first, then by rank; among equals the weakest, who need the others' help most. */
function byPresence(a: guild.GuildMember, b: guild.GuildMember): number {
  const isAway = ({ baseInfo }: guild.GuildMember) => Number(baseInfo?.offlineTime !== 0);
  return (
    isAway(a) - isAway(b) ||
    (b.position ?? 0) - (a.position ?? 0) ||
    (a.baseInfo?.fightCap ?? 0) - (b.baseInfo?.fightCap ?? 0)
  );
}

/** The player's guild, who is in it, who wants to be, and the guilds to choose from. */
export class GuildPy extends BaseProxy {
  static readonly N = 'GuildProxy';

  /** Nothing outside of a guild. */
  guildDetail: GuildDetailVO | undefined;
  memberList: readonly guild.GuildMember[] = [];
  applyList: readonly guild.Apply[] = [];
  allGuildRankedList: readonly gameDef.GuildBaseInfo[] = [];

  constructor() {
    super(GuildPy.N);
    NoticeManager.registerCB(NT.GUILD_SIGNIN, () => this.checkSignInNotice());
    NoticeManager.registerCB(NT.GUILD_APPLY, () => this.checkApplyListNotice());
  }

  isInGuild(): boolean {
    return GameMVC.playerPy.playerGuildVO.guildId > 0;
  }

  /** Presidents and their deputies see to the guild's affairs. */
  get isManager(): boolean {
    return (
      this.isInGuild() && GameMVC.playerPy.playerGuildVO.position >= Position.EGuildPositionTypeVicePresident
    );
  }

  get hasSignedIn(): boolean {
    return GameMVC.playerPy.playerGuildVO.devoteNum > 0;
  }

  checkSignInNotice(): boolean {
    return this.isInGuild() && !this.hasSignedIn;
  }

  checkApplyListNotice(): boolean {
    return this.isManager && this.applyList.length > 0;
  }

  /** Asked for once in each login, before the features load their data. False: without an answer. */
  async getPlayerGuildReq(): Promise<boolean> {
    const reply = await ask('guild', 'GetPlayerGuild');
    if (!reply) return false;
    this.decorateInfo(reply.playerGuild, reply.guildDetail);
    if (!reply.guildDetail || !this.isInGuild()) this.guildDetail = undefined;
    if (this.isInGuild()) void this.getMemberListReq();
    else notify(CN.GUILD_INFO_UPDATE);
    return true;
  }

  /** Takes what any reply tells of the player and the guild. */
  decorateInfo(playerGuild?: guild.PlayerGuild, detail?: guild.GuildDetail): void {
    this.#take(playerGuild, detail);
    notify(CN.GUILD_INFO_UPDATE);
    NoticeManager.updateNotice([NT.GUILD_SIGNIN, NT.GUILD_APPLY]);
  }

  async fetchGuildList(key = ''): Promise<void> {
    const reply = await (key ? ask('guild', 'SearchGuild', { key }) : ask('guild', 'GetGuildList'));
    if (!reply) return;
    if (key && !reply.guildList.length) tell('找不到对应公会');
    this.decorateGuildRankedList(reply.guildList);
  }

  decorateGuildRankedList(guildList: readonly gameDef.GuildBaseInfo[]): void {
    this.allGuildRankedList = guildList;
    notify(CN.GUILD_GUILD_RANKED_LIST_UPDATE);
  }

  /** The guilds that the player has asked to join. */
  async getSelfApplyGuild(): Promise<readonly gameDef.GuildBaseInfo[] | undefined> {
    return (await ask('guild', 'GetApplyGuild'))?.guildList;
  }

  /** The daily sign-in. Its reward is the caller's to show. */
  async GuildDevote(): Promise<guild.GuildDevoteR | undefined> {
    const reply = await ask('guild', 'GuildDevote');
    if (reply) this.decorateInfo(reply.playerGuild, reply.guildDetail);
    return reply;
  }

  /** False if there is no new guild. */
  async createGuildReq(name: string, avatar: string, notice = ''): Promise<boolean> {
    const costs = constant('CreateGuildCosts') ?? [];
    if (!GameMVC.backpackPy.checkEnough(costs, true)) return false;
    const reply = await ask('guild', 'CreateGuild', { name, avatar });
    if (!reply) return false;
    this.#take(reply.playerGuild, reply.guildDetail);
    // Brings the news of the guild, on which its features load. The notice may be refused.
    void this.getPlayerGuildReq();
    if (notice) void this.SetNotice(notice);
    NoticeManager.updateNotice(NT.GUILD_SIGNIN);
    return true;
  }

  async getMemberListReq(isNews = true): Promise<void> {
    const reply = await ask('guild', 'GetMemberList');
    if (!reply) return;
    this.memberList = reply.memberList.toSorted(byPresence);
    if (this.guildDetail)
      this.guildDetail.fightCap = this.memberList.reduce(
        (sum, { baseInfo }) => sum + (baseInfo?.fightCap ?? 0),
        0,
      );
    if (isNews) notify(CN.GUILD_GUILD_MEMBER_LIST_UPDATE);
  }

  getMemberById(playerId: number): guild.GuildMember | undefined {
    return this.memberList.find(({ baseInfo }) => baseInfo?.playerId === playerId);
  }

  async getApplyListReq(): Promise<void> {
    const reply = await ask('guild', 'GetApplyList');
    if (!reply) return;
    this.applyList = reply.applyList;
    NoticeManager.updateNotice(NT.GUILD_APPLY);
    notify(CN.GUILD_GUILD_APPLY_LIST_UPDATE);
  }

  async SetNotice(notice: string): Promise<void> {
    if (!(await GameMVC.mainPy.checkTextVaild(notice))) return;
    const reply = await ask('guild', 'SetNotice', { notice });
    if (reply) this.decorateInfo(undefined, reply.guildDetail);
  }

  async ChangeAvatar(avatar: string): Promise<void> {
    const reply = await ask('guild', 'ChangeAvatar', { avatar });
    if (reply) this.decorateInfo(undefined, reply.guildDetail);
  }

  /** False if it keeps its name. */
  async changeName({ name }: { name: string }): Promise<boolean> {
    const reply = await ask('guild', 'ChangeName', { name });
    if (reply) this.decorateInfo(undefined, reply.guildDetail);
    return Boolean(reply);
  }

  async GetGuildBaseInfo(guildId: number): Promise<gameDef.GuildBaseInfo | undefined> {
    return (await ask('guild', 'GetGuildBaseInfo', { guildId }))?.info;
  }

  /** `id` is a player's or a guild's, or none, as the operation wants it. False if it was not done. */
  async operationReq(operationType: Operation, id?: number): Promise<boolean> {
    const reply = await ask('guild', 'GuildOperation', { operationType, id });
    if (!reply) {
      // Another manager, or another guild, was faster.
      if (operationType === Operation.AgreeJoin) void this.getApplyListReq();
      return false;
    }
    if (operationType === Operation.AgreeJoin || operationType === Operation.RejectJoin)
      this.applyList = this.applyList.filter(({ baseInfo }) => baseInfo?.playerId !== id);
    if (operationType === Operation.AgreeAll || operationType === Operation.RejectAll) this.applyList = [];
    if (!WITHOUT_MEMBERS.includes(operationType)) void this.getMemberListReq();
    if (operationType === Operation.Quit) {
      this.guildDetail = undefined;
      GameMVC.mainPy.clearTag(EChatChannelType.EChatChannelTypeGuild);
      // Some servers still name the guild that was left; its features would ask them about it.
      this.decorateInfo({ ...reply.playerGuild, guildId: 0 });
    } else this.decorateInfo(reply.playerGuild, reply.guildDetail);
    notify(CN.GUILD_GUILD_APPLY_LIST_UPDATE);
    return true;
  }

  #take(playerGuild?: guild.PlayerGuild, detail?: guild.GuildDetail): void {
    if (playerGuild) GameMVC.playerPy.playerGuildVO.update(playerGuild);
    if (!detail) return;
    if (this.guildDetail) this.guildDetail.update(detail);
    else this.guildDetail = new GuildDetailVO(detail);
  }
}
