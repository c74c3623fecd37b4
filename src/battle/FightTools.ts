import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { Utils } from '../app/Utils.ts';
import { MODEL_ACTION_NAME } from '../data/display/animations.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { Tween } from '../engine/tween.ts';
import { FIGHT_CONST } from './FIGHT_CONST.ts';

export interface Point {
  x: number;
  y: number;
}

/** What the choreography asks of those on the field. */
interface Fighter extends DisplayObject {
  /** 1 on the left, -1 on the right. */
  readonly side: 1 | -1;
  readonly home: Point;
  /** How far from its target it strikes. */
  readonly reach: number;
  readonly allAttkDelay: number;
  place(type?: number): Point;
  playAction(name?: string, times?: number): void;
  /** Runs to a place, strikes, and goes home. */
  strikeAt(goal: Point, wait: number): void;
  /** Takes the hits that wait. */
  onAttackFrame(): void;
}

/** Places on a fighter that effects start from or aim at. */
export const Place = { BODY: 0, FEET: 1, HAND: 3, HEAD: 4 } as const;

interface Effect {
  src: readonly string[];
  posType?: number;
  offset?: readonly [dx: number, dy: number];
  /** Index in the field; absent: on top. */
  z?: number;
  timeScale?: number;
  delay?: number;
}

interface TargetEffect extends Effect {
  /** 0 plays at the target, 1 flies to it. */
  type: 0 | 1;
  /** From the start at the target to the hit. */
  piaDelay?: number;
  /** Time of the flight. */
  dt?: number;
}

/** How a skill looks: a row of `g_skill`. All times are milliseconds at speed 1. */
export interface SkillDisplay {
  noGJ?: boolean;
  /** Kind of move (0 none, 1 to the middle, 2 to the target), distance, and how long to stay. */
  meFlyConfig?: readonly [kind: number, dx: number, dy: number, wait: number];
  effectSrc?: readonly Effect[];
  effectQP?: readonly Effect[];
  effectsTar?: readonly TargetEffect[];
  effectsTarPia?: readonly Effect[];
  /** All targets are hit at this time; absent: each when its effect arrives. */
  attackFrameDelay?: number;
  attackDoneDelay?: number;
  /** Amplitude of a shake of the screen, and when. */
  customAct?: readonly { type: 'pz'; delay?: number; pz: number }[];
}

const { ACT_FACE_2_FACE_FLY_T: FLIGHT } = FIGHT_CONST;

export const speed = (): number => Utils.TimerManager.getTimeScale();

export const pause = (ms = 0): Promise<void> =>
  new Promise(resolve => clock.setTimeout(resolve, ms / speed()));

/** Turns an attack into movement, effects and hits. */
export const FightTools = {
  /** Fighters and effects. */
  gp_battle: new Group(),
  /** Numbers, above all fighters. */
  gp_battle_up: new Group(),

  bindView(battle: Group, above: Group): void {
    FightTools.gp_battle = battle;
    FightTools.gp_battle_up = above;
  },

  /** Who stands further up is behind the others. Effects keep their places. */
  resortZOrder(): void {
    const { gp_battle } = FightTools;
    const present = gp_battle.children.filter(child => 'home' in child);
    const places = present.map(fighter => gp_battle.indexOf(fighter));
    present.sort((a, b) => a.y - b.y);
    for (const [index, fighter] of present.entries()) gp_battle.setIndex(fighter, places[index]!);
  },

  /** Resolves when the next attack may begin; `landed` runs once, with the first hit. */
  async handleSkill(
    attacker: Fighter,
    targets: readonly Fighter[],
    skill: SkillDisplay,
    landed: () => void,
  ): Promise<void> {
    const { side } = attacker;
    let isFirst = true;
    const hit = (target: Fighter) => {
      target.onAttackFrame();
      for (const effect of skill.effectsTarPia ?? []) void play(effect, target.place(effect.posType), side);
      if (isFirst) landed();
      isFirst = false;
    };
    for (const { delay, pz } of skill.customAct ?? [])
      void pause(delay).then(() => notify(CN.FIGHT_PZ, { pz }));
    const goal = goalOf(attacker, targets[0]!, skill);
    if (goal) attacker.strikeAt(goal, skill.meFlyConfig![3]);
    else if (!skill.noGJ) attacker.playAction(MODEL_ACTION_NAME.GJ, 1);

    await pause(attacker.allAttkDelay + (goal ? FLIGHT : 0));
    for (const effect of skill.effectSrc ?? [])
      void play(effect, goal ?? attacker.place(effect.posType), side);
    const { width, height } = FightTools.gp_battle;
    for (const effect of skill.effectQP ?? []) void play(effect, { x: width / 2, y: height / 2 }, side);
    const isTimed = skill.attackFrameDelay !== undefined;
    if (isTimed) void pause(skill.attackFrameDelay).then(() => targets.forEach(hit));
    for (const effect of skill.effectsTar ?? [])
      for (const target of targets) void reach(attacker, target, effect).then(() => isTimed || hit(target));

    await pause(skill.attackDoneDelay ?? 1000);
    // What a slow or missing effect has not delivered must not get lost.
    for (const target of targets) target.onAttackFrame();
    if (isFirst) landed();
    isFirst = false;
  },
};

function goalOf(attacker: Fighter, target: Fighter, { noGJ, meFlyConfig }: SkillDisplay): Point | undefined {
  const [kind, dx, dy] = meFlyConfig ?? [0, 0, 0];
  const { width, height } = FightTools.gp_battle;
  if (noGJ || !kind) return undefined;
  if (kind === 1) return { x: width / 2 - attacker.side * dx, y: height / 2 + dy };
  return { x: target.home.x - attacker.side * attacker.reach, y: target.home.y + 10 };
}

async function play(effect: Effect, { x, y }: Point, side: number): Promise<void> {
  const { src, offset: [dx, dy] = [0, 0], z, timeScale = 1, delay } = effect;
  if (delay) await pause(delay);
  await Utils.DragonBoneTools.playOnce({
    effectName: src[0]!,
    parent: FightTools.gp_battle,
    x: x + side * dx,
    y: y + dy,
    scaleX: side,
    timeScale: speed() * timeScale,
    ...(z !== undefined && { z }),
  });
}

/** Resolves when the effect hits. */
async function reach(attacker: Fighter, target: Fighter, effect: TargetEffect): Promise<void> {
  const aim = target.place(effect.posType);
  if (effect.type === 0) {
    void play(effect, aim, attacker.side);
    return pause((effect.delay ?? 0) + (effect.piaDelay ?? 0));
  }
  await pause(effect.delay);
  const from = attacker.place(Place.HAND);
  const turn = attacker.side < 0 ? 180 : 0;
  await new Promise<void>(resolve => {
    Utils.DragonBoneTools.create(
      effect.src[0]!,
      missile => {
        missile.rotation = (Math.atan2(aim.y - from.y, aim.x - from.x) * 180) / Math.PI + turn;
        FightTools.gp_battle.add(Object.assign(missile, { ...from, scaleX: attacker.side }));
        missile.animation.play(undefined, 0);
        Tween.get(missile as Point)
          .to({ x: aim.x, y: aim.y }, (effect.dt ?? 0) / speed())
          .call(() => {
            missile.dispose();
            resolve();
          });
      },
      undefined,
      {},
      resolve,
    );
  });
}
