import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { VestageItemUseType, VestageProcessType, VestageResultSubType } from '../../data/enums/dungeon.ts';
import { Held } from '../../data/vo/held.ts';
import { DungeonMapVO } from '../../data/vo/maps.ts';
import { mirror } from '../../data/vo/mirror.ts';
import { readJson, readList, readRecord } from '../../engine/json.ts';
import type { gameDef, vestage } from '../../gen/messages.ts';

/** A hero who fights in the ruins only. */
export class DungeonHeroVO extends mirror({
  uuid: '',
  code: 0,
  level: 0,
  starLevel: 0,
  pos: 0,
  /** 0: fallen. */
  life: 0,
  maxLife: 0,
  anger: 0,
  maxAnger: 0,
  fightCap: 0,
  dermaCode: 0,
  attr: undefined as string | undefined,
  haloAttr: undefined as string | undefined,
  skillList: [] as gameDef.HeroSkill[],
}) {
  constructor(message?: gameDef.VestageHero) {
    super();
    if (message) this.update(message);
  }

  get config() {
    return Config.allHeroConfig()[this.code];
  }

  override update(message: gameDef.VestageHero): void {
    const { code } = this;
    super.update(message);
    this.code ||= code;
  }
}

/** Attempts, and how far the run is: a `VestageProcessType`. */
class DungeonBaseInfoVO extends mirror({ challengeTimes: 0, processStatus: 0, isCompleted: false }) {
  /** How often each kind of event was finished; there when the run has ended. */
  records: DungeonRecord[] | undefined;

  override update({ records, ...plain }: vestage.SVestageBase): void {
    super.update(plain);
    this.records = records ? readList(records) : undefined;
  }
}

export interface DungeonRecord {
  eventType: number;
  eventSubType?: number;
  times: number;
}

export const GOLD = 160_000_001;
/** So many potions fit into the belt. */
export const BELT = 3;

type Reply = Partial<vestage.TriggerEventR & vestage.GetVestageMapInfoR>;

/** Runs through the ruins: heroes, things and the map of the present one. */
export class DungeonPy extends BaseProxy {
  static readonly N = 'DungeonPy';
  readonly mapInfo = new DungeonMapVO();
  readonly baseInfo = new DungeonBaseInfoVO();
  /** Items of the run by code. */
  readonly itemInfo = new Map<number, number>();
  readonly heroDict = new Held<gameDef.VestageHero, DungeonHeroVO>(DungeonHeroVO);
  /** From the oldest to the newest; the same one can come twice. */
  buffInfo: readonly vestage.SBuff[] = [];
  /** Those that have not flown in yet. */
  readonly newBuffs: vestage.SBuff[] = [];
  /** A reward with heroes of the run is on the screen. */
  hasNewHeroGet = false;
  /** The map shows its chapter's name first. */
  isNewChapter = false;
  /** What the last battle of a run has brought. */
  lastReward: gameDef.SReward[] = [];

  constructor() {
    super(DungeonPy.N);
  }

  // ---- The run

  async GetVestageMapInfo(): Promise<boolean> {
    const reply = await ask('vestage', 'GetVestageMapInfo');
    if (!reply) return false;
    this.itemInfo.clear();
    for (const { code = 0, num = 0 } of reply.items) this.itemInfo.set(code, num);
    this.buffInfo = reply.buffs;
    this.newBuffs.length = 0;
    this.take(reply);
    return true;
  }

  async GetVestageHeroInfo(): Promise<void> {
    const reply = await ask('vestageHero', 'GetVestageHeroInfo');
    if (reply) this.updateHeroListInfo(reply.heroList, true);
  }

  /** Six uuids of the player's heroes, or ''. */
  async SelectInitHero(heroUuids: string[]): Promise<boolean> {
    return this.#takeHeroes(await ask('vestageHero', 'SelectInitHero', { heroUuids }));
  }

  /** Six uuids of the run's heroes, or ''. */
  async SelectPutOnHero(heroUuids: string[]): Promise<boolean> {
    return this.#takeHeroes(await ask('vestageHero', 'SelectPutOnHero', { heroUuids }));
  }

  /** The number of the die that chose the first buff. */
  async GetStartedBuff(): Promise<number | undefined> {
    const reply = await ask('vestage', 'GetStartedBuff');
    if (!reply) return undefined;
    this.isNewChapter = true;
    this.take(reply);
    return readJson<{ diceNum: number }>(reply.key).diceNum;
  }

  async Restart(isBroken: boolean): Promise<boolean> {
    const reply = await ask('vestage', 'Restart', { isBroken });
    if (!reply) return false;
    this.itemInfo.clear();
    this.heroDict.clear();
    if (reply.info) this.mapInfo.update(reply.info);
    // Whatever else comes: the new run begins at the gate.
    this.baseInfo.processStatus = VestageProcessType.SelectInitHero;
    void this.GetVestageMapInfo();
    return true;
  }

  // ---- On the map

  async EnterPoint(pointId: number): Promise<boolean> {
    const reply = await ask('vestage', 'EnterPoint', { mapCode: this.mapInfo.code, pointId });
    if (reply) this.take(reply);
    return Boolean(reply);
  }

  /** What it brings is shown first, unless the caller shows it. */
  async TriggerEvent(pointId: number, key: object, showsReward = true): Promise<Reply | undefined> {
    const request = { mapCode: this.mapInfo.code, pointId, key: JSON.stringify(key) };
    const reply = await ask('vestage', 'TriggerEvent', request);
    if (!reply) return undefined;
    if (showsReward)
      await new Promise<void>(onCloseCB =>
        GameMVC.backpackPy.handleClientReward(reply.clientReward, { onCloseCB }),
      );
    this.take(reply);
    return reply;
  }

  async UseItem(code: number) {
    const reply = await ask('vestage', 'UseItem', { code, num: 1, key: '{}' });
    if (!reply) return undefined;
    this.take(reply);
    notify(CN.DUNGEON_USE_ITEM, code);
    return reply;
  }

  async DiscardItem(code: number) {
    const reply = await ask('vestage', 'DiscardItem', { code, num: 1 });
    if (reply) this.take({});
    return reply;
  }

  // ---- State

  /** Whatever a reply tells of the run. */
  take({ info, map = info, base, buffs }: Reply): void {
    if (map) {
      const { code } = this.mapInfo;
      this.mapInfo.update(map);
      if (code && code !== this.mapInfo.code) this.isNewChapter = true;
    }
    if (base) this.baseInfo.update(base);
    if (buffs) {
      const isHeld = ({ code, dt }: vestage.SBuff) =>
        this.buffInfo.some(held => held.code === code && held.dt === dt);
      this.newBuffs.push(...buffs.filter(buff => !isHeld(buff)));
      this.buffInfo = [...buffs].sort((a, b) => (a.dt ?? 0) - (b.dt ?? 0) || (a.code ?? 0) - (b.code ?? 0));
    }
    notify(CN.DUNGEON_UPDATE);
  }

  /** Codes of the potions in the belt, each as often as it is there. */
  get potions(): number[] {
    return [...this.itemInfo]
      .filter(([code]) => Config.vestageItemConfig()[code]?.useType === VestageItemUseType.Direct)
      .sort(([a], [b]) => a - b)
      .flatMap(([code, num]) => Array.from({ length: Math.max(0, num) }, () => code));
  }

  get isBeltFull(): boolean {
    return this.potions.length >= BELT;
  }

  /** Somebody who had fallen may stand again. */
  updateHero(hero: gameDef.VestageHero): void {
    const hadFallen = (this.heroDict.get(hero.uuid ?? '')?.life ?? 1) <= 0;
    this.updateHeroListInfo([hero]);
    if (hadFallen && hero.life && hero.pos) notify(CN.DUNGEON_UPDATE_ONE_HERO, hero.pos);
  }

  updateHeroListInfo(heroes: readonly gameDef.VestageHero[], isFull = false): void {
    this.heroDict.merge(heroes, isFull);
    notify(CN.DUNGEON_UPDATE_HEROLIST);
  }

  deleteHeroByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.heroDict.delete(uuid);
  }

  #takeHeroes(reply: { heroList: gameDef.VestageHero[] } | undefined): boolean {
    if (reply) this.updateHeroListInfo(reply.heroList);
    return Boolean(reply);
  }
}

const { MinusLife } = VestageResultSubType;

export const DungeonProcessor = pushGroup({
  'vestageHero.SingleVestageHeroP': ({ hero }) => hero && GameMVC.dungeonPy.updateHero(hero),
  'vestageHero.VestageHeroInfoP': ({ heroList }) => GameMVC.dungeonPy.updateHeroListInfo(heroList),
  'vestageHero.VestagePutOnHeroP': ({ heroList }) => GameMVC.dungeonPy.updateHeroListInfo(heroList),
  'vestageHero.VestageHeroStatusModifyP': ({ modifyAttr, isAdd }) => {
    const lost = readRecord<number>(modifyAttr)[MinusLife];
    if (!isAdd && lost) tell(`生命 -${lost}%`);
  },
  'vestage.VestageBaseInfoP': ({ base }) => GameMVC.dungeonPy.take({ base }),
});
