/**
 * All stores and mediators under fixed names. It starts empty: whoever provides an entry adds its type where the
 * class stands, and start-up fills it in, so that features meet without importing each other.
 */
export interface GameMVC {}

export const GameMVC = {} as GameMVC;
