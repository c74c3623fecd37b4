import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GuideConditionSubType } from '../../data/enums/guide.ts';
import type { GuideCondition as Condition } from '../../data/tables.ts';

export interface GuideStep {
  readonly id: number;
  readonly flowTarget: readonly Condition[];
  /** Darkens everything but its target. */
  readonly isForce: boolean;
  /** Its tap saves what the flow waits for. */
  readonly isKeyOppr: boolean;
  readonly figType: number;
  readonly figDir: number;
  /** Story lines before its pointer, and after its completion. */
  readonly tips: readonly number[];
  readonly tipsAfter: readonly number[];
  readonly cond: readonly Condition[];
  readonly target: readonly Condition[];
  readonly operation: readonly [kind?: number, parameters?: readonly any[]];
  readonly tipsDir: readonly [direction?: number, text?: string, offset?: readonly [number, number]];
  readonly tipsDir2: readonly [unused?: unknown, text?: string];
  /** What follows the key step in its flow. */
  stepsCache: readonly GuideStep[];
  showTimes: number;
}

export interface GuideFlow {
  readonly id: number;
  readonly steps: readonly GuideStep[];
}

/** What a step waits for: its own target, or else its flow's. */
export const targetOf = ({ target, flowTarget }: GuideStep): readonly Condition[] =>
  target.length ? target : flowTarget;

/** The record that says that it was done; that of its flow would end the steps behind it. */
export const recordOf = ({ target }: GuideStep): number | undefined =>
  target.find(([kind]) => kind === GuideConditionSubType.GUIDE_RECODRD)?.[1][0];

export function makeFlow(id: number): GuideFlow {
  const row = Config.guideFlowConfig()[id]!;
  const flowTarget = readCell(row.target);
  const steps = readCell(row.steps).map((stepId): GuideStep => {
    const step = Config.guideStepConfig()[stepId];
    if (!step) throw new Error(`${id}新手配置错误`);
    return {
      id: stepId,
      flowTarget,
      isForce: Boolean(step.isForce),
      isKeyOppr: Boolean(step.isKeyOppr),
      figType: Number(step.figType) || 0,
      figDir: Number(step.figDir) || 1,
      tips: readCell(step.tips),
      tipsAfter: readCell(step.tipsAfter),
      cond: readCell(step.cond),
      target: readCell(step.target),
      operation: readCell(step.operation),
      tipsDir: readCell(step.tipsDir),
      tipsDir2: readCell(step.tipsDir2),
      stepsCache: [],
      showTimes: 0,
    };
  });
  steps.forEach((step, index) => {
    if (step.isKeyOppr) step.stepsCache = steps.slice(index + 1);
  });
  return { id, steps };
}
