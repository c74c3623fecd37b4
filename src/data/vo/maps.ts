import { GameMVC } from '../../app/GameMVC.ts';
import { readJson, readRecord } from '../../engine/json.ts';
import type { demon, gameDef, manor, risk, riskMulti, vestage } from '../../gen/messages.ts';
import { Config } from '../Config.ts';
import { VestagePointStatus } from '../enums/dungeon.ts';
import { EEntityType } from '../enums/economy.ts';
import { BaseVO } from './BaseVO.ts';
import { DirtyValueVO } from './DirtyValueVO.ts';
import { mirror } from './mirror.ts';

// What stands on the maps of the game.

/** Servers leave zeros out. */
const inFull = (place: risk.SPosition): risk.SPosition => ({ x: 0, y: 0, ...place });

/** A place on a map; a place can hold an inner map with a place of its own. */
export class SPositionVO extends DirtyValueVO<risk.SPosition> {
  override readonly caseDirtyKeys = ['x', 'y', 'type', 'id', 'layerId', 'num', 'position'];
  x: number | undefined;
  y: number | undefined;
  type: number | undefined;
  id: number | undefined;
  num: number | undefined;
  position: SPositionVO | undefined;
  /** Normal, or the harder mode; known as long as a layer was ever named. */
  difficultyType = 0;
  #layerId: number | undefined;

  constructor(message?: risk.SPosition) {
    super();
    if (message) this.update(message);
  }

  get layerId(): number | undefined {
    return this.#layerId;
  }
  set layerId(layerId: number | undefined) {
    this.#layerId = layerId;
    this.difficultyType = Config.risk()[layerId ?? 0]?.type ?? this.difficultyType;
  }

  override isDiff(message: risk.SPosition | undefined): boolean {
    return super.isDiff(message && inFull(message));
  }

  /** Without a message there is no place. */
  override update(told: risk.SPosition | undefined): void {
    const message = told && inFull(told);
    if (message && !this.isDiff(message)) return;
    this.isDirty = true;
    const { x, y, type, id, num, layerId, position } = message ?? {};
    Object.assign(this, { x, y, type, id, num, layerId });
    if (position) (this.position ??= new SPositionVO()).update(position);
    else if (message) this.position?.update(undefined);
  }

  reset(): void {
    Object.assign(this, { x: undefined, y: undefined, type: undefined, id: undefined, num: undefined });
    this.#layerId = undefined;
    this.position?.reset();
  }

  match(other: SPositionVO | undefined): boolean {
    if (!other || other.num !== this.num || other.type !== this.type) return false;
    return this.position?.id ? this.position.match(other.position) : !this.position?.num;
  }

  /** The place within the innermost map that the player has entered. */
  innermost(): SPositionVO {
    return this.position?.type ? this.position.innermost() : this;
  }
}

/** Something that happens on a map. Other modes than exploration make their own. */
export class EventVO extends DirtyValueVO<Partial<risk.Event>> {
  override readonly caseDirtyKeys = [
    'type',
    'fadeType',
    'position',
    'eventId',
    'config',
    'customTrigger',
    'hudongAction',
    'info',
  ];
  type: number | undefined;
  fadeType: number | undefined;
  eventId = 0;
  dt = 0;
  readonly position = new SPositionVO();
  info: any = [];
  config: any;
  customTrigger: (() => void) | undefined;
  hudongAction: any;

  constructor(message?: Partial<risk.Event>) {
    super();
    if (message) this.update(message);
  }

  /** What the tables say of it. */
  get description() {
    return Config.riskEventDesc()[Config.riskEvent()[this.eventId]?.descId ?? 0];
  }

  override update(message: Partial<EventVO> | Partial<risk.Event>): void {
    super.update(message);
    if (!this.isDiff(message as Partial<risk.Event>)) return;
    this.isDirty = true;
    const {
      type,
      fadeType,
      eventId,
      dt = 0,
      position,
      info,
      config,
      customTrigger,
      hudongAction,
    } = message as Partial<EventVO>;
    Object.assign(this, { type, fadeType, dt, config, customTrigger, hudongAction });
    this.eventId = eventId || this.eventId;
    this.position.update(position as risk.SPosition | undefined);
    this.info = readJson(info);
  }
}

const tileOf = ({ position }: Partial<risk.Event> | EventVO): string =>
  `${position?.x ?? 0},${position?.y ?? 0}`;

/** A layer of the exploration map with what the player has uncovered. */
export class LayerVO extends BaseVO<risk.Layer> {
  uuid = '';
  clear = false;
  readonly position = new SPositionVO();
  readonly events: EventVO[] = [];
  grids: risk.Grid[] = [];

  /** Where the player walks. */
  get curPosVO(): SPositionVO {
    return this.position.innermost();
  }

  override update({ uuid = '', clear = false, position, events, grids }: risk.Layer): void {
    super.update({} as risk.Layer);
    if (uuid !== this.uuid) this.events.length = 0;
    Object.assign(this, { uuid, clear });
    this.position.update(position);
    BaseVO.updateArr(events, this.events, EventVO, tileOf);
    this.grids = grids ?? this.grids;
  }

  reset(): void {
    this.events.length = 0;
    this.grids = [];
    this.position.reset();
  }
}

/** A treasure map in the backpack. */
export class MapVO extends BaseVO<gameDef.RiskMap> {
  readonly entityType = EEntityType.EEntityTypeMap;
  uuid = '';
  code = 0;
  readonly position = new SPositionVO();

  constructor(message: gameDef.RiskMap) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getRiskMapByCode(this.code);
  }

  override update({ uuid = '', code = 0, position }: gameDef.RiskMap): void {
    super.update({});
    Object.assign(this, { uuid, code });
    this.position.update(position);
    this.position.id = this.position.num;
  }
}

/** A wandering demon, and who has found it. */
export class DemonVO extends mirror({
  uuid: '',
  code: 0,
  dt: 0,
  baseInfo: {} as gameDef.BaseInfo,
  creeps: [] as number[],
  totalLife: 0,
  leftLife: 0,
  /** Server second of its escape. */
  excapeDt: 0,
  foundRewards: [] as gameDef.SReward[],
}) {
  constructor(message: demon.SDemon) {
    super();
    this.update(message);
  }

  get config() {
    return Config.demonConfig()[this.code];
  }
}

/** A room of players who explore together. */
export class RiskMultiSRoomInfo extends mirror({
  id: 0,
  ownerId: 0,
  gain: 0,
  members: [] as riskMulti.SMultiPlayer[],
}) {
  amIOwner(): boolean {
    return this.ownerId === GameMVC.playerPy.playerInfoVO.playerId;
  }
}

// ---- Runs through the ruins

const { UnPassed, Passed } = VestagePointStatus;

export class DungeonPointVO extends mirror({
  id: 0,
  /** Row of the map. */
  depth: 0,
  status: UnPassed as number,
  eventType: 0,
  eventSubType: 0,
  eventId: 0,
}) {
  eventInfo: Record<string, any> = {};

  constructor(message: vestage.SPoint) {
    super();
    this.update(message);
  }

  /** What the event turned out to be. */
  get fadeType(): number | undefined {
    const { actualEventId } = this.eventInfo;
    if (!actualEventId) return undefined;
    const type = Config.vestageEventConfig()[actualEventId]?.type;
    if (type === undefined) console.warn('找不到事件id', actualEventId);
    return type;
  }

  override update({ eventInfo, ...plain }: vestage.SPoint): void {
    super.update(plain);
    this.eventInfo = readRecord(eventInfo);
  }
}

export class DungeonMapVO {
  uuid = '';
  code = 0;
  edges: vestage.SEdge[] = [];
  /** The layout is drawn from it. */
  genDt = 0;
  readonly points = new Map<number, DungeonPointVO>();
  curPointId: number | undefined;

  update({ uuid = '', code = 0, edges, genDt = 0, points }: vestage.SMap): void {
    Object.assign(this, { uuid, code, edges, genDt });
    this.curPointId = undefined;
    for (const id of this.points.keys())
      if (!points.some(message => message.id === id)) this.points.delete(id);
    for (const message of points) {
      const { id = 0, status } = message;
      const held = this.points.get(id);
      if (held) held.update(message);
      else this.points.set(id, new DungeonPointVO(message));
      if (status !== UnPassed && status !== Passed) this.curPointId = id;
    }
  }
}

// ---- Mines

/** A mine, and who works in it. */
export class ManorEntityInfo extends mirror({
  manorId: 0,
  /** Row of the table of mines. */
  id: 0,
  coordinateInfo: {} as manor.CoordinateInfo,
  isSpecial: false,
  beCapturedDt: 0,
  playerManorList: [] as manor.PlayerEntityInfo[],
  initDt: 0,
  isSameGuild: false,
  isBattleStatus: false,
  /** Seconds of its time that are used up. */
  collectedTime: 0,
  guildName: '',
  num: 0,
}) {
  guildId = 0;

  constructor(message?: manor.ManorEntityInfo) {
    super();
    if (message) this.update(message);
  }

  /** Guild ids count on from their server's number. */
  get guildServerId(): number {
    return Math.round(this.guildId / 10_000);
  }

  override update({ guildId, ...plain }: manor.ManorEntityInfo): void {
    // Not every message says where it lies.
    super.update({ coordinateInfo: this.coordinateInfo, ...plain });
    this.guildId = guildId || this.#owner() || this.guildId;
  }

  /** While guilds fight for it, it belongs to the one with most players there. */
  #owner(): number | undefined {
    const guilds = this.playerManorList.flatMap(({ baseInfo }) =>
      baseInfo?.guild?.name ? (baseInfo.guild.id ?? []) : [],
    );
    if (this.isSameGuild || !this.isBattleStatus) return guilds[0];
    const count = (id: number) => guilds.filter(other => other === id).length;
    return guilds.sort((a, b) => count(b) - count(a) || a - b)[0];
  }
}
