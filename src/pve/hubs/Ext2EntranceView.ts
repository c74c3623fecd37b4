import { facade } from '../../app/AppFacade.ts';
import { wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { team } from '../../gen/messages.ts';
import { EntranceHub, type Entrance, type EntranceState } from '../../ui/entrances/EntranceHub.ts';

/** Of a contest that is held in some hours of the day. */
function today(module: number): EntranceState {
  const { isOpen, isWillOpenToday, openTimeDt, endTimeDt } = Utils.UnlockMgr.getOpenInfo(module);
  const now = wallClock();
  if (isOpen) return {};
  if (!isWillOpenToday) return { text: '今日不开放', isQuiet: true };
  if (now >= endTimeDt) return { text: '今日已结束', isQuiet: true };
  return { countdown: { label: '开启倒计时：', seconds: openTimeDt - now }, isQuiet: true };
}

/** While the mines are fought for, only teams in the safe areas can be changed. */
function editMiners(): void {
  const { isOpen } = Utils.UnlockMgr.getOpenInfo(MODULE.Manor);
  facade().hideSubView('ExtEntranceMediator', 'ENTRANCE2');
  facade().showSubView('CommonMediator', 'TEAM_CHOOSE', {
    module: MODULE.Manor,
    tips: '只有在安全区才能编辑队伍',
    clickDarkClose: false,
    touchHoldCB: (teams: readonly Partial<team.STeam>[]) => GameMVC.manorPy.checkFormation(teams, !isOpen),
    // Whoever has been led elsewhere does not come back here.
    doneCB: () => isStillHere() && facade().showSubView('ExtEntranceMediator', 'ENTRANCE2'),
  });
  // The choice of the teams is a step, too.
  const isStillHere = history.watch();
}

/** The contests behind the city's 跨服战场. */
export class Ext2EntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_ysjhs_png';
  protected override readonly entrances: readonly Entrance[] = [
    {
      module: MODULE.TribeBattle,
      banner: 'wfrk_img_rukou_blzb_png',
      text: '可获取命运之骰、圣物碎片等资源',
    },
    {
      module: MODULE.StormWar,
      banner: 'wfrk_img_rukou_fbzc_png',
      text: '可获取宠物口粮和圣物洗练石',
      notice: NT.STORM_WAR,
      state: () => {
        const state = today(MODULE.StormWar);
        return { ...state, isShut: Boolean(state.isQuiet) };
      },
    },
    {
      module: MODULE.Manor,
      banner: 'wfrk_img_rukou_kmzdz_png',
      text: '占领高级矿脉，赢取丰富资源',
      notice: NT.MANOR_ENTRANCE,
      shopType: ShopType.ShopTypeManor,
      state: () => today(MODULE.Manor),
      editTeams: editMiners,
    },
  ];
}
