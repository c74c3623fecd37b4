import type { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { classByName, type Classes } from '../../engine/classes.ts';
import { readRecord } from '../../engine/json.ts';
import { pageParams } from '../../net/pageParams.ts';

const popUp = (name: keyof Classes, params?: unknown): void =>
  PopUpManager.addPopUp({ obj: new (classByName<BaseView>(name))(params) });

const isTaken = (gift: number): boolean => GameMVC.activityPy.platform.giftList.includes(gift);

/** For having installed the small client, and for coming by it. */
const [BY_CLIENT, INSTALLED] = [1101, 1102];

function offerDownload(): void {
  const { qua, channel, platform } = pageParams();
  const { SDKMgr, agentConfig } = Utils;
  const canShow = SDKMgr.extraFuncForAgent({ type: 'canShow', params: { type: 'downloadGameAPP' } });
  if (readRecord(qua).app === 'PC' || !canShow || !agentConfig.other?.packName) return;
  const isInstalled = SDKMgr.extraFuncForAgent({ type: 'appDownload' });
  const isDue =
    channel === 'gameApp' ? isInstalled && isTaken(INSTALLED) : isInstalled === isTaken(INSTALLED);
  if (Number(platform) === 1 && isDue && !isTaken(BY_CLIENT)) popUp('NativeDownloadView');
}

/** The platform's gifts for its members. */
const memberGifts: Record<string, number> = { huangzuan: 2403, QQVip: 2404 };

/** Once a day: the main screen begins the new one. */
function offerMemberGift(): void {
  const { channel = '' } = pageParams();
  const gift = memberGifts[channel];
  if (!gift || isTaken(gift) || Utils.LocalStorageUtil.getItem(channel) === '1') return;
  Utils.LocalStorageUtil.setItem(channel, '1');
  popUp('QQCommonGiftView', { type: channel });
}

const offers: Record<number, (cb: unknown) => void> = {
  1: cb => popUp('QQLiveView', { cb }),
  2: () => GameMVC.activityMed.showViewByCode(EActivityType.ShouCangYouLi),
  3: offerDownload,
  4: offerMemberGift,
};

/** What a platform wants to show at some moments of the game. */
export function showPlatformOffer({ type, cb }: { type: number; cb?: unknown }): void {
  if (Utils.SDKMgr.getPerformConfig(SWITCH.isExtra)) offers[type]?.(cb);
}

/** Who comes by a link to a gift takes it at once. */
export function takeLinkedGift(): void {
  const { GIFT } = pageParams();
  if (Utils.agentConfig.other?.isJhb && GIFT)
    void GameMVC.activityPy.platform.getGiftReward({ giftId: GIFT });
}
