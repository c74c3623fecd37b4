import { byCell, json, numbered, type Tables } from './table.ts';

/** An amount as attributes are written. */
const amount = (value: number) => value * 1_000_000;

export const spirits = ['人族英魂', '兽族英魂', '精灵英魂', '不死英魂', '魔族英魂', '神族英魂'];

/** The souls of a race, of which pages are written. */
const soul = (race: number, num: number) => [3, 30_000_030 + race, num];

/** Chapters with their pages; each race tells one. */
const chapters = [
  ['灯塔的第一夜', '守夜人的斗篷', '没有寄出的信', '雾里的船歌', '黎明前的钟'],
  ['草原上的誓言', '断了弦的弓', '三个兄弟', '追风的人', '篝火边的故事'],
  ['月光林地', '会说话的树', '银叶子', '遗失的竖琴', '井底的星星'],
  ['墓园的园丁', '不睡觉的骑士', '两枚硬币', '石像的名字', '最后一支舞'],
  ['熔炉之心', '爱笑的魔王', '燃烧的地图', '影子铺子', '七把钥匙'],
  ['云上的集市', '羽毛笔', '迟到的神明', '天秤', '万灯节'],
];
const STARS = 5;

const pages = chapters.flatMap((names, chapter) =>
  names.map((name, index) => ({ name, chapter: chapter + 1, index, code: (chapter + 1) * 100 + index + 1 })),
);

/** Attack, life, defence and speed in turn. */
const attrOf = (chapter: number, index: number, share = 1) => {
  const id = (index % 4) + 1;
  return json([[id, amount(Math.round([12, 96, 8, 1][id - 1]! * chapter * share) || 1)]]);
};

export const spiritTables: Tables = {
  t_hero_spirit_chapter: byCell(
    'id',
    chapters.map((_names, index) => ({ id: index + 1, img: `yinghun_zhangjie_${index + 1}` })),
  ),
  t_hero_spirit: byCell(
    'code',
    pages.map(({ name, chapter, index, code }) => ({
      code,
      chapterId: chapter,
      firstCode: index ? 0 : 1,
      name,
      condition: json(chapter < 3 ? [chapter * 5 - 5, 0, 0] : [chapter * 8, chapter - 1, 3]),
      costs: json([soul(chapter, 1 + index)]),
      attr: attrOf(chapter, index),
    })),
  ),
  t_hero_spirit_upstar_costs: numbered(
    pages.flatMap(({ chapter, index, code }) =>
      Array.from({ length: STARS }, (_, star) => ({
        code,
        level: star + 1,
        costs: json([soul(chapter, (star + 1) * (1 + index))]),
        attr: attrOf(chapter, index, 0.5),
      })),
    ),
  ),
  t_hero_spirit_achievement: byCell(
    'id',
    [3, 8, 15, 30, 60, 120].map((num, index) => ({
      id: index + 1,
      num,
      rewards: json([[1, 1, 50 * (index + 1)]]),
    })),
  ),
  t_hero_spirit_master: numbered(
    [3, 8, 15, 22, 30].map((level, index) => ({
      level,
      attr: json([[1 + (index % 2), amount(40 * (index + 1))]]),
    })),
  ),
};
