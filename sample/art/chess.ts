import { C, circle, gradient, icon, path, rarities, rect, rhombus, star } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// Tiers, titles and trophies of auto-chess and the ranked match.

const tiers = ['qingtong', 'baiyin', 'huangjin', 'bojin', 'zuanshi', 'xingyao', 'wangzhe'];
const names = ['青铜', '白银', '黄金', '铂金', '钻石', '星耀', '王者'];
const metals = ['#B97A4A', '#AFC0C8', '#E6A93C', '#6FB7A8', '#5C9BE0', '#9A6FD8', '#D5493C'];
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

/** A scene of the introduction: three icons on ink. */
const page = (icons: readonly string[]) =>
  rect(0, 0, 576, 420, 24, C.ink800) +
  rect(28, 280, 520, 4, 2, C.amber) +
  icons
    .map(
      (sign, index) =>
        circle(120 + index * 168, 190, 66, C.ink700) + icon(sign, 74 + index * 168, 144, 92, C.amberLight),
    )
    .join('');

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
  title('zzq_txt_wulianjuesheng', '五连绝胜', '#FFE7A3');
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
  for (const [index, icons] of [
    ['card-pick', 'card-exchange', 'star-swirl'],
    ['meeple', 'chess-knight', 'three-friends'],
    ['crossed-swords', 'heart-shield', 'trophy-cup'],
  ].entries())
    world.image(`zzq_img_yindao_${index + 1}_png`, 576, 420, page(icons));
}
