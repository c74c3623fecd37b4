import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { MiniMap } from '../engine/MiniMap.ts';
import type { TileMap } from '../engine/TileMap.ts';
import { chooseLayer } from '../layers/GuajiGateListPanel.ts';

const SCALE = 0.9;
const MARGIN = 60;

/** The layer as the player knows it at this moment. */
export class GuajiMiniMapPanel extends skinned('GuajiMiniMapPanelSkin', BasePanel)<{ map: TileMap }> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_close.onTap(() => this.hide());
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
    const known = map.terrain.tiles
      .filter(tile => map.mwArr[map.terrain!.indexOf(tile)])
      .map(tile => drawing.placeOf(tile));
    const [left, right] = [Math.min(...known.map(({ x }) => x)), Math.max(...known.map(({ x }) => x))];
    const [top, bottom] = [Math.min(...known.map(({ y }) => y)), Math.max(...known.map(({ y }) => y))];
    // The content is as large as what is known, and lies in the middle if that is little.
    const sheet = new Group();
    const size = (from: number, to: number) => (to - from) * SCALE + 2 * MARGIN;
    Object.assign(sheet, {
      width: Math.max(this.sl_map.width, size(left, right)),
      height: Math.max(this.sl_map.height, size(top, bottom)),
    });
    Object.assign(drawing, { includeInLayout: false, scaleX: SCALE, scaleY: SCALE });
    drawing.x = sheet.width / 2 - ((left + right) / 2) * SCALE;
    drawing.y = sheet.height / 2 - ((top + bottom) / 2) * SCALE;
    sheet.add(drawing);
    this.gp_map.removeAll();
    this.gp_map.add(sheet);
    this.validateNow();
    const me = drawing.placeOf(map.me.tile);
    const centre = (offset: number, at: number, room: number, most: number) =>
      Math.max(0, Math.min(most, offset + at * SCALE - room / 2));
    this.gp_map.scrollX = centre(drawing.x, me.x, this.sl_map.width, this.sl_map.maxScrollX);
    this.gp_map.scrollY = centre(drawing.y, me.y, this.sl_map.height, this.sl_map.maxScrollY);
    this.sl_map.alpha = 0;
    Tween.get(this.sl_map).wait(100).to({ alpha: 1 }, 200);
  }
}
