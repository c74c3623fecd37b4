import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { BaseVO } from '../data/vo/BaseVO.ts';
import { guard } from '../engine/guard.ts';
import { readJson } from '../engine/json.ts';
import type { activity } from '../gen/messages.ts';

const A = EActivityType;

/** False: the new state is older than the held one. */
const isNewer = (held: any, state: any): boolean => state?.cId >= (held?.cId ?? 0);

const refresh = (...codes: number[]) => {
  NoticeManager.updateNotice(codes.map(code => NT.ALL_ACTIVITY[code]));
  for (const code of codes) GameMVC.activityMed.updateViewByCode(code);
};

/** Screens and dots that show the state of another activity as well. */
const followUps: Partial<Record<number, () => void>> = {
  [A.WholeLifeCard]: () => GameMVC.activityMed.updateViewByCode(A.MonthCard),
  [A.ZoneAuction]: () => GameMVC.activityMed.updateViewByCode(A.ZoneAuction1),
  // Its goals may be open before the last meal has been counted.
  [A.EatingZongZi]: () => facade().updateView('RankMediator', 'COMMON_REWARD'),
  [A.ExtremeBattle]: () => notify(CN.EXTREME_CHALLENGE_MODEL_UPDATE),
  [A.ThanksGivingRecharge]: () => {
    GameMVC.activityMed.updateViewByCode(A.ThanksGiving);
    NoticeManager.updateNotice(
      [A.ThanksGivingItemGifts, A.ThanksGivingItemGifts1].map(code => NT.ALL_ACTIVITY[code]),
    );
  },
  [A.SF2020SnowyCottage]: () => GameMVC.activityMed.updateViewByCode(A.SF2020),
  [A.SF2020GuaJi]: () => GameMVC.activityMed.updateViewByCode(A.SF2020),
  [A.NewYear2020Rank]: () => GameMVC.activityMed.updateViewByCode(A.NewYear2020),
  // One screen, opened for either of them.
  [A.TriggerGifts]: () => GameMVC.activityMed.updateViewByCode(A.BasicHeroGifts),
  [A.BasicHeroGifts]: () => GameMVC.activityMed.updateViewByCode(A.TriggerGifts),
  [A.ThanksGivingTask]: () => refresh(A.ThanksGiving),
  [A.ThanksGivingItemGifts]: () => refresh(A.ThanksGiving),
  [A.ThanksGivingItemGifts1]: () => refresh(A.ThanksGiving),
};

/** What is zero or empty may be left out of a state; records within it are there. */
type Told<T> = T extends readonly unknown[] | Map<any, any>
  ? T
  : T extends object
    ? { [Key in keyof T as T[Key] extends Plain ? Key : never]?: T[Key] | undefined } & {
        [Key in keyof T as T[Key] extends Plain ? never : Key]: Told<T[Key]>;
      }
    : T;
type Plain = number | string | boolean | readonly unknown[] | undefined;

/** A running activity. `content` and `data` differ from kind to kind. */
export class ActivityVO<Content = unknown, Data = unknown> extends BaseVO<activity.Activity> {
  code = 0;
  /** In server seconds. */
  startDt = 0;
  endDt = 0;
  /** What the activity offers. */
  content = [] as Content;
  /** Which of its icons the hall shows. */
  skinId = 0;
  /** What the player has done in it; nothing until the server has told. */
  data!: Told<Data>;

  constructor(entry?: activity.Activity) {
    super();
    if (entry) this.update(entry);
  }

  override update(entry: activity.Activity): void {
    super.update(entry);
    const { code = 0, startDt = 0, endDt = 0, content, skinId = 0 } = entry;
    // Some come as text within the text, and some have nothing to tell.
    const read = readJson<unknown>(content === 'null' ? '' : content, null);
    const offers = typeof read === 'string' ? readJson<unknown>(read, null) : read;
    if (!offers) throw new Error(`Activity ${code} has no readable content`);
    Object.assign(this, { code, startDt, endDt, skinId, content: offers });
  }

  /** Each new state is whole, but for the festival whose pushes leave out what has not changed. */
  updateData(info: unknown): void {
    const held: any = this.data;
    // Messages of their own come decoded, the common ones as text.
    let state: any = typeof info === 'string' ? readJson(info, info) : info;
    if ((this.code === A.LimitNumGift || this.code === A.LimitNumGift1) && !isNewer(held, state)) return;
    if (this.code === A.MidAutumn && held)
      state = { ...held, keng: state?.keng ?? held.keng, playerInfo: state?.playerInfo ?? held.playerInfo };
    this.data = state;
    if (this.code === A.DoubleTwelve) this.#celebrate(held?.grade?.[0] ?? 0);
    // Whatever an open screen makes of it, the next activity is asked for.
    guard(() => this.onDataUpdate());
  }

  onDataUpdate(): void {
    refresh(this.code);
    followUps[this.code]?.();
    // Many buttons there show only while something is left to offer.
    notify(CN.MAIN_UPDATE_BTN);
  }

  #celebrate(before: number): void {
    if (before && (this.data as any)?.grade?.[0] > before)
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_thddjts', parent: layers.popMsgLayer });
    GameMVC.activityMed.updateViewByCode(A.ThirdLevelReward);
  }
}
