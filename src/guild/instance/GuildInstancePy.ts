import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { fight } from '../../app/fight.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import type { guildTranscript } from '../../gen/messages.ts';

/** Who has done how much damage to a stage, the most first, and what its creeps have left. */
type StageDetail = guildTranscript.GuildTranscriptBossInfo;

const UNKNOWN: StageDetail = { killInfo: [], bossLifeInfo: [] };

/** The stages that a guild clears together, one after the other. */
export class GuildInstancePy extends BaseProxy {
  static readonly N = 'GuildInstanceProxy';

  readonly guildTranscriptInfo = {
    /** The stage that is fought for now. */
    killedId: 1,
    /** Challenges left. */
    count: 0,
    /** Challenges bought today. */
    buyCount: 0,
  };
  guildTranscriptBossInfo = UNKNOWN;
  /** Of the stage whose leaderboard is looked at. */
  upGuildTranscriptBossInfo = UNKNOWN;

  constructor() {
    super(GuildInstancePy.N);
    NoticeManager.registerCB(NT.GUILD_INSTANCE, () => {
      const { killedId, count } = this.guildTranscriptInfo;
      return Config.getGuildtranscriptConfig()[killedId]?.zoneBossUnlock === 0 && count > 0;
    });
  }

  update(info?: guildTranscript.GuildTranscriptInfo, bossInfo?: StageDetail): void {
    if (info) {
      const { killedId = 0, num = 0, purchasedNum = 0 } = info;
      // What is known is of the stage before.
      if (this.guildTranscriptInfo.killedId !== killedId + 1) this.guildTranscriptBossInfo = UNKNOWN;
      Object.assign(this.guildTranscriptInfo, { killedId: killedId + 1, count: num, buyCount: purchasedNum });
    }
    const current = this.guildTranscriptInfo.killedId;
    // A victory may still tell of the stage that it has cleared.
    if (bossInfo && (bossInfo.sectionId || current) === current) this.guildTranscriptBossInfo = bossInfo;
    NoticeManager.updateNotice(NT.GUILD_INSTANCE);
    notify(CN.GUILD_INSTANCE_UPDATE);
  }

  async GetGuildFortressInfo(): Promise<void> {
    const reply = await ask('guildTranscript', 'GetGuildTranscriptInfo', {}, { noErrTips: true });
    if (!reply) return;
    this.update(reply.info);
    const { killedId } = this.guildTranscriptInfo;
    // After the last stage there is none.
    if (Config.getGuildtranscriptConfig()[killedId]) void this.GetGuildBossInfo(killedId);
  }

  async GetGuildBossInfo(id: number): Promise<void> {
    const reply = await ask('guildTranscript', 'GetGuildTranscriptDetailInfo', { id });
    if (reply) this.update(undefined, reply.bossInfo);
  }

  /** False if it is not known. */
  async upGetGuildBossInfo(id: number): Promise<boolean> {
    const reply = await ask('guildTranscript', 'GetGuildTranscriptDetailInfo', { id });
    if (reply) this.upGuildTranscriptBossInfo = reply.bossInfo ?? UNKNOWN;
    return Boolean(reply);
  }

  async BuyChallengeTimes(num: number): Promise<void> {
    const reply = await ask('guildTranscript', 'PurchaseChallengeTime', { num });
    if (!reply) return;
    tell(`成功购买${num}次`);
    this.update(reply.info);
  }

  ChallengeGuildFortress(params: { id: number }): void {
    fight(
      EBattleType.EBattleTypeGuildTranscript,
      'guildTranscript',
      'ChallengeGuildTranscript',
      params,
      () => void this.GetGuildFortressInfo(),
    );
  }
}
