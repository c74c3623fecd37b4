import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RoleSkillUnlockType } from '../../data/enums/role.ts';
import type { Json, Row, TalentCondition, Triple } from '../../data/tables.ts';
import { Held } from '../../data/vo/held.ts';
import { readRecord } from '../../engine/json.ts';
import type { fashion, gameDef, roleSkill } from '../../gen/messages.ts';
import { CollectibleVO } from '../CollectibleVO.ts';
import { isEnough } from '../materials.ts';

export class FashionVO extends CollectibleVO {}

/** The player's costumes, and the talents of the figure that wears them. */
export class FashionPy extends BaseProxy {
  static readonly N = 'FashionPy';
  readonly allFashionByUuid = new Held<gameDef.Fashion, FashionVO>(FashionVO);
  /** The sum of all costumes. */
  fashCoreInfo: fashion.FashionCoreInfo | undefined;
  handbookList: readonly number[] = [];
  /** Learned talents; nothing until the server has told of them. */
  allSkillList: readonly (readonly [code: number, level: number])[] | undefined;
  /** Points that were spent in each tree. */
  skillTreeList: readonly roleSkill.RoleSkillTreeInfo[] = [];

  constructor() {
    super(FashionPy.N);
    NoticeManager.registerCB(NT.FASHION_ACTIVATION, this.checkNoticeInfo, this);
    NoticeManager.registerCB(NT.FASHION_UPGRADE, this.checkNoticeSkillUpgrade, this, MODULE.RoleSkill);
    NoticeManager.setChildType(NT.FASHION, [NT.FASHION_ACTIVATION, NT.FASHION_UPGRADE, NT.TITLE]);
    NoticeManager.followAmounts(NT.FASHION);
  }

  // ---- Costumes

  fashionOf(code: number): FashionVO | undefined {
    return [...this.allFashionByUuid.values()].find(costume => costume.code === code);
  }

  updateFashionDict(costumes: gameDef.Fashion | readonly gameDef.Fashion[] = []): void {
    this.allFashionByUuid.merge([costumes].flat() as gameDef.Fashion[]);
  }

  /** What the next level takes; nothing at the top. */
  nextStep({ code, level }: FashionVO): Row<'t_fashion_upgrade_costs'> | undefined {
    return Config.fashionUpConfigByCode(code).find(row => row.level === level + 1);
  }

  isInfoNotice(costs: readonly Triple[], needLevel = 0): boolean {
    return isEnough(costs) && GameMVC.playerPy.playerInfoVO.level >= needLevel;
  }

  checkNoticeInfoByOne({ code, costs }: Row<'t_fashion'>): boolean {
    const costume = this.fashionOf(code);
    if (!costume) return this.isInfoNotice(readTriples(costs));
    const step = this.nextStep(costume);
    return this.isInfoNotice(readTriples(step?.costs), step?.playerLevel);
  }

  checkNoticeInfo(): boolean {
    return Config.fashionConfigList().some(row => this.checkNoticeInfoByOne(row));
  }

  async GetFashionInfo() {
    const reply = await ask('fashion', 'GetFashionInfo');
    if (!reply) return undefined;
    this.updateFashionDict(reply.fashionList);
    this.#updateInfo(reply.info);
    NoticeManager.updateNotice(NT.FASHION);
    return reply;
  }

  /** The new costume comes as a reward. */
  async ActivateFashion(code: number) {
    const reply = await ask('fashion', 'ActivateFashion', { code });
    if (!reply) return undefined;
    this.updateFashionDict(reply.clientReward?.fashions);
    this.#updateInfo(reply.info);
    this.#grown();
    return reply;
  }

  async UpFashionGrade(uuid: string) {
    const reply = await ask('fashion', 'UpFashionGrade', { uuid });
    if (!reply) return undefined;
    this.updateFashionDict(reply.fashion);
    this.fashCoreInfo = reply.coreInfo;
    this.#grown();
    return reply;
  }

  async PutFashionOn(uuid: string) {
    const reply = await ask('fashion', 'PutFashionOn', { uuid });
    if (!reply) return undefined;
    this.updateFashionDict(reply.fashion);
    this.updateFashionDict(reply.oldFashion);
    notify(CN.FASHION_UPDATEMAIN);
    return reply;
  }

  async PutFashionDown(uuid: string) {
    const reply = await ask('fashion', 'PutFashionDown', { uuid });
    if (!reply) return undefined;
    this.updateFashionDict(reply.fashion);
    notify(CN.FASHION_UPDATEMAIN);
    return reply;
  }

  #updateInfo(info: fashion.FashionInfo | undefined): void {
    this.fashCoreInfo = info?.coreInfo;
    this.handbookList = info?.handbookList ?? [];
  }

  #grown(): void {
    notify(CN.FASHION_UPDATEMAIN);
    NoticeManager.updateNotice(NT.FASHION);
  }

  // ---- Talents

  talentLevel(talent: number): number {
    return this.allSkillList?.find(([code]) => code === talent)?.[1] ?? 0;
  }

  /** True if the talents that a condition names are learned; the name is an old one. */
  checkSkillIsLock(condition: Json<TalentCondition> | undefined): boolean {
    const [mode, talents = []] = readCell(condition);
    const isLearned = ([code, level]: readonly [number, number]) => this.talentLevel(code) >= level;
    if (!talents.length) return true;
    return mode === RoleSkillUnlockType.And ? talents.every(isLearned) : talents.some(isLearned);
  }

  checkNoticeSkillUpgrade(): boolean {
    return Config.roleSkill().some(({ code }) => {
      const next = Config.roleSkillUpByCode(code).find(({ level }) => level === this.talentLevel(code) + 1);
      return Boolean(next) && this.checkSkillIsLock(next!.condition) && isEnough(readTriples(next!.costs));
    });
  }

  async GetRoleSkillInfo() {
    const reply = await ask('roleSkill', 'GetRoleSkillInfo');
    if (!reply) return undefined;
    this.#updateTalents(reply.info);
    NoticeManager.updateNotice(NT.FASHION);
    return reply;
  }

  async LearnRoleSkill(code: number) {
    const reply = await ask('roleSkill', 'LearnRoleSkill', { code });
    if (!reply) return undefined;
    this.#talentsChanged(reply.info);
    return reply;
  }

  async ResetRoleSkill() {
    const reply = await ask('roleSkill', 'ResetRoleSkill');
    if (!reply) return undefined;
    this.#talentsChanged(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    return reply;
  }

  updateSkillDict(skill: string | undefined): void {
    const levels = readRecord<number>(skill);
    this.allSkillList = Object.entries(levels).map(([code, level]) => [Number(code), level] as const);
  }

  #updateTalents(info: roleSkill.RoleSkillInfo | undefined): void {
    this.updateSkillDict(info?.skill);
    this.skillTreeList = info?.skillTreeList ?? [];
  }

  #talentsChanged(info: roleSkill.RoleSkillInfo | undefined): void {
    this.#updateTalents(info);
    notify(CN.SKILL_UPDATE);
    NoticeManager.updateNotice(NT.FASHION);
  }
}
