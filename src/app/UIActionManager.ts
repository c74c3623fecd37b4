import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { ColorMatrixFilter, GlowFilter } from '../engine/display/filters.ts';
import type { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import type { EaseName } from '../engine/easing.ts';
import { Ev } from '../engine/events.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import type { EffectOptions, EffectDisplay } from './effects.ts';
import { Utils } from './Utils.ts';

export const POP_ACTION_SPEED = 500;

/** The action that runs on an object; ending it early puts everything right. */
const running = new WeakMap<DisplayObject, () => void>();
const flying = new WeakMap<DisplayObject, { x?: number; y?: number; busy: boolean }>();
const attached = new WeakMap<Group, { effect?: EffectDisplay }>();

const DARKER = [1, 0, 0, 0, -75, 0, 1, 0, 0, -75, 0, 0, 1, 0, -75, 0, 0, 0, 1, 0];
/** A little darker than the colours were. */
const LUMINANCE = [0.26, 0.52, 0.09, 0, 0];
const GREY = [...LUMINANCE, ...LUMINANCE, ...LUMINANCE, 0, 0, 0, 1, 0];

const restingScale = (object: DisplayObject) => ({
  scaleX: object.originScaleX ?? 1,
  scaleY: object.originScaleY ?? 1,
});

interface Move {
  from?: Record<string, number>;
  to: Record<string, number>;
  ease: EaseName;
}

/** How each type opens or closes an object; 0 does nothing. */
function moveOf(object: DisplayObject, type: number, closing: boolean): Move | undefined {
  const { x, y, width, height } = object;
  const { scaleX, scaleY } = restingScale(object);
  const right = stage.width / Utils.DeviceUtils.additionScale + width;
  const shrunk = (share: number) => ({ alpha: 0, scaleX: share * scaleX, scaleY: share * scaleY });
  const shown = { alpha: 1, scaleX, scaleY };
  const slide = (from: Record<string, number>, to: Record<string, number>): Move => ({
    from,
    to,
    ease: 'backInOut',
  });
  const opening: Record<number, Move> = {
    1: { from: shrunk(0.8), to: shown, ease: 'backOut' },
    2: { from: shrunk(0.5), to: shown, ease: 'elasticOut' },
    3: slide({ x: -width }, { x }),
    4: slide({ x: right }, { x }),
    5: slide({ y: -height }, { y }),
    6: slide({ y: stage.height + height }, { y }),
  };
  const leaving: Record<number, Move> = {
    1: { to: { alpha: 0, scaleX: 0.5, scaleY: 0.5 }, ease: 'backIn' },
    3: { to: { x: right }, ease: 'backInOut' },
    4: { to: { x: -width }, ease: 'backInOut' },
    5: { to: { y: height }, ease: 'backInOut' },
    6: { to: { y: -height }, ease: 'backInOut' },
  };
  return (closing ? leaving : opening)[type];
}

const across = ['left', 'right', 'horizontalCenter'] as const;
const down = ['top', 'bottom', 'verticalCenter'] as const;

/** Lets an object slide: what binds it along its way is put back afterwards. */
function unbind(object: DisplayObject, names: readonly (typeof across | typeof down)[number][]): () => void {
  const saved = names.map(name => object[name]);
  for (const name of names) object[name] = undefined;
  return () => names.forEach((name, index) => (object[name] = saved[index]));
}

/** Lets an object grow about its middle, while its content stays laid out as it will be at rest. */
function pin(object: DisplayObject): () => void {
  object.validateNow();
  const { x, y, width, height, anchorX, anchorY, scaleX, scaleY, includeInLayout } = object;
  const { explicitWidth, explicitHeight } = object;
  Object.assign(object, {
    includeInLayout: false,
    width,
    height,
    anchorX: width / 2,
    anchorY: height / 2,
    x: x + (width / 2 - anchorX) * scaleX,
    y: y + (height / 2 - anchorY) * scaleY,
  });
  return () => {
    Object.assign(object, { width: explicitWidth, height: explicitHeight, anchorX, anchorY, x, y });
    object.includeInLayout = includeInLayout;
  };
}

function stopTweensOnRemoval(object: DisplayObject): void {
  if (!object.has(Ev.REMOVED)) object.once(Ev.REMOVED, () => Tween.removeTweens(object));
}

function setMatrix(object: DisplayObject, on: boolean, matrix: readonly number[]): void {
  if (!isFilterBlocked()) object.filters = on ? [new ColorMatrixFilter(matrix)] : [];
}

let filtersBlocked: boolean | undefined;

/** A channel may switch colour filters off: its devices draw them too slowly. */
const isFilterBlocked = (): boolean =>
  (filtersBlocked ??= Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.ForceCloseFilter)));

let breaths = 0;

/** How views open and close, and the small motions and filters that all screens share. */
export const UIActionManager = {
  playUIAction(
    object: DisplayObject,
    type: number,
    callback?: () => void,
    context?: unknown,
    closing = false,
  ): void {
    running.get(object)?.();
    Tween.removeTweens(object);
    const move = moveOf(object, type, closing);
    if (!move) return callback?.call(context);
    const { x, y, alpha, scaleX, scaleY } = object;
    const restore = type <= 2 ? pin(object) : unbind(object, type <= 4 ? across : down);
    const end = () => {
      if (running.get(object) !== end) return;
      running.delete(object);
      // Cut short, it has arrived all the same.
      if (!closing) Object.assign(object, move.to);
      restore();
      callback?.call(context);
      // Gone for now, it may be shown again.
      if (closing && !object.stage) Object.assign(object, { x, y, alpha, scaleX, scaleY });
    };
    running.set(object, end);
    Object.assign(object, move.from);
    Tween.get(object).to(move.to, POP_ACTION_SPEED, move.ease).call(end);
  },

  UIActionEffect(object: DisplayObject, ms: number, fromLeft = false, callback?: () => void): void {
    const { x } = object;
    object.x = x + (fromLeft ? -stage.width : stage.width);
    object.visible = true;
    const tween = Tween.get(object).to({ x }, ms, 'backOut');
    if (callback) tween.wait(100).call(callback);
  },

  setGrey: (object: DisplayObject, on = true): void => setMatrix(object, on, DARKER),

  setAbsGrey: (object: DisplayObject, on = true): void => setMatrix(object, on, GREY),

  /** The same for what holds nothing but pictures, and stays on the screen: without a filter it costs no more than they do. */
  setPicturesGrey(group: Group, on = true): void {
    if (isFilterBlocked()) return;
    const tree: DisplayObject[] = [];
    group.collectTree(tree);
    for (const object of tree) if (object instanceof Image) object.grey = on;
  },

  setOutLineEffect(object: DisplayObject, on = true): void {
    object.filters = on ? [...object.filters, new GlowFilter(0x33ccff, 0.8, 10, 10, 2, 1)] : [];
  },

  blink(object: DisplayObject, loop = false): void {
    const tween = Tween.get(object, { loop });
    for (const on of [true, false, true, false])
      tween.call(() => UIActionManager.setOutLineEffect(object, on)).wait(100);
  },

  fadeBlink(object: DisplayObject, loop = false, fromHidden = false, step = 250): void {
    Tween.removeTweens(object);
    const [first, second] = fromHidden ? [1, 0] : [0, 1];
    Tween.get(object, { loop }).to({ alpha: first }, step).to({ alpha: second }, step);
  },

  breathe(
    object: DisplayObject,
    options: {
      needRandomDelay?: boolean;
      changeAP?: boolean;
      breathTime?: number;
      scaleX?: number;
      scaleY?: number;
    } = {},
  ): void {
    if (!object.stage) return;
    const rest = restingScale(object);
    Tween.removeTweens(object);
    Object.assign(object, rest);
    if (options.changeAP) Object.assign(object, { anchorX: object.width / 2, anchorY: object.height });
    stopTweensOnRemoval(object);
    const ms = options.breathTime || 800;
    const start = () => {
      if (!object.stage) return;
      Tween.get(object, { loop: true })
        .to(
          { scaleX: rest.scaleX + (options.scaleX || 0.01), scaleY: rest.scaleY + (options.scaleY || 0.06) },
          ms,
        )
        .to(rest, ms);
    };
    if (options.needRandomDelay) clock.setTimeout(start, (++breaths % 10) * 100);
    else start();
  },

  /** 1 from the left, 2 from the right, anything else from below. */
  flyIn(object: DisplayObject, direction: number, ms = 1250, callback?: () => void, out = false): void {
    const state = flying.get(object) ?? { busy: false };
    if (state.busy && Tween.isRunning(object)) return;
    flying.set(object, state);
    state.busy = true;
    state.x ||= object.x;
    state.y ||= object.y;
    Tween.removeTweens(object);
    const { x = 0, y = 0 } = state;
    const away = { 1: { x: -object.width - x }, 2: { x: stage.width + object.width } }[direction] ?? {
      y: y + object.height,
    };
    const home = 'x' in away ? { x } : { y };
    const [inward, outward] =
      'x' in away ? (['circIn', 'circOut'] as const) : (['backOut', 'backIn'] as const);
    if (!out) Object.assign(object, away);
    Tween.get(object)
      .to(out ? away : home, ms, out ? outward : inward)
      .call(() => {
        Object.assign(object, home);
        state.busy = false;
        callback?.();
      });
  },

  fadeIn(object: DisplayObject, ms: number, callback?: () => void, out = false): void {
    Tween.removeTweens(object);
    object.alpha = out ? 1 : 0;
    Tween.get(object)
      .to({ alpha: out ? 0 : 1 }, ms, 'circOut')
      .call(() => callback?.());
  },

  douDong(object: DisplayObject): void {
    Tween.removeTweens(object);
    const [dx, dy] = [object.width / 2 - object.anchorX, object.height / 2 - object.anchorY];
    object.anchorX += dx;
    object.anchorY += dy;
    object.x += dx * object.scaleX;
    object.y += dy * object.scaleY;
    stopTweensOnRemoval(object);
    const tween = Tween.get(object, { loop: true });
    for (const [rotation, ms] of [
      [7, 100],
      [-14, 200],
      [0, 100],
      [7, 100],
      [-14, 200],
      [0, 100],
    ] as const)
      tween.to({ rotation }, ms);
    tween.wait(700);
  },

  jumping(object: DisplayObject): void {
    if (!object.stage) return;
    Tween.removeTweens(object);
    Object.assign(object, restingScale(object));
    stopTweensOnRemoval(object);
    const { y } = object;
    Tween.get(object, { loop: true })
      .to({ y: y - 5 }, 400)
      .wait(100)
      .to({ y }, 400);
  },

  /** Attaches a glowing or moving effect; a component has one, unless `multi` is asked for. */
  addEffect(
    component: Group | undefined,
    name: string,
    options: EffectOptions & {
      multi?: boolean;
      childIndex?: number;
      offectX?: number;
      offectY?: number;
      scaleX?: number;
      scaleY?: number;
    } = {},
    callback?: (effect: EffectDisplay) => void,
  ): void {
    if (!component || !name) return;
    const held = attached.get(component);
    if (held && !options.multi) {
      if (held.effect) held.effect.visible = true;
      return;
    }
    const entry: { effect?: EffectDisplay } = {};
    const forget = () => attached.get(component) === entry && attached.delete(component);
    attached.set(component, entry);
    Utils.DragonBoneTools.create(
      name,
      effect => {
        // Taken away again before it arrived.
        if (attached.get(component) !== entry && !options.multi) return effect.dispose();
        entry.effect = effect;
        // It ends with its component's time on the stage; the next call makes another.
        effect.once(Ev.REMOVED, forget);
        effect.x = component.width / 2 + (options.offectX ?? 0);
        effect.y = component.height / 2 + (options.offectY ?? 0);
        if (options.scaleX) effect.scaleX = options.scaleX;
        if (options.scaleY) effect.scaleY = options.scaleY;
        effect.includeInLayout = false;
        component.add(effect, options.childIndex);
        effect.animation.play();
        callback?.(effect);
      },
      undefined,
      { ...options, parent: component, isPatient: true },
      forget,
    );
  },

  hideEffect(component: Group, callback?: () => void): void {
    const effect = attached.get(component)?.effect;
    // One that is still on its way is not to come.
    if (!effect) return void attached.delete(component);
    effect.visible = false;
    callback?.();
  },

  removeEffect(component: Group, callback?: () => void): void {
    attached.get(component)?.effect?.removeSelf();
    attached.delete(component);
    callback?.();
  },
};
