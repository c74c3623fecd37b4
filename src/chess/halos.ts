import { BasePanel } from '../app/BaseFull.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { getActivatedHaloId } from '../data/halos.ts';
import { Config } from '../data/Config.ts';
import { HeroRaceConfig, SubProfessionConfig } from '../data/display/heroes.ts';
import { HaloType, HeroHaloType } from '../data/enums/hero.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import type { Group } from '../engine/display/Group.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Image } from '../engine/ui/Image.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';
import { colors } from '../data/display/colors.ts';

/** Halos of one race or school: each tier asks for more of the same. */
export interface HaloFamily {
  name: string;
  type: number;
  subType: number;
  img: string;
  slots: number[];
  /** How many conditions are met. */
  showNum: number;
  /** What the tiers say, by the number of their conditions. */
  tiers: Map<number, string>;
}

const ICON = 40;

/** Without ids all are lit. */
export function familiesOf(active?: readonly number[]): HaloFamily[] {
  const families = new Map<number, HaloFamily>();
  for (const row of Object.values(Config.heroHaloConfig())) {
    if (Number(row.haloType) !== HaloType.Chess) continue;
    const { name = '', type, subType, img } = row;
    const family: HaloFamily = families.get(subType) ?? {
      name,
      type,
      subType,
      img,
      slots: [],
      showNum: 0,
      tiers: new Map(),
    };
    families.set(subType, family);
    for (let slot = 1; slot <= 6; slot++)
      if (row[`slot${slot}`] && !family.slots[slot - 1]) family.slots.push(Number(row[`slot${slot}`]));
    family.tiers.set(family.slots.length, row.haloSkillDesc ?? '');
    if (!active || active.includes(Number(row.id))) family.showNum = family.slots.length;
  }
  return [...families.values()].sort(
    (a, b) => Number(b.showNum > 0) - Number(a.showNum > 0) || a.subType - b.subType,
  );
}

const conditionIcon = (type: number, value: number): string | undefined =>
  type === HeroHaloType.Race ? HeroRaceConfig[value]?.raceIconBig : SubProfessionConfig[value]?.icon;

export class HaloCard extends skinned('ZzqHeroHaloPanel_HaloItem', ItemRenderer)<HaloFamily> {
  protected override dataChanged(): void {
    const { name, type, img, slots, showNum, tiers } = this.data;
    this.img_haloIcon.source = `${img}_png`;
    UIActionManager.setAbsGrey(this.img_haloIcon, !showNum);
    this.lb_name.text = name;
    this.gp_condIcon.removeAll();
    for (const [index, value] of slots.entries()) {
      const icon = Object.assign(new Image(conditionIcon(type, value)), { width: ICON, height: ICON });
      UIActionManager.setAbsGrey(icon, index >= showNum);
      this.gp_condIcon.add(icon);
    }
    const told = [...tiers].filter(([, text]) => text);
    this.lb_desc.textFlow = told.map(([count, text], index) => ({
      text: `${index ? '\n' : ''}(${count}) ${text}`,
      style: { textColor: count <= showNum ? colors.success : colors.textFaint },
    }));
  }
}

/** All halos of auto-chess, and which of them a line-up lights. */
export class ZzqHeroHaloPanel extends skinned('HeroHaloSkin', BasePanel)<{ codeList?: readonly number[] }> {
  override updateView({ codeList }: { codeList?: readonly number[] } = {}): void {
    super.updateView();
    this.list_halo.show(HaloCard, familiesOf(codeList && getActivatedHaloId(codeList, true)));
  }
}

/** The small mark of a lit halo. */
export class ZzqHaloItem extends Image {
  constructor(id: number, size = 44) {
    super(GeneralConfig.getGuajiImg(Config.heroHaloConfig()[id]?.img ?? '')[1]);
    this.width = this.height = size;
  }
}

export function showHalos(group: Group, codes: readonly number[], size?: number): void {
  group.removeAll();
  for (const id of getActivatedHaloId(codes, true)) group.add(new ZzqHaloItem(id, size));
}
