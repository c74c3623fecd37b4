import { facade } from '../../app/AppFacade.ts';
import { FadeRiskEventType } from '../../data/display/map.ts';
import type { Row } from '../../data/tables.ts';
import { DEAR, EventPoint, EventPointFactory } from '../../map/engine/EventPoint.ts';

const FALLBACK = 'hero_001_01';
const ABOVE = 118;

/** What a section's record says besides its row. */
export interface SectionLook {
  /** A picture above its head. */
  showSign: string;
  /** Further than the team is formed for: it can't be opened. */
  needGray: boolean;
}

/** Somebody who guards a section. */
class SectionPoint extends EventPoint {
  override aStarCost = DEAR;

  protected override onDataChange(): void {
    const { model, scaleX, scaleY } = this.#section;
    const { showSign, needGray } = this.vo.hudongAction as SectionLook;
    this.showShadow(this.vo.fadeType === FadeRiskEventType.Boss ? 3 : 0);
    this.showModel(model || FALLBACK);
    Object.assign(this.gp_foot, { scaleX: (scaleX || 100) / 100, scaleY: (scaleY || 100) / 100 });
    this.showSign('showSign', showSign, ABOVE, 0.8);
    this.isFrozen = needGray;
  }

  override onTrigger(): void {
    const { needGray } = this.vo.hudongAction as SectionLook;
    if (!needGray) facade().showSubView('TeamExpeMediator', 'DETAIL', { config: this.#section });
  }

  get #section(): Row<'t_team_expedition'> {
    return this.vo.config;
  }
}

EventPointFactory.register({
  [FadeRiskEventType.Boss]: (map, vo) => new SectionPoint(map, vo),
  [FadeRiskEventType.Creep]: (map, vo) => new SectionPoint(map, vo),
});
