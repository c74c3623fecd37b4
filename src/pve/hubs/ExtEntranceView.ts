import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { EntranceHub, type Entrance } from '../../ui/entrances/EntranceHub.ts';

const chess: Entrance = {
  module: MODULE.Wchess,
  banner: 'wfrk_img_rukou_myzq_png',
  text: '提高战棋段位，获取丰厚奖励',
};
const dungeon: Entrance = {
  module: MODULE.Vestage,
  banner: 'wfrk_img_rukou_shzyj_png',
  text: '挑战副本，赢取海量稀有道具',
};

/** The modes behind the city's 更多玩法. Not every channel has the dungeon. */
export class ExtEntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_myzc_png';
  protected override readonly entrances = Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_DUNGEON)
    ? [chess, dungeon]
    : [chess];
}
