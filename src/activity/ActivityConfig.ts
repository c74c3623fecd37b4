import { Utils } from '../app/Utils.ts';
import { Config as Tables } from '../data/Config.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { Row } from '../data/tables.ts';
import { guard } from '../engine/guard.ts';
import type { ActivityKind, Kinds } from './ActivityKind.ts';
import type { ActivityVO } from './ActivityVO.ts';
import { recordOf } from './base/byCode.ts';
import { ends, getAllDayCount, getCurDay } from './times.ts';

const Config: Record<number, ActivityKind> = {};

/** The activities that this client knows, by code. */
export const ActivityConfig = {
  Config,
  register(kinds: Kinds): void {
    for (const kind of kinds) for (const code of kind.codes) Config[code] = kind as ActivityKind;
  },
  getCurDay,
  getAllDayCount,

  /** Its state has come, or it has none. */
  isKnown: ({ code, data }: ActivityVO): boolean => Boolean(data) || !Config[code]?.protoName,

  /** What the server sends may be shorter than a rule reads: then there is nothing to show. */
  says(rule: 'checkNotice' | 'hasOffer', activity: ActivityVO): boolean {
    const ask = Config[activity.code]?.[rule];
    try {
      return !ask || Boolean(ask(activity));
    } catch (error) {
      console.log('判断活动红点发生错误', activity.code, error);
      return false;
    }
  },

  /** In server seconds; 0: not known. */
  getActivityEndDt(code: number): number {
    const entry = Config[code];
    if (!entry) return 0;
    return (entry.getEndDt ?? (entry.cycle ? ends.cycle : ends.list))(code);
  },

  /** The tabs of an entrance's hall. */
  getActivityConfigByType(entrance: number): Row<'t_activity_img'>[] {
    const isOpen = (code: number): boolean => {
      const activity = recordOf(code);
      const entry = Config[code];
      let open = false;
      // One whose record can't be read must not take the others along.
      guard(() => (open = Boolean(entry && (entry.isOpen ? entry.isOpen(activity) : activity))));
      return open;
    };
    return Object.values(Tables.activityConfigs())
      .filter(
        ({ id, entrance: own, inList }) =>
          own === entrance && inList && isOpen(id) && Utils.UnlockMgr.isUnlocked(MODULE.Activity + id),
      )
      .sort((a, b) => a.priority - b.priority || a.id - b.id);
  },
};
