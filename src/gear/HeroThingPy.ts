import { facade, notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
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
import { stage } from '../engine/display/Stage.ts';
import type { gameDef, heroArtifact, heroDerma, heroEquip, treasure } from '../gen/messages.ts';
import { REWARD_TYPE } from '../ui/dialogs/RewardPanel.ts';
import { masterLevelOf } from './master/masters.ts';
import { checkDermaNotice, checkEquipCompoundNotice } from './notices.ts';

type Done<Reply = void> = (reply: Reply) => void;
type Improvement = 'HeroEquipUpGrade' | 'HeroEquipEnchant' | 'HeroEquipQuenchce';
type Improved = heroEquip.HeroEquipUpGradeR;

interface Compound {
  /** Of the recipe. */
  id: number;
  uuidInfos: gameDef.HeroEquipCostInfo[];
  type?: HeroEquipCompoundType;
  /** Of the activity that forges suits. */
  code?: number;
  /** Plays something first, and continues with what it gets. */
  beforeCB?: (showReward: () => void) => void;
  cb?: () => void;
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
    NoticeManager.registerCB(NT.HERO_DERMA, checkDermaNotice, this);
  }

  // ---- What the server says. Lists of equipment and treasures are full, those of relics and skins never are.

  updateEquipInfo(list: readonly gameDef.HeroEquip[], full = true): void {
    this.AllEquipInfo.merge(list, full);
    if (list.length) notify(CN.HERO_EQUIP_UPDATE);
    NoticeManager.updateNotice(NT.HERO_THING_COMPOUND);
  }

  updateArtifactInfo(list: readonly gameDef.HeroArtifact[]): void {
    this.AllArtiInfo.merge(list);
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

  async HeroEquipPutOn(uuid: string, heroUuid: string, type: number, cb?: Done): Promise<void> {
    const reply = await ask('heroEquip', 'HeroEquipPutOn', { uuid, heroUuid, type });
    if (reply) this.#dressed(reply.heroEquipList, cb);
  }

  async HeroEquipPutDown(uuid: string, heroUuid: string, cb?: Done): Promise<void> {
    const reply = await ask('heroEquip', 'HeroEquipPutDown', { uuid, heroUuid });
    if (reply) this.#dressed(reply.heroEquipList, cb);
  }

  HeroEquipUpgrade(uuid: string, num = 1, cb?: Done<Improved>): Promise<void> {
    return this.#improve('HeroEquipUpGrade', uuid, num, cb);
  }

  HeroEquipEnchant(uuid: string, num = 1, cb?: Done<Improved>): Promise<void> {
    return this.#improve('HeroEquipEnchant', uuid, num, cb);
  }

  HeroEquipQuenchce(uuid: string, num = 1, cb?: Done<Improved>): Promise<void> {
    return this.#improve('HeroEquipQuenchce', uuid, num, cb);
  }

  async HeroEquipCompound({
    id,
    uuidInfos,
    type = HeroEquipCompoundType.Normal,
    code = 0,
    beforeCB = showReward => showReward(),
    cb,
  }: Compound): Promise<void> {
    const reply = await ask('heroEquip', 'HeroEquipCompound', {
      id,
      uuidInfos,
      compoundType: type,
      code,
    });
    if (!reply) return;
    beforeCB(() => {
      GameMVC.backpackPy.handleClientReward(reply.clientReward);
      cb?.();
    });
  }

  #dressed(list: readonly gameDef.HeroEquip[], cb: Done | undefined): void {
    this.updateEquipInfo(list);
    this.#refreshMasters();
    cb?.();
  }

  async #improve(
    message: Improvement,
    uuid: string,
    num: number,
    cb: Done<Improved> | undefined,
  ): Promise<void> {
    const reply = await ask('heroEquip', message, { uuid, num });
    if (!reply) return;
    // One copy of a stack gets a record of its own.
    this.updateEquipInfo(
      [reply.heroEquip, reply.newHeroEquip].filter(equip => equip !== undefined),
      false,
    );
    notify(CN.BACKPACK_UPDATE);
    this.#refreshMasters();
    cb?.(reply);
  }

  #refreshMasters(): void {
    facade().updateView('HeroMediator', 'MASTER', {});
  }

  // ---- Relics

  async GetHeroArtifactInfo(): Promise<void> {
    const reply = await ask('heroArtifact', 'GetHeroArtifactInfo');
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList);
    this.updateArtiHistoryInfo(reply.historyList);
  }

  async HeroArtifactPutOn(uuid: string, heroUuid: string, _type?: number, cb?: Done): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactPutOn', { uuid, heroUuid });
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList);
    cb?.();
  }

  async HeroArtifactPutDown(uuid: string, heroUuid: string, cb?: Done): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactPutDown', { uuid, heroUuid });
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList);
    cb?.();
  }

  async HeroArtifactUpGrade(
    uuid: string,
    uuids: string[],
    cb?: Done<heroArtifact.HeroArtifactUpGradeR>,
  ): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactUpGrade', { uuid, uuids });
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList);
    cb?.(reply);
  }

  async HeroArtifactBaptize(uuid: string, num: number, cb?: Done): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactBaptize', { uuid, num });
    if (!reply) return;
    if (reply.heroArtifact) this.updateArtifactInfo([reply.heroArtifact]);
    cb?.();
  }

  async HeroArtifactBaptizeReset(uuid: string, cb?: Done): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactBaptizeReset', { uuid });
    if (!reply) return;
    if (reply.heroArtifact) this.updateArtifactInfo([reply.heroArtifact]);
    cb?.();
  }

  async HeroArtifactCompound(request: {
    id: number;
    uuidInfos: gameDef.HeroArtifactCostInfo[];
    uuid: string;
    cb?: Done;
  }): Promise<void> {
    const { cb, ...body } = request;
    const reply = await ask('heroArtifact', 'HeroArtifactCompound', body);
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    tell('升品成功');
    cb?.();
  }

  async HeroArtifactNewUpStar(request: {
    uuid: string;
    uuidInfos: heroArtifact.SlotUuidInfo[];
    cb?: Done<heroArtifact.HeroArtifactNewUpStarR>;
  }): Promise<void> {
    const { cb, ...body } = request;
    const reply = await ask('heroArtifact', 'HeroArtifactNewUpStar', body);
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateArtifactInfo(reply.heroArtifactList);
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_sxcg', parent: layers.popMsgLayer });
    cb?.(reply);
  }

  async HeroArtifactRollback({ uuid, cb }: { uuid: string; cb?: Done }): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactRollback', { uuid });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateArtifactInfo(reply.heroArtifactList);
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_hycg',
      parent: layers.popMsgLayer,
      y: stage.height * 0.3,
    });
    cb?.();
  }

  async HeroArtifactRollbackPreview({ uuid, cb }: { uuid: string; cb?: Done }): Promise<void> {
    const reply = await ask('heroArtifact', 'HeroArtifactRollbackPreview', { uuid });
    if (!reply) return;
    facade().showSubView('CommonMediator', 'REWARD_PANEL', {
      rewards: reply.rewardPreview,
      type: REWARD_TYPE.OBTAIN,
    });
    cb?.();
  }

  // ---- Treasures

  async GetTreasureInfo(cb?: Done): Promise<void> {
    const reply = await ask('treasure', 'GetTreasureInfo');
    if (!reply) return;
    this.updateTreasureInfo(reply.treasureList);
    cb?.();
  }

  /** Without a uuid the hero's own treasure awakes. */
  async TreasurePutOn(
    uuid: string | undefined,
    heroUuid: string,
    _type?: number,
    cb?: Done<treasure.TreasurePutOnR>,
  ): Promise<void> {
    const reply = await ask('treasure', 'TreasurePutOn', { ...(uuid && { uuid }), heroUuid });
    if (!reply) return;
    this.updateTreasureInfo(reply.treasureList);
    cb?.(reply);
  }

  async TreasurePutDown(uuid: string, heroUuid: string, cb?: Done): Promise<void> {
    const reply = await ask('treasure', 'TreasurePutDown', { uuid, heroUuid });
    if (!reply) return;
    this.updateTreasureInfo(reply.treasureList);
    cb?.();
  }

  async TreasureInlayUpGrade(uuid: string, type: number, cb?: Done): Promise<void> {
    const reply = await ask('treasure', 'TreasureInlayUpGrade', { uuid, type });
    if (!reply) return;
    if (reply.treasure) this.updateTreasureInfo([reply.treasure], false);
    cb?.();
  }

  // ---- Skins

  async GetDermaInfo(cb?: Done): Promise<void> {
    const reply = await ask('heroDerma', 'GetHeroDermaInfo');
    if (!reply) return;
    this.updateDermaInfo(reply.dermaList, false);
    this.updateDermaHistoryInfo(reply.historyList);
    cb?.();
  }

  /** `afterRefresh` runs when the new skin is known, `cb` before. */
  async HeroDermaActivate(code: number, afterRefresh?: Done, cb?: Done): Promise<void> {
    if (!(await ask('heroDerma', 'HeroDermaActivate', { code }))) return;
    const refreshed = this.GetDermaInfo(afterRefresh);
    cb?.();
    await refreshed;
  }

  async HeroDermaPutOn(
    uuid: string,
    heroUuid: string,
    first?: Done,
    after?: Done<heroDerma.HeroDermaPutOnR>,
  ): Promise<void> {
    const reply = await ask('heroDerma', 'HeroDermaPutOn', { uuid, heroUuid });
    if (!reply) return;
    first?.();
    this.#changeSkin(heroUuid, this.AllDermaInfo.get(uuid)?.code ?? 0, reply.dermaList);
    after?.(reply);
  }

  async HeroDermaPutDown(uuid: string, heroUuid: string, first?: Done, after?: Done): Promise<void> {
    const reply = await ask('heroDerma', 'HeroDermaPutDown', { uuid, heroUuid });
    if (!reply) return;
    first?.();
    this.#changeSkin(heroUuid, 0, reply.dermaList);
    after?.();
  }

  /** The hero's own record tells of it only later. */
  #changeSkin(heroUuid: string, dermaCode: number, list: readonly gameDef.HeroDerma[]): void {
    const hero = GameMVC.heroPy.allHeroByUuid.get(heroUuid);
    if (hero) hero.dermaCode = dermaCode;
    this.updateDermaInfo(list, true);
  }
}
