import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';

const SCALE = 0.9;

/** Who stands in the way, and what is to be won. */
export class GuajiCreepDetailPanel extends skinned('GuajiCreepDetaiPanellSkin', BasePanel) {
  constructor(private readonly config: Row<'t_risk_creep'> | undefined) {
    super();
  }

  protected override childrenCreated(): void {
    showRewards(this.gp_reward_show, this.config?.rewards, SCALE);
    const creeps = readCell(this.config?.creeps).map(([code = 0]) => code);
    showHeroes(
      this.gp_enermy,
      creeps.filter(code => Config.allHeroConfig()[code]),
      SCALE,
    );
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.btn_halo.onTap(() => GameMVC.heroPy.showCurHeroHalo());
    this.challge_fight.onTap(() => {
      this.opperationParams = 1;
      this.hide();
    });
  }
}
