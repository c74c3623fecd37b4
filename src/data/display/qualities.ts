const frame = (number: number) => `_border_m_json.common_img_pinzhikuang_${number}`;
const spiritFrame = (number: number) => `common_img_touxiangkuang${number}_png`;

/** Quality to the frame of an icon; the golden one has the picture 9. */
export const COLOR_2_FRAME = ['', ...[1, 2, 3, 4, 5, 6, 9].map(frame)];
/** Hero spirits have frames of their own. */
export const SPRITE_COLOR_2_FRAME = ['', ...[15, 14, 13, 13, 13, 13, 13].map(spiritFrame)];

export const COLOR_2_FONT_COLOR: Record<number, number> = {
  1: 0xffffff,
  2: 0x1ae24a,
  3: 0x159eff,
  4: 0xb120fd,
  5: 0xfea700,
  6: 0xff0c3a,
  7: 0xfff839,
  8: 0xffffff,
};

export const COLOR_CONFIG: Record<number, string> = {
  1: '白色',
  2: '绿色',
  3: '蓝色',
  4: '紫色',
  5: '橙色',
  6: '红色',
  7: '金色',
};
