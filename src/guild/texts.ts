import { serverTime } from '../data/calendar.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';

/** How many there are of how many there may be at the guild's level. */
export const membersText = ({ num = 0, level = 0 }: { num?: number; level?: number }): string =>
  `${num}/${Config.guildLevelUpgradeConfig()[level]?.mLimit ?? 0}`;

/** Characters of a guild's notice. */
export const LONGEST_NOTICE = 50;

/** Other clients may have sent a longer one: thousands of lines would hold up the game. */
export const noticeText = (notice: string | undefined): string =>
  notice?.slice(0, LONGEST_NOTICE) || '这个人很懒，什么都没留下。';

/** When somebody was last here; 0 is just now. */
export function presenceText(offlineTime: number | undefined): string {
  const { TimerManager } = Utils;
  if (offlineTime === undefined) return '在线';
  return TimerManager.getTimeLeftDescBySecond(offlineTime && serverTime() - offlineTime);
}
