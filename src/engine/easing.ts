export type Easing = (progress: number) => number;

const BACK = 1.70158;

const bounceOut: Easing = t => {
  const n = 7.5625;
  if (t < 1 / 2.75) return n * t * t;
  if (t < 2 / 2.75) return n * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return n * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return n * (t - 2.625 / 2.75) ** 2 + 0.984375;
};

export const Ease = {
  linear: t => t,
  sineIn: t => 1 - Math.cos((t * Math.PI) / 2),
  sineOut: t => Math.sin((t * Math.PI) / 2),
  sineInOut: t => (1 - Math.cos(Math.PI * t)) / 2,
  quadIn: t => t * t,
  quadOut: t => t * (2 - t),
  cubicIn: t => t ** 3,
  cubicOut: t => 1 - (1 - t) ** 3,
  quartIn: t => t ** 4,
  backIn: t => t * t * ((BACK + 1) * t - BACK),
  backOut: t => 1 + (t - 1) ** 2 * ((BACK + 1) * (t - 1) + BACK),
  backInOut: t => {
    const s = BACK * 1.525;
    const u = 2 * t;
    return u < 1 ? (u * u * ((s + 1) * u - s)) / 2 : ((u - 2) ** 2 * ((s + 1) * (u - 2) + s) + 2) / 2;
  },
  elasticOut: t =>
    t === 0 || t === 1 ? t : 2 ** (-10 * t) * Math.sin(((t - 0.075) * 2 * Math.PI) / 0.3) + 1,
  bounceOut,
  circIn: t => 1 - Math.sqrt(1 - t * t),
  circOut: t => Math.sqrt(1 - (t - 1) ** 2),
} satisfies Record<string, Easing>;

export type EaseName = keyof typeof Ease;
