import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { recordOf } from '../base/byCode.ts';
import { hasMagpieItem, hasMagpieReward } from '../magpie/kind.ts';
import { hasTotalReward } from '../spring/ornaments.ts';

const A = EActivityType;

const dots = (...codes: number[]): number[] => codes.map(code => NT.ALL_ACTIVITY[code]!);

function isLit(code: number): boolean {
  const activity = recordOf(code);
  return (
    activity !== undefined && ActivityConfig.isKnown(activity) && ActivityConfig.says('checkNotice', activity)
  );
}

/** Activities light their dots while they are unlocked; some gather the dots of others. */
export function linkNotices(): void {
  for (const [key, { checkNotice }] of Object.entries(ActivityConfig.Config)) {
    const code = Number(key);
    // Most of them hang on what the player can pay.
    NoticeManager.followAmounts(NT.ALL_ACTIVITY[code]);
    if (checkNotice)
      NoticeManager.registerCB(NT.ALL_ACTIVITY[code], () => isLit(code), undefined, MODULE.Activity + code);
  }
  NoticeManager.registerCB(NT.SF_LEVEL_REWARD, hasTotalReward);
  NoticeManager.registerCB(NT.ACTIVITY_MAGPIE_TASK, hasMagpieReward);
  NoticeManager.registerCB(NT.ACTIVITY_MAGPIE_TIME, hasMagpieItem);
  const trees: [parent: number, children: number[]][] = [
    [NT.ACTIVITY_EnjoyCard1, dots(A.EnjoyCard1)],
    [NT.ALL_ACTIVITY[A.MagpieActivity]!, [NT.ACTIVITY_MAGPIE_TASK, NT.ACTIVITY_MAGPIE_TIME]],
    [NT.ALL_ACTIVITY[A.NewYear2020]!, dots(A.DailySignIn, A.BreakEggs, A.NewYear2020Rank)],
    [
      NT.ALL_ACTIVITY[A.SF2020]!,
      [
        NT.SF_LEVEL_REWARD,
        NT.SF_QUORA,
        ...dots(A.SF2020SnowyCottage, A.SF2020JuBaoPen, A.SF2020Task, A.SF2020GuaJi, A.SF2020TurnTable),
      ],
    ],
    [NT.SF_QUORA, dots(A.Quora1, A.NewZoneQuora1, A.QuoraNumTask1)],
  ];
  for (const [parent, children] of trees) NoticeManager.setChildType(parent, children);
}
