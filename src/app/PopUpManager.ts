import { clock, guard } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { Tween } from '../engine/tween.ts';
import type { Component } from '../engine/ui/Component.ts';
import { Image } from '../engine/ui/Image.ts';
import { notify } from './AppFacade.ts';
import { CN } from './CN.ts';
import { layers, scenes } from './layers.ts';
import { POP_ACTION_SPEED, UIActionManager } from './UIActionManager.ts';
import { viewStack } from './viewStack.ts';

/** What a pop-up may bring along; screens have most of it. */
interface Panel extends Component {
  checkForGuide?: boolean;
  opperationParams?: unknown;
  onDestroy?(): void;
  removeActionType?(): number;
  hide?(): void;
}

interface Behaviour {
  obj: Panel;
  /** The mask lies under this panel. */
  dark?: boolean;
  /** False: a tap on the mask does nothing. */
  clickDarkClose?: boolean;
  /** A tap on the mask; true means that it was dealt with. */
  onDarkClick?: () => boolean | void;
  closeCB?: (params: unknown) => void;
}

interface PopUp extends Behaviour {
  /** The opening action. */
  effectType?: number;
}

const FADE = POP_ACTION_SPEED / 4;
/** Between the last closing and the next pop-up that waits. */
const BREATH = 250;

const records: Behaviour[] = [];
const waiting: (() => void)[] = [];
let mask: Image | undefined;
let queue: number | undefined;

const panelLayer = layers.panelLayer;

const topRecord = (): Behaviour | undefined => records.find(({ obj }) => obj === panelLayer.children.at(-1));

function tapMask(): void {
  const { obj, clickDarkClose } = topRecord() ?? {};
  // A panel that still opens takes no taps.
  if (obj?.enabled && clickDarkClose !== false) PopUpManager.onDarkClick();
}

function makeMask(): Image {
  const image = new Image('common_bg_toumingdi_png');
  image.percentWidth = image.percentHeight = 100;
  image.bleeds = true;
  image.alpha = 0;
  image.visible = false;
  image.onTap(tapMask);
  return panelLayer.add(image, 0);
}

function showMask(below?: DisplayObject): void {
  const shown = (mask ??= makeMask());
  shown.visible = true;
  panelLayer.setIndex(shown, -1);
  if (below) panelLayer.setIndex(shown, panelLayer.indexOf(below));
  Tween.removeTweens(shown);
  const time = shown.alpha < 1 ? FADE : 0;
  // The city would go on with all its animations, for nobody.
  Tween.get(shown)
    .to({ alpha: 1 }, time)
    .call(() => (scenes.still = true));
}

function hideMask(): void {
  const hidden = mask!;
  scenes.still = false;
  Tween.removeTweens(hidden);
  Tween.get(hidden)
    .to({ alpha: 0 }, FADE)
    .call(() => (hidden.visible = false));
}

const isFree = () => panelLayer.children.every(child => child === mask);

/** Looks again and again: the battle, which also lies in this layer, leaves it without a word. */
function openNext(): void {
  if (!isFree() || mask?.visible) return;
  const next = waiting.shift();
  if (!waiting.length) queue = void clock.clearInterval(queue);
  if (next) guard(next);
}

/** After a panel has gone the mask serves the one that is on top now. Other views in the layer need no mask. */
function followTop(): void {
  const record = panelLayer.children.flatMap(child => records.filter(({ obj }) => obj === child)).at(-1);
  if (record && record.dark !== false) showMask(record.obj);
  else if (mask?.visible) hideMask();
}

export const PopUpManager = {
  /** For tests: nothing is open, and nothing waits. */
  forget(): void {
    records.length = waiting.length = 0;
    queue = void clock.clearInterval(queue);
  },

  addPopUp(options: PopUp): void {
    const { obj, dark = true, effectType = 1 } = options;
    if (obj.parent === panelLayer) return;
    mask ??= makeMask();
    if (dark) showMask();
    else if (mask.visible) hideMask();
    const record: Behaviour = { ...options };
    records.push(record);
    panelLayer.add(obj);
    viewStack.setDirty();
    panelLayer.validateNow();
    // It had nothing to show and closed itself.
    if (!records.includes(record)) return;
    obj.alpha = 1;
    obj.enabled = false;
    notify(CN.CHANGE_PANEL);
    UIActionManager.playUIAction(obj, effectType, () => {
      // Closed while it was still opening.
      if (!records.includes(record)) return;
      obj.enabled = true;
      if (obj.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
    });
  },

  /** Somebody else waits for the closing of a panel that is open already. */
  addCloseCB(obj: Panel, closeCB: NonNullable<Behaviour['closeCB']>): void {
    const record = records.find(held => held.obj === obj);
    if (!record) return;
    const { closeCB: first } = record;
    record.closeCB = params => {
      guard(() => first?.(params));
      closeCB(params);
    };
  },

  removePopUp(obj: Panel, actionType?: number): void {
    // Its own listener ran at an earlier removal.
    if (!obj.has(Ev.REMOVED)) obj.onDestroy?.();
    const index = records.findIndex(record => record.obj === obj);
    const [record] = index < 0 ? [] : records.splice(index, 1);
    const end = () => {
      if (obj.parent === panelLayer) obj.removeSelf();
      stage.spendTap();
      viewStack.setDirty();
      guard(() => record?.closeCB?.(obj.opperationParams));
      notify(CN.CHANGE_PANEL, { isRemove: true });
      if (obj.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
      followTop();
    };
    obj.enabled = false;
    UIActionManager.playUIAction(obj, actionType || obj.removeActionType?.() || 0, end, undefined, true);
  },

  /** For a player who is brought elsewhere without having asked for it. */
  closeAll(isOver: (panel: DisplayObject) => boolean = () => true): void {
    for (const { obj } of records.filter(record => isOver(record.obj)).toReversed())
      if (obj.hide) obj.hide();
      else PopUpManager.removePopUp(obj);
  },

  /** Opens at once if nothing else is open, else when everything has been closed. */
  addPopUpQueue(options: PopUp): void {
    PopUpManager.whenFree(() => PopUpManager.addPopUp(options));
  },

  /** For what opens a panel of its own as soon as no other is open, and no battle. */
  whenFree(open: () => void): void {
    if (isFree() && !waiting.length) return open();
    waiting.push(open);
    queue ??= clock.setInterval(openNext, BREATH);
  },

  onDarkClick(): void {
    const record = topRecord();
    if (record && record.onDarkClick?.() !== true) PopUpManager.removePopUp(record.obj);
  },
};
