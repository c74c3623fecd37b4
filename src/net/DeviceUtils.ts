import { BaseClass } from '../app/BaseClass.ts';
import { provide } from '../app/Utils.ts';
import { stage } from '../engine/display/Stage.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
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

  /** Screens drawn for 1280 points shrink on a lower stage. */
  get additionScale(): number {
    return stage.height < 1280 ? stage.height / 1280 : 1;
  }

  deviceId(): string {
    return 'not_unique';
  }

  /** Moves components below the notch. */
  setLiuHaiPingAdapter(...components: (DisplayObject | undefined)[]): void {
    for (const component of components) shift(component, this.statusBarHeight, 'top');
  }

  setBottomAdapter(component: DisplayObject | undefined): void {
    shift(component, -this.statusBottomHeight, 'bottom');
  }

  /** Calls back with 0 when the text is in the clipboard, else with -1. */
  copyToClipboardByDOM(text: string, callback?: (code: number) => void): void {
    void page.copy(text).then(copied => callback?.(copied ? 0 : -1));
  }
}

function shift(component: DisplayObject | undefined, by: number, edge: 'top' | 'bottom'): void {
  if (!component || !by) return;
  if (component[edge] !== undefined) component[edge] += Math.abs(by);
  else if (component.verticalCenter !== undefined) component.verticalCenter += by / 2;
  component.y += by;
}

declare module '../app/Utils.ts' {
  interface Utils {
    DeviceUtils: DeviceUtils;
  }
}
provide('DeviceUtils', DeviceUtils);
