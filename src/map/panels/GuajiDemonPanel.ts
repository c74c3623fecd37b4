import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { DemonVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRewards } from '../../ui/items/rewards.ts';

const SCALE = 0.72;

class DemonItem extends skinned('GuajiDemonPanel_DemonItem', ItemRenderer)<DemonVO> {
  protected override childrenCreated(): void {
    this.btn_fight.onTap(() => GameMVC.guajiPy.demons.ChallengeDemon(this.data.uuid));
    // Rows are used again: life does not run from one guardian to the next.
    this.pb_life.slideDuration = 0;
    this.pb_life.labelFunction = (value, maximum) => `${Math.round((value / maximum) * 100)}%`;
  }

  protected override dataChanged(): void {
    const { creeps, baseInfo, foundRewards, config, totalLife, leftLife } = this.data;
    this.item.updateData({ type: EEntityType.EEntityTypeHero, code: creeps[0] });
    this.lb_name.text = `发现者：${baseInfo.name}`;
    const isOwn = GameMVC.loginPy.isSelf(baseInfo.playerId);
    const rewards = isOwn ? foundRewards : readTriples(config?.killRewards);
    showRewards(this.gp_rewards, rewards, SCALE);
    Object.assign(this.pb_life, { maximum: totalLife, value: leftLife });
    this.countDown();
  }

  countDown(): void {
    const left = this.data.excapeDt - serverTime();
    if (left >= 0) this.lb_time.text = Utils.TimerManager.getFormatBySecond1(left);
  }
}

/** Guardians of treasures that the player or friends have found. */
export class GuajiDemonPanel extends skinned('GuajiDemonSkin', BasePanel) {
  #isLoaded = false;

  protected override childrenCreated(): void {
    this.btn_help.onTap(showHelp(MODULE.Demon));
    this.repeat(1000, () => {
      for (const row of this.list_demons.children) if (row instanceof DemonItem) row.countDown();
    });
  }

  /** The first time there is only an old list. */
  override updateView(): void {
    super.updateView();
    const { guajiPy } = GameMVC;
    if (!this.#isLoaded) {
      this.#isLoaded = true;
      return void guajiPy.demons.GetDemonList();
    }
    const demons = guajiPy.demons.availableDemons;
    this.lb_count.text = guajiPy.demons.playerDemonInfo?.count ?? 0;
    this.list_demons.show(DemonItem, demons);
    if (!demons.length) this.hide();
  }
}
