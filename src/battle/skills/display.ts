import { Config } from '../../data/Config.ts';
import { parseJson } from '../../engine/json.ts';

export interface Effect {
  src: readonly string[];
  posType?: number;
  /** Forwards and down. */
  offset?: readonly [dx: number, dy: number];
  /** Index in the field; absent: on top. */
  z?: number;
  timeScale?: number;
  delay?: number;
}

/** Over the whole field. */
export interface ScreenEffect extends Effect {
  scaleX?: number;
  scaleY?: number;
  /** Plays at every target with each of its hits. */
  piaEffect?: Effect;
}

/** How an effect comes to a target. */
export const Way = { AT: 0, FLY: 1, BEAM: 2, GROWING_BEAM: 3, BACK: 4, ACROSS: 5, AT_FIXED: 6 } as const;

export interface TargetEffect extends Effect {
  type: (typeof Way)[keyof typeof Way];
  /** Instead of `src`, for targets on the own side. */
  srcBySelfCamp?: readonly string[];
  /** From the start at the target to the hit. */
  piaDelay?: number;
  /** Time of the flight, or of the beam. */
  dt?: number;
  scaleX?: number;
  scaleY?: number;
  /** Instead of the effect's own length; not for growing beams. */
  fixedWidth?: number;
  offsetStart?: readonly [dx: number, dy: number];
  /** Kind 2: a beam pulls its target to the attacker; the last number is how long it stays there. */
  tarFlyConfig?: readonly [kind: number, _unused: number, wait: number];
}

export interface SceneAct {
  type: 'sky_color' | 'pz' | 'obj_src' | 'hide_self_camp';
  delay?: number;
  dt?: number;
  /** Bits of red 4, green 2, blue 1. */
  CMOffsetColorType?: number;
  CMOffsetFactor?: number;
  pz?: number;
  alpha?: number;
  value?: boolean;
}

/** Kind of move (0 none, 1 to the middle, 2 to the targets, 3 images of the attacker), distance, how long to stay. */
type Move = readonly [kind: number, dx?: number, dy?: number, wait?: number];

/** How a skill looks: a row of `g_skill`. All times are milliseconds at speed 1. */
export interface SkillDisplay {
  /** The attacker does nothing. */
  noGJ?: boolean;
  meFlyConfig?: Move;
  /** The first target is pulled to the middle. */
  tarFlyConfig?: Move;
  /** The attacker stays where it has struck. */
  isComboing?: boolean;
  effectFly?: readonly Effect[];
  effectSrc?: readonly Effect[];
  effectQP?: readonly ScreenEffect[];
  /** The effect over the field says when it hits. */
  delyByPia?: boolean;
  effectsTar?: readonly TargetEffect[];
  effectsTarPia?: readonly Effect[];
  /** All targets are hit at this time; absent: each when its effect arrives. */
  attackFrameDelay?: number;
  /** One result after the other, with this time between them. */
  delyEachTar?: number;
  /** Each of those hits comes faster than the one before. */
  speedUpEveryHurt?: number;
  /** The attacker strikes again for each of those hits, from a frame of its blow. */
  delyEachTarNeedGJByFrame?: readonly [frame: number, speed: number];
  attackDoneDelay?: number;
  customAct?: readonly SceneAct[];
}

export const SOMETHING = 'common_skill_zhanzhengnuhou';

/** Tables may fill what a look doesn't have: with 0, nothing or an empty object. Its own values are never objects. */
const isThere = (value: unknown): boolean =>
  typeof value === 'object' ? Array.isArray(value) : Boolean(value);

/** What a skill shows, by the number of the attacker's skin; nothing for one without a look of its own. */
export function displayOf(
  skillId: number | undefined,
  skin = 0,
  fallback = SOMETHING,
): SkillDisplay | undefined {
  const { modelId, dermaModelId } = Config.skillBaseConfig()[skillId ?? 0] ?? {};
  const model = (skin && parseJson<string[]>(dermaModelId)?.[skin - 1]) || modelId;
  const looks = Config.skillConfig() as Record<string, SkillDisplay | undefined>;
  const look = model ? (looks[model] ?? looks[fallback]) : undefined;
  return look && Object.fromEntries(Object.entries(look).filter(([, value]) => isThere(value)));
}
