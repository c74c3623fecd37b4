import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { gameDef } from '../../gen/messages.ts';
import { PlayerHeadFactory } from '../../ui/heads/heads.ts';
import { CommonJiJieMyTeamApplyPanel } from '../../ui/jijie/applications.ts';
import { CommonJiJieCenterPanel } from '../../ui/jijie/hall.ts';
import { CommonJiJieMyTeamPanel, CommonJiJieMyTeamPanelRender } from '../../ui/jijie/ownTeam.ts';
import { TEAM_SIZE } from '../../ui/jijie/teams.ts';
import { winnerOf } from './MatchDay.ts';
import { show, showDuels } from './records.ts';

const S = TeamArenaStatus;
/** Phases in which the members may change places. */
const ADJUSTING: readonly TeamArenaStatus[] = [S.Adjust, S.MatchAdjust, S.Enroll, S.Wait];
const INVITATION = 28;

export class BattleZoneArenaJiJieCenterPanel extends CommonJiJieCenterPanel {
  protected override readonly store = GameMVC.battleZoneArenaPy;

  protected override onShowMyTeam(): void {
    show('JIJIE_MY_TEAM', {});
  }
}

class BattleZoneArenaJiJieMyTeamApplyPanel extends CommonJiJieMyTeamApplyPanel {
  protected override readonly store = GameMVC.battleZoneArenaPy;

  protected override onFetch(): Promise<void> {
    return this.store.GetApplyRecord();
  }

  protected override onViewRemove(): void {
    NoticeManager.updateNotice(NT.TEAM_ARENA_APPLY);
  }
}

export class BattleZoneArenaJiJieMyTeamPanel extends CommonJiJieMyTeamPanel {
  protected override readonly store = GameMVC.battleZoneArenaPy;
  protected override readonly Applications = BattleZoneArenaJiJieMyTeamApplyPanel;

  protected override canKick(): boolean {
    return this.store.team.members.length !== TEAM_SIZE;
  }

  protected override onViewCreated(): void {
    NoticeManager.addNoticeListenerAtParent(NT.TEAM_ARENA_APPLY, this.btn_apply, this, {
      percentX: 0.8,
      percentY: 0,
    });
  }

  protected override onShowCenter(): void {
    show('JIJIE_CENTER', {});
  }

  protected override inviteCallback(): void {
    GameMVC.friendMed.inviteFriends({
      moduleId: MODULE.TeamArena,
      words: INVITATION,
      link: '<<点击入队',
      id: this.store.team.id,
    });
  }

  override changeOrderAbove(slot: CommonJiJieMyTeamPanelRender): void {
    if (ADJUSTING.includes(this.store.getTeamArenaStatus())) super.changeOrderAbove(slot);
    else tell('锁定时间不可调整');
  }

  /** Only the enrolment lets members come and go, and a full team stays together. */
  override updateView(): void {
    super.updateView();
    const { store } = this;
    const size = store.team.members.length;
    const isOpen = store.getTeamArenaStatus() === S.Enroll;
    this.btn_apply.enabled = isOpen && store.amILeader() && size < TEAM_SIZE;
    this.btn_disband.enabled = isOpen && size < TEAM_SIZE;
    this.btn_switch.enabled = isOpen && store.amILeader() && size > 1;
    NoticeManager.updateNotice(NT.TEAM_ARENA_APPLY);
  }
}

interface Team {
  name?: string;
  members: readonly gameDef.TeamMember[];
}

const powerOf = ({ members }: Team): number =>
  members.reduce((sum, { baseInfo }) => sum + (baseInfo?.fightCap ?? 0), 0);

/** Any team, with the heroes of its members. */
export class BattleZoneArenaTeamInfoPanel extends skinned('TeamArenaTeamInfoSkin', BasePanel)<{
  team: Team;
}> {
  override updateView({ team }: { team: Team }): void {
    super.updateView();
    this.frame.title = team.name ?? '';
    this.fightCap.update(powerOf(team));
    this.gp_members.removeAll();
    for (const [index, { baseInfo = {} }] of team.members.entries()) {
      const row = this.gp_members.add(new CommonJiJieMyTeamPanelRender(index));
      row.update({ baseInfo, isLeader: false });
    }
  }
}

/** Reminds of the enrolment while it runs. */
export class BattleZoneEnrollPanel extends skinned('BattleZoneEnrollSkin', BasePanel) {
  /** In server seconds. */
  readonly #endDt: number;

  constructor(seconds: number) {
    super();
    this.#endDt = serverTime() + seconds;
  }

  protected override childrenCreated(): void {
    this.btn_enroll.onTap(() => {
      this.hide();
      MainJumpConfig.jumpTo(MODULE.TeamArena);
    });
    this.repeat(1000, () => this.#showTime());
    this.#showTime();
  }

  #showTime(): void {
    const left = this.#endDt - serverTime();
    this.blb_time.text = Utils.TimerManager.getFormatBySecond1(Math.max(0, left));
    if (left <= 0) this.hide();
  }
}

interface RecordRow {
  record: gameDef.TeamBattleRecord;
  /** The team whose records are listed. */
  id: number;
  index: number;
}

class TeamRecord extends skinned('TeamArenaRecordSkin', ItemRenderer)<RecordRow> {
  protected override childrenCreated(): void {
    this.btn_review.onTap(() => showDuels(this.data.record));
  }

  protected override dataChanged(): void {
    const { record, id, index } = this.data;
    const isChallenger = record.challengerTeamId === id;
    const teams = isChallenger ? [record.challengerTeam, record.team] : [record.team, record.challengerTeam];
    const hasWon = winnerOf(record) === id;
    this.lb_index.text = `第${index}场`;
    this.outcome_1.isWon = hasWon;
    this.outcome_2.isWon = !hasWon;
    for (const side of [1, 2] as const) {
      const team = teams[side - 1] ?? { members: [] };
      this[`lb_name_${side}`].text = team.name;
      this[`fightCap_${side}`].update(powerOf(team));
      const heads = this[`gp_heads_${side}`];
      heads.removeAll();
      for (const { baseInfo = {} } of team.members) {
        const { playerId } = baseInfo;
        const tapEvent = GameMVC.loginPy.isSelf(playerId)
          ? undefined
          : () => facade().showSubView('FriendMediator', 'INFO', { playerId });
        const head = PlayerHeadFactory.create({ vo: baseInfo, ignoreLevel: true, tapEvent });
        heads.add(Object.assign(head, { scaleX: 0.6, scaleY: 0.6 }));
      }
    }
  }
}

/** The battles of one team. */
export class BattleZoneArenaTeamRecordPanel extends skinned('TeamArenaRecordsSkin', BasePanel)<{
  records: gameDef.TeamBattleRecord[];
  id: number;
}> {
  override updateView({ records, id }: { records: gameDef.TeamBattleRecord[]; id: number }): void {
    super.updateView();
    this.gp_empty.visible = !records.length;
    this.list_records.show(
      TeamRecord,
      records.map((record, index): RecordRow => ({
        record,
        id,
        index: index + 1,
      })),
    );
  }
}
