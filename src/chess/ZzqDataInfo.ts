import { facade } from '../app/AppFacade.ts';
import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { readList } from '../engine/json.ts';
import { Component } from '../engine/ui/Component.ts';
import { ItemRenderer } from '../engine/ui/ItemRenderer.ts';
import type { wchess } from '../gen/messages.ts';
import { RANK_TYPE, tierOf, tierWord } from '../ui/ranks/tiers.ts';
import { showHalos } from './halos.ts';
import { BaseItemForChessFactory, distinctKinds, showLineUp } from './icons.ts';

type Places = readonly (readonly [place: number, count: number])[];

const MEDALS = 3;
const SEATS = 6;
const RECENT = 10;

const share = (part: number, whole: number, digits = 0): string =>
  `${whole ? ((100 * part) / whole).toFixed(digits) : 0}%`;
const countOf = (places: Places, upTo = Infinity): number =>
  places.reduce((sum, [place, count]) => sum + (place <= upTo ? count : 0), 0);
const meanOf = (places: Places): number => {
  const games = countOf(places);
  return games ? places.reduce((sum, [place, count]) => sum + place * count, 0) / games : 0;
};

interface Game {
  dt: number;
  rank: number;
  resultUuid: string;
  grade?: number;
  stationList: string;
}

const gamesOf = (info: wchess.SPlayerCount): Game[] =>
  [...readList<Game>(info.records)].sort((a, b) => b.dt - a.dt);

const medalOf = (rank: number): string | undefined =>
  rank <= MEDALS ? `jjc_icon_pm_${rank}_png` : undefined;

/** A label and a figure. */
class Figure extends skinned('ZzqFigureSkin', Component) {
  constructor(name: string, value: string) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_value.text = value;
  }
}

class Place extends skinned('ZzqPlaceSkin', Component) {
  constructor(rank: number) {
    super();
    this.createParts();
    this.img_medal.source = medalOf(rank);
    this.lb_rank.text = rank > MEDALS ? String(rank) : '';
  }
}

class HistoryItem extends skinned('ZzqDataHistoryItemSkin', ItemRenderer)<Game> {
  protected override childrenCreated(): void {
    this.onTap(async () => {
      const reply = await GameMVC.zzqPy.GetWchessResultLog(this.data.resultUuid);
      if (reply?.info && this.stage)
        facade().showSubView('ZzqMediator', 'RESULT', { vo: reply.info.players, ownRank: this.data.rank });
    });
  }

  protected override dataChanged(): void {
    const { rank, stationList, grade } = this.data;
    this.img_medal.source = medalOf(rank);
    this.lb_rank.text = rank > MEDALS ? String(rank) : '';
    showLineUp(this.gp_team, { stationList }, 0.42);
    this.tier.update(RANK_TYPE.ZZQ, grade);
    const codes = readList<[number, number]>(stationList).map(([, code]) => code);
    showHalos(this.gp_halo, distinctKinds(codes), 32);
  }
}

class RecommendItem extends skinned('ZzqDataRecommendItemSkin', ItemRenderer) {
  protected override dataChanged(): void {
    const { content, stationList } = this.data;
    const codes = readCell<number[]>(stationList);
    this.lb_text.text = content;
    this.gp_team.removeAll();
    for (const code of codes) {
      const icon = BaseItemForChessFactory.create({ code, noStar: true });
      this.gp_team.add(Object.assign(icon, { scaleX: 0.66, scaleY: 0.66, touchEnabled: false }));
    }
    showHalos(this.gp_buff, codes, 36);
  }
}

/** A kind of hero over all games. */
interface HeroCount {
  count: wchess.SHeroCount;
  games: number;
}

const placesOf = ({ count }: HeroCount): Places => readList(count.rankTimes);

const COLUMNS = [
  { label: '出场率', key: ({ count }: HeroCount) => count.appearTimes ?? 0 },
  { label: '胜率', key: ({ count }: HeroCount) => (count.successTimes ?? 0) / (count.appearTimes || 1) },
  { label: '平均名次', key: (entry: HeroCount) => meanOf(placesOf(entry)) },
] as const;

class HeroItem extends skinned('ZzqDataHeroItemSkin', ItemRenderer)<HeroCount> {
  protected override dataChanged(): void {
    const { count, games } = this.data;
    const row = Object.values(Config.chessHero()).find(({ subType }) => subType === count.subType);
    const appeared = count.appearTimes ?? 0;
    this.gp_item.removeAll();
    const icon = BaseItemForChessFactory.create({ code: row?.code, noStar: true });
    this.gp_item.add(Object.assign(icon, { scaleX: 0.72, scaleY: 0.72, touchEnabled: false }));
    this.lb_rank.text = row?.name;
    this.lb_num1.text = share(appeared, SEATS * games, 1);
    this.lb_num2.text = share(count.successTimes ?? 0, appeared, 1);
    this.lb_num3.text = meanOf(placesOf(this.data)).toFixed(1);
  }
}

const TABS = [
  { label: '信息', title: '个人信息', part: 'gp_myinfo' },
  { label: '英雄', title: '英雄信息', part: 'gp_heroList' },
  { label: '战绩', title: '历史战绩', part: 'gp_history' },
  { label: '阵容', title: '推荐阵容', part: 'gp_recommend' },
] as const;

/** What the player has reached in auto-chess, and what others play. */
export class ZzqDataInfo extends skinned('ZzqDataInfoSkin', BasePanel)<{ info: wchess.SPlayerCount }> {
  #info: wchess.SPlayerCount | undefined;
  #heroes: HeroCount[] | undefined;
  /** The column that the heroes are sorted by, and which way. */
  #order = { column: 0, isFalling: true };

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = TABS.map(({ label }) => label);
    this.tabbar.onItemTap((_label, index) => this.#show(index));
    for (const [index, header] of [this.gp_choose1, this.gp_choose2, this.gp_choose3].entries()) {
      header.onTap(() => {
        const { column, isFalling } = this.#order;
        this.#order = { column: index, isFalling: column !== index || !isFalling };
        this.#sort();
      });
    }
  }

  override updateView(params?: { info: wchess.SPlayerCount }): void {
    super.updateView();
    if (!params) return;
    this.#info = params.info;
    this.#show(this.tabbar.selectedIndex);
  }

  #show(tab: number): void {
    for (const [index, { part }] of TABS.entries()) this[part].visible = index === tab;
    this.frame.title = TABS[tab]!.title;
    if (tab === 0) this.#showOwn();
    else if (tab === 1) void this.#showHeroes();
    else if (tab === 2) this.list_historyItem.show(HistoryItem, gamesOf(this.#info!));
    else this.list_recommend.show(RecommendItem, Object.values(Config.chessRecommend()));
    this.#showEmpty();
  }

  #showEmpty(): void {
    const lists: Record<number, readonly unknown[] | undefined> = {
      1: this.#heroes,
      2: gamesOf(this.#info!),
    };
    this.lb_empty.visible = lists[this.tabbar.selectedIndex]?.length === 0;
  }

  #showOwn(): void {
    const { grade = 0, hGrade = 0, rankTimes } = this.#info!;
    const { curPlayer } = GameMVC.zzqPy;
    const places: Places = readList(rankTimes);
    const games = countOf(places);
    const tierName = (score: number) => tierWord(tierOf(RANK_TYPE.ZZQ, score)?.row);
    this.head.updateData({ vo: curPlayer });
    this.lb_name.text = curPlayer?.name;
    this.lb_now.text = `当前段位：${tierName(grade)}`;
    this.lb_old.text = `最高段位：${tierName(hGrade)}`;
    this.gp_figures.removeAll();
    for (const [name, value] of [
      ['总场次', String(games)],
      ['第一名', String(countOf(places, 1))],
      ['夺冠率', share(countOf(places, 1), games)],
      ['前三名', String(countOf(places, 3))],
      ['前三率', share(countOf(places, 3), games)],
      ['平均名次', games ? meanOf(places).toFixed(1) : '0'],
    ] as const)
      this.gp_figures.add(new Figure(name, value));
    const recent = gamesOf(this.#info!).slice(0, RECENT);
    this.gp_last.removeAll();
    for (const { rank } of recent) this.gp_last.add(new Place(rank));
    const sum = recent.reduce((total, { rank }) => total + rank, 0);
    this.lbl_rank.text = `近${RECENT}场平均名次：${recent.length ? (sum / recent.length).toFixed(1) : 0}`;
  }

  async #showHeroes(): Promise<void> {
    if (!this.#heroes) {
      const reply = await GameMVC.zzqPy.GetWchessHeroCount();
      if (!reply || !this.stage) return;
      this.#heroes = reply.info.map(count => ({ count, games: reply.times ?? 0 }));
    }
    this.#sort();
  }

  #sort(): void {
    const { column, isFalling } = this.#order;
    const { key } = COLUMNS[column]!;
    const way = isFalling ? -1 : 1;
    for (const [index, header] of [this.gp_choose1, this.gp_choose2, this.gp_choose3].entries())
      header.label = `${COLUMNS[index]!.label}${index !== column ? '' : isFalling ? ' ↓' : ' ↑'}`;
    this.list_heroList.show(
      HeroItem,
      [...(this.#heroes ?? [])].sort((a, b) => way * (key(a) - key(b))),
    );
    this.list_heroList.scrollY = 0;
    this.#showEmpty();
  }
}
