import type { Triple } from '../../src/data/tables.ts';
import { ChallengeEventType as T } from '../../src/data/enums/pve.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const item = (code: number, num: number): Triple => [3, 30_000_000 + code, num];

/** Picture, and what it can bring. */
const events: Partial<Record<number, readonly [picture: string, contents?: readonly Triple[]]>> = {
  [T.Empty]: [''],
  [T.Box]: ['jiangli_icon_baoxiang01_01', [item(1, 10), [1, 2, 3000]]],
  [T.DoubleDice]: ['yxtz_icon_shuangtouzi'],
  [T.OnearmBandit]: ['yxtz_icon_laohuji', [item(6, 1), [1, 1, 30]]],
  [T.PlayFinger]: ['yxtz_icon_caiquan', [[1, 2, 8000]]],
  [T.Ahead]: ['yxtz_icon_qianjin'],
  [T.Backward]: ['yxtz_icon_houtui'],
  [T.Move]: ['yxtz_icon_shunyi'],
  [T.Stop]: ['yxtz_icon_tingzhi'],
  [T.Ending]: ['yxtz_icon_qizhi', [item(2, 10), item(7, 1), [1, 1, 50]]],
  [T.AttackBoss]: ['', [item(3, 3)]],
  [T.Box2]: ['jiangli_icon_baoxiang05_01', [item(2, 4), [1, 1, 20]]],
};

export const ruinsTables: Tables = {
  t_challenge_event: byCell(
    'code',
    Object.entries(events).map(([type, row]) => ({
      code: Number(type),
      type: Number(type),
      img: row![0],
      contents: json(row![1] ?? []),
    })),
  ),
  t_challenge_boss: numbered(range(1, 6, boss => ({ creep1: json([boss * 3]) }))),
};
