/*
 * Lets the player pick relics as food for one relic and sends them off once their experience
 * covers the need of its level. The choice is kept as selected on the relic objects themselves, so
 * cells, pages and sums all read the same flag. updateView rebuilds dataList and then draws page
 * and sum from it; a tap that flips a flag ends in selectedChange, which refreshes the sum, the
 * bar and, at 0, the button.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { AttrPair, Json } from '../../data/tables.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { attributeText, styled } from '../texts.ts';
import { foodFor, type Food } from './feeding.ts';

const ALL = '全选';
const NONE = '取消全选';

/** A place for food; without any it stays empty. */
class HeroArtifactPeiYangView_Item extends skinned('HeroArtifactPeiYangView_Item', Component) {
  #food: Food | undefined;

  constructor(selectedChange: () => void) {
    super();
    this.createParts();
    // A locked relic cannot be chosen. The flag is flipped before update and selectedChange run,
    // as both read it.
    this.onTap(() => {
      if (!this.#food) return;
      const { vo } = this.#food;
      if (vo.isLocked) return tell('该圣物已上锁');
      vo.selected = !vo.selected;
      this.update(this.#food);
      selectedChange();
    });
  }

  update(food: Food | undefined): void {
    this.#food = food;
    this.item.visible = Boolean(food);
    this.img_chosen.visible = Boolean(food?.vo.selected);
    this.img_lock.visible = Boolean(food?.vo.isLocked);
    if (!food) return;
    const { vo, num } = food;
    this.item.updateData({ vo, code: vo.code, type: vo.entityType, num });
    UIActionManager.setGrey(this.item, vo.selected || vo.isLocked);
  }
}

/** Relics are fed to one, which rises by the experience that lies in them. */
export class HeroArtifactPeiYangView extends skinned('HeroArtifactPeiYangViewSkin', BasePanel)<{
  vo?: HeroArtifactVO;
  mode?: number;
}> {
  static readonly countPerPage = 10;
  curExp = 0;
  curPage = 0;
  dataList: Food[] = [];
  #relic: HeroArtifactVO | undefined;
  #cells: HeroArtifactPeiYangView_Item[] = [];

  constructor() {
    super();
    // The flags outlive the view, so a choice left over from before would otherwise count as food
    // at once.
    for (const relic of GameMVC.heroThingPy.AllArtiInfo.values()) relic.selected = false;
  }

  get curMaxPage(): number {
    // Pages count from 0: 25 entries give ceil(2.5) - 1 = 2, and an empty list gives 0 instead of
    // -1.
    return Math.max(0, Math.ceil(this.dataList.length / HeroArtifactPeiYangView.countPerPage) - 1);
  }

  protected override childrenCreated(): void {
    this.#cells = Array.from({ length: HeroArtifactPeiYangView.countPerPage }, () =>
      this.gp_food.add(new HeroArtifactPeiYangView_Item(() => this.selectedChange())),
    );
    this.btn_left.onTap(() => this.jumpToPage(-1));
    this.btn_right.onTap(() => this.jumpToPage(1));
    this.btn_auto.onTap(() => {
      const isOn = this.btn_auto.label !== NONE;
      this.autoSelect(isOn);
      this.switchAutoBtn(isOn);
    });
    this.btn_oper.onTap(() => this.#levelUp());
    this.switchAutoBtn(false);
  }

  /**
   * Without an argument the relic shown last is kept, which is how #levelUp redraws.
   */
  override updateView({ vo = this.#relic }: { vo?: HeroArtifactVO | undefined } = {}): void {
    super.updateView();
    this.#relic = vo;
    if (!vo) return;
    const { code, level, config } = vo;
    const next = Config.getHeroArtifactUpgradeConfig(code, level + 1);
    const icon = { code, type: vo.entityType, isNum: true };
    this.bi_left.updateData({ ...icon, vo });
    this.bi_right.updateData({ ...icon, vo: { code, level: level + 1 } });
    this.bi_right.visible = this.img_arrow.visible = Boolean(next);
    this.lb_full.visible = !next;
    this.lb_name.text = config?.name;
    this.lb_name.textColor = toneOnPaper(config?.color ?? 0);
    // At level 0 the attributes come from the relic's own row, from level 1 on from the upgrade
    // row of that level.
    const current = level ? Config.getHeroArtifactUpgradeConfig(code, level)?.attr : config?.baseAttr;
    this.lb_attr.textFlow = this.#attributes(current, 'plain');
    this.lb_nextAttr.textFlow = this.#attributes(next?.attr, 'bonus');
    this.dataList = foodFor(vo);
    this.curPage = 0;
    this.jumpToPage(0);
    this.selectedChange();
  }

  #attributes(cell: Json<AttrPair[]> | undefined, style: 'plain' | 'bonus') {
    return [styled(readCell(cell).map(attributeText).join('\n'), style)];
  }

  jumpToPage(step: number): void {
    // The step is held within the pages, so 0 just redraws the current one.
    this.curPage = Math.max(0, Math.min(this.curMaxPage, this.curPage + step));
    this.btn_left.visible = this.curPage > 0;
    this.btn_right.visible = this.curPage < this.curMaxPage;
    const first = this.curPage * this.#cells.length;
    // With 25 entries, page 2 fills five cells with entries 20 to 24; the others get undefined and
    // go blank.
    this.#cells.forEach((cell, index) => cell.update(this.dataList[first + index]));
  }

  /** What is chosen has changed. */
  selectedChange(): void {
    const chosen = this.dataList.filter(({ vo }) => vo.selected);
    this.curExp = chosen.reduce((sum, { exp }) => sum + exp, 0);
    const need = this.#need;
    // A need of 0 stands for the highest level, and 1 of 1 then shows a full bar. Otherwise foods
    // of 60 and 50 against a need of 100 read 110/100.
    this.pb_exp.maximum = need || 1;
    this.pb_exp.value = need ? this.curExp : 1;
    this.pb_exp.labelFunction = () => (need ? `${this.curExp}/${need}` : '已满级');
    if (!this.curExp) this.switchAutoBtn(false);
  }

  /**
   * The experience for the next level is read from the row of the current level, not of the next
   * one; without a row it is 0.
   */
  get #need(): number {
    const { code = 0, level = 0 } = this.#relic ?? {};
    return Config.getHeroArtifactUpgradeConfig(code, level)?.exp ?? 0;
  }

  autoSelect(isOn: boolean): void {
    // Choosing takes the food of all pages except locked relics and does not stop at the needed
    // sum; clearing goes over all held relics, not just the list.
    if (isOn) for (const { vo } of this.dataList) vo.selected = !vo.isLocked;
    else for (const relic of GameMVC.heroThingPy.AllArtiInfo.values()) relic.selected = false;
    this.selectedChange();
    this.jumpToPage(0);
  }

  /** The button offers the opposite of what was done last. */
  switchAutoBtn(isAllChosen: boolean): void {
    this.btn_auto.label = isAllChosen ? NONE : ALL;
  }

  async #levelUp(): Promise<void> {
    const chosen = this.dataList.filter(({ vo }) => vo.selected).map(({ vo }) => vo.uuid);
    // An empty choice sums to 0, so it already ends here as long as the need is above 0.
    if (this.curExp < this.#need) return tell('你所填入的下一级经验不足');
    if (!chosen.length) return tell('请先选择');
    const { heroThingPy } = GameMVC;
    const reply = await heroThingPy.HeroArtifactUpGrade(this.#relic!.uuid, chosen);
    if (!reply || !this.stage) return;
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_ty_dj', parent: this.gp_effect });
    // The reply names the relic by uuid; if none is held under it, the one shown so far stays.
    this.#relic = heroThingPy.AllArtiInfo.get(reply.newHeroArtifact?.uuid ?? '') ?? this.#relic;
    this.updateView();
  }
}
