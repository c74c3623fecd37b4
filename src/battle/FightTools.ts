/*
 * Plays one attack on the battle field: it moves the attacker, starts effects and tells targets
 * when to take their queued results. handleSkill builds an Attack and returns its play promise,
 * which settles when either a fixed delay or the hit-bringing effects are over. Hits come from one
 * of several sources, chosen by the skill's fields: a timer, arriving effects, marks inside an
 * animation, or a row of timed blows. Whatever these leave undelivered is handed over at the end
 * of play. The landed callback can be reached from several of these paths, and a flag lets it
 * through once.
 */
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { MODEL_ACTION_NAME } from '../data/display/animations.ts';
import { clock } from '../engine/clock.ts';
import { ColorMatrixFilter } from '../engine/display/filters.ts';
import { Ev } from '../engine/events.ts';
import { Tween } from '../engine/tween.ts';
import { field, pause, speed, type Point } from './field.ts';
import { FIGHT_CONST } from './FIGHT_CONST.ts';
import type { Effect, ScreenEffect, SkillDisplay, TargetEffect } from './skills/display.ts';
import { load, playAt, reachTarget } from './skills/effects.ts';
import type { FightObject } from './skills/FightObject.ts';
import { handleCustomAct } from './skills/sceneActs.ts';

const { ACT_FACE_2_FACE_FLY_T: FLIGHT } = FIGHT_CONST;
const { GJ } = MODEL_ACTION_NAME;
const DONE = 1000;
const SHAKE = 3;

/** Images of a fighter are bluish. */
export const ghost = new ColorMatrixFilter([1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 200, 0, 0, 0, 1, 0]);

/** An image of the attacker strikes a target. */
export async function showFenShen(attacker: FightObject, target: FightObject, timeScale = 1): Promise<void> {
  const image = await load(attacker.modelName);
  if (!image) return;
  // The target may have left the field while the image was loading.
  if (!target.parent) return image.dispose();
  const { x, y, side, modelScale } = target;
  // With an attacker of side 1, a target at x 500 and a reach of 80, the image stands at 420; with
  // side -1 it stands at 580.
  const place = { x: x - attacker.side * target.reach, y, scaleX: -side * modelScale, scaleY: modelScale };
  target.parent.add(Object.assign(image, place), target.parent.indexOf(target) + 1);
  image.filters = [ghost];
  image.animation.timeScale = speed() * timeScale;
  image.animation.once(Ev.COMPLETE, () => image.dispose());
  image.animation.play(GJ, 1);
}

/** One attack: who moves where, which effects play, and when each target is hit. */
class Attack {
  /** Where the attacker strikes, one place after the other. */
  readonly #goals: Point[];
  readonly #start: Point | undefined;
  #hasLanded = false;

  constructor(
    private readonly attacker: FightObject,
    private readonly targets: readonly FightObject[],
    private readonly skill: SkillDisplay,
    private readonly landed: () => void,
    /** How often each target is hit. */
    private readonly hits: ReadonlyMap<FightObject, number>,
  ) {
    this.#goals = this.#findGoals();
    // The first goal is taken out, so #goals holds what #moveOn still has to visit. With three
    // targets of kind 2, #start is at the first and two goals remain.
    this.#start = this.#goals.shift();
  }

  async play(): Promise<void> {
    const { attacker, skill, targets } = this;
    const { allAttkDelay: windUp } = attacker;
    const { delyByPia, delyEachTar, attackFrameDelay, attackDoneDelay = DONE } = skill;
    // With either field set, the end of play is the end of the effects, and the attackFrameDelay
    // timer stays off because the effects time the hits themselves.
    const followsEffects = delyByPia || delyEachTar !== undefined;
    for (const act of skill.customAct ?? []) void handleCustomAct(act, attacker);
    if (skill.meFlyConfig?.[0] === 3 && !skill.noGJ)
      for (const target of targets) void showFenShen(attacker, target);
    else if (this.#start) this.#strikeAt(this.#start);
    else if (!skill.noGJ) attacker.playAction(GJ, 1);
    if (skill.tarFlyConfig && targets[0]) this.#pull(targets[0], skill.tarFlyConfig);
    if (attackFrameDelay !== undefined && !followsEffects)
      void pause(windUp + attackFrameDelay).then(() => this.#hitAll());

    const effects = pause(windUp + (this.#start ? FLIGHT : 0)).then(() => this.#playEffects());
    // With windUp 200 and no attackDoneDelay, an attack that does not follow its effects ends
    // after pause(1200), even if effects are still playing.
    await (followsEffects ? effects : pause(windUp + attackDoneDelay));
    // What a slow or missing effect has not delivered must not get lost.
    for (const target of targets) target.onAttackFrame();
    this.#land();
  }

  #findGoals(): Point[] {
    const { attacker, targets, skill } = this;
    const [kind, dx, dy] = skill.meFlyConfig ?? [0];
    if (skill.noGJ) return [];
    if (kind === 1) return [this.#fromMiddle(dx, dy)];
    if (kind !== 2) return [];
    // One place in front of each target, measured from its home and not from where it stands now.
    return targets.map(({ home }) => ({ x: home.x - attacker.side * attacker.reach, y: home.y + 10 }));
  }

  #fromMiddle(dx = 0, dy = 0): Point {
    const { width, height } = field.gp_battle;
    return { x: width / 2 - this.attacker.side * dx, y: height / 2 + dy };
  }

  #land(): void {
    // The timer, an arriving effect and the end of play can all come here; the first one wins.
    if (this.#hasLanded) return;
    this.#hasLanded = true;
    this.landed();
  }

  // ---- Who moves

  #strikeAt(goal: Point): void {
    const { attacker, skill } = this;
    const [, , , stay = 0] = skill.meFlyConfig!;
    for (const effect of skill.effectFly ?? [])
      void playAt(effect, attacker.place(effect.posType), attacker.side);
    const way = Tween.get(attacker)
      .to(goal, FLIGHT / speed())
      .call(() => {
        attacker.setZOrder(true);
        attacker.playAction(GJ, 1);
      });
    const isLeadOn = skill.delyEachTar !== undefined && skill.delyEachTarNeedGJByFrame;
    // The attacker stays out when it is in a combo, or when #moveOn leads it from target to target
    // and then home.
    if (attacker.isComboing || skill.isComboing || isLeadOn) return;
    way
      .wait((attacker.flyBackDelay + stay) / speed())
      .to(attacker.home, FLIGHT / 2 / speed())
      .call(() => attacker.setZOrder(false));
  }

  #pull(target: FightObject, [, dx, dy, stay = 0]: NonNullable<SkillDisplay['tarFlyConfig']>): void {
    Tween.get(target)
      .to(this.#fromMiddle(dx, dy), FLIGHT / speed())
      .call(() => target.setZOrder(true))
      .wait((target.flyBackDelay + stay) / speed())
      .to(target.home, FLIGHT / 2 / speed())
      .call(() => target.setZOrder(false));
  }

  // ---- What is seen, and when it hits

  /** Resolves with the last effect that brings hits. */
  async #playEffects(): Promise<void> {
    const { attacker, skill } = this;
    const { effectSrc = [], effectQP = [], effectsTar = [], delyEachTar } = skill;
    for (const effect of effectSrc)
      void pause(attacker.allAttkDelay).then(() =>
        playAt(effect, this.#start ?? attacker.place(effect.posType), attacker.side),
      );
    await Promise.all([
      ...effectQP.map(effect => this.#playOverField(effect)),
      ...effectsTar.map(effect =>
        delyEachTar === undefined ? this.#playAtTargets(effect) : this.#hitOneByOne(effect, delyEachTar),
      ),
    ]);
  }

  async #playOverField({
    piaEffect,
    posType,
    scaleX = 1,
    scaleY = 1,
    offset: [dx, dy] = [0, 0],
    ...effect
  }: ScreenEffect): Promise<void> {
    const { attacker, targets, skill } = this;
    const { width, height } = field.gp_battle;
    await pause(attacker.allAttkDelay);
    // posType 1 lays the effect on the first target's line and drops dy; otherwise dy counts from
    // the middle of the field.
    const line = posType === 1 ? targets[0]?.y : undefined;
    const place = { x: width / 2 + attacker.side * dx, y: line ?? height / 2 + dy };
    // pia_count has to come before the first pia mark for the targets to learn the number of hits.
    // A value of 3 and three pia marks give (1, 3), (2, 3) and (3, 3).
    let [hit, count] = [1, 0];
    const marks: Record<string, (value: number) => void> = {
      pz: () => notify(CN.FIGHT_PZ, { pz: SHAKE }),
      pia_count: value => (count = value),
      pia: () => {
        for (const target of skill.delyByPia ? targets : []) {
          target.onAttackFrame(hit, count);
          if (piaEffect) void playAt(piaEffect, target.place(piaEffect.posType), attacker.side);
        }
        hit++;
      },
    };
    await playAt(effect, place, attacker.side, {
      scaleX: attacker.side * scaleX,
      scaleY,
      frameCB: ({ name, ints: [value = 0] }) => marks[name]?.(value),
    });
  }

  async #playAtTargets(effect: TargetEffect): Promise<void> {
    await pause(effect.delay);
    const arrivals = this.targets.map(async target => {
      await reachTarget(this.attacker, target, effect);
      // With attackFrameDelay set, the hit comes from #hitAll or from the pia marks, and arriving
      // here must not deliver it a second time.
      if (this.skill.attackFrameDelay === undefined) this.#hit(target);
    });
    await Promise.all(arrivals);
  }

  #hit(target: FightObject, hit?: number, count?: number): void {
    target.onAttackFrame(hit, count);
    void this.#playHit(target);
    this.#land();
  }

  async #playHit(target: FightObject): Promise<void> {
    const play = (effect: Effect) => playAt(effect, target.place(effect.posType), this.attacker.side);
    await Promise.all((this.skill.effectsTarPia ?? []).map(play));
  }

  #hitAll(): void {
    for (const target of this.targets) {
      target.onAttackFrame();
      void this.#playHit(target);
    }
    clock.nextFrame(() => this.#land());
  }

  async #hitOneByOne(effect: TargetEffect, gap: number): Promise<void> {
    const { attacker, targets, skill } = this;
    const { attackFrameDelay = 0, speedUpEveryHurt = 0, delyEachTarNeedGJByFrame: blow } = skill;
    // Two hits on A and one on B make three blows in a row: A 1/2, A 2/2, B 1/1. Their index runs
    // across targets, and a target missing from hits gets one.
    const blows = targets.flatMap(target => {
      const count = this.hits.get(target) ?? 1;
      return Array.from({ length: count }, (_, index) => ({ target, hit: index + 1, count }));
    });
    const strike = async ({ target, hit, count }: (typeof blows)[number], index: number) => {
      // All blows start together and wait out their own time. With attackFrameDelay 100, gap 200
      // and speedUpEveryHurt 0.5 they fall after 100, 300 / 1.5 = 200 and 500 / 2 = 250.
      const haste = 1 + speedUpEveryHurt * index;
      await pause((attackFrameDelay + gap * index) / haste);
      if (blow) {
        attacker.updataSpeed(haste * blow[1]);
        attacker.playAction(GJ, 1, blow[0]);
      }
      await pause((effect.delay ?? 0) / haste);
      await reachTarget(attacker, target, effect, hit);
      target.onAttackFrame(hit, count);
      // The attacker leaves a target after its last blow. #land is not called on this path, so
      // landed waits for the end of play.
      if (blow && hit === count) this.#moveOn(target === targets.at(-1));
      await this.#playHit(target);
    };
    await Promise.all(blows.map(strike));
  }

  /** To the next target, or home after the last one. */
  #moveOn(isLast: boolean): void {
    const { attacker } = this;
    const next = this.#goals.shift();
    if (isLast) {
      attacker.updataSpeed();
      attacker.playAction();
    }
    const goal = isLast ? attacker.home : next;
    // Without flight goals there is no next place, and the attacker stays where it is until the
    // last target.
    if (!goal) return;
    Tween.get(attacker)
      .to(goal, (isLast ? FLIGHT / 2 : FLIGHT) / speed())
      .call(() => attacker.setZOrder(!isLast));
  }
}

/** Turns attacks into movement, effects and hits. */
export const FightTools = {
  /** Resolves when the next attack may begin; `landed` runs once, with the first hit. */
  handleSkill: (
    attacker: FightObject,
    targets: readonly FightObject[],
    skill: SkillDisplay,
    landed: () => void,
    hits: ReadonlyMap<FightObject, number> = new Map(),
  ): Promise<void> => new Attack(attacker, targets, skill, landed, hits).play(),
};
