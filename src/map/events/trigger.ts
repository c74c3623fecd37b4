import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import type { risk } from '../../gen/messages.ts';
import { BaseEpRewardView } from '../../ui/dialogs/BaseEpRewardView.ts';
import type { Tile } from '../engine/terrain.ts';

/** Triggers what stands there, and shows what it brings. Gives nothing if it was refused. */
export async function trigger(
  position: Partial<Tile>,
  key?: string,
): Promise<risk.TriggerEventR | undefined> {
  const { guajiPy, fightPy } = GameMVC;
  const { eventId, type, description: config } = guajiPy.getVoByPosition(position) ?? {};
  const reply = await guajiPy.TriggerEvent(position, key);
  const rewards = reply?.clientReward;
  if (!reply || !config) return reply;
  const show = (reward: object) =>
    PopUpManager.addPopUp({ obj: new BaseEpRewardView({ config, ...reward }) });
  if (type !== RiskEventType.StoryCreep) {
    if (rewards) show({ eventId, rewards });
    return reply;
  }
  // A battle comes first.
  const tellResult = (isWon: boolean) => {
    show({ rewards: isWon ? rewards : undefined, order: Number(!isWon) });
    fightPy.queueExceExitCB();
  };
  const isWon = EBattleResult.EBattleResultWin;
  fightPy.addDelayCBAfterFightExit(({ result }) => tellResult(result === isWon), 'storyCreep', 0, true);
  return reply;
}
