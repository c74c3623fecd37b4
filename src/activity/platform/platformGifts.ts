import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readRecord } from '../../engine/json.ts';
import { pageParams } from '../../net/pageParams.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { holds, type Ids } from '../rows.ts';

/** The parameter is a level, or which members a daily gift is for. */
type Gift = [id: number, rewards: Json<Triple[]>, parameter: number];

type GiftActivity = ActivityVO<[welcome: Gift[], levels: Gift[], daily: Gift[]], { targeted: Ids }>;

interface Offer {
  title: string;
  isDue: boolean;
  /** Why it can't be taken yet. */
  refusal?: string;
}

/** Gifts for who comes from the platform's hall of games: for registering, for levels, and one for every day. */
export class Activity208 extends ActivityCommonListView<GiftActivity> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.redraw());
  }

  protected override getDataList({ code, content, data }: GiftActivity): ActivityRow[] {
    const [welcome, levels, daily] = content;
    const offers: [Gift, Offer][] = [
      ...welcome.map((gift): [Gift, Offer] => [gift, { title: '新手注册礼包', isDue: true }]),
      ...levels.map((gift): [Gift, Offer] => [gift, forLevel(gift[2])]),
      ...daily.map((gift): [Gift, Offer] => [gift, this.dailyOffer(gift[2])]),
    ];
    return offers.map(([[id, rewards], { title, isDue, refusal = '' }]) => {
      const status = holds(data.targeted, id) ? S.RECEIVED : isDue ? S.AVAILABLE : S.UNAVAILABLE;
      const btnFunc =
        status === S.UNAVAILABLE ? () => tell(refusal) : this.claimOf(status, { code, id, num: 0 });
      return { id, title, rewards, status, btnFunc };
    });
  }

  protected dailyOffer(_parameter: number): Offer {
    return { title: '每日活跃礼包', isDue: true };
  }
}

const forLevel = (level: number): Offer => ({
  title: `专属${level}级礼包`,
  isDue: GameMVC.playerPy.playerInfoVO.level >= level,
  refusal: '等级不足',
});

/** What the platform calls its members, and how it marks them in the page's parameters. */
const members: Record<number, readonly [name: string, flag: string]> = {
  1: ['蓝钻', 'is_blue_vip'],
  2: ['豪华蓝钻', 'is_super_blue_vip'],
  3: ['年费蓝钻', 'is_blue_year_vip'],
};

/** The same for members of the platform, who get more every day. */
export class Activity209 extends Activity208 {
  protected override dailyOffer(kind: number): Offer {
    const [name, flag] = members[kind] ?? [];
    return {
      title: name ? `${name}每日活跃礼包` : '',
      isDue: Boolean(flag && Number(readRecord(pageParams().blueVip)[flag])),
      refusal: `${name ?? '年费蓝钻'}用户可领取`,
    };
  }
}
