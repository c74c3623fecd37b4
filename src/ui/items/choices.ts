import { UIActionManager } from '../../app/UIActionManager.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { HeroRaceType } from '../../data/enums/hero.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItem, type ItemParams } from './BaseItem.ts';

interface Choice {
  icon: ItemParams;
  chosen: boolean;
  /** Locked or in use. */
  isMarked: boolean;
}

/** A thing that can be chosen: what is chosen or marked is dark. */
export class ChoiceCell extends skinned('ChoiceCellSkin', ItemRenderer)<Choice> {
  readonly #icon = new BaseItem();

  protected override childrenCreated(): void {
    this.gp_item.add(this.#icon);
  }

  protected override dataChanged(): void {
    const { icon, chosen, isMarked } = this.data;
    this.#icon.updateData(icon);
    this.#icon.touchEnabled = false;
    this.img_lock.visible = isMarked;
    this.img_chosen.visible = chosen;
    UIActionManager.setGrey(this.#icon, chosen || isMarked);
  }
}

const { Human, Elf, Orc, Athanasy, Demon, Eldar } = HeroRaceType;

const chipOf = (race: number) => ({ race, icon: HeroRaceConfig[race]!.raceIconBig });

export const raceChips = [Human, Orc, Elf, Athanasy, Demon, Eldar].map(chipOf);
/** Where heroes are chosen for a team or to be given away. */
export const teamRaceChips = [Human, Elf, Orc, Athanasy, Demon, Eldar].map(chipOf);

/** Leaves only things of one kind. */
export class ChipCell extends skinned('ChipCellSkin', ItemRenderer)<{
  chip: { icon: string };
  chosen: boolean;
}> {
  protected override dataChanged(): void {
    this.img_icon.source = this.data.chip.icon;
    this.img_chosen.visible = this.data.chosen;
  }
}
