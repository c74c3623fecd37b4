import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask, type Body } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { tell } from '../app/tell.ts';
import { HeroEquipCompoundType } from '../data/enums/hero.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import {
  HeroArtifactVO,
  HeroDermaVO,
  HeroEquipVO,
  HeroTreasureVO,
  type HeroThingVO,
} from '../data/vo/gear.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef, heroArtifact, heroDerma } from '../gen/messages.ts';
import { masterLevelOf } from './master/masters.ts';
import { checkDermaNotice, checkEquipCompoundNotice } from './notices.ts';

type Improvement = 'HeroEquipUpGrade' | 'HeroEquipEnchant' | 'HeroEquipQuenchce';

interface Compound {
  /** Of the recipe. */
  id: number;
  uuidInfos: gameDef.HeroEquipCostInfo[];
  type?: HeroEquipCompoundType;
  /** Of the activity that forges suits. */
  code?: number;
  /** Plays something first, and continues with what it gets. */
  beforeCB?: (showReward: () => void) => void;
}

/** What a message has added to stacks that it brings with their new totals. */
function gained<Message extends { uuid?: string; num?: number }, VO extends HeroThingVO<Message>>(
  messages: readonly Message[],
  held: ReadonlyMap<string, VO>,
  Record: new (message: Message) => VO,
): VO[] {
  return messages.map(message => {
    const gain = new Record(message);
    const before = held.get(message.uuid ?? '')?.num;
    if (before === undefined) return gain;
    if ((gain.num ?? 0) > before) gain.num! -= before;
    else console.log('数量对不上', message);
    return gain;
  });
}

const wornBy = <VO extends { heroUuid: string }>(held: ReadonlyMap<string, VO>, heroUuid: string): VO[] =>
  [...held.values()].filter(thing => thing.heroUuid === heroUuid);

/** Everything that heroes can wear: equipment, relics, treasures, skins. */
export class HeroThingPy extends BaseProxy {
  static readonly N = 'HeroThingPy';

  readonly AllEquipInfo = new Held<gameDef.HeroEquip, HeroEquipVO>(HeroEquipVO);
  readonly AllArtiInfo = new Held<gameDef.HeroArtifact, HeroArtifactVO>(HeroArtifactVO);
  readonly AllTreasureInfo = new Held<gameDef.Treasure, HeroTreasureVO>(HeroTreasureVO);
  readonly AllDermaInfo = new Held<gameDef.HeroDerma, HeroDermaVO>(HeroDermaVO);
  /** Every kind of relic that the player has ever owned. */
  readonly artiHostory = new Map<number, heroArtifact.ArtifactHistoryInfo>();
  readonly dermaiHostory = new Map<number, heroDerma.DermaHistoryInfo>();

  constructor() {
    super(HeroThingPy.N);
    NoticeManager.registerCB(NT.HERO_THING_COMPOUND, checkEquipCompoundNotice, this, MODULE.Smithy);
    NoticeManager.setChildType(NT.SMITHY_ENTRANCE, NT.HERO_THING_COMPOUND);
    NoticeManager.followAmounts(NT.HERO_THING_COMPOUND);
    NoticeManager.registerCB(NT.HERO_DERMA, checkDermaNotice, this);
  }

  // ---- What the server says. Lists of equipment and treasures are full; of relics only the one that the login asks
  // for. Skins never go.

  updateEquipInfo(list: readonly gameDef.HeroEquip[], full = true): void {
    this.AllEquipInfo.merge(list, full);
    if (list.length) notify(CN.HERO_EQUIP_UPDATE);
    NoticeManager.updateNotice(NT.HERO_THING_COMPOUND);
  }

  updateArtifactInfo(list: readonly gameDef.HeroArtifact[], full = false): void {
    this.AllArtiInfo.merge(list, full);
    if (!list.length) return;
    notify(CN.HERO_ARTIFACT_UPDATE);
    notify(CN.BACKPACK_UPDATE);
  }

  updateTreasureInfo(list: readonly gameDef.Treasure[], full = true): void {
    this.AllTreasureInfo.merge(list, full);
    if (list.length) notify(CN.HERO_ARTIFACT_UPDATE);
  }

  updateDermaInfo(list: readonly gameDef.HeroDerma[], isNews: boolean): void {
    this.AllDermaInfo.merge(list);
    if (isNews) notify(CN.HERO_DERMA_UPDATE);
  }

  updateArtiHistoryInfo(list: readonly heroArtifact.ArtifactHistoryInfo[]): void {
    for (const info of list) this.artiHostory.set(info.code ?? 0, info);
  }

  updateDermaHistoryInfo(list: readonly heroDerma.DermaHistoryInfo[]): void {
    for (const info of list) this.dermaiHostory.set(info.code ?? 0, info);
  }

  /** What a reward adds, as it is shown; asked before the reward is merged. */
  getEquipDifference(list: readonly gameDef.HeroEquip[]): HeroEquipVO[] {
    return gained(list, this.AllEquipInfo, HeroEquipVO);
  }

  getArtiDifference(list: readonly gameDef.HeroArtifact[]): HeroArtifactVO[] {
    return gained(list, this.AllArtiInfo, HeroArtifactVO);
  }

  deleteEquipInfo(costs: readonly gameDef.HeroEquipCostInfo[]): void {
    for (const { equipUuid = '', num } of costs) this.AllEquipInfo.reduce(equipUuid, num);
    NoticeManager.updateNotice(NT.HERO_THING_COMPOUND);
  }

  deleteArtifactInfo(costs: readonly gameDef.HeroArtifactCostInfo[]): void {
    for (const { artifactUuid = '', num } of costs) this.AllArtiInfo.reduce(artifactUuid, num);
  }

  deleteTreasureInfo(costs: readonly gameDef.TreasureCostInfo[]): void {
    for (const { treasureUuid = '', num } of costs) this.AllTreasureInfo.reduce(treasureUuid, num);
  }

  // ---- Who wears what

  /** With `fromTeams`, what the hero's copy wears in the first saved team that has one. */
  getHeroEquips(heroUuid: string, fromTeams?: unknown): HeroEquipVO[] {
    if (!fromTeams) return wornBy(this.AllEquipInfo, heroUuid);
    const team = GameMVC.heroMutiTeamPy.battleFormationList.find(({ heroList }) =>
      heroList.some(({ originalUuid }) => originalUuid === heroUuid),
    );
    return team?.heroEquipList.filter(equip => equip.heroUuid === heroUuid) ?? [];
  }

  getHeroArtifactByHeroUuid(heroUuid: string): HeroArtifactVO[] {
    return wornBy(this.AllArtiInfo, heroUuid);
  }

  getHeroTreasuresByUuid(heroUuid: string): HeroTreasureVO[] {
    return wornBy(this.AllTreasureInfo, heroUuid);
  }

  /** Pieces of a suit on a hero, or on the copy of one in a saved team. */
  getHeroSuitCount(heroUuid: string, suitType: number): number {
    return this.#equipsOf(heroUuid).filter(({ config }) => config?.suitType === suitType).length;
  }

  #equipsOf(heroUuid: string): HeroEquipVO[] {
    if (GameMVC.heroPy.allHeroByUuid.has(heroUuid)) return this.getHeroEquips(heroUuid);
    for (const { heroList, heroEquipList } of GameMVC.heroMutiTeamPy.battleFormationList) {
      const copy = heroList.find(({ uuid }) => uuid === heroUuid);
      if (copy) return heroEquipList.filter(equip => equip.heroUuid === copy.originalUuid);
    }
    return [];
  }

  getMasterLevel(
    heroUuid: string,
    type: number,
    requireOneProfessionSuit = false,
    fromTeams?: unknown,
  ): number {
    return masterLevelOf(this.getHeroEquips(heroUuid, fromTeams), type, requireOneProfessionSuit);
  }

  /** Neither levelled nor worn since it was found. */
  isArtifactNewOne(uuid: string): boolean {
    return Boolean(this.AllArtiInfo.get(uuid)?.isInit);
  }

  // ---- Equipment

  async GetHeroEquipInfo(): Promise<void> {
    const reply = await ask('heroEquip', 'GetHeroEquipInfo');
    if (reply) this.updateEquipInfo(reply.heroEquipList);
  }

  async HeroEquipPutOn(uuid: string, heroUuid: string, type: number) {
    const reply = await ask('heroEquip', 'HeroEquipPutOn', { uuid, heroUuid, type });
    if (reply) this.updateEquipInfo(reply.heroEquipList);
    return reply;
  }

  async HeroEquipPutDown(uuid: string, heroUuid: string): Promise<void> {
    const reply = await ask('heroEquip', 'HeroEquipPutDown', { uuid, heroUuid });
    if (reply) this.updateEquipInfo(reply.heroEquipList);
  }

  HeroEquipUpgrade(uuid: string, num = 1) {
    return this.#improve('HeroEquipUpGrade', uuid, num);
  }

  HeroEquipEnchant(uuid: string, num = 1) {
    return this.#improve('HeroEquipEnchant', uuid, num);
  }

  HeroEquipQuenchce(uuid: string, num = 1) {
    return this.#improve('HeroEquipQuenchce', uuid, num);
  }

  async HeroEquipCompound({
    id,
    uuidInfos,
    type = HeroEquipCompoundType.Normal,
    code = 0,
    beforeCB = showReward => showReward(),
  }: Compound) {
    const reply = await ask('heroEquip', 'HeroEquipCompound', {
      id,
      uuidInfos,
      compoundType: type,
      code,
    });
    if (reply) beforeCB(() => GameMVC.backpackPy.handleClientReward(reply.clientReward));
    return reply;
  }

  async #improve(message: Improvement, uuid: string, num: number) {
    const reply = await ask('heroEquip', message, { uuid, num });
    if (!reply) return undefined;
    // One copy of a stack gets a record of its own.
    this.updateEquipInfo(
      [reply.heroEquip, reply.newHeroEquip].filter(equip => equip !== undefined),
      false,
    );
    notify(CN.BACKPACK_UPDATE);
    return reply;
  }

  // ---- Relics

  async GetHeroArtifactInfo(): Promise<void> {
    const reply = await ask('heroArtifact', 'GetHeroArtifactInfo');
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList, true);
    this.updateArtiHistoryInfo(reply.historyList);
  }

  async HeroArtifactPutOn(uuid: string, heroUuid: string): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactPutOn', { uuid, heroUuid });
    if (reply) this.updateArtifactInfo(reply.heroArtifactList);
  }

  async HeroArtifactPutDown(uuid: string, heroUuid: string): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactPutDown', { uuid, heroUuid });
    if (reply) this.updateArtifactInfo(reply.heroArtifactList);
  }

  async HeroArtifactUpGrade(uuid: string, uuids: string[]) {
    const reply = await ask('heroArtifact', 'HeroArtifactUpGrade', { uuid, uuids });
    if (reply) this.updateArtifactInfo(reply.heroArtifactList);
    return reply;
  }

  async HeroArtifactBaptize(uuid: string, num: number) {
    const reply = await ask('heroArtifact', 'HeroArtifactBaptize', { uuid, num });
    if (reply?.heroArtifact) this.updateArtifactInfo([reply.heroArtifact]);
    return reply;
  }

  async HeroArtifactBaptizeReset(uuid: string) {
    const reply = await ask('heroArtifact', 'HeroArtifactBaptizeReset', { uuid });
    if (reply?.heroArtifact) this.updateArtifactInfo([reply.heroArtifact]);
    return reply;
  }

  async HeroArtifactCompound(request: Body<'heroArtifact', 'HeroArtifactCompound'>) {
    const reply = await ask('heroArtifact', 'HeroArtifactCompound', request);
    if (!reply) return undefined;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    tell('升品成功');
    return reply;
  }

  async HeroArtifactNewUpStar(request: Body<'heroArtifact', 'HeroArtifactNewUpStar'>) {
    const reply = await ask('heroArtifact', 'HeroArtifactNewUpStar', request);
    if (!reply) return undefined;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateArtifactInfo(reply.heroArtifactList);
    return reply;
  }

  async HeroArtifactRollback({ uuid }: { uuid: string }) {
    const reply = await ask('heroArtifact', 'HeroArtifactRollback', { uuid });
    if (!reply) return undefined;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateArtifactInfo(reply.heroArtifactList);
    return reply;
  }

  HeroArtifactRollbackPreview({ uuid }: { uuid: string }) {
    return ask('heroArtifact', 'HeroArtifactRollbackPreview', { uuid });
  }

  // ---- Treasures

  async GetTreasureInfo(): Promise<void> {
    const reply = await ask('treasure', 'GetTreasureInfo');
    if (reply) this.updateTreasureInfo(reply.treasureList);
  }

  /** Without a uuid the hero's own treasure awakes. */
  async TreasurePutOn(uuid: string | undefined, heroUuid: string) {
    const reply = await ask('treasure', 'TreasurePutOn', { ...(uuid && { uuid }), heroUuid });
    if (reply) this.updateTreasureInfo(reply.treasureList);
    return reply;
  }

  async TreasurePutDown(uuid: string, heroUuid: string): Promise<void> {
    const reply = await ask('treasure', 'TreasurePutDown', { uuid, heroUuid });
    if (reply) this.updateTreasureInfo(reply.treasureList);
  }

  async TreasureInlayUpGrade(uuid: string, type: number) {
    const reply = await ask('treasure', 'TreasureInlayUpGrade', { uuid, type });
    if (reply?.treasure) this.updateTreasureInfo([reply.treasure], false);
    return reply;
  }

  // ---- Skins

  async GetDermaInfo(): Promise<void> {
    const reply = await ask('heroDerma', 'GetHeroDermaInfo');
    if (!reply) return;
    this.updateDermaInfo(reply.dermaList, false);
    this.updateDermaHistoryInfo(reply.historyList);
  }

  /** The new skin is known when the reply is given. */
  async HeroDermaActivate(code: number) {
    const reply = await ask('heroDerma', 'HeroDermaActivate', { code });
    if (reply) await this.GetDermaInfo();
    return reply;
  }

  async HeroDermaPutOn(uuid: string, heroUuid: string) {
    const reply = await ask('heroDerma', 'HeroDermaPutOn', { uuid, heroUuid });
    if (reply) this.#changeSkin(heroUuid, this.AllDermaInfo.get(uuid)?.code ?? 0, reply.dermaList);
    return reply;
  }

  async HeroDermaPutDown(uuid: string, heroUuid: string) {
    const reply = await ask('heroDerma', 'HeroDermaPutDown', { uuid, heroUuid });
    if (reply) this.#changeSkin(heroUuid, 0, reply.dermaList);
    return reply;
  }

  /** The hero's own record tells of it only later. */
  #changeSkin(heroUuid: string, dermaCode: number, list: readonly gameDef.HeroDerma[]): void {
    const hero = GameMVC.heroPy.allHeroByUuid.get(heroUuid);
    if (hero) hero.dermaCode = dermaCode;
    this.updateDermaInfo(list, true);
  }
}
