import { clock } from '../engine/clock.ts';
import { Clip, type ClipData } from '../engine/clip/Clip.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import type { Picture } from '../engine/display/Picture.ts';
import { Ev, type GameEvent } from '../engine/events.ts';
import { LostError } from '../engine/fetch.ts';
import { resources } from '../engine/resources.ts';
import type { FrameEvent } from '../engine/skeleton/data.ts';
import type { Skeleton } from '../engine/skeleton/Skeleton.ts';
import { SkeletonFactory } from '../engine/skeleton/SkeletonFactory.ts';
import { substituteName } from './AssetAdapter.ts';
import { AssetsMgr } from './AssetsMgr.ts';
import { BaseClass } from './BaseClass.ts';
import { tell } from './tell.ts';
import { provide } from './Utils.ts';

export type EffectDisplay = Skeleton;

/** Other parts find effects by this name. */
export const EFFECT_NAME = '_effectOnObj';

export interface EffectOptions {
  /** Whom it is for. If they leave the stage before it has loaded, nothing would end it there: it counts as failed. */
  parent?: DisplayObject;
  /** Leaves the display alone when it leaves the stage; the caller disposes it. */
  noCleanAfterRemove?: boolean;
  /** Parks it until `manualClean`. */
  cleanByManualAfterRemove?: boolean;
  /** Nobody waits for it: what was lost on the way may come when the line is back. */
  isPatient?: boolean | undefined;
}

export interface EffectParams extends EffectOptions {
  effectName: string;
  parent: Group;
  /** Where the effect's origin is, its middle; absent: the parent's centre. */
  x?: number;
  y?: number;
  /** From the parent's centre. */
  horizontalCenter?: number;
  verticalCenter?: number;
  scaleX?: number;
  scaleY?: number;
  /** Child index; absent: on top. */
  z?: number;
  timeScale?: number;
  name?: string;
  actionName?: string;
  loop?: boolean;
  /** Stays after its single play. */
  keep?: boolean;
  /** Shows the first pose only. */
  static?: boolean;
  /** Settles as soon as the play starts. */
  notWait?: boolean;
  frameRate?: number;
  frameCB?: (event: FrameEvent) => void;
  doneCB?: () => void;
  loadFinishCB?: (display: DisplayObject) => void;
}

/** The one clock of all skeletons. */
export const ArmatureFactory = {
  /** Ticks to leave out between two poses: the speed stays, the motion gets coarser. */
  skipFrame: 0,
  skeletons: new SkeletonFactory(),
};

let skipped = 0;
let lastAdvance = 0;
clock.onFrame(now => {
  if (skipped++ < ArmatureFactory.skipFrame) return;
  skipped = 0;
  ArmatureFactory.skeletons.advance(Math.max(0, now - lastAdvance) / 1000);
  lastAdvance = now;
});

const { skeletons } = ArmatureFactory;

const firstKnown = (names: readonly string[]): string =>
  names.find(name => resources.has(name)) ?? names.at(-1)!;

const filesOf = (name: string) => ({
  // The binary ones can't be read: they are only named where there is nothing else.
  skeleton: firstKnown([`${name}_ske_json`, `${name}_skeleton_dbbin`, `${name}_ske_dbbin`]),
  json: firstKnown([`${name}_texture_json`, `${name}_tex_json`]),
  texture: firstKnown([`${name}_texture_png`, `${name}_tex_png`]),
});

/** Displays that wait for `manualClean`, and marks of preloaded data. */
const parked: { name: string; display?: Skeleton }[] = [];
const unique = new Map<string, Promise<Skeleton | undefined>>();

/** Loads and parses what an animation needs; one user more. */
async function hold(name: string): Promise<boolean> {
  if (skeletons.has(name)) {
    AssetsMgr.getInstance().raiseRes(name);
    return true;
  }
  const loaded: Record<string, any> = {};
  for (const [kind, file] of Object.entries(filesOf(name))) {
    loaded[kind] = await AssetsMgr.getInstance().load(file, name);
    if (loaded[kind] === undefined) {
      tell(`404(${kind}):${name}`);
      letGo(name);
      return false;
    }
  }
  try {
    skeletons.parseSkeleton(loaded.skeleton, name);
    skeletons.parseAtlas(loaded.json, loaded.texture as Picture, name);
    return true;
  } catch (error) {
    console.error(error);
    return unreadable(name);
  }
}

function unreadable(name: string): false {
  tell(`读取特效失败(buildArmatureDisplay):${name}`);
  letGo(name);
  return false;
}

function letGo(name: string): void {
  if (AssetsMgr.getInstance().reduceRes(name)) skeletons.forget(name);
}

function free(name: string, display: Skeleton): void {
  skeletons.release(display);
  display.animation.stop();
  display.removeSelf();
  letGo(name);
}

/** As `hold`; what was lost on the way is waited for. */
async function holdLate(name: string): Promise<boolean> {
  return (await hold(name)) || ((await resources.whenBack()) && holdLate(name));
}

async function build(given: string, options: EffectOptions): Promise<Skeleton | undefined> {
  const name = substituteName(given);
  const [isHeld, isGone] = await loadFor(options.parent, options.isPatient ? holdLate(name) : hold(name));
  if (isHeld && isGone) letGo(name);
  if (!isHeld || isGone) return undefined;
  const display = skeletons.build(name);
  if (!display) return void unreadable(name);
  display.name = EFFECT_NAME;
  // It may lie over what is to be tapped.
  display.touchEnabled = false;
  display.once(Ev.REMOVED, () => {
    if (options.cleanByManualAfterRemove) {
      display.animation.stop();
      parked.push({ name, display });
    } else if (!options.noCleanAfterRemove) free(name, display);
  });
  return display;
}

function place(display: DisplayObject, params: EffectParams): void {
  const { parent, horizontalCenter, verticalCenter } = params;
  const centre = { x: parent.width / 2, y: parent.height / 2 };
  display.x = horizontalCenter === undefined ? (params.x ?? centre.x) : centre.x + horizontalCenter;
  display.y = verticalCenter === undefined ? (params.y ?? centre.y) : centre.y + verticalCenter;
  display.scaleX = params.scaleX || 1;
  display.scaleY = params.scaleY || 1;
  if (display instanceof Clip) {
    // Unlike a skeleton's, its origin is a corner.
    display.x -= (display.width / 2) * display.scaleX;
    display.y -= (display.height / 2) * display.scaleY;
  }
  display.name = params.name ?? EFFECT_NAME;
  display.includeInLayout = false;
  parent.add(display, params.z);
  // Its first pose is drawn with the next frame.
  display.visible = false;
  clock.nextFrame(() => (display.visible = true));
}

/** Waits for something that is loaded for a parent: whether they have left the stage meanwhile, and not come back. */
async function loadFor<T>(
  parent: DisplayObject | undefined,
  load: Promise<T>,
): Promise<readonly [loaded: T, isGone: boolean]> {
  let hasLeft = false;
  const leave = () => (hasLeft = true);
  parent?.on(Ev.REMOVED, leave);
  const loaded = await load;
  parent?.off(Ev.REMOVED, leave);
  return [loaded, hasLeft && !parent?.stage];
}

/** Skeletal effects and models. A failure is told by a toast, and nobody waits for ever. */
class DragonBoneTools extends BaseClass {
  /** Calls back with the display; after a failure `failed` runs instead. Without it, a lost one still comes. */
  create(
    name: string,
    callback: (display: EffectDisplay) => void,
    context?: unknown,
    options: EffectOptions = {},
    failed?: () => void,
  ): void {
    void build(name, { isPatient: !failed, ...options }).then(display => {
      if (display) callback.call(context, display);
      else failed?.();
    });
  }

  /** Resolves when the play has ended, or could not begin. */
  async playOnce(params: EffectParams): Promise<void> {
    const { effectName, parent, loop, timeScale } = params;
    const display = effectName ? await build(effectName, { isPatient: loop, ...params }) : undefined;
    if (!display) return params.doneCB?.();
    const { animation } = display;
    const action = params.actionName ?? effectName;
    // One that names its animation otherwise plays its first.
    const isKnown = animation.hasAnimation(action);
    if (params.frameCB) animation.on(Ev.FRAME_LABEL, ({ data }: GameEvent) => params.frameCB!(data));
    const ended = new Promise<void>(resolve => {
      const end = () => {
        if (!params.keep && display.parent === parent) display.dispose();
        params.doneCB?.();
        resolve();
      };
      if (!loop) animation.once(Ev.COMPLETE, end);
      // Taken away before its end, it will not tell any more.
      display.once(Ev.REMOVED, () => resolve());
      if (!isKnown) resolve();
    });
    place(display, params);
    if (timeScale) animation.timeScale = timeScale;
    if (params.static) animation.gotoAndStopByFrame(action);
    else animation.play(isKnown ? action : undefined, loop ? 0 : 1);
    params.loadFinishCB?.(display);
    if (!params.notWait && !loop) await ended;
  }

  /** At most one display of this effect exists: another call starts it over. */
  async playUniqueEffect(params: EffectParams): Promise<void> {
    const { effectName, parent, loop } = params;
    if (!effectName) return;
    const held = unique.get(effectName);
    const pending = held ?? build(effectName, { noCleanAfterRemove: true });
    unique.set(effectName, pending);
    const [display, isGone] = await loadFor(parent, pending);
    const action = params.actionName ?? effectName;
    const end = () => {
      if (unique.get(effectName) !== pending) return;
      unique.delete(effectName);
      if (display) free(substituteName(effectName), display);
    };
    if (!display?.animation.hasAnimation(action)) {
      console.warn('该特效无指定animation', effectName);
      return end();
    }
    if (isGone) return display.stage ? undefined : end();
    if (!held) {
      display.animation.once(Ev.COMPLETE, () => {
        end();
        params.doneCB?.();
      });
      display.on(Ev.REMOVED, end);
    }
    if (display.parent !== parent) place(display, params);
    if (params.timeScale) display.animation.timeScale = params.timeScale;
    display.animation.play(action, loop ? 0 : 1);
  }

  async preload(name: string): Promise<void> {
    if (skeletons.has(name)) return console.log('模型数据已在内存，不需要重新下载写入', name);
    if (!(await hold(name))) return;
    parked.push({ name });
    console.log('模型预解析完成', name);
  }

  manualClean(): void {
    for (const { name, display } of parked.splice(0)) {
      if (display) free(name, display);
      else letGo(name);
    }
  }

  switchDBClockPause(display: EffectDisplay, paused: boolean): void {
    display.lockUpdate = paused;
  }

  removeAllNotStageDB(): void {
    for (const display of skeletons.armatures) if (!display.stage) skeletons.release(display);
  }

  dbStatus(): number {
    const away = skeletons.armatures.filter(display => !display.stage);
    const locked = skeletons.armatures.filter(display => display.lockUpdate);
    console.log('dbStatus:', skeletons.armatures.length, away.length, locked.length);
    return away.length;
  }
}

/** Effects made of a sequence of pictures. */
export const MovieClipTools = {
  async create(name: string, isPatient = false): Promise<Clip | undefined> {
    try {
      const [sheet, data] = await Promise.all([
        resources.loadAsync(`${name}_tex_json`),
        resources.loadAsync<ClipData>(`${name}_mc_json`),
      ]);
      return Object.assign(new Clip(data, sheet.frames), { touchEnabled: false });
    } catch (error) {
      if (isPatient && error instanceof LostError && (await resources.whenBack()))
        return MovieClipTools.create(name, true);
      console.log('找不到帧动画文件', name);
      return undefined;
    }
  },

  /** Rejects if there is no such clip. */
  async play(params: EffectParams): Promise<void> {
    if (!params.effectName) return;
    const [clip, isGone] = await loadFor(
      params.parent,
      MovieClipTools.create(params.effectName, params.loop),
    );
    if (!clip) throw new Error(`No clip ${params.effectName}`);
    if (isGone) return params.doneCB?.();
    const ended = new Promise<void>(resolve => {
      clip.animation.once(Ev.COMPLETE, () => {
        if (!params.keep) clip.removeSelf();
        params.doneCB?.();
        resolve();
      });
      clip.once(Ev.REMOVED, () => resolve());
    });
    place(clip, params);
    if (params.frameRate) clip.animation.frameRate = params.frameRate;
    clip.animation.play(params.actionName ?? params.effectName, params.loop ? 0 : 1);
    if (!params.notWait && !params.loop) await ended;
  },
};

declare module './Utils.ts' {
  interface Utils {
    DragonBoneTools: DragonBoneTools;
  }
}
provide('DragonBoneTools', DragonBoneTools);
