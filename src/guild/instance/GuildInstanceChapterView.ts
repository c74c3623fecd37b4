import { facade, showing } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { creepsOf } from './stages.ts';

const SCALE = 0.84;

export function BuyGuildFortressCount(): void {
  const { guildInstancePy } = GameMVC;
  const { buyCount, killedId } = guildInstancePy.guildTranscriptInfo;
  if (!Config.getGuildtranscriptConfig()[killedId]) return tell('已全部通关');
  const maxBuyNum = Config.VIPConfig()?.guildTranscriptBuyTimes ?? 0;
  if (buyCount >= maxBuyNum) return tell('您今日可购买次数已达到上限');
  facade().showSubView('CommonMediator', 'BUY_TIMES', {
    moduleId: MODULE.GuildCopy,
    hasBuyNum: buyCount,
    maxBuyNum,
    buyCB: (num: number) => guildInstancePy.BuyChallengeTimes(num),
  });
}

/** The stage that is fought for: who guards it, and what a challenge brings. */
export class GuildInstanceChapterView extends skinned('GuildCopyChallengeSkin', BasePanel)<{ id: number }> {
  #id = 0;

  protected override childrenCreated(): void {
    const { guildInstancePy } = GameMVC;
    this.btn_rank.onTap(showRanking('GUILD_COPY'));
    this.btn_reward.onTap(showRanking('GUILD_COPY', 1));
    this.btn_team.onTap(showing('HeroMediator', 'FORMATION'));
    this.btn_challenge.onTap(() => {
      if (guildInstancePy.guildTranscriptInfo.count <= 0) return BuyGuildFortressCount();
      guildInstancePy.ChallengeGuildFortress({ id: this.#id });
      this.hide();
    });
  }

  override updateView({ id }: { id: number }): void {
    super.updateView();
    this.#id = id;
    const stage = Config.getGuildtranscriptConfig()[id];
    this.frame.title = `第${id}关`;
    showRewards(this.gp_rewards, stage?.challengeRewards, SCALE);
    const creeps = creepsOf(stage).map(([creep]) => ({ code: Config.creepConfig(creep).code }));
    showHeroes(this.gp_creeps, creeps, SCALE, true);
  }
}
