import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { expedition, fortress } from '../../gen/messages.ts';

/** The expedition has been looked after today. */
const EXPEDITION_DONE = 'expedtionNotice';

/** Resource dungeons that open a few times a day, and the daily expedition through other players' teams. */
export class CopyEntrancePy extends BaseProxy {
  static readonly N = 'CopyEntrancePy';
  readonly dailyFortressInfo = new Map<number, Required<Omit<fortress.DailyFortress, 'stages'>>>();
  /** The stage that was fought last: the result offers it again. */
  curFortessId = 0;
  /** As far as the expedition's map has followed the player: battles close it. */
  curSectionId: number | undefined;
  expeditionInfo: expedition.ExpeditionInfo = { targeted: [], opponentList: [] };

  constructor() {
    super(CopyEntrancePy.N);
    NoticeManager.registerCB(NT.DAILY_COPY, this.checkDailyNotice, this);
    NoticeManager.registerCB(NT.EXPEDITION_REWARD, () => this.reachedChests.length > 0);
    NoticeManager.registerCB(NT.EXPEDITION_CHALLENGE, this.checkExpeditionNotice, this);
    NoticeManager.setChildType(NT.EXPEDITION, [NT.EXPEDITION_REWARD, NT.EXPEDITION_CHALLENGE]);
  }

  // ---- Fortresses

  async GetDailyFortress(): Promise<void> {
    const reply = await ask('fortress', 'GetDailyFortress');
    if (reply) this.updateDailyFortressInfo(reply.dailyFortresses);
  }

  async BuyDailyChallenge(fortressId: number, num: number): Promise<void> {
    const reply = await ask('fortress', 'BuyDailyChallenge', { fortressId, num });
    if (!reply?.dailyFortress) return;
    tell('购买成功');
    this.updateDailyFortressInfo([reply.dailyFortress]);
  }

  ChallengeDailyFortress({ id }: { id: number }): void {
    this.curFortessId = id;
    fight(EBattleType.EBattleTypeDailyFortress, 'fortress', 'ChallengeDailyFortress', { stageId: id }, () => {
      const fortress = Config.dailyFortressStage()[id]?.fortressId;
      notify(CN.DAILY_FORTRESS_FOUGHT, { id: fortress });
    });
  }

  updateDailyFortressInfo(fortresses: readonly fortress.DailyFortress[]): void {
    for (const { fortressId = 0, leftChallenge = 0, buyChallenge = 0 } of fortresses)
      this.dailyFortressInfo.set(fortressId, { fortressId, leftChallenge, buyChallenge });
    NoticeManager.updateNotice(NT.DAILY_COPY);
    notify(CN.DAILY_FORTRESS_UPDATE);
  }

  /** Some fortress that is open can still be fought today. */
  checkDailyNotice(): boolean {
    const { level } = GameMVC.playerPy.playerInfoVO;
    return Object.values(Config.dailyFortress()).some(
      ({ id, levelLimit }) => levelLimit <= level && (this.dailyFortressInfo.get(id)?.leftChallenge ?? 0) > 0,
    );
  }

  // ---- Expedition

  async GetExpeditionInfo(): Promise<void> {
    this.updateExpeditionInfo((await ask('expedition', 'GetExpeditionInfo'))?.info);
  }

  /** Who asks shows the reward. */
  async GetExpeditionRewards(id: number): Promise<boolean> {
    const reply = await ask('expedition', 'GetExpeditionRewards', { id });
    if (!reply) return false;
    this.updateExpeditionInfo(reply.info);
    return true;
  }

  ChallengeExpedtion(): void {
    fight(EBattleType.EBattleTypeBattleExpedition, 'expedition', 'ChallengeExpedition', {}, ({ totalC }) => {
      notify(CN.EXPEDITION_UPDATE);
      if (totalC) this.rememberExpedition();
    });
  }

  updateExpeditionInfo(info: expedition.ExpeditionInfo | undefined): void {
    if (!info) return;
    this.expeditionInfo = { ...info, sectionId: info.sectionId ?? 0 };
    NoticeManager.updateNotice(NT.EXPEDITION);
    notify(CN.EXPEDITION_UPDATE);
  }

  /** Sections behind the player today; nothing before the server has told it. */
  get sectionId(): number | undefined {
    return this.expeditionInfo.sectionId;
  }

  /** Whom the player has beaten in a section. */
  getrewardInfo(section: number): expedition.ExpeditionRecordPlayerInfo | undefined {
    return this.expeditionInfo.opponentList.find(({ sectionId }) => sectionId === section);
  }

  isClaimed = (chest: number): boolean => this.expeditionInfo.targeted.includes(chest);

  get reachedChests() {
    const { sectionId = 0 } = this;
    return Object.values(Config.expeditionAchievement()).filter(
      ({ id }) => id <= sectionId && !this.isClaimed(id),
    );
  }

  /** Nobody has set out today. */
  checkExpeditionNotice(): boolean {
    const isOpen = Utils.UnlockMgr.isUnlocked(MODULE.Expedition);
    return isOpen && this.sectionId === 0 && !Utils.LocalStorageUtil.getTodayVaild(EXPEDITION_DONE);
  }

  rememberExpedition(): void {
    Utils.LocalStorageUtil.setTodayVaild(EXPEDITION_DONE);
    NoticeManager.updateNotice(NT.EXPEDITION_CHALLENGE);
  }
}
