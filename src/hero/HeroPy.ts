import { facade, notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC, type ViewParams } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { untilTimeout } from '../app/oneAtATime.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { GashaponType } from '../data/enums/hero.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { HeroVO } from '../data/vo/gear.ts';
import { Held } from '../data/vo/held.ts';
import { clock, pause } from '../engine/clock.ts';
import type { gameDef, gashapon, hero, replacement } from '../gen/messages.ts';
import { askBeforeSpending } from '../ui/heroes/spending.ts';
import { REWARD_TYPE } from '../ui/dialogs/RewardPanel.ts';
import {
  getMaxLevelByCodeAndSection,
  mainAttributesOf,
  snapshotOf,
  type Attributes,
  type Snapshot,
} from './growth.ts';
import { getActivatedHaloId } from './halos.ts';
import { HeroUpResultPanel } from './panels/HeroUpResultPanel.ts';
import * as notices from './notices.ts';
import { REPLACEMENT_EFFECT } from './starDoor/effects.ts';
import { HeroGachaResultEffectView } from './summon/HeroGachaResultEffectView.ts';
import { entryOf, type Summon } from './summon/pools.ts';

const TEAM_SLOTS = 6;
/** The star's effect plays first. */
const STAR_RESULT_DELAY = 1000;
const PROGRESS_ENTRY = 3;
/** The new hero is looked at first. */
const REPLACEMENT_DELAY = 750;

/** The player's heroes and the main team: what the server said, and the ways to make them stronger. */
export class HeroPy extends BaseProxy {
  static readonly N = 'HeroPy';

  readonly allHeroByUuid = new Held<gameDef.Hero, HeroVO>(HeroVO);
  /** The main team both ways: slot to hero, and hero to slot. */
  readonly heroUuid22Pos = new Map<string | number, string | number>();
  /** Every kind of hero that the player has ever owned. */
  readonly heroHistoryInfo = new Map<number, hero.HeroHistoryInfo>();
  HeroHistoryListlength = 0;
  /** Family to the bonds that count for all its heroes. */
  readonly resonateList = new Map<number, number[]>();
  /** What the server last said about each kind of summon. */
  readonly gashaponInfo = new Map<number, gashapon.GashaponInfo>();
  /** One summon at a time, from the tap to the end of its reveal. */
  canMakeGasha = true;
  /** The hero that is being exchanged, and the kind it becomes. */
  replaceHeroInfo: replacement.ReplaceHeroInfo = {};
  /** Requests under way: a held button must not send the next one before the answer. */
  readonly waitingServOper: { upgrade?: boolean } = {};

  readonly checkGashaNotice = notices.checkGashaNotice;
  readonly checkGashaTimeRewardNotice = notices.checkGashaTimeRewardNotice;
  readonly checkFormationNotice = notices.checkFormationNotice;
  readonly checkUpSectionNotice = notices.checkUpSectionNotice;
  readonly checkResonateNotice = notices.checkResonateNotice;
  readonly checkResonateUnlockNotice = notices.checkResonateUnlockNotice;
  readonly checkHeroEquipNotice = notices.checkHeroEquipNotice;
  readonly checkHeroArtifactNotice = notices.checkHeroArtifactNotice;
  readonly checkHeroArtifactResonateNotice = notices.checkHeroArtifactResonateNotice;
  readonly checkTreasureNotice = notices.checkTreasureNotice;
  readonly checkUpstarNotice = notices.checkUpstarNotice;
  readonly getActivatedHaloId = getActivatedHaloId;
  readonly getMaxLevelByCodeAndSection = getMaxLevelByCodeAndSection;

  constructor() {
    super(HeroPy.N);
    const checks: [ids: number | number[], isLit: (argument: any) => boolean, module?: number][] = [
      [NT.HERO_ARTIFACT, this.checkHeroArtifactNotice],
      [NT.HERO_ARTIFACT_RESONATE, this.checkHeroArtifactResonateNotice, MODULE.HeroArtifactResoante],
      [NT.HERO_TREASURE, this.checkTreasureNotice],
      [NT.HERO_UPSTAIR, vo => this.checkUpstarNotice(vo)],
      [NT.HERO_RESONATE_RESONATE, this.checkResonateNotice],
      [NT.HERO_RESONATE_UNLOCK, this.checkResonateUnlockNotice, MODULE.HeroAwaken],
      [NT.HERO_UPSECTION, this.checkUpSectionNotice],
      [NT.HERO_EQUIP, this.checkHeroEquipNotice],
      [NT.HERO_CAN_FORMATION, this.checkFormationNotice],
      [NT.GASHA_FREE, this.checkGashaNotice],
      [NT.GASHA_HIGH_TIMES, () => this.checkGashaTimeRewardNotice(GashaponType.High)],
      [NT.GASHA_RACE_TIMES, () => this.checkGashaTimeRewardNotice(GashaponType.Race)],
    ];
    for (const [ids, isLit, module] of checks) NoticeManager.registerCB(ids, isLit, this, module);
    NoticeManager.setChildType(NT.HERO_THING, [
      NT.HERO_ARTIFACT,
      NT.HERO_TREASURE,
      ...NT.HERO_EQUIP,
      NT.HERO_ARTIFACT_RESONATE,
    ]);
    NoticeManager.setChildType(NT.STAR_DOOR_ENTRANCE, NT.GASHA_RACE_TIMES);
    NoticeManager.setChildType(NT.GASHA_ENTRANCE, [NT.GASHA_FREE, NT.GASHA_HIGH_TIMES]);
    NoticeManager.setChildType(NT.HERO_RESONATE, [NT.HERO_RESONATE_RESONATE, NT.HERO_RESONATE_UNLOCK]);
  }

  get allHeroNum(): number {
    return this.allHeroByUuid.size;
  }

  // ---- Roster

  async GetHeroInfo(): Promise<void> {
    const reply = await ask('hero', 'GetHeroInfo');
    if (!reply) return;
    this.updateHeroDict(reply.heroList, true);
    this.HeroHistoryListlength = reply.historyList.length;
    this.updateHeroHistoryInfo(reply.historyList);
    this.updateResonateList(reply.resonateList);
    this.#refresh();
  }

  /** Whom a full list no longer has is gone, from the team as well. */
  updateHeroDict(heroes: gameDef.Hero | readonly gameDef.Hero[], isFull = false): void {
    const list = [heroes].flat() as gameDef.Hero[];
    const before = isFull ? [...this.allHeroByUuid.keys()] : [];
    this.allHeroByUuid.merge(list, isFull);
    for (const uuid of before) if (!this.allHeroByUuid.has(uuid)) this.#stand(uuid, 0);
    for (const { uuid = '', pos = 0 } of list) this.#stand(uuid, pos);
    notify(CN.BACKPACK_UPDATE);
  }

  deteleByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.allHeroByUuid.delete(uuid);
  }

  updateHeroHistoryInfo(records: readonly hero.HeroHistoryInfo[]): void {
    for (const record of records) this.heroHistoryInfo.set(record.code ?? 0, record);
  }

  updateResonateList(records: readonly gameDef.HeroResonate[]): void {
    this.resonateList.clear();
    for (const { subType = 0, order = 0 } of records)
      this.resonateList.set(subType, [...(this.resonateList.get(subType) ?? []), order]);
  }

  /** Bonds that count for a hero: its own, then those of its family. */
  getHeroResonateOrders = ({ resonate, config }: HeroVO): number[] => [
    ...resonate,
    ...(this.resonateList.get(config?.subType ?? 0) ?? []),
  ];

  // ---- Team

  /** The hero in a slot of the main team. */
  heroAt(slot: number): HeroVO | undefined {
    return this.allHeroByUuid.get(String(this.heroUuid22Pos.get(slot)));
  }

  /** In the order of their slots. */
  get team(): HeroVO[] {
    return Array.from({ length: TEAM_SLOTS }, (_, index) => this.heroAt(index + 1)).filter(
      vo => vo !== undefined,
    );
  }

  async HeroPutOn({ uuid, pos }: { uuid: string; pos: number }): Promise<void> {
    const reply = await ask('hero', 'HeroPutOn', { uuid, pos });
    if (!reply) return;
    this.updateHeroDict(reply.heroList);
    this.#refresh({ uuid, upstarData: {} });
    await this.GetHeroInfo();
  }

  /** Battle position to hero. */
  async HeroChangeFormation(formation: Record<number, string>): Promise<void> {
    const reply = await ask('hero', 'HeroChangeFormation', { formation: JSON.stringify(formation) });
    if (reply) this.updateHeroDict(reply.heroList);
  }

  showCurHeroHalo(): void {
    facade().showSubView('HeroMediator', 'HERO_HALO', { codeList: this.team.map(({ code }) => code) });
  }

  // ---- Growth

  async HeroUpGrade({ uuid, num, cb }: Upgrade): Promise<void> {
    const reply = await ask('hero', 'HeroUpGrade', { uuid, num });
    this.waitingServOper.upgrade = false;
    if (!reply?.hero) return;
    const before = mainAttributesOf(this.allHeroByUuid.get(uuid));
    this.updateHeroDict(reply.hero);
    this.#refresh();
    cb?.(before, mainAttributesOf(reply.hero));
  }

  async HeroUpStar(request: StarRise, confirm = true): Promise<void> {
    const { uuid, uuidInfos, cb } = request;
    if (confirm) return askBeforeSpending(uuidsOf(uuidInfos), () => this.HeroUpStar(request, false));
    const reply = await ask('hero', 'HeroUpStar', { uuid, uuidInfos });
    if (!reply?.hero) return;
    const oldData = snapshotOf(this.allHeroByUuid.get(uuid));
    const newData = snapshotOf(reply.hero);
    // The screen shows the gains on the hero as it was.
    cb?.(oldData, newData);
    this.updateHeroDict(reply.hero);
    await pause(STAR_RESULT_DELAY);
    this.#refresh({ upstarData: {} });
    PopUpManager.addPopUp({ obj: new HeroUpResultPanel({ oldData, newData, type: 'HeroUpStar' }) });
  }

  async UpHeroDefend(request: Materials, confirm = true): Promise<void> {
    const { uuid, uuidInfos, cb } = request;
    if (confirm) return askBeforeSpending(uuidsOf(uuidInfos), () => this.UpHeroDefend(request, false));
    const reply = await ask('hero', 'UpHeroDefend', { uuid, uuidInfos });
    if (!reply?.hero) return;
    this.updateHeroDict(reply.hero);
    this.#refresh({ upstarData: {} });
    cb?.();
  }

  async HeroUpSection({ uuid }: { uuid: string }): Promise<void> {
    const reply = await ask('hero', 'HeroUpSection', { uuid });
    if (!reply?.hero) return;
    const oldData = snapshotOf(this.allHeroByUuid.get(uuid));
    const newData = snapshotOf(reply.hero);
    this.updateHeroDict(reply.hero);
    this.#refresh();
    facade().hideSubView('HeroMediator', 'SECTION');
    PopUpManager.addPopUp({ obj: new HeroUpResultPanel({ oldData, newData, type: 'HeroUpSection' }) });
  }

  async HeroResonate({ uuid, order, cb }: { uuid: string; order: number; cb?: () => void }): Promise<void> {
    const reply = await ask('hero', 'HeroResonate', { uuid, order });
    if (!reply?.hero) return;
    this.updateHeroDict(reply.hero);
    this.updateResonateList(reply.resonateList);
    this.#refresh();
    cb?.();
  }

  async UnlockHeroResonate(request: Awakening, confirm = true): Promise<void> {
    const { uuid, level, uuids, cb } = request;
    if (confirm) return askBeforeSpending(uuids, () => this.UnlockHeroResonate(request, false));
    const reply = await ask('hero', 'UnlockHeroResonate', { uuid, level, uuids: [...uuids] });
    if (!reply?.hero) return;
    this.updateHeroDict(reply.hero);
    this.#refresh();
    this.#celebrate('common_jxcg');
    cb?.(reply);
  }

  async HeroPractice({
    uuid,
    cb,
  }: {
    uuid: string;
    cb?: (reply: hero.HeroPracticeR) => void;
  }): Promise<void> {
    const reply = await ask('hero', 'HeroPractice', { uuid });
    if (!reply?.hero) return;
    this.updateHeroDict(reply.hero);
    this.#refresh();
    this.#celebrate('common_xlcg');
    cb?.(reply);
  }

  async ActiveArtifactResonate({
    uuid,
    color,
    cb,
  }: {
    uuid: string;
    color: number;
    cb?: () => void;
  }): Promise<void> {
    const reply = await ask('hero', 'ActiveArtifactResonate', { uuid, color });
    if (!reply?.hero) return;
    this.updateHeroDict(reply.hero);
    cb?.();
  }

  // ---- Gear

  async HeroOneKeyPutOn(uuid: string, cb?: () => void): Promise<void> {
    const reply = await ask('hero', 'HeroOneKeyPutOn', { uuid });
    if (reply) this.#dress(reply, cb);
  }

  async HeroOneKeyPutDown(uuid: string): Promise<void> {
    const reply = await ask('hero', 'HeroOneKeyPutDown', { uuid });
    if (reply) this.#dress(reply);
  }

  #dress(reply: hero.HeroOneKeyPutOnR, cb?: () => void): void {
    if (reply.hero) this.updateHeroDict(reply.hero);
    const { heroThingPy } = GameMVC;
    heroThingPy.updateEquipInfo(reply.heroEquipList);
    heroThingPy.updateTreasureInfo(reply.treasureList);
    heroThingPy.updateArtifactInfo(reply.heroArtifactList);
    this.#refresh();
    cb?.();
  }

  // ---- Rebirth

  /** The callback gets a function that shows what came back: its effect plays first. */
  async HeroRollback({ uuid, cb }: { uuid: string; cb: (showReward: () => void) => void }): Promise<void> {
    const reply = await ask('hero', 'HeroRollback', { uuid });
    if (reply) cb(() => GameMVC.backpackPy.handleClientReward(reply.clientReward));
  }

  async HeroRollbackPreview({ uuid, cb }: { uuid: string; cb?: () => void }): Promise<void> {
    const reply = await ask('hero', 'HeroRollbackPreview', { uuid });
    if (!reply) return;
    const params = { rewards: reply.rewardPreview, type: REWARD_TYPE.OBTAIN };
    facade().showSubView('CommonMediator', 'REWARD_PANEL', params);
    cb?.();
  }

  // ---- Summons

  async GetUserGashaponInfos(): Promise<void> {
    const reply = await ask('gashapon', 'GetUserGashaponInfos');
    for (const info of reply?.infos ?? []) this.updateGashaInfo(info);
    NoticeManager.updateNotice(NT.GASHA_FREE);
  }

  updateGashaInfo(info: gashapon.GashaponInfo | undefined): void {
    if (!info) return;
    this.gashaponInfo.set(info.type ?? 0, info);
    if (info.type === GashaponType.High) NoticeManager.updateNotice(NT.GASHA_HIGH_TIMES);
    if (info.type === GashaponType.Race) NoticeManager.updateNotice(NT.GASHA_RACE_TIMES);
  }

  async MakeGashapon(request: Summon): Promise<void> {
    if (!this.canMakeGasha) return;
    const entry = entryOf(request);
    if (!entry) return tell('没有code');
    this.canMakeGasha = false;
    const free = untilTimeout(() => (this.canMakeGasha = true));
    await Utils.DragonBoneTools.preload('common_choukayingxiong');
    const entryCode: number = entry.code;
    const reply = await ask('gashapon', 'MakeGashapon', { entryCode });
    free();
    if (!reply) return;
    // Until the heroes have been shown.
    this.canMakeGasha = false;
    const { type, subType, hideLeiShenEffect } = request;
    this.updateGashaInfo(reply.info);
    NoticeManager.updateNotice(NT.GASHA_FREE);
    facade().updateView('HeroMediator', type === GashaponType.Race ? 'STARDOOR' : 'GACHA');
    const { clientReward: result, rewardShow: rewards } = reply;
    const params = { type, subType, result, rewards, entryCode, isGacha: false };
    const closeCB = () => facade().showSubView('HeroMediator', 'GACHA_RESULT', params);
    if (hideLeiShenEffect) return closeCB();
    const door = type === GashaponType.Race && GameMVC.heroMed.starDoor;
    if (door) return door.playEffect(closeCB);
    if (type !== GashaponType.High) return closeCB();
    const obj = new HeroGachaResultEffectView(request);
    PopUpManager.addPopUp({ obj, dark: false, clickDarkClose: false, closeCB });
  }

  /** The gift for many advanced summons. */
  async MakeProgressGashapon(): Promise<void> {
    const reply = await ask('gashapon', 'MakeProgressGashapon', { entryCode: PROGRESS_ENTRY });
    if (!reply) return;
    this.updateGashaInfo(reply.info);
    facade().updateView('HeroMediator', 'GACHA');
    const { clientReward: result } = reply;
    const rewards = (result?.heros ?? []).map(({ code }) => ({ type: EEntityType.EEntityTypeHero, code }));
    const params = { type: GashaponType.High, subType: 0, result, rewards, isGacha: true };
    facade().showSubView('HeroMediator', 'GACHA_RESULT', params);
  }

  /** Rewards for many summons; code 0 takes all that wait. */
  async GetTimesRewards(type: number, code: number): Promise<void> {
    const reply = await ask('gashapon', 'GetTimesRewards', { type, code });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateGashaInfo(reply.info);
  }

  // ---- Exchanges of one hero for another

  async replaceHero({ uuid }: { uuid: string }): Promise<void> {
    const reply = await ask('replacement', 'ReplaceHero', { uuid });
    if (!reply?.info) return;
    this.replaceHeroInfo = reply.info;
    const shown = { isReplace: true, effect: REPLACEMENT_EFFECT.CHENGGONG };
    facade().updateView('HeroMediator', 'HERO_REPLACEMENT', shown);
    await this.affirmReplaceHero({ uuid: reply.info.uuid ?? uuid, isReplace: true });
  }

  /** Takes the new hero, or keeps the old one. */
  async affirmReplaceHero({ uuid, isReplace }: { uuid: string; isReplace: boolean }): Promise<void> {
    const reply = await ask('replacement', 'AffirmReplaceHero', { uuid, isReplace });
    if (!reply) return;
    this.replaceHeroInfo = reply.info ?? {};
    if (isReplace) tell('英雄置换成功');
    const hero = isReplace ? reply.clientReward?.heros[0] : { uuid };
    const effect = isReplace ? REPLACEMENT_EFFECT.QIAN : REPLACEMENT_EFFECT.CHENGGONG;
    clock.setTimeout(() => {
      facade().updateView('HeroMediator', 'HERO_REPLACEMENT', { uuid: hero?.uuid, effect });
      facade().updateView('HeroMediator', 'STARDOOR');
    }, REPLACEMENT_DELAY);
  }

  /** An exchange that was begun and never settled counts as accepted. */
  async getReplaceInfo(): Promise<void> {
    const reply = await ask('replacement', 'GetReplaceInfo');
    const uuid = reply?.info?.uuid;
    if (uuid) await ask('replacement', 'AffirmReplaceHero', { uuid, isReplace: true });
  }

  // ---- Helpers

  #refresh(params?: ViewParams<'HeroMediator', 'MAIN'>): void {
    facade().updateView('HeroMediator', 'MAIN', params);
  }

  #celebrate(effectName: string): void {
    void Utils.DragonBoneTools.playOnce({ effectName, parent: layers.popMsgLayer });
  }

  /** Who was displaced keeps the own entry until the own record arrives. */
  #stand(uuid: string, slot: number): void {
    const places = this.heroUuid22Pos;
    const before = places.get(uuid);
    if (before === slot || (before === undefined && !slot)) return;
    if (before !== undefined && places.get(before) === uuid) places.delete(before);
    if (!slot) return void places.delete(uuid);
    places.set(uuid, slot).set(slot, uuid);
  }
}

interface Upgrade {
  uuid: string;
  num: number;
  cb?: (before: Attributes, after: Attributes) => void;
}

interface Materials {
  uuid: string;
  uuidInfos: hero.SlotUuidInfo[];
  cb?: () => void;
}

interface StarRise extends Omit<Materials, 'cb'> {
  cb?: (before: Snapshot, after: Snapshot) => void;
}

interface Awakening {
  uuid: string;
  level: number;
  uuids: readonly string[];
  cb?: (reply: hero.UnlockHeroResonateR) => void;
}

const uuidsOf = (infos: readonly hero.SlotUuidInfo[]): string[] => infos.map(({ uuid = '' }) => uuid);
