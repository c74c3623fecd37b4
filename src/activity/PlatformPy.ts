import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { OperationType } from '../data/enums/social.ts';
import { pageParams } from '../net/pageParams.ts';

/** What the channel rewards once: a bookmark, following an account, a verified name. */
export abstract class PlatformPy extends BaseProxy {
  /** Gifts of the platform that have been taken. */
  giftList: readonly number[] = [];
  readonly #isDone = new Map<number, boolean>();

  /** Asks the server once. Until it has answered an operation counts as done, so that nothing is offered twice. */
  operationHasExec(operation: number): boolean {
    if (!this.#isDone.has(operation)) {
      this.#isDone.set(operation, true);
      void this.#askOperation(operation);
    }
    return this.#isDone.get(operation)!;
  }

  async #askOperation(operationId: number): Promise<void> {
    const reply = await this.ask('operation', 'HasExec', { operationId });
    if (!reply) return void this.#isDone.delete(operationId);
    this.#isDone.set(operationId, Boolean(reply.ret));
    this.sendNotification(CN.MAIN_UPDATE_BTN);
  }

  /** The reward comes by mail. */
  async getOperationReward(operation: number, done?: (reply: unknown) => void): Promise<void> {
    const reply = await Utils.Http.toGet({
      action: 'get_reward',
      playerId: GameMVC.playerPy.playerInfoVO.playerId,
      area: GameMVC.loginPy.serverSelect?.s_id,
      rewardId: operation,
    });
    this.#isDone.set(operation, true);
    this.sendNotification(CN.MAIN_UPDATE_BTN);
    done?.(reply);
  }

  /** The address tells what the player has come from. */
  checkAllSDKReward(): void {
    const params = pageParams();
    const due = {
      [OperationType.Act_ShouCangYouLi]: Utils.SDKMgr.getPerformConfig(15) && params.Act_ShouCangYouLi,
      [OperationType.Act_GuanZhuGongZhongHao]: params.Act_GuanZhuGongZhongHao,
      [OperationType.Act_ShiMingRenZheng]: params.Act_ShiMingRenZheng,
    };
    for (const [operation, isDue] of Object.entries(due))
      if (isDue) void this.getOperationReward(Number(operation));
  }
}
