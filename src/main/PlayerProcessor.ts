import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { afterFight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { clock } from '../engine/clock.ts';
import type { playerInfo } from '../gen/messages.ts';
import { GameMgr } from '../net/GameMgr.ts';

/** Battles bring their level-up a moment before their end shows. */
const LEVEL_DELAY = 500;

const refresh = (...codes: number[]) =>
  NoticeManager.updateNotice([...codes.map(code => NT.ALL_ACTIVITY[code]), NT.VIP_GIFT]);

function updateVip(vip: playerInfo.PlayerVip | undefined): void {
  GameMVC.playerPy.playerInfoVO.playerVip.update(vip);
  notify(CN.PLAYER_INFO_UPDATE);
}

export const PlayerProcessor = pushGroup({
  'playerInfo.PlayerInfoP': push => {
    const { playerPy } = GameMVC;
    const { fightCap, level } = playerPy.playerInfoVO;
    if (push.fightCap !== undefined && push.fightCap !== fightCap) {
      playerPy.checkFight(fightCap, push.fightCap, push.source);
      Utils.SDKMgr.cmd({ type: 'qqxyx_postMessage', fightCap: push.fightCap });
    }
    const update = () => playerPy.playerInfoVO.updateFromPush(push);
    if (push.level !== undefined && push.level !== level) clock.setTimeout(update, LEVEL_DELAY);
    else update();
    notify(CN.PLAYER_INFO_UPDATE);
  },
  'playerInfo.PushRechargeP': ({ playerVipInfo, clientReward }) => {
    GameMVC.backpackPy.handleClientReward(clientReward);
    updateVip(playerVipInfo);
    notify(CN.MONEY_UPDATE);
    notify(CN.RECHARGE_GET_DATA);
    tell('充值成功');
    refresh(EActivityType.VipGift, EActivityType.VipWelfare, EActivityType.VipPreferentialGift);
    GameMVC.activityMed.updateViewByCode(EActivityType.VipWelfare);
    notify(CN.MAIN_UPDATE_BTN);
  },
  'playerInfo.PushPlayerVipP': ({ playerVipInfo }) => {
    updateVip(playerVipInfo);
    notify(CN.MONEY_UPDATE);
    notify(CN.RECHARGE_GET_DATA);
    refresh(EActivityType.VipWelfare, EActivityType.VipGift);
  },
  'playerInfo.PushMonthCardP': ({ playerVipInfo }) => updateVip(playerVipInfo),
  'playerInfo.OnNewDayP': () => {
    GameMgr.beginDay();
    const pass = () => notify(CN.GENERAL_PASS_DAY);
    pass();
    // What a battle has changed is told when it ends, and is as of the day before.
    if (GameMVC.fightPy.isInFight) afterFight('OnNewDayP', pass);
  },
  'playerInfo.FrameInfoP': ({ frame }) => {
    GameMVC.playerPy.playerInfoVO.frame = frame ?? '';
    notify(CN.PLAYER_INFO_UPDATE);
  },
  'playerInfo.PushErrorP': ({ err }) => notify(CN.PLAYER_INFO_ERROR, { error: err }),
});
