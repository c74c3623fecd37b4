import {
  C,
  circle,
  gradient,
  glow,
  mix,
  path,
  rarities,
  rect,
  reliefIcon,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { activities, bannersOf } from '../tables/activities.ts';
import { characters, heroes } from './cast.ts';
import { draw, heightOf, mirror, put, type Figure } from './figures.ts';
import { rays } from './light.ts';
import { words } from './lettering.ts';
import { chest } from './riches.ts';
import { fair, paperCoast, placeNames, road, scenery, sleepingCity, stage } from './scenes.ts';
import { skeleton, type Piece } from './skeletons.ts';
import { world } from './world.ts';

const [WIDTH, HEIGHT] = [672, 224];
/** So far heads may rise above the frame. */
const RISE = 24;

/** Who stands on the banner of an activity with this sign. */
const hosts: Record<string, string> = {
  anvil: '002',
  'anvil-impact': '002',
  'crossed-swords': '001',
  crown: '008',
  'queen-crown': '008',
  'wolf-head': '013',
  wheat: '014',
  barn: '003',
  'ancient-ruins': '012',
  'magic-portal': '017',
  'stone-tower': '004',
  'cut-diamond': '009',
  'magic-trident': '010',
  cowled: '020',
  'wood-pile': '016',
  'thumb-up': '015',
  'lantern-flame': 'dragon',
  'firework-rocket': 'dragon',
  'dragon-head': 'dragon',
  'tribal-mask': '013',
  'lightning-storm': '017',
  mountaintop: '008',
};

/** The dead and the demon don't sell presents. */
const everybody = Object.keys(heroes).filter(number => !['011', '012', '018'].includes(number));
const luckOf = (text: string) => [...text].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973, 7);

/**
 * A banner: a place at lantern hour and somebody who lives there, left of them the name. Below the name and right of the
 * figure there is room for what the screen puts there. Its frame begins `RISE` below the picture's upper edge.
 */
function banner(
  sign: string,
  tone: number,
  title: string,
  slogan: string,
  front?: (dark: string) => string,
): string {
  const { light, dark } = rarities[tone]!;
  const luck = luckOf(title || slogan);
  const id = `frame${(frames += 1)}`;
  const number = hosts[sign] ?? everybody[luck % everybody.length]!;
  const host = number === 'dragon' ? characters['hero_037_03']! : heroes[number]!;
  // As large as fits below the picture's upper edge. The soles stand on the frame: the renderer can't draw shapes in two
  // tones that lie outside of the picture.
  const scale = (HEIGHT + RISE + 2) / heightOf(host);
  const who = put(460, HEIGHT + 4, draw({ parts: host.parts.slice(1) }), 0, scale);
  const within = (shape: string, art: string, name: string) =>
    `<clipPath id="${id}${name}">${shape}</clipPath><g clip-path="url(#${id}${name})">${art}</g>`;
  // Above a panel's offers: its name stands in the header already.
  const large = (text: string, y: number) =>
    words(text, 36, y, { size: 50, anchor: 'start', fill: '#FFF3CF', width: 7 });
  const [first = '', second = ''] = slogan.split('，');
  const lettering = title
    ? rhombus(24, 62, 14, C.amberLight) +
      large(title, 62) +
      words(slogan, 37, 118, { size: 24, anchor: 'start', width: 4 })
    : large(first, second ? 78 : 112) + large(second, 146);
  return (
    `<g transform="translate(0 ${RISE})">` +
    within(
      rect(0, 0, WIDTH, HEIGHT, 20, '#fff'),
      scenery(placeNames[luck % placeNames.length]!, WIDTH, HEIGHT, tone),
      'a',
    ) +
    rect(1.5, 1.5, WIDTH - 3, HEIGHT - 3, 19, 'none', `stroke="${light}" stroke-width="3"`) +
    (front?.(dark) ?? within(path(`M0 -${RISE}H${WIDTH}V${HEIGHT - 3}H0Z`, '#fff'), who, 'b')) +
    lettering +
    '</g>'
  );
}
let frames = 0;

export const drawBanner = (name: string, ...rest: Parameters<typeof banner>): void =>
  world.image(name, WIDTH, HEIGHT + RISE, banner(...rest), 1.5);

/** Who stands on a poster, from the middle outwards: the last one is nearest. */
type Cast = readonly (readonly [figure: Figure, x: number, scale: number])[];

/** A tall picture that tells of something elsewhere. */
function poster(tone: number, title: string, slogan: string, cast: Cast, before = ''): string {
  const { plate, light, dark } = rarities[tone]!;
  const crowd = cast.map(([figure, x, scale]) => put(x, 570, draw(figure), 0, scale));
  return (
    `<clipPath id="poster">${rect(0, 0, 672, 840, 28, '#fff')}</clipPath><g clip-path="url(#poster)">` +
    gradient(
      [
        [0, mix(dark, C.ink950, 0.4)],
        [1, plate],
      ],
      paint => rect(0, 0, 672, 840, 28, paint),
    ) +
    rays(336, 380, 640, light, { count: 20, strength: 0.55, turn: 0.08 }) +
    glow(336, 380, 320, 320, mix(light, '#FFF3CF', 0.6), 0.6) +
    (title &&
      path('M0 600Q336 520 672 600V840H0Z', mix(dark, C.ink950, 0.35)) +
        crowd.join('') +
        before +
        words(title, 336, 668, { size: 72, fill: '#FFF3CF', width: 9 }) +
        words(slogan, 336, 744, { size: 30, width: 5 })) +
    '</g>'
  );
}

/** Two players over their board. */
const board =
  path('M196 540L336 470L476 540L336 610Z', '#6B4A30') +
  path('M196 528L336 458L476 528L336 598Z', '#EADFC6') +
  [0, 1, 2, 3]
    .flatMap(row => [0, 1, 2, 3].map(column => [row, column] as const))
    .filter(([row, column]) => (row + column) % 2)
    .map(([row, column]) => {
      const [x, y] = [336 + (column - row) * 35, 458 + (column + row) * 17.5];
      return path(`M${x} ${y}L${x + 35} ${y + 17.5}L${x} ${y + 35}L${x - 35} ${y + 17.5}Z`, '#A9713F');
    })
    .join('') +
  reliefIcon('chess-king', 300, 440, 66, '#5A3219') +
  reliefIcon('chess-knight', 372, 488, 54, '#5A3219') +
  reliefIcon('chess-rook', 236, 488, 54, '#5A3219');

function tabIcon(sign: string, tone: number): string {
  const { plate, light, dark } = rarities[tone]!;
  return (
    rect(2, 2, 82, 82, 26, dark) +
    gradient(
      [
        [0, mix(plate, light, 0.4)],
        [1, plate],
      ],
      paint => rect(5, 5, 76, 76, 23, paint),
    ) +
    reliefIcon(sign, 15, 14, 56, dark)
  );
}

/** The stage on which a first recharge shows its hero, and what it says. */
const tiers = [
  [2, '首充6元', '送五星英雄'],
  [3, '首充30元', '英雄再添一员'],
  [5, '首充100元', '王城最强助力'],
  [6, '首充200元', '传说就此开始'],
] as const;

function drawFirstRecharge(): void {
  const [width, height] = [672, 400];
  for (const [index, [tone, title, slogan]] of tiers.entries()) {
    const { plate, light, dark } = rarities[tone]!;
    const id = `stage${index}`;
    const shape = `M0 400V28Q0 0 28 0H644Q672 0 672 28V400Z`;
    const floor =
      `<ellipse cx="480" cy="352" rx="170" ry="30" fill="${dark}"/>` +
      `<ellipse cx="480" cy="346" rx="160" ry="26" fill="${light}" opacity="0.7"/>`;
    world.image(
      `shouchong_bg_${index + 1}_png`,
      width,
      height,
      `<clipPath id="${id}">${path(shape, '#fff')}</clipPath><g clip-path="url(#${id})">` +
        gradient(
          [
            [0, mix(plate, C.ink950, 0.55)],
            [1, plate],
          ],
          paint => path(shape, paint),
        ) +
        rays(480, 330, 520, light, { count: 20, strength: 0.4 }) +
        glow(480, 200, 230, 210, light, 0.6) +
        floor +
        '</g>',
    );
    world.image(
      `shouchong_title_${index + 1}_png`,
      320,
      140,
      words(title, 4, 40, { size: 52, anchor: 'start', fill: '#FFF3CF', width: 8 }) +
        words(slogan, 4, 104, { size: 32, anchor: 'start', fill: C.amberLight }),
    );
  }
}

const breathe = { scale: [[0, 0.94], [0.5, 1.04], [1, 0.94]] } as const; // prettier-ignore
const fade = { alpha: [[0, 0.35], [0.5, 1], [1, 0.35]] } as const; // prettier-ignore

/** The chests along a bar: closed, opened, and glowing as long as they wait. */
function drawChests(): void {
  const small = (open: boolean, size: number) =>
    `<g transform="translate(${44 - size * 130} ${80 - size * 224}) scale(${size})">${chest(open)}</g>`;
  for (const [kind, size] of [0.22, 0.25, 0.28, 0.305, 0.33].entries()) {
    const effect = `common_xunbaorijibxtd0${kind + 1}`;
    world.image(`xbrj_img_baoxiang1_${kind}_png`, 88, 80, small(false, size));
    world.image(`xbrj_img_baoxiang0_${kind}_png`, 88, 80, small(true, size));
    skeleton(
      effect,
      [
        { name: 'light', bounds: [-60, -60, 60, 60], svg: glow(0, 0, 58, 58, C.amber, 1) },
        {
          name: 'chest',
          bounds: [-44, -40, 44, 40],
          svg: `<g transform="translate(-44 -40)">${small(false, size)}</g>`,
        },
      ],
      { [effect]: { seconds: 1.2, pieces: { light: fade, chest: breathe } } },
      2,
    );
  }
  skeleton(
    'common_xunbaorijibxsg',
    [{ name: 'shine', bounds: [-50, -50, 50, 50], svg: glow(0, 0, 48, 48, '#FFF3CF', 0.8), glow: true }],
    { common_xunbaorijibxsg: { seconds: 1.6, pieces: { shine: fade } } },
  );
  const sparks = Array.from({ length: 8 }, (_, index): Piece => {
    const size = 8 + (index % 3) * 3;
    return { name: `spark${index}`, bounds: [-16, -16, 16, 16], svg: star(0, 0, size, C.amber) };
  });
  skeleton(
    'common_xunbaorijibxtx',
    [{ name: 'flash', bounds: [-70, -70, 70, 70], svg: glow(0, 0, 68, 68, C.amber, 1) }, ...sparks],
    {
      common_xunbaorijibxtx: {
        seconds: 0.6,
        pieces: {
          flash: { scale: [[0, 0.2], [0.4, 1.2], [1, 1]], alpha: [[0, 1], [0.4, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            sparks.map(({ name }, index) => {
              const angle = (index * Math.PI) / 4;
              const away: [number, number] = [64 * Math.cos(angle), 64 * Math.sin(angle)];
              return [name, { move: [[0, 0, 0], [1, ...away]], alpha: [[0, 1], [0.7, 1], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

/** A red packet with its seal, which is the button. */
function drawRedPacket(): void {
  const packet =
    rect(0, 0, 280, 380, 28, '#861F26') +
    rect(4, 4, 272, 368, 26, '#C23A3A') +
    path('M4 30Q4 4 30 4H250Q276 4 276 30V120Q140 220 4 120Z', '#D95548') +
    words('恭喜发财', 140, 300, { size: 36, fill: '#FFD27A', width: 0 });
  const seal = circle(60, 60, 58, C.amberEdge) + circle(60, 58, 54, C.amberLight) + words('开', 60, 60, { size: 52, fill: C.amberText, width: 0 }); // prettier-ignore
  world.image('chunjie_img_hongbao_png', 280, 380, packet);
  world.image('chunjie_btn_kai1_png', 120, 120, seal);
  skeleton(
    'common_weixinhongbao',
    [{ name: 'seal', bounds: [-60, -60, 60, 60], svg: `<g transform="translate(-60 -60)">${seal}</g>` }],
    {
      common_weixinhongbao: {
        seconds: 0.9,
        pieces: { seal: { turn: [[0, 0], [1, 720]], scale: [[0, 1], [0.7, 1.2], [1, 0.2]] } }, // prettier-ignore
      },
    },
  );
}

/** The chest of the day falls down, waits and opens; rays stand behind what is offered. */
function drawGiftChest(): void {
  const light: Piece = {
    name: 'light',
    bounds: [-130, -130, 130, 130],
    svg: glow(0, 0, 126, 126, C.amber, 0.9),
  };
  const body = (open: boolean): Piece => ({
    name: 'chest',
    bounds: [-130, -115, 130, 115],
    svg: `<g transform="translate(-130 -115)">${chest(open)}</g>`,
  });
  const still = { scale: [[0, 1], [1, 1]] } as const; // prettier-ignore
  for (const [name, isOpen, seconds, motion] of [
    [
      'common_jingxilibao_01',
      false,
      0.7,
      {
        move: [
          [0, 0, -260],
          [0.6, 0, 0],
          [0.8, 0, -24],
          [1, 0, 0],
        ],
      },
    ],
    [
      'common_jingxilibao_02',
      true,
      0.9,
      {
        scale: [
          [0, 0.8],
          [0.3, 1.15],
          [0.5, 1],
          [1, 1],
        ],
      },
    ],
    ['common_jingxilibao_03', false, 1.6, breathe],
  ] as const)
    // prettier-ignore
    skeleton(name, [light, body(isOpen)], {
      [name]: { seconds, pieces: { light: isOpen ? still : fade, chest: motion } },
    });
  skeleton(
    'common_xianshilibao',
    [
      { name: 'glow', bounds: [-240, -240, 240, 240], svg: glow(0, 0, 236, 236, C.amber, 0.5) },
      {
        name: 'rays',
        bounds: [-240, -240, 240, 240],
        svg: rays(0, 0, 236, C.amberLight, { strength: 0.6 }),
      },
    ],
    { common_xianshilibao: { seconds: 16, pieces: { rays: { turn: [[0, 0], [1, 360]] } } } }, // prettier-ignore
  );
}

/** Stations of the treasure hunt; the first is one that is not open yet. */
const stations = [
  'padlock',
  'sailboat',
  'pine-tree',
  'cave-entrance',
  'mountaintop',
  'stone-tower',
  'dragon-head',
  'crown',
];

function drawStations(): void {
  for (const [day, sign] of stations.entries()) {
    const { plate, light, dark } = rarities[day ? (day % 6) + 1 : 0]!;
    const disc = circle(38, 38, 38, dark) + circle(38, 38, 34, light) + circle(38, 38, 31, plate);
    world.image(`xbrj_img_tbd0${day}_png`, 76, 76, disc + reliefIcon(sign, 16, 15, 44, dark));
  }
}

/** A light around what can be taken, the small button and the cell of a day, and around a mode that is open. */
function drawGlows(): void {
  for (const [name, width, height, radius] of [
    ['common_lingquanniu', 160, 60, 18],
    ['common_kelingqu2', 216, 176, 18],
    ['common_rukou', 616, 195, 18],
  ] as const) {
    const [x, y] = [-width / 2, -height / 2];
    const rim = (grow: number, thick: number, opacity: number) =>
      rect(
        x - grow,
        y - grow,
        width + 2 * grow,
        height + 2 * grow,
        radius + grow,
        'none',
        `stroke="${C.amber}" stroke-width="${thick}" stroke-opacity="${opacity}"`,
      );
    skeleton(
      name,
      [
        {
          name: 'rim',
          bounds: [x - 14, y - 14, -x + 14, -y + 14],
          svg: rim(2, 4, 1) + rim(6, 6, 0.45) + rim(10, 6, 0.18),
        },
      ],
      { [name]: { seconds: 1.4, pieces: { rim: fade } } },
      2,
    );
  }
  skeleton(
    'common_thddjts',
    [
      {
        name: 'light',
        bounds: [-200, -200, 200, 200],
        svg: glow(0, 0, 200, 200, '#FFD27A', 0.9),
        glow: true,
      },
      {
        name: 'sign',
        bounds: [-190, -60, 190, 60],
        svg:
          circle(0, 0, 4, C.amber) +
          words('档次提升', 0, 0, { size: 64, fill: '#FFF3CF', stroke: '#3B1E08', width: 14 }),
      },
    ],
    {
      common_thddjts: {
        seconds: 1.4,
        pieces: {
          light: { alpha: [[0, 0], [0.2, 1], [1, 0]] }, // prettier-ignore
          sign: { scale: [[0, 0.3], [0.2, 1.1], [0.3, 1], [1, 1]], alpha: [[0, 0], [0.15, 1], [0.85, 1], [1, 0]] }, // prettier-ignore
        },
      },
    },
  );
}

/** These open as panels. */
const panels = new Set<number>([
  A.DailyLogin,
  A.NewYear2020Recharge,
  A.NewYear2020ItemGift,
  A.SF2020Recharge,
  A.SF2020Task,
  A.NewYear2020ItemGift1,
]);

/** Pictures of the activities: the sign of the tab, and the banners of the screen. */
export function drawActivities(): void {
  for (const activity of activities) {
    const { code, icon: sign, tone } = activity;
    world.image(`huodong_icon_${code}_png`, 86, 86, tabIcon(sign, tone));
    for (const { name, title, slogan } of bannersOf(activity))
      drawBanner(`${name}_png`, sign, tone, panels.has(code) ? '' : title, slogan);
  }
  for (const [name, sign, tone] of [
    ['xianshilibao', 'sands-of-time', 4],
    ['chengzhanglibao', 'plant-seed', 1],
    ['yxlb', 'spartan-helmet', 5],
  ] as const)
    world.image(`huodong_icon_${name}_png`, 86, 86, tabIcon(sign, tone));
  for (const [module, sign, tone, title, slogan] of [
    [MODULE.PeakWar, 'mountaintop', 4, '巅峰竞技', '王城最强者的阶梯'],
    [MODULE.Manor, 'gold-mine', 4, '矿战', '占领矿脉，满载而归'],
    [MODULE.ServerBoss, 'dragon-head', 5, '世界首领', '全城一起，迎战巨兽'],
    [MODULE.TeamArena, 'three-friends', 2, '组队竞技', '三人一队，淘汰到底'],
    [MODULE.GuildWar, 'vertical-banner', 3, '公会战', '为了公会的旗帜'],
    [MODULE.StormWar, 'lightning-storm', 3, '风暴战场', '层层向上，直到风暴之巅'],
    [MODULE.TribeBattle, 'tribal-mask', 4, '部落争霸', '守住物资，掠夺四方'],
  ] as const)
    drawBanner(`jinrihuodong_${module}_png`, sign, tone, title, slogan);
  const hero = (number: string) => heroes[number]!;
  for (const [code, tone, title, slogan, cast, before] of [
    [A.NewHeroShow, 5, '', '', []],
    [
      A.WchessShow,
      2,
      '自走棋',
      '六人对局，一局定胜负',
      [
        [hero('007'), 150, 0.92],
        [mirror(hero('013')), 540, 0.94],
      ],
      board,
    ],
    [
      A.DrawCardRatioImprove,
      3,
      '概率提升',
      '稀有英雄更易现身',
      [
        [hero('011'), 148, 0.74],
        [mirror(hero('006')), 530, 0.84],
        [hero('008'), 330, 1.02],
      ],
    ],
    [A.DermaJump, 3, '新装上架', '换一身新衣，换一种心情', [[characters['hero_skin_001_01']!, 340, 1.08]]],
  ] as readonly (readonly [number, number, string, string, Cast, string?])[])
    world.image(`huodong_haibao_${code}_png`, 672, 840, poster(tone, title, slogan, cast, before), 1);
  // Grounds for heroes in panels, in the hall and in a column, and for wheels.
  world.image('huodong_wutai_1_png', 576, 320, stage(576, 320, 126), 1.5);
  world.image('huodong_wutai_2_png', 672, 640, stage(672, 640, 336), 1.5);
  world.image('huodong_wutai_3_png', 216, 480, stage(216, 480, 108), 1.5);
  world.image('huodong_wutai_4_png', 576, 320, stage(576, 320, 288), 1.5);
  world.image('huodong_yeshi_png', 672, 568, fair(672, 568), 1.5);
  const { city, windows } = sleepingCity(672, 188);
  world.image('huodong_yecheng_png', 672, 188, city, 1.5);
  world.image('huodong_yecheng_deng_png', 672, 188, windows, 1.5);
  world.image('huodong_haian_png', 720, 260, paperCoast(720, 260), 1);
  world.image(
    'huodong_dalu_png',
    672,
    300,
    road(672, 300) + put(120, 284, draw(heroes['001']!), 0, 0.5),
    1.5,
  );
  // The same way, where a fight goes on by itself.
  world.image('huodong_dalu2_png', 672, 180, road(672, 180), 1.5);
  drawRedPacket();
  drawGiftChest();
  drawFirstRecharge();
  drawChests();
  drawStations();
  drawGlows();
}
