import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { readRecord } from '../../engine/json.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { FightMagical } from '../FightMagical.ts';
import type { FightModel } from '../FightModel.ts';
import { FightTools } from '../FightTools.ts';
import type { SkillDisplay } from '../skills/display.ts';
import type { FightObject } from '../skills/FightObject.ts';

export const MELEE = 'common_skill_huikan';
export const RANGED = 'common_skill_gong';

/** Body of `FIGHT_LET_OBJ_RELEASE_SKILL`. */
export interface SkillTest {
  id: number;
  /** Named twice, somebody is hit twice. */
  tIds: readonly number[];
  /** Name of the skill's look. */
  skill: string;
  cb?: () => void;
}

/** Body of `FIGHT_CHANGE_ALL_MODEL`: a model, or the look of a skill that its owner shall show. */
export interface ModelChange {
  modelFixed?: string;
  model?: string;
}

const KEY = 'FightTestInput_skill';
const DOLL = 41_000_001;
const STAND_IN = 41_010_040;

/** Gives a hero another model until the client starts anew. */
export function disguise(code: number, model: string): void {
  const heroes = Config.allHeroConfig();
  heroes[code] = { ...heroes[code]!, model };
}

/** What developers type; nothing if it is no JSON. */
export function typed<T>(text: string): T | undefined {
  try {
    return JSON.parse(text) as T;
  } catch {
    return undefined;
  }
}

const displayOf = (name: string) => (Config.skillConfig() as Record<string, SkillDisplay | undefined>)[name];

export async function releaseSkill(
  fighters: ReadonlyMap<number, FightModel | FightMagical>,
  { id, tIds, skill, cb }: SkillTest,
): Promise<void> {
  const actor = fighters.get(id);
  const targets = tIds.flatMap(target => fighters.get(target) ?? []);
  const display = displayOf(skill);
  if (!actor || !targets.length || !display) return tell('输入参数有误');
  const hits = new Map<FightObject, number>();
  for (const target of targets) {
    hits.set(target, (hits.get(target) ?? 0) + 1);
    target.pushCurOnAttackFrame({
      entityId: target.entity.entityId!,
      value: -1,
      status: random.pick([1, 2, 4]),
      buffAdd: [],
      buffRemove: [],
    });
  }
  await FightTools.handleSkill(actor, [...hits.keys()], display, () => {}, hits);
  cb?.();
}

/** The hero to put in everybody's place. */
export function heroFor({ modelFixed, model }: ModelChange): number {
  if (modelFixed) {
    disguise(DOLL, modelFixed);
    return DOLL;
  }
  const skills = Object.entries(Config.skillBaseConfig()).filter(([, { modelId }]) => modelId === model);
  const owns = ({ actSkill, normalSkill }: { actSkill?: number; normalSkill?: number }) =>
    skills.some(([id]) => Number(id) === actSkill || Number(id) === normalSkill);
  const [code] = Object.entries(Config.allHeroConfig()).find(([, hero]) => owns(hero)) ?? [];
  if (code) return Number(code);
  tell(skills.length ? '找不到tarCode' : '找不到skillId');
  tell('使用临时模型');
  return STAND_IN;
}

/** Tools on the battle screen: whoever stands there shows any skill on anybody. */
export class SkillTestTools extends skinned('SkillTestToolsSkin', Component) {
  constructor() {
    super();
    this.createParts();
    const stored = readRecord<string>(Utils.LocalStorageUtil.getItem(KEY, true));
    for (const name of ['et_attackId', 'et_skill', 'et_defend', 'et_modelFixed'] as const)
      this[name].text = stored[name] ?? '';
    this.btn_attack.onTap(() => this.#test(this.et_skill.text));
    this.btn_melee.onTap(() => this.#test(MELEE));
    this.btn_ranged.onTap(() => this.#test(RANGED));
    this.btn_model.onTap(() => {
      const modelFixed = this.et_modelFixed.text;
      const change: ModelChange = modelFixed ? { modelFixed } : { model: this.et_skill.text };
      notify(CN.FIGHT_CHANGE_ALL_MODEL, change);
    });
  }

  /** The first of the targets strikes back. */
  #test(skill: string): void {
    const [et_attackId, et_defend] = [this.et_attackId.text, this.et_defend.text];
    const id = Number(et_attackId);
    const tIds = typed<number[]>(et_defend);
    if (!skill || !id || !Array.isArray(tIds) || !tIds.length) return tell('输入参数有误');
    const texts = { et_skill: skill, et_attackId, et_defend, et_modelFixed: this.et_modelFixed.text };
    Utils.LocalStorageUtil.setItem(KEY, JSON.stringify(texts), true);
    const start = clock.now();
    const count = () => (this.btn_attack.label = String(Math.round(clock.now() - start)));
    clock.onFrame(count);
    const stop = () => clock.offFrame(count);
    this.once(Ev.REMOVED, stop);
    const strike = (attacker: number, targets: readonly number[], cb?: () => void) =>
      notify(CN.FIGHT_LET_OBJ_RELEASE_SKILL, { id: attacker, tIds: targets, skill, ...(cb && { cb }) });
    strike(id, tIds, () => {
      stop();
      this.btn_attack.label = '攻击';
      strike(tIds[0]!, [id]);
    });
  }
}
