/*
 * Shows a pet's three skills, lets the player pick one and asks for its next level. Only the uuid
 * and the chosen slot are kept; pet and skills are looked up again on each redraw, so a reply that
 * PetPy has merged shows with the next updateView. Slots count from 1, while the arrays of items
 * and skills count from 0.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { skillsOf, type PetSkill } from './growth.ts';
import type { PetVO } from './PetVO.ts';

/** Distance of the skills. */
const PITCH = 103;

/** A pet's skills grow one by one. */
export class PetSkillUpgradePanel extends skinned('PetSkillUpgradePanel', BasePanel) {
  readonly #uuid: string;
  #slot = 1;

  constructor({ uuid }: { uuid: string }) {
    super();
    this.#uuid = uuid;
  }

  protected override childrenCreated(): void {
    this.#skillItems.forEach((item, index) => item.onTap(() => this.#choose(index)));
    this.btn_upgrade.onTap(async () => {
      const reply = await GameMVC.petPy.UpGradeSkill({ uuid: this.#uuid, code: this.#slot });
      // The panel may have been closed while the reply was on its way; then there is nothing to
      // redraw.
      if (!reply || !this.stage) return;
      this.updateView();
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_dj', parent: this });
    });
    this.updateView();
  }

  get #skillItems() {
    return [this.skillItem0, this.skillItem1, this.skillItem2];
  }

  get #pet(): PetVO | undefined {
    return GameMVC.petPy.allPetByUuid.get(this.#uuid);
  }

  get #skills(): PetSkill[] {
    const pet = this.#pet;
    return pet?.config ? skillsOf(pet.config, pet) : [];
  }

  override updateView(): void {
    super.updateView();
    const { level = 0 } = this.#pet ?? {};
    const skills = this.#skills;
    this.#skillItems.forEach((item, index) => {
      const skill = skills[index];
      item.updateItem({
        code: skill?.rows[skill.level - 1]?.skill,
        notNeedLevel: true,
        unlock: level >= (skill?.opensAt ?? 0),
      });
    });
    // Slot 2 sits in the middle: slots 1, 2 and 3 give -103, 0 and 103.
    this.img_chose.horizontalCenter = PITCH * (this.#slot - 2);
    const chosen = skills[this.#slot - 1];
    if (chosen) this.#draw(chosen);
  }

  #choose(index: number): void {
    const skill = this.#skills[index];
    // An empty place is passed over silently, before the level check could tell of a level that
    // opens it.
    if (!skill?.rows.length) return;
    if ((this.#pet?.level ?? 0) < skill.opensAt) return tell(`${skill.opensAt}级解锁`);
    if (skill.slot === this.#slot) return;
    this.#slot = skill.slot;
    this.updateView();
  }

  #draw({ level, rows }: PetSkill): void {
    for (const [suffix, shown] of [
      ['now', level],
      ['next', level + 1],
    ] as const) {
      const skill = Config.skillBaseConfig()[rows[shown - 1]?.skill ?? 0];
      this[`lb_name_${suffix}`].text = skill?.name;
      this[`lb_desc_${suffix}`].text = skill?.desc;
      this[`lb_level_${suffix}`].text = `${shown}级`;
    }
    // Level n lies at rows[n - 1], so rows[level] is the next level. With two rows, level 1 finds
    // rows[1]; level 2 finds nothing and counts as full.
    const isFull = !rows[level];
    this.gp_next.visible = this.gp_cost.visible = !isFull;
    this.img_full.visible = isFull;
    this.btn_upgrade.enabled = !isFull;
    fillCosts(this.gp_cost, readTriples(rows[level]?.costs).slice(0, 1));
    // The bar gets type and item without the amounts. They come from the row of level 2, so they
    // are there even at the highest level, where rows[level] is missing.
    const costs = readTriples(rows[1]?.costs);
    this.cu_resBar.updateBar({ costs: costs.map(([type, item]) => [type, item]), width: 156, gap: 12 });
  }
}
