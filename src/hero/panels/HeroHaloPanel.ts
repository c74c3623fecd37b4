import { BasePanel } from '../../app/BaseFull.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig, ProfessionConfig, SubProfessionConfig } from '../../data/display/heroes.ts';
import { HaloType, HeroHaloType } from '../../data/enums/hero.ts';
import type { AttrPair } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { getActivatedHaloId, slotsOfHalo } from '../../data/halos.ts';

/** Halos of one race or profession: each tier asks for more of the same list. */
interface HaloGroup {
  type: number;
  subType: number;
  img: string;
  slots: number[];
  /** How many of the places the highest lit tier takes. */
  showNum: number;
  /** Places to bonus. */
  tiers: Map<number, AttrPair[]>;
}

const [SLOT, PITCH] = [40, 52];

const iconOf = (type: number, kind: number): string | undefined =>
  type === HeroHaloType.Race
    ? HeroRaceConfig[kind]?.raceIconBig
    : (ProfessionConfig[kind] ?? SubProfessionConfig[kind])?.icon;

class HaloItem extends skinned('HeroHaloPanel_HaloItem', ItemRenderer)<HaloGroup> {
  protected override dataChanged(): void {
    const { type, img, slots, showNum, tiers } = this.data;
    this.img_halo.source = `${img}_png`;
    UIActionManager.setAbsGrey(this.img_halo, !showNum);
    this.gp_slots.removeAll();
    const ends = [...tiers.keys()];
    slots.forEach((kind, index) => {
      const icon = new Image(iconOf(type, kind));
      this.gp_slots.add(Object.assign(icon, { x: index * PITCH, width: SLOT, height: SLOT }));
      UIActionManager.setAbsGrey(icon, index >= showNum);
      if (index && ends.includes(index))
        this.gp_slots.add(Object.assign(new Image('yingxiong_img_fengexian_png'), { x: index * PITCH - 8 }));
    });
    this.lb_desc.textFlow = [...tiers].map(([count, bonus], index) => {
      const gains = bonus.map(([id, value]) => `${getAttrName(id)}+${getAttrValue(value)}`).join('  ');
      const isLit = count <= showNum;
      const style = { textColor: isLit ? colors.success : colors.textFaint, bold: isLit };
      return { text: `${index ? '\n' : ''}(${count})${gains}  `, style };
    });
  }
}

function groupHalos(active: readonly number[]): HaloGroup[] {
  const groups = new Map<number, HaloGroup>();
  for (const row of Object.values(Config.heroHaloConfig())) {
    const { subType, type, img, id } = row;
    if (row.haloType !== HaloType.Normal) continue;
    const group: HaloGroup = groups.get(subType) ?? {
      type,
      subType,
      img,
      slots: [],
      showNum: 0,
      tiers: new Map(),
    };
    groups.set(subType, group);
    group.slots.push(...slotsOfHalo(row).slice(group.slots.length));
    group.tiers.set(group.slots.length, readCell(row.attr));
    if (active.includes(Number(id))) group.showNum = group.slots.length;
  }
  return [...groups.values()].sort(
    (a, b) => Number(b.showNum > 0) - Number(a.showNum > 0) || a.subType - b.subType,
  );
}

/** What a line-up gains from heroes of the same race or profession. */
export class HeroHaloPanel extends skinned('HeroHaloSkin', BasePanel)<{ codeList: readonly number[] }> {
  override updateView({ codeList = [] }: { codeList?: readonly number[] } = {}): void {
    super.updateView();
    this.list_halo.show(HaloItem, groupHalos(getActivatedHaloId(codeList)));
  }
}
