import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MagpieAchieveType } from '../../data/enums/activity.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Json, Row } from '../../data/tables.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';
import { holds, numberOf, type Ids, type Pairs } from '../rows.ts';

// A festival without a screen: its dots tell what waits.

type MagpieActivity = ActivityVO<
  ([unused: unknown, item: number][] | undefined)[],
  {
    round: number;
    throwRecord: number;
    /** How often the player has talked to somebody. */
    talkRecord: Pairs;
    targeted: Ids;
  }
>;

const magpies = () => recordOf<MagpieActivity>(EActivityType.MagpieActivity);

function isReached({ data }: MagpieActivity, { type, target }: Row<'t_magpie_achieve'>): boolean {
  const { Collect, FinishRound, ThrowDiceTimes, ChatWith } = MagpieAchieveType;
  if (type === Collect)
    return readCell(target as Json<[number, number][]>).every(
      ([need, item]) => GameMVC.backpackPy.getItemNumByCode(item) >= need,
    );
  const [goal = 0, who = 0] = readCell(target);
  const { round = 0, throwRecord = 0 } = data;
  if (type === FinishRound) return round >= goal;
  if (type === ThrowDiceTimes) return throwRecord >= goal;
  return type === ChatWith && numberOf(data.talkRecord, who) >= goal;
}

export function hasMagpieReward(): boolean {
  const activity = magpies();
  return (
    activity?.data !== undefined &&
    Object.values(Config.magpieAchieveConfigs()).some(
      row => !holds(activity.data.targeted, row.code) && isReached(activity, row),
    )
  );
}

/** An item for the game, or one for its shop. */
export function hasMagpieItem(): boolean {
  const { content = [] } = magpies() ?? {};
  return [5, 6].some(part => {
    const item = content[part]?.[0]?.[1];
    return Boolean(item) && GameMVC.backpackPy.getInfoByCode(item!).haveNum > 0;
  });
}

export const magpie: Kinds = [{ codes: [EActivityType.MagpieActivity], ...claim }];
