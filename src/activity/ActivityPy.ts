import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask, type Body, type Reply } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { untilTimeout } from '../app/oneAtATime.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { SWITCH, type Switch } from '../data/enums/SWITCH.ts';
import { readEach } from '../engine/json.ts';
import type { activity } from '../gen/messages.ts';
import { ActivityConfig } from './ActivityConfig.ts';
import type { Claim, StateMessage } from './ActivityKind.ts';
import { ActivityVO } from './ActivityVO.ts';
import { recordOf } from './base/byCode.ts';
import { lifeCard } from './cards/cards.ts';
import type { News, Showing } from './claims.ts';
import { EventRequests } from './EventRequests.ts';
import { untilPacket, type PacketActivity } from './gifts/redPacket.ts';
import { kinds } from './kinds.ts';
import type { Activities } from './known.ts';
import { linkNotices } from './notices/link.ts';
import { PlatformRewards } from './platform/PlatformRewards.ts';
import { admitRedBag } from './platform/redBag.ts';
import { Relations } from './sharing/Relations.ts';

const A = EActivityType;

const ASKED_AT_ONCE = 40;

/** The activities that run, each with what the player has done in it. */
export class ActivityPy extends BaseProxy {
  static readonly N = 'ActivityProxy';

  /** What is done outside of the game: for the channel, and for friends. */
  readonly platform = new PlatformRewards();
  readonly relations = new Relations();
  readonly events = new EventRequests();

  /** By code. Each new list replaces all of them, and their states come after it. */
  allActivityData: Activities = {};
  readonly #claiming = new Set<number>();
  #areEntrancesLinked = false;

  constructor() {
    super(ActivityPy.N);
    ActivityConfig.register(kinds);
    linkNotices();
  }

  isOpen(code: number): boolean {
    return this.allActivityData[code] !== undefined;
  }

  /** Its state is known, and it still has something for the player. */
  hasOffer(code: number): boolean {
    const activity = this.allActivityData[code];
    return Boolean(activity?.data) && ActivityConfig.says('hasOffer', activity!);
  }

  get hasWholeLifeCard(): boolean {
    return Boolean(lifeCard()?.data?.hasPurchased);
  }

  /** Seconds to the next red packet; nothing while one can be taken. */
  get untilPacket(): number | undefined {
    const packets = recordOf<PacketActivity>(A.TimerLuckyMoney);
    return packets?.data && untilPacket(packets);
  }

  /** The activities that an entrance's hall shows. */
  codesOfEntrance(entrance: number): number[] {
    return ActivityConfig.getActivityConfigByType(entrance).map(({ id }) => id);
  }

  /** In server seconds; 0: not known. */
  getActivityEndDt = ActivityConfig.getActivityEndDt;

  // ---- What the server tells

  async GetActivityList(): Promise<void> {
    this.#linkEntrances();
    const reply = await ask('activity', 'GetActivityList');
    if (!reply) return;
    const before = Object.keys(this.allActivityData).map(Number);
    this.allActivityData = Object.fromEntries(
      readEach(withoutHidden(reply.activityList), entry => [entry.code, new ActivityVO(entry)]),
    );
    // No state will come for what has ended.
    const ended = before.filter(code => !this.isOpen(code));
    NoticeManager.updateNotice(ended.map(code => NT.ALL_ACTIVITY[code]));
    GameMVC.activityMed.closeScreens(ended);
    notify(CN.ACTIVITY_LIST_UPDATED);
    notify(CN.EXTREME_CHALLENGE_MODEL_UPDATE);
    notify(CN.HERO_CHALLENGE_MODEL_UPDATE);
    notify(CN.NEWYEARCHALLENGE_UPDATE);
    await this.GetAllActivityInfo();
    // Some are listed for what the player has done in them.
    GameMVC.activityMed.hall?.updateTabs();
  }

  /** Some at a time: the connection carries 128 open requests, and the other features ask as well. */
  async GetAllActivityInfo(): Promise<void> {
    const codes = Object.keys(this.allActivityData).map(Number);
    const askOn = async (): Promise<void> => {
      for (let code = codes.shift(); code !== undefined; code = codes.shift())
        await this.GetActivityInfo(code);
    };
    await Promise.all(Array.from({ length: ASKED_AT_ONCE }, askOn));
  }

  async GetActivityInfo(code: number): Promise<void> {
    const { protoName } = ActivityConfig.Config[code] ?? {};
    if (!this.isOpen(code) || !protoName) return;
    const reply = await ask('activity', protoName, { code });
    if (!reply) return;
    if (code === A.RedBag) await admitRedBag(reply.info);
    // Whoever has done nothing in it has an empty state.
    else this.allActivityData[code]?.updateData(reply.info ?? '');
    this.#tellOthers(code);
  }

  /** Some messages bring only a reward: the state stays. */
  #update(code: number, info: unknown): void {
    if (info) this.allActivityData[code]?.updateData(info);
  }

  /** The reward is in the backpack already; here it is only shown. */
  updateData_View_Reward(code: number, { info, clientReward }: News, closeCB?: () => void): void {
    this.#update(code, info);
    GameMVC.backpackPy.handleClientReward(clientReward, closeCB && { closeCB });
  }

  // ---- What the player does

  /** One claim at a time for each activity, until its answer has been shown. The reply is applied when it is returned. */
  async claim<Name extends StateMessage>(
    code: number,
    message: Name,
    body: Claim,
    { play, closed }: Showing<Reply<'activity', Name>> = {},
  ): Promise<Reply<'activity', Name> | undefined> {
    if (this.#claiming.has(code)) return undefined;
    this.#claiming.add(code);
    const free = untilTimeout(() => this.#claiming.delete(code));
    const reply = await ask('activity', message, body as Body<'activity', Name>);
    const state = () => this.allActivityData[code]?.data;
    const before = state();
    let isShown: unknown;
    try {
      isShown = reply && (await play?.(reply));
    } finally {
      free();
      const { info, clientReward } = (reply ?? {}) as News;
      // What the server has told while it was played is newer; it is drawn once more, now that the play has ended.
      const news = { clientReward, info: state() === before ? info : state() };
      if (isShown) this.#update(code, news.info);
      else if (reply) this.updateData_View_Reward(code, news, closed);
    }
    return reply;
  }

  GetCommonReward(code: number, id: number): Promise<activity.GetCommonRewardR | undefined> {
    return this.claim(code, 'GetCommonReward', { code, id });
  }

  /** What `num`, `id` and the JSON text `info` mean is the activity's. */
  DoCommonOperation(
    code: number,
    num: number,
    id: number,
    info?: string,
  ): Promise<activity.DoCommonOperationR | undefined> {
    return this.claim(code, 'DoCommonOperation', { code, num, id, ...(info && { info }) });
  }

  /** All activities that the tables know, also those that don't run now. */
  #linkEntrances(): void {
    if (this.#areEntrancesLinked) return;
    this.#areEntrancesLinked = true;
    for (const { id, entrance } of Object.values(Config.activityConfigs()))
      NoticeManager.setChildType(NT.ACTIVITY_ENTRANCE[entrance]!, NT.ALL_ACTIVITY[id]!);
  }

  #tellOthers(code: number): void {
    if (code === A.BraveBook) NoticeManager.updateNotice(NT.BRAVABOOK, true);
    if (code === A.NewBraveBook) NoticeManager.updateNotice(NT.NEWBRAVABOOK, true);
    // With the card mines work longer.
    if (code === A.WholeLifeCard) GameMVC.guajiPy.mines.updateNotice();
    if (code === A.FirstRecharge1) GameMVC.guajiPy.redrawEvents(RiskEventType.Recharge);
    if (code === A.NewYearChallenge) notify(CN.NEWYEARCHALLENGE_UPDATE);
  }
}

/** While a channel is under review it may hide offers for money. */
function withoutHidden(list: readonly activity.Activity[]): readonly activity.Activity[] {
  const isOn = (id: Switch) => Utils.SDKMgr.getPerformConfig(id);
  const hidden =
    isOn(SWITCH.Recharge) && isOn(SWITCH.RechargeHideRechargeAct) && isOn(SWITCH.HAS_RECHARGE_ACT_CODE);
  return Array.isArray(hidden) ? list.filter(({ code }) => !hidden.includes(code)) : list;
}
