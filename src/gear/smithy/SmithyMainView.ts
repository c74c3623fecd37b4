import { BaseFull } from '../../app/BaseFull.ts';
import type { EffectDisplay } from '../../app/effects.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { Ev } from '../../engine/events.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { EquipCompound } from '../compound/EquipCompound.ts';
import './ForgePage.ts';
import './RollbackPage.ts';
import './SmeltPage.ts';

export const SMITHY_PACK = 'group_smithy';

const SMITH = 'zhujiemian_ar';
const SMITH_SCALE = 1.3;
const RESTS = `${SMITH}_daiji2`;
const WORKS = { 1: SMITH, 10: `${SMITH}_2` } as const;

const tabs = ['dazao', 'ronglian', 'huanyuan'].map((name, index) => ({
  label: ['锻造', '熔炼', '还原'][index]!,
  up: `tjp_btn_${name}0_png`,
  down: `tjp_btn_${name}1_png`,
}));
const ROLLBACK = 3;

/** Equipment is forged and smelted here, and relics become new again. */
export class SmithyMainView extends skinned('SmithyMainView', BaseFull)<{ index?: number }> {
  #index = 1;
  #smith: EffectDisplay | undefined;

  protected override childrenCreated(): void {
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(MODULE.Smithy));
    this.btn_compound.onTap(() =>
      PopUpManager.addPopUp({
        obj: new EquipCompound(),
        closeCB: () => this.stage && this.updateView(),
      }),
    );
    this.tabs.dataProvider = tabs;
    this.tabs.onItemTap((_tab, index) => this.#turnTo(index + 1));
    this.page_forge.work = times => this.#work(WORKS[times]);
    this.page_smelt.work = () => this.#work(WORKS[1]);
    Utils.DragonBoneTools.create(SMITH, smith => {
      if (!this.stage) return smith.dispose();
      this.#smith = this.gp_effect.add(Object.assign(smith, { scaleX: SMITH_SCALE, scaleY: SMITH_SCALE }));
      smith.animation.play(RESTS, 0);
    });
    NoticeManager.addNoticeListenerAtParent(
      NT.HERO_THING_COMPOUND,
      this.btn_compound,
      this,
      BTN_ICON_NOTICE_POS,
    );
  }

  override updateView({ index = this.#index }: { index?: number } = {}): void {
    super.updateView();
    this.#index = index;
    this.tabs.selectedIndex = index - 1;
    this.btn_compound.visible = index !== ROLLBACK;
    [this.page_forge, this.page_smelt, this.page_rollback].forEach((page, at) => {
      page.visible = at === index - 1;
      if (page.visible) page.update();
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    resources.destroyGroup(SMITHY_PACK);
  }

  #turnTo(index: number): void {
    const isOpen = index !== ROLLBACK || Utils.UnlockMgr.checkPass(MODULE.HeroArtifactDecompose).allow;
    if (!isOpen) this.tabs.selectedIndex = this.#index - 1;
    else if (index !== this.#index) this.updateView({ index });
  }

  /** Plays once; without a smith, or after leaving him, the work is done at once. */
  async #work(action: string): Promise<void> {
    const smith = this.#smith;
    if (!this.stage || !smith?.animation.hasAnimation(action)) return;
    await new Promise<void>(resolve => {
      smith.animation.once(Ev.COMPLETE, () => resolve());
      smith.once(Ev.REMOVED, () => resolve());
      smith.animation.play(action, 1);
    });
    if (this.stage) smith.animation.play(RESTS, 0);
  }
}
