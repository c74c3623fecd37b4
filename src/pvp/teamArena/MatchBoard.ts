import { GameMVC } from '../../app/GameMVC.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { RankRow } from '../../ui/ranks/definitions.ts';
import { rankIcon } from '../../ui/ranks/panels.ts';
import { winnerOf } from './MatchDay.ts';
import { show, showRecords } from './records.ts';

const { MatchBattle } = TeamArenaStatus;

class MatchRank extends skinned('TeamArenaRankSkin', ItemRenderer)<RankRow> {
  protected override childrenCreated(): void {
    this.btn_review.onTap(() => {
      const { team } = this.data;
      if (GameMVC.battleZoneArenaPy.getTeamArenaStatus() === MatchBattle) void showRecords(team!.id!);
      else if (team) show('TEAM_INFO', { team });
    });
  }

  protected override dataChanged(): void {
    const { rank = 0, team, key = 0 } = this.data;
    const medal = rankIcon(rank);
    this.img_rank.source = medal;
    this.lb_rank.text = medal ? '' : rank;
    this.lb_name.text = team?.name;
    this.lb_score.text = key;
  }
}

/** The ranking of all teams, and the newest results. */
export class MatchBoard extends skinned('TeamArenaMatchSkin', Component) {
  #ranks: readonly RankRow[] = [];
  #known = -1;
  #isBattle = false;

  constructor() {
    super();
    this.createParts();
  }

  async update(status: TeamArenaStatus): Promise<void> {
    this.#isBattle = status === MatchBattle;
    this.gp_feed.isPresent = this.#isBattle;
    this.scl.bottom = this.#isBattle ? 252 : 24;
    if (this.#isBattle) void GameMVC.battleZoneArenaPy.fetchAllRecord();
    const source = { rankType: RankingType.RankingTypeTeamArena, isTeam: true, refreshInterval: 0 };
    const list = await GameMVC.rankPy.GetRankList(source);
    if (!list || !this.stage) return;
    const { ranks } = list;
    this.#ranks = ranks;
    this.#known = -1;
    this.gp_empty.visible = !ranks.length;
    this.tick();
  }

  askForResults(): void {
    if (!this.#isBattle) return;
    // Teams may have no places before they have fought.
    if (this.gp_empty.visible) void this.update(MatchBattle);
    else void GameMVC.battleZoneArenaPy.fetchAllRecord();
  }

  /** While the results come in, wins count instead of the server's points. */
  tick(): void {
    const known = (this.#isBattle && GameMVC.battleZoneArenaPy.matchDay?.known) || [];
    if (known.length === this.#known) return;
    this.#known = known.length;
    const winsOf = (id?: number) => known.filter(record => winnerOf(record) === id).length;
    this.list_rank.show(
      MatchRank,
      this.#isBattle
        ? this.#ranks
            .map(row => ({ ...row, key: winsOf(row.team?.id) }))
            .sort((a, b) => b.key - a.key)
            .map((row, index) => ({ ...row, rank: index + 1 }))
        : this.#ranks,
    );
    this.lb_results.text = known
      .slice(-5)
      .map(record => {
        const [first, second] = [record.challengerTeam?.name, record.team?.name];
        return winnerOf(record) === record.teamId ? `${second} 击败 ${first}` : `${first} 击败 ${second}`;
      })
      .join('\n');
    this.lb_waiting.visible = !known.length;
  }
}
