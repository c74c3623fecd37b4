/** Tables name a figure by its hero or by itself. */
export const figureOf = (model: number | string) =>
  Number(model) ? { code: Number(model) } : { model: String(model) };

/** Presents what has nobody of its own. */
export const HOSTESS = 'hero_009_01';
