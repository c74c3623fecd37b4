/*
 * Judges each level reward against the player's present level, read from GameMVC and not from the
 * activity, so the rows hold only for the moment of the call.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { isTaken } from '../rows.ts';

export type LevelActivity = ActivityVO<[level: number, rewards: Triple[]][], activity.ActivityBaseInfo>;

/** A reward for each of some levels of the player. */
export const levelRows = ({ content, data }: LevelActivity) =>
  content.map(([level, rewards]) => {
    const progress = GameMVC.playerPy.playerInfoVO.level;
    // Taken rewards are recorded under the level itself; these rows have no other id.
    const isTakenAlready = isTaken(data.targeted, level);
    const status = level > progress ? S.UNAVAILABLE : isTakenAlready ? S.RECEIVED : S.AVAILABLE;
    return { level, progress, rewards, status };
  });
