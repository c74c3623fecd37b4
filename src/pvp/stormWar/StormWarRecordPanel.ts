import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { readJson } from '../../engine/json.ts';
import type { gameDef } from '../../gen/messages.ts';

/** Whoever was attacked has won if the attacker hasn't. */
export const hasWon = ({ challengerId, result }: gameDef.BattleRecord): boolean =>
  GameMVC.loginPy.isSelf(challengerId) === (result === EBattleResult.EBattleResultWin);

class StormWarRecord extends skinned('StormWarRecordItemSkin', ItemRenderer)<gameDef.BattleRecord> {
  protected override childrenCreated(): void {
    this.btn_record.onTap(() => GameMVC.fightPy.BattlePlayBack(this.data.battleUuid ?? ''));
  }

  protected override dataChanged(): void {
    const { baseInfo, battleDt = 0, keyStr } = this.data;
    const { oldLayer, newLayer } = readJson<{ oldLayer?: number; newLayer?: number }>(keyStr);
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name ?? '守卫';
    this.item_fightCap.update(baseInfo?.fightCap);
    this.item_fightCap.visible = Boolean(baseInfo);
    this.outcome.isWon = hasWon(this.data);
    this.lb_change.text = `${oldLayer ?? 1}→${newLayer ?? 1}层`;
    const since = Math.max(0, serverTime() - battleDt);
    this.lb_time.text = Utils.TimerManager.getTimeLeftDescBySecond(since);
  }
}

export class StormWarRecordPanel extends skinned('StormWarRecordPanelSkin', BasePanel)<{
  records: readonly gameDef.BattleRecord[];
}> {
  override updateView({ records }: { records: readonly gameDef.BattleRecord[] }): void {
    super.updateView();
    this.list_item.show(
      StormWarRecord,
      [...records].sort((a, b) => (b.battleDt ?? 0) - (a.battleDt ?? 0)),
    );
    this.gp_empty.visible = !records.length;
  }
}
