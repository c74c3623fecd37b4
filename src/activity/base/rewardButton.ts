import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Button } from '../../engine/ui/Button.ts';

const READY = 'PrimarySmallButtonSkin';
const GOES = 'SecondarySmallButtonSkin';
const DONE = 'DoneButtonSkin';

const looks: Record<RewardStatus, readonly [label: string, skin: string, waits?: boolean]> = {
  [S.AVAILABLE]: ['领取', READY],
  [S.CANBUY]: ['购买', READY],
  [S.GO_RECHARGE]: ['充值', READY],
  [S.UNAVAILABLE_BUY]: ['购买', READY, true],
  [S.UNAVAILABLE]: ['领取', READY, true],
  [S.RECEIVED]: ['已领取', DONE],
  [S.HASBUY]: ['已购买', DONE],
  [S.NEXT_REWARD]: ['', DONE],
};

/** The same look for the same state on all screens of activities. */
export function updateBtn(button: Button, status: RewardStatus, text?: string): void {
  const [label, skin, waits = false] = looks[status];
  // Amber is for what is given and sold, not for the way there.
  const skinName = text === '前往' ? GOES : skin;
  Object.assign(button, { skinName, waits, label: text || label, visible: status !== S.NEXT_REWARD });
}
