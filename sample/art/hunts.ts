/*
 * Draws the pictures and effects for three scenes: square boards with their prize cells, a snowy
 * village at night, and a forge. Small helpers return SVG text, and the functions that draw a
 * scene pass it to world.image or, together with keyframes, to skeleton. Within a picture the
 * order of joining is the order of painting, so later shapes cover earlier ones. Names and pixel
 * sizes are fixed here, and drawHunts runs the three scenes without passing anything between them.
 */
import {
  C,
  circle,
  glow,
  gradient,
  icon,
  mix,
  path,
  rarities,
  rect,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { dice, house } from './iso.ts';
import { words } from './lettering.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

const BOARD = 672;
/**
 * The stage of a board begins 178 from the edge, which leaves room for one cell of 154 and 24 to
 * spare.
 */
const CELL = 154;

/** The board: a frame, and in the middle a stage with its light. */
function board(top: string, bottom: string, light: string, signs: string): string {
  // Seven starting points 112 apart send one line to the right and one to the left, each shifting
  // 336 sideways over the full height. Together they form a lattice; what runs past the board is
  // cut by its clip path.
  const seams = Array.from({ length: 7 }, (_, index) =>
    path(
      `M${index * 112} 0L${index * 112 + 336} 672M${index * 112} 0L${index * 112 - 336} 672`,
      'none',
      'stroke="#fff" stroke-opacity="0.05" stroke-width="3"',
    ),
  ).join('');
  // The stage spans 178 to 494 on both axes and is thus centred in 672. Its signs and glow are
  // clipped to it, so they may be drawn larger than it is. The frame is inset by 2 because a
  // stroke of width 4 reaches 2 to either side and would otherwise be cut at the edge.
  return (
    `<clipPath id="board">${rect(0, 0, BOARD, BOARD, 32, '#fff')}</clipPath><g clip-path="url(#board)">` +
    gradient(
      [
        [0, top],
        [1, bottom],
      ],
      paint => rect(0, 0, BOARD, BOARD, 32, paint),
    ) +
    seams +
    '</g>' +
    rect(2, 2, BOARD - 4, BOARD - 4, 30, 'none', `stroke="${C.amberEdge}" stroke-width="4"`) +
    rect(178, 178, 316, 316, 24, C.ink950, 'opacity="0.45"') +
    `<clipPath id="stage">${rect(178, 178, 316, 316, 24, '#fff')}</clipPath><g clip-path="url(#stage)">` +
    signs +
    glow(336, 380, 190, 170, light, 0.55) +
    '</g>' +
    rect(180, 180, 312, 312, 22, 'none', `stroke="${C.amber}" stroke-opacity="0.5" stroke-width="2"`)
  );
}

/** Coins and gems on the floor of the treasury. */
function hoard(): string {
  const roll = dice(77);
  // A coin uses three rolls in this order: x, y, then colour. One more roll in here would shift
  // the look of the coins after it.
  const coins = Array.from({ length: 60 }, () => {
    const [x, y] = [190 + roll() * 292, 452 + roll() * 40];
    return (
      `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="13" ry="7" fill="#B56C14"/>` +
      `<ellipse cx="${x.toFixed(0)}" cy="${(y - 3).toFixed(0)}" rx="12" ry="6" fill="${roll() < 0.5 ? '#FFC94F' : '#FFD97E'}"/>`
    );
  }).join('');
  // The mound comes first so that the coins lie on it. It reaches down to 534, and the stage clip
  // in board cuts it at 494.
  return `<ellipse cx="336" cy="490" rx="170" ry="44" fill="#8A5A16"/>${coins}`;
}

function wheelSigns(): string {
  // Sixteen steps of 22.5 degrees make a full circle around 336, 380, the same centre as the glow
  // in board. A ray is 300 long and is trimmed by the stage clip.
  const rays = Array.from({ length: 16 }, (_, ray) =>
    path(
      'M0 0L-26 -300H26Z',
      C.amberLight,
      `opacity="0.1" transform="translate(336 380) rotate(${ray * 22.5})"`,
    ),
  ).join('');
  return rays;
}

/** The place of a prize: plain, fine, or precious. */
function cell(kind: number): string {
  // Kinds 0, 1 and 2 pick entries 2, 3 and 6 of rarities. Another number finds no entry, and the
  // destructuring throws.
  const { plate, light, dark } = rarities[[2, 3, 6][kind]!]!;
  // Kind 2 has fixed colours for its face and takes just the rim colour from rarities.
  const [top, bottom] =
    kind === 2 ? ['#5B4A2A', '#2B3340'] : [mix(plate, C.ink700, 0.35), mix(dark, C.ink900, 0.25)];
  // Three plates lie on top of each other. The middle one shows as a rim 3 wide all round; the
  // dark one below shows 2 at the top and sides but 4 at the bottom, which gives the cell some
  // thickness.
  return (
    rect(0, 0, CELL, CELL, 22, C.ink950, 'opacity="0.6"') +
    rect(2, 2, CELL - 4, CELL - 6, 20, light) +
    gradient(
      [
        [0, top],
        [1, bottom],
      ],
      paint => rect(5, 5, CELL - 10, CELL - 12, 17, paint),
    ) +
    path(`M5 90L90 5H22Q5 5 5 22Z`, '#fff', 'opacity="0.07"') +
    glow(77, 58, 62, 52, light, 0.35) +
    (kind === 2 ? rhombus(20, 16, 16, C.amberLight) + rhombus(134, 16, 16, C.amberLight) : '')
  );
}

/**
 * The halo of a cell at a given strength. All three opacities scale with it: at 0.3 the outer
 * stroke has 0.105, the filling 0.09 and the inner stroke 0.3. Inside board and cell the name
 * light means a colour instead, which hides this function there.
 */
const light = (strength: number): string =>
  rect(-2, -2, CELL + 4, CELL + 4, 24, 'none', `stroke="${C.amberLight}" stroke-opacity="${0.35 * strength}" stroke-width="12"`) +
  rect(4, 4, CELL - 8, CELL - 8, 20, '#FFF3CF', `fill-opacity="${0.3 * strength}" stroke="#FFF3CF" stroke-opacity="${strength}" stroke-width="7"`); // prettier-ignore

function drawBoards(): void {
  world.image('xydb_img_ditu_png', BOARD, BOARD, board('#2D5560', '#15303A', C.amber, hoard()));
  world.image('newactivity_img_zpdt_png', BOARD, BOARD, board('#5A3A7E', '#2A1B44', '#C2A3F0', wheelSigns()));
  world.image(
    'newactivity_img_lczp_png',
    300,
    80,
    words('累充转盘', 150, 40, { size: 48, fill: '#FFF3CF', width: 8 }),
  );
  for (const kind of [0, 1, 2]) world.image(`xydb_img_gezi${kind + 1}_png`, CELL, CELL, cell(kind));
  // Number 1 is the brightest, and 2 and 3 fade to 0.6 and 0.3.
  for (const [index, strength] of [1, 0.6, 0.3].entries())
    world.image(`xydb_img_guang${index + 1}_png`, CELL, CELL, light(strength));
  world.image('xydb_btn_anniushang_png', 40, 40, icon('treasure-map', 2, 2, 36, '#FFFFFF'));
  world.image('xydb_btn_anniuxia_png', 40, 40, icon('open-treasure-chest', 2, 2, 36, C.amberText));
  const spark = (x: number, y: number) => rhombus(x, y, 14, '#FFF3CF') + circle(x, y, 2, '#fff');
  // The two pairs of sparks take turns: one peaks at 0.25 and is gone by 0.5, when two begins its
  // rise to 0.75. First and last keyframes are equal, so the cycle can repeat without a jump.
  skeleton(
    'common_tswpguang',
    [
      { name: 'light', bounds: [-64, -64, 64, 64], svg: glow(0, 0, 62, 62, C.amber, 0.9), glow: true },
      { name: 'one', bounds: [-60, -60, 60, 60], svg: spark(-44, -30) + spark(40, 26), glow: true },
      { name: 'two', bounds: [-60, -60, 60, 60], svg: spark(42, -38) + spark(-36, 34), glow: true },
    ],
    {
      common_tswpguang: {
        seconds: 2,
        pieces: {
          light: { alpha: [[0, 0.25], [0.5, 0.6], [1, 0.25]] }, // prettier-ignore
          one: { alpha: [[0, 0], [0.25, 1], [0.5, 0], [1, 0]] }, // prettier-ignore
          two: { alpha: [[0, 0], [0.5, 0], [0.75, 1], [1, 0]] }, // prettier-ignore
        },
      },
    },
  );
}

// ---- The village of the spring festival

/** Where the way turns; the figure runs through these points. */
const way = [
  [485, 266], [558, 305], [607, 340], [555, 379], [470, 411], [366, 463],
  [229, 404], [162, 372], [114, 327], [188, 305], [251, 272], [352, 229],
] as const; // prettier-ignore

const lantern = (x: number, y: number, size: number): string =>
  `<g transform="translate(${x} ${y}) scale(${size})">` +
  glow(0, 0, 44, 44, '#FF9C4A', 0.6) +
  path('M0 -34V-20', 'none', 'stroke="#5E3517" stroke-width="3"') +
  `<ellipse cx="0" cy="0" rx="21" ry="18" fill="#C23A3A"/><ellipse cx="-5" cy="-2" rx="10" ry="15" fill="#E8604F"/>` +
  rect(-11, -21, 22, 5, 2, C.amber) +
  rect(-11, 16, 22, 5, 2, C.amber) +
  path('M-4 21V36M0 21V40M4 21V36', 'none', `stroke="${C.amber}" stroke-width="2"`) +
  '</g>';

function plaza(): string {
  // Z closes the line, so the last point leads back to the first.
  const line = `M${way.map(point => point.join(' ')).join('L')}Z`;
  // Points 2, 5, 8 and 11, counted from 0, get the large red and gold tile, the others a plain
  // one. The plain top is raised by 2, which leaves a darker edge below it.
  const tiles = way.map(([x, y], index) =>
    index % 3 === 2
      ? rhombus(x, y, 74, '#B5321F') + rhombus(x, y, 62, C.amber) + rhombus(x, y, 40, '#FFE7A3')
      : rhombus(x, y, 60, '#8C7A5C') + rhombus(x, y - 2, 54, '#EFE0C0'),
  );
  const roll = dice(5);
  const footprints = Array.from({ length: 50 }, () => {
    const [x, y] = [60 + roll() * 600, 150 + roll() * 440];
    return `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="${(6 + roll() * 16).toFixed(0)}" ry="4" fill="#B9CDD6" opacity="0.5"/>`;
  }).join('');
  // Read the transform from right to left: the foot of the tower at 360, 352 moves to the origin,
  // everything shrinks to 0.66, and the foot lands at 360, 372. The shapes can therefore keep
  // their full-size coordinates.
  const tower =
    '<g transform="translate(360 372) scale(0.66) translate(-360 -352)">' +
    `<ellipse cx="360" cy="352" rx="66" ry="26" fill="#8FA9B5"/>` +
    path('M310 350L322 322H398L410 350Z', '#D9C8A8') +
    path('M360 322H398L410 350H360Z', '#B8A78A') +
    path('M352 322V210H368V322Z', '#7A4A2A') +
    path('M296 226Q360 204 424 226L418 234Q360 214 302 234Z', '#B4532B') +
    lantern(312, 266, 0.9) +
    lantern(408, 266, 0.9) +
    lantern(360, 276, 1.25) +
    '</g>';
  // The way is stroked twice, 46 wide and then 38, which leaves a darker border of 4 on either
  // side. The first pass also fills the ground inside the loop.
  return (
    '<ellipse cx="360" cy="372" rx="420" ry="318" fill="#C9DCE4"/><ellipse cx="360" cy="366" rx="404" ry="300" fill="#E9F3F6"/>' +
    footprints +
    path(line, '#DCE9EE', 'stroke="#A08F6E" stroke-width="46" stroke-linejoin="round"') +
    path(line, 'none', 'stroke="#D9C8A8" stroke-width="38" stroke-linejoin="round"') +
    tiles.join('') +
    glow(360, 300, 190, 120, '#FFB25A', 0.45) +
    tower
  );
}

function night(): string {
  const roll = dice(2020);
  // toFixed returns text, and the leading plus turns it back into a number for circle. Some stars
  // may fall as low as 760, where the hills painted later cover them.
  const stars = Array.from({ length: 90 }, () =>
    circle(+(roll() * 960).toFixed(0), +(roll() * 760).toFixed(0), 1 + roll() * 2, '#FFF3CF', `opacity="${(0.3 + roll() * 0.6).toFixed(2)}"`),
  ).join(''); // prettier-ignore
  const rocket = (x: number, y: number, size: number, color: string) =>
    glow(x, y, size * 1.2, size * 1.2, color, 0.35) +
    Array.from({ length: 18 }, (_, ray) => {
      // Eighteen rays of 20 degrees close the circle. For the rocket at 250, 520 with size 74, ray
      // 0 runs from about x 276 to 317 and ends in a dot at 324.
      const angle = (ray * Math.PI) / 9;
      const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
      return (
        path(`M${x + dx * size * 0.35} ${y + dy * size * 0.35}L${x + dx * size * 0.9} ${y + dy * size * 0.9}`, 'none', `stroke="${color}" stroke-width="4" stroke-linecap="round"`) +
        circle(x + dx * size, y + dy * size, 4, '#FFF3CF')
      );
    }).join(''); // prettier-ignore
  return (
    gradient(
      [
        [0, '#1A1440'],
        [0.35, '#5A2A55'],
        [0.5, '#B5534A'],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) +
    stars +
    rocket(250, 520, 74, '#FFD27A') +
    rocket(560, 470, 56, '#FF9C86') +
    rocket(420, 590, 40, '#9FE3EE') +
    path('M0 720Q160 620 330 690T640 660T960 700V1600H0Z', '#6E7FA6') +
    path('M0 790Q220 700 470 760T960 750V1600H0Z', '#A9BED0') +
    path('M0 900Q300 820 560 860T960 850V1600H0Z', '#D3E2E9')
  );
}

/**
 * The order sets the number in the picture names: red becomes 1 and teal 4.
 */
const roofs = ['red', 'orange', 'purple', 'teal'] as const;

/** Snow lies on the sunny side of the roof, and a lantern hangs at the door. */
const cottage = (roof: (typeof roofs)[number]): string =>
  `<g transform="translate(47 66) scale(0.8)">${house(0, 0, 1, 1, 34, roof, { door: true, chimney: roof !== 'red' })}` +
  path('M-26 -60L26 -35L12 -8Q6 -17 0 -13Q-6 -23 -13 -20Q-19 -29 -26 -26Q-32 -35 -38 -33Z', '#F4FAFC') +
  lantern(30, 8, 0.42) +
  '</g>';

/** The smithy at night: fire in the hearth, and the anvil before it. */
function smithy(): string {
  // Odd rows shift left by 30, half the spacing of 60, so the joints alternate. Twelve bricks
  // reach beyond 672 even when shifted, and the last row ends at 190, just above the floor at 196.
  const bricks = Array.from({ length: 5 }, (_, row) =>
    Array.from({ length: 12 }, (__, index) =>
      rect(index * 60 - (row % 2) * 30, row * 38 + 4, 56, 34, 5, index % 3 ? '#23414C' : '#294B57'),
    ).join(''),
  ).join('');
  // The foot stands on the floor line at 196 and all other points scale with the height. A height
  // of 100 at x 300 gives a foot from 264 to 336 and a tip at 294, 96.
  const flame = (x: number, height: number, color: string) =>
    path(
      `M${x - height * 0.36} 196Q${x - height * 0.5} ${196 - height * 0.5} ${x - height * 0.06} ${196 - height}Q${x + height * 0.02} ${196 - height * 0.6} ${x + height * 0.24} ${196 - height * 0.72}Q${x + height * 0.5} ${196 - height * 0.3} ${x + height * 0.36} 196Z`,
      color,
    );
  // Flames go from large and dark to small and bright, so the hot core stays visible. The tallest
  // tip is at 72, below the top of the opening at 50.
  const hearth = (x: number) =>
    path(`M${x - 92} 200V110Q${x - 92} 34 ${x} 34Q${x + 92} 34 ${x + 92} 110V200Z`, '#8FA9B5') +
    path(`M${x - 76} 200V112Q${x - 76} 50 ${x} 50Q${x + 76} 50 ${x + 76} 112V200Z`, '#2A1410') +
    flame(x - 30, 92, '#C9491F') +
    flame(x + 32, 100, '#C9491F') +
    flame(x, 124, '#F07B2C') +
    flame(x - 6, 82, '#FFC94F') +
    flame(x + 4, 46, '#FFF3CF') +
    glow(x, 150, 190, 130, '#FF9C4A', 0.6);
  // The places mirror each other around 336, at distances of 240 and 204, and stay clear of the
  // hearth, which spans 244 to 428.
  const tools = [96, 132, 540, 576]
    .map(
      (x, index) =>
        rect(x - 4, 60, 8, 78, 4, '#7A4A2A') +
        (index % 2 ? rect(x - 17, 50, 34, 22, 5, '#A9BEC8') : path(`M${x - 14} 54Q${x} 30 ${x + 14} 54L${x + 8} 76H${x - 8}Z`, '#A9BEC8')),
    )
    .join(''); // prettier-ignore
  const anvil =
    '<ellipse cx="336" cy="250" rx="120" ry="14" fill="#0B1A21" opacity="0.55"/>' +
    path('M290 250L302 218H370L382 250Z', '#3B4B55') +
    path('M302 218L312 196H360L370 218Z', '#4D606B') +
    path('M226 172H430V196H384Q372 200 360 200H312Q290 200 276 192Q250 186 226 172Z', '#6F838D') +
    path('M226 168H430V178H232Z', '#DCE6E9');
  return (
    `<clipPath id="smithy">${rect(0, 0, 672, 264, 20, '#fff')}</clipPath><g clip-path="url(#smithy)">` +
    rect(0, 0, 672, 264, 0, '#1B3843') +
    bricks +
    rect(0, 196, 672, 68, 0, '#152B34') +
    rect(0, 196, 672, 5, 0, '#3B6B78') +
    tools +
    hearth(336) +
    anvil +
    '</g>'
  );
}

/** Its top, from where the hammer's animation stands. */
const ANVIL = -140;

/** Where suits are forged. */
function drawForge(): void {
  world.image('taozhuang_img_duanzao_png', 672, 264, smithy());
  world.image('taozhuang_img_zhuangbei_png', 96, 96, icon('breastplate', 8, 8, 80, C.textFaint));
  // The sparks wait in one spot on the anvil and differ in size and colour. Their names are used
  // again below to attach a motion to each.
  const sparks = Array.from({ length: 12 }, (_, index) => ({
    name: `spark${index}`,
    y: ANVIL,
    bounds: [-10, -10, 10, 10] as const,
    svg: circle(0, 0, 4 + (index % 3) * 2, index % 2 ? '#FFD27A' : '#FF9C4A'),
    glow: true,
  }));
  // Shares of the 1.4 seconds at which the hammer lands; hammer, light and sparks all take their
  // timing from here. Keyframes must keep rising, so blows need more than 0.18 between them, and
  // the last must stay below 0.82 because its sparks go on for 0.18.
  const blow = [0.2, 0.5, 0.8];
  skeleton(
    'common_tjjt',
    [
      { name: 'light', y: ANVIL, bounds: [-220, -110, 220, 110], svg: glow(0, 0, 216, 106, '#FFB25A', 1), glow: true },
      ...sparks,
      {
        name: 'hammer',
        x: 110,
        y: ANVIL + 12,
        bounds: [-60, -150, 60, 20],
        svg: rect(-6, -110, 12, 120, 5, '#7A4A2A') + rect(-44, -142, 88, 46, 10, '#8FA9B5') + rect(-44, -142, 88, 16, 8, '#DCE6E9'),
      },
    ],
    {
      common_tjjt: {
        seconds: 1.4,
        pieces: {
          hammer: {
            turn: [[0, 10], ...blow.flatMap(at => [[at - 0.08, 24], [at, -62], [at + 0.1, 10]] as const), [1, 10]],
            alpha: [[0, 1], [0.9, 1], [1, 0]],
          },
          light: { alpha: [[0, 0.2], ...blow.flatMap(at => [[at - 0.01, 0.3], [at, 1], [at + 0.14, 0.3]] as const), [1, 0]] },
          ...Object.fromEntries(
            sparks.map(({ name }, index) => {
              // Sparks are dealt out in turn, four to a blow: 0, 3, 6 and 9 fly at 0.2.
              const at = blow[index % 3]!;
              // The angles run from 189 to 337.5 degrees. Since y grows downwards, the sine is
              // negative throughout and the sparks fly upwards.
              const angle = Math.PI * (1.05 + (index / 12) * 0.9);
              const [x, y] = [180 * Math.cos(angle), 130 * Math.sin(angle)];
              // A spark stays unseen at the anvil until its blow, flies out, then drops by 70
              // while it fades. Spark 6 goes straight up to -130 and falls back to -60. The last
              // keyframe holds it there, invisible, until the end.
              return [
                name,
                {
                  move: [[0, 0, 0], [at, 0, 0], [at + 0.1, x, y], [at + 0.18, x * 1.3, y + 70], [1, x * 1.3, y + 70]],
                  alpha: [[0, 0], [at - 0.01, 0], [at, 1], [at + 0.18, 0], [1, 0]],
                },
              ];
            }),
          ),
        },
      },
    },
  ); // prettier-ignore
}

function drawVillage(): void {
  world.image('chunjie_bg_yewan_png', 960, 1600, night(), 1);
  world.image('chunjie_img_guangchang_png', 720, 700, plaza());
  for (const [index, roof] of roofs.entries())
    world.image(`chunjie_img_fangzi${index + 1}_png`, 100, 100, cottage(roof));
  // Eight stars 45 degrees apart on a circle of radius 74, large and small in turn.
  const orbit = Array.from({ length: 8 }, (_, index) => {
    const angle = (index * Math.PI) / 4;
    const [x, y] = [74 * Math.cos(angle), 74 * Math.sin(angle)];
    return star(x, y, index % 2 ? 8 : 13, index % 2 ? '#FFF3CF' : C.amber);
  }).join('');
  // The rays make one full turn in 8 seconds while the light swells twice. 360 degrees looks the
  // same as 0, so the repeat shows no seam.
  skeleton(
    'common_activity_chunjieqian_06',
    [
      { name: 'light', bounds: [-100, -100, 100, 100], svg: glow(0, 0, 98, 98, C.amber, 0.85) },
      { name: 'rays', bounds: [-90, -90, 90, 90], svg: orbit },
    ],
    {
      common_activity_chunjieqian_06: {
        seconds: 8,
        pieces: {
          light: { alpha: [[0, 0.5], [0.25, 1], [0.5, 0.5], [0.75, 1], [1, 0.5]] }, // prettier-ignore
          rays: { turn: [[0, 0], [1, 360]] }, // prettier-ignore
        },
      },
    },
  );
  const sparks = Array.from({ length: 16 }, (_, index) => ({
    name: `spark${index}`,
    bounds: [-14, -14, 14, 14] as const,
    svg: circle(0, 0, 6 + (index % 3) * 2, ['#FFD27A', '#FF9C86', '#9FE3EE', '#FFF3CF'][index % 4]!),
    glow: true,
  }));
  skeleton(
    'common_activity_chunjieqian_05',
    [
      { name: 'flash', bounds: [-200, -200, 200, 200], svg: glow(0, 0, 196, 196, '#FFE7A3', 1), glow: true },
      ...sparks,
      {
        name: 'sign',
        bounds: [-120, -60, 120, 60],
        svg: words('中奖', 0, 0, { size: 72, fill: '#FFF3CF', stroke: '#861F26', width: 14 }),
      },
    ],
    {
      common_activity_chunjieqian_05: {
        seconds: 1.3,
        pieces: {
          flash: { scale: [[0, 0.1], [0.2, 1.1], [1, 1.3]], alpha: [[0, 0.9], [0.3, 0.8], [1, 0]] }, // prettier-ignore
          sign: { scale: [[0, 0.2], [0.2, 1.25], [0.3, 1], [1, 1]], alpha: [[0, 0], [0.1, 1], [0.85, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            sparks.map(({ name }, index) => {
              // Steps of 22.5 degrees spread the sparks all round, and the reach cycles through
              // 150, 195 and 240 so that they do not form a plain ring.
              const [angle, reach] = [(index * Math.PI) / 8, 150 + (index % 3) * 45];
              const [x, y] = [reach * Math.cos(angle), reach * Math.sin(angle)];
              // A spark covers 85 percent of its way in the first half, then slows and sinks by
              // 50. Spark 4 heads straight down with a reach of 195: it is at about 166 halfway
              // and ends at 245, fading from 0.6 on.
              return [name, { move: [[0, 0, 0], [0.5, x * 0.85, y * 0.85], [1, x, y + 50]], alpha: [[0, 1], [0.6, 1], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

export function drawHunts(): void {
  drawBoards();
  drawVillage();
  drawForge();
}
