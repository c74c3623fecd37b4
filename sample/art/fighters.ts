/*
 * Builds fighters as Figure values: a portrait frame, the numbers for a strike and a list of named
 * parts. Each function takes colours with defaults, so a call without arguments gives the standard
 * costume. Coordinates start on the ground between the feet, with negative y upwards, except in a
 * head, which is drawn around its own centre. Limbs on the right get their colours through far(),
 * those on the left get them plain. A parent ties a part to another by name, and held adds a
 * weapon to the arm it names. The portrait's first two numbers lie close to the point given to
 * head, so move both together.
 */
import { mix, path, rhombus, stroke } from '../../tools/art/svg.ts';
import {
  arm,
  BONE,
  CREAM,
  dark,
  disc,
  ears,
  FAIR,
  FAR_FAIR,
  TAN,
  face,
  far,
  fist,
  GOLD,
  head,
  held,
  hemmed,
  LEATHER,
  leg,
  limb,
  lit,
  lunge,
  mirrored,
  neck,
  oval,
  part,
  put,
  shadow,
  shine,
  shoulder,
  sleeve,
  tunic,
  WOOD,
  type Figure,
} from './figures.ts';
import { axe, bow, crystalStaff, dagger, flame, lance, lanternStaff, spear, sword } from './weapons.ts';

// Heroes by the way they fight. With other colours it is another costume; `crossed` gives them another's head.

/** Wide stance, shield in front, sword raised behind. */
export function warrior({
  coat = '#2F8592',
  cape = '#C24A30',
  hair = '#F3D795',
  roots = '#C29A55',
  weapon = sword,
} = {}): Figure {
  // A part's point is repeated as the first joint of its limb, as with 50, -246 for offArm, so
  // change both together. The shield names offArm as its parent and goes where that arm goes; the
  // sword is held at -118, -278, just beyond the hand's end of the arm at -116, -268. coat also
  // colours the boots and the shield's face, and cape the headband and the shield's inner rhombus,
  // so one colour changes several places. In the head the hair comes after the face and the band
  // after the hair, each covering the edge of what lies below.
  return {
    portrait: [0, -340, 104],
    strike: { arms: 142, weapon: -46, offArm: 16, ...lunge(9) },
    parts: [
      shadow(130),
      part(
        'cape',
        0,
        -262,
        lit(
          'M-44 -268C-92 -236 -132 -176 -186 -122C-160 -120 -152 -104 -158 -82C-130 -88 -112 -74 -108 -52C-70 -70 -20 -70 30 -84L44 -268Z',
          cape,
          14,
        ) +
          stroke('M-60 -226C-90 -180 -116 -140 -138 -104M-36 -200C-56 -150 -72 -110 -86 -78', dark(cape), 5),
        { isCloth: true },
      ),
      part(
        'leftLeg',
        -22,
        -166,
        leg([-22, -166], [-50, -98], [-66, -20], { cloth: '#3D4C5C', boot: coat, toe: -1 }),
      ),
      part(
        'rightLeg',
        22,
        -166,
        leg([22, -166], [50, -100], [58, -20], { cloth: far('#3D4C5C'), boot: far(coat) }),
      ),
      part('torso', 0, -190, [
        ...tunic(coat),
        path('M-32 -269L4 -232L36 -269L44 -266L4 -220L-40 -266Z', GOLD),
        path('M-45 -199H46L47 -182H-46Z', LEATHER),
        path('M10 -199H46L47 -182H10Z', dark(LEATHER)),
        rhombus(4, -190, 38, GOLD),
      ]),
      head(6, -346, [
        path('M-52 -30C-60 0 -56 24 -46 34L46 34C56 24 60 0 52 -30Z', roots),
        neck(),
        ears(),
        face({ jaw: 'square', eyes: 'keen', mouth: 'grin', brow: 0.7, brows: '#8A6230' }),
        path('M-50 -32L-96 -18L-88 -4L-50 -18ZM-52 -26L-84 6L-72 14L-48 -12Z', dark(cape)),
        lit(
          'M-54 14C-62 -6 -66 -18 -62 -32L-88 -36L-68 -54L-88 -76L-56 -76L-58 -106L-28 -92L-14 -112L8 -94L34 -104L42 -80C62 -62 64 -24 54 10' +
            'C50 -6 46 -14 42 -20L22 -2L12 -26L-12 -4L-20 -26L-40 -4L-46 -14C-50 -4 -52 4 -54 14Z',
          hair,
          6,
          roots,
        ),
        stroke(
          'M-34 -76C-42 -68 -48 -60 -52 -50M-4 -92C-16 -82 -24 -70 -28 -58M30 -84C36 -74 40 -66 42 -54',
          roots,
          3,
        ),
        path('M-62 -34Q0 -66 59 -30L58 -19Q0 -53 -61 -22Z', cape),
        rhombus(10, -44, 28, '#FFE7A3'),
      ]),
      part('offArm', 50, -246, arm([50, -246], [92, -222], [84, -190], { sleeve: far(CREAM) })),
      part(
        'shield',
        84,
        -190,
        put(
          88,
          -184,
          [
            lit('M-52 -62Q0 -84 52 -62C58 -4 40 46 0 74C-40 46 -58 -4 -52 -62Z', GOLD, 8),
            lit('M-42 -54Q0 -72 42 -54C46 -4 32 36 0 60C-32 36 -46 -4 -42 -54Z', coat, 16),
            path('M-9 -64H9V54L0 60L-9 54Z', CREAM),
            rhombus(0, -6, 64, GOLD),
            rhombus(0, -6, 36, cape),
          ].join(''),
          6,
        ),
        { parent: 'offArm' },
      ),
      part('arms', -52, -246, [
        arm([-52, -246], [-98, -226], [-116, -268], { sleeve: CREAM }),
        ...shoulder(coat),
      ]),
      ...held('arms', -118, -278, -20, weapon, LEATHER),
    ],
  };
}

/** The same clothes, but upright: a spear planted beside him, the other fist on the belt. */
export function guard(colors: Parameters<typeof warrior>[0] = {}): Figure {
  // The same default as in warrior, written a second time because the new shoulders need the
  // colour here. Change both together, or a guard without a given coat gets shoulders that do not
  // match his tunic. The type is borrowed from warrior, so a weapon may be passed as well, but
  // this figure carries the spear regardless.
  const { coat = '#2F8592' } = colors;
  // Builds a whole warrior and keeps only the portrait and the parts. His strike is left behind,
  // because its numbers belong to a raised sword and a shield arm, and this figure has neither.
  const { portrait, parts } = warrior(colors);
  // The pattern ignores case and matches anywhere in a name, so arms, offArm and shield go, while
  // cape, legs and torso stay. A part added to warrior whose name contains one of these words
  // would vanish here too. The new arms follow the kept parts and so come after head and torso.
  // The free arm bends out to x 100 and back to 64, with the fist at 56, -172, just below the
  // belt. The spear is held at -126, -252, next to the arm's end at -122, -244; move the two
  // together.
  return {
    portrait,
    strike: { arms: 34, weapon: 40, ...lunge(12) },
    parts: [
      ...parts.filter(({ name }) => !/arm|shield|weapon|hand/i.test(name)),
      part('offArm', 50, -246, [
        arm([50, -246], [100, -212], [64, -178], { sleeve: far(CREAM) }),
        put(56, -172, fist(far(LEATHER)), 130, 0.95),
        lit('M34 -276C66 -288 94 -270 94 -236C80 -228 56 -228 42 -238Z', far(coat), 8),
        stroke('M92 -238C78 -230 58 -230 44 -238', far(GOLD), 7),
      ]),
      part('arms', -52, -246, [
        arm([-52, -246], [-98, -212], [-122, -244], { sleeve: CREAM }),
        ...shoulder(coat),
      ]),
      ...held('arms', -126, -252, -4, spear, LEATHER),
    ],
  };
}

/** As broad as high: short legs, a fist on the belt, the axe's head up beside the shoulder. */
export function axeFighter({
  iron = '#7E949E',
  coat = '#8F4A2E',
  fur = '#D9C4A0',
  beard = '#D9692E',
  roots = '#A2461F',
} = {}): Figure {
  // Shared by both legs and spread first, so that keys written after it win. Both trouser legs
  // have the same cloth; on the right one only the boot and the trim go through far().
  const trousers = { cloth: '#4E4A52', wide: 31 };
  // Drawn for the right shoulder and used there as it is. The left one is the same outline
  // mirrored, with lit's last number turned negative, so that the light is not mirrored along with
  // the shape. It is painted after the arm and hides where the arm joins the body.
  const pelt =
    'M44 -236C84 -262 122 -234 116 -188L102 -198L94 -178L80 -192L66 -176L56 -196C46 -206 42 -222 44 -236Z';
  // The right horn, around the head's centre; mirrored gives the left one, again with the sign for
  // lit turned. Its root, from 52, -36 to 40, -70, lies under the iron dome, so both horns have to
  // stay before the helmet in the list.
  const horn = 'M52 -36C86 -40 98 -70 90 -104C78 -84 62 -74 40 -70Z';
  // The short legs come from the joints: hips at -118 and ankles near -20, where the warrior's
  // hips are at -166. The face is told to hide its mouth because the beard is painted over that
  // place; the open mouth, teeth and nose follow after the beard and lie on top of it. The dome,
  // its shine and the gold band come last. The axe is held at -92, -136, close to the arm's end at
  // -98, -136. iron colours both the helmet and the trim of the arms, so they change together.
  return {
    portrait: [0, -262, 104],
    strike: { arms: -92, weapon: 168, ...lunge(10) },
    parts: [
      shadow(140),
      part(
        'leftLeg',
        -34,
        -118,
        leg([-36, -118], [-54, -74], [-58, -22], { ...trousers, trim: fur, toe: -1 }),
      ),
      part(
        'rightLeg',
        34,
        -118,
        leg([36, -118], [56, -74], [60, -22], { ...trousers, boot: far(LEATHER), trim: far(fur) }),
      ),
      part('torso', 0, -130, [
        lit(
          'M-78 -224C-40 -248 40 -248 78 -224C98 -180 96 -130 82 -92L44 -82L0 -90L-44 -82L-82 -92C-96 -130 -98 -180 -78 -224Z',
          coat,
          20,
        ),
        path('M-92 -142Q0 -118 92 -142L89 -118Q0 -94 -89 -118Z', '#4A3328'),
        lit(disc(0, -118, 21), GOLD, 8),
        rhombus(0, -118, 26, coat),
      ]),
      part('offArm', 78, -208, [
        arm([80, -206], [122, -156], [84, -124], { sleeve: far(TAN[0]), wide: 28, trim: iron }),
        put(74, -118, fist(far(LEATHER)), 150, 1.35),
        lit(pelt, far(fur), 8),
      ]),
      head(
        0,
        -266,
        [
          face({
            jaw: 'round',
            skin: TAN,
            eye: '#3679BD',
            eyes: ['keen', 'laughing'],
            mouth: 'hidden',
            brow: 0.4,
            brows: roots,
            look: 0.3,
          }),
          lit(
            'M-53 -6C-62 36 -54 64 -38 78L-42 108L-25 118L-14 90L0 104L14 90L25 118L42 108L38 78C54 64 62 36 53 -6C42 18 30 26 16 24' +
              'C8 18 -6 18 -12 24C-28 26 -44 18 -53 -6Z',
            beard,
            11,
            roots,
          ),
          path('M-41 82L-14 88L-17 99L-43 93ZM41 82L14 88L17 99L43 93Z', GOLD),
          path('M-14 36Q2 30 18 36Q14 53 2 53Q-10 53 -14 36Z', '#5A2018'),
          path('M-11 37Q2 33 15 37L13 42H-9Z', '#fff'),
          oval(3, 21, 11, 9, '#E3A480'),
          lit(horn, far(BONE), 6),
          mirrored(lit(horn, BONE, -6)),
          lit('M-58 -8C-64 -64 -34 -88 0 -88C34 -88 64 -64 58 -8Q0 -34 -58 -8Z', iron, 12),
          shine('M-44 -42C-40 -58 -30 -70 -16 -76', iron, 6),
          path('M-59 -22Q0 -48 59 -22L58 -4Q0 -30 -58 -4Z', GOLD),
        ],
        0,
        1.1,
      ),
      part('arms', -78, -206, [
        arm([-78, -204], [-124, -160], [-98, -136], { sleeve: TAN[0], wide: 28, trim: iron }),
        mirrored(lit(pelt, fur, -8)),
      ]),
      ...held('arms', -92, -136, -12, axe, LEATHER, 1.35),
    ],
  };
}

/** Side on and slender, one eye shut, the string drawn to the chest. */
export function archer({
  coat = '#4B9A5E',
  cape = '#2F6B4A',
  hair = '#C4622D',
  roots = '#8D3F1B',
} = {}): Figure {
  // Lies along x with its tail at 0, 0 and its tip at 200, so the point where it is put is the
  // point where it meets the string. Put at -22, -222, the tip comes to 178, -222. The shaft ends
  // under the head, which starts at 172 and is painted after it.
  const arrow =
    path('M0 -2.5H176V2.5H0Z', WOOD) +
    path('M172 -9L200 0L172 9Z', '#EDF4F3') +
    path('M-2 0L10 -8H34L26 0L34 8H10Z', '#E0705A');
  // The shaft ends at -34, level with the quiver's rim. x also chooses the colour: 0 counts as
  // false, so the middle one of -9, 0 and 9 is red and the two beside it are cream.
  const feather = (x: number) =>
    path(`M${x - 1.5} -34V-66H${x + 1.5}V-34Z`, WOOD) +
    path(`M${x} -74l6 10v18l-6 -6l-6 6v-18Z`, x ? CREAM : '#E0705A');
  // The parents form a chain: the string, with its arrow, hangs on offArm, and offArm hangs on
  // arms, so turning arms carries the whole aim along and the strike needs no number for the bow.
  // Four places meet at the drawing hand and have to move together: the string's corner and the
  // arrow's tail at -22, -222, the fist at -20, -222 and the arm's end at -34, -220. arms comes
  // last so that the fist covers the string and the arrow. A parent may stand later in the list,
  // as head does for the long hair.
  return {
    portrait: [0, -338, 104],
    strike: { arms: -4, ...lunge(-6) },
    parts: [
      shadow(115),
      part(
        'hair',
        -20,
        -380,
        lit(
          'M-20 -408C-84 -420 -128 -376 -126 -318C-128 -286 -150 -262 -172 -258C-134 -236 -92 -256 -84 -300C-78 -338 -60 -356 -20 -364Z',
          hair,
          9,
          roots,
        ),
        { parent: 'head' },
      ),
      part(
        'cape',
        0,
        -262,
        lit('M-34 -262C-70 -220 -100 -160 -110 -96L-82 -108L-66 -86L-44 -104L-20 -92L20 -262Z', cape, 12),
        { isCloth: true },
      ),
      part(
        'quiver',
        -52,
        -236,
        put(-52, -236, lit('M-16 -34H16L12 70H-12Z', LEATHER, 8) + [-9, 0, 9].map(feather).join(''), -28),
      ),
      part(
        'leftLeg',
        -14,
        -170,
        leg([-14, -170], [-40, -98], [-70, -20], { cloth: CREAM, boot: cape, wide: 17, toe: -1 }),
      ),
      part(
        'rightLeg',
        14,
        -170,
        leg([14, -170], [34, -98], [46, -20], { cloth: far(CREAM), boot: far(cape), wide: 17 }),
      ),
      part('torso', 0, -190, [
        hemmed(
          'M-34 -192H32C40 -160 52 -142 60 -130L24 -134L6 -116L-14 -134L-52 -126C-46 -148 -38 -170 -34 -192Z',
          coat,
          cape,
          10,
        ),
        lit(
          'M-40 -258C-20 -268 20 -268 40 -258C42 -230 34 -208 32 -186H-34C-34 -208 -42 -230 -40 -258Z',
          coat,
          10,
        ),
        stroke('M-32 -248L26 -198', LEATHER, 8),
        path('M-35 -198H33V-184H-36Z', LEATHER),
      ]),
      head(
        8,
        -342,
        [
          neck(),
          path('M-42 -6L-86 -26L-46 22Z', FAIR[0]),
          path('M46 0L70 -20L48 18Z', FAIR[1]),
          face({
            eye: '#3F8F57',
            eyes: ['open', 'closed'],
            mouth: 'smirk',
            brow: 0.4,
            brows: roots,
            look: 0.9,
          }),
          lit(
            'M-53 18C-66 -48 -36 -82 4 -82C40 -80 64 -48 52 12C50 -8 46 -20 38 -28C22 -24 10 -28 2 -38C-8 -22 -26 -10 -40 -10C-46 -2 -50 6 -53 18Z',
            hair,
            9,
            roots,
          ),
          path('M-57 -32Q0 -70 56 -34L55 -25Q0 -60 -56 -22Z', GOLD),
          stroke('M-4 -76C-24 -70 -38 -58 -44 -46M12 -76C28 -70 38 -60 44 -48', roots, 3),
        ],
        4,
      ),
      part('offArm', 36, -242, arm([36, -242], [76, -226], [106, -216], { sleeve: far(coat), wide: 15 }), {
        parent: 'arms',
      }),
      part('string', 112, -214, stroke('M111 -346L-22 -222L93 -83', '#FFF9EA', 2.5) + put(-22, -222, arrow), {
        parent: 'offArm',
      }),
      ...held('offArm', 112, -214, 4, bow, far(LEATHER), 0.95),
      part('arms', -38, -244, [
        arm([-38, -244], [-86, -216], [-34, -220], { sleeve: coat, wide: 15 }),
        put(-20, -222, fist(LEATHER), 0, 0.9),
        lit('M-28 -268C-54 -276 -70 -256 -66 -232C-54 -228 -40 -232 -32 -238Z', cape, 6),
      ]),
    ],
  };
}

/** A bell of cloth under a bent hat; the staff thrust out, frost on the other palm. */
export function mage({
  robe = '#7A55B8',
  cape = '#44317A',
  hair = '#E9E1F2',
  roots = '#A99BC6',
  staff = crystalStaff,
} = {}): Figure {
  // The robe reaches the ground, so the legs are only the tips of two shoes and use no joints. The
  // staff is in the right hand, which is why arms has the far colours here and offArm the plain
  // ones: the names tell which arm leads, not its side. Forearms start inside the sleeves, which
  // are painted afterwards and cover that end. The hair is split: the long part is a part of its
  // own, listed before the body and tied to head, while the fringe lies over the face. The hat
  // goes cone, brim, band, each covering the edge before it.
  return {
    portrait: [0, -346, 112],
    strike: { arms: -26, weapon: 34, offArm: 24, body: 5 },
    parts: [
      shadow(120),
      part(
        'cape',
        0,
        -250,
        lit(
          'M-40 -252C-84 -190 -108 -90 -150 -28C-120 -34 -108 -14 -84 -18C-60 -6 -20 -14 20 -16L44 -252Z',
          cape,
          14,
        ),
        { isCloth: true },
      ),
      part(
        'hair',
        0,
        -340,
        lit(
          'M-50 -362C-66 -300 -76 -250 -66 -200C-44 -186 -26 -206 -20 -228L30 -228C38 -206 56 -200 68 -214C74 -260 66 -310 54 -362Z',
          hair,
          9,
          roots,
        ),
        { parent: 'head' },
      ),
      part('leftLeg', -24, -60, lit('M-50 -24C-60 -10 -60 2 -52 2H-6V-24Z', '#4A3352', 6)),
      part('rightLeg', 28, -60, lit('M8 -24V2H60C66 -8 54 -20 40 -24Z', '#3A2A44', 6)),
      part('torso', 0, -190, [
        lit(
          'M-38 -186H40C52 -130 76 -70 92 -20C66 -10 60 -26 40 -12C20 -2 4 -18 -14 -8C-38 0 -50 -18 -82 -14C-66 -70 -50 -130 -38 -186Z',
          robe,
          18,
        ),
        path('M-10 -186H16C22 -120 32 -60 38 -12C22 -2 4 -18 -14 -8C-12 -70 -10 -130 -10 -186Z', CREAM),
        path('M6 -186H16C22 -120 32 -60 38 -12C30 -6 24 -8 18 -10C16 -70 12 -130 6 -186Z', '#CFBFA6'),
        rhombus(10, -56, 32, GOLD),
        lit(
          'M-42 -256C-20 -266 20 -266 42 -256C46 -228 44 -206 40 -182H-38C-44 -206 -46 -228 -42 -256Z',
          robe,
          12,
        ),
        path('M-40 -196H41V-180H-39Z', GOLD),
        path('M-16 -262L2 -232L20 -262L28 -258L2 -218L-24 -258Z', GOLD),
      ]),
      head(
        6,
        -338,
        [
          neck(),
          face({ eye: '#7E55BE', mouth: 'smirk', brow: 0.3, brows: '#8F7FB0', look: 0.7 }),
          lit(
            'M-55 30C-66 -10 -60 -40 -44 -50L46 -50C62 -40 64 -6 54 26C50 4 46 -10 38 -18C24 -10 4 -12 -8 -26C-14 -8 -30 -2 -42 -2C-48 8 -52 16 -55 30Z',
            hair,
            8,
            roots,
          ),
          lit(
            'M-50 -50C-44 -84 -44 -112 -66 -130C-80 -142 -100 -138 -110 -124C-108 -162 -58 -176 -28 -150C6 -122 34 -88 50 -50Z',
            cape,
            12,
          ),
          lit(
            'M-108 -28C-84 -52 -52 -64 0 -64C52 -64 84 -52 108 -28C70 -38 40 -42 0 -42C-40 -42 -70 -38 -108 -28Z',
            mix(cape, '#ffffff', 0.08),
            8,
          ),
          path('M-50 -74Q0 -90 44 -74L50 -56Q0 -70 -52 -56Z', GOLD),
          rhombus(2, -72, 30, CREAM),
        ],
        -4,
      ),
      part('offArm', -42, -238, [
        lit(limb([-78, -222, 13], [-116, -246, 10]), FAIR[0], 5, FAIR[1]),
        sleeve([-40, -236], [-98, -236], robe, GOLD),
        lit(
          'M-138 -262C-134 -248 -122 -238 -110 -240C-102 -246 -100 -256 -104 -264C-112 -258 -126 -258 -138 -262Z',
          FAIR[0],
          4,
          FAIR[1],
        ),
        flame(-122, -278, ['#3F9BD8', '#D6F3FF']),
      ]),
      part(
        'arms',
        44,
        -238,
        lit(limb([80, -214, 13], [112, -206, 10]), FAR_FAIR, 5, FAIR[1]) +
          sleeve([42, -236], [98, -212], far(robe), far(GOLD)),
      ),
      ...held('arms', 116, -204, 13, staff, FAR_FAIR, 0.9),
    ],
  };
}

/** Upright and quiet under a wide straw hat; a lantern, and something growing in the open hand. */
export function healer({
  sash = '#4FA586',
  robe = '#FBF2E0',
  hat = '#E3BC72',
  hair = '#4A3B46',
  roots = '#2E2430',
} = {}): Figure {
  // Here the staff is on the left, so arms is the near arm and offArm, with the plant, the far
  // one; the signs in strike are the reverse of the mage's. The legs have joints but start at
  // -110, under a robe whose hem ends at about -50, so only the lower part shows. In the open hand
  // the pale oval comes before the plant and glows behind it. The plant's green is fixed and does
  // not follow sash, while the sleeves' edges, the hat's top and the robe's hem do.
  return {
    portrait: [2, -338, 112],
    strike: { arms: 16, weapon: -16, offArm: -38, body: -3 },
    parts: [
      shadow(105),
      part(
        'hair',
        0,
        -340,
        lit('M-46 -356C-58 -320 -58 -290 -46 -266L48 -266C60 -290 60 -320 50 -356Z', hair, 8, roots),
        { parent: 'head' },
      ),
      part(
        'leftLeg',
        -18,
        -110,
        leg([-18, -110], [-22, -66], [-24, -20], {
          cloth: robe,
          boot: '#B98A4E',
          wide: 15,
          toe: -1,
          trim: '',
        }),
      ),
      part(
        'rightLeg',
        18,
        -110,
        leg([18, -110], [22, -66], [22, -20], { cloth: far(robe), boot: far('#B98A4E'), wide: 15, trim: '' }),
      ),
      part('torso', 0, -190, [
        hemmed(
          'M-34 -190H36C46 -140 62 -96 70 -60C40 -48 20 -54 2 -52C-20 -50 -40 -48 -66 -60C-58 -96 -44 -140 -34 -190Z',
          robe,
          sash,
          16,
        ),
        lit(
          'M-40 -252C-20 -264 22 -264 42 -252C44 -228 42 -204 36 -184H-34C-42 -204 -42 -228 -40 -252Z',
          robe,
          10,
        ),
        path('M-28 -258L18 -200H38L-4 -262ZM30 -258L8 -230L-2 -242L14 -262Z', sash),
        lit('M-40 -204H42V-178H-40Z', sash, 8),
        lit('M-8 -180L-20 -116L-4 -122L4 -180Z', sash, 5),
        lit('M6 -180L14 -122L28 -130L16 -180Z', sash, 5),
      ]),
      head(
        4,
        -334,
        [
          neck(),
          face({ jaw: 'round', eyes: 'laughing', brow: -0.7, brows: hair, look: 0.3 }),
          lit(
            'M-54 30C-62 -10 -56 -40 -40 -50H44C60 -40 62 -10 54 30C50 6 46 -6 38 -14C20 -14 4 -22 0 -34C-6 -20 -24 -12 -40 -12C-46 -4 -50 10 -54 30Z',
            hair,
            8,
            roots,
          ),
          lit('M-114 -24C-84 -54 -40 -84 0 -104C40 -84 84 -54 114 -24C80 -8 -80 -8 -114 -24Z', hat, 22),
          stroke('M-8 -90L-58 -22M0 -90L-8 -16M8 -90L42 -18', dark(hat), 2.5),
          path('M-18 -93L0 -104L18 -93L12 -82Q0 -88 -12 -82Z', sash),
        ],
        4,
        1.12,
      ),
      part('offArm', 40, -232, [
        lit(limb([72, -206, 12], [104, -220, 9]), FAIR[0], 5, FAIR[1]),
        sleeve([38, -230], [94, -212], far(robe), far(sash)),
        lit('M94 -230C104 -238 124 -240 136 -234C132 -220 114 -210 100 -214Z', FAIR[0], 5, FAIR[1]),
        oval(116, -262, 38, 38, '#D6F7C4', 0.45),
        path(
          'M112 -232C114 -250 112 -256 104 -264C92 -264 86 -274 86 -284C102 -286 110 -276 114 -266C116 -280 126 -292 146 -292C146 -274 134 -262 118 -260C116 -250 117 -242 118 -232Z',
          '#4FA85C',
        ),
      ]),
      part(
        'arms',
        -38,
        -232,
        lit(limb([-74, -206, 12], [-98, -204, 10]), FAIR[0], 5, FAIR[1]) +
          sleeve([-36, -230], [-92, -208], robe, sash),
      ),
      ...held('arms', -106, -202, 0, lanternStaff, FAIR[0], 0.9),
    ],
  };
}

/** Crouched and ready to jump; masked, one dagger in front, one behind. */
export function assassin({ hood = '#3C4458', suit = '#5A6780', sash = '#D04A38' } = {}): Figure {
  // The rear arm and its dagger are listed before legs and torso, so the body covers the shoulder;
  // the front arm comes last. The crouch lies in the joints: hips at -126, with knees pushed out
  // to -82 and 86. What is named cape is a scarf in the sash's colour and, unlike the other capes,
  // is not marked as cloth. In the head the order matters: hood, a face shrunk to 0.94 to fit
  // inside it, the hood's shadow over the brow, and last the mask, which covers the place of the
  // hidden mouth.
  return {
    portrait: [28, -284, 100],
    strike: { arms: -62, offArm: -40, ...lunge(14) },
    parts: [
      shadow(150),
      part(
        'cape',
        -6,
        -250,
        lit(
          'M0 -262C-50 -276 -90 -250 -130 -262C-164 -272 -190 -256 -214 -232C-186 -236 -172 -226 -160 -214C-140 -226 -116 -218 -90 -214C-56 -210 -30 -224 6 -236Z',
          sash,
          8,
        ),
      ),
      part(
        'offArm',
        -26,
        -214,
        arm([-26, -214], [-84, -204], [-122, -176], { sleeve: suit, glove: hood, wide: 16, trim: sash }),
      ),
      ...held('offArm', -128, -172, -112, dagger, hood, 0.95),
      part(
        'leftLeg',
        -24,
        -126,
        leg([-24, -126], [-82, -98], [-122, -20], { cloth: hood, boot: suit, wide: 20, toe: -1, trim: sash }),
      ),
      part(
        'rightLeg',
        22,
        -126,
        leg([22, -126], [86, -106], [74, -20], { cloth: far(hood), boot: far(suit), wide: 21, trim: sash }),
      ),
      part('torso', 0, -150, [
        lit(
          'M-28 -222C-8 -240 44 -240 62 -218C56 -180 44 -150 40 -128C30 -108 -34 -104 -44 -118C-46 -150 -36 -190 -28 -222Z',
          suit,
          12,
        ),
        stroke('M-18 -202L34 -160', '#2A2230', 8),
        lit('M-44 -142L42 -150L40 -128L-45 -120Z', sash, 10),
        lit('M-20 -122L-34 -62L-8 -74L6 -52L18 -122Z', sash, 8),
      ]),
      head(
        32,
        -288,
        [
          lit(
            'M-60 44C-74 4 -72 -34 -58 -60L-92 -88C-62 -84 -34 -98 0 -96C44 -94 70 -60 64 -10C64 12 62 30 58 44C30 70 -30 70 -60 44Z',
            hood,
            10,
          ),
          put(
            2,
            2,
            face({ eye: '#F5B13D', eyes: 'keen', mouth: 'hidden', brow: 0.9, brows: '#2A2230', look: 0.9 }),
            0,
            0.94,
          ),
          path('M-50 -8C-44 -32 40 -46 52 -18L56 -42C40 -70 -40 -66 -52 -38Z', dark(hood)),
          lit('M-50 24C-20 16 30 16 54 22C52 48 26 62 4 64C-24 60 -46 48 -50 24Z', sash, 9),
        ],
        6,
        1.12,
      ),
      part(
        'arms',
        56,
        -212,
        arm([56, -212], [104, -196], [124, -166], {
          sleeve: far(suit),
          glove: far(hood),
          wide: 16,
          trim: sash,
        }),
      ),
      ...held('arms', 126, -160, 150, dagger, far(hood), 0.95),
    ],
  };
}

/** A wall of plate, no face at all; the lance couched under the arm. */
export function knight({ plate = '#A9BCC6', cape = '#3B6FA8', plume = '#C23A3A' } = {}): Figure {
  // One colour under the four names that leg and arm use, cloth and boot for the one, sleeve and
  // glove for the other, so the same object can be spread into both and a limb is metal from end
  // to end.
  const metal = (color: string) => ({ cloth: color, boot: color, sleeve: color, glove: color });
  // The left limbs take near and the right ones other. Keys written after the spread, such as wide
  // or trim, add to it or replace what it holds.
  const [near, other] = [metal(plate), metal(far(plate))];
  // The right shoulder plate; the left one is mirrored, with the sign for lit turned. The gold
  // line along its edge is not part of this outline: it is written out twice below with x negated,
  // so a new shape here needs both lines changed too.
  const pauldron = 'M40 -284C76 -302 116 -278 114 -236C94 -226 60 -230 46 -244Z';
  // The head has no face, neck or ears: a dark slit in the visor with two pale marks stands for
  // the eyes. The plume comes before the helmet, which hides its root. The gold knee discs are
  // joined to the text of their legs, at -41, -98 and 47, -98, within 2 of the knee joints, so
  // they move with the leg but must be shifted by hand if a knee changes. The skirt in the cape's
  // colour comes before the breastplate and tucks under it. The lance is held at -64, -166, beside
  // the hand's end at -70, -172.
  return {
    portrait: [0, -350, 108],
    strike: { arms: -14, weapon: 28, ...lunge(12) },
    parts: [
      shadow(145),
      part(
        'cape',
        0,
        -268,
        lit(
          'M-60 -270C-92 -200 -104 -110 -132 -24C-108 -32 -98 -12 -74 -16L60 -16C84 -8 96 -24 112 -30C104 -110 88 -200 60 -270Z',
          cape,
          16,
        ),
        { isCloth: true },
      ),
      part(
        'leftLeg',
        -28,
        -166,
        leg([-28, -166], [-40, -96], [-48, -22], { ...near, wide: 24, toe: -1 }) +
          lit(disc(-41, -98, 20), GOLD, 8),
      ),
      part(
        'rightLeg',
        28,
        -166,
        leg([28, -166], [46, -96], [50, -22], { ...other, wide: 24 }) + lit(disc(47, -98, 20), far(GOLD), 8),
      ),
      part('torso', 0, -190, [
        hemmed('M-50 -190H52L66 -124Q36 -104 4 -98Q-32 -104 -64 -124Z', cape, GOLD, 14),
        rhombus(4, -142, 36, GOLD),
        lit(
          'M-64 -268C-30 -284 34 -284 66 -268C72 -226 56 -204 52 -180H-50C-56 -204 -70 -226 -64 -268Z',
          plate,
          20,
        ),
        path('M4 -278L14 -196H-6Z', mix(plate, '#ffffff', 0.45)),
        path('M-51 -198H53V-180H-50Z', '#5F3A2A'),
      ]),
      part('offArm', 66, -248, [
        arm([66, -248], [108, -204], [86, -164], { ...other, wide: 21, trim: far(GOLD) }),
        put(84, -156, fist(far(plate)), 108, 1.1),
        lit(pauldron, far(plate), 10),
        stroke('M110 -238C92 -228 64 -232 48 -246', far(GOLD), 7),
      ]),
      head(
        4,
        -350,
        [
          lit(
            'M14 -84C-10 -134 -80 -150 -132 -114C-150 -98 -158 -70 -150 -44C-132 -70 -112 -64 -92 -70C-70 -78 -36 -72 -4 -60Z',
            plume,
            10,
          ),
          lit(
            'M-56 -20C-58 -62 -34 -88 2 -88C40 -88 60 -62 58 -20L56 40C44 62 26 70 4 74C-20 70 -42 62 -54 40Z',
            plate,
            14,
          ),
          shine('M-44 -46C-40 -60 -30 -72 -16 -77', plate, 6),
          lit('M-48 -10L10 -22L66 -10L58 40L12 72L-40 44Z', mix(plate, '#ffffff', 0.3), 14),
          path('M-42 -2L10 -12L60 -2L58 14L10 6L-41 14Z', '#1B2233'),
          path('M-26 0L-6 4L-8 9L-24 8ZM46 0L26 4L28 9L44 8Z', '#FFF5E3'),
          stroke('M24 26H44M24 35H42M24 44H36', '#4A5A6A', 4),
          path('M6 -90H16V-16H6Z', GOLD),
          path('M-56 -30Q4 -50 59 -30V-18Q4 -38 -56 -18Z', GOLD),
        ],
        0,
        1.08,
      ),
      part('arms', -66, -248, [
        arm([-66, -248], [-108, -206], [-70, -172], { ...near, wide: 21 }),
        mirrored(lit(pauldron, plate, -10)),
        shine('M-104 -250C-102 -266 -90 -278 -74 -282', plate, 6),
        stroke('M-110 -238C-92 -228 -64 -232 -48 -246', GOLD, 7),
      ]),
      ...held('arms', -64, -166, 60, lance, plate, 1.15),
    ],
  };
}
