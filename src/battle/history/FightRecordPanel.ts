import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { Utils } from '../../app/Utils.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { gameDef } from '../../gen/messages.ts';
import { colors } from '../../data/display/colors.ts';

interface Params {
  records?: readonly gameDef.BattleRecord[];
  /** Without records: package and message that ask for them, and the field of the reply that holds them. */
  pb1?: string;
  pb2?: string;
  key?: string;
  /** What the numbers of the mode mean. */
  tips?: string;
}

interface Row {
  record: gameDef.BattleRecord;
  tips: string;
}

/** A smaller rank is a better one; before the first battle there was none. */
function rankOf({ pKey = 0, rKey = 0 }: gameDef.BattleRecord): { text: string; textColor: number } {
  if (pKey === rKey) return { text: '不变', textColor: colors.textSecond };
  const isBetter = !pKey || rKey < pKey;
  return { text: String(rKey), textColor: isBetter ? colors.success : colors.danger };
}

class FightRecordItemRender extends skinned('FightRecordItemSkin', ItemRenderer)<Row> {
  protected override childrenCreated(): void {
    this.btn_record.onTap(() => GameMVC.fightPy.BattlePlayBack(this.data.record.battleUuid ?? ''));
  }

  protected override dataChanged(): void {
    const { record, tips } = this.data;
    const { baseInfo, result, battleDt = 0 } = record;
    const { TimerManager } = Utils;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name;
    this.lb_fightCap.text = `战力 ${MathUtils.formatNumStyle2(baseInfo?.fightCap ?? 0)}`;
    this.lb_tips.text = tips;
    Object.assign(this.lb_change, rankOf(record));
    this.outcome.isWon = result === EBattleResult.EBattleResultWin;
    this.lb_time.text = TimerManager.getTimeLeftDescBySecond(serverTime() - battleDt);
  }
}

/** The player's last battles of one mode. */
export class FightRecordPanel extends skinned('FightRecordPanelSkin', BasePanel)<Params> {
  override updateView({ records, pb1, pb2, key, tips = '排名' }: Params = {}): void {
    super.updateView();
    if (records) this.#list(records, tips);
    else if (pb1 && pb2 && key) void this.#fetch(pb1, pb2, key, tips);
  }

  async #fetch(pkg: string, message: string, key: string, tips: string): Promise<void> {
    const records = await GameMVC.fightPy.CommonFightRecord<gameDef.BattleRecord>(pkg, message, key);
    if (records && this.stage) this.#list(records, tips);
  }

  #list(records: readonly gameDef.BattleRecord[], tips: string): void {
    const newestFirst = [...records].sort((a, b) => (b.battleDt ?? 0) - (a.battleDt ?? 0));
    this.list_records.show(
      FightRecordItemRender,
      newestFirst.map((record): Row => ({ record, tips })),
    );
    this.gp_empty.visible = !records.length;
  }
}
