import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { RankConfig, REWARD_VIEW, TAB_VIEW, type RewardRow } from '../../ui/ranks/definitions.ts';

const claim = (type: number, code: number) =>
  void GameMVC.heroPy.GetTimesRewards(type, code, () => facade().updateView('RankMediator', 'COMMON_REWARD'));

/** Rewards for many summons of one kind; what can be taken stands first, what was taken last. */
function rewardsOf(type: number): RewardRow[] {
  const { hTimes = 0, timesTargeted = [] } = GameMVC.heroPy.gashaponInfo.get(type) ?? {};
  const order: number[] = [REWARD_STATUS.AVAILABLE, REWARD_STATUS.UNAVAILABLE, REWARD_STATUS.RECEIVED];
  return Object.values(Config.gashaponTimes())
    .filter(row => row.type === type)
    .map(({ code, times, rewards }) => ({
      desc: `累计召唤${times}次`,
      pbMax: times,
      pbValue: Math.min(hTimes, times),
      rewards,
      status: timesTargeted.includes(code)
        ? REWARD_STATUS.RECEIVED
        : hTimes >= times
          ? REWARD_STATUS.AVAILABLE
          : REWARD_STATUS.UNAVAILABLE,
      btnFunc: () => claim(type, code),
    }))
    .sort((a, b) => order.indexOf(a.status) - order.indexOf(b.status) || a.pbMax - b.pbMax);
}

for (const [module, type] of [
  ['GACHA_HIGH_ACHIEVMENT', GashaponType.High],
  ['GACHA_RACE_ACHIEVMENT', GashaponType.Race],
] as const)
  RankConfig[module] = {
    type: TAB_VIEW.REWARD,
    mainTitle: '召唤成就',
    configs: [
      {
        type: REWARD_VIEW.SCORE_REWARD,
        topTitle: true,
        getRewardList: () => rewardsOf(type),
        bottomBtn: { label: '一键领取', callback: () => claim(type, 0) },
      },
    ],
  };
