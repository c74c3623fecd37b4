import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { touchGoldHand } from '../../gen/messages.ts';

const IDLE = 'common_airenbaozang_1';
const COINS = 'common_airenbaozang_2';
const LIGHT = 'common_airenbaozang_3';
/** The coins fall before the reward shows. */
const REWARD_DELAY = 500;

/** The lowest VIP level that may open ten chests at once; 0 if none may. */
function levelForTen(): number {
  const levels = Config.VIPConfig(true);
  for (let level = 0; levels[level]; level++) if (levels[level]!.touchGoldTen === 1) return level;
  return 0;
}

/** Buying gold, once or ten times. */
export class TouchGoldHand extends skinned('TouchGoldHandSkin', BasePanel) {
  #isTenOpen = false;

  protected override childrenCreated(): void {
    // Until the next price is shown, nothing is bought for it.
    const buy = oneAtATime((times: 1 | 10) => this.#buy(times));
    this.btn_click_1.onTap(() => buy(1));
    this.btn_click_10.onTap(() => {
      if (this.#isTenOpen) void buy(10);
      else tell(`vip${levelForTen()}开启十连宝藏功能`);
    });
    void Utils.DragonBoneTools.playOnce({
      effectName: IDLE,
      parent: this.gp_effect,
      x: 100,
      y: 115,
      loop: true,
    });
  }

  override updateView(): void {
    super.updateView();
    this.#showReward();
    const info = GameMVC.touchGoldHandPy.touchGoldHandInfo;
    if (!info) return;
    const isFree = (info.freeTimes ?? 0) > 0;
    const price = Config.publicBuyCostConfig(MODULE.TouchGoldHand, info.hBuyTimes);
    const [cost] = readTriples(price?.costs);
    this.#isTenOpen = (Config.VIPConfig()?.touchGoldTen ?? 0) > 0;
    this.btn_click_1.label = isFree ? '免费' : '1次宝藏';
    this.common_1.visible = !isFree;
    this.btn_click_10.waits = !this.#isTenOpen;
    if (!cost) return;
    const [, code, num] = cost;
    const look = { code, style: CommonIconStyle.RIGHT, needBg: true };
    this.common_1.updateItem({ num, ...look });
    this.common_10.updateItem({ num: num * 10, ...look });
  }

  /** What one purchase gives at the player's level. */
  #showReward(): void {
    const { level } = GameMVC.playerPy.playerInfoVO;
    const row = Object.values(Config.touchGoldHandRewards()).find(({ levelLimit }) => {
      const [least = 0, greatest = 0] = readCell(levelLimit);
      return least <= level && level <= greatest;
    });
    const [reward] = readTriples(row?.rewards);
    if (!reward) return;
    const [type, code, num] = reward;
    this.img_rewardIcon.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon);
    this.lb_reward.text = MathUtils.formatNumStyle1(num);
  }

  #buy(times: 1 | 10): Promise<void> {
    Utils.SoundManager.playSound('sound_dianjin_mp3');
    return GameMVC.touchGoldHandPy.touchGold({ times, doneCB: reply => void this.#open(reply) });
  }

  /** The gold is in the backpack already; a closed panel shows no more of it. */
  async #open({ clientReward }: touchGoldHand.TouchGoldR): Promise<void> {
    if (!this.stage) return;
    const { DragonBoneTools } = Utils;
    const place = { parent: this.gp_effect, x: 100 };
    let light: DisplayObject | undefined;
    // While the chest opens, a single purchase has to wait.
    this.btn_click_1.touchEnabled = false;
    this.img_box.source = 'arbz_img_baoxiangkai_png';
    void DragonBoneTools.playOnce({
      ...place,
      effectName: LIGHT,
      y: 128,
      loop: true,
      loadFinishCB: display => (light = display),
    });
    await DragonBoneTools.playOnce({ ...place, effectName: COINS, y: 115 });
    if (!this.stage) return;
    this.delay(REWARD_DELAY, () => {
      GameMVC.backpackPy.handleClientReward(clientReward);
      this.img_box.source = 'arbz_img_baoxiangguan_png';
      light?.removeSelf();
      this.btn_click_1.touchEnabled = true;
    });
  }
}
