/*
 * Raises a relic to the product of its compound recipe by spending other relics. updateView looks
 * up the recipe by the relic's code, shows both relics side by side and keeps one slot for each
 * requirement. The choices live in selectedUuids, indexed like the requirements, and are shared by
 * the slot counters, the chooser and the final request. A tap on a slot opens the chooser, whose
 * closing redraws the view, and the button sends the request once the number chosen matches the
 * recipe.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { celebrate } from '../../app/celebrate.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { COLOR_2_FRAME } from '../../data/display/qualities.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { relicRow } from '../piece.ts';
import { attributeText, styled } from '../texts.ts';

const TYPE = EEntityType.EEntityTypeHeroArtifact;
const CHIP = 190;

interface SlotData {
  color: number;
  requireNum: number;
  curNum: number;
  clickFunc: () => void;
}

/** Some relics of one quality. */
class HeroArtifactPeiYangView3_SlotItem extends skinned('HeroArtifactPeiYangView3_SlotItem', Component) {
  constructor(private readonly data: SlotData) {
    super();
    this.createParts();
    this.img_frame.source = COLOR_2_FRAME[data.color];
    this.onTap(() => data.clickFunc());
    this.updateNum(data.curNum);
  }

  updateNum(curNum: number): void {
    const { color, requireNum } = this.data;
    // This counts entries of the colour whether or not they are already chosen, so it is compared
    // with the whole requirement and not with what is still lacking. With 2 wanted and 1 chosen,
    // the plus sign needs 2 entries here. It is only a hint: the exact choice of candidates is
    // made in #choose.
    const free = GameMVC.heroThingPy
      .getHeroArtifactByHeroUuid('')
      .filter(({ config }) => config?.color === color);
    const isShort = curNum < requireNum;
    this.lb_num.text = `${curNum}/${requireNum}`;
    // The frame says which quality is wanted.
    UIActionManager.setAbsGrey(this.img_relic, isShort);
    this.img_add.visible = isShort && free.length >= requireNum;
    if (this.img_add.visible) UIActionManager.fadeBlink(this.img_add, true);
  }
}

/** A relic becomes one of the next quality; others are spent on it. */
export class HeroArtifactPeiYangView3 extends skinned('HeroArtifactPeiYangViewSkin3', BasePanel)<{
  vo?: HeroArtifactVO;
}> {
  /** What is chosen for each requirement: one copy of a stack at most. */
  readonly selectedUuids: string[][] = [];
  #relic: HeroArtifactVO | undefined;
  #slots: HeroArtifactPeiYangView3_SlotItem[] = [];

  protected override childrenCreated(): void {
    this.btn_op.onTap(() => this.#rise());
  }

  override updateView({ vo = this.#relic }: { vo?: HeroArtifactVO | undefined } = {}): void {
    super.updateView();
    this.#relic = vo;
    const row = this.#recipe;
    if (!vo || !row) return;
    // The code is the second number of the first reward: [[9,51,1]] gives 51. Without a reward it
    // falls back to 0.
    const [, result = 0] = readTriples(row.rewards)[0] ?? [];
    this.#showRelic('left', vo.code);
    this.#showRelic('right', result);
    const requirements = readCell(row.requireList);
    requirements.forEach(([color, requireNum], index) => {
      // The list is created on the first pass and kept afterwards, so a redraw does not lose what
      // is chosen.
      const curNum = (this.selectedUuids[index] ??= []).length;
      // Slots are built once and later only get a new count. Colour, required number and tap
      // handler stay those with which a slot was built.
      const slot = this.#slots[index];
      if (slot) slot.updateNum(curNum);
      else {
        const clickFunc = () => this.#choose(index, color, requireNum);
        this.#slots.push(
          this.gp_slots.add(new HeroArtifactPeiYangView3_SlotItem({ color, requireNum, curNum, clickFunc })),
        );
      }
    });
    const costs = readTriples(row.costs);
    this.cu_resBar.isPresent = this.cost.isPresent = costs.length > 0;
    // A recipe without costs has both cost displays taken out above, and leaving here keeps
    // costs[0] from being read on an empty list.
    if (!costs.length) return;
    this.cost.updateItem({ cost: costs[0]!, style: CommonIconStyle.RIGHT, needBg: true });
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: CHIP });
  }

  /** True if a relic is chosen for no other requirement. */
  uuidFilter(uuid: string, requirement: number): boolean {
    // The requirement's own list is skipped, so relics already chosen for it are still offered
    // when its chooser is opened again.
    return !this.selectedUuids.some((uuids, index) => index !== requirement && uuids.includes(uuid));
  }

  get #recipe() {
    return Config.heroArtifactCompound()[this.#relic?.code ?? 0];
  }

  #showRelic(side: 'left' | 'right', code: number): void {
    const row = relicRow({ code, level: 0 });
    this[`bi_${side}`].updateData({ type: TYPE, code, isNum: true });
    this[`lb_${side}Name`].text = row?.name;
    this[`lb_${side}Name`].textColor = toneOnPaper(row?.color ?? 0);
    const lines = readCell(row?.baseAttr).map(attributeText);
    this[`lb_${side}Attr`].textFlow = [styled(lines.join('\n'), side === 'left' ? 'plain' : 'next')];
  }

  #choose(index: number, color: number, requireNum: number): void {
    const relic = this.#relic!;
    // The rising relic may be spent on itself only from a stack of more than one, which leaves a
    // copy to rise. A missing num counts as 1.
    const isFree = ({ uuid, config, num = 1 }: HeroArtifactVO) =>
      config?.color === color && this.uuidFilter(uuid, index) && (uuid !== relic.uuid || num > 1);
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择圣物',
      type: TYPE,
      // The candidates are collected when the panel asks for them, so they reflect the choices of
      // the other requirements at that moment.
      getInfos: () =>
        new Map(
          GameMVC.heroThingPy
            .getHeroArtifactByHeroUuid('')
            .filter(isFree)
            .map(other => [other.uuid, other]),
        ),
      selectUuids: this.selectedUuids[index],
      checkFull: (selected: readonly string[]) => selected.length >= requireNum,
      uniNum: true,
    });
    // The callback takes no result from the panel: the redraw reads the counts from selectedUuids,
    // whose list was handed over above. If the view has left the stage, nothing is redrawn.
    PopUpManager.addPopUp({ obj, closeCB: () => this.stage && this.updateView() });
  }

  async #rise(): Promise<void> {
    const row = this.#recipe;
    if (!row) return;
    // Requirements of [4,2] and [3,1] add up to 3, so two chosen relics end in the toast and no
    // request is sent.
    const required = readCell(row.requireList).reduce((sum, [, num]) => sum + num, 0);
    const chosen = this.selectedUuids.flat();
    if (chosen.length !== required) return tell('材料不足');
    // Each uuid goes out with num 1, which matches the rule that a stack gives one copy at most.
    const reply = await GameMVC.heroThingPy.HeroArtifactCompound({
      id: row.id,
      uuidInfos: chosen.map(artifactUuid => ({ artifactUuid, num: 1 })),
      uuid: this.#relic!.uuid,
    });
    // Without a reply the view stays open with its choices untouched.
    if (!reply) return;
    this.hide();
    facade().updateView('HeroMediator', 'MAIN');
    celebrate('common_ty_shengpinchenggong');
  }
}
