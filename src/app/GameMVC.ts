/** `content` and `data` differ from activity to activity; some hold JSON text. */
export interface ActivityRecord {
  startDt: number;
  endDt: number;
  content?: any;
  data?: any;
}

/**
 * All stores and mediators under fixed names. It starts empty: whoever provides an entry adds its type where the
 * class stands, and start-up fills it in, so that features meet without importing each other.
 */
export interface GameMVC {
  // Asked for by shared layers; absent until their features are there.
  championPy?: { championInfoVO?: { readonly passed: number } };
  activityPy?: {
    getOperationReward(operation: number): void;
    checkAllSDKReward(): void;
    checkRedBag(): void;
    isOpen(code: number): boolean;
    hasWholeLifeCard?: boolean;
    DoCommonOperation?(code: number, num: number, id: number, done?: () => void): void;
    /** Records of the running activities by code. */
    allActivityData: Record<number, ActivityRecord | undefined>;
    /** Asks the server once; true until it has answered. */
    operationHasExec(operation: number): boolean;
    /** Activities that a hall shows. */
    codesOfEntrance(entrance: number): readonly number[];
  };
  /** Its states are those of `PEAK_WAR_TYPE`. */
  peakWarPy?: { curType: number };
  guildFarmPy?: { Buy(shopType: number, id: number, num: number, grid?: number): void };
  heroThingMed?: object;
  activityMed?: {
    showViewByCode(code: number, params?: unknown): void;
    updateViewByCode(code: number, params?: unknown): void;
  };
}

export const GameMVC = {} as GameMVC;
