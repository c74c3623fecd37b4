import { wallClock } from '../../app/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../data/GeneralConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { canPay } from './offers.ts';
import { holds, isListed, isTaken } from '../rows.ts';
import { getCurDay } from '../times.ts';

// When events have something for the player: collections, tasks with rules of their own, games and windows of time.

const DAY = 86_400;

/** [level, rewards] */
export const hasLevelReward = ({ content, data }: ActivityVO): boolean =>
  content.some(
    ([level]: number[]) => level! <= GameMVC.playerPy.playerInfoVO.level && !isTaken(data.targeted, level),
  );

const two = (value: number) => String(value).padStart(2, '0');

/** [id, condition]: heroes of a race, profession and star, or one hero. */
export function hasCollected({ content, data }: ActivityVO): boolean {
  const kinds: Record<string, number> = data.genericityList?.length ? JSON.parse(data.genericityList) : {};
  const numbers: { code: number; num: number }[] = data.specialList ?? [];
  const reaches = ([type, ...condition]: number[]) => {
    if (type === 1) {
      const [race = 0, profession = 0, star = 0, need = 0] = condition;
      return (kinds[two(race) + two(profession) + two(star)] ?? 0) >= need;
    }
    const [code, need = 0] = condition;
    const held = numbers.find(record => record.code === code)?.num ?? 0;
    return Boolean(GeneralConfig.getEntityConfigByCode(undefined, code)) && held >= need;
  };
  return content.some(
    ([id, [condition]]: any[]) =>
      reaches(condition) && !data.targeted?.some((record: any) => record.id === id),
  );
}

const digit = (value: number, place: number): number => Math.floor(value / place) % 10;

/** [id, target]: the target's last digit is how many; `counts` says which records help. */
const starRule =
  (counts: (target: number, record: number) => boolean) =>
  ({ content, data }: ActivityVO): boolean => {
    const records: { taskType: number; key: number }[] = data.keyList ?? [];
    return content.some(([id, target]: [number, number]) => {
      const progress = records
        .filter(({ taskType }) => counts(target, taskType))
        .reduce((sum, { key }) => sum + key, 0);
      return progress >= target % 10 && !holds(data.targeted, id);
    });
  };

/** Relics by their star, and by their kind if the target names one. */
export const hasRelicStars = starRule(
  (target, record) =>
    digit(target, 10_000) === digit(record, 10_000) &&
    (!digit(target, 1000) || digit(target, 1000) === digit(record, 1000)),
);

/** Heroes from a star on, of one kind if the target names it. */
export const hasHeroStars = starRule((target, record) => {
  const [kind, star] = [Math.floor(target / 10_000), Math.floor((target % 10_000) / 100)];
  return Math.floor((record % 10_000) / 100) >= star && (!kind || Math.floor(record / 10_000) === kind);
});

const secondsOf = ([hour = 0, minute = 0, second = 0]: number[]) => hour * 3600 + minute * 60 + second;

/** Days up to today can be signed later. */
export const hasUnsignedDay = (activity: ActivityVO): boolean =>
  Array.from({ length: getCurDay(activity) }).some((_, day) => !isListed(activity.data.dailyCode, day + 1));

/** A window of the day, and stages with their cost. */
export function canChallenge({ content, data }: ActivityVO): boolean {
  const [[begin, end], stages]: [number[][], any[][]] = content;
  const now = wallClock() % DAY;
  const stage = stages[Math.min(data.sectionId, stages.length) - 1];
  return Boolean(stage) && now >= secondsOf(begin!) && now <= secondsOf(end!) && canPay(stage![1]);
}

export const hasEaten = ({ content, data }: ActivityVO): boolean =>
  content[1].some(([, cost]: any[]) => canPay(cost)) ||
  content[0].some(([need]: number[]) => (data.integral ?? 0) >= need! && !holds(data.targeted, need));

export const hasRowed = ({ content, data }: ActivityVO): boolean =>
  content[3].some(([grade]: number[]) => grade! <= data.grade && !holds(data.targeted, grade)) ||
  canPay(content[2][0][0]);

/** A fight for fish is left, or the creel is full. */
export function canFish({ content, data }: ActivityVO): boolean {
  const { snatchTimes, creel = [], curCreelCode } = data.playerInfo;
  const caught = creel.reduce((sum: number, [, count]: number[]) => sum + count!, 0);
  return snatchTimes > 0 || caught >= content[2][curCreelCode - 1][2];
}

export const isQuizOpen = ({ content }: ActivityVO): boolean =>
  Utils.TimerManager.checkIsOpen_FormatA(content[0][0]).isOpen;

/** The month card's screen shows both cards, and its dot stands for both. */
export function passToMonthCard(): boolean {
  NoticeManager.updateNotice(NT.ALL_ACTIVITY[EActivityType.MonthCard]);
  return false;
}
