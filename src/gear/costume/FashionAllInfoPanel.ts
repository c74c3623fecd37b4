import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { AttrPair, Json } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';

/** A costume, a mount or a hero's skin. */
interface Piece {
  name: string;
  dermaPic?: string;
  /** The hero whose skin it is. */
  subType?: number;
}

interface Params {
  /** Whose book it is. */
  module: MODULE;
  allUuid: ReadonlyMap<string, { readonly code: number }>;
  bookConfig: Record<string, { dermaIds: Json<number[]>; desc: string; attr: Json<AttrPair[]> }>;
  modelConfig: Record<string, Piece>;
}

interface Entry {
  piece: Piece | undefined;
  isOwned: boolean;
  onTap: () => void;
}

interface Collection {
  name: string;
  isComplete: boolean;
  bonus: readonly AttrPair[];
  entries: readonly Entry[];
}

/** A set with its gap, what else a panel has, and how high it may be. */
const [SET, FRAME, HIGHEST] = [308, 124, 1100];
const PITCH = 140;
const MARGIN = 10;
const SCALE = 0.8;
const NOT_DRAWN = 'pf_img_hspz03';

class HeroDermaItemBy extends skinned('HeroDermaItemSkin', Component) {
  constructor({ piece, isOwned, onTap }: Entry) {
    super();
    this.createParts();
    this.lb_name.text = piece?.name;
    this.img_picture.source = `${piece?.dermaPic || NOT_DRAWN}_png`;
    this.img_picture.onTap(onTap);
    UIActionManager.setAbsGrey(this.img_picture, !isOwned);
  }
}

class HeroDermaOneInfo extends skinned('HeroDermaOneInfoSkin', ItemRenderer)<Collection> {
  protected override dataChanged(): void {
    const { name, isComplete, bonus, entries } = this.data;
    this.lb_name.text = name;
    this.img_complete.visible = isComplete;
    this.lb_attr.textFlow = bonus.flatMap(([id, value]) => [
      { text: `+${getAttrValue(value)}`, style: { textColor: colors.success, bold: true } },
      { text: `${getAttrName(id)}   ` },
    ]);
    this.gp_entries.removeAll();
    entries.forEach((entry, index) => {
      const place = { x: PITCH * index + MARGIN, scaleX: SCALE, scaleY: SCALE };
      this.gp_entries.add(Object.assign(new HeroDermaItemBy(entry), place));
    });
  }
}

/** Sets of things that belong together, and what a complete one brings. */
export class FashionAllInfoPanel extends skinned('HeroDermaAllInfoSkin', BasePanel)<Params> {
  override updateView(params?: Params): void {
    super.updateView();
    if (!params) return;
    const { module, allUuid, bookConfig, modelConfig } = params;
    this.gp_panel.height = Math.min(HIGHEST, FRAME + SET * Object.keys(bookConfig).length);
    const owned = [...allUuid.values()].map(({ code }) => code);
    this.list_sets.show(
      HeroDermaOneInfo,
      Object.values(bookConfig).map(({ dermaIds, desc, attr }): Collection => {
        const codes = readCell(dermaIds);
        const count = owned.filter(code => codes.includes(code)).length;
        return {
          name: `${desc}${count}/${codes.length}`,
          isComplete: count === codes.length,
          bonus: readCell(attr),
          entries: codes.map(code => ({
            piece: modelConfig[code],
            isOwned: owned.includes(code),
            onTap: () => module === MODULE.HeroDerma && this.#showSkin(modelConfig[code]),
          })),
        };
      }),
    );
  }

  /** On the first hero who can wear it, only to look at. */
  #showSkin(skin: Piece | undefined): void {
    const info = Object.values(Config.allHeroConfig()).find(({ subType }) => subType === skin?.subType);
    if (!info) return;
    this.hide();
    facade().hideSubView('HeroMediator', 'HERO_DERMA');
    facade().showSubView('HeroMediator', 'HERO_DERMA', { info, isShowAllBtn: false });
  }
}
