import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { Button } from '../../engine/ui/Button.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';

const CODE = EActivityType.NewYear2020Rank;

export type WorshipActivity = ActivityVO<
  [unused: unknown, unused: unknown, unused: unknown, price: Json<Triple[]>, rules: string[][]],
  { /** That are free today. */ dayTimes?: number }
>;

export const isFree = ({ data }: WorshipActivity): boolean => (data.dayTimes ?? 0) > 0;

/** The button tells what the next worship costs. */
export function dressWorship(button: Button, activity: WorshipActivity): void {
  const [price] = isFree(activity) ? [] : readTriples(activity.content[3]);
  button.skinName = price ? 'PriceButtonSkin' : 'SecondarySmallButtonSkin';
  button.icon = price ? ResourceUtils.png(GeneralConfig.getEntityConfigByCode(price[0], price[1])?.icon) : '';
  button.label = price ? `${MathUtils.formatNumStyle1(price[2])} 膜拜` : '膜拜';
}

async function send(playerId: number): Promise<void> {
  if (await GameMVC.activityPy.DoCommonOperation(CODE, 0, playerId))
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_mbcg', parent: layers.popMsgLayer });
}

/** Makes somebody more popular. The one that is free each day is not given away by a slip. */
export function worship(playerId: number, selfText: string): void {
  const activity = recordOf<WorshipActivity>(CODE);
  if (!activity?.data) return;
  if (GameMVC.loginPy.isSelf(playerId)) return tell(selfText);
  if (!isFree(activity)) return void send(playerId);
  confirm('每天只有一次免费次数，是否确定膜拜该玩家', () => send(playerId));
}
