import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { arena } from '../../gen/messages.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { ArenaPlayerItem, type Opponent } from './ArenaPlayerItem.ts';

export const ARENA_PACK = 'group_arena';

/** The two best of those who are offered fight only with the top of the ladder. */
const OUT_OF_REACH = 2;
const TOP = 10;
const MOST_MOP_UPS = 10;

/** The player's place, and whom to challenge for a better one. */
export class ArenaView extends skinned('ArenaViewSkin', BaseFull) {
  protected override childrenCreated(): void {
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(MODULE.Arena));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeArena }));
    this.btn_rank.onTap(showRanking('ARENA'));
    this.btn_reward.onTap(showRanking('ARENA2'));
    this.btn_record.onTap(() =>
      facade().showSubView('FightMediator', 'RECORD', {
        pb1: 'arena',
        pb2: 'GetArenaRecord',
        key: 'arenaRecords',
      }),
    );
    this.btn_add.onTap(() => this.#buy());
    this.btn_change.onTap(() => GameMVC.arenaPy.ChangeOpponent());
    NoticeManager.addNoticeListener(NT.ARENA_REWARD, this.btn_reward.childAt(0), this, BTN_ICON_NOTICE_POS);
    // Some servers give a newcomer their place with the first opponents.
    void GameMVC.arenaPy.ChangeOpponent().then(() => GameMVC.arenaPy.GetArenaInfo());
  }

  override updateView(): void {
    super.updateView();
    const { arenaInfo, opponents } = GameMVC.arenaPy;
    const { playerInfoVO } = GameMVC.playerPy;
    this.cu_myPH.updateData({ vo: playerInfoVO });
    this.item_fightCap.update(playerInfoVO.fightCap);
    if (!arenaInfo) return;
    const { rank } = arenaInfo;
    const isMopUpOpen = Utils.UnlockMgr.isUnlocked(MODULE.ArenaSaoDang);
    this.blb_count.text = this.#left;
    this.blb_rank.text = rank ? `第${rank}名` : '未上榜';
    this.list_opponents.show(
      ArenaPlayerItem,
      opponents.map((vo, index): Opponent => ({
        vo,
        fightCB: this.#fight,
        mopUpCB: this.#mopUp,
        // Nobody fights against themselves.
        canFight: vo.rank !== rank && (index >= OUT_OF_REACH || rank <= TOP),
        // Nobody stands below who has no place yet.
        canMopUp: isMopUpOpen && rank > 0 && (vo.rank ?? 0) > rank,
      })),
    );
  }

  override onDestroy(): void {
    resources.destroyGroup(ARENA_PACK);
  }

  /** Challenges of today. */
  get #left(): number {
    return GameMVC.arenaPy.arenaInfo?.challengeInfo.count ?? 0;
  }

  readonly #fight = ({ rank = 0 }: arena.ArenaPlayerInfo): void => {
    if (this.#left > 0) return GameMVC.arenaPy.Challenge(rank);
    tell('挑战次数不足');
    this.#buy();
  };

  /** Over and over, as long as the other one stands below the player. */
  readonly #mopUp = ({ rank = 0 }: arena.ArenaPlayerInfo): void => {
    if (!this.#left) return tell('挑战次数不足');
    const { arenaPy } = GameMVC;
    facade().showSubView('CommonMediator', 'MOP_UP', {
      pb1: 'arena',
      pb2: 'MopUp',
      params: { rank },
      mopUpTimes: MOST_MOP_UPS,
      tipsFunc: (row: number) => `第${row}次`,
      cb: ({ challengeInfo }: arena.MopUpR) => {
        // Not every server repeats how many were bought.
        const held = arenaPy.arenaInfo?.challengeInfo;
        arenaPy.updateChallengeInfo(challengeInfo && { ...held, count: challengeInfo.count ?? 0 });
        if (rank > (arenaPy.arenaInfo?.rank ?? 0)) return this.#left > 0;
        tell('排名发生变化');
        return false;
      },
    });
  };

  #buy(): void {
    const { arenaPy } = GameMVC;
    const most = constant('ArenaMaxCount') ?? 0;
    if (this.#left >= most) return tell('当前次数已满');
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.Arena,
      curNum: this.#left,
      maxNum: most,
      hasBuyNum: arenaPy.arenaInfo?.challengeInfo.buyCount ?? 0,
      maxBuyNum: Config.VIPConfig()?.arenaBuyTimes,
      buyCB: (num: number) => arenaPy.BuyChallengeCount(num),
    });
  }
}
