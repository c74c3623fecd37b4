import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList, type Goal } from '../../ui/ranks/goals.ts';

const progressOf = (type: number) => {
  const { hTimes = 0, timesTargeted = [] } = GameMVC.heroPy.summons.gashaponInfo.get(type) ?? {};
  return { hTimes, timesTargeted };
};

/** Rewards for many summons of one kind. */
function goalsOf(type: number, name: string): Goal[] {
  const { hTimes, timesTargeted } = progressOf(type);
  return Object.values(Config.gashaponTimes())
    .filter(row => row.type === type)
    .map(({ code, times, rewards }) => ({
      code,
      order: times,
      desc: `${name}${times}次`,
      rewards,
      isReached: hTimes >= times,
      isTaken: timesTargeted.includes(code),
    }));
}

for (const [module, type, name] of [
  ['GACHA_HIGH_ACHIEVMENT', GashaponType.High, '高级招募'],
  ['GACHA_RACE_ACHIEVMENT', GashaponType.Race, '时空召唤'],
] as const) {
  RankConfig[module] = {
    type: TAB_VIEW.REWARD,
    mainTitle: '成就',
    configs: [
      {
        ...goalList(
          () => goalsOf(type, name),
          code => GameMVC.heroPy.summons.GetTimesRewards(type, code),
        ),
        getBottomLeftLabel: () => `已完成次数：${progressOf(type).hTimes}`,
      },
    ],
  };
}
