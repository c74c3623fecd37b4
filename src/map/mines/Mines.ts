import { notify } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { clock } from '../../engine/clock.ts';
import type { risk } from '../../gen/messages.ts';

/** The player's mines, and hours of their income at once. */
export class Mines {
  minesInfo: risk.SMine[] = [];
  /** The most mines that were ever held in this session. */
  mineNum = 0;
  quickBattleInfo: risk.SQuickBattle | undefined;

  async GetMineInfo(): Promise<void> {
    const reply = await ask('risk', 'GetMineInfo', { type: GameMVC.guajiPy.localType });
    if (!reply) return;
    this.minesInfo = reply.infos ?? [];
    this.mineNum = Math.max(this.mineNum, this.minesInfo.length);
    this.updateNotice();
  }

  async GetMineRewards({ delay = 0 }: { delay?: number } = {}) {
    const reply = await ask('risk', 'GetMineRewards');
    if (!reply) return undefined;
    const { clientReward, infos } = reply;
    if (clientReward) clock.setTimeout(() => GameMVC.backpackPy.handleClientReward(clientReward), delay);
    this.minesInfo = infos ?? [];
    notify(CN.GUAJI_UPDATE_RES_NOTICE, false);
    return reply;
  }

  updateMines(mines: readonly risk.SMine[]): void {
    this.minesInfo = this.minesInfo.map(held => mines.find(({ uuid }) => uuid === held.uuid) ?? held);
  }

  /** A mine that has worked too long is full. */
  updateNotice(): void {
    const now = serverTime();
    const card = GameMVC.activityPy?.hasWholeLifeCard
      ? GameMVC.activityPy.allActivityData[EActivityType.WholeLifeCard]
      : undefined;
    const longest = card?.content[2];
    const isFull = this.minesInfo.some(({ id = 0, lastGiveDt }) => {
      const limit = longest || Config.riskMine()[id]?.upLimit || Infinity;
      return lastGiveDt && now - lastGiveDt >= limit;
    });
    notify(CN.GUAJI_UPDATE_RES_NOTICE, isFull);
  }

  // ---- Hours of income at once

  async getQuickBattleInfo(): Promise<void> {
    const reply = await ask('risk', 'GetQuickBattleInfo');
    if (reply) this.updateQuickBattleInfo(reply.info);
  }

  updateQuickBattleInfo(info: risk.SQuickBattle | undefined): void {
    this.quickBattleInfo = info;
    notify(CN.GUAJI_QUICK_BATTLE_UPDATE);
  }

  async quickBattle(): Promise<void> {
    const reply = await ask('risk', 'QuickBattle');
    if (!reply) return this.getQuickBattleInfo();
    this.updateQuickBattleInfo(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  async buyQuickBattleTimes(num: number): Promise<void> {
    const reply = await ask('risk', 'BuyQuickBattleTimes', { num });
    if (!reply) return;
    this.updateQuickBattleInfo(reply.info);
    await this.quickBattle();
  }
}
