/*
 * Draws a board game set in jungle ruins: its ground, cells and event tokens, a ring of blinking
 * lamps, and the tokens and titles for the ladder's advantages. Tables give the signs and colours,
 * and one token drawing serves both events and advantages. Table keys and picture columns become
 * parts of the picture names, so editing them renames the output. The ground takes its scatter
 * from a single dice, which makes the order of its layers matter.
 */
import { C, circle, glow, gradient, path, rect, reliefIcon } from '../../tools/art/svg.ts';
import { dice, tree } from './iso.ts';
import { words } from './lettering.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

/** Events on the board: sign and colour. */
const events: Record<string, readonly [sign: string, color: string]> = {
  shuangtouzi: ['rolling-dices', '#3679BD'],
  laohuji: ['slot-machine', '#D58A22'],
  caiquan: ['fist', '#7E55BE'],
  qianjin: ['fast-forward-button', '#3F8F57'],
  houtui: ['return-arrow', '#C23A3A'],
  shunyi: ['teleport', '#533389'],
  tingzhi: ['halt', '#7C878C'],
  qizhi: ['checkered-flag', '#CF6A20'],
  shouling: ['crowned-skull', '#861F26'],
};

/**
 * Made for 80 by 92. The 48 wide sign starts at 16, 18, which puts its middle on the disc's centre
 * at 40, 42.
 */
const token = ([sign, color]: readonly [string, string]): string =>
  `<ellipse cx="40" cy="82" rx="30" ry="9" fill="#000" opacity="0.3"/>` +
  circle(40, 42, 38, C.ink950) +
  circle(40, 42, 35, color) +
  circle(40, 42, 29, 'none', 'stroke="#fff" stroke-opacity="0.35" stroke-width="2"') +
  reliefIcon(sign, 16, 18, 48, C.ink950);

/**
 * The sides reach 13 below the diamond's lower edges and give the cell its thickness. The top is
 * painted after them and closes the seam.
 */
const cell = (top: string, side: string): string =>
  path('M2 37L70 73V86L2 50ZM138 37L70 73V86L138 50Z', side) +
  path('M70 1L138 37L70 73L2 37Z', top) +
  path('M70 8L124 37L70 66L16 37Z', 'none', 'stroke="#fff" stroke-opacity="0.3" stroke-width="2"');

function jungle(): string {
  // Spots, columns and trees draw from this one sequence in turn. One more roll among the spots
  // shifts the numbers that the columns and trees get, and so moves them too.
  const roll = dice(57);
  // The colour index needs rolls from 0 up to but not including 1, as a roll of 1 would look past
  // the third colour. A width radius of 100 gets a height of 40, so the spots lie flat.
  const spots = Array.from({ length: 70 }, () => {
    const [x, y, r] = [roll() * 960, roll() * 1600, 40 + roll() * 100];
    return `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="${r.toFixed(0)}" ry="${(r * 0.4).toFixed(0)}" fill="${['#4F7A54', '#5B8A5C', '#456D4E'][Math.floor(roll() * 3)]}" opacity="0.55"/>`;
  });
  const columns = Array.from({ length: 16 }, () => {
    const [x, y, height] = [roll() * 960, 380 + roll() * 900, 40 + roll() * 60];
    return (
      `<ellipse cx="${x + 10}" cy="${y}" rx="26" ry="9" fill="#000" opacity="0.2"/>` +
      rect(x - 12, y - height, 24, height, 3, '#CBB992') +
      rect(x + 3, y - height, 9, height, 2, '#9C8862') +
      rect(x - 17, y - height - 8, 34, 10, 3, '#DDCDA8')
    );
  });
  // Sorting by y paints trees further down the picture over those behind them. The kind of tree is
  // taken from the position after sorting, so neighbours in depth differ.
  const woods = Array.from({ length: 60 }, () => [roll() * 960, 300 + roll() * 1200] as const)
    .sort((a, b) => a[1] - b[1])
    .map(([x, y], i) => tree(x, y, i % 3, 0.9));
  return (
    gradient(
      [
        [0, '#2C5148'],
        [0.5, '#52805A'],
        [1, '#2C5148'],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) +
    spots.join('') +
    columns.join('') +
    woods.join('') +
    glow(480, 760, 460, 420, '#FFE7B0', 0.16)
  );
}

/** Advantages of the ladder: picture, name, sign, colour. */
const buffs = [
  ['gongji', 'gonjizi', '攻击', 'pointy-sword', '#CF6A20'],
  ['shengming', 'shengmingzi', '生命', 'hearts', '#C23A3A'],
  ['fangyu', 'fangyuzi', '防御', 'shield', '#347D88'],
  ['baoji', 'baojizi', '暴击', 'bullseye', '#B5321F'],
  ['shanbi', 'shanbizi', '闪避', 'feather', '#3F8F57'],
  ['gedang', 'gedangzi', '格挡', 'shield-reflect', '#3679BD'],
  ['miankong', 'miankongzi', '免控', 'broken-wall', '#7E55BE'],
  ['pojia', 'pojiazi', '破甲', 'armor-downgrade', '#97470F'],
  ['xixue', 'xixuezi', '吸血', 'vampire-dracula', '#861F26'],
  ['fanshang', 'fanshangzi', '反伤', 'spiked-shield', '#525C61'],
] as const;

/** The board in the ruins, and what the ladder offers. */
export function drawRuins(): void {
  world.image('yxtz_bg_png', 960, 1600, jungle(), 1);
  world.image('yxtz_img_gezi_png', 140, 88, cell('#EAD9B2', '#A08A5F'));
  world.image('yxtz_img_gezi2_png', 140, 88, cell('#DCC79A', '#93794F'));
  for (const [name, row] of Object.entries(events)) world.image(`yxtz_icon_${name}_png`, 80, 92, token(row));
  world.image('yxtz_txt_qidian_png', 96, 40, words('起点', 48, 20, { size: 26, fill: C.amberLight }));
  // Sixteen steps of 22.5 degrees close the ellipse. With their radius of 9 the lamps reach 277
  // and 129, just inside the bounds of 280 and 132 given below.
  const lamp = (i: number) => {
    const angle = (i * Math.PI) / 8;
    return circle(268 * Math.cos(angle), 120 * Math.sin(angle), 9, i % 2 ? '#FFD27A' : '#FF9C86');
  };
  const lamps = (odd: number) =>
    Array.from({ length: 16 }, (_, i) => (i % 2 === odd ? lamp(i) : '')).join('');
  // Holds one value for the first half and its complement for the second. The change takes a
  // hundredth of 0.6 seconds, so it looks like a switch: the even lamps go from 1 to 0 while the
  // odd ones go from 0.15 to 0.85.
  const blink = (first: number) =>
    ({
      alpha: [
        [0, first],
        [0.49, first],
        [0.5, 1 - first],
        [1, 1 - first],
      ],
    }) as const;
  skeleton(
    'common_zoumadeng_1',
    [0, 1].map(odd => ({ name: `lamps${odd}`, bounds: [-280, -132, 280, 132] as const, svg: lamps(odd) })),
    { common_zoumadeng_1: { seconds: 0.6, pieces: { lamps0: blink(1), lamps1: blink(0.15) } } },
  );
  for (const [icon, name, title, sign, color] of buffs) {
    world.image(`yxtz2_img_${icon}_png`, 80, 92, token([sign, color]));
    world.image(`yxtz2_img_${name}_png`, 80, 40, words(title, 40, 20, { size: 28, width: 0 }));
  }
  // These names repeat those given to the pictures above, so a renamed picture has to be renamed
  // here as well.
  world.group('group_hero_challenge', ['yxtz_bg_png', 'yxtz_img_gezi_png', 'yxtz_img_gezi2_png']);
}
