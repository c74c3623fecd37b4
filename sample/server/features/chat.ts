import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { EChatChannelType as Channel } from '../../../src/data/enums/social.ts';
import type { chat as wire, gameDef } from '../../../src/gen/messages.ts';
import { join } from '../crews.ts';
import type { Handlers } from '../handlers.ts';
import { heroCode } from '../../tables/heroes.ts';
import { guildOf } from '../guilds.ts';
import { everybody, neighbours } from '../neighbours.ts';
import { now, type Player } from '../World.ts';
import { passOn } from './platform.ts';

const talk: Record<number, readonly string[]> = {
  [Channel.SameServer]: [
    '有人一起打副本吗？',
    '新来的朋友记得先去看变强秘籍#003#',
    '今晚八点竞技场结算，冲一冲！',
    '灯塔的光今天特别亮#021#',
    '永恒之塔第四层怎么过呀？',
  ],
  [Channel.EChatChannelTypeZone]: ['收一个稳定活跃的公会~', '恭喜楼上出货#045#', '大家好，我是新来的'],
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

const partners = new WeakMap<Player, Map<number, number>>();
const partnersOf = (player: Player): Map<number, number> => {
  let list = partners.get(player);
  if (!list) partners.set(player, (list = new Map()));
  return list;
};
const chatList = (player: Player): wire.ChatListInfo[] =>
  [...partnersOf(player)].map(([playerId, dt]) => ({ playerId, dt }));

/** Somebody has found a hero: %s and %s. */
const FOUND = 2;

export const chat: Handlers<'chat'> = {
  GetChatList({ channelType = 0 }, { player, push }) {
    if (channelType === Channel.EChatChannelTypeSystem) {
      const { playerId, name } = neighbours[4]!;
      const params = JSON.stringify([
        [name, playerId],
        ['', heroCode(5)],
      ]);
      setTimeout(() => {
        const message = say(channelType, undefined as never, '', {
          broadcastId: FOUND,
          params,
          sourceType: 2,
        });
        push('chat.NewMessageP', { message });
      }, 20_000);
    }
    if (channelType === Channel.EChatChannelTypeGuild) return { messageList: guildOf(player.id)?.talk ?? [] };
    const lines = talk[channelType] ?? [];
    return {
      messageList: lines.map((line, index) =>
        say(channelType, neighbours[index * 3 + 1]!, line, { sendDt: now() - 600 + index * 60 }),
      ),
      chatList: chatList(player),
    };
  },
  /** Somebody always answers. */
  SendMessage({ channelType = 0, content = '', playerId = 0, params = '' }, context) {
    const { player, world, push } = context;
    const toPlayer = world.cardOf(playerId);
    passOn(player, content);
    const isPrivate = channelType === Channel.EChatChannelTypePrivate;
    if (isPrivate) partnersOf(player).set(playerId, now());
    const message = say(channelType, player.card, content, { params, ...(toPlayer && { toPlayer }) });
    push('chat.NewMessageP', { message });
    if (toPlayer && params.includes(String(MODULE.TeamExpedition))) join(context, toPlayer);
    const guild = channelType === Channel.EChatChannelTypeGuild ? guildOf(player.id) : undefined;
    guild?.talk.push(message);
    const others = guild ? everybody.filter(({ playerId }) => guild.members.has(playerId!)) : neighbours;
    const other = toPlayer ?? others[last % others.length];
    if (!other) return;
    setTimeout(() => {
      const answer = say(
        channelType,
        other,
        answers[last % answers.length]!,
        isPrivate ? { toPlayer: player.card } : {},
      );
      guild?.talk.push(answer);
      push('chat.NewMessageP', { message: answer });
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
