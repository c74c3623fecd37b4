/*
 * Shows the recharge ranking with its first player set apart above the list. Each update fetches
 * the ranking, fills the top place and the list from it, and then draws the player's own line. One
 * config serves the request, the rows and the own line, so that they agree on the ranking type.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { RankRow } from '../../ui/ranks/definitions.ts';
import { showSelf } from '../../ui/ranks/panels.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel, type ActivityParams } from '../base/screens.ts';
import { Activity177Item } from './ZoneRankItem.ts';

const config = { rankType: RankingType.RankingTypeActivityRechargeRank, keyWord: '充值' };

/** Who has recharged most while the activity runs. */
export class Activity177 extends skinned(
  'Activity177',
  ActivityCommonPanel<ActivityVO<[unused: unknown, unused: unknown, rules: string[][]]>>,
) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[2] ?? []));
    const look = { childIndex: 1, scaleX: 0.8, scaleY: 0.8 };
    UIActionManager.addEffect(this.gp_firstRank, 'common_paihangbang_1', look);
  }

  override async updateView(params?: ActivityParams): Promise<void> {
    super.updateView(params);
    this.updateActivityTime(this.bm_time, '', Utils.TimerManager.getFormatBySecond1);
    const list = await GameMVC.rankPy.GetRankList({ ...config, refreshInterval: 0 });
    // The view may have left the stage while the ranking was on its way; then nothing more is
    // drawn.
    if (!list || !this.stage) return;
    const { ranks, selfRank } = list;
    this.gp_empty.visible = !ranks.length;
    if (ranks.length) this.#show(ranks);
    // Drawn for an empty ranking too, so the player still sees an own line.
    showSelf(this.gp_self, selfRank, config, Activity177Item);
  }

  #show(ranks: readonly RankRow[]): void {
    // Found by rank, not by position: places 1 to 4 give a top player and a list of 2 to 4, and
    // without a place 1 nobody drops out of the list.
    const best = ranks.find(({ rank }) => rank === 1)?.playerBaseInfo;
    this.cu_firstRank.updateData({ vo: best, ignoreLevel: true });
    this.lb_topName.text = best?.name;
    this.list_itemList.show(
      Activity177Item,
      ranks.filter(({ rank }) => rank !== 1).map(info => ({ info, config })),
    );
  }
}
