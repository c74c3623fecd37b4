/*
 * Draws the guild's screens into the shared world: the grounds with their buildings, the emblems
 * of the tech centre, the banners of the stages and a row of button icons. drawGuild calls the
 * parts one after the other, and none uses a result of another. For the grounds, plots is the
 * common source: the paths, the paving and the clearings in the woods are all measured from it,
 * while the buildings are drawn around their own origin and handed to raise one by one. Emblems
 * and stage pictures are gathered into sheets, and each sheet is then named in a group.
 */
import { C, circle, gradient, icon, path, rect, reliefIcon, stroke } from '../../tools/art/svg.ts';
import { at, crowd, gate, grove, raise, stoneRing } from './city.ts';
import { box, castle, distance, flag, house, land, tower, villager } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// The guild's grounds: a lawn in the woods with a square in its middle, and paths to the buildings around it.

const [WIDTH, HEIGHT] = [960, 1600];
/**
 * Every path starts here, and the statue stands on this point.
 */
const SQUARE = [480, 790] as const;

/** Where the buildings stand. */
const plots = {
  ghdt: [480, 501],
  kjzx: [248, 690],
  ghsd: [712, 670],
  ghcj: [256, 915],
  ghbs: [704, 890],
  ghfb: [480, 1010],
  ghz: [256, 1120],
  tribe: [704, 1130],
} as const;

/**
 * Scales about 0 0, so the art must be drawn around that point; otherwise its place changes along
 * with its size.
 */
const scaled = (scale: number, art: string) => `<g transform="scale(${scale})">${art}</g>`;

/**
 * The point x y is the middle of the tent's foot. The dark right half is laid over the full shape,
 * and the opening over both.
 */
const tent = (x: number, y: number, color: string, dark: string) =>
  at(
    x,
    y,
    path('M-44 8L0 -62L44 8Q0 26 -44 8Z', color) +
      path('M0 -62L44 8Q26 16 8 17Z', dark) +
      path('M-6 18L0 -24L10 17Z', '#452207') +
      path('M0 -62V-78', 'none', 'stroke="#6B4A30" stroke-width="3"'),
  );

/**
 * Keys match those of plots and become part of the picture names. Art and spark are drawn around
 * the building's own 0 0, and bounds gives left, top, right and bottom around the art. When art
 * grows, bounds has to grow too: the rock of ghbs reaches from -160 to 164, which at a scale of
 * 0.66 is -106 to 108, just within -110 and 110.
 */
const buildings: Record<string, Parameters<typeof raise>[1]> = {
  ghdt: {
    bounds: [-150, -210, 160, 90],
    art: scaled(0.62, castle(-2.1, -2.1)),
    spark: { x: 0, y: -150, color: '#FFD27A', size: 26 },
  },
  kjzx: {
    bounds: [-90, -230, 100, 20],
    art: at(
      0,
      -40,
      house(-0.7, -0.6, 1.4, 1.2, 44, 'purple', { door: true }) + tower(-0.9, -1, 0.5, 108, 'purple', 46),
    ),
    spark: { x: -8, y: -170, color: '#78B4EA', size: 26 },
  },
  ghcj: {
    bounds: [-100, -150, 110, 30],
    art:
      at(0, -30, house(-0.8, -0.7, 1.6, 1.4, 42, 'red', { door: true })) +
      [-84, -66, -48]
        .map(x =>
          path(
            `M${x} 16q2 -30 0 -34M${x} -6q-8 -4 -9 -12M${x} -8q8 -4 9 -12`,
            'none',
            'stroke="#E3A04C" stroke-width="4"',
          ),
        )
        .join(''),
  },
  ghsd: {
    bounds: [-90, -130, 90, 30],
    art:
      path('M-70 14V-56H70V14Z', '#8A5526') +
      path('M-60 14V-46H60V14Z', '#5A3219') +
      path('M-84 -52L-64 -114H64L84 -52Z', '#3D8793') +
      [-56, -14, 28]
        .map(x => path(`M${x} -52L${x * 0.76 + 2} -114H${x * 0.76 + 20}L${x + 28} -52Z`, '#F2E4C6'))
        .join('') +
      rect(-72, -10, 144, 26, 5, '#B77A3C') +
      [-40, -10, 24].map((x, i) => circle(x, -20, 13, ['#F5B13D', '#78B4EA', '#C23A3A'][i]!)).join(''),
  },
  ghbs: {
    bounds: [-110, -160, 110, 40],
    art: scaled(
      0.66,
      path('M-160 40L-60 -170L-20 -140L30 -210L84 -110L110 -130L164 40Z', '#6E5A63') +
        path('M30 -210L84 -110L110 -130L164 40H40L10 -60Z', '#4A3A44') +
        path('M-48 40C-52 -60 52 -60 48 40Z', '#1D1510') +
        circle(-16, -6, 7, '#FF9C86') +
        circle(16, -6, 7, '#FF9C86'),
    ),
    spark: { x: 0, y: -6, color: '#E9803F', size: 24 },
  },
  ghfb: {
    bounds: [-90, -160, 90, 50],
    art: gate('#533389', '#C2A3F0'),
    spark: { x: 0, y: -56, color: '#C2A3F0', size: 28 },
  },
  ghz: {
    bounds: [-110, -130, 110, 40],
    art:
      `<ellipse cx="0" cy="12" rx="104" ry="26" fill="#20382C" opacity="0.25"/>` +
      tent(-44, 0, '#C4503F', '#93352B') +
      tent(40, 10, '#C4503F', '#93352B') +
      flag(-1, 0.6, 40, '#E07B45') +
      flag(1, -0.4, 44, '#E07B45'),
  },
};

/**
 * Each path is the straight line from the square to a plot; the nearest one counts. A new plot
 * gets its path by being listed.
 */
const toPaths = (x: number, y: number) =>
  Math.min(...Object.values(plots).map(plot => distance(x, y, SQUARE, plot)));

/**
 * With both ends the same, the line shrinks to a point, which makes the square round: everything
 * within 170 of its centre is paved.
 */
const isPaved = (x: number, y: number) => toPaths(x, y) < 46 || distance(x, y, SQUARE, SQUARE) < 170;

/**
 * From bottom to top: ring, plinth, figure, spear. The plinth is 34 high and the figure is raised
 * by the same 34, so the two numbers belong together.
 */
const statue =
  stoneRing(56) +
  box(-0.35, -0.35, 0, 0.7, 0.7, 34, ['#EFE0C0', '#E6D5B4', '#B9A27A']) +
  at(0, -34, scaled(1.5, villager(0, 0, '#C9D3D6', '#A9BAC3'))) +
  path('M22 -40L44 -92', 'none', 'stroke="#A9BAC3" stroke-width="5"') +
  path('M40 -84L50 -106L48 -82Z', '#F5B13D');

function drawGrounds(): void {
  // A tree needs 70 to the nearest path, more than the 46 that are paved. It must also keep clear
  // of each plot, sideways or up and down: near ghdt at 480 501 a tree at 560 560 is refused,
  // being 80 aside and 59 below, while 560 600 passes this plot because 600 is beyond 501 + 95.
  const free = (x: number, y: number) =>
    toPaths(x, y) > 70 &&
    Object.values(plots).every(([px, py]) => Math.abs(px - x) > 125 || y > py + 95 || y < py - 150);
  const camp =
    tent(-40, -6, '#3D8793', '#286370') + tent(44, 4, '#7B62AE', '#573F88') + flag(0.1, -0.8, 60, '#F5B13D');
  const people = [
    [400, 800, '#2A7480', '#C4622D'],
    [560, 770, '#B5432F', '#3A2D3A'],
    [590, 830, '#7E55BE', '#5A3E86'],
    [330, 1000, '#3F8F57', '#2F3B55'],
  ] as const;
  // This plot has no entry in buildings, so its camp is painted into the background instead.
  const [tribeX, tribeY] = plots.tribe;
  // Each entry of the crowd pairs the y of a foot with its art. That y has to be the one the art
  // is drawn at, as with the statue's 790; the people are listed with x first and are turned round
  // for this.
  world.image(
    'gonghui_bg_png',
    WIDTH,
    HEIGHT,
    land(WIDTH, HEIGHT, 17, (x, y) => (isPaved(x, y) ? 'path' : 'grass')) +
      crowd([
        ...grove(WIDTH, 0, 430, 150, 9, (x, y) => free(x, y) || y < 330),
        ...grove(WIDTH, 430, HEIGHT, 190, 23, free),
        [SQUARE[1], at(...SQUARE, statue)],
        [tribeY, at(tribeX, tribeY, scaled(1.1, camp))],
        ...people.map(([x, y, coat, hair]) => [y, villager(x, y, coat, hair)] as const),
      ]),
    1,
  );
}

/** The emblems of the professions, amid what the tech centre teaches them. */
function drawTechCentre(): void {
  // The tone disc of 41 on the dark one of 44 leaves a dark rim of 3. The icon begins at 32 and is
  // 56 wide, so its middle is at 60 like that of the circles.
  const emblem = (picture: string, tone: string, dark: string) =>
    circle(60, 60, 56, 'none', `stroke="${tone}" stroke-width="3" stroke-dasharray="8 10"`) +
    circle(60, 60, 44, dark) +
    circle(60, 60, 41, tone) +
    reliefIcon(picture, 32, 32, 56, dark);
  const drawing = (name: string, svg: string, width = 120, height = 120) => ({ name, width, height, svg });
  world.sheet('_guild_skill_m', [
    drawing('gonghui_img_jineng1', emblem('broadsword', '#C23A3A', '#861F26')),
    drawing('gonghui_img_jineng2', emblem('crystal-wand', '#7E55BE', '#533389')),
    drawing('gonghui_img_jineng5', emblem('heart-plus', '#3F8F57', '#24613A')),
    drawing('gonghui_img_jineng3', emblem('bow-arrow', '#CF6A20', '#97470F')),
    drawing('gonghui_img_jiantou', stroke('M4 12H24M16 4L25 12L16 20', C.success, 4), 30, 24),
  ]);
  // The group refers to the sheet by its name with _json added; rename both together.
  world.group('group_guild_skill', ['_guild_skill_m_json']);
}

/** The stages that a guild clears: a banner of each race, in frames that tell how far the guild is. */
function drawStages(): void {
  const [width, height] = [200, 280];
  const drawing = (name: string, art: string, w = width, h = height) => ({
    name: `gonghui_img_${name}`,
    width: w,
    height: h,
    svg: art,
  });
  // The emblem shows at 14% opacity, centred at 40 + 60 = 100, and a dark curved field lies over
  // the lower part of the banner.
  const banner = (top: string, bottom: string, emblem: string) =>
    gradient(
      [
        [0, top],
        [1, bottom],
      ],
      paint => rect(0, 0, width, height, 22, paint),
    ) +
    icon(emblem, 40, 66, 120, C.onInk, 'opacity="0.14"') +
    path('M0 196Q100 150 200 196V258Q200 280 178 280H22Q0 280 0 258Z', C.ink950, 'opacity="0.35"');
  /** Nobody has been here yet: a barred gate in the rock. */
  const sealed =
    banner(C.ink600, C.ink900, 'mountaintop') +
    path('M40 222V138Q40 78 100 78T160 138V222Z', C.ink700) +
    path('M40 222V138Q40 78 100 78V92Q56 94 56 140V222Z', C.ink600) +
    path('M56 222V140Q56 92 100 92T144 140V222Z', C.ink950) +
    [74, 100, 126].map(x => rect(x - 4, 96 + Math.abs(x - 100) * 0.3, 8, 126, 0, C.ink700)).join('') +
    rect(56, 146, 88, 7, 0, C.ink700) +
    circle(100, 168, 25, C.amberEdge) +
    icon('padlock', 84, 151, 32, C.onInk);
  // Lies 3 inside the picture, so that a stroke of 6 reaches exactly to its border and is not cut.
  const rim = (color: string, more = '') =>
    rect(3, 3, width - 6, height - 6, 20, 'none', `stroke="${color}" stroke-width="6"`) + more;
  const dot = (fill: string) => circle(11, 11, 11, C.amberEdge) + circle(11, 11, 8, fill);
  const seal =
    circle(50, 50, 48, C.success) +
    circle(50, 50, 41, 'none', `stroke="${C.successOnInk}" stroke-width="3"`) +
    words('已通关', 50, 50, { size: 26, width: 0 });
  // Number 00 is the barred gate, and the races follow from 01 in the order of the list: guards is
  // 01, sun is 06. Seal and dots pass their own size, as the default is that of a banner.
  world.sheet('_guild_instance_m', [
    drawing('beijingtu00', sealed),
    ...[
      ['#4E8FC9', '#1F4F85', 'guards'],
      ['#C98A4E', '#7A3F12', 'orc-head'],
      ['#8A97A0', '#3F4A52', 'skull-crossed-bones'],
      ['#67B07A', '#24613A', 'oak-leaf'],
      ['#D0655B', '#7C2424', 'horned-helm'],
      ['#E0B04E', '#97600F', 'sun'],
    ].map(([top, bottom, emblem], index) =>
      drawing(`beijingtu0${index + 1}`, banner(top!, bottom!, emblem!)),
    ),
    drawing('fuben01', rim(C.ink600)),
    drawing('fuben02', rim('#A39A8B')),
    drawing('fuben03', rim(C.amber)),
    drawing('tongguan', seal, 100, 100),
    drawing('yuandian', dot(C.well), 22, 22),
    drawing('yuandiandi', dot(C.amber), 22, 22),
  ]);
  world.group('group_guild_instance', ['_guild_instance_m_json']);
  world.image('jjc_icon_pm_jisha_png', 72, 72, icon('crossed-swords', 4, 4, 64, C.danger));
}

export function drawGuild(): void {
  drawStages();
  drawTechCentre();
  drawGrounds();
  // Names come out as gonghui_bg_ghdt and so on. The loop runs over buildings and not over plots,
  // so the camp gets no picture here.
  for (const [name, plot] of Object.entries(buildings)) raise(`gonghui_bg_${name}`, plot);
  for (const [name, picture] of Object.entries({
    qiandao: 'calendar',
    yaoqing: 'megaphone',
    shenqing: 'tied-scroll',
    tuihui: 'exit-door',
    paihang: 'trophy-cup',
    jiangli: 'open-treasure-chest',
    zhenrong: 'team-upgrade',
  }))
    world.image(`gonghui_btn_${name}_png`, 48, 48, icon(picture, 4, 4, 40, C.onInk));
}
