import { facade, notify, showIn } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { DAY } from '../data/calendar.ts';
import { Config, constant } from '../data/Config.ts';
import { EWchessRoomStatus } from '../data/enums/chess.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { Triple } from '../data/tables.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { showHelp } from '../ui/dialogs/HelpDialog.ts';
import { previewRewards } from '../ui/dialogs/RewardPanel.ts';
import { showRanking } from '../ui/ranks/definitions.ts';
import { RANK_TYPE } from '../ui/ranks/tiers.ts';
import { ZzqPlayerHeadFactory, type ZzqPlayerHead } from './heads.ts';

const SEATS = 6;
/** The end of the season is told this long before. */
const LAST_DAYS = 5 * DAY;
const FIRST_VISIT = 'ZZQ_FIRST_GETIN';

/** The room in which players gather for a game. */
export class ZzqMatchingView extends skinned('ZzqMatchingViewSkin', BaseFull)<{ id?: number }> {
  readonly #heads: ZzqPlayerHead[] = [];
  #reward: [level: number, rewards: Triple[]] | undefined;

  protected override childrenCreated(): void {
    const { zzqPy, friendPy } = GameMVC;
    for (let seat = 0; seat < SEATS; seat++)
      this.#heads.push(this.gp_heads.add(ZzqPlayerHeadFactory.create({ emptyCanInvite: true })));
    this.#listen();
    NoticeManager.addNoticeListener(NT.ZZQ_ACHIEVELEVEL, this.btn_achievement, this);
    friendPy.clearInviteHistory(MODULE.Wchess);
    // Dots run behind the word as long as the server looks for opponents.
    this.repeat(500, () => {
      if (zzqPy.curRoomInfo?.status !== EWchessRoomStatus.Matching) return;
      const { text } = this.lb_tips;
      this.lb_tips.text = text.startsWith('匹配中') && text.length < 6 ? `${text}.` : '匹配中';
    });
    void zzqPy.GetWchessRoomInfo();
    if (Utils.LocalStorageUtil.getItem(FIRST_VISIT, true)) return;
    Utils.LocalStorageUtil.setItem(FIRST_VISIT, 'TRUE', true);
    facade().showSubView('ZzqMediator', 'NOVICE');
  }

  override updateView({ id }: { id?: number } = {}): void {
    super.updateView();
    const { zzqPy } = GameMVC;
    const { curRoomInfo: room, curPlayer } = zzqPy;
    if (id) void zzqPy.JoinRoom(id);
    if (!room) return;
    const isMatching = room.status === EWchessRoomStatus.Matching;
    this.rankBadge.updateBadge({ type: RANK_TYPE.ZZQ, grade: curPlayer?.grade ?? 0 });
    for (const [seat, head] of this.#heads.entries()) {
      const vo = room.players[seat];
      head.updateData({ vo, emptyCanInvite: !vo && !isMatching, tapEvent: vo && (() => {}) });
    }
    const rewards = constant('ChessStarLevelReward') ?? [];
    this.#reward = rewards.find(([level]) => !curPlayer?.starLevelTargeted.includes(level));
    this.gp_reward.visible = Boolean(this.#reward);
    this.btn_match.visible = !isMatching;
    this.btn_cancel.visible = isMatching;
    this.btn_match.label = zzqPy.amILeader ? '开始匹配' : '离开队伍';
    this.lb_tips.text = isMatching ? '匹配中' : '匹配对手';
    const left = room.endDt - room.sysDt;
    this.lbl_time.text = left > 0 && left <= LAST_DAYS ? `赛季剩余${Math.ceil(left / DAY)}天` : '';
  }

  #listen(): void {
    const { zzqPy } = GameMVC;
    const show = showIn('ZzqMediator');
    const leave = async () => {
      if (await zzqPy.LeaveRoom()) quit();
    };
    // A member only looks away; a leader dissolves the room.
    this.btn_back.onTap(() => (zzqPy.amILeader && !zzqPy.isIdle ? void leave() : quit()));
    this.btn_match.onTap(() => void (zzqPy.amILeader ? zzqPy.StartMatch() : leave()));
    this.btn_cancel.onTap(() => void zzqPy.EndMatch());
    this.btn_halo.onTap(() => show('HEROHALO'));
    this.btn_book.onTap(() => show('HEROBOOK'));
    this.btn_novice.onTap(() => show('NOVICE'));
    this.btn_rank.onTap(showRanking('ZZQ_RANK'));
    this.btn_help.onTap(showHelp(MODULE.Wchess));
    this.btn_reward.onTap(() => this.#claim());
    this.btn_shop.onTap(async () => {
      const reply = await zzqPy.SPlayerCount();
      if (reply?.info && this.stage) show('DATAINFO', { info: reply.info });
    });
    this.btn_achievement.onTap(async () => {
      const info = await zzqPy.GetAchieveLevel();
      if (info && this.stage) show('ACHIEVEMENT', { info });
    });
  }

  #claim(): void {
    if (!this.#reward) return;
    const [level, rewards] = this.#reward;
    const needed = Config.chessStarLevel()[level]?.requestGrade ?? Infinity;
    if ((GameMVC.zzqPy.curPlayer?.hGrade ?? 0) >= needed) void GameMVC.zzqPy.GetStarLevelReward(level);
    else previewRewards(rewards, { top_tips: `达到${Config.chessStarLevel()[level]?.name ?? ''}可领取` });
  }
}

function quit(): void {
  notify(CN.ZZQ_STATUS_QUIT);
  MainJumpConfig.jumpTo();
}
