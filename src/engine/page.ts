import { Emitter } from './events.ts';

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

/** Where the client runs. A native shell sets `kind` and takes part in the two channels. */
export const runtime: { kind: 'web' | 'native' | 'runtime2'; nativeShell: boolean } = {
  kind: 'web',
  nativeShell: false,
};

/** JSON texts between the client and its native shell: "callNative" goes out, "callJS" comes in. */
class NativeBridge extends Emitter {
  /** The shell's own way out; without a shell nothing is sent. */
  send: ((channel: string, text: string) => void) | undefined;

  call(channel: string, text: string): void {
    this.send?.(channel, text);
  }

  receive(channel: string, text: string): void {
    this.emit(channel, text);
  }
}

export const nativeBridge = new NativeBridge();
