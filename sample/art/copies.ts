/*
 * Draws the doors of the daily dungeons with sparks rising in them, badges for the difficulties,
 * and the expedition's map with its castle, markers, cloud and boat. Tables at the top hold
 * colours, names and the stages' places; dungeon, grade, country and stronghold turn them into SVG
 * text, and drawCopies registers each result under its name. Scattered details come from dice with
 * fixed seeds, drawn one after another, so an extra draw shifts the details that follow it.
 */
import { C, circle, glow, gradient, path, rect, reliefIcon, rhombus, star } from '../../tools/art/svg.ts';
import { castle, dice, flag, pine, tree } from './iso.ts';
import { words } from './lettering.ts';
import { halts, trail } from './scenes.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

/** The dungeons' doors: what lies behind them, the colour of the rock and of the light. */
const dungeons = [
  ['oak', '#2B4A38', '#8FD08A', 'richangfb_bg_jysk'],
  ['coins', '#5A3B1A', '#FFD267', 'richangfb_bg_jbbz'],
  ['stone-bust', '#2D4458', '#9AD0F0', 'richangfb_bg_sjsx'],
  ['visored-helm', '#4A2B3C', '#F0A0A0', 'richangfb_bg_yxbl'],
  ['anvil-impact', '#3B3A44', '#C9C4E0', ''],
  ['magic-portal', '#35285C', '#C2A3F0', 'richangfb_bg_sqfz'],
] as const;

/**
 * The doorway, its glow and the ground in dungeon are written in plain numbers for this size, so
 * changing it means redrawing them.
 */
const [TILE, TALL] = [330, 360];

function dungeon(sign: string, rock: string, light: string, seed: number): string {
  const roll = dice(seed);
  const stones = Array.from({ length: 22 }, () => {
    const [x, y, r] = [roll() * TILE, roll() * TALL, 12 + roll() * 26];
    return circle(x, y, r, '#fff', `opacity="${(0.03 + roll() * 0.06).toFixed(2)}"`);
  });
  // The two arches share the middle at 165 and have radii of 105 and 89, which makes a frame 16
  // wide. The sign, 120 wide from 105, is centred on the same line. The border is drawn outside
  // the clipped group, and its middle runs 1.5 inside the edge, so its full width of 3 shows.
  return (
    `<clipPath id="tile">${rect(0, 0, TILE, TALL, 24, '#fff')}</clipPath><g clip-path="url(#tile)">` +
    rect(0, 0, TILE, TALL, 0, rock) +
    stones.join('') +
    path('M60 300V150a105 105 0 0 1 210 0V300Z', '#000', 'opacity="0.35"') +
    path('M76 300V154a89 89 0 0 1 178 0V300Z', C.ink950) +
    glow(165, 200, 100, 110, light, 0.7) +
    reliefIcon(sign, 105, 118, 120, rock) +
    path('M0 300Q165 270 330 300V360H0Z', '#000', 'opacity="0.4"') +
    '</g>' +
    rect(1.5, 1.5, TILE - 3, TALL - 3, 22.5, 'none', `stroke="${C.amberEdge}" stroke-width="3"`)
  );
}

/** Sparks that rise in the doorway. */
function rising(name: string, color: string): void {
  const sparks = [-60, -25, 10, 40, 70].map((x, i) => ({
    name: `spark${i}`,
    x,
    bounds: [-12, -12, 12, 12] as const,
    svg: i % 2 ? star(0, 0, 9, color) : circle(0, 0, 5, color),
    glow: true,
  }));
  // The pieces' keys are built from the same list as the pieces, so the names cannot drift apart.
  skeleton(name, sparks, {
    [name]: {
      seconds: 3,
      pieces: Object.fromEntries(
        sparks.map(({ name: spark }, i) => {
          // The moment at which this spark jumps from the top back to the bottom: 0.15 for the
          // first, 0.79 for the fifth, so they do not leap together. The jump takes 0.01 of the
          // cycle, 0.03 seconds, and starts at alpha 0 to stay unseen. The cycle begins and ends
          // at the same height, for the first spark 110 - 0.15 * 200 = 80.
          const turn = 0.15 + i * 0.16;
          const top = -90 + i * 6;
          return [
            spark,
            {
              move: [
                [0, 0, 110 - turn * 200],
                [turn, 0, top],
                [turn + 0.01, 0, 110],
                [1, 0, 110 - turn * 200],
              ] as const,
              alpha: [
                [0, 0.8],
                [turn, 0],
                [turn + 0.01, 0.2],
                [1, 0.8],
              ] as const,
            },
          ];
        }),
      ),
    },
  });
}

/**
 * Five colours for ten levels: level 7 gives index 3, the orange. Level 11 would give index 5,
 * past the end, so more levels need more colours here.
 */
const grades = ['#3F8F57', '#3679BD', '#7E55BE', '#CF6A20', '#C23A3A'];

/** Difficulties from 1 to 10: each colour for two. */
const grade = (level: number): string =>
  rect(0, 0, 72, 72, 20, C.ink950) +
  rect(3, 3, 66, 66, 17, grades[Math.floor((level - 1) / 2)]!) +
  rhombus(36, 60, 26, '#FFF3CF') +
  words(String(level), 36, 30, { size: 38, fill: '#FFF3CF', width: 5 });

// ---- The expedition's map

/** Where the screen puts the stages, and the castle's gate. */
const march = [
  [-20, 1360],
  [250, 1290],
  [450, 1320],
  [680, 1270],
  [720, 1130],
  [520, 1100],
  [310, 1135],
  [240, 1000],
  [430, 950],
  [640, 980],
  [730, 850],
  [550, 800],
  [350, 830],
  [250, 700],
  [420, 660],
  [470, 560],
] as const;

function country(): string {
  const roll = dice(41);
  const lake =
    path('M-40 1400C160 1340 260 1440 460 1400S760 1340 1000 1400V1600H-40Z', '#58A9AE') +
    path('M-40 1430C160 1370 260 1470 460 1430S760 1370 1000 1430V1600H-40Z', '#4C9AA2');
  const fields = Array.from({ length: 60 }, () => {
    const [x, y] = [roll() * 960, 420 + roll() * 940];
    return `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="${(40 + roll() * 90).toFixed(0)}" ry="${(14 + roll() * 26).toFixed(0)}" fill="${['#9DBF78', '#86AE69', '#B8C980'][Math.floor(roll() * 3)]}" opacity="0.6"/>`;
  });
  // Trees at the sides all stay, but between 150 and 815, where most of the road runs, only about
  // one in ten does. Sorting by y draws the nearer trees later, over those behind. A kind from 0.5
  // up gives tree variant 1 or 2, never 0.
  const woods = Array.from({ length: 130 }, () => [roll() * 960, 400 + roll() * 960, roll()] as const)
    // Roads and their markers stay free.
    .filter(([x]) => x < 150 || x > 815 || roll() < 0.1)
    .sort((a, b) => a[1] - b[1])
    .map(([x, y, kind]) => (kind < 0.5 ? pine(x, y, 0.9) : tree(x, y, Math.floor(kind * 3), 0.9)));
  const peaks =
    path('M0 470L120 250L210 340L330 160L450 330L560 230L700 360L820 190L960 360V520H0Z', '#6E8F98') +
    path(
      'M330 160L380 230L350 250L320 226L300 240L290 220ZM820 190L868 250L836 270L800 240L786 250Z',
      '#EAF2F2',
    ) +
    path('M0 500L160 380L300 470L480 370L640 480L800 390L960 480V560H0Z', '#7FA57A');
  // The meadow starts at 470 and hides the feet of the mountains and hills drawn before it. The
  // first and last stages get no halt: one lies off the left edge, the other is the castle's gate.
  return (
    gradient(
      [
        [0, '#5E9DB0'],
        [0.25, '#F3D9A4'],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) +
    peaks +
    rect(0, 470, 960, 1130, 0, '#93B772') +
    fields.join('') +
    lake +
    trail(march, 44, '#E0C692', '#B9A468') +
    halts(march.slice(1, -1), '#F5E6C4', '#B9A468') +
    woods.join('')
  );
}

/**
 * Both states draw the castle at the same spot and only add flags and a star, so swapping one
 * picture for the other does not make it move.
 */
const stronghold = (isConquered: boolean): string =>
  `<g transform="translate(170 213) scale(0.81)">${castle(-2.1, -2.1)}</g>` +
  (isConquered
    ? `<g transform="translate(170 130) scale(1.5)">${flag(-1.4, 1.2, 0, '#F5B13D')}${flag(1.2, -1.2, 10, '#F5B13D')}</g>` +
      star(170, 40, 26, C.amberLight)
    : '');

/**
 * A speech-bubble shape whose tip at 46,108 touches the lower edge of the picture. The box is
 * drawn over the upper end of the tip, so no seam shows.
 */
const marker =
  path('M46 108L30 84H62Z', C.amberEdge) +
  rect(2, 0, 88, 88, 22, C.amberEdge) +
  rect(6, 4, 80, 80, 18, C.card);

/** Dungeons of the day, and the expedition's map. */
export function drawCopies(): void {
  // Seeds run from 5 upwards, one for each door, so no two share a pattern of stones. Sparks are
  // made only for doors with an effect name.
  dungeons.forEach(([sign, rock, light, effect], index) => {
    world.image(`richangfb_img_${index + 1}_png`, TILE, TALL, dungeon(sign, rock, light, index + 5));
    if (effect) rising(effect, light);
  });
  for (let level = 1; level <= 10; level++) world.image(`nandu_icon_${level}_png`, 72, 72, grade(level));
  world.image('yuanzheng_bg_png', 960, 1600, country(), 1);
  world.image('yuanzheng_bg_chengbao_png', 340, 300, stronghold(false));
  world.image('yuanzheng_bg_chengbao1_png', 340, 300, stronghold(true));
  world.image(
    'yuanzheng_img_lu_png',
    28,
    16,
    `<ellipse cx="14" cy="9" rx="14" ry="7" fill="#8A6A42"/><ellipse cx="14" cy="7" rx="13" ry="6" fill="#F2E0B8"/>`,
  );
  world.image(
    'yuanzheng_img_qizi_png',
    64,
    80,
    `<ellipse cx="24" cy="72" rx="22" ry="7" fill="#000" opacity="0.25"/>` +
      rect(20, 6, 6, 66, 3, '#5A3F26') +
      path('M26 8L62 18L48 28L62 40L26 42Z', C.teal) +
      rhombus(42, 25, 16, C.amberLight),
  );
  world.image('yuanzheng_img_biaoji_png', 92, 108, marker);
  world.image('yuanzheng_img_guang_png', 120, 44, glow(60, 22, 58, 20, '#FFE7A3', 1), 1);
  // Glides from one side to the other and back in 8 seconds, sinking by 4 at the far end. The
  // bounds are shared, so new art must fit 90 to each side; the cloud already reaches 84.
  const drift = (name: string, art: string, reach: number) =>
    skeleton(name, [{ name: 'thing', bounds: [-90, -60, 90, 60], svg: art }], {
      [name]: {
        seconds: 8,
        pieces: {
          thing: {
            move: [
              [0, -reach, 0],
              [0.5, reach, 4],
              [1, -reach, 0],
            ],
          },
        },
      },
    });
  drift(
    'yuanzheng_bg_ditu_1',
    [-40, 0, 44]
      .map(
        (x, i) =>
          `<ellipse cx="${x}" cy="${i % 2 ? -12 : 0}" rx="40" ry="22" fill="#FFF8EA" opacity="0.85"/>`,
      )
      .join(''),
    46,
  );
  drift(
    'yuanzheng_bg_ditu_2',
    path('M-34 10H34L24 26H-24Z', '#8A5526') +
      rect(-2, -44, 4, 54, 1, '#5A3F26') +
      path('M4 -42L34 -4H4Z', '#FFF1CF'),
    24,
  );
}
