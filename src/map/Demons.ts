import { notify } from '../app/AppFacade.ts';
import { serverTime } from '../data/calendar.ts';
import { CN } from '../app/CN.ts';
import { fight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { tell } from '../app/tell.ts';
import { EBattleType } from '../data/enums/battle.ts';
import { DemonVO } from '../data/vo/maps.ts';
import type { demon } from '../gen/messages.ts';

/** Demons that players find and fight together. */
export class Demons {
  readonly demonList = new Map<string, DemonVO>();
  playerDemonInfo: demon.SPlayerDemonInfo | undefined;

  async GetPlayerDemonInfo(): Promise<void> {
    const reply = await ask('demon', 'GetPlayerDemonInfo', undefined, { noErrTips: true });
    if (reply) this.updatePlayerDemonInfo(reply.info);
  }

  updatePlayerDemonInfo(info: demon.SPlayerDemonInfo | undefined): void {
    this.playerDemonInfo = info;
    notify(CN.GUAJI_DEMON_UPDATE);
  }

  async GetDemonList(): Promise<void> {
    const reply = await ask('demon', 'GetDemonList', undefined, { noErrTips: true });
    if (!reply) return;
    this.demonList.clear();
    this.updateDemonList(reply.list ?? []);
  }

  /** The player has found it, and doesn't know it yet. */
  isNewFind({ uuid = '', baseInfo }: demon.SDemon): boolean {
    return !this.demonList.has(uuid) && GameMVC.loginPy.isSelf(baseInfo?.playerId);
  }

  updateDemonList(list: readonly demon.SDemon[]): void {
    const now = serverTime();
    for (const message of list) {
      const { uuid = '', leftLife = 0, excapeDt = 0 } = message;
      const held = this.demonList.get(uuid);
      if (!leftLife || excapeDt <= now) this.demonList.delete(uuid);
      else if (held) held.update(message);
      else this.demonList.set(uuid, new DemonVO(message));
    }
    notify(CN.GUAJI_DEMON_UPDATE);
  }

  /** Those that the player may fight: without a challenge left only the own finds. The first to escape comes first. */
  get availableDemons(): DemonVO[] {
    if (!this.playerDemonInfo) return [];
    const now = serverTime();
    return [...this.demonList.values()]
      .filter(({ excapeDt }) => excapeDt > now)
      .filter(({ baseInfo }) => this.playerDemonInfo!.count || GameMVC.loginPy.isSelf(baseInfo.playerId))
      .sort((a, b) => a.excapeDt - b.excapeDt);
  }

  ChallengeDemon(uuid: string): void {
    if (!this.playerDemonInfo) return tell('找不到信息');
    if (!this.playerDemonInfo.count) return tell('挑战次数不足');
    fight(EBattleType.EBattleTypeDemon, 'demon', 'Challenge', { uuid }, ({ cbRet }) => {
      if (cbRet?.info) return this.updatePlayerDemonInfo(cbRet.info);
      // Others may have beaten it meanwhile, or the player has, and the answer came too late.
      void this.GetPlayerDemonInfo();
      void this.GetDemonList();
    });
  }
}
