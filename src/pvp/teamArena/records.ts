import { showIn } from '../../app/AppFacade.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { classByName } from '../../engine/classes.ts';
import type { gameDef } from '../../gen/messages.ts';

export const show = showIn('BattleZoneArenaMediator');

export async function showRecords(id: number): Promise<void> {
  const isStillHere = history.watch();
  const records = await GameMVC.battleZoneArenaPy.GetBattleRecord(id);
  if (!isStillHere()) return;
  if (records?.length) show('TEAM_BATTLE_RECORD', { records, id });
  else if (records) tell('暂无战斗记录');
}

export function showDuels(record: gameDef.TeamBattleRecord | undefined): void {
  if (!record) return tell('暂无记录');
  PopUpManager.addPopUp({ obj: new (classByName<BaseView>('FightRecordPreviewPanel'))({ record }) });
}
