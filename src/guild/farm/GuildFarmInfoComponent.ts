import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { buildings, effectOf, levelOf } from './buildings.ts';
import { canPay, showCost } from './costs.ts';

/** A building of the farm: its level, what it does, and the next level for those who lead the guild. */
export class GuildFarmInfoComponent extends skinned('GuildFarmInfoComponentSkin', Component) {
  #type: TopFarmBuild = TopFarmBuild.Farm;
  #cost: Triple | undefined;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView({ type: this.#type }));
    this.btn_upgrade.onTap(() => this.#upgrade());
  }

  updateView({ type }: { type: TopFarmBuild }): void {
    this.#type = type;
    const { name, picture, levels } = buildings[type];
    const level = levelOf(type);
    const isFixed = type === TopFarmBuild.Collect;
    this.img_building.source = picture;
    this.lb_title.text = isFixed ? name : `${level}级${name}`;
    this.lb_heading.text = isFixed ? '建筑效果：' : '升级效果：';
    this.lb_effect.textFlow = effectOf(type);
    this.#cost = readTriples(levels()[level]?.costs)[0];
    this.gp_upgrade.visible = !isFixed && Boolean(levels()[level + 1]);
    this.btn_upgrade.visible = GameMVC.guildPy.isManager;
    this.btn_upgrade.waits = !canPay(this.#cost);
    showCost(this.#cost, this.img_cost, this.lb_cost);
  }

  async #upgrade(): Promise<void> {
    if (!canPay(this.#cost)) return tell('道具不足');
    if (!(await GameMVC.guildFarmPy.UpGradeBuild(this.#type)) || !this.stage) return;
    this.updateView({ type: this.#type });
    void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'common_ty_dj', parent: this });
  }
}
registerClass('GuildFarmInfoComponent', GuildFarmInfoComponent);
