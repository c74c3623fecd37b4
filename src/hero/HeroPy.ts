import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { HeroVO } from '../data/vo/gear.ts';
import type { gameDef, hero } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    heroPy: HeroPy;
  }
}

/** The player's heroes and the main team. */
export class HeroPy extends BaseProxy {
  static readonly N = 'HeroProxy';

  readonly allHeroByUuid = new Map<string, HeroVO>();
  /** The main team both ways: slot to hero, and hero to slot. */
  readonly heroUuid22Pos = new Map<string | number, string | number>();
  /** Every kind of hero that the player has ever owned. */
  readonly heroHistoryInfo = new Map<number, hero.HeroHistoryInfo>();
  HeroHistoryListlength = 0;

  constructor() {
    super(HeroPy.N);
  }

  get allHeroNum(): number {
    return this.allHeroByUuid.size;
  }

  async GetHeroInfo(): Promise<void> {
    const reply = await this.ask('hero', 'GetHeroInfo');
    if (!reply) return;
    this.updateHeroDict(reply.heroList);
    this.HeroHistoryListlength = reply.historyList.length;
    this.updateHeroHistoryInfo(reply.historyList);
  }

  updateHeroDict(heroes: gameDef.Hero | readonly gameDef.Hero[]): void {
    for (const message of [heroes].flat() as gameDef.Hero[]) {
      const uuid = message.uuid ?? '';
      const held = this.allHeroByUuid.get(uuid);
      if (held) held.update(message);
      else this.allHeroByUuid.set(uuid, new HeroVO(message));
      this.#stand(uuid, message.pos ?? 0);
    }
    this.sendNotification(CN.BACKPACK_UPDATE);
  }

  deteleByUuids(uuids: readonly string[]): void {
    for (const uuid of uuids) this.allHeroByUuid.delete(uuid);
  }

  updateHeroHistoryInfo(records: readonly hero.HeroHistoryInfo[]): void {
    for (const record of records) this.heroHistoryInfo.set(record.code ?? 0, record);
  }

  /** The hero in a slot of the main team. */
  heroAt(slot: number): HeroVO | undefined {
    return this.allHeroByUuid.get(String(this.heroUuid22Pos.get(slot)));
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
