/*
 * Lists the main team and saved teams 1 and 2, to edit them or to choose one for a mode of battle.
 * `updateView` builds three plain rows, and each item reads names, heroes and the current choice
 * from the proxies in `dataChanged`, so a redraw is enough to show a change. Team 0 takes its own
 * branches: its heroes come from `heroPy`, its name cannot be edited, and its taps lead out of the
 * saved teams. Changes go through the proxy or the shared actions, not into the row.
 */
import { facade, showIn } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { arrangeTeam, chooseHero, showHalos } from './actions.ts';
import { changeCompanion, companions } from './companions.ts';
import { TeamCell } from './TeamCell.ts';

/** What the list is opened for. */
const PURPOSE = { EDIT: 1, CHOOSE: 2 } as const;

interface Params {
  type?: number;
  /** The mode of battle that a team is chosen for. */
  moduleId?: number;
}

interface Row {
  /** 0: the main team. */
  teamId: number;
  type: number;
  moduleId: number;
}

const SLOTS = [1, 2, 3, 4, 5, 6];
const show = showIn('HeroMutiTeamMediator');
const close = () => facade().hideSubView('HeroMutiTeamMediator', 'MAIN');

class HeroMutiTeamViewItem extends skinned('HeroMutiTeamViewItem', ItemRenderer)<Row> {
  /**
   * The callbacks read `this.data` when tapped, so the cells can be made once and serve whatever
   * row the item holds by then.
   */
  readonly #heroes = SLOTS.map(slot => new TeamCell('hero', () => this.#tapHero(slot)));
  readonly #companions = companions.map(
    companion => new TeamCell(companion.picture, () => changeCompanion(companion, this.data.teamId)),
  );

  protected override childrenCreated(): void {
    for (const cell of this.#heroes) this.gp_heroes.add(cell);
    for (const cell of this.#companions) this.gp_companions.add(cell);
    this.btn_halo.onTap(() => showHalos(this.data.teamId));
    this.btn_formation.onTap(() => this.#arrange());
    this.btn_operate.onTap(() => (this.data.type === PURPOSE.CHOOSE ? this.#choose() : this.#arrange()));
    this.ed_name.on(Ev.FOCUS_OUT, () => this.#rename());
  }

  protected override dataChanged(): void {
    const { teamId, type } = this.data;
    const { heroMutiTeamPy, heroPy } = GameMVC;
    this.lb_name.visible = !teamId;
    this.ed_name.visible = teamId > 0;
    this.ed_name.text = heroMutiTeamPy.getTeamName(teamId);
    const isChoice = type === PURPOSE.CHOOSE;
    // When choosing, `btn_operate` is taken up by the choice, so arranging needs this second
    // button; when editing, `btn_operate` arranges.
    this.btn_formation.isPresent = isChoice;
    this.btn_operate.label = isChoice ? (this.#isChosen ? '已选择' : '选择') : '布阵';
    // The primary look marks a team that can still be chosen; the chosen one and all rows in
    // editing look secondary.
    this.btn_operate.skinName =
      isChoice && !this.#isChosen ? 'PrimarySmallButtonSkin' : 'SecondarySmallButtonSkin';
    this.#heroes.forEach((cell, index) => {
      // Used for saved teams; the main team has no copies and asks `heroAt` for the same slot
      // number.
      const copy = heroMutiTeamPy.getHeroByPos(teamId, index + 1);
      // A hero may have been spent since it was saved.
      cell.showHero(
        teamId ? (heroPy.allHeroByUuid.get(copy?.originalUuid ?? '') ?? copy) : heroPy.heroAt(index + 1),
      );
    });
    this.#companions.forEach((cell, index) => {
      // The cells were mapped from `companions`, so the same index gives the matching entry.
      const { type: kind, inTeam } = companions[index]!;
      cell.show({ type: kind, uuid: inTeam(teamId) });
    });
  }

  get #isChosen(): boolean {
    // A mode without a stored choice counts as team 0, so the main team then shows as chosen.
    return GameMVC.heroMutiTeamPy.getModuleTeamId(this.data.moduleId) === this.data.teamId;
  }

  #tapHero(slot: number): void {
    const { teamId, type } = this.data;
    // `pos` can differ from the tapped slot, since a new hero goes to the lowest free one.
    const open = (pos: number) => {
      close();
      show('DETAIL', { teamId, pos });
    };
    if (!teamId) {
      // For the main team any slot closes the list; when choosing, the player is also taken to the
      // heroes.
      close();
      if (type === PURPOSE.CHOOSE) MainJumpConfig.jumpTo('HERO');
    } else if (GameMVC.heroMutiTeamPy.getHeroByPos(teamId, slot)) open(slot);
    // Who has closed the list meanwhile stays where they are.
    else chooseHero(teamId, slot, pos => this.stage && open(pos));
  }

  #arrange(): void {
    const { teamId } = this.data;
    if (teamId) arrangeTeam(teamId);
    else facade().showSubView('HeroMediator', 'FORMATION');
  }

  async #choose(): Promise<void> {
    const { teamId, moduleId } = this.data;
    const { heroMutiTeamPy } = GameMVC;
    if (this.#isChosen) return tell('已上阵');
    // The main team skips this check because its heroes are not in the saved list. A team that is
    // missing there counts as empty.
    if (teamId && !heroMutiTeamPy.getTeam(teamId)?.heroList.length) return tell('该阵容没有上阵英雄');
    // The proxy announces the new choice itself, which redraws the list; a failed request brings
    // no message here.
    if (await heroMutiTeamPy.server_ChooseBattleFormationTeam(moduleId, teamId)) tell('选择成功');
  }

  #rename(): void {
    const { teamId } = this.data;
    const { text } = this.ed_name;
    const { heroMutiTeamPy } = GameMVC;
    // Without the constant the length has no limit.
    const most = constant('MaxBattleFormationNameNum') ?? Infinity;
    // Spreading counts code points: an emoji that takes two units in `text.length` counts as one
    // character.
    if ([...text].length > most) return tell(`队伍名称最多${most}个字`);
    // A text equal to the stored name sends no request.
    if (text !== heroMutiTeamPy.getTeam(teamId)?.teamName)
      void heroMutiTeamPy.server_ModifyBattleFormationName(teamId, text);
  }
}

/** The main team and the saved ones: to look after them, or to choose one for a mode of battle. */
export class HeroMutiTeamView extends skinned('HeroMutiTeamView', BasePanel)<Params> {
  #params: Params = {};

  protected override childrenCreated(): void {
    this.btn_help.onTap(() => GameMVC.commonMed.showHelpDialog(MODULE.BattleFormation));
  }

  override updateView(params?: Params): void {
    super.updateView();
    // Merged, so that a redraw without parameters after a change keeps the purpose and the mode;
    // otherwise a list opened for choosing would turn into one for editing.
    this.#params = { ...this.#params, ...params };
    const { type = PURPOSE.EDIT, moduleId = 0 } = this.#params;
    this.list_teams.show(
      HeroMutiTeamViewItem,
      [0, 1, 2].map((teamId): Row => ({ teamId, type, moduleId })),
    );
  }
}
