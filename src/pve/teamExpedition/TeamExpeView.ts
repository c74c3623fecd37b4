import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { FadeRiskEventType } from '../../data/display/map.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { EventVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { tileIn, type Tile } from '../../map/engine/terrain.ts';
import { TileMap } from '../../map/engine/TileMap.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import './SectionPoint.ts';
import type { SectionLook } from './SectionPoint.ts';
import { TeamGate } from './TeamGate.ts';

const moduleId = MODULE.TeamExpedition;
/** Channels that want less to move. */
const CLEARED = 'maoxian_txt_ytg_png';
const NEXT = '_guaji_m_json.mx_img_jian3';

/**
 * The land of a chapter, its sections as opponents who stand there. Who leads walks where they like; the others
 * follow them, also into another chapter.
 */
export class TeamExpeView extends skinned('TeamExpeViewSkin', BaseFull) {
  curChapterId: number | undefined;
  #map!: TileMap;
  /** By section. */
  readonly #points = new Map<number, EventVO>();

  protected override childrenCreated(): void {
    const { mainPy, teamExpePy } = GameMVC;
    this.#map = new TileMap({
      source: moduleId,
      view: this.cu_mls,
      miniMap: Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange) ? undefined : this.gp_mini_map,
      onTouchTap: ({ x, y }) => void mainPy.SyncCoordinateInfo(x, y, this.curChapterId, moduleId),
    });
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_help, showHelp(moduleId)],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeTeamExpedition })],
      [this.btn_rank, showRanking('TEAM_COPY')],
      [this.btn_reward, showRanking('TEAMCOPY')],
      [this.btn_gate, () => this.openGate()],
      [
        this.btn_team,
        () =>
          facade().showSubView('TeamExpeMediator', teamExpePy.isInTeam() ? 'JIJIE_MY_TEAM' : 'JIJIE_CENTER'),
      ],
      [this.btn_mutiTeam, () => showSavedTeams(moduleId)],
      [this.gp_follow, () => tell('只有队长可以操作')],
    ] as const)
      part.onTap(act);
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.isUnlocked(MODULE.BattleFormation);
    const { TEAM_EXPE_REWARD, TEAM_EXPE_APPLY_CENTER } = NT;
    NoticeManager.addNoticeListener(TEAM_EXPE_REWARD, this.btn_reward.childAt(0), this, BTN_ICON_NOTICE_POS);
    NoticeManager.addNoticeListener(
      TEAM_EXPE_APPLY_CENTER,
      this.btn_team.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    void this.fetchExpeInfo();
  }

  override onDestroy(): void {
    this.#map.reset();
  }

  /** Where the team stood last; who begins finds the chapter of their next section. */
  async fetchExpeInfo(): Promise<void> {
    await GameMVC.teamExpePy.GetTeamExpeditionInfo();
    await GameMVC.mainPy.GetCoordinateInfo(moduleId);
    if (!this.stage) return;
    void this.jumpToChatper(this.#firstChapter);
    this.updateCoordInfo();
  }

  /** Draws a chapter. A chosen one is drawn when the server lets the team go there: only its leader decides. */
  async jumpToChatper(chapterId: number, isDrawn = true): Promise<void> {
    if (chapterId === this.curChapterId) return;
    if (isDrawn) return this.#draw(chapterId);
    const { x, y } = tileIn(Config.teamExpeditionChatper()[chapterId]?.initLocation ?? '[]');
    const isThere = await GameMVC.mainPy.SyncCoordinateInfo(x, y, chapterId, moduleId);
    if (isThere && this.stage) void this.jumpToChatper(chapterId);
  }

  openGate(): void {
    const closeCB = (chapterId: unknown) => {
      if (chapterId && this.stage) void this.jumpToChatper(Number(chapterId), false);
    };
    PopUpManager.addPopUp({ obj: new TeamGate(this.curChapterId ?? this.#firstChapter), closeCB });
  }

  override updateView(): void {
    super.updateView();
    const { info } = GameMVC.teamExpePy;
    if (!info) return;
    const most = constant('MaxTeamExpeditionHelpRewardTime') ?? 0;
    this.blb_count.text = `${most - info.helpTime}/${most}`;
    this.updateMap();
  }

  /** Everybody sees what they have cleared themselves, and the next one. */
  updateMap(): void {
    const { teamExpePy } = GameMVC;
    const { info } = teamExpePy;
    if (!info || !this.curChapterId) return;
    const next = info.sectionId + 1;
    // Who has left a team may still be told what it was formed for.
    const furthest = (teamExpePy.isInTeam() && info.teamInfo.sectionId) || Infinity;
    const points = Config.getTeamExpeditionDetailByChapter(this.curChapterId)
      .filter(({ id }) => id <= next)
      .map(section => {
        const { id, type, sectionLocation } = section;
        const point = this.#points.get(id) ?? new EventVO();
        this.#points.set(id, point);
        point.update({
          fadeType: type === 1 ? FadeRiskEventType.Creep : FadeRiskEventType.Boss,
          position: tileIn(sectionLocation),
          config: section,
          hudongAction: {
            showSign: id < next ? CLEARED : NEXT,
            needGray: id > furthest,
          } satisfies SectionLook,
        });
        return point;
      });
    this.#map.updateLayerEvent(points);
  }

  /** Who leads the way is told with the team's place. */
  updateTeamInfo(): void {
    this.updateMap();
    const [known, team] = [this.#place?.team, GameMVC.teamExpePy.team];
    if (known && (known.leader !== team.leader || known.members.length !== team.members.length))
      void GameMVC.mainPy.GetCoordinateInfo(moduleId);
  }

  /** The team has moved. */
  updateCoordInfo(): void {
    const place = this.#place;
    if (!place) return;
    const { x, y, z, amILeader, isDirty, team } = place;
    this.gp_follow.visible = !amILeader;
    // A leader who never came here stands nowhere.
    if (z) {
      if (!amILeader && isDirty) void this.jumpToChatper(z);
      else if (!amILeader) this.#map.handleTouchTap({ x, y });
      this.#showPlace(place);
    }
    this.#map.updateFollowers(team.members);
    // Who leaves a team stays in the chapter of its leader, wherever they stood before.
    place.isDirty = z !== this.curChapterId;
  }

  get #place() {
    return GameMVC.mainPy.getMyCoordinateInfo(moduleId);
  }

  get #firstChapter(): number {
    const next = Config.teamExpedition()[(GameMVC.teamExpePy.info?.sectionId ?? 0) + 1];
    return this.#place?.z || (next?.chapterId ?? 1);
  }

  #showPlace({ x, y }: Tile): void {
    this.lb_place.text = `X:${x} Y:${y}`;
  }

  #draw(chapterId: number): void {
    const chapters = Config.teamExpeditionChatper();
    if (!chapters[chapterId]) console.warn('组队副本跳转失败', chapterId);
    const { id, name, tiled, theme, w, h, initLocation } = chapters[chapterId] ?? chapters[1]!;
    const start = tileIn(initLocation);
    this.#map.update({ tiled, theme, w, h, start });
    this.curChapterId = id;
    this.lb_chapter.text = name;
    this.#showPlace(start);
    if (this.#place?.z === id) this.#map.placeMe(this.#place);
    this.updateMap();
  }
}
