/*
 * Turns server messages about heroes and the things they wear into records that later messages can
 * update in place. An update copies the message's fields, with zero, empty or false for most that
 * are missing, and the record finds its table row through the code it then holds. The wearables
 * share one base update, which turns attribute text into pairs and takes the type from that row.
 * Subclasses with fields of their own run it first and then add those.
 */
import { readJson, readRecord } from '../../engine/json.ts';
import type { gameDef } from '../../gen/messages.ts';
import { Config } from '../Config.ts';
import { EEntityType } from '../enums/economy.ts';
import type { AttrPair } from '../tables.ts';
import { BaseVO } from './BaseVO.ts';

/**
 * Object.entries lists whole-number keys in ascending order, whatever their order in the text, so
 * no sort is needed: {"12":5,"3":40} gives [[3,40],[12,5]].
 */
const pairs = (text: string | undefined): AttrPair[] =>
  Object.entries(readRecord<number>(text)).map(([id, value]) => [Number(id), value]);

/** An owned hero. */
export class HeroVO extends BaseVO<gameDef.Hero> {
  readonly entityType = EEntityType.EEntityTypeHero;
  uuid = '';
  /** Of a copy in a saved team: the hero that it stands for. */
  originalUuid: string | undefined;
  code = 0;
  level = 0;
  /** JSON text. */
  attr: string | undefined;
  /** Slot in the main team; 0: none. */
  pos = 0;
  starLevel = 0;
  skillList: gameDef.HeroSkill[] = [];
  sectionLevel = 0;
  fightCap = 0;
  resonate: number[] = [];
  battlePos = 0;
  haloAttr: string | undefined;
  isLocked = false;
  artifactResonate: number[] = [];
  dermaCode = 0;
  resonateLevelList: number[] = [];
  practiceLevel = 0;
  defendLevel = 0;

  constructor(message?: gameDef.Hero) {
    super();
    // Has to run here and not in a base constructor: the field initialisers run when super()
    // returns and would put the start values back over what the message told.
    if (message) this.update(message);
  }

  get config() {
    return Config.allHeroConfig()[this.code];
  }

  override update(message: gameDef.Hero): void {
    super.update(message);
    this.uuid = message.uuid ?? '';
    this.originalUuid = message.originalUuid;
    // Unlike the other numbers, a missing or zero code keeps the known one, so that config still
    // finds the hero's row.
    this.code = message.code || this.code;
    this.attr = message.attr;
    this.haloAttr = message.haloAttr;
    this.isLocked = message.isLocked ?? false;
    // Missing numbers become 0 instead of staying as they were, so a message must carry the whole
    // hero: one with just a new level would also reset pos and starLevel.
    for (const key of [
      'level',
      'pos',
      'starLevel',
      'sectionLevel',
      'fightCap',
      'battlePos',
      'dermaCode',
      'practiceLevel',
      'defendLevel',
    ] as const)
      this[key] = message[key] ?? 0;
    // These four lists are the message's own arrays, not copies; a change made in place shows in
    // both.
    this.skillList = message.skillList;
    this.resonate = message.resonate;
    this.artifactResonate = message.artifactResonate;
    this.resonateLevelList = message.resonateLevelList;
  }
}

/** What all things that heroes wear have in common. */
interface ThingMessage {
  uuid?: string;
  code?: number;
  level?: number;
  attr?: string;
  heroUuid?: string;
  num?: number;
  fightCap?: number;
  isLocked?: boolean;
  originalUuid?: string;
  filterShow?: boolean;
}

export abstract class HeroThingVO<Message extends ThingMessage = ThingMessage> extends BaseVO<Message> {
  abstract readonly entityType: number;
  uuid = '';
  code = 0;
  level = 0;
  /** In ascending order of the attributes' ids. */
  attr: AttrPair[] = [];
  /** Who wears it; empty in the backpack. */
  heroUuid = '';
  num: number | undefined;
  fightCap = 0;
  /** Shown as an entry of the handbook, without levels. */
  filterShow = false;
  isLocked = false;
  originalUuid: string | undefined;
  /** Marked in a list of choices. */
  selected = false;
  type: number | undefined;
  /** The level that shows as stars. */
  level2: number | undefined;

  abstract get config(): Record<string, any> | undefined;

  /**
   * Leaves selected alone, so a mark in a list of choices survives an update. A num that is not
   * told stays undefined, which differs from a told 0.
   */
  override update(message: Message): void {
    super.update(message);
    const {
      uuid = '',
      code = 0,
      level = 0,
      heroUuid = '',
      num,
      fightCap = 0,
      isLocked = false,
      originalUuid,
    } = message;
    Object.assign(this, { uuid, code, level, heroUuid, num, fightCap, isLocked, originalUuid });
    this.filterShow = message.filterShow ?? false;
    this.attr = pairs(message.attr);
    // Comes after code is assigned, because config looks the row up by it. Without a row, or with
    // a row that has no type, the earlier type stays.
    this.type = this.config?.type ?? this.type;
  }
}

export class HeroEquipVO extends HeroThingVO<gameDef.HeroEquip> {
  readonly entityType = EEntityType.EEntityTypeHeroEquip;
  attachLevel = 0;
  quenchceLevel = 0;

  constructor(message: gameDef.HeroEquip) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getHeroEquipConfig()[this.code];
  }

  override update(message: gameDef.HeroEquip): void {
    super.update(message);
    // Each kind picks the level that shows as stars: attachLevel here, advanceLevel for artifacts.
    // Treasures and dermas leave level2 undefined.
    this.level2 = this.attachLevel = message.attachLevel ?? 0;
    this.quenchceLevel = message.quenchceLevel ?? 0;
  }
}

export class HeroArtifactVO extends HeroThingVO<gameDef.HeroArtifact> {
  readonly entityType = EEntityType.EEntityTypeHeroArtifact;
  exp = 0;
  advanceExp = 0;
  advanceLevel = 0;
  baptizeAttr: string | undefined;
  /** A recast that the player must still confirm. */
  newBaptizeAttr: string | undefined;
  isInit: boolean | undefined;

  constructor(message: gameDef.HeroArtifact) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getHeroArtifactConfig()[this.code];
  }

  override update(message: gameDef.HeroArtifact): void {
    super.update(message);
    this.exp = message.exp ?? 0;
    this.advanceExp = message.advanceExp ?? 0;
    this.level2 = this.advanceLevel = message.advanceLevel ?? 0;
    // Both texts are kept unparsed. A message without newBaptizeAttr clears the recast that was
    // waiting.
    this.baptizeAttr = message.baptizeAttr;
    this.newBaptizeAttr = message.newBaptizeAttr;
    this.isInit = message.isInit;
  }
}

export class HeroTreasureVO extends HeroThingVO<gameDef.Treasure> {
  readonly entityType = EEntityType.EEntityTypeTreasure;
  jewelAttr: any;
  /** Jewel slot to level. */
  jewelLevel: Record<number, number> = {};

  constructor(message: gameDef.Treasure) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getHeroTreasureConfig()[this.code];
  }

  override update(message: gameDef.Treasure): void {
    super.update(message);
    this.jewelAttr = readJson(message.jewelAttr);
    // Replaces the whole record instead of merging, so a slot that the new text lacks is gone.
    this.jewelLevel = readRecord(message.jewelLevel);
  }
}

/**
 * Has no message fields beyond the common ones, so the inherited update is enough.
 */
export class HeroDermaVO extends HeroThingVO<gameDef.HeroDerma> {
  readonly entityType = EEntityType.EEntityTypeDerma;

  constructor(message: gameDef.HeroDerma) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getHeroDermaConfig(this.code);
  }
}
