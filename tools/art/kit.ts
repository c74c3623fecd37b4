/*
 * Builds the list of named SVG drawings that go onto the kit sheet. Small functions turn colours
 * and sizes into drawings or SVG fragments, tables of colours and names are mapped through them,
 * and the exported list at the end gathers the results. This runs once while the module loads, so
 * a helper or table has to stand above the first constant that uses it. Within a drawing, strings
 * joined later are painted over earlier ones. The scale9 insets run top, side, bottom, side and
 * enclose what must not stretch.
 */
import type { Drawing } from './atlas.ts';
import {
  C,
  circle,
  coin,
  flask,
  gem,
  glow,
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

/** One tone running down into another. */
const ink = (top: string, bottom: string, fill: (paint: string) => string) =>
  gradient(
    [
      [0, top],
      [1, bottom],
    ],
    fill,
  );

/**
 * An SVG stroke lies half on each side of its outline, so this line of 2 covers 1 unit inside and
 * 1 outside the given box. Callers pass a box inset by 2 with a radius smaller by 2, which leaves
 * 1 unit of the face visible around the line.
 */
const gloss = (x: number, y: number, w: number, h: number, radius: number, opacity: number) =>
  rect(x, y, w, h, radius, 'none', `stroke="#fff" stroke-opacity="${opacity}" stroke-width="2"`);

/**
 * The keys become part of the drawing names, and the list at the end maps over them, so a new kind
 * brings four drawings: two sizes, each up and down. The edge is the slab that shows below the
 * face, top and bottom are the ends of the face's gradient, and gloss is an opacity from 0 to 1.
 */
const buttons = {
  primary: { edge: C.amberEdge, top: '#FFCB66', bottom: '#F2A832', gloss: 0.45 },
  secondary: { edge: C.tealEdge, top: C.teal, bottom: C.tealDark, gloss: 0.18 },
  quiet: { edge: '#C7AD84', top: '#FFFDF7', bottom: '#F6EAD3', gloss: 0.45 },
  disabled: { edge: '#A39A8B', top: '#D9D2C5', bottom: '#CFC7B8', gloss: 0.3 },
};

/**
 * Stacks three layers: a slab in the edge colour, the shorter face on top of it and a thin light
 * line inside the face. Up and down differ in where the layers start and in the tones, not in the
 * size of the picture, so swapping them does not shift the layout.
 */
function button(kind: keyof typeof buttons, large: boolean, down: boolean): Drawing {
  // The field is renamed because the function gloss is called further down and would otherwise be
  // hidden by it.
  const { edge, top, bottom, gloss: shine } = buttons[kind];
  // The lip is the strip of edge visible below a raised face. Pressed, 2 units of it remain in
  // either size: a large button sinks by 4 and a small one by 3.
  const [height, radius, lip] = large ? [80, 22, 6] : [60, 18, 5];
  // Pressed, the face sinks onto its lower edge.
  const sink = down ? lip - 2 : 0;
  // The face keeps its height when it sinks. Large it is 74 high and runs from 0 to 74, or pressed
  // from 4 to 78 of 80.
  const face = height - lip;
  // A pressed face moves a quarter of the way to its edge colour. The quiet top #FFFDF7 with the
  // edge #C7AD84 becomes #f1e9da.
  const tones = down ? [mix(top, edge, 0.25), mix(bottom, edge, 0.25)] : [top, bottom];
  // Side insets of 24 clear the larger corner radius of 22 and leave 16 of the 64 units to
  // stretch. The top and bottom insets are 0, so the height is meant to stay as drawn. A name
  // reads like button_primary_large_down; the raised state has no suffix.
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

/**
 * The two states differ in height as well as in colour: the active tab is 64 high and opaque, the
 * other one 56 high and slightly transparent.
 */
function tab(on: boolean): Drawing {
  const [height, r] = on ? [64, 20] : [56, 16];
  // Runs from the lower left up, over two rounded corners and down again. The lower corners stay
  // square, which a rect with a radius could not give. The active tab comes out as M0 64V20Q0 0 20
  // 0H44Q64 0 64 20V64Z.
  const shape = `M0 ${height}V${r}Q0 0 ${r} 0H${64 - r}Q64 0 64 ${r}V${height}Z`;
  // The side insets of 24 must stay at least as wide as the corner, here 20 or 16, or stretching
  // would distort the curve.
  return {
    name: on ? 'tab_on' : 'tab_off',
    width: 64,
    height,
    scale9: [0, 24, 0, 24],
    svg: path(shape, on ? C.paper : C.ink900, on ? '' : 'fill-opacity="0.86"'),
  };
}

/** Panels carry their shadow: 2 more on each side, 12 more below. */
const shadow = (height: number) => rect(0, 10, 100, height, 34, '#000', 'fill-opacity="0.3"');

/**
 * The height is that of the body alone, and the drawing around it has to be 12 taller to hold the
 * shadow: 150 goes with 162 in panel, 100 with 112 in panel_plain. The radii 34, 32 and 29 shrink
 * by the same 2 and 3 units as the insets, so shadow, border and paper keep concentric corners.
 */
const panelBody = (height: number) =>
  shadow(height) + rect(2, 0, 96, height, 32, C.amberEdge) + rect(5, 3, 90, height - 6, 29, C.paper);

/**
 * A panel with a dark head. The head follows the upper corners of the paper inside the border and
 * ends at 80, where an amber strip 3 high closes it at 83. The top inset of 88 keeps both
 * unstretched, and the bottom inset of 48 starts at 114, above the lower corners that begin at
 * 118. Only the 26 units between them grow in height, so moving the strip means checking the top
 * inset too.
 */
const panel: Drawing = {
  name: 'panel',
  width: 100,
  height: 162,
  scale9: [88, 38, 48, 38],
  svg:
    panelBody(150) +
    gradient(
      [
        [0, C.ink600],
        [1, C.ink800],
      ],
      paint => path('M5 80V32Q5 3 34 3H66Q95 3 95 32V80Z', paint),
    ) +
    rect(5, 80, 90, 3, 0, C.amber),
};

/**
 * Upper and lower tone of a fill. Each entry yields two drawings, such as bar_amber at 14 high and
 * gauge_amber at 22. Centred in their grounds of 20 and 28, both leave a margin of 3 above and
 * below. The key ink is taken: it would produce a second drawing called bar_ink.
 */
const bars = {
  amber: ['#FFC55C', '#E8942A'],
  green: ['#7FD6A0', '#3F9F6B'],
  blue: ['#8CCBF2', '#3679BD'],
  red: ['#FF9C86', '#C23A3A'],
};

/**
 * For square pictures that keep their proportions: it sets no scale9. The SVG has to be drawn for
 * the given size, since nothing here scales it.
 */
const control = (name: string, size: number, svg: string): Drawing => ({
  name,
  width: size,
  height: size,
  svg,
});

/** A round control on ink or over scenery. */
const ring = (sign: string) =>
  circle(26, 26, 26, C.ink900) +
  circle(26, 26, 25, 'none', `stroke="${C.onInkSecond}" stroke-opacity="0.5" stroke-width="2"`) +
  sign;

/**
 * Open strokes for 1, 2 and 3, picked by the index of the place. The medal moves them by 2 and 20,
 * which brings them to about the middle of its disc at 30,43. A further place needs a further
 * digit here, because the lookup is not checked and would write the text undefined into the path.
 */
const digits = [
  'M24 20L30 15V31',
  'M22 19Q23 15 28 15Q34 15 34 20Q34 24 22 31H35',
  'M22 16H34L27 22Q35 22 35 27Q34 32 28 32Q23 32 21 29',
];

/** Gold, silver and bronze for the first three. */
const places = [
  { light: '#FFD667', dark: '#E59A24', rim: '#9A5A0C', digit: '#4F2B05', row: '#E3B04C', tint: '#FFE9B8' },
  { light: '#EEF3F5', dark: '#A9BAC3', rim: '#61757F', digit: '#26343B', row: '#A9BAC3', tint: '#E9EEEE' },
  { light: '#F3B98A', dark: '#C87843', rim: '#7E421C', digit: '#3E1C08', row: '#D79A6C', tint: '#F8DCC2' },
].flatMap(({ light, dark, rim, digit, row, tint }, index): Drawing[] => [
  {
    name: `medal_${index + 1}`,
    width: 60,
    height: 72,
    svg:
      path('M10 0L26 30L10 36L0 4ZM50 0L34 30L50 36L60 4Z', '#B5432F') +
      circle(30, 44, 27, rim) +
      gradient(
        [
          [0, light],
          [1, dark],
        ],
        paint => circle(30, 43, 24, paint),
      ) +
      circle(30, 43, 18.5, 'none', 'stroke="#fff" stroke-opacity="0.5" stroke-width="2"') +
      `<g transform="translate(2 20)">${stroke(digits[index]!, digit, 4.5)}</g>`,
  },
  {
    name: `row_${index + 1}`,
    width: 96,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg:
      rect(0, 0, 96, 64, 20, row) +
      gradient(
        [
          [0, tint],
          [0.7, C.card],
        ],
        paint => rect(2, 2, 92, 60, 18, paint),
        true,
      ),
  },
]);

/** The square button of a tool, in ink or in the colour of offers. */
const tool = (name: string, top: string, bottom: string): Drawing =>
  control(
    name,
    76,
    rect(0, 0, 76, 76, 24, C.ink950, 'fill-opacity="0.85"') +
      gradient(
        [
          [0, top],
          [1, bottom],
        ],
        paint => rect(3, 3, 70, 70, 21, paint),
      ) +
      rect(4, 4, 68, 68, 20, 'none', `stroke="${C.onInk}" stroke-opacity="0.28" stroke-width="2"`),
  );

/** A vertical run of one ink into another, 8 wide: it stretches sideways. */
const shade = (name: string, height: number, stops: Parameters<typeof gradient>[0]): Drawing => ({
  name,
  width: 8,
  height,
  scale9: [0, 3, 0, 3],
  svg: gradient(stops, paint => rect(0, 0, 8, height, 0, paint)),
});

/** The main screen's bottom bar swells around its middle button. */
const swell = 'M0 56H262Q280 56 292 42Q318 16 360 16Q402 16 428 42Q440 56 458 56H720';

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
  more: 'hamburger-menu',
  record: 'scroll-quill',
  debug: 'beetle-shell',
  settings: 'gears',
  edit: 'quill-ink',
  server: 'village',
  news: 'book-cover',
  dice: 'perspective-dice-six-faces-random',
  filter: 'funnel',
  gear: 'anvil',
  speed: 'hourglass',
  shop: 'shop',
  reward: 'present',
  map: 'treasure-map',
};

/** Carries a title over the upper edge of a panel: 84 high, the tails 20 lower. */
const ribbon = (
  name: string,
  [top, bottom, tail, fold]: readonly [string, string, string, string],
): Drawing => ({
  name,
  width: 280,
  height: 104,
  scale9: [0, 130, 0, 130],
  svg:
    path('M88 20H0L28 62L0 104H88ZM192 20H280L252 62L280 104H192Z', tail) +
    path('M60 80L88 104V80ZM220 80L192 104V80Z', fold) +
    ink(top, bottom, paint => rect(60, 0, 160, 84, 12, paint)) +
    path('M74 9H206M74 75H206', 'none', `stroke="${C.amberLight}" stroke-opacity="0.8" stroke-width="2.5"`) +
    rhombus(104, 42, 26, C.amberLight) +
    rhombus(176, 42, 26, C.amberLight),
});

/** Names a card from its left edge. */
const pennant: Drawing = {
  name: 'pennant',
  width: 100,
  height: 70,
  scale9: [0, 40, 0, 30],
  svg:
    path('M0 56H14V70Z', '#6E2611') +
    ink('#EE8A48', '#C4532A', paint => path('M0 0H100L78 28L100 56H0Z', paint)) +
    path('M4 7H86M4 49H86', 'none', `stroke="${C.amberLight}" stroke-opacity="0.8" stroke-width="2.5"`),
};

/** Paper around a picture that lies on it: rounds its corners. */
const mount: Drawing = {
  name: 'mount',
  width: 64,
  height: 64,
  scale9: [24, 24, 24, 24],
  svg:
    path(
      'M0 0H64V64H0ZM22 1Q1 1 1 22V42Q1 63 22 63H42Q63 63 63 42V22Q63 1 42 1Z',
      C.paper,
      'fill-rule="evenodd"',
    ) + rect(1.5, 1.5, 61, 61, 21, 'none', `stroke="${C.line}" stroke-width="3"`),
};

/** Only a frame: the scenery is its ground. */
const frame: Drawing = {
  name: 'frame',
  width: 80,
  height: 80,
  scale9: [36, 36, 36, 36],
  svg:
    rect(1.5, 1.5, 77, 77, 28, 'none', `stroke="${C.amber}" stroke-width="3"`) +
    rect(7, 7, 66, 66, 23, 'none', `stroke="${C.onInk}" stroke-opacity="0.22" stroke-width="2"`),
};

/** What stands where a list has nothing to show: paper tones and one colour. Its ground is at 120,152. */
const nothing = (name: string, svg: string): Drawing => ({
  name: `nothing_${name}`,
  width: 240,
  height: 170,
  svg:
    `<g transform="translate(120 152)"><ellipse cy="4" rx="112" ry="13" fill="${C.line}" opacity="0.7"/>` +
    `${path('M-116 2C-84 -42 -40 -26 0 -38C46 -52 84 -30 116 2Z', '#DDCBA6')}${svg}</g>`,
});

/**
 * Coordinates count from the ground point that nothing() sets at 120,152, so the left bird starts
 * at 6,60 in the picture. Usable only inside a drawing made by that function.
 */
const birds = stroke('M-114 -92q8 -9 16 0q8 -9 16 0M74 -132q7 -8 14 0q7 -8 14 0', '#A98C62', 4);

/**
 * Zero is the middle of the ground and negative y goes up. The picture therefore reaches from -120
 * to 120 sideways and from -152 to 18 in height, and anything beyond is outside it. Each object
 * starts with its broad shapes; the darker right-hand sides and the dark openings follow and have
 * to stay behind them in the sum, or the broad shapes would cover them.
 */
const nothings = [
  nothing(
    'mail',
    path('M-8 0V-74H8V0Z', '#A97C48') +
      path('M2 0V-74H8V0Z', '#8A5F33') +
      path('M-50 -66V-104C-50 -134 -6 -134 -6 -104V-66Z', '#3D8793') +
      path('M-28 -126H30C52 -126 52 -104 52 -104V-66H-6V-104C-6 -118 -14 -126 -28 -126Z', '#5FA6AF') +
      path('M-6 -66H52V-74H-6Z', '#286370') +
      path('M-42 -70V-102C-42 -122 -14 -122 -14 -102V-70Z', C.ink800) +
      path('M36 -104V-140H58V-126H41V-104Z', '#E07B45') +
      birds,
  ),
  // An open chest, swept clean.
  nothing(
    'goods',
    path('M-62 -60L-74 -112C-70 -138 62 -138 66 -112L54 -60Z', '#5FA6AF') +
      path('M-54 -62L-64 -106C-58 -122 50 -122 56 -106L46 -62Z', C.ink800) +
      path('M-66 -64H58L50 2H-58Z', '#B98A4E') +
      path('M26 -64H58L50 2H20Z', '#94692F') +
      path('M-68 -70H60V-54H-68Z', '#3D8793') +
      path('M28 -70H60V-54H28Z', '#286370') +
      path('M-16 -62H8V-34L-4 -26L-16 -34Z', '#E8D3A6') +
      path('M-7 -50H-1V-38H-7Z', '#6B4A30') +
      birds,
  ),
  // A camp without anybody in it.
  nothing(
    'people',
    path('M-96 0L-34 -112L28 0Z', '#5FA6AF') +
      path('M-34 -112L28 0H2Z', '#3D8793') +
      path('M-34 -112L-52 0H-20Z', C.ink800) +
      stroke('M-34 -112V-130', '#8A5F33', 5) +
      path('M-34 -132L-8 -124L-34 -116Z', '#E07B45') +
      stroke('M56 -4L92 -18M58 -18L92 -4', '#8A5F33', 9) +
      path('M74 -22C58 -34 70 -46 72 -60C86 -48 94 -34 74 -22Z', '#E8C27A') +
      stroke('M76 -76q-8 -10 0 -20q8 -10 0 -20', '#CDB68C', 5),
  ),
];

/**
 * The spread entries are generated: sixteen buttons from four kinds, two sizes and two states, one
 * cell for each rarity with its index in the name, two fills for each bar colour and one icon for
 * each main screen sign. Changing a key in one of those tables therefore renames drawings. An icon
 * name missing from the icon set throws while this list is being built, so importing the module
 * fails and no sheet is written. Round ends need side insets of about half the height: a gauge
 * fill 22 high and 24 wide keeps 11 on each side and stretches the 2 between.
 */
export const kitDrawings: Drawing[] = [
  { name: 'white', width: 8, height: 8, scale9: [2, 2, 2, 2], svg: rect(0, 0, 8, 8, 0, '#fff') },
  shade('topbar', 112, [
    [0, C.ink950, 0.95],
    [0.75, C.ink950, 0.7],
    [1, C.ink950, 0],
  ]),
  shade('bottombar', 112, [
    [0, C.ink950, 0],
    [0.4, C.ink950, 0.7],
    [1, C.ink950, 0.95],
  ]),
  shade('mask', 8, [
    [0, C.ink950, 0.8],
    [1, C.ink950, 0.8],
  ]),
  shade('fade', 40, [
    [0, C.paper, 0],
    [1, C.paper],
  ]),
  shade('footer', 144, [
    [0, C.ink900],
    [1, C.ink950],
  ]),
  {
    name: 'hud_bar',
    width: 720,
    height: 184,
    svg:
      gradient(
        [
          [0, C.ink700],
          [1, C.ink900],
        ],
        paint => path(`${swell}V184H0Z`, paint),
      ) + path(swell, 'none', `stroke="${C.amber}" stroke-width="3"`),
  },
  control(
    'hud_disc',
    108,
    circle(54, 54, 54, C.amberEdge) +
      gradient(
        [
          [0, C.amberLight],
          [1, '#EE9D2B'],
        ],
        paint => circle(54, 51, 51, paint),
      ) +
      circle(54, 51, 46, 'none', 'stroke="#fff" stroke-opacity="0.45" stroke-width="2"'),
  ),
  pennant,
  mount,
  frame,
  ribbon('ribbon', ['#EE8A48', '#C4532A', '#B64A24', '#6E2611']),
  ribbon('ribbon_teal', [C.teal, C.tealDark, C.tealEdge, C.ink900]),
  { name: 'hud_glow', width: 140, height: 104, svg: glow(70, 52, 70, 52, C.amber, 0.42) },
  control('hud_head', 108, rect(0, 0, 108, 108, 24, C.amber) + rect(3, 3, 102, 102, 21, C.ink900)),
  {
    name: 'sheet',
    width: 80,
    height: 48,
    scale9: [32, 32, 4, 32],
    svg: path('M0 48V28Q0 0 28 0H52Q80 0 80 28V48Z', C.paper),
  },
  panel,
  { name: 'panel_plain', width: 100, height: 112, scale9: [38, 38, 48, 38], svg: panelBody(100) },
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
    svg: rect(0, 0, 64, 64, 20, C.well) + rect(2, 2, 60, 60, 18, C.card),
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
          [1, C.ink800],
        ],
        paint => rect(3, 3, 58, 58, 17, paint),
      ),
  },
  {
    name: 'card',
    width: 48,
    height: 48,
    scale9: [20, 20, 20, 20],
    svg: rect(0, 0, 48, 48, 16, C.well) + rect(2, 2, 44, 44, 14, C.card),
  },
  // An offer that can be claimed now.
  {
    name: 'row_due',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg: rect(0, 0, 64, 64, 20, C.amber) + rect(2.5, 2.5, 59, 59, 17.5, '#FFF3D2'),
  },
  {
    name: 'segment',
    width: 48,
    height: 60,
    scale9: [0, 20, 0, 20],
    svg: ink(C.ink600, C.ink800, paint => rect(0, 0, 48, 60, 18, paint)),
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
  // A bar that carries its number.
  { name: 'gauge', width: 32, height: 28, scale9: [0, 14, 0, 14], svg: rect(0, 0, 32, 28, 14, C.ink800) },
  ...Object.entries(bars).flatMap(([name, [top, bottom]]) =>
    Object.entries({ bar: 14, gauge: 22 }).map(([kind, height]) => ({
      name: `${kind}_${name}`,
      width: 24,
      height,
      scale9: [0, height / 2, 0, height / 2],
      svg: ink(top!, bottom!, paint => rect(0, 0, 24, height, height / 2, paint)),
    })),
  ),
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
      rect(0, 0, 64, 44, 22, C.ink900) +
      rect(1, 1, 62, 42, 21, 'none', `stroke="${C.onInk}" stroke-opacity="0.2" stroke-width="2"`),
  },
  { name: 'pill', width: 44, height: 38, scale9: [0, 19, 0, 19], svg: rect(0, 0, 44, 38, 19, C.ink900) },
  {
    name: 'pill_amber',
    width: 44,
    height: 38,
    scale9: [0, 19, 0, 19],
    svg: rect(0, 0, 44, 38, 19, C.amberEdge),
  },
  // On paper ink is solid: whatever shines through makes it grey. Over scenery it may.
  {
    name: 'plate_ink',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg:
      ink(C.ink800, C.ink900, paint => rect(0, 0, 64, 64, 22, paint)) +
      rect(1, 1, 62, 62, 21, 'none', `stroke="${C.ink600}" stroke-opacity="0.7" stroke-width="2"`),
  },
  {
    name: 'plate_veil',
    width: 64,
    height: 64,
    scale9: [24, 24, 24, 24],
    svg:
      rect(0, 0, 64, 64, 22, C.ink950, 'fill-opacity="0.84"') +
      rect(1, 1, 62, 62, 21, 'none', `stroke="${C.onInk}" stroke-opacity="0.18" stroke-width="2"`),
  },
  {
    name: 'plate_power',
    width: 80,
    height: 60,
    scale9: [0, 32, 0, 32],
    svg:
      ink(C.ink800, C.ink900, paint => rect(0, 0, 80, 60, 30, paint)) +
      rect(1, 1, 78, 58, 29, 'none', `stroke="${C.amber}" stroke-width="2"`),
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
  control('close', 52, ring(stroke('M17 17L35 35M35 17L17 35', C.onInk, 5))),
  control('arrow_left', 52, ring(stroke('M30 15L19 26L30 37', C.onInk, 6))),
  control('arrow_right', 52, ring(stroke('M22 15L33 26L22 37', C.onInk, 6))),
  control('swap', 52, ring(stroke('M20 36V16L13 23M32 16V36L39 29', C.onInk, 5))),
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
  tool('tool', C.ink600, C.ink800),
  tool('tool_hot', '#E9803F', '#B64A24'),
  control('round', 120, circle(60, 60, 50, 'none', `stroke="${C.amber}" stroke-width="18"`)),
  {
    name: 'radar',
    width: 192,
    height: 192,
    svg: [1, 0.66, 0.33]
      .map((share, index) => {
        // Six corners 60 degrees apart make a hexagon around 96,96. As y grows downwards, -120 and
        // -60 are the two upper corners, which gives a level top edge, and 0 and 180 are the
        // points on the right and left.
        const points = [-120, -60, 0, 60, 120, 180].map(degrees => {
          const angle = (degrees * Math.PI) / 180;
          // The full share has a radius of 86 and so stays 10 clear of the picture's edge. Its
          // first corner, at -120 degrees, becomes 53.0 21.5. Rounding to one decimal also removes
          // the tiny remainders that sine and cosine leave.
          return `${(96 + 86 * share * Math.cos(angle)).toFixed(1)} ${(96 + 86 * share * Math.sin(angle)).toFixed(1)}`;
        });
        // The shares run from large to small because each hexagon is filled and would hide a
        // smaller one painted before it. A fourth share would need a fourth colour: without one,
        // path falls back to no fill and only the outline appears.
        return path(
          `M${points.join('L')}Z`,
          [C.ink900, C.ink800, C.ink700][index],
          `stroke="${C.ink600}" stroke-width="2"`,
        );
      })
      .join(''),
  },
  {
    name: 'scrim',
    width: 8,
    height: 180,
    scale9: [0, 3, 0, 3],
    svg: gradient(
      [
        [0, C.ink950, 0.85],
        [0.6, C.ink950, 0.45],
        [1, C.ink950, 0],
      ],
      paint => rect(0, 0, 8, 180, 0, paint),
    ),
  },
  control('team', 30, circle(15, 15, 15, C.ink950) + icon('three-friends', 4, 4, 22, C.amberLight)),
  control('leader', 36, circle(18, 18, 18, C.ink950) + icon('crown', 5, 5, 26, C.amberLight)),
  ...Object.entries(hudIcons).map(([name, sign]) =>
    control(`icon_${name}`, 56, icon(sign, 0, 0, 56, '#DCE6E3')),
  ),
  control('star_on', 36, star(18, 19, 17, C.amberEdge) + star(18, 18, 14, C.amberLight)),
  control('star_off', 36, star(18, 19, 17, C.line) + star(18, 18, 14, C.well)),
  { name: 'rhombus', width: 24, height: 12, svg: rhombus(12, 6, 24) },
  { name: 'rhombus_light', width: 24, height: 12, svg: rhombus(12, 6, 24, C.amberLight) },
  { name: 'rhombus_edge', width: 24, height: 12, svg: rhombus(12, 6, 24, C.amberEdge) },
  { name: 'line', width: 8, height: 2, scale9: [0, 2, 0, 2], svg: rect(0, 0, 8, 2, 0, C.line) },
  ...places,
  ...nothings,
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
