import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { MODEL_ACTION_NAME } from '../../data/display/animations.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { clock, pause } from '../../engine/clock.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { gameDef } from '../../gen/messages.ts';
import { SimpleUsePanel } from '../../ui/items/amounts.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import type { News } from '../claims.ts';
import { showRules } from '../base/byCode.ts';
import {
  type BossActivity,
  hasRedPocket,
  lifeOf,
  openingAt,
  progressOf,
  sectionOf,
  tidings,
} from './challenge.ts';

const BOSS = { model: 'hero_037_03', isStatic: true };
const LANES = 4;
/** Touches come back by then, whatever happens. */
const GUARD = 5000;
/** A new boss is announced no longer than this. */
const COUNTDOWN = 6000;
/** Until the boss has recovered from a hit. */
const HIT = 500;

const isEmpty = (reward: gameDef.SClientReward | undefined): boolean =>
  !Object.values(reward ?? {}).some(list => Array.isArray(list) && list.length);

/** The whole server drives monsters away with firecrackers, one after the other. */
export class ActivityNewYearChallenge extends skinned(
  'ActivityNewYearChallenge',
  ActivityCommonPanel<BossActivity>,
) {
  override code = EActivityType.NewYearChallenge;
  /** Due: a rain of red pockets for the day's first dead boss; the countdown to a new one. */
  needHongBaoYu = false;
  need321 = false;
  curSectionId: number | undefined;
  /** The last one is shown first. */
  readonly barrageTextArr: string[] = [];
  oldLength = 0;
  #before: ReturnType<typeof progressOf> | undefined;
  #lanes: number[] = [];
  #isCelebrating = false;
  #unlock = () => {};

  protected override childrenCreated(): void {
    this.btn_redPocket.visible = false;
    this.HeroDynamicModel.update(BOSS);
    UIActionManager.addEffect(this.btn_redPocket, 'common_hongbaotiaodong');
    this.btn_1.onTap(() => void this.#attack(1));
    this.btn_10.onTap(() => this.#askAmount());
    this.btn_box.onTap(() => this.#previewKill());
    this.btn_help.onTap(() => showRules(this.code));
    this.btn_redPocket.onTap(() => void this.#takeRedPocket());
    this.btn_return.onTap(() => this.hide());
    this.repeat(2000, () => this.#showNextText());
    this.repeat(1000, () => this.#countDown());
  }

  override draw(activity: BossActivity): void {
    this.#noticeChanges(activity);
    const [, cost, , rewards] = sectionOf(activity) ?? [];
    showRewards(this.gp_reward, (rewards ?? []).flatMap(([list]) => readTriples(list)), 0.8); // prettier-ignore
    this.CommonIconWithNum.updateItem({
      cost: readTriples(cost)[0] ?? [],
      style: CommonIconStyle.RIGHT,
      needBg: true,
      needShowHave: true,
    });
    const { maximum, value, text } = lifeOf(activity);
    Object.assign(this.pb_hp, { maximum, value });
    this.bm_hp.text = text;
    this.btn_redPocket.visible = hasRedPocket(activity);
    const { texts, count } = tidings(activity, this.oldLength, GameMVC.loginPy.isSelf);
    this.barrageTextArr.push(...texts);
    this.oldLength = count;
    this.#countDown();
  }

  #noticeChanges(activity: BossActivity): void {
    const before = this.#before;
    const now = (this.#before = progressOf(activity));
    const { sectionId } = activity.data;
    if (before?.sections === 1 && !before.isFirstDead && now.isFirstDead) this.needHongBaoYu = true;
    if (this.curSectionId !== undefined && this.curSectionId !== sectionId) this.need321 = true;
    this.curSectionId = sectionId;
    void this.#celebrate();
  }

  async #celebrate(): Promise<void> {
    if (this.#isCelebrating) return;
    this.#isCelebrating = true;
    if (this.needHongBaoYu) {
      this.needHongBaoYu = false;
      await Utils.DragonBoneTools.playOnce({ effectName: 'common_hongbaoyu', parent: this.gp_root });
    }
    if (this.need321 && this.stage) {
      this.darkSprite.visible = true;
      this.#lock();
      const effect = { effectName: 'common_shijiebossdjs', parent: this.darkSprite };
      await Promise.race([Utils.DragonBoneTools.playOnce(effect), pause(COUNTDOWN)]);
      this.#unlock();
      this.need321 = this.darkSprite.visible = false;
    }
    this.#isCelebrating = false;
    if (this.stage) this.#countDown();
  }

  /** The boss is there while the window is open, but for the moment in which a new one comes. */
  #countDown(): void {
    const { info } = this;
    if (!info?.data) return;
    const { isOpen, tip, until = 0 } = openingAt(info);
    const isThere = isOpen && !this.need321;
    this.gp_boss.visible = isThere;
    this.lb_timeTip.text = tip;
    this.lb_time.text = until ? Utils.TimerManager.getFormatBySecond1(until - serverTime()) : '';
  }

  #showNextText(): void {
    if (!this.gp_boss.visible) return;
    const text = this.barrageTextArr.pop();
    if (!text) return;
    if (!this.#lanes.length) this.#lanes = Array.from({ length: LANES }, (_, lane) => lane);
    const lane = random.pick(this.#lanes);
    this.#lanes = this.#lanes.filter(one => one !== lane);
    this.CommonBarrage.addOneMsg({ text, startY: (lane / LANES) * this.CommonBarrage.height + 1 });
  }

  #lock(): void {
    this.#unlock();
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const guard = this.delay(GUARD, release);
    this.#unlock = () => {
      clock.clearTimeout(guard);
      release();
    };
  }

  #askAmount(): void {
    const [item] = this.#cost();
    if (!item) return;
    const callBack = ({ num }: { num: number }) => void this.#attack(num);
    PopUpManager.addPopUp({ obj: new SimpleUsePanel({ code: item[1], callBack, requestNum: 1 }) });
  }

  #cost() {
    return this.info?.data ? readTriples(sectionOf(this.info)?.[1]) : [];
  }

  async #attack(num: number): Promise<void> {
    const { code } = this;
    const [item] = this.#cost();
    if (!item) return;
    if (!GameMVC.backpackPy.checkEnough([[item[0], item[1], num]])) return tell('道具不足');
    this.#lock();
    const play = async ({ clientReward }: News): Promise<true> => {
      if (this.stage) {
        await Utils.DragonBoneTools.playOnce({ effectName: 'common_bianpao', parent: this.gp_root });
        this.HeroDynamicModel.changeAction([MODEL_ACTION_NAME.SJ]);
        await pause(HIT);
      }
      this.#unlock();
      // Whatever comes next waits until the player has seen the reward.
      if (!isEmpty(clientReward))
        await new Promise<void>(closeCB => GameMVC.backpackPy.handleClientReward(clientReward, { closeCB }));
      return true;
    };
    if (!(await GameMVC.activityPy.claim(code, 'DoCommonOperation', { num, code }, { play }))) this.#unlock();
  }

  async #takeRedPocket(): Promise<void> {
    this.#lock();
    const play = async () => {
      if (this.stage)
        await Utils.DragonBoneTools.playOnce({ effectName: 'common_hongbaodakai', parent: this.gp_root });
      this.#unlock();
    };
    if (!(await this.getReward({ code: this.code, id: 0 }, { play }))) this.#unlock();
  }

  #previewKill(): void {
    const rewards = readTriples(this.info?.data && sectionOf(this.info)?.[5]);
    if (rewards.length) previewRewards(rewards);
  }
}
