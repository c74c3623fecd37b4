import { DAY, serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { HeroRaceConfig } from '../../data/display/heroes.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { currentStage, stagesOf, type LadderActivity } from './stages.ts';

const PAGE = 5;
const LAST_PAGE = 3;

interface StageRow {
  id: number;
  reward: Triple | undefined;
  isPassed: boolean;
  isChosen: boolean;
}

/** A stage of the ladder. */
class ListItem extends skinned('ExtremeChallengeListItemSkin', ItemRenderer)<StageRow> {
  protected override dataChanged(): void {
    const { id, reward, isPassed, isChosen } = this.data;
    this.bitmap_level.text = String(id);
    this.img_chose.visible = isChosen;
    this.img_passed.visible = isPassed;
    UIActionManager.setAbsGrey(this.gp_main, isPassed);
    this.baseitem.removeAll();
    if (reward) this.baseitem.add(BaseItemFactory.create({ reward }));
  }
}

/** The ladder of extreme battles, five stages at a time. */
export class ActivityExtremeChallengeView extends skinned(
  'ActivityExtremeChallengeViewSkin',
  ActivityCommonPanel<LadderActivity>,
) {
  #page: number | undefined;
  #cycle: number | undefined;
  #slot = 0;

  protected override childrenCreated(): void {
    this.list_level.onItemTap((_row, slot) => this.#choose(slot));
    this.btn_challenge.onTap(() => this.#challenge());
    this.img_nextOne.onTap(() => this.#turn(1));
    this.img_lastOne.onTap(() => this.#turn(-1));
    UIActionManager.addEffect(this.gp_effects, 'common_zhihuanqian', {
      offectY: this.gp_effects.height / 2 - 100,
    });
    this.repeat(1000, () => this.#countDown());
  }

  override draw(activity: LadderActivity): void {
    const index = currentStage(activity) - 1;
    const { curCycle = 0 } = activity.data;
    // A new cycle begins at the foot of its ladder.
    if (curCycle !== this.#cycle) this.#page = Math.floor(index / PAGE);
    this.#cycle = curCycle;
    this.#countDown();
    this.#choose(index % PAGE);
  }

  get #chosen(): number {
    return PAGE * this.#page! + this.#slot;
  }

  #turn(by: number): void {
    if (this.#page === undefined) return;
    this.#page = Math.max(0, Math.min(LAST_PAGE, this.#page + by));
    this.#choose(this.#slot);
  }

  #choose(slot: number): void {
    const { info } = this;
    if (!info?.data) return;
    this.#slot = slot;
    const stages = stagesOf(info);
    const stage = stages[this.#chosen];
    const creep = Config.creepConfig(stage?.creep);
    if (creep?.code) {
      this.creep_model.update({ code: creep.code });
      this.lb_name.text = creep.name;
      this.img_raceIcon.source = HeroRaceConfig[creep.race]?.raceIcon;
    }
    showRewards(this.gp_reward, stage?.rewards, 0.8);
    const current = currentStage(info);
    const rows = stages.map(({ id, rewards }, index): StageRow => ({
      id,
      reward: rewards[0],
      isPassed: id < current || Boolean(info.data.passed),
      isChosen: index === this.#chosen,
    }));
    const from = PAGE * this.#page!;
    this.list_level.show(ListItem, rows.slice(from, from + PAGE));
    // The ladder stands in two halves of two pages.
    this.img_nextOne.visible = this.#page! % 2 === 0;
    this.img_lastOne.visible = this.#page! % 2 === 1;
  }

  #countDown(): void {
    const { endDt = 0, content: [days] = [0] } = this.info ?? {};
    const left = endDt && (endDt - serverTime()) % (days * DAY);
    this.bitmap_time.text = left > 0 ? Utils.TimerManager.getFormatBySecond1(left) : '';
  }

  #challenge(): void {
    const { info } = this;
    if (!info?.data) return;
    const [chosen, current] = [this.#chosen + 1, currentStage(info)];
    if (info.data.passed) tell('恭喜您已通过');
    else if (current < chosen) tell('请先通关前面的关卡');
    else if (current > chosen) tell('已通过该关卡');
    else {
      this.hide();
      GameMVC.activityPy.events.ChallengeExtremeChallenge();
    }
  }
}
