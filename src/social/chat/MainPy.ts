import { facade, notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { isTextAllowed } from '../../app/textCheck.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType as Channel, SystemMessageShow } from '../../data/enums/social.ts';
import { SWITCH, type Switch } from '../../data/enums/SWITCH.ts';
import { clock } from '../../engine/clock.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { readEach } from '../../engine/json.ts';
import type { chat, gameDef } from '../../gen/messages.ts';
import { followLink } from './links.ts';
import { SharedMaps } from './SharedMaps.ts';
import { channelsOf, preTreatMsg, textFlowOf, type ChatMessage } from './messages.ts';

export interface Partner {
  baseInfo: gameDef.BaseInfo;
  /** When they last talked, in server seconds. */
  dt: number;
}

const LATE_BROADCAST = 48;
const LATE = 10_000;
const FIRST_SHOWN = 15;
const HISTORY = [2, 3, 4, 5, 6, 7];
const SYSTEM_TAB = 3;

const bySendTime = (a: ChatMessage, b: ChatMessage): number => (a.sendDt ?? 0) - (b.sendDt ?? 0);
/** Both zone channels share a tab. */
const tabOf = (channel: number): number =>
  channel === Channel.EChatChannelNewZone ? Channel.EChatChannelTypeZone : channel;

/** What players and the server say: by channel, to one player, and on the banner. */
export class MainPy extends BaseProxy {
  static readonly N = 'MainProxy';

  readonly ChatList: ChatMessage[][] = Array.from({ length: 8 }, () => []);
  /** For the banner, newest first. */
  broadcastChatList: { textFlow: TextRun[]; sendDt: number }[] = [];
  maxMsgShow = FIRST_SHOWN;
  /** Tab that the chat window shows, or showed last. */
  curChannel: number = Channel.SameServer;
  serverBlackList: readonly number[] = [];
  readonly maxPrivatePlayerNum = 5;
  addedPrivatePlayerList: Partner[] = [];
  /** With whom the chat window talks in private. */
  curPrivateChoseId: number | undefined;
  /** Milliseconds until the player may speak again. */
  cooldown = 0;
  readonly noticesTag = new Set<number>();
  readonly channel_2_notice: Readonly<Record<number, number>> = {
    [Channel.SameServer]: NT.CHAT_SAME_SERVER,
    [Channel.EChatChannelTypeGuild]: NT.CHAT_GUILD,
    [Channel.EChatChannelTypeZone]: NT.CHAT_ZONE,
    [Channel.EChatChannelTypePrivate]: NT.CHAT_PRIVATE,
  };
  #timer: number | undefined;
  /** Whose talk is held. */
  #guildId = 0;
  /** What the server said last of those whom the player talks to: their names come later, in any order. */
  #partners: readonly chat.ChatListInfo[] = [];
  readonly #added = new Set<number>();

  // Modes with a map for several players ask here where everybody stands.
  readonly #maps = new SharedMaps();
  readonly getMyCoordinateInfo = this.#maps.getMyCoordinateInfo;
  readonly getOtherCoordinateInfo = this.#maps.getOtherCoordinateInfo;
  readonly GetCoordinateInfo = this.#maps.GetCoordinateInfo;
  readonly SyncCoordinateInfo = this.#maps.SyncCoordinateInfo;
  readonly updateCoordinate = this.#maps.updateCoordinate;

  constructor() {
    super(MainPy.N);
    // Tabs that don't open can't be read.
    const canOpen: Record<number, () => boolean> = {
      [Channel.EChatChannelTypeGuild]: () => GameMVC.guildPy.isInGuild(),
      [Channel.EChatChannelTypePrivate]: () => this.getPrivateChatPlayerList().length > 0,
    };
    for (const [channel, id] of Object.entries(this.channel_2_notice)) {
      const isLit = () => this.noticesTag.has(Number(channel)) && (canOpen[Number(channel)]?.() ?? true);
      NoticeManager.registerCB(id, isLit, undefined, MODULE.Chat);
      NoticeManager.setChildType(NT.CHAT_MAIN, id);
      NoticeManager.setChildType(NT.CHAT_MAIN2, id);
    }
  }

  getAllChatList(): void {
    for (const channel of HISTORY) void this.getChatList(channel);
    this.maxMsgShow = constant('SystemMessageShowMax') ?? FIRST_SHOWN;
  }

  /** The server may leave out what the player has: the answer joins it. */
  async getChatList(channelType: number): Promise<void> {
    const msgId = Math.max(0, ...this.ChatList[channelType]!.map(({ msgId: id = 0 }) => id));
    const reply = await ask('chat', 'GetChatList', { msgId, channelType });
    if (!reply) return;
    const told = readEach(reply.messageList, preTreatMsg);
    const ids = new Set(told.map(({ msgId: id }) => id));
    const held = this.ChatList[channelType]!.filter(({ msgId: id }) => id && !ids.has(id));
    this.ChatList[channelType] = [...held, ...told].sort(bySendTime);
    if (channelType === Channel.EChatChannelTypePrivate) await this.#setPartners(reply.chatList);
    else notify(CN.MAIN_CHAT_UPDATE);
  }

  /** What was said in a guild stays there. */
  followGuild(): void {
    const { guildId } = GameMVC.playerPy.playerGuildVO;
    if (guildId === this.#guildId) return;
    this.#guildId = guildId;
    this.ChatList[Channel.EChatChannelTypeGuild] = [];
    this.clearTag(Channel.EChatChannelTypeGuild);
    if (guildId) void this.getChatList(Channel.EChatChannelTypeGuild);
    else notify(CN.MAIN_CHAT_UPDATE);
  }

  async getServerBlackList(): Promise<void> {
    const reply = await ask('chat', 'GetServerBlackList');
    if (reply) this.serverBlackList = reply.playerIdList ?? [];
  }

  newMessage(message: chat.SChatMsg | undefined): void {
    if (!message || GameMVC.friendPy.isInBlacklist(message.fromPlayer?.playerId ?? 0)) return;
    const isPrivate = message.channelType === Channel.EChatChannelTypePrivate;
    if (isPrivate && !Utils.UnlockMgr.isUnlocked(MODULE.ChatPrivate)) return;
    const treated = preTreatMsg(message);
    // What it tells of is still to be seen.
    if (message.broadcastId === LATE_BROADCAST) clock.setTimeout(() => this.onReceiveMsg(treated), LATE);
    else this.onReceiveMsg(treated);
  }

  onReceiveMsg(message: ChatMessage): void {
    const { channelType = Channel.SameServer, ShowType, sendDt = 0, fromPlayer, toPlayer } = message;
    const list = this.ChatList[channelType];
    if (!list) return;
    const isPrivate = channelType === Channel.EChatChannelTypePrivate;
    if (ShowType !== SystemMessageShow.ChatChannel && channelType === Channel.EChatChannelTypeSystem) {
      this.broadcastChatList.push({ textFlow: textFlowOf(message, 'ink'), sendDt });
      this.broadcastChatList.sort((a, b) => b.sendDt - a.sendDt);
    }
    list.push(message);
    if (!isPrivate) list.splice(0, list.length - this.maxMsgShow);
    const partner = GameMVC.loginPy.isSelf(fromPlayer?.playerId) ? toPlayer : fromPlayer;
    if (isPrivate && partner) this.setLastPrivateTalk(partner.playerId, sendDt);
    notify(CN.MAIN_CHAT_UPDATE, message);
    this.#mark(tabOf(channelType));
  }

  /** The window shows this channel now. */
  clearTag(channel: number): void {
    this.noticesTag.delete(channel);
    NoticeManager.updateNotice(this.channel_2_notice[channel]);
  }

  /** What a tab shows, oldest first. */
  getDataProvider(channel: number, partnerId?: number): ChatMessage[] {
    const { friendPy } = GameMVC;
    const system = this.ChatList[Channel.EChatChannelTypeSystem]!;
    const announced = (tab: number) => system.filter(message => channelsOf(message)?.includes(tab));
    const candidates: Record<number, () => ChatMessage[]> = {
      [Channel.SameServer]: () => [
        ...system.filter(message => channelsOf(message)?.includes(SYSTEM_TAB) ?? true),
        ...this.ChatList[channel]!,
      ],
      [Channel.EChatChannelTypePrivate]: () =>
        this.ChatList[channel]!.filter(({ fromPlayer, toPlayer }) =>
          [fromPlayer?.playerId, toPlayer?.playerId].includes(partnerId),
        ),
      [Channel.EChatChannelTypeZone]: () => [
        ...announced(channel),
        ...this.ChatList[channel]!,
        ...this.ChatList[Channel.EChatChannelNewZone]!,
      ],
    };
    const isHeard = ({ fromPlayer }: ChatMessage) => {
      const id = fromPlayer?.playerId ?? 0;
      return !friendPy.isInBlacklist(id) && !this.serverBlackList.includes(id);
    };
    return (candidates[channel]?.() ?? [...announced(channel), ...this.ChatList[channel]!])
      .filter(isHeard)
      .sort(bySendTime)
      .slice(-(constant('SystemMessageShowMax') ?? FIRST_SHOWN));
  }

  /** False if it was not sent. */
  async SendMessage(
    channel: number,
    content: string,
    playerId = 0,
    checkType = 0,
    params = '',
    ignoresCooldown = false,
  ): Promise<boolean> {
    if (this.cooldown > 0 && !ignoresCooldown) {
      tell('口干舌燥，请休息一会');
      return false;
    }
    if (!(await this.checkTextVaild(content))) return false;
    const channelType = channel === Channel.EChatChannelTypeZone ? Channel.EChatChannelNewZone : channel;
    const reply = await ask('chat', 'SendMessage', { channelType, content, playerId, checkType, params });
    if (reply) this.startCooldown();
    return Boolean(reply);
  }

  /** Tells the player if the text is refused. */
  async checkTextVaild(
    text: string,
    config: Switch = SWITCH.CheckTextVaildCommon,
    refusal = '输入内容不合法',
  ): Promise<boolean> {
    const isAllowed = await isTextAllowed(text, config);
    if (!isAllowed) tell(refusal);
    return isAllowed;
  }

  bindChatLinkJump(link: string, context: { channelType?: number } = {}): void {
    followLink(link, context);
  }

  async addPrivatePlayer(tPlayerId: number | undefined): Promise<void> {
    if (!tPlayerId || this.isAdding(tPlayerId)) return;
    this.#added.add(tPlayerId);
    const reply = await ask('chat', 'AddChatList', { tPlayerId });
    if (reply) await this.#setPartners(reply.chatList);
    this.#added.delete(tPlayerId);
  }

  /** The server has yet to tell that they are among those whom the player talks to. */
  isAdding(playerId: number | undefined): boolean {
    return this.#added.has(playerId ?? 0);
  }

  async removePrivateChatPlayer(tPlayerId: number | undefined): Promise<void> {
    const reply = tPlayerId && (await ask('chat', 'RemoveChatList', { tPlayerId }));
    if (reply) await this.#setPartners(reply.chatList);
  }

  getPrivateChatPlayerList(): Partner[] {
    return this.addedPrivatePlayerList.filter(
      ({ baseInfo }) => !GameMVC.friendPy.isInBlacklist(baseInfo.playerId ?? 0),
    );
  }

  /** Without a partner: the newest one becomes the current one. */
  setLastPrivateTalk(playerId?: number, dt?: number): number | undefined {
    if (!playerId || !dt)
      return (this.curPrivateChoseId = this.getPrivateChatPlayerList()[0]?.baseInfo.playerId);
    const held = this.addedPrivatePlayerList.find(({ baseInfo }) => baseInfo.playerId === playerId);
    if (!held) {
      void this.addPrivatePlayer(playerId);
      return this.curPrivateChoseId;
    }
    held.dt = dt;
    this.addedPrivatePlayerList.sort((a, b) => b.dt - a.dt);
    notify(CN.MAIN_CHAT_PRIVATEPLAYER_UPDATE);
    return this.curPrivateChoseId;
  }

  deleteMessages(ids: readonly number[]): void {
    for (const [channel, list] of this.ChatList.entries())
      this.ChatList[channel] = list.filter(({ msgId = 0 }) => !ids.includes(msgId));
  }

  async #setPartners(infos: readonly chat.ChatListInfo[] = []): Promise<void> {
    this.#partners = infos;
    // Whom the window talks with stays, however many others write meanwhile. It may only be opening for them.
    const isWanted = ({ playerId }: chat.ChatListInfo) =>
      Number(playerId === this.curPrivateChoseId || this.isAdding(playerId));
    const newest = infos
      .toSorted((a, b) => isWanted(b) - isWanted(a) || (b.dt ?? 0) - (a.dt ?? 0))
      .slice(0, this.maxPrivatePlayerNum)
      .filter(({ playerId = 0 }) => !GameMVC.friendPy.isInBlacklist(playerId))
      .sort((a, b) => (b.dt ?? 0) - (a.dt ?? 0));
    const known = new Map(this.addedPrivatePlayerList.map(({ baseInfo }) => [baseInfo.playerId, baseInfo]));
    const partners = await Promise.all(
      newest.map(async ({ playerId = 0, dt = 0 }) => {
        const found = await GameMVC.playerPy.publicBaseInfos.get(playerId);
        // Some players are gone: they keep nobody else away.
        const baseInfo = found?.baseInfo ?? known.get(playerId);
        return baseInfo ? [{ baseInfo, dt }] : [];
      }),
    );
    if (infos !== this.#partners) return;
    this.addedPrivatePlayerList = partners.flat();
    this.followBlacklist();
  }

  /** Who is silenced is neither heard nor talked to. */
  followBlacklist(): void {
    NoticeManager.updateNotice(NT.CHAT_PRIVATE);
    notify(CN.MAIN_CHAT_UPDATE);
    notify(CN.MAIN_CHAT_PRIVATEPLAYER_UPDATE);
  }

  #mark(tab: number): void {
    const isShown = tab === this.curChannel && facade().retrieveMediator<any>('ChatMediator')?.isOpen;
    if (tab === Channel.EChatChannelTypeSystem || isShown || this.noticesTag.has(tab)) return;
    this.noticesTag.add(tab);
    NoticeManager.updateNotice(this.channel_2_notice[tab]);
  }

  /** Whoever speaks to all players has to wait before the next time. */
  startCooldown(): void {
    // What is said without waiting does not make the wait longer.
    if (this.#timer !== undefined) return;
    this.cooldown = constant('chatSendDuration') ?? 0;
    const step = () => notify(CN.MAIN_CHAT_TASK_STEP, this.cooldown);
    step();
    this.#timer = clock.setInterval(() => {
      this.cooldown = Math.max(0, this.cooldown - 1000);
      if (!this.cooldown) this.#timer = void clock.clearInterval(this.#timer);
      step();
    }, 1000);
  }
}
