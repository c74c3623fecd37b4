import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { TreasureJewelType } from '../../data/enums/hero.ts';
import type { AttrPair, Json } from '../../data/tables.ts';
import type { HeroTreasureVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { CommonIconWithNum } from '../../ui/money/costs.ts';
import { attributeText, styled, type GearStyle } from '../texts.ts';
import { TreasureBox } from './TreasureBox.ts';

/** The jewels of a treasure, which are raised one by one. */
export class HeroTreasurePeiYangView extends skinned('HeroTreasurePeiYangViewSkin', BasePanel)<{
  vo?: HeroTreasureVO;
}> {
  vo: HeroTreasureVO | undefined;
  /** The jewel whose attributes are shown. */
  curType: TreasureJewelType = TreasureJewelType.Atk;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    for (const type of Object.values(TreasureJewelType))
      this.gp_sockets.add(new TreasureBox(type, () => this.#tap(type)));
    this.btn_upgrade.onTap(() => void this.#inlay(this.curType, true));
  }

  async #inlay(type: number, isRise = false): Promise<void> {
    if (!(await GameMVC.heroThingPy.TreasureInlayUpGrade(this.vo!.uuid, type)) || !this.stage) return;
    this.updateView();
    if (isRise) void Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_bs', parent: this.gp_attr });
  }

  override updateView({ vo = this.vo }: { vo?: HeroTreasureVO | undefined } = {}): void {
    super.updateView();
    this.vo = vo;
    if (!vo) return;
    for (const box of this.gp_sockets.children as TreasureBox[])
      box.update({
        level: vo.jewelLevel[box.type],
        heroLevel: this.#heroLevel,
        chosen: box.type === this.curType,
      });
    const level = vo.jewelLevel[this.curType] ?? 0;
    const rows = Config.getTreasureJewelUpgradeConfig(this.curType);
    const next = rows[level + 1];
    this.lb_current.text = `当前属性：${level}级`;
    this.lb_next.text = next ? `下级属性：${level + 1}级` : '已满级';
    this.lb_attr.textFlow = this.#attributes(rows[level]);
    this.lb_nextAttr.textFlow = this.#attributes(next, 'next');
    this.btn_upgrade.isPresent = Boolean(next);
    this.gp_cost.removeAll();
    for (const cost of readTriples(next?.costs))
      this.gp_cost.add(
        new CommonIconWithNum({ cost, style: CommonIconStyle.RIGHT, needShowHave: true, showDetail: true }),
      );
  }

  get #heroLevel(): number {
    return GameMVC.heroPy.allHeroByUuid.get(this.vo?.heroUuid ?? '')?.level ?? 0;
  }

  #attributes(row: { attr: Json<AttrPair[]> } | undefined, style?: GearStyle) {
    const lines = readCell(row?.attr).map(attributeText);
    return [styled(lines.join('\n'), style)];
  }

  #tap(type: TreasureJewelType): void {
    const unlockLevel = Config.getTreasureLockInfo(type, this.#heroLevel);
    if (this.vo?.jewelLevel[type] !== undefined) {
      this.curType = type;
      this.updateView();
    } else if (unlockLevel) tell(`英雄${unlockLevel}级解锁`);
    else void this.#inlay(type);
  }
}
