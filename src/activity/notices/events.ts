import { Utils } from '../../app/Utils.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { canPay } from '../base/costs.ts';
import { holds } from '../rows.ts';

// When events have something for the player: collections, tasks with rules of their own, games and windows of time.

export const hasEaten = ({ content, data }: ActivityVO): boolean =>
  content[1].some(([, cost]: any[]) => canPay(cost)) ||
  content[0].some(([need]: number[]) => (data.integral ?? 0) >= need! && !holds(data.targeted, need!));

export const hasRowed = ({ content, data }: ActivityVO): boolean =>
  content[3].some(([grade]: number[]) => grade! <= data.grade && !holds(data.targeted, grade!)) ||
  canPay(content[2][0][0]);

export const isQuizOpen = ({ content }: ActivityVO): boolean =>
  Utils.TimerManager.checkIsOpen_FormatA(content[0][0]).isOpen;
