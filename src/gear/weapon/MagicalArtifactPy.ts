import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Held } from '../../data/vo/held.ts';
import type { gameDef } from '../../gen/messages.ts';
import { ofKind } from '../companion/CompanionVO.ts';
import { nextStep } from '../companion/ladder.ts';
import { activationCosts, ladderOf, weaponKinds, type WeaponKind } from './growth.ts';
import { MagicalVO } from './MagicalVO.ts';

type Weapon = { uuid: string };

const isOpen = (module: number): boolean => Utils.UnlockMgr.isUnlocked(module);

/** The player's magical weapons: one of each kind at most. One goes with the main team; heroes may wear them too. */
export class MagicalArtifactPy extends BaseProxy {
  static readonly N = 'MagicalArtifactPy';
  readonly allMagicalArtifactByUuid = new Held<gameDef.Magical, MagicalVO>(MagicalVO);
  /** What can be paid for, by the places of the kinds in their order. */
  localNotice: boolean[] = [];

  constructor() {
    super(MagicalArtifactPy.N);
    NoticeManager.registerCB(NT.MAGICAL, this.checkNotice, this);
  }

  getInfoByCode(code: number): MagicalVO | undefined {
    return ofKind(this.allMagicalArtifactByUuid, code);
  }

  updateMagicalDict(magicals: gameDef.Magical | readonly gameDef.Magical[] = []): void {
    this.allMagicalArtifactByUuid.merge([magicals].flat() as gameDef.Magical[]);
  }

  deteleByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.allMagicalArtifactByUuid.delete(uuid);
  }

  checkNotice(): boolean {
    const [canActivate, canRaise] = [isOpen(MODULE.MagicalUpGrade), isOpen(MODULE.MagicalUpSection)];
    this.localNotice = weaponKinds().map(kind =>
      this.getInfoByCode(kind.code)
        ? canRaise && this.#canRaise(kind)
        : canActivate && this.canActivate(kind),
    );
    return this.localNotice.includes(true);
  }

  canActivate(kind: WeaponKind): boolean {
    return GameMVC.backpackPy.checkEnough(activationCosts(kind));
  }

  async GetMagicalInfo(): Promise<void> {
    const reply = await ask('magical', 'GetMagicalInfo');
    if (reply) this.updateMagicalDict(reply.magicalList);
  }

  /** The new weapon has come as a reward. */
  async MagicalActivate(code: number): Promise<void> {
    const reply = await ask('magical', 'MagicalActivate', { code });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    notify(CN.MAGICAL_UPDATE);
  }

  async MagicalUpGrade({ uuid, num }: Weapon & { num: number }): Promise<void> {
    const reply = await ask('magical', 'MagicalUpGrade', { uuid, num });
    if (reply) this.#merge(reply.magical);
  }

  async MagicalUpSection({ uuid }: Weapon) {
    const reply = await ask('magical', 'MagicalUpSection', { uuid });
    if (!reply) return undefined;
    this.updateMagicalDict(reply.magical);
    notify(CN.MAGICAL_UPDATE);
    return reply;
  }

  /** Into the main team, in the place of the one before. */
  async MagicalPutOn({ uuid }: Weapon) {
    const reply = await ask('magical', 'MagicalPutOn', { uuid, pos: 1 });
    if (!reply) return undefined;
    this.#merge(reply.magicalList);
    return reply;
  }

  async MagicalPutDown({ uuid }: Weapon): Promise<void> {
    const reply = await ask('magical', 'MagicalPutDown', { uuid });
    if (reply) this.#merge(reply.magicalList);
  }

  #canRaise(kind: WeaponKind): boolean {
    const weapon = this.getInfoByCode(kind.code)!;
    const ladder = ladderOf(kind);
    const step = ladder.levels[weapon.level + 1] && nextStep(ladder, weapon);
    return step !== undefined && GameMVC.backpackPy.checkEnough(readTriples(step.costs));
  }

  #merge(magicals: gameDef.Magical | readonly gameDef.Magical[] | undefined): void {
    this.updateMagicalDict(magicals);
    notify(CN.MAGICAL_UPDATE);
  }
}
