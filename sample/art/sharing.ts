/*
 * Builds promotional pictures as SVG strings and hands them to the world under fixed names. Cards
 * and posters take the same path: meeting paints the night scene, words go on top, and framed
 * clips the result and adds a rim. Banners go through drawBanner instead, some with a disc from
 * seal. The module keeps one piece of state, the counter behind the clip ids.
 */
import {
  C,
  circle,
  gem,
  glow,
  gradient,
  icon,
  mix,
  path,
  rarities,
  rect,
  star,
} from '../../tools/art/svg.ts';
import { drawBanner } from './activities.ts';
import { heroes } from './cast.ts';
import { draw } from './figures.ts';
import { dice, pine } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

/** Who may stand there: no two of them alike. */
const cast = {
  silver: '009',
  spiky: '002',
  ginger: '006',
  king: '008',
  elf: '014',
  scholar: '007',
  demon: '011',
  desert: '010',
} as const;

type Person = keyof typeof cast;

/**
 * Makes each clip path's id its own: if two of these pictures share a document, equal ids would
 * clip both by one outline. The ids follow the order of calls, so moving a picture changes the SVG
 * text of others.
 */
let clips = 0;

/** Friends on a hill at night, around a light. They stand on `ground`, and reach up to `top`. */
function meeting(
  width: number,
  height: number,
  tone: number,
  people: readonly Person[],
  top: number,
  ground: number,
): string {
  const { plate, light, dark } = rarities[tone]!;
  // The seed depends on width, tone and number of people only: 576 + 4 * 7 + 3 = 607 for the first
  // card. Each star takes three draws before the pines take theirs, so another number of stars
  // also moves the trees.
  const random = dice(width + tone * 7 + people.length);
  const sky = gradient(
    [
      [0, mix(dark, C.ink950, 0.6)],
      [1, mix(plate, light, 0.25)],
    ],
    paint => rect(0, 0, width, height, 0, paint),
  );
  const stars = Array.from({ length: 26 }, () =>
    star(random() * width, random() * ground * 0.6, 2 + random() * 4, '#FFF3CF', 'opacity="0.7"'),
  ).join('');
  const wood = Array.from({ length: 16 }, (_, index) =>
    pine((index / 15) * width, ground - 18 - random() * 14, 0.7 + random() * 0.5),
  ).join('');
  // The crest lies halfway to the control point: with no lift it is at ground - 10 in the middle,
  // while both ends are at ground + 20.
  const hill = (lift: number, color: string) =>
    path(
      `M0 ${ground + 20 - lift}Q${width / 2} ${ground - 40 - lift} ${width} ${ground + 20 - lift}V${height}H0Z`,
      color,
    );
  // Maps 490 units of a figure's drawing to the space between top and ground. A card 320 high has
  // its ground at 286 and top at 108, so the scale is 178 / 490, about 0.36.
  const size = (ground - top) / 490;
  // Space from person to person. Three people on that card stand about 104 apart, since the other
  // limit is 456 / 3 = 152; five would be squeezed to 456 / 5, about 91.
  const pitch = Math.min(230 * size * 1.25, (width - 120) / people.length);
  // Centres the row for odd and even numbers alike: three people get the offsets -1, 0 and 1, two
  // get -0.5 and 0.5. Those farther out stand lower, as the hill falls away there. Later people
  // are painted over earlier ones.
  const crowd = people.map((person, index) => {
    const x = width / 2 + (index - (people.length - 1) / 2) * pitch;
    const away = Math.abs(index - (people.length - 1) / 2);
    return `<g transform="translate(${x} ${ground + away * 8}) scale(${size})">${draw(heroes[cast[person]]!)}</g>`;
  });
  // The order is the depth: the far hill covers the feet of the wood, the glow lies on that hill,
  // and the near hill covers the glow's lower part before the people are added.
  return (
    sky +
    stars +
    `<g opacity="0.55">${wood}</g>` +
    hill(14, mix(dark, C.ink900, 0.35)) +
    glow(width / 2, ground - 90, width * 0.48, ground * 0.62, C.amberLight, 0.65) +
    hill(0, mix(dark, C.ink900, 0.6)) +
    crowd.join('')
  );
}

/**
 * The rim is painted outside of the clipped group. Its inset of 1.5 is half the stroke, so the
 * full 3 units stay within the picture.
 */
const framed = (width: number, height: number, radius: number, art: string, rim: string): string => {
  const id = `meeting${++clips}`;
  return (
    `<clipPath id="${id}">${rect(0, 0, width, height, radius, '#000')}</clipPath><g clip-path="url(#${id})">${art}</g>` +
    rect(1.5, 1.5, width - 3, height - 3, radius - 1, 'none', `stroke="${rim}" stroke-width="3"`)
  );
};

/**
 * Darkens from nothing at `from` to 0.92 at `to`, then evenly down to the lower edge. Both parts
 * must end and begin with the same opacity, or a seam shows at `to`.
 */
const shade = (width: number, from: number, to: number, height: number) =>
  gradient(
    [
      [0, C.ink950, 0],
      [1, C.ink950, 0.92],
    ],
    paint => rect(0, from, width, to - from, 0, paint),
  ) + rect(0, to, width, height - to, 0, C.ink950, 'fill-opacity="0.92"');

/** A picture inside of a panel: its words stand at the top. */
const card = (
  width: number,
  height: number,
  tone: number,
  people: readonly Person[],
  title: string,
  slogan: string,
) =>
  framed(
    width,
    height,
    20,
    meeting(width, height, tone, people, 108, height - 34) +
      words(title, width / 2, 44, { size: 44, fill: '#FFF3CF', width: 8 }) +
      words(slogan, width / 2, 88, { size: 24 }),
    rarities[tone]!.light,
  );

/** A panel that is one picture; rewards and buttons stand on its dark part. */
const poster = (tone: number, people: readonly Person[], title: string, lines: readonly string[]) =>
  framed(
    640,
    800,
    32,
    meeting(640, 800, tone, people, 184, 440) +
      shade(640, 400, 480, 800) +
      words(title, 320, 76, { size: 52, fill: '#FFF3CF', width: 9 }) +
      lines.map((line, index) => words(line, 320, 132 + index * 36, { size: 26 })).join(''),
    C.amberEdge,
  );

/** A disc on which the screen writes a number; its unit stands below. */
const seal = (unit: string) => (dark: string) =>
  circle(540, 78, 66, dark) +
  circle(540, 76, 62, C.amberLight) +
  circle(540, 76, 55, C.ink900) +
  words(unit, 540, 106, { size: 22, fill: C.amberLight, width: 0 });

/**
 * The lighter face leaves 4 units of the dark base free at the sides and 8 below, which gives the
 * packet a thick lower edge. The amber line comes last so that it also runs across the flap.
 */
const packet = (flap: string) =>
  rect(0, 0, 280, 380, 30, '#7B1A22') +
  gradient(
    [
      [0, '#D8483F'],
      [1, '#A82A2F'],
    ],
    paint => rect(4, 4, 272, 368, 27, paint),
  ) +
  flap +
  rect(10, 10, 260, 356, 22, 'none', `stroke="${C.amber}" stroke-opacity="0.55" stroke-width="2.5"`);

function drawRedBags(): void {
  const closed = path('M6 30Q6 6 30 6H250Q274 6 274 30V176Q140 262 6 176Z', '#E2584B');
  // Kept apart from the packet because the small picture below puts a plain disc there instead.
  const knot =
    circle(140, 246, 47, '#7B1A22', 'opacity="0.5"') +
    circle(140, 242, 46, C.amberEdge) +
    circle(140, 240, 42, C.amberLight) +
    words('开', 140, 240, { size: 44, fill: C.amberText, width: 0 });
  world.image('yqyl_img_hongbao01_png', 280, 380, packet(closed) + knot);
  // The middle gem comes last, to lie over the two beside it.
  const letter =
    path('M6 176Q140 262 274 176V200Q140 290 6 200Z', '#7B1A22', 'opacity="0.45"') +
    path('M6 30Q6 6 30 6H250Q274 6 274 30V176Q140 262 6 176Z', '#8E2028') +
    glow(140, 240, 110, 70, C.amberLight, 0.9) +
    gem(112, 244, 26) +
    gem(168, 244, 26) +
    gem(140, 230, 34);
  world.image('yqyl_img_hongbao02_png', 280, 380, packet(letter));
  // 380 * 0.116 is about 44, the full height; the width shrinks to about 32.5, and the shift by 6
  // centres it.
  const small = `<g transform="translate(6 0) scale(0.116)">${packet(closed)}${circle(140, 220, 60, C.amberLight)}</g>`;
  world.image('xjhb_img_hongbao_png', 44, 44, small);
  world.image(
    'yqyl_img_kong_png',
    160,
    160,
    circle(80, 80, 78, C.line, 'opacity="0.5"') + icon('envelope', 32, 30, 96, '#A38D6A'),
  );
  world.image(
    'yqyl_img_weizhi_png',
    100,
    100,
    rect(2, 2, 96, 96, 17, C.well, `stroke="${C.line}" stroke-width="3" stroke-dasharray="9 7"`) +
      icon('hood', 22, 20, 56, C.line),
  );
}

/** What shows on the screens that lead out of the game: to friends, and to the platform. */
export function drawSharing(): void {
  drawRedBags();
  for (const [name, sign, tone, title, slogan] of [
    ['yqyl_img_hengfu01', 'envelope', 5, '好友红包', '谁带你来的，谁就有红包给你'],
    ['yqyl_img_hengfu03', 'three-friends', 4, '分享有礼', '每来一位伙伴，灯塔就亮一分'],
    ['yqyl_img_hengfu04', 'sprout', 1, '新人报到', '今天注册的新伙伴，都算你的功劳'],
    ['hyfx_img_meirifenxiang_awy', 'three-friends', 4, '邀请有礼', '每来一位伙伴，灯塔就亮一分'],
    ['hyfx_img_leijifenxiang_awy', 'sprout', 1, '新人报到', '今天注册的新伙伴，都算你的功劳'],
  ] as const)
    drawBanner(`${name}_png`, sign, tone, title, slogan);
  // The seal is handed over as a function, because its dark ring takes a colour that is only given
  // when it is called.
  drawBanner(
    'hyfx_img_yaoqinghaoyou_png',
    'team-upgrade',
    2,
    '一起成长',
    '好友达到等级，你也有奖励',
    seal('级'),
  );
  drawBanner('yqyl_img_hengfu02_png', 'receive-money', 3, '好友返利', '好友充值，钻石分你一份', seal('倍'));
  for (const [number, tone, people, title, slogan] of [
    [1, 4, ['elf', 'king', 'scholar'], '五星英雄', '这样的好运，当然要让朋友知道'],
    [2, 3, ['demon', 'silver', 'ginger'], '登上高塔', '从这里看得见整个边境'],
    [3, 5, ['spiky', 'king', 'desert'], '竞技场夺魁', '让朋友来为你喝彩'],
    [6, 2, ['silver', 'spiky', 'ginger'], '一起来冒险', '好友多一位，旅途短一程'],
  ] as const)
    world.image(`fenxiang_img_fenxiang0${number}_png`, 576, 320, card(576, 320, tone, people, title, slogan));
  for (const [name, tone, people, title, slogan] of [
    ['dengluyouli', 2, ['silver', 'scholar'], '登录有礼', '每天从大厅进入，都有一份礼物'],
    ['xinyuetequan', 5, ['elf', 'king', 'silver'], '心悦特权', '俱乐部成员的专属礼包'],
    ['qqhuangzuantequan', 4, ['desert', 'king'], '黄钻特权', '黄钻用户，礼遇加倍'],
    ['qqhuiyuantequan', 3, ['silver', 'demon'], '会员特权', '会员每天都有新惊喜'],
    ['weiduan', 2, ['ginger', 'spiky', 'scholar'], '微端下载', '打开更快，画面更稳'],
    ['fuli', 5, ['spiky', 'king', 'ginger'], '福利中心', '更多礼包和活动等着你'],
  ] as const)
    world.image(`wanba_img_${name}_png`, 576, 360, card(576, 360, tone, people, title, slogan));
  // Lines of text stand at 132 and 168, and the people reach up to 184, so a third line at 204
  // would run into them.
  for (const [name, tone, people, title, lines] of [
    [
      'scbz_img_guanzhu',
      2,
      ['ginger', 'silver', 'spiky'],
      '关注公众号',
      ['在微信里搜索游戏的公众号', '关注后领取礼包'],
    ],
    ['scbz_img_shoucang', 4, ['elf', 'king', 'scholar'], '收藏有礼', ['把游戏放到桌面，随时回来']],
    [
      'scbz_img_shoucang2',
      4,
      ['elf', 'king', 'scholar'],
      '收藏有礼',
      ['复制地址并加入收藏', '下次一点就能回来'],
    ],
    [
      'scbz_img_shoucang_qqxyx',
      3,
      ['desert', 'silver', 'demon'],
      '快捷入口',
      ['点击右上角，添加到我的小程序', '从那里进入，领取奖励'],
    ],
  ] as const)
    world.image(`${name}_png`, 640, 800, poster(tone, people, title, lines), 1.5);
}
