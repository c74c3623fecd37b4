import { notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Component } from '../../engine/ui/Component.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { Brackets } from './Brackets.ts';
import { Enrolment } from './Enrolment.ts';
import { MatchBoard } from './MatchBoard.ts';
import { hasFought, winnerOf } from './MatchDay.ts';
import { show, showRecords } from './records.ts';

const S = TeamArenaStatus;
const POLL = 10_000;

/** What a phase shows below the own team. */
interface Content extends Component {
  update(status: TeamArenaStatus): void;
  /** Runs every second. */
  tick?(): void;
  /** The server may need a while for them after the battles have begun. */
  askForResults?(): void;
}

const phases: Partial<Record<TeamArenaStatus, readonly [name: string, Content: new () => Content]>> = {
  [S.Enroll]: ['邀请队员、调整队伍', Enrolment],
  [S.Wait]: ['调整队伍', Enrolment],
  [S.MatchAdjust]: ['调整队伍', MatchBoard],
  [S.MatchWaitBattle]: ['等待战斗', MatchBoard],
  [S.MatchBattle]: ['战斗结束，耐心等待', MatchBoard],
  [S.Adjust]: ['调整队伍', Brackets],
  [S.WaitBattle]: ['等待战斗', Brackets],
  [S.Battle]: ['战斗结束，耐心等待', Brackets],
};

/** The arena of teams, as its calendar has it. */
export class BattleZoneArenaView extends skinned('BattleZoneArenaViewSkin', BaseFull) {
  #status: TeamArenaStatus = S.NotOpen;
  #content: Content | undefined;

  protected override childrenCreated(): void {
    const { battleZoneArenaPy, loginPy } = GameMVC;
    const scope = loginPy.loginGameVO.singleSign ? '_SINGLE' : '';
    const rankings = (kind: 'RANK' | 'REWARD') => showRanking(`TEAM_ARENA_${kind}${scope}`);
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_help, showHelp(MODULE.TeamArena)],
      [this.btn_rank, rankings('RANK')],
      [this.btn_reward, rankings('REWARD')],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeArena })],
      [this.btn_myRecord, () => void showRecords(battleZoneArenaPy.team.id)],
      [
        this.btn_zudui,
        () => {
          if (battleZoneArenaPy.isInTeam()) show('JIJIE_MY_TEAM', {});
          else if (this.#status === S.Enroll) show('JIJIE_CENTER', {});
          else tell('当前无法进行组队');
        },
      ],
    ] as const)
      part.onTap(act);
    const { TEAM_ARENA_APPLY_CENTER } = NT;
    NoticeManager.addNoticeListener(
      TEAM_ARENA_APPLY_CENTER,
      this.btn_zudui.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    this.repeat(1000, () => this.#tick());
    this.repeat(POLL, () => this.#content?.askForResults?.());
  }

  override updateView(): void {
    super.updateView();
    this.#status = GameMVC.battleZoneArenaPy.getTeamArenaStatus();
    const phase = phases[this.#status];
    if (!phase) return void this.leave();
    const [name, Phase] = phase;
    if (!(this.#content instanceof Phase)) {
      this.gp_content.removeAll();
      this.#content = this.gp_content.add(new Phase());
    }
    this.lb_curStatus.text = `当前阶段：${name}`;
    this.#content.update(this.#status);
    this.#tick();
  }

  #tick(): void {
    const { battleZoneArenaPy } = GameMVC;
    const { status, remainingTime } = battleZoneArenaPy.getOpenInfo();
    this.blb_time.text = `剩余时间 ${Utils.TimerManager.getFormatBySecond1(remainingTime)}`;
    // The next phase begins with its news, however often they have to be asked for.
    if (status !== this.#status) return void GameMVC.battleZoneArenaPy.GetBattleZoneArenaInfo();
    this.#content?.tick?.();
    this.#showTeam();
  }

  #showTeam(): void {
    const { arenaInfo, groupInfos, matchDay, team } = GameMVC.battleZoneArenaPy;
    const { enrolled, winNum, loseNum, score } = arenaInfo.teamInfo;
    const isOut =
      phases[this.#status]?.[1] === Brackets &&
      groupInfos?.length &&
      !groupInfos.some(({ isMyGroup }) => isMyGroup);
    this.lb_team.text = team.name || '尚未组队';
    this.lb_state.text =
      !enrolled && this.#status !== S.Enroll ? '未报名' : enrolled && isOut ? '已被淘汰' : '';
    this.btn_myRecord.isPresent =
      enrolled && (this.#status === S.MatchBattle || (this.#status === S.Battle && !isOut));
    const own = matchDay?.known.filter(record => hasFought(record, team.id)) ?? [];
    const won = own.filter(record => winnerOf(record) === team.id).length;
    const [wins, losses, points] =
      this.#status === S.MatchBattle
        ? [won, own.length - won, matchDay?.isOver ? score : won]
        : this.#status === S.MatchAdjust || this.#status === S.MatchWaitBattle
          ? [0, 0, 0]
          : [winNum, loseNum, score];
    this.blb_win.text = `${wins}胜 ${losses}负`;
    this.blb_score.text = `队伍积分:${points}`;
  }
}
