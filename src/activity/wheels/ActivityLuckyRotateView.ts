import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readList } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { holds } from '../rows.ts';
import type { Prize } from './PrizeWheel.ts';

type Pool = [
  unused: unknown,
  /** Its slot stays bright. */
  isEndless: unknown,
  unused2: unknown,
  items: [unused: unknown, rewards: Json<Triple[]>][],
];

export type RotateActivity = ActivityVO<
  [
    costs: [one: Json<Triple[]>, ten: Json<Triple[]>],
    refresh: [unused: unknown, costs: Json<Triple[]>],
    pools: Pool[],
  ],
  activity.LuckyRotateInfo
>;

/** One spin or ten. */
type Spins = 1 | 2;

const costOf = ({ content }: RotateActivity, spins: Spins): Triple[] => readTriples(content[0][spins - 1]);

function prizesOf({ content, data }: RotateActivity): Prize[] {
  const [, , pools] = content;
  return readList<[pool: number, item: number]>(data.itemList).map(([code, number]) => {
    const [, isEndless, , items] = pools[code - 1]!;
    return {
      reward: readTriples(items[number - 1]?.[1])[0],
      isTaken: !isEndless && holds(data.targeted, code),
    };
  });
}

/** A wheel over eight pools: the server shows one thing of each, and draws others for a price. */
export class ActivityLuckyRotateView extends skinned(
  'ActivityLuckyRotateViewSkin',
  ActivityCommonView<RotateActivity>,
) {
  /** The free refresh that has come, and was asked for. */
  #asked = 0;

  protected override childrenCreated(): void {
    this.btn_rotate1.onTap(() => this.#spin(1));
    this.btn_rotate10.onTap(() => this.#spin(2));
    this.btn_refresh.btn_oppr.skinName = 'SecondaryButtonSkin';
    this.btn_refresh.btn_oppr.onTap(() => this.#askRefresh());
    this.repeat(1000, () => this.#countDown());
  }

  override draw(activity: RotateActivity): void {
    const [one, ten] = [costOf(activity, 1), costOf(activity, 2)];
    const look = { style: CommonIconStyle.RIGHT, needBg: true };
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.CommonResourceBar.updateBar({ costs: one, width: 165 });
    if (one[0]) this.cost1.updateItem({ cost: one[0], ...look });
    if (ten[0]) this.cost10.updateItem({ cost: ten[0], ...look });
    const isFree = Boolean(activity.data.cFreeRefreshTimes);
    this.btn_refresh.updateData({
      text: isFree ? '免费刷新' : '刷新',
      cost: isFree ? undefined : readTriples(activity.content[1][1])[0],
    });
    if (!this.wheel.isTurning) this.wheel.show(prizesOf(activity));
    this.#countDown();
  }

  async #spin(index: Spins): Promise<void> {
    const { code, info } = this;
    if (!info?.data) return;
    if (!canPay(costOf(info, index))) return tell('道具不足');
    await GameMVC.activityPy.claim(
      code,
      'LuckyRotateRotate',
      { index, code },
      {
        play: async ({ poolCodes, showRewards }) => {
          await this.wheel.rotateToIndex((poolCodes[0] ?? 1) - 1);
          facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: showRewards });
          return true;
        },
      },
    );
  }

  #askRefresh(): void {
    const { info } = this;
    if (!info?.data) return;
    const isFree = Boolean(info.data.cFreeRefreshTimes);
    confirm(
      isFree
        ? '确定消耗免费次数进行刷新商品吗？'
        : {
            cost: info.content[1][1],
            costTips: '购买一次刷新次数',
            cb: true,
            source: 'ACTIVITY_LUCKROTATE',
          },
      () => this.#refresh(isFree),
    );
  }

  /** Nobody pays for what has become free while they were asked. */
  async #refresh(wasFree: boolean): Promise<void> {
    const { code, info } = this;
    const isFree = wasFree || Boolean(info?.data?.cFreeRefreshTimes);
    await GameMVC.activityPy.claim(code, 'LuckyRotateRefresh', { isFree, code });
  }

  /** To the next free refresh. */
  #countDown(): void {
    const { nFreeRefreshDt = 0 } = this.info?.data ?? {};
    const left = nFreeRefreshDt - serverTime();
    this.lb_nextFreeTime.text = nFreeRefreshDt
      ? `${Utils.TimerManager.getFormatBySecond1(left)}后免费刷新`
      : '';
    if (!nFreeRefreshDt || left >= 0 || this.#asked === nFreeRefreshDt) return;
    this.#asked = nFreeRefreshDt;
    void GameMVC.activityPy.GetActivityInfo(this.code);
  }
}
