import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { guildWar } from '../../gen/messages.ts';
import { routeNames, ROUTES } from './routes.ts';

class GuildWarBattleRecordPanel_RecordItem extends skinned(
  'GuildWarBattleRecordPanel_RecordItem',
  ItemRenderer,
)<guildWar.BattleRecord> {
  protected override childrenCreated(): void {
    this.btn_review.onTap(() => {
      const ownId = GameMVC.guildWarPy.duelOf(this.data).self?.baseInfo?.playerId;
      GameMVC.fightPy.BattlePlayBack(this.data.battleUuid ?? '', { ownId });
    });
  }

  protected override dataChanged(): void {
    const { self, opp, result } = GameMVC.guildWarPy.duelOf(this.data);
    this.outcome.isWon = result;
    this.lb_self.text = self?.baseInfo?.name ?? '';
    this.lb_opp.text = opp?.baseInfo?.name ?? '';
    this.head_self.updateData({ vo: self?.baseInfo });
    this.head_opp.updateData({ vo: opp?.baseInfo });
  }
}

/** The battles that are over, by route. They can be seen again. */
export class GuildWarBattleRecordPanel extends skinned('GuildWarBattleRecordSkin', BasePanel) {
  #lastTab = 0;

  protected override childrenCreated(): void {
    this.tabs.dataProvider = ROUTES.map(route => routeNames[route]);
    this.tabs.onItemTap((_name, index) => {
      if (index !== this.#lastTab) Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#lastTab = index;
      this.updateView();
    });
  }

  override updateView(): void {
    super.updateView();
    const route = ROUTES[this.tabs.selectedIndex] ?? 1;
    const records = GameMVC.guildWarPy.recordController?.curBattleRecords[route].records ?? [];
    this.lb_empty.visible = !records.length;
    // The course goes on, the list doesn't.
    this.list_record.show(GuildWarBattleRecordPanel_RecordItem, [...records]);
  }
}
