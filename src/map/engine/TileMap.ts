import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { SOUND_EFF_TYPE } from '../../data/display/sounds.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import type { TeamMemberVO } from '../../data/vo/teams.ts';
import { clock } from '../../engine/clock.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Group } from '../../engine/display/Group.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { resources } from '../../engine/resources.ts';
import { Tween } from '../../engine/tween.ts';
import type { risk } from '../../gen/messages.ts';
import { BLOCKED, type EventPoint, EventPointFactory } from './EventPoint.ts';
import { Fog, FOG } from './Fog.ts';
import { Followers } from './Followers.ts';
import { Land, still } from './Land.ts';
import { MapObj, type MapHost } from './MapObj.ts';
import { MiniMap } from './MiniMap.ts';
import type { MultiLayerScroller } from './MultiLayerScroller.ts';
import { OtherPlayers, type OtherPlayer } from './OtherPlayers.ts';
import { PlayerNpc } from './PlayerNpc.ts';
import { Pointer } from './Pointer.ts';
import { TapMark } from './TapMark.ts';
import { awayOf, isSame, stepsBetween, Terrain, type Tile } from './terrain.ts';

export interface MapOptions {
  /** `MODULE` of the mode. */
  source: number;
  /** What the map is seen through. */
  view: MultiLayerScroller;
  /** Where its small picture is drawn, if it has one. */
  miniMap?: Group | undefined;
  /** Milliseconds from tile to tile. */
  npcMovingDura?: number;
  /** The player uncovers it step by step. */
  hasFog?: boolean;
  onStep?: (tile: Tile) => void;
  /** The tiles of a finished walk. */
  onWalked?: (tiles: Tile[]) => void;
  /** The last tile of a walk that has begun. */
  onTouchTap?: (tile: Tile) => void;
  /** The mode may take over a tap: true. */
  onRequestToMove?: (tile: Tile, point: EventPoint | undefined) => boolean;
  /** What the player looks like there, if not like themselves. */
  makeMe?: (map: MapHost) => PlayerNpc;
  /** What the other players look like. Such avatars walk when their player does; others are put where they are. */
  makeAvatar?: (map: MapHost, player: NonNullable<OtherPlayer['playerBaseInfo']>) => PlayerNpc;
  /** Stories before the layer is entered. */
  beforeEntry?: (done: () => void) => void;
}

export interface MapLayer {
  layerId?: number | undefined;
  /** Columns and rows. */
  w: number;
  h: number;
  /** Name of the map's file. */
  tiled: string;
  /** Row of the themes. */
  theme: number | string;
  start: Tile;
  /** Tiles that are seen around a tile. */
  radius?: number;
}

const STEP = 250;
const RADIUS = 5;
/** Pictures come while the clouds still hide the layer. */
const ENTRY = 1000;
/**
 * The map under six modes: a land of tiles with things on it, and the player who walks there. A mode makes one,
 * puts it into its view and gives it layers, points and players.
 */
export class TileMap extends Group implements MapHost {
  /** After the login there is nothing yet that clouds would have to hide. */
  static firstEnterMapAfterLogin = true;

  readonly npcMovingDura: number;
  readonly source: number;
  terrain: Terrain | undefined;
  readonly me: PlayerNpc;
  readonly finger: Pointer;
  readonly guide: Pointer;
  /** Set by the tutorial: no other tiles can be tapped. */
  curValidTouchPosXY: { tileX: number; tileY: number }[] = [];

  readonly #objects = still(new Group());
  readonly #land = new Land(this, this.#objects);
  readonly #mark = new TapMark();
  /** By tile. */
  readonly #points = new Map<number, EventPoint>();
  readonly #others: OtherPlayers;
  readonly #followers = new Followers((look, before) => {
    const npc = this.#objects.add(new PlayerNpc(this, look));
    npc.setTilePos(this.#freeBeside(before));
    return npc;
  });
  #fog: Fog | undefined;
  #miniMap: MiniMap | undefined;
  /** Counts up with each layer: what comes for an older one is dropped. */
  #load = 0;
  #steps = 0;
  /** What is told of a layer before its ground is there; of each kind the last. */
  readonly #waiting = new Map<string, () => void>();
  #hasEvents = false;
  #pendingTap: Tile | undefined;

  constructor(private readonly options: MapOptions) {
    super();
    still(this);
    this.source = options.source;
    this.npcMovingDura = options.npcMovingDura || STEP;
    for (const group of [this.#land.ground, this.#objects, this.#land.mists]) this.add(group);
    const { makeAvatar } = options;
    this.#others = new OtherPlayers(
      player => this.#objects.add(makeAvatar?.(this, player) ?? new PlayerNpc(this, player)),
      makeAvatar && ((from, to) => this.pathTo(to, from)),
    );
    this.me = this.#objects.add(options.makeMe?.(this) ?? new PlayerNpc(this, GameMVC.playerPy.playerInfoVO));
    this.finger = this.#objects.add(new Pointer(this));
    this.guide = this.#objects.add(new Pointer(this));
    this.me.visible = false;
    this.me.onStep = (tile, left) => {
      this.#onMeWalkTo(tile);
      this.#followers.follow(left);
    };
    this.me.onMoved = () => this.#centre();
    this.me.onWalked = tiles => options.onWalked?.(tiles);
    options.view.add(this);
    options.view.onTap((event: TouchInfo) => this.#tapped(event));
    options.view.on(Ev.RESIZE, () => this.#centre());
    options.miniMap?.on(Ev.RESIZE, () => this.#followOnMiniMap());
    this.on(Ev.REMOVED, () => {
      this.#load++;
      GameRootLayer.gameLayer.switchCloudLoading(false);
    });
  }

  /** What is known of the layer, by tile. */
  get mwArr(): readonly (number | undefined)[] {
    return this.#fog?.mwArr ?? [];
  }

  get points(): readonly EventPoint[] {
    return [...this.#points].sort(([a], [b]) => a - b).map(([, point]) => point);
  }

  // ---- Layers

  /** Shows another layer; clouds hide what was there. */
  update(layer: MapLayer): void {
    this.reset();
    const load = ++this.#load;
    const root = GameRootLayer.gameLayer;
    const begin = () => {
      const failed = (error: unknown) => {
        console.warn('地形解析失败', error);
        root.switchCloudLoading(false);
      };
      const arrived = (file: ConstructorParameters<typeof Terrain>[2]) => {
        if (load !== this.#load) return;
        try {
          this.#build(new Terrain(layer.w, layer.h, file), layer);
        } catch (error) {
          return failed(error);
        }
        clock.setTimeout(() => load === this.#load && this.#enter(layer), ENTRY);
      };
      resources.load(layer.tiled, arrived, failed);
    };
    const isHidden = TileMap.firstEnterMapAfterLogin || root.isMenShow();
    TileMap.firstEnterMapAfterLogin = false;
    if (isHidden) begin();
    else root.switchCloudLoading(true, begin);
  }

  /** Everything of the present layer ends. */
  reset(): void {
    this.#load++;
    this.terrain = undefined;
    this.#hasEvents = false;
    this.me.reset();
    this.#followers.update([], this.me.tile);
  }

  #build(terrain: Terrain, { theme, start, radius = RADIUS }: MapLayer): void {
    this.#clear();
    this.terrain = terrain;
    this.#fog = new Fog(terrain, !this.options.hasFog, radius);
    this.options.view.updateBg(Config.riskLayerTheme()[theme]!.bg);
    this.#land.build(terrain, theme);
    this.#miniMap = this.options.miniMap && new MiniMap(terrain);
    if (this.#miniMap)
      this.options.miniMap!.add(Object.assign(still(this.#miniMap), { scaleX: 0.4, scaleY: 0.4 }));
    this.me.setTilePos(start);
    // The same tile lies elsewhere than on the land before.
    for (const npc of this.others.values()) npc.setTilePos(npc.tile);
    for (const run of this.#waiting.values()) run();
    this.#waiting.clear();
    this.#look();
  }

  #clear(): void {
    for (const child of this.#objects.children.slice())
      if (!(child instanceof PlayerNpc || child instanceof Pointer)) child.removeSelf();
    this.#points.clear();
    this.#miniMap?.removeSelf();
  }

  /** The clouds open first: they lie over everything that may be told of the layer. */
  #enter({ layerId }: MapLayer): void {
    const load = this.#load;
    const unlessLeft = (run: () => void) => () => void (load === this.#load && run());
    const entered = unlessLeft(() => {
      notify(CN.GUAJI_MAP_INIT_ALL_DONE);
      notify(CN.GUAJI_ENTER_LAYER, { layerId, source: this.source });
      const tap = this.#pendingTap;
      this.#pendingTap = undefined;
      if (tap) this.handleTouchTap(tap);
    });
    this.me.visible = true;
    GameRootLayer.gameLayer.switchCloudLoading(
      false,
      unlessLeft(() => (this.options.beforeEntry ? this.options.beforeEntry(entered) : entered())),
    );
  }

  /** Now, or when the ground is there. */
  #whenBuilt(kind: string, run: () => void): void {
    if (this.terrain) run();
    else this.#waiting.set(kind, run);
  }

  // ---- Points

  /** All that stands on the layer now. Points stay as long as their kind does. */
  updateLayerEvent(events: readonly EventVO[]): void {
    this.#whenBuilt('events', () => {
      const terrain = this.terrain!;
      const present = new Set<number>();
      for (const vo of events) {
        const tile = vo.position as Tile;
        if (!(tile.x < terrain.columns && tile.y < terrain.rows)) {
          console.warn('risk当前事件位置超过地图范围，丢弃');
          continue;
        }
        const index = terrain.indexOf(tile);
        if (vo.type === RiskEventType.None) continue;
        present.add(index);
        this.#put(index, vo);
      }
      for (const index of this.#points.keys()) if (!present.has(index)) this.#removePoint(index);
      this.#hasEvents = true;
      this.#look();
    });
  }

  /** Modes that make their own points clear them first. */
  cleanAllEP(): void {
    for (const index of this.#points.keys()) this.#removePoint(index);
  }

  tile2EP(tile: Tile): EventPoint | undefined {
    return this.terrain && this.#points.get(this.terrain.indexOf(tile));
  }

  getEpByEventId(eventId: number): EventPoint | undefined {
    return this.points.find(({ vo }) => vo.eventId === eventId);
  }

  /** The map went behind another screen, or came back. */
  onThisMapSwitch(isShown: boolean): void {
    for (const point of this.points) point.onMapSwitch(isShown);
  }

  #put(index: number, vo: EventVO): void {
    const held = this.#points.get(index);
    if (held && !held.isFor(vo)) this.#removePoint(index);
    let point = this.#points.get(index);
    if (!point) {
      point = EventPointFactory.create(this, vo);
      if (!point) return;
      vo.isDirty = true;
      this.#land.clearTile(vo.position as Tile);
      this.#points.set(index, this.#objects.add(point));
    }
    point.updateData();
  }

  #removePoint(index: number): void {
    const point = this.#points.get(index)!;
    this.#points.delete(index);
    point.touchEnabled = false;
    Tween.removeTweens(point);
    Tween.get<EventPoint>(point)
      .to({ alpha: 0 }, 300)
      .call(() => point.removeSelf());
  }

  // ---- Other players

  updateOthers(players: readonly OtherPlayer[]): void {
    this.#whenBuilt('others', () => this.#others.update(players, this.terrain!, this.me.tile));
  }

  /** Other players' avatars, by player or key. */
  get others(): ReadonlyMap<number, PlayerNpc> {
    return this.#others.avatars;
  }

  /** The player's team: its leader goes first, whoever that is, and the others behind. */
  updateFollowers(members: readonly TeamMemberVO[]): void {
    this.#whenBuilt('followers', () => {
      const leader = members.find(({ isLeader }) => isLeader);
      this.me.updateNPCOutLook(leader?.baseInfo ?? GameMVC.playerPy.playerInfoVO);
      this.#followers.update(
        members.filter(member => member !== leader),
        this.me.tile,
      );
    });
  }

  // ---- Mist

  /** Places that were visited before. */
  updateMWInfo(grids: readonly risk.Grid[]): void {
    this.#whenBuilt('fog', () => {
      for (const { x = 0, y = 0, long = 0, wide = 0 } of grids)
        for (let column = x; column < Math.min(x + long, this.terrain!.columns); column++)
          for (let row = y; row < Math.min(y + wide, this.terrain!.rows); row++)
            this.#fog!.open({ x: column, y: row });
      this.#look();
    });
  }

  /** Shows what the player sees from here; what is new rises out of the mist. */
  #look(): void {
    const [fog, { tile: here }] = [this.#fog!, this.me];
    fog.enter(here);
    this.#land.show(fog, here, this.me.visible);
    for (const [index, point] of this.#points) {
      point.visible = fog.mwArr[index] !== FOG.HIDDEN;
      point.showNear(!this.options.hasFog || awayOf(point.tile, here) <= RADIUS ** 2);
    }
    this.#miniMap?.update(
      fog.mwArr,
      this.points.map(({ vo }) => vo),
    );
    this.#followOnMiniMap();
  }

  // ---- The player

  /** Puts the player somewhere without walking. */
  placeMe(tile: Tile): void {
    this.#whenBuilt('me', () => {
      if (this.terrain!.at(tile)) this.me.setTilePos(tile);
    });
  }

  /** Where somebody can stand next to another; with no room there, on the same tile. */
  #freeBeside({ x, y }: Tile): Tile {
    const around = [
      { x: x - 1, y },
      { x, y: y - 1 },
      { x, y: y + 1 },
      { x: x + 1, y },
    ];
    const isFree = (tile: Tile) =>
      this.terrain!.at(tile) &&
      this.terrain!.at(tile)!.hinder === undefined &&
      !this.tile2EP(tile) &&
      !isSame(tile, this.me.tile);
    return around.find(isFree) ?? { x, y };
  }

  showFingerToXY(tile?: Tile): void {
    this.finger.switchVisible(Boolean(tile));
    if (tile) this.finger.setTilePos(tile);
  }

  riskFingerAppearToXY(tile?: Tile, ms = 1000): void {
    this.guide.switchVisible(Boolean(tile));
    if (!tile) return;
    this.guide.setTilePos(tile);
    clock.setTimeout(() => this.guide.switchVisible(false), ms);
  }

  /** Whoever comes forward is drawn in front of those behind; among equals the player is. */
  arrange(object: MapObj): void {
    const { order } = object;
    const objects = this.#objects;
    if (object.parent !== objects) return;
    const isBehind = (other: MapObj) => other.order < order || (other.order === order && other !== this.me);
    const before = objects.children.filter(other => other !== object && isBehind(other as MapObj));
    if (objects.indexOf(object) !== before.length) objects.setIndex(object, before.length);
  }

  #centre(): void {
    const { view } = this.options;
    this.x = view.width / 2 - this.me.x;
    this.y = view.height / 2 - this.me.y;
  }

  #followOnMiniMap(): void {
    const [map, view] = [this.#miniMap, this.options.miniMap];
    if (!map || !view) return;
    map.setMe(this.me.tile);
    const { x, y } = map.placeOf(this.me.tile);
    const place = { x: view.width / 2 - x * map.scaleX, y: view.height / 2 - y * map.scaleY };
    Tween.removeTweens(map);
    if (this.me.isMoving) Tween.get<MiniMap>(map).to(place, this.npcMovingDura);
    else Object.assign(map, place);
  }

  #onMeWalkTo(tile: Tile): void {
    if (++this.#steps % 2 === 0) Utils.SoundManager.playSound(SOUND_EFF_TYPE.sound_jiaobu);
    if (!Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)) this.#land.dip(tile, this.npcMovingDura);
    this.#look();
    this.options.onStep?.(tile);
    notify(CN.GUAJI_ON_ME_WALK_TO, { tileX: tile.x, tileY: tile.y, source: this.source });
  }

  // ---- Taps

  #tapped({ target, stageX, stageY }: TouchInfo): void {
    if (!this.terrain) return;
    for (let object = target as DisplayObject | undefined; object && object !== this; object = object.parent)
      if (object instanceof MapObj) return this.handleTouchTap(object.tile);
    const tile = this.terrain.tileAt(this.stageToLocal(stageX, stageY));
    if (!this.terrain.at(tile) || !this.#isAllowed(tile)) return;
    this.#mark.show(this.terrain.placeOf(tile), this.#land.ground, this);
    this.handleTouchTap(tile);
  }

  #isAllowed({ x, y }: Tile): boolean {
    const allowed = this.curValidTouchPosXY;
    return !allowed.length || allowed.some(({ tileX, tileY }) => tileX === x && tileY === y);
  }

  /** Goes to a tile, as a tap on it does, and triggers what is met on the way or stands there. */
  handleTouchTap(tile: Tile): void {
    if (!this.#hasEvents || !this.terrain) return void (this.#pendingTap = tile);
    if (!this.#isAllowed(tile)) return;
    const point = this.tile2EP(tile);
    if (this.options.onRequestToMove?.(tile, point)) return;
    notify(CN.GUAJI_MAP_ON_TOUCH_TILE_POS, { source: this.source });
    this.#hideFingerAt(tile);
    const isThing = point && point.vo.type !== RiskEventType.Start;
    if (isThing && stepsBetween(this.me.tile, tile) <= 1) {
      this.me.forceStop();
      return this.#trigger(point);
    }
    if (isSame(tile, this.me.tile)) this.#stopped();
    else this.#walkTo(tile, isThing ? point : undefined);
  }

  #walkTo(tile: Tile, tapped: EventPoint | undefined): void {
    const path = this.pathTo(tile);
    if (!path.length) return this.#stopped();
    const isMet = (at: Tile) => {
      const point = this.tile2EP(at);
      return point?.canTrigger && point.vo.type !== RiskEventType.Start ? point : undefined;
    };
    const end = path.findIndex(at => isMet(at));
    const meets = end < 0 ? tapped : isMet(path[end]!);
    const way = end < 0 ? path : path.slice(0, end);
    for (const at of path.slice(0, end < 0 ? undefined : end + 1)) this.#hideFingerAt(at);
    for (const point of this.points) point.onMapMoving(true);
    this.me.walkByPath(way, isWhole => {
      // Nobody speaks to a player who has gone elsewhere meanwhile.
      if (isWhole && meets?.stage && this.isSeen) this.#trigger(meets);
      else this.#stopped();
      for (const point of this.points) point.onMapMoving(false);
    });
    if (way.length) this.options.onTouchTap?.(way.at(-1)!);
  }

  /** Ends as near to the tile as one can come. */
  pathTo(tile: Tile, from = this.me.tile): Tile[] {
    return this.terrain!.findPath(from, tile, at =>
      this.terrain!.at(at)!.hinder === undefined ? this.tile2EP(at)?.aStarCost : BLOCKED,
    );
  }

  #trigger(point: EventPoint): void {
    this.me.switchDir(point.tile);
    notify(CN.GUAJI_ENTER_EP);
    point.onTrigger();
    this.#stopped();
  }

  #stopped(): void {
    notify(CN.GUAJI_ON_ME_STOP_ON);
  }

  #hideFingerAt(tile: Tile): void {
    if (this.finger.visible && isSame(this.finger.tile, tile)) this.finger.switchVisible(false);
  }
}
