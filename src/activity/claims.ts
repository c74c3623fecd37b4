import type { gameDef } from '../gen/messages.ts';

/** A reply or a push that may bring an activity's state and something for the player. */
export interface News {
  info?: unknown;
  clientReward?: gameDef.SClientReward;
}

/** How the answer to a claim is seen. */
export interface Showing<Answer = News> {
  /**
   * Plays what was drawn: the new state and the reward are told when it has ended, or has failed. With true it has shown
   * the reward itself.
   */
  play?: (reply: Answer) => unknown;
  /** The player has closed the reward. */
  closed?: () => void;
}
