/*
 * Builds figures out of SVG paths, each function returning one with a portrait frame, the angles
 * of its strike, and a list of parts. The origin lies on the ground between the feet and y grows
 * downwards, so heads have large negative heights. Parts are listed from back to front, and the
 * strike addresses them by name, so both the order and the names carry meaning. Colours come in as
 * parameters with defaults; `far` tints what is on the side turned away, and `dark` gives rims and
 * lines. Drawings that appear twice are built once around 0 0 and then placed.
 */
import { path, rhombus, stroke } from '../../tools/art/svg.ts';
import {
  BONE,
  CREAM,
  cuff,
  dark,
  disc,
  face,
  far,
  fist,
  GOLD,
  head,
  held,
  limb,
  lit,
  lunge,
  neck,
  oval,
  part,
  put,
  shadow,
  type Figure,
  type Point,
} from './figures.ts';
import { flame, pole, scythe } from './weapons.ts';

// Those who are not quite human.

/** Head low between the shoulders, forearms like clubs, one fist up as a guard. */
export function brawler({
  fur = '#6F86A0',
  mane = '#4C5F7C',
  pale = '#EFE4D0',
  trousers = '#E39A35',
  wrap = '#F0E0C2',
  sash = '#B5432F',
} = {}): Figure {
  // `toe` multiplies each sideways offset, so -1 gives the mirrored foot. For a left paw at -62
  // the sole runs from -40 to -104, and the claws stand at -74, -86 and -97. They are painted
  // after the foot to lie on top of it, and they keep the pale colour on both sides, because only
  // the foot gets a tinted one.
  const paw = (x: number, toe: 1 | -1, color: string) =>
    lit(
      `M${x - 22 * toe} 2C${x - 30 * toe} -18 ${x - 10 * toe} -34 ${x + 8 * toe} -30C${x + 30 * toe} -26 ${x + 42 * toe} -14 ${x + 42 * toe} 2Z`,
      color,
      7,
    ) + [12, 24, 35].map(d => path(`M${x + d * toe} 2l${6 * toe} -11l${4 * toe} 11Z`, pale)).join('');
  // One leg from the hip at `x` down to the paw. The knee goes 34 to the side of `toe`, and the
  // ankle comes back to 28: for the left hip at -34 that is -68 and then -62. The shin starts at
  // -88 while the thigh ends at -98; the wide end of the thigh closes this step, so a thinner knee
  // could show a gap. The wrap comes last, over the fur. `tint` is the identity for the near leg
  // and `far` for the other one.
  const hind = (x: number, toe: 1 | -1, tint: (color: string) => string) =>
    lit(limb([x, -146, 38], [x + 34 * toe, -98, 30]), tint(trousers), 12) +
    lit(limb([x + 34 * toe, -88, 20], [x + 18 * toe, -52, 16], [x + 28 * toe, -18, 17]), tint(fur), 7) +
    paw(x + 28 * toe, toe, tint(fur)) +
    cuff([x + 32 * toe, -98], [x + 20 * toe, -52], 0.3, 25, tint(wrap));
  // The tail and the legs lie behind the torso, and the near arm is last, in front of the head.
  // The tuft of mane at its end covers the shoulder, and because it belongs to the arm it goes
  // along with it. The numbers after a part's name are its joint, and they repeat the first point
  // of the limb: -88, -242 for the near arm. Change both together, or the arm no longer hangs from
  // its own shoulder. In the head the ears come first, so that the skull hides their roots.
  return {
    portrait: [18, -314, 116],
    strike: { arms: -84, offArm: 20, ...lunge(14) },
    parts: [
      shadow(160),
      part(
        'tail',
        -30,
        -150,
        lit(
          'M-20 -160C-70 -120 -110 -120 -136 -170C-150 -200 -180 -214 -206 -204C-190 -190 -196 -170 -200 -150C-196 -90 -130 -50 -70 -74C-40 -86 -20 -110 -10 -130Z',
          fur,
          12,
        ) +
          path(
            'M-206 -204C-190 -190 -196 -170 -200 -150L-186 -142L-176 -162L-162 -150L-152 -190C-166 -206 -186 -212 -206 -204Z',
            pale,
          ),
      ),
      part(
        'leftLeg',
        -34,
        -146,
        hind(-34, -1, color => color),
      ),
      part('rightLeg', 36, -146, hind(36, 1, far)),
      part('torso', 0, -190, [
        lit(
          'M-92 -262C-60 -306 50 -306 94 -260C104 -214 72 -180 56 -132H-50C-70 -180 -108 -214 -92 -262Z',
          fur,
          18,
        ),
        path(
          'M-34 -276C-20 -290 40 -290 58 -270L64 -236L48 -240L40 -210L24 -222L10 -190L-4 -218L-22 -206L-26 -236L-42 -232Z',
          pale,
        ),
        lit('M-60 -160Q0 -140 66 -162L58 -124Q0 -104 -52 -122Z', sash, 10),
        lit('M-44 -122L-60 -62L-34 -74L-22 -54L-14 -118Z', sash, 6),
      ]),
      part('offArm', 86, -244, [
        lit(limb([86, -244, 34], [146, -208, 26]), far(fur), 12),
        lit(limb([146, -208, 28], [134, -262, 25]), far(wrap), 9),
        stroke('M124 -226L168 -216M118 -246L162 -238', dark(wrap), 4),
        put(132, -292, fist(far(fur)), -8, 2),
      ]),
      head(
        26,
        -312,
        [
          lit('M-46 -34C-66 -70 -66 -96 -60 -116C-36 -106 -16 -90 -4 -66Z', fur, 7),
          path('M-42 -46C-54 -72 -54 -86 -52 -98C-38 -90 -26 -80 -18 -66Z', '#C98A7A'),
          lit('M22 -68C36 -92 52 -104 72 -110C74 -86 70 -56 54 -34Z', far(fur), 7),
          lit(
            'M-58 -10C-56 -56 -28 -78 6 -78C42 -78 62 -52 62 -16L88 16L64 20L72 44L42 42C30 60 8 66 -8 62C-24 60 -34 52 -42 42L-74 46L-60 22L-90 16Z',
            fur,
            12,
          ),
          path('M-12 -78L6 -52L20 -78L30 -74L12 -14L0 -14L-24 -72Z', mane),
          lit('M-22 18C-12 0 0 4 12 -6C28 2 46 0 54 16C64 32 52 58 20 60C-8 60 -30 40 -22 18Z', pale, 9),
          path('M-8 34Q20 42 46 30Q44 56 20 56Q-2 54 -8 34Z', '#5A2028'),
          path('M-4 36L4 38L3 48ZM30 37L41 32L38 46Z', '#fff'),
          path('M4 4C12 -4 26 -4 34 2C34 14 26 20 20 20C12 20 4 14 4 4Z', '#2A2230'),
          oval(14, 4, 4, 2.5, '#fff', 0.6),
          path('M-40 -16L-10 -4C-14 10 -36 8 -40 -16ZM52 -18L26 -6C30 8 48 6 52 -18Z', '#FFD75E'),
          oval(-20, -3, 4, 5, '#2A1A18'),
          oval(36, -5, 4, 5, '#2A1A18'),
          stroke('M-44 -22L-8 -8M56 -24L24 -10', '#2E3B52', 7),
        ],
        8,
        1.1,
      ),
      part('arms', -88, -242, [
        lit(limb([-88, -242, 38], [-142, -178, 29]), fur, 14),
        lit(limb([-142, -178, 31], [-120, -130, 27]), wrap, 9),
        stroke('M-166 -162L-122 -182M-156 -138L-108 -158', dark(wrap), 4),
        put(-108, -104, fist(fur), 66, 2),
        lit(
          'M-70 -282C-112 -286 -136 -250 -130 -214C-118 -222 -112 -220 -106 -208C-98 -220 -86 -222 -76 -212C-74 -226 -66 -232 -56 -234Z',
          mane,
          9,
        ),
      ]),
    ],
  };
}

/** All bones and rags, bent around the scythe that arches over its hood. */
export function reaper({ robe = '#46666A', rag = '#2C4146', glow = '#7CF2A8' } = {}): Figure {
  // Draws a chain of bones through the given joints, from the body outwards. At least two joints
  // are needed for a line to be seen.
  const bones = (...joints: readonly Point[]) => {
    // The joints -18 -150, -42 -84 and -36 -16 become `M-18 -150L-42 -84L-36 -16`. The same path
    // is used twice below.
    const d = `M${joints.map(joint => joint.join(' ')).join('L')}`;
    // A dark line of 13 lies under a light one of 8, which is moved 1.5 left and 1 up. On an
    // upright bone this leaves a rim of 1 on the left and 4 on the right, so the bone looks round.
    // The discs come last and hide the corners where two bones meet.
    return (
      stroke(d, dark(BONE), 13) +
      put(-1.5, -1, stroke(d, BONE, 8)) +
      joints.map(([x, y]) => lit(disc(x, y, 9), BONE, 4)).join('')
    );
  };
  // Three ribs, each 20 lower than the one before and 3 shorter at both ends: the first runs from
  // -26 to 38 and the last from -20 to 32. The middle point lies lower than the ends, so they sag.
  // They are painted after the spine and cross over it.
  const ribs = [0, 1, 2]
    .map(i =>
      stroke(`M${i * 3 - 26} ${i * 20 - 246}Q6 ${i * 20 - 230} ${38 - i * 3} ${i * 20 - 248}`, BONE, 8),
    )
    .join('');
  // The parents form a chain: the off hand hangs on the off arm, and that one on the arms, so a
  // turn of the arms takes both along and the hands stay near the scythe. The hand is a part of
  // its own because the off arm lies behind the head, while its fingers must close over the pole;
  // that is why it comes after `held`. Its place, 116 -270, lies beside the arm's last joint at
  // 114 -266. `held` gives a list, which has to be spread into the parts. In the eyes a faint,
  // larger oval lies under the bright one and makes it glow.
  return {
    portrait: [8, -338, 108],
    strike: { arms: -14, weapon: 62, offArm: 20, ...lunge(12) },
    parts: [
      shadow(105),
      part(
        'cape',
        -10,
        -280,
        lit(
          'M-40 -290C-84 -230 -96 -130 -120 -50L-92 -70L-80 -34L-56 -62L-38 -24L-16 -58L6 -28L26 -60L40 -280Z',
          rag,
          14,
        ),
        { isCloth: true },
      ),
      part(
        'leftLeg',
        -18,
        -150,
        bones([-18, -150], [-42, -84], [-36, -16]) + lit('M-30 -14H-46C-56 -8 -66 -4 -68 2H-26Z', BONE, 5),
      ),
      part(
        'rightLeg',
        18,
        -150,
        bones([18, -150], [40, -88], [28, -16]) + lit('M20 -14H36C46 -8 58 -4 62 2H18Z', far(BONE), 5),
      ),
      part('torso', 0, -190, [
        path(
          'M-34 -262C-14 -274 30 -274 46 -258C48 -220 36 -200 32 -182H-28C-32 -206 -42 -226 -34 -262Z',
          '#1F2E34',
        ),
        stroke('M6 -262V-176', BONE, 9),
        ribs,
        lit('M-36 -184H40L52 -116L34 -128L26 -88L8 -118L-8 -80L-22 -116L-44 -96Z', robe, 12),
        path('M-37 -190H41V-176H-38Z', '#8A6A3A'),
        lit('M48 -266C62 -230 54 -200 42 -180L28 -184C36 -210 38 -240 30 -264Z', far(robe), 6),
      ]),
      part(
        'offArm',
        46,
        -246,
        bones([46, -246], [90, -226], [114, -266]) +
          lit('M36 -264C62 -268 84 -248 98 -234L90 -208L80 -222L68 -198L58 -216L42 -212Z', far(robe), 8),
        { parent: 'arms' },
      ),
      head(
        12,
        -336,
        [
          lit(
            'M-62 60C-78 6 -72 -56 -38 -80C-10 -100 66 -90 62 -20C64 14 66 34 56 60C36 82 -36 84 -62 60Z',
            robe,
            12,
          ),
          path('M-48 50C-58 -10 -44 -56 6 -60C48 -58 60 -10 52 50C30 72 -28 74 -48 50Z', '#16222A'),
          lit(
            'M-38 -8C-42 -48 -18 -60 8 -60C38 -60 54 -42 50 -8C50 10 42 14 42 22L36 48C24 58 -2 58 -12 48L-16 24C-30 18 -36 8 -38 -8Z',
            BONE,
            9,
          ),
          path(
            'M-30 -8C-22 -22 0 -14 4 -2C0 16 -26 18 -30 -8ZM48 -10C38 -22 20 -14 16 -2C20 16 44 16 48 -10ZM10 10L16 22H4Z',
            '#16222A',
          ),
          oval(-11, 0, 14, 12, glow, 0.3),
          oval(-10, 0, 6.5, 6.5, glow),
          oval(32, -1, 13, 12, glow, 0.3),
          oval(32, -1, 6, 6.5, glow),
          stroke('M-8 34Q14 40 38 32M2 30V42M14 32V44M26 30V42', '#5A5248', 3),
        ],
        8,
        1.08,
      ),
      part('arms', -34, -244, [
        bones([-34, -244], [-20, -190], [62, -180], [104, -186]),
        lit(
          'M-30 -266C-56 -264 -64 -236 -56 -208L-40 -220L-34 -176L-14 -198L0 -172L8 -200C-6 -216 -14 -240 -16 -264Z',
          robe,
          8,
        ),
      ]),
      ...held('arms', 110, -186, 4, scythe, BONE, 0.85),
      part('offHand', 116, -270, put(116, -270, fist(far(BONE)), 4, 0.85), { parent: 'offArm' }),
    ],
  };
}

/** Hovers above its shadow, one knee up, wings spread, fire on the claw. */
export function demon({
  skin = '#C9504E',
  blood = '#8A2A40',
  wing = '#6A2F58',
  hair = '#40243E',
  pelt = '#5E3850',
  horn = '#EAD9B8',
} = {}): Figure {
  // One wing with its root at 0 0, reaching up and to the left. `put` brings the root to the
  // shoulder: -30 -280 for the near wing and 34 -280 for the other, which is a little smaller and
  // mirrored by the negative factor. A root away from 0 0 would tear the wing from the back.
  const spread =
    lit(
      'M0 0C-24 -90 -86 -150 -176 -166C-160 -132 -162 -104 -182 -70C-154 -78 -134 -66 -126 -36C-104 -54 -80 -44 -72 -14C-52 -30 -28 -24 -10 10Z',
      wing,
      10,
    ) +
    stroke('M-12 -10C-50 -60 -110 -88 -170 -74M-14 -10C-50 -44 -90 -60 -122 -42', dark(wing), 5) +
    path('M-168 -160L-198 -186L-186 -146Z', horn);
  // A palm around 0 0 with three talons that point up. The off hand is turned by 16, so its talons
  // stay up beneath the flame, while 196 points those of the near hand down. Only the outline is
  // shared, since each hand is shaded with its own tone of skin.
  const claw = 'M-17 4L-27 -24L-10 -10L-4 -32L6 -12L22 -26L14 8C8 22 -12 22 -17 4Z';
  // A leg with one joint more than a human one. Each point gets its thickness added, from 26 at
  // the hip to 11 at the hoof. In the left leg x goes from -20 to -44, back to -26 and out to -44,
  // and this zigzag makes it the leg of a goat. The hoof is painted last to cover the open end. It
  // reaches 28 below its point, so the soles end at -26 and -66, above the ground at 0.
  const goat = (hip: Point, knee: Point, hock: Point, hoof: Point, tint: (color: string) => string) =>
    lit(limb([...hip, 26], [...knee, 20]), tint(pelt), 9) +
    lit(limb([...knee, 18], [...hock, 12], [...hoof, 11]), tint(pelt), 6) +
    put(...hoof, lit('M-13 -6H12L26 22L22 28H-14Z', '#2E1C2C', 8));
  // Drawn in the coordinates of the whole figure, so it is used without `put`. It closes the list
  // of the near arm, where it covers the seam at the shoulder and follows the arm.
  const pauldron = lit('M-36 -304C-70 -322 -104 -300 -102 -262L-84 -276L-66 -258L-40 -268Z', GOLD, 8);
  // Both wings and the tail come before the legs and the torso and stay behind the body. The wings
  // strike by opposite angles, -18 and 18, as they are mirror images. The flame is a member of the
  // off arm and moves with the claw that carries it. The face is asked for a hidden mouth because
  // the open one with its fangs is painted over it afterwards, and the hair follows after the face
  // so that it can fall over the brow.
  return {
    portrait: [8, -378, 112],
    strike: { arms: -100, offArm: 14, body: 10, wing: -18, offWing: 18 },
    parts: [
      shadow(80),
      part('offWing', 34, -280, put(34, -280, spread, 6, 0.92, -0.92)),
      part('wing', -30, -280, put(-30, -280, spread, -4)),
      part(
        'tail',
        -6,
        -190,
        stroke('M-6 -190C-60 -150 -60 -100 -104 -96C-134 -94 -146 -116 -140 -136', blood, 10) +
          path('M-140 -170L-162 -130L-140 -138L-120 -128Z', blood),
      ),
      part(
        'leftLeg',
        -20,
        -196,
        goat([-20, -196], [-44, -134], [-26, -92], [-44, -54], color => color),
      ),
      part('rightLeg', 22, -196, goat([22, -196], [76, -172], [60, -128], [50, -94], far)),
      part('torso', 0, -220, [
        lit(
          'M-58 -288C-30 -304 40 -304 64 -286C70 -256 44 -232 36 -194H-30C-38 -232 -66 -256 -58 -288Z',
          skin,
          12,
          blood,
        ),
        stroke('M-36 -262Q-16 -246 4 -256Q24 -246 44 -264M4 -232V-214', blood, 4),
        lit('M-34 -206H40L44 -180L22 -172L6 -118L-10 -170L-36 -178Z', GOLD, 8),
        path('M-14 -198H20L5 -134Z', blood),
      ]),
      part('offArm', 62, -270, [
        lit(limb([62, -270, 20], [106, -238, 16], [142, -264, 13]), far(skin), 8, blood),
        cuff([106, -238], [142, -264], 0.45, 18, far(GOLD), 16),
        put(152, -276, lit(claw, far(skin), 5, blood), 16),
        flame(154, -320, ['#F0642D', '#FFD27A']),
      ]),
      head(
        10,
        -372,
        [
          lit('M-34 -50C-70 -54 -92 -86 -74 -134C-66 -108 -48 -92 -12 -84Z', horn, 7),
          lit('M36 -50C72 -54 96 -86 80 -136C70 -108 52 -92 16 -84Z', far(horn), 7),
          path('M-40 0L-80 -14L-44 26ZM46 0L78 -16L50 26Z', blood),
          neck([skin, blood]),
          face({
            skin: [skin, blood],
            eye: '#FFD75E',
            eyes: 'ember',
            mouth: 'hidden',
            brow: 1.2,
            brows: '#2A1226',
            look: 0.7,
            blush: 0,
          }),
          path('M-10 32Q8 40 26 28Q22 47 8 47Q-4 46 -10 32Z', '#3A1020'),
          path('M-5 34L2 36L0 44ZM14 35L21 32L19 42Z', '#fff'),
          lit(
            'M-52 8C-64 -44 -36 -84 6 -84C42 -82 64 -46 54 10C50 -12 44 -22 34 -32L13 -4L0 -34C-20 -34 -40 -26 -52 8Z',
            hair,
            8,
          ),
          path('M-3 49L6 78L16 49Q6 54 -3 49Z', hair),
        ],
        4,
        1.06,
      ),
      part('arms', -56, -270, [
        lit(limb([-56, -270, 21], [-104, -226, 16], [-126, -180, 13]), skin, 8, blood),
        cuff([-104, -226], [-126, -180], 0.45, 18, GOLD, 16),
        put(-130, -166, lit(claw, skin, 5, blood), 196),
        pauldron,
      ]),
    ],
  };
}

/** The boss: a gatehouse that got up. Three heroes broad, its head below its shoulders, a pine for a club. */
export function gateGiant({
  stone = '#A89F8E',
  light = '#C4BAA5',
  moss = '#7DA259',
  glow = '#FFC55C',
} = {}): Figure {
  // Fixes the rim to a darker tone of the same colour, so a tinted stone gets a matching edge.
  // Small pieces pass a smaller depth, the wide torso a larger one.
  const rock = (d: string, color = stone, depth = 22) => lit(d, color, depth, dark(color));
  // One storey of branches, with `w` as half of its width. The second path darkens the right half
  // from the tip down, along the same corners. The tip lies at `y` - 170 and the ragged hem
  // between `y` - 50 and `y` - 32: for -44 that is a tip at -214 and a hem that comes down to -76.
  const tier = (y: number, w: number) =>
    path(
      `M${-w} ${y - 40}L0 ${y - 170}L${w} ${y - 40}L${w * 0.4} ${y - 50}L0 ${y - 32}L${-w * 0.4} ${y - 50}Z`,
      '#3F8068',
    ) + path(`M${w} ${y - 40}L0 ${y - 170}V${y - 32}L${w * 0.4} ${y - 50}Z`, '#2A5F54');
  // The trunk comes first and the storeys follow from the bottom up, so each covers the tip of the
  // one below: the second hem reaches down to -150, well under the first tip at -214. The point 0
  // 0, which `held` puts into the fist, is on the bare trunk below the branches. Moving the lowest
  // storey down would put needles into the hand.
  const pine = put(0, 0, pole(-48, 46, '#7A5233'), 0, 2.4) + tier(-44, 100) + tier(-118, 84) + tier(-190, 64);
  // The far arm and the club come before the legs and the torso, so the club swings behind the
  // body. The gate is made of three arches laid on each other, with radii of 62, 48 and 32 from
  // dark stone to the brightest fire; the bars come after them, or the fire would hide them. The
  // little tower on the shoulder belongs to the near arm and goes where it goes. The near arm is
  // painted last and overlaps both torso and head.
  return {
    portrait: [34, -478, 150],
    strike: { offArm: 16, offWeapon: 64, ...lunge(6) },
    parts: [
      shadow(330, -30),
      part(
        'offArm',
        180,
        -400,
        rock(limb([180, -400, 62], [286, -330, 46]), far(stone)) +
          rock(limb([290, -336, 50], [318, -262, 48]), far(light)),
      ),
      ...held('offArm', 318, -238, 14, pine, far(light), 3.1),
      part(
        'leftLeg',
        -80,
        -170,
        rock('M-140 -180L-30 -180L-34 -80L-20 0H-168L-150 -70Z') +
          path('M-150 -70L-34 -80L-33 -66L-154 -54Z', dark(stone)),
      ),
      part(
        'rightLeg',
        80,
        -170,
        rock('M24 -180H134L146 -74L172 0H22L34 -80Z', far(stone)) +
          path('M146 -74L34 -80L33 -66L150 -60Z', dark(far(stone))),
      ),
      part('torso', 0, -190, [
        rock('M-214 -430L-140 -508L120 -516L212 -440L188 -300L134 -150L-120 -146L-184 -290Z', stone, 34),
        path('M-214 -430L-140 -508L120 -516L60 -470L-110 -456L-184 -290Z', light),
        path('M-60 -186V-300A62 62 0 0 1 64 -300V-186Z', dark(stone)),
        path('M-46 -186V-298A48 48 0 0 1 50 -298V-186Z', '#E8852E'),
        path('M-30 -186V-270A32 32 0 0 1 34 -270V-186Z', glow),
        stroke('M-22 -336V-188M2 -344V-188M26 -336V-188M-44 -280H48M-44 -232H48', '#3A2E33', 8),
        rhombus(-112, -330, 52, glow),
        rhombus(122, -336, 52, '#E8A33F'),
      ]),
      head(
        30,
        -470,
        [
          path('M-64 20L-50 -56L-10 -78L44 -74L74 -40L72 30L30 58L-36 54Z', dark(light)),
          path('M-64 20L-50 -56L-10 -78L44 -74L40 -30L50 26L30 58L-36 54Z', light),
          path('M-58 -14L10 -4L74 -18L72 -34L10 -22L-54 -34Z', dark(stone)),
          path('M-40 -8L-4 -2L-8 14L-34 10ZM62 -12L24 -2L28 14L56 8Z', '#2B2630'),
          path('M-34 -4L-8 0L-10 10L-30 7ZM57 -8L28 0L31 10L53 5Z', glow),
          path('M-30 34L10 28L54 32L48 44L10 40L-26 46Z', '#2B2630'),
          path('M-16 44L-12 24L-2 42ZM34 42L40 22L46 42Z', BONE),
          path('M-52 -52L-10 -80L46 -76L70 -48L44 -58L30 -46L8 -60L-14 -44L-30 -56Z', moss),
        ],
        0,
        1.15,
      ),
      part('arms', -196, -396, [
        rock(limb([-196, -396, 74], [-286, -270, 52])),
        rock(limb([-288, -262, 58], [-262, -110, 66]), light),
        path('M-346 -214L-230 -232L-226 -210L-344 -190Z', '#6B4A30'),
        rhombus(-286, -211, 44, glow),
        rock('M-336 -110L-300 -136H-210L-178 -104L-176 -24L-204 4H-316L-344 -30Z', light, 20),
        stroke('M-304 0V-50M-268 0V-54M-232 0V-50', dark(stone), 7),
        rock('M-280 -420L-240 -486L-150 -496L-102 -440L-120 -384L-250 -368Z', stone, 20),
        path('M-226 -470V-560H-154V-470Z', '#F0E2C6'),
        path('M-184 -470V-560H-154V-470Z', '#C4AC88'),
        path('M-214 -538H-198V-508H-214Z', '#E8852E'),
        path('M-240 -556L-190 -640L-140 -556Z', '#C9553A'),
        path('M-190 -640L-140 -556H-180Z', '#8F3A30'),
        path(
          'M-280 -420L-240 -486L-150 -496L-102 -440L-130 -452L-150 -430L-184 -452L-214 -426L-244 -444Z',
          moss,
        ),
      ]),
    ],
  };
}

/** The small one: half of it is head. It hugs what it has stolen. */
export function whelp({ scales = '#3FA39A', shade = '#23696F', wing = '#E8793A' } = {}): Figure {
  // Four ovals around 0 0, each on top of the one before: dark rim, iris, pupil and highlight. The
  // iris sits lower than the rim, which leaves 7 of dark above it and 1 below, like a heavy upper
  // lid. The head uses it twice, at 1.35 for the near eye and 1.2 for the far one, which makes the
  // head seem slightly turned.
  const eye =
    oval(0, 4, 11, 14, '#2A1A18') +
    oval(0, 7, 8.5, 10, '#F5B13D') +
    oval(1, 6, 3.5, 7, '#2A1A18') +
    oval(-4, -1, 4, 4, '#fff');
  // The part `arms` holds both arms and the round golden thing between them, so they cannot come
  // apart when it moves. The gold is painted first and the arms over it, which makes them close
  // around it. The strike uses the body, the head and the tail and gives no angle to the arms, so
  // the grip stays. The wing is drawn from 0 0 and placed at -26 -104, the same point that is
  // given as its joint; the two have to stay equal.
  return {
    portrait: [8, -152, 92],
    strike: { body: 12, head: -14, tail: 14 },
    parts: [
      shadow(78),
      part(
        'tail',
        -30,
        -40,
        lit(
          'M-20 -60C-60 -10 -110 -10 -116 -52C-120 -72 -134 -78 -146 -72C-142 -28 -112 14 -50 4L10 -10Z',
          scales,
          7,
          shade,
        ) + path('M-146 -72L-166 -92L-134 -100L-112 -66Z', wing),
      ),
      part(
        'wing',
        -26,
        -104,
        put(
          -26,
          -104,
          lit(
            'M0 0C-14 -34 -44 -56 -84 -54C-74 -42 -74 -30 -80 -16C-64 -18 -54 -12 -50 2C-38 -6 -22 -4 -10 14Z',
            wing,
            6,
          ),
        ),
      ),
      part('leftLeg', -26, -30, lit('M-50 2C-62 -22 -44 -46 -22 -42C0 -38 0 -12 -4 2Z', scales, 6, shade)),
      part('rightLeg', 26, -30, lit('M8 2C4 -16 12 -40 32 -38C52 -36 62 -14 58 2Z', far(scales), 6, shade)),
      part(
        'torso',
        0,
        -70,
        lit(
          'M-40 -30C-52 -80 -34 -128 2 -128C40 -128 52 -80 42 -30C34 -4 -30 -4 -40 -30Z',
          scales,
          9,
          shade,
        ) +
          lit('M-16 -30C-24 -70 -12 -112 10 -112C34 -112 42 -70 34 -30C26 -12 -8 -12 -16 -30Z', '#F7D58C', 7),
      ),
      head(
        8,
        -150,
        [
          lit('M-30 -52C-52 -60 -62 -78 -58 -100C-44 -88 -26 -84 -8 -70Z', CREAM, 5),
          lit('M28 -58C40 -72 56 -80 74 -80C70 -62 60 -46 46 -38Z', far(CREAM), 5),
          path('M-50 -20L-86 -30L-70 -8L-88 10L-50 14Z', wing),
          lit(
            'M-56 -8C-56 -52 -26 -70 6 -70C42 -70 62 -44 62 -14C76 -6 82 12 76 28C64 52 28 54 4 52C-32 50 -56 30 -56 -8Z',
            scales,
            9,
            shade,
          ),
          put(-16, -8, eye, 0, 1.35),
          put(40, -8, eye, 0, 1.2),
          oval(-34, 22, 10, 6, '#F08A6A', 0.7),
          oval(58, 4, 2.5, 2.5, shade),
          oval(69, 4, 2, 2.5, shade),
          path('M-10 22Q30 36 68 16Q64 46 30 46Q-2 44 -10 22Z', '#6E2B33'),
          path('M8 38Q28 28 50 36Q42 46 28 46Q14 46 8 38Z', '#E97F6E'),
          path('M2 26L12 29L8 36ZM54 24L62 20L60 31Z', '#fff'),
        ],
        -6,
        0.95,
      ),
      part('arms', 0, -70, [
        lit(disc(22, -58, 29), '#FFC94F', 8, '#B56C14'),
        oval(20, -58, 19, 19, '#EFA22C'),
        rhombus(20, -58, 30, '#FFE7A3'),
        lit(limb([-32, -92, 12], [-28, -60, 11], [0, -50, 10]), scales, 5, shade),
        lit(limb([44, -88, 11], [56, -66, 10], [46, -50, 10]), far(scales), 5, shade),
      ]),
    ],
  };
}
