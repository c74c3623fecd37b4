/*
 * Builds the pictures of the exploration map and its small games as SVG strings and registers them
 * under fixed names. The constants at the top hold finished markup or small builders, and the draw
 * functions combine these and hand the results to the shared `world`: `sheet` takes a list of
 * drawings under one name, `image` a single picture and `clip` a row of frames. `drawExploration`
 * is the one export and runs the rest; the functions return nothing, and no draw function here
 * reads what another has made. Markup is joined with `+`, and SVG paints in that order, so a later
 * piece covers an earlier one.
 */
import type { Drawing } from '../../tools/art/atlas.ts';
import {
  C,
  circle,
  coin,
  gem,
  glow,
  gradient,
  icon,
  path,
  rect,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { drawGround, island } from './ground.ts';
import { house } from './iso.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// What stands on the exploration map, and the pictures of its screens.

const shade = (x: number, y: number, rx: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${rx * 0.34}" fill="#20382C" opacity="0.26"/>`;

/**
 * Each entry is drawn for the 100 by 80 box that `drawExploration` gives it, and its key becomes
 * part of the image name: `baoxiang` ends up as `maoxian_baoxiang_png`. Renaming a key therefore
 * renames the image. The shadow comes first in each entry so that the object stands on it.
 */
const things: Record<string, string> = {
  baoxiang:
    shade(52, 70, 40) +
    path('M14 48L50 66L86 48V32L50 50L14 32Z', '#8E5B33') +
    path('M14 32L50 50V66L14 48Z', '#A8703F') +
    path('M14 32C14 14 40 6 50 10L86 32L50 50Z', '#C98A4C') +
    path('M44 45L56 45V58L50 61L44 58Z', '#F5B13D') +
    path('M14 32L50 50L86 32L86 37L50 55L14 37Z', '#F5B13D'),
  yaocao:
    shade(50, 70, 30) +
    path('M50 68C44 44 26 36 18 22C38 24 50 38 52 52C56 34 64 20 84 14C80 34 62 46 54 68Z', '#4D8259') +
    path('M50 68C48 40 46 22 52 6C62 24 58 46 54 68Z', '#78B4EA') +
    glow(52, 18, 18, 18, '#E2F0FF', 0.9) +
    circle(52, 18, 6, '#E2F0FF'),
  lubiao:
    shade(54, 70, 22) +
    path('M46 70V14H54V70Z', '#7A5535') +
    path('M18 16H74L88 27L74 38H18Z', '#C98A4C') +
    path('M26 24H64M26 31H56', 'none', 'stroke="#6B4A30" stroke-width="3"'),
  jitan:
    shade(50, 68, 42) +
    path('M10 56L50 76L90 56V46L50 66L10 46Z', '#7F8E92') +
    path('M10 46L50 26L90 46L50 66Z', '#D9D3C4') +
    path('M26 44L50 32L74 44L50 56Z', '#347D88') +
    coin(38, 40, 9) +
    gem(52, 34, 9) +
    path('M60 50L68 38L74 50Z', '#57C08A'),
  shimen:
    shade(50, 70, 42) +
    path('M12 70V22Q50 -8 88 22V70H70V34Q50 18 30 34V70Z', '#A9B3A8') +
    path('M30 70V34Q50 18 70 34V70Z', '#5D6B66') +
    path('M50 26V70', 'none', 'stroke="#3B4A46" stroke-width="3"') +
    circle(40, 50, 4, C.amber) +
    circle(60, 50, 4, C.amber) +
    path('M12 22Q50 -8 88 22L84 26Q50 0 16 26Z', '#CFD6CB'),
  huajia:
    shade(50, 70, 30) +
    path('M28 72L44 16H50L36 72ZM72 72L56 16H50L64 72Z', '#7A5535') +
    rect(22, 12, 56, 42, 3, '#F8EEDC', 'stroke="#8E5B33" stroke-width="4"') +
    path('M24 48L38 30L50 42L60 34L76 48V52H24Z', '#5FA6AF') +
    circle(62, 24, 5, C.amber),
  fuwen:
    shade(50, 68, 38) +
    path('M14 62L50 78L86 62L80 24L50 10L20 24Z', '#9CC9DC') +
    path('M20 24L50 38L80 24L50 10Z', '#E2F3FA') +
    path('M50 38V78L86 62L80 24Z', '#7FB0C8') +
    path(
      'M34 52L44 44L40 60M62 58L70 46',
      'none',
      'stroke="#FFFFFF" stroke-width="4" stroke-linecap="round"',
    ),
  dijiao:
    shade(50, 70, 44) +
    path('M8 62L50 80L92 62L80 34L50 22L20 34Z', '#7B6288') +
    path('M30 62V42Q50 22 70 42V62L50 70Z', '#2B2338') +
    path('M30 62L50 70L70 62L50 56Z', '#4B3C5A') +
    glow(50, 52, 16, 18, '#F5B13D', 0.8),
};

/** A hill with a hole in it, and what is dug out there. */
const pit = (stuff: string) =>
  shade(52, 68, 46) +
  path('M4 68L18 32L40 12L66 14L92 40L98 68L50 78Z', '#8C8278') +
  path('M40 12L66 14L92 40L98 68L72 72L64 40Z', '#6E655D') +
  path('M30 70V50Q46 30 62 50V72L48 76Z', '#2B2420') +
  path('M26 70V48Q46 24 66 48V72H61V50Q46 33 31 50V70Z', '#A8703F') +
  stuff;
/**
 * Two light crystals stand on the right and one on the left, which leaves the mouth of the pit (x
 * from about 30 to 62) free. The `dark` facets reuse corner points of the light shapes and must
 * follow them, or they would be covered.
 */
const crystals = (light: string, dark: string) =>
  path('M70 66L66 44L74 34L80 46L78 68Z', light) +
  path('M74 34L80 46L78 68L74 67Z', dark) +
  path('M84 70L82 56L88 50L92 58L90 70Z', light) +
  path('M14 66L12 50L19 42L24 52L22 67Z', light) +
  path('M19 42L24 52L22 67L18 66Z', dark);
/**
 * The pits share one hill and differ only in the contents, which `pit` paints last, over the
 * timber frame. Keys go into the image name as in `things`, here after `maoxian_kuang_`.
 */
const pits: Record<string, string> = {
  jinbi: pit(coin(76, 60, 10) + coin(88, 66, 8) + coin(18, 62, 9) + coin(46, 70, 7)),
  jingyan: pit(crystals('#C2A3F0', '#7E55BE')),
  yaoji: pit(crystals('#8FE0B0', '#3F9F6B')),
  zuanshi: pit(crystals('#BFEAFF', '#4FA8DC')),
  shengwu: pit(crystals('#FFD27A', '#C9791B')),
  zhuangbei: pit(icon('broadsword', 62, 38, 34, '#DCE6E3') + icon('shield', 6, 44, 24, '#DCE6E3')),
};

/**
 * Spreading an undefined `scale9` adds nothing, so a drawing made without it has no such key at
 * all, rather than a key holding undefined.
 */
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

/**
 * Two glows share the centre (70, 28), the second one smaller, so the middle gets both layers and
 * looks denser than the rim.
 */
const foot = (name: string, color: string, opacity: number) =>
  drawing(name, 140, 56, glow(70, 28, 68, 26, color, opacity) + glow(70, 28, 48, 17, color, opacity));

/** A sign of the small map: a drop with an icon. */
const sign = (name: string, picture: string, color: string) =>
  drawing(
    `maoxian_icon_${name}`,
    44,
    52,
    path('M22 51L8 34A20 20 0 1 1 36 34Z', C.ink950) +
      circle(22, 21, 17, color) +
      icon(picture, 10, 9, 24, '#FFF5E3'),
  );

/**
 * The roof type is read from the sixth parameter of `house`, so it follows that signature and
 * would break if the parameters were reordered. `extra` stays outside the moved and scaled group:
 * its coordinates are those of the 150 by 150 picture, and it lies in front of the house.
 */
const house2 = (roof: Parameters<typeof house>[5], extra: string) =>
  `<g transform="translate(75 96) scale(0.95)">${house(-0.8, -0.8, 1.6, 1.6, 42, roof, { door: true })}</g>${extra}`;

/**
 * The opening from x 44 to 100 is left out of the stone path and filled by `inner` with the same
 * outline. Change both paths together, or a gap or an overlap appears. The glow goes over `inner`,
 * so it has to come later.
 */
const gate = (stone: string, light: string, inner: string) =>
  shade(72, 128, 56) +
  path('M18 128V62C18 2 126 2 126 62V128H100V64C100 36 44 36 44 64V128Z', stone) +
  path('M18 62C18 2 126 2 126 62L118 62C116 16 28 16 26 62Z', light) +
  path('M44 128V64C44 36 100 36 100 64V128Z', inner) +
  glow(72, 88, 30, 42, '#BDF3FF', 0.9) +
  rhombus(72, 22, 26, C.amber);

/**
 * A 52 unit icon at (2, 2) leaves an even margin of 2 in the 56 unit box.
 */
const tool = (name: string, picture: string) => drawing(name, 56, 56, icon(picture, 2, 2, 52, '#DCE6E3'));

/**
 * Several drawings here depend on matching numbers. `tansuo_huan` has the same centre, radius 40
 * and stroke 9 as the ring inside `tansuo_di`, so it covers that ring exactly when laid on top. In
 * `mx_kuangdong` the bare pit is scaled by 1.05 and moved down 2, which puts the foot of the hill
 * at 78 * 1.05 + 2 = 83.9, just inside the height of 84.
 */
function drawSheet(): void {
  // `mx_img_mingchengdi` is the one drawing here with `scale9`; its 15s equal the corner radius,
  // so a new radius needs new values there too. The `mx_img_jian` names count from 1 while the map
  // index counts from 0.
  world.sheet('_guaji_m', [
    foot('yingxion_img_touying', '#16241C', 0.5),
    foot('yingxion_img_touyinglan', '#3679BD', 0.8),
    foot('yingxion_img_touyinghong', '#E5402B', 0.8),
    drawing(
      'maoxian_img_biaojiquan',
      139,
      70,
      `<ellipse cx="69.5" cy="35" rx="44" ry="20" fill="${C.amber}" opacity="0.28"/><ellipse cx="69.5" cy="35" rx="44" ry="20" fill="none" stroke="${C.amber}" stroke-width="3"/>`,
    ),
    drawing(
      'maoxian_img_biaoji',
      36,
      48,
      path('M18 46L4 22A15 15 0 1 1 32 22Z', C.amberEdge) +
        path('M18 41L7 21A12 12 0 1 1 29 21Z', C.amber) +
        circle(18, 16, 6, C.onInk),
    ),
    drawing(
      'mx_img_mingchengdi',
      44,
      30,
      rect(0, 0, 44, 30, 15, C.ink950, 'fill-opacity="0.78"'),
      [0, 15, 0, 15],
    ),
    ...['#DCE6E3', '#78B4EA', '#FF9C86'].map((color, index) =>
      drawing(
        `mx_img_jian${index + 1}`,
        64,
        64,
        circle(32, 32, 26, C.ink950, 'fill-opacity="0.8"') +
          circle(32, 32, 25, 'none', `stroke="${color}" stroke-width="3"`) +
          icon('crossed-swords', 13, 13, 38, color),
      ),
    ),
    drawing(
      'mx_img_gth',
      40,
      60,
      rhombus(20, 30, 0) +
        rect(12, 2, 16, 36, 8, C.amberEdge) +
        rect(15, 5, 10, 30, 5, C.amberLight) +
        circle(20, 50, 9, C.amberEdge) +
        circle(20, 50, 6, C.amberLight),
    ),
    drawing('bd_rukou_01', 144, 140, gate('#B9A98A', '#DDD0B2', '#347D88')),
    drawing('bd_rukou_02', 144, 140, gate('#5E8A48', '#84AE62', '#23402F')),
    drawing('bd_rukou_03', 144, 140, gate('#8E9A9B', '#B3BDBC', '#3679BD')),
    drawing(
      'bd_shangdian_01',
      150,
      150,
      house2(
        'orange',
        path('M20 112L66 134V126L20 104Z', '#F5B13D') +
          path('M28 108l8 4v9l-8 -4zM44 116l8 4v9l-8 -4z', '#FFF5E3'),
      ),
    ),
    drawing(
      'bd_jiuguan_01',
      150,
      150,
      house2(
        'purple',
        `<g transform="translate(20 84)">${rect(0, 0, 34, 30, 6, '#8E5B33')}${icon('beer-stein', 4, 2, 26, '#FFE7A3')}</g>`,
      ),
    ),
    drawing('mx_img_sekuai1', 65, 35, path('M32.5 0L65 17.5L32.5 35L0 17.5Z', '#5D8A78')),
    drawing('mx_img_sekuai2', 65, 35, path('M32.5 0L65 17.5L32.5 35L0 17.5Z', '#BFD3A6')),
    drawing(
      'maoxian_icon_ziji',
      36,
      44,
      path('M18 43L3 16A16 16 0 1 1 33 16Z', C.onInk) + circle(18, 17, 12, C.dot) + star(18, 17, 8, C.onInk),
    ),
    sign('xiaoguai', 'crossed-swords', '#B5321F'),
    sign('guaiwu', 'dragon-head', '#B5321F'),
    sign('fuben', 'castle', '#7E55BE'),
    sign('migong', 'maze', '#3F8F57'),
    sign('jiuguan', 'beer-stein', '#C9791B'),
    sign('shangdian', 'shop', '#C9791B'),
    sign('baoxiang', 'chest', '#C9791B'),
    sign('datinpc', 'conversation', '#347D88'),
    sign('duihuanpc', 'star-formation', '#347D88'),
    sign('kuang', 'war-pick', '#5D6B66'),
    sign('chuansongmen', 'stone-path', '#3679BD'),
    ...[1, 2, 3, 4, 5].map(theme => drawing(`mx_ditu_${theme}`, 116, 84, island(theme))),
    drawing(
      'tansuo_di',
      96,
      96,
      circle(48, 48, 47, C.ink950, 'fill-opacity="0.82"') +
        circle(48, 48, 40, 'none', `stroke="${C.ink700}" stroke-width="9"`),
    ),
    drawing('tansuo_huan', 96, 96, circle(48, 48, 40, 'none', `stroke="${C.amber}" stroke-width="9"`)),
    drawing('mx_kuangdong', 132, 84, `<g transform="translate(14 2) scale(1.05)">${pit('')}</g>`),
    tool('icon_mowang', 'horned-skull'),
    tool('icon_likai', 'exit-door'),
    tool('icon_ditu', 'treasure-map'),
  ]);
}

/** A heap of coins in five sizes. */
function drawGold(): void {
  // One line for each heap, with the number of coins per row from the bottom row up. A 0 is
  // allowed and simply yields an empty string.
  const rows = [
    [3, 0],
    [5, 2],
    [7, 4, 1],
    [9, 6, 3],
    [11, 8, 5, 2],
  ];
  rows.forEach((counts, index) => {
    // Rows are built from the bottom up, so the coins of a higher row overlap those beneath them.
    const heap = counts.map((count, row) =>
      Array.from({ length: count }, (_, place) => {
        // Centres the row on x 110 with 17 between coins, and shifts odd rows by 4 so that the
        // coins don't stack in straight columns. The widest row has 11 coins and runs from 110 -
        // 85 = 25 to 195; with a radius of 13 it still fits the width of 220.
        const x = 110 + (place - (count - 1) / 2) * 17 + (row % 2) * 4;
        // `(place * 7) % 5` lifts the coins by 0, 2, 4, 1, 3 in turn, which looks uneven yet gives
        // the same picture on each run, as a random number would not.
        return coin(x, 92 - row * 16 - ((place * 7) % 5), 13);
      }).join(''),
    );
    // Only the fourth and fifth heaps get gems.
    const jewels = index > 2 ? gem(80, 62, 10) + gem(146, 74, 9) : '';
    // The shadow widens with the heap, from a radius of 44 for the first to 44 + 4 * 12 = 92 for
    // the fifth.
    world.image(
      `mx_img_jinbidui${index + 1}_png`,
      220,
      110,
      shade(110, 98, 44 + index * 12) + heap.join('') + jewels,
    );
  });
}

/** Somebody with a pick: up, down, and up again. */
function drawMiners(): void {
  // Degrees of the pick, one per frame; positive turns clockwise. It falls in large steps from -50
  // over -10 to 28, reaches its lowest point at 34 and rises again to -56, close to the -70 at the
  // start, so a repeat has no visible jump.
  const swings = [-70, -50, -10, 28, 34, 20, -20, -56];
  // Both miners share the drawing and the swing; only name, coat and hat differ. In the frames the
  // pick is drawn around the origin and then moved to (40, 46), so it turns about that point near
  // the body and not about the corner of the picture.
  for (const [name, coat, hat] of [
    ['kuangren_1', '#347D88', '#F5B13D'],
    ['kuangren_2', '#B5542F', '#D9C8A8'],
  ] as const)
    world.clip(
      name,
      12,
      swings.map(angle => ({
        width: 72,
        height: 72,
        svg:
          '<ellipse cx="34" cy="66" rx="15" ry="5" fill="#20382C" opacity="0.3"/>' +
          path('M22 66Q20 38 34 38Q48 38 46 66Z', coat) +
          path('M36 38Q48 40 46 66H38Z', '#000', 'opacity="0.15"') +
          circle(34, 30, 10, '#F6CFAE') +
          path('M22 28Q22 14 34 14Q46 14 46 28H50V31H18V28Z', hat) +
          `<g transform="translate(40 46) rotate(${angle})">${path('M-2 4V-26H2V4Z', '#7A5535')}${path('M-14 -22Q0 -34 16 -20Q2 -26 -14 -22Z', '#C7D3D6')}</g>`,
      })),
    );
  // The glow grows with the star at 1.4 times its size: a star of 11 gets a glow of 15.4, well
  // inside the 60 unit box.
  const glitter = (size: number) =>
    star(30, 30, size, '#FFFFFF', 'opacity="0.95"') + glow(30, 30, size * 1.4, size * 1.4, '#FFE7A3', 0.8);
  // The star flares up to 11 in the fourth frame, fades, and rests at 1 for the last four, which
  // puts a pause between two flashes.
  world.clip(
    'common_jinbishan',
    10,
    [1, 4, 8, 11, 7, 3, 1, 1, 1, 1].map(size => ({ width: 60, height: 60, svg: glitter(size) })),
  );
  // A soft light that swells and shrinks once over its ten frames.
  world.clip(
    'common_ditutswp',
    10,
    [0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map(frame => {
      // Runs between 0 and 1, starting at 0.5. Dividing by 10 and not 9 means a frame 10 would
      // equal frame 0, so the clip closes without a doubled frame. Frame 2 gives about 0.98, hence
      // a half width of 50 + 18 * 0.98 = 67.6, still below the 70 available.
      const share = 0.5 + 0.5 * Math.sin((frame / 10) * 2 * Math.PI);
      return {
        width: 140,
        height: 90,
        svg: glow(70, 45, 50 + 18 * share, 32 + 12 * share, '#FFE7A3', 0.6 + 0.35 * share),
      };
    }),
  );
}

/** Games on the way. */
function drawGames(): void {
  // The side is painted 6 lower than the top and before it, so only a strip of 6 shows at the
  // bottom and gives the tile its thickness. Together they fill the 96 unit height; `more` lies
  // over everything.
  const tile = (top: string, side: string, more = '') =>
    rect(0, 6, 96, 90, 16, side) +
    rect(0, 0, 96, 90, 16, top) +
    rect(3, 3, 90, 84, 14, 'none', 'stroke="#fff" stroke-opacity="0.35" stroke-width="2"') +
    more;
  // The filled face is inset by 4 on each side, which leaves the edge colour visible as a border.
  const card = (fill: string, more: string) =>
    rect(0, 0, 112, 148, 16, C.amberEdge) + rect(4, 4, 104, 140, 13, fill) + more;
  // `kapai_zheng` is registered with an empty face; the symbols for it are separate images made
  // further down.
  world.sheet('_event_m', [
    drawing(
      'mx_img_zgz_01',
      96,
      96,
      tile(
        '#8E9A9B',
        '#61706F',
        `<g transform="translate(-6 -44) scale(0.78)">${path('M26 148L36 112L62 96L92 104L116 132L112 150Z', '#61706F')}${path('M62 96L92 104L116 132L88 128Z', '#B3BDBC')}</g>`,
      ),
    ),
    drawing('mx_img_zgz_02', 96, 96, tile('#E2F0F2', '#A9C4CC')),
    drawing('mx_img_zgz_03', 96, 96, tile('#FFD98A', '#C9791B')),
    drawing(
      'kapai_bei',
      112,
      148,
      card(
        C.ink800,
        rhombus(56, 74, 64, C.amber) +
          rhombus(56, 74, 40, C.ink800) +
          rect(12, 12, 88, 124, 8, 'none', `stroke="${C.amber}" stroke-opacity="0.5" stroke-width="2"`),
      ),
    ),
    drawing('kapai_zheng', 112, 148, card(C.card, '')),
  ]);
  // At 86 wide a symbol fits on the 112 wide card front with 13 to spare on either side.
  for (const [face, picture, color] of [
    ['taiyang', 'sun', '#E98A2B'],
    ['yueliang', 'moon', '#7E55BE'],
    ['xingxing', 'polar-star', '#3679BD'],
    ['dengta', 'lighthouse', '#B5321F'],
    ['mao', 'cat', '#6B5340'],
    ['chuan', 'sailboat', '#347D88'],
  ] as const)
    world.image(`kapai_${face}_png`, 86, 86, icon(picture, 3, 3, 80, color));
  for (const [name, picture] of [
    ['shitou', 'fist'],
    ['jiandao', 'scissors'],
    ['bu', 'paper'],
  ] as const)
    world.image(
      `maoxian_icon_${name}_png`,
      180,
      180,
      circle(90, 90, 88, C.amber) + circle(90, 90, 80, C.card) + icon(picture, 30, 30, 120, C.text),
    );
  // Pip positions indexed by the value of the die, in steps of -1, 0 and 1 from the centre. The
  // empty first entry keeps `dots[value]` aligned with values 1 to 6, so it must stay.
  const dots = [
    [],
    [[0, 0]],
    [
      [-1, -1],
      [1, 1],
    ],
    [
      [-1, -1],
      [0, 0],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [-1, 1],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [0, 0],
      [-1, 1],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [-1, 0],
      [1, 0],
      [-1, 1],
      [1, 1],
    ],
  ] as number[][][];
  // A step is 44 units and the centre is (90, 86), the middle of the upper face, not of the 180
  // unit picture, because the face sits 8 above its darker edge. For a six the pips land at x 46
  // and 134 and at y 42, 86 and 130. The single pip of a one has its own colour.
  for (const value of [1, 2, 3, 4, 5, 6])
    world.image(
      `maoxian_icon_shaizi${value}_png`,
      180,
      180,
      rect(6, 12, 168, 164, 34, C.line) +
        rect(6, 4, 168, 164, 34, C.card) +
        dots[value]!.map(([x, y]) =>
          circle(90 + x! * 44, 86 + y! * 44, 15, value === 1 ? C.danger : C.text),
        ).join(''),
    );
  // The second path shades the right part of the body, and the band comes after it so that it
  // keeps one even colour all the way across.
  world.image(
    'maoxian_img_touzhong_png',
    117,
    132,
    path('M14 118L26 14Q58 -4 91 14L103 118Q58 138 14 118Z', '#8E5B33') +
      path('M62 4Q80 6 91 14L103 118Q86 128 66 128Z', '#704526') +
      path('M22 50Q58 66 95 50L97 64Q58 80 20 64Z', C.amber) +
      '<ellipse cx="58" cy="14" rx="32" ry="9" fill="#A8703F"/>',
  );
  world.image(
    'maoxian_img_touzhongdi_png',
    131,
    89,
    '<ellipse cx="65" cy="56" rx="62" ry="26" fill="#3B2A1C" opacity="0.35"/><ellipse cx="65" cy="48" rx="58" ry="24" fill="#C98A4C"/><ellipse cx="65" cy="44" rx="50" ry="19" fill="#DBA468"/>',
  );
  drawPuzzle();
}

/** A lighthouse at dusk, cut into nine pieces. */
function drawPuzzle(): void {
  // Painted from far to near on a 480 by 480 field: sky, sun, water, land, tower, then the beam
  // and the boat. `gradient` passes its callback the paint to use as the fill of the sky. Keep the
  // field size in step with `size` below, since three pieces have to span it.
  const picture =
    gradient(
      [
        [0, '#3F6C86'],
        [0.55, '#F2BE86'],
        [1, '#F7D9A6'],
      ],
      paint => rect(0, 0, 480, 480, 0, paint),
    ) +
    circle(352, 232, 46, '#FFF0C2') +
    path('M0 300Q120 276 240 300T480 296V480H0Z', '#2F7480') +
    path(
      'M60 330q20 -10 40 0t40 0M280 360q20 -10 40 0t40 0M180 430q20 -10 40 0t40 0',
      'none',
      'stroke="#8FD0CF" stroke-width="5" stroke-linecap="round"',
    ) +
    path('M40 480Q70 340 170 330Q270 336 300 480Z', '#4D8259') +
    path('M120 480Q130 360 176 332Q250 348 300 480Z', '#3F6C4C') +
    path('M142 344L152 130H200L212 344Z', '#FFF5E3') +
    path('M180 130H200L212 344H188Z', '#DDCBA8') +
    path('M147 240H206L208 280H145ZM151 160H202L204 196H150Z', '#C4503F') +
    rect(146, 96, 60, 36, 4, '#264C59') +
    glow(176, 112, 120, 60, '#FFE7A3', 0.95) +
    path('M140 98L176 62L212 98Z', '#B5432F') +
    path('M196 106L480 40V150Z', '#FFF3CF', 'opacity="0.35"') +
    path('M372 300L340 316H420L396 300ZM380 298V250L416 290Z', '#7A4A2A') +
    path('M378 252L344 292H378Z', '#FFF5E3');
  const size = 160;
  world.sheet(
    '_guaji_pt_m',
    Array.from({ length: 9 }, (_, index) => {
      // Goes through the grid row by row. Index 5 gives x = 320 and y = 160, the right piece of
      // the middle row, named `dengta_06`. Each piece carries the whole picture, shifted by the
      // negative offset so that its own part falls inside the 160 unit box; the rest lies outside
      // the box and relies on being cut off there.
      const [x, y] = [(index % 3) * size, Math.floor(index / 3) * size];
      return drawing(
        `dengta_0${index + 1}`,
        size,
        size,
        `<g transform="translate(${-x} ${-y})">${picture}</g>`,
      );
    }),
  );
}

/**
 * Frame and text share the centre (90, 40) of a 180 by 80 area, so a caller has to provide that
 * size or scale the result.
 */
const stamp = (text: string, color: string) =>
  rect(6, 6, 168, 68, 12, 'none', `stroke="${color}" stroke-width="7"`) +
  words(text, 90, 40, { size: 38, fill: color, width: 0 });

/**
 * Call this once `world` is ready to take pictures; the finished work is left there.
 */
export function drawExploration(): void {
  drawGround();
  for (const [name, svg] of Object.entries(things)) world.image(`maoxian_${name}_png`, 100, 80, svg);
  for (const [name, svg] of Object.entries(pits)) world.image(`maoxian_kuang_${name}_png`, 100, 80, svg);
  drawSheet();
  drawGold();
  drawMiners();
  drawGames();
  // Scaled by 0.66, the 180 by 80 stamp measures 118.8 by 52.8 and so fits into 120 by 54.
  world.image('maoxian_txt_ytg_png', 120, 54, `<g transform="scale(0.66)">${stamp('已通过', C.success)}</g>`);
  world.image('zd_img_yitongguan_png', 180, 80, stamp('已通关', C.danger));
  world.image(
    'maoxian_img_zhishi_png',
    140,
    70,
    path('M70 3L137 35L70 67L3 35Z', C.amberLight, 'fill-opacity="0.4" stroke="#FFF3CF" stroke-width="4"'),
  );
  world.image('maoxian_icon_putong_png', 56, 56, icon('sun', 4, 4, 48, '#DCE6E3'));
  world.image('maoxian_icon_emeng_png', 56, 56, icon('evil-moon', 4, 4, 48, '#FF9C86'));
  // The gradient stays clear up to 0.62 of its radius and then darkens to `opacity`. Its measures
  // are fractions of the filled box, so on 360 by 640 it becomes a tall ellipse; the bottom
  // corners lie about 0.74 from the centre, beyond the radius of 0.72, and get the full value. The
  // rectangle finds it through the id `edge`, so both names must change together.
  const edge = (color: string, opacity: number) =>
    `<radialGradient id="edge" cx="0.5" cy="0.46" r="0.72"><stop offset="0.62" stop-color="${color}" stop-opacity="0"/><stop offset="1" stop-color="${color}" stop-opacity="${opacity}"/></radialGradient>` +
    rect(0, 0, 360, 640, 0, 'url(#edge)');
  // Evening falls from the edges.
  world.image('xinshou_img_zhedang_png', 360, 640, edge(C.ink950, 0.6), 1);
  // The sentence is part of the picture, so new wording means a new drawing. It is set on one
  // line: the longer one has 18 full-width characters, about 18 * 24 = 432 units, which leaves
  // little room on the 472 wide paper.
  for (const [name, title, picture] of [
    ['xinshou_img_dtjc', '地图图标会告诉你还有什么没有探索', 'treasure-map'],
    ['xinshou_img_fbjc', '点右下角的离开按钮，可以随时回到地面', 'exit-door'],
  ] as const)
    world.image(
      `${name}_png`,
      480,
      320,
      rect(0, 0, 480, 320, 32, C.amberEdge) +
        rect(4, 4, 472, 312, 28, C.paper) +
        circle(240, 120, 74, C.ink800) +
        icon(picture, 190, 70, 100, C.amberLight) +
        words(title, 240, 250, { size: 24, fill: C.text, width: 0 }),
    );
}
