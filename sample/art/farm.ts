/*
 * Builds the farm's pictures as SVG text and hands them to world.image and skeleton under fixed
 * names. Plants, hay and the scarecrow are strings made once at load around 0, 0, then moved and
 * scaled into plots, buildings and seed packets. places2 and yards turn field positions into
 * picture coordinates, and isField and isYard use them to keep the meadow's growth off plots and
 * buildings. Later text covers earlier text, so the order of joining is the layering throughout.
 * drawFarm is the only way in: it runs the four drawing functions, then makes the plots and
 * packets.
 */
import { beds, FIELD, places } from '../../src/guild/farm/plots.ts';
import { C, circle, glow, icon, path, rect, reliefIcon } from '../../tools/art/svg.ts';
import { at, crowd, grove } from './city.ts';
import { box, dice, house, polygon, tower, tree } from './iso.ts';
import { skeleton, type Animation } from './skeletons.ts';
import { world } from './world.ts';

// The guild's farm on a summer morning: beds of tilled soil between a meadow and the woods.

const { width: WIDTH, height: HEIGHT } = FIELD;
/**
 * Half the width and half the depth of a plot's diamond, so a plot covers 200 by 108. Soil, wild
 * plots, planted plots and isField all build on these two.
 */
const [HALF, DEEP] = [100, 54];

const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;
/**
 * Scales about 0, 0: art drawn around its foot stays on the ground, while anything drawn away from
 * there also moves. Stroke widths grow along with it.
 */
const scaled = (scale: number, art: string) => `<g transform="scale(${scale})">${art}</g>`;
const stem = (d: string, color: string, width = 3) =>
  path(d, 'none', `stroke="${color}" stroke-width="${width}" stroke-linecap="round"`);

// ---- Plants, each around the point where it stands

const leaf = (x: number, y: number, length: number, turn: number, fill: string) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${path(`M0 0Q${length * 0.35} ${-length * 0.55} 0 ${-length}Q${-length * 0.35} ${-length * 0.55} 0 0Z`, fill)}</g>`;

const shade = ellipse(3, 1, 14, 5, '#3B2412', 'opacity="0.28"');
const [GREEN, LIGHT, DARK] = ['#5FA04A', '#8CC75E', '#3F7A3C'];

const sprout = shade + leaf(0, 0, 17, -42, GREEN) + leaf(0, 0, 19, 38, LIGHT);

/**
 * The shadow stays outside scaled and keeps its size; only the leaves follow size. The light
 * middle leaf comes last and lies in front.
 */
const bush = (size = 1) =>
  shade +
  scaled(
    size,
    leaf(0, 0, 26, -66, DARK) +
      leaf(0, 0, 26, 66, DARK) +
      leaf(0, 0, 32, -36, GREEN) +
      leaf(0, 0, 32, 34, GREEN) +
      leaf(0, 0, 36, -4, LIGHT),
  );

const wheat =
  shade +
  [-12, -5, 2, 9]
    .map((x, i) => {
      // Every other stalk is 7 taller, and the stalks lean outwards: x -12 gives top -44 and tip
      // -15, x 9 gives top -51 and tip 13.
      const [top, tip] = [-44 - (i % 2) * 7, x + (x < 0 ? -3 : 4)];
      const grains = [0, 6, 12, 18].map(
        y =>
          ellipse(tip - 2.6, top + y, 3, 4.4, '#F4C24B', `transform="rotate(-24 ${tip - 2.6} ${top + y})"`) +
          ellipse(tip + 2.6, top + y, 3, 4.4, '#DE9F2E', `transform="rotate(24 ${tip + 2.6} ${top + y})"`),
      );
      return stem(`M${x} 0Q${x} -20 ${tip} ${top + 14}`, '#C9A03E', 2.5) + grains.join('');
    })
    .join('');

const carrot =
  shade +
  path('M-9 -5Q0 -13 9 -5Q9 4 0 6Q-9 4 -9 -5Z', '#EE7F2D') +
  path('M-9 -5Q-4 -11 0 -10Q-5 0 -2 5Q-9 3 -9 -5Z', '#FBA457') +
  [-34, -14, 8, 30]
    .map((turn, i) => leaf(0, -7, 28 + (i % 2) * 6, turn, [DARK, LIGHT, GREEN, LIGHT][i]!))
    .join('');

const berry = (x: number, y: number) =>
  path(
    `M${x - 6} ${y - 3}Q${x} ${y - 8} ${x + 6} ${y - 3}Q${x + 4} ${y + 6} ${x} ${y + 8}Q${x - 4} ${y + 6} ${x - 6} ${y - 3}Z`,
    '#E0393E',
  ) +
  circle(x - 2, y, 1, '#FFE29A') +
  circle(x + 2, y + 2, 1, '#FFE29A') +
  leaf(x, y - 3, 6, -70, LIGHT) +
  leaf(x, y - 3, 6, 70, LIGHT);

const strawberry = bush(0.78) + berry(-11, -6) + berry(9, -9) + berry(0, 0);

const corn =
  shade +
  stem('M0 0V-62', DARK, 5) +
  leaf(0, -8, 34, -58, GREEN) +
  leaf(0, -12, 36, 56, DARK) +
  leaf(0, -30, 30, -46, LIGHT) +
  path('M3 -26Q14 -38 10 -54Q0 -48 0 -30Z', '#F8CB45') +
  path('M7 -30Q14 -40 10 -54Q7 -44 7 -30Z', '#DE9F2E') +
  path('M-3 -34Q-13 -44 -9 -60Q0 -54 0 -38Z', '#FFDD73') +
  leaf(4, -22, 26, 22, GREEN) +
  stem('M0 -60L-7 -74M0 -60L0 -77M0 -60L7 -73', '#E7C277', 3);

const pumpkin =
  ellipse(4, 3, 27, 9, '#3B2412', 'opacity="0.3"') +
  leaf(-6, -8, 30, -74, DARK) +
  leaf(8, -8, 28, 76, GREEN) +
  ellipse(-11, -12, 13, 14, '#F19A36') +
  ellipse(11, -12, 13, 14, '#CC6418') +
  ellipse(0, -11, 11, 16, '#E67E22') +
  ellipse(-4, -15, 4, 9, '#F8B35C') +
  stem('M0 -26Q0 -33 6 -35', DARK, 5);

/**
 * One petal is drawn pointing up, from 0.4 of the radius to its full length, then turned by equal
 * steps: 30 degrees for 12, 45 for 8. The tones alternate, so count should be even; with an odd
 * one the last petal and the first would share a tone side by side.
 */
const petals = (x: number, y: number, radius: number, tones: readonly [string, string], count = 12) =>
  Array.from(
    { length: count },
    (_, i) =>
      `<g transform="translate(${x} ${y}) rotate(${(i * 360) / count})">${path(`M-4 ${-radius * 0.4}Q-5 ${-radius * 0.9} 0 ${-radius}Q5 ${-radius * 0.9} 4 ${-radius * 0.4}Z`, tones[i % 2]!)}</g>`,
  ).join('');

const sunflower =
  shade +
  stem('M0 0V-52', DARK, 4.5) +
  leaf(0, -14, 26, -60, GREEN) +
  leaf(0, -20, 26, 58, LIGHT) +
  petals(0, -58, 21, ['#FFCF3F', '#F2A81D']) +
  circle(0, -58, 10, '#6B3A17') +
  circle(-2, -60, 6.5, '#8A5223');

const moonflower =
  shade +
  circle(0, -32, 26, '#BFE3FF', 'opacity="0.3"') +
  stem('M0 0V-26', '#3E7D7A', 4) +
  leaf(0, -6, 26, -62, '#3E7D7A') +
  leaf(0, -6, 26, 62, '#57A29B') +
  petals(0, -32, 21, ['#E9F4FF', '#A9C9F5'], 8) +
  circle(0, -32, 6, '#FFF1A8');

/**
 * Ten corners 36 degrees apart, starting straight up because y grows downwards. Even ones reach
 * the radius, odd ones 0.52 of it: radius 9 gives 9 and 4.68. The stroke in the fill's own colour
 * rounds the points and makes the star slightly bigger than its radius.
 */
const starAt = (x: number, y: number, radius: number, fill: string) =>
  path(
    `M${Array.from({ length: 10 }, (_, i) => {
      const [angle, reach] = [(i * Math.PI) / 5 - Math.PI / 2, i % 2 ? radius * 0.52 : radius];
      return `${(x + Math.cos(angle) * reach).toFixed(1)} ${(y + Math.sin(angle) * reach).toFixed(1)}`;
    }).join('L')}Z`,
    fill,
    `stroke="${fill}" stroke-width="3" stroke-linejoin="round"`,
  );

const starfruit =
  bush(1.05) +
  [
    [-14, -14],
    [12, -18],
    [0, -34],
  ]
    .map(
      ([x = 0, y = 0]) =>
        circle(x, y, 14, '#FFF3B0', 'opacity="0.35"') +
        starAt(x, y, 9, '#FFC93C') +
        starAt(x - 1, y - 1, 5, '#FFE88F'),
    )
    .join('');

/** What ripe plots are full of: how many in a row, and the plant. */
const ripe: Record<string, readonly [across: number, plant: string]> = {
  xiaomai: [5, wheat],
  huluobo: [4, scaled(0.84, carrot)],
  caomei: [4, strawberry],
  yumi: [4, corn],
  nangua: [3, pumpkin],
  xiangrikui: [4, sunflower],
  yueguanghua: [3, moonflower],
  xingxingguo: [3, starfruit],
};

/**
 * The ground's diamond fills the lowest 108 of the 190. That puts its middle at 100, 136 and
 * leaves 82 above it for tall plants.
 */
const PLOT = { width: 200, height: 190 };
/** The middle of the plot's ground in its pictures. */
const MIDDLE = [HALF, PLOT.height - DEEP] as const;

/** Rows of plants along the edges of the plot, those behind first. */
function planted(across: number, plant: string): string {
  // The number depends on across alone, so wheat and sprouts, both five in a row, start from the
  // same one. Each plant draws twice, first its shift and then its size; an extra draw would
  // rearrange all that follow.
  const random = dice(across * 97);
  // Hides the imported places inside this function: these are plants in one plot, not plots on the
  // field.
  const places = Array.from({ length: across * across }, (_, index) => {
    // Splits the index into column and row and centres each in its cell, on a scale from -1 to 1.
    // With across 4 the steps are -0.75, -0.25, 0.25 and 0.75.
    const [u, v] = [index % across, Math.floor(index / across)].map(
      step => ((step + 0.5) / across) * 2 - 1,
    ) as [number, number];
    // Turns the square grid into the diamond: u runs down to the right, v down to the left. With
    // across 4 the first plant has -0.75 for both and lands at x 100, y about 106, before its
    // small sideways shift.
    return [
      MIDDLE[0] + (u - v) * HALF * 0.43 + (random() - 0.5) * 5,
      MIDDLE[1] + (u + v) * DEEP * 0.43 + 5,
      0.92 + random() * 0.16,
    ] as const;
  });
  // The index does not follow depth: with across 4, plant 3 has u + v = 0, but plant 4 lies
  // farther back at -1. So each plant goes to crowd paired with its y. Rounding keeps the repeated
  // text short.
  return crowd(
    places.map(
      ([x, y, size]) => [y, at(+x.toFixed(1), +y.toFixed(1), scaled(+size.toFixed(2), plant))] as const,
    ),
  );
}

// ---- The ground

const diamond = (x: number, y: number, half: number, deep: number, fill: string, more = '') =>
  polygon(
    [
      [x, y - deep],
      [x + half, y],
      [x, y + deep],
      [x - half, y],
    ],
    fill,
    more,
  );

/** Tilled, with furrows along the bed. */
function soil(x: number, y: number, up: number): string {
  let art = diamond(x, y + 3, HALF - 3, DEEP - 2, '#6E4426') + diamond(x, y, HALF - 4, DEEP - 3, '#9A6538');
  // The sign of up picks the bed's slant; ax and ay are half the furrow's run, 43 across and 23 up
  // or down. up must not be zero, or all five furrows would fall on one flat line.
  const [ax, ay] = [(HALF - 14) / 2, ((DEEP - 8) / 2) * Math.sign(up)];
  for (let furrow = -2; furrow <= 2; furrow++) {
    const [cx, cy] = [x + furrow * 18, y + furrow * 9.7 * Math.sign(up)];
    const line = `M${cx - ax * 0.84} ${cy + ay * 0.84}L${cx + ax * 0.84} ${cy - ay * 0.84}`;
    art += stem(line, '#7D4E2A', 7) + at(-1, -3, stem(line, '#B57D49', 3.5));
  }
  return art;
}

const places2 = places.map(({ x, bottom }, index) => {
  // Relies on places listing 15 plots for each bed, in the order of beds: index 31 belongs to bed
  // 2. A place beyond the last bed would fail here.
  const { up } = beds[Math.floor(index / 15)]!;
  // x counts from the field's middle, bottom from its lower edge to the plot's lowest corner,
  // hence DEEP to reach the centre. With bottom 0 the centre is 54 above the edge.
  return { x: WIDTH / 2 + x, y: HEIGHT - bottom - DEEP, up };
});

const fence = (from: readonly [number, number], to: readonly [number, number]): string => {
  // Gaps of about 38, rounded so that both ends get a post: 200 long gives 5 gaps and 6 posts. The
  // ends must be at least 19 apart, since a count of 0 would make point divide zero by zero.
  const count = Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / 38);
  const point = (i: number) =>
    [0, 1].map(axis => from[axis]! + ((to[axis]! - from[axis]!) * i) / count) as [number, number];
  const rails = [14, 24]
    .map(z => stem(`M${from[0]} ${from[1] - z}L${to[0]} ${to[1] - z}`, '#D9B27C', 4.5))
    .join('');
  const posts = Array.from({ length: count + 1 }, (_, i) => {
    const [x, y] = point(i);
    return rect(x - 3.5, y - 31, 7, 32, 2.5, '#EBCB98') + rect(x + 0.5, y - 31, 3, 32, 1.5, '#B98B56');
  }).join('');
  return rails + posts;
};

/**
 * Inside a diamond the two shares add up to less than 1. The margin counts double sideways, to
 * suit ground seen about twice as wide as deep: a margin of 26 reaches 152 to each side and 80 up
 * and down.
 */
const isField = (x: number, y: number, margin = 0) =>
  places2.some(
    place => Math.abs(x - place.x) / (HALF + margin * 2) + Math.abs(y - place.y) / (DEEP + margin) < 1,
  );

/** Where the buildings stand, from the field's middle and its lower edge. */
const yards = [
  [90, 850],
  [430, 690],
  [780, 510],
  [-870, 350],
  [-850, 60],
].map(([x = 0, bottom = 0]) => [WIDTH / 2 + x, HEIGHT - bottom - 40] as const);

/**
 * Doubling the height difference flattens the circle onto the ground: 150 to each side, 75 up and
 * down.
 */
const isYard = (x: number, y: number, radius = 150) =>
  yards.some(([cx, cy]) => Math.hypot(x - cx, (y - cy) * 2) < radius);

const hay =
  ellipse(6, 6, 34, 12, '#20382C', 'opacity="0.25"') +
  path('M-26 4V-18Q-26 -30 -14 -30H14V4Z', '#E8BE5E') +
  ellipse(14, -13, 13, 17, '#F7DB8E') +
  ellipse(14, -13, 8, 11, '#E8BE5E') +
  ellipse(14, -13, 3.5, 5, '#C9963C');

const scarecrow =
  shade +
  stem('M0 0V-66M-26 -46H26', '#8A5B33', 5) +
  path('M-24 -52H24L16 -18H-16Z', '#3D8793') +
  path('M4 -52H24L16 -18H6Z', '#286370') +
  circle(0, -66, 11, '#F4D9A5') +
  path('M-20 -70H20L11 -76L5 -92H-6L-11 -76Z', '#D08A35') +
  circle(-4, -66, 1.6, '#452207') +
  circle(4, -66, 1.6, '#452207');

const pond = (x: number, y: number) =>
  ellipse(x, y + 5, 150, 58, '#C9B27A') +
  ellipse(x, y, 142, 53, '#4FA5B5') +
  ellipse(x - 10, y - 5, 120, 40, '#6FC1C9') +
  stem(
    `M${x - 70} ${y - 10}q12 -6 24 0M${x + 10} ${y + 14}q14 -7 28 0M${x + 40} ${y - 18}q10 -5 20 0`,
    '#D6F1EC',
    3,
  ) +
  [
    [-96, 12],
    [92, -8],
    [-30, 30],
  ]
    .map(
      ([dx = 0, dy = 0]) =>
        ellipse(x + dx, y + dy, 15, 7, '#5FA04A') + circle(x + dx + 4, y + dy - 4, 4, '#F7B7C5'),
    )
    .join('');

const duck = (x: number, y: number) =>
  path(
    `M${x - 14} ${y}Q${x - 16} ${y - 12} ${x - 2} ${y - 10}Q${x + 4} ${y - 10} ${x + 8} ${y - 6}L${x + 15} ${y - 9}Q${x + 12} ${y + 4} ${x} ${y + 4}Q${x - 10} ${y + 5} ${x - 14} ${y}Z`,
    '#FFFDF6',
  ) +
  circle(x - 10, y - 14, 7, '#FFFDF6') +
  path(`M${x - 16} ${y - 15}l-7 2l7 3z`, '#F5B13D') +
  circle(x - 12, y - 15, 1.3, '#38271B');

function drawGround(): void {
  const random = dice(29);
  let art = rect(0, 0, WIDTH, HEIGHT, 0, '#9CC667');
  for (let row = -1; row * DEEP < HEIGHT + DEEP; row++)
    for (let column = -1; column * HALF * 2 < WIDTH + HALF * 2; column++) {
      // Odd rows move half a tile to the right so the diamonds interlock. Row -1 counts as odd
      // too, since -1 % 2 is -1 and not 0.
      const [x, y] = [column * HALF * 2 + (row % 2 ? HALF : 0) + 20, row * DEEP];
      // Fills every second tile of a row. row >> 1 moves the pattern on by one tile every two
      // rows, which joins the filled tiles into stripes running down to the right. The extra 0.5
      // makes them overlap, so no thin gap shows.
      if ((column + (row >> 1)) % 2 === 0) art += diamond(x, y, HALF + 0.5, DEEP + 0.5, '#96C062');
    }
  // Sunlight lies on the meadow in wide patches.
  for (const [x, y, rx, ry] of [
    [360, 1180, 420, 190],
    [1180, 620, 460, 170],
    [1720, 1260, 420, 200],
  ] as const)
    art += ellipse(x, y, rx, ry, '#C5DE7C', 'opacity="0.35"');
  // Paths of sand around the beds and before the buildings.
  for (const { x, y } of places2) art += diamond(x, y, HALF + 44, DEEP + 24, '#E3C88F');
  const [farm, storehouse] = [yards[3]!, yards[4]!];
  const walk = (points: readonly (readonly [number, number])[], width: number) =>
    path(
      `M${points.map(point => point.join(' ')).join('L')}`,
      'none',
      `stroke="#E3C88F" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round"`,
    );
  art +=
    walk([storehouse, [330, 1440], [470, 1240], farm], 44) +
    walk([yards[0]!, [WIDTH / 2 + 30, 830]], 44) +
    walk([yards[1]!, [WIDTH / 2 + 350, 960]], 44) +
    walk([yards[2]!, [WIDTH / 2 + 690, 1130]], 44);
  for (const [x, y] of yards) art += ellipse(x, y, 132, 58, '#E3C88F');
  // Needs its own loop after all the sand: a plot's sand reaches 44 past its edge sideways and
  // would cover the soil of a close neighbour painted before it.
  for (const { x, y, up } of places2) art += soil(x, y, up);
  for (let i = 0; i < 900; i++) {
    // All three values are drawn before the spot is tested, so a rejected spot uses up as many as
    // an accepted one. A changed margin then adds or drops tufts without moving the others.
    const [x, y, luck] = [random() * WIDTH, random() * HEIGHT, random()];
    if (isField(x, y, 26) || isYard(x, y)) continue;
    const [rx, ry] = [x.toFixed(0), y.toFixed(0)];
    if (luck < 0.62)
      art += path(`M${rx} ${ry}q2 -9 5 0q2 -12 5 0`, 'none', 'stroke="#76A84D" stroke-width="2.5"');
    else
      art +=
        circle(x, y, 3.2, ['#FFF7DC', '#F9C8D3', '#FFE07A'][i % 3]!) + circle(x + 7, y + 3, 2.4, '#FFF7DC');
  }
  art +=
    pond(WIDTH / 2 + 720, HEIGHT - 120) +
    duck(WIDTH / 2 + 690, HEIGHT - 126) +
    duck(WIDTH / 2 + 750, HEIGHT - 108);
  const free = (x: number, y: number) =>
    !isField(x, y, 62) && !isYard(x, y, 230) && Math.hypot(x - WIDTH / 2 - 720, (y - HEIGHT + 120) * 2) > 190;
  /** From the buildings' roofs down the view stays open. */
  const isOpen = (x: number, y: number) =>
    free(x, y) && yards.every(([cx, cy]) => Math.abs(x - cx) > 170 || y < cy - 260 || y > cy + 60);
  // Entries pair the y where a thing stands with its picture, so crowd can mix trees, hay and
  // fences by depth. The second and third grove are given isOpen; things placed by hand are not
  // tested, so look at the picture after moving one.
  const things = [
    ...grove(WIDTH, 0, 330, 210, 13),
    ...grove(WIDTH, 330, 560, 80, 17, isOpen),
    ...grove(WIDTH, 560, HEIGHT, 46, 31, isOpen),
    ...(
      [
        [470, 1150, hay],
        [520, 1168, hay],
        [1330, 700, hay],
        [1590, 880, hay],
        [215, 1030, scarecrow],
        [1120, 1560, scarecrow],
        [640, 1560, hay],
      ] as const
    ).map(([x, y, thing]) => [y, at(x, y, thing)] as const),
    [1560, tree(1290, 1560, 3, 1.2)] as const,
  ];
  // The beds' far edges are fenced.
  const edge = (index: number, dx: number, dy: number) => {
    const { x, y } = places2[index]!;
    return [x + dx, y + dy] as const;
  };
  // Plots 12 and 14 of a bed serve as the ends of its far edge; for bed 2 these are 42 and 44. A
  // change in how plots are numbered within a bed would put the fence elsewhere.
  const back = beds.slice(0, 4).map((_, bed) => {
    const [from, to] = [edge(bed * 15 + 12, -14, -DEEP - 16), edge(bed * 15 + 14, HALF + 4, -14)];
    return [from[1], fence(from, to)] as const;
  });
  art += crowd([...back, ...things]);
  world.image('mhnc_bg_png', WIDTH, HEIGHT, art, 1);
  // The shadow of a summer cloud.
  world.image(
    'mhnc_img_yun_png',
    720,
    300,
    [
      [230, 160, 220, 90],
      [430, 130, 210, 110],
      [540, 190, 170, 76],
      [340, 210, 230, 76],
    ]
      .map(([x = 0, y = 0, rx = 0, ry = 0]) => glow(x, y, rx, ry, '#234A3A', 0.26))
      .join(''),
    1,
  );
}

/** What has to be cleared before anything can grow. */
function wild(seed: number): string {
  const random = dice(seed);
  let art =
    diamond(HALF, DEEP, HALF - 1, DEEP - 1, '#7FAE52') +
    diamond(HALF, DEEP - 2, HALF - 6, DEEP - 5, '#8CBB5B');
  for (let i = 0; i < 26; i++) {
    const [u, v] = [random() * 1.7 - 0.85, random() * 1.7 - 0.85];
    const [x, y] = [HALF + ((u - v) * HALF) / 2, DEEP + ((u + v) * DEEP) / 2];
    // One stone for each plot, at a turn set by the seed: 7919, 15838 and 23757 give 4, 3 and 2.
    // This test comes before the one for flowers, so the second seed's stone replaces the flowers
    // of turn 3.
    if (i === seed % 5)
      art +=
        ellipse(x, y + 3, 11, 5, '#5D8A3F') +
        path(
          `M${x - 10} ${y + 2}Q${x - 6} ${y - 10} ${x + 3} ${y - 8}Q${x + 11} ${y - 4} ${x + 10} ${y + 3}Z`,
          '#B9B7A6',
        ) +
        path(`M${x + 2} ${y - 8}Q${x + 11} ${y - 4} ${x + 10} ${y + 3}H${x + 3}Z`, '#96948A');
    else if (i % 7 === 3) art += circle(x, y - 4, 3, '#FFF7DC') + circle(x + 5, y - 1, 2.4, '#F9C8D3');
    else
      art += path(
        `M${x - 5} ${y}q1 -11 4 0q2 -14 4 0q3 -10 4 0`,
        'none',
        'stroke="#5F9142" stroke-width="2.6" stroke-linecap="round"',
      );
  }
  return art;
}

// ---- Signs

const bubble = (picture: string, color: string) =>
  path('M30 58L36 70L42 58Z', C.paper) +
  circle(36, 33, 30, C.amberEdge) +
  circle(36, 32, 27, C.paper) +
  icon(picture, 16, 12, 40, color);

const work = {
  chuchong: ['caterpillar', '#5B8F2F'],
  jiaoshui: ['watering-can', '#2D7FB8'],
  shifei: ['fertilizer-bag', '#8A5526'],
} as const;

const button = (picture: string, color: string) =>
  circle(34, 35, 32, C.ink950) +
  circle(34, 33, 32, C.amberEdge) +
  circle(34, 32, 29.5, C.paper) +
  icon(picture, 13, 11, 42, color);

function drawSigns(): void {
  // The keys of work become part of the picture names, so renaming one renames two pictures. The
  // basket's bubble and button have different names and are therefore drawn outside the loop.
  for (const [name, [picture, color]] of Object.entries(work)) {
    world.image(`mhnc_img_${name}_png`, 72, 72, bubble(picture, color));
    world.image(`mhnc_btn_${name}_png`, 68, 68, button(picture, color));
  }
  world.image('mhnc_img_kecaiji_png', 72, 72, bubble('basket', C.amberEdge));
  world.image('mhnc_btn_shoucheng_png', 68, 68, button('basket', C.amberEdge));
  const plus = diamond(32, 18, 31, 17, '#FFF5E3', 'opacity="0.28"') + stem('M32 9V27M20 18H44', '#FFF5E3', 5);
  world.image('mhnc_img_kongxian_png', 64, 36, plus);
  world.image(
    'mhnc_img_ziji_png',
    34,
    48,
    ellipse(10, 45, 9, 3, '#3B2412', 'opacity="0.3"') +
      stem('M8 45V4', '#6B4A30', 4) +
      path('M9 4L32 11L9 21Z', C.amber) +
      path('M9 12L20 15.6L9 21Z', C.amberEdge),
  );
}

// ---- Buildings

function drawBuildings(): void {
  // Puts 0, 0 of the art at the middle of the width, bottom above the lower edge: 130, 204 by
  // default. Shadows and wheels use the room below that point.
  const yard = (name: string, art: string, bottom = 46) =>
    world.image(`mhnc_img_${name}_png`, 260, 250, at(130, 250 - bottom, art));
  const crate = (x: number, y: number, fill: string) =>
    at(
      x,
      y,
      box(0, 0, 0, 0.42, 0.42, 16, ['#C98D4E', '#E0A968', '#A56D38']) +
        [-6, 2, 9].map(dx => circle(dx, -6, 6, fill)).join(''),
    );
  const silo =
    ellipse(6, 2, 32, 12, '#20382C', 'opacity="0.25"') +
    path('M-24 0V-96H24V0Q0 12 -24 0Z', '#EFE0C0') +
    path('M4 5V-96H24V0Q16 5 4 5Z', '#C9B189') +
    path('M-28 -94Q0 -136 28 -94Q0 -84 -28 -94Z', '#C4503F') +
    path('M6 -122Q22 -112 28 -94Q18 -90 8 -89Z', '#93352B') +
    [-70, -44, -18].map(y => stem(`M-24 ${y}Q0 ${y + 11} 24 ${y}`, '#B9A27A', 3)).join('');
  yard(
    'jianzhu3',
    at(74, -44, silo) +
      at(
        -18,
        -42,
        scaled(1.1, house(-0.95, -0.8, 1.9, 1.6, 52, 'red', { door: true, chimney: true, rise: 58 })),
      ) +
      at(-84, 2, scaled(0.9, hay)),
  );
  yard(
    'jianzhu2',
    at(0, -42, scaled(1.15, house(-0.95, -0.8, 1.9, 1.6, 46, 'orange', { door: true, rise: 62 }))) +
      crate(-86, -6, '#EE7F2D') +
      crate(-50, 10, '#8CC75E') +
      at(84, -6, scaled(0.8, hay)),
  );
  const awning =
    path('M-92 -58L-72 -122H72L92 -58Z', '#C4503F') +
    [-64, -18, 28]
      .map(x => path(`M${x} -58L${x * 0.78} -122H${x * 0.78 + 20}L${x + 30} -58Z`, '#FFF5E3'))
      .join('');
  yard(
    'jianzhu4',
    ellipse(4, 16, 104, 26, '#20382C', 'opacity="0.25"') +
      path('M-78 14V-62H78V14Z', '#8A5526') +
      path('M-68 14V-52H68V14Z', '#5A3219') +
      awning +
      rect(-82, -14, 164, 32, 5, '#C98D4E') +
      rect(-82, -14, 164, 9, 4, '#E0A968') +
      [-62, -46, -54].map((x, i) => circle(x, -22 - (i === 2 ? 11 : 0), 9, '#E0393E')).join('') +
      at(-8, -12, scaled(0.62, pumpkin)) +
      at(30, -10, scaled(0.6, carrot)) +
      at(58, -10, scaled(0.6, carrot)),
  );
  const pane = (x: number) =>
    path(`M${x} 6V-46H${x + 28}V6Z`, '#BFE9E4') + path(`M${x} 6V-46H${x + 10}Z`, '#E7FAF5');
  yard(
    'jianzhu5',
    at(44, -58, tower(-0.5, -0.5, 0.9, 92, 'purple', 54)) +
      ellipse(-4, 12, 108, 24, '#20382C', 'opacity="0.25"') +
      path('M-98 10V-50H74V10Z', '#EFE0C0') +
      [-92, -58, -24, 10, 44].map(pane).join('') +
      path('M-106 -46Q-90 -96 -12 -98Q66 -96 82 -46Z', '#8FD3CC') +
      path('M-12 -98Q66 -96 82 -46H20Q18 -80 -12 -98Z', '#68B4B0') +
      stem('M-106 -46H82M-60 -46Q-52 -82 -12 -98M28 -46Q20 -84 -12 -98M-12 -46V-98', '#FFF5E3', 4) +
      at(-78, 12, scaled(0.6, sunflower)) +
      at(60, 12, scaled(0.6, sunflower)),
  );
  const wheel = (x: number) =>
    circle(x, 8, 17, '#6B4A30') + circle(x, 8, 11, '#C98D4E') + circle(x, 8, 4, '#6B4A30');
  yard(
    'jianzhu1',
    at(22, -60, scaled(0.95, house(-0.85, -0.7, 1.7, 1.4, 44, 'teal', { door: true, rise: 52 }))) +
      at(
        -44,
        4,
        ellipse(0, 24, 62, 12, '#20382C', 'opacity="0.25"') +
          circle(-26, -24, 15, '#8CC75E') +
          circle(0, -30, 17, '#E0393E') +
          circle(25, -24, 15, '#F5B13D') +
          path('M-52 -24H52L42 8H-42Z', '#C98D4E') +
          path('M-52 -24H52L50 -15H-50Z', '#E0A968') +
          wheel(-26) +
          wheel(28),
      ),
  );
  yard(
    'shangren',
    scaled(
      0.7,
      ellipse(0, 22, 106, 22, '#20382C', 'opacity="0.25"') +
        path('M-88 -6V-66Q-84 -136 0 -138Q84 -136 88 -66V-6Z', '#7B62AE') +
        path('M12 -138Q84 -134 88 -66V-6H24Q28 -100 12 -138Z', '#573F88') +
        path('M-50 -6V-62Q-46 -106 0 -108Q46 -106 50 -62V-6Z', '#2B1D3E') +
        circle(0, -58, 22, '#FFD27A') +
        circle(-7, -60, 3, '#452207') +
        circle(7, -60, 3, '#452207') +
        path('M-26 -68Q0 -112 26 -68Q0 -78 -26 -68Z', '#C23A3A') +
        path('M-26 -38Q0 -50 26 -38L30 -6H-30Z', '#347D88') +
        rect(-96, -12, 192, 22, 6, '#C98D4E') +
        starAt(-66, -84, 7, '#FFD27A') +
        starAt(66, -98, 7, '#FFD27A') +
        at(-56, 10, wheel(0)) +
        at(56, 10, wheel(0)),
    ),
    60,
  );
  world.image(
    'mhnc_img_caiji_png',
    330,
    210,
    ellipse(165, 186, 140, 20, '#EDDFC5') +
      [60, 92, 238, 270].map((x, i) => at(x, 178 - (i % 2) * 6, scaled(1.5, wheat))).join('') +
      at(165, 172, scaled(1.5, pumpkin)) +
      at(112, 184, scaled(1.3, carrot)) +
      at(218, 186, scaled(1.2, strawberry)) +
      at(165, 128, scaled(1.1, sunflower)),
  );
}

// ---- Work that is seen

function drawWork(): void {
  const tool = (picture: string, color: string) => at(-34, -34, reliefIcon(picture, 0, 0, 68, color));
  const dots = (color: string) => [-22, -8, 8, 22].map((x, i) => circle(x, (i % 2) * 8, 5, color)).join('');
  // Both pieces are invisible at 0 and 1, so the jump back to the start does not show. The drops
  // appear after 0.25, when the tool has tipped for the first time, fall to 22, return to -30
  // within a hundredth of the run and fall again. The keys tool and drops must match the piece
  // names given to skeleton.
  const swing: Animation = {
    seconds: 1,
    pieces: {
      tool: {
        turn: [
          [0, 18],
          [0.25, -30],
          [0.5, 14],
          [0.75, -30],
          [1, 10],
        ],
        alpha: [
          [0, 0],
          [0.12, 1],
          [0.85, 1],
          [1, 0],
        ],
      },
      drops: {
        move: [
          [0, 0, -30],
          [0.25, 0, -30],
          [0.55, 0, 22],
          [0.56, 0, -30],
          [0.95, 0, 24],
        ],
        alpha: [
          [0, 0],
          [0.25, 0],
          [0.3, 1],
          [0.9, 1],
          [1, 0],
        ],
      },
    },
  };
  for (const [name, picture, color, drops] of [
    ['chanzi', 'spade', '#6B4A30', '#8A5526'],
    ['shuihu', 'watering-can', '#2D7FB8', '#8EDBFF'],
    ['chuchong', 'caterpillar', '#5B8F2F', '#C5DE7C'],
    ['huafei', 'fertilizer-bag', '#8A5526', '#E8BE5E'],
  ] as const)
    skeleton(
      `common_nc_${name}`,
      [
        { name: 'drops', bounds: [-30, -6, 30, 16], svg: dots(drops) },
        { name: 'tool', bounds: [-40, -40, 40, 40], y: -46, svg: tool(picture, color) },
      ],
      { [`common_nc_${name}`]: swing },
    );
}

export function drawFarm(): void {
  drawGround();
  drawSigns();
  drawBuildings();
  drawWork();
  for (const kind of [1, 2, 3])
    world.image(`mhnc_img_tudi${kind}_png`, HALF * 2, DEEP * 2, wild(kind * 7919));
  const plot = (name: string, across: number, plant: string) =>
    world.image(`mhnc_img_${name}_png`, PLOT.width, PLOT.height, planted(across, plant));
  plot('zw01', 5, sprout);
  plot('zw02', 4, bush(0.74));
  for (const [name, [across, plant]] of Object.entries(ripe)) plot(`zw_${name}`, across, plant);
  // Packets of seeds show what they become.
  for (const [name, [, plant]] of Object.entries(ripe)) {
    // Low plants are enlarged and tall ones reduced to fill the small square. This comes on top of
    // any scale inside ripe: the picture of huluobo ends at 0.84 * 1.25 * 1.1, about 1.16.
    const small = name === 'nangua' || name === 'huluobo' || name === 'caomei' ? 1.25 : 0.8;
    // The pumpkin's shadow reaches 12 below its foot, 16.5 at this scale. Standing at 72 it would
    // run out of the 86 high picture, so it stands at 62.
    world.image(`nc_${name}_png`, 86, 86, at(43, name === 'nangua' ? 62 : 72, scaled(small * 1.1, plant)));
    world.image(
      `nc_zhongzi_${name}_png`,
      86,
      86,
      path(
        'M17 20L21 15L26 20L32 15L37 20L43 15L49 20L54 15L60 20L65 15L69 20V74Q69 78 65 78H21Q17 78 17 74Z',
        '#C9A46B',
      ) +
        path('M20 26H66V75H20Z', '#FFF5E3') +
        at(43, 70, scaled(small * 0.66, plant)),
    );
  }
}
