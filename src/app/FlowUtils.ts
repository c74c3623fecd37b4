import { performanceSettings } from './performanceSettings.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { GameMVC } from './GameMVC.ts';
import { Utils } from './Utils.ts';

/** The last state of the login: the main screen was reached. */
const IN_THE_GAME = 500;

export const FlowUtils = {
  /** The player has come as far as this stage: stores and the channel hear of it. */
  enterFlow(stage: string): void {
    GameMVC.playerPy.loginStatusVO.state = IN_THE_GAME;
    if (stage === 'EnterMain') GameMVC.activityPy.platform.checkAllSDKReward();
    Utils.SDKMgr.enterFlow(stage);
    // A channel without the switch for it also forgets what was chosen.
    if (Utils.SDKMgr.getPerformConfig(SWITCH.HideSwitchPerformanceBtn)) performanceSettings.reset();
  },
};
