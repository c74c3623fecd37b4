/*
 * Draws the portraits and animated figures of the cast and hands them out under fixed names
 * through world.image and skeleton. Standing, running and being hit come from one shared table,
 * while the blow is computed from the strike angles of the figure. movements joins the two and
 * trims them to the pieces a figure has, so its result belongs beside pieces of the same figure.
 * drawHeroes starts it all and ends with variants that reuse those motions under other names and
 * speeds.
 */
import { characters, elder, heroes, thief } from './cast.ts';
import { bust, pieces, portrait, type Figure } from './figures.ts';
import { gateGiant } from './monsters.ts';
import { skeleton, type Animation, type Motion } from './skeletons.ts';
import { world } from './world.ts';

/**
 * Keyframe times run from 0 to 1 as a share of the animation's seconds. The turn is 0 at both
 * ends, so a repeated cycle joins without a jump.
 */
const sway = (degrees: number): Motion => ({
  turn: [
    [0, 0],
    [0.5, degrees],
    [1, 0],
  ],
});

/** What everybody does alike; a blow depends on the weapon. */
const actions = {
  daiji: {
    seconds: 2,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.5, 0, 4],
          [1, 0, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [0.5, 1.6],
          [1, 0],
        ],
      },
      cape: {
        flutter: 8,
        turn: [
          [0, -1.5],
          [0.5, 1.5],
          [1, -1.5],
        ],
      },
      arms: sway(1.5),
      offArm: sway(-2),
      hair: sway(1.5),
      tail: sway(5),
      wing: sway(-6),
      offWing: sway(6),
    },
  },
  paobu: {
    seconds: 0.6,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.25, 0, -10],
          [0.5, 0, 0],
          [0.75, 0, -10],
          [1, 0, 0],
        ],
        turn: [
          [0, 5],
          [1, 5],
        ],
      },
      leftLeg: {
        turn: [
          [0, 30],
          [0.5, -30],
          [1, 30],
        ],
      },
      rightLeg: {
        turn: [
          [0, -30],
          [0.5, 30],
          [1, -30],
        ],
      },
      cape: {
        flutter: 18,
        turn: [
          [0, 10],
          [0.5, 16],
          [1, 10],
        ],
      },
      arms: {
        turn: [
          [0, -10],
          [0.5, 10],
          [1, -10],
        ],
      },
    },
  },
  shouji: {
    seconds: 0.4,
    pieces: {
      body: {
        move: [
          [0, 0, 0],
          [0.3, -34, 0],
          [1, 0, 0],
        ],
        turn: [
          [0, 0],
          [0.3, -12],
          [1, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [0.3, -10],
          [1, 0],
        ],
      },
    },
  },
} satisfies Record<string, Animation>;

/** Reaches back, strikes, and stays there for a moment. Who leans into the blow also jumps forward. */
const blow = ({ strike }: Figure): Animation => ({
  seconds: 0.8,
  pieces: {
    cape: { flutter: 14 },
    ...Object.fromEntries(
      Object.entries(strike).map(([name, degrees]): [string, Motion] => [
        name,
        {
          turn: [
            [0, 0],
            [0.3, -degrees / 5],
            [0.45, degrees],
            [0.7, degrees],
            [1, 0],
          ],
        },
      ]),
    ),
    body: {
      move: [
        [0, 0, 0],
        [0.3, -16, 0],
        [0.45, strike['body']! > 5 ? 66 : 12, -4],
        [0.7, strike['body']! > 5 ? 60 : 10, 0],
        [1, 0, 0],
      ],
      turn: [
        [0, 0],
        [0.3, -strike['body']! / 2],
        [0.45, strike['body']!],
        [0.7, strike['body']!],
        [1, 0],
      ],
    },
  },
});

/** Stands, runs, strikes, is struck: only with what this figure has, and only cloth flutters. */
export function movements(figure: Figure): Record<'daiji' | 'paobu' | 'gongji' | 'shouji', Animation> {
  const parts = new Map(pieces(figure).map(piece => [piece.name, piece]));
  // Drops motions for pieces the figure lacks, takes flutter out of the rest, and puts it back for
  // cloth. Where flutter is absent or the piece is not cloth, the && yields a falsy value, and
  // spreading that adds no key.
  const own = ({ seconds, pieces: motions }: Animation): Animation => ({
    seconds,
    pieces: Object.fromEntries(
      Object.entries(motions)
        .filter(([name]) => parts.has(name))
        .map(([name, { flutter, ...motion }]) => [
          name,
          { ...motion, ...(flutter && parts.get(name)!.isCloth && { flutter }) },
        ]),
    ),
  });
  const { daiji, paobu, shouji } = actions;
  // The blow is trimmed like the shared motions. strike needs a body entry, since lean and lunge
  // are computed from it: an angle of 20 leans back to -10 at 0.3, then forward to 20 and 66 units
  // ahead at 0.45, while an angle of 5 moves just 12 units. Other pieces first swing back by a
  // fifth, so 60 starts with -12.
  return { daiji: own(daiji), paobu: own(paobu), gongji: own(blow(figure)), shouji: own(shouji) };
}

/** Portraits and figures of all heroes. */
export function drawHeroes(): void {
  for (const [number, figure] of Object.entries(heroes)) {
    // The last argument runs one ahead of the form in the name: forms 1 to 3 pass 2 to 4, and the
    // giant below passes 5.
    for (let form = 1; form <= 3; form++)
      world.image(`head_${number}_${form}_png`, 86, 86, portrait(figure, 86, form + 1));
    // Both forms get the same pieces and motions; just the name differs.
    for (let form = 1; form <= 2; form++)
      skeleton(`hero_${number}_0${form}`, pieces(figure), movements(figure));
  }
  const giant = gateGiant();
  world.image('head_021_1_png', 86, 86, portrait(giant, 86, 5));
  skeleton('hero_021_01', pieces(giant), movements(giant));
  for (const [model, figure] of Object.entries(characters))
    skeleton(model, pieces(figure), movements(figure));
  // Who speaks on the map, the player or somebody they meet, looks over the edge of the text.
  const speaker = (figure: Figure) => `<g transform="translate(110 118) scale(1.35)">${bust(figure)}</g>`;
  world.image('xinshou_img_juese_png', 220, 216, speaker(heroes['001']!));
  world.image('xinshou_img_fuwan_png', 220, 216, speaker(heroes['002']!));
  drawRunaways();
  // Keeps the gate of the ruins. The book brings him near.
  const { daiji, gongji: shifa } = movements(elder);
  // The blow is handed over under the name shifa; running and being hit are left out.
  skeleton('zhujiemian_lt_01', pieces(elder), { daiji, shifa }, 2);
}

/** Who runs away: it runs, stops short, and runs faster. So does a thief, with the gold. */
function drawRunaways(): void {
  const fleeing = heroes['001']!;
  const { paobu, shouji } = movements(fleeing);
  // Because keyframe times are shares of the whole, changing seconds stretches or squeezes the
  // entire motion: the recoil of shouji peaks at 0.18 seconds here instead of 0.12. The spread
  // makes a copy, so the original keeps its own length.
  skeleton('taopao_01', pieces(fleeing), {
    qianjin: paobu,
    jingxia: { ...shouji, seconds: 0.6 },
    qianjin2: { ...paobu, seconds: 0.35 },
  });
  const { daiji, paobu: run } = movements(thief);
  skeleton('toujinbi_01', pieces(thief), { jinlai: run, daiji, taopao: { ...run, seconds: 0.35 } });
}
