import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType, EPropType } from '../../data/enums/economy.ts';
import type { Row } from '../../data/tables.ts';

/** What a seed grows into. */
export function cropOf(seedCode = 0): Row<'t_item'> | undefined {
  const [crop] = readTriples(Config.farm_seedConfig()[seedCode]?.crop);
  return crop && Config.itemConfig()[crop[1]];
}

export interface HeldCrop {
  code: number;
  num: number;
}

/** Crops in the backpack; `isSpecial`: only those for the travelling merchant, or for the market. */
export function heldCrops(isSpecial?: boolean): HeldCrop[] {
  const { backpackPy } = GameMVC;
  return backpackPy
    .getItemsBySubType(EPropType.EPropTypeTopFarmCrop)
    .filter(code => {
      const row = Config.farm_fruitConfig()[code];
      return isSpecial === undefined || (row && Boolean(row.flag) === isSpecial);
    })
    .map(code => ({ code, num: backpackPy.getItemNumByCode(code) }));
}

/** How a list shows it. */
export const cellOf = (crop: HeldCrop) => ({
  crop,
  icon: { ...crop, type: EEntityType.EEntityTypeItem },
  chosen: false,
  isMarked: false,
});
