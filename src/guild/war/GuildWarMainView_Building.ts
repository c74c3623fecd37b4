import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { Route } from './routes.ts';

/** A guild's castle or one of its towers, at the end of a route. It stands as long as somebody fights for it. */
export class GuildWarMainView_Building extends skinned('GuildWarBuildingSkin', Component) {
  #isSelf = false;
  #isCastle = false;
  #isRuin = false;
  #hasFlag = false;

  constructor() {
    super();
    this.createParts();
    this.pb_hp.slideDuration = 0;
    this.pb_hp.labelFunction = String;
  }

  initItem(route: Route, isSelf: boolean): void {
    this.#isSelf = isSelf;
    this.#isCastle = route === 2;
    this.pb_hp.state = isSelf ? 'blue' : 'red';
    this.#draw();
  }

  /** Members who are left, out of so many; without any there is no bar. */
  updateHp(left: number, all: number, isRuin: boolean): void {
    this.pb_hp.maximum = all;
    this.pb_hp.value = left;
    this.pb_hp.visible = left > 0 && !isRuin;
    if (isRuin && !this.#isRuin)
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_gonghuizhanjzhh', parent: this.gp_effect });
    this.#isRuin = isRuin;
    this.#draw();
  }

  updateFlag(isUp: boolean): void {
    this.gp_flag.visible = isUp;
    if (!isUp || this.#hasFlag) return;
    this.#hasFlag = true;
    const effectName = this.#isSelf ? 'common_gonghuizhanqzl' : 'common_gonghuizhanqzh';
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_flag, loop: true });
  }

  #draw(): void {
    const side = this.#isSelf ? 'lan' : 'hong';
    const ruin = this.#isCastle ? 'chengbaosun' : 'jiantasun';
    this.img_building.source = `common_guild_${this.#isRuin ? ruin : `${side}_${this.#isCastle ? '01' : '02'}`}_png`;
  }
}
registerClass('GuildWarMainView_Building', GuildWarMainView_Building);
