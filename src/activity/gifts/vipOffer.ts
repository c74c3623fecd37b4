import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { canPay } from '../base/costs.ts';

type Step = [number: number, costs: Json<Triple[]>, discount: number | string];

export type VipOfferActivity = ActivityVO<
  [pack: [id: number, vip: number, steps: Step[], rewards: Json<Triple[]>]],
  { times?: number }[]
>;

/** One pack that can be had several times, each time at another price. */
export function vipOffer({ content, data }: VipOfferActivity) {
  const [id, vip, steps, rewards] = content[0];
  const taken = data[0]?.times ?? 0;
  const all = steps.map(([number, costs, discount]) => ({
    number,
    costs: readTriples(costs),
    /** In tenths of the price; 0: free. */
    discount: parseInt(String(discount), 10) || 0,
    isTaken: number <= taken,
  }));
  return {
    id,
    vip,
    rewards,
    steps: all,
    next: all.find(({ number }) => number === taken + 1),
    isOpen: GameMVC.playerPy.playerInfoVO.playerVip.vipLevel >= vip,
  };
}

export function canBuyVipOffer(activity: VipOfferActivity): boolean {
  const { next, isOpen } = vipOffer(activity);
  return isOpen && next !== undefined && canPay(next.costs);
}
