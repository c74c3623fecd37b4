import type { Drawing } from './atlas.ts';
import {
  C,
  circle,
  coin,
  flask,
  gem,
  gradient,
  icon,
  mix,
  path,
  plate,
  rarities,
  rect,
  rhombus,
  star,
  stroke,
} from './svg.ts';

// The pictures of the standard parts. Skins name them and never a colour or an inset of their own.

const gloss = (x: number, y: number, w: number, h: number, radius: number, opacity: number) =>
  rect(x, y, w, h, radius, 'none', `stroke="#fff" stroke-opacity="${opacity}" stroke-width="2"`);

const buttons = {
  primary: { edge: C.amberEdge, top: '#FFCB66', bottom: '#F2A832', gloss: 0.45 },
  secondary: { edge: C.tealEdge, top: C.teal, bottom: C.tealDark, gloss: 0.18 },
  quiet: { edge: '#C7AD84', top: '#FFFDF7', bottom: '#F6EAD3', gloss: 0.45 },
  disabled: { edge: '#A39A8B', top: '#D9D2C5', bottom: '#CFC7B8', gloss: 0.3 },
};

function button(kind: keyof typeof buttons, large: boolean, down: boolean): Drawing {
  const { edge, top, bottom, gloss: shine } = buttons[kind];
  const [height, radius, lip] = large ? [80, 22, 6] : [60, 18, 5];
  // Pressed, the face sinks onto its lower edge.
  const sink = down ? lip - 2 : 0;
  const face = height - lip;
  const tones = down ? [mix(top, edge, 0.25), mix(bottom, edge, 0.25)] : [top, bottom];
  return {
    name: `button_${kind}_${large ? 'large' : 'small'}${down ? '_down' : ''}`,
    width: 64,
    height,
    scale9: [0, 24, 0, 24],
    svg:
      rect(0, sink, 64, height - sink, radius, edge) +
      gradient(
        [
          [0, tones[0]!],
          [1, tones[1]!],
        ],
        paint => rect(0, sink, 64, face, radius, paint),
      ) +
      gloss(2, 2 + sink, 60, face - 4, radius - 2, shine),
  };
}

function tab(on: boolean): Drawing {
  const height = on ? 64 : 56;
  const shape = `M0 ${height}V20Q0 0 20 0H44Q64 0 64 20V${height}Z`;
  return {
    name: on ? 'tab_on' : 'tab_off',
    width: 64,
    height,
    scale9: [0, 24, 0, 24],
    svg: path(shape, on ? C.paper : C.ink900),
  };
}

const panel: Drawing = {
  name: 'panel',
  width: 96,
  height: 150,
  scale9: [88, 36, 36, 36],
  svg:
    rect(0, 0, 96, 150, 32, C.amberEdge) +
    rect(3, 3, 90, 144, 29, C.paper) +
    gradient(
      [
        [0, C.ink600],
        [0.5, C.ink700],
        [1, C.ink800],
      ],
      paint => path('M3 32Q3 3 32 3H64Q93 3 93 32V80H3Z', paint),
    ) +
    rect(3, 80, 90, 3, 0, C.amber),
};

const bars = {
  amber: ['#FFC55C', '#E8942A'],
  green: ['#7FD6A0', '#3F9F6B'],
  blue: ['#8CCBF2', '#3679BD'],
  red: ['#FF9C86', '#C23A3A'],
};

const control = (name: string, size: number, svg: string): Drawing => ({
  name,
  width: size,
  height: size,
  svg,
});

const ring = (r: number, more: string) => circle(26, 26, r, C.ink900, more);

const medal = (rank: number, light: string, dark: string): Drawing =>
  control(
    `medal_${rank}`,
    56,
    path('M14 30L8 54L20 48L28 56V30Z', '#B5432F') +
      path('M42 30L48 54L36 48L28 56V30Z', '#832B22') +
      circle(28, 24, 22, dark) +
      circle(28, 23, 20, light) +
      star(28, 23, 12, dark),
  );

/** Signs on the main screen and on buttons; skins tint them. */
const hudIcons = {
  city: 'castle',
  heroes: 'visored-helm',
  journey: 'crossed-swords',
  guild: 'vertical-banner',
  bag: 'knapsack',
  friends: 'three-friends',
  ranking: 'trophy-cup',
  stronger: 'muscle-up',
  tasks: 'scroll-unfurled',
  mail: 'envelope',
  achievements: 'achievement',
  chat: 'conversation',
  team: 'team-idea',
  follow: 'star-flag',
  record: 'video-camera',
  debug: 'beetle-shell',
  settings: 'gears',
  edit: 'quill-ink',
  server: 'village',
  news: 'book-cover',
  dice: 'perspective-dice-six-faces-random',
  filter: 'funnel',
  gear: 'anvil',
  speed: 'hourglass',
};

export const kitDrawings: Drawing[] = [
  { name: 'white', width: 8, height: 8, scale9: [2, 2, 2, 2], svg: rect(0, 0, 8, 8, 0, '#fff') },
  {
    name: 'topbar',
    width: 8,
    height: 112,
    scale9: [0, 3, 0, 3],
    svg: gradient(
      [
        [0, C.ink950, 0.95],
        [0.75, C.ink950, 0.7],
        [1, C.ink950, 0],
      ],
      paint => rect(0, 0, 8, 112, 0, paint),
    ),
  },
  {
    name: 'bottombar',
    width: 8,
    height: 112,
    scale9: [0, 3, 0, 3],
    svg: gradient(
      [
        [0, C.ink950, 0],
        [0.4, C.ink950, 0.7],
        [1, C.ink950, 0.95],
      ],
      paint => rect(0, 0, 8, 112, 0, paint),
    ),
  },
  {
    name: 'sheet',
    width: 80,
    height: 48,
    scale9: [32, 32, 4, 32],
    svg: path('M0 48V28Q0 0 28 0H52Q80 0 80 28V48Z', C.paper),
  },
  panel,
  {
    name: 'panel_plain',
    width: 96,
    height: 96,
    scale9: [36, 36, 36, 36],
    svg: rect(0, 0, 96, 96, 32, C.amberEdge) + rect(3, 3, 90, 90, 29, C.paper),
  },
  tab(true),
  tab(false),
  ...(Object.keys(buttons) as (keyof typeof buttons)[]).flatMap(kind =>
    [true, false].flatMap(large => [false, true].map(down => button(kind, large, down))),
  ),
  ...rarities.map((_, rarity) => control(`cell_${rarity}`, 100, plate(rarity))),
  control('cell_empty', 100, rect(0, 0, 100, 100, 18, C.line) + rect(3, 3, 94, 94, 15, C.well)),
  {
    name: 'cell_selected',
    width: 116,
    height: 116,
    svg: rect(3, 3, 110, 110, 24, 'none', `stroke="${C.amberEdge}" stroke-width="6"`),
  },
  {
    name: 'row',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg: rect(0, 0, 64, 64, 20, C.line) + rect(2, 2, 60, 60, 18, C.card),
  },
  {
    name: 'row_own',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg:
      rect(0, 0, 64, 64, 20, C.amber) +
      gradient(
        [
          [0, C.ink700],
          [1, C.ink900],
        ],
        paint => rect(3, 3, 58, 58, 17, paint),
      ),
  },
  { name: 'well', width: 48, height: 48, scale9: [20, 20, 20, 20], svg: rect(0, 0, 48, 48, 18, C.well) },
  {
    name: 'input',
    width: 48,
    height: 48,
    scale9: [20, 20, 20, 20],
    svg: rect(0, 0, 48, 48, 18, C.line) + rect(2, 2, 44, 44, 16, C.card),
  },
  { name: 'bar', width: 32, height: 20, scale9: [0, 10, 0, 10], svg: rect(0, 0, 32, 20, 10, C.line) },
  { name: 'bar_ink', width: 32, height: 20, scale9: [0, 10, 0, 10], svg: rect(0, 0, 32, 20, 10, C.ink950) },
  ...Object.entries(bars).map(([name, [top, bottom]]) => ({
    name: `bar_${name}`,
    width: 24,
    height: 14,
    scale9: [0, 7, 0, 7],
    svg: gradient(
      [
        [0, top!],
        [1, bottom!],
      ],
      paint => rect(0, 0, 24, 14, 7, paint),
    ),
  })),
  {
    name: 'badge',
    width: 32,
    height: 32,
    scale9: [0, 15, 0, 15],
    svg: rect(0, 0, 32, 32, 16, C.onInk) + rect(2.5, 2.5, 27, 27, 13.5, '#CF3320'),
  },
  control('dot', 24, circle(12, 12, 12, C.onInk) + circle(12, 12, 9.5, C.dot)),
  {
    name: 'chip',
    width: 64,
    height: 44,
    scale9: [0, 22, 0, 22],
    svg:
      rect(0, 0, 64, 44, 22, C.ink950, 'fill-opacity="0.8"') +
      rect(1, 1, 62, 42, 21, 'none', `stroke="${C.onInk}" stroke-opacity="0.2" stroke-width="2"`),
  },
  {
    name: 'pill',
    width: 44,
    height: 38,
    scale9: [0, 19, 0, 19],
    svg: rect(0, 0, 44, 38, 19, C.ink950, 'fill-opacity="0.82"'),
  },
  {
    name: 'pill_amber',
    width: 44,
    height: 38,
    scale9: [0, 19, 0, 19],
    svg: rect(0, 0, 44, 38, 19, C.amberEdge),
  },
  {
    name: 'plate_ink',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg:
      rect(0, 0, 64, 64, 22, C.ink950, 'fill-opacity="0.86"') +
      rect(1, 1, 62, 62, 21, 'none', `stroke="${C.onInk}" stroke-opacity="0.16" stroke-width="2"`),
  },
  {
    name: 'plate_amber',
    width: 64,
    height: 92,
    scale9: [24, 24, 28, 24],
    svg:
      rect(0, 0, 64, 92, 22, C.amberEdge) +
      gradient(
        [
          [0, '#FFD98A'],
          [1, C.amber],
        ],
        paint => rect(0, 0, 64, 86, 22, paint),
      ),
  },
  {
    name: 'bubble',
    width: 64,
    height: 64,
    scale9: [26, 26, 26, 26],
    svg: rect(0, 0, 64, 64, 24, C.amberEdge) + rect(3, 3, 58, 58, 21, C.card),
  },
  control('bubble_tip', 20, path('M0 0L10 14L20 0Z', C.card)),
  control(
    'plus',
    22,
    circle(11, 11, 11, C.ink950) + circle(11, 11, 9, C.amber) + stroke('M6 11H16M11 6V16', C.amberText, 3),
  ),
  {
    name: 'back',
    width: 72,
    height: 64,
    svg:
      rect(0, 0, 72, 64, 20, C.ink950) +
      gradient(
        [
          [0, C.ink600],
          [1, C.ink700],
        ],
        paint => rect(0, 0, 72, 59, 20, paint),
      ) +
      gloss(2, 2, 68, 55, 18, 0.2) +
      stroke('M42 16L28 30L42 44', C.onInk, 7),
  },
  control(
    'help',
    40,
    circle(20, 20, 19, C.ink700, `stroke="${C.onInkSecond}" stroke-width="2"`) +
      stroke('M14 15Q14 10 20 10Q26 10 26 15Q26 19 20 21V24', C.onInk, 3.4) +
      circle(20, 30, 2.2, C.onInk),
  ),
  control(
    'close',
    52,
    ring(25, `stroke="${C.ink600}" stroke-width="2"`) + stroke('M18 18L34 34M34 18L18 34', C.onInk, 6),
  ),
  control(
    'arrow_left',
    52,
    ring(25, `stroke="${C.ink600}" stroke-width="2"`) + stroke('M30 15L19 26L30 37', C.onInk, 6),
  ),
  control(
    'arrow_right',
    52,
    ring(25, `stroke="${C.ink600}" stroke-width="2"`) + stroke('M22 15L33 26L22 37', C.onInk, 6),
  ),
  control('minus_sign', 32, stroke('M4 16H28', '#fff', 6)),
  control('plus_sign', 32, stroke('M4 16H28M16 4V28', '#fff', 6)),
  control('check_off', 44, rect(0, 0, 44, 44, 14, C.line) + rect(3, 3, 38, 38, 11, C.card)),
  control(
    'check_on',
    44,
    rect(0, 0, 44, 44, 14, C.amberEdge) +
      rect(3, 3, 38, 38, 11, C.amber) +
      stroke('M12 23L19 30L32 15', C.amberText, 5),
  ),
  control('radio_off', 44, circle(22, 22, 22, C.line) + circle(22, 22, 19, C.card)),
  control(
    'radio_on',
    44,
    circle(22, 22, 22, C.amberEdge) + circle(22, 22, 19, C.card) + circle(22, 22, 11, C.amber),
  ),
  control(
    'tick',
    34,
    circle(17, 17, 17, C.card) +
      circle(17, 17, 14.5, C.success) +
      stroke('M10 17.5L15 22L24 12.5', '#fff', 4),
  ),
  control('lock', 48, icon('padlock', 4, 4, 40, C.onInk)),
  control(
    'tool',
    76,
    rect(0, 0, 76, 76, 24, C.ink950, 'fill-opacity="0.85"') +
      gradient(
        [
          [0, C.ink600],
          [1, C.ink800],
        ],
        paint => rect(3, 3, 70, 70, 21, paint),
      ) +
      rect(4, 4, 68, 68, 20, 'none', `stroke="${C.onInk}" stroke-opacity="0.28" stroke-width="2"`),
  ),
  control(
    'swap',
    52,
    ring(25, `stroke="${C.ink600}" stroke-width="2"`) + stroke('M20 36V16L13 23M32 16V36L39 29', C.onInk, 5),
  ),
  control('round', 120, circle(60, 60, 50, 'none', `stroke="${C.amber}" stroke-width="18"`)),
  {
    name: 'radar',
    width: 192,
    height: 192,
    svg: [1, 0.66, 0.33]
      .map((share, index) => {
        const points = [-120, -60, 0, 60, 120, 180].map(degrees => {
          const angle = (degrees * Math.PI) / 180;
          return `${(96 + 86 * share * Math.cos(angle)).toFixed(1)} ${(96 + 86 * share * Math.sin(angle)).toFixed(1)}`;
        });
        return path(
          `M${points.join('L')}Z`,
          [C.ink900, C.ink800, C.ink700][index],
          `stroke="${C.ink600}" stroke-width="2"`,
        );
      })
      .join(''),
  },
  control('team', 30, circle(15, 15, 15, C.ink950) + icon('three-friends', 4, 4, 22, C.amberLight)),
  control('leader', 36, circle(18, 18, 18, C.ink950) + icon('crown', 5, 5, 26, C.amberLight)),
  ...Object.entries(hudIcons).map(([name, sign]) =>
    control(`icon_${name}`, 56, icon(sign, 0, 0, 56, '#DCE6E3')),
  ),
  control('star_on', 36, star(18, 19, 17, C.amberEdge) + star(18, 18, 14, C.amberLight)),
  control('star_off', 36, star(18, 19, 17, C.line) + star(18, 18, 14, C.well)),
  { name: 'rhombus', width: 24, height: 12, svg: rhombus(12, 6, 24) },
  { name: 'rhombus_edge', width: 24, height: 12, svg: rhombus(12, 6, 24, C.amberEdge) },
  { name: 'line', width: 8, height: 2, scale9: [0, 2, 0, 2], svg: rect(0, 0, 8, 2, 0, C.line) },
  medal(1, '#FFD27A', '#C9791B'),
  medal(2, '#DCE6E3', '#7C878C'),
  medal(3, '#F7B068', '#97470F'),
  control('coin', 40, coin(20, 20, 19)),
  control('gem', 40, gem(20, 20, 18)),
  control('flask', 40, flask(20, 21, 18)),
  control(
    'spinner',
    64,
    star(32, 32, 0, 'none') +
      path('M32 6A26 26 0 0 1 58 32', 'none', `stroke="${C.amber}" stroke-width="7" stroke-linecap="round"`) +
      circle(32, 32, 26, 'none', `stroke="${C.onInk}" stroke-opacity="0.18" stroke-width="7"`),
  ),
];
