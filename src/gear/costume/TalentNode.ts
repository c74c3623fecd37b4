/*
 * Works out how far a talent can be learned and draws it as a node in its tree. talentState joins
 * the level held by GameMVC.fashionPy with the upgrade rows of Config; its result is handed to
 * updateData, and until then a tap does nothing. A tap passes the same state on to the SKILL_UP
 * view.
 */
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { isEnough } from '../materials.ts';

interface TalentState {
  config: Row<'t_role_skill'>;
  isOpen: boolean;
  /** Open, but not learned. */
  isActivate: boolean;
  /** The next level can be paid, or there is none. */
  isEnough: boolean;
}

export function talentState(config: Row<'t_role_skill'>): TalentState {
  const { fashionPy } = GameMVC;
  const level = fashionPy.talentLevel(config.code);
  // With two rows and level 1, the costs of level 2 decide isEnough; at level 2 there is no next
  // row and it is true without looking at costs.
  const levels = Config.roleSkillUpByCode(config.code);
  const next = levels.find(row => row.level === level + 1);
  // Despite its name, checkSkillIsLock answers true for an open talent. The condition stands in
  // the row of level 1.
  const isOpen = fashionPy.checkSkillIsLock(levels.find(row => row.level === 1)?.condition);
  return {
    config,
    isOpen,
    isActivate: isOpen && !level,
    isEnough: level >= levels.length || isEnough(readTriples(next?.costs)),
  };
}

/** A talent in its tree; a tap tells about it. */
export class FashionSkillItem extends skinned('FashionSkillItemSkin', Component) {
  #state: TalentState | undefined;

  constructor() {
    super();
    this.createParts();
    this.onTap(() => {
      if (!this.#state) return;
      const { config, isOpen } = this.#state;
      // The notice goes out before this node is marked: in the other order, a listener that clears
      // the marks would wipe this one too.
      notify(CN.SKILL_CHOOSE_CLEAN);
      this.img_choose.visible = true;
      facade().showSubView('FashionMediator', 'SKILL_UP', { config, isOpen });
    });
  }

  updateData(state: TalentState): void {
    this.#state = state;
    const { config, isActivate, isEnough: canPay } = state;
    const level = GameMVC.fashionPy.talentLevel(config.code);
    this.img_icon.source = `${config.iconName}_png`;
    this.img_canLearn.visible = isActivate && canPay;
    this.lb_level.text = `${level}/${Config.roleSkillUpByCode(config.code).length}`;
    // A learned talent keeps its colour; one at level 0 has it only while it can be learned and
    // paid.
    UIActionManager.setAbsGrey(this.gp_main, !level && !this.img_canLearn.visible);
  }

  cleanSkillChoose(): void {
    this.img_choose.visible = false;
  }
}
registerClass('FashionSkillItem', FashionSkillItem);
