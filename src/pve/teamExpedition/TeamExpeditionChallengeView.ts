import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { titleOf } from './sections.ts';

const CELL = 0.8;
const SLOTS = [1, 2, 3, 4, 5, 6] as const;

/** Who guards a section, and what it brings. */
export class TeamExpeditionChallengeView extends skinned('TeamExpeditionChallengeSkin', BasePanel)<{
  config: Row<'t_team_expedition'>;
}> {
  curSectionId = 0;

  protected override childrenCreated(): void {
    this.btn_challenge.onTap(() => {
      const { teamExpePy } = GameMVC;
      if (teamExpePy.isInTeam() && !teamExpePy.amILeader()) tell('只有队长可发起挑战');
      else teamExpePy.Challenge(this.curSectionId);
      this.hide();
    });
    this.btn_join.onTap(() => {
      this.hide();
      facade().showSubView('TeamExpeMediator', 'JIJIE_CENTER');
    });
  }

  override updateView({ config }: { config: Row<'t_team_expedition'> }): void {
    super.updateView();
    const { teamExpePy } = GameMVC;
    this.curSectionId = config.id;
    this.frame.title = titleOf(config.id) ?? '';
    this.img_cleared.visible = (teamExpePy.info?.sectionId ?? 0) >= config.id;
    this.btn_join.isPresent = !teamExpePy.isInTeam();
    if (teamExpePy.isInTeam()) this.btn_challenge.label = '挑战';
    showRewards(this.gp_rewards, config.rewards, CELL);
    const creeps = SLOTS.map(slot => readCell(config[`creep${slot}`])[0] ?? 0);
    showHeroes(this.gp_enemies, creeps.filter(Boolean), CELL);
  }
}
