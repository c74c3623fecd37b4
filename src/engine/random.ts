/** Every random choice of the game comes from here, so that tests can decide it. */
export const random = {
  /** From 0 to below 1. */
  next: (): number => Math.random(),
  /** A whole number from `from` to `to`, both included. */
  int: (from: number, to: number): number => from + Math.floor(random.next() * (to - from + 1)),
  pick: <T>(items: readonly T[]): T => items[random.int(0, items.length - 1)]!,
};
