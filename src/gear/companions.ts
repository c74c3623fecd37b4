import { BaseProxy } from '../app/BaseProxy.ts';
import { Config } from '../data/Config.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { BaseVO } from '../data/vo/BaseVO.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    petPy: PetPy;
    magicalArtifactPy: MagicalArtifactPy;
  }
}

/** Keeps the fields of its message as they come. */
class CompanionVO<
  Message extends { uuid?: string; code?: number; level?: number; pos?: number },
> extends BaseVO<Message> {
  uuid = '';
  code = 0;
  level = 0;
  pos = 0;

  constructor(message: Message) {
    super();
    this.update(message);
  }

  override update(message: Message): void {
    super.update(message);
    Object.assign(this, message);
  }
}

export class PetVO extends CompanionVO<gameDef.Pet> {
  readonly entityType = EEntityType.EEntityTypePet;

  get config() {
    return Config.allPetConfig()[this.code];
  }
}

export class MagicalVO extends CompanionVO<gameDef.Magical> {
  readonly entityType = EEntityType.EEntityTypeMagical;

  get config() {
    return Config.allMagicalConfig()[this.code];
  }
}

export class PetPy extends BaseProxy {
  static readonly N = 'PetProxy';
  readonly allPetByUuid = new Held<gameDef.Pet, PetVO>(PetVO);

  constructor() {
    super(PetPy.N);
  }

  updatePetDict(pets: readonly gameDef.Pet[]): void {
    this.allPetByUuid.merge(pets);
  }

  /** Into the main team, in the place of the one before. */
  async PetPutOn({ uuid }: { uuid: string }, done?: () => void): Promise<void> {
    const reply = await this.ask('pet', 'PutOnPet', { uuid, pos: 1 });
    if (!reply) return;
    this.updatePetDict(reply.petList);
    done?.();
  }
}

export class MagicalArtifactPy extends BaseProxy {
  static readonly N = 'MagicalArtifactProxy';
  readonly allMagicalArtifactByUuid = new Held<gameDef.Magical, MagicalVO>(MagicalVO);

  constructor() {
    super(MagicalArtifactPy.N);
  }

  updateMagicalDict(magicals: readonly gameDef.Magical[]): void {
    this.allMagicalArtifactByUuid.merge(magicals);
  }

  /** Into the main team, in the place of the one before. */
  async MagicalPutOn({ uuid }: { uuid: string }, done?: () => void): Promise<void> {
    const reply = await this.ask('magical', 'MagicalPutOn', { uuid, pos: 1 });
    if (!reply) return;
    this.updateMagicalDict(reply.magicalList);
    done?.();
  }

  deteleByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.allMagicalArtifactByUuid.delete(uuid);
  }
}
