import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { layers } from '../../app/layers.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import type { DisplayObject, Point } from '../../engine/display/DisplayObject.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Button } from '../../engine/ui/Button.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { explorationMap } from './conditions.ts';
import type { GuideStep } from './flows.ts';
import { StoryViewForGuide } from './stories.ts';

const FINGER = 'xinshou_img_shouzhi_png';
const BOB = 500;
const FROM_SIDE = 3;
const DRAG = 700;

/** What a step points at. */
export interface Target {
  component: DisplayObject;
  /** A point of the component; absent: its middle. */
  at?: Point;
  /** The exploration map, if the component stands on it. */
  map?: Group;
}

const POINT_SIZE = 60;
const sizeOf = ({ component, at }: Target) =>
  at ? { width: POINT_SIZE, height: POINT_SIZE } : { width: component.width, height: component.height };
const middleOf = ({ component, at }: Target): Point =>
  at ?? { x: component.width / 2, y: component.height / 2 };

/** Two digits: the same on the mask layer. */
const kindOf = (value: number) =>
  value >= 10 ? { kind: Math.floor(value / 10), onMask: true } : { kind: value, onMask: false };

/** A bubble whose tail points at its target: 1 up-left of it, then clockwise. */
class TipsComponent extends skinned('TipsComponentSkin', Component) {
  constructor(direction: number, text: string) {
    super();
    this.createParts();
    this.touchChildren = false;
    const [left, above] = [direction === 1 || direction === 4, direction < 3];
    this.lb_tips.text = text;
    if (!above) {
      this.img_tail.scaleY = -1;
      this.img_tail.parent!.setIndex(this.img_tail, 0);
    }
    this.validateNow();
    this.anchorX = left ? this.width - 40 : 40;
    this.anchorY = above ? this.height : 0;
  }
}

/** The tutorial's pictures: fingers, rings, bubbles and the dark mask. */
export class GuideEffectManager {
  /** What was drawn for a step; its entry is gone once the step's pictures were cleared. */
  readonly guideEffectCache = new Map<number, DisplayObject[]>();

  /** Takes away everything, except the mask while a forced step goes on. */
  clearCurEffect(current: readonly GuideStep[] = [], force = true): void {
    for (const id of this.guideEffectCache.keys()) this.clearStep(id);
    this.guideEffectCache.clear();
    const map = explorationMap();
    if (map) map.curValidTouchPosXY = [];
    if (force || !current.some(({ isForce }) => isForce))
      GameRootLayer.gameLayer.switchDarkMaskForGuide(false);
  }

  /** Room for the pictures of a step; older ones go. */
  clearStep(id: number): void {
    for (const picture of this.guideEffectCache.get(id) ?? []) {
      Tween.removeTweens(picture);
      picture.removeSelf();
    }
    this.guideEffectCache.set(id, []);
  }

  showGuideMask(target: Target, maskCB?: () => void): void {
    const { width, height } = sizeOf(target);
    const { x, y } = middleOf(target);
    GameRootLayer.gameLayer.switchDarkMaskForGuide(true, {
      ...target.component.localToStage(x, y),
      r: 0.3 * (width + height),
      ...(maskCB && { maskCB }),
    });
  }

  /** Finger, ring and texts of a step that points at something. */
  pointAt(target: Target, step: GuideStep): void {
    const { kind, onMask } = kindOf(step.figType);
    const isOnMask = onMask || step.isForce;
    const finger = () => this.#addFinger(target, step, isOnMask);
    if (kind === 1) finger();
    else if (kind === 2 || kind === 3) this.#addRing(target, step, isOnMask, kind === 3 ? finger : undefined);
    if (step.tipsDir.length) this.#addTips(target, step);
    if (step.tipsDir2[1]) this.addTips2(step.tipsDir2[1], step.id);
  }

  /** A finger that shows three times what to drag where. */
  showDrag(from: DisplayObject, to: DisplayObject, id: number): void {
    const middle = ({ x, y, width, height }: DisplayObject) => ({ x: x + width / 2, y: y + height / 2 });
    const finger = Object.assign(new Image(FINGER), middle(from), { touchEnabled: false });
    from.parent?.add(finger);
    this.#keep(id, finger);
    const tween = Tween.get(finger as Image);
    for (let pass = 0; pass < 3; pass++) tween.to(middle(from), 0).to(middle(to), DRAG);
    tween.call(() => finger.removeSelf());
  }

  addTips2(text: string, id: number): void {
    const dialog = new StoryViewForGuide({ text });
    Object.assign(dialog, { touchChildren: false, bottom: 0 });
    this.#keep(id, dialog);
    GameRootLayer.gameLayer.bindView(dialog, FROM_SIDE, layers.maskLayer);
  }

  #addFinger(target: Target, { id, figDir }: GuideStep, onMask: boolean): void {
    const finger = new Image(FINGER);
    this.#put(finger, target, id, onMask);
    finger.rotation = -90 * (figDir - 1);
    const { y } = finger;
    Tween.get(finger, { loop: true })
      .to({ y: y - 15 }, BOB)
      .to({ y }, BOB);
  }

  #addRing(target: Target, { id }: GuideStep, onMask: boolean, done?: () => void): void {
    const drawn = this.guideEffectCache.get(id);
    Utils.DragonBoneTools.create('common_dianji', ring => {
      // The step is over.
      if (!drawn || this.guideEffectCache.get(id) !== drawn) return ring.dispose();
      this.#put(ring, target, id, onMask);
      ring.animation.play('common_dianji', 0);
      done?.();
    });
  }

  #addTips(target: Target, { id, tipsDir, isForce }: GuideStep): void {
    const [given = 1, text = '', [dx, dy] = [0, 0]] = tipsDir;
    const { kind: direction, onMask } = kindOf(given);
    const { width, height } = sizeOf(target);
    const tips = new TipsComponent(direction, text);
    const left = direction === 1 || direction === 4;
    // What stands on the map is higher than its tile.
    const rise = target.map && !target.at ? -1 : direction < 3 ? -0.3 : 0.3;
    const offset = { x: (left ? -0.3 : 0.3) * width + dx, y: rise * height + dy };
    this.#put(tips, target, id, onMask || isForce, offset);
  }

  /** Keeps its own size, whatever it lies in. */
  #put(picture: DisplayObject, target: Target, id: number, onMask: boolean, offset = { x: 0, y: 0 }): void {
    // Nothing can lie in a button: its look is its own.
    const { component, map } = target;
    const own = component instanceof Group && !(component instanceof Button) ? component : component.parent;
    const parent = onMask ? layers.maskLayer : (map ?? own);
    if (!parent) return;
    const { x, y } = middleOf(target);
    Object.assign(
      picture,
      ComponentUtils.getPosInView(component, { x: x + offset.x, y: y + offset.y }, parent),
      {
        scaleX: 1 / parent.scaleX,
        scaleY: 1 / parent.scaleY,
        touchEnabled: false,
        includeInLayout: false,
      },
    );
    parent.add(picture);
    this.#keep(id, picture);
  }

  #keep(id: number, picture: DisplayObject): void {
    this.guideEffectCache.get(id)?.push(picture);
  }
}
