import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { serverTime } from '../data/calendar.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import type { ranking } from '../gen/messages.ts';
import type { RankRow } from '../ui/ranks/definitions.ts';

interface RankList {
  ranks: RankRow[];
  selfRank?: RankRow | undefined;
}

interface Source {
  rankType?: number;
  rankingType?: number;
  /** Seconds for which a list is good. */
  refreshInterval?: number;
  isTeam?: boolean;
}

/** Leaderboards, kept for a moment each. */
export class RankPy extends BaseProxy {
  static readonly N = 'RankProxy';
  REFRESH_INTERVAL = 15;
  readonly #lists = new Map<number, { rankList: RankList; dt: number }>();

  constructor() {
    super(RankPy.N);
  }

  async GetRankList(source: number | Source): Promise<RankList | undefined> {
    const {
      rankType,
      rankingType,
      refreshInterval = this.REFRESH_INTERVAL,
      isTeam,
    }: Source = typeof source === 'number' ? { rankType: source } : source;
    const type = rankType ?? rankingType ?? 0;
    if (!type) return undefined;
    const held = this.#lists.get(type);
    if (held && serverTime() - held.dt < refreshInterval) return held.rankList;
    const message = isTeam ? 'GetTeamCommonRank' : 'GetCommonRank';
    const reply = await ask('ranking', message, { rankType: type });
    if (reply) this.#store(type, reply);
    return reply;
  }

  getSelfRank(type: number): RankRow | undefined {
    return this.#lists.get(type)?.rankList.selfRank;
  }

  updateRankData({ rankType = 0, ranks }: ranking.CommonRankP): void {
    const selfRank = ranks.find(({ playerBaseInfo }) => GameMVC.loginPy.isSelf(playerBaseInfo?.playerId));
    this.#store(rankType, { ranks, selfRank });
    notify(CN.RANK_LIST_UPDATE);
  }

  #store(type: number, rankList: RankList): void {
    this.#lists.set(type, { rankList, dt: serverTime() });
  }
}
