import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { Ranking, RankRow } from '../../ui/ranks/definitions.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { askPopularity, FANS, OWN_FANS, OWN_IDOLS, REWARDS, type Popularity } from './popularity.ts';
import { dressWorship, worship, type WorshipActivity } from './worship.ts';

const open = (module: Ranking, more: object = {}) =>
  facade().showSubView('RankMediator', 'COMMON', { module, ...more });

/** One of the first three, with what can be done for them. */
export class PodiumPlace extends skinned('PodiumPlaceSkin', Component) {
  #row: RankRow | undefined;
  #place = 0;

  protected override childrenCreated(): void {
    this.btn_vote.onTap(() => this.#vote());
    this.btn_fans.onTap(() => this.#showFans());
  }

  setPlace(place: number): void {
    this.#place = place;
    this.idol.light(place);
  }

  show(row: RankRow | undefined): void {
    this.#row = row;
    this.idol.show(row, 1);
    this.lb_popularity.text = `人气:${row?.key ?? 0}`;
    this.lb_name.text = row?.playerBaseInfo?.name ?? '虚席以待';
  }

  #vote(): void {
    const { playerId } = this.#row?.playerBaseInfo ?? {};
    if (playerId) worship(playerId, '不能膜拜自己');
    else tell(`第${this.#place}名不存在`);
  }

  async #showFans(): Promise<void> {
    const module = FANS[this.#place - 1]!;
    const list = await GameMVC.rankPy.GetRankList(RankingType[module]);
    if (!list || !this.stage) return;
    const { ranks } = list;
    if (!ranks.length) return tell('暂无粉丝');
    const { fashionCode } = this.idol;
    open(module, fashionCode ? { roleModel: { vo: { fashionCode } } } : {});
  }
}
registerClass('PodiumPlace', PodiumPlace);

/** Everybody after them. */
class Activity223Item extends skinned('Activity223Item', ItemRenderer)<{
  row: RankRow;
  activity: WorshipActivity;
}> {
  protected override childrenCreated(): void {
    this.btn_ope.onTap(() => worship(this.data.row.playerBaseInfo?.playerId ?? 0, '不能给自己打榜'));
  }

  protected override dataChanged(): void {
    const { row, activity } = this.data;
    const { playerId, name } = row.playerBaseInfo ?? {};
    const showCard = () => facade().showSubView('FriendMediator', 'INFO', { playerId });
    this.lb_rank.text = row.rank;
    this.playerHead.updateData({ vo: row.playerBaseInfo, ignoreLevel: true });
    this.playerHead.addTapEvent(playerId ? showCard : undefined);
    this.lb_name.text = name;
    this.lb_popularity.text = `人气: ${row.key ?? 0}`;
    dressWorship(this.btn_ope, activity);
  }
}

/** Players make each other popular; the first three stand on the podium. */
export class Activity223 extends skinned('Activity223Skin', ActivityCommonPanel<WorshipActivity>) {
  protected override childrenCreated(): void {
    this.#places.forEach((place, index) => place.setPlace(index + 1));
    this.btn_reward.onTap(() => open(REWARDS));
    this.btn_get.onTap(() => open(OWN_FANS));
    this.btn_give.onTap(() => open(OWN_IDOLS));
  }

  override draw(activity: WorshipActivity): void {
    for (const { btn_vote } of this.#places) dressWorship(btn_vote, activity);
    void askPopularity().then(list => list && this.stage && this.#show(list, activity));
  }

  get #places(): PodiumPlace[] {
    return [this.place1, this.place2, this.place3];
  }

  #show({ ranks, selfRank }: Popularity, activity: WorshipActivity): void {
    if (ranks.length) {
      this.#places.forEach((place, index) => place.show(ranks[index]));
      const others = ranks.slice(3);
      this.list_item.show(
        Activity223Item,
        others.map(row => ({ row, activity })),
      );
      this.gp_empty.visible = !others.length;
    }
    const { playerInfoVO } = GameMVC.playerPy;
    this.playerHead_self.updateData({ vo: playerInfoVO, ignoreLevel: true });
    this.lb_name_self.text = playerInfoVO.name;
    this.lb_rank_self.text = selfRank?.rank ? `第${selfRank.rank}名` : '暂无排名';
    this.lb_tips_popularity.text = `人气: ${selfRank?.key ?? 0}`;
  }
}
