import { Utils } from './Utils.ts';

/** A short message in the middle of the screen; nothing for no text. */
export const tell = (text: string | undefined): void => Utils.MsgUtils.addMidMsg(text);
