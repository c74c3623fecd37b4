import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { figureOf, HOSTESS } from '../base/figures.ts';
import { ActivityCommonPanel } from '../base/screens.ts';

export interface Gift {
  name: string;
  note?: string;
  /** A hero's code, or the name of an animation. */
  model: number | string | undefined;
  rewards: readonly Triple[];
  price?: string;
  status: RewardStatus;
  btnText: string;
  btnFunc: (() => void) | undefined;
}

const SOLD: readonly RewardStatus[] = [S.RECEIVED, S.HASBUY];

/** A pop-up with one gift. */
export class GiftPanel<Activity extends ActivityVO = ActivityVO> extends skinned(
  'GiftPanelSkin',
  ActivityCommonPanel,
)<Activity> {
  #gift: Gift | undefined;
  #model: Gift['model'];

  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.#gift && act(this.#gift));
  }

  protected present(gift: Gift): void {
    const { name, note, model = HOSTESS, rewards, price, status, btnText } = gift;
    this.frame.title = readCell(Config.activityConfigs()[this.code]?.des_title)[0] ?? '';
    this.lb_name.text = name;
    this.lb_note.isPresent = Boolean(note);
    this.lb_note.text = note;
    this.lb_price.isPresent = Boolean(price);
    this.lb_price.text = price;
    this.btn_buy.skinName = SOLD.includes(status) ? 'DoneButtonSkin' : 'PrimaryButtonSkin';
    this.btn_buy.label = btnText;
    this.state = rewards.length > 4 ? 'many' : '';
    showRewards(this.gp_reward, rewards as Triple[], 0.98);
    if (model !== this.#model) this.heroModel.update({ ...figureOf(model), isStatic: true });
    this.#model = model;
    this.#gift = gift;
  }
}
