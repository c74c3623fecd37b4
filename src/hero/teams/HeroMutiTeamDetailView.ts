/*
 * Shows one hero of a saved team in detail, with a row of six slots above the choice of hero and a
 * tab for each page. `teamId` and `#pos` are the whole selection, and `hero` is looked up from
 * them at each read, so a copy that the proxy has replaced is picked up by the next redraw. Taps
 * on slots lead to `updateView`, which draws slots, weapon and figure and ends in `#showPage`.
 * Changing tabs runs `#showPage` alone.
 */
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { HeroMainView_HeroListItem } from '../../ui/heroes/cells.ts';
import type { SkillItem } from '../../ui/models/skills.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import '../screens/HeroFigure.ts';
import type { HeroPage, Viewer } from '../screens/HeroPage.ts';
import { InfoPage } from '../screens/InfoPage.ts';
import { addSideButton, drawWeapon } from '../screens/sideButtons.ts';
import { arrangeTeam, chooseHero, showHalos } from './actions.ts';
import { TeamThingPage } from './TeamThingPage.ts';

const SLOTS = [1, 2, 3, 4, 5, 6];
const PITCH = 98;
const [FROM_LEFT, FROM_RIGHT, FROM_ABOVE] = [3, 4, 5];

const tab = (label: string, icon: string) => ({
  label,
  up: `_btn_yq_m_json.common_yeqian_${icon}_0`,
  down: `_btn_yq_m_json.common_yeqian_${icon}_1`,
});

interface Params {
  teamId?: number;
  pos?: number;
}

/** The heroes of a saved team, one at a time, as they stand in it. */
export class HeroMutiTeamDetailView
  extends skinned('HeroMutiTeamDetailView', BaseFull)<Params>
  implements Viewer
{
  teamId = 1;
  #pos = 1;
  #pages: readonly HeroPage[] = [];
  readonly #slots = SLOTS.map(() => new HeroMainView_HeroListItem());

  /**
   * Undefined for an empty slot or a team that is not loaded, despite the type; readers here test
   * it or use `hero?.`.
   */
  get hero(): HeroVO {
    return GameMVC.heroMutiTeamPy.getHeroByPos(this.teamId, this.#pos)!;
  }

  protected override childrenCreated(): void {
    this.#slots.forEach((cell, index) => {
      this.gp_heroList.add(Object.assign(cell, { x: index * PITCH, touchChildren: false }));
      cell.onTap(() => this.#tapSlot(index + 1));
    });
    // The order must match that of the tabs below, since `#showPage` compares the index of a page
    // with `selectedIndex`.
    this.#pages = [new TeamThingPage(this), new InfoPage(this)];
    for (const page of this.#pages) this.gp_page.add(page);
    this.tabs.dataProvider = [tab('装备', 'zhuangbei'), tab('信息', 'shengji')];
    this.tabs.onItemTap(() => {
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      this.#showPage();
    });
    // The callbacks read `teamId` and `#pos` when tapped, so the buttons follow the selection
    // without being made anew.
    addSideButton(this.gp_right, '布阵', 'buzhen', () => arrangeTeam(this.teamId));
    addSideButton(this.gp_right, '光环', 'guanghuan', () => showHalos(this.teamId));
    addSideButton(this.gp_right, '换阵', 'huanzhen', () => chooseHero(this.teamId, this.#pos));
    addSideButton(this.gp_left, '神 器', 'shenqi', () => this.#chooseWeapon());
    this.#enter();
  }

  override updateView({ teamId, pos }: Params = {}): void {
    super.updateView();
    // What is left out stays as it was: `{ pos: 4 }` keeps the team, and a call without parameters
    // redraws the same hero.
    this.teamId = teamId ?? this.teamId;
    this.#pos = pos ?? this.#pos;
    const { heroPy, heroMutiTeamPy } = GameMVC;
    this.#slots.forEach((cell, index) => {
      const copy = heroMutiTeamPy.getHeroByPos(this.teamId, index + 1);
      // The cell shows the player's own hero behind the copy. If that hero is gone, `info` is
      // undefined although the copy still stands in the team.
      const info = heroPy.allHeroByUuid.get(copy?.originalUuid ?? '');
      const unlock = Utils.UnlockMgr.checkPass(index + 1, false);
      cell.updateItem({ uuid: info?.uuid, unlock, info });
      cell.img_chosen.visible = index + 1 === this.#pos;
    });
    this.lb_title.text = heroMutiTeamPy.getTeamName(this.teamId);
    const { hero } = this;
    // `getHeroOriginalUuid` turns the uuid of a copy into that of the player's hero and leaves
    // other uuids alone, so a bearer named either way matches. For an empty slot the right side is
    // undefined and no weapon is found.
    const weapon = heroMutiTeamPy
      .getTeam(this.teamId)
      ?.magicalList.find(
        ({ heroUuid = '' }) => heroMutiTeamPy.getHeroOriginalUuid(heroUuid) === hero?.originalUuid,
      );
    drawWeapon(this.gp_left, weapon?.code);
    // The figure is drawn from the copy, but its skin comes from the player's own hero.
    this.figure.show(hero, heroPy.allHeroByUuid.get(hero?.originalUuid ?? '')?.dermaCode);
    this.#showPage();
  }

  describe(item: SkillItem, about: () => { code?: number | undefined; tips?: string | undefined }): void {
    describeWhilePressed(item, this.skill_panel, () => ({ ...about(), heroVo: this.hero }));
  }

  #showPage(): void {
    this.#pages.forEach(
      (page, index) => (page.visible = Boolean(this.hero) && index === this.tabs.selectedIndex),
    );
    // A hidden page is not updated; it catches up when its tab is tapped, because that runs this
    // method again.
    if (this.hero) this.#pages[this.tabs.selectedIndex]?.update();
  }

  #tapSlot(pos: number): void {
    // The callback's `slot` is used instead of `pos` because the proxy puts a new hero into the
    // lowest free slot: with 1 and 2 taken, a tap on 5 fills 3.
    if (GameMVC.heroMutiTeamPy.getHeroByPos(this.teamId, pos)) this.updateView({ pos });
    else chooseHero(this.teamId, pos, slot => this.updateView({ pos: slot }));
  }

  #chooseWeapon(): void {
    const { hero, teamId } = this;
    if (!hero) return;
    const Panel = classByName('MutilTeamMagicPutOnPanel');
    // This is the uuid of the copy; the proxy's changes accept it as well as the player's own.
    PopUpManager.addPopUp({ obj: new Panel({ heroUuid: hero.uuid, teamId }) });
  }

  /** On the next frame, when everything has its place. */
  #enter(): void {
    clock.nextFrame(() => {
      // The view may have been closed before the frame came.
      if (!this.stage) return;
      UIActionManager.playUIAction(this.gp_right, FROM_RIGHT);
      UIActionManager.playUIAction(this.gp_left, FROM_LEFT);
      UIActionManager.playUIAction(this.gp_heroList, FROM_ABOVE);
    });
  }
}
