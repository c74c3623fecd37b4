import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { TopFarmWork } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { STAGE, type Plot } from './GuildFarmPy.ts';

const works: Record<number, string | undefined> = {
  [TopFarmWork.Worm]: 'mhnc_img_chuchong_png',
  [TopFarmWork.Water]: 'mhnc_img_jiaoshui_png',
  [TopFarmWork.Fat]: 'mhnc_img_shifei_png',
};

/** What there is to do for the player on a plot. */
function markOf({ playerId, stage, nEvent = 0, stealList = [] }: Plot): string | undefined {
  if (!playerId) return 'mhnc_img_kongxian_png';
  if (stage === STAGE.GROWING) return works[nEvent];
  return stealList.some(id => GameMVC.loginPy.isSelf(id)) ? undefined : 'mhnc_img_kecaiji_png';
}

/** A plot of the field: overgrown until the farm is large enough, then free, growing or ripe. */
export class GuildFarmItem extends skinned('GuildFarmItem', Component) {
  #plot: Plot | undefined;

  constructor(readonly pos: number) {
    super();
    this.createParts();
    this.img_land.source = `mhnc_img_tudi${1 + (pos % 3)}_png`;
    // Its neighbours lie within its box: only what is painted can be touched.
    this.touchEnabled = false;
  }

  /** Nothing: a locked plot, perhaps with the farm's level that opens it. */
  update(plot: Plot | undefined, unlockLevel?: number): void {
    this.#plot = plot;
    const isPlanted = Boolean(plot?.playerId);
    this.img_land.visible = !isPlanted;
    this.img_land.alpha = plot ? 0.2 : 1;
    this.gp_lock.visible = unlockLevel !== undefined;
    this.lb_lock.text = `农场${unlockLevel}级解锁`;
    this.img_plant.visible = isPlanted;
    this.img_own.visible = GameMVC.guildFarmPy.isOwn(plot?.playerId);
    this.gp_time.visible = isPlanted && plot?.stage === STAGE.GROWING;
    const seed = Config.farm_seedConfig()[plot?.seedCode ?? 0];
    if (isPlanted && plot?.stage === STAGE.RIPE) this.img_plant.source = seed && `${seed.plant_img}_png`;
    this.showWork(true);
    this.tick();
  }

  showWork(isShown: boolean): void {
    this.img_work.source = isShown && this.#plot ? markOf(this.#plot) : undefined;
  }

  /** Every second; true when the crop has ripened since it was drawn. */
  tick(): boolean {
    const plot = this.#plot;
    if (!plot?.playerId || plot.stage === STAGE.RIPE) return false;
    const growth = GameMVC.guildFarmPy.growthOf(plot);
    const { elapsed, duration } = growth ?? { elapsed: 0, duration: 1 };
    this.img_plant.source = elapsed > duration / 2 ? 'mhnc_img_zw02_png' : 'mhnc_img_zw01_png';
    this.pb_time.maximum = duration;
    this.pb_time.value = elapsed;
    this.lb_time.text = growth ? Utils.TimerManager.getFormatBySecond3(duration - elapsed) : '';
    return Boolean(growth) && elapsed >= duration;
  }
}
