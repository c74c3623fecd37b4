import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { colors } from '../../data/display/colors.ts';
import { REWARD_TYPE } from '../../ui/dialogs/RewardPanel.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { RecordPanel } from '../draws/RecordPanel.ts';
import type { Prize } from './PrizeWheel.ts';
import { spin } from './spin.ts';

/** A slot with a share pays that part of a pool: the zone's, else the player's own. */
type Slot = [id: number, rewards: Json<Triple[]>, unused: unknown, zoneShare?: number, ownShare?: number];

interface Winner {
  id: number;
  name: string;
  num: number;
  dt: number;
}

export type LotteryActivity = ActivityVO<
  [slots: Slot[], rules: string[][]],
  {
    /** The player's own pool. */
    diamond?: number;
    zoneDiamond?: number;
    /** Turns that are left. */
    count?: number;
    /** Recharged today. */
    recharge?: number;
    record?: Winner[];
  }
>;

const winnersOf = ({ data }: LotteryActivity): Winner[] =>
  [...(data.record ?? [])].sort((a, b) => b.dt - a.dt);

function prizesOf({ content, data }: LotteryActivity): Prize[] {
  return content[0].map(([, rewards, , zoneShare, ownShare]) => {
    const [reward] = readTriples(rewards);
    if (!zoneShare && !ownShare) return { reward };
    const [pool, share, name, picture] = zoneShare
      ? [data.zoneDiamond, zoneShare, '战区', 'zsle_icon_zhan_png']
      : [data.diamond, ownShare!, '个人', 'zsle_icon_ge_png'];
    const amount = Math.ceil((pool ?? 0) * share);
    const preview = { rewards: [[1, 1, amount]], type: REWARD_TYPE.OBTAIN };
    return {
      // The pool says how much it is.
      reward: reward ?? [1, 1, 0],
      picture,
      isTaken: !amount,
      isRare: true,
      tap: () =>
        amount
          ? void facade().showSubView('CommonMediator', 'REWARD_PANEL', preview)
          : tell(`当前无${name}奖池钻石`),
    };
  });
}

/** A wheel whose best prizes grow: a pool of the player's, and one of the whole zone. */
export class Activity170 extends skinned('Activity170', ActivityCommonView<LotteryActivity>) {
  protected override childrenCreated(): void {
    this.btn_roll.onTap(() => spin(this.wheel, this.code, this.info?.data?.count, 'rewardCode'));
    this.btn_guide.onTap(() => GameMVC.activityMed.showHelpDialog(this.info?.content[1] ?? []));
    this.btn_record.onTap(() => this.#showWinners());
  }

  override draw(activity: LotteryActivity): void {
    const { diamond = 0, zoneDiamond = 0, count = 0, recharge = 0 } = activity.data;
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.bm_selfRewardPool.text = MathUtils.formatNumStyle1(diamond);
    this.bm_zoneRewardPool.text = MathUtils.formatNumStyle1(zoneDiamond);
    this.bm_times.text = `剩余次数 ${count}`;
    this.bm_tips.text = count ? '(每日重置)' : recharge ? '(当天抽奖完毕)' : '(当天任意充值一次获得)';
    this.bm_tips.textColor = count ? colors.success : colors.textSecond;
    if (!this.wheel.isTurning) this.wheel.show(prizesOf(activity));
    this.#tellWinners(activity);
  }

  #tellWinners(activity: LotteryActivity): void {
    const [slots] = activity.content;
    const strong = { bold: true, textColor: colors.teal };
    this.gp_record.removeAll();
    for (const { id, name, num } of winnersOf(activity)) {
      const isOwn = slots.some(([slot, , , , share]) => slot === id && share);
      const textFlow = [
        { text: '祝贺' },
        { text: name, style: strong },
        { text: '喜中' },
        { text: isOwn ? '个人钻石大奖' : '战区钻石大奖', style: strong },
        { text: '，获得钻石' },
        { text: MathUtils.formatNumStyle1(num), style: strong },
      ];
      this.gp_record.add(Object.assign(new Label(), { size: 22, textFlow }));
    }
  }

  #showWinners(): void {
    const records = (this.info?.data ? winnersOf(this.info) : []).map(({ name, num, dt }) => ({
      textFlow: [{ text: `恭喜${name}抽中${MathUtils.formatNumStyle1(num)}钻石。` }],
      dt,
    }));
    PopUpManager.addPopUp({ obj: new RecordPanel({ records, title: '中奖记录' }) });
  }
}
