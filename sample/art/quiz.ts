/*
 * Draws the study behind the quiz in two heights, along with the right and wrong marks and two
 * lettered labels, and registers them with world.image. The room is composed from the back
 * forwards: wall, moon window, shelf, floor, desk, beam and lanterns. Its parts take their
 * position and size as arguments, so one function serves both heights. The lantern is exported and
 * also hangs in the new year's scene.
 */
import { C, circle, glow, gradient, mix, path, rect, rhombus, stroke } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// The study in which quizzes are held: shelves full of books, a round window, and lanterns under the beams.

const WIDTH = 672;
const [WOOD, WOOD_DARK, WOOD_LIGHT] = ['#7A4A2C', '#4E2D1B', '#A96F42'];
const covers = ['#B5432F', '#2A7480', '#CF9A3A', '#5E8F6B', '#7E55BE', '#D8C7A2', '#3E5560', '#97470F'];

const at = (x: number, y: number, art: string): string => `<g transform="translate(${x} ${y})">${art}</g>`;

/**
 * Books are laid from left to right, each 11 to 19 wide and 62 to 94 percent of the row high. The
 * seed drives every choice, and each slot draws thickness, height, cover and gap in that order, so
 * an added or moved draw changes all the books after it.
 */
function books(width: number, height: number, seed: number): string {
  const random = dice(seed);
  let art = '';
  // The test looks at the left edge alone, so the last book may stick out. In a row of 234 it can
  // start at 219 and end at 238, 4 too far; the shelf's frame of 8 leaves room for that.
  for (let x = 4; x < width - 14;) {
    const [thick, tall] = [11 + Math.floor(random() * 9), height * (0.62 + random() * 0.32)];
    const cover = covers[Math.floor(random() * covers.length)]!;
    // About one slot in seven stays empty, as wide as the book would have been.
    if (random() < 0.14) {
      x += thick;
      continue;
    }
    art +=
      rect(x, height - tall, thick, tall, 2, cover) +
      rect(x, height - tall, 3, tall, 1.5, mix(cover, '#ffffff', 0.3)) +
      rect(x + 2, height - tall + 9, thick - 4, 4, 0, C.amberLight, 'opacity="0.75"');
    x += thick + 1;
  }
  return art;
}

/**
 * Rows are fitted to the height: 300 gives 4 rows of 72, 146 gives 2 rows of 67. Below 42 the
 * count rounds to zero and just the frame is drawn. Each row gets its own seed, so the rows
 * differ.
 */
function shelf(width: number, height: number, seed: number): string {
  const rows = Math.round(height / 84);
  const step = (height - 12) / rows;
  const boards = Array.from({ length: rows }, (_, row) =>
    at(
      8,
      12 + row * step,
      rect(0, 0, width - 16, step - 8, 0, '#2B1A12') +
        books(width - 16, step - 10, seed + row * 7) +
        rect(-2, step - 10, width - 12, 9, 2, WOOD_LIGHT) +
        rect(-2, step - 4, width - 12, 3, 1, WOOD_DARK),
    ),
  );
  return (
    rect(0, 0, width, height + 4, 8, WOOD) + boards.join('') + rect(-6, -4, width + 12, 14, 5, WOOD_LIGHT)
  );
}

const bamboo = (x: number, bottom: number, height: number): string =>
  stroke(`M${x} ${bottom}Q${x + 6} ${bottom - height / 2} ${x - 4} ${bottom - height}`, '#0F3A3C', 6) +
  [0.35, 0.55, 0.75, 0.95]
    .map((share, index) => {
      // Leaves alternate between left and right by flipping the sign of their horizontal steps.
      const [side, y] = [index % 2 ? 1 : -1, bottom - height * share];
      return path(`M${x} ${y}q${side * 22} -16 ${side * 46} 4q${side * -26} 6 ${side * -46} -4Z`, '#0F3A3C');
    })
    .join('');

/** A moon gate with the night behind it. */
function moonWindow(x: number, y: number, radius: number): string {
  // Hills and bamboo reach to or past the round opening and rely on the clip. Its id is made from
  // the radius, so two windows of equal radius in one SVG document would share an id.
  const hills = `M${x - radius} ${y + radius * 0.5}Q${x - radius * 0.4} ${y} ${x} ${y + radius * 0.45}Q${x + radius * 0.5} ${y + radius * 0.05} ${x + radius} ${y + radius * 0.45}V${y + radius}H${x - radius}Z`;
  const stars = [[-0.6, -0.3], [-0.35, -0.68], [0.1, -0.75], [0.7, -0.2], [-0.75, 0.05]]; // prettier-ignore
  return (
    circle(x, y + 4, radius + 18, WOOD_DARK) +
    circle(x, y, radius + 16, WOOD) +
    circle(x, y, radius + 7, WOOD_LIGHT) +
    `<clipPath id="moon${radius}">${circle(x, y, radius, '#fff')}</clipPath><g clip-path="url(#moon${radius})">` +
    gradient(
      [
        [0, '#152C4A'],
        [0.7, '#2F6373'],
        [1, '#5E8F8A'],
      ],
      paint => circle(x, y, radius, paint),
    ) + // prettier-ignore
    stars.map(([dx, dy]) => circle(x + dx! * radius, y + dy! * radius, 2.4, '#FFF3CF')).join('') +
    glow(x + radius * 0.2, y - radius * 0.62, radius * 0.7, radius * 0.7, '#FFE7A3', 0.7) +
    circle(x + radius * 0.2, y - radius * 0.62, radius * 0.25, '#FFF3CF') +
    path(hills, '#1D4A57') +
    path(
      `M${x - radius} ${y + radius * 0.72}Q${x} ${y + radius * 0.42} ${x + radius} ${y + radius * 0.78}V${y + radius}H${x - radius}Z`,
      '#14373F',
    ) + // prettier-ignore
    bamboo(x - radius * 0.72, y + radius, radius * 1.5) +
    bamboo(x - radius * 0.5, y + radius, radius * 1.1) +
    '</g>'
  );
}

/**
 * The cord starts at y 0 whatever y is, so the lantern hangs from the top of the surrounding
 * group. The body's centre lies at y + size: for y 10 and size 20 that is 30, with the tassel
 * ending at 58.
 */
export const lantern = (x: number, y: number, size: number): string =>
  glow(x, y + size, size * 2.6, size * 2.6, C.amber, 0.5) +
  stroke(`M${x} 0V${y + size * 0.3}`, WOOD_DARK, 3) +
  at(
    x,
    y + size,
    path(`M${-size * 0.4} ${-size * 0.78}H${size * 0.4}V${-size * 0.62}H${-size * 0.4}Z`, '#8A5A16') +
      `<ellipse cx="0" cy="0" rx="${size * 0.82}" ry="${size * 0.66}" fill="#D9532F"/>` +
      `<ellipse cx="0" cy="0" rx="${size * 0.5}" ry="${size * 0.66}" fill="#F0803F"/>` +
      `<ellipse cx="0" cy="0" rx="${size * 0.2}" ry="${size * 0.66}" fill="#FFD27A"/>` +
      path(`M${-size * 0.4} ${size * 0.62}H${size * 0.4}V${size * 0.78}H${-size * 0.4}Z`, '#8A5A16') +
      stroke(`M0 ${size * 0.78}V${size * 1.4}M${-size * 0.14} ${size * 0.78}V${size * 1.2}M${size * 0.14} ${size * 0.78}V${size * 1.2}`, '#D9532F', 3), // prettier-ignore
  );

/** Books, a candle and an ink stone. */
const desk = (x: number, y: number): string =>
  at(
    x,
    y,
    path('M-110 0H110L120 14H-120Z', WOOD_LIGHT) +
      path('M-120 14H120V26H-120Z', WOOD_DARK) +
      rect(-100, 26, 16, 60, 0, WOOD_DARK) +
      rect(84, 26, 16, 60, 0, WOOD_DARK) +
      rect(-92, -14, 78, 14, 3, '#B5432F') +
      rect(-86, -27, 70, 13, 3, '#2A7480') +
      rect(-90, -39, 74, 12, 3, '#CF9A3A') +
      glow(20, -48, 60, 60, C.amberLight, 0.85) +
      rect(12, -34, 16, 34, 3, '#F5E9D2') +
      path('M20 -58Q30 -44 20 -36Q10 -44 20 -58Z', '#FFB347') +
      path('M20 -50Q25 -43 20 -38Q15 -43 20 -50Z', '#FFF3CF') +
      path('M52 0Q52 -12 66 -12H84Q98 -12 98 0Z', '#2B2320') +
      stroke('M74 -12L96 -52', '#D9B36C', 5) +
      stroke('M74 -12L78 -20', '#2B2320', 7),
  );

function study(height: number): string {
  // Floor and shelf follow the height. At 380 the floor starts at 328 and the shelf is capped at
  // 300; at 220 they are 168 and 146. The limit of height - 74 keeps the shelf's top at 22 or
  // lower, clear of the beam, which is 14 thick.
  const floor = height - 52;
  // Including the height gives the two rooms different clip ids.
  const id = `study${height}`;
  return (
    `<clipPath id="${id}">${rect(0, 0, WIDTH, height, 24, '#fff')}</clipPath><g clip-path="url(#${id})">` +
    gradient(
      [
        [0, '#1D3F4B'],
        [1, '#3B6B78'],
      ],
      paint => rect(0, 0, WIDTH, height, 0, paint),
    ) + // prettier-ignore
    Array.from({ length: 9 }, (_, index) =>
      rect(index * 84 - 8, 0, 3, floor, 0, '#ffffff', 'opacity="0.05"'),
    ).join('') + // prettier-ignore
    moonWindow(462, height * 0.46, Math.min(142, height * 0.42)) +
    at(14, floor - Math.min(300, height - 74), shelf(250, Math.min(300, height - 74), 5)) +
    rect(0, floor, WIDTH, 60, 0, '#6B4228') +
    rect(0, floor, WIDTH, 6, 0, '#8E5A37') +
    Array.from({ length: 6 }, (_, index) =>
      path(
        `M${index * 130 + 40} ${floor + 6}L${index * 150 - 20} ${height}`,
        'none',
        `stroke="${WOOD_DARK}" stroke-width="2" opacity="0.6"`,
      ),
    ).join('') + // prettier-ignore
    `<ellipse cx="150" cy="${height - 26}" rx="120" ry="18" fill="#B5432F"/><ellipse cx="150" cy="${height - 27}" rx="104" ry="13" fill="#D9742A"/>` +
    desk(540, floor - 18) +
    rect(0, 0, WIDTH, 14, 0, WOOD_DARK) +
    lantern(304, height > 300 ? 24 : -2, height > 300 ? 24 : 16) +
    lantern(636, height > 300 ? 40 : 8, height > 300 ? 20 : 14) +
    '</g>'
  );
}

export function drawQuiz(): void {
  world.image('jsjhd_bg_dati1_png', WIDTH, 380, study(380));
  world.image('jsjhd_bg_dati2_png', WIDTH, 220, study(220));
  // Both marks share this disc; only the colour and the strokes differ.
  const seal = (tone: string, sign: string) => circle(22, 22, 21, tone) + stroke(sign, '#fff', 6);
  world.image('jsjhd_img_gou_png', 44, 44, seal(C.success, 'M12 23L19 30L32 15'));
  world.image('jsjhd_img_cha_png', 44, 44, seal(C.danger, 'M14 14L30 30M30 14L14 30'));
  world.image('jsjhd_txt_nddqpm_png', 168, 36, words('你的当前排名', 84, 18, { size: 26 }));
  world.image(
    'jsjhd_txt_meiri_png',
    420,
    56,
    words('每天零点，换一批新题', 210, 28, { size: 26, fill: C.textSecond, width: 0 }) +
      rhombus(24, 28, 24) +
      rhombus(396, 28, 24),
  );
}
