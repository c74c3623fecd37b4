import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { TopFarmWork } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { cropOf } from './crops.ts';
import { STAGE, type Plot } from './GuildFarmPy.ts';

const works: Record<number, string | undefined> = {
  [TopFarmWork.Worm]: 'mhnc_btn_chuchong_png',
  [TopFarmWork.Water]: 'mhnc_btn_jiaoshui_png',
  [TopFarmWork.Fat]: 'mhnc_btn_shifei_png',
};

export interface OwnPlot {
  plot: Plot;
  tend: () => void;
}

/** One of the player's own crops, and what it needs. */
export class GuildFarmLeftTipItem extends skinned('GuildFarmLeftTipItem', ItemRenderer)<OwnPlot> {
  protected override childrenCreated(): void {
    this.btn_work.onTap(() => this.data.tend());
  }

  protected override dataChanged(): void {
    const { seedCode, stage, nEvent = 0 } = this.data.plot;
    const crop = cropOf(seedCode);
    const icon = stage === STAGE.RIPE ? 'mhnc_btn_shoucheng_png' : works[nEvent];
    this.img_crop.source = ResourceUtils.png(crop?.icon);
    this.lb_name.text = crop?.name;
    this.btn_work.visible = Boolean(icon);
    this.btn_work.icon = icon ?? '';
    this.tick();
  }

  /** Every second. */
  tick(): void {
    const growth = GameMVC.guildFarmPy.growthOf(this.data.plot);
    const { elapsed, duration } = growth ?? { elapsed: 0, duration: 1 };
    this.pb_time.maximum = duration;
    this.pb_time.value = elapsed;
    const left = Utils.TimerManager.getFormatBySecond3(duration - elapsed);
    this.lb_time.text = elapsed >= duration ? '已成' : growth ? left : '';
  }
}
