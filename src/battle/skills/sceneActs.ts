import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { Tween } from '../../engine/tween.ts';
import { field, pause, sky, speed } from '../field.ts';
import type { SceneAct } from './display.ts';
import type { FightObject } from './FightObject.ts';

const acts: Record<SceneAct['type'], (act: SceneAct, attacker: FightObject) => void> = {
  sky_color({ CMOffsetFactor: factor = 0, dt = 0 }) {
    Tween.get(sky).to({ factor }, dt / speed());
  },
  pz({ pz = 0 }) {
    notify(CN.FIGHT_PZ, { pz });
  },
  obj_src({ alpha = 1, dt = 0 }, attacker) {
    Tween.get(attacker).to({ alpha }, dt / speed());
  },
  hide_self_camp({ value = false }, attacker) {
    for (const other of field.gp_battle.children as readonly (FightObject | undefined)[])
      if (other !== attacker && other?.camp === attacker.camp && !other.isFightMagical)
        other.visible = !value;
  },
};

/** What a skill does to the scene around. */
export async function handleCustomAct(act: SceneAct, attacker: FightObject): Promise<void> {
  if (act.type === 'sky_color') sky.mask = act.CMOffsetColorType ?? 7;
  await pause(act.delay);
  if (attacker.stage) acts[act.type](act, attacker);
}
