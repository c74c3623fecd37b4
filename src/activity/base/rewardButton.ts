import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Button } from '../../engine/ui/Button.ts';

const READY = 'PrimarySmallButtonSkin';
/** Looks disabled, but a tap tells why. */
const WAITS = 'WaitingButtonSkin';
const DONE = 'DoneButtonSkin';

const looks: Record<RewardStatus, readonly [label: string, skin: string]> = {
  [S.AVAILABLE]: ['领取', READY],
  [S.CANBUY]: ['购买', READY],
  [S.GO_RECHARGE]: ['充值', READY],
  [S.UNAVAILABLE_BUY]: ['购买', WAITS],
  [S.UNAVAILABLE]: ['领取', WAITS],
  [S.RECEIVED]: ['已领取', DONE],
  [S.HASBUY]: ['已购买', DONE],
  [S.NEXT_REWARD]: ['', DONE],
};

/** The same look for the same state on all screens of activities. */
export function updateBtn(button: Button, status: RewardStatus, text?: string): void {
  const [label, skinName] = looks[status];
  Object.assign(button, { skinName, label: text || label, visible: status !== S.NEXT_REWARD });
}
