import { MovieClipTools } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { buyOffer, moneyText } from '../money.ts';
import { isRecorded, type Counts } from '../rows.ts';
import { GiftPanel } from './GiftPanel.ts';

type Row = [
  order: number,
  id: number,
  goods: number,
  rewards: Json<Triple[]>,
  name: string,
  model: string,
  clip: string,
];

type LadderActivity = ActivityVO<Row[], { day: number; targeted: Counts }>;

/** The next one, from its day on. */
export function nextPack({ content, data }: LadderActivity): Row | undefined {
  let next = 1;
  while (isRecorded(data.targeted, next)) next++;
  return (data.day ?? 0) < next ? undefined : [...content].sort(([a], [b]) => a - b)[next - 1];
}

/** Packs in a fixed order: each day unlocks one more. Closes as long as there is none to buy. */
export class Activity174 extends GiftPanel<LadderActivity> {
  #clip = '';

  override draw(activity: LadderActivity): void {
    const row = nextPack(activity);
    if (!row) return this.hide();
    const [, id, goodsId, rewards, name, model, clip] = row;
    const goods = GameMVC.rechargePy.getGoodInfo(goodsId);
    this.present({
      name,
      model,
      rewards: readTriples(rewards),
      status: S.CANBUY,
      btnText: goods ? moneyText(goods.price) : '商品错误',
      btnFunc: () => (goods ? buyOffer(goods, this.code, { uuid: id }) : tell('找不到商品信息')),
    });
    this.state = 'preview';
    this.updateActivityTime(this.bm_time);
    this.#preview(clip);
  }

  /** How the thing moves. */
  #preview(name: string): void {
    if (name === this.#clip) return;
    this.#clip = name;
    this.gp_preview.removeAll();
    MovieClipTools.play({ effectName: name, parent: this.gp_preview, loop: true }).catch(() => {});
  }
}
