import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { wallClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import { BTN_ICON_NOTICE_POS, PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { peakWar } from '../../gen/messages.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { winScore } from './scores.ts';

const { FREE, FREE_END } = PEAK_WAR_TYPE;

/** Somebody to challenge, in person. */
class Challenger extends skinned('PeakWarChallengerSkin', Component) {
  constructor({ baseInfo, isChallenged }: peakWar.SChalInfo) {
    super();
    this.createParts();
    const { playerId, name, serverId, fightCap = 0 } = baseInfo!;
    this.lb_name.text = name;
    this.lb_server.text = `${serverId || GameMVC.playerPy.playerInfoVO.serverId || 1}服`;
    this.fightItem.update(fightCap);
    this.blb_reward.text = `+${winScore(fightCap)}`;
    void this.model.update({ vo: baseInfo, reqStyle: ROLE_STYLE.Fashion });
    this.img_isChallenged.visible = Boolean(isChallenged);
    this.btn_challenge.visible = !isChallenged && GameMVC.peakWarPy.curType === FREE;
    UIActionManager.setAbsGrey(this.model, Boolean(isChallenged));
    this.btn_detail.onTap(() => facade().showSubView('FriendMediator', 'INFO', { playerId }));
    this.gp_figure.onTap(() => {
      const { curType, freeInfo } = GameMVC.peakWarPy;
      if (curType !== FREE) tell('当前不可挑战');
      else if (freeInfo.chalCount <= 0) tell('挑战次数不足');
      else if (!isChallenged) GameMVC.peakWarPy.Challenge(FREE, { playerId });
    });
  }
}

/** The days of challenges: three opponents at a time. */
export class PeakWarFreeWarView extends skinned('PeakWarFreeWarSkin', BaseFull) {
  /** The phase that is shown. */
  #phase = GameMVC.peakWarPy.curType;

  protected override childrenCreated(): void {
    const { peakWarPy } = GameMVC;
    for (const [part, act] of [
      [this.btn_return, () => this.leave()],
      [this.btn_guide, showHelp(MODULE.PeakWar)],
      [this.btn_formation, () => facade().showSubView('HeroMediator', 'FORMATION')],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypePeakWar })],
      [this.btn_rank, showRanking('PEAK_WAR_RANK_FREE')],
      [this.btn_reward, showRanking('PEAK_WAR_REWARD_FREE')],
      [this.btn_refresh, () => void this.#refresh()],
      [this.btn_add, () => this.#buy()],
    ] as const)
      part.onTap(act);
    this.btn_buy.btn_oppr.onTap(() => this.#askForRefresh());
    for (const [notice, button] of [
      [NT.PEAK_WAR_REWARD_FREE, this.btn_reward],
      [NT.COMMON_SHOP[ShopType.ShopTypePeakWar], this.btn_shop],
    ] as const)
      NoticeManager.addNoticeListener(notice, button.childAt(0), this, BTN_ICON_NOTICE_POS);
    followAmounts(this, () => this.#showMoney());
    this.#showMoney();
    this.repeat(1000, () => this.#countDown());
    this.#countDown();
    void peakWarPy.GetWarInfo(FREE);
  }

  override updateView(): void {
    super.updateView();
    const { freeInfo, curType } = GameMVC.peakWarPy;
    this.#phase = curType;
    if (curType !== FREE && curType !== FREE_END) {
      // The ladder has begun.
      return void (this.leave() && MainJumpConfig.jumpTo(MODULE.PeakWar));
    }
    if (!freeInfo.isInited) return;
    const isOpen = curType === FREE;
    this.blb_score.text = String(freeInfo.grade);
    this.blb_rank.text = freeInfo.rank ? String(freeInfo.rank) : '无排名';
    this.gp_challengers.removeAll();
    for (const challenger of freeInfo.chalList)
      if (challenger.baseInfo) this.gp_challengers.add(new Challenger(challenger));
    this.gp_times.visible = this.btn_formation.visible = isOpen;
    this.blb_refreshTimes.text = String(freeInfo.freCount);
    this.blb_challengeTimes.text = String(freeInfo.chalCount);
    this.btn_refresh.visible = isOpen && freeInfo.freCount > 0;
    this.btn_buy.visible = isOpen && freeInfo.freCount <= 0;
    this.btn_buy.updateData({ cost: this.#price, text: '刷新' });
  }

  #showMoney(): void {
    const { haveNum } = GameMVC.backpackPy.getInfoByCode(EPropertyType.EPropertyTypePeakWarMoney);
    this.blb_honor.text = String(haveNum);
  }

  get #price() {
    return readTriples(
      Config.publicBuyCostConfig(MODULE.PeakWarFreedomRefresh, GameMVC.peakWarPy.freeInfo.buyFreCount)?.costs,
    )[0];
  }

  #countDown(): void {
    const { peakWarPy } = GameMVC;
    const left = peakWarPy.schedule.getCurrentTimeInterval().endDt - wallClock();
    this.blb_time.text = `剩余时间 ${Utils.TimerManager.getFormatBySecond1(Math.max(0, left))}`;
    if (peakWarPy.updateCurType() !== this.#phase) this.updateView();
  }

  async #refresh(): Promise<void> {
    if (await GameMVC.peakWarPy.RefreshChallengeList(FREE)) tell('刷新成功');
  }

  #askForRefresh(): void {
    confirm(
      {
        cost: this.#price && [this.#price],
        costTips: '，购买一次刷新次数？',
        cb: true,
        source: 'PEAK_WAR_FREE_REFRESH',
      },
      () => this.#refresh(),
    );
  }

  #buy(): void {
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.PeakWarFreedomChallenge,
      hasBuyNum: GameMVC.peakWarPy.freeInfo.buyChalCount,
      maxBuyNum: Config.VIPConfig()?.peakWarFreedomChalBuy,
      buyCB: async (num: number) => {
        if (await GameMVC.peakWarPy.BuyChallengeTime(FREE, num)) tell('购买成功');
      },
    });
  }
}
