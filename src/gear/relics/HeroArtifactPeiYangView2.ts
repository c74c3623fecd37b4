/*
 * Shows the washed attributes of one relic and runs the requests that wash or recast them.
 * updateView remembers the relic and gives each row either an attribute, a level at which it
 * opens, or nothing. The button handlers work on that remembered relic, so updateView has to
 * supply one before they are used. A successful wash leads to playEffrctAndUpdateView, which
 * redraws from the same relic, and the rows show what has grown. While a recast is pending,
 * washing is refused and the reset button leads straight to the confirm panel.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { constant } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { AttrPair, Triple } from '../../data/tables.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { HeroArtifactPeiYangConfirmView } from './HeroArtifactPeiYangConfirmView.ts';
import { capOf, isRecast, tenths, washedAttributes } from './washing.ts';

const ROWS = 5;
const CHIP = 190;
const GROWTH = { rise: 300, rest: 500, fade: 100 };

/** One washed attribute against the most that it can become. */
class WashingRow extends skinned('HeroArtifactWashingRowSkin', Component) {
  constructor() {
    super();
    // The bar and the growth label are parts of the skin, so they are created before the next
    // lines set them up.
    this.createParts();
    this.pb_value.slideDuration = 0;
    this.lb_growth.alpha = 0;
  }

  /** Until the relic has reached a level the row is closed. */
  lock(level: number): void {
    this.gp_open.visible = false;
    this.lb_unlock.text = `圣物${level}级开启新的洗炼条目`;
  }

  update(pair: AttrPair): void {
    const [id, value] = pair;
    // The former reading has to be taken before the row is opened and the bar is set. A row that
    // was closed counts from 0, so its first attribute shows its whole value as growth. With
    // readings of 50 and then 80 the label says +3, because the difference is divided by 10.
    const before = this.gp_open.visible ? this.pb_value.value : 0;
    const reached = tenths(value);
    this.gp_open.visible = true;
    this.lb_unlock.text = '';
    this.lb_name.text = getAttrName(id);
    this.lb_value.text = `+${getAttrValue(value)}`;
    // If the cap comes out as 0, the reading itself becomes the maximum and the bar is full.
    this.pb_value.maximum = tenths(capOf(pair)) || reached;
    this.pb_value.value = reached;
    if (reached > before) this.#grow((reached - before) / 10);
  }

  #grow(by: number): void {
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_zdjindutiaolg', parent: this.gp_effect });
    const label = this.lb_growth;
    label.text = `+${by}`;
    // A second growth may arrive while the label still moves. Without this the old tween would go
    // on shifting and fading the label that the new one has just reset.
    Tween.removeTweens(label);
    Object.assign(label, { alpha: 1, verticalCenter: -10 });
    Tween.get(label)
      .to({ verticalCenter: -25 }, GROWTH.rise)
      .wait(GROWTH.rest)
      .to({ verticalCenter: -38, alpha: 0 }, GROWTH.fade);
  }
}

type Price = `HeroArtifactBaptize${'Activate' | 'Reset' | ''}Costs`;
const priceOf = (name: Price): Triple[] => constant(name) ?? [];

/** Washing wakes attributes that sleep in a relic, and raises them. */
export class HeroArtifactPeiYangView2 extends skinned('HeroArtifactPeiYangViewSkin2', BasePanel)<{
  vo?: HeroArtifactVO;
}> {
  #relic: HeroArtifactVO | undefined;
  #rows: WashingRow[] = [];

  protected override childrenCreated(): void {
    this.#rows = Array.from({ length: ROWS }, () => this.gp_rows.add(new WashingRow()));
    const [first] = priceOf('HeroArtifactBaptizeActivateCosts');
    const [later] = priceOf('HeroArtifactBaptizeCosts');
    if (first) this.cost_activate.updateItem({ cost: first, style: CommonIconStyle.RIGHT, needBg: true });
    if (later) this.cost_baptize.updateItem({ cost: later, style: CommonIconStyle.RIGHT, needBg: true });
    this.btn_activate.onTap(() => void this.#wash('common_ty_jihuo'));
    this.btn_baptize1.onTap(() => {
      if (this.#isPending) tell('请先确认重铸属性');
      else void this.#wash('common_ty_xilian');
    });
    this.btn_reset.onTap(() => (this.#isPending ? this.#confirm() : this.#askToRecast()));
  }

  /**
   * Leaving vo out, or passing undefined, keeps the relic shown before, so a plain updateView() is
   * a redraw and cannot clear the view.
   */
  override updateView({ vo = this.#relic }: { vo?: HeroArtifactVO | undefined } = {}): void {
    super.updateView();
    this.#relic = vo;
    if (!vo) return;
    const { code, config, baptizeAttr } = vo;
    this.bi_relic.updateData({ vo, code, type: vo.entityType, isNum: true });
    this.lb_name.text = config?.name;
    this.lb_name.textColor = toneOnPaper(config?.color ?? 0);
    const [later] = priceOf('HeroArtifactBaptizeCosts');
    if (later) this.cu_resBar.updateBar({ costs: [[later[0], later[1]]], width: CHIP, needAdd: true });
    const washed = washedAttributes(baptizeAttr);
    const isWashed = washed.length > 0;
    this.gp_new.isPresent = !isWashed;
    this.gp_rows.isPresent = this.gp_wash.isPresent = isWashed;
    const levels = readCell(config?.baptizeUnlock);
    // Attributes fill the rows from the top, and the remaining rows take the unlock level at their
    // own index. With levels 0, 3, 6, 9, 12 and two attributes, the third row announces level 6.
    // An attribute wins over a level, and a row with neither an attribute nor a level above 0 is
    // taken out.
    this.#rows.forEach((row, index) => {
      const attribute = washed[index];
      const level = levels[index];
      row.isPresent = Boolean(attribute || level);
      if (attribute) row.update(attribute.pair);
      else if (level) row.lock(level);
    });
  }

  /** The relic has changed, which is worth a look. */
  playEffrctAndUpdateView(effectName: string): void {
    // The callers get here after waiting for a reply, and by then the view may have left the
    // stage.
    if (!this.stage) return;
    void Utils.DragonBoneTools.playOnce({
      effectName,
      parent: this.gp_effect,
      horizontalCenter: 0,
      verticalCenter: -300,
    });
    this.updateView();
  }

  get #isPending(): boolean {
    return isRecast(this.#relic?.newBaptizeAttr);
  }

  async #wash(effect: string): Promise<void> {
    if (await GameMVC.heroThingPy.HeroArtifactBaptize(this.#relic!.uuid, 1))
      this.playEffrctAndUpdateView(effect);
  }

  #askToRecast(): void {
    // The uuid is taken before the dialog opens, so the reset goes to the relic for which the
    // question was asked.
    const { uuid } = this.#relic!;
    confirm({ cost: priceOf('HeroArtifactBaptizeResetCosts'), costTips: '重置洗炼属性' }, async () => {
      if (await GameMVC.heroThingPy.HeroArtifactBaptizeReset(uuid)) this.#confirm();
    });
  }

  #confirm(): void {
    if (!this.stage) return;
    // The confirm panel gets this as a callback, so the view is redrawn only when the panel
    // reports a replacement.
    const replaced = () => this.playEffrctAndUpdateView('common_ty_czcg');
    PopUpManager.addPopUp({
      obj: new HeroArtifactPeiYangConfirmView({ uuid: this.#relic!.uuid, replaced }),
    });
  }
}
