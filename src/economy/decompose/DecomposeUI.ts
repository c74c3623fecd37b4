import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull, BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { Altar } from './Altar.ts';
import { DECOMPOSE_KIND } from './kinds.ts';

interface Params {
  /** One of `DECOMPOSE_KIND`. */
  type?: number;
}

/** Turns heroes or equipment into materials. */
export class DecomposeUI extends skinned('DecomposeUISkin', BaseFull)<Params> {
  #altar!: Altar;
  /** Pop-ups that lie above. */
  #covers = 0;

  protected override childrenCreated(): void {
    UIActionManager.playUIAction(this.gp_content, 1);
    this.#altar = new Altar(this, DECOMPOSE_KIND.HERO);
    this.btn_help.onTap(showHelp(MODULE.Decompose));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeDecompose }));
    this.btn_rebirth.onTap(() => facade().showSubView('BackpackMediator', 'HEROROLLBACKVIEW'));
  }

  override updateView({ type }: Params = {}): void {
    super.updateView();
    this.#altar.open(type);
    this.lb_title.text = this.#altar.kind.title;
  }

  /** What happened above may have changed what there is. */
  override onOtherPanelPopup(opened: boolean): void {
    // One that was open before this screen may close after it came.
    this.#covers = Math.max(0, this.#covers + (opened ? 1 : -1));
    if (!this.isCreateComplete) return;
    this.gp_content.visible = !this.#covers;
    if (!this.#covers) this.#altar.refresh();
  }
}

/** Turns the spirits of heroes into dust. */
export class DecomposePanel extends skinned('DecomposePanelSkin', BasePanel)<Params> {
  #altar!: Altar;

  protected override childrenCreated(): void {
    this.#altar = new Altar(this, DECOMPOSE_KIND.SPIRIT);
  }

  override updateView({ type }: Params = {}): void {
    super.updateView();
    this.#altar.open(type);
    this.commonDaTanKuang.title = this.#altar.kind.title;
  }
}
