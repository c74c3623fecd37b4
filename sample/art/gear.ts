/*
 * Draws the pictures for equipment, relics, items and skins and puts them into the shared world,
 * under names that end in _png. drawGear is the one entry: it walks the tables here and the
 * imported lists of rarities and skin models, and builds each name from a row's key or position.
 * Nothing is returned; the result is what world has received. The order of the equipment lists is
 * therefore part of the names.
 */
import { C, path, rarities, rect, reliefIcon } from '../../tools/art/svg.ts';
import { skinModels } from '../tables/gear.ts';
import { characters } from './cast.ts';
import { words } from './lettering.ts';
import { portrait } from './figures.ts';
import { figureCard } from './wardrobe.ts';
import { world } from './world.ts';

/** By place on the hero, from white to gold. */
const equipment = [
  ['rusty-sword', 'gladius', 'broadsword', 'rune-sword', 'shining-sword', 'katana', 'winged-sword'],
  [
    'leather-vest',
    'leather-armor',
    'chain-mail',
    'scale-mail',
    'breastplate',
    'layered-armor',
    'heart-armor',
  ],
  ['sandal', 'leather-boot', 'boots', 'steeltoe-boots', 'metal-boot', 'greaves', 'winged-leg'],
  [
    'primitive-necklace',
    'pearl-necklace',
    'emerald-necklace',
    'gem-chain',
    'gem-pendant',
    'heart-necklace',
    'intricate-necklace',
  ],
] as const;

/**
 * A key becomes a picture name with _png added; its value is the icon to draw, and several keys
 * may share one.
 */
const things: Record<string, string> = {
  shengwu_1: 'holy-grail',
  shengwu_2: 'crystal-ball',
  shengwu_3: 'spiked-halo',
  shengwu_4: 'floating-crystal',
  baowu_1: 'gem-pendant',
  item_xilianshi: 'crystal-growth',
  item_chongzhushi: 'stone-sphere',
  item_huafuquan: 'ample-dress',
  // Any relic of a quality: orange, red, gold.
  baowu_img_shengwucheng: 'triorb',
  baowu_img_shengwuhong: 'triorb',
  baowu_img_shengwujin: 'triorb',
};

/** Attributes as the panel of skins names them. */
const attributeNames = {
  pf_img_gonjizi: '攻击',
  pf_img_shengmingzi: '生命',
  pf_img_fangyu: '防御',
  pf_img_sudu: '速度',
  pf_img_baojizi: '暴击',
  pf_img_baoshang: '暴伤',
  pf_img_kangbao: '抗暴',
  pf_img_mingzhong: '命中',
  pf_img_shanbizi: '闪避',
  pf_img_zengshang: '增伤',
  yxtz2_img_mianshang: '免伤',
  pf_img_gedangzi: '格挡',
  pf_img_miankongzi: '免控',
  pf_img_pojiazi: '破甲',
  pf_img_xixuezi: '吸血',
  pf_img_fanshangzi: '反伤',
  pf_img_zhiliaoliang: '治疗',
  pf_img__renxing: '韧性',
};

/**
 * 12 + 62 + 12 fills the 86 of the picture, so the icon sits in the middle.
 */
const bare = (name: string) => reliefIcon(name, 12, 12, 62, '#2B1B10');

export function drawGear(): void {
  // Names count from 1: katana, sixth in the first list, becomes equip_1_6_png. A name put in
  // front of it would shift it to 7.
  equipment.forEach((icons, type) =>
    icons.forEach((name, color) => world.image(`equip_${type + 1}_${color + 1}_png`, 86, 86, bare(name))),
  );
  for (const [name, picture] of Object.entries(things)) world.image(`${name}_png`, 86, 86, bare(picture));
  // Just the number of rarities matters here; the icon is the same for each.
  rarities.forEach((_, color) =>
    world.image(`equip_ty_${color + 1}_png`, 86, 86, reliefIcon('armor-upgrade', 12, 12, 62, '#2B1B10')),
  );
  world.image('common_btn_shang_png', 40, 37, path('M20 3L36 19H26V34H14V19H4Z', C.amberText));
  world.image('newactivity_img_denghao_png', 36, 36, path('M4 10H32V15H4ZM4 21H32V26H4Z', C.textSecond));
  // Both strokes follow one outline. The upper is 2 wide on a lower of 6, so 2 of the dark edge
  // show on either side.
  world.image(
    'common_img_touxiangxuanzhon_png',
    120,
    120,
    rect(3, 3, 114, 114, 25, 'none', `stroke="${C.amberEdge}" stroke-width="6"`) +
      rect(3, 3, 114, 114, 25, 'none', `stroke="${C.amberLight}" stroke-width="2"`),
  );
  // A model listed in skinModels needs its entry in characters, for the lookup is not checked. The
  // short name must also differ from the attribute keys, which share the prefix pf_img_.
  for (const model of skinModels) {
    const name = model.replace('hero_skin_', '');
    const figure = characters[model]!;
    world.image(`head_skin_${name}_png`, 86, 86, portrait(figure, 86, 5));
    world.image(`pf_img_${name}_png`, 156, 200, figureCard(6, figure));
  }
  // A character gets 23 points: two make a picture 46 wide, with the text centred at 23.
  for (const [name, text] of Object.entries(attributeNames))
    world.image(
      `${name}_png`,
      text.length * 23,
      32,
      words(text, text.length * 11.5, 16, { size: 22, width: 0, fill: C.textSecond }),
    );
}
