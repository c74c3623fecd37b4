import { ManorPlayerCoordinateChangeType as Change } from '../../data/enums/pvp.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import type { gameDef, manor as wire } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';

/** Why teams were led back to a safe area, in the order in which it is told. */
const reasons: readonly (readonly [status: number, reason: string, news: string])[] = [
  [Change.Battle, '体力归0', '由于体力归0，你已传送回安全区'],
  [Change.ManorDisapper, '矿被采空', '矿已消失，你已传送回安全区'],
  [Change.NoHero, '队伍状态改变', '由于队伍状态改变，你已被传送回安全区'],
];

/** Nothing for a team that went by itself. */
export const newsOf = ({ coordinateStatus }: wire.PlayerEntityInfo): string | undefined =>
  reasons.find(([status]) => status === coordinateStatus)?.[2];

export interface Homecoming {
  textFlow: TextRun[];
  rewards: gameDef.SReward[];
  /** Teams whose rewards are to be claimed. */
  entityList: number[];
}

/** What teams that were led back have brought with them. */
export function homecomingOf(teams: readonly wire.PlayerEntityInfo[]): Homecoming | undefined {
  const textFlow: TextRun[] = [];
  const rewards: gameDef.SReward[] = [];
  const entityList: number[] = [];
  for (const [status, reason] of reasons)
    for (const { coordinateStatus, entityIndex = 0, rewards: brought } of teams) {
      if (coordinateStatus !== status || !brought.length) continue;
      entityList.push(entityIndex);
      textFlow.push(
        { text: '由于' },
        { text: reason, style: { textColor: colors.danger } },
        { text: ',' },
        { text: `队伍${entityIndex}`, style: { textColor: colors.success } },
        { text: '已被送回安全区，采集获得以下资源\n' },
      );
      for (const { type, code, num = 0 } of brought) {
        const held = rewards.find(reward => reward.type === type && reward.code === code);
        if (held) held.num = (held.num ?? 0) + num;
        else rewards.push({ type, code, num } as gameDef.SReward);
      }
    }
  return entityList.length ? { textFlow, rewards, entityList } : undefined;
}
