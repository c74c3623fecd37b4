// The layers of the exploration map, drawn with characters: one a cell.
//   g grass   f flowers   p path   s sand   (blank) water
//   T tree    P pine      R rock    H house   — on grass, and in the way
//   C chest   B herbs     N traveller   M robber   S signpost   G gate   @ where the player arrives

interface LayerPlan {
  name: string;
  rows: readonly string[];
}

export const layerPlans: Record<number, LayerPlan> = {
  1: {
    name: '灯塔海岸',
    rows: [
      '   TTgggTPPP     ',
      '  TgggffgggPPP   ',
      ' sggCMgggTgggPP  ',
      ' sgggTTggggBggP  ',
      'ssgggTgggggggggP ',
      'ssppppppgggRRggTP',
      'sspgHggppppgRgCgT',
      ' spggHggggppppggg',
      ' spgggNfgggggpMGg',
      'ss@ggggfgTTggpppg',
      'ssgSggggTTTggggfT',
      ' ssggBggggTggCggT',
      '  ssggggRgggggTT ',
      '   sssgRRggfgTT  ',
      '     ssgggggTT   ',
    ],
  },
  2: {
    name: '迷雾森林',
    rows: [
      '    PPPPPPPP     ',
      '  PPPggBggPPPP   ',
      ' PPgggggPggggPP  ',
      'PPggPPggPPPgCgPP ',
      'PggPPPPgggPPgggPP',
      'PpppppgggggPPggPP',
      'GpgNgppppggggfggP',
      'PpgggPPgpppppgggP',
      'PPg@gPPPggggpgRRP',
      ' PPgggPPPgfgpMRPP',
      '  PPCgggPggSpppPP',
      '   PPPgggBggPCPP ',
      '     PPPPPPPPPP  ',
    ],
  },
};

const GROUND = 'gfps';
const HINDERS = 'TPRH';

export const indexOfGround = (mark: string): number => {
  if (mark === ' ') return -1;
  const index = GROUND.indexOf(mark);
  // Whatever stands somewhere stands on grass; people come along the path.
  return index >= 0 ? index : '@NGSM'.includes(mark) ? 2 : 0;
};
export const indexOfHinder = (mark: string): number => HINDERS.indexOf(mark);

/** The cells of a layer that hold this character. */
export const cellsWith = (layer: number, mark: string): { x: number; y: number }[] =>
  layerPlans[layer]!.rows.flatMap((row, y) =>
    [...row].flatMap((cell, x) => (cell === mark ? [{ x, y }] : [])),
  );
