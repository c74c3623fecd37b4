import { DAY, nextMidnight, serverTime } from '../../data/calendar.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds } from '../rows.ts';

// A server fights one boss after the other, every day within a window of time.

export type Section = [
  unused: unknown,
  cost: Json<Triple[]>,
  unused: unknown,
  random: [rewards: Json<Triple[]>][],
  unused: unknown,
  killRewards: Json<Triple[]>,
];

interface Attack {
  playerId: number;
  name: string;
  dt: number;
  isKilled?: boolean;
}

export type BossActivity = ActivityVO<
  [window: [begin: number[], end: number[]], sections: Section[]],
  {
    /** From 1 on. */
    sectionId: number;
    life: [maximum: number, left: number];
    /** By section. */
    attackList?: Record<number, Attack[]>;
    targeted?: number[];
  }
>;

/** After the last section its boss comes again and again. */
export const sectionOf = ({ content, data }: BossActivity): Section | undefined =>
  content[1][Math.min(data.sectionId ?? 0, content[1].length) - 1];

const secondsOf = ([hour = 0, minute = 0, second = 0]: number[]): number =>
  hour * 3600 + minute * 60 + second;

interface Opening {
  isOpen: boolean;
  tip: string;
  /** In server seconds; none when there is nothing to wait for. */
  until?: number;
}

export function openingAt({ content, endDt }: BossActivity, now = serverTime()): Opening {
  const midnight = nextMidnight(now) - DAY;
  const [begin, end] = content[0].map(time => midnight + secondsOf(time)) as [number, number];
  const [opens, closes] = ['距离挑战开启时间:', '距离挑战结束时间:'];
  if (now <= begin) return { isOpen: false, tip: opens, until: begin };
  if (now <= end) return { isOpen: true, tip: closes, until: end };
  if (begin + DAY < endDt) return { isOpen: false, tip: opens, until: begin + DAY };
  return { isOpen: false, tip: '活动已结束' };
}

const attacksOf = ({ data }: BossActivity): [section: number, attacks: Attack[]][] =>
  Object.entries<Attack[]>(data.attackList ?? {})
    .map(([section, attacks]): [number, Attack[]] => [Number(section), attacks])
    .sort(([a], [b]) => a - b);

/** How far the day has come: the sections that were fought, and whether the first boss is dead. */
export function progressOf(activity: BossActivity): { sections: number; isFirstDead: boolean } {
  const sections = attacksOf(activity);
  return {
    sections: sections.length,
    isFirstDead: sections[0]?.[1].some(({ isKilled }) => isKilled) ?? false,
  };
}

/** The death of the day's first boss brings everybody a red pocket. */
export function hasRedPocket(activity: BossActivity): boolean {
  const [first] = attacksOf(activity);
  const { sectionId = 0, targeted } = activity.data;
  return first !== undefined && sectionId > first[0] && !holds(targeted, 0);
}

/** What others did since the first `known` attacks, in the order in which it is told: from the last one on. */
export function tidings(
  activity: BossActivity,
  known: number,
  isSelf: (playerId: number) => boolean,
): { texts: string[]; count: number } {
  const attacks = attacksOf(activity)
    .flatMap(([section, list]) => list.map(attack => ({ ...attack, section })))
    .sort((a, b) => a.dt - b.dt);
  const { sectionId = 0 } = activity.data;
  const texts: string[] = [];
  let kill: string | undefined;
  for (const { section, name, playerId, isKilled } of attacks.slice(known)) {
    if (isKilled) {
      if (section === sectionId - 1) kill = `${name}豪气冲天，驱除魔物，一波红包来袭！！！`;
    } else if (!isSelf(playerId)) texts.push(`喜贺新春，鞭炮除岁，${name}对boss发起过攻击。`);
  }
  return { texts: kill ? [...texts, kill] : texts, count: attacks.length };
}

/** Near its end nobody knows how much life the boss has left. */
const SECRET = 20;

export function lifeOf({ data }: BossActivity): { maximum: number; value: number; text: string } {
  const [maximum = 0, left = 0] = data.life ?? [];
  const percent = Math.floor((left * 100) / (maximum || 1));
  return percent <= SECRET
    ? { maximum, value: maximum / 5, text: '??%' }
    : { maximum, value: left, text: `${percent}%` };
}
