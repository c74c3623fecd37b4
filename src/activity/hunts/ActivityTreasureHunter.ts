/*
 * Runs two kinds of activity on one board of twelve cells: a hunt whose draws are paid for, and a
 * wheel whose draws are earned by recharging. draw picks the matching half of the skin with
 * isWheel and fills the cells. The buttons lead to #buy or #spend, which refuse or go on to #hunt;
 * that asks for the reward and lets the light run to the result. #light and #cells are set in
 * childrenCreated, so draw must not come before it.
 */
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { readList } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BTN_STYLE } from '../../ui/dialogs/TipsDialog.ts';
import { HOSTESS } from '../base/figures.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { goRecharge } from '../money.ts';
import { canPay } from '../base/costs.ts';
import { CELLS, goalOf, isWheel, treasuresOf, type HuntActivity, type WheelActivity } from './board.ts';
import { ActivityTreasureHunterRecordPanel, drawnIn, LableItemRender, linesOf } from './records.ts';
import { RunningLight } from './RunningLight.ts';
import type { TreasureItem } from './TreasureItem.ts';

const CHANGES = 10_000;
const welcomeText = [
  '欢迎各位勇士前来夺宝！',
  '祝大家好运连连，惊喜不断！',
  '嘿嘿！我这有很多宝贝！你想要吗？',
];

/** One draw or ten. */
type Draws = 1 | 2;

/** The light shows one result of ten: a corner of the board, if one was drawn. */
const corners = [1, 4, 7, 10];

/**
 * A single draw stops at its one result. Ten results such as 2, 5, 8, 4, 11 stop at 4, the first
 * corner among them; without a corner the last result counts. An empty list gives cell 1, so the
 * light has a valid place to go to.
 */
const stopOf = (shown: readonly number[], draws: Draws): number =>
  (draws === 2 ? (shown.find(cell => corners.includes(cell)) ?? shown.at(-1)) : shown[0]) ?? 1;

/** Twelve prizes in a ring; a light runs to what was drawn. Draws are paid for, or earned by recharging. */
export class ActivityTreasureHunter extends skinned(
  'ActivityTreasureHunterSkin',
  ActivityCommonView<HuntActivity | WheelActivity>,
) {
  #cells: TreasureItem[] = [];
  #light!: RunningLight;

  protected override childrenCreated(): void {
    // The order of this array is the order of the ring: result 1 belongs to img_0, and the light's
    // places are taken from the same array.
    this.#cells = Array.from({ length: CELLS }, (_, index) => this[`img_${index}` as 'img_0']);
    this.#light = new RunningLight(
      [this.gp_move, this.gp_move0, this.gp_move1],
      this.#cells.map(({ left: x = 0, top: y = 0 }) => ({ x, y })),
    );
    this.btn_1.btn_btn.skinName = 'SecondaryButtonSkin';
    // One guard for both buttons: while a hunt of either size runs, a tap on the other starts
    // nothing.
    const hunt = oneAtATime((draws: Draws) => this.#buy(draws));
    this.btn_1.btn_btn.onTap(() => void hunt(1));
    this.btn_10.btn_btn.onTap(() => void hunt(2));
    this.btn_rr_oprt.onTap(oneAtATime(() => this.#spend()));
    this.btn_rr_record.onTap(() => {
      const { records } = this.info?.data ?? {};
      PopUpManager.addPopUp({ obj: new ActivityTreasureHunterRecordPanel({ records }) });
    });
    this.btn_detail.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[2] ?? []));
    this.heroModel.update({ model: HOSTESS });
    let text = 0;
    this.lb_welcome_tip.text = welcomeText[text];
    // The counter goes up before it is used, so the first change shows the second text; the
    // remainder leads from the third back to the first.
    this.repeat(CHANGES, () => (this.lb_welcome_tip.text = welcomeText[++text % welcomeText.length]));
  }

  override draw(activity: HuntActivity | WheelActivity): void {
    const isRechargeRotate = isWheel(activity);
    this.gp_treasureHunter.visible = !isRechargeRotate;
    this.gp_rechargeRotate.visible = isRechargeRotate;
    this.img_bg.source = isRechargeRotate ? 'newactivity_img_zpdt_png' : 'xydb_img_ditu_png';
    this.img_title.source = isRechargeRotate ? 'newactivity_img_lczp_png' : undefined;
    this.updateActivityTime(isRechargeRotate ? this.blb_rr_time : this.blb_time, '');
    if (isRechargeRotate) this.#drawWheel(activity);
    else this.#drawHunt(activity);
    // News that comes while the light runs would tell where it stops.
    if (this.#light.isRunning) return;
    // Treasures beyond the twelve cells are passed over.
    for (const [index, treasure] of treasuresOf(activity).entries()) this.#cells[index]?.update(treasure);
  }

  #drawHunt({ content, data }: HuntActivity): void {
    const [one, ten] = content[0].map(price => readTriples(price)[0]);
    this.btn_1.updateData({ source: 'xydb_btn_anniushang_png', text: '1次', cost: one });
    this.btn_10.updateData({ source: 'xydb_btn_anniuxia_png', text: '10次', cost: ten });
    // Newest first. The sort works on the new array from linesOf and leaves the activity's records
    // as they were told.
    const lines = linesOf(data.records).sort((a, b) => b.dt - a.dt);
    this.gp_empty.visible = !lines.length;
    this.list_item.show(LableItemRender, lines);
  }

  #drawWheel(activity: WheelActivity): void {
    const { times = 0, amounts = 0 } = activity.data;
    const goal = goalOf(activity);
    // Capped so that the bar and its text never go past the goal: with goals 30 and 60, 40
    // recharged gives 40/60 and 500 gives 60/60.
    const reached = Math.min(amounts, goal);
    this.blb_rr_reTime.text = String(times);
    this.pb_rr.maximum = goal;
    this.pb_rr.value = reached;
    this.blb_rr_progress.text = `${reached}/${goal}`;
  }

  /**
   * Returns nothing when no request is made: without data, on a wheel, or when the price cannot be
   * paid. The price list has one draw at index 0 and ten at index 1.
   */
  #buy(draws: Draws): Promise<unknown> | void {
    const { info } = this;
    if (!info?.data || isWheel(info)) return;
    if (!canPay(info.content[0][draws - 1])) return tell('您的钻石不足！');
    return this.#hunt(draws, { num: draws });
  }

  /**
   * The order of the checks matters. Draws that are left are used first; without any, a full list
   * of won prizes ends it with a message, and otherwise the player is offered to recharge. The
   * wheel's request carries no num.
   */
  #spend(): Promise<unknown> | void {
    const { info } = this;
    if (!info?.data || !isWheel(info)) return;
    const { times = 0, targeted } = info.data;
    if (times > 0) return this.#hunt(1);
    if (readList<number>(targeted).length >= CELLS) return tell('已获得所有奖励');
    confirm(
      {
        commonTips: '累充达到目标可获得抽奖次数',
        btnStyle: { cancel: BTN_STYLE.CANCEL, confirm: BTN_STYLE.RECHARGE },
      },
      goRecharge,
    );
  }

  /** The state and the reward are told when the light has stopped, also if the player has left by then. */
  #hunt(draws: Draws, body: { num?: number } = {}): Promise<unknown> {
    return this.getReward(
      { code: this.code, ...body },
      {
        // The number of draws serves as the number of even laps too, so ten draws run one lap
        // longer than one. Results count from 1 and the light's places from 0, hence the - 1.
        play: ({ info }) => this.#light.run(draws, stopOf(drawnIn(info), draws) - 1),
        closed: () => this.#light.fade(),
      },
    );
  }
}
