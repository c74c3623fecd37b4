import { showing } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Skins } from '../../engine/skin/skinned.ts';
import { showActivity } from '../activities.ts';

export interface Building {
  readonly btnId: Extract<keyof Skins['CitySkin'], `btn_${string}`>;
  /** Grey until it is open. */
  readonly module?: number;
  /** Its animation and the plate with its name, in the button. */
  readonly eff?: string;
  readonly effPos?: readonly [x: number, y: number];
  readonly effScale?: readonly [x: number, y: number];
  readonly effNamePic?: string;
  readonly effNamePos?: readonly [x: number, y: number];
  /** In place of the animation where a channel wants stills. */
  readonly staticPic?: string;
  readonly noticeType?: () => number | undefined;
  /** In parts of the button's size: on the corner of its plate. */
  readonly noticePos?: readonly [x: number, y: number];
  readonly clickFunc: () => void;
}

const jump = (module: number) => () => void MainJumpConfig.jumpTo(module);
const ifOpen = (module: number, show: () => void) => (): void => {
  if (Utils.UnlockMgr.checkPass(module).allow) show();
};
const art = (name: string, x: number, y: number, plate?: readonly [number, number], still = false) => ({
  eff: `zhujiemian_${name}`,
  effPos: [x, y] as const,
  ...(plate && { effNamePic: `zhujiemian_txt_${name}_png`, effNamePos: plate }),
  ...(still && { staticPic: `zhujiemian_img_${name}_png` }),
});
const badge = (noticeType: () => number | undefined, x: number, y: number) => ({
  noticeType,
  noticePos: [x, y] as const,
});
/** The chests hold rewards of hidden achievements. */
const chest = (achievement: number) => () => GameMVC.taskPy.claimHiddenAchievement(achievement);

/** In this order they are asked whether a touch is theirs. */
export const CENTER_BTN_CONFIG: readonly Building[] = [
  {
    btnId: 'btn_3_3',
    module: MODULE.HeroGaCha,
    clickFunc: jump(MODULE.HeroGaCha),
    ...art('yxzh', 146, 244, [45, 250]),
    ...badge(() => NT.GASHA_ENTRANCE, 159 / 292, 241 / 308),
  },
  {
    btnId: 'btn_2_1',
    module: MODULE.Decompose,
    clickFunc: jump(MODULE.Decompose),
    ...art('yxjt', 139, 219, [50, 230], true),
  },
  {
    btnId: 'btn_3_11',
    module: MODULE.Activity + EActivityType.ExtremeBattle,
    clickFunc: () => showActivity(EActivityType.ExtremeBattle),
  },
  {
    btnId: 'btn_3_10',
    module: MODULE.Activity + EActivityType.NewYearChallenge,
    clickFunc: () => showActivity(EActivityType.NewYearChallenge),
    ...badge(() => NT.ALL_ACTIVITY[EActivityType.NewYearChallenge], 138 / 153, 130 / 146),
  },
  {
    btnId: 'btn_3_9',
    module: MODULE.HeroChallenge,
    clickFunc: jump(MODULE.HeroChallenge),
    ...badge(() => NT.HERO_CHALLENGE, 160 / 153, 130 / 146),
  },
  {
    btnId: 'btn_4_1',
    module: MODULE.StarDoor,
    clickFunc: jump(MODULE.StarDoor),
    ...art('skzm', 97, 167.5, [15, 160]),
    ...badge(() => NT.STAR_DOOR_ENTRANCE, 129 / 194, 151 / 195),
  },
  {
    btnId: 'btn_4_5',
    clickFunc: showing('ExtEntranceMediator', 'ENTRANCE2'),
    ...badge(() => NT.CITY_EXT_ENTRANCE2, 0.85, 0.78),
  },
  {
    btnId: 'btn_5_2',
    module: MODULE.ServerBoss,
    clickFunc: jump(MODULE.ServerBoss),
    ...art('bstz', 157, 286, [10, 270], true),
    ...badge(() => NT.WORLD_BOSS, 124 / 301, 261 / 320),
  },
  {
    btnId: 'btn_3_2',
    module: MODULE.Arena,
    clickFunc: ifOpen(MODULE.Arena, showing('PvpEntranceMediator', 'ENTRANCE')),
    ...art('jjtz', 151, 165, [65, 178]),
    ...badge(() => NT.CITY_PVP_ENTRANCE, 179 / 301, 169 / 220),
  },
  {
    btnId: 'btn_4_2',
    clickFunc: showing('ExtEntranceMediator', 'ENTRANCE'),
    ...badge(() => NT.CITY_EXT_ENTRANCE, 0.85, 0.78),
  },
  {
    btnId: 'btn_4_3',
    module: MODULE.Champion,
    clickFunc: jump(MODULE.Champion),
    ...art('yhzt', 76.5, 340, [-9, 325], true),
    ...badge(() => NT.CHAMPION, 105 / 153, 316 / 361),
  },
  {
    btnId: 'btn_3_1',
    module: MODULE.DailyFortress,
    clickFunc: ifOpen(MODULE.DailyFortress, showing('CopyEntranceMediator', 'ENTRANCE')),
    ...art('fbtz', 92, 130, [7, 140], true),
    ...badge(() => NT.CITY_COPY_ENTRANCE, 121 / 184, 131 / 173),
  },
  {
    btnId: 'btn_3_4',
    module: MODULE.ShopMystical,
    clickFunc: jump(MODULE.ShopMystical),
    ...art('hssr', 88, 199, [3, 205]),
  },
  {
    btnId: 'btn_4_4',
    module: MODULE.Magical,
    clickFunc: ifOpen(MODULE.Magical, showing('MagicalArtifactMediator', 'MAIN')),
    ...art('sq', 76.5, 93, [-9, 110], true),
    ...badge(() => NT.MAGICAL, 81 / 153, 101 / 146),
  },
  {
    btnId: 'btn_3_5',
    module: MODULE.Smithy,
    clickFunc: jump(MODULE.Smithy),
    ...art('tjp', 116, 192),
  },
  {
    btnId: 'btn_3_5_2',
    module: MODULE.Smithy,
    clickFunc: jump(MODULE.Smithy),
    ...art('ar', 126, 242, [1, 185]),
    effScale: [-0.9, 0.9],
    ...badge(() => NT.SMITHY_ENTRANCE, 91 / 232, 176 / 250),
  },
  { btnId: 'btn_3_6', clickFunc: chest(500_008) },
  { btnId: 'btn_3_7', clickFunc: chest(500_010) },
  {
    btnId: 'btn_3_8',
    module: MODULE.Challenge,
    clickFunc: jump(MODULE.Challenge),
    ...art('yj', 200, 220, [115, 235], true),
  },
];
