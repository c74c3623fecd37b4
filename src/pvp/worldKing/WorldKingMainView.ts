import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { wallClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { constant } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { WorldKingRewardType } from '../../data/enums/pvp.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import '../../ui/items/RewardChest.ts';
import { RANK_TYPE } from '../../ui/ranks/tiers.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { shareOf } from '../../ui/milestones.ts';
import { showRankings } from './rankings.ts';
import { goalOf, rewardRows } from './WorldKingPy.ts';

const { BattleTimes } = WorldKingRewardType;

type Chest = ReturnType<typeof rewardRows>[number];

/** A chest for so many battles. */
class BattleChest extends skinned('BattleChestSkin', Component) {
  constructor(
    private readonly row: Chest,
    /** From 1 on. */
    private readonly kind: number,
  ) {
    super();
    this.createParts();
    this.lb_goal.text = `${goalOf(row)}战`;
    this.onTap(
      oneAtATime(() => {
        const { code, rewards } = row;
        if (this.#canOpen) return GameMVC.worldKingPy.GetReward(BattleTimes, code);
        return previewRewards(readTriples(rewards));
      }),
    );
  }

  update(): void {
    const { worldKingInfo: info } = GameMVC.worldKingPy;
    const isReached = (info?.challengeTimes ?? 0) >= goalOf(this.row);
    const isTaken = Boolean(info?.hasGot(this.row.code));
    this.img_got.visible = isTaken;
    UIActionManager.setAbsGrey(this.chest, !isReached);
    this.chest.show(this.kind, { isReached, isTaken });
  }

  get #canOpen(): boolean {
    const { worldKingInfo: info } = GameMVC.worldKingPy;
    return Boolean(info) && info!.challengeTimes >= goalOf(this.row) && !info!.hasGot(this.row.code);
  }
}

/** The player's tier, and the way into the next match. */
export class WorldKingMainView extends skinned('WorldKingMainSkin', BaseFull) {
  #dots = 0;

  protected override childrenCreated(): void {
    const { worldKingPy } = GameMVC;
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_match, () => this.#match()],
      [this.btn_add, () => this.#buy('今日已达购买次数上限')],
      [this.btn_rank, () => showRankings('RANK')],
      [this.btn_reward, () => showRankings('REWARD')],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeWorldKing })],
      [
        this.btn_record,
        () => {
          const records = worldKingPy.worldKingInfo?.battleRecord ?? [];
          facade().showSubView('FightMediator', 'RECORD', { records });
        },
      ],
      [this.btn_help, showHelp(MODULE.WorldKing)],
      [this.btn_mutiTeam, () => showSavedTeams(MODULE.WorldKing)],
    ] as const)
      part.onTap(() => void act());
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.isUnlocked(MODULE.BattleFormation);
    NoticeManager.addNoticeListener(
      NT.WORLD_KING_REWARD,
      this.btn_reward.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    const rows = rewardRows(BattleTimes);
    for (const [index, row] of rows.entries())
      this.gp_chests.add(Object.assign(new BattleChest(row, index + 1), { percentWidth: 100 / rows.length }));
    this.repeat(300, () => this.#animate());
    this.repeat(1000, () => this.#countDown());
    this.#countDown();
    void worldKingPy.GetWorldKingInfo();
  }

  override updateView(): void {
    super.updateView();
    const { worldKingInfo: info, isMatching } = GameMVC.worldKingPy;
    const { playerInfoVO } = GameMVC.playerPy;
    if (!isMatching) this.btn_match.label = '匹配';
    this.playerHead.updateData({ vo: playerInfoVO, ignoreLevel: true });
    this.blb_fightCap.update(playerInfoVO.fightCap);
    if (!info) return;
    this.rankBadge.updateBadge({ type: RANK_TYPE.WORLD_KING, grade: info.grade });
    this.blb_rank.text = info.cWorldRank ? `第${info.cWorldRank}名` : '未上榜';
    this.blb_count.text = String(info.times);
    const chests = this.gp_chests.children as BattleChest[];
    for (const chest of chests) chest.update();
    this.pb_rewards.labelFunction = () => `${info.challengeTimes}战`;
    this.pb_rewards.value = shareOf(info.challengeTimes, rewardRows(BattleTimes).map(goalOf));
  }

  /** Dots run behind the word as long as the server looks for somebody. */
  #animate(): void {
    if (!GameMVC.worldKingPy.isMatching) return;
    this.#dots = (this.#dots + 1) % 4;
    this.btn_match.label = `匹配中${'.'.repeat(this.#dots)}`;
  }

  #countDown(): void {
    const { TimerManager } = Utils;
    const { isOpen, latestEndDt } = GameMVC.worldKingPy.getOpenInfo();
    const left = isOpen ? latestEndDt - wallClock() : 0;
    this.lb_countdown.text = `剩余时间 ${TimerManager.getFormatBySecond1(left)}`;
    if (isOpen) return;
    tell('跨服争霸赛已结束');
    this.leave();
  }

  #match(): Promise<void> | void {
    const { worldKingPy } = GameMVC;
    if (worldKingPy.isMatching) return worldKingPy.CancelMatch();
    if (worldKingPy.worldKingInfo?.times) return worldKingPy.JoinMatching();
    this.#buy('挑战次数不足');
  }

  #buy(refusal: string): void {
    const { worldKingPy } = GameMVC;
    const hasBuyNum = worldKingPy.worldKingInfo?.hBuyTimes ?? 0;
    const maxBuyNum = constant('WorldKingMaxBuyChallengeTimes') ?? 0;
    if (hasBuyNum >= maxBuyNum) return tell(refusal);
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.WorldKing,
      hasBuyNum,
      maxBuyNum,
      buyCB: (num: number) => worldKingPy.BuyChallengeTimes(num),
    });
  }
}
