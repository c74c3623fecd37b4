/** Colours by a matrix of 4 rows of 5 numbers; the fifth is an offset of up to ±255. */
export class ColorMatrixFilter {
  /** Counts changes, so that a live filter is taken over. */
  version = 0;
  #matrix: readonly number[];

  constructor(matrix: readonly number[]) {
    this.#matrix = matrix;
  }

  get matrix(): readonly number[] {
    return this.#matrix;
  }

  set matrix(matrix: readonly number[]) {
    this.#matrix = matrix;
    this.version++;
  }
}

export class GlowFilter {
  constructor(
    readonly color = 0xffffff,
    readonly alpha = 1,
    readonly blurX = 6,
    readonly blurY = 6,
    readonly strength = 2,
    readonly quality = 1,
  ) {}
}

export type Filter = ColorMatrixFilter | GlowFilter;
