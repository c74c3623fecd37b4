/*
 * Keeps the player's heroes, their places in the main team, the kinds ever owned and the family
 * bonds, and sends the requests that change them. Those requests wait for ask and leave the state
 * alone when no reply comes. Hero records from a reply go through updateHeroDict, which merges
 * them into the roster and then brings the slot map in line through #stand. Screens learn of
 * changes by notify, or from the value a method returns. The constructor ties the red dots to
 * their checks.
 */
import { facade, notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC, type ViewParams } from '../app/GameMVC.ts';
import { ask, type Body } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { GashaponType } from '../data/enums/hero.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { HeroVO } from '../data/vo/gear.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef, hero } from '../gen/messages.ts';
import { snapshotOf } from './growth.ts';
import * as notices from './notices.ts';
import { Replacement } from './starDoor/Replacement.ts';
import { Summons } from './summon/Summons.ts';

/**
 * Slots are numbered 1 to 6. Slot 0 means that a hero is not in the team.
 */
const TEAM_SLOTS = 6;

/** The player's heroes and the main team: what the server said, and the ways to make them stronger. */
export class HeroPy extends BaseProxy {
  static readonly N = 'HeroPy';

  /**
   * Merging a record updates the HeroVO already held for that uuid, so references kept by screens
   * stay valid, and the old values are gone once the merge is done.
   */
  readonly allHeroByUuid = new Held<gameDef.Hero, HeroVO>(HeroVO);
  /** The main team both ways: slot to hero, and hero to slot. */
  readonly heroUuid22Pos = new Map<string | number, string | number>();
  /** Every kind of hero that the player has ever owned. */
  readonly heroHistoryInfo = new Map<number, hero.HeroHistoryInfo>();
  /**
   * Set by the full load alone; updateHeroHistoryInfo doesn't touch it.
   */
  HeroHistoryListlength = 0;
  /** Family to the bonds that count for all its heroes. */
  readonly resonateList = new Map<number, number[]>();
  readonly summons = new Summons();
  readonly replacement = new Replacement();

  constructor() {
    super(HeroPy.N);
    // A row may give one id or a list of ids that share a check. The star check is wrapped so that
    // it gets one argument only, because its second parameter is an object that it fills with the
    // chosen heroes.
    const checks: [ids: number | number[], isLit: (argument: any) => boolean, module?: number][] = [
      [NT.HERO_ARTIFACT, notices.checkHeroArtifactNotice],
      [NT.HERO_ARTIFACT_RESONATE, notices.checkHeroArtifactResonateNotice, MODULE.HeroArtifactResoante],
      [NT.HERO_TREASURE, notices.checkTreasureNotice],
      [NT.HERO_UPSTAIR, vo => notices.checkUpstarNotice(vo)],
      [NT.HERO_RESONATE_RESONATE, notices.checkResonateNotice],
      [NT.HERO_RESONATE_UNLOCK, notices.checkResonateUnlockNotice, MODULE.HeroAwaken],
      [NT.HERO_UPSECTION, notices.checkUpSectionNotice],
      [NT.HERO_EQUIP, notices.checkHeroEquipNotice],
      [NT.HERO_CAN_FORMATION, notices.checkFormationNotice],
      [NT.GASHA_FREE, notices.checkGashaNotice],
      [NT.GASHA_HIGH_TIMES, () => notices.checkGashaTimeRewardNotice(GashaponType.High)],
      [NT.GASHA_RACE_TIMES, () => notices.checkGashaTimeRewardNotice(GashaponType.Race)],
    ];
    for (const [ids, isLit, module] of checks) NoticeManager.registerCB(ids, isLit, this, module);
    // The parents here and below have no check of their own, only children. A new dot therefore
    // needs a row in the table above and a place under its parent.
    NoticeManager.setChildType(NT.HERO_THING, [
      NT.HERO_ARTIFACT,
      NT.HERO_TREASURE,
      ...NT.HERO_EQUIP,
      NT.HERO_ARTIFACT_RESONATE,
    ]);
    // The race summons share a check with the high ones but hang under the star door, not under
    // the summons entrance.
    NoticeManager.setChildType(NT.STAR_DOOR_ENTRANCE, NT.GASHA_RACE_TIMES);
    NoticeManager.setChildType(NT.GASHA_ENTRANCE, [NT.GASHA_FREE, NT.GASHA_HIGH_TIMES]);
    NoticeManager.setChildType(NT.HERO_RESONATE, [NT.HERO_RESONATE_RESONATE, NT.HERO_RESONATE_UNLOCK]);
  }

  get allHeroNum(): number {
    return this.allHeroByUuid.size;
  }

  // ---- Roster

  async GetHeroInfo(): Promise<void> {
    // An answer replaces the roster and the bonds, while the history only gains or renews entries.
    const reply = await ask('hero', 'GetHeroInfo');
    if (!reply) return;
    this.updateHeroDict(reply.heroList, true);
    this.HeroHistoryListlength = reply.historyList.length;
    this.updateHeroHistoryInfo(reply.historyList);
    this.updateResonateList(reply.resonateList);
    // Sent last, when roster, history and bonds have all been set.
    notify(CN.HERO_UPDATE);
  }

  /** Whom a full list no longer has is gone, from the team as well. */
  updateHeroDict(heroes: gameDef.Hero | readonly gameDef.Hero[], isFull = false): void {
    // Turns a single record into a list of one and leaves a list as it is.
    const list = [heroes].flat() as gameDef.Hero[];
    // The uuids must be noted before the merge, which drops whoever is missing from a full list. A
    // partial list removes nobody, so there is nothing to compare.
    const before = isFull ? [...this.allHeroByUuid.keys()] : [];
    this.allHeroByUuid.merge(list, isFull);
    // Without this a slot would go on naming a hero that the roster no longer has.
    for (const uuid of before) if (!this.allHeroByUuid.has(uuid)) this.#stand(uuid, 0);
    // A record without a position counts as slot 0, so it takes a standing hero out of the team.
    for (const { uuid = '', pos = 0 } of list) this.#stand(uuid, pos);
    notify(CN.BACKPACK_UPDATE);
  }

  /**
   * Drops heroes from the roster alone and notifies nobody. A slot that still names one of them
   * reads as empty through heroAt, which looks the uuid up in the roster.
   */
  deteleByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.allHeroByUuid.delete(uuid);
  }

  /**
   * A later record for the same code replaces the earlier one, and no code is ever removed.
   */
  updateHeroHistoryInfo(records: readonly hero.HeroHistoryInfo[]): void {
    for (const record of records) this.heroHistoryInfo.set(record.code ?? 0, record);
  }

  /**
   * Expects the complete list, since the old bonds are cleared first. Records of one family are
   * collected in order: family 3 with order 1 and then order 4 gives 3 to [1, 4].
   */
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
    // An empty slot turns into the text "undefined", which matches no uuid, so the result is
    // undefined.
    return this.allHeroByUuid.get(String(this.heroUuid22Pos.get(slot)));
  }

  /** In the order of their slots. */
  get team(): HeroVO[] {
    // Empty slots are left out, so a place in this list is not a slot number: with slots 1 and 4
    // filled, the hero of slot 4 comes second.
    return Array.from({ length: TEAM_SLOTS }, (_, index) => this.heroAt(index + 1)).filter(
      vo => vo !== undefined,
    );
  }

  async HeroPutOn({ uuid, pos }: { uuid: string; pos: number }): Promise<void> {
    const reply = await ask('hero', 'HeroPutOn', { uuid, pos });
    if (!reply) return;
    this.updateHeroDict(reply.heroList);
    // Screens hear of this twice: now with the hero concerned, and again without a body when the
    // full load that follows has arrived. The promise resolves only after that load.
    notify(CN.HERO_UPDATE, { uuid, upstarData: {} });
    await this.GetHeroInfo();
  }

  /** Battle position to hero. */
  async HeroChangeFormation(formation: Record<number, string>): Promise<void> {
    // The formation travels as JSON text, so { 1: 'a' } is sent as {"1":"a"}. No HERO_UPDATE
    // follows, only the BACKPACK_UPDATE from updateHeroDict.
    const reply = await ask('hero', 'HeroChangeFormation', { formation: JSON.stringify(formation) });
    if (reply) this.updateHeroDict(reply.heroList);
  }

  showCurHeroHalo(): void {
    facade().showSubView('HeroMediator', 'HERO_HALO', { codeList: this.team.map(({ code }) => code) });
  }

  // ---- Growth

  // A rise gives the hero as it was and as it is. The screen that asked draws it anew when its effects have played.

  async HeroUpGrade({ uuid, num }: Body<'hero', 'HeroUpGrade'>) {
    return this.#risen((await ask('hero', 'HeroUpGrade', { uuid, num }))?.hero);
  }

  async HeroUpStar({ uuid, uuidInfos }: Body<'hero', 'HeroUpStar'>) {
    return this.#risen((await ask('hero', 'HeroUpStar', { uuid, uuidInfos }))?.hero);
  }

  async HeroUpSection({ uuid }: Body<'hero', 'HeroUpSection'>) {
    return this.#risen((await ask('hero', 'HeroUpSection', { uuid }))?.hero);
  }

  /**
   * Shared end of the three rises. It returns undefined when the request failed, and sends no
   * HERO_UPDATE, so the caller has to draw the result from the returned pair.
   */
  #risen(message: gameDef.Hero | undefined) {
    if (!message) return undefined;
    // Must come before the merge, which overwrites the held hero. A rise from 105 to 106 would
    // otherwise report 106 on both sides. A hero not in the roster gives a snapshot with code 0
    // and no attributes.
    const oldData = snapshotOf(this.allHeroByUuid.get(message.uuid ?? ''));
    this.updateHeroDict(message);
    return { oldData, newData: snapshotOf(message) };
  }

  async UpHeroDefend({ uuid, uuidInfos }: Body<'hero', 'UpHeroDefend'>) {
    const reply = await ask('hero', 'UpHeroDefend', { uuid, uuidInfos });
    if (reply?.hero) this.#changed(reply.hero, { upstarData: {} });
    return reply?.hero;
  }

  async HeroResonate({ uuid, order }: Body<'hero', 'HeroResonate'>) {
    const reply = await ask('hero', 'HeroResonate', { uuid, order });
    if (!reply?.hero) return undefined;
    // The bonds come first, so that screens redrawn by the HERO_UPDATE below already count the new
    // ones for the whole family.
    this.updateResonateList(reply.resonateList);
    this.#changed(reply.hero);
    return reply.hero;
  }

  async UnlockHeroResonate({ uuid, level, uuids }: Body<'hero', 'UnlockHeroResonate'>) {
    const reply = await ask('hero', 'UnlockHeroResonate', { uuid, level, uuids });
    if (reply?.hero) this.#changed(reply.hero);
    return reply?.hero;
  }

  async HeroPractice({ uuid }: Body<'hero', 'HeroPractice'>) {
    const reply = await ask('hero', 'HeroPractice', { uuid });
    if (reply?.hero) this.#changed(reply.hero);
    return reply?.hero;
  }

  /**
   * Unlike its neighbours this sends no HERO_UPDATE; the caller gets the hero and redraws itself.
   */
  async ActiveArtifactResonate({ uuid, color }: Body<'hero', 'ActiveArtifactResonate'>) {
    const reply = await ask('hero', 'ActiveArtifactResonate', { uuid, color });
    if (reply?.hero) this.updateHeroDict(reply.hero);
    return reply?.hero;
  }

  /** The body goes to the hero screens. */
  #changed(hero: gameDef.Hero, shown?: ViewParams<'HeroMediator', 'MAIN'>): void {
    // The roster has to be current before the screens are told, because they read from it.
    this.updateHeroDict(hero);
    notify(CN.HERO_UPDATE, shown);
  }

  // ---- Gear

  async HeroOneKeyPutOn(uuid: string) {
    const reply = await ask('hero', 'HeroOneKeyPutOn', { uuid });
    if (reply) this.#dress(reply);
    return reply;
  }

  async HeroOneKeyPutDown(uuid: string): Promise<void> {
    const reply = await ask('hero', 'HeroOneKeyPutDown', { uuid });
    if (reply) this.#dress(reply);
  }

  /**
   * Putting on and taking off end alike. The hero and the three kinds of gear are all stored
   * before the single HERO_UPDATE, so no screen is told by it of a half-changed outfit.
   */
  #dress(reply: hero.HeroOneKeyPutOnR): void {
    if (reply.hero) this.updateHeroDict(reply.hero);
    const { heroThingPy } = GameMVC;
    heroThingPy.updateEquipInfo(reply.heroEquipList);
    heroThingPy.updateTreasureInfo(reply.treasureList);
    heroThingPy.updateArtifactInfo(reply.heroArtifactList);
    notify(CN.HERO_UPDATE);
  }

  // ---- Rebirth: whoever asks shows what comes back

  HeroRollback({ uuid }: Body<'hero', 'HeroRollback'>) {
    // Neither this nor the preview changes the roster here; the reply goes to the caller as it
    // came.
    return ask('hero', 'HeroRollback', { uuid });
  }

  HeroRollbackPreview({ uuid }: Body<'hero', 'HeroRollbackPreview'>) {
    return ask('hero', 'HeroRollbackPreview', { uuid });
  }

  /** Who was displaced keeps the own entry until the own record arrives. */
  #stand(uuid: string, slot: number): void {
    // Slots are numbers and uuids are strings, so both fit in one map without clashing.
    const places = this.heroUuid22Pos;
    const before = places.get(uuid);
    // Nothing to do for a hero that stays where it is, or that had no slot and gets none.
    if (before === slot || (before === undefined && !slot)) return;
    // The old slot is freed only if it still names this hero. When "a" in 1 and "b" in 2 swap, the
    // record of "a" makes slot 2 name "a"; the record of "b" then finds slot 2 taken and must
    // leave it alone.
    if (before !== undefined && places.get(before) === uuid) places.delete(before);
    if (!slot) return void places.delete(uuid);
    places.set(uuid, slot).set(slot, uuid);
  }
}
