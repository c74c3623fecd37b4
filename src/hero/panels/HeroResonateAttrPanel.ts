import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { NUM_TO_ROMAN_NUM } from '../../data/display/heroes.ts';
import type { AttrPair } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';

interface BondLevel {
  level: number;
  starLevel?: number;
  attrs: { attr: AttrPair[]; activated: boolean }[];
  activated: boolean;
}

class BondLevelItem extends skinned('HeroResonateAttrPanel_ListItem', ItemRenderer)<BondLevel> {
  protected override dataChanged(): void {
    const { level, starLevel, attrs, activated } = this.data;
    this.lb_title.text = level ? `羁绊${NUM_TO_ROMAN_NUM[level] ?? ''}属性` : '初级羁绊属性';
    [this.lb_attr_1, this.lb_attr_2, this.lb_attr_3, this.lb_attr_4].forEach((label, index) => {
      const bond = attrs[index];
      const [[id = 0, value = 0] = []] = bond?.attr ?? [];
      label.text = bond ? `${getAttrName(id)}加成：${getAttrValue(value)}` : '';
      label.textColor = bond?.activated ? colors.success : colors.textFaint;
      label.bold = bond?.activated ?? false;
    });
    const isDone = attrs.every(bond => bond.activated);
    this.img_status.visible = !isDone;
    this.img_status.source = activated ? 'jiban_img_yijihuo_png' : 'jiban_img_weijihuo_png';
    this.lb_star.text = !isDone && level ? `（${starLevel}星解锁）` : '';
  }
}

/** All bonds of a hero's family, level by level. */
export class HeroResonateAttrPanel extends skinned('HeroResonateAttrSkin', BasePanel)<{ vo: HeroVO }> {
  override updateView({ vo }: { vo?: HeroVO } = {}): void {
    super.updateView();
    if (!vo) return;
    const subType = vo.config?.subType;
    const done = GameMVC.heroPy.getHeroResonateOrders(vo);
    const levelOf = (level: number, starLevel?: number): BondLevel => ({
      level,
      ...(starLevel !== undefined && { starLevel }),
      activated: !level || vo.resonateLevelList.includes(level),
      attrs: Config.heroResonateConfig(subType, level).map(({ order, attrAdd1 }) => ({
        attr: readCell(attrAdd1),
        activated: done.includes(order),
      })),
    });
    const levels = [levelOf(0)];
    for (let level = 1; ; level++) {
      const row = Config.heroResonateLevelConfig(subType, level);
      if (!row) break;
      levels.push(levelOf(level, row.starLevel));
    }
    this.list_levels.show(BondLevelItem, levels);
  }
}
