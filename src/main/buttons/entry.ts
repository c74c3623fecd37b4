import type { BaseView } from '../../app/BaseView.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Switch } from '../../data/enums/SWITCH.ts';
import { classByName, type Classes } from '../../engine/classes.ts';
import type { Label } from '../../engine/text/Label.ts';
import type { Button } from '../../engine/ui/Button.ts';
import type { Group } from '../../engine/display/Group.ts';
import { pageParams } from '../../net/pageParams.ts';
import { hasOffer, pick, showActivity, timeLeft } from '../activities.ts';

/** What a button's refresh may change. */
export interface ButtonParts {
  btn: Button;
  bm_time: Label;
  /** The strip behind the countdown. */
  gp_bottom: Group;
}

export interface ButtonEntry {
  /** Name of the icon; one button exists for each. */
  img: string;
  name?: string;
  /** Asked when the button is built. */
  noticeType?: () => number | undefined;
  unlockModule?: number;
  isOpenCheck?: () => unknown;
  clickFunc: () => void;
  updateFunc?: (parts: ButtonParts) => void;
  /** Where the picture isn't the whole button. */
  skin?: string;
  /** A clip that plays on the button. */
  effect?: string;
}

export type Tail = Partial<Omit<ButtonEntry, 'img' | 'clickFunc' | 'isOpenCheck'>>;

export const ACTIVITY = MODULE.Activity;
export const on = (id: Switch): boolean => Boolean(Utils.SDKMgr.getPerformConfig(id));
export const dot = (code: number) => () => NT.ALL_ACTIVITY[code];
export const format = (seconds: number): string =>
  Utils.TimerManager.getFormatBySecond2(Math.max(0, seconds));

export const entry = (
  img: string,
  isOpenCheck: () => unknown,
  clickFunc: () => void,
  more: Tail = {},
): ButtonEntry => ({ img, isOpenCheck, clickFunc, ...more });

/** Shows as long as the activity has something for the player. */
export const left = (code: number) => () => hasOffer(code);

/** An offer of one activity: its dot, its unlock and its screen. */
export const offer = (
  img: string,
  code: number,
  isOpenCheck: () => unknown = left(code),
  more: Tail = {},
): ButtonEntry =>
  entry(img, isOpenCheck, () => showActivity(code, { code }), {
    noticeType: dot(code),
    unlockModule: ACTIVITY + code,
    ...more,
  });

/** The same for whichever member of a family runs. */
export const familyOffer = (img: string, family: readonly number[], more: Tail = {}): ButtonEntry =>
  entry(
    img,
    () => hasOffer(pick(family)),
    () => showActivity(pick(family), { code: pick(family) }),
    {
      noticeType: () => NT.ALL_ACTIVITY[pick(family)],
      ...more,
    },
  );

export const countdown =
  (code: number) =>
  ({ bm_time }: ButtonParts): void => {
    const left = timeLeft(code);
    if (left > 0) bm_time.text = format(left);
  };

export const parameter = (name: string): any => pageParams()[name];
export const canShow = (type: string): boolean =>
  Utils.SDKMgr.extraFuncForAgent({ type: 'canShow', params: { type } });
export const hideStrip = ({ gp_bottom }: ButtonParts): void => void (gp_bottom.visible = false);
export const withIcon =
  (icon: () => string) =>
  (parts: ButtonParts): void => {
    parts.btn.icon = icon();
    hideStrip(parts);
  };
export const popUp = (name: keyof Classes, params?: unknown) => () =>
  PopUpManager.addPopUp({ obj: new (classByName<BaseView>(name))(params) });
