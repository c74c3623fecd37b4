import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_ACTION_NAME, ROLE_STYLE } from '../../data/display/animations.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { RoleDynamicModel } from '../../ui/models/RoleDynamicModel.ts';

const [STEP, FADE, DASH, BLOW, REST] = [1200, 500, 50, 375, 2000];
const STEPS = 6;
const REACH = 130;

/** The player beats one guard of the layer after the other, as long as somebody looks. */
export class IdleBattle extends skinned('StormWarIdleBattleSkin', Component) {
  #role: RoleDynamicModel | undefined;
  #creep: HeroDynamicModel | undefined;
  #timer: number | undefined;

  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.on(Ev.REMOVED, () => {
      clock.clearTimeout(this.#timer);
      for (const slot of [this.gp_role, this.gp_creep]) Tween.removeTweens(slot);
    });
  }

  /** Once begun it goes on by itself, until a layer has no guards. */
  begin(): void {
    if (this.#role) return;
    const reqStyle = ROLE_STYLE.Fashion | ROLE_STYLE.Magical;
    this.#role = this.gp_role.add(new RoleDynamicModel({ reqStyle }));
    Object.assign(this.#role, { scaleX: -0.8, scaleY: 0.8 });
    this.#appear();
  }

  #appear(): void {
    const { creeps } = GameMVC.stormWarPy.layer;
    if (!creeps.length) return;
    const { model } = Config.stormWarCreep()[random.pick(creeps).creepCode ?? 0] ?? {};
    this.gp_creep.removeAll();
    this.#creep = this.gp_creep.add(new HeroDynamicModel({ model, isStatic: true }));
    Object.assign(this.#creep, { scaleX: 0.4, scaleY: 0.4, horizontalCenter: 0, bottom: 0 });
    this.gp_creep.alpha = 0;
    Tween.get<Group>(this.gp_creep).to({ alpha: 1 }, FADE);
    this.#after(STEP, () => this.#strike(1));
  }

  /** They take turns; the player has the last blow. */
  #strike(step: number): void {
    if (step === STEPS) return this.#fall();
    const isPlayer = step % 2 === 1;
    const [attacker, target] = isPlayer ? [this.gp_role, this.gp_creep] : [this.gp_creep, this.gp_role];
    const { x } = attacker;
    Tween.get<Group>(attacker)
      .to({ x: x + (isPlayer ? REACH : -REACH) }, DASH)
      .wait(STEP / 2)
      .to({ x }, DASH);
    if (isPlayer) this.#role!.curModelAct = ROLE_ACTION_NAME.GJ;
    else this.#creep!.changeAction([ROLE_ACTION_NAME.GJ]);
    this.#after(BLOW, () => {
      if (isPlayer) this.#creep!.changeAction([ROLE_ACTION_NAME.SJ]);
      else this.#role!.curModelAct = ROLE_ACTION_NAME.SJ;
      this.#showHurt(target, isPlayer ? random.int(100, 1000) : 1);
      this.#after(STEP - BLOW, () => {
        this.#role!.curModelAct = ROLE_ACTION_NAME.DJ;
        this.#strike(step + 1);
      });
    });
  }

  #fall(): void {
    Tween.get<Group>(this.gp_creep).to({ alpha: 0 }, FADE);
    this.#after(REST, () => this.#appear());
  }

  #showHurt({ x }: Group, hurt: number): void {
    const style = {
      size: 30,
      bold: true,
      textColor: colors.amberLight,
      stroke: 3,
      strokeColor: colors.ink950,
    };
    const label = this.add(Object.assign(new Label(), { text: `-${hurt}`, ...style, x, y: 40 }));
    Tween.get<Label>(label)
      .to({ y: 0, alpha: 0 }, STEP)
      .call(() => label.removeSelf());
  }

  #after(ms: number, run: () => void): void {
    this.#timer = clock.setTimeout(run, ms);
  }
}
registerClass('IdleBattle', IdleBattle);
