import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { clock } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BitmapLabel } from '../../engine/text/BitmapLabel.ts';
import type { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { offerCounts } from './counts.ts';
import type { GoodsChange } from './TribeBattlePy.ts';
import type { TribeCamp } from './TribeCamp.ts';

const moduleId = MODULE.TribeBattle;
const POLL = 10_000;
/** Seconds until other guilds can be asked for again. */
const REST = 5;
const [FLY, STAY, WAY] = [300, 1000, 100];

/** Four guilds whose camps can be plundered, and what the player has got so far. */
export class TribeBattleMainView extends skinned('TribeBattleMainSkin', BaseFull)<Partial<GoodsChange>> {
  readonly #countdowns = new Map<string, number>();

  protected override childrenCreated(): void {
    const { tribeBattlePy } = GameMVC;
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(moduleId));
    this.btn_rank.onTap(showRanking('TRIBE_BATTLE_RANK'));
    this.btn_reward.onTap(showRanking('TRIBE_BATTLE_REWARD'));
    this.btn_achieve.onTap(showRanking('TRIBE_BATTLE_ACHIEVE'));
    this.btn_record.onTap(async () => {
      if ((await tribeBattlePy.GetRevengeList()) && this.stage)
        facade().showSubView('TribeBattleMed', 'REVENGE');
    });
    this.btn_change.onTap(() => this.#change());
    this.btn_buy.onTap(() => this.#buy());
    this.#camps.forEach((camp, index) => {
      camp.light(`buluo_yingdi_${index + 1}`);
      camp.onTap(() => this.#visit(index));
    });
    NoticeManager.addNoticeListener(
      NT.GUILD_TRIBE_BATTLE_REWARD,
      this.btn_achieve.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    this.repeat(POLL, () => void tribeBattlePy.GetTribeBattleInfo());
  }

  override updateView(change?: Partial<GoodsChange>): void {
    super.updateView();
    const { playerInfo, guildList } = GameMVC.tribeBattlePy.battleInfo;
    void this.#showGoods(this.lb_ownGoods, playerInfo.goods, RankingType.RankingTypeTribeBattlePlayer);
    void this.#showGoods(this.lb_guildGoods, playerInfo.guildGoods, RankingType.RankingTypeTribeBattleGuild);
    this.#camps.forEach((camp, index) => camp.show(guildList[index]));
    this.blb_count.text = playerInfo.challengeTimes;
    this.#awaitChallenge();
    this.#awaitEnd();
    if (change?.fGoods && change.cGoods && change.fGoods !== change.cGoods)
      this.#fly(change.cGoods - change.fGoods);
  }

  get #camps(): readonly TribeCamp[] {
    return [this.camp_0, this.camp_1, this.camp_2, this.camp_3];
  }

  async #showGoods(label: Label, goods: number, rankType: number): Promise<void> {
    const list = await GameMVC.rankPy.GetRankList(rankType);
    const rank = list?.selfRank?.rank;
    // The goods are there without a ranking, too.
    label.text = list ? `${goods}(${rank ? `第${rank}名` : '未上榜'})` : goods;
  }

  async #visit(index: number): Promise<void> {
    const guildId = GameMVC.tribeBattlePy.battleInfo.guildList[index]?.baseInfo.id;
    if (guildId && (await GameMVC.tribeBattlePy.GetTribeBattleDetailInfo(guildId)) && this.stage)
      facade().showSubView('TribeBattleMed', 'CHALLENGE', { guildId });
  }

  async #change(): Promise<void> {
    if (!(await GameMVC.tribeBattlePy.RefreshGuildEntityList())) return;
    tell('刷新成功');
    if (!this.stage) return;
    const isResting = (resting: boolean) => {
      this.btn_change.enabled = !resting;
      this.lb_rest.visible = resting;
    };
    isResting(true);
    this.#countDown('change', REST, left => {
      this.lb_rest.text = left;
      if (left) return;
      this.#stop('change');
      isResting(false);
    });
  }

  #buy(): void {
    const { tribeBattlePy } = GameMVC;
    const { hasPurchasedTime, challengeTimes } = tribeBattlePy.battleInfo.playerInfo;
    offerCounts({
      moduleId: MODULE.TribeBattleChallenge,
      hasBuyNum: hasPurchasedTime,
      curNum: challengeTimes,
      maxBuyNum: Config.VIPConfig()?.tribeBattleChallengePurchaseTime,
      buyCB: num => tribeBattlePy.PurchaseChallengeTime(num),
    });
  }

  // ---- Time

  #awaitChallenge(): void {
    const { tribeBattlePy } = GameMVC;
    const wait = tribeBattlePy.untilNextChallenge;
    this.lb_recover.isPresent = wait !== undefined;
    if (wait === undefined) return this.#stop('challengeTimeRec');
    this.#countDown('challengeTimeRec', wait, left => {
      if (left > 0) {
        this.lb_recover.text = `${Utils.TimerManager.getFormatBySecond1(left)}后回复一次`;
        return;
      }
      this.#stop('challengeTimeRec');
      tribeBattlePy.regainChallenges();
      this.updateView();
    });
  }

  #awaitEnd(): void {
    const { endTimeDt } = Utils.UnlockMgr.getOpenInfo(moduleId);
    this.#countDown('endTime', endTimeDt - wallClock(), left => {
      this.lb_end.text = `距离结束:${Utils.TimerManager.getFormatBySecond1(left)}`;
      if (left > 0) return;
      this.#stop('endTime');
      this.leave();
      tell('部落争霸已结束');
    });
  }

  /** Tells the seconds that are left, now and every second; a new count of the same name takes its place. */
  #countDown(name: string, from: number, show: (left: number) => void): void {
    this.#stop(name);
    let left = from;
    this.#countdowns.set(
      name,
      this.repeat(1000, () => show(--left)),
    );
    show(left);
  }

  #stop(name: string): void {
    clock.clearInterval(this.#countdowns.get(name));
    this.#countdowns.delete(name);
  }

  /** What was won or lost rises through the middle of the screen. */
  #fly(change: number): void {
    const group = new Group();
    const icon = Object.assign(new Image('item_icon_wuzi_png'), { scaleX: 0.8, scaleY: 0.8 });
    const number = new BitmapLabel();
    number.font = 'yellow_attr_fnt';
    number.text = `${change > 0 ? '+' : '-'}${Math.abs(change)}`;
    Object.assign(number, { x: 76, y: 14 });
    Object.assign(group, { touchChildren: false, alpha: 0 });
    group.add(icon);
    group.add(number);
    Object.assign(group, { horizontalCenter: 0, verticalCenter: WAY });
    this.add(group);
    Tween.get(group)
      .to({ alpha: 1, verticalCenter: 0 }, FLY, 'backOut')
      .wait(STAY)
      .to({ alpha: 0, verticalCenter: -WAY }, FLY, 'backIn')
      .call(() => group.removeSelf());
  }
}
