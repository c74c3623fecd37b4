import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { TBBattleRecordVO } from '../../data/vo/contests.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { offerCounts } from './counts.ts';

class TribeBattleRevengePanel_Item extends skinned(
  'TribeBattleRevengePanel_Item',
  ItemRenderer,
)<TBBattleRecordVO> {
  protected override childrenCreated(): void {
    const { tribeBattlePy } = GameMVC;
    this.btn_revenge.onTap(() =>
      tribeBattlePy.Revenge(this.data.playerInfo.baseInfo.playerId ?? 0, async () => {
        if (await tribeBattlePy.GetRevengeList()) facade().showSubView('TribeBattleMed', 'REVENGE');
      }),
    );
  }

  protected override dataChanged(): void {
    const { playerInfo, beLootedGoods } = this.data;
    const { baseInfo, lootGoods } = playerInfo;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo.name;
    this.item_fightCap.update(baseInfo.fightCap);
    this.lb_lost.text = beLootedGoods;
    this.lb_loot.text = lootGoods;
  }
}

/** Who took goods from the player, and the way to take some back. */
export class TribeBattleRevengePanel extends skinned('TribeBattleRevengeSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.#buy());
  }

  override updateView(): void {
    super.updateView();
    const { battleInfo, battleRecords } = GameMVC.tribeBattlePy;
    this.list_records.show(TribeBattleRevengePanel_Item, battleRecords);
    this.gp_empty.visible = !battleRecords.length;
    this.lb_count.text = battleInfo.playerInfo.revengeTimes;
  }

  #buy(): void {
    const { tribeBattlePy } = GameMVC;
    const { revengeTimes, hasPurchasedRevengeTime } = tribeBattlePy.battleInfo.playerInfo;
    offerCounts({
      moduleId: MODULE.TribeBattleRevenge,
      hasBuyNum: hasPurchasedRevengeTime,
      curNum: revengeTimes,
      maxBuyNum: Config.VIPConfig()?.tribeBattleRevengePurchaseTime,
      tips: '购买一次复仇次数？',
      buyCB: async num => {
        await tribeBattlePy.PurchaseRevengeTime(num);
        if (this.stage) this.updateView();
      },
    });
  }
}
