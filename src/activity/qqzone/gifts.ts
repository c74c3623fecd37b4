import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import type { Group } from '../../engine/display/Group.ts';
import { showRewards } from '../../ui/items/rewards.ts';

export const isTaken = (gift: number): boolean => GameMVC.activityPy.platform.giftList.includes(gift);

export const showGift = (group: Group, gift: number): void =>
  showRewards(group, Config.giftConfig()[gift]?.rewards, 0.8);

/** A page of the platform, whose address is a setting of the channel. */
export function openPage(setting: 'weiduanUrl' | 'xinyueUrl' | 'tengxunUrl'): void {
  const url = Utils.agentConfig.other?.[setting];
  if (url) Utils.SDKMgr.extraFuncForAgent({ type: 'openUrl', params: { url } });
  else tell('敬请期待');
}
