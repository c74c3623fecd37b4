/** Points from the field's middle to the plot's, and from the field's lower edge to the plot's lower corner. */
interface Place {
  readonly x: number;
  readonly bottom: number;
}

export const FIELD = { width: 2040, height: 1600 } as const;

/** Each has five rows of three plots. The last one lies the other way. */
export const beds = [
  { x: -816, bottom: 702, across: 100, up: 54 },
  { x: -477, bottom: 532, across: 100, up: 54 },
  { x: -137, bottom: 360, across: 100, up: 54 },
  { x: 204, bottom: 191, across: 100, up: 54 },
  { x: -571, bottom: 232, across: 102, up: -55 },
] as const;

const PLOTS = 15;

/** Where the plots lie, beginning with position 1. */
export const places: readonly Place[] = beds.flatMap(({ x, bottom, across, up }) =>
  Array.from({ length: PLOTS }, (_, index) => {
    const [row, column] = [Math.floor(index / 3), index % 3];
    return { x: x + across * (row + column), bottom: bottom + up * (row - column) };
  }),
);
