import { facade, showIn } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { FishingActivityOper as Oper } from '../../data/enums/activity.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { rankTabs } from '../../ui/ranks/bands.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { ActivityCommonView, type ActivityParams } from '../base/screens.ts';
import { showRules } from '../base/byCode.ts';
import { ActivityFishingRecordPanel } from './ActivityFishingRecordPanel.ts';
import { AnglerFigure } from './AnglerFigure.ts';
import type { FishingSpot } from './FishingSpot.ts';
import {
  anglerOf,
  capacityOf,
  code,
  countOf,
  fillOf,
  itemOfFish,
  offerSnatches,
  type FishingActivity,
} from './pond.ts';

RankConfig.FishingRank = rankTabs(RankingType.RankingTypeActivityZoneFishing, '总积分');

const show = showIn('ActivityMediator');

/** Seconds until other rivals can be asked for again. */
const REST = 5;

interface News {
  fish: number;
  rod: number;
  name: string;
}

const nameOf = (item: number): string | undefined =>
  GeneralConfig.getEntityConfigByCode(EEntityType.EEntityTypeItem, item)?.name;

/** Somebody of the zone has caught something. */
class ActivityFishingTextItem extends skinned('ActivityFishingTextSkin', ItemRenderer)<News> {
  protected override dataChanged(): void {
    const { fish, rod, name } = this.data;
    const run = (text: string, textColor = 0xffffff): TextRun => ({ text, style: { textColor } });
    this.lb_text.textFlow = [
      run('恭喜 '),
      run(name, 0x9dffe2),
      run(' 使用 '),
      run(nameOf(rod) ?? '黄金鱼竿', 0xffcf28),
      run(' 成功捕捉 '),
      run(nameOf(fish) ?? '', 0xff7a0f),
    ];
  }
}

/** The lake: the player fishes, and so do four others whose fish can be snatched. */
export class ActivityFishingView extends skinned('ActivityFishingSkin', ActivityCommonView<FishingActivity>) {
  #own: AnglerFigure | undefined;
  #isFishing = false;
  #creelLook = '';
  #end: number | undefined;

  protected override childrenCreated(): void {
    this.btn_help.onTap(() => showRules(code));
    this.btn_rank.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: 'FishingRank' }));
    this.btn_old.onTap(() => PopUpManager.addPopUp({ obj: new ActivityFishingRecordPanel() }));
    this.btn_add.onTap(() => this.info?.data && offerSnatches(this.info));
    this.btn_shop.onTap(() => {
      if (this.info) show('FISHINGSHOP', { info: this.info.data, content: this.info.content });
    });
    this.btn_fish.onTap(() => this.#start());
    this.btn_change.onTap(() => this.#change());
    this.gp_effectCreel.onTap(oneAtATime(() => this.#empty()));
    this.#spots.forEach((spot, index) => spot.onTap(() => this.#visit(index)));
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_hjcdcj',
      parent: this.gp_main,
      scaleX: 0.7,
      scaleY: 0.7,
      loop: true,
      notWait: true,
    });
  }

  /** `newFish`: the item that has just come into the creel. */
  override updateView(params: ActivityParams & { newFish?: number } = {}): void {
    super.updateView(params);
    if (!params.newFish) return;
    this.#own?.play('shougan', 'shuaigan', 'daiji');
    const rewards = [{ type: EEntityType.EEntityTypeItem, code: params.newFish, num: 1 }];
    Utils.MsgUtils.addRewardMsg({ rewards }, this.gp_effectCreel, { offsetY1: -100 });
  }

  override draw(activity: FishingActivity): void {
    const { content, data } = activity;
    const { fishingRecords = [] } = data;
    const { creel, snatchTimes, snatchList, fishingDt, curCreelCode } = anglerOf(data);
    const count = countOf(creel);
    const capacity = capacityOf(activity);
    this.blb_count.text = snatchTimes;
    this.btn_fish.visible = !fishingDt && !count;
    this.img_full.visible = count === capacity;
    this.lb_creel.text = `${count}/${capacity}`;
    this.#showOwn(fishingDt > 0);
    this.#showCreel(curCreelCode, fillOf(count, capacity));
    this.#spots.forEach((spot, index) => spot.show(snatchList[index]));
    this.list.show(
      ActivityFishingTextItem,
      fishingRecords.toReversed().map(({ fishCode, rodCode, name }): News => ({
        fish: itemOfFish(content, fishCode),
        rod: content[0].find(([rod]) => rod === rodCode)?.[3] ?? 0,
        name,
      })),
    );
    this.gp_empty.visible = !fishingRecords.length;
    this.#countDown();
  }

  override onDestroy(): void {
    this.#own?.leave();
    for (const spot of this.#spots) spot.leave();
  }

  get #spots(): readonly FishingSpot[] {
    return [this.spot_1, this.spot_2, this.spot_3, this.spot_4];
  }

  // ---- What is to be seen

  #showOwn(isFishing: boolean): void {
    const rest = isFishing ? 'daiji' : 'daiji2';
    if (!this.#own) this.#own = new AnglerFigure(this.gp_effectMy, 'zhujiao_nan_dy_02', rest);
    else if (isFishing && !this.#isFishing) this.#own.play('shuaigan', 'daiji');
    else if (!isFishing && this.#isFishing) this.#own.play('shougan', 'daiji2');
    this.#isFishing = isFishing;
  }

  #showCreel(level: number, fill: number): void {
    const look = `${level}.${fill}`;
    if (look === this.#creelLook) return;
    this.#creelLook = look;
    const { gp_creel: parent } = this;
    parent.removeAll();
    void Utils.DragonBoneTools.playOnce({
      effectName: `yu${level}`,
      actionName: `daiji${fill}`,
      parent,
      y: parent.height,
      loop: true,
      notWait: true,
    });
  }

  #countDown(): void {
    if (this.#end !== undefined) return;
    this.#end = ActivityConfig.getActivityEndDt(code);
    const show = () => {
      const left = this.#end! - serverTime();
      this.lb_time.text = Utils.TimerManager.getFormatBySecond2(left);
      if (left <= 0) this.expire();
    };
    show();
    this.repeat(1000, show);
  }

  // ---- What the player does

  async #start(): Promise<void> {
    const effect = { effectName: 'common_ty_kaishidiaoyu', parent: layers.popMsgLayer };
    if (await GameMVC.activityPy.events.FishingOperation({ code, type: Oper.StartFishing }))
      void Utils.DragonBoneTools.playOnce(effect);
  }

  async #empty(): Promise<void> {
    const { info } = this;
    if (!info?.data) return;
    if (!countOf(anglerOf(info.data).creel)) return tell('暂无鱼可收取');
    const { gp_effectCreel: parent } = this;
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_airenbaozangkcz_1', parent });
    await GameMVC.activityPy.events.FishingOperation({ code, type: Oper.GetFish });
  }

  async #visit(index: number): Promise<void> {
    const { content, data } = this.info ?? {};
    if (!content || !data) return;
    const { snatchList, snatchTimes } = anglerOf(data);
    const [playerId] = snatchList[index] ?? [];
    if (!playerId) return;
    if (!snatchTimes) return tell('当前无挑战次数');
    const info = await GameMVC.activityPy.events.FishingGetEnemyInfo(playerId);
    if (info && this.stage) show('FISHINGCHALLGE', { info, content });
  }

  async #change(): Promise<void> {
    if (!(await GameMVC.activityPy.events.FishingOperation({ code, type: Oper.RefreshSnatchList }))) return;
    tell('刷新成功');
    if (this.stage) this.#rest();
  }

  /** The count goes down to 0, and a second later the button is back. */
  #rest(): void {
    let left = REST;
    const show = () => {
      const isOver = left < 0;
      this.blb_cd.text = isOver ? '' : `${left}s`;
      this.btn_change.enabled = isOver;
      if (isOver) clock.clearInterval(timer);
    };
    const timer = this.repeat(1000, () => {
      left--;
      show();
    });
    show();
  }
}
