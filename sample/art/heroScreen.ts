/*
 * Draws the pictures and light effects of the hero screens as SVG strings and hands them over
 * under fixed names: still pictures through `world.image`, animated ones through `skeleton`. The
 * constants and small helpers only hold data or build strings; nothing is handed over until
 * `drawHeroScreen` runs, which draws the stills first and then five rises of light. One `Scene`
 * supplies the colours for both a background and its pedestal, so the two match.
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
  reliefIcon,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

/**
 * The hills and the ground are drawn with 960 written into their paths, so a new `WIDTH` needs new
 * paths too.
 */
const [WIDTH, HEIGHT] = [960, 1600];
/** Where the hero stands, from the top. */
const FEET = 894;

/**
 * One landscape. `scenery` reads all of it but `stone`, which goes to `pedestal`.
 */
interface Scene {
  /** From the top of the sky down to the horizon. */
  sky: readonly [string, string, string, string];
  /**
   * Colour of the glow in the sky behind the hills.
   */
  light: string;
  /**
   * Far hills, laid on at 0.7 opacity so that the sky tints them.
   */
  far: string;
  /**
   * Near hills; mixed with `far` it also colours the details.
   */
  near: string;
  ground: string;
  stone: string;
  /** What grows or stands on the hills. */
  details: (near: string) => string;
}

/**
 * The positions leave the middle open for the hero: nothing stands between x = 298 and 710.
 */
const towers = (fill: string) =>
  [150, 258, 716, 800]
    .map((x, i) => {
      // Heights alternate between 96 and 140, which puts the tops of the walls at 694 and 650.
      const h = 96 + (i % 2) * 44;
      const top = 790 - h;
      const window = rect(x + 13, top + 26, 8, 14, 4, C.amberLight, 'opacity="0.85"');
      return (
        path(
          `M${x} 820V${top}H${x - 6}V${top - 12}L${x + 17} ${top - 46}L${x + 40} ${top - 12}V${top}H${x + 34}V820Z`,
          fill,
        ) + window
      );
    })
    .join('');

const trees = (fill: string) =>
  [110, 176, 250, 322, 640, 706, 784, 850]
    .map((x, i) => {
      // Sizes cycle through 1, 1.3 and 1.6, with the tips at 790 - 150 * s: 640, 595 and 550.
      const s = 1 + (i % 3) * 0.3;
      // Three triangles from top to bottom, each starting lower and growing wider. At size 1 the
      // tips lie at 640, 674 and 708 and the widths are 48, 68 and 88, so each triangle overlaps
      // the one above.
      const layers = [0, 34, 68].map(
        (drop, layer) =>
          `M${x} ${790 - 150 * s + drop * s}l${(24 + layer * 10) * s} ${62 * s}h${-(48 + layer * 20) * s}z`,
      );
      // One path holds the whole tree. All its pieces run clockwise, so overlaps stay filled under
      // SVG's default nonzero rule; a piece drawn the other way round would cut holes.
      return path(layers.join('') + `M${x - 5} 830v-60h10v60z`, fill);
    })
    .join('');

/**
 * Two separate groups, with a gap from x = 330 to 640 for the hero.
 */
const crags = (fill: string) =>
  path(
    'M60 840L110 690L150 720L190 640L236 760L270 730L330 840ZM640 840L690 720L730 750L786 630L830 710L862 690L930 840Z',
    fill,
  );

/**
 * The straight sides end at 770 or 744 in turn, and the arch adds 24 above them. The bare branches
 * at both edges are lines, so the fill colour goes into their stroke.
 */
const graves = (fill: string) =>
  [140, 214, 300, 660, 748, 830]
    .map((x, i) => path(`M${x} 836V${770 - (i % 2) * 26}q0 -24 20 -24t20 24V836Z`, fill))
    .join('') +
  path(
    'M850 840V690L820 650M850 720L884 676M850 700L838 640M96 840V700L128 660M96 736L70 700',
    'none',
    `stroke="${fill}" stroke-width="10" stroke-linecap="round"`,
  );

/**
 * Shafts start at 640, 680 or 720 in turn. Each capital starts 10 higher and juts out 8 on both
 * sides: 8 + 30 + 8 = 46.
 */
const columns = (fill: string) =>
  [120, 206, 292, 650, 736, 822]
    .map(
      (x, i) =>
        rect(x, 640 + (i % 3) * 40, 30, 220, 4, fill) + rect(x - 8, 630 + (i % 3) * 40, 46, 14, 4, fill),
    )
    .join('');

/**
 * The embers are scattered by arithmetic instead of chance, so every run draws the same picture:
 * for i = 0 to 5 their heights are 420, 517, 614, 711, 508 and 605, and their radii go from 3 to
 * 5.
 */
const spikes = (fill: string) =>
  path(
    'M40 850L90 640L120 760L170 600L210 780L262 700L320 850ZM640 850L700 690L744 780L796 596L836 760L872 650L930 850Z',
    fill,
  ) +
  [180, 270, 700, 812, 400, 560]
    .map((x, i) => circle(x, 420 + ((i * 97) % 300), 3 + (i % 3), '#FFB27A', 'opacity="0.8"'))
    .join('');

/** By the number in the pictures' names. */
const scenes: Record<number, Scene> = {
  1: {
    sky: ['#12343A', '#2F7A70', '#9CCB95', '#EAF0B8'],
    light: '#F6F7C4',
    far: '#7FAF8C',
    near: '#3C7660',
    ground: '#254F46',
    stone: '#E4EBCF',
    details: trees,
  },
  2: {
    sky: ['#141A2B', '#3A4466', '#8189A6', '#C9C6CF'],
    light: '#E6EEF5',
    far: '#6D7590',
    near: '#3F4A60',
    ground: '#28313F',
    stone: '#D3D6DC',
    details: graves,
  },
  3: {
    sky: ['#1B3843', '#3F7A84', '#D9B488', '#F6CE8E'],
    light: '#FFE9B8',
    far: '#C79A78',
    near: '#5A7F76',
    ground: '#2B4F52',
    stone: '#F3E3C3',
    details: towers,
  },
  4: {
    sky: ['#3B2A2C', '#8C5038', '#DE9A56', '#F8D08C'],
    light: '#FFE3A0',
    far: '#C27C4E',
    near: '#8B5637',
    ground: '#55372C',
    stone: '#EED9B4',
    details: crags,
  },
  5: {
    sky: ['#27456E', '#5B8FC0', '#BFD9EA', '#FFF3D0'],
    light: '#FFFFFF',
    far: '#A9C4D8',
    near: '#7C9DB8',
    ground: '#41607C',
    stone: '#F7F1E0',
    details: columns,
  },
  6: {
    sky: ['#1C1024', '#5A1F3A', '#B4483F', '#F08A4E'],
    light: '#FFC07A',
    far: '#7C2F3C',
    near: '#4A1E31',
    ground: '#2C1423',
    stone: '#DCC3B6',
    details: spikes,
  },
};

/**
 * Layers from back to front: sky, glow, far hills, details, near hills, ground, shade. The sky
 * reaches its last colour at 0.56 * 1600 = 896, about the height of the feet, since the ground
 * hides what is below. The crest of the ground is at 839 in the middle, so the hero stands 55
 * below it and not on the edge.
 */
const scenery = ({ sky, light, far, near, ground, details }: Scene): string =>
  gradient(
    [
      [0, sky[0]],
      [0.28, sky[1]],
      [0.46, sky[2]],
      [0.56, sky[3]],
      [1, sky[3]],
    ],
    paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
  ) +
  glow(480, 690, 380, 360, light, 0.95) +
  path(
    'M0 800L90 730L160 776L260 690L340 752L420 716L520 764L620 690L710 770L800 716L880 760L960 720V1100H0Z',
    far,
    'opacity="0.7"',
  ) +
  details(mix(near, far, 0.35)) +
  path('M0 850Q130 780 260 828T520 816T760 822T960 790V1100H0Z', near) +
  path(`M0 ${FEET - 26}Q480 ${FEET - 84} 960 ${FEET - 26}V${HEIGHT}H0Z`, ground) +
  gradient(
    [
      [0, ground, 0],
      [1, C.ink950, 0.55],
    ],
    paint => rect(0, FEET, WIDTH, HEIGHT - FEET, 0, paint),
  );

/** A round stone with a rim of light, 480 × 150; the feet stand 58 below its top. */
const pedestal = (stone: string): string =>
  `<ellipse cx="240" cy="92" rx="236" ry="56" fill="${C.ink950}" opacity="0.35"/>` +
  gradient(
    [
      [0, mix(stone, '#6B4A26', 0.35)],
      [0.45, mix(stone, '#6B4A26', 0.55)],
      [1, mix(stone, '#3A2817', 0.75)],
    ],
    paint => path('M30 58V84A210 50 0 0 0 450 84V58Z', paint),
    true,
  ) +
  `<ellipse cx="240" cy="58" rx="210" ry="50" fill="${stone}"/>` +
  `<ellipse cx="240" cy="58" rx="180" ry="41" fill="none" stroke="${C.amberEdge}" stroke-opacity="0.55" stroke-width="5"/>` +
  `<ellipse cx="240" cy="58" rx="158" ry="35" fill="${mix(stone, '#8A6A3E', 0.18)}"/>`;

/**
 * Leaves a margin of 4 around an icon of 40, so it fits pictures of 48 × 48 only.
 */
const cream = (name: string) => icon(name, 4, 4, 40, '#FFEFCF');

/** Buttons beside the hero. */
const tools = {
  pinglun: 'conversation',
  buzhen: 'position-marker',
  pifu: 'cape-armor',
  guanghuan: 'sunbeams',
  huanzhen: 'clockwise-rotation',
  shenqi: 'winged-sword',
  zhenrong: 'three-friends',
  fenxiang: 'share',
  guanzhu: 'star-flag',
};

/** Empty places for gear. */
const places = {
  baowu_img_wuqi: 'broadsword',
  baowu_img_kuijia: 'breastplate',
  baowu_img_xiezi: 'boots',
  baowu_img_xianglian: 'gem-necklace',
  baowu_img_fuwen: 'holy-grail',
};

/**
 * For a picture of 60 × 60. The icon sits 2 above the middle.
 */
const lockButton = (name: string, color: string) =>
  circle(30, 30, 30, C.ink950, 'fill-opacity="0.8"') + icon(name, 15, 13, 30, color);

/**
 * Centred for a picture of 260 × 70.
 */
const caption = (text: string, fill: string = C.amberLight) =>
  words(text, 130, 35, { size: 44, fill, stroke: '#3B1E08', width: 10 });

/** Two-word state signs, 96 × 36. */
const sign = (text: string, fill: string) =>
  rect(0, 0, 96, 36, 18, fill) + words(text, 48, 18, { size: 20, width: 0 });

/**
 * The numbers after each name are the picture's width and height, and the art is laid out in the
 * same units. Change a size and the coordinates in its art must change with it.
 */
function drawPictures(): void {
  // `Object.entries` gives the keys as strings, and they go straight into the names.
  for (const [number, scene] of Object.entries(scenes)) {
    world.image(`yingxiong_bg_${number}_png`, WIDTH, HEIGHT, scenery(scene), 1);
    // The feet stand 58 below the top of this picture, so to meet `FEET` its top belongs at 894 -
    // 58 = 836 on the background.
    world.image(`yingxiong_dizuo_${number}_png`, 480, 150, pedestal(scene.stone));
  }
  for (const [name, picture] of Object.entries(tools))
    world.image(`yingxiong_btn_${name}_png`, 48, 48, cream(picture));
  for (const [name, picture] of Object.entries(places))
    world.image(`${name}_png`, 86, 86, icon(picture, 15, 15, 56, C.textFaint, 'opacity="0.5"'));
  for (const [name, picture] of Object.entries({
    yingxiong: 'visored-helm',
    chongwu: 'paw',
    zhuangbei: 'winged-sword',
  }))
    world.image(`dzr_icon_${name}_png`, 64, 64, icon(picture, 6, 6, 52, C.textFaint));
  world.image('common_btn_suoguan_png', 60, 60, lockButton('padlock', C.amberLight));
  world.image('common_btn_suokai_png', 60, 60, lockButton('padlock-open', '#B7CBCD'));
  world.image('common_img_suo_png', 48, 48, icon('padlock', 4, 4, 40, C.textFaint));
  world.image(
    'common_img_jia_png',
    44,
    44,
    circle(22, 22, 21, C.ink950, 'fill-opacity="0.78"') +
      path('M22 11V33M11 22H33', 'none', `stroke="${C.amberLight}" stroke-width="6" stroke-linecap="round"`),
  );
  world.image('dzr_img_dikuang2_png', 48, 48, cream('winged-sword'));
  // Weapons count from 1 and the list from 0, hence the - 1. A fourth weapon needs both a higher
  // limit and another icon, since the `!` silences the compiler about a missing one.
  for (let weapon = 1; weapon <= 3; weapon++)
    world.image(
      `icon_shenbing_0${weapon}_png`,
      48,
      48,
      cream(['winged-sword', 'crystal-wand', 'trident'][weapon - 1]!),
    );
  // Any hero of a range of stars.
  for (let band = 1; band <= 6; band++)
    world.image(
      `beibao_img_sptb_${band}_png`,
      86,
      86,
      rect(0, 0, 86, 86, 14, rarities[band]!.dark) +
        reliefIcon('visored-helm', 13, 8, 60, C.ink950, rarities[band]!.light),
    );
  // The three awakened signs take rarities 3 to 5, the same as the three stage medals further
  // down.
  for (const [name, text, color] of [
    ['yijihuo', '已激活', C.success],
    ['weijihuo', '未激活', '#7C878C'],
    ['weijuexing', '未觉醒', '#7C878C'],
    ['juexing1', '觉醒Ⅰ', rarities[3]!.plate],
    ['juexing2', '觉醒Ⅱ', rarities[4]!.plate],
    ['juexing3', '觉醒Ⅲ', rarities[5]!.plate],
  ] as const)
    world.image(`jiban_img_${name}_png`, 96, 36, sign(text, color));
  // Starts at 0, unlike the bands above, so `rarities` must have entries 0 to 6; reading `dark`
  // from a missing one would throw.
  for (let color = 0; color < 7; color++)
    world.image(
      `jiban_img_huizhang0${color}_png`,
      72,
      72,
      reliefIcon('holy-grail', 10, 10, 52, rarities[color]!.dark),
    );
  world.image('yingxion_txt_yxsj_png', 260, 70, caption('英雄升阶'));
  world.image('yingxion_txt_yxsx_png', 260, 70, caption('英雄升星'));
  for (const [name, text] of [
    ['yiquanbu', '已全部激活'],
    ['dianji', '点击星灵激活'],
  ] as const)
    world.image(
      `yingxion_txt_${name}_png`,
      200,
      32,
      words(text, 100, 16, { size: 22, width: 0, fill: C.textSecond }),
    );
  // The index is shifted by 2, so the four names take rarities 2 to 5.
  for (const [index, name] of ['hunxing', 'tianxing', 'mingxing', 'lingxing'].entries()) {
    const tone = rarities[index + 2]!;
    // Only the lit state uses the tone; the unlit one looks the same for all four names.
    const node = (lit: boolean) =>
      circle(40, 40, 39, lit ? tone.dark : C.line) +
      circle(40, 40, 35, lit ? tone.plate : C.well) +
      star(40, 39, 23, lit ? '#FFF3CF' : C.line);
    // The suffix 1 is the lit state and 2 the unlit one.
    world.image(`yingxion_icon_${name}1_png`, 80, 80, node(true));
    world.image(`yingxion_icon_${name}2_png`, 80, 80, node(false));
  }
  // The number is an index into `rarities`, not a colour.
  for (const [name, text, color] of [
    ['xiyou', '稀有', 3],
    ['jingying', '精英', 4],
    ['chuanshuo', '传说', 5],
  ] as const)
    world.image(
      `yingxion_txt_${name}_png`,
      56,
      28,
      rect(0, 0, 56, 28, 14, rarities[color]!.dark) + words(text, 28, 14, { size: 18, width: 0 }),
    );
  for (const [name, picture, color] of [
    ['gongji', 'pointy-sword', '#CF6A20'],
    ['shengming', 'hearts', '#C23A3A'],
    ['fangyu', 'shield', '#347D88'],
    ['sudu', 'feather', '#3F8F57'],
  ] as const)
    world.image(
      `xiulian_${name}_png`,
      80,
      80,
      circle(40, 40, 39, C.ink950) + circle(40, 40, 36, color) + icon(picture, 18, 18, 44, '#FFFDF6'),
    );
  // Links 1 and 2 are amber, 3 and 4 have the colour of plain lines.
  for (let link = 1; link <= 4; link++)
    world.image(`juexing_img_xiantiao${link}_png`, 40, 8, rect(0, 0, 40, 8, 4, link < 3 ? C.amber : C.line));
  // Stages 1 to 3 take rarities 3 to 5 through `stage + 2`.
  for (let stage = 1; stage <= 3; stage++)
    world.image(
      `juexing_img_duanwei${stage}_png`,
      120,
      120,
      circle(60, 60, 58, rarities[stage + 2]!.dark) +
        circle(60, 60, 52, rarities[stage + 2]!.plate) +
        reliefIcon('laurels', 18, 18, 84, rarities[stage + 2]!.dark) +
        words(['Ⅰ', 'Ⅱ', 'Ⅲ'][stage - 1]!, 60, 58, { size: 34 }),
    );
  // A rim 4 wide around a darker disc of the same colour, shared by both series below.
  const halo = (picture: string, color: string) =>
    circle(36, 36, 35, color) +
    circle(36, 36, 31, mix(color, '#000000', 0.3)) +
    icon(picture, 14, 14, 44, '#FFEFCF');
  // Names run from `halo_01` to `halo_06`. The remainder keeps the rarity within 1 to 5, so the
  // sixth picture starts again at 1.
  for (const [index, picture] of [
    'guards',
    'orc-head',
    'oak-leaf',
    'skull-crossed-bones',
    'sun',
    'horned-helm',
  ].entries())
    world.image(`halo_0${index + 1}_png`, 72, 72, halo(picture, rarities[(index % 5) + 1]!.plate));
  // Names run from `halo_11` to `halo_19`, clear of the first series. The order of the list fixes
  // the numbers, so a new picture goes at the end.
  for (const [index, picture] of [
    'shield',
    'battle-axe',
    'crossbow',
    'moon',
    'fireball',
    'lightning-storm',
    'cauldron',
    'holy-grail',
    'spell-book',
  ].entries())
    world.image(`halo_${index + 11}_png`, 72, 72, halo(picture, C.teal));
  for (let stars = 1; stars <= 6; stars++)
    world.image(
      `fenjie_btn_xingtb${stars}_png`,
      46,
      46,
      star(23, 23, 22, C.amberEdge) + words(String(stars), 23, 25, { size: 22, width: 4 }),
    );
  world.image('yingxiong_img_fengexian_png', 4, 44, rect(0, 0, 4, 44, 2, C.line));
}

/** A light that rises from the feet, with sparks. */
function drawRise(name: string, color: string): void {
  // One drawing serves all the sparks; they differ only in place and timing.
  const spark = rhombus(0, 0, 22, '#FFF3CF');
  // Places from left to right. The index also sets each spark's name, delay and height of flight.
  const sparks = [-120, -70, -24, 30, 78, 124];
  // The keys under `pieces` must repeat the names of the pieces, which is why both sides build
  // `spark${i}` from the same list. The beam fades sideways through its own gradient and upwards
  // through the mask. Spark i waits until 0.1 + i * 0.05, then rises by 260 + (i * 67) % 120:
  // spark 1 starts at 0.15 and rises 327, spark 5 at 0.35 and 355. That start must stay below the
  // next alpha key at 0.7, which allows at most 12 sparks.
  skeleton(
    name,
    [
      { name: 'ring', bounds: [-190, -60, 190, 60], svg: glow(0, 0, 190, 54, color, 0.9), glow: true },
      {
        name: 'beam',
        bounds: [-130, -420, 130, 10],
        // It fades towards its edges and upwards.
        svg:
          gradient(
            [
              [0, '#fff', 0],
              [1, '#fff', 0.8],
            ],
            paint => `<mask id="${name}">${rect(-130, -420, 260, 420, 0, paint)}</mask>`,
          ) +
          gradient(
            [
              [0, color, 0],
              [0.5, color, 1],
              [1, color, 0],
            ],
            paint => `<g mask="url(#${name})">${rect(-130, -420, 260, 420, 0, paint)}</g>`,
            true,
          ),
        glow: true,
      },
      ...sparks.map((x, i) => ({
        name: `spark${i}`,
        x,
        bounds: [-12, -8, 12, 8] as const,
        svg: spark,
        glow: true,
      })),
    ],
    {
      [name]: {
        seconds: 0.9,
        pieces: {
          ring: {
            scale: [
              [0, 0.3],
              [0.3, 1],
              [1, 1.2],
            ],
            alpha: [
              [0, 0],
              [0.2, 1],
              [1, 0],
            ],
          },
          beam: {
            alpha: [
              [0, 0],
              [0.25, 1],
              [0.6, 0.7],
              [1, 0],
            ],
          },
          ...Object.fromEntries(
            sparks.map((_, i) => [
              `spark${i}`,
              {
                move: [
                  [0, 0, 0],
                  [0.1 + i * 0.05, 0, 0],
                  [1, 0, -260 - ((i * 67) % 120)],
                ] as const,
                alpha: [
                  [0, 0],
                  [0.1 + i * 0.05, 1],
                  [0.7, 1],
                  [1, 0],
                ] as const,
              },
            ]),
          ),
        },
      },
    },
  );
}

/** The hero's stage, and all that lies on the screens around it. */
export function drawHeroScreen(): void {
  drawPictures();
  // These calls differ in name and colour alone. The name serves as the skeleton's name, its
  // animation's name and the mask's id, so it must be unique and, as it goes unescaped into
  // `url(#…)`, made of plain letters, digits and underscores.
  drawRise('common_shengji', '#FFD27A');
  drawRise('common_zhihuanchenggong', '#C2A3F0');
  drawRise('common_zhihuanfangru', '#78B4EA');
  drawRise('common_zhihuanqian', '#3B6B78');
  drawRise('common_qzxlbaoqi', '#F5978D');
}
