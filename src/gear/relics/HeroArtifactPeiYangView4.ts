/*
 * Adds a star to a relic by filling slots with other relics and spending them. Passing a relic to
 * updateView starts afresh: slot records are read from the cost row, slot components are built
 * around them, and earlier choices are dropped. Without one it only redraws the button and the
 * slots. The records are shared by reference, so a choice made in a slot component is seen by the
 * view and limits what the other slots offer. For orange relics a proposal is worked out
 * beforehand; the first tap on the button copies it into the slots and a later tap sends the
 * request.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { celebrate } from '../../app/celebrate.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { uuidOfCopy } from '../../data/copies.ts';
import { COLOR_CONFIG } from '../../data/display/qualities.ts';
import { EColorType, EEntityType } from '../../data/enums/economy.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { relicRow } from '../piece.ts';
import { styled } from '../texts.ts';
import {
  ANY_RELIC,
  candidatesFor,
  chooseRelics,
  getRandomArtifactCode,
  slotsOf,
  type SlotRecord,
} from './materials.ts';

const TYPE = EEntityType.EEntityTypeHeroArtifact;
const BLINK = 1000;
/** Values from here on are amounts, smaller ones percentages. */
const FIXED = 100_000;
const ONE_KEY = '一键升星';

/** One slot for relics that the star costs. */
class HeroArtifactPeiYangView4_SlotItem extends skinned('HeroArtifactPeiYangView4_SlotItem', Component) {
  constructor(
    private readonly slot: SlotRecord,
    private readonly slots: readonly SlotRecord[],
    private readonly target: HeroArtifactVO,
  ) {
    // The slot record is the view's own object and not a copy, so uuids written to it here count
    // when the view checks whether all slots are full.
    super();
    this.createParts();
    const { requirement } = slot;
    const code = getRandomArtifactCode(requirement);
    this.item.updateData({ type: TYPE, code, isNum: true });
    // A requirement that names a relic has no colour and looks up 0. Where no general picture is
    // found, the icon set by updateData stays, so this replacement has to come after that call.
    const any = ANY_RELIC[requirement.color ?? 0];
    if (any) this.item.img_icon.source = any;
    this.onTap(() => this.#choose());
    this.update();
  }

  update(): void {
    const { uuids, requirement } = this.slot;
    const isComplete = uuids.length >= requirement.count;
    this.blb_num.text = `${uuids.length}/${requirement.count}`;
    this.blb_num.font = isComplete ? 'green_num_fnt' : 'white_num_fnt';
    // The frame says which quality is wanted.
    UIActionManager.setAbsGrey(this.item.img_icon, !isComplete);
    this.img_add.visible = !isComplete;
    // A blink from an earlier update may still run and may have left the sign half faded, so it is
    // stopped and the alpha restored before deciding whether to blink again.
    Tween.removeTweens(this.img_add);
    this.img_add.alpha = 1;
    // A plus sign that stands still means that relics are lacking and none can be chosen now.
    if (!isComplete && this.#candidates.size) UIActionManager.fadeBlink(this.img_add, true, true, BLINK);
  }

  get #candidates(): Map<string, HeroArtifactVO> {
    // This is worked out anew on each access, because a choice in any other slot changes the
    // result.
    return candidatesFor(this.slot, this.slots, this.target);
  }

  #choose(): void {
    const { slot } = this;
    const { code, color = 0, star, count } = slot.requirement;
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择圣物',
      type: TYPE,
      getInfos: () => this.#candidates,
      selectUuids: slot.uuids,
      checkFull: (selected: readonly string[]) => selected.length >= count,
      uniNum: true,
    });
    PopUpManager.addPopUp({
      obj,
      closeCB: chosen => {
        // A panel closed without a result leaves the former choice in place.
        slot.uuids = (chosen as string[] | undefined) ?? slot.uuids;
        // The slot has no reference to its view, so it asks the mediator for the update. The
        // button and the candidates of other slots depend on this choice as well.
        facade().updateView('HeroThingMediator', 'ARTIFACT_PEIYANG4');
      },
    });
    // The panel opens even when there is nothing to offer; the toast then names what is lacking,
    // by relic or by quality and stars.
    if (this.#candidates.size) return;
    const wanted = code
      ? `圣物${relicRow({ code, level: 0 })?.name ?? ''}`
      : `${COLOR_CONFIG[color] ?? ''}${star}星圣物`;
    tell(`当前没有${wanted}`);
  }
}

/** Attributes that the present star gives, and by how much the next one raises them. */
function growth(current: readonly AttrPair[], next: readonly AttrPair[]): TextRun[] {
  const before = new Map(current);
  // The union keeps the order of the present attributes and puts those that only the next star
  // brings at the end.
  const ids = new Set([...current, ...next].map(([id]) => id));
  const after = new Map(next);
  return [...ids].flatMap((id, index) => {
    const held = before.get(id) ?? 0;
    // An attribute that the next star does not list keeps its present value and so gets no
    // increase.
    const value = after.get(id) ?? held;
    const isFixed = value >= FIXED;
    // Amounts are subtracted in their displayed form, and rounding removes the floating-point
    // remainder: 1.3 - 1.1 gives 0.19999999999999996, which becomes 0.2. Percentages are
    // subtracted raw and formatted afterwards, so 0 rising to 10 reads 0%（+1%）.
    const increase = isFixed
      ? String(Number((Number(getAttrValue(value)) - Number(getAttrValue(held))).toFixed(2)))
      : getAttrValue(value - held);
    const shown = held || isFixed ? getAttrValue(held) : '0%';
    return [
      styled(`${index ? '\n' : ''}${getAttrName(id)}：${shown}`),
      ...(value === held ? [] : [styled(`（+${increase}）`, 'bonus')]),
    ];
  });
}

/** A relic gains a star; other relics are spent on it. */
export class HeroArtifactPeiYangView4 extends skinned('HeroArtifactPeiYangViewSkin4', BasePanel)<{
  vo?: HeroArtifactVO;
}> {
  /** Slots of the next star. */
  selectedUuids: SlotRecord[] = [];
  /**
   * The proposal, one list for each slot in the order of selectedUuids. It stays apart from the
   * choice until the button is tapped.
   */
  autoUuids: string[][] = [];
  hasEnoughtArti = true;
  #relic: HeroArtifactVO | undefined;
  #next: Row<'t_hero_artifact'> | undefined;

  protected override childrenCreated(): void {
    this.btn_info.onTap(() =>
      facade().showSubView('HeroThingMediator', 'ARTIFACT_INFO', { code: this.#relic?.code }),
    );
    this.btn_op.onTap(() => this.#operate());
    describeWhilePressed(this.skill_left, this.skill_panel, () => ({ code: this.#row?.sectionSkill }));
    describeWhilePressed(this.skill_right, this.skill_panel, () => ({ code: this.#next?.sectionSkill }));
  }

  override updateView({ vo }: { vo?: HeroArtifactVO } = {}): void {
    super.updateView();
    // Giving a relic discards the chosen copies, so callers that only want a redraw must leave it
    // out.
    if (vo) this.#begin(vo);
    this.#showButton();
    for (const slot of this.gp_slots.children as HeroArtifactPeiYangView4_SlotItem[]) slot.update();
  }

  get #row() {
    return this.#relic?.config;
  }

  /** Another relic, or another star. */
  #begin(vo: HeroArtifactVO): void {
    // The relic is stored first because #row and #isOrange read it further down.
    this.#relic = vo;
    const step = Config.getHeroArtifactUpSectionConfig()[vo.code];
    const row = this.#row;
    // A relic without a cost row has no next star. #next is then undefined, which the labels,
    // arrows and button take as the full number of stars.
    const next = (this.#next = step && relicRow({ code: step.nextCode, level: 0 }));
    this.bi_relic.updateData({ vo, code: vo.code, type: TYPE, isNum: true });
    this.lb_name.text = row?.name;
    this.lb_name.textColor = toneOnPaper(row?.color ?? 0);
    this.lb_noStar.isPresent = !row?.sectionLevel;
    fillStars(this.gp_stars, row?.sectionLevel ?? 0);
    this.img_arrow.isPresent = this.gp_nextStars.isPresent = Boolean(next);
    fillStars(this.gp_nextStars, next?.sectionLevel ?? 0);
    // The whole list has to exist before the slot components are built, since each of them looks
    // through the others for copies already taken as soon as it is constructed.
    this.selectedUuids = slotsOf(step);
    this.lb_need.text = next ? '所需材料' : '已满星';
    this.gp_slots.removeAll();
    for (const slot of this.selectedUuids)
      this.gp_slots.add(new HeroArtifactPeiYangView4_SlotItem(slot, this.selectedUuids, vo));
    const attributes = readCell(row?.sectionAttr);
    // At the last star the same list is passed twice, so the values appear without any increase.
    this.lb_attr.textFlow = growth(attributes, next ? readCell(next.sectionAttr) : attributes);
    this.#showSkills(row?.sectionSkill, next?.sectionSkill);
    if (this.#isOrange) this.updateAutoUuid();
  }

  get #isOrange(): boolean {
    return this.#row?.color === EColorType.EColorTypeOrange;
  }

  #showSkills(current: number | undefined, next: number | undefined): void {
    // Skills are shown only if the next star changes them, except at the last star, where the
    // present one is shown by itself.
    const changes = !this.#next || next !== current;
    this.gp_skills.isPresent = changes && Boolean(current || next);
    this.skill_left.isPresent = Boolean(current);
    this.skill_right.isPresent = Boolean(next);
    this.img_skillArrow.isPresent = Boolean(current && next);
    this.skill_left.updateItem({ code: current });
    this.skill_right.updateItem({ code: next });
  }

  /** Looks for relics that could fill all slots. */
  updateAutoUuid(): void {
    this.autoUuids = chooseRelics(this.selectedUuids, this.#relic!);
    // Lists may be shorter than asked. If the slots want 1 and 2 copies and the proposal holds 1
    // and 1, the flag turns false although the partial proposal is kept.
    this.hasEnoughtArti = this.selectedUuids.every(
      ({ requirement }, index) => this.autoUuids[index]!.length >= requirement.count,
    );
  }

  get #isComplete(): boolean {
    return this.selectedUuids.every(({ uuids, requirement }) => uuids.length === requirement.count);
  }

  #showButton(): void {
    // Only orange relics have the flag computed. Without this reset, a false left by an orange
    // relic would carry over to the next relic of another quality.
    if (!this.#isOrange) this.hasEnoughtArti = true;
    const hasNext = Boolean(this.#next);
    this.btn_op.skinName = hasNext ? 'PrimaryButtonSkin' : 'SecondaryButtonSkin';
    // The label also serves as state: #operate compares it with ONE_KEY to decide between filling
    // and sending, so changing the text here changes what a tap does.
    this.btn_op.label = !hasNext ? '已满星' : this.#isOrange && !this.#isComplete ? ONE_KEY : '升 星';
    this.btn_op.waits = hasNext && !this.hasEnoughtArti;
  }

  async #operate(): Promise<void> {
    const slots = this.selectedUuids;
    if (this.btn_op.label === ONE_KEY) {
      // The lists are copied, so later changes to a slot's choice do not reach the proposal.
      slots.forEach((slot, index) => (slot.uuids = [...this.autoUuids[index]!]));
      // No relic is passed, because that would empty the slots just filled. Once all are full this
      // redraw changes the label, and the next tap sends the request.
      this.updateView();
      if (!this.#isComplete) tell('圣物不足');
      return;
    }
    if (!this.#isComplete)
      return tell(slots.some(({ uuids }) => uuids.length) ? '所需材料不足' : '当前没有满足条件的材料');
    const { heroThingPy } = GameMVC;
    const relic = this.#relic!;
    // Slots hold keys of copies, such as a#0, while the request takes uuids. slotNum is sent along
    // because it can skip numbers: costs in the first and third column give 1 and 3.
    const reply = await heroThingPy.HeroArtifactNewUpStar({
      uuid: relic.uuid,
      uuidInfos: slots.flatMap(({ slotNum, uuids }) =>
        uuids.map(key => ({ slotNum, uuid: uuidOfCopy(key) })),
      ),
    });
    if (!reply) return;
    celebrate('common_sxcg');
    // The relic is looked up in the store by the uuid in the reply, with the old one as fallback.
    // Passing it to updateView builds the slots for the following star.
    const risen = heroThingPy.AllArtiInfo.get(reply.newHeroArtifact?.uuid ?? '') ?? relic;
    if (this.stage) this.updateView({ vo: risen });
  }
}
