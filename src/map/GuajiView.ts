import { facade, notify } from '../app/AppFacade.ts';
import { BaseTab } from '../app/BaseFull.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Config } from '../data/Config.ts';
import { RiskEventType } from '../data/enums/map.ts';
import type { EventVO } from '../data/vo/maps.ts';
import { resources } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Terrain, type Tile } from './terrain.ts';
import { TileMap } from './TileMap.ts';
import { Walker } from './Walker.ts';

const MODEL = 'hero_001_01';
const distance = (a: Tile, b: Tile): number => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);

/** The player walks the layers of the world; a tap says where to. */
export class GuajiView extends skinned('GuajiViewSkin', BaseTab) {
  readonly #me = new Walker(MODEL);
  readonly #map = new TileMap(this.#me);
  #terrain: Terrain | undefined;
  #walked: Tile[] = [];

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.gp_map.add(this.#map);
    this.gp_map.onTap(({ stageX, stageY }: { stageX: number; stageY: number }) => {
      if (this.#terrain) this.handleTouchTap(this.#terrain.tileAt(this.#map.stageToLocal(stageX, stageY)));
    });
    this.#me.onStep = tile => {
      this.#walked.push(tile);
      this.#map.reveal([tile], true);
      this.#map.follow();
      GameMVC.guajiPy.updateCurPosition(tile);
    };
    void GameMVC.guajiPy.GetLayerInfo(true);
  }

  updateLayerInfo({ isEnterNewLayer }: { isEnterNewLayer: boolean }): void {
    const { curPosVO } = GameMVC.guajiPy.curLayerInfo;
    const row = Config.riskLayer()[curPosVO.layerId ?? 0];
    this.updateLayerInfoTips();
    if (!row) return;
    if (!isEnterNewLayer) return this.updateLayerEventInfo();
    resources.load(
      row.tiled,
      file => {
        this.#terrain = new Terrain(row.long, row.wide, file);
        this.#map.load(this.#terrain, row.theme);
        this.#me.stand({ x: curPosVO.x ?? 0, y: curPosVO.y ?? 0 });
        this.updateLayerEventInfo();
        this.#map.follow(false);
        Tween.get<TileMap>(this.#map).set({ alpha: 0 }).to({ alpha: 1 }, 500);
        notify(CN.GUAJI_ENTER_LAYER, { layerId: curPosVO.layerId });
      },
      error => console.warn('地形解析失败', error),
    );
  }

  updateLayerEventInfo(): void {
    if (!this.#terrain) return;
    const { events, grids } = GameMVC.guajiPy.curLayerInfo;
    this.#map.setEvents(events);
    this.#map.reveal(grids.map(({ x = 0, y = 0 }) => ({ x, y })));
  }

  updateLayerInfoTips(): void {
    const { curPosVO } = GameMVC.guajiPy.curLayerInfo;
    this.lb_info.text = Config.risk()[curPosVO.layerId ?? 0]?.name;
    this.lb_info2.text = `X:${curPosVO.x} Y:${curPosVO.y}`;
  }

  /** Walks there, or as far as the first thing on the way. */
  handleTouchTap(tile: Tile): void {
    const { events } = this.#map;
    const tapped = events.find(({ position }) => position.x === tile.x && position.y === tile.y);
    if (tapped && distance(this.#me.tile, tile) <= 1) {
      this.#me.face(tile);
      return this.#trigger(tapped);
    }
    const { path, meets } = this.#terrain!.route(this.#me.tile, tile, events);
    if (!path.length && !meets) return;
    this.#me.walk(path, () => {
      if (this.#walked.length) void GameMVC.guajiPy.Walk(this.#walked);
      this.#walked = [];
      if (meets) this.#trigger(meets);
    });
  }

  #trigger(event: EventVO): void {
    this.#me.face(event.position as Tile);
    if (event.type !== RiskEventType.Start) facade().showSubView('GuajiMediator', 'EVENT', { event });
  }
}
