import { SWITCH } from '../data/enums/SWITCH.ts';
import { classByName } from '../engine/classes.ts';
import { GameMVC } from './GameMVC.ts';
import { PopUpManager } from './PopUpManager.ts';
import { Utils } from './Utils.ts';

// What lies over the main screen when the player enters the game.

/** The tutorial's record of the opening comic. */
const COMIC_SEEN = 30000001;

export const isComicDue = (): boolean =>
  GameMVC.playerPy.playerInfoVO.level === 1 &&
  !GameMVC.guidePy?.serverGuideInfo[COMIC_SEEN] &&
  !Utils.SDKMgr.getPerformConfig(SWITCH.CLOSE_GUIDE_MANHUA);

export function showComic(): void {
  void GameMVC.guidePy?.setGuideInfo(COMIC_SEEN);
  PopUpManager.addPopUp({ obj: new (classByName('StartAnimation'))(), effectType: 0 });
  GameMVC.activityPy.relations.checkRedBag();
}

/** The notices of the day. */
export function offerNews(): void {
  const offer = () => {
    GameMVC.playerPy.checkNeedAndPopUpdateLog();
    GameMVC.playerPy.checkAndPopAds();
    GameMVC.activityPy.relations.checkRedBag();
  };
  if (Utils.SDKMgr.getPerformConfig(SWITCH.DelayPopNoticePanel)) void GameMVC.loginPy.getGameNotice(offer);
  else offer();
}
