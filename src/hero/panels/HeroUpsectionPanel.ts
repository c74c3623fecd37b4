import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { SKILL_CODE } from '../../data/display/heroes.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { UpsectionPanel } from '../../ui/heroes/UpsectionPanel.ts';
import { attributesOf } from '../growth.ts';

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

  protected override rise(): Promise<void> | void {
    if (this.#hero) return GameMVC.heroPy.HeroUpSection({ uuid: this.#hero.uuid });
  }
}
