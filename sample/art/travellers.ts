import { path, stroke } from '../../tools/art/svg.ts';
import {
  arm,
  CREAM,
  crossed,
  dark,
  far,
  fist,
  GOLD,
  LEATHER,
  lit,
  part,
  put,
  tunic,
  type Figure,
  type Part,
} from './figures.ts';
import { guard, warrior } from './fighters.ts';
import { faces } from './cast.ts';
import { headOf, napeOf, type Hair } from './heads.ts';

// Players on the map, and others in plain clothes: they can be seen from behind, ride, and hold another thing.

export interface Garb {
  coat: string;
  cape: string;
  /** Without one it is the swordsman's own. */
  head?: Hair;
}

/** A sword raised in one hand; the other is on the belt. */
export function traveller({ coat, cape, head }: Garb, weapon?: string): Figure {
  const raised = warrior({ coat, cape, ...(weapon && { weapon }) });
  const [offArm] = guard({ coat, cape }).parts.filter(({ name }) => name === 'offArm');
  const parts = raised.parts
    .filter(({ name }) => name !== 'shield')
    .map(one => (one.name === 'offArm' ? offArm! : one));
  return head ? crossed({ ...raised, parts }, headOf(head)) : { ...raised, parts };
}

const back = ({ coat, cape }: Garb): Part[] => [
  part('torso', 0, -190, [...tunic(coat)]),
  part(
    'cape',
    0,
    -262,
    lit(
      'M-54 -264C-86 -200 -108 -120 -124 -44C-96 -56 -76 -32 -46 -40C-16 -32 10 -48 40 -36C66 -30 84 -50 112 -46C100 -124 78 -212 54 -264C20 -276 -20 -276 -54 -264Z',
      cape,
      16,
    ) +
      stroke(
        'M-40 -220C-58 -160 -66 -110 -72 -64M4 -224C2 -160 4 -110 6 -68M44 -214C58 -160 66 -110 74 -70',
        dark(cape),
        5,
      ),
    { isCloth: true },
  ),
];

/** The same from behind: what is in the hands lies below the body. */
export function fromBehind(garb: Garb, weapon?: string): Figure {
  const { head = faces.hero } = garb;
  const { parts, ...front } = traveller(garb, weapon);
  const isBody = ({ name }: Part) => /shadow|leg/i.test(name);
  const isHeld = ({ name }: Part) => /arm|weapon|hand/i.test(name);
  return crossed(
    {
      ...front,
      parts: [...parts.filter(isBody), ...parts.filter(isHeld), ...back(garb), ...headOf(head).parts],
    },
    napeOf(head),
  );
}

/** Where both hands hold a rod. */
export const RODS_GRIP = [60, -196] as const;

/** Somebody who holds `rod`, drawn around its grip, out over the water. */
export function angler(garb: Garb, isBehind: boolean, rod: string): Figure {
  const { parts, ...figure } = isBehind ? fromBehind(garb) : traveller(garb);
  const [x, y] = RODS_GRIP;
  const arms = [
    part('offArm', 50, -246, [
      arm([50, -246], [92, -216], [74, -192], { sleeve: far(CREAM) }),
      put(66, -186, fist(far(LEATHER)), 40),
    ]),
    part('rod', x, y, put(x, y, rod)),
    part('arms', -52, -246, [
      arm([-52, -246], [-34, -196], [34, -196], { sleeve: CREAM }),
      lit('M-36 -276C-66 -288 -96 -270 -96 -236C-82 -228 -56 -228 -42 -238Z', garb.coat, 8),
      path('M-96 -236C-82 -228 -56 -228 -42 -238L-43 -231C-58 -221 -82 -221 -95 -229Z', GOLD),
      put(50, -200, fist(LEATHER), 40),
    ]),
  ];
  const others = parts.filter(({ name }) => !/arm|weapon|hand/i.test(name));
  const torso = others.findIndex(({ name }) => name === 'torso');
  return { ...figure, parts: isBehind ? others.toSpliced(torso, 0, ...arms) : [...others, ...arms] };
}
