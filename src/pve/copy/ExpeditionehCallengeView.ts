import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';

interface Params {
  /** Of the section. */
  id: number;
  /** It is the next one; else it lies behind the player. */
  cu: boolean;
}

const CELL = 0.8;

/** Whose team stands in a section of the expedition. */
export class ExpeditionehCallengeView extends skinned('HearExpeditionChallengeSkin', BasePanel)<Params> {
  #section: Partial<Params> = {};

  protected override childrenCreated(): void {
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.challge_bnt.onTap(() => {
      this.hide();
      GameMVC.copyEntrancePy.ChallengeExpedtion();
    });
  }

  override updateView(section = this.#section): void {
    super.updateView();
    this.#section = section;
    const { copyEntrancePy } = GameMVC;
    const { sectionId = 0, expeditionInfo } = copyEntrancePy;
    const { id = sectionId + 1, cu = true } = section;
    const opponent = cu ? expeditionInfo.opponentInfo : copyEntrancePy.getrewardInfo(id);
    // Each day the march begins again, against others.
    if (cu ? id !== sectionId + 1 : !opponent) return this.hide();
    this.state = cu ? 'can' : 'no';
    this.frame.title = `第${id}关`;
    showRewards(this.gp_reward_show, Config.expedition()[id]?.rewards, CELL);
    UIActionManager.setAbsGrey(this.gp_enermy, !cu);
    const { baseInfo, heroList = [] } = opponent ?? {};
    this.headName.text = baseInfo?.name;
    this.severId.text = `S${baseInfo?.serverId ?? 0}`;
    this.cu_playerHead.updateData({ vo: baseInfo });
    this.cfc_fightcap.update(baseInfo?.fightCap);
    showHeroes(this.gp_enermy, heroList, CELL, true);
  }
}
