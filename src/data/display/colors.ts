/**
 * The palette, by the names that skins, the drawn pictures and the code use. Ink surrounds paper; amber marks
 * the one thing to do next.
 */
export const colors = {
  ink950: 0x0b1a21,
  ink900: 0x12262f,
  ink800: 0x1b3843,
  ink700: 0x264c59,
  ink600: 0x3b6b78,
  card: 0xfffaf0,
  paper: 0xf8eedc,
  well: 0xeddfc5,
  line: 0xd5bf9b,
  text: 0x38271b,
  textSecond: 0x6b5340,
  textFaint: 0x937b5c,
  onInk: 0xfff5e3,
  onInkSecond: 0xb7cbcd,
  amber: 0xf5b13d,
  amberLight: 0xffd27a,
  amberEdge: 0xc9791b,
  amberText: 0x452207,
  teal: 0x347d88,
  tealDark: 0x266975,
  tealEdge: 0x1a535e,
  disabledText: 0x5b5247,
  success: 0x28703f,
  successOnInk: 0x86dd9b,
  danger: 0xb5321f,
  dangerOnInk: 0xff9c86,
  dot: 0xe5402b,
  badge: 0xcf3320,
  outline: 0x1d1510,
  white: 0xffffff,
} as const;

/** Plate, light and dark tone of each quality, from grey to gold. */
export const rarities = [
  { plate: 0x7c878c, light: 0xa9b3b6, dark: 0x525c61 },
  { plate: 0x3f8f57, light: 0x7cc48a, dark: 0x24613a },
  { plate: 0x3679bd, light: 0x78b4ea, dark: 0x1f4f85 },
  { plate: 0x7e55be, light: 0xc2a3f0, dark: 0x533389 },
  { plate: 0xcf6a20, light: 0xf7b068, dark: 0x97470f },
  { plate: 0xc23a3a, light: 0xf5978d, dark: 0x861f26 },
  { plate: 0x2b3340, light: 0xf0c461, dark: 0x8a5a16 },
] as const;

/**
 * For the names of things, by quality from 1 to 7. The bright colours that broadcasts use can't be read on paper.
 */
export const toneOnPaper = (quality: number): number => rarities[quality - 1]?.dark ?? colors.text;

/** The same on ink. */
export const toneOnInk = (quality: number): number => rarities[quality - 1]?.light ?? colors.onInk;
