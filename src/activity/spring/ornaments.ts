import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';
import { canPay } from '../base/costs.ts';
import { hasAvailable, holds, numberOf, type Ids, type Pairs } from '../rows.ts';

// The cottage of the spring festival is decorated with ornaments that rise from level to level.

/** By their id, from 1. */
export const ORNAMENTS = ['灯笼', '盆景', '雪人', '春联', '福字', '小树'] as const;

/** What is told when the server does not offer an ornament. */
export const UNKNOWN = '找不到装饰配置';

/** What an operation's `id` means; its `num` names the ornament, or the reward for all of them. */
export const OPERATION = { rise: 1, claim: 2 } as const;

/** From 0, which nobody has paid for. */
type Level = [level: number, costs: Json<Triple[]>, rewards: Json<Triple[]>, picture: string];
type Row = [id: number, levels: Level[], desc: string];

export type CottageActivity = ActivityVO<
  [ornaments: Row[], totals: [id: number, need: number, rewards: Json<Triple[]>][], rules: string[][]],
  { /** Levels. */ ornament: Pairs; targeted: Ids }
>;

/** The cottage, while it stands and its state is known. */
export function cottage(): CottageActivity | undefined {
  const activity = recordOf<CottageActivity>(EActivityType.SF2020SnowyCottage);
  return activity?.data && activity;
}

const read = ([level, costs, rewards, picture]: Level) => ({
  level,
  costs: readTriples(costs),
  rewards: readTriples(rewards),
  picture: `${picture}_png`,
});

/** Nothing if the server does not offer it. */
export function ornamentOf({ content, data }: CottageActivity, id: number) {
  const row = content[0].find(([own]) => own === id);
  if (!row) return undefined;
  const levels = row[1].map(read);
  const level = numberOf(data.ornament, id);
  const next = levels[level + 1];
  return {
    level,
    levels,
    desc: row[2],
    now: levels[level] ?? levels.at(-1)!,
    next,
    canRise: Boolean(next) && canPay(next!.costs),
  };
}

export const totalLevel = ({ data }: CottageActivity): number =>
  readList<number[]>(data.ornament).reduce((sum, [, level]) => sum + level!, 0);

/** What all levels together bring. */
export const totalRewards = (activity: CottageActivity) =>
  activity.content[1].map(([id, need, rewards]) => {
    const status: RewardStatus = holds(activity.data.targeted, id)
      ? S.RECEIVED
      : totalLevel(activity) >= need
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { id, need, rewards, status };
  });

export function hasTotalReward(): boolean {
  const activity = cottage();
  return activity !== undefined && hasAvailable(totalRewards(activity));
}

/** Whenever this is asked, what the player owns may have changed: the cottage shows it as well. */
export function canDecorate(activity: CottageActivity): boolean {
  NoticeManager.updateNotice(NT.SF_LEVEL_REWARD);
  GameMVC.activityMed.getViewByCode(EActivityType.SF2020)?.updateNotice();
  return ORNAMENTS.some((_name, index) => ornamentOf(activity, index + 1)?.canRise);
}
