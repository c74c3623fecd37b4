import { clock, guard, pause } from './clock.ts';
import { peerFactory } from './display/Peer.ts';
import { Picture, type Bitmap } from './display/Picture.ts';
import { Emitter, type GameEvent } from './events.ts';
import { device, LostError, SilentError, type FetchKind } from './fetch.ts';
import { Sound } from './sound.ts';

type ResourceType = 'image' | 'sheet' | 'json' | 'text' | 'font' | 'sound' | 'bin';

interface ResourceItem {
  name: string;
  type: ResourceType;
  url: string;
  /** Frames of a sheet that can be named alone, separated by commas. */
  subkeys?: string;
  /** Pixels for each point; 1 if absent. */
  density?: number;
  scale9?: readonly number[];
}

export interface ResourceConfig {
  resources: ResourceItem[];
  groups: { name: string; keys: string }[];
}

interface SheetFile {
  file: string;
  frames: Record<string, Picture['frame'] & { scale9?: readonly number[] }>;
}

/** Several pictures in one file. */
export class Sheet {
  constructor(
    readonly frames: ReadonlyMap<string, Picture>,
    /** The file's own text, for those who keep more in it: fonts, skeletons. */
    readonly data: any,
  ) {}
}

type Done = (data: any) => void;
type Failed = (error: Error) => void;

interface Progress {
  onProgress?(loaded: number, total: number): void;
}

export const ResourceEvent = {
  GROUP_COMPLETE: 'groupComplete',
  GROUP_ERROR: 'groupError',
  ITEM_ERROR: 'itemError',
  GROUP_PROGRESS: 'groupProgress',
} as const;

/** Milliseconds. */
const LOOK_AGAIN = 250;
/** Milliseconds after which what was lost is asked for again: phones lose their line for moments. */
const ASK_AGAIN = [500, 2000, 6000];
/** Milliseconds between two looks for a line that stays away: longer each time. */
const [SHORTEST_LOOK, LONGEST_LOOK] = [2000, 60_000];
/**
 * After so many looks with a line, some ten minutes since the last file was lost, nobody waits any more: whoever does is
 * kept in memory.
 */
const MOST_LOOKS = 15;

class Resources {
  readonly events = new Emitter();
  /** How many files may be on their way at once. */
  maxParallel = 6;

  readonly #items = new Map<string, ResourceItem>();
  readonly #sheetOf = new Map<string, string>();
  readonly #loaded = new Map<string, unknown>();
  readonly #loading = new Map<string, Promise<any>>();
  readonly #groups = new Map<string, string[]>();
  readonly #groupsLoading = new Map<string, Promise<boolean>>();
  readonly #waiting: (() => void)[] = [];
  /** Addresses of what came, but was of no use. */
  readonly #refused = new Set<string>();
  /** Addresses of our own that were asked for in vain. */
  readonly #lost = new Map<string, FetchKind>();
  #back: Promise<boolean> | undefined;
  /** Vain looks with a line. */
  #looks = 0;
  #running = 0;
  #root = '';
  #configUrl = '';

  async loadConfig(url: string, root: string): Promise<void> {
    this.#root = root;
    this.#configUrl = root + url;
    this.setConfig(await this.fetch(this.#configUrl, 'json'));
  }

  /** What is lost on the way is asked for again. */
  async fetch(url: string, kind: FetchKind): Promise<any> {
    for (let tries = 0; ; tries++) {
      try {
        return await this.#fetchOnce(url, kind, this.#refused.delete(url) || tries > 0);
      } catch (error) {
        if (!(error instanceof LostError)) throw error;
        if (error instanceof SilentError || tries === ASK_AGAIN.length) {
          // Other hosts may be away for ever.
          if (url.startsWith(this.#root) && !this.#lost.has(url)) {
            this.#lost.set(url, kind);
            this.#looks = 0;
          }
          throw error;
        }
        await pause(ASK_AGAIN[tries]!);
      }
    }
  }

  /** Resolves when the line is back that has lost something: true. If nothing was lost, or all of it for ever: false. */
  async whenBack(): Promise<boolean> {
    if (!this.#lost.size && !this.#back) return false;
    return (this.#back ??= this.#lookForLine());
  }

  setConfig(config: ResourceConfig, root = this.#root): void {
    this.#root = root;
    for (const item of config.resources) {
      this.#items.set(item.name, item);
      for (const key of item.subkeys?.split(',') ?? []) this.#sheetOf.set(key, item.name);
    }
    for (const { name, keys } of config.groups) this.#groups.set(name, keys ? keys.split(',') : []);
  }

  /** Is the name known: a resource, "sheet.frame", or a frame alone? */
  has(name: string): boolean {
    if (this.#items.has(name) || this.#sheetOf.has(name)) return true;
    const [sheet, frame] = split(name);
    const item = this.#items.get(sheet);
    if (!frame || !item) return false;
    const loaded = this.#loaded.get(sheet);
    if (loaded instanceof Sheet) return loaded.frames.has(frame);
    return !item.subkeys || item.subkeys.split(',').includes(frame);
  }

  get names(): string[] {
    return [...this.#items.keys()];
  }

  urlOf(name: string): string | undefined {
    const item = this.#items.get(name);
    return item && this.#root + item.url;
  }

  /** The data if it is loaded. */
  get<T = any>(name: string): T | undefined {
    if (this.#loaded.has(name)) return this.#loaded.get(name) as T;
    const [sheet, frame] = this.#sheetOf.has(name) ? [this.#sheetOf.get(name)!, name] : split(name);
    const loaded = this.#loaded.get(sheet);
    return loaded instanceof Sheet && frame ? (loaded.frames.get(frame) as T | undefined) : undefined;
  }

  /**
   * One of the callbacks runs; `done` before this returns when the resource is loaded already. Whoever hears that it was
   * lost on the way still gets it when the line is back: then `done` follows `failed`.
   */
  load(name: string, done: Done, failed?: Failed): void {
    const data = this.get(name);
    if (data !== undefined) done(data);
    else void this.#deliver(() => this.loadAsync(name), done, failed);
  }

  async loadAsync<T = any>(name: string): Promise<T> {
    const data = this.get<T>(name);
    if (data !== undefined) return data;
    if (this.#items.has(name)) return this.#loadItem(name);
    const [sheet, frame] = this.#sheetOf.has(name) ? [this.#sheetOf.get(name)!, name] : split(name);
    if (!frame || !this.#items.has(sheet)) throw new Error(`Unknown resource ${name}`);
    const loaded = await this.#loadItem(sheet);
    const picture = loaded instanceof Sheet ? loaded.frames.get(frame) : undefined;
    if (!picture) throw new Error(`${sheet} has no picture ${frame}`);
    return picture as T;
  }

  /** A picture from any address, in the same way; of a "portrait" nobody knows what it is. */
  loadUrl(url: string, done: Done, failed?: Failed, kind: 'image' | 'portrait' = 'image'): void {
    const data = this.#loaded.get(url);
    if (data !== undefined) return done(data);
    const read = async () => new Picture(await this.#bitmap(url, undefined, kind));
    void this.#deliver(() => this.#once(url, read), done, failed);
  }

  /**
   * How images find their pictures; the game may substitute names. Calls back with nothing after a failure, and again
   * with what still comes.
   */
  getAsset = (
    source: string,
    callback: (data: Picture | undefined, source: string) => void,
    context?: unknown,
  ): void => {
    const done = (data?: Picture) => callback.call(context, data, source);
    if (this.has(source)) this.load(source, done, () => done());
    else this.loadUrl(source, done, () => done());
  };

  isGroupLoaded(name: string): boolean {
    return this.#groups.get(name)?.every(key => this.get(key) !== undefined) ?? false;
  }

  /** False if the name is taken and `replace` is not set. */
  createGroup(name: string, keys: readonly string[], replace = false): boolean {
    if (this.#groups.has(name) && !replace) return false;
    this.#groups.set(
      name,
      keys.filter(key => this.has(key)),
    );
    return true;
  }

  /** Resolves when all is loaded or has failed: true if nothing failed. */
  loadGroup(name: string, reporter?: Progress): Promise<boolean> {
    let loading = this.#groupsLoading.get(name);
    if (!loading) {
      loading = this.#loadGroup(name).finally(() => this.#groupsLoading.delete(name));
      this.#groupsLoading.set(name, loading);
    }
    if (reporter) {
      const tell = ({ data }: GameEvent) =>
        data.name === name && reporter.onProgress?.(data.loaded, data.total);
      this.events.on(ResourceEvent.GROUP_PROGRESS, tell);
      void loading.then(() => this.events.off(ResourceEvent.GROUP_PROGRESS, tell));
    }
    return loading;
  }

  destroyGroup(name: string): void {
    for (const key of this.#groups.get(name) ?? []) this.destroy(key);
  }

  destroy(name: string): void {
    this.#loaded.delete(name);
  }

  /** It is of no use: the next load brings it anew. */
  refuse(name: string): void {
    this.destroy(name);
    this.#refused.add(this.urlOf(name)!);
  }

  /** Frees what nobody needs any more; it counts as loaded, so that its group does not fetch it again. */
  useUp(name: string): void {
    this.#loaded.set(name, null);
  }

  /** Nothing is on its way, neither here nor on to the graphics card. */
  get isIdle(): boolean {
    return !this.#loading.size;
  }

  /** Resolves when the line is free, or after so many milliseconds: for what may wait. */
  async whenQuiet(longest = Infinity): Promise<void> {
    const end = clock.time + longest;
    do await pause(LOOK_AGAIN);
    while (this.#running && clock.time < end);
  }

  async #deliver(load: () => Promise<unknown>, done: Done, failed?: Failed): Promise<void> {
    for (;;) {
      try {
        const data = await load();
        return void guard(() => done(data));
      } catch (error) {
        if (!failed) return;
        guard(() => failed(error as Error));
        if (!(error instanceof LostError && (await this.whenBack()))) return;
      }
    }
  }

  async #lookForLine(): Promise<boolean> {
    let isBack = false;
    let wait = SHORTEST_LOOK;
    for (; !isBack && this.#looks < MOST_LOOKS; wait = Math.min(2 * wait, LONGEST_LOOK)) {
      await pause(wait);
      const [url, kind] = [...this.#lost][0]!;
      // The next look is for another one: this may be lost for ever.
      this.#lost.delete(url);
      this.#lost.set(url, kind);
      try {
        // As it is needed: what comes damaged each time would be asked for without end.
        await device.fetch(url, kind, true);
        isBack = true;
      } catch (error) {
        isBack = !(error instanceof LostError);
        if (!isBack && (await this.#hasLine())) this.#looks++;
      }
    }
    this.#lost.clear();
    this.#back = undefined;
    return isBack;
  }

  /** What came at the start would come again. */
  #hasLine(): Promise<boolean> {
    return device.fetch(this.#configUrl, 'json', true).then(
      () => true,
      () => false,
    );
  }

  async #loadGroup(name: string): Promise<boolean> {
    const keys = this.#groups.get(name);
    let loaded = 0;
    let failed = !keys;
    const one = async (key: string) => {
      try {
        await this.loadAsync(key);
      } catch {
        failed = true;
        this.events.emit(ResourceEvent.ITEM_ERROR, { name: key, url: this.urlOf(key) });
      }
      loaded++;
      this.events.emit(ResourceEvent.GROUP_PROGRESS, { name, loaded, total: keys!.length });
    };
    await Promise.all((keys ?? []).map(one));
    this.events.emit(failed ? ResourceEvent.GROUP_ERROR : ResourceEvent.GROUP_COMPLETE, { name });
    return !failed;
  }

  #loadItem(name: string): Promise<any> {
    const item = this.#items.get(name)!;
    return this.#once(name, () => this.#read(item, this.#root + item.url));
  }

  async #read(item: ResourceItem, url: string): Promise<unknown> {
    switch (item.type) {
      case 'image': {
        const picture = new Picture(await this.#bitmap(url, item.density));
        picture.scale9 = item.scale9;
        return picture;
      }
      case 'sheet':
      case 'font':
        return this.#readSheet(item, url);
      case 'sound':
        return new Sound(await this.fetch(url, 'bytes'));
      case 'json':
        return this.fetch(url, 'json');
      case 'text':
        return this.fetch(url, 'text');
      case 'bin':
        return this.fetch(url, 'bytes');
    }
  }

  async #readSheet(item: ResourceItem, url: string): Promise<Sheet> {
    const data: SheetFile = await this.fetch(url, 'json');
    if (!data?.file || !data.frames) throw new Error(`${url} is no sheet of pictures`);
    const pictureUrl = url.replace(/[^/?]*(\?.*)?$/, (_, version = '') => data.file + version);
    const bitmap = await this.#bitmap(pictureUrl, item.density);
    const frames = Object.entries(data.frames).map(([key, frame]) => {
      const picture = new Picture(bitmap, frame);
      picture.scale9 = frame.scale9;
      return [key, picture] as const;
    });
    return new Sheet(new Map(frames), data);
  }

  async #bitmap(url: string, density = 1, kind: 'image' | 'portrait' = 'image'): Promise<Bitmap> {
    const bitmap: Bitmap = { ...(await this.fetch(url, kind)), density };
    await peerFactory()?.sendImage(bitmap);
    return bitmap;
  }

  #once(key: string, read: () => Promise<unknown>): Promise<any> {
    let loading = this.#loading.get(key);
    if (!loading) {
      loading = read()
        .then(data => {
          this.#loaded.set(key, data);
          return data;
        })
        .finally(() => this.#loading.delete(key));
      this.#loading.set(key, loading);
    }
    return loading;
  }

  async #fetchOnce(url: string, kind: FetchKind, again: boolean): Promise<any> {
    while (this.#running >= this.maxParallel) await new Promise<void>(go => this.#waiting.push(go));
    this.#running++;
    try {
      return await device.fetch(url, kind, again);
    } finally {
      this.#running--;
      this.#waiting.shift()?.();
    }
  }
}

function split(name: string): [sheet: string, frame: string | undefined] {
  const dot = name.indexOf('.');
  return dot < 0 ? [name, undefined] : [name.slice(0, dot), name.slice(dot + 1)];
}

export const resources = new Resources();
