/*
 * Lists the modes that modesOfToday returns, one cell for each, and takes the player into a mode
 * when its cell is tapped. The panel hands every cell its mode together with a close callback, so
 * that a cell can shut the list before it jumps away. Once a second the panel builds the modes
 * anew and redraws when they differ from those it drew last.
 */
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { modesOfToday, type TodayMode } from './today.ts';

class ActivityTodayShowItem extends skinned('ActivityTodayShowItemSkin', ItemRenderer)<
  TodayMode & { close: () => void }
> {
  protected override childrenCreated(): void {
    this.gp_root.onTap(() => this.#enter());
    this.btn_help.onTap(() =>
      PopUpManager.addPopUp({ obj: new (classByName('HelpDialog'))({ moduleId: this.data.module }) }),
    );
  }

  protected override dataChanged(): void {
    const { banner, rewards, time, isNow, isQuiet } = this.data;
    this.img_bg.source = `${banner}_png`;
    this.lb_day.text = time;
    // Without their numbers: they hang on how it goes.
    const kinds = readTriples(rewards).map(([type, code]) => [type, code, 0] as [number, number, number]);
    showRewards(this.gp_reward, kinds, 0.5);
    UIActionManager.setAbsGrey(this.gp_root, isQuiet);
    // New data may reach a cell that still glows for the old, so the effect is hidden as soon as
    // the mode is not running.
    if (isNow) UIActionManager.addEffect(this.gp_effect, 'common_rukou');
    else UIActionManager.hideEffect(this.gp_effect);
  }

  #enter(): void {
    const { module, isOpen, close } = this.data;
    // The lock is asked before the time, so a locked mode never gets as far as the message about
    // its hours.
    if (!Utils.UnlockMgr.checkPass(module).allow) return;
    if (!isOpen) return tell('不在活动期限内');
    close();
    MainJumpConfig.jumpTo(module);
  }
}

/** The modes that open today, and the way into each. */
export class ActivityTodayShowPanel extends skinned('ActivityTodayShowPanelSkin', ActivityCommonPanel) {
  /**
   * The modes last drawn, as JSON: modesOfToday returns new objects on each call, so comparing
   * references would redraw every second.
   */
  #shown = '';

  protected override childrenCreated(): void {
    // They open and close by themselves.
    this.repeat(1000, () => JSON.stringify(modesOfToday()) !== this.#shown && this.updateView());
  }

  override updateView(): void {
    const modes = modesOfToday();
    this.#shown = JSON.stringify(modes);
    this.list_task.show(
      ActivityTodayShowItem,
      modes.map(mode => ({ ...mode, close: () => this.hide() })),
    );
  }
}
