import { C, circle, glow, gradient, path, rect, reliefIcon, rhombus } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

/** The entrances' pictures: name, sign, and the sky from above down to the hills. */
const banners: Record<string, readonly [title: string, sign: string, sky: string, light: string]> = {
  wfrk_img_rukou_rcfb: ['每日副本', 'open-treasure-chest', '#2F5E4C', '#8FC98A'],
  wfrk_img_rukou_yxyz: ['英雄远征', 'compass', '#7A4A2A', '#F0B05E'],
  wfrk_img_rukou_zdfb: ['组队副本', 'three-friends', '#2C4F77', '#7FB4E3'],
  wfrk_img_shenyuanchaoxue: ['深渊巢穴', 'hydra', '#43286B', '#B48CE6'],
  wfrk_img_rukou_myzq: ['冒险战棋', 'chess-knight', '#5B3A6E', '#E0A0C8'],
  wfrk_img_rukou_shzyj: ['守护遗迹', 'dungeon-gate', '#3A4650', '#A6BCC6'],
  wfrk_img_rukou_blzb: ['部落争霸', 'tribal-mask', '#7A3324', '#F09A6C'],
  wfrk_img_rukou_fbzc: ['风暴战场', 'lightning-storm', '#24506A', '#7FD0E0'],
  wfrk_img_rukou_kmzdz: ['矿脉争夺', 'gold-mine', '#6A5122', '#F2CD6B'],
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

function banner([title, sign, sky, light]: (typeof banners)[string], signX: number, seed: number): string {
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
    glow(signX + 64, 92, 190, 130, '#FFF1CF', 0.75) +
    lanterns.map(([x, y, r]) => circle(x, y, r, '#FFE7A3', 'opacity="0.8"')).join('') +
    path(ridge(128, 60), sky, 'opacity="0.45"') +
    path(ridge(160, 44), sky, 'opacity="0.7"') +
    reliefIcon(sign, signX, 24, 128, sky) +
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
    words(title, 58, 52, { size: 38, anchor: 'start', fill: '#FFF3CF', width: 6 }) +
    rect(1.5, 1.5, WIDTH - 3, HEIGHT - 3, 18.5, 'none', `stroke="${C.amberEdge}" stroke-width="3"`)
  );
}

function drawHubs(): void {
  Object.entries(banners).forEach(([name, row], index) =>
    world.image(`${name}_png`, WIDTH, HEIGHT, banner(row, busy.has(name) ? 300 : 400, index + 3), 1.5),
  );
  for (const [name, title] of Object.entries(titles))
    world.image(`${name}_png`, 148, 44, words(title, 74, 22, { size: 34, width: 0 }));
  world.group(
    'group_copy_entrance',
    Object.keys(banners)
      .slice(0, 4)
      .map(name => `${name}_png`),
  );
}

/** Pictures of the challenges, against the computer and between players. */
export function drawChallenges(): void {
  drawHubs();
}
