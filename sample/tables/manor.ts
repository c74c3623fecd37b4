import type { Constants } from '../../src/data/constants.ts';
import { cellsWith } from './layers.ts';
import { json, numbered, range, type Tables } from './table.ts';

// As the layers of the exploration map. The paved squares are camps; M is a place where mines can be found, so far
// from the next that the small map has room for its name and number.
export const mineLand = [
  '        TTTTTTTTTT          ',
  '     TTTggfggggggTTTT       ',
  '   TTgggggMgggggggggTTT     ',
  '  TgggggggggggMggggggggTT   ',
  ' TgfpppppfggRRggggggggggTT  ',
  ' ggHppppppggRRgggggMggkkggT ',
  ' Tgpppppppggggggggggkkkkkgg ',
  'TTgppppppppppppggggkkkgkkMgT',
  'TggppppppggMggpggRggkkkkgggT',
  'TgffpppppgggggpggRRgggkkggTT',
  'Tgggggpgggggggppppppgggggggg',
  'gggMggpgggkkggggMgggpggMgggT',
  'ggggggpggkkkkgggggggpggggggT',
  'TggggppggkkMkgggggggpppgggTT',
  'TgggggpgggkkkggRRgggggpggggT',
  'TTgMggpggMggggggRggfpppppfgT',
  ' TggggpppppgggggggpppppppHgT',
  ' TTgggggggppgggggppppppppggg',
  '  gggRRgggggpggggppppppppggT',
  '  TggRgggMggpppppppppppppggT',
  '   gggggggggpggggffpppppfgTT',
  '   TgMgggfpppppfgggggMpgggT ',
  '   TggggppppppppggMgggpggTT ',
  '    TgggppppppppgggggppgTT  ',
  '    TTggppppppppggggggggT   ',
  '      TgHpppppppgggggggTT   ',
  '       TfpppppfgggfggTT     ',
  '        TTTTTTggTTTTT       ',
];

/** Left and upper corner of each camp, and its size. */
const camps: Constants['ManorBirthPlace'] = [
  [3, 4, 6],
  [18, 15, 6],
  [9, 21, 6],
];

/** Where mines can be found. */
export const lodes = cellsWith(mineLand, 'M');

const mines: readonly (readonly [
  name: string,
  model: string,
  teams: number,
  minutes: number,
  output: readonly (readonly [type: number, code: number, num: number])[],
])[] = [
  [
    '铜矿坑',
    'mxkc_kuang_1',
    3,
    40,
    [
      [1, 15, 1],
      [1, 2, 200],
    ],
  ],
  [
    '银矿脉',
    'mxkc_kuang_2',
    3,
    60,
    [
      [1, 15, 2],
      [1, 2, 400],
    ],
  ],
  [
    '紫晶洞',
    'mxkc_kuang_3',
    4,
    80,
    [
      [1, 15, 2],
      [3, 30_000_001, 1],
    ],
  ],
  [
    '金矿脉',
    'mxkc_kuang_4',
    5,
    120,
    [
      [1, 15, 3],
      [1, 2, 900],
    ],
  ],
  [
    '星陨矿心',
    'mxkc_kuang_5',
    5,
    150,
    [
      [1, 15, 4],
      [1, 2, 600],
      [3, 30_000_721, 1],
    ],
  ],
];

export const manorTables: Tables = {
  t_manor_layer: {
    1: {
      tiled: 'maoxian_ditu_kuangqu_json',
      wide: mineLand[0]!.length,
      long: mineLand.length,
      theme: '4',
    },
  },
  t_manor: numbered(
    mines.map(([name, model, num, minutes, output]) => ({
      name,
      model,
      num,
      collectCycle: 1,
      maxCollectTime: minutes * 60,
      improveRatio: json([100, 200, 500]),
      oneDayRewards: json(output),
    })),
  ),
};

export const manorConstants = {
  ManorBirthPlace: camps,
  ManorInitBlood: 100,
  ManorEnterIntoManorArenaMinBlood: 20,
  ManorEnterIntoManorArenaHintBlood: 50,
  ManorResurgenceCycle: 60,
  ManorResurgenceCosts: [[1, 1, 20]],
  ManorResurgenceRound: [10, 300],
  ManorMaxPlayerEntityShowNum: 20,
  ManorRedPointHintCycle: 1800,
} satisfies Partial<Constants>;

/** Rows of `t_manor`, the richer the rarer. */
export const kindsOfMines = range(1, mines.length, kind =>
  Array<number>(mines.length + 1 - kind).fill(kind),
).flat();
