import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { BoxDecorators, BoxParams } from './ActivityBox.ts';

/** The size of a chest says how much is in it. */
export type ChestSize = 1 | 2 | 3 | 4 | 5;

export const chestPicture = (isOpen: boolean, size: ChestSize): string =>
  `xbrj_img_baoxiang${isOpen ? 0 : 1}_${size - 1}_png`;

export const chestEffect = (size: ChestSize): string => `common_xunbaorijibxtd0${size}`;

/** Wooden chests with what they ask for written below. */
export const chestLook = <Params extends BoxParams>(
  sizeOf: (chest: Params) => ChestSize,
  textOf: (chest: Params) => string,
): BoxDecorators<Params> => ({
  getEffect: chest => chestEffect(sizeOf(chest)),
  get_tipBm_text: textOf,
  get_boxImg_source: chest => chestPicture(chest.status === S.RECEIVED, sizeOf(chest)),
  onBtnTap_boxImg_source: chest => chestPicture(true, sizeOf(chest)),
});
