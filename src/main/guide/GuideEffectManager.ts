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
import type { GuideStep } from './flows.ts';
import { StoryViewForGuide } from './stories.ts';

const FINGER = 'xinshou_img_shouzhi_png';
const BOB = 500;
const FROM_SIDE = 3;
const DRAG = 700;

/** What a picture belongs to: a component, or a point in a group. */
interface Place {
  component?: DisplayObject;
  at?: Point;
  parent?: Group;
}

/** Two digits: the same on the mask layer. */
const kindOf = (value: number) =>
  value >= 10 ? { kind: Math.floor(value / 10), onMask: true } : { kind: value, onMask: false };

/** A bubble whose tail points at its target: 1 up-left of it, then clockwise. */
class TipsComponent extends skinned('TipsComponentSkin', Component) {
  constructor(direction: number, text: string) {
    super();
    this.createParts();
    this.touchEnabled = this.touchChildren = false;
    const [left, above] = [direction === 1 || direction === 4, direction < 3];
    this.lb_tips.text = text;
    this.img_tail.source = above ? 'kit_json.bubble_tip' : '';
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

  showGuideMask({ component, at }: Place, r?: number, maskCB?: () => void): void {
    const size = component ? (component.width + component.height) / 4 : 0;
    const { x, y } = at ?? component!.localToStage(component!.width / 2, component!.height / 2);
    GameRootLayer.gameLayer.switchDarkMaskForGuide(true, {
      x,
      y,
      r: (r ?? size) * 1.2,
      ...(maskCB && { maskCB }),
    });
  }

  /** Finger, ring and texts of a step that points at something. */
  pointAt(place: Place, step: GuideStep): void {
    const { kind, onMask } = kindOf(step.figType);
    const isOnMask = onMask || step.isForce;
    const finger = () => this.#addFinger(place, step, isOnMask);
    if (kind === 1) finger();
    else if (kind === 2 || kind === 3) this.#addRing(place, step, isOnMask, kind === 3 ? finger : undefined);
    if (step.tipsDir.length) this.#addTips(place, step);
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
    Object.assign(dialog, { touchEnabled: false, touchChildren: false, bottom: 0 });
    this.#keep(id, dialog);
    GameRootLayer.gameLayer.bindView(dialog, FROM_SIDE, layers.maskLayer);
  }

  #addFinger(place: Place, { id, figDir }: GuideStep, onMask: boolean): void {
    const finger = new Image(FINGER);
    this.#put(finger, place, id, onMask);
    finger.rotation = -90 * (figDir - 1);
    const { y } = finger;
    Tween.get(finger, { loop: true })
      .to({ y: y - 15 }, BOB)
      .to({ y }, BOB);
  }

  #addRing(place: Place, { id }: GuideStep, onMask: boolean, done?: () => void): void {
    const drawn = this.guideEffectCache.get(id);
    Utils.DragonBoneTools.create('common_dianji', ring => {
      // The step is over.
      if (!drawn || this.guideEffectCache.get(id) !== drawn) return ring.dispose();
      this.#put(ring, place, id, onMask);
      ring.animation.play('common_dianji', 0);
      done?.();
    });
  }

  #addTips(place: Place, { id, tipsDir, isForce }: GuideStep): void {
    const [given = 1, text = '', [dx, dy] = [0, 0]] = tipsDir;
    const { kind: direction, onMask } = kindOf(given);
    const { width = 60, height = 60 } = place.component ?? {};
    const tips = new TipsComponent(direction, text);
    const left = direction === 1 || direction === 4;
    const offset = { x: (left ? -0.3 : 0.3) * width + dx, y: (direction < 3 ? -0.3 : 0.3) * height + dy };
    this.#put(tips, place, id, onMask || isForce, offset);
  }

  /** Keeps its own size, whatever it lies in. */
  #put(
    picture: DisplayObject,
    { component, at, parent }: Place,
    id: number,
    onMask: boolean,
    offset = { x: 0, y: 0 },
  ): void {
    // Nothing can lie in a button: its look is its own.
    const own = component instanceof Group && !(component instanceof Button) ? component : component?.parent;
    const target = parent ?? (onMask ? layers.maskLayer : own);
    if (!target) return;
    const middle = component && {
      x: component.width / 2 + offset.x,
      y: component.height / 2 + offset.y,
    };
    const point = at
      ? { x: at.x + offset.x, y: at.y + offset.y }
      : ComponentUtils.getPosInView(component!, middle, target);
    Object.assign(picture, point, {
      scaleX: 1 / target.scaleX,
      scaleY: 1 / target.scaleY,
      touchEnabled: false,
      includeInLayout: false,
    });
    target.add(picture);
    this.#keep(id, picture);
  }

  #keep(id: number, picture: DisplayObject): void {
    this.guideEffectCache.get(id)?.push(picture);
  }
}
