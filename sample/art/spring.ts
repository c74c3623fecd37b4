/*
 * Builds still pictures and animated pieces as SVG strings and hands them to world.image and
 * skeleton, all set going by drawSpring. The small functions draw around an origin of their own,
 * often the spot where the thing touches the ground, and at() moves and scales the result into a
 * picture. What is concatenated later covers what came earlier, so the order of the strings is the
 * order of depth. Scattered things take their places from dice with fixed seeds. In the animations
 * the first number of each key is a time from 0 to 1 within the given seconds.
 */
import { C, circle, glow, gradient, path, rect, rhombus, star } from '../../tools/art/svg.ts';
import { dice, pine } from './iso.ts';
import { at, drawOrnaments, lantern } from './ornaments.ts';
import { draw } from './figures.ts';
import { headOf } from './heads.ts';
import { skeleton, type Piece } from './skeletons.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// The spring festival: a snowed-in cottage at dusk, and what stands in its yard.

const [WIDTH, HEIGHT] = [960, 1600];
const SNOW = '#F4FAFB';
const SHADE = '#D3E4EA';
const RED = '#C23A3A';
const DARK_RED = '#861F26';
const GOLD = '#F0C461';
const DARK_GOLD = '#C9791B';

/**
 * A ridge whose tops lie between y - height and y, filled down to the lower edge of the picture.
 * Whatever stands in front has to be drawn later.
 */
const hill = (y: number, height: number, fill: string, seed: number): string => {
  const random = dice(seed);
  // Seven points 160 apart run from 0 to 960, exactly the width of the picture. A wider picture
  // needs more of them.
  const tops = Array.from({ length: 7 }, (_, index) => [index * 160, y - random() * height] as const);
  // Each curve bends halfway between two points, 30 above the top it leads to, which rounds the
  // ridge. The first point has nothing before it and only starts the path.
  const line = tops.map(([x, top], index) => (index ? `Q${x - 80} ${top - 30} ${x} ${top}` : `M0 ${top}`));
  return path(`${line.join('')}V${HEIGHT}H0Z`, fill);
};

const sky = (): string => {
  const random = dice(5);
  // Each star takes four rolls in turn: place across, place down, size and opacity. One roll more
  // or less would rearrange all the stars after it.
  const stars = Array.from(
    { length: 60 },
    () =>
    circle(random() * WIDTH, random() * 420, 0.8 + random() * 1.6, '#FFF5E3', `opacity="${0.3 + random() * 0.6}"`), // prettier-ignore
  ).join('');
  return (
    gradient(
      [
        [0, '#17344A'],
        [0.3, '#2F6074'],
        [0.46, '#E39A6B'],
        [0.5, '#F4C58A'],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) +
    stars +
    glow(250, 300, 150, 150, '#FFF1CF', 0.55) +
    circle(250, 300, 52, '#FFF5DC') +
    hill(640, 120, '#6E93A3', 3) +
    hill(720, 90, '#9DBECB', 8)
  );
};

/**
 * x and y are the middle of the window. The bars stand at quarters of the 72 by 84 pane, 18 and 21
 * from the middle, and snow on the sill covers the lower edge of the frame.
 */
const windowPane = (x: number, y: number): string =>
  rect(x - 44, y - 50, 88, 100, 8, '#5E3517') +
  gradient(
    [
      [0, '#FFE7A3'],
      [1, '#F5B13D'],
    ],
    paint => rect(x - 36, y - 42, 72, 84, 4, paint),
  ) +
  path(
    `M${x} ${y - 42}V${y + 42}M${x - 36} ${y}H${x + 36}M${x - 18} ${y - 42}V${y + 42}M${x + 18} ${y - 42}V${y + 42}M${x - 36} ${y - 21}H${x + 36}M${x - 36} ${y + 21}H${x + 36}`,
    'none',
    'stroke="#8E5B33" stroke-width="3.5"',
  ) + // prettier-ignore
  path(`M${x - 50} ${y + 46}Q${x} ${y + 36} ${x + 50} ${y + 46}V${y + 56}H${x - 50}Z`, SNOW);

/** Seen from the front, its threshold at the origin. */
function cottage(): string {
  // Seven joints 38 apart, from -262 down to -34.
  const planks = Array.from({ length: 7 }, (_, row) =>
    path(`M-238 ${-262 + row * 38}H238`, 'none', 'stroke="#8A5526" stroke-width="3" opacity="0.45"'),
  ).join('');
  // Each post is a dark beam with a lighter strip on its left, as if lit from there. The windows
  // at 188 sit midway between the posts at 138 and 238.
  const posts = [-238, -138, 138, 238]
    .map(x => rect(x - 11, -292, 22, 292, 3, '#7A4A2A') + rect(x - 11, -292, 8, 292, 3, '#A66B34'))
    .join('');
  const roof =
    path('M-300 -276Q-250 -300 -206 -412H206Q250 -300 300 -276L292 -258H-292Z', '#8E3B34') +
    path('M60 -412H206Q250 -300 300 -276L292 -258H96Z', '#6E2A2A');
  // Reaches 8 beyond the roof on both sides and is drawn after it, so only a strip of the roof
  // shows under the scalloped edge. The second path shades the right half along the same scallops:
  // change both together.
  const blanket =
    path(
      'M-308 -282Q-262 -306 -216 -424Q-120 -452 0 -446Q120 -452 216 -424Q262 -306 308 -282Q300 -262 276 -272Q256 -252 232 -272Q204 -248 178 -274Q150 -254 126 -276Q96 -250 66 -276Q36 -254 8 -276Q-22 -248 -50 -276Q-78 -254 -106 -274Q-136 -248 -162 -276Q-190 -254 -216 -272Q-246 -250 -268 -272Q-298 -262 -308 -282Z',
      SNOW,
    ) +
    path(
      'M40 -447Q130 -450 216 -424Q262 -306 308 -282Q300 -262 276 -272Q256 -252 232 -272Q204 -248 178 -274Q150 -254 126 -276Q118 -360 40 -447Z',
      SHADE,
      'opacity="0.8"',
    );
  // Each puff of smoke is further right, higher, larger and fainter than the last: radius 16, 23,
  // 30 at opacity 0.4, 0.3, 0.2.
  const chimney =
    rect(120, -506, 52, 100, 3, '#8F7C66') +
    rect(120, -506, 20, 100, 3, '#A8947A') +
    path('M112 -504Q146 -530 180 -504V-494H112Z', SNOW) +
    [0, 1, 2].map(puff => circle(150 + puff * 16, -540 - puff * 34, 16 + puff * 7, '#fff', `opacity="${0.4 - puff * 0.1}"`)).join(''); // prettier-ignore
  const door =
    rect(-74, -214, 148, 214, 6, '#5E3517') +
    rect(-66, -206, 64, 206, 3, '#A14A34') +
    rect(2, -206, 64, 206, 3, '#8A3A2A') +
    circle(-13, -60, 6, GOLD) +
    circle(13, -60, 6, GOLD);
  const steps =
    rect(-110, -8, 220, 20, 6, '#B9A88A') +
    rect(-134, 10, 268, 20, 8, '#D9C8A8') +
    path('M-134 12Q-70 2 0 12Q70 2 134 12V18H-134Z', SNOW);
  // The chimney comes before roof and snow, which hide its lower end. The dark band under the
  // eaves lies over the planks but under the posts, and door and steps come last.
  return (
    `<ellipse cx="0" cy="8" rx="330" ry="34" fill="${C.ink900}" opacity="0.18"/>` +
    chimney +
    gradient(
      [
        [0, '#C98B4B'],
        [1, '#A66B34'],
      ],
      paint => rect(-244, -290, 488, 292, 4, paint),
    ) +
    planks +
    rect(-244, -290, 488, 44, 0, '#452207', 'opacity="0.28"') +
    posts +
    roof +
    blanket +
    windowPane(-188, -112) +
    windowPane(188, -112) +
    door +
    steps
  );
}

function yard(): string {
  const random = dice(21);
  const tufts = Array.from({ length: 46 }, () => {
    const [x, y] = [random() * WIDTH, 900 + random() * 680];
    return path(`M${x} ${y}q14 -9 30 0`, 'none', `stroke="${SHADE}" stroke-width="4" stroke-linecap="round"`);
  }).join('');
  // Twice as wide and more at the lower edge than at the door, 440 against 160, so that it seems
  // to come towards the viewer.
  const way = path(
    'M400 872Q380 960 410 1050Q420 1170 330 1310Q290 1440 260 1600H700Q670 1440 630 1310Q540 1170 550 1050Q580 960 560 872Z',
    '#E6D5B4',
  );
  // Stepping stones, left and right by turns. They grow and spread as they come nearer: the first
  // is 34 left of the middle and 30 in half width, the last about 77 left and almost 64.
  const stones = Array.from({ length: 15 }, (_, index) => {
    const y = 900 + index * 48;
    const x = 480 + (index % 2 ? 34 : -34) * (1 + index * 0.09);
    // The light top is 3 smaller and shifted up and left by 3, which leaves the darker stone
    // showing as an edge at the lower right.
    return `<ellipse cx="${x}" cy="${y}" rx="${30 + index * 2.4}" ry="${11 + index}" fill="#CDB58D"/><ellipse cx="${x - 3}" cy="${y - 3}" rx="${27 + index * 2.4}" ry="${9 + index}" fill="#F2E4C6"/>`; // prettier-ignore
  }).join('');
  return (
    gradient(
      [
        [0, '#E4F0F3'],
        [1, '#C4DAE3'],
      ],
      paint => path(`M0 850Q240 812 480 846Q720 812 960 850V${HEIGHT}H0Z`, paint),
    ) +
    glow(480, 880, 330, 90, '#FFD27A', 0.55) +
    way +
    stones +
    tufts
  );
}

/**
 * Snow gets the same place and size as its pine and so stays on the branches. The two nearest
 * trees, at 1010 and 1030, come last to stand in front.
 */
const forest = (): string =>
  [
    [40, 850, 2.4],
    [128, 866, 1.7],
    [860, 862, 2],
    [934, 850, 2.5],
    [18, 1010, 2],
    [946, 1030, 2.1],
  ]
    .map(
      ([x, y, size]) =>
        pine(x!, y!, size!) + at(x!, y!, path('M0 -78L11 -58Q0 -50 -11 -58ZM-15 -36Q0 -28 15 -36L9 -46Q0 -40 -9 -46Z', SNOW), size!), // prettier-ignore
    )
    .join('');

/** The magistrate of heaven, who grants blessings. Stands on his hem. */
export function fortuneGod(): string {
  const head = headOf({
    hair: '#3A2D2A',
    roots: '#241A18',
    jaw: 'round',
    eyes: 'laughing',
    beard: true,
    look: 0,
  });
  // Drawn around an origin in the face, like the rest of the figure: the hat reaches up to -110,
  // the hem down to about 249.
  const hat =
    path('M-122 -52Q-78 -66 -46 -50V-38Q-78 -46 -122 -38Z', C.ink950) +
    path('M122 -52Q78 -66 46 -50V-38Q78 -46 122 -38Z', C.ink950) +
    path('M-56 -26Q-60 -74 -34 -78Q-30 -110 0 -110Q30 -110 34 -78Q60 -74 56 -26Q0 -46 -56 -26Z', C.ink800) +
    path('M-55 -30Q0 -52 55 -30V-22Q0 -42 -55 -22Z', GOLD) +
    rhombus(0, -72, 30, GOLD);
  const robe =
    path('M-44 58Q-96 76 -108 236Q0 262 108 236Q96 76 44 58Q0 84 -44 58Z', RED) +
    path('M44 58Q96 76 108 236Q70 246 30 249Q52 140 20 70Z', DARK_RED, 'opacity="0.55"') +
    path('M-12 74L0 90L12 74V250H-12Z', GOLD) +
    rect(-62, 150, 124, 20, 6, DARK_GOLD) +
    circle(0, 160, 15, '#5FA6AF') +
    path('M-104 212Q0 240 104 212L107 236Q0 262 -107 236Z', GOLD);
  const sleeves =
    path('M-60 78Q-120 120 -92 178Q-56 190 -34 158Q-30 110 -60 78Z', '#D95548') +
    path('M60 78Q120 120 92 178Q56 190 34 158Q30 110 60 78Z', DARK_RED);
  // An open scroll between his hands.
  const scroll =
    rect(-64, 116, 128, 66, 4, '#FFF1CF') +
    words('天官赐福', 0, 149, { size: 27, fill: DARK_RED, width: 0 }) +
    rect(-72, 110, 14, 78, 6, DARK_GOLD) +
    rect(58, 110, 14, 78, 6, DARK_GOLD);
  // The robe lies behind the head, the hat on it; sleeves cover the robe's sides, and the scroll
  // covers the ends of the sleeves. The head is drawn to another measure and is moved and shrunk
  // to fit under the hat.
  return robe + `<g transform="translate(0 297) scale(0.862)">${draw(head)}</g>` + hat + sleeves + scroll;
}

const ingot = (x: number, y: number, scale = 1): string =>
  at(
    x,
    y,
    path('M-40 -16Q-22 2 -17 -6Q0 -40 17 -6Q22 2 40 -16Q34 22 0 22Q-34 22 -40 -16Z', GOLD) +
      path('M-17 -6Q0 -40 17 -6Q0 6 -17 -6Z', '#FFE7A3') +
      path('M17 -6Q22 2 40 -16Q34 22 0 22Q24 16 17 -6Z', DARK_GOLD, 'opacity="0.55"'),
    scale,
  );

/** The bowl in which treasure never ends; stands on its foot, 220 wide. */
export function treasureBowl(): string {
  // Three rows, each higher and drawn over the one below, four, three and one. In the lowest the
  // remainder lifts every second ingot by 10. Their undersides vanish behind the bowl's rim.
  const heap =
    [-58, -20, 22, 60].map((x, index) => ingot(x, -118 - (index % 2) * 10, 0.85)).join('') +
    [-38, 2, 42].map(x => ingot(x, -142, 0.85)).join('') +
    ingot(-16, -166, 0.8) +
    circle(52, -158, 15, '#5FA6AF') +
    circle(48, -162, 5, '#CFE6EA');
  return (
    `<ellipse cx="0" cy="0" rx="92" ry="16" fill="${C.ink900}" opacity="0.25"/>` +
    heap +
    path('M-104 -104H104Q102 -26 40 -14H-40Q-102 -26 -104 -104Z', DARK_GOLD) +
    path('M-104 -104H30Q26 -26 -14 -14H-40Q-102 -26 -104 -104Z', '#E9A83C') +
    rect(-112, -114, 224, 20, 10, GOLD) +
    path('M-40 -16H40L56 2H-56Z', '#97470F') +
    circle(0, -62, 29, DARK_RED) +
    circle(0, -62, 25, RED) +
    words('聚', 0, -62, { size: 32, fill: GOLD, width: 0 })
  );
}

/**
 * x and y are its middle, and turn is in degrees. SVG applies the last transform first, so it is
 * scaled and turned about its own middle before it is moved.
 */
const envelope = (x: number, y: number, turn: number, scale = 1): string =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">` +
  rect(-34, -50, 68, 100, 8, DARK_RED) +
  rect(-32, -48, 64, 96, 7, RED) +
  path('M-32 -41Q-32 -48 -25 -48H25Q32 -48 32 -41V-22Q0 4 -32 -22Z', '#D95548') +
  circle(0, -12, 13, GOLD) +
  rhombus(0, -12, 15, DARK_GOLD) +
  '</g>';

/**
 * The two tilted envelopes go behind the larger upright one, and the basket is drawn over the
 * lower ends of all three.
 */
const packets = (): string =>
  `<ellipse cx="0" cy="0" rx="84" ry="15" fill="${C.ink900}" opacity="0.25"/>` +
  envelope(-46, -66, -18) +
  envelope(48, -66, 18) +
  envelope(0, -84, 0, 1.1) +
  path('M-84 -44H84L72 0Q0 12 -72 0Z', '#A66B34') +
  path('M-78 -28H78M-74 -14H74', 'none', 'stroke="#7A4A2A" stroke-width="4"') +
  path('M10 -44H84L72 0Q50 6 16 7Z', '#452207', 'opacity="0.25"') +
  rect(-90, -50, 180, 13, 6, '#C98B4B');

function turntable(): string {
  // Eight slices of 45 degrees. The number has to be even, or two slices of the same colour would
  // meet where the circle closes.
  const slices = Array.from({ length: 8 }, (_, index) => {
    const [from, to] = [index, index + 1].map(step => (step * Math.PI) / 4) as [number, number];
    const point = (angle: number) =>
      `${(78 * Math.cos(angle)).toFixed(1)} ${(78 * Math.sin(angle)).toFixed(1)}`;
    // From the middle to the rim, along an arc and back. The first slice runs from 78.0 0.0 to
    // 55.2 55.2; the final 1 of the arc flags makes it follow growing angles, clockwise on a
    // screen where y points down.
    return path(`M0 0L${point(from)}A78 78 0 0 1 ${point(to)}Z`, index % 2 ? '#FFF1CF' : RED);
  }).join('');
  // Lamps of radius 5 on a circle of 86 take up 81 to 91, inside the gold ring between the slices
  // at 78 and its edge at 92.
  const lamps = Array.from({ length: 12 }, (_, index) => {
    const angle = (index * Math.PI) / 6;
    return circle(86 * Math.cos(angle), 86 * Math.sin(angle), 5, '#FFF3CF');
  }).join('');
  // The stand goes behind the disc. The pointer comes last and stays outside the turned group; its
  // tip at -186 reaches 4 into the slices, whose top is at -190.
  return (
    `<ellipse cx="0" cy="0" rx="84" ry="14" fill="${C.ink900}" opacity="0.25"/>` +
    path('M-14 -100H14L44 0H-44Z', '#7A4A2A') +
    path('M-14 -100H-2L-14 0H-44Z', '#A66B34') +
    at(
      0,
      -112,
      circle(0, 0, 95, DARK_RED) +
        circle(0, 0, 92, DARK_GOLD) +
        slices +
        lamps +
        circle(0, 0, 22, GOLD) +
        words('福', 0, 0, { size: 24, fill: DARK_RED, width: 0 }),
    ) + // prettier-ignore
    path('M-14 -222H14L0 -186Z', GOLD)
  );
}

function stall(): string {
  // Each stripe is 30 wide at the top and 36 below, so the awning flares. The index runs below
  // zero, where -1 % 2 is -1 and still counts as true: the middle and outer stripes are red.
  const stripes = [-2, -1, 0, 1, 2].map(
    index =>
    path(`M${index * 36 - 18} -104L${index * 30 - 15} -156H${index * 30 + 15}L${index * 36 + 18} -104Q${index * 36} -84 ${index * 36 - 18} -104Z`, index % 2 ? '#FFF1CF' : RED), // prettier-ignore
  );
  // The goods come before the counter and stand behind it; the awning and its snow hang in front
  // of everything.
  return (
    `<ellipse cx="0" cy="2" rx="96" ry="15" fill="${C.ink900}" opacity="0.25"/>` +
    rect(-80, -110, 10, 110, 2, '#7A4A2A') +
    rect(70, -110, 10, 110, 2, '#5E3517') +
    rect(-74, -104, 148, 60, 0, '#452207', 'opacity="0.35"') +
    ingot(-44, -62, 0.6) +
    envelope(2, -70, 8, 0.45) +
    at(46, -88, lantern(2), 0.38) +
    rect(-86, -50, 172, 52, 5, '#A66B34') +
    rect(-86, -50, 172, 12, 5, '#C98B4B') +
    path('M20 -38H86V2H20Z', '#452207', 'opacity="0.22"') +
    stripes.join('') +
    path('M-80 -156Q0 -184 80 -156Q70 -146 54 -154Q34 -142 16 -154Q-6 -142 -26 -154Q-50 -142 -80 -156Z', SNOW)
  );
}

/**
 * The origin is the upper left corner. The right leg mirrors the left one from width, so a table
 * must be wider than 96 for its legs not to cross.
 */
const table = (width: number): string =>
  `<ellipse cx="${width / 2}" cy="64" rx="${width / 2}" ry="10" fill="${C.ink900}" opacity="0.3"/>` +
  path(`M24 20H48L42 64H26ZM${width - 24} 20H${width - 48}L${width - 42} 64H${width - 26}Z`, '#5E3517') +
  rect(0, 6, width, 24, 8, '#7A4A2A') +
  rect(0, 0, width, 20, 8, '#C98B4B');

/** A room for one thing: a lit wall with lattice on both sides. */
/** Without lanterns: whoever furnishes it hangs them up. */
function room(width: number, height: number): string {
  // x is the left edge. A lattice is 96 wide, so 24 and width - 120 leave the same margin of 24 on
  // both sides. Its middle bar at (height - 64) / 2 is halfway down the pane, which reaches from
  // 35 to height - 99.
  const lattice = (x: number) =>
    rect(x, 28, 96, height - 120, 6, '#5E3517') +
    rect(x + 7, 35, 82, height - 134, 3, '#F8D48E') +
    path(`M${x + 48} 35V${height - 99}M${x + 7} ${(height - 64) / 2}H${x + 89}M${x + 28} 35V${height - 99}M${x + 68} 35V${height - 99}`, 'none', 'stroke="#8E5B33" stroke-width="4"'); // prettier-ignore
  return (
    `<clipPath id="room">${rect(0, 0, width, height, 20, '#fff')}</clipPath><g clip-path="url(#room)">` +
    gradient(
      [
        [0, '#7C2424'],
        [1, '#C4503F'],
      ],
      paint => rect(0, 0, width, height, 0, paint),
    ) +
    lattice(24) +
    lattice(width - 120) +
    glow(width / 2, height * 0.46, width * 0.42, height * 0.5, '#FFD27A', 0.75) +
    rect(0, height - 64, width, 64, 0, '#7A4A2A') +
    rect(0, height - 64, width, 6, 0, '#A66B34') +
    '</g>'
  );
}

/**
 * Left, top, right and bottom of a box around the origin; reach must be at least as large as what
 * is drawn.
 */
const square = (reach: number) => [-reach, -reach, reach, reach] as const;
/**
 * From 0 it fades in and out again, from 1 the other way round. It ends as it began, so a loop
 * shows no jump.
 */
const twinkle = (from: number) => ({ alpha: [[0, from], [0.5, 1 - from], [1, from]] }) as const; // prettier-ignore

/** Stars that come and go within a ring. */
export function twinkles(name: string, radius: number, color: string, seed: number): void {
  const random = dice(seed);
  const sparks = Array.from({ length: 7 }, (_, index): Piece => {
    // Between 45 and 100 percent of the radius from the middle, which keeps the centre free: 67.5
    // to 150 for a radius of 150.
    const [angle, away] = [random() * 2 * Math.PI, radius * (0.45 + random() * 0.55)];
    return {
      name: `spark${index}`,
      x: away * Math.cos(angle),
      y: away * Math.sin(angle),
      bounds: square(14),
      svg: star(0, 0, 6 + random() * 7, '#FFF3CF'),
    };
  });
  // Pieces are animated by name, so the keys must match the names above. Sparks start at 0 and 1
  // by turns, and some are bright while their neighbours are out.
  skeleton(
    name,
    [{ name: 'light', bounds: square(radius), svg: glow(0, 0, radius, radius, color, 0.7) }, ...sparks],
    {
      [name]: {
        seconds: 2.6,
        pieces: {
          light: { alpha: [[0, 0.55], [0.5, 1], [1, 0.55]] }, // prettier-ignore
          ...Object.fromEntries(sparks.map((spark, index) => [spark.name, twinkle(index % 2)])),
        },
      },
    },
  );
}

function drawSnowfall(): void {
  const random = dice(77);
  // start tells how far down a flake is when the loop begins, 0 at the top and 1 at the bottom.
  const flakes = Array.from({ length: 26 }, (_, index) => ({
    name: `flake${index}`,
    x: random() * 760 - 380,
    bounds: square(7),
    svg: circle(0, 0, 2 + random() * 4, '#fff', 'opacity="0.85"'),
    start: random(),
    drift: 30 + random() * 60,
  }));
  const name = 'common_activity_chunjieqian_01';
  skeleton(name, flakes, {
    [name]: {
      seconds: 12,
      pieces: Object.fromEntries(
        flakes.map(({ name: flake, start, drift }) => {
          // The moment the flake reaches the bottom. The limits keep it after 0, and the key 0.005
          // later before 1, so that the times keep rising.
          const turn = Math.min(0.98, Math.max(0.01, 1 - start));
          const y = -800 + 1600 * start;
          // Falls to the bottom, jumps to the top and ends where it began. With start 0.25 and
          // drift 40 it begins at -400, 10 to the side, is at 800 and 40 at time 0.75, back at
          // -800 and 0 at 0.755, and at -400 again at the end.
          return [
            flake,
            { move: [[0, drift * start, y], [turn, drift, 800], [turn + 0.005, 0, -800], [1, drift * start, y]] as const }, // prettier-ignore
          ];
        }),
      ),
    },
  });
}

/** What the god has gathered: more from stage to stage. */
function drawSavings(): void {
  // Stage 1 keeps the last two places of the list, stage 2 the last five and stage 3 all eight.
  // Each place is mirrored, which makes 4, 10 and 16 ingots, and the light grows from 0.5 to 0.9.
  for (const stage of [1, 2, 3]) {
    const name = `common_activity_chunjieqian_04_${stage}`;
    // On both sides of him, the upper ones behind.
    const heap = [
      [112, -74], [168, -62], [220, -48], [138, -34], [190, -22], [100, -4], [156, 0], [212, 6],
    ].filter((_place, index) => stage === 3 || (stage === 2 ? index > 2 : index > 5)).map(([x, y]) => ingot(-x!, y!, 0.8) + ingot(x!, y!, 0.8)).join(''); // prettier-ignore
    skeleton(
      name,
      [
        {
          name: 'light',
          bounds: square(200),
          svg: glow(0, 0, 196, 196, '#FFD27A', 0.3 + 0.2 * stage),
          y: -90,
        },
        { name: 'heap', bounds: [-250, -110, 250, 40], svg: heap, y: 40 },
      ],
      {
        [name]: {
          seconds: 2.2,
          pieces: { light: { scale: [[0, 0.92], [0.5, 1.06], [1, 0.92]] } }, // prettier-ignore
        },
      },
    );
  }
  const coins = Array.from({ length: 10 }, (_, index): Piece => ({
    name: `coin${index}`,
    bounds: [-34, -34, 34, 24],
    svg: ingot(0, 0, 0.8),
  }));
  const name = 'common_activity_chunjieqian_07';
  // Ten ingots burst out of one point while a light flares. Everything ends at alpha 0, so the
  // last moment shows nothing.
  skeleton(
    name,
    [{ name: 'light', bounds: square(200), svg: glow(0, 0, 200, 200, '#FFE7A3', 1), glow: true }, ...coins],
    {
      [name]: {
        seconds: 1.1,
        pieces: {
          light: { scale: [[0, 0.2], [0.4, 1.1], [1, 1]], alpha: [[0, 0], [0.3, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            coins.map(({ name: coin }, index) => {
              // 36 degrees from one ingot to the next, on an ellipse raised by 60. The first flies
              // from 0, 40 to 210, -60 at half time, then sinks to 231, 30 and fades from 0.7 on.
              const angle = (index * Math.PI) / 5;
              const [x, y] = [210 * Math.cos(angle), 170 * Math.sin(angle) - 60];
              return [coin, { move: [[0, 0, 40], [0.5, x, y], [1, x * 1.1, y + 90]], alpha: [[0, 1], [0.7, 1], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

export function drawSpring(): void {
  drawOrnaments();
  // The cottage stands in the middle, its threshold at 866 and so just below the far edge of the
  // snow, and covers the trees behind.
  world.image('cjq_img_bg_png', WIDTH, HEIGHT, sky() + yard() + forest() + at(480, 866, cottage()), 1);
  // Name, width, height and drawing. at() puts each origin halfway across and, for things that
  // stand on it, near the lower edge. The god's origin is in his face, so he is placed at 78:
  // scaled by 0.64 he takes up about 8 to 237 of 246. The tables start at their corner and need no
  // shift.
  for (const [name, width, height, art] of [
    ['jubaopen', 250, 210, at(125, 196, treasureBowl())],
    ['libao', 200, 170, at(100, 156, packets())],
    ['zhuanpan', 184, 206, at(92, 194, turntable(), 0.87)],
    ['nianhuo', 210, 200, at(105, 186, stall())],
    ['tianguan', 190, 246, at(95, 78, fortuneGod(), 0.64)],
    ['zhuozi1', 260, 76, table(260)],
    ['zhuozi2', 520, 76, table(520)],
  ] as const)
    world.image(`cjq_img_${name}_png`, width, height, art);
  world.image('cjq_img_wu_png', 632, 420, room(632, 420));
  for (const [name, text] of [
    ['jbpmldfd', '聚宝盆满啦，大发啦！'],
    ['ysekhqct', '已收获全部财宝'],
  ] as const)
    world.image(`cjq_txt_${name}_png`, 420, 56, words(text, 210, 28, { size: 36, fill: '#FFD27A', stroke: '#3B1E08', width: 9 })); // prettier-ignore
  twinkles('common_activity_chunjieqian_02', 150, C.amber, 11);
  twinkles('common_activity_chunjieqian_03', 110, '#F5978D', 12);
  drawSnowfall();
  drawSavings();
}
