// The layers of the exploration map, drawn with characters: one a cell.
//   g grass   f flowers   p path   s sand   k a hill   (blank) nothing
//   T tree    P pine      R rock   H house  — in the way
//   @ where the player arrives; every other character is one of the happenings in risk.ts

interface LayerPlan {
  name: string;
  /** Row of the themes. */
  theme: number;
  /** The player's level. */
  level: number;
  rows: readonly string[];
}

const coast = [
  '         TTTT           ',
  '      TTkkkkkTT  PPP    ',
  '     TkkkCkkkTPPgggP    ',
  '    TkkkkkkkkggggBggPP  ',
  '   sgggggTTggRRgggggggP ',
  '  ssgggggTTggRRgg1gggTT ',
  '  sgpppppppgggggggggffT ',
  ' ssgpgggggppppppp$gggfgT',
  ' sgHpgfgNgggggggpggggggT',
  ' sgHpggggggTTgggpgg?gggT',
  'ssggpggSgggTTgggppppppgG',
  's@pppggggggggggggggggpgg',
  'ssggpMgggBgggRRggMggpggT',
  ' ssCppppppsggRRgggggpggT',
  ' ssggggggpCsgggTTgggpgg ',
  '  sggHgggppppppTTgCgpgg ',
  '  sskkkggggggggpggggggg ',
  '   skkk=gggffggpggTTgT  ',
  '     kkkgggggg!ggTTT    ',
  '       ssgggggssgs      ',
];

const forest = [
  '      PPPPPPP           ',
  '    PPPgggggPPP  PPPP   ',
  '   PPggBgggggPPPPggCPP  ',
  '  PPgggggPPgggggggggPP  ',
  ' PPkkkgggPPPgggmgggggPP ',
  ' PkkkkkgggPPggggggRRggP ',
  ' PkkCkkppppppppggggRRgP ',
  'PPkkkkgpgggggfpggggggPP ',
  'PggggggpgggPPgppppgggP  ',
  'G#ppppppgggPPPgggp+ggP  ',
  'PgggPPggggggPPgggpgggPP ',
  'PPg2PPPggZgggggggpgRRgP ',
  ' PgggPPgggggggg&gpggggP ',
  ' PPgggggTTggmgggppgg3gP ',
  '  PPBgggTTgggppppggggPP ',
  '   PgggggggpppgggggPPP  ',
  '   PPoggffgpggggPPPP    ',
  '    PPPgggg@SggPP       ',
  '      PPPPPPPPPP        ',
];

const snow = [
  '          PPPPP         ',
  '     PPPPPkkkkPPP       ',
  '   PPgggkkkkkkkkPPP     ',
  '  PPggbggkkk4kkkkggPP   ',
  ' PPgggggggkkkkkkgggggPP ',
  ' Pg~gRRggggggggggMggggP ',
  'PPgggRRgppppppppppgggPP ',
  'PssggggppggggPPgppggggP ',
  'PssssggpgggggPPggp%ggPP ',
  ' ssssggpggqgggggppggggP ',
  ' PsssgppgggffggppggRRgP ',
  ' PPggppgggggggppgggRRPP ',
  '  @ppppSgggFppppgggggP  ',
  '  PPgggggPPgggggggdggP  ',
  '   PgCgggPPPggmgggggPP  ',
  '   PPggggggggggPPgggP   ',
  '     PPPBggggPPPPGpPP   ',
  '        PPPPPP   PPP    ',
];

const desert = [
  '        sssss           ',
  '     sssgggggsss        ',
  '   ssggggxggggggss      ',
  '  ssgTTgggggkkkkggsss   ',
  ' ssggTTgggRkkkkkkgggss  ',
  ' sggggggggRkkCkkkgg5gss ',
  'ssgfpppppppkkkkkgggggss ',
  'sg@pggggggpggkkggTTgggs ',
  'ssgpgSggggpggggggTTgggs ',
  ' sgpggggBgppppppppggggs ',
  ' ssppggggggggggggpgr6gs ',
  '  sspppppgggRRgggppggss ',
  '   sgggggppgRRgggggpgs  ',
  '   ssgmggggppppgMggpgs  ',
  '    sggggggggggppppppG  ',
  '    ssggTTggCgggggggss  ',
  '      ssssggggggsssss   ',
  '         sssssss        ',
];

/** The same land from the other side. */
const turned = (rows: readonly string[]): string[] => {
  const width = Math.max(...rows.map(row => row.length));
  return Array.from({ length: width }, (_, x) => rows.map(row => row[x] ?? ' ').join(''));
};

/** Floors of instances and mazes: their way out is a button. */
const cave = [
  '   kkkkk    ',
  '  kgggggRR  ',
  ' RggMggggRR ',
  ' Rgggpgggg  ',
  ' RR@ppppCgR ',
  '  Rggggggg  ',
  '   RRgggRR  ',
];

/** Where guilds meet their boss; it waits on the hill. */
export const bossLand = [
  '  RkkkkR   ',
  ' RkkkkkggR ',
  'RkkkkkggggR',
  'kkkkgggfggg',
  'kkkggggpggg',
  'kkggggppggg',
  'RggggpppggR',
  ' gggppppgg ',
  ' PfgppppfP ',
  '  PPgpggP  ',
  '   PPggP   ',
];

export const layerPlans: Record<number, LayerPlan> = {
  1: { name: '灯塔海岸', theme: 1, level: 1, rows: coast },
  2: { name: '迷雾森林', theme: 2, level: 1, rows: forest },
  3: { name: '霜语雪原', theme: 3, level: 2, rows: snow },
  4: { name: '落日沙丘', theme: 4, level: 3, rows: desert },
  5: { name: '回音林地', theme: 2, level: 5, rows: turned(coast) },
  6: { name: '冰湖渡口', theme: 3, level: 8, rows: turned(forest) },
  1001: { name: '守灯人地窖', theme: 5, level: 1, rows: cave },
  20001: { name: '噩梦·海岸', theme: 5, level: 3, rows: coast },
  20002: { name: '噩梦·森林', theme: 5, level: 5, rows: turned(snow) },
};

/** Layers that the world map shows although nobody can go there yet. */
export const comingLayers = [
  '风车平原',
  '赤岩峡谷',
  '星落高地',
  '沉船湾',
  '萤火沼泽',
  '铁杉关',
  '白塔废墟',
  '琥珀河谷',
  '雷鸣山道',
  '镜湖',
  '蘑菇洞天',
  '旧王城',
  '云端栈桥',
  '世界尽头',
];
export const CAVE = 1001;

const GROUND = 'gfpsk';
const HINDERS = 'TPRH';

export const indexOfGround = (mark: string): number => {
  if (mark === ' ') return -1;
  const index = GROUND.indexOf(mark);
  // Whatever stands somewhere stands on grass.
  return index >= 0 ? index : mark === '@' ? 2 : 0;
};
export const indexOfHinder = (mark: string): number => HINDERS.indexOf(mark);

/** The cells of a land that hold this character. */
export const cellsWith = (rows: readonly string[], mark: string): { x: number; y: number }[] =>
  rows.flatMap((row, y) => [...row].flatMap((cell, x) => (cell === mark ? [{ x, y }] : [])));
