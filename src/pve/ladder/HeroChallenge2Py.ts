import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { heroChallenge } from '../../gen/messages.ts';

const PLACES = [1, 2, 3, 4, 5, 6];
const SHOP = ShopType.ShopTypeHeroChallenge;

/** A ladder of stages that is fought with a few heroes; each week the mode says how many. */
export class HeroChallenge2Py extends BaseProxy {
  static readonly N = 'HeroChallenge2Py';
  /** Without a code the server has not told it yet. */
  challengeInfo: heroChallenge.SHeroChallengeInfo = { heros: [], creeps: [], waitSelect: [] };
  /** Of the present stage, one of `HeroChallengeModel`. */
  curMode = 0;

  constructor() {
    super(HeroChallenge2Py.N);
  }

  /** Some days after the server. */
  isOpen(): boolean {
    const days = constant('HeroChallengeUnlockServerOpenDt') ?? 0;
    return serverTime() >= Utils.TimerManager.getTimeInDaysAfterServerOpen(days);
  }

  updateInfo(info: heroChallenge.SHeroChallengeInfo | undefined): void {
    if (!info) return;
    const isFirst = !this.challengeInfo.code;
    this.challengeInfo = info;
    this.curMode = Config.heroChallengeStage(info.code ?? 0)?.model ?? 0;
    notify(CN.HERO_CHALLENGE_MODEL_UPDATE);
    if (isFirst) void this.#lookIntoShop();
  }

  async GetHeroChallengeInfo(): Promise<void> {
    this.updateInfo((await ask('heroChallenge', 'GetHeroChallengeInfo'))?.info);
  }

  async HeroChangeFormation(): Promise<void> {
    await ask('heroChallenge', 'HeroChangeFormation', { heros: this.challengeInfo.heros });
  }

  /** `index`: the place of the offer, from 1. False if the choice still waits. */
  async SelectBuff(index: number): Promise<boolean> {
    const reply = await ask('heroChallenge', 'SelectBuff', { index });
    this.updateInfo(reply?.info);
    // The server may have taken an earlier one whose answer was lost.
    if (!reply) await this.GetHeroChallengeInfo();
    return Boolean(reply) || !this.challengeInfo.waitSelect.length;
  }

  Challenge(): void {
    fight(
      EBattleType.EBattleTypeHeroChallenge2,
      'heroChallenge',
      'Challenge',
      { heros: this.challengeInfo.heros },
      ({ cbRet }) => {
        if (cbRet) this.updateInfo(cbRet.info);
        // It may have been won all the same, and the answer came too late. The chosen heroes stay.
        else void this.HeroChangeFormation().then(() => this.GetHeroChallengeInfo());
      },
    );
  }

  // ---- The chosen heroes

  isChosen = (uuid: string): boolean => this.challengeInfo.heros.some(hero => hero.uuid === uuid);

  /** At the first free place. */
  addHero(uuid: string): void {
    const { heros } = this.challengeInfo;
    const battlePos = PLACES.find(place => !heros.some(hero => hero.battlePos === place));
    if (battlePos) heros.push({ uuid, battlePos });
  }

  removeHero(uuid: string): void {
    this.challengeInfo.heros = this.challengeInfo.heros.filter(hero => hero.uuid !== uuid);
  }

  /** What stands in the ladder's shop lights its red dot. */
  async #lookIntoShop(): Promise<void> {
    const { shopPy } = GameMVC;
    const reply = await shopPy.GetShopInfo(SHOP);
    // The player may stand in another one when the ladder opens.
    if (!reply || shopPy.curShopType) return;
    shopPy.curShopType = SHOP;
    shopPy.updateShopInfo({ info: reply.shopInfo, type: SHOP });
  }
}
