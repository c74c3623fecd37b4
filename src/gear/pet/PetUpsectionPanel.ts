import { GameMVC } from '../../app/GameMVC.ts';
import { UpsectionPanel } from '../../ui/heroes/UpsectionPanel.ts';
import { sectionRise } from '../companion/ladder.ts';
import { ladderOf } from './growth.ts';
import type { PetVO } from './PetVO.ts';

export class PetUpsectionPanel extends UpsectionPanel<{ data: PetVO }> {
  #pet: PetVO | undefined;

  override updateView({ data = this.#pet }: { data?: PetVO | undefined } = {}): void {
    super.updateView();
    this.#pet = data;
    this.frame.title = '宠物进阶';
    const rise = data?.config && sectionRise(ladderOf(data.config), data);
    if (rise) this.draw(rise);
  }

  protected override rise(): Promise<void> | void {
    if (this.#pet) return GameMVC.petPy.PetUpSection(this.#pet, () => this.hide());
  }
}
