import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { wallClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS, PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { ArenaPlayerItem, type Opponent } from '../arena/ArenaPlayerItem.ts';

const { HIGH, HIGH_END, HIGH_WAITING } = PEAK_WAR_TYPE;
const CAPTIONS: Record<number, string> = {
  [HIGH]: '剩余时间',
  [HIGH_END]: '下次开启',
  [HIGH_WAITING]: '准备开启',
};

/** The ladder: who wins takes the other one's place. */
export class PeakWarHighWarView extends skinned('PeakWarHighWarSkin', BaseFull) {
  /** The phase that is shown. */
  #phase = GameMVC.peakWarPy.curType;

  protected override childrenCreated(): void {
    const { peakWarPy } = GameMVC;
    for (const [part, act] of [
      [this.btn_return, () => this.leave()],
      [this.btn_help, showHelp(MODULE.PeakWar)],
      [this.btn_shop, () => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypePeakWar })],
      [this.btn_rank, showRanking('PEAK_WAR_RANK_HIGH')],
      [this.btn_reward, showRanking('PEAK_WAR_REWARD_HIGH')],
      [this.btn_record, () => this.#showRecords()],
      [this.btn_refresh, () => void this.#refresh()],
      [this.btn_add, () => this.#buy()],
    ] as const)
      part.onTap(act);
    const shop = NT.COMMON_SHOP[ShopType.ShopTypePeakWar];
    NoticeManager.addNoticeListener(shop, this.btn_shop.childAt(0), this, BTN_ICON_NOTICE_POS);
    this.playerHead.updateData({ vo: GameMVC.playerPy.playerInfoVO, ignoreLevel: true });
    this.repeat(1000, () => this.#countDown());
    this.#countDown();
    void peakWarPy.GetWarInfo(HIGH);
  }

  override updateView(): void {
    super.updateView();
    const { highInfo, curType } = GameMVC.peakWarPy;
    this.#phase = curType;
    if (curType === HIGH_END) {
      tell('天梯赛已结束');
      return void this.leave();
    }
    if (!highInfo.isInited) return;
    const { inMatch, rank, chalCount } = highInfo;
    this.blb_fightCap.update(GameMVC.playerPy.playerInfoVO.fightCap);
    this.blb_rank.text = inMatch ? `第${rank}名` : '未获得天梯赛参与资格';
    this.gp_challenge.visible = inMatch && curType === HIGH;
    this.blb_challengeTimes.text = String(chalCount);
    void this.#refresh();
  }

  async #refresh(): Promise<void> {
    const { peakWarPy, loginPy } = GameMVC;
    if (!(await peakWarPy.RefreshChallengeList(HIGH)) || !this.stage) return;
    const { highInfo, curType } = peakWarPy;
    const fightCB = ({ rank }: { rank?: number }) => {
      if (highInfo.chalCount > 0)
        peakWarPy.Challenge(HIGH, { rank }, () => this.stage && void this.#refresh());
      else tell('挑战次数不足');
    };
    this.list_opponents.show(
      ArenaPlayerItem,
      highInfo.chalList.map(({ baseInfo, rank = 0 }): Opponent => ({
        vo: { ...baseInfo, name: `${baseInfo?.name ?? ''}·S${baseInfo?.serverId ?? 0}`, rank },
        fightCB,
        canFight: !loginPy.isSelf(baseInfo?.playerId) && highInfo.inMatch && curType === HIGH,
        canMopUp: false,
      })),
    );
  }

  #countDown(): void {
    const { peakWarPy } = GameMVC;
    const left = peakWarPy.schedule.getCurrentTimeInterval().endDt - wallClock();
    const caption = CAPTIONS[peakWarPy.curType] ?? CAPTIONS[HIGH_WAITING]!;
    this.blb_time.text = `${caption}:${Utils.TimerManager.getFormatBySecond1(Math.max(0, left))}`;
    if (peakWarPy.updateCurType() === this.#phase) return;
    this.#phase = peakWarPy.curType;
    // Without an answer the phase has changed all the same.
    void peakWarPy.GetWarInfo(HIGH).then(() => this.stage && this.updateView());
  }

  #showRecords(): void {
    if (!GameMVC.peakWarPy.highInfo.inMatch) return tell('无战斗记录');
    facade().showSubView('FightMediator', 'RECORD', {
      pb1: 'peakWar',
      pb2: 'GetHighLadderRecord',
      key: 'records',
    });
  }

  #buy(): void {
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.PeakWarHighLadderChallenge,
      hasBuyNum: GameMVC.peakWarPy.highInfo.buyChalCount,
      maxBuyNum: Config.VIPConfig()?.peakWarHighLadderChalBuy,
      buyCB: async (num: number) => {
        if (await GameMVC.peakWarPy.BuyChallengeTime(HIGH, num)) tell('购买成功');
      },
    });
  }
}
