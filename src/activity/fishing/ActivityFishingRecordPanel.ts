import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { FishingActivityOper } from '../../data/enums/activity.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { gameDef } from '../../gen/messages.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { recordOf } from '../base/byCode.ts';
import { anglerOf, code, offerSnatches, type Angler, type FishingActivity } from './pond.ts';

const SHOWN_FISH = 6;

/** Whoever was attacked has won if the attacker hasn't. */
const hasWon = ({ challengerId, result }: gameDef.BattleRecord): boolean =>
  GameMVC.loginPy.isSelf(challengerId) === (result === EBattleResult.EBattleResultWin);

class ActivityFishingRecordPanel_RecordItem extends skinned(
  'ActivityFishingRecordPanel_RecordItem',
  ItemRenderer,
)<gameDef.BattleRecord> {
  protected override childrenCreated(): void {
    this.btn_record.onTap(() =>
      GameMVC.fightPy.BattlePlayBack(this.data.battleUuid ?? '', {
        doneCB: () => GameMVC.activityMed.showIfOpen(code),
      }),
    );
  }

  protected override dataChanged(): void {
    const { baseInfo, battleDt = 0 } = this.data;
    const since = Math.max(0, serverTime() - battleDt);
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name;
    this.item_fightCap.update(baseInfo?.fightCap);
    this.img_result.isWon = hasWon(this.data);
    this.lb_time.text = Utils.TimerManager.getTimeLeftDescBySecond(since);
  }
}

interface Revenge {
  vo: Angler['revengeList'][number];
  take: () => void;
}

class ActivityFishingRecordPanel_RevengeItem extends skinned(
  'ActivityFishingRecordPanel_RevengeItem',
  ItemRenderer,
)<Revenge> {
  protected override childrenCreated(): void {
    this.btn_revenge.onTap(() => this.data.take());
  }

  protected override dataChanged(): void {
    const { baseInfo, creel } = this.data.vo;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo.name;
    this.item_fightCap.update(baseInfo.fightCap);
    const shown = creel.slice(0, SHOWN_FISH).map(([code, num]) => ({ code, num }));
    showRewards(this.gp_items, shown, 0.56);
  }
}

/** Who has taken the player's fish, and the fights about fish. */
export class ActivityFishingRecordPanel extends skinned('ActivityFishingRecordSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.frame.title = '记 录';
    this.tabs.dataProvider = ['复仇', '记录'];
    this.tabs.selectedIndex = 0;
    this.tabs.onItemTap(() => this.updateView());
    this.btn_add.onTap(() => {
      const { info } = this;
      if (info?.data) offerSnatches(info, () => this.stage && this.updateView());
    });
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    const { info } = this;
    if (!info?.data) return;
    const { revengeList, battleRecord, snatchTimes } = anglerOf(info.data);
    const isRevenge = this.tabs.selectedIndex === 0;
    if (isRevenge)
      this.list_items.show(
        ActivityFishingRecordPanel_RevengeItem,
        revengeList.map(vo => ({ vo, take: () => this.#takeRevenge(vo.baseInfo.playerId) })),
      );
    else this.list_items.show(ActivityFishingRecordPanel_RecordItem, battleRecord);
    this.gp_empty.visible = !(isRevenge ? revengeList : battleRecord).length;
    this.gp_times.visible = isRevenge;
    this.blb_times.text = snatchTimes;
  }

  get info() {
    return recordOf<FishingActivity>(code);
  }

  #takeRevenge(target = 0): void {
    if (!anglerOf(this.info?.data).snatchTimes) return tell('次数不足');
    const { events } = GameMVC.activityPy;
    events.FishingChallenge({ code, type: FishingActivityOper.Revenge, target }, () => this.hide());
  }
}
