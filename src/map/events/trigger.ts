import { afterFight, awaitFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { EBattleResult, EBattleType } from '../../data/enums/battle.ts';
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
  const tellResult = ({ result, totalC }: { result: number; totalC: number }) => {
    const isWon = result === EBattleResult.EBattleResultWin;
    if (totalC) show({ rewards: isWon ? rewards : undefined, order: Number(!isWon) });
  };
  // Its record may come before the reply, behind it, or never.
  if (fightPy.isInFight) afterFight('storyCreep', tellResult);
  else awaitFight(EBattleType.EBattleTypeRisk, tellResult, guajiPy.curLayerTheme);
  return reply;
}
