import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { Utils } from '../../app/Utils.ts';
import type { TimeWindow } from '../../data/calendar.ts';
import { readCell } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import { PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { PWFreeMatchInfoVO, PWHighMatchInfoVO } from '../../data/vo/contests.ts';
import type { peakWar } from '../../gen/messages.ts';

const { FREE, FREE_END, HIGH, HIGH_WAITING, HIGH_END } = PEAK_WAR_TYPE;

type Info = peakWar.FreedomMatchInfo | peakWar.HighLadderMatchInfo;

const isFree = (phase: number): boolean => phase === FREE || phase === FREE_END;

interface Challenge {
  playerId?: number | undefined;
  /** Place on the ladder. */
  rank?: number | undefined;
}

/** A week of challenges, and on its last day the ladder of the best. */
export class PeakWarPy extends BaseProxy {
  static readonly N = 'PeakWarPy';
  readonly schedule = Utils.TimerManager.createWeeklySchedule();
  /** A `PEAK_WAR_TYPE`; 0 before the tables are there. */
  curType = 0;
  readonly freeInfo = new PWFreeMatchInfoVO();
  readonly highInfo = new PWHighMatchInfoVO();

  constructor() {
    super(PeakWarPy.N);
    NoticeManager.setChildType(NT.PEAK_WAR, NT.PEAK_WAR_CHALLENGE);
    NoticeManager.setChildType(NT.PEAK_WAR, NT.PEAK_WAR_REWARD_FREE);
    NoticeManager.setChildType(NT.PEAK_WAR, NT.COMMON_SHOP[ShopType.ShopTypePeakWar]);
    NoticeManager.setChildType(NT.PEAK_WAR_REWARD_FREE, NT.PEAK_WAR_REWARD_FREE_TAB);
    NoticeManager.registerCB(NT.PEAK_WAR_CHALLENGE, this.checkChallengeNotice, this, MODULE.PeakWar);
    NoticeManager.registerCB(NT.PEAK_WAR_REWARD_FREE_TAB, this.checkRewardNotice, this, MODULE.PeakWar);
  }

  initSchedule(): void {
    const { schedule } = this;
    const free = constant('PeakWarFreedomTime') ?? [];
    const [ladder] = readCell<Required<TimeWindow>[]>(
      Config.entranceTimeConfig()[MODULE.PeakWar]?.timeConfig,
    );
    schedule.resetSchedule();
    for (const [begin, end, days] of free) schedule.addSchedule(FREE, days, [begin, end]);
    const last = free.at(-1);
    if (last) schedule.addSchedule(FREE_END, last[2], [last[1], [24, 0]]);
    if (!ladder) return;
    const [begin, end, days] = ladder;
    schedule.addSchedule(HIGH, days, [begin, end]);
    schedule.addSchedule(HIGH_WAITING, days, [[0, 0], begin]);
    schedule.addSchedule(HIGH_END, days, [end, [24, 0]]);
  }

  updateCurType(): number {
    return (this.curType = this.schedule.checkCurrentStatus()[0] ?? 0);
  }

  /** The next phase begins without a message. */
  followClock(): void {
    const before = this.curType;
    if (this.updateCurType() !== before) void this.GetWarInfo(this.curType);
    NoticeManager.updateNotice(NT.PEAK_WAR);
  }

  async GetWarInfo(phase: number): Promise<void> {
    if (!phase) return;
    const message = isFree(phase) ? 'GetPeakWarFreedomInfo' : 'GetPeakWarHighLadderInfo';
    const reply = await ask('peakWar', message);
    if (!reply) return;
    this.updateCurType();
    this.updateInfo(phase, reply.info);
  }

  updateInfo(phase: number, info: Info | undefined): void {
    if (!info) return;
    if (isFree(phase)) this.freeInfo.update(info as peakWar.FreedomMatchInfo);
    else this.highInfo.update(info as peakWar.HighLadderMatchInfo);
    notify(isFree(phase) ? CN.PEAK_WAR_FREE_INFO_UPDATED : CN.PEAK_WAR_HIGH_INFO_UPDATED);
  }

  Challenge(phase: number, { playerId: targetId, rank }: Challenge, done?: () => void): void {
    fight(
      EBattleType.EBattleTypePeakWar,
      'peakWar',
      phase === FREE ? 'FreedomChallenge' : 'HighLadderChallenge',
      phase === FREE ? { targetId } : { rank },
      ({ cbRet }) => {
        if (cbRet) {
          this.updateInfo(phase, cbRet.info);
          done?.();
        }
      },
    );
  }

  /** True if there is a new list. */
  async RefreshChallengeList(phase: number): Promise<boolean> {
    if (phase === FREE) {
      const reply = await ask('peakWar', 'FreedomRefresh');
      this.updateInfo(FREE, reply?.info);
      return Boolean(reply);
    }
    const reply = await ask('peakWar', 'HighLadderRefresh');
    if (reply) this.highInfo.updateChallengeList(reply.chalList);
    return Boolean(reply);
  }

  async BuyChallengeTime(phase: number, num: number): Promise<boolean> {
    const reply = await ask('peakWar', phase === FREE ? 'FreedomBuyChallenge' : 'HighLadderBuyChallenge', {
      num,
    });
    this.updateInfo(phase, reply?.info);
    return Boolean(reply);
  }

  /** Without a code: all that wait. */
  async FreedomGetDailyReward(code = 0): Promise<void> {
    const reply = await ask('peakWar', 'FreedomGetDailyReward', { code });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateInfo(FREE, reply.info);
  }

  checkChallengeNotice(): boolean {
    if (this.curType === FREE) return this.freeInfo.chalCount > 0;
    return this.curType === HIGH && this.highInfo.chalCount > 0;
  }

  checkRewardNotice(): boolean {
    const { winCount, dailyTargeted } = this.freeInfo;
    return (
      this.curType === FREE &&
      Object.values(Config.peakWarFreeReward()).some(
        ({ target, code }) => target <= winCount && !dailyTargeted.includes(code),
      )
    );
  }
}

export const PeakWarProcessor = pushGroup({
  'peakWar.HighLadderInfoP': ({ info }) => GameMVC.peakWarPy.updateInfo(HIGH, info),
});
