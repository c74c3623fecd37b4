import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import {
  ChatMsgSourceType,
  EChatChannelType as Channel,
  EChatJumpType,
  SystemMessageShow,
} from '../../data/enums/social.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readList } from '../../engine/json.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { chat } from '../../gen/messages.ts';
import { colors, rarities, toneOnPaper } from '../../data/display/colors.ts';
import { isInvitation } from './invitations.ts';

export interface ChatMessage extends Partial<chat.SChatMsg> {
  /** Banner, chat, or both. */
  ShowType: number;
  /** As the chat window draws it. */
  textFlow: TextRun[];
}

/** [jump type, text, id, module or kind of thing, …] */
type Link = readonly any[];

interface Segment {
  text: string;
  color?: number | undefined;
  link?: Link;
  /** How many letters before and behind take its colour. */
  lends?: readonly [before: number, after: number];
}

/** The chat is paper, the banner ink. */
type Ground = 'paper' | 'ink';

const tones = {
  paper: { action: colors.success, someone: colors.tealDark, plain: colors.danger },
  ink: { action: colors.successOnInk, someone: rarities[2].light, plain: colors.amberLight },
};

const HERO_KIND = 4;
const heroQuality = (stars: number): number => [3, 5, 9, 13].filter(limit => stars > limit).length + 2;

/** Where a template has nothing, the message's own values stand. */
const merge = (template: Link, values: Link): Link => {
  const merged = [...template];
  values.forEach((value, index) => (merged[index + 1] ||= value));
  return merged;
};

function resolve([jump, text, id, kind, ...more]: Link, ground: Ground): Segment {
  const tone = tones[ground];
  const isPerson = kind === EEntityType.EEntityTypePlayer || kind === EEntityType.EEntityTypeGuild;
  let shown = text ? String(text) : '';
  let color: number | undefined;
  if (shown) {
    if (jump === EChatJumpType.JumpModule) color = tone.action;
    else if (isPerson) color = tone.someone;
  } else {
    const row: any = GeneralConfig.getEntityConfigByCode(undefined, id);
    const isHero = Math.floor(Number(id) / 10_000_000) === HERO_KIND;
    const quality = isHero ? heroQuality(row?.initStar) : (row?.color ?? row?.initStar);
    shown = row?.name ?? String(text ?? '');
    color = ground === 'paper' ? toneOnPaper(quality) : rarities[quality - 1]?.light;
  }
  return id || kind
    ? { text: shown, color, link: [jump, id, kind, ...more] }
    : { text: shown, color: tone.plain };
}

/** The letters next to a coloured value may take its colour. */
function lend(segments: readonly Segment[]): Segment[] {
  return segments.flatMap((segment, index) => {
    if (segment.lends) return [segment];
    const [before, after] = [segments[index - 1], segments[index + 1]];
    const head = before?.lends?.[1] ?? 0;
    const tail = Math.min(after?.lends?.[0] ?? 0, segment.text.length - head);
    const end = segment.text.length - Math.max(0, tail);
    return [
      { ...segment, text: segment.text.slice(0, head), color: before?.color },
      { ...segment, text: segment.text.slice(head, end) },
      { ...segment, text: segment.text.slice(end), color: after?.color },
    ];
  });
}

/** Names a stage by its section, which counts through all stages of five sections each. */
const SECTION_CLEARED = 25;
/** Lists up to three prizes; 0 stands for those that there are not. */
const PRIZES_WON = 29;

const sectionOfStage = (section: unknown): number => Number(section) % 5 || 5;

/** At most two can be missing. */
function withoutMissingPrizes(runs: TextRun[]): TextRun[] {
  for (let times = 0; times < 2; times++) {
    const missing = runs.findIndex(({ text }, index) => text === '、' && runs[index + 1]?.text === '0');
    if (missing >= 0) runs.splice(missing, 2);
  }
  return runs;
}

/** Players type less; what the client writes for them holds links and is a little longer. */
const LONGEST = 200;

function onOneLine(segments: readonly Segment[], left: number): Segment[] {
  return segments.map(segment => {
    const text = segment.text.replace(/\s+/g, ' ').slice(0, left);
    left -= text.length;
    return { ...segment, text };
  });
}

function segmentsOf(message: Partial<chat.SChatMsg>, ground: Ground): Segment[] {
  const { broadcastId = 0, params, fromPlayer } = message;
  const row = broadcastId ? Config.broadcastConfig()[broadcastId] : undefined;
  // The first broadcast is whatever the server writes.
  const content = row && broadcastId !== 1 ? row.content : String(message.content ?? '');
  const templates = readCell(row?.param);
  const offsets = readCell(row?.colorOffect);
  const values = readList<Link>(params);
  const [, , section] = values;
  if (broadcastId === SECTION_CLEARED && Array.isArray(section))
    values[2] = [sectionOfStage(section[0]), ...section.slice(1)];
  let given = 0;
  // What a player has sent stays short, whatever channel it names.
  const longest = row || (isSystem(message) && !fromPlayer?.playerId) ? Infinity : LONGEST;
  // Whoever types "%s" means it.
  const parts = row || params ? content.slice(0, 2 * longest).split('%s') : [content];
  const segments = parts.flatMap((text, index): Segment[] => {
    const value = values[index];
    if (!Array.isArray(value)) return [{ text }];
    const template = templates[index];
    const lends = offsets[given++] ?? [0, 0];
    return [{ text }, { ...resolve(template ? merge(template, value) : value, ground), lends }];
  });
  return row ? segments : onOneLine(segments, longest);
}

/** The server's own words. */
export const isSystem = ({ channelType, sourceType }: Partial<chat.SChatMsg>): boolean =>
  channelType === Channel.EChatChannelTypeSystem ||
  (channelType === Channel.EChatChannelTypeGuild && sourceType === ChatMsgSourceType.System);

/** Players' links lead only where their own client would have let them lead; broadcasts are the server's. */
const mayLead = (message: Partial<chat.SChatMsg>, [jump, , module]: Link): boolean =>
  jump !== EChatJumpType.JumpModule ||
  isInvitation(module) ||
  Boolean(message.broadcastId) ||
  isSystem(message);

export function textFlowOf(message: Partial<chat.SChatMsg>, ground: Ground = 'paper'): TextRun[] {
  const runs = lend(segmentsOf(message, ground))
    .filter(({ text }) => text)
    .map(({ text, color, link }) => {
      if (link && !mayLead(message, link)) return { text, style: {} };
      return {
        text,
        style: {
          ...(color !== undefined && { textColor: color }),
          ...(link && { href: `event:${JSON.stringify(link)}`, underline: true }),
        },
      };
    });
  return message.broadcastId === PRIZES_WON ? withoutMissingPrizes(runs) : runs;
}

export function preTreatMsg(message: Partial<chat.SChatMsg>): ChatMessage {
  const row = message.broadcastId ? Config.broadcastConfig()[message.broadcastId] : undefined;
  return {
    ...message,
    ShowType: Number(row?.show) || SystemMessageShow.ChatChannel,
    textFlow: textFlowOf(message),
  };
}

/** Channels whose tabs list a broadcast; nothing for what is no broadcast. */
export function channelsOf({ broadcastId }: Partial<chat.SChatMsg>): number[] | undefined {
  const row = broadcastId ? Config.broadcastConfig()[broadcastId] : undefined;
  return row && readCell(row.channel);
}
