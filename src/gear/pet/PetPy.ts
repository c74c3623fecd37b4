/*
 * Keeps the player's pets in step with the server and works out which kinds deserve a notice dot.
 * The request methods go through #request, write what the reply brings into allPetByUuid or
 * petHistory, and only then notify the views; without a reply nothing changes. The two check
 * methods run as callbacks of NoticeManager and rebuild their lists from scratch, both in the
 * order of petKinds(), so localNotice can join them place by place.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { ask } from '../../app/messages.ts';
import type { Body, Reply } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readTriples } from '../../data/cells.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Held } from '../../data/vo/held.ts';
import type { gameDef, pet as messages } from '../../gen/messages.ts';
import { ofKind } from '../companion/CompanionVO.ts';
import { canPay, canRaiseSkill, petKinds, stepOf } from './growth.ts';
import { PetVO } from './PetVO.ts';

/**
 * The keys are the message names and give Deed its members; the texts only go into the log line of
 * #request.
 */
const deeds = {
  GetPetInfo: '获取宠物信息',
  PetUpGrade: '宠物升级',
  ActivatePet: '宠物激活',
  PetUpSection: '宠物升阶',
  PutOnPet: '宠物上阵',
  PutDownPet: '宠物下阵',
  UpGradeSkill: '宠物技能升级',
} as const;
type Deed = keyof typeof deeds;

type Pet = { uuid: string };

/** The player's pets: one of each kind at most, and one goes into battle with the main team. */
export class PetPy extends BaseProxy {
  static readonly N = 'PetPy';
  readonly allPetByUuid = new Held<gameDef.Pet, PetVO>(PetVO);
  /** Every kind that was ever there. */
  petHistory: readonly messages.PetHistoryInfo[] = [];
  /** What can be paid for, by the places of the kinds in their order. */
  localUpgradeNotice: boolean[] = [];
  localSkillNotice: boolean[] = [];

  constructor() {
    super(PetPy.N);
    NoticeManager.setChildType(NT.PET, [NT.PET_UPGRADE, NT.PET_SKILL_UPGRADE]);
    NoticeManager.registerCB(NT.PET_UPGRADE, this.checkNoticeUpgrade, this, MODULE.Pet);
    NoticeManager.registerCB(NT.PET_SKILL_UPGRADE, this.checkNoticeSkillUpgrade, this, MODULE.Pet);
  }

  /**
   * Walks the upgrade list, so it is empty until checkNoticeUpgrade has run; a missing skill entry
   * counts as unlit.
   */
  get localNotice(): boolean[] {
    return this.localUpgradeNotice.map((isLit, index) => isLit || Boolean(this.localSkillNotice[index]));
  }

  getInfoByCode(code: number): PetVO | undefined {
    return ofKind(this.allPetByUuid, code);
  }

  /**
   * Takes one record, a list or nothing. Pets that the list leaves out keep their state.
   */
  updatePetDict(pets: gameDef.Pet | readonly gameDef.Pet[] = []): void {
    this.allPetByUuid.merge([pets].flat() as gameDef.Pet[]);
  }

  /** A new pet, the next level or the next section can be had. */
  checkNoticeUpgrade(): boolean {
    this.localUpgradeNotice = petKinds().map(kind => {
      const pet = this.getInfoByCode(kind.code);
      // An owned pet is judged by its next step, a kind not owned by the price of activating it.
      // stepOf gives undefined at the highest level, which leaves the dot dark however much the
      // backpack holds.
      const step = pet ? stepOf(kind, pet) : { costs: kind.activateCosts };
      return step !== undefined && canPay(readTriples(step.costs));
    });
    return this.localUpgradeNotice.includes(true);
  }

  checkNoticeSkillUpgrade(): boolean {
    this.localSkillNotice = petKinds().map(kind => {
      const pet = this.getInfoByCode(kind.code);
      return pet !== undefined && canRaiseSkill(kind, pet);
    });
    return this.localSkillNotice.includes(true);
  }

  async GetPetInfo(): Promise<void> {
    const reply = await this.#request('GetPetInfo');
    if (!reply) return;
    this.updatePetDict(reply.petList);
    this.petHistory = reply.historyList;
    NoticeManager.updateNotice(NT.PET);
    notify(CN.MAIN_UPDATE_PET);
  }

  async PetUpGrade({ uuid, num }: Pet & { num: number }) {
    const reply = await this.#request('PetUpGrade', { uuid, num });
    if (!reply) return undefined;
    this.updatePetDict(reply.pet);
    notify(CN.PET_UPDATE);
    return reply;
  }

  /** The new pet has come as a reward. */
  async PetActivate(code: number) {
    const reply = await this.#request('ActivatePet', { code });
    if (!reply) return undefined;
    // Only the history is read from this reply; the pet itself is not merged here.
    this.petHistory = reply.historyList;
    notify(CN.PET_UPDATE);
    return reply;
  }

  async PetUpSection({ uuid }: Pet) {
    const reply = await this.#request('PetUpSection', { uuid });
    if (!reply) return undefined;
    this.updatePetDict(reply.pet);
    notify(CN.PET_UPDATE);
    return reply;
  }

  /** Into the main team, in the place of the one before. */
  async PetPutOn({ uuid }: Pet) {
    const reply = await this.#request('PutOnPet', { uuid, pos: 1 });
    if (!reply) return undefined;
    this.updatePetDict(reply.petList);
    notify(CN.PET_UPDATE);
    return reply;
  }

  async PetPutDown({ uuid }: Pet): Promise<void> {
    const reply = await this.#request('PutDownPet', { uuid });
    if (!reply) return;
    this.updatePetDict(reply.petList);
    notify(CN.PET_UPDATE);
  }

  /** `code` is the skill's place, from 1. */
  async UpGradeSkill({ uuid, code }: Pet & { code: number }) {
    const reply = await this.#request('UpGradeSkill', { uuid, code });
    if (!reply) return undefined;
    this.updatePetDict(reply.pet);
    // Recomputed before the views are told, so that a view redrawing on PET_UPDATE finds dots that
    // already count the new skill level.
    NoticeManager.updateNotice(NT.PET_SKILL_UPGRADE);
    notify(CN.PET_UPDATE);
    return reply;
  }

  /**
   * M ties body and reply to the same message name, so callers get the right reply type without
   * casts. Undefined means that ask brought no reply; it is passed on unlogged.
   */
  async #request<M extends Deed>(message: M, body?: Body<'pet', M>): Promise<Reply<'pet', M> | undefined> {
    const reply = await ask('pet', message, body);
    if (reply) this.log(`${deeds[message]} ${message}R`);
    return reply;
  }
}
