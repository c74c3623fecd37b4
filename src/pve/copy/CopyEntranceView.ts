import { NT } from '../../app/NT.ts';
import type { UnlockResult } from '../../app/UnlockMgr.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import { resources } from '../../engine/resources.ts';
import { EntranceHub, type Entrance } from '../../ui/entrances/EntranceHub.ts';

const PICTURES = 'group_copy_entrance';

/** The modes behind the city's 副本挑战. */
export class CopyEntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_fbtz_png';
  protected override readonly entrances: readonly Entrance[] = [
    {
      module: MODULE.DailyFortress,
      banner: 'wfrk_img_rukou_rcfb_png',
      text: '每日可获取大量培养道具',
      notice: NT.DAILY_COPY,
    },
    {
      module: MODULE.Expedition,
      banner: 'wfrk_img_rukou_yxyz_png',
      text: '可获取远征币，兑换英雄和碎片',
      notice: NT.EXPEDITION,
    },
    {
      module: MODULE.TeamExpedition,
      banner: 'wfrk_img_rukou_zdfb_png',
      text: '可获取各种稀有道具和英雄',
      notice: NT.TEAM_EXPE_REWARD_ENTRANCE,
    },
    {
      module: MODULE.AbyssLair,
      banner: 'wfrk_img_shenyuanchaoxue_png',
      text: '可获取淬炼石和其他道具',
      notice: NT.DEEP_NEST,
    },
  ];

  protected override childrenCreated(): void {
    super.childrenCreated();
    void resources.loadGroup(PICTURES);
  }

  override lockText({ condition, ext }: UnlockResult): string | undefined {
    return condition === UnlockType.Level ? `${ext?.requestLevel}级可开启` : ext?.tips;
  }

  override onDestroy(): void {
    resources.destroyGroup(PICTURES);
  }
}
