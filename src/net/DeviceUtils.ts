import { BaseClass } from '../app/BaseClass.ts';
import { provide } from '../app/Utils.ts';
import { CONTENT_HEIGHT, stage } from '../engine/display/Stage.ts';
import { host, page } from '../engine/page.ts';
import { pageParams } from './pageParams.ts';

const platformCodes: Record<string, number> = {
  iOS: 4,
  Android: 5,
  'Windows Phone': 1,
  'Windows PC': 1,
  'Mac OS': 2,
  Unknown: 6,
};

export class DeviceUtils extends BaseClass {
  get IsHtml5(): boolean {
    return !page.isInShell;
  }

  get IsNative(): boolean {
    return page.isInShell;
  }

  get IsMobile(): boolean {
    return page.isMobile;
  }

  getPlatform(): number | string {
    const told = pageParams().os_code || host.$platform_id || platformCodes[page.system]!;
    return Number(told) || told;
  }

  getBrowser(): string {
    return host.$browser_id ?? '';
  }

  /** Insets of the screen, in points of the stage. */
  get statusBarHeight(): number {
    return Number(pageParams().statusBarHeight) || 0;
  }

  get statusBottomHeight(): number {
    return Number(pageParams().statusBottomHeight) || 0;
  }

  /** Screens drawn for 1280 points shrink where there is less room. */
  get additionScale(): number {
    return Math.min(1, (stage.height - this.statusBarHeight - this.statusBottomHeight) / CONTENT_HEIGHT);
  }

  deviceId(): string {
    return 'not_unique';
  }

  /** Calls back with 0 when the text is in the clipboard, else with -1. */
  copyToClipboardByDOM(text: string, callback?: (code: number) => void): void {
    void page.copy(text).then(copied => callback?.(copied ? 0 : -1));
  }
}

declare module '../app/Utils.ts' {
  interface Utils {
    DeviceUtils: DeviceUtils;
  }
}
provide('DeviceUtils', DeviceUtils);
