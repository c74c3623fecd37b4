/*
 * Draws an evening lake, two people who fish in it, three creels, the life on the water and a sign
 * that announces the start. Small helpers return SVG text; scenery() joins it into one background,
 * while the moving things become lists of pieces with animations keyed by piece name. For the two
 * who fish, pieces() and fishing() both work from the same Stance in full size, and drawFishing()
 * then shrinks both results by one scale. Piece names are the link between art and motion, so a
 * name changed in one list must change in the other. Nothing is handed on until drawFishing() is
 * called.
 */
import { C, circle, glow, gradient, mix, path, rect, stroke } from '../../tools/art/svg.ts';
import { at, crowd, grove } from './city.ts';
import { mirror, part, pieces as piecesOf, put, type Figure } from './figures.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { resized, skeleton, type Animation, type Motion, type Piece } from './skeletons.ts';
import { angler, RODS_GRIP, type Garb } from './travellers.ts';
import { world } from './world.ts';

// A lake in the evening, with a jetty for each of those who fish in it. The screen shows the middle 720 × 1056.

const [WIDTH, HEIGHT] = [960, 1400];
/**
 * Half of what the picture has beyond the screen: (960 - 720) / 2 = 120 and (1400 - 1056) / 2 =
 * 172. Places given on the screen, such as the jetties, need these added; the lilies and reeds are
 * already in picture coordinates.
 */
const [LEFT, TOP] = [120, 172];
const SHORE = TOP + 226;

/** Where the rivals stand, on the screen; those on the left look to the right. */
const jetties = [
  [138, 400, 1],
  [582, 444, -1],
  [132, 624, 1],
  [588, 664, -1],
] as const;

/**
 * SVG applies the transforms from right to left. With `translate(x y) scale(side 1)` the art is
 * first mirrored about its own x = 0 and then moved, so a mirrored jetty still stands at (x, y).
 */
const group = (transform: string, art: string) => `<g transform="${transform}">${art}</g>`;
/**
 * `more` is put into the tag as it is, so it must be whole attributes. The ring relies on this:
 * its fill is 'none' and its stroke comes in through `more`.
 */
const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;

// ---- The lake

const sky =
  gradient(
    [
      [0, '#1D4656'],
      [0.55, '#C98764'],
      [1, '#FBD79A'],
    ],
    paint => rect(0, 0, WIDTH, SHORE, 0, paint),
  ) +
  glow(610, SHORE - 40, 340, 190, '#FFF1CF', 0.85) +
  circle(610, SHORE - 46, 46, '#FFF6DE') +
  [
    [180, 150, 1],
    [690, 104, 1.3],
    [420, 226, 0.8],
  ]
    .map(([x, y, scale]) =>
      group(
        `translate(${x} ${y}) scale(${scale})`,
        path('M-90 0Q-84 -22 -54 -20Q-40 -44 -6 -34Q22 -52 44 -26Q84 -28 92 0Z', '#FFE2B8', 'opacity="0.5"'),
      ),
    )
    .join('');

/**
 * Both ridges close along SHORE, where water() begins, so no gap shows between land and lake. The
 * paler, further ridge is painted first.
 */
const hills =
  path(
    `M0 ${SHORE}V300L90 250L190 310L320 236L450 318L560 280L700 326L820 246L960 312V${SHORE}Z`,
    '#8E7C80',
  ) + path(`M0 ${SHORE}V344L130 306L260 356L400 320L560 366L720 330L860 372L960 340V${SHORE}Z`, '#5B7277');

/**
 * Paints from SHORE down to HEIGHT. The reflected ridge follows the near hills at the same x but
 * flatter: at x = 130 the hill rises 398 - 306 = 92 and its reflection reaches down 74. Both loops
 * draw from one `random`, so one more call in the first changes every ripple of the second.
 */
function water(): string {
  const random = dice(23);
  let art = gradient(
    [
      [0, '#F3C48C'],
      [0.12, '#9FB5A5'],
      [0.34, '#4E959C'],
      [0.7, '#2B6E7B'],
      [1, '#1B4A58'],
    ],
    paint => rect(0, SHORE, WIDTH, HEIGHT - SHORE, 0, paint),
  );
  // The hills and the sun, upside down.
  art += path(
    `M0 ${SHORE}V${SHORE + 44}L130 ${SHORE + 74}L260 ${SHORE + 36}L400 ${SHORE + 66}L560 ${SHORE + 26}L720 ${SHORE + 58}L860 ${SHORE + 22}L960 ${SHORE + 50}V${SHORE}Z`,
    '#476B70',
    'opacity="0.28"',
  );
  // The sun's path of light, centred on x = 610 like the sun itself. Going down, the strips grow
  // wider and thicker while the opacity falls from 0.8 to 0.8 - 25 * 0.028 = 0.10, so the light
  // fades out before it gets to the pier.
  for (let i = 0; i < 26; i++) {
    const y = SHORE + 8 + i * 15 + random() * 8;
    const reach = 26 + i * 3.2 + random() * 46;
    art += ellipse(
      610 + (random() - 0.5) * 44,
      y,
      reach,
      2.2 + i * 0.13,
      '#FFF1CF',
      `opacity="${(0.8 - i * 0.028).toFixed(2)}"`,
    );
  }
  // Squaring depth crowds the ripples towards the shore, where they are also shorter, thinner and
  // fainter, and that makes the water look flat and far. A depth of 0.5 gives y = 408 + 0.25 *
  // 1002 = 658.5 and a length of 44. Every third ripple is dark. The opacity is slipped in by
  // replacing the end of the tag, so it is lost if stroke() ever stops ending in '/>'.
  for (let i = 0; i < 150; i++) {
    const depth = random();
    const y = SHORE + 10 + depth * depth * (HEIGHT - SHORE);
    const x = random() * WIDTH;
    const length = 14 + depth * 60;
    art += stroke(
      `M${x.toFixed(0)} ${y.toFixed(0)}q${length / 4} ${-2 - depth * 4} ${length / 2} 0t${length / 2} 0`,
      i % 3 ? '#BFE3DC' : '#17424F',
      1.4 + depth * 2,
    ).replace('/>', ` opacity="${(0.16 + depth * 0.16).toFixed(2)}"/>`);
  }
  return art;
}

/**
 * (x, y) is close to the foot of the post, which ends 4 below y; the lamp hangs from 64 to 92
 * above. The glow comes first, so that post and lamp stay sharp over it.
 */
const lantern = (x: number, y: number) =>
  glow(x, y - 74, 74, 74, '#FFD27A', 0.75) +
  rect(x - 3, y - 70, 6, 74, 2, '#5A3A22') +
  path(`M${x - 12} ${y - 92}H${x + 12}L${x + 9} ${y - 64}H${x - 9}Z`, '#FFE7A3') +
  path(`M${x + 2} ${y - 92}H${x + 12}L${x + 9} ${y - 64}H${x + 2}Z`, '#F5B13D') +
  path(`M${x - 16} ${y - 92}L${x} ${y - 104}L${x + 16} ${y - 92}Z`, '#4A2F1C') +
  rect(x - 11, y - 65, 22, 5, 2, '#4A2F1C');

/** Planks from the shore to where somebody stands; drawn for the left side. */
const jetty = (x: number, y: number, side: number) =>
  group(
    `translate(${x} ${y}) scale(${side} 1)`,
    ellipse(-40, 34, 150, 13, '#12313C', 'opacity="0.45"') +
      [-190, -110, -30, 46]
        .map(post => rect(post, 4, 12, 34, 3, '#4A2F1C') + rect(post, 4, 5, 34, 2, '#6B4A30'))
        .join('') +
      path('M-330 -22H62L72 12H-330Z', '#A87343') +
      Array.from({ length: 13 }, (_, i) =>
        path(`M${-326 + i * 31} -22h27l1.6 34h-28Z`, ['#BE8650', '#B17A47', '#C79260'][i % 3]!),
      ).join('') +
      path('M-330 12H72V21H-330Z', '#6E4626') +
      lantern(-88, -10),
  );

/**
 * Placed by the middle of the leaf. The light upper half is laid over the full leaf and both leave
 * the same wedge open on the right; the flower comes last, over the leaf.
 */
const lily = (x: number, y: number, scale: number, hasFlower = false) =>
  group(
    `translate(${x} ${y}) scale(${scale})`,
    ellipse(3, 5, 34, 13, '#12313C', 'opacity="0.35"') +
      path(
        'M0 0L32 -6C36 8 18 14 0 14C-20 14 -34 6 -34 -1C-34 -9 -18 -14 0 -14C10 -14 20 -12 26 -10Z',
        '#4F8F5E',
      ) +
      path('M0 0L26 -10C20 -12 10 -14 0 -14C-18 -14 -34 -9 -34 -1C-24 -8 -12 -6 0 0Z', '#7DB668') +
      (hasFlower
        ? path(
            'M-10 -6C-18 -18 -8 -24 -4 -16C-4 -28 6 -28 6 -16C12 -24 20 -16 12 -6Q2 0 -10 -6Z',
            '#F7B9C4',
          ) + path('M0 -6C-4 -16 6 -18 6 -8Z', '#FFF1CF')
        : ''),
  );

/**
 * Rows are foot, height and lean; heights are negative because y grows downwards. The fourth row
 * runs from (14, 0) to (14 + 8, -164), with its control point halfway at (18, -82), so the stalk
 * leans without bending. Odd rows get the darker green and a brown head that starts 12 above the
 * tip.
 */
const reeds = (x: number, y: number, scale: number) =>
  group(
    `translate(${x} ${y}) scale(${scale})`,
    [
      [-36, -110, -10],
      [-20, -150, -4],
      [-4, -128, 4],
      [14, -164, 8],
      [30, -118, 16],
      [44, -90, 22],
    ]
      .map(
        ([from, height, lean], index) =>
          stroke(
            `M${from} 0Q${from! + lean! / 2} ${height! / 2} ${from! + lean!} ${height}`,
            index % 2 ? '#3F7552' : '#5E9463',
            6,
          ) + (index % 2 ? rect(from! + lean! - 5, height! - 12, 10, 34, 5, '#7A4A2A') : ''),
      )
      .join(''),
  );

/** The player's own place, seen from behind. */
const [PIER, SLOPE] = [1036, 0.2];
/**
 * Half the width of the pier at a height in the picture: 166 at its far end, y = 1036, and 166 +
 * 364 * 0.2 = 238.8 at the lower edge, y = 1400. All boards take their corners from here, which
 * keeps their ends on one straight line.
 */
const halfPier = (y: number) => 166 + (y - PIER) * SLOPE;
/**
 * A trapezium around x = 0, with `from` as its far, narrower edge and `to` as the near one.
 */
const board = (from: number, to: number, fill: string, more = '') =>
  path(`M${-halfPier(from)} ${from}H${halfPier(from)}L${halfPier(to)} ${to}H${-halfPier(to)}Z`, fill, more);
/**
 * Drawn around x = 0 with y already in picture coordinates, hence 480, half of WIDTH, and 0.
 * Planks are 28 deep and start every 32, so 4 of the darker base shows between them. The twelfth
 * ends at 1036 + 352 + 28 = 1416, past the lower edge, which leaves no bare strip there.
 */
const pier = at(
  480,
  0,
  board(PIER + 8, HEIGHT, '#12313C', 'opacity="0.45" transform="translate(0 16)"') +
    board(PIER, HEIGHT, '#7B5230') +
    Array.from({ length: 12 }, (_, i) =>
      board(PIER + i * 32, PIER + i * 32 + 28, ['#C08A55', '#B37D4A', '#CB9866'][i % 3]!),
    ).join('') +
    [-1, 1]
      .map(side =>
        group(
          `scale(${side} 1)`,
          rect(156, PIER - 26, 24, 74, 5, '#6B4A30') + rect(156, PIER - 26, 9, 74, 4, '#8A6342'),
        ),
      )
      .join('') +
    lantern(-168, PIER - 22),
);

/**
 * The order is that of painting, from far to near: the trees must come before the jetties that
 * start at the shore, and the pier last because it is closest to the player.
 */
const scenery = (): string =>
  sky +
  hills +
  water() +
  group('', crowd([...grove(WIDTH, SHORE - 40, SHORE + 4, 74, 61)])) +
  jetties.map(([x, y, side]) => jetty(LEFT + x, TOP + y, side)).join('') +
  lily(330, 760, 1, true) +
  lily(392, 784, 0.8) +
  lily(640, 590, 0.7) +
  lily(690, 1000, 1.1) +
  lily(300, 1030, 1.2, true) +
  lily(742, 1022, 0.8, true) +
  reeds(70, 1130, 1.3) +
  reeds(150, 1170, 1) +
  reeds(880, 1150, 1.35) +
  reeds(806, 1190, 0.9) +
  pier;

// ---- Those who fish

const straw = '#E3B96B';
/** From below for those who face us, from above for those who don't. */
const hat = (isBehind: boolean) =>
  isBehind
    ? ellipse(0, -38, 92, 34, mix(straw, '#000000', 0.18)) +
      ellipse(0, -46, 90, 32, straw) +
      path('M-46 -50C-46 -112 46 -112 46 -50Q0 -34 -46 -50Z', '#F0CE8A') +
      path('M-47 -56Q0 -38 47 -56L46 -44Q0 -26 -46 -44Z', '#B5432F') +
      path('M8 -94C40 -92 46 -70 46 -50Q30 -44 18 -43Z', mix(straw, '#000000', 0.12))
    : path('M-92 -30Q0 -74 92 -30Q60 -14 0 -22Q-60 -14 -92 -30Z', mix(straw, '#000000', 0.2)) +
      path('M-92 -32Q-70 -52 -46 -54C-44 -118 44 -118 46 -54Q70 -52 92 -32Q0 -66 -92 -32Z', straw) +
      path('M-47 -62Q0 -78 47 -62L47 -52Q0 -68 -47 -52Z', '#B5432F') +
      path('M14 -100C36 -96 44 -80 46 -54Q70 -52 92 -32Q60 -46 30 -50Z', mix(straw, '#000000', 0.12));

/**
 * The origin is the grip: 40 of handle lie below it and the tip is `length` above, so turning the
 * art about its origin swings the rod in the hand. The thick part ends at 40 % of the length. A
 * negative length would write two minus signs in a row and break the path.
 */
const rodArt = (length: number) =>
  stroke(`M0 40L0 -${length * 0.4}`, '#7A4A2A', 11) +
  stroke(`M0 -${length * 0.4}L0 -${length}`, '#B77A3C', 6) +
  circle(9, 6, 12, '#5F6E73') +
  circle(9, 6, 6, '#C9D3D6');
/**
 * The origin is the middle of the ball; its upper half is red and the small mast rises to -22.
 */
const float =
  circle(0, 0, 12, '#FFF6E6') +
  path('M-12 0A12 12 0 0 1 12 0Z', '#E5402B') +
  rect(-2, -22, 4, 12, 2, '#3A2418');
const ring = ellipse(0, 0, 44, 13, 'none', 'stroke="#E9F6F4" stroke-width="4"');
/**
 * The fish looks to the left, with its eye at x = -28 and its tail at x = 58. Turns and mirrored
 * copies elsewhere count on that.
 */
const fishArt = (body: string, belly: string) =>
  path('M-44 0C-30 -24 14 -26 36 -4L58 -22Q52 0 58 20L36 4C14 24 -30 22 -44 0Z', body) +
  path('M-44 0C-30 22 14 24 36 4Q0 12 -44 0Z', belly) +
  path('M-4 -20Q8 -38 24 -16Z', body) +
  circle(-28, -4, 4.5, '#FFF') +
  circle(-29, -4, 2.5, '#1D1510');
/**
 * The drops rise from y = 0, so when the piece is scaled it grows up out of the water instead of
 * spreading around a middle.
 */
const splash = path(
  'M-4 0C-8 -24 -22 -30 -26 -34C-14 -34 0 -26 4 0ZM8 0C10 -30 20 -40 28 -46C28 -30 22 -12 18 0ZM-20 0C-28 -14 -38 -16 -44 -16C-36 -8 -30 -2 -26 0Z',
  '#E9F6F4',
  'opacity="0.85"',
);

/**
 * Places are measured from the figure's own origin in its full size, before drawFishing() applies
 * the scale. The side of `tip` must agree with isBehind: left, below zero, for who faces us and
 * right for who looks away, since handsOf() picks the side by isBehind and fishing() by the sign
 * of tip[0].
 */
interface Stance {
  garb: Garb;
  isBehind: boolean;
  /** The end of the rod when it is held out, and the float on the water. */
  tip: readonly [number, number];
  /**
   * Also the origin of the line, ring, splash and fish, so a move of (0, 0) in fishing() means "at
   * the float".
   */
  float: readonly [number, number];
}

/** Who faces us looks to the left, the other away to the right. */
const handsOf = ({ isBehind }: Stance) => [isBehind ? RODS_GRIP[0] : -RODS_GRIP[0], RODS_GRIP[1]] as const;

/**
 * Builds the figure with its rod and hat, then slots the things on the water into its list of
 * parts.
 */
function pieces(stance: Stance): Piece[] {
  const { garb, isBehind, tip, float: [x, y] } = stance; // prettier-ignore
  const hands = handsOf(stance);
  // From the hands to the end of the rod. Its length becomes that of the rod, so that the drawn
  // tip ends up where the line starts.
  const [reachX, reachY] = [tip[0] - hands[0], tip[1] - hands[1]];
  // From the tip to the float; seen from the float, the tip is therefore at (-dx, -dy). With the
  // tip at (-270, -330) and the float at (-330, 60) this is (-60, 390), which puts the tip at (60,
  // -390) and makes the bounds of the line [-3, -393, 63, 3]. Math.min and Math.max keep the
  // bounds in order whichever side the tip is on.
  const [dx, dy] = [x - tip[0], y - tip[1]];
  // Degrees from upright: a reach of 100 across and 100 up gives 45, straight up gives 0. The side
  // is dropped by Math.abs because the figure is built looking to the right and turned round
  // afterwards.
  const lean = (Math.atan2(Math.abs(reachX), -reachY) * 180) / Math.PI;
  const seen = angler(garb, isBehind, put(0, 0, rodArt(Math.hypot(reachX, reachY)), lean));
  // Who faces us is mirrored as a whole, rod included. handsOf() changes the sign of the grip in
  // the same case, so hands and rod stay together.
  const figure: Figure = isBehind ? seen : mirror(seen);
  // Made after the mirroring, so it takes the head's final x and its own shading isn't flipped.
  // Hung on the head, it follows each nod. Inside this function the name hides the colour `straw`,
  // which hat() still uses. A figure without a part called 'head' would throw here.
  const straw = part('hat', figure.parts.find(({ name }) => name === 'head')!.x, -288, put(isBehind ? 0 : -2, -344, hat(isBehind), 0, 1.16), { parent: 'head' }); // prettier-ignore
  const [body, shadow, ...parts] = piecesOf({ parts: [...figure.parts, straw] });
  // For everything that belongs to the water: it sits at the float, and its art and bounds are
  // relative to that point.
  const line = (bounds: Piece['bounds'], svg: string, name: string): Piece => ({ name, x, y, bounds, svg });
  // Ring, line, float and splash go in straight after body and shadow and before the other parts
  // of the figure, while the fish ends the list because it flies up to the hands. This counts on
  // piecesOf() giving body and shadow first.
  return [
    body!,
    shadow!,
    line([-50, -16, 50, 16], ring, 'ring'),
    line(
      [Math.min(-dx, 0) - 3, Math.min(-dy, 0) - 3, Math.max(-dx, 0) + 3, Math.max(-dy, 0) + 3],
      stroke(`M0 -14Q${-dx * 0.35} ${-dy * 0.2} ${-dx} ${-dy}`, '#F4EFE2', 2.5),
      'line',
    ),
    line([-16, -26, 16, 14], float, 'float'),
    line([-50, -50, 50, 4], splash, 'splash'),
    ...parts,
    line([-62, -40, 62, 28], fishArt('#F08A35', '#FFD9A0'), 'fish'),
  ];
}

/**
 * Keys are a time from 0 to 1, as a share of the animation's seconds, followed by the value. Equal
 * values at both ends hold it throughout: still(0) hides a piece, still(1) shows it.
 */
const still = (alpha: number): Motion => ({ alpha: [[0, alpha], [1, alpha]] }); // prettier-ignore
const breathe: Motion = { move: [[0, 0, 0], [0.5, 0, 4], [1, 0, 0]] }; // prettier-ignore
const nod = (degrees: number): Motion => ({ turn: [[0, 0], [0.5, degrees], [1, 0]] }); // prettier-ignore
const sway: Motion = { turn: [[0, -1.5], [0.5, 1.5], [1, -1.5]] }; // prettier-ignore

/** Waits, reels in, casts out, and rests. The fish and the float fly between the water and the hands. */
function fishing(stance: Stance): Record<string, Animation> {
  const { tip, float: [x, y] } = stance; // prettier-ignore
  const hands = handsOf(stance);
  // Where a caught fish ends, 60 below the grip, measured from the float because that is where the
  // fish piece has its origin.
  const [homeX, homeY] = [hands[0] - x, hands[1] + 60 - y];
  // The end of the rod measured from the float, again (60, -390) for the first stance. A cast
  // float starts here and flies to (0, 0).
  const [tipX, tipY] = [tip[0] - x, tip[1] - y];
  // Multiplies the turns of body and rod, so that the two, who hold their rods to opposite sides,
  // make the same movement mirrored.
  const away = tip[0] < 0 ? 1 : -1;
  // The end of one animation is the start of the next: shougan leaves the rod at 26 and the float
  // hidden, daiji2 holds exactly that, shuaigan starts from it and ends with the rod at 0 and the
  // float on the water, as daiji begins. Change one of these values and the others must follow.
  // The line is drawn for a still rod and a floating float, so it fades out as reeling begins and
  // returns at about 0.7, when the float lands together with splash and ring.
  return {
    daiji: {
      seconds: 3,
      pieces: {
        body: breathe,
        head: nod(2),
        cape: sway,
        float: { move: [[0, 0, 0], [0.25, 0, 6], [0.5, 0, 0], [0.62, 0, 12], [0.7, 0, -2], [1, 0, 0]] }, // prettier-ignore
        ring: { scale: [[0, 0.3], [0.6, 1.4], [1, 1.5]], alpha: [[0, 0.9], [0.6, 0], [1, 0]] }, // prettier-ignore
        line: still(1),
        splash: still(0),
        fish: still(0),
      },
    },
    shougan: {
      seconds: 1.3,
      pieces: {
        body: { turn: [[0, 0], [0.3, 7 * away], [0.7, 9 * away], [1, 0]] }, // prettier-ignore
        rod: { turn: [[0, 0], [0.15, -8 * away], [0.45, 34 * away], [1, 26 * away]] }, // prettier-ignore
        arms: { move: [[0, 0, 0], [0.3, 0, -10], [1, 0, 0]] }, // prettier-ignore
        line: { alpha: [[0, 1], [0.12, 0], [1, 0]] }, // prettier-ignore
        float: { alpha: [[0, 1], [0.12, 0], [1, 0]] }, // prettier-ignore
        ring: { scale: [[0, 0.4], [0.5, 1.8], [1, 1.9]], alpha: [[0, 1], [0.5, 0], [1, 0]] }, // prettier-ignore
        splash: { scale: [[0, 0.4], [0.2, 1.3], [0.45, 0.8], [1, 0.8]], alpha: [[0, 0], [0.08, 1], [0.45, 0], [1, 0]] }, // prettier-ignore
        fish: {
          move: [[0, 0, 20], [0.12, 0, 0], [0.45, homeX * 0.45, Math.min(homeY, 0) - 190], [0.8, homeX, homeY], [1, homeX, homeY]], // prettier-ignore
          turn: [[0, 60], [0.45, -20], [0.8, -80], [1, -80]], // prettier-ignore
          alpha: [[0, 0], [0.1, 1], [0.78, 1], [0.9, 0], [1, 0]], // prettier-ignore
        },
      },
    },
    shuaigan: {
      seconds: 1.2,
      pieces: {
        body: { turn: [[0, 0], [0.25, 9 * away], [0.45, -8 * away], [1, 0]] }, // prettier-ignore
        rod: { turn: [[0, 26 * away], [0.25, 62 * away], [0.45, -14 * away], [0.7, 4 * away], [1, 0]] }, // prettier-ignore
        float: {
          move: [[0, tipX, tipY], [0.4, tipX, tipY], [0.55, tipX * 0.4, tipY - 30], [0.7, 0, 0], [1, 0, 0]], // prettier-ignore
          alpha: [[0, 0], [0.38, 0], [0.42, 1], [1, 1]], // prettier-ignore
        },
        line: { alpha: [[0, 0], [0.68, 0], [0.78, 1], [1, 1]] }, // prettier-ignore
        splash: { scale: [[0, 0.4], [0.7, 0.4], [0.8, 1], [1, 0.6]], alpha: [[0, 0], [0.69, 0], [0.74, 1], [1, 0]] }, // prettier-ignore
        ring: { scale: [[0, 0.2], [0.7, 0.2], [1, 1.6]], alpha: [[0, 0], [0.69, 0], [0.72, 1], [1, 0]] }, // prettier-ignore
        fish: still(0),
      },
    },
    daiji2: {
      seconds: 3.4,
      pieces: {
        body: breathe,
        head: nod(7),
        cape: sway,
        rod: { turn: [[0, 26 * away], [1, 26 * away]] }, // prettier-ignore
        ...Object.fromEntries(['line', 'float', 'ring', 'splash', 'fish'].map(name => [name, still(0)])),
      },
    },
  };
}

/** All places, and how far things move, in another size. */
const shrunk = (animations: Record<string, Animation>, scale: number): Record<string, Animation> =>
  Object.fromEntries(
    Object.entries(animations).map(([name, { seconds, pieces: motions }]) => [
      name,
      {
        seconds,
        pieces: Object.fromEntries(
          Object.entries(motions).map(([piece, motion]) => [
            piece,
            {
              ...motion,
              ...(motion.move && {
                move: motion.move.map(([time, x, y]) => [time, x * scale, y * scale] as const),
              }),
            },
          ]),
        ),
      },
    ]),
  );

/**
 * The keys become the names of the skeletons. Everything but `scale` is in full size: the first
 * float, at (-330, 60), ends up at (-112.2, 20.4) after 0.34.
 */
const stances: Record<string, Stance & { scale: number }> = {
  zhujiao_nan_dy_01: {
    garb: {
      coat: '#5E8F6B',
      cape: '#7A5535',
      head: { hair: '#C4622D', roots: '#8D3F1B', front: 'bangs', eye: '#3F8F57' },
    },
    isBehind: false,
    tip: [-270, -330],
    float: [-330, 60],
    scale: 0.34,
  },
  zhujiao_nan_dy_02: {
    garb: { coat: '#2F8592', cape: '#C24A30' },
    isBehind: true,
    tip: [190, -470],
    float: [250, -300],
    scale: 0.5,
  },
};

// ---- The creel

/** Wickerwork, its shadow, and the rim. */
const baskets = [
  ['#C99A58', '#94692F', '#E3BD7E'],
  ['#9C6B43', '#6B4428', '#C08D5E'],
  ['#F0B944', '#B57C1C', '#FFE08A'],
] as const;

/**
 * One creel for each set of tones, standing on y = 0 with its mouth around y = -84.
 */
const creel = ([wicker, dark, rim]: (typeof baskets)[number]): Piece[] => {
  // The resting angle is part of the art, so a turn of 0 in jump() means this pose. As the fish
  // looks left, 66 points its nose up and to the left, 88 almost straight up, and 110 up and to
  // the right.
  const swimmer = (name: string, x: number, turn: number, body: string, belly: string): Piece => ({
    name,
    x,
    y: -84,
    bounds: [-60, -74, 60, 60],
    svg: group(`rotate(${turn})`, fishArt(body, belly)),
  });
  // From back to front: the fish are between the dark mouth and the wicker, which hides their
  // lower ends until they leap. The upright canes start at -64 - (x / 14)², so they follow the
  // sagging rim: -64 in the middle, about -74 at x = 44.
  return [
    {
      name: 'back',
      bounds: [-80, -112, 84, 16],
      svg:
        ellipse(4, 4, 72, 11, '#12262F', 'opacity="0.35"') +
        ellipse(0, -84, 66, 20, dark) +
        ellipse(0, -82, 56, 14, '#2E1B10'),
    },
    swimmer('one', -26, 66, '#4E9AC4', '#CFE8F2'),
    swimmer('two', 24, 110, '#F08A35', '#FFD9A0'),
    swimmer('three', 0, 88, '#D4574C', '#FFD3C4'),
    {
      name: 'front',
      bounds: [-80, -100, 80, 10],
      svg:
        path('M-66 -84C-70 -40 -62 -6 -48 2Q0 14 48 2C62 -6 70 -40 66 -84Q0 -48 -66 -84Z', wicker) +
        path('M22 -69Q50 -72 66 -84C70 -40 62 -6 48 2Q30 7 14 8Q30 -30 22 -69Z', dark, 'opacity="0.5"') +
        [-58, -40, -22].map(y => stroke(`M-64 ${y}Q0 ${y + 26} 64 ${y}`, dark, 4)).join('') +
        [-44, -22, 0, 22, 44]
          .map(x => stroke(`M${x} ${-64 + (x / 14) ** 2 * -1}Q${x * 0.96} -30 ${x * 0.8} 4`, dark, 3))
          .join('') +
        stroke('M-66 -85Q0 -49 66 -85', rim, 9) +
        path('M-18 -38H18V-16Q0 -8 -18 -16Z', '#8A5526') +
        circle(0, -27, 5, '#FFD27A'),
    },
  ];
};

/**
 * The leaps come one after another: the tops are at 0.2, 0.4 and 0.6, and each fish is back 0.15
 * later. At the top they tilt by 10, 0 and -10. A fish that isn't in `shown` still gets an entry,
 * one that hides it. With more fish the keys would run past 1: a fifth would land at 1.15.
 */
const jump = (height: number, seconds: number, shown: readonly string[]): Animation => ({
  seconds,
  pieces: Object.fromEntries(
    ['one', 'two', 'three'].map((name, index) => [
      name,
      shown.includes(name)
        ? {
            move: [[0, 0, 0], [0.2 + index * 0.2, 0, -height], [0.35 + index * 0.2, 0, 0], [1, 0, 0]], // prettier-ignore
            turn: [[0, 0], [0.2 + index * 0.2, 10 - index * 10], [0.35 + index * 0.2, 0], [1, 0]], // prettier-ignore
          }
        : still(0),
    ]),
  ) as Animation['pieces'],
});

// ---- What moves on the water

/** Shadows of fish that pass, rings, glimmers, dragonflies. Around the middle of the lake. */
function drawLife(): void {
  // A dark outline without eye or belly. It looks left like fishArt(), and at 1.2 its tail reaches
  // 74.4, inside the 80 that swim() allows.
  const shade = group(
    'scale(1.2)',
    path(
      'M-44 0C-30 -18 14 -20 36 -4L62 -18Q54 0 62 16L36 4C14 18 -30 16 -44 0Z',
      '#0E2F3B',
      'opacity="0.42"',
    ),
  );
  // isRight must fit the sign of the dx given to drift() below, or the fish swims tail first. The
  // bounds are symmetrical, so they hold for the mirrored shadow too.
  const swim = (index: number, x: number, y: number, isRight: boolean): Piece => ({
    name: `fish${index}`,
    x,
    y,
    bounds: [-80, -30, 80, 30],
    svg: isRight ? group('scale(-1 1)', shade) : shade,
  });
  const dragonfly =
    ellipse(-16, -8, 20, 5, '#E9F6F4', 'opacity="0.75" transform="rotate(16 -16 -8)"') +
    ellipse(16, -8, 20, 5, '#E9F6F4', 'opacity="0.75" transform="rotate(-16 16 -8)"') +
    stroke('M0 -10L0 24', '#E5402B', 5) +
    circle(0, -14, 6, '#861F26');
  // Shared by rings and lights. The lights use them mirrored, drawn in and raised, so (-150, -120)
  // gives a ring there but a light at (120, -180).
  const spots = [
    [-150, -120],
    [60, -250],
    [170, 20],
    [-40, 130],
    [-190, 260],
    [210, 300],
  ] as const;
  // Crosses in half of the total time and is visible only on the way. A begin of 0.3 means fully
  // there at 0.38, fading from 0.72 and gone at 0.8; the jump back to the start happens unseen.
  // Keep begin below 0.5: from there on the last keys meet at 1, and above 0.58 begin + 0.42 lies
  // past the end.
  const drift = (dx: number, dy: number, begin: number): Motion => ({
    move: [[0, 0, 0], [begin, 0, 0], [Math.min(1, begin + 0.5), dx, dy], [1, dx, dy]], // prettier-ignore
    alpha: [[0, 0], [begin, 0], [begin + 0.08, 1], [begin + 0.42, 1], [Math.min(1, begin + 0.5), 0], [1, 0]], // prettier-ignore
  });
  // Fish, rings and lights are invisible at both ends, and the dragonfly returns to its first
  // place and angle, so the twelve seconds can repeat without a seam.
  skeleton(
    'common_hjcdcj',
    [
      swim(1, 240, -40, false),
      swim(2, -230, 120, true),
      swim(3, 200, 230, false),
      ...spots.map(([x, y], index): Piece => ({
        name: `ring${index}`,
        x,
        y,
        bounds: [-50, -16, 50, 16],
        svg: ring,
      })),
      ...spots.map(([x, y], index): Piece => ({
        name: `light${index}`,
        x: -x * 0.8,
        y: y - 60,
        bounds: [-16, -16, 16, 16],
        svg: glow(0, 0, 16, 16, '#FFC76A', 0.8),
        glow: true,
      })),
      { name: 'dragonfly', x: -60, y: -320, bounds: [-40, -24, 40, 30], svg: dragonfly },
    ],
    {
      common_hjcdcj: {
        seconds: 12,
        pieces: {
          fish1: drift(-420, 60, 0.02),
          fish2: drift(430, -40, 0.3),
          fish3: drift(-360, 30, 0.46),
          ...Object.fromEntries(
            spots.map((_, index) => {
              // A ring lasts 0.14, exactly the distance to the next, so one spreads after the
              // other. The sixth begins at 0.75 and is gone at 0.89.
              const begin = 0.05 + index * 0.14;
              return [
                `ring${index}`,
                {
                  scale: [[0, 0.1], [begin, 0.1], [begin + 0.14, 1.3], [1, 1.3]], // prettier-ignore
                  alpha: [[0, 0], [begin, 0], [begin + 0.01, 0.9], [begin + 0.14, 0], [1, 0]], // prettier-ignore
                },
              ];
            }),
          ),
          ...Object.fromEntries(
            spots.map((_, index) => {
              // The next light peaks 0.13 later while this one takes 0.18 to fade, so they
              // overlap. The sixth ends at 0.77 + 0.18 = 0.95; the limit of 0.99 would matter from
              // a seventh on, to stay ahead of the last key.
              const peak = 0.12 + index * 0.13;
              return [
                `light${index}`,
                {
                  move: [[0, 0, 0], [0.5, 12, -26], [1, 0, 0]], // prettier-ignore
                  alpha: [[0, 0], [peak, 1], [Math.min(0.99, peak + 0.18), 0], [1, 0]], // prettier-ignore
                },
              ];
            }),
          ),
          dragonfly: {
            move: [[0, 0, 0], [0.15, 120, 30], [0.3, 130, 34], [0.45, 40, 90], [0.62, 46, 96], [0.8, -80, 40], [1, 0, 0]], // prettier-ignore
            turn: [[0, 70], [0.15, 80], [0.3, -60], [0.45, -70], [0.62, -80], [0.8, 20], [1, 70]], // prettier-ignore
          },
        },
      },
    },
    1,
  );
}

export function drawFishing(): void {
  world.image('diaoyu_bg_png', WIDTH, HEIGHT, scenery(), 1);
  // Pieces and motions must get the same scale. If the moves kept their full size, the cast float
  // would start far from the end of the smaller rod. Turns, alphas and times don't depend on size
  // and pass through shrunk() untouched.
  for (const [name, { scale, ...stance }] of Object.entries(stances))
    skeleton(name, resized(pieces(stance), scale), shrunk(fishing(stance), scale), 2);
  // The place in `baskets` gives the name, yu1 to yu3, so new tones belong at the end. The three
  // animations show no fish, two, and all three.
  baskets.forEach((tones, index) =>
    skeleton(
      `yu${index + 1}`,
      creel(tones),
      {
        daiji1: jump(8, 2.4, []),
        daiji2: jump(14, 2.4, ['one', 'two']),
        daiji3: jump(34, 1.8, ['one', 'two', 'three']),
      },
      2,
    ),
  );
  drawLife();
  // The sign shoots up to 1.12 and settles at 1 by 0.28, about 0.4 seconds in, then stays readable
  // until 0.8 before it fades.
  skeleton(
    'common_ty_kaishidiaoyu',
    [
      {
        name: 'light',
        bounds: [-260, -150, 260, 150],
        svg: glow(0, 0, 260, 150, '#FFD27A', 0.8),
        glow: true,
      },
      {
        name: 'sign',
        bounds: [-200, -60, 200, 60],
        svg: words('开始钓鱼', 0, 0, { size: 72, fill: '#FFF3CF', stroke: C.amberText, width: 14 }),
      },
    ],
    {
      common_ty_kaishidiaoyu: {
        seconds: 1.5,
        pieces: {
          light: { alpha: [[0, 0], [0.2, 1], [0.7, 0.8], [1, 0]] }, // prettier-ignore
          sign: { scale: [[0, 0.3], [0.18, 1.12], [0.28, 1], [1, 1]], alpha: [[0, 0], [0.12, 1], [0.8, 1], [1, 0]] }, // prettier-ignore
        },
      },
    },
  );
}
