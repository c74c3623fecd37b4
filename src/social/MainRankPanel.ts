import { BaseFull } from '../app/BaseFull.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MathUtils } from '../app/numbers.ts';
import { Utils } from '../app/Utils.ts';
import { RankingType } from '../data/enums/ranking.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { GuildHeadFactory, PlayerHeadFactory } from '../ui/heads/heads.ts';
import type { RankDefinition, RankRow } from '../ui/ranks/definitions.ts';
import { CommonRankPanel_RankItem, rankIcon, showSelf } from '../ui/ranks/panels.ts';

const lists: readonly (RankDefinition & { tab: string })[] = [
  { tab: '战力榜', rankType: RankingType.RankingTypeFightCap },
  { tab: '等级榜', rankType: RankingType.RankingTypeLevel, showsLevel: true },
  { tab: '公会榜', rankType: RankingType.RankingTypeGuild, isGuild: true },
];

const PODIUM = 3;
/** From left to right: the winner stands in the middle. */
const STEPS = [
  { place: 2, horizontalCenter: -204, state: 'second' },
  { place: 1, horizontalCenter: 0, state: '' },
  { place: 3, horizontalCenter: 204, state: 'third' },
] as const;

/** One of the first three, larger than the rest. */
class Podium extends skinned('PodiumSkin', Component) {
  constructor(row: RankRow, config: RankDefinition) {
    super();
    this.createParts();
    const card = config.isGuild ? row.guildBaseInfo : row.playerBaseInfo;
    const head = config.isGuild
      ? GuildHeadFactory.create({ vo: row.guildBaseInfo })
      : PlayerHeadFactory.create({
          vo: row.playerBaseInfo,
          ignoreLevel: !config.showsLevel,
          tapEvent: () => openCard(row),
        });
    const scale = row.rank === 1 ? 1.2 : 1;
    this.gp_head.add(Object.assign(head, { scaleX: scale, scaleY: scale, horizontalCenter: 0, bottom: 0 }));
    this.lb_name.text = card?.name;
    this.lb_value.text = MathUtils.formatNumStyle2(card?.fightCap ?? 0);
    this.img_medal.source = rankIcon(row.rank);
  }
}

function openCard({ playerBaseInfo }: RankRow): void {
  const playerId = playerBaseInfo?.playerId;
  if (playerId) facade().showSubView('FriendMediator', 'INFO', { playerId });
}

/** The strongest players and guilds of the server. */
export class MainRankPanel extends skinned('MainRankViewSkin', BaseFull) {
  protected override childrenCreated(): void {
    this.tabbar.dataProvider = lists.map(({ tab }) => tab);
    this.tabbar.onItemTap((_tab, index) => {
      Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
      void this.#show(index);
    });
    void this.#show(0);
  }

  async #show(index: number): Promise<void> {
    const config = lists[index]!;
    const list = await GameMVC.rankPy.GetRankList(config);
    if (!list || !this.stage || this.tabbar.selectedIndex !== index) return;
    const { ranks, selfRank } = list;
    this.gp_podium.removeAll();
    // Players may share a place: each has a step or a row.
    for (const { place, ...step } of STEPS) {
      const row = ranks[place - 1];
      if (row) this.gp_podium.add(Object.assign(new Podium(row, config), step));
    }
    this.list_rank.show(
      CommonRankPanel_RankItem,
      ranks.slice(PODIUM).map(info => ({ info, config })),
    );
    this.list_rank.scrollY = 0;
    this.lb_empty.visible = !ranks.length;
    showSelf(this.gp_self, selfRank, config);
  }
}
