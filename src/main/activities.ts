import { GameMVC } from '../app/GameMVC.ts';
import { serverTime } from '../data/calendar.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';

/** What the main screen asks about activities. What is not known is not open. */
export const isOpen = (code: number): boolean => GameMVC.activityPy.isOpen(code);
export const recordOf = (code: number) => GameMVC.activityPy.allActivityData[code];
/** It still has something for the player. */
export const hasOffer = (code: number): boolean => GameMVC.activityPy.hasOffer(code);

/** Not done, as far as the server has told. */
export const isOperationDue = (operation: number): boolean =>
  !GameMVC.activityPy.platform.operationHasExec(operation);

export const showActivity = (code: number, params?: object): void =>
  GameMVC.activityMed.showViewByCode(code, params);

export const isActivityUnlocked = (code: number): boolean =>
  Utils.UnlockMgr.isUnlocked(MODULE.Activity + code);

/** Seconds until an activity ends, or its present round; none or less: that is not known, or it has ended. */
export const timeLeft = (code: number): number => GameMVC.activityPy.getActivityEndDt(code) - serverTime();

/** Of a family at most one runs: the open one, else the first. */
export const families = {
  luxury: [93, 1093, 2093, 3093, 4093],
  supply: [154, 1154, 2154, 3154],
  premium: [10_101, 20_101],
  oneYuan: [A.OneYuanGifts],
  newOneYuan: [A.NewOneYuanGifts],
} as const;
export const pick = (family: readonly number[]): number => family.find(isOpen) ?? family[0]!;
