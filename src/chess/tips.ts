import { constant } from '../data/Config.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';
import type { TextRun } from '../engine/text/Label.ts';
import { colors } from '../data/display/colors.ts';
import { streakOf } from './standings.ts';

/** What the next round will bring, part by part. */
export function incomeOf(player: SWchessPlayerVO) {
  const bases = constant('ChessAutoIncreaseMoneyNum') ?? [];
  const round = player.winNum + player.loseNum + 1;
  const base = (round > bases.length ? bases.at(-1) : bases.find(([at]) => at === round))?.[1] ?? 0;
  const [step = 1, gain = 0, most = 0] = constant('WchessGoldInterest') ?? [];
  const { isWon, length } = streakOf(player);
  const bonuses = constant(isWon ? 'ChessWinStreakRewards' : 'ChessLoseStreakRewards') ?? [];
  return {
    base,
    interest: Math.min(Math.floor(player.gold / step) * gain, most),
    win: constant('WchessWinRewards') ?? 0,
    isWon,
    streak: bonuses.filter(([least]) => least <= length).at(-1)?.[1] ?? 0,
  };
}

const heading = (text: string): TextRun => ({
  text: `${text}\n`,
  style: { size: 22, textColor: colors.amberLight },
});
const gain = (name: string, value: number): TextRun[] => [
  { text: `\n${name}：` },
  { text: `+${value}`, style: { textColor: colors.successOnInk } },
];

export function goldTip(player: SWchessPlayerVO): TextRun[] {
  const { base, interest, win, isWon, streak } = incomeOf(player);
  return [
    heading('金币'),
    {
      text:
        '金币是你在该玩法中进行购买物品使用的唯一资源，每回合自动获取金币，出售英雄也可回收一定数量的金币\n' +
        '金币可用于升级人物等级，招募英雄，刷新招募列表\n\n',
    },
    { text: `当前金币：${player.gold}`, style: { textColor: colors.amberLight } },
    ...gain('下回合基础收入', base),
    ...gain('下回合利息收入', interest),
    ...gain('下回合胜利奖励', win),
    ...(streak ? gain(`下回合${isWon ? '连胜奖励' : '连败补偿'}`, streak) : []),
  ];
}

export const heroLimitTip = (): TextRun[] => [
  heading('英雄上限'),
  {
    text:
      '你出战的英雄上限数量不能超过主角等级上限\n\n' +
      '英雄出战上限等于你的主角等级，提升你的主角经验可提升主角等级\n' +
      `每回合自动获取1点经验\n花费金币进行升级时，可立即获得${constant('WchessExpShop')?.[0] ?? 0}点经验`,
  },
];
