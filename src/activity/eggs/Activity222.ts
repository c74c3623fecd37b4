/*
 * Lets the player choose between two eggs and smash the chosen one once or ten times. One index
 * selects the egg's prices, prizes, events, pictures and animations, so these all keep the same
 * order, golden first. A tap may lead to a question about money, then to the smash animation, and
 * only then to the request. The reply decides whether a special event is told in a panel of its
 * own. Animations load in the background, and smashing works without them.
 */
import { confirm } from '../../app/confirm.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import type { News } from '../claims.ts';
import { EpView, type SpecialEvent } from './EpView.ts';

type Costs = Json<Triple[]>;

/** Hammers pay first; money helps out. */
interface Price {
  hammers: Costs;
  money: Costs;
}

/** One egg or ten. */
type Times = 1 | 10;

type Prize = [unused: unknown, unused: unknown, rewards: Costs];

/**
 * The same shape is read from the activity's data and from the JSON text in the reply to a smash.
 */
interface EggState {
  /** Of the last smash; 0 for an ordinary result. */
  specialCode?: number;
}

/**
 * One row for each egg, in the order of `looks`. The last two prices are for ten smashes and stand
 * on their own: they are not worked out from the single ones.
 */
type EggActivity = ActivityVO<
  [
    prizes: Prize[],
    unused: unknown,
    events: SpecialEvent[],
    hammers: Costs,
    money: Costs,
    hammers10: Costs,
    money10: Costs,
  ][],
  EggState
>;

interface Egg {
  prizes: Prize[];
  events: SpecialEvent[];
  prices: Record<Times, Price>;
}

const GOLD = 0;

/** The pictures and animations of the golden and of the silver egg. */
const looks = [
  {
    selector: 'jindan',
    hammer: 'chuizi2',
    idle: 'common_activity_yuandanjie_10',
    smash: 'common_activity_yuandanjie_09_2',
  },
  {
    selector: 'yindan',
    hammer: 'chuizi',
    idle: 'common_activity_yuandanjie_11',
    smash: 'common_activity_yuandanjie_09',
  },
] as const;
/**
 * How long a smash is shown before the server is asked. The wait is the same when the animation
 * failed to load.
 */
const SMASHES_FOR = 1000;

const eggsOf = ({ content }: EggActivity): Egg[] =>
  content.map(([prizes, , events, hammers, money, hammers10, money10]) => ({
    prizes,
    events,
    prices: { 1: { hammers, money }, 10: { hammers: hammers10, money: money10 } },
  }));

/** A golden and a silver egg, to be smashed with hammers or for money. Now and then something special is in them. */
export class Activity222 extends skinned('Activity222Skin', ActivityCommonPanel<EggActivity>) {
  override code: number = EActivityType.BreakEggs;
  #curIndex = GOLD;
  readonly #idle: (EffectDisplay | undefined)[] = [];
  readonly #smash: (EffectDisplay | undefined)[] = [];
  /** The hammer falls before the server is asked: not again until it has answered. */
  readonly #break = oneAtATime((times: Times) => this.#breakEgg(times));

  protected override childrenCreated(): void {
    // The costs shown depend on what the player holds, so a change in amounts has to draw them
    // again.
    followAmounts(this, () => this.redraw());
    for (const [index, selector] of [this.img_gold, this.img_silver].entries())
      selector.onTap(() => this.#select(index));
    this.btn_1.onTap(() => this.#confirm(1));
    this.btn_10.onTap(() => this.#confirm(10));
    this.btn_preView.onTap(() => this.#preview());
    this.gp_effect.visible = false;
    void this.#prepare();
  }

  /**
   * Each button shows the hammer price while the hammers suffice for it and the money price
   * otherwise. With 3 hammers and prices of 1 and 10, the single smash shows hammers and the
   * tenfold one money.
   */
  override draw(activity: EggActivity): void {
    const { prices } = eggsOf(activity)[this.#curIndex]!;
    const style = CommonIconStyle.RIGHT;
    for (const [times, icon] of [
      [1, this.cost_1],
      [10, this.cost_10],
    ] as const) {
      const { hammers, money } = prices[times];
      const [cost] = readTriples(canPay(hammers) ? hammers : money);
      if (cost) icon.updateItem({ cost, style, needBg: true });
    }
    // The bar takes the first entry of the single hammer price and of the single money price, so
    // both holdings show whichever of them would pay.
    const held = [prices[1].hammers, prices[1].money].flatMap(costs => readTriples(costs).slice(0, 1));
    this.CommonResourceBar.updateBar({ costs: held, width: 156 });
    this.#showEgg();
  }

  #select(index: number): void {
    this.#curIndex = index;
    this.updateView();
  }

  /**
   * The chosen egg's picture ends in 2 and the other's in 1, as in `ydhd_btn_jindan2_png` beside
   * `ydhd_btn_yindan1_png`. The loop over the idle animations finds nothing until `#prepare` has
   * filled them, which is why that calls this method again.
   */
  #showEgg(): void {
    for (const [index, image] of [this.img_gold, this.img_silver].entries())
      image.source = `ydhd_btn_${looks[index]!.selector}${index === this.#curIndex ? 2 : 1}_png`;
    this.img_hammer.source = `ydhd_img_${looks[this.#curIndex]!.hammer}_png`;
    for (const [index, egg] of this.#idle.entries()) if (egg) egg.visible = index === this.#curIndex;
  }

  /** The silver egg's smash may come later: the panel opens with the golden one. */
  async #prepare(): Promise<void> {
    // Started first but awaited last, so it loads alongside the others without holding up the
    // panel.
    const late = this.#load(looks[1].smash);
    const [gold, silver, smash] = await Promise.all([
      this.#load(looks[0].idle, 0),
      this.#load(looks[1].idle, 0),
      this.#load(looks[0].smash),
    ]);
    // `Promise.all` keeps the order of its list whichever load ends first, and a failed one leaves
    // undefined in its place. The indexes therefore go on matching the eggs.
    this.#idle.push(gold, silver);
    this.#smash.push(smash);
    this.gp_effect.visible = true;
    this.#showEgg();
    // Must come after the golden smash was pushed, as the position in the array says whose it is.
    this.#smash.push(await late);
  }

  /**
   * Resolves with undefined on failure instead of rejecting, so one missing animation does not
   * stop the rest. With a `childIndex` the effect is an idle one, which loops and lies at the
   * bottom; without it, it is a smash, held still until `#hit` plays it. Both start invisible.
   */
  #load(name: string, childIndex?: number): Promise<EffectDisplay | undefined> {
    return new Promise(resolve => {
      const place = (effect: EffectDisplay) => {
        const { gp_effect } = this;
        Object.assign(effect, { x: gp_effect.width / 2 - 10, y: gp_effect.height / 2 + 30, visible: false });
        gp_effect.add(effect, childIndex);
        if (childIndex === undefined) effect.animation.gotoAndStopByFrame(name);
        else effect.animation.play(name, 0);
        resolve(effect);
      };
      const fail = () => resolve(undefined);
      // The panel may have been closed while the effect was loading. It is then disposed of, as
      // there is no place to put it.
      Utils.DragonBoneTools.create(
        name,
        effect => (this.stage ? place(effect) : (effect.dispose(), fail())),
        undefined,
        {},
        fail,
      );
    });
  }

  #priceOf(times: Times): Price | undefined {
    return this.info?.data && eggsOf(this.info)[this.#curIndex]!.prices[times];
  }

  #confirm(times: Times): void {
    const price = this.#priceOf(times);
    if (!price) return;
    // No question is asked when hammers pay, nor when neither price can be met: `#breakEgg` then
    // refuses with a message. Only a smash that would really cost money is confirmed.
    if (canPay(price.hammers) || !canPay(price.money)) return void this.#break(times);
    confirm(
      {
        cost: price.money,
        costTips: `砸${times}次蛋`,
        cb: true,
        source: `activity222_${times}_${this.#curIndex}`,
      },
      () => this.#break(times),
    );
  }

  /**
   * Checks the price once more, since amounts may have changed while the question was open. The
   * request does not say how it is paid.
   */
  async #breakEgg(num: Times): Promise<void> {
    const price = this.#priceOf(num);
    if (!price) return;
    if (!canPay(price.hammers) && !canPay(price.money)) return tell('钻石不足');
    await this.#hit();
    const { code, info } = this;
    const egg = this.#curIndex;
    const play = ({ info: state, clientReward }: News): boolean => {
      // Returning false for an ordinary result leaves the reward to the usual display. A code that
      // matches no event still opens the panel, with its fallback texts.
      const { specialCode } = readJson<EggState>(state, {});
      if (!specialCode || !info) return false;
      const event = eggsOf(info)[egg]!.events.find(([id]) => id === specialCode);
      PopUpManager.addPopUp({ obj: new EpView(event, clientReward) });
      return true;
    };
    // The server counts eggs from 1: golden is 1, silver is 2.
    await this.getReward({ code, id: egg + 1, num }, { play });
  }

  /**
   * Touches stay blocked until the wait is over, so the chosen egg cannot be switched between the
   * animation and the request that reads the index again.
   */
  async #hit(): Promise<void> {
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const [idle, smash] = [this.#idle[this.#curIndex], this.#smash[this.#curIndex]];
    const show = (isSmashing: boolean) => {
      this.img_hammer.visible = !isSmashing;
      // Without its animation the egg just stays.
      if (!smash) return;
      smash.visible = isSmashing;
      if (idle) idle.visible = !isSmashing;
    };
    show(true);
    smash?.animation.play(looks[this.#curIndex]!.smash, 1);
    await new Promise<void>(resolve => this.delay(SMASHES_FOR, resolve));
    release();
    show(false);
  }

  #preview(): void {
    if (!this.info?.data) return;
    const { prizes, events } = eggsOf(this.info)[this.#curIndex]!;
    // Prizes and events both keep their rewards at index 2, so one expression reads them together.
    const rewards = [...prizes, ...events].flatMap(row => readTriples(row[2]));
    previewRewards(rewards);
  }
}
