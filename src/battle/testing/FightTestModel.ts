import type { Row } from '../../data/tables.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { PositionType } from '../../data/enums/battle.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { TextInput } from '../../engine/text/TextInput.ts';
import { Component } from '../../engine/ui/Component.ts';
import { FightModel } from '../FightModel.ts';
import { field } from '../field.ts';
import { FightTools } from '../FightTools.ts';
import type { SkillDisplay } from '../skills/display.ts';
import { disguise, MELEE, RANGED } from './skillTest.ts';

const OFFSETS = ['headOX', 'headOY', 'attkOX', 'shejiOX', 'shejiOY', 'allAttkDelay', 'flyBackDelay'] as const;
type Offset = (typeof OFFSETS)[number];
const STEPS = { btn_up1: 1, btn_up10: 10, btn_down1: -1, btn_down10: -10 } as const;
const SLOTS = 6;

/** Developers try where a model's head and hands are, with two fighters before their eyes. */
export class FightTestModel extends skinned('FightTestModelSkin', Component) {
  #model = '';
  #current: { offset: Offset; field: TextInput } | undefined;
  #fighters: { [camp: number]: FightModel | undefined } = {};
  #slot = 0;

  constructor() {
    super();
    this.createParts();
    const { positionTypes } = GameMVC.fightPy;
    positionTypes[1] = positionTypes[2] = PositionType.Normal;
    for (const offset of OFFSETS) {
      const look = { skinName: 'TextInputSkin', width: 600, height: 52, prompt: offset, name: offset };
      const field = this.gp_offsets.add(Object.assign(new TextInput(), look));
      field.on(Ev.FOCUS_IN, () => (this.#current = { offset, field }));
      field.on(Ev.FOCUS_OUT, () => this.#adjust(0));
    }
    for (const [button, step] of Object.entries(STEPS) as [keyof typeof STEPS, number][])
      this[button].onTap(() => this.#adjust(step));
    this.btn_attacker.onTap(() => {
      const name = this.et_attacker.text;
      if (name !== this.#model) {
        this.#model = this.lb_model.text = name;
        for (const field of this.gp_offsets.children) (field as TextInput).text = '';
      }
      this.#place(1, name);
    });
    this.btn_target.onTap(() => this.#place(2, this.et_target.text));
    this.btn_melee.onTap(() => this.#strike(MELEE));
    this.btn_ranged.onTap(() => this.#strike(RANGED));
    this.btn_close.onTap(() => PopUpManager.removePopUp(this));
    this.once(Ev.ADDED, () => field.bindView(this.gp_model, this.gp_model));
  }

  #place(camp: 1 | 2, model: string): void {
    const code = 41_000_000 + camp;
    disguise(code, model);
    this.#fighters[camp]?.removeSelf();
    this.#slot = (this.#slot % SLOTS) + 1;
    const life = { life: 9999, lifeMax: 9999, anger: 50, angerMax: 100, level: 99 };
    const fighter = new FightModel({ entityId: camp * 100 + 10 + this.#slot, code, ...life }, camp);
    this.#fighters[camp] = this.gp_model.add(fighter);
    void fighter.appear();
  }

  #strike(skill: string): void {
    const { 1: attacker, 2: target } = this.#fighters;
    const display = (Config.skillConfig() as Record<string, SkillDisplay | undefined>)[skill];
    if (attacker && target && display) void FightTools.handleSkill(attacker, [target], display, () => {});
  }

  /** Lasts until the client starts anew; the next skill takes it into account. */
  #adjust(step: number): void {
    if (!this.#current) return tell('请选中输入框');
    const { offset, field } = this.#current;
    const value = (Number(field.text) || 0) + step;
    field.text = String(value);
    const none = Object.fromEntries(OFFSETS.map(name => [name, 0]));
    const table = (Config.pack.t_hero_model_offset ??= {});
    table[this.#model] = { ...none, ...table[this.#model], [offset]: value } as Row<'t_hero_model_offset'>;
  }
}
registerClass('FightTestModel', FightTestModel);
