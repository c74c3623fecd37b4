import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { ROLE_ACTION_NAME } from '../../data/display/animations.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { RoleDynamicModel, type RoleAction, type RoleData } from '../../ui/models/RoleDynamicModel.ts';
import { MapObj, RANK, type MapHost } from './MapObj.ts';
import { TILE, type Tile } from './terrain.ts';

/** Hears of the end of a walk: whether all of it was walked. */
type Walked = (isWhole: boolean) => void;
type Look = NonNullable<RoleData['vo']>;

const looks = ['fashionCode', 'horseCode', 'titleCode', 'magicalCode'] as const;

/** Directions of the map as the figure knows them. */
const DIRECTION = { UP_LEFT: 0, DOWN_RIGHT: 1, UP_RIGHT: 2, DOWN_LEFT: 3 } as const;

/** A player who walks on the map. */
export class PlayerNpc extends MapObj {
  /** Modes may move pieces of their own instead of figures. */
  readonly roleDyModel: RoleDynamicModel | undefined;
  /** A step begins; the avatar belongs to its tile already. */
  onStep: ((tile: Tile, left: Tile) => void) | undefined;
  /** It was drawn somewhere else. */
  onMoved: (() => void) | undefined;
  /** The tiles of a finished walk, before whoever asked for it hears of it. */
  onWalked: ((tiles: Tile[]) => void) | undefined;
  #vo: Look | undefined;
  #walk: { left: Tile[]; isWhole: boolean; done?: Walked | undefined } | undefined;
  #passed: Tile[] = [];
  /** One tween for a whole walk: what a frame takes too long for a step belongs to the next. */
  #glide: Tween<PlayerNpc> | undefined;
  /** The tile that is being left: the avatar may still be seen in front of it. */
  #last: Tile | undefined;

  constructor(map: MapHost, vo?: Look) {
    super(map, RANK.AVATAR);
    this.#vo = vo;
    this.touchChildren = false;
    const middle = { x: TILE.width / 2, y: TILE.height / 2 };
    this.add(Object.assign(new Image('_guaji_m_json.maoxian_img_biaojiquan'), { x: 0, y: 0 }));
    if (vo) this.roleDyModel = this.add(Object.assign(new RoleDynamicModel({ vo }), middle));
  }

  override get order(): number {
    const last = this.#last;
    return last ? Math.max(super.order, last.x + last.y + RANK.AVATAR) : super.order;
  }

  get isMoving(): boolean {
    return this.#glide !== undefined;
  }

  override setTilePos(tile: Tile): void {
    this.#stop();
    super.setTilePos(tile);
    this.onMoved?.();
  }

  /** Replaces a walk that is under way, whose end nobody hears of; its present step is finished. */
  walkByPath(path: readonly Tile[], done?: Walked): void {
    this.#walk = { left: [...path], isWhole: true, done };
    if (this.#glide) return;
    this.#glide = Tween.get<PlayerNpc>(this, { onChange: () => this.onMoved?.() });
    this.#next();
  }

  /** Ends the walk with its present step. */
  forceStop(): void {
    if (this.#walk) Object.assign(this.#walk, { left: [], isWhole: false });
  }

  /** Looks at a tile. */
  switchDir({ x, y }: Tile): void {
    const { tile } = this;
    const { UP_LEFT, DOWN_RIGHT, UP_RIGHT, DOWN_LEFT } = DIRECTION;
    const direction = x === tile.x ? (y < tile.y ? UP_RIGHT : DOWN_LEFT) : x > tile.x ? DOWN_RIGHT : UP_LEFT;
    this.roleDyModel?.onChangingDir(direction);
  }

  /** Dresses the figure anew if anything has changed; without a look, in any case. */
  updateNPCOutLook(vo?: Look): void {
    if (vo && looks.every(code => vo[code] === this.#vo?.[code])) return;
    this.#vo = vo ?? this.#vo;
    void this.roleDyModel?.update({ vo: this.#vo });
  }

  reset(): void {
    this.#stop();
    this.roleDyModel?.reset();
    this.visible = false;
  }

  #stop(): void {
    this.#glide?.stop();
    this.#glide = this.#walk = this.#last = undefined;
    this.#passed = [];
    this.#act(ROLE_ACTION_NAME.DJ);
  }

  /** Playing it again would begin it anew. */
  #act(action: RoleAction): void {
    const figure = this.roleDyModel;
    if (figure && figure.curModelAct !== action) figure.curModelAct = action;
  }

  #next(): void {
    // The map has gone while somebody walked on it.
    if (!this.map.terrain) return this.#stop();
    const tile = this.#walk?.left.shift();
    if (!tile) return this.#finish();
    notify(CN.ME_MOVE_ONE_TILE);
    this.#act(ROLE_ACTION_NAME.PB);
    this.switchDir(tile);
    this.#passed.push(tile);
    const left = (this.#last = this.tile);
    this.moveTo(tile);
    this.onStep?.(tile, left);
    // Whoever heard of the step may have taken the avatar away.
    this.#glide?.to(this.map.terrain!.placeOf(tile), this.map.npcMovingDura).call(() => this.#next());
  }

  #finish(): void {
    const [passed, walk] = [this.#passed, this.#walk];
    this.#stop();
    this.map.arrange(this);
    if (passed.length) this.onWalked?.(passed);
    walk?.done?.(walk.isWhole);
    notify(CN.ME_MOVE_FINISH);
  }
}
