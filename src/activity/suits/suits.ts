import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Config } from '../../data/Config.ts';
import { copiesOf } from '../../data/copies.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { HeroEquipCompoundType } from '../../data/enums/hero.ts';
import type { Row } from '../../data/tables.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';
import type { ActivityVO } from '../ActivityVO.ts';

// Suits of a profession are forged from equipment, or from other suits.

type Recipe = Row<'t_hero_equip_compound'>;

/** By their ids. The first of a type names what is handed in; each of them leads to a suit. */
export const recipesOf = (type: HeroEquipCompoundType): Recipe[] =>
  Object.values(Config.HeroEquipCompound()).filter(recipe => recipe.type === type);

/** How many suits can be forged, and how many were. */
export type SuitActivity = ActivityVO<[limit: number], { num?: number }>;

export const timesLeft = ({ content, data }: SuitActivity): number =>
  Math.max(0, content[0] - (data.num ?? 0));

interface Choice {
  title: string;
  /** Keys of the chosen copies; the panel changes this very list. */
  chosen: string[];
  num: number;
  isFit: (piece: Row<'t_hero_equip'>) => boolean;
  sortFunc?: (a: { info: HeroEquipVO }, b: { info: HeroEquipVO }) => number;
  done: () => void;
}

/** Lets the player pick pieces that nobody wears. */
export function choosePieces({ title, chosen, num, isFit, sortFunc, done }: Choice): void {
  const spare = GameMVC.heroThingPy.getHeroEquips('').filter(({ config }) => config && isFit(config));
  const obj = new (classByName('CommonChosePanel'))({
    title,
    type: EEntityType.EEntityTypeHeroEquip,
    getInfos: () => copiesOf(spare),
    selectUuids: chosen,
    checkFull: (keys: readonly string[]) => keys.length >= num,
    uniNum: true,
    ...(sortFunc && { sortFunc }),
  });
  PopUpManager.addPopUp({ obj, closeCB: done });
}

export const showGuide = (): void =>
  PopUpManager.addPopUp({
    obj: new (classByName('HelpDialog'))({ moduleId: MODULE.ActivityProfessionSuit }),
  });
