import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { BattleEntityType, EBattleResult, EBattleSide } from '../../data/enums/battle.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { battle, battleDef, gameDef } from '../../gen/messages.ts';
import { BattleEndPanel } from '../../ui/dialogs/BattleEndPanel.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';

interface Params {
  info: {
    winC: number;
    clientReward: { rewards: gameDef.SReward[] };
    battleResultEach: battle.SBattleResultP[];
  };
  doneCB: () => void;
}

/** Whom a fighter of the record is shown as; heroes, creeps and bosses look alike. */
const kinds: Record<number, number> = {
  [BattleEntityType.Pet]: EEntityType.EEntityTypePet,
  [BattleEntityType.Magical]: EEntityType.EEntityTypeMagical,
};

/** How one of the three teams fared. */
class DeepNestResultItem extends skinned('DeepNestResultItemSkin', ItemRenderer)<battle.SBattleResultP> {
  protected override dataChanged(): void {
    const { result, teams } = this.data;
    const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;
    this.lb_team.text = `第 ${this.itemIndex + 1} 队`;
    this.img_my.source = `zdjj_txt_${result === WIN ? 'sheng' : 'bai'}_png`;
    this.img_other.source = `zdjj_txt_${result === LOSE ? 'sheng' : 'bai'}_png`;
    for (const group of [this.gp_myTeam, this.gp_otherTeam]) group.removeAll();
    for (const { camp, entities, magical } of teams) {
      const group = camp === EBattleSide.EBattleSideAttack ? this.gp_myTeam : this.gp_otherTeam;
      for (const fighter of entities) group.add(cellOf(fighter, kinds[fighter.type ?? 0]));
      if (magical) group.add(cellOf(magical, EEntityType.EEntityTypeMagical));
    }
  }
}

function cellOf(
  { code, dermaCode }: Partial<battleDef.SBattleEntity>,
  type: number = EEntityType.EEntityTypeHero,
) {
  const avatar = dermaCode ? Config.getHeroDermaConfig(dermaCode)?.avatar : undefined;
  const cell = BaseItemFactory.create({ code, type, avatar, isShowZhongZhu: true });
  return Object.assign(cell, { scaleX: 0.44, scaleY: 0.44, touchEnabled: false });
}

/** Stars, rewards and battles of a stage. */
export class DeepNestResultPanel extends skinned('DeepNestResultPanelSkin', BattleEndPanel)<Params> {
  protected override childrenCreated(): void {
    this.btn_ok.onTap(() => this.hide());
  }

  override updateView({ info }: Partial<Params> = {}): void {
    super.updateView();
    if (!info) return;
    const { winC, clientReward, battleResultEach } = info;
    void Utils.DragonBoneTools.playOnce({
      effectName: winC ? 'common_shengli_22' : 'common_zhanbai_22',
      parent: this.gp_effect,
      keep: true,
    });
    for (const place of [0, 1, 2] as const)
      this[`img_star${place}`].source = `kit_json.star_${place < winC ? 'on' : 'off'}`;
    showRewards(this.gp_reward, clientReward.rewards, 0.7);
    this.list.show(DeepNestResultItem, battleResultEach);
  }
}
