import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { registerClass } from '../../engine/classes.ts';
import type { manor as wire } from '../../gen/messages.ts';
import { showPlayer } from './players.ts';

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;

const isOwn = (side: wire.PlayerRecordEntityInfo | undefined, team?: number): boolean =>
  GameMVC.loginPy.isSelf(side?.baseInfo?.playerId) && (!team || side!.entityIndex === team);

/** What a battle cost one of both. */
export class ManorRecordSide extends skinned('ManorRecordSideSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(side: wire.PlayerRecordEntityInfo = {}): void {
    const { baseInfo, blood = 0, decreaseBlood = 0 } = side;
    this.head.updateData({ vo: baseInfo, ignoreLevel: true, tapEvent: () => showPlayer(side) });
    this.lb_name.text = baseInfo?.name;
    this.item_fightCap.update(baseInfo?.fightCap ?? 0);
    this.lb_lost.text = `损失${decreaseBlood}点体力`;
    this.pb_blood.value = blood;
  }
}
registerClass('ManorRecordSide', ManorRecordSide);

class ManorRecordPanel_Item extends skinned(
  'ManorRecordPanelItemSkin',
  ItemRenderer,
)<wire.BattleRecordEntityInfo> {
  protected override childrenCreated(): void {
    this.btn_record.onTap(() => GameMVC.fightPy.BattlePlayBack(this.data.uuid ?? ''));
  }

  protected override dataChanged(): void {
    const { attackEntity, defenceEntity, win, dt = 0 } = this.data;
    const isDefender = isOwn(defenceEntity);
    const isWon = win === (isDefender ? LOSE : WIN);
    const [own, other] = isDefender ? [defenceEntity, attackEntity] : [attackEntity, defenceEntity];
    this.own.show(own);
    this.other.show(other);
    this.lb_result.text = `${isDefender ? '防守' : '进攻'}${isWon ? '胜利' : '失败'}`;
    this.state = isDefender ? 'defender' : '';
    const since = Math.max(0, serverTime() - dt);
    this.lb_time.text = Utils.TimerManager.getTimeLeftDescBySecond(since);
  }
}

/** Battles of the player's teams, team by team. */
export class ManorRecordPanel extends skinned('ManorRecordPanelSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.tabs.dataProvider = ['队伍1', '队伍2', '队伍3'];
    this.tabs.onItemTap(() => this.updateView());
  }

  override updateView(): void {
    super.updateView();
    const team = this.tabs.selectedIndex + 1;
    const records = GameMVC.manorPy.recordList
      .filter(({ attackEntity, defenceEntity }) => isOwn(attackEntity, team) || isOwn(defenceEntity, team))
      .sort(
        (a, b) => (b.dt ?? 0) - (a.dt ?? 0) || (a.attackEntity?.blood ?? 0) - (b.attackEntity?.blood ?? 0),
      );
    this.list_item.show(ManorRecordPanel_Item, records);
    this.list_item.scrollY = 0;
    this.lb_empty.visible = !records.length;
  }
}
