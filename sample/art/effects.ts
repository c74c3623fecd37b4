/*
 * Makes the short animated effects of the interface: bursts with a word, glows, rings, fog,
 * lanterns and glints. Most are skeletons built from a few named pieces, whose motions are given
 * as keys at shares from 0 to 1 of the animation's seconds; the names in both lists have to agree.
 * bright supplies the three pieces that burst moves, and tables of names and colours turn one
 * recipe into many effects. The glints at the end are clips instead, drawn frame by frame. Drawing
 * a glow raises a counter kept for the whole module, so the ids in the output depend on the order
 * of the calls.
 */
import { C, circle, coin, gem, glow as light, path, rhombus, star, stroke } from '../../tools/art/svg.ts';
import { range } from '../tables/table.ts';
import { lantern } from './summoning.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';
import { resized, skeleton, type Animation, type Piece } from './skeletons.ts';

/**
 * Gives each gradient an id of its own. With a shared id, two glows in one SVG would both take the
 * colour of the first.
 */
let glows = 0;
/**
 * Sits on 0,0 and fades to nothing exactly at the radius, so the circle has no visible edge. The
 * imported glow, called light here, takes a position and two radii instead.
 */
const glow = (radius: number, color: string) => {
  const id = `light${++glows}`;
  return (
    `<radialGradient id="${id}"><stop offset="0" stop-color="${color}" stop-opacity="0.95"/><stop offset="0.4" stop-color="${color}" stop-opacity="0.45"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>` +
    circle(0, 0, radius, `url(#${id})`)
  );
};

const square = (reach: number) => [-reach, -reach, reach, reach] as const;

/**
 * Twelve rays, 30 degrees apart, make the full circle. Each narrows from 14 at the middle to 4 at
 * the tip.
 */
const rays = (radius: number, color: string) =>
  Array.from(
    { length: 12 },
    (_, i) =>
      `<g transform="rotate(${i * 30})">${path(`M-7 0L-2 -${radius}H2L7 0Z`, color, 'opacity="0.5"')}</g>`,
  ).join('');

/** Something that appears, swells and goes, over rays that turn. */
const burst = (seconds: number): Animation => ({
  seconds,
  pieces: {
    light: {
      scale: [
        [0, 0.2],
        [0.25, 1.1],
        [1, 1],
      ],
      alpha: [
        [0, 0],
        [0.2, 1],
        [0.75, 1],
        [1, 0],
      ],
    },
    rays: {
      turn: [
        [0, 0],
        [1, 60],
      ],
      scale: [
        [0, 0.2],
        [0.25, 1],
        [1, 1.1],
      ],
      alpha: [
        [0, 0],
        [0.2, 0.9],
        [0.75, 0.9],
        [1, 0],
      ],
    },
    sign: {
      scale: [
        [0, 0.3],
        [0.2, 1.15],
        [0.3, 1],
        [0.85, 1],
        [1, 1.1],
      ],
      alpha: [
        [0, 0],
        [0.15, 1],
        [0.85, 1],
        [1, 0],
      ],
    },
  },
});

/**
 * The names light, rays and sign are the ones burst moves. The reach sets the bounds of the sign
 * alone; it does not scale it, so it must be large enough for what is drawn.
 */
const bright = (sign: string, reach: number, color = '#FFD27A'): Piece[] => [
  { name: 'light', bounds: square(200), svg: glow(200, color), glow: true },
  { name: 'rays', bounds: square(180), svg: rays(180, color), glow: true },
  { name: 'sign', bounds: square(reach), svg: sign },
];

/**
 * Six characters of 64, the longest text below, take about 384 or 192 to each side. With the
 * stroke that still fits the reach of 220 that drawEffects gives.
 */
const title = (text: string, color = '#FFF3CF') =>
  words(text, 0, 0, { size: 64, fill: color, stroke: '#3B1E08', width: 14 });

export function drawEffects(): void {
  // Name, sign and seconds of each burst. The name serves for both the skeleton and its one
  // animation. An empty sign leaves light and rays by themselves, but its piece stays, so that
  // burst finds all three names. The times within burst are shares, so a longer effect is the same
  // one played slower.
  for (const [name, sign, seconds] of [
    ['common_sj', title('升级'), 1.6],
    ['common_yslzshengji_1', title('升级'), 1.4],
    ['common_toushaizi', path('M-50 -50H50V50H-50Z', C.card) + circle(0, 0, 14, C.danger), 0.9],
    ['common_yingxiongfenjie', star(0, 0, 26, '#C2A3F0'), 0.7],
    ['common_yingxiongshengxing', star(0, 0, 26, C.amberLight), 0.7],
    ['common_ty_dj', '', 0.7],
    ['common_kejizhongxin', star(0, 0, 26, '#9FE3EE'), 0.9],
    ['common_shijiebossdjs', title('新的首领来了'), 2.2],
    ['common_gonghuiqiandao_1', coin(0, 0, 34), 0.8],
    ['common_gonghuiqiandao_2', coin(0, 0, 26), 0.7],
    ['common_ty_jihuo', title('激活成功'), 1.2],
    ['common_ty_rlian', title('熔炼成功'), 1],
    ['common_shcg', title('守护成功'), 1.2],
    ['common_zlcg', title('占领成功'), 1.4],
    ['common_duanweitisheng', title('段位提升'), 1.6],
    ['common_zbdsjh', title('大师激活'), 1.4],
    ['common_ty_qh', title('强化成功'), 1],
    ['common_ty_fm', title('附魔成功'), 1],
    ['common_ty_cuilianchenggong', title('淬炼成功'), 1],
    ['common_qhdssj', title('强化大师'), 1.4],
    ['common_fmdssj', title('附魔大师'), 1.4],
    ['common_cldssj', title('淬炼大师'), 1.4],
    ['common_ty_xilian', title('洗炼成功'), 1],
    ['common_ty_czcg', title('重铸成功'), 1.2],
    ['common_ty_bs', gem(0, 0, 40), 0.9],
    ['common_ty_shengpinchenggong', title('升品成功'), 1.4],
    ['common_sxcg', title('升星成功'), 1.4],
    ['common_hycg', title('还原成功'), 1.2],
    ['common_jxcg', title('觉醒成功'), 1.4],
    ['common_xlcg', title('修炼成功'), 1.2],
    ['common_chouka_01', star(0, 0, 60, C.amberLight), 1],
    ['common_chouka_02', star(0, 0, 90, C.card), 0.8],
    ['common_chouka_03', star(0, 0, 40, C.amberLight), 1.6],
    ['common_shikong_01', star(0, 0, 60, '#9FE3EE'), 1],
    ['common_zzqdjts', title('升级'), 1.2],
    ['common_ty_shengmingyihuifu', title('生命恢复'), 1.4],
    ['common_ty_fuhuochenggong', title('复活成功'), 1.4],
    ['common_jinbi', coin(0, 0, 44), 1.2],
    ['common_zengyi02', '', 1.8],
  ] as const)
    skeleton(name, bright(sign, 220), { [name]: burst(seconds) });

  // Behind what a summon brings, and when the last one has come.
  const halo = resized(bright('', 1), 1.8);
  // Ends in the state it began in, so that it can go round without a jump: the light swells to
  // 1.15 and returns, and the rays make one whole turn in 16 seconds. The single alpha key holds
  // the rays at 0.45 throughout.
  skeleton(
    'common_chouka_1',
    halo,
    {
      common_chouka_1: {
        seconds: 16,
        isEndless: true,
        pieces: {
          light: {
            scale: [
              [0, 1],
              [0.5, 1.15],
              [1, 1],
            ],
            alpha: [
              [0, 0.35],
              [0.5, 0.55],
              [1, 0.35],
            ],
          },
          rays: {
            turn: [
              [0, 0],
              [1, 360],
            ],
            alpha: [[0, 0.45]],
          },
        },
      },
    },
    0.5,
  );
  // Uses the same pieces as the endless halo, so a change to the halo alters both. The empty sign
  // in it is there for burst, which moves a piece of that name.
  skeleton('common_chouka_2', halo, { common_chouka_2: burst(1) }, 0.5);

  // As large as a cell: a summoned hero appears, chess heroes merge, a player is hurt.
  for (const [name, color] of [
    ['common_choukayingxiong', '#FFD27A'],
    ['common_huijushengji_1', '#FFD27A'],
    ['common_kapaixiaoshi', '#FFD27A'],
    ['common_zhuahen', '#FF6A50'],
    ['skill_dk_100001', '#FF6A50'],
    ['common_zzqwljs', '#FFE7A3'],
    ['common_zzqbljs', '#FFE7A3'],
    ['common_zzqslcf', '#FFE7A3'],
  ] as const)
    skeleton(
      name,
      [
        { name: 'light', bounds: square(90), svg: glow(90, color), glow: true },
        { name: 'rays', bounds: square(80), svg: rays(80, color), glow: true },
        { name: 'sign', bounds: square(20), svg: star(0, 0, 16, C.amberLight) },
      ],
      { [name]: burst(0.6) },
    );

  // Behind the digits of a new fight power, which begin left of the middle.
  skeleton(
    'common_zhandouli',
    [
      {
        name: 'band',
        bounds: [-260, -50, 260, 50],
        svg:
          '<linearGradient id="band"><stop offset="0" stop-color="#0B1A21" stop-opacity="0"/><stop offset="0.25" stop-color="#0B1A21" stop-opacity="0.85"/><stop offset="0.75" stop-color="#0B1A21" stop-opacity="0.85"/><stop offset="1" stop-color="#0B1A21" stop-opacity="0"/></linearGradient>' +
          path('M-260 -38H260V38H-260Z', 'url(#band)') +
          path('M-170 -38H170V-35H-170ZM-170 35H170V38H-170Z', C.amber) +
          words('战力', -74, 0, { size: 38, fill: '#FFF3CF', stroke: '#3B1E08', width: 8 }),
      },
    ],
    {
      common_zhandouli: {
        seconds: 1.75,
        pieces: {
          band: {
            scale: [
              [0, 0.3],
              [0.1, 1.06],
              [0.16, 1],
              [1, 1],
            ],
          },
        },
      },
    },
  );
  // A quick flash: full size at 0.4 of 0.3 seconds, which is 0.12 seconds in, then down to a
  // fifth.
  for (const name of ['common_zhanli_2', 'common_yslzshengji_2'])
    skeleton(name, [{ name: 'spark', bounds: square(40), svg: glow(40, '#FFE7A3'), glow: true }], {
      [name]: {
        seconds: 0.3,
        pieces: {
          spark: {
            scale: [
              [0, 0.3],
              [0.4, 1],
              [1, 0.2],
            ],
          },
        },
      },
    });

  // Flies somewhere, its head first.
  skeleton(
    'common_equip_02',
    [
      { name: 'light', bounds: square(60), svg: glow(60, '#FFE7A3'), glow: true },
      {
        name: 'tail',
        bounds: [-20, -10, 20, 160],
        svg: path('M-16 0Q0 -14 16 0L0 150Z', '#FFD27A', 'opacity="0.7"'),
        glow: true,
      },
    ],
    { common_equip_02: { seconds: 0.5, pieces: {} } },
  );

  // Runs along a bar that grows.
  skeleton(
    'common_zdjindutiaolg',
    [{ name: 'light', bounds: square(40), svg: glow(40, '#FFE7A3'), glow: true }],
    {
      common_zdjindutiaolg: {
        seconds: 0.6,
        pieces: {
          light: {
            move: [
              [0, -120, 0],
              [1, 120, 0],
            ],
            alpha: [
              [0, 0],
              [0.3, 1],
              [1, 0],
            ],
          },
        },
      },
    },
  );

  // Size alone breathes here, with the same value at both ends so that the loop closes.
  skeleton(
    'common_patabaoxiang',
    [{ name: 'light', bounds: square(60), svg: glow(60, '#FFD27A'), glow: true }],
    {
      common_patabaoxiang: {
        seconds: 1.6,
        pieces: {
          light: {
            scale: [
              [0, 0.8],
              [0.5, 1.2],
              [1, 0.8],
            ],
          },
        },
      },
    },
  );
  // The stroke lies half outside the radius, so the wide ring reaches 53 and, grown by 1.1, about
  // 58. That stays inside the bounds of 60.
  const ring = (radius: number, color: string) =>
    circle(0, 0, radius, 'none', `stroke="${color}" stroke-width="6"`);
  // Both rings grow while they fade. The inner one starts at a larger share of its size and a
  // little fainter, so the two stay apart and read as a ripple.
  for (const name of ['common_dianji', 'common_ysdjts', 'common_chuxian'])
    skeleton(
      name,
      [
        { name: 'wide', bounds: square(60), svg: ring(50, C.amberLight) },
        { name: 'near', bounds: square(60), svg: ring(30, '#FFFFFF') },
      ],
      {
        [name]: {
          seconds: 1,
          pieces: {
            wide: {
              scale: [
                [0, 0.4],
                [1, 1.1],
              ],
              alpha: [
                [0, 1],
                [1, 0],
              ],
            },
            near: {
              scale: [
                [0, 0.6],
                [1, 1.2],
              ],
              alpha: [
                [0, 0.9],
                [1, 0],
              ],
            },
          },
        },
      },
    );
  // Glows on cells and buttons: a light runs around the rim.
  const rim = (size: number, color: string) =>
    `<rect x="${-size / 2}" y="${-size / 2}" width="${size}" height="${size}" rx="18" fill="none" stroke="${color}" stroke-width="5" stroke-dasharray="${size} ${size * 3}"/>`;
  // Frame and light brighten and dim together, brightest at 0.8 of 1.6 seconds. The rim is 94 wide
  // inside bounds of 112, and its dash is one side long with a gap of three, so a single stretch
  // of the outline is lit.
  for (const [name, color] of [
    ['common_yingxiongtouxiangkuang', '#FFE7A3'],
    ['common_choukagaojiekuang', '#F7B068'],
    ['common_fangkuang', '#F7B068'],
    ['common_kejihuo', '#FFB27A'],
    ['common_jiban', '#FFE7A3'],
    ['common_xingling', '#C2A3F0'],
    ['common_qzxljie', '#FFD27A'],
    ['common_qzxlhuizhang_1', '#C2A3F0'],
    ['common_qzxlhuizhang_2', '#F7B068'],
    ['common_qzxlhuizhang_3', '#F5978D'],
  ] as const)
    skeleton(
      name,
      [
        { name: 'frame', bounds: square(56), svg: rim(94, color), glow: true },
        { name: 'light', bounds: square(70), svg: glow(70, color), glow: true },
      ],
      {
        [name]: {
          seconds: 1.6,
          pieces: {
            frame: {
              alpha: [
                [0, 0.5],
                [0.5, 1],
                [1, 0.5],
              ],
            },
            light: {
              alpha: [
                [0, 0.1],
                [0.5, 0.35],
                [1, 0.1],
              ],
            },
          },
        },
      },
    );
  // The faint full circle is the track and the bright arc a quarter of it, from the top to the
  // right. They are one piece, so the rhombus in the middle turns with them, once a second.
  skeleton(
    'common_jiazai',
    [
      {
        name: 'ring',
        bounds: square(50),
        svg:
          circle(0, 0, 40, 'none', `stroke="${C.onInk}" stroke-opacity="0.2" stroke-width="9"`) +
          stroke('M0 -40A40 40 0 0 1 40 0', C.amber, 9) +
          rhombus(0, 0, 34),
      },
    ],
    {
      common_jiazai: {
        seconds: 1,
        pieces: {
          ring: {
            turn: [
              [0, 0],
              [1, 360],
            ],
          },
        },
      },
    },
  );
  // Size and alpha peak together at the half, one second in, and return to where they began, so
  // the pulse repeats without a jump.
  skeleton(
    'common_patachuansongmen',
    [
      { name: 'light', bounds: square(70), svg: glow(66, '#FFB27A'), glow: true },
      { name: 'swords', bounds: square(40), svg: '' },
    ],
    {
      common_patachuansongmen: {
        seconds: 2,
        pieces: {
          light: {
            scale: [
              [0, 0.85],
              [0.5, 1.1],
              [1, 0.85],
            ],
            alpha: [
              [0, 0.4],
              [0.5, 0.8],
              [1, 0.4],
            ],
          },
        },
      },
    },
  );
  // Two banks of fog that meet in the middle.
  const puffs = (count: number, x: number, radius: number, color: string) =>
    Array.from({ length: count }, (_, i) =>
      circle(x + ((i * 67) % 90), ((i + 0.5) / count - 0.5) * 1900, radius + ((i * 53) % 60), color),
    ).join('');
  // A solid slab up to x 300 with puffs over its right edge, so just that side looks like cloud.
  // The furthest puff reaches 530, inside the 560 of the bounds. The remainders in puffs vary
  // place and size without dice, the same on each run.
  const fog =
    path('M-660 -1000H300V1000H-660Z', '#DDE8E6') +
    puffs(11, 280, 130, '#DDE8E6') +
    puffs(9, 40, 110, '#E9F0EE') +
    puffs(8, -250, 120, '#E4ECEA');
  // The right bank is the left one mirrored. Shifted by 200, the left slab ends at 100 and the
  // right one begins at -100, so the closed fog has no gap in the middle. Moving by 900 takes the
  // left bank's furthest puff from 330 to -570. One animation ends where the other begins, so they
  // can follow each other smoothly.
  skeleton(
    'common_miwu',
    [
      { name: 'left', x: -200, bounds: [-660, -1000, 560, 1000], svg: fog },
      {
        name: 'right',
        x: 200,
        bounds: [-560, -1000, 660, 1000],
        svg: `<g transform="scale(-1 1)">${fog}</g>`,
      },
    ],
    {
      guan: {
        seconds: 0.7,
        pieces: {
          left: {
            move: [
              [0, -900, 0],
              [1, 0, 0],
            ],
          },
          right: {
            move: [
              [0, 900, 0],
              [1, 0, 0],
            ],
          },
        },
      },
      kai: {
        seconds: 0.9,
        pieces: {
          left: {
            move: [
              [0, 0, 0],
              [1, -900, 0],
            ],
          },
          right: {
            move: [
              [0, 0, 0],
              [1, 900, 0],
            ],
          },
        },
      },
    },
    0.5,
  );
  // Lanterns rise into the sky of the title, and begin anew. Its 0,0 lies at 140,560 of the screen.
  const lanterns = [-90, 10, 110, 250, 350, 450, 530].map((x, i) => ({
    name: `lantern${i}`,
    x,
    y: -150 - ((i * 53) % 130),
    bounds: [-38, -38, 38, 38] as const,
    svg: lantern(0, 0, 9 + ((i * 5) % 7)),
  }));
  // Each lantern appears and fades a little later than the one before. The first is fully lit from
  // 0.1 to 0.66 of the 14 seconds, the last from 0.34 to 0.84. With more lanterns these times
  // would in the end run past 1 and out of order. Being invisible at both ends hides the jump back
  // down, and odd and even ones drift to opposite sides.
  skeleton('dljm_wyw', lanterns, {
    dljm_wyw: {
      seconds: 14,
      pieces: Object.fromEntries(
        lanterns.map(({ name }, i) => [
          name,
          {
            move: [
              [0, 0, 0],
              [1, i % 2 ? 16 : -16, -230],
            ],
            alpha: [
              [0, 0],
              [0.1 + i * 0.04, 1],
              [0.66 + i * 0.03, 1],
              [1, 0],
            ],
          },
        ]),
      ),
    },
  });
  drawGlints();
}

/** Light that passes over something, and comes again after a while. */
function drawGlints(): void {
  // Frames 0 to 11 carry the light; dividing by 11 makes the share run from exactly 0 to exactly
  // 1. The frames after that are empty but keep their size, and they are the pause before the
  // light comes again.
  const glint = (name: string, width: number, height: number, draw: (share: number) => string) =>
    world.clip(
      name,
      12,
      range(0, 23, frame => ({ width, height, svg: frame < 12 ? draw(frame / 11) : '' })),
    );
  // A white star within a soft halo 1.6 times its size. Callers add 0.5 to the size, so at both
  // ends of the path, where the sine is 0, a tiny star remains instead of one of size 0.
  const spark = (x: number, y: number, size: number) =>
    light(x, y, size * 1.6, size * 1.6, '#FFE7A3', 0.9) + star(x, y, size, '#FFFFFF');
  // On the VIP level of strong patrons.
  for (const [name, size] of [
    ['common_VIPhuizhang', 7],
    ['common_VIPhuizhang2', 11],
  ] as const)
    glint(name, 130, 64, share => spark(12 + 106 * share, 12, size * Math.sin(Math.PI * share) + 0.5));
  // On the buttons of the best offers.
  glint('common_qiriicon', 110, 110, share => {
    // Begins at the top and goes once around clockwise, as y grows downwards: a share of 0 gives
    // -π/2, a quarter gives 0, which is the right side at 97, 55.
    const angle = Math.PI * (2 * share - 0.5);
    // The sine makes the spark largest halfway, at the bottom of the circle, and smallest at the
    // top, where the round both starts and ends.
    return spark(55 + 42 * Math.cos(angle), 55 + 42 * Math.sin(angle), 9 * Math.sin(Math.PI * share) + 0.5);
  });
}
