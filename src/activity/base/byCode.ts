import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { classByName } from '../../engine/classes.ts';
import type { ActivityVO } from '../ActivityVO.ts';

// What an activity's code leads to.

/** The activity, while it runs. The type is that of its kind. */
export const recordOf = <Activity extends ActivityVO = ActivityVO>(code: number): Activity | undefined =>
  GameMVC.activityPy.allActivityData[code] as Activity | undefined;

/** The picture with its name. */
export const titleImage = (code: number, index = 0): string | undefined => {
  const name = readCell(Config.activityConfigs()[code]?.img_title)[index];
  return name && `${name}_png`;
};

export const showRules = (code: number): void =>
  PopUpManager.addPopUp({ obj: new (classByName('HelpDialog'))({ moduleId: MODULE.Activity + code }) });
