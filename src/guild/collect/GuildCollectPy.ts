import { BaseProxy } from '../../app/BaseProxy.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { GuildCollectInfoVO } from '../../data/vo/guilds.ts';
import type { gameDef, guildCollect } from '../../gen/messages.ts';

interface Answer {
  info?: guildCollect.GuildCollectInfo;
  clientReward?: gameDef.SClientReward;
}

/** Collecting for the guild: a list of tasks for each day. */
export class GuildCollectPy extends BaseProxy {
  static readonly N = 'GuildCollectProxy';

  readonly collectInfoVO = new GuildCollectInfoVO();

  constructor() {
    super(GuildCollectPy.N);
    NoticeManager.registerCB(NT.GUILD_COLLECT, () => this.hasTasksLeft);
  }

  get hasTasksLeft(): boolean {
    return this.collectInfoVO.num < this.collectInfoVO.taskList.length;
  }

  async GetGuildCollectInfo(): Promise<void> {
    if (GameMVC.guildPy.isInGuild()) this.#take(await ask('guildCollect', 'GetGuildCollectInfo'));
  }

  async AcceptGuildCollectTask(id: number): Promise<void> {
    this.#take(await ask('guildCollect', 'AcceptGuildCollectTask', { id }));
  }

  /** When its time has passed, or at once for a price. */
  async FinishGuildCollect(id: number): Promise<void> {
    this.#take(await ask('guildCollect', 'FinishGuildCollect', { id }));
  }

  async CancelGuildCollect(id: number): Promise<void> {
    this.#take(await ask('guildCollect', 'CancelGuildCollect', { id }));
  }

  /** Other tasks in place of those that were not accepted. */
  async RefreshGuildCollect(): Promise<void> {
    this.#take(await ask('guildCollect', 'RefreshGuildCollect'));
  }

  async GetCollectReward(): Promise<void> {
    this.#take(await ask('guildCollect', 'GetCollectReward', { uuid: '' }));
  }

  #take(reply: Answer | undefined): void {
    if (!reply) return;
    if (reply.info) this.collectInfoVO.update(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }
}
