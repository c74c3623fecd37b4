import { Utils } from './Utils.ts';

/** A short message in the middle of the screen. */
export const tell = (text: string): void => Utils.MsgUtils.addMidMsg(text);
