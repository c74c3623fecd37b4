/*
 * Shows a zone ranking of players or of guilds, with one view for several activity codes. The code
 * picks a kind from a table, and the kind decides which ranking is fetched, which column titles
 * appear and which reward page the button opens. Loading the module also registers those reward
 * pages among the leaderboards, so the button finds them by name.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW, type Ranking } from '../../ui/ranks/definitions.ts';
import { showSelf } from '../../ui/ranks/panels.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import type { ActivityParams } from '../base/screens.ts';
import { ActivityNewZoneConsumeRank1Item } from './ZoneRankItem.ts';

interface Kind {
  rankType: number;
  /** Its rewards, among the leaderboards. */
  module: Ranking;
  /** Titles of the columns, as pictures. */
  value?: string;
  name?: string;
  isGuild?: boolean;
}

/**
 * Also the fallback for a code without an entry of its own; such a view gets no title pictures.
 * Its module is registered through the first entry below, which spreads it.
 */
const players: Kind = {
  rankType: RankingType.RankingTypeActivityNewZoneConsumeRank1,
  module: 'ActivityNewZoneConsumeRank1',
};

const kinds: Partial<Record<number, Kind>> = {
  [A.NewZoneConsumeRank1]: {
    ...players,
    value: 'newactivity_txt_xfje_png',
    name: 'newactivity_txt_wjmc_png',
  },
  [A.TopFarmMoneyRank]: {
    rankType: RankingType.RankingTypeNewZoneActivityTopFarmMoneyRank,
    module: 'TopFarmMoneyRank',
    value: 'newactivity_txt_ghyb_png',
    name: 'newactivity_txt_ghmc_png',
    isGuild: true,
  },
};

// Runs once at import. A kind added to the table gets its reward page here, but a kind outside the
// table would not.
for (const { rankType, module } of Object.values(kinds) as Kind[])
  RankConfig[module] = { type: TAB_VIEW.REWARD, configs: [bandList(rankType)] };

/** Who is first among the players or the guilds of a zone. */
export class ActivityNewZoneConsumeRank1View extends skinned(
  'ActivityNewZoneConsumeRank1ViewSkin',
  ActivityCommonListView,
) {
  protected override readonly renderer = ActivityNewZoneConsumeRank1Item;

  protected override childrenCreated(): void {
    super.childrenCreated();
    // The kind is looked up at the tap, not when the button is wired.
    this.btn_reward.onTap(() =>
      facade().showSubView('RankMediator', 'COMMON', { module: this.#kind.module }),
    );
  }

  override async updateView(params?: ActivityParams): Promise<void> {
    super.updateView(params);
    const { rankType, value, name, isGuild = false } = this.#kind;
    this.img_tip.source = value;
    this.img_tip2.source = name;
    const list = await GameMVC.rankPy.GetRankList({ rankType, refreshInterval: 0 });
    if (!list || !this.stage) return;
    const { ranks, selfRank } = list;
    const config = { rankType, keyWord: ' ', isGuild };
    this.list_itemList.dataProvider = ranks.map(info => ({ info, config }));
    this.gp_empty.visible = !ranks.length;
    // In a guild ranking the own line is the guild's only for a member; anybody else gets a line
    // as a player, though the rows above are still guilds.
    const isMember = isGuild && GameMVC.guildPy.isInGuild();
    showSelf(this.gp_self, selfRank, { ...config, isGuild: isMember }, ActivityNewZoneConsumeRank1Item);
  }

  get #kind(): Kind {
    return kinds[this.code] ?? players;
  }
}
