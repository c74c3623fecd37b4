import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList, type Goal } from '../../ui/ranks/goals.ts';

/** Rewards for many summons of one kind. */
function goalsOf(type: number): Goal[] {
  const { hTimes = 0, timesTargeted = [] } = GameMVC.heroPy.gashaponInfo.get(type) ?? {};
  return Object.values(Config.gashaponTimes())
    .filter(row => row.type === type)
    .map(({ code, times, rewards }) => ({
      code,
      order: times,
      progress: hTimes,
      desc: `累计召唤${times}次`,
      rewards,
      isReached: hTimes >= times,
      isTaken: timesTargeted.includes(code),
    }));
}

for (const [module, type] of [
  ['GACHA_HIGH_ACHIEVMENT', GashaponType.High],
  ['GACHA_RACE_ACHIEVMENT', GashaponType.Race],
] as const) {
  const redraw = () => facade().updateView('RankMediator', 'COMMON_REWARD');
  const claim = (code: number) => GameMVC.heroPy.GetTimesRewards(type, code, redraw);
  RankConfig[module] = {
    type: TAB_VIEW.REWARD,
    mainTitle: '召唤成就',
    configs: [goalList(() => goalsOf(type), claim)],
  };
}
