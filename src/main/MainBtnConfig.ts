import { facade, showing } from '../app/AppFacade.ts';
import { asking } from '../app/asking.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { serverTime } from '../data/calendar.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { recordOf, showActivity } from './activities.ts';
import { ACTIVITY, entry, hideStrip, left, type ButtonEntry } from './buttons/entry.ts';
import { TOP } from './buttons/halls.ts';
import { TOP_RIGHT } from './buttons/offers.ts';
import { TOP_LEFT, TOP_RIGHT2 } from './buttons/platform.ts';

const open = () => true;

const showCostumes = asking(
  () => GameMVC.fashionPy.GetFashionInfo(),
  // The first two places are blank.
  showing('FashionMediator', 'MAIN', { chooseIndex: 2 }),
);

const showMounts = asking(
  () => GameMVC.mountPy.GetHorseInfo(),
  () => {
    const ridden = Config.horseConfig().findIndex(({ code }) => GameMVC.mountPy.mountOf(code)?.pos === 1);
    facade().showSubView('MountMediator', 'MAIN', { chooseIndex: Math.max(0, ridden) });
  },
);

const showBraveBook = asking(
  () => GameMVC.taskPy.getNewBraveBookTask(),
  () => showActivity(A.NewBraveBook),
);

const BOTTOM_LEFT: ButtonEntry[] = [
  entry('common_icon_chongwu_png', open, () => MainJumpConfig.jumpTo(MODULE.Pet), {
    noticeType: () => NT.PET,
    unlockModule: MODULE.Pet,
  }),
  entry('common_icon_yinghunwangshi_png', open, showing('HeroSpiritMediator', 'MAIN'), {
    noticeType: () => NT.HERO_SPIRIT,
    unlockModule: MODULE.HeroSpirit,
  }),
  entry('common_icon_zhujue_png', open, showCostumes, {
    noticeType: () => NT.FASHION,
    unlockModule: MODULE.Fashion,
  }),
  entry('common_icon_zuoqi_png', open, showMounts, {
    noticeType: () => NT.MOUNT,
    unlockModule: MODULE.Horse,
  }),
];

const BRAVE_LEVELS = 999;

const BOTTOM_RIGHT: ButtonEntry[] = [
  entry(
    'common_icon_yongshilingzhuang2_png',
    () => {
      const record = recordOf(A.NewBraveBook);
      return record && serverTime() >= record.startDt && serverTime() < record.endDt;
    },
    showBraveBook,
    {
      noticeType: () => NT.NEWBRAVABOOK,
      skin: 'PassButtonSkin',
      updateFunc: parts => {
        const level = GameMVC.taskPy.newBraveBookTask?.level ?? 0;
        parts.btn.icon = `common_icon_yongshilingzhuang${level <= BRAVE_LEVELS ? 2 : 1}_png`;
        parts.btn.label = String(level);
        hideStrip(parts);
      },
    },
  ),
];

const isModuleOpen = (module: number) => () => {
  const { allow, isOpen: now } = Utils.UnlockMgr.getOpenInfo(module);
  return allow && now;
};

const BANNERS: ButtonEntry[] = [
  entry('blzb_img_fbzc_png', isModuleOpen(MODULE.StormWar), () => MainJumpConfig.jumpTo(MODULE.StormWar)),
  entry('jsjhd_img_tnwz_png', left(A.NewZoneQuora), () => MainJumpConfig.jumpTo(ACTIVITY + A.NewZoneQuora)),
  entry('cjq_img_xinchundati_png', left(A.NewZoneQuora1), () =>
    facade().showSubView('ActivityMediator', 'SF_QUORA', { index: 1 }),
  ),
  entry('blzb_img_kmzdz_png', isModuleOpen(MODULE.Manor), () => MainJumpConfig.jumpTo(MODULE.Manor)),
];

const BUTTON = { width: 86, height: 86 };

/** The main screen's groups of buttons; `city`: not on the exploration map; `inRow`: they share one row in pages. */
export const MainBtnConfig = {
  groups: [
    { part: 'gp_top', entries: TOP, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_right', entries: TOP_RIGHT, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_right2', entries: TOP_RIGHT2, city: true, inRow: true, size: BUTTON },
    { part: 'gp_top_left2', entries: TOP_LEFT, city: true, inRow: true, size: BUTTON },
    {
      part: 'gp_bottom_left',
      entries: BOTTOM_LEFT,
      city: true,
      inRow: false,
      size: { width: 86, height: 88 },
    },
    {
      part: 'gp_bottom_right',
      entries: BOTTOM_RIGHT,
      city: false,
      inRow: false,
      size: { width: 256, height: 88 },
    },
    {
      part: 'gp_bottom_banner',
      entries: BANNERS,
      city: false,
      inRow: false,
      size: { width: 245, height: 94 },
    },
  ],
  /** The tabs of the bottom bar, from the left. */
  tabs: ['CITY', 'HERO', 'GUAJI', 'BACKPACK', 'GUILD'],
} as const;
