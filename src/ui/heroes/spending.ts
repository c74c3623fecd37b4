import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';

/** Heroes who stand in a saved team are not consumed without a question. */
export async function askBeforeSpending(uuids: readonly string[], spend: () => Promise<void>): Promise<void> {
  const found = GameMVC.backpackPy.checkMultiTeamTips(uuids);
  if (!found) return spend();
  confirm(`选中的英雄中${found.name}在${found.teamModuleName}上阵，是否作为材料消耗？`, spend);
}
