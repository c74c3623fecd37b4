import { GameMVC } from '../../app/GameMVC.ts';
import { UpsectionPanel } from '../../ui/heroes/UpsectionPanel.ts';
import { sectionRise } from '../companion/ladder.ts';
import { ladderOf } from './growth.ts';
import type { MagicalVO } from './MagicalVO.ts';

export class MagicUpsectionPanel extends UpsectionPanel<{ data: MagicalVO }> {
  #weapon: MagicalVO | undefined;

  override updateView({ data = this.#weapon }: { data?: MagicalVO | undefined } = {}): void {
    super.updateView();
    this.#weapon = data;
    this.frame.title = '神器进阶';
    const rise = data?.config && sectionRise(ladderOf(data.config), data);
    if (rise) this.draw(rise);
  }

  protected override rise(): Promise<void> | void {
    if (this.#weapon) return GameMVC.magicalArtifactPy.MagicalUpSection(this.#weapon, () => this.hide());
  }
}
