import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { redPacketNow, type Packet, type PacketActivity } from './redPacket.ts';

const SHOWN = 7;
const CHANGES = 5000;

const refusals = { taken: '未到下次领取时间', coming: '未到领取时间', over: '活动未开启' };

/** What somebody found in theirs. */
class ActivityTimerLuckyMoneyItem extends skinned('ActivityTimerLuckyMoneyItem', ItemRenderer)<Packet> {
  protected override dataChanged(): void {
    const { name, rewards } = this.data;
    const [{ code, num } = { code: 0, num: 0 }] = rewards;
    const thing = GameMVC.backpackPy.getInfoByCode(code).info;
    this.lb_name.text = name;
    this.lb_rewardName.text = thing?.name;
    this.lb_rewardName.textColor = toneOnPaper(Number(thing?.color ?? 0));
    this.lb_num.text = `×${num}`;
  }
}

/** The red packet of the hour, and what others found in theirs. */
export class ActivityTimerLuckyMoney extends skinned('RedPocketView', ActivityCommonPanel<PacketActivity>) {
  protected override childrenCreated(): void {
    this.btn_open.onTap(oneAtATime(() => this.#open()));
    this.repeat(CHANGES, () => this.#tellOthers());
    void GameMVC.activityPy.GetActivityInfo(EActivityType.TimerLuckyMoney);
  }

  override draw(): void {
    this.#tellOthers();
  }

  async #open(): Promise<void> {
    const { code, info } = this;
    if (!info?.data) return;
    const state = redPacketNow(info);
    if (state !== 'ready') return tell(refusals[state]);
    this.btn_open.visible = false;
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_weixinhongbao', parent: this.gp_main });
    await this.getReward({ code }, { closed: () => this.hide() });
    this.btn_open.visible = true;
  }

  #tellOthers(): void {
    const left = [...(this.info?.data?.records ?? [])];
    const drawn = Array.from({ length: Math.min(SHOWN, left.length) }, () =>
      left.splice(random.int(0, left.length - 1), 1),
    ).flat();
    this.img_bg.visible = drawn.length > 0;
    this.list_root.show(
      ActivityTimerLuckyMoneyItem,
      drawn.sort((a, b) => a.dt - b.dt),
    );
  }
}
