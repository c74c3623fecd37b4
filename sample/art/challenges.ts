import { C, circle, glow, gradient, icon, path, rect, reliefIcon, rhombus } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

/** The entrances' pictures: name, sign, and the sky from above down to the hills. */
const banners: Record<string, readonly [title: string, sign: string, sky: string, light: string]> = {
  wfrk_img_rukou_rcfb: ['每日副本', 'open-treasure-chest', '#2F5E4C', '#8FC98A'],
  wfrk_img_rukou_yxyz: ['英雄远征', 'compass', '#7A4A2A', '#F0B05E'],
  wfrk_img_rukou_zdfb: ['组队副本', 'three-friends', '#2C4F77', '#7FB4E3'],
  wfrk_img_shenyuanchaoxue: ['深渊巢穴', 'hydra', '#43286B', '#B48CE6'],
  wfrk_img_rukou_myzq: ['自走棋', 'chess-knight', '#5B3A6E', '#E0A0C8'],
  wfrk_img_rukou_shzyj: ['守护遗迹', 'dungeon-gate', '#3A4650', '#A6BCC6'],
  wfrk_img_rukou_blzb: ['部落争霸', 'tribal-mask', '#7A3324', '#F09A6C'],
  wfrk_img_rukou_fbzc: ['风暴战场', 'lightning-storm', '#24506A', '#7FD0E0'],
  wfrk_img_rukou_kmzdz: ['矿战', 'gold-mine', '#6A5122', '#F2CD6B'],
  wfrk_img_rukou_jjc: ['竞技场', 'crossed-swords', '#7A3A2A', '#F5B07A'],
  wfrk_img_rukou_zdjj: ['组队竞技场', 'team-idea', '#2B5A62', '#86D0CF'],
  wfrk_img_rukou_dfjjc: ['巅峰竞技场', 'mountaintop', '#3C4C86', '#A9B8F2'],
  wfrk_img_rukou_pws: ['排位赛', 'laurels-trophy', '#6A4A18', '#F5CF6A'],
};

const titles = {
  wfrk_txt_fbtz: '副本挑战',
  wfrk_txt_myzc: '更多玩法',
  wfrk_txt_ysjhs: '跨服战场',
  wfrk_txt_jjtz: '竞技挑战',
};

/** Beside the signs of these there are buttons. */
const busy = new Set(['wfrk_img_rukou_kmzdz', 'wfrk_img_rukou_dfjjc']);

const [WIDTH, HEIGHT] = [576, 179];

function banner([title, sign, sky, light]: (typeof banners)[string], isBusy: boolean, seed: number): string {
  const [signX, size] = isBusy ? [328, 108] : [400, 128];
  const roll = dice(seed);
  const ridge = (base: number, height: number) => {
    const tops = Array.from(
      { length: 9 },
      (_, i) => `L${i * 72} ${(base - height * (0.3 + 0.7 * roll())).toFixed(0)}`,
    );
    return `M0 ${HEIGHT}V${base}${tops.join('')}V${HEIGHT}Z`;
  };
  const lanterns = Array.from(
    { length: 7 },
    () => [roll() * WIDTH, 16 + roll() * 80, 2 + roll() * 3] as const,
  );
  return (
    `<clipPath id="frame">${rect(0, 0, WIDTH, HEIGHT, 20, '#fff')}</clipPath><g clip-path="url(#frame)">` +
    gradient(
      [
        [0, sky],
        [1, light],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) +
    glow(signX + size / 2, 92, 190, 130, '#FFF1CF', 0.75) +
    lanterns.map(([x, y, r]) => circle(x, y, r, '#FFE7A3', 'opacity="0.8"')).join('') +
    path(ridge(128, 60), sky, 'opacity="0.45"') +
    path(ridge(160, 44), sky, 'opacity="0.7"') +
    reliefIcon(sign, signX, 88 - size / 2, size, sky) +
    // Texts lie on the dark side.
    gradient(
      [
        [0, C.ink950, 0.85],
        [0.7, C.ink950, 0],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
      true,
    ) +
    '</g>' +
    rhombus(38, 52, 20, C.amber) +
    words(title, 58, 52, { size: 38, anchor: 'start', fill: '#FFF3CF', width: 6, isTitle: true }) +
    rect(1.5, 1.5, WIDTH - 3, HEIGHT - 3, 18.5, 'none', `stroke="${C.amberEdge}" stroke-width="3"`)
  );
}

function drawHubs(): void {
  Object.entries(banners).forEach(([name, row], index) =>
    world.image(`${name}_png`, WIDTH, HEIGHT, banner(row, busy.has(name), index + 3), 1.5),
  );
  for (const [name, title] of Object.entries(titles))
    world.image(`${name}_png`, 148, 44, words(title, 74, 22, { size: 34, width: 0, isTitle: true }));
  world.group(
    'group_copy_entrance',
    Object.keys(banners)
      .slice(0, 4)
      .map(name => `${name}_png`),
  );
}

/** Stands around a sandy ring, in the evening. */
function arenaScene(): string {
  const [width, height] = [960, 900];
  const roll = dice(17);
  const oval = (y: number, rx: number, ry: number, fill: string) =>
    `<ellipse cx="480" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
  const tiers = [
    [590, 600, 150, '#8A5F3E'],
    [616, 550, 128, '#A87A50'],
    [640, 500, 106, '#C4966A'],
    [662, 450, 84, '#DDB588'],
  ] as const;
  const people = Array.from({ length: 260 }, () => {
    const angle = Math.PI + roll() * Math.PI;
    const tier = tiers[Math.floor(roll() * 3)]!;
    const [x, y] = [480 + (tier[1] - 18) * Math.cos(angle), tier[0] + (tier[2] - 12) * Math.sin(angle)];
    const coat = ['#C4503F', '#3D8793', '#7B62AE', '#F5E9D2', '#3F8F57'][Math.floor(roll() * 5)]!;
    return circle(x, y, 8, coat) + circle(x, y - 11, 6, '#F2C9A0');
  });
  const arches = Array.from({ length: 13 }, (_, i) => {
    const x = 24 + i * 76;
    const y = 330 + ((i - 6) / 6) ** 2 * 90;
    return (
      rect(x - 38, y - 70, 76, 240, 0, i % 2 ? '#7C5438' : '#835A3D') +
      path(`M${x - 20} ${y + 90}V${y}a20 20 0 0 1 40 0V${y + 90}Z`, '#4A2F22') +
      rect(x - 42, y - 78, 84, 14, 3, '#A87A50')
    );
  });
  const flags = [62, 250, 480, 710, 898].map((x, i) => {
    const y = 250 + ((x - 480) / 440) ** 2 * 90;
    const cloth = i % 2 ? '#3D8793' : '#C4503F';
    return (
      rect(x - 3, y - 130, 6, 140, 0, '#4A2F22') +
      path(
        `M${x + 3} ${y - 128}L${x + 78} ${y - 112}L${x + 52} ${y - 92}L${x + 78} ${y - 70}L${x + 3} ${y - 74}Z`,
        cloth,
      )
    );
  });
  return (
    gradient(
      [
        [0, '#1B3B4A'],
        [0.3, '#C77B52'],
        [0.45, '#F3C27E'],
      ],
      paint => rect(0, 0, width, height, 0, paint),
    ) +
    glow(480, 360, 420, 240, '#FFE7B0', 0.7) +
    '<g transform="translate(0 60)">' +
    flags.join('') +
    arches.join('') +
    tiers.map(([y, rx, ry, fill]) => oval(y, rx, ry, fill)).join('') +
    people.join('') +
    oval(690, 410, 72, '#7C5438') +
    oval(704, 402, 66, '#EBCB97') +
    oval(704, 250, 40, '#E2BC84') +
    '</g>'
  );
}

/** Pictures of the challenges, against the computer and between players. */
export function drawChallenges(): void {
  drawHubs();
  world.image('jjc_bg_png', 960, 900, arenaScene(), 1);
  world.group('group_arena', ['jjc_bg_png']);
  // Beside the places in lists of rewards.
  for (const [name, sign] of [
    ['fbzc_icon_guanjun_png', 'trophy-cup'],
    ['zdjj_icon_toupiao_png', 'vote'],
  ] as const)
    world.image(name, 72, 72, icon(sign, 4, 4, 64, C.amberEdge));
}
