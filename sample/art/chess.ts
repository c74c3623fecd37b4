import { C, circle, glow, gradient, icon, path, rarities, rhombus, star } from '../../tools/art/svg.ts';
import { heroes } from './cast.ts';
import { draw, mirror, portrait, put, type Figure } from './figures.ts';
import { words } from './lettering.ts';
import { stage } from './scenes.ts';
import { world } from './world.ts';

// Tiers, titles and trophies of auto-chess and the ranked match.

const tiers = ['qingtong', 'baiyin', 'huangjin', 'bojin', 'zuanshi', 'xingyao', 'wangzhe'];
const names = ['青铜', '白银', '黄金', '铂金', '钻石', '星耀', '王者'];
const metals = ['#E39A63', '#AFC0C8', '#E6A93C', '#6FB7A8', '#5C9BE0', '#9A6FD8', '#D5493C'];
const signs = ['broadsword', 'shield', 'griffin-shield', 'laurels', 'cut-diamond', 'star-swirl', 'crown'];

const badge = (tier: number): string => {
  const metal = metals[tier]!;
  return (
    path('M90 6L160 34V96C160 136 130 160 90 176C50 160 20 136 20 96V34Z', C.ink950) +
    gradient(
      [
        [0, '#FFF5E3'],
        [0.4, metal],
        [1, metal],
      ],
      paint => path('M90 14L152 39V96C152 131 126 152 90 167C54 152 28 131 28 96V39Z', paint),
    ) +
    path('M90 26L141 46V96C141 125 120 142 90 155C60 142 39 125 39 96V46Z', C.ink800) +
    icon(signs[tier]!, 52, 48, 76, metal) +
    rhombus(90, 172, 40, C.amberLight)
  );
};

const title = (name: string, text: string, color: string) =>
  world.image(
    `${name}_png`,
    300,
    72,
    words(text, 150, 36, { size: 48, fill: color, stroke: C.outline, width: 12 }),
  );

/** Three alike make one that is stronger; a line-up on its board; two who meet. */
const lessons = (): string[] => {
  const [own, mate, other, helper] = ['001', '005', '004', '003'].map(number => heroes[number]!);
  const card = (x: number, y: number, size: number, rarity: number) =>
    put(x, y, portrait(own!, size, rarity));
  const someone = (x: number, y: number, figure: Figure, scale = 0.5) => put(x, y, draw(figure), 0, scale);
  const place = (x: number, y: number) =>
    `<ellipse cx="${x}" cy="${y}" rx="62" ry="17" fill="${C.ink600}"/><ellipse cx="${x}" cy="${y - 4}" rx="62" ry="17" fill="${C.teal}"/>`;
  const places = [
    [130, 236],
    [288, 236],
    [446, 236],
    [130, 376],
    [288, 376],
    [446, 376],
  ] as const;
  return [
    [60, 152, 244].map(y => card(46, y - 24, 84, 1)).join('') +
      path('M158 182H214V162L250 200L214 238V218H158Z', C.amberLight) +
      glow(400, 200, 170, 150, C.amberLight, 0.6) +
      card(304, 104, 192, 3) +
      [336, 400, 464].map(x => star(x, 322, 26, C.amberEdge) + star(x, 320, 21, C.amberLight)).join(''),
    places.map(([x, y]) => place(x, y)).join('') +
      someone(288, 232, helper!, 0.42) +
      someone(130, 372, mate!, 0.42) +
      someone(446, 372, own!, 0.42),
    someone(168, 386, own!, 0.76) +
      someone(412, 386, mirror(other!), 0.76) +
      glow(290, 210, 90, 90, '#FFFFFF', 0.9) +
      star(290, 210, 40, '#FFF3CF'),
  ];
};

export function drawChess(): void {
  for (const [tier, name] of tiers.entries()) {
    world.image(`paiweisai_icon_${tier + 1}_png`, 180, 180, badge(tier));
    world.image(
      `paiweisai_txt_${name}_png`,
      56,
      28,
      words(names[tier]!, 28, 14, { size: 24, fill: metals[tier]!, stroke: C.outline, width: 5 }),
    );
  }
  for (const [index, step] of ['Ⅰ', 'Ⅱ', 'Ⅲ'].entries())
    world.image(
      `paiweisai_img_${index + 1}_png`,
      28,
      28,
      words(step, 14, 14, { size: 24, fill: C.amberLight, stroke: C.outline, width: 5 }),
    );
  for (const [name, fill] of [
    ['xing1', C.amberLight],
    ['xing2', C.ink600],
  ] as const)
    world.image(`paiweisai_icon_${name}_png`, 40, 40, star(20, 21, 19, C.ink950) + star(20, 20, 15, fill));
  world.image('common_img_xiaosuo_png', 86, 86, icon('padlock', 23, 23, 40, C.onInkSecond));
  title('zzq_txt_shengli', '胜利', '#FFE7A3');
  title('zzq_txt_zhanbai', '战败', '#B7CBCD');
  title('zzq_txt_wulianjuesheng', '五连决胜', '#FFE7A3');
  title('zzq_txt_balianjueshi', '八连绝世', '#F7B068');
  title('zzq_txt_shilianchaofan', '十连超凡', '#F5978D');
  world.image(
    'zzq_img_jiangbei01_png',
    150,
    150,
    circle(75, 75, 72, rarities[4]!.dark) +
      circle(75, 75, 66, C.amberEdge) +
      icon('trophy-cup', 30, 28, 90, '#FFF3CF'),
  );
  for (const [index, lesson] of lessons().entries())
    world.image(`zzq_img_yindao_${index + 1}_png`, 576, 420, stage(576, 420, index ? 288 : 400) + lesson);
}
