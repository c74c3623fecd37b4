import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { serverTime } from '../../data/calendar.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NT } from '../../app/NT.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ACTIVITY_ENTRANCE } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { isOpen, showActivity } from '../activities.ts';
import { ACTIVITY, countdown, dot, entry, format, left, type ButtonEntry } from './entry.ts';

/** Shows while any activity of its hall is open; the seasons bring their own icons. */
function hall(img: string, entrance: number, counts = true): ButtonEntry {
  const running = () => GameMVC.activityPy.codesOfEntrance(entrance).filter(isOpen);
  const season = entrance - ACTIVITY_ENTRANCE.HOLIDAY;
  return entry(
    img,
    () => running().length > 0,
    () => facade().showSubView('ActivityMediator', 'MAIN', { viewType: entrance }),
    {
      noticeType: () => NT.ACTIVITY_ENTRANCE[entrance],
      ...(counts && {
        updateFunc: ({ btn, bm_time }) => {
          const icons = season < 0 ? [] : readCell(Config.activityConfigs()[0]?.img_icon);
          if (season >= 0) btn.icon = icons[season] ? GeneralConfig.getGuajiImg(icons[season])[1] : '';
          const left = Math.max(0, ...running().map(GameMVC.activityPy.getActivityEndDt)) - serverTime();
          bm_time.text = left > 0 ? format(left) : '';
        },
      }),
    },
  );
}

/** A celebration with a screen of its own, which runs as long as its main activity. */
const feast = (img: string, code: number, main = code): ButtonEntry =>
  entry(img, left(main), () => showActivity(code), {
    noticeType: dot(code),
    updateFunc: countdown(main),
  });

export const TOP: ButtonEntry[] = [
  entry(
    'common_icon_yaoqingyouli_png',
    () => isOpen(A.InvitationCode),
    () => showActivity(A.InvitationCode),
    {
      unlockModule: ACTIVITY + A.InvitationCode,
    },
  ),
  hall('common_icon_jingcaihuodong_png', ACTIVITY_ENTRANCE.JINGCAI, false),
  hall('common_icon_xianshihuodong_png', ACTIVITY_ENTRANCE.ACTIVITY),
  entry('common_icon_denglulibao_png', left(A.DailyLogin), () => showActivity(A.DailyLogin), {
    noticeType: dot(A.DailyLogin),
    updateFunc: countdown(A.DailyLogin),
  }),
  hall('common_icon_hefuhuodon_png', ACTIVITY_ENTRANCE.HEFU),
  hall('common_icon_qingminghuodong_png', ACTIVITY_ENTRANCE.HOLIDAY),
  hall('common_icon_liuyihuodong_png', ACTIVITY_ENTRANCE.HOLIDAY2),
  hall('common_icon_kaixuehuodong_png', ACTIVITY_ENTRANCE.HOLIDAY3),
  hall('common_icon_shuqihuodong_png', ACTIVITY_ENTRANCE.HOLIDAY4),
  entry(
    'common_icon_zhongqiu_png',
    () => isOpen(A.MidAutumn),
    () => MainJumpConfig.jumpTo(ACTIVITY + A.MidAutumn),
    { noticeType: dot(A.MidAutumn), updateFunc: countdown(A.MidAutumn) },
  ),
  feast('common_icon_huanqingyuandan_png', A.NewYear2020, A.NewYear2020Rank),
  feast('common_icon_xiyingxinchun_png', A.SF2020, A.SF2020SnowyCottage),
  feast('common_icon_taotieshengyan_png', A.NationalDay),
];
