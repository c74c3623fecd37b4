import type { EffectDisplay, EffectParams } from '../../app/effects.ts';
import { Utils } from '../../app/Utils.ts';
import { Tween } from '../../engine/tween.ts';
import { field, pause, speed, type Point } from '../field.ts';
import { Way, type Effect, type TargetEffect } from './display.ts';
import { Place, type FightObject } from './FightObject.ts';

/** Once, at a place of the field; a side of -1 mirrors it. */
export async function playAt(
  effect: Effect,
  { x, y }: Point,
  side: number,
  more: Partial<EffectParams> = {},
): Promise<void> {
  const { src, offset: [dx, dy] = [0, 0], z, timeScale = 1, delay } = effect;
  if (delay) await pause(delay);
  if (!src[0]) return;
  await Utils.DragonBoneTools.playOnce({
    effectName: src[0],
    parent: field.gp_battle,
    x: x + side * dx,
    y: y + dy,
    scaleX: side,
    timeScale: speed() * timeScale,
    ...(z !== undefined && { z }),
    ...more,
  });
}

/** Nothing if it can't be loaded. */
export const load = (name: string | undefined): Promise<EffectDisplay | undefined> =>
  new Promise(resolve => {
    if (name) Utils.DragonBoneTools.create(name, resolve, undefined, {}, () => resolve(undefined));
    else resolve(undefined);
  });

const tween = (target: object, to: object, ms: number): Promise<void> =>
  new Promise(resolve => {
    Tween.get(target)
      .to(to, ms / speed())
      .call(resolve);
  });

const distance = (from: Point, to: Point): number => Math.hypot(to.x - from.x, to.y - from.y);

/** Effects are drawn flying to the right; mirrored ones fly backwards. */
const turn = (from: Point, to: Point, isMirrored: boolean): number =>
  (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI + (isMirrored ? 180 : 0);

const shifted = ({ x, y }: Point, [dx, dy]: readonly [number, number] = [0, 0], side: number): Point => ({
  x: x + dx * side,
  y: y + dy * side,
});

/** To the target, back from it, or across the whole field. */
async function fly(
  effect: TargetEffect,
  display: EffectDisplay,
  attacker: FightObject,
  aim: Point,
): Promise<void> {
  const { type, scaleX = 1, scaleY, fixedWidth, offsetStart, dt = 0 } = effect;
  const side = attacker.side * scaleX;
  const { width, height } = field.gp_battle;
  const goal = type === Way.ACROSS ? { x: side < 0 ? -width : width, y: height / 2 } : aim;
  const hand = attacker.place(Place.HAND);
  const way = distance(hand, goal);
  const length = fixedWidth ?? display.width;
  // Its tip arrives, not its end.
  const share = way > length ? 1 - length / way : 1;
  const end = { x: hand.x + (goal.x - hand.x) * share, y: hand.y + (goal.y - hand.y) * share };
  const start = shifted(hand, offsetStart, side);
  const [from, to] = type === Way.BACK ? [end, start] : [start, end];
  Object.assign(display, { ...from, scaleX: side, rotation: turn(start, end, side < 0) });
  if (scaleY !== undefined) display.scaleY = scaleY;
  display.animation.play(undefined, 0);
  await tween(display, to, dt);
}

/** From the attacker's hand to the target; one that grows may pull the target back with it. */
async function shine(
  effect: TargetEffect,
  display: EffectDisplay,
  attacker: FightObject,
  target: FightObject,
  aim: Point,
): Promise<void> {
  const { type, fixedWidth, offsetStart, timeScale = 1, dt = 0, tarFlyConfig } = effect;
  const start = shifted(attacker.place(Place.HAND), offsetStart, attacker.side);
  const isGrowing = type === Way.GROWING_BEAM;
  const length = (!isGrowing && fixedWidth) || display.width || 1;
  const scaleX = (attacker.side * distance(start, aim)) / length;
  const rotation = turn(start, aim, attacker.side < 0);
  Object.assign(display, { ...start, rotation, scaleX: isGrowing ? 0 : scaleX });
  if (!isGrowing) display.animation.timeScale = speed() * timeScale;
  display.animation.play();
  if (!isGrowing) return pause(dt);
  await tween(display, { scaleX }, dt);
  const pull = tarFlyConfig?.[0] === 2 && tween(target, { x: attacker.x, y: attacker.y }, dt);
  await Promise.all([tween(display, { scaleX: 0 }, dt), pull]);
  if (!pull) return;
  await pause(tarFlyConfig![2]);
  Object.assign(target, target.home);
}

/** Resolves when the effect hits; one that is missing hits at once. */
export async function reachTarget(
  attacker: FightObject,
  target: FightObject,
  effect: TargetEffect,
  hit = 1,
): Promise<void> {
  const { type, src, srcBySelfCamp, posType, piaDelay = 0 } = effect;
  const aim = target.place(posType);
  const names = (target.camp === attacker.camp && srcBySelfCamp) || src;
  const name = names[(hit - 1) % names.length];
  if (type === Way.AT || type === Way.AT_FIXED) {
    void playAt({ ...effect, src: name ? [name] : [], delay: 0 }, aim, attacker.side);
    return pause(type === Way.AT_FIXED ? piaDelay * speed() : piaDelay);
  }
  const display = await load(name);
  if (!display) return;
  if (!attacker.stage || !target.stage) return display.dispose();
  field.gp_battle.add(display);
  display.animation.timeScale = speed();
  const isBeam = type === Way.BEAM || type === Way.GROWING_BEAM;
  await (isBeam ? shine(effect, display, attacker, target, aim) : fly(effect, display, attacker, aim));
  display.dispose();
}
