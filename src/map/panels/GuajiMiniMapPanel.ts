import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { MiniMap } from '../engine/MiniMap.ts';
import { spreadMiniMap } from '../engine/spreadMiniMap.ts';
import type { TileMap } from '../engine/TileMap.ts';
import { chooseLayer } from '../layers/GuajiGateListPanel.ts';

const SCALE = 0.9;

/** The layer as the player knows it at this moment. */
export class GuajiMiniMapPanel extends skinned('GuajiMiniMapPanelSkin', BasePanel)<{ map: TileMap }> {
  protected override childrenCreated(): void {
    this.btn_layers.onTap(() => {
      this.hide();
      chooseLayer(GameMVC.guajiPy.localType);
    });
  }

  override updateView({ map }: Partial<{ map: TileMap }> = {}): void {
    super.updateView();
    const { layerId = 0 } = GameMVC.guajiPy.curLayerInfo.curPosVO;
    this.frame.title = Config.risk()[layerId]?.name ?? '地 图';
    if (!map?.terrain) return;
    const drawing = new MiniMap(map.terrain, true);
    drawing.update(map.mwArr, GameMVC.guajiPy.curLayerInfo.events);
    drawing.setMe(map.me.tile);
    spreadMiniMap(this.sl_map, drawing, map, SCALE);
  }
}
