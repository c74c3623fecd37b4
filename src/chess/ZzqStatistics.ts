import { MathUtils } from '../app/numbers.ts';
import { Utils } from '../app/Utils.ts';
import { SOUND_EFF_TYPE } from '../data/display/sounds.ts';
import { EBattleResult, EBattleSide } from '../data/enums/battle.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import type { battle } from '../gen/messages.ts';
import { BattleEndPanel } from '../ui/dialogs/BattleEndPanel.ts';
import { BaseItemForChessFactory } from './icons.ts';

const KINDS = [
  { label: '伤害', value: 'totalHurt' },
  { label: '治疗', value: 'totalCure' },
  { label: '结果', value: 'life' },
] as const;

/** The panel is as high as its longer list. */
const [HEAD, ROW] = [310, 84];

interface StatisticsParams {
  resultData: battle.SBattleResultP;
  doneCB?: () => void;
}

/** What each hero did, and what is left of it. */
export class ZzqStatistics extends skinned('ZzqStatisticsSkin', BattleEndPanel)<StatisticsParams> {
  protected override childrenCreated(): void {
    this.tabbar.dataProvider = KINDS.map(({ label }) => label);
    this.tabbar.onItemTap((_label, index) => this.#show(index));
  }

  override updateView(params?: StatisticsParams): void {
    super.updateView();
    if (!params) return;
    const { result, teams } = params.resultData;
    const isWon = result === EBattleResult.EBattleResultWin;
    Utils.SoundManager.playSound(isWon ? SOUND_EFF_TYPE.sound_shengli : SOUND_EFF_TYPE.sound_shibai);
    void Utils.DragonBoneTools.playOnce({
      effectName: isWon ? 'common_shengli_2' : 'common_zhanbai_2',
      parent: this.gp_effect,
      keep: true,
    });
    for (const team of teams) {
      const side = team.camp === EBattleSide.EBattleSideAttack ? 1 : 2;
      this[`lb_name_${side}`].text = team.name;
      this[`cu_head_${side}`].updateData({ vo: team, ignoreLevel: true });
    }
    this.#show(this.tabbar.selectedIndex);
  }

  #show(kind: number): void {
    const { teams, entityResults } = this.params.resultData;
    const { value } = KINDS[kind]!;
    const totals = new Map(entityResults.map(result => [result.entityId, result[value] ?? 0]));
    const most = Math.max(1, ...totals.values());
    this.gp_panel.height = HEAD + ROW * Math.max(2, ...teams.map(({ entities }) => entities.length));
    for (const { camp, entities } of teams) {
      const isLeft = camp === EBattleSide.EBattleSideAttack;
      const list = isLeft ? this.list_my : this.list_ennemy;
      list.removeAll();
      for (const entity of [...entities].sort((a, b) => (a.entityId ?? 0) - (b.entityId ?? 0))) {
        // Lives are shown against those at the start, deeds against the greatest.
        const maximum = value === 'life' ? (entity.life ?? 1) : most;
        const row = new StatisticsItem(entity.code, isLeft, totals.get(entity.entityId) ?? 0, maximum);
        list.add(row);
      }
    }
  }
}

class StatisticsItem extends skinned('FightStatisticsItemSkin', Component) {
  constructor(code: number | undefined, isLeft: boolean, value: number, maximum: number) {
    super();
    this.createParts();
    const icon = BaseItemForChessFactory.create({ code });
    this.gp_head.add(Object.assign(icon, { scaleX: 0.6, scaleY: 0.6, touchEnabled: false }));
    this.state = isLeft ? 'up' : 'right';
    this.pb.slideDuration = 0;
    this.pb.maximum = Math.max(1, maximum);
    this.pb.value = value;
    this.lb_num.text = MathUtils.formatNumStyle1(value);
  }
}
