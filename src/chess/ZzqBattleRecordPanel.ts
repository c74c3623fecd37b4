import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { EBattleResult } from '../data/enums/battle.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';
import type { wchess } from '../gen/messages.ts';
import { colors } from '../data/display/colors.ts';

interface RecordRow {
  self: SWchessPlayerVO | undefined;
  opp: SWchessPlayerVO | undefined;
  result: number | undefined;
  replay: () => void;
}

class RecordItem extends skinned('ZzqRecordItemSkin', ItemRenderer)<RecordRow> {
  protected override childrenCreated(): void {
    this.btn_review.onTap(() => this.data.replay());
  }

  protected override dataChanged(): void {
    const { self, opp, result } = this.data;
    const isWon = result === EBattleResult.EBattleResultWin;
    this.lb_self.text = self?.name;
    this.lb_opp.text = opp?.name;
    this.head_self.updateData({ vo: self, ignoreLevel: true });
    this.head_opp.updateData({ vo: opp, ignoreLevel: true });
    this.lb_result.text = isWon ? '胜' : '负';
    this.lb_result.textColor = isWon ? colors.success : colors.danger;
  }
}

/** Battles between those who are still in the game; one's own come first. */
export class ZzqBattleRecordPanel extends skinned('ZzqBattleRecordSkin', BasePanel) {
  override updateView(): void {
    super.updateView();
    const { zzqPy } = GameMVC;
    const { players = [], uuid: own } = zzqPy.curRoomInfo ?? {};
    const orderOf = ({ attackUuid, defenceUuid }: wchess.BattleRecordInfo) =>
      attackUuid === own ? 0 : defenceUuid === own ? 1 : 2;
    const records = players
      .filter(({ life }) => life > 0)
      .flatMap(({ uuid, battleRecordList }) =>
        battleRecordList.filter(({ attackUuid }) => attackUuid === uuid),
      )
      .sort((a, b) => orderOf(a) - orderOf(b));
    this.list_item.show(
      RecordItem,
      records.map(({ attackUuid, defenceUuid, win, uuid }): RecordRow => ({
        self: zzqPy.getPlayerInfoByUuid(attackUuid),
        opp: zzqPy.getPlayerInfoByUuid(defenceUuid),
        result: win,
        replay: () => {
          this.hide();
          zzqPy.BattlePlayerBack(uuid ?? '');
        },
      })),
    );
    this.lb_empty.visible = !records.length;
  }
}
