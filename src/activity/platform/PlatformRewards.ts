import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { OperationType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { classByName } from '../../engine/classes.ts';
import { readRecord } from '../../engine/json.ts';
import { hasSucceeded } from '../../net/Http.ts';
import { pageParams } from '../../net/pageParams.ts';

interface GiftRequest {
  giftId: number | string;
  /** Gets the gifts that have been taken. */
  cb?: (taken: readonly number[]) => void;
  /** The platform has just confirmed the player's level. */
  isVIPPri?: boolean;
}

interface ShareParams {
  /** Of the reward. */
  id: number;
  /** Of the occasion, for the host. */
  sceneId?: number;
  /** Instead of the reward. */
  customCB?: () => void;
  doneCB?: () => void;
}

/** It comes by mail. */
export const rewardOfOperation = (operation: number): Json<Triple[]> | undefined =>
  Config.operationConfig()[operation]?.reward;

/** What the channel rewards: a bookmark, following an account, a verified name, a share, membership. */
export class PlatformRewards {
  /** Gifts of the platform that have been taken. */
  giftList: readonly number[] = [];
  readonly #isDone = new Map<number, boolean>();
  readonly #asked = new Map<number, Promise<void>>();
  /** What the player has shared, until the server has answered. */
  #shared: ShareParams | undefined;

  // ---- What can be done once

  /** Asks the server once. Until it has answered an operation counts as done, so that nothing is offered twice. */
  operationHasExec(operation: number): boolean {
    if (!this.#isDone.has(operation)) {
      this.#isDone.set(operation, true);
      this.#asked.set(operation, this.#askOperation(operation));
    }
    return this.#isDone.get(operation)!;
  }

  /** As soon as the server has told. */
  async isOperationDone(operation: number): Promise<boolean> {
    this.operationHasExec(operation);
    await this.#asked.get(operation);
    return this.#isDone.get(operation) ?? false;
  }

  async #askOperation(operationId: number): Promise<void> {
    const reply = await ask('operation', 'HasExec', { operationId });
    if (!reply) return void this.#isDone.delete(operationId);
    this.#isDone.set(operationId, Boolean(reply.ret));
    notify(CN.MAIN_UPDATE_BTN);
  }

  /** The reward comes by mail. `done` runs when the channel has granted it; a refusal is shown. */
  async getOperationReward(operation: number, done?: () => void): Promise<void> {
    const refusal = await this.#claim(operation);
    if (refusal === undefined) done?.();
    else if (refusal) tell(refusal);
  }

  /** Why it was refused, "" if nobody says; nothing if it was granted: any answer does that but a `ret` other than 0. */
  async #claim(operation: number): Promise<string | undefined> {
    const reply = await Utils.Http.toGet({
      action: 'get_reward',
      playerId: GameMVC.playerPy.playerInfoVO.playerId,
      area: GameMVC.loginPy.serverSelect?.s_id,
      rewardId: operation,
    });
    const { ret = 0, msg = '' } = readRecord(reply);
    if (!reply || Number(ret) !== 0) return String(msg);
    this.#isDone.set(operation, true);
    notify(CN.MAIN_UPDATE_BTN);
    return undefined;
  }

  /** The address tells what the player has come from, at every start: what is refused then was mostly given before. */
  checkAllSDKReward(): void {
    const params = pageParams();
    const due = {
      [OperationType.Act_ShouCangYouLi]:
        Utils.SDKMgr.getPerformConfig(SWITCH.Switch_ShouCangYouLi) && params.Act_ShouCangYouLi,
      [OperationType.Act_GuanZhuGongZhongHao]: params.Act_GuanZhuGongZhongHao,
      [OperationType.Act_ShiMingRenZheng]: params.Act_ShiMingRenZheng,
    };
    for (const [operation, isDue] of Object.entries(due)) if (isDue) void this.#claim(Number(operation));
  }

  /** The reward follows when the channel says that the player has shared. */
  WeChatShare(params: ShareParams): void {
    Utils.SDKMgr.share({ ...params }, answer => {
      if (answer !== 0) return;
      this.#shared = params;
      void this.claimShare();
    });
  }

  /** Whoever comes back from another app may find the line broken: the next login asks again. */
  async claimShare(): Promise<void> {
    if (!this.#shared) return;
    const { id, customCB, doneCB } = this.#shared;
    const code = EActivityType.WeChatShare;
    const forget = () => (this.#shared = undefined);
    if (customCB) customCB();
    else {
      const reply = await ask('activity', 'WeChatShare', { id }, { noErrTips: true, refused: forget });
      if (!reply) return;
      GameMVC.activityPy.updateData_View_Reward(code, reply);
      tell('分享成功');
      doneCB?.();
    }
    forget();
    GameMVC.activityMed.hideViewByCode(code);
  }

  // ---- Gifts for coming from the platform

  get hasGifts(): boolean {
    return Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.isQQ) && Utils.agentConfig.other?.isJhb);
  }

  async getFetchedList({ cb }: Pick<GiftRequest, 'cb'> = {}): Promise<void> {
    const reply = await ask('gift', 'GetFetchedList');
    if (!reply) return;
    this.giftList = reply.idList;
    notify(CN.MAIN_UPDATE_BTN);
    cb?.(this.giftList);
  }

  async getGiftRewardFormServer(request: GiftRequest): Promise<void> {
    if (await this.#receive(request)) await this.getFetchedList(request);
  }

  /** Some gifts are for those whom the platform names; the result of others is told in a window. */
  async getGiftReward(request: GiftRequest): Promise<void> {
    const { giftId, cb, isVIPPri } = request;
    const row = Config.giftConfig()[giftId];
    if (!row) return;
    const isGet = this.giftList.includes(Number(giftId));
    const { giftRet } = pageParams();
    const ret = row.vipRange ? readRecord(giftRet) : undefined;
    const isEntitled = isVIPPri || !ret || hasSucceeded(ret);
    const show = (isRefused = false) => {
      if (row.qqZoneVip) return;
      PopUpManager.addPopUp({
        obj: new (classByName('GiftBagsView'))({ giftId, isGet, ret, isRefused }),
        effectType: 0,
      });
    };
    if (isGet || !isEntitled) return cb ? cb(this.giftList) : show();
    const isReceived = await this.#receive(request);
    show(!isReceived);
    if (!isReceived) return;
    await this.getFetchedList(request);
  }

  async #receive({ giftId }: GiftRequest): Promise<boolean> {
    const reply = await ask('gift', 'GetGiftReward', { id: Number(giftId) });
    if (reply) GameMVC.backpackPy.handleClientReward(reply.clientReward);
    return Boolean(reply);
  }
}
