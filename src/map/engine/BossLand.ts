import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { FadeRiskEventType } from '../../data/display/map.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Json } from '../../data/tables.ts';
import { EventVO } from '../../data/vo/maps.ts';
import type { Group } from '../../engine/display/Group.ts';
import { BigBoss, type BigBossConfig } from './BigBoss.ts';
import type { MultiLayerScroller } from './MultiLayerScroller.ts';
import { tileIn } from './terrain.ts';
import { TileMap } from './TileMap.ts';

/** A row that says where a boss stands. */
interface Ground {
  tiled: string;
  theme: string | number;
  w: number;
  h: number;
  initLocation: Json;
  bossLocation: Json;
}

interface Boss {
  /** Row of the creeps. */
  id: number;
  lives: number;
  totalLife: number;
  /** Below so many percent its life is a secret. */
  secret?: number;
}

interface Options {
  moduleId: number;
  view: MultiLayerScroller;
  miniMap: Group;
  /** Covers the land between one boss and the next. */
  dark: Group;
  isOpen: () => boolean;
  /** Tells why nothing can be done here now. */
  onRefused: () => void;
  /** The player stands before the boss. */
  onMeet: () => void;
}

/** A land that players share, with a boss that they fight together. */
export class BossLand {
  readonly #map: TileMap;
  #ground: Ground | undefined;
  #boss: EventVO | undefined;
  /** The old boss falls; the new one waits. */
  #isDying = false;
  /** Only an open land has players: everybody stands where they stood last. */
  #isPeopled = false;

  constructor(private readonly options: Options) {
    const { moduleId, view, miniMap, isOpen, onRefused } = options;
    this.#map = new TileMap({
      source: moduleId,
      view,
      miniMap: Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange) ? undefined : miniMap,
      onRequestToMove: () => {
        if (!isOpen()) onRefused();
        return !isOpen();
      },
      onTouchTap: ({ x, y }) => void GameMVC.mainPy.SyncCoordinateInfo(x, y, 1, moduleId),
    });
  }

  /** Without a boss the land is empty. */
  show(ground: Ground, boss: Boss | undefined): void {
    if (this.#isDying) return;
    if (ground !== this.#ground) this.#enter(ground);
    if (this.#isPeopled !== this.options.isOpen()) this.#people(ground);
    if (!boss) {
      this.#boss = undefined;
      return this.#map.updateLayerEvent([]);
    }
    const { id, lives: hp, totalLife: initHp, secret = 0 } = boss;
    const config: BigBossConfig = { heroC: Config.creepConfig(id), hp, initHp, secret };
    this.#boss ??= new EventVO();
    this.#boss.update({
      fadeType: FadeRiskEventType.BigBoss,
      position: tileIn(ground.bossLocation),
      config,
      customTrigger: this.options.onMeet,
    });
    this.#map.updateLayerEvent([this.#boss]);
  }

  /** The boss falls, and after a pause the next one can be shown. */
  bury(showNext: () => void): void {
    const { dark } = this.options;
    const boss = this.#map.points.find(point => point instanceof BigBoss) as BigBoss | undefined;
    const end = () => {
      dark.visible = this.#isDying = false;
      this.#boss = undefined;
      showNext();
    };
    this.#isDying = true;
    if (!boss) return end();
    boss.die(() => {
      dark.visible = true;
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_shijiebossdjs', parent: dark }).then(end);
    });
  }

  /** For purchases: nobody pays for what is over, also if it ends while they are being asked. */
  whileOpen(act: () => unknown): unknown {
    const { isOpen, onRefused } = this.options;
    return isOpen() ? act() : onRefused();
  }

  get isWalking(): boolean {
    return this.#map.me.isMoving;
  }

  /** As a tap on the boss does. */
  goToBoss(): void {
    if (this.#ground && !this.#isDying) this.#map.handleTouchTap(tileIn(this.#ground.bossLocation));
  }

  /** Somebody has come, gone or moved. */
  updatePeople(): void {
    const { isOpen, moduleId } = this.options;
    const others = (isOpen() && GameMVC.mainPy.getOtherCoordinateInfo(moduleId)) || [];
    this.#map.updateOthers(
      others.map(({ x, y, playerBaseInfo, team }) => ({
        // Who has never moved stands nowhere, not in the corner.
        coordinate: x || y ? { x, y } : {},
        playerBaseInfo,
        team,
      })),
    );
  }

  reset(): void {
    this.#map.reset();
  }

  #enter(ground: Ground): void {
    const { tiled, theme, w, h, initLocation } = ground;
    this.#map.update({ tiled, theme, w, h, start: tileIn(initLocation) });
    this.#ground = ground;
    this.#isPeopled = false;
  }

  #people({ initLocation }: Ground): void {
    const { moduleId, isOpen } = this.options;
    const start = tileIn(initLocation);
    const me = isOpen() ? GameMVC.mainPy.getMyCoordinateInfo(moduleId) : undefined;
    this.#isPeopled = isOpen();
    this.#map.placeMe({ x: me?.x || start.x, y: me?.y || start.y });
    this.updatePeople();
  }
}
