/*
 * Works out how far the player is with each collecting condition and whether its reward can be
 * taken. collectionRows reads the first condition of a row, goalOf turns it into title, progress
 * and need with the lists in the activity's data, and the status follows from that goal and the
 * recorded rewards.
 */
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { readList, readRecord } from '../../engine/json.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { isRecorded } from '../rows.ts';

/** Only the first condition counts. */
type Row = [id: number, conditions: readonly [kind: number, ...condition: number[]][], rewards: Triple[]];

export type CollectionActivity = ActivityVO<Row[], activity.CollectHeroInfo>;

interface Goal {
  title: string;
  progress: number;
  need: number;
}

const HEROES = 1;
const PIECES = 2;

const two = (value: number): string => String(value).padStart(2, '0');

/** Heroes of a race, profession and star, or pieces of one thing; nothing for other kinds. */
function goalOf(data: CollectionActivity['data'], [kind, ...condition]: readonly number[]): Goal | undefined {
  if (kind === HEROES) {
    const [race = 0, profession = 0, star = 0, need = 0] = condition;
    const owned = readRecord<number>(data.genericityList);
    const names = [
      HeroRaceConfig[race]?.name ?? '任意种族',
      ProfessionConfig[profession]?.name ?? '任意职业',
      star ? `${star}星` : '任意星级',
    ];
    // The key joins three numbers of two digits: race 3, any profession and 5 stars make '030005'.
    // A key that isn't in the list counts as 0 heroes.
    return {
      title: `收集${names.join('')}英雄${need}个`,
      progress: owned[two(race) + two(profession) + two(star)] ?? 0,
      need,
    };
  }
  const [code = 0, need = 0] = condition;
  const thing = kind === PIECES && GeneralConfig.getEntityConfigByCode(undefined, code);
  if (!thing) return undefined;
  const records = readList<{ code: number; num: number }>(data.specialList);
  const progress = records.find(record => record.code === code)?.num ?? 0;
  return { title: `收集${thing.name}${need}个`, progress, need };
}

/** What the player has to own. */
export const collectionRows = ({ content, data }: CollectionActivity) =>
  content.map(([id, [condition = [0]], rewards]) => {
    // A row without conditions gets kind 0, which has no goal, so it can't be claimed.
    const goal = goalOf(data, condition);
    // Received is tested before reached, so a taken reward stays taken even if the number falls
    // again.
    const isReached = goal && goal.progress >= goal.need;
    const status: RewardStatus = !goal
      ? S.UNAVAILABLE
      : isRecorded(data.targeted, id)
        ? S.RECEIVED
        : isReached
          ? S.AVAILABLE
          : S.UNAVAILABLE;
    return { id, goal, rewards, status };
  });
