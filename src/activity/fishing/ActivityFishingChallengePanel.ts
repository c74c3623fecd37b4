import { BasePanel } from '../../app/BaseFull.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { FishingActivityOper } from '../../data/enums/activity.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { activity } from '../../gen/messages.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { code, itemOfFish, type PondContent } from './pond.ts';

interface Params {
  info: activity.FishingGetEnemyInfoR;
  content: PondContent;
}

/** A rival before the fight for their fish. */
export class ActivityFishingChallengePanel extends skinned(
  'ActivityFishingChallengeSkin',
  BasePanel,
)<Params> {
  #target = 0;

  protected override childrenCreated(): void {
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.challge_join.onTap(() => {
      const { events } = GameMVC.activityPy;
      events.FishingChallenge({ code, type: FishingActivityOper.Snatch, target: this.#target });
      this.hide();
    });
  }

  override updateView({ info: { baseInfo, heros, fishes }, content }: Params): void {
    super.updateView();
    this.#target = baseInfo?.playerId ?? 0;
    this.lb_name.text = baseInfo?.name;
    this.severId.text = `S${baseInfo?.serverId ?? 0}`;
    this.cfc_fightcap.update(baseInfo?.fightCap);
    this.cu_ph.updateData({ vo: baseInfo });
    const caught = fishes.map(({ code, num }) => ({ code: itemOfFish(content, code), num }));
    showRewards(
      this.gp_reward_show,
      caught.filter(({ code }) => code),
      0.7,
    );
    showHeroes(this.gp_enermy, heros, 0.6);
  }
}
