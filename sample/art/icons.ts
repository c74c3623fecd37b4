import {
  C,
  circle,
  coin,
  flask,
  gem,
  gradient,
  hasIcon,
  icon,
  path,
  plate,
  rarities,
  rect,
  reliefIcon,
  rhombus,
  star,
  stroke,
} from '../../tools/art/svg.ts';
import type { Drawing } from '../../tools/art/atlas.ts';
import { kitDrawings } from '../../tools/art/kit.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

/** Entry buttons of the main screen: the picture's word, its icon, its title. A "!" marks an offer. */
const entries: Record<string, readonly [icon: string, title: string]> = {
  yaoqingyouli: ['discussion', '邀请有礼'],
  jingcaihuodong: ['party-flags', '精彩活动'],
  xianshihuodong: ['sands-of-time', '限时活动'],
  denglulibao: ['calendar', '登录礼包'],
  hefuhuodon: ['village', '合服活动'],
  qingminghuodong: ['sprout', '春日庆典'],
  liuyihuodong: ['balloons', '夏日庆典'],
  kaixuehuodong: ['book-cover', '秋日庆典'],
  shuqihuodong: ['snowflake-1', '冬日庆典'],
  zhongqiu: ['moon', '中秋'],
  huanqingyuandan: ['firework-rocket', '欢庆元旦'],
  xiyingxinchun: ['chinese-generator', '喜迎新春'],
  taotieshengyan: ['meal', '饕餮盛宴'],
  xuyuanzhuanpan: ['cartwheel', '许愿转盘'],
  tehuijinka: ['card-exchange', '特惠金卡'],
  meirihaoli: ['present', '每日豪礼'],
  chaozhilibao: ['open-treasure-chest', '超值礼包!'],
  zhuanshutouxiang: ['visored-helm', '专属头像'],
  shouchonglibao: ['swap-bag', '首充礼包!'],
  yiyuanlingqu: ['coins', '一元礼包!'],
  yiyuanlingquNew: ['two-coins', '一元新礼!'],
  meiribuji: ['knapsack', '每日补给'],
  tehuihuikui: ['gift-trap', '特惠回馈'],
  pifulibao: ['robe', '皮肤礼包'],
  zunxianglibao: ['crown', '尊享礼包!'],
  xinchunhesui: ['lantern-flame', '新春贺岁'],
  shimingrenzheng2: ['id-card', '认证有礼'],
  gongzhonghaofuli: ['megaphone', '关注福利'],
  zhanqujingpai: ['gavel', '战区竞拍'],
  xianjinhongbao: ['envelope', '现金红包'],
  jingxibaoxiang: ['chest', '惊喜宝箱'],
  guanzhu: ['star-flag', '关注有礼'],
  shimingrenzheng: ['id-card', '实名认证'],
  weiduanxiazai: ['cloud-download', '微端下载'],
  shoucangyouli: ['bookmark', '收藏有礼'],
  viptequan: ['queen-crown', '会员特权'],
  fulihuikui: ['wheelbarrow', '福利回馈'],
  shouquanrenzheng: ['key', '授权认证'],
  mianfeilingjiang: ['trophy-cup', '免费领奖'],
  jinrihuodong: ['sunrise', '今日活动'],
  hongbao: ['envelope', '定时红包!'],
  diaochawenjuan: ['scroll-unfurled', '调查问卷'],
};

/** Whose signs stand together on one plate. */
const companions: Record<string, readonly [icon: string, title: string]> = {
  chongwu: ['fox-head', '宠物'],
  yinghunwangshi: ['spectre', '英魂往事'],
  zhujue: ['hood', '主角'],
  zuoqi: ['cavalry', '坐骑'],
};

/** The same for players who come from a platform. */
const platformEntries: Record<string, readonly [icon: string, title: string]> = {
  xinyuetequan: ['heart-plus', '心悦特权'],
  dengluyouli: ['door', '登录有礼'],
  qqhuiyuantequan: ['queen-crown', '会员特权'],
  qqhuangzuantequan: ['cut-diamond', '黄钻特权'],
  weiduanyouli: ['cloud-download', '微端有礼'],
  aiwanfuli: ['present', '爱玩福利'],
  gengduojingcai: ['party-flags', '更多精彩'],
  shoucangyouxi: ['bookmark', '收藏游戏'],
  xingqubuluo: ['discussion', '兴趣部落'],
};

/** A hundred faces: ten pairs of eyes, ten mouths. */
function faces(): Drawing[] {
  const ink = '#452207';
  const line = (d: string) => path(d, 'none', `stroke="${ink}" stroke-width="3" stroke-linecap="round"`);
  const both = (draw: (x: number) => string) => draw(17) + draw(33);
  const eyes = [
    both(x => circle(x, 20, 3, ink)),
    both(x => line(`M${x - 4} 21q4 -6 8 0`)),
    both(x => line(`M${x - 4} 18q4 6 8 0`)),
    both(x => circle(x, 20, 5.5, '#fff') + circle(x + 1, 21, 2.5, ink)),
    circle(17, 20, 3, ink) + line('M29 20h8'),
    both(x => star(x, 20, 6, '#E5402B')),
    line('M13 15l8 4M37 15l-8 4') + both(x => circle(x, 22, 2.5, ink)),
    line('M13 19l8 -4M37 19l-8 -4') + both(x => circle(x, 22, 2.5, ink)),
    both(x => line(`M${x - 3} 17l6 6M${x + 3} 17l-6 6`)),
    both(x => circle(x, 20, 3, ink) + path(`M${x - 3} 25q3 10 6 0`, '#5FBDF2')),
  ];
  const mouths = [
    line('M17 32q8 8 16 0'),
    path('M16 31h18q-2 12 -9 12t-9 -12z', ink),
    line('M18 36q7 -7 14 0'),
    circle(25, 35, 4.5, ink),
    line('M18 34h14'),
    line('M17 32q8 8 16 0') + path('M24 36h8v5q-4 5 -8 0z', '#E5402B'),
    line('M17 34q4 -4 8 0t8 0'),
    line('M19 34q8 2 13 -4'),
    path('M17 32h16v7h-16z', '#fff', `stroke="${ink}" stroke-width="2.5"`),
    line('M21 34q4 4 8 0') + circle(12, 30, 3.5, '#F5978D') + circle(38, 30, 3.5, '#F5978D'),
  ];
  return Array.from({ length: 100 }, (_, index) => {
    const face = circle(25, 25, 24, C.amberEdge) + circle(25, 24.5, 22, C.amberLight);
    const art = face + eyes[Math.floor(index / 10)]! + mouths[index % 10]!;
    return { name: `static_${String(index + 1).padStart(3, '0')}`, width: 50, height: 50, svg: art };
  });
}

/** What the icon set does not have is drawn as a star. */
const relief = (name: string, x: number, y: number, size: number, dark: string) =>
  hasIcon(name)
    ? reliefIcon(name, x, y, size, dark)
    : star(x + size / 2, y + size / 2, size * 0.42, '#FFE9C4');

function entry(name: string, title: string): string {
  const hot = title.endsWith('!');
  const tones = hot ? (['#E9803F', '#B64A24'] as const) : ([C.ink600, C.ink800] as const);
  return (
    rect(10, 0, 66, 66, 21, C.ink950, 'fill-opacity="0.85"') +
    gradient(
      [
        [0, tones[0]],
        [1, tones[1]],
      ],
      paint => rect(13, 3, 60, 60, 18, paint),
    ) +
    rect(14, 4, 58, 58, 17, 'none', `stroke="${C.onInk}" stroke-opacity="0.28" stroke-width="2"`) +
    relief(name, 21, 11, 44, hot ? '#7A2F14' : C.ink950) +
    words(title.replace('!', ''), 43, 74, { size: 20, width: 5 })
  );
}

/** Items: picture and icon. Several items may share one. */
export const itemIcons: Record<string, string> = {
  item_yaoshui_1: 'round-bottom-flask',
  item_yaoshui_2: 'potion-ball',
  item_cuilianshi: 'stone-block',
  item_shaizi: 'perspective-dice-six-faces-random',
  item_shengxingshi: 'rune-stone',
  item_jinjieshi: 'emerald',
  item_zhaohuanquan: 'scroll-unfurled',
  item_zhaohuanquan_2: 'tied-scroll',
  item_baoxiang_1: 'chest',
  item_baoxiang_2: 'locked-chest',
  item_baoxiang_3: 'open-treasure-chest',
  item_yaoshi: 'key',
  item_yu_1: 'flatfish',
  item_yu_2: 'salmon',
  item_yu_3: 'double-fish',
  item_yu_4: 'clownfish',
  item_yu_5: 'angler-fish',
  item_yuer_1: 'earth-worm',
  item_yuer_2: 'fishing-lure',
  item_yuer_3: 'fishing-jig',
  item_yulou: 'fish-bucket',
  item_yugan: 'fishing-pole',
  item_tili: 'meal',
  item_yinghun: 'spectre',
  item_huiji: 'medal',
  item_jiangsheng: 'lasso',
  item_caoliao: 'wheat',
  item_jinduan: 'rolled-cloth',
  item_sixian: 'sewing-string',
  item_tianfushu: 'spell-book',
  item_chuanjiang: 'paddles',
  item_qiyuandeng: 'old-lantern',
  item_xuyuanbi: 'two-coins',
  item_jianzhi: 'paper-windmill',
  item_chuizi: 'flat-hammer',
  item_touxiang: 'visored-helm',
  item_touxiangkuang: 'mirror-mirror',
  item_gaimingka: 'quill-ink',
  item_tiangao: 'cupcake',
  item_xunshouling: 'ringing-bell',
  item_lingxicao: 'herbs-bundle',
  item_shoudan: 'big-egg',
  item_xingyuntie: 'asteroid',
  item_xiangqi: 'meeple',
  item_kuangshi: 'stone-pile',
  item_mucai: 'log',
  item_tiekuang: 'anvil',
  item_baoshi_01: 'fire-gem',
  item_baoshi_02: 'hearts',
  item_baoshi_03: 'crystal-shine',
  item_baoshi_04: 'shield',
  ditu_1: 'treasure-map',
  skill_icon_1: 'sword-slice',
  skill_icon_2: 'fireball',
  skill_icon_3: 'shield-reflect',
  skill_icon_4: 'heart-plus',
  skill_icon_5: 'frozen-arrow',
  skill_icon_6: 'lightning-storm',
  skill_icon_7: 'round-shield',
  skill_icon_8: 'bullseye',
  skill_icon_9: 'burning-embers',
  skill_icon_10: 'guarded-tower',
  skill_icon_11: 'angel-wings',
  skill_icon_12: 'sword-clash',
  skill_icon_13: 'bolt-shield',
  skill_icon_kong: 'padlock',
};

/** Kinds of money and experience, by picture. */
export const moneyIcons: Record<string, string | ((x: number, y: number, r: number) => string)> = {
  money_zuanshi: gem,
  money_jinbi: coin,
  money_jingyan: flask,
  money_youqing: 'hearts',
  money_jingji: 'laurel-crown',
  money_gonghui: 'vertical-banner',
  money_yuanzheng: 'compass',
  money_zudui: 'three-friends',
  money_fenjie: 'soul-vessel',
  money_meili: 'rose',
  money_nongchang: (x, y, r) =>
    circle(x, y, r, '#6E7C80') +
    circle(x, y - 1, r - 1.5, '#E3EBEC') +
    circle(x, y - 1, r * 0.76, '#B7C5C9') +
    icon('sprout', x - r * 0.66, y - r * 0.7, r * 1.32, '#4C6B2C'),
  money_chess: 'chess-knight',
};

const bare = (name: string) =>
  hasIcon(name) ? reliefIcon(name, 12, 12, 62, '#2B1B10') : star(43, 43, 30, '#FFE9C4');

function drawItems(): void {
  for (const [name, picture] of Object.entries(itemIcons)) world.image(`${name}_png`, 86, 86, bare(picture));
  for (const [name, picture] of Object.entries(moneyIcons))
    world.image(`${name}_png`, 86, 86, typeof picture === 'string' ? bare(picture) : picture(43, 44, 34));
}

const drawing = (
  name: string,
  width: number,
  height: number,
  svg: string,
  scale9?: readonly number[],
): Drawing => ({
  name,
  width,
  height,
  svg,
  ...(scale9 && { scale9 }),
});

/** A rim without a plate: the portrait shows through. */
const rim = (dark: string, light: string) =>
  rect(1.5, 1.5, 97, 97, 17, 'none', `stroke="${dark}" stroke-width="3"`) +
  rect(5, 5, 90, 90, 14, 'none', `stroke="${light}" stroke-width="4"`);

const disc = (name: string, size: number, fill: string) =>
  circle(size / 2, size / 2, size / 2, C.ink950) +
  circle(size / 2, size / 2, size / 2 - 2, fill) +
  (hasIcon(name) ? icon(name, size * 0.2, size * 0.2, size * 0.6, '#FFFDF6') : '');

const races = [
  ['guards', '#3679BD'],
  ['orc-head', '#97470F'],
  ['skull-crossed-bones', '#525C61'],
  ['oak-leaf', '#3F8F57'],
  ['horned-helm', '#C23A3A'],
  ['sun', '#C9791B'],
] as const;

const professions: Record<string, string> = {
  fashi: 'crystal-wand',
  zhanshi: 'broadsword',
  youxia: 'bow-arrow',
  mushi: 'heart-plus',
  fangzhan: 'shield',
  kuangzhan: 'battle-axe',
  yuansu: 'fireball',
  modao: 'lightning-storm',
  wushi: 'cauldron',
  jisi: 'holy-grail',
  shushi: 'spell-book',
  liemo: 'crossbow',
  yexingzhe: 'moon',
};

function drawSheets(): void {
  const [grey, , , , , red, gold] = rarities;
  world.sheet('_border_m', [
    ...rarities
      .slice(0, 6)
      .map((_, index) => drawing(`common_img_pinzhikuang_${index + 1}`, 100, 100, plate(index))),
    ...rarities.map(({ dark, light }, index) =>
      drawing(`common_img_pinzhibian_${index + 1}`, 100, 100, rim(dark, light)),
    ),
    drawing('common_img_pinzhikuang_9', 100, 100, plate(6)),
    drawing('common_img_pinzhikuang_0', 100, 100, rim(C.ink900, '#D5BF9B')),
    drawing('common_img_pinzhikuang_7', 100, 100, rim(red!.dark, '#FFB27A')),
    drawing('common_img_pinzhikuang_8', 100, 100, rim(gold!.dark, gold!.light)),
    drawing('moshou_img_tesukuang', 100, 100, rim('#24613A', '#7CC48A')),
    drawing(
      'common_img_jichuwupingkuang',
      100,
      100,
      rect(0, 0, 100, 100, 18, grey!.dark) + rect(3, 3, 94, 94, 15, '#33474F'),
    ),
    drawing(
      'common_img_jichuwupingkuang2',
      100,
      100,
      rect(0, 0, 100, 100, 18, C.line) + rect(3, 3, 94, 94, 15, C.well),
    ),
    ...[C.amberLight, '#C2A3F0', '#F5978D', '#FFF3CF'].map((color, index) =>
      drawing(
        `common_icon_xingji${index ? index + 1 : ''}`,
        36,
        36,
        star(18, 18, 17, C.amberText) + star(18, 18, 13.5, color),
      ),
    ),
    drawing(
      'common_img_jihuobaowu',
      100,
      100,
      rim(C.amberEdge, C.amberLight) + icon('gems', 22, 22, 56, C.amberEdge),
    ),
    drawing(
      'common_icon_zhongbiao',
      30,
      30,
      circle(15, 15, 15, C.ink950) + stroke('M15 7V15L20 19', C.amberLight, 3.5),
    ),
  ]);
  world.sheet('_hero_ar_m', [
    ...races.flatMap(([name, fill], index) => [
      drawing(`common_icon_zhiyexiaotubiao_${index + 1}`, 32, 32, disc(name, 32, fill)),
      drawing(`common_icon_zhongzu_${index + 1}`, 60, 60, disc(name, 60, fill)),
    ]),
    ...Object.entries(professions).map(([key, name]) =>
      drawing(`common_icon_zhiye_${key}`, 32, 32, disc(name, 32, C.tealEdge)),
    ),
    ...Object.entries({ chuanshuo: '传说', jingying: '精英', xiyou: '稀有', shishi: '史诗' }).map(
      ([key, title], index) =>
        drawing(
          `common_img_${key}`,
          64,
          32,
          rect(0, 0, 64, 32, 16, rarities[[5, 4, 3, 6][index]!]!.dark) +
            words(title, 32, 16, { size: 20, width: 0, fill: rarities[[5, 4, 3, 6][index]!]!.light }),
        ),
    ),
    ...Object.entries({
      gongji: ['pointy-sword', '#CF6A20'],
      shengming: ['hearts', '#C23A3A'],
      fangyu: ['shield', '#347D88'],
      sudu: ['feather', '#3F8F57'],
    }).map(([key, [name, fill]]) => drawing(`common_shuxing_${key}`, 40, 40, icon(name!, 2, 2, 36, fill!))),
  ]);
  world.sheet('_main_m', [
    drawing('common_img_hongdian', 24, 24, circle(12, 12, 12, C.onInk) + circle(12, 12, 9.5, C.dot)),
    drawing(
      'maoxian_icon_man',
      36,
      36,
      circle(18, 18, 18, C.onInk) + circle(18, 18, 15, C.dot) + words('满', 18, 18, { size: 20, width: 0 }),
    ),
    drawing('common_icon_zhutubiao_maoxian2', 66, 66, icon('crossed-swords', 0, 0, 66, '#5A2A08')),
  ]);
  const grades = [
    'mushrooms-cluster',
    'wheat',
    'herbs-bundle',
    'gold-mine',
    'sheep',
    'flower-twirl',
    'lighthouse',
  ];
  world.sheet('_guild_m', [
    ...Array.from({ length: 18 }, (_, index) => {
      const { plate: tone, dark } = rarities[index % 7]!;
      const signs = ['lion', 'eagle-emblem', 'dragon-head', 'wolf-head', 'griffin-symbol', 'bear-head'];
      const sign = signs[index % signs.length]!;
      return drawing(
        `gonghui_icon_qizhi${String(index + 1).padStart(2, '0')}`,
        86,
        100,
        path('M4 4H82V74L43 96L4 74Z', dark) +
          path('M9 9H77V71L43 90L9 71Z', tone) +
          relief(sign, 17, 14, 52, dark),
      );
    }),
    ...grades.map((picture, index) => {
      const { plate: tone, dark } = rarities[index]!;
      const art = circle(36, 36, 36, dark) + circle(36, 36, 33, tone) + relief(picture, 14, 13, 44, dark);
      return drawing(`gonghui_icon_cjrw${index + 1}`, 72, 72, art);
    }),
  ]);
  world.image(
    'liaotian_img_xitong_png',
    86,
    86,
    rect(0, 0, 86, 86, 14, C.teal) + icon('megaphone', 13, 13, 60, C.amberLight),
  );
  world.sheet('_chat_m', [
    ...faces(),
    drawing(
      'liaotian_img_new',
      48,
      26,
      rect(0, 0, 48, 26, 13, '#CF3320') + words('NEW', 24, 13, { size: 16, width: 0 }),
    ),
  ]);
  const tab = (name: string, picture: string) =>
    [0, 1].map(on =>
      drawing(
        `${name}_${on}`,
        48,
        48,
        hasIcon(picture) ? icon(picture, 4, 4, 40, on ? C.amberEdge : C.onInkSecond) : '',
      ),
    );
  world.sheet('_btn_yq_m', [
    ...tab('common_yeqian_jinbi', 'coins'),
    ...tab('common_yeqian_zuanshi', 'cut-diamond'),
    ...tab('common_yeqian_ziyuan', 'stone-pile'),
    ...tab('common_yeqian_zhanli', 'crossed-swords'),
    ...tab('jjc_yeqian_paiming', 'trophy-cup'),
    ...tab('beibao_yeqian_baoxiang', 'chest'),
    ...tab('common_yeqian_shengji', 'up-card'),
    ...tab('common_yeqian_zhuangbei', 'breastplate'),
    ...tab('common_yeqian_shengxing', 'star-swirl'),
    ...tab('common_yeqian_jiban', 'linked-rings'),
    ...tab('common_yeqian_shizhuang', 'cape-armor'),
    ...tab('common_yeqian_jinengshu', 'tree-branch'),
    ...tab('common_yeqian_zhanshi', 'broadsword'),
    ...tab('common_yeqian_fashi', 'crystal-wand'),
    ...tab('common_yeqian_mushi', 'heart-plus'),
    ...tab('common_yeqian_youxia', 'bow-arrow'),
    ...tab('common_yeqian_yaoqingyouli', 'present'),
    ...tab('common_yeqian_fenxianghongbao', 'sprout'),
    ...tab('common_yeqian_haoyouhongbao', 'envelope'),
    ...tab('common_yeqian_yaoqinghaoyou', 'team-upgrade'),
    ...tab('common_yeqian_haoyouchongji', 'stairs-goal'),
    ...tab('common_yeqian_haoyoufanli', 'receive-money'),
  ]);
  const toggle = (name: string, picture: string, on: boolean) =>
    drawing(
      on ? name : `${name}2`,
      72,
      72,
      rect(0, 0, 72, 72, 22, on ? C.tealEdge : '#A39A8B') +
        rect(2, 2, 68, 64, 20, on ? C.teal : '#CFC7B8') +
        icon(picture, 14, 12, 44, '#FFFDF6') +
        (on ? '' : stroke('M16 56L56 14', C.danger, 6)),
    );
  world.sheet('_btn_lb_m', [
    drawing('common_icon_fenxiang', 86, 86, icon('share', 5, 5, 76, '#FFFDF6')),
    ...Object.entries({
      chuzhan: 'crossed-swords',
      xiuxi: 'night-sleep',
      peidai: 'hand-grip',
      xiexia: 'hand',
    }).map(([name, picture]) => drawing(`common_icon_${name}`, 30, 30, icon(picture, 1, 1, 28, '#FFFDF6'))),
    ...[true, false].flatMap(on => [
      toggle('chuanghao_btn_yinxiao', 'speaker', on),
      toggle('chuanghao_btn_yinyue', 'musical-notes', on),
    ]),
  ]);
}

/** The shops' signs. */
const shopSigns = {
  icon_dfjjsd: 'mountaintop',
  icon_jjsd: 'laurel-crown',
  icon_jtsd: 'soul-vessel',
  icon_sksd: 'magic-portal',
  img_yzsd: 'compass',
  icon_zdsd: 'three-friends',
  icon_ghsd: 'vertical-banner',
  img_kzsd: 'war-pick',
};

/** Pictures that stand for one thing each. */
function drawOthers(): void {
  for (const [word, [name, title]] of Object.entries(entries))
    world.image(`common_icon_${word}_png`, 86, 86, entry(name, title));
  for (const [word, [name, title]] of Object.entries(companions))
    world.image(
      `common_icon_${word}_png`,
      86,
      86,
      icon(name, 19, 8, 48, '#FFE9C4') + words(title, 43, 73, { size: 20, width: 0 }),
    );
  for (const number of [1, 2])
    world.image(`common_icon_yongshilingzhuang${number}_png`, 86, 86, icon('rank-3', 0, 0, 86, '#6B3410'));
  for (const [word, [name, title]] of Object.entries(platformEntries))
    world.image(`huodong_icon_${word}_png`, 86, 86, entry(name, title));
  world.image('wanba_icon_chongzhipaihang_png', 86, 86, entry('podium-winner', '充值排行'));
  for (const [name, color] of Object.entries({ hongdian: C.dot, lvdian: '#57C08A', huidian: '#7C878C' }))
    world.image(`chuanghao_img_${name}_png`, 24, 24, circle(12, 12, 12, C.ink950) + circle(12, 12, 9, color));
  for (const [name, title, color] of [
    ['man', '爆满', '#CF3320'],
    ['xin', '新服', C.success],
    ['weihu', '维护', '#525C61'],
  ] as const)
    world.image(
      `chuanghao_img_${name}_png`,
      64,
      32,
      rect(0, 0, 64, 32, 16, color) + words(title, 32, 16, { size: 20, width: 0 }),
    );
  world.image('common_bg_toumingdi_png', 16, 16, rect(0, 0, 16, 16, 0, C.ink950, 'fill-opacity="0.8"'), 1);
  for (const [name, picture] of Object.entries(shopSigns))
    world.image(`shangdian_${name}_png`, 80, 80, disc(picture, 80, C.tealEdge));
  world.image('fenjie_img_tishitiao_png', 560, 64, gradientBar(560, 64));
  world.image('liaotian_img_piaozidi_png', 568, 38, rect(0, 0, 568, 38, 19, C.ink950, 'fill-opacity="0.92"'));
  const door = gradient(
    [
      [0, C.ink700],
      [1, C.ink900],
    ],
    paint => rect(0, 0, 720, 800, 0, paint),
  );
  const panels = [40, 376]
    .map(x => rect(x, 60, 304, 680, 24, C.ink950, 'opacity="0.35"') + rect(x + 8, 68, 288, 664, 20, C.ink800))
    .join('');
  world.image(
    'jiazai_img_men_png',
    720,
    800,
    // The other leaf is its mirror image: together they close a rhombus.
    door +
      panels +
      path('M180 800L360 700L540 800Z', C.ink900) +
      rect(0, 790, 720, 10, 0, C.amberEdge) +
      path('M204 800L360 713L516 800Z', C.amberEdge) +
      path('M240 800L360 733L480 800Z', C.ink950) +
      path('M276 800L360 753L444 800Z', C.amber),
    1,
  );
  world.image(
    'xinshou_img_shouzhi_png',
    90,
    100,
    path(
      'M22 8C30 2 38 6 42 16L54 46C62 40 70 44 72 50C80 46 88 52 86 62L82 84C78 98 58 102 46 94L18 70C10 62 18 54 28 58L36 62L18 22C16 16 18 12 22 8Z',
      C.amberText,
    ) +
      path(
        'M25 13C30 10 34 12 37 19L51 54C58 46 65 48 67 56C74 52 81 56 80 63L77 82C73 93 58 95 49 89L23 68C20 64 24 61 30 64L44 70L23 21C22 17 23 15 25 13Z',
        '#F6CFAE',
      ),
  );
  world.image('common_img_heiditiao_08_png', 81, 22, rect(0, 0, 81, 22, 11, C.ink950, 'fill-opacity="0.8"'));
  for (const [index, { plate: fill, dark }] of rarities.entries())
    world.image(
      `beibao_btn_pinzhi_${index + 1}_png`,
      46,
      46,
      rect(0, 0, 46, 46, 14, dark) + rect(3, 3, 40, 40, 12, fill) + rhombus(23, 23, 24, '#FFF5E3'),
    );
  world.image(
    'beibao_img_suipian_png',
    30,
    30,
    circle(15, 15, 15, C.ink950) + icon('jigsaw-piece', 5, 5, 20, C.amberLight),
  );
  world.image(
    'beibao_img_daxuanzhongq_png',
    66,
    66,
    circle(33, 33, 30, 'none', `stroke="${C.amber}" stroke-width="6"`),
  );
  for (const frame of [
    'common_img_touxiangkuang13',
    'common_img_touxiangkuang14',
    'common_img_touxiangkuang15',
  ])
    world.image(`${frame}_png`, 100, 100, rim('#533389', '#C2A3F0'));
  world.image('touxiangkuang_01_png', 100, 100, rim(C.amberEdge, C.amberLight));
  world.image('touxiangkuang_02_png', 100, 100, rim('#533389', '#C2A3F0') + rhombus(50, 4, 26, '#FFE7A3'));
  world.image('role_img_buzhengwenhao_png', 86, 86, words('?', 43, 43, { size: 60 }));
  for (const [name, title, edge] of [
    ['hdwp_txt_huodewupin', '获得物品', '#6E2611'],
    ['hdwp_txt_wupinyulan', '物品预览', C.ink900],
  ] as const)
    world.image(
      `${name}_png`,
      260,
      70,
      words(title, 130, 35, { size: 46, fill: '#FFF6DF', stroke: edge, width: 7, isTitle: true }),
    );
  for (const [name, title, color] of [
    ['yxdyz_img_shengli', '胜利', C.success],
    ['yxdyz_img_zhanban', '战败', C.danger],
  ] as const)
    world.image(
      `${name}_png`,
      96,
      44,
      rect(0, 0, 96, 44, 22, color) + words(title, 48, 22, { size: 26, width: 0 }),
    );
  for (let face = 1; face <= 6; face++) {
    const dots = {
      1: [5],
      2: [1, 9],
      3: [1, 5, 9],
      4: [1, 3, 7, 9],
      5: [1, 3, 5, 7, 9],
      6: [1, 3, 4, 6, 7, 9],
    }[face]!;
    const pips = dots
      .map(at =>
        circle(
          40 + ((at - 1) % 3) * 40,
          40 + Math.floor((at - 1) / 3) * 40,
          13,
          face === 1 ? C.danger : C.ink900,
        ),
      )
      .join('');
    world.image(
      `touzi_${face}_png`,
      160,
      160,
      rect(0, 0, 160, 160, 34, C.line) + rect(5, 5, 150, 146, 30, C.card) + pips,
    );
  }
  for (const [index, word] of ['yi1', 'er1', 'sani1'].entries())
    world.image(
      `sycx_txt_${word}_png`,
      100,
      100,
      rect(0, 0, 100, 100, 18, C.ink950, 'fill-opacity="0.5"') +
        words(['一队', '二队', '三队'][index]!, 50, 50, { size: 30 }),
    );
  for (let rank = 1; rank <= 3; rank++) {
    // The kit's medals, 60 × 72, in the square of a rank's icon.
    const { svg } = kitDrawings.find(({ name }) => name === `medal_${rank}`)!;
    world.image(`jjc_icon_pm_${rank}_png`, 72, 72, `<g transform="translate(6 0)">${svg}</g>`);
  }
  world.image('yingxion_icon_dianzan_png', 40, 40, icon('thumb-up', 2, 2, 36, C.amberEdge));
  world.image(
    'common_icon_fujian_png',
    36,
    36,
    circle(18, 18, 17, C.amber) + icon('present', 6, 6, 24, C.amberText),
  );
  world.image('paiweisai_txt_ndlszgpm_png', 220, 36, words('你的历史最高排名', 110, 18, { size: 26 }));
  const plates = {
    common_icon_youjian_001: 'envelope',
    common_icon_youjian_002: 'folded-paper',
    chengzhang_1: 'progression',
    chengzhang_2: 'team-upgrade',
    chengzhang_3: 'present',
    chengzhang_4: 'crossed-swords',
  };
  /** Ways to gold, diamonds, materials and power: each has its tone. */
  const ways = [
    ['treasure-map', 4],
    ['open-treasure-chest', 4],
    ['trade', 4],
    ['podium-winner', 2],
    ['checklist', 2],
    ['dungeon-gate', 1],
    ['standing-potion', 1],
    ['upgrade', 5],
    ['anvil-impact', 5],
    ['winged-sword', 5],
  ] as const;
  for (const [name, picture, tone] of [
    ...Object.entries(plates).map(([name, picture]) => [name, picture, 4] as const),
    ...ways.map(([picture, tone], index) => [`bianqiang_${index + 1}`, picture, tone] as const),
  ])
    world.image(
      `${name}_png`,
      72,
      72,
      `<g transform="scale(0.72)">${plate(tone)}${relief(picture, 17, 16, 66, rarities[tone]!.dark)}</g>`,
    );
  for (const [index, title] of ['风暴战场', '投票问答', '新春答题', '矿战开启'].entries()) {
    const name = ['blzb_img_fbzc', 'jsjhd_img_tnwz', 'cjq_img_xinchundati', 'blzb_img_kmzdz'][index]!;
    world.image(
      `${name}_png`,
      245,
      94,
      rect(0, 0, 245, 94, 24, C.amberEdge) +
        rect(3, 3, 239, 88, 21, C.ink800) +
        relief(
          ['lightning-storm', 'discussion', 'scroll-unfurled', 'gold-mine'][index]!,
          16,
          16,
          62,
          C.ink950,
        ) +
        words(title, 158, 47, { size: 28 }),
    );
  }
}

const gradientBar = (width: number, height: number): string =>
  `<linearGradient id="bar"><stop offset="0" stop-color="${C.ink950}" stop-opacity="0"/><stop offset="0.25" stop-color="${C.ink950}" stop-opacity="0.9"/><stop offset="0.75" stop-color="${C.ink950}" stop-opacity="0.9"/><stop offset="1" stop-color="${C.ink950}" stop-opacity="0"/></linearGradient>` +
  rect(0, 0, width, height, 0, 'url(#bar)');

export function drawIcons(): void {
  drawItems();
  drawSheets();
  drawOthers();
}
