/*
 * Builds the dragon-boat race and the zongzi feast as strings of SVG and registers them through
 * world.image and skeleton under fixed names. One river path, made from the lanes and two turning
 * lines, also places the land between the lanes, the waves and the ripples; leaves, trees and
 * houses have coordinates of their own and must be moved by hand if a lane moves. The board is put
 * together once, while the module loads, and nothing is registered until drawDragonBoat runs.
 * Pieces and their motions find each other by name, so both have to be renamed together.
 */
import { C, circle, glow, gradient, mix, path, rect, star, stroke } from '../../tools/art/svg.ts';
import { at, crowd } from './city.ts';
import { dice, flag, house, pine, tree, villager } from './iso.ts';
import { words } from './lettering.ts';
import { chest } from './riches.ts';
import { skeleton, type Motion, type Piece } from './skeletons.ts';
import { world } from './world.ts';

// The dragon-boat festival: the river with its chests, the boat, and who eats all the zongzi.

const [WIDTH, HEIGHT] = [672, 876];
/**
 * Scales about the 0,0 of the art, so the result must be moved into place afterwards, as in
 * at(236, 140, scaled(...)). Scaling something already moved would shrink its position as well.
 */
const scaled = (scale: number, art: string) => `<g transform="scale(${scale})">${art}</g>`;
/**
 * The last argument goes into the tag as it stands, so it has to be finished attributes such as
 * opacity="0.4".
 */
const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;

// ---- The river

/** The course winds up the page from the lower right. */
const lanes = [798, 590, 418, 226] as const;
/**
 * Centre lines of the left and right turns. The widest sand stroke is 134, so it spans 22 to 156
 * on the left and 519 to 653 on the right, inside the page of 672.
 */
const [LEFT, RIGHT] = [89, 586];
/**
 * Both ends lie at x 740, beyond the page of 672, so the clip of the board cuts them off and the
 * river seems to come from and go somewhere else.
 */
const river = `M740 ${lanes[0]}H${LEFT}V${lanes[1]}H${RIGHT}V${lanes[2]}H${LEFT}V${lanes[3]}H740`;
/**
 * Strokes the whole course once; ground lays several of these over each other, wide ones first.
 * Sliding a layer down by dy shows more of the upper bank: water 108 wide and 7 lower reaches 47
 * above the lane's line and 61 below it, while the sand reaches 67 both ways.
 */
const flow = (color: string, width: number, dy = 0, more = '') =>
  `<path d="${river}" transform="translate(0 ${dy})" fill="none" stroke="${color}" stroke-width="${width}" stroke-linejoin="round" ${more}/>`;

/** Land between two lanes: its end in the river is round, the other one is part of the bank. */
const peninsulas = [0, 1, 2].map(index => {
  // The lanes are listed from the bottom of the page upwards, so the lower lane has the larger y
  // and the height below comes out positive.
  const [lower, upper] = [lanes[index]!, lanes[index + 1]!];
  // 67 is half the sand stroke of 134, so the land fills just the gap between two lanes. Between
  // 798 and 590 it starts at y 657 and is 74 high; lanes 134 apart or less would leave no land.
  const [y, height] = [upper + 67, lower - upper - 134];
  const isOpenLeft = index === 1;
  // Keeps the round end clear of the turn it points at: the land starts at 149 beside the left
  // turn, whose water reaches 143, or ends at 530 beside the right one, whose water starts at 532.
  const [from, to] = isOpenLeft ? [LEFT, RIGHT - 56] : [LEFT + 60, RIGHT];
  // The end at the bank is made 60 longer so that its round corners fall outside the clip and the
  // land runs straight on. The radius grows along with the outline, which keeps the rims evenly
  // wide.
  const land = (grow: number, fill: string, dy = 0) =>
    rect(
      from - grow - (isOpenLeft ? 60 : 0),
      y - grow + dy,
      to - from + 60 + 2 * grow,
      height + 2 * grow,
      Math.min(28, height / 2) + grow,
      fill,
    );
  // The clip goes 20 past the round end into the turn. On the left it begins at 129, where there
  // is water already, so the edge of the patch does not show.
  const edge = from - (isOpenLeft ? 0 : 20);
  const width = to - edge + (isOpenLeft ? 20 : 0);
  // Water comes first, to cover the straight sand rims that the strokes left around the round end.
  // It stops at y + height + 20, exactly where the water of the lower lane begins, 751 for the
  // first gap. The land follows from its deepest shadow up to the grass; another order would hide
  // the rims.
  return (
    `<clipPath id="land${index}">${rect(edge, upper, width, lower - upper, 0, '#fff')}</clipPath><g clip-path="url(#land${index})">` +
    rect(edge, y - 14, width, height + 34, 0, '#3B9AA3') +
    land(6, '#1E6873', 14) +
    land(6, '#B79B6C', 5) +
    land(6, '#E4CA9A') +
    land(0, '#8DB06B') +
    '</g>'
  );
});

/**
 * The arc of the leaf stops short of a full turn, which leaves the notch. Without a flower an
 * empty string is added. The feast picture uses this too, so a change here shows in both places.
 */
const lotus = (x: number, y: number, hasFlower: boolean): string =>
  at(
    x,
    y,
    ellipse(0, 3, 17, 8, '#1F5F5E', 'opacity="0.4"') +
      path('M0 0L16 -3A17 8 0 1 1 12 -6Z', '#4E9A5B') +
      path('M0 0L-12 5M0 0L-14 -3M0 0L2 7M0 0L-3 -7', 'none', 'stroke="#79BD78" stroke-width="1.5"') +
      (hasFlower
        ? path(
            'M-2 -4Q-16 -8 -14 -18Q-4 -16 -2 -4Q-6 -18 0 -26Q8 -18 2 -4Q6 -16 16 -18Q16 -8 2 -4Z',
            '#F3A6B8',
          ) + path('M-2 -4Q-4 -16 0 -26Q5 -16 2 -4Z', '#FAD3DB')
        : ''),
  );

/**
 * The 0,0 is the middle of its foot, so x and y say where it stands. At scale 1 the roof reaches
 * 66 to each side and the knob 120 up. The darker shapes repeat the right half of each roof and
 * have to follow the lighter ones.
 */
const pavilion = (x: number, y: number, scale: number): string =>
  `<g transform="translate(${x} ${y}) scale(${scale})">` +
  ellipse(6, 2, 60, 13, '#20382C', 'opacity="0.25"') +
  path('M-48 0L-40 -10H40L48 0Z', '#D8C7A2') +
  [-34, -12, 8, 30].map(post => rect(post, -56, 6, 48, 0, '#B5432F')).join('') +
  path('M-66 -52Q-34 -60 -20 -86H20Q34 -60 66 -52Q40 -46 0 -46Q-40 -46 -66 -52Z', '#2F6F78') +
  path('M20 -86Q34 -60 66 -52Q40 -46 0 -46Q14 -64 8 -86Z', '#1F4F57') +
  path('M-34 -84Q-12 -92 0 -112Q12 -92 34 -84Q0 -78 -34 -84Z', '#3D8793') +
  path('M0 -112Q12 -92 34 -84Q16 -80 4 -80Z', '#2A6A74') +
  circle(0, -115, 5, C.amber) +
  '</g>';

const paperLantern = (x: number, y: number): string =>
  at(
    x,
    y,
    stroke('M0 0V-34', '#6B4A30', 3) +
      glow(0, -40, 22, 22, C.amber, 0.6) +
      ellipse(0, -40, 9, 10, '#E0532F') +
      ellipse(0, -40, 4, 10, '#FFB347'),
  );

/**
 * Strews trees, pines, lanterns and villagers over strips of land, then adds the buildings, and
 * gives it all to crowd as pairs of a number and a drawing.
 */
function banks(): string {
  const random = dice(11);
  const between = (low: number, high: number) => low + random() * (high - low);
  // On the land beside each lane, and before the hills.
  const strips = [
    [30, 640, 128, 148, 15],
    [150, 660, 308, 336, 12],
    [20, 520, 494, 506, 11],
    [150, 660, 672, 706, 15],
    [10, 660, 872, 884, 9],
  ] as const;
  // Draws are taken from one dice in a fixed order: x, y, kind, and one more for a tree. An extra
  // draw anywhere shifts what comes after it, so a small change here can rearrange the later
  // strips.
  const things = strips.flatMap(([from, to, top, bottom, count], strip) =>
    Array.from({ length: count }, (_, index): [number, string] => {
      // Each thing gets a slot of its own and stays within its middle 80 percent, so neighbours
      // never share a place. In the first strip a slot is 610 / 15, about 40.7 wide, and the first
      // thing stands between 34 and 67.
      const x = from + ((index + between(0.1, 0.9)) * (to - from)) / count;
      const y = between(top, bottom);
      const kind = random();
      // The limits add up: below 0.36 a tree, up to 0.56 a pine, up to 0.7 a lantern, and the
      // remaining 0.3 a villager.
      if (kind < 0.36) return [y, tree(x, y, Math.floor(random() * 3), 0.62)];
      if (kind < 0.56) return [y, pine(x, y, 0.72)];
      if (kind < 0.7) return [y, paperLantern(x, y)];
      const coats = ['#B5432F', '#2A7480', '#CF9A3A', '#7E55BE'];
      // Index plus strip picks the coat, so villagers in neighbouring slots differ in colour and
      // the strips do not all begin with the same one.
      return [y, `<g transform="translate(${x} ${y}) scale(0.8)">${villager(0, 0, coats[(index + strip) % 4]!, '#3A2D3A')}</g>`]; // prettier-ignore
    }),
  );
  // The number of a strewn thing is the y of its foot. Buildings may carry a larger one than the y
  // they are drawn at: the houses at 140 and 690 have 150 and 703, the flag at 872 has 880.
  return crowd([
    ...things,
    [146, pavilion(470, 146, 0.86)],
    [150, at(236, 140, scaled(0.52, house(-0.7, -0.6, 1.4, 1.2, 44, 'red', { door: true })))],
    [333, pavilion(366, 333, 0.62)],
    [700, pavilion(250, 700, 0.74)],
    [703, at(560, 690, scaled(0.46, house(-0.7, -0.6, 1.4, 1.2, 44, 'purple', { door: true })))],
    [880, at(640, 872, flag(0, 0, 0, '#E07B45'))],
  ]);
}

function ground(): string {
  const random = dice(23);
  const waves = Array.from({ length: 70 }, () => {
    // Needs a draw below 1: at exactly 1 the index would be 4, past the last lane, and the
    // exclamation mark would hide that from the type check.
    const lane = lanes[Math.floor(random() * 4)]!;
    // Keeps the waves in the water, which reaches from 47 above a lane's line to 61 below it; they
    // start between 40 above and 44 below.
    const [x, y] = [90 + random() * 450, lane - 40 + random() * 84];
    return path(`M${x} ${y}q9 -6 18 0q9 6 18 0`, 'none', 'stroke="#BFEAE2" stroke-width="2.5" stroke-linecap="round" opacity="0.55"'); // prettier-ignore
  }).join('');
  // Set by hand, each 42 to 50 away from the centre line of its lane or turn, near the edge of the
  // water.
  const leaves = [
    [150, 752, true], [190, 846, false], [460, 748, false], [514, 848, true], [132, 640, false], [250, 548, true],
    [420, 636, false], [628, 530, true], [546, 372, false], [470, 464, true], [220, 372, true], [40, 360, false],
    [134, 276, true], [250, 182, false], [430, 272, true], [560, 184, false], [630, 268, false],
  ] as const; // prettier-ignore
  const tufts = Array.from({ length: 60 }, () => {
    // May fall anywhere below the sky, even in the river. That does no harm, because the tufts are
    // painted before the course, which covers them.
    const [x, y] = [random() * WIDTH, 120 + random() * 756];
    return path(`M${x} ${y}q2 -7 4 0q2 -9 4 0`, 'none', 'stroke="#6F9656" stroke-width="2.5"');
  }).join('');
  const hills = [
    ['M0 120V62Q70 18 150 60Q220 8 310 58Q390 22 470 54Q560 4 672 58V140H0Z', '#7FB0A6'],
    ['M0 130V92Q90 52 190 90Q300 50 400 92Q520 56 672 88V150H0Z', '#6FA07C'],
  ] as const;
  // Painted from back to front. The flat green from y 118 hides the feet of the hills, which reach
  // down to 140 and 150, and the clip of the board cuts off what runs past the page. The
  // peninsulas must follow the strokes they patch, and waves and leaves come last to float on the
  // water.
  return (
    gradient(
      [
        [0, '#F6DDA6'],
        [0.14, '#F3E3BE'],
        [0.15, '#8DB06B'],
        [1, '#86AA66'],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) + // prettier-ignore
    circle(560, 44, 30, '#FFF3CF') +
    hills.map(([shape, fill]) => path(shape, fill)).join('') +
    rect(0, 118, WIDTH, HEIGHT, 0, '#8DB06B') +
    tufts +
    flow('#5F7F49', 140, 6, 'opacity="0.5"') +
    flow('#E4CA9A', 134) +
    flow('#B79B6C', 122) +
    flow('#1E6873', 118, 3) +
    flow('#3B9AA3', 108, 7) +
    flow('#55B4B3', 62, 8, 'opacity="0.55"') +
    peninsulas.join('') +
    waves +
    leaves.map(([x, y, hasFlower]) => lotus(x, y, hasFlower)).join('')
  );
}

/**
 * Runs ground and banks while the module loads. The constants they use must be declared above this
 * line, or loading stops with a ReferenceError.
 */
const board =
  `<clipPath id="board">${rect(0, 0, WIDTH, HEIGHT, 28, '#fff')}</clipPath>` +
  `<g clip-path="url(#board)">${ground()}${banks()}</g>`;

/** A lamp that drifts where the boat has been. */
const lamp = (x: number, y: number): string =>
  glow(x, y, 13, 13, C.amberLight, 0.9) +
  path(
    `M${x - 8} ${y + 1}Q${x - 8} ${y - 6} ${x - 4} ${y - 3}Q${x} ${y - 11} ${x + 4} ${y - 3}Q${x + 8} ${y - 6} ${x + 8} ${y + 1}Q${x} ${y + 6} ${x - 8} ${y + 1}Z`,
    '#FFB9C4',
  ) + // prettier-ignore
  circle(x, y - 3, 2.5, '#FFF3CF');

// ---- The boat, looking to the left

const dragon =
  path('M-94 -8C-108 -30 -110 -50 -100 -66L-78 -60C-86 -44 -82 -26 -68 -4Z', '#3F8F57') +
  path('M-94 -8C-108 -30 -110 -50 -100 -66L-94 -64C-102 -46 -98 -28 -84 -6Z', '#F5D58A') +
  path('M-68 -88L-42 -98L-54 -80L-32 -78L-50 -64L-34 -54L-62 -54Z', '#E9743A') +
  path(
    'M-60 -62C-58 -86 -76 -96 -94 -90L-128 -78C-138 -73 -136 -64 -127 -62L-104 -59C-96 -50 -70 -48 -60 -62Z',
    '#4FA567',
  ) + // prettier-ignore
  path('M-60 -62C-70 -48 -96 -50 -104 -59L-127 -62C-120 -66 -98 -66 -60 -62Z', '#24613A') +
  stroke('M-80 -92C-74 -106 -64 -112 -52 -110M-74 -104L-70 -116', '#F5C45A', 5) +
  stroke('M-126 -64C-140 -58 -142 -48 -136 -42', '#F5C45A', 3) +
  path('M-104 -58C-108 -44 -98 -40 -90 -53Z', '#E9743A') +
  circle(-92, -77, 7, '#FFF8E3') +
  circle(-94, -77, 3.6, '#231A26') +
  circle(-126, -74, 2.4, '#24613A');

/**
 * Drawn down to y 10, where the upper edge of the hull runs amidships. The hull is painted
 * afterwards and its bright rim covers the seam.
 */
const rower = (x: number, band: string): string =>
  at(
    x,
    0,
    path('M-13 10Q-14 -17 0 -17Q14 -17 13 10Z', '#F5E9D2') +
      path('M-13 10Q-14 -17 -4 -17L-2 10ZM13 10Q14 -17 4 -17L2 10Z', '#B5322F') +
      circle(0, -28, 12, '#F6CFAE') +
      path('M-12 -28Q-13 -42 0 -42Q13 -42 12 -28Q4 -35 -12 -28Z', '#2F2530') +
      path('M-12 -30Q0 -38 12 -31L12 -27Q0 -34 -12 -26Z', band) +
      circle(-6, -25, 1.6, '#2A1A18') +
      circle(2, -25, 1.6, '#2A1A18'),
  );

const drummer =
  rower(84, C.amber) +
  ellipse(62, 2, 13, 12, '#8E2A22') +
  ellipse(58, 0, 8, 11, '#F5E9D2') +
  stroke('M74 -8L62 -16', '#D9B36C', 4);

/**
 * Nine scales stand 17 apart from -66 to 70, each 16 wide, which leaves a gap of 1. The rim is
 * stroked after both fills so that they do not cut into it.
 */
const hull =
  path('M-96 -16C-86 22 -50 36 2 36C54 36 94 24 108 -20C90 2 52 10 2 10C-50 10 -80 4 -96 -16Z', '#C9402F') +
  path('M-86 6C-70 30 -42 36 2 36C50 36 84 26 100 -2C82 20 48 26 2 26C-42 26 -70 20 -86 6Z', '#8A2420') +
  Array.from({ length: 9 }, (_, scale) =>
    path(`M${-66 + scale * 17} 14q8 9 16 0`, 'none', 'stroke="#F5C45A" stroke-width="2.5"'),
  ).join('') + // prettier-ignore
  stroke('M-96 -16C-80 4 -50 10 2 10C52 10 90 2 108 -20', '#F5C45A', 5) +
  path('M104 -18C120 -30 120 -54 104 -66C110 -50 100 -38 92 -30L86 -8Z', '#3F8F57') +
  path('M104 -66L122 -70L112 -54L126 -48L112 -38Z', '#E9743A');

/**
 * Bounds read left, top, right, bottom around the piece's own 0,0 and have to enclose its drawing.
 * The paddles have the boat as parent and so rock along with it; each hangs 8 to the left of its
 * rower, for example -54 beside -46.
 */
const rowing: Piece[] = [
  { name: 'wake', bounds: [-130, 14, 150, 52], svg: ellipse(8, 34, 122, 11, '#DFF7F1', 'opacity="0.75"') + ellipse(96, 34, 50, 8, '#FFFFFF', 'opacity="0.7"') }, // prettier-ignore
  {
    name: 'boat',
    bounds: [-146, -124, 130, 42],
    svg: [-46, -14, 18].map((x, index) => rower(x, ['#C9402F', C.amber, '#2A7480'][index]!)).join('') + drummer + hull + dragon, // prettier-ignore
  },
  ...[-54, -22, 10].map((x, index): Piece => ({
    name: `paddle${index}`,
    parent: 'boat',
    x,
    y: -4,
    bounds: [-14, -16, 14, 58],
    svg: stroke('M0 -10V30', '#D9B36C', 5) + path('M-7 28H7L8 50Q0 58 -8 50Z', '#A96F42'),
  })),
];

/**
 * Starts and ends at the same angle, so a repeated motion has no jump. Times are shares of the
 * animation's seconds: sway(28) goes from -28 to 28 at the half and back.
 */
const sway = (degrees: number): Motion => ({ turn: [[0, -degrees], [0.5, degrees], [1, -degrees]] }); // prettier-ignore

function drawBoat(): void {
  // The three paddles have the same motion and strike together. The wake is brightest at the half,
  // when the boat is furthest forward, 5 to the left and 3 up.
  skeleton('common_dwlongzhou', rowing, {
    common_dwlongzhou: {
      seconds: 1.1,
      pieces: {
        boat: { move: [[0, 0, 0], [0.5, -5, -3], [1, 0, 0]], ...sway(1.2) }, // prettier-ignore
        wake: { alpha: [[0, 0.5], [0.5, 1], [1, 0.5]] }, // prettier-ignore
        paddle0: sway(28),
        paddle1: sway(28),
        paddle2: sway(28),
      },
    },
  });
  // The dragon's head is drawn well to the left of its 0,0. Moving that point to 104 and shrinking
  // by 0.62 puts the head at about 17 to 84, in the middle of the round sign.
  world.image(
    'dwj_img_lztb_png',
    104,
    122,
    path('M52 120L32 92H72Z', C.amberEdge) +
      circle(52, 50, 50, C.amberEdge) +
      circle(52, 48, 46, C.amberLight) +
      circle(52, 48, 39, '#1F5F6B') +
      `<g transform="translate(104 94) scale(0.62)">${dragon}</g>`,
  );
}

// ---- Chests, whirlpools and signs

function drawCourse(): void {
  world.image('dwj_bg_saidao_png', WIDTH, HEIGHT, board);
  // Taking x and y as functions of the index lets one helper lay both a row and a column. Seven
  // lamps, 34 apart from 18, end at 222 and leave room for their glow in a width of 240.
  const lamps = (count: number, x: (lamp: number) => number, y: (lamp: number) => number) =>
    Array.from({ length: count }, (_, index) => lamp(x(index), y(index))).join('');
  world.image('dwj_img_heng_png', 240, 28, lamps(7, index => 18 + index * 34, () => 16)); // prettier-ignore
  world.image('dwj_img_shu_png', 28, 180, lamps(5, () => 14, index => 22 + index * 34)); // prettier-ignore
  for (const isOpen of [false, true])
    world.image(`dwj_img_baoxiang${isOpen ? 0 : 1}_png`, 104, 92, scaled(0.4, chest(isOpen)));
  // The text at 46 sits about midway between the pole at 12 and the notch at 78, not in the middle
  // of the whole pennant.
  world.image('dwj_txt_qidian_png', 92, 76, stroke('M12 74V10', '#6B4A30', 6) + path('M12 6H90L78 24L90 42H12Z', '#C9402F') + path('M12 6H90L86 12H12Z', '#E9743A') + words('起点', 46, 24, { size: 24, fill: '#FFF3CF', width: 0 })); // prettier-ignore
  const arm = (turn: number) => `<g transform="rotate(${turn})">${path('M0 -58C40 -52 50 -8 20 12C34 -12 22 -34 0 -38C-10 -44 -8 -56 0 -58Z', '#DFF7F1', 'opacity="0.75"')}</g>`; // prettier-ignore
  skeleton(
    'common_dwxuanwo',
    [
      {
        name: 'pool',
        bounds: [-64, -64, 64, 64],
        svg: circle(0, 0, 60, '#1E6873', 'opacity="0.55"') + [0, 120, 240].map(arm).join('') + circle(0, 0, 12, '#164E58', 'opacity="0.7"'), // prettier-ignore
      },
    ],
    { common_dwxuanwo: { seconds: 5, pieces: { pool: { turn: [[0, 0], [1, 360]] } } } }, // prettier-ignore
  );
  const ripples = Array.from({ length: 8 }, (_, index): Piece => {
    // Multiplying and taking the remainder scatters the ripples the same way on each run.
    // Positions count from the middle of the board, hence minus half its height: ripple 1 lies at
    // x -63 and y 590 - 438 + 31 - 20 = 163.
    const x = ((index * 197) % 520) - 260;
    return {
      name: `ripple${index}`,
      x,
      y: lanes[index % 4]! - HEIGHT / 2 + ((index * 31) % 50) - 20,
      bounds: [-40, -10, 40, 10],
      svg: stroke('M-36 0q9 -8 18 0q9 8 18 0q9 -8 18 0q9 8 18 0', '#F2FFFB', 3),
    };
  });
  skeleton('common_dwbowen', ripples, {
    common_dwbowen: {
      seconds: 3.2,
      pieces: Object.fromEntries(
        ripples.map(({ name }, index) => {
          // Gives 0.2, 0.4, 0.6 or 0.8, so the ripples do not all shine at once. It must stay
          // between 0 and 1 to keep the times in order; being invisible at both ends hides the
          // jump back to the start.
          const peak = 0.2 + (index % 4) * 0.2;
          return [name, { move: [[0, 14, 0], [1, -14, 0]], alpha: [[0, 0], [peak, 0.8], [1, 0]] }]; // prettier-ignore
        }),
      ),
    },
  });
  skeleton(
    'common_btn_jiantou',
    [{ name: 'ring', bounds: [-50, -50, 50, 50], svg: circle(0, 0, 40, 'none', `stroke="${C.amberLight}" stroke-width="7"`) }], // prettier-ignore
    { common_btn_jiantou: { seconds: 1, pieces: { ring: { scale: [[0, 0.7], [1, 1.2]], alpha: [[0, 1], [1, 0]] } } } }, // prettier-ignore
  );
  // The coins all lie on the same spot; the motion below is what spreads them.
  const coins = Array.from({ length: 9 }, (_, index): Piece => ({
    name: `coin${index}`,
    bounds: [-14, -14, 14, 14],
    svg: circle(0, 0, 12, '#B56C14') + circle(0, -1, 10, '#FFC94F') + star(0, -1, 6, '#FFE7A3'),
  }));
  skeleton(
    'common_jxbaoxiangkai',
    [{ name: 'light', bounds: [-110, -110, 110, 110], svg: glow(0, 0, 106, 106, C.amberLight, 1), glow: true }, ...coins], // prettier-ignore
    {
      common_jxbaoxiangkai: {
        seconds: 0.8,
        pieces: {
          light: { scale: [[0, 0.2], [0.3, 1.1], [1, 1]], alpha: [[0, 1], [0.5, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            coins.map(({ name }, index) => {
              // Fans the coins over the upper half, since y grows downwards: 1.08π for the first,
              // 1.5π or straight up for the fifth, 1.92π for the last. The 8 is the number of
              // coins less one.
              const angle = Math.PI * (1.08 + (index * 0.84) / 8);
              const [x, y] = [120 * Math.cos(angle), 110 * Math.sin(angle)];
              // Out to the arc by 0.6, then further sideways and down again as if falling. The
              // fifth coin goes to 0, -110 and ends at 0, -44, fading from 0.75 on.
              return [name, { move: [[0, 0, 0], [0.6, x, y], [1, x * 1.2, y * 0.4]], alpha: [[0, 1], [0.75, 1], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

// ---- Zongzi, and who eats them

const kinds = [
  ['#C9402F', '#8A2420'],
  ['#F5B13D', '#7A3B22'],
  ['#7E55BE', '#E08A6A'],
] as const;

/** Rice in a leaf, 86 × 86; string and filling tell the kind. */
function zongzi(kind: number): string {
  // The kind counts from 0 to 2; any other number finds no entry and taking it apart throws.
  const [string, filling] = kinds[kind]!;
  return (
    ellipse(43, 76, 34, 6, '#12262F', 'opacity="0.3"') +
    path('M43 8Q50 8 54 16L81 64Q86 76 73 77H13Q0 76 5 64L32 16Q36 8 43 8Z', '#2F6F45') +
    path('M43 8Q36 8 32 16L5 64Q0 76 13 77H34Z', '#5FA55F') +
    path('M43 8Q50 8 54 16L66 38Q52 50 34 77L38 20Z', '#3F8A50') +
    path('M24 32L14 72M34 18L24 74', 'none', 'stroke="#9ACB86" stroke-width="2" opacity="0.8"') +
    path('M52 56Q66 44 76 56L81 64Q86 76 73 77H46Q44 66 52 56Z', '#FFF8E3') +
    circle(64, 66, 6, filling) +
    stroke('M20 42Q42 54 64 34M14 54Q36 62 50 56', string, 4) +
    stroke('M42 48L34 58M42 48L52 60', string, 3)
  );
}

/**
 * The zongzi belongs to the arms, so moving that one piece lifts food and paws together. It is 86
 * wide and placed at -43, which centres it between them.
 */
const panda: Piece[] = [
  {
    name: 'body',
    bounds: [-120, -190, 120, 20],
    svg:
      ellipse(0, 6, 112, 13, '#12262F', 'opacity="0.3"') +
      ellipse(0, -82, 92, 88, '#FFF8EC') +
      path('M40 -158Q92 -130 92 -82Q90 -20 30 2Q80 -60 40 -158Z', '#E3D8C4') +
      ellipse(0, -140, 84, 36, '#2F2A33') +
      [-1, 1]
        .map(
          side =>
            ellipse(side * 62, -16, 40, 28, '#2F2A33') +
            ellipse(side * 66, -14, 18, 13, '#8A7A80') +
            ellipse(side * 66, -14, 12, 8, '#C9A9AE'),
        )
        .join(''),
  },
  {
    name: 'head',
    x: 0,
    y: -158,
    bounds: [-110, -160, 110, 30],
    svg:
      [-1, 1]
        .map(side => circle(side * 66, -118, 29, '#2F2A33') + circle(side * 66, -116, 15, '#5A4A55'))
        .join('') + // prettier-ignore
      ellipse(0, -62, 96, 80, '#FFF8EC') +
      path('M50 -130Q98 -104 96 -62Q90 -4 20 16Q84 -40 50 -130Z', '#E9DFCC') +
      [-1, 1]
        .map(
          side =>
            `<g transform="translate(${side * 38} -62) rotate(${side * 24})">${ellipse(0, 0, 22, 29, '#2F2A33')}</g>` +
            circle(side * 35, -62, 10, '#FFFFFF') +
            circle(side * 34, -61, 7, '#231A26') +
            circle(side * 34 - 3, -65, 3, '#FFFFFF') +
            ellipse(side * 62, -32, 14, 8, '#F09A8A', 'opacity="0.6"'),
        )
        .join('') +
      ellipse(0, -40, 11, 7, '#2F2A33') +
      stroke('M0 -34V-26M0 -26Q-9 -17 -17 -24M0 -26Q9 -17 17 -24', '#2F2A33', 4) +
      path('M-84 10Q0 40 84 10L80 -4Q0 28 -80 -4Z', '#C9402F') +
      path('M52 12L78 44L60 48L44 18Z', '#A8322A'),
  },
  {
    name: 'arms',
    x: 0,
    y: -104,
    bounds: [-92, -50, 92, 62],
    svg:
      scaled(1, at(-43, -34, zongzi(0))) +
      stroke('M-72 -22Q-66 24 -30 20', '#2F2A33', 32) +
      stroke('M72 -22Q66 24 30 20', '#2F2A33', 32),
  },
];

function drawZongzi(): void {
  // In the second animation the arms go up at 0.18, 0.46 and 0.74 and the head dips at the same
  // moments, which makes three bites. The tip of the zongzi rests at -130 and rises by 64 to -194,
  // past the mouth near -184. Change the times of arms and head together.
  skeleton('chizongzi', panda, {
    daiji: {
      seconds: 2.4,
      pieces: {
        head: { ...sway(2), move: [[0, 0, 0], [0.5, 0, 3], [1, 0, 0]] }, // prettier-ignore
        arms: { move: [[0, 0, 0], [0.5, 0, 3], [1, 0, 0]] }, // prettier-ignore
      },
    },
    chi: {
      seconds: 1.4,
      pieces: {
        arms: { move: [[0, 0, 0], [0.18, 0, -62], [0.32, 0, -50], [0.46, 0, -64], [0.6, 0, -50], [0.74, 0, -64], [1, 0, 0]] }, // prettier-ignore
        head: { move: [[0, 0, 0], [0.18, 0, 8], [0.32, 0, 0], [0.46, 0, 9], [0.6, 0, 0], [0.74, 0, 9], [1, 0, 0]], turn: [[0, 0], [0.3, -4], [0.6, 4], [1, 0]] }, // prettier-ignore
      },
    },
  });
  // Kinds count from 0 but names from 1, and the plates leave the first number out: kind 0 gives
  // item_zongzi_1_png and newactivity_img_tbk_png, kind 1 ends in 2 both times.
  for (const kind of kinds.keys()) {
    world.image(`item_zongzi_${kind + 1}_png`, 86, 86, zongzi(kind));
    const [tone] = kinds[kind]!;
    world.image(
      `newactivity_img_tbk${kind ? kind + 1 : ''}_png`,
      168,
      150,
      ellipse(84, 92, 82, 54, '#5E3517') +
        ellipse(84, 82, 82, 56, '#C98B4B') +
        ellipse(84, 82, 82, 56, 'none', 'stroke="#8A5526" stroke-width="4"') +
        ellipse(84, 80, 66, 43, '#F2E0B8') +
        ellipse(84, 80, 66, 43, 'none', `stroke="${mix(tone, '#C98B4B', 0.35)}" stroke-width="5"`) +
        path('M30 70H138M24 84H144M32 98H136', 'none', 'stroke="#D9BE8C" stroke-width="3"'),
    );
  }
  const [width, height] = [672, 680];
  // Painted from far to near: sky, hills, water, pavilion and leaves, stalks, table. The stalks
  // start at y 420 and the table is painted from 372, so it hides their feet.
  world.image(
    'duanwu_bg_zongzi_png',
    width,
    height,
    `<clipPath id="feast">${rect(0, 0, width, height, 28, '#fff')}</clipPath><g clip-path="url(#feast)">` +
      gradient(
        [
          [0, '#F9E2AE'],
          [0.5, '#BFE0CE'],
          [1, '#7FB88F'],
        ],
        paint => rect(0, 0, width, height, 0, paint),
      ) + // prettier-ignore
      circle(540, 92, 46, '#FFF6DA') +
      path('M0 260V150Q90 70 190 150Q290 60 400 150Q520 80 672 140V280H0Z', '#8FBFB1') +
      path('M0 290V210Q120 150 250 212Q380 150 510 206Q600 180 672 200V310H0Z', '#6FA07C') +
      path('M0 270H672V360H0Z', '#4FA9AB') +
      Array.from({ length: 12 }, (_, index) =>
        path(
          `M${index * 58} ${292 + (index % 3) * 18}q10 -7 20 0q10 7 20 0`,
          'none',
          'stroke="#CFF1EA" stroke-width="3"',
        ),
      ).join('') + // prettier-ignore
      pavilion(580, 290, 1.1) +
      lotus(70, 330, true) +
      lotus(470, 336, true) +
      lotus(180, 344, false) +
      [24, 54, 640, 606]
        .map((x, index) =>
          stroke(
            `M${x} 420Q${x + (index < 2 ? 12 : -12)} 200 ${x + (index < 2 ? 2 : -2)} -10`,
            index % 2 ? '#3F8A50' : '#2F6F45',
            15,
          ),
        )
        .join('') + // prettier-ignore
      [
        [40, 40, 1],
        [60, 120, 1],
        [30, 200, 1],
        [630, 30, -1],
        [612, 110, -1],
        [640, 180, -1],
      ]
        .map(([x, y, side]) =>
          path(
            `M${x} ${y}q${side! * 40} -18 ${side! * 92} 14q${side! * -46} 8 ${side! * -92} -14Z`,
            '#4E9A5B',
          ),
        )
        .join('') + // prettier-ignore
      path('M0 372H672V680H0Z', '#A96F42') +
      path('M0 372H672V390H0Z', '#D39A62') +
      [450, 530, 610]
        .map(y => path(`M0 ${y}H672`, 'none', 'stroke="#8A5526" stroke-width="3" opacity="0.55"'))
        .join('') + // prettier-ignore
      '</g>',
  );
}

/**
 * The three calls share no state and may run in any order.
 */
export function drawDragonBoat(): void {
  drawCourse();
  drawBoat();
  drawZongzi();
}
