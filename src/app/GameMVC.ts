/**
 * All stores and mediators under fixed names. It starts empty: whoever provides an entry adds its type where the
 * class stands, and start-up fills it in, so that features meet without importing each other.
 */
export interface GameMVC {
  // Asked for by shared layers; absent until their features are there.
  guildFarmPy?: { Buy(shopType: number, id: number, num: number, grid?: number): void };
}

export const GameMVC = {} as GameMVC;
