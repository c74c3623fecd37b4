import { showIn } from '../../app/AppFacade.ts';
import { asking } from '../../app/asking.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { classByName } from '../../engine/classes.ts';
import type { gameDef } from '../../gen/messages.ts';

export const show = showIn('BattleZoneArenaMediator');

export const showRecords = (id: number): Promise<void> =>
  asking(
    () => GameMVC.battleZoneArenaPy.GetBattleRecord(id),
    records => (records.length ? show('TEAM_BATTLE_RECORD', { records, id }) : tell('暂无战斗记录')),
  )();

export function showDuels(record: gameDef.TeamBattleRecord | undefined): void {
  if (!record) return tell('暂无记录');
  PopUpManager.addPopUp({ obj: new (classByName<BaseView>('FightRecordPreviewPanel'))({ record }) });
}
