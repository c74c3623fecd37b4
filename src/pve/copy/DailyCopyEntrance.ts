import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';

const effects: Record<number, string> = {
  1: 'richangfb_bg_jysk',
  2: 'richangfb_bg_jbbz',
  3: 'richangfb_bg_sjsx',
  4: 'richangfb_bg_yxbl',
  6: 'richangfb_bg_sqfz',
};

const isOpen = ({ levelLimit }: Row<'t_daily_fortress'>): boolean =>
  GameMVC.playerPy.playerInfoVO.level >= levelLimit;

const lockText = ({ levelLimit }: Row<'t_daily_fortress'>): string => `${levelLimit}级开启`;

class FortressTile extends skinned('FortressTileSkin', ItemRenderer)<Row<'t_daily_fortress'>> {
  protected override childrenCreated(): void {
    const { id } = this.data;
    const effectName = effects[id];
    this.img_bg.source = `richangfb_img_${id}_png`;
    this.lb_name.text = this.data.name;
    if (effectName)
      void Utils.DragonBoneTools.playOnce({
        effectName,
        parent: this.gp_effect,
        loop: true,
        static: !isOpen(this.data),
      });
  }

  protected override dataChanged(): void {
    this.gp_lock.visible = !isOpen(this.data);
    this.lb_lock.text = lockText(this.data);
  }
}

/** Each day's dungeons, one for each kind of material. */
export class DailyCopyEntrance extends skinned('DailyCopyEntranceSkin', BaseFull) {
  protected override childrenCreated(): void {
    const moduleId = MODULE.DailyFortress;
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(moduleId));
    this.list_fortresses.onItemTap((fortress: Row<'t_daily_fortress'>) => {
      if (!isOpen(fortress)) return tell(lockText(fortress));
      facade().showSubView('CopyEntranceMediator', 'DAILY_COPY_LIST', { id: fortress.id });
    });
    void GameMVC.copyEntrancePy.GetDailyFortress();
  }

  override updateView(): void {
    super.updateView();
    this.resource_bar.updateBar({ costs: [EPropertyType.EPropertyTypeDiamond], width: 190, needAdd: true });
    this.list_fortresses.show(FortressTile, Object.values(Config.dailyFortress()));
  }
}
