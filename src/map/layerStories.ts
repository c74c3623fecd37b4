import { BasePanel } from '../app/BaseFull.ts';
import { facade } from '../app/AppFacade.ts';
import type { BaseView } from '../app/BaseView.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Config } from '../data/Config.ts';
import { classByName } from '../engine/classes.ts';
import { Image } from '../engine/ui/Image.ts';

/** What the server remembers of a player's first visits: these, and the layer's id. */
const STORY = 10_000_000;
const BIG_STORY = 20_000_000;

const isSeen = (record: number | string): boolean => Boolean(GameMVC.guidePy.serverGuideInfo[record]);

function tell(name: string, params: object, record: number, effectType?: number): Promise<void> {
  if (isSeen(record)) return Promise.resolve();
  return new Promise(resolve => {
    const closeCB = () => {
      void GameMVC.guidePy.setGuideInfo(record);
      resolve();
    };
    const obj = new (classByName<BaseView>(name))(params);
    PopUpManager.addPopUp({
      obj,
      clickDarkClose: false,
      closeCB,
      ...(effectType !== undefined && { effectType }),
    });
  });
}

/** Whoever enters a layer for the first time hears its story; a great one goes ahead. */
export async function tellLayerStories(layerId: number): Promise<void> {
  const { storyId, bigStoryId } = Config.riskLayer()[layerId] ?? {};
  // Players from before the great story know the other one.
  if (bigStoryId && isSeen(BIG_STORY + layerId)) return;
  if (bigStoryId) await tell('BigStoryView', { content: bigStoryId }, BIG_STORY + layerId, 0);
  if (storyId) await tell('StoryView', { storyId }, STORY + layerId);
}

/** Pictures that explain what is new in a layer. */
const lessons: Record<number, string> = { 3: 'xinshou_img_dtjc_png', 1001: 'xinshou_img_fbjc_png' };
const NAMING = 2;

/** Helps at the first visits. */
export function helpInLayer(layerId: number): void {
  if (layerId === NAMING && !GameMVC.loginPy.loginGameVO.isCreated)
    facade().showSubView('PlayerMediator', 'ROLE_NAME', { clickDarkClose: false });
  const picture = lessons[layerId];
  if (!picture || isSeen(picture)) return;
  const lesson = new BasePanel();
  lesson.add(
    Object.assign(new Image(picture), { horizontalCenter: 0, verticalCenter: 0, scaleX: 1.2, scaleY: 1.2 }),
  );
  PopUpManager.addPopUp({ obj: lesson });
  void GameMVC.guidePy.setGuideInfo(picture);
}
