/**
 * All stores and mediators under the names that `roster.ts` gives them; its list is also their type. Start-up fills
 * it in, so that features meet without importing each other.
 */
export interface GameMVC {}

export const GameMVC = {} as GameMVC;
