type System = 'iOS' | 'Android' | 'Windows Phone' | 'Windows PC' | 'Mac OS' | 'Unknown';

/** The page that hosts the game, as far as it defines anything: host pages add functions and data of their own. */
export const host: Record<string, any> = globalThis;

const systems: [RegExp, System][] = [
  [/windows phone/i, 'Windows Phone'],
  [/android/i, 'Android'],
  [/iphone|ipad|ipod/i, 'iOS'],
  [/windows/i, 'Windows PC'],
  [/mac os/i, 'Mac OS'],
];

export const page = {
  get address(): string {
    return globalThis.location?.href ?? '';
  },
  get protocol(): string {
    return globalThis.location?.protocol ?? 'http:';
  },
  get innerWidth(): number {
    return globalThis.innerWidth ?? 0;
  },
  get innerHeight(): number {
    return globalThis.innerHeight ?? 0;
  },
  get userAgent(): string {
    return globalThis.navigator?.userAgent ?? '';
  },
  get system(): System {
    return systems.find(([pattern]) => pattern.test(page.userAgent))?.[1] ?? 'Unknown';
  },
  get isMobile(): boolean {
    return /mobile|android|iphone|ipad|windows phone/i.test(page.userAgent);
  },
  get isHidden(): boolean {
    return globalThis.document?.hidden ?? false;
  },
  /** A native app's shell: it gives the page a function that takes our JSON texts, and calls `callJS` with its own. */
  get isInShell(): boolean {
    return typeof host.callNative === 'function';
  },
  /** A sheet to draw on, or to measure with, that nobody sees; none outside a browser. */
  canvas(width: number, height: number): HTMLCanvasElement | undefined {
    const canvas = globalThis.document?.createElement('canvas');
    return canvas && Object.assign(canvas, { width, height });
  },
  reload: (): void => globalThis.location?.reload(),
  /** Whether the text is in the clipboard now. */
  async copy(text: string): Promise<boolean> {
    try {
      await globalThis.navigator.clipboard.writeText(text);
      return true;
    } catch {
      const field = globalThis.document?.createElement('textarea');
      if (!field) return false;
      field.value = text;
      document.body.append(field);
      field.select();
      const copied = document.execCommand('copy');
      field.remove();
      return copied;
    }
  },
};
