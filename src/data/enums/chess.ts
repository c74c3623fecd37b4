/** Auto-chess room state. */
export const EWchessRoomStatus = {
  ToMatch: 1,
  Matching: 2,
  Matched: 3,
  Handle: 4,
  Battle: 5,
  ChickenDinner: 6,
} as const;
/**
 * Union of 1 to 6 read from the values above, widened by any addition.
 */
export type EWchessRoomStatus = (typeof EWchessRoomStatus)[keyof typeof EWchessRoomStatus];
