import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { numberOf, type Pairs } from '../rows.ts';

type Row = [
  id: number,
  level: number,
  /** Costs, or the goods that are paid for. */
  price: Json<Triple[]> | number,
  rewards: Json<Triple[]>,
  icon: string,
  desc: string,
  jump: number,
];

/** Locked levels that are shown ahead. */
const PREVIEW = 2;

export const packKinds = ['diamond', 'recharge'] as const;
type PackKind = (typeof packKinds)[number];

export type LevelPackActivity = ActivityVO<
  [diamond: Row[], recharge: Row[]],
  /** What was bought, and until when it can be. */
  Record<`${PackKind}${'Targeted' | 'Gifts'}`, Pairs>
>;

function packsOf({ content, data }: LevelPackActivity, kind: PackKind) {
  const { level: own } = GameMVC.playerPy.playerInfoVO;
  const rows = content[packKinds.indexOf(kind)] ?? [];
  const ahead = [...new Set(rows.map(([, level]) => level))].filter(level => level > own).slice(0, PREVIEW);
  return rows
    .filter(row => row[1] <= own || ahead.includes(row[1]))
    .map(([id, level, price, rewards, icon, desc, jump]) => {
      const status: RewardStatus =
        numberOf(data[`${kind}Targeted`], id) > 0 ? S.RECEIVED : own < level ? S.UNAVAILABLE : S.CANBUY;
      const costs = kind === 'diamond' ? readTriples(price as Json<Triple[]>) : [];
      const goods = kind === 'recharge' ? GameMVC.rechargePy.getGoodInfo(price as number) : undefined;
      const endDt = numberOf(data[`${kind}Gifts`], id);
      return { kind, id, level, costs, goods, rewards, status, endDt, icon, desc, jump };
    });
}

export type LevelPack = ReturnType<typeof packsOf>[number];

export interface PackLevel {
  level: number;
  packs: LevelPack[];
  isLocked: boolean;
  /** In server seconds; 0 as long as the level is locked. */
  endDt: number;
}

/** The levels that still have something to buy, and the next ones as a preview. */
export function packLevels(activity: LevelPackActivity): PackLevel[] {
  const all = packKinds.flatMap(kind => packsOf(activity, kind));
  return [...new Set(all.map(({ level }) => level))]
    .map(level => {
      const packs = all.filter(pack => pack.level === level);
      const { status, endDt } = packs[0]!;
      return { level, packs, isLocked: status === S.UNAVAILABLE, endDt };
    })
    .filter(
      ({ packs, isLocked: locked, endDt }) =>
        packs[0]!.kind === 'diamond' &&
        (locked || (endDt > serverTime() && packs.some(({ status }) => status !== S.RECEIVED))),
    );
}

export const hasPack = ({ packs }: PackLevel): boolean => packs.some(({ status }) => status === S.CANBUY);

type FreeRow = [id: number, level: number, costs: Json<Triple[]>, unused: unknown, limit: number];

/** Of the gifts of a festival's levels, one that costs nothing. */
export const hasFreeLevelGift = ({
  content,
  data,
}: ActivityVO<[gifts: FreeRow[]], { diamondTargeted: Pairs }>): boolean =>
  content[0].some(
    ([id, level, costs, , limit]) =>
      level <= GameMVC.playerPy.playerInfoVO.level &&
      numberOf(data.diamondTargeted, id) < limit &&
      readTriples(costs)[0]?.[2] === 0,
  );

/** Without any the hall does not list them. */
export const hasLevelPacks = (activity: LevelPackActivity | undefined): boolean =>
  Boolean(activity?.data) && packLevels(activity!).length > 0;
