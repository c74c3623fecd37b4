import { clock } from '../../../src/engine/clock.ts';
import { EChatChannelType as Channel } from '../../../src/data/enums/social.ts';
import type { chat as wire, gameDef } from '../../../src/gen/messages.ts';
import { acceptInvitation } from '../crews.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { heroCode } from '../../tables/heroes.ts';
import { guildOf, type Guild } from '../guilds.ts';
import { everybody, neighbours } from '../neighbours.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { passOn } from './platform.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

const talk: Record<number, readonly string[]> = {
  [Channel.SameServer]: [
    '有人一起打副本吗？',
    '新来的朋友记得先去看变强秘籍#003#',
    '今晚零点竞技场结算，冲一冲！',
    '灯塔的光今天特别亮#021#',
    '永恒之塔第四层怎么过呀？',
  ],
  [Channel.EChatChannelTypeZone]: ['求一个稳定活跃的公会~', '恭喜楼上出货#045#', '大家好，我是新来的'],
};
const answers = ['哈哈，说得对#012#', '加油！', '我也这么觉得', '等我练好就来找你切磋#034#', '欢迎欢迎'];

let last = 0;
export const say = (
  channelType: number,
  fromPlayer: gameDef.BaseInfo,
  content: string,
  more: Partial<wire.SChatMsg> = {},
): wire.SChatMsg =>
  ({
    msgId: ++last,
    channelType,
    sendDt: now(),
    content,
    fromPlayer,
    sourceType: 1,
    broadcastId: 0,
    params: '',
    ...more,
  }) as wire.SChatMsg;

/** How much of each channel newcomers still hear. */
const KEPT = 60;

/** What was said, the oldest first; in the town somebody always talks. */
const history: Record<number, wire.SChatMsg[]> = Object.fromEntries(
  Object.values(Channel).map(channel => [
    channel,
    (talk[channel] ?? []).map((line, index) =>
      say(channel, neighbours[index * 3 + 1]!, line, { sendDt: now() - 600 + index * 60 }),
    ),
  ]),
);

const isBetween = (id: number, { fromPlayer, toPlayer }: wire.SChatMsg): boolean =>
  fromPlayer?.playerId === id || toPlayer?.playerId === id;

/** Tells it to all who hear it, and keeps it for who comes later. */
export function spread(message: wire.SChatMsg, guild?: Guild): void {
  const held = guild?.talk ?? history[message.channelType!]!;
  held.push(message);
  held.splice(0, held.length - KEPT);
  const isPrivate = message.channelType === Channel.EChatChannelTypePrivate;
  for (const [id, { push }] of online)
    if (guild ? guild.members.has(id) : !isPrivate || isBetween(id, message))
      push('chat.NewMessageP', { message });
}

/** Private partners, and when they last talked. */
const partnersOf = perPlayer(() => new Map<number, number>());
const chatList = (player: Player): wire.ChatListInfo[] =>
  [...partnersOf(player)].map(([playerId, dt]) => ({ playerId, dt }));

/** Somebody has found a hero: %s and %s. */
const FOUND = 2;

function announceFind({ push }: Context): void {
  const { playerId, name } = neighbours[4]!;
  const params = JSON.stringify([
    [name, playerId],
    ['', heroCode(5)],
  ]);
  const more = { broadcastId: FOUND, params, sourceType: 2 };
  push('chat.NewMessageP', {
    message: say(Channel.EChatChannelTypeSystem, undefined as never, '', more),
  });
}

export const chat: Handlers<'chat'> = {
  /** Only what came after the last message that the client has. */
  GetChatList({ channelType = 0, msgId: last = 0 }, context) {
    const { player } = context;
    if (channelType === Channel.EChatChannelTypeSystem) clock.setTimeout(() => announceFind(context), 20_000);
    const isGuild = channelType === Channel.EChatChannelTypeGuild;
    const isPrivate = channelType === Channel.EChatChannelTypePrivate;
    const held = (isGuild ? guildOf(player.id)?.talk : history[channelType]) ?? [];
    const isNew = (message: wire.SChatMsg) =>
      message.msgId! > last && (!isPrivate || isBetween(player.id, message));
    return { messageList: held.filter(isNew), chatList: chatList(player) };
  },
  /** Somebody of the town always answers; players answer for themselves. */
  SendMessage({ channelType = 0, content = '', playerId = 0, params = '' }, context) {
    const { player, world } = context;
    const isPrivate = channelType === Channel.EChatChannelTypePrivate;
    const toPlayer = isPrivate ? world.cardOf(playerId) : undefined;
    if (isPrivate && !toPlayer) throw new Refusal(Refused.parameter);
    passOn(player, content);
    const partner = world.playerWith(playerId);
    if (isPrivate) partnersOf(player).set(playerId, now());
    if (partner) partnersOf(partner).set(player.id, now());
    const isGuild = channelType === Channel.EChatChannelTypeGuild;
    const guild = isGuild ? guildOf(player.id) : undefined;
    if (isGuild && !guild) throw new Refusal(Refused.guild);
    spread(say(channelType, player.card, content, { params, ...(toPlayer && { toPlayer }) }), guild);
    if (partner) return;
    if (toPlayer) acceptInvitation(world, playerId, params);
    const others = guild ? everybody.filter(({ playerId: id }) => guild.members.has(id!)) : neighbours;
    const other = toPlayer ?? others[last % others.length];
    if (!other) return;
    clock.setTimeout(() => {
      const more = isPrivate ? { toPlayer: player.card } : {};
      spread(say(channelType, other, answers[last % answers.length]!, more), guild);
    }, 2500);
  },
  AddChatList({ tPlayerId = 0 }, { player }) {
    partnersOf(player).set(tPlayerId, now());
    return { chatList: chatList(player) };
  },
  RemoveChatList({ tPlayerId = 0 }, { player }) {
    partnersOf(player).delete(tPlayerId);
    return { chatList: chatList(player) };
  },
  GetServerBlackList: () => ({ playerIdList: [] }),
};
