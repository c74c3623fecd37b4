import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType as Channel } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { dotTabs } from '../../ui/frames/tabDots.ts';
import { PlayerHead } from '../../ui/heads/heads.ts';
import { ChatItem, emojiName } from './ChatItem.ts';
import { channelsOf, type ChatMessage } from './messages.ts';

interface ChatParams {
  NextChannelType?: number;
  /** In private: with whom. */
  playerId?: number;
}

const EMOJIS = Array.from({ length: 100 }, (_, index) => String(index + 1).padStart(3, '0'));

const tabs = [
  { label: '世界', channel: Channel.EChatChannelTypeZone },
  { label: '本服', channel: Channel.SameServer },
  { label: '公会', channel: Channel.EChatChannelTypeGuild },
  { label: '私聊', channel: Channel.EChatChannelTypePrivate },
] as const;

/** Who is in no guild, or no longer, has no part in its talk. */
const isClosed = (channel: number): boolean =>
  channel === Channel.EChatChannelTypeGuild && !GameMVC.guildPy.isInGuild();

class ChatEmojiItem extends skinned('ChatEmojiItemSkin', ItemRenderer) {
  protected override dataChanged(): void {
    this.img_emoji.source = emojiName(this.data);
  }
}

/** The chat window. */
export class ChatMain extends skinned('ChatMainSkin', BasePanel)<ChatParams> {
  #channel: number = Channel.EChatChannelTypeZone;
  #isFirst = true;
  /** Came while the player was reading older ones. */
  #unread = 0;

  protected override childrenCreated(): void {
    const { mainPy } = GameMVC;
    const isPrivateOpen = Utils.UnlockMgr.isUnlocked(MODULE.ChatPrivate);
    this.tabbar.dataProvider = tabs.slice(0, isPrivateOpen ? 4 : 3).map(({ label }) => label);
    this.tabbar.onItemTap((_label, index) => this.#chooseTab(tabs[index]!.channel));
    const notices = tabs.map(({ channel }) => mainPy.channel_2_notice[channel]);
    dotTabs(this, this.tabbar, notices);
    this.list_chat.on(Ev.SCROLL, () => this.#isAtEnd && this.#clearUnread());
    this.ed_text.maxChars = this.#longest;
    this.list_emoji.show(ChatEmojiItem, EMOJIS);
    this.list_emoji.onItemTap((number: string) => {
      this.ed_text.text += `#${number}#`;
      this.gp_emoji.visible = false;
    });
    this.btn_emoji.onTap(() => (this.gp_emoji.visible = !this.gp_emoji.visible));
    this.btn_send.onTap(oneAtATime(() => this.#send()));
    this.btn_new.onTap(() => this.#toEnd());
    this.btn_remove.onTap(() => void mainPy.removePrivateChatPlayer(this.#partner));
    if (Utils.SDKMgr.getPerformConfig(SWITCH.HideChatSend)) {
      this.ed_text.enabled = false;
      this.ed_text.parent!.onTap(() => tell('聊天系统正在维护升级'));
    }
    this.updateInterval(mainPy.cooldown);
  }

  override updateView(params?: ChatParams): void {
    super.updateView();
    if (!params) return;
    const isPrivate = (channel: number) => channel === Channel.EChatChannelTypePrivate;
    const wanted = params.NextChannelType ?? (this.#isFirst ? GameMVC.mainPy.curChannel : this.#channel);
    const channel = isClosed(wanted) ? Channel.SameServer : wanted;
    if (!this.#isFirst && channel === this.#channel && !isPrivate(channel)) return;
    this.#isFirst = false;
    const { mainPy } = GameMVC;
    this.#channel = mainPy.curChannel = channel;
    if (isPrivate(channel) && params.playerId) mainPy.curPrivateChoseId = params.playerId;
    else if (isPrivate(channel)) mainPy.setLastPrivateTalk();
    this.tabbar.selectedIndex = tabs.findIndex(tab => tab.channel === channel);
    this.gp_partners.visible = isPrivate(channel);
    this.scl.top = isPrivate(channel) ? 320 : 180;
    this.#fill();
    this.#showPartners();
    mainPy.clearTag(channel);
    this.#toEnd();
  }

  /** Something else than a new message has changed what there is to read. */
  redraw(): void {
    if (this.#isFirst) return;
    if (isClosed(this.#channel)) return this.updateView({});
    const wasAtEnd = this.#isAtEnd;
    this.#fill();
    if (wasAtEnd) this.#toEnd();
  }

  insertItem(message: ChatMessage): void {
    if (!this.#belongs(message) || this.list_chat.dataProvider.includes(message)) return;
    const wasAtEnd = this.#isAtEnd;
    const last = this.list_chat.shownCells.at(-1);
    const place = last?.y ?? 0;
    this.list_chat.append(message, GameMVC.mainPy.maxMsgShow);
    if (!wasAtEnd && last) {
      // The oldest message has gone: what the player reads stays where it is.
      this.validateNow();
      this.list_chat.scrollY = Math.max(0, this.list_chat.scrollY + last.y - place);
    }
    if (wasAtEnd || GameMVC.loginPy.isSelf(message.fromPlayer?.playerId)) return this.#toEnd();
    this.#unread++;
    this.btn_new.label = `${this.#unread}条新的消息`;
    this.btn_new.visible = true;
  }

  /** The latest talk comes forward, unless the player is writing in another one, or has only just begun it. */
  updatePrivateChatPlayer(): void {
    if (this.#channel !== Channel.EChatChannelTypePrivate) return;
    const { mainPy } = GameMVC;
    const partners = mainPy.getPrivateChatPlayerList().map(({ baseInfo }) => baseInfo.playerId);
    const isWriting = this.ed_text.text && partners.includes(this.#partner);
    const [playerId] = partners;
    if (isWriting || mainPy.isAdding(this.#partner) || playerId === this.#partner) this.#showPartners();
    else this.updateView({ NextChannelType: this.#channel, ...(playerId && { playerId }) });
  }

  get #partner(): number | undefined {
    return GameMVC.mainPy.curPrivateChoseId;
  }

  #fill(): void {
    this.list_chat.show(ChatItem, GameMVC.mainPy.getDataProvider(this.#channel, this.#partner));
  }

  #showPartners(): void {
    this.gp_heads.removeAll();
    this.lb_partner.text = '';
    for (const { baseInfo } of GameMVC.mainPy.getPrivateChatPlayerList()) {
      const head = this.gp_heads.add(new PlayerHead());
      const isCurrent = baseInfo.playerId === this.#partner;
      if (isCurrent) this.lb_partner.text = `与 ${baseInfo.name} 对话`;
      Object.assign(head, { scaleX: 0.76, scaleY: 0.76, alpha: isCurrent ? 1 : 0.55 });
      const { playerId } = baseInfo;
      const tapEvent = () =>
        this.updateView({ NextChannelType: this.#channel, ...(playerId && { playerId }) });
      head.updateData({ vo: baseInfo, tapEvent });
    }
  }

  /** Milliseconds until the player may speak again. */
  updateInterval(left: number): void {
    this.btn_send.label = left > 0 ? `${Math.ceil(left / 1000)}s` : '发送';
  }

  get #longest(): number {
    return constant('contentLengthLimit') ?? 50;
  }

  get #isAtEnd(): boolean {
    return this.list_chat.scrollY >= this.scl.maxScrollY - 4;
  }

  #belongs(message: ChatMessage): boolean {
    const { channelType } = message;
    const announced = channelsOf(message);
    if (channelType === Channel.EChatChannelTypeSystem)
      return (
        announced?.includes(this.#channel === Channel.SameServer ? 3 : this.#channel) ??
        this.#channel === Channel.SameServer
      );
    if (channelType === Channel.EChatChannelNewZone) return this.#channel === Channel.EChatChannelTypeZone;
    if (channelType !== this.#channel) return false;
    const people = [message.fromPlayer?.playerId, message.toPlayer?.playerId];
    return channelType !== Channel.EChatChannelTypePrivate || people.includes(this.#partner);
  }

  #chooseTab(channel: number): void {
    const { mainPy } = GameMVC;
    const refusal = isClosed(channel)
      ? '未加入公会'
      : channel === Channel.EChatChannelTypePrivate && !mainPy.getPrivateChatPlayerList().length
        ? '暂无私聊消息'
        : '';
    if (!refusal) return this.updateView({ NextChannelType: channel });
    tell(refusal);
    this.tabbar.selectedIndex = tabs.findIndex(tab => tab.channel === this.#channel);
  }

  async #send(): Promise<void> {
    const { mainPy } = GameMVC;
    const text = this.ed_text.text;
    if (!Utils.UnlockMgr.checkPass(MODULE.Chat).allow) return;
    if (mainPy.cooldown > 0) return tell('口干舌燥，请休息一会');
    if (!text.trim()) return tell('请先输入内容');
    if ([...text].length > this.#longest) return tell(`最多输入${this.#longest}个字`);
    const isPrivate = this.#channel === Channel.EChatChannelTypePrivate;
    if (isPrivate && !this.#partner) return tell('找不到聊天对象');
    const partner = isPrivate ? this.#partner : 0;
    const isSent = await mainPy.SendMessage(this.#channel, text, partner);
    // The player may be writing the next one.
    if (isSent && this.ed_text.text === text) this.ed_text.text = '';
  }

  #clearUnread(): void {
    this.#unread = 0;
    this.btn_new.visible = false;
  }

  #toEnd(): void {
    this.#clearUnread();
    clock.nextFrame(() => {
      if (!this.stage) return;
      this.scl.stop();
      this.validateNow();
      this.list_chat.scrollY = this.scl.maxScrollY;
    });
  }
}
