/*
 * Takes a summon from payment check to result view. `summon` turns away a request that cannot be
 * paid, asks first when money is due and then hands over to `summonAndReveal`. That one waits for
 * the reply and holds the result back behind an effect where the type has one. `claimProgress`
 * sends a request of its own and goes straight to the result. On either path an empty reply ends
 * the work without a result.
 */
import { facade } from '../../app/AppFacade.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { HeroGachaResultEffectView } from './HeroGachaResultEffectView.ts';
import { canSummon, entryOf, isFree, priceOf, type Summon } from './pools.ts';

const MONEY_TYPE: Record<number, string> = {
  [GashaponType.Lower]: '低级币',
  [GashaponType.High]: '钻石',
  [GashaponType.Race]: '道具',
  [GashaponType.Friend]: '友情币',
};

/** Summons if the player can pay, and asks before money is spent; `start` runs just before the request. */
export function summon(request: Summon, start?: () => void): void {
  if (!canSummon(request)) return tell(`您的${MONEY_TYPE[request.type]}不足`);
  // `start` waits inside `go`, so it does not run when the player cannot pay or declines the
  // question.
  const go = () => {
    start?.();
    return summonAndReveal(request);
  };
  if (isFree(request) || !priceOf(entryOf(request)).isMoney) return void go();
  confirm(
    {
      commonTips: '亲爱的玩家，当前召唤需要消耗钻石，请您确认是否继续进行召唤。',
      source: 'HeroGachaDiamondCost',
      cb: true,
    },
    go,
  );
}

/** Summons, and shows who has come. */
export async function summonAndReveal(request: Summon): Promise<void> {
  const { summons } = GameMVC.heroPy;
  const reply = await summons.MakeGashapon(request);
  if (!reply) return;
  const { type, subType, hideLeiShenEffect } = request;
  facade().updateView('HeroMediator', type === GashaponType.Race ? 'STARDOOR' : 'GACHA');
  const { clientReward: result, rewardShow: rewards } = reply;
  const params = { type, subType, result, rewards, entryCode: entryOf(request)!.code, isGacha: false };
  // Remembered before an effect begins: if `summons.losses` differs by the time it ends, `closeCB`
  // shows no result.
  const { losses } = summons;
  const closeCB = () => {
    if (summons.losses === losses) facade().showSubView('HeroMediator', 'GACHA_RESULT', params);
  };
  if (hideLeiShenEffect) return closeCB();
  // A Race summon without a star door falls through to the check for High and shows its result at
  // once.
  const door = type === GashaponType.Race && GameMVC.heroMed.starDoor;
  if (door) return door.playEffect(closeCB);
  if (type !== GashaponType.High) return closeCB();
  const obj = new HeroGachaResultEffectView(request);
  PopUpManager.addPopUp({ obj, dark: false, clickDarkClose: false, closeCB });
}

/** The gift for many advanced summons. */
export async function claimProgress(): Promise<void> {
  const reply = await GameMVC.heroPy.summons.MakeProgressGashapon();
  if (!reply) return;
  const { clientReward: result } = reply;
  // A reply without heroes gives an empty reward list.
  const rewards = (result?.heros ?? []).map(({ code }) => ({ type: EEntityType.EEntityTypeHero, code }));
  const params = { type: GashaponType.High, subType: 0, result, rewards, isGacha: true };
  facade().showSubView('HeroMediator', 'GACHA_RESULT', params);
}
