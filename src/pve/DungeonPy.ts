import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { Config } from '../data/Config.ts';
import { BaseVO } from '../data/vo/BaseVO.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    dungeonPy: DungeonPy;
  }
}

/** A hero who fights in the ruins only. */
export class DungeonHeroVO extends BaseVO<gameDef.VestageHero> {
  uuid = '';
  code = 0;
  level = 0;
  starLevel = 0;
  pos = 0;
  life = 0;
  maxLife = 0;
  anger = 0;
  maxAnger = 0;
  fightCap = 0;
  dermaCode = 0;
  attr: string | undefined;
  haloAttr: string | undefined;
  skillList: gameDef.HeroSkill[] = [];

  constructor(message?: gameDef.VestageHero) {
    super();
    if (message) this.update(message);
  }

  get config() {
    return Config.allHeroConfig()[this.code];
  }

  override update(message: gameDef.VestageHero): void {
    super.update(message);
    const { code } = this;
    Object.assign(this, message);
    this.code = message.code || code;
  }
}

/** What a run through the ruins has brought so far. */
export class DungeonPy extends BaseProxy {
  static readonly N = 'DungeonProxy';
  /** Items of the run by code. */
  readonly itemInfo = new Map<number, number>();
  readonly heroDict = new Held<gameDef.VestageHero, DungeonHeroVO>(DungeonHeroVO);
  /** The main view tells the player about it once. */
  hasNewHeroGet = false;

  constructor() {
    super(DungeonPy.N);
  }

  updateHeroListInfo(heroes: readonly gameDef.VestageHero[]): void {
    this.heroDict.merge(heroes);
    this.sendNotification(CN.DUNGEON_UPDATE_HEROLIST);
  }

  deleteHeroByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.heroDict.delete(uuid);
  }
}
