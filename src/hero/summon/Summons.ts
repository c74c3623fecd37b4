import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import type { gashapon } from '../../gen/messages.ts';
import { entryOf, type Summon } from './pools.ts';

const PROGRESS_ENTRY = 3;

/** The pools that heroes are summoned from. */
export class Summons {
  /** What the server last said about each kind of summon. */
  readonly gashaponInfo = new Map<number, gashapon.GashaponInfo>();
  /** One summon at a time, from the tap to the end of its reveal. */
  canMakeGasha = true;
  /** How often the line was lost, and with it all that leads to a result. */
  losses = 0;

  cutShort(): void {
    this.losses++;
    this.canMakeGasha = true;
  }

  async GetUserGashaponInfos(): Promise<void> {
    const reply = await ask('gashapon', 'GetUserGashaponInfos');
    for (const info of reply?.infos ?? []) this.updateGashaInfo(info);
    NoticeManager.updateNotice(NT.GASHA_FREE);
  }

  updateGashaInfo(info: gashapon.GashaponInfo | undefined): void {
    if (!info) return;
    this.gashaponInfo.set(info.type ?? 0, info);
    if (info.type === GashaponType.High) NoticeManager.updateNotice(NT.GASHA_HIGH_TIMES);
    if (info.type === GashaponType.Race) NoticeManager.updateNotice(NT.GASHA_RACE_TIMES);
  }

  /** Whoever asks reveals the heroes, and frees the next summon when they have been shown. */
  async MakeGashapon(request: Summon) {
    if (!this.canMakeGasha) return undefined;
    const entry = entryOf(request);
    if (!entry) return void tell('没有code');
    this.canMakeGasha = false;
    await Utils.DragonBoneTools.preload('common_choukayingxiong');
    const reply = await ask('gashapon', 'MakeGashapon', { entryCode: entry.code });
    if (!reply) return void (this.canMakeGasha = true);
    this.updateGashaInfo(reply.info);
    NoticeManager.updateNotice(NT.GASHA_FREE);
    return reply;
  }

  /** The gift for many advanced summons. */
  async MakeProgressGashapon() {
    const reply = await ask('gashapon', 'MakeProgressGashapon', { entryCode: PROGRESS_ENTRY });
    if (!reply) return undefined;
    this.updateGashaInfo(reply.info);
    notify(CN.HERO_GACHA_UPDATE);
    return reply;
  }

  /** Rewards for many summons; code 0 takes all that wait. */
  async GetTimesRewards(type: number, code: number): Promise<void> {
    const reply = await ask('gashapon', 'GetTimesRewards', { type, code });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateGashaInfo(reply.info);
  }
}
