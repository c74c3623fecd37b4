import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { buyOffer, moneyText } from '../money.ts';
import { isRecorded, type Counts } from '../rows.ts';
import { GiftPanel } from './GiftPanel.ts';

type Rewards = Json<Triple[]>;
/** The server may draw one of several contents. */
type Row = [day: number, id: number, goods: number, rewards: Rewards | Json<[Rewards][]>, text?: string];

type PackOfDayActivity = ActivityVO<Row[], { day: number; key: number; targeted: Counts }>;

const isDrawn = ({ code }: PackOfDayActivity): boolean => code === A.NewOneYuanGifts;

/** The last of those that are drawn stays. */
function dayOf(activity: PackOfDayActivity): number {
  const { day = 0 } = activity.data;
  return isDrawn(activity) ? Math.min(day, activity.content.length) : day;
}

/** Vanishes with the first gift of the day. */
export function hasPackOfDay(activity: PackOfDayActivity): boolean {
  const today = dayOf(activity);
  return !activity.content.some(([day, id]) => day === today && isRecorded(activity.data.targeted, id));
}

/** The pack of the day: bought once, and another one tomorrow. */
function packOfDay(activity: PackOfDayActivity) {
  const { code, content, data } = activity;
  const day = dayOf(activity);
  const row = content.findLast(([own]) => own === day);
  if (!row) return undefined;
  const [, id, goods, contents, text] = row;
  const rewards = readTriples(
    isDrawn(activity)
      ? readCell(contents as Json<[Rewards][]>)[(data.key ?? 0) - 1]?.[0]
      : (contents as Rewards),
  );
  const hero = rewards.findLast(([type]) => type === EEntityType.EEntityTypeHero)?.[1];
  return {
    id,
    rewards,
    goods: GameMVC.rechargePy.getGoodInfo(goods),
    model: isDrawn(activity) ? text : hero,
    note: code === A.OneYuanGifts ? text : undefined,
    isBought: isRecorded(data.targeted, id),
  };
}

const premium: readonly number[] = [A.SixtyEightYuanGifts, A.OneYuanGifts2];

/** Packs that change every day: for one yuan, or for more. */
export class ActivityOneYuanGifts extends GiftPanel<PackOfDayActivity> {
  override draw(activity: PackOfDayActivity): void {
    const pack = packOfDay(activity);
    if (!pack) return;
    const { id, goods, isBought, note, ...gift } = pack;
    const { code } = this;
    this.present({
      ...gift,
      name: `第${dayOf(activity)}天礼包`,
      note: note ?? '',
      price: goods && code !== A.OneYuanGifts ? `售价：${moneyText(goods.price)}` : '',
      status: isBought ? S.RECEIVED : S.CANBUY,
      btnText: isBought ? '已领取' : premium.includes(code) ? '购买' : `${moneyText(1)}购买`,
      btnFunc: isBought
        ? () => tell('已购买')
        : () => (goods ? buyOffer(goods, code, { uuid: id }) : tell('找不到商品信息')),
    });
  }
}
