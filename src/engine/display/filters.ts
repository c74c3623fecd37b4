/** Colours by a matrix of 4 rows of 5 numbers; the fifth is an offset of up to ±255. It can change at any time. */
export class ColorMatrixFilter {
  constructor(public matrix: readonly number[]) {}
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
