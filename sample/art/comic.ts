import { C, circle, glow, gradient, path, rect, rhombus } from '../../tools/art/svg.ts';
import { castle, dice, house, pine } from './iso.ts';
import { words } from './lettering.ts';
import { heroes } from './cast.ts';
import { bust, draw, type Figure } from './figures.ts';
import { rays } from './light.ts';
import { lighthouse } from './login.ts';
import { reaper } from './monsters.ts';
import { world } from './world.ts';

/** The opening comic: fog swallows the lights of the border, and someone carries one on. */
const at = (x: number, y: number, scale: number, art: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${art}</g>`;

const sky = (width: number, height: number, top: string, bottom: string) =>
  gradient(
    [
      [0, top],
      [1, bottom],
    ],
    paint => rect(0, 0, width, height, 18, paint),
  );

const wood = (width: number, ground: number, count: number, seed: number): string => {
  const random = dice(seed);
  return Array.from({ length: count }, () => [random() * width, ground + random() * 26] as const)
    .sort(([, a], [, b]) => a - b)
    .map(([x, y]) => pine(x, y, 0.6 + random() * 0.4))
    .join('');
};

const fog = (width: number, y: number, opacity: number) =>
  path(
    `M0 ${y}Q${width * 0.2} ${y - 46} ${width * 0.4} ${y - 8}T${width * 0.75} ${y - 14}T${width} ${y - 20}V${y + 110}H0Z`,
    '#B9C7CE',
    `opacity="${opacity}"`,
  );

function frame(name: string, width: number, height: number, art: string): void {
  const clip = `<clipPath id="frame"><rect x="3" y="3" width="${width - 6}" height="${height - 6}" rx="16"/></clipPath>`;
  const border = `stroke="${C.amber}" stroke-width="4"`;
  const svg = `${clip}<g clip-path="url(#frame)">${art}</g>${rect(3, 3, width - 6, height - 6, 16, 'none', border)}`;
  world.image(`comic_${name}_png`, width, height, svg, 1.5);
}

export function drawComic(hero: Figure): void {
  const night = ['#122834', '#35596A'] as const;
  frame(
    '1',
    704,
    236,
    sky(704, 236, '#3E7E93', '#F6DDA6') +
      rays(352, 190, 420, '#FFF6DF', { count: 20, strength: 0.4 }) +
      at(640, 178, 0.62, lighthouse()) +
      path('M0 170Q180 130 360 160T704 150V236H0Z', '#79A066') +
      wood(704, 176, 18, 3) +
      at(436, 168, 0.55, castle(-2.1, -2.1)) +
      at(120, 190, 0.5, house(-1, -1, 2, 2, 48, 'red', { door: true })) +
      at(262, 206, 0.4, house(-1, -1, 2, 2, 48, 'teal', { door: true })),
  );
  frame(
    '2',
    344,
    236,
    sky(344, 236, ...night) + wood(344, 180, 14, 5) + fog(344, 150, 0.75) + fog(344, 196, 0.9),
  );
  frame('3', 344, 236, sky(344, 236, '#0B1A21', '#2B3340') + wood(344, 210, 12, 8) + fog(344, 204, 0.5));
  const thief = glow(84, 84, 84, 84, '#5BE08F', 0.35) + at(84, 156, 0.32, draw(reaper()));
  world.image('comic_beast_png', 168, 164, thief, 1.5);
  for (const [index, name] of ['020', '009', '014'].entries())
    world.image(`comic_villager_${index + 1}_png`, 64, 92, at(32, 86, 0.17, draw(heroes[name]!)), 2);
  frame(
    '4',
    704,
    162,
    sky(704, 162, '#0B1A21', '#122834') + glow(352, 80, 300, 100, C.amber, 0.5) + at(305, 32, 1, lantern()),
  );
  frame(
    '5',
    344,
    236,
    sky(344, 236, ...night) + glow(172, 130, 190, 150, C.amber, 0.55) + at(172, 124, 1.05, bust(hero)),
  );
  frame(
    '6',
    344,
    236,
    sky(344, 236, ...night) +
      glow(104, 120, 170, 120, C.amberLight, 0.35) +
      at(104, 178, 0.5, lighthouse()) +
      path('M0 182Q170 146 344 180V236H0Z', '#24613A') +
      path('M196 236C220 206 130 200 112 168C150 190 280 200 282 236Z', '#D8C098', 'opacity="0.8"'),
  );
  const banner =
    rect(6, 0, 7, 96, 3, '#7A4A2A') +
    path('M13 6H90L74 29L90 52H13Z', C.amber) +
    rhombus(44, 29, 34, '#FFF3CF');
  world.image('comic_banner_png', 96, 96, banner, 1.5);
  frame(
    '7',
    704,
    290,
    sky(704, 290, '#3D3F72', '#F0A268') +
      rays(352, 200, 460, '#FFF1CF', { count: 22, strength: 0.45, turn: 0.07 }) +
      at(600, 210, 0.6, lighthouse()) +
      path('M0 210Q180 160 360 196T704 184V290H0Z', '#4F7F55') +
      wood(704, 214, 20, 12) +
      at(352, 214, 0.6, castle(-2.1, -2.1)) +
      at(98, 278, 0.42, draw(heroes['002']!)) +
      at(216, 286, 0.42, draw(hero)),
  );
  world.image(
    'comic_light_png',
    72,
    72,
    glow(36, 36, 36, 36, C.amberLight, 1) + circle(36, 36, 7, '#FFF5E3'),
    1.5,
  );
  [
    '从前，灯塔照亮整个边境',
    '一夜之间，大雾漫过山林',
    '灯火一盏盏熄灭……',
    '只剩下最后一簇火种',
    '而你，接过了它',
    '走上通往灯塔的路',
    '点亮塔瑟维尔吧！',
    '冒险，从这里开始',
  ].forEach((text, index) => {
    const width = text.length * 30 + 16;
    world.image(`comic_text_${index + 1}_png`, width, 44, words(text, width / 2, 22, { size: 28 }), 1.5);
  });
}

const lantern = (): string =>
  path('M34 14C34 -2 60 -2 60 14', 'none', 'stroke="#FFD27A" stroke-width="6"') +
  path('M20 14H74L82 30H12Z', C.amberEdge) +
  path('M18 30H76L70 84H24Z', '#FFF1CF') +
  path('M47 40C60 56 58 74 47 74S34 56 47 40Z', '#E9803F') +
  path('M14 84H80V96H14Z', C.amberEdge);
