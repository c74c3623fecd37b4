/** What plays around a hero in exchange: at rest, put in, exchanged. */
export const REPLACEMENT_EFFECT = { QIAN: 1, FANGRU: 2, CHENGGONG: 3 } as const;
