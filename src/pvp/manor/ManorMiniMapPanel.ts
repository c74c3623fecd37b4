import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { ManorEntityInfo } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { MiniMap } from '../../map/engine/MiniMap.ts';
import { spreadMiniMap } from '../../map/engine/spreadMiniMap.ts';
import { tileOf } from '../../map/engine/terrain.ts';
import type { TileMap } from '../../map/engine/TileMap.ts';

const SCALE = 0.8;

/** A mine on the small map. */
class MineMark extends skinned('ManorMineMarkSkin', Component) {
  constructor(mine: ManorEntityInfo) {
    super();
    this.createParts();
    const { model = '', name, num = 0 } = Config.manor()[mine.id] ?? {};
    this.img_mine.source = GeneralConfig.getGuajiImg(model)[1];
    this.lb_name.text = name;
    this.lb_num.text = `${mine.num}/${num}`;
    this.img_rich.visible = mine.isSpecial;
    this.onTap(() => facade().showSubView('ManorMediator', 'DETAIL_SIMPLE', { mine }));
  }
}

/** The whole land with its mines, and the team that the player leads. */
export class ManorMiniMapPanel extends skinned('ManorMiniMapSkin', BasePanel)<{ map: TileMap }> {
  override updateView({ map }: Partial<{ map: TileMap }> = {}): void {
    super.updateView();
    const terrain = map?.terrain;
    if (!terrain) return;
    const drawing = new MiniMap(terrain);
    drawing.touchChildren = true;
    drawing.update(map.mwArr, []);
    drawing.setMe(map.me.tile);
    for (const mine of GameMVC.manorPy.manorList) {
      const tile = tileOf(mine.coordinateInfo);
      if (!map.mwArr[terrain.indexOf(tile)]) continue;
      const mark = new MineMark(mine);
      const { x, y } = drawing.placeOf(tile);
      Object.assign(mark, { x, y, anchorX: mark.width / 2, anchorY: mark.height - 40 });
      // The player's own mark stays on top.
      drawing.add(mark, drawing.numChildren - 1);
    }
    spreadMiniMap(this.sl_map, drawing, map, SCALE);
  }
}
