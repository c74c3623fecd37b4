import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { SKILL_CODE } from '../../data/display/heroes.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { UpsectionPanel } from '../../ui/heroes/UpsectionPanel.ts';
import { attributesOf } from '../growth.ts';
import { HeroUpResultPanel } from './HeroUpResultPanel.ts';

export class HeroUpsectionPanel extends UpsectionPanel<{ data: HeroVO }> {
  #hero: HeroVO | undefined;

  override updateView({ data }: { data?: HeroVO } = {}): void {
    super.updateView();
    const hero = (this.#hero = data ?? this.#hero);
    const sections = Config.heroAndPetSectionConfig();
    const next = sections[(hero?.sectionLevel ?? 0) + 1];
    if (!hero || !next) return;
    const { maxLevel = 0, skillUnlock } = hero.config ?? {};
    const slot = readCell(skillUnlock).indexOf(next.id);
    this.draw({
      caps: [next.level, Math.min(maxLevel, sections[hero.sectionLevel + 2]?.level ?? Infinity)],
      values: attributesOf(hero),
      present: sections[hero.sectionLevel],
      next,
      skill: hero.config?.[SKILL_CODE[slot]!] || undefined,
    });
  }

  protected override async rise(): Promise<void> {
    const rise = this.#hero && (await GameMVC.heroPy.HeroUpSection({ uuid: this.#hero.uuid }));
    if (!rise) return;
    facade().updateView('HeroMediator', 'MAIN');
    this.hide();
    PopUpManager.addPopUp({ obj: new HeroUpResultPanel({ ...rise, type: 'HeroUpSection' }) });
  }
}
