import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';

const SCALE = 0.9;

/** Who stands in the way, and what is to be won. */
export class GuajiCreepDetailPanel extends skinned('GuajiCreepDetaiPanellSkin', BasePanel) {
  constructor(private readonly config: Row<'t_risk_creep'> | undefined) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    showRewards(this.gp_reward_show, this.config?.rewards, SCALE);
    for (const [code = 0] of readCell(this.config?.creeps)) {
      if (!Config.allHeroConfig()[code]) continue;
      const enemy = BaseItemFactory.create({ type: EEntityType.EEntityTypeHero, code });
      this.gp_enermy.add(Object.assign(enemy, { scaleX: SCALE, scaleY: SCALE, touchEnabled: false }));
    }
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.btn_halo.onTap(() => GameMVC.heroPy.showCurHeroHalo());
    this.challge_fight.onTap(() => {
      this.opperationParams = 1;
      this.hide();
    });
  }
}
