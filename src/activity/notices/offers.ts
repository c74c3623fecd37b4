import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { numberOf } from '../rows.ts';

// When offers have something for the player.

const player = () => GameMVC.playerPy.playerInfoVO;

export const canPay = (costs: any): boolean => GameMVC.backpackPy.checkEnough(readTriples(costs));

/** The more a zone buys, the cheaper it gets. */
export const canBuyTogether = ({ content, data }: ActivityVO): boolean =>
  content.some(([code, limit, price, , tiers]: any[]) => {
    const { num = 0, times = 0 } = data.itemList?.find((record: any) => record.code === code) ?? {};
    const percent = tiers.findLast(([count]: number[]) => count! <= num)?.[1] ?? 100;
    return times < limit && canPay([[1, 1, (price * percent) / 100]]);
  });

export const hasFreeLevelGift = ({ content, data }: ActivityVO): boolean =>
  content[0].some(
    ([id, level, costs, , limit]: any[]) =>
      level <= player().level &&
      numberOf(data.diamondTargeted, id) < limit &&
      readTriples(costs)[0]?.[2] === 0,
  );
