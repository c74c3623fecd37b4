/*
 * Turns a description of a person into SVG strings, either as a portrait or as the separate parts
 * of a standing figure. Heads are drawn around the middle of the face and bodies around the feet,
 * so the two need a shift before they can be joined. A portrait stacks back hair, collar and face,
 * then scales and clips them onto a coloured plate. The body parts share one coordinate system and
 * take their shades from the cloth and cape colours. Nothing is registered here; callers receive
 * text, and only the portrait counter keeps state.
 */
import { C, circle, gradient, mix, path, rarities, rect, rhombus } from '../../tools/art/svg.ts';

/** How somebody looks: colours, hair, clothes. */
export interface Look {
  hair: string;
  /**
   * Colours the hair behind the neck, the strands, the shaded side of a beard and, when no brow
   * colour is given, the brows.
   */
  hairDark: string;
  brow?: string;
  eye: string;
  skin?: string;
  /**
   * Has its own default and is not derived from skin, so a look that changes one should set the
   * other too. It colours the neck, the ears and the shadow on the face.
   */
  skinDark?: string;
  /**
   * The value 'hood' requires the hood colour to be set as well, since hairBehind darkens that
   * colour instead of using the hair. The type does not enforce this.
   */
  back: keyof typeof backs;
  front: keyof typeof fringes;
  cloth: string;
  /**
   * Also colours the gem on the belt in torso.
   */
  cape: string;
  band?: string;
  helm?: string;
  hood?: string;
  beard?: boolean;
  elf?: boolean;
  bun?: boolean;
  crown?: boolean;
  horns?: boolean;
  /**
   * Raises the outer ends of the brows and straightens the smile.
   */
  stern?: boolean;
}

/**
 * The keys are also the permitted values of Look.back, so a new shape added here can be used in a
 * look at once. The outlines share the face's origin.
 */
const backs = {
  long: 'M-54 -30C-66 20 -74 60 -62 104C-40 96 -20 92 0 92C20 92 40 96 62 104C74 60 66 20 54 -30Z',
  bob: 'M-56 -30C-66 10 -64 40 -52 52C-30 60 30 60 52 52C64 40 66 10 56 -30Z',
  short: 'M-50 -30C-56 0 -52 20 -44 28L44 28C52 20 56 0 50 -30Z',
  hood: 'M-62 -20C-76 30 -78 70 -70 100L70 100C78 70 76 30 62 -20C50 -96 -50 -96 -62 -20Z',
};

/** Outline of the hair over the forehead, and its strands. */
const fringes = {
  sweep: [
    'M-53 10C-66 -52 -30 -84 6 -80C44 -78 66 -44 53 10C50 -8 44 -20 36 -30C30 -16 14 -8 -6 -8C4 -14 8 -22 8 -30C-6 -14 -26 -10 -40 -10C-46 -4 -50 2 -53 10Z',
    'M6 -78C30 -70 44 -50 47 -18M-2 -76C16 -66 24 -48 14 -24M-14 -74C-34 -60 -44 -40 -44 -14',
  ],
  bangs: [
    'M-54 16C-66 -50 -36 -82 0 -82C36 -82 66 -50 54 16C50 0 46 -10 42 -16L32 -8L24 -20L12 -7L0 -20L-12 -7L-24 -20L-32 -8L-42 -16C-46 -10 -50 0 -54 16Z',
    'M-24 -22C-24 -44 -16 -62 -6 -74M0 -22C2 -44 4 -60 4 -74M24 -22C24 -44 18 -62 10 -74M-43 -18C-46 -40 -38 -58 -24 -70M43 -18C46 -40 38 -58 24 -70',
  ],
  part: [
    'M-54 22C-68 -50 -34 -82 0 -80C34 -82 68 -50 54 22C50 -6 34 -30 0 -48C-34 -30 -50 -6 -54 22Z',
    'M0 -78V-50M-10 -76C-34 -64 -46 -36 -49 -2M10 -76C34 -64 46 -36 49 -2',
  ],
  spiky: [
    'M-52 4C-66 -20 -62 -40 -70 -52C-54 -56 -50 -70 -46 -84C-32 -78 -18 -84 -4 -98C4 -86 20 -84 38 -90C40 -76 52 -66 68 -62C60 -44 64 -20 52 4C46 -14 40 -22 34 -28L22 -12L12 -30L-4 -12L-14 -30L-28 -12L-38 -26C-46 -16 -50 -6 -52 4Z',
    'M-14 -32C-14 -50 -10 -68 -4 -82M12 -32C14 -52 20 -66 30 -78M34 -30C42 -44 48 -52 56 -58M-38 -28C-42 -44 -42 -56 -42 -68',
  ],
  none: ['', ''],
};

/**
 * One eye is drawn at x 21 and mirrored for the other side. The white highlights stay outside the
 * mirrored groups: at -18 and 24 both sit 3 to the right of their eye's middle, as if lit from one
 * side. The brow's inner end stays at y -13, while a stern look lifts the outer end from -13 to
 * -18, so the brows slope down towards the nose.
 */
const eyes = (look: Look): string =>
  [-1, 1]
    .map(
      side =>
        `<g transform="scale(${side} 1)"><ellipse cx="21" cy="9" rx="8" ry="11" fill="#2A1A18"/><ellipse cx="21" cy="12" rx="6" ry="7" fill="${look.eye}"/>` +
        path('M10 2C15 -5 27 -5 33 3', 'none', 'stroke="#2A1A18" stroke-width="4.5" stroke-linecap="round"') +
        path(
          `M13 -13C18 -17 26 -17 31 -${look.stern ? 18 : 13}`,
          'none',
          `stroke="${look.brow ?? look.hairDark}" stroke-width="4.5" stroke-linecap="round"`,
        ) +
        '</g>',
    )
    .join('') +
  circle(-18, 5, 3.2, '#fff') +
  circle(24, 5, 3.2, '#fff');

/** The hair behind the neck; a figure's body comes between it and the face. */
export const hairBehind = (look: Look): string =>
  path(backs[look.back], look.back === 'hood' ? mix(look.hood!, '#000000', 0.35) : look.hairDark);

/** A head around its middle, about 110 wide. */
export function face(look: Look): string {
  const { hair, hairDark, skin = '#F6CFAE', skinDark = '#DFA583' } = look;
  let art = '';
  // The bun goes first so that the hair drawn later can cover its lower part.
  if (look.bun) art += circle(0, -82, 22, hairDark) + circle(-4, -86, 18, hair);
  art +=
    path('M-14 34H14V62L0 78L-14 62Z', skinDark) +
    path('M-14 40Q0 60 14 40V34H-14Z', '#000', 'opacity="0.12"');
  art += `<ellipse cx="-47" cy="6" rx="9" ry="12" fill="${skinDark}"/><ellipse cx="47" cy="6" rx="9" ry="12" fill="${skinDark}"/>`;
  if (look.elf) art += path('M-44 -4L-78 -22L-46 18ZM44 -4L78 -22L46 18Z', skin);
  // Horns come before the fringe, which then hides their roots.
  if (look.horns)
    art +=
      path('M-34 -56C-60 -62 -72 -84 -66 -108C-56 -92 -44 -84 -18 -76Z', '#E8DCC4') +
      path('M34 -56C60 -62 72 -84 66 -108C56 -92 44 -84 18 -76Z', '#C4B08C');
  art += path('M-48 -22C-50 14 -38 36 0 52C38 36 50 14 48 -22C46 -62 -46 -62 -48 -22Z', skin);
  // A darker shape over the right half alone gives the face its volume; most later parts shade the
  // same side.
  art += path(
    'M48 -22C50 14 38 36 0 52C22 34 34 14 32 -40C42 -36 47 -32 48 -22Z',
    skinDark,
    'opacity="0.38"',
  );
  art +=
    '<ellipse cx="-29" cy="24" rx="9" ry="5" fill="#E9795E" opacity="0.35"/><ellipse cx="29" cy="24" rx="9" ry="5" fill="#E9795E" opacity="0.35"/>';
  // The mouth's ends stay at y 33 and only the control point moves. The curve's middle lies
  // halfway to it: 35.5 for a smile, 32.5 for a stern look, which bends very slightly upwards.
  art +=
    eyes(look) +
    path(
      `M-6 33Q0 ${look.stern ? 32 : 38} 6 33`,
      'none',
      'stroke="#8A4633" stroke-width="3.5" stroke-linecap="round"',
    );
  // The beard covers the mouth just drawn, so a second, filled mouth is painted on top of it.
  if (look.beard)
    art +=
      path(
        'M-47 4C-46 40 -30 74 0 84C30 74 46 40 47 4C40 22 26 24 12 25C4 22 -4 22 -12 25C-26 24 -40 22 -47 4Z',
        hair,
      ) +
      path('M-12 33Q0 41 12 33Q0 36 -12 33Z', '#7A3B2B') +
      path('M47 4C46 40 30 74 0 84C20 66 34 44 40 16Z', hairDark, 'opacity="0.6"');
  const [fringe, strands] = fringes[look.front];
  // Strands and the white gloss belong to the fringe and are left out together with it.
  if (fringe)
    art +=
      path(fringe!, hair) +
      path(
        strands!,
        'none',
        `stroke="${hairDark}" stroke-width="2.5" stroke-linecap="round" opacity="0.75"`,
      ) +
      path('M-34 -48C-24 -66 -4 -70 14 -68C-4 -62 -20 -56 -30 -42Z', '#fff', 'opacity="0.28"');
  // Hood, crown, band and helm are independent tests, not alternatives. A look that sets several
  // gets them stacked in this order, with the helm on top, and all of them lie over the fringe.
  if (look.hood)
    art +=
      path(
        'M-62 100C-76 40 -74 -30 -50 -64C-24 -98 24 -98 50 -64C74 -30 76 40 62 100C58 60 60 20 50 -14C40 -52 -40 -52 -50 -14C-60 20 -58 60 -62 100Z',
        look.hood,
      ) + path('M-50 -14C-40 -52 40 -52 50 -14', 'none', `stroke="${C.amberLight}" stroke-width="4"`);
  if (look.crown)
    art +=
      path('M-36 -58L-42 -92L-20 -76L0 -102L20 -76L42 -92L36 -58Q0 -70 -36 -58Z', '#FFC94F') +
      path('M-36 -58Q0 -70 36 -58L35 -50Q0 -62 -35 -50Z', C.amberEdge) +
      circle(0, -76, 6, '#C23A3A');
  if (look.band)
    art += path('M-55 -30Q0 -70 55 -30L55 -21Q0 -60 -55 -21Z', look.band) + rhombus(0, -46, 26, '#FFE7A3');
  if (look.helm)
    art +=
      path(
        'M-56 14C-66 -60 -36 -92 0 -92C36 -92 66 -60 56 14L42 20C44 -10 38 -30 0 -32C-38 -30 -44 -10 -42 20Z',
        look.helm,
      ) +
      path('M0 -92C36 -92 66 -60 56 14L42 20C44 -10 38 -30 0 -32Z', '#000', 'opacity="0.16"') +
      path('M-7 -96H7L5 -26L0 -14L-5 -26Z', '#FFC94F');
  return art;
}

/**
 * Reaches 92 to either side and down to 130, more than a portrait shows, so no lower edge of the
 * clothes appears inside the plate.
 */
const collar = (color: string): string =>
  path('M-92 130C-92 84 -60 68 -26 60L0 74L26 60C60 68 92 84 92 130Z', color) +
  path('M26 60C60 68 92 84 92 130H40Z', mix(color, '#000000', 0.28)) +
  path('M-30 58L0 78L30 58L36 68L0 94L-36 68Z', '#FFC94F');

/**
 * Numbers the clip paths. Ids must differ when several portraits end up in one SVG document, or
 * one portrait could be cut by another's shape. The same look therefore yields different text on
 * each call.
 */
let clips = 0;

/** A square portrait of the given side on the plate of a quality. */
/** Head and collar, around the middle of the face. */
export const bust = (look: Look): string => hairBehind(look) + collar(look.cloth) + face(look);

/**
 * The scale maps 158 drawing units to the plate's side, with the face's middle at 55 percent of
 * the height. At size 158 that is y 86.9, so what shows runs from about 87 above the middle to 71
 * below it and 79 to each side; the clip cuts longer hair and the collar there. A rarity without
 * an entry fails when its colours are unpacked.
 */
export function portrait(look: Look, size: number, rarity = 4): string {
  const { plate, light } = rarities[rarity]!;
  const id = `portrait${++clips}`;
  const radius = size * 0.17;
  return (
    gradient(
      [
        [0, mix(plate, light, 0.55)],
        [1, plate],
      ],
      paint => rect(0, 0, size, size, radius, paint),
    ) +
    `<clipPath id="${id}">${rect(0, 0, size, size, radius, '#000')}</clipPath><g clip-path="url(#${id})">` +
    `<g transform="translate(${size / 2} ${size * 0.55}) scale(${size / 158})">${bust(look)}</g></g>`
  );
}

// ---- Whole figures: parts of a paper doll around their joints, feet at 0,0, about 470 high

/** Dark to light shades of a cloth, as the drawings below use them. */
const shades = (color: string) => ({
  light: mix(color, '#ffffff', 0.18),
  plain: color,
  dark: mix(color, '#000000', 0.28),
  deep: mix(color, '#000000', 0.42),
});

/**
 * The plain shade is laid over the dark base as a fold, with a light left edge and the deepest
 * shade on the right. The collar end lies at y -262, close below the torso's top at -276, and the
 * hem near the ground.
 */
export function cape(look: Look): string {
  const { light, plain, dark, deep } = shades(look.cape);
  return (
    path(
      'M-58 -262C-104 -214 -128 -110 -152 -26C-118 -34 -104 -8 -74 -10C-48 -12 -30 6 0 2C34 8 54 -14 82 -8C108 -4 122 -36 156 -24C134 -108 104 -214 58 -262Z',
      dark,
    ) +
    path(
      'M-58 -262C-104 -214 -128 -110 -152 -26C-138 -30 -128 -28 -118 -22C-100 -110 -84 -190 -48 -250Z',
      light,
    ) +
    path('M-84 -180C-96 -110 -92 -60 -86 -10C-80 -9 -76 -10 -70 -10C-76 -70 -74 -120 -66 -180Z', plain) +
    path('M58 -262C104 -214 134 -108 156 -24C138 -30 128 -26 118 -20C108 -100 90 -190 50 -250Z', deep)
  );
}

/** The left leg; its hip is at 30,-150. */
export function leg(look: Look, right: boolean): string {
  // The flag swaps the lighter boot for the plain shade, so that one leg appears further from the
  // light. It does not mirror or move the drawing, which stays at positive x for both values.
  const { light, plain } = shades(look.cloth);
  return (
    path('M12 -150H50C54 -110 50 -80 48 -44H18C14 -90 10 -120 12 -150Z', '#33424B') +
    path('M14 -74H52C54 -50 54 -30 56 -14C66 -8 70 0 66 6H14C12 -30 12 -50 14 -74Z', right ? plain : light) +
    path(
      'M38 -74H52C54 -50 54 -30 56 -14C66 -8 70 0 66 6H46C48 -30 44 -50 38 -74Z',
      '#0B2A33',
      'opacity="0.28"',
    ) +
    path('M10 -80H55V-66H10Z', '#F2BE57') +
    path('M40 -80H55V-66H40Z', C.amberEdge) +
    path('M24 -64L34 -50L44 -64Z', '#FFD98A')
  );
}

/**
 * Skirt, hem and hip plates come first, then the chest, then the belt. The skirt starts at -190
 * and the chest ends at -186, so the belt from -196 to -180 covers the seam. The collar comes last
 * to lie over the chest.
 */
export function torso(look: Look): string {
  const { light, plain, dark, deep } = shades(look.cloth);
  return (
    path(
      'M-40 -190H40C50 -160 62 -130 70 -104C54 -100 44 -98 34 -92L20 -104L0 -86L-20 -104L-34 -92C-44 -98 -54 -100 -70 -104C-62 -130 -50 -160 -40 -190Z',
      '#F5E9D2',
    ) +
    path('M14 -190H40C50 -160 62 -130 70 -104C54 -100 44 -98 34 -92C32 -130 24 -160 14 -190Z', '#D4BE9B') +
    path(
      'M-70 -104C-54 -100 -44 -98 -34 -92L-20 -104L0 -86L20 -104L34 -92C44 -98 54 -100 70 -104L68 -112C52 -108 44 -106 34 -101L20 -113L0 -95L-20 -113L-34 -101C-44 -106 -52 -108 -68 -112Z',
      '#E0A23C',
    ) +
    path(
      'M-44 -186C-62 -170 -76 -148 -80 -126C-66 -122 -54 -122 -42 -126C-38 -146 -36 -166 -34 -186Z',
      light,
    ) +
    path('M44 -186C62 -170 76 -148 80 -126C66 -122 54 -122 42 -126C38 -146 36 -166 34 -186Z', deep) +
    path('M-46 -270H46C54 -236 46 -208 40 -186H-40C-46 -208 -54 -236 -46 -270Z', plain) +
    path('M6 -270H46C54 -236 46 -208 40 -186H12C22 -214 18 -244 6 -270Z', dark) +
    path(
      'M-38 -262C-44 -240 -40 -224 -36 -210',
      'none',
      'stroke="#fff" stroke-opacity="0.35" stroke-width="5" stroke-linecap="round"',
    ) +
    path('M-42 -196H42V-180H-42Z', '#8A5526') +
    path('M-13 -200H13V-176H-13Z', '#F2BE57') +
    rhombus(0, -188, 18, look.cape) +
    path('M-44 -270L0 -236L44 -270L34 -276H-34Z', '#F5E9D2') +
    path('M-44 -264L0 -228L44 -264L44 -270L0 -236L-44 -270Z', '#E0A23C')
  );
}

/**
 * Each weapon has a handle or shaft along x 0 that passes through y -200, where the hands of arms
 * meet; a new one must keep to that. Sword and brush end in a tip at y 12 and 22, while staff and
 * spear carry their heads at the upper end, above -270. The keys form the Weapon type.
 */
const weapons = {
  sword:
    path('M-15 -168H15L13 -14L0 12L-13 -14Z', '#E7F1F1') +
    path('M0 -168H15L13 -14L0 12Z', '#A9C3C8') +
    path(
      'M-52 -176C-40 -188 40 -188 52 -176C56 -166 50 -160 42 -162C24 -170 -24 -170 -42 -162C-50 -160 -56 -166 -52 -176Z',
      '#F2BE57',
    ) +
    path('M-6 -220H6V-182H-6Z', '#6B4A30') +
    circle(0, -226, 9, '#F2BE57'),
  staff:
    path('M-5 -286H5V10H-5Z', '#8A5526') +
    path('M1 -286H5V10H1Z', '#5F3A1A') +
    path('M-26 -300C-26 -330 26 -330 26 -300C26 -284 12 -276 0 -276C-12 -276 -26 -284 -26 -300Z', '#F2BE57') +
    path('M0 -334L18 -304L0 -280L-18 -304Z', '#8EDBFF') +
    path('M0 -334L18 -304L0 -280Z', '#3F9BD8'),
  axe:
    path('M-6 -250H6V8H-6Z', '#8A5526') +
    path('M6 -110C40 -130 62 -96 60 -60C58 -26 34 -10 6 -26Z', '#D5E2E4') +
    path('M-6 -110C-40 -130 -62 -96 -60 -60C-58 -26 -34 -10 -6 -26Z', '#A9C3C8') +
    circle(0, -254, 9, '#F2BE57'),
  brush:
    path('M-7 -330H7V-58H-7Z', '#D9B36C') +
    path('M1 -330H7V-58H1Z', '#B08A45') +
    path('M-8 -262H8V-256H-8ZM-8 -150H8V-144H-8Z', '#8A6A32') +
    path('M-12 -66H12V-50H-12Z', '#B5432F') +
    path('M-14 -50H14C22 -24 8 4 0 22C-8 4 -22 -24 -14 -50Z', '#F5E9D2') +
    path('M-16 -20H16C12 -2 6 10 0 22C-6 10 -12 -2 -16 -20Z', '#231A26'),
  spear:
    path('M-5 -300H5V10H-5Z', '#8A5526') +
    path('M0 -352L18 -304L0 -288L-18 -304Z', '#E7F1F1') +
    path('M0 -352L18 -304L0 -288Z', '#A9C3C8') +
    path('M-20 -290H20V-280H-20Z', '#F2BE57'),
};

export type Weapon = keyof typeof weapons;

/** Its point is down; the hands are at 0,-200. */
export const weaponArt = (weapon: Weapon): string => weapons[weapon];

/** Both arms; the shoulders are at 0,-244. */
export function arms(look: Look): string {
  const { light, plain } = shades(look.cloth);
  // One shoulder plate is drawn on the right and mirrored. Side -1 takes the lighter cloth, the
  // brighter trim and a stronger gleam, matching the light from the left.
  const shoulders = [-1, 1].map(
    side =>
      `<g transform="scale(${side} 1)">${path('M38 -278C66 -288 94 -272 96 -240C84 -232 62 -230 46 -238C36 -250 34 -266 38 -278Z', side < 0 ? light : plain)}` +
      path(
        'M96 -240C84 -232 62 -230 46 -238L44 -230C62 -220 88 -222 98 -232Z',
        side < 0 ? '#F2BE57' : C.amberEdge,
      ) +
      path(
        'M52 -272C66 -276 80 -270 86 -256',
        'none',
        `stroke="#fff" stroke-width="4" stroke-linecap="round" opacity="${side < 0 ? 0.5 : 0.2}"`,
      ) +
      '</g>',
  );
  // Sleeves come first, then forearms, hands and finally the shoulder plates, each hiding the ends
  // of what was drawn before. The hands overlap around 0,-200, so the arms have to be painted
  // after a weapon if the fingers are to close over its grip.
  return (
    path(
      'M-62 -250C-80 -226 -78 -208 -60 -200',
      'none',
      'stroke="#F5E9D2" stroke-width="27" stroke-linecap="round"',
    ) +
    path(
      'M62 -250C80 -226 78 -208 60 -200',
      'none',
      'stroke="#D4BE9B" stroke-width="27" stroke-linecap="round"',
    ) +
    path('M-64 -206L-14 -200', 'none', 'stroke="#8A6342" stroke-width="26" stroke-linecap="round"') +
    path('M64 -206L16 -196', 'none', 'stroke="#6B4A30" stroke-width="26" stroke-linecap="round"') +
    path(
      'M-22 -213C-6 -216 14 -214 15 -206C16 -196 8 -190 -8 -188C-22 -187 -28 -194 -28 -201C-28 -208 -26 -212 -22 -213Z',
      '#6B4A30',
    ) +
    path(
      'M22 -204C6 -206 -12 -202 -13 -194C-14 -184 -4 -180 10 -180C22 -180 28 -186 28 -192C28 -200 26 -203 22 -204Z',
      '#855D3C',
    ) +
    shoulders.join('')
  );
}
