/*
 * Lists all pet kinds and shows the chosen one with its figure, attributes, skills and costs. The
 * state is an index into the fixed list of kinds; the kind and the owned pet are looked up from it
 * at each use, so what a reply changed is seen at the next draw. updateView redraws the list and
 * then the chosen kind, and a tap on the list does the same after moving the index. The buttons
 * send requests through petPy or open further panels.
 */
import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { whileHeld } from '../../app/whileHeld.ts';
import { AttrAddAttr, AttrMutilAttr, ObjAttr2Arr } from '../../data/attributes.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { AttrPair } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import '../companion/CompanionSheet.ts';
import '../companion/CompanionStage.ts';
import { attributesOf, capOf } from '../companion/ladder.ts';
import { canPay, ladderOf, petKinds, skillsOf, stepOf, type PetKind } from './growth.ts';
import { PetSkillUpgradePanel } from './PetSkillUpgradePanel.ts';
import type { PetVO } from './PetVO.ts';

const SCENERY = 3;
/** Of a kind that only waits to be activated. */
const DIM = 0.6;
/**
 * Stands in for an empty wayDesc on the sheet, and is the toast when activation can't be paid and
 * there is nowhere to jump.
 */
const NOTHING_KNOWN = '暂无获取途径';

interface Entry {
  code: number;
  pet: PetVO | undefined;
  chose: boolean;
  canActivate: boolean;
  notice: boolean;
}

class PetItem extends skinned('PetItem', ItemRenderer)<Entry> {
  static readonly itemWidth = 101;

  protected override dataChanged(): void {
    const { code, pet, chose, canActivate, notice } = this.data;
    this.item.updateData({ type: EEntityType.EEntityTypePet, code, uuid: pet?.uuid, vo: pet });
    this.gp_putOn.visible = pet?.pos === 1;
    this.img_notice.visible = notice;
    this.img_chose.visible = chose;
    // There are three looks: an owned pet is in full colour, one that can be activated is coloured
    // but at alpha 0.6, and one that can't be paid for is grey. Both properties are set on each
    // change, so nothing stays from the entry shown before.
    UIActionManager.setAbsGrey(this.item, !pet && !canActivate);
    this.item.alpha = !pet && canActivate ? DIM : 1;
  }
}

/** What the heroes of the main team have on average. */
function teamAverage(): AttrPair[] {
  // A hero counts as part of the team when pos is not 0. Values of the same attribute are summed
  // and then scaled: two heroes with 100 and 300 give 400 * 1/2 = 200.
  const team = [...GameMVC.heroPy.allHeroByUuid.values()].filter(({ pos }) => pos);
  const sum = team.reduce<AttrPair[]>((all, { attr }) => AttrAddAttr(all, pairsOf(attr)), []);
  return AttrMutilAttr(sum, 1 / team.length);
}

const pairsOf = (attr: string | undefined): AttrPair[] =>
  ObjAttr2Arr(attr).map(([id, value]) => [Number(id), value]);

/** All kinds of pets: how strong each is, and which one goes into battle. */
export class PetMainView extends skinned('PetMainView', BaseFull) {
  /**
   * The position in this array is also used to read localNotice and localSkillNotice, so those
   * must keep the same order.
   */
  readonly #kinds = petKinds();
  readonly #model = new HeroDynamicModel();
  #index = 0;
  #isListed = false;
  /**
   * Does nothing until childrenCreated puts in the function that whileHeld returns.
   */
  #release = () => {};

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    this.stand.scenery = SCENERY;
    this.stand.gp_figure.add(this.#model);
    Object.assign(this.#model, { horizontalCenter: 0, bottom: 0 });
    this.sheet.carrying = [
      ['出战', '_btn_lb_m_json.common_icon_chuzhan'],
      ['休息', '_btn_lb_m_json.common_icon_xiuxi'],
    ];
    this.list_pets.addItemTapEvent(({ itemIndex }) => this.#choose(itemIndex));
    this.btn_master.onTap(() => this.#openMaster());
    this.btn_details.onTap(() => this.#openDetails());
    this.btn_skillUp.onTap(() => this.#openSkills());
    this.sheet.btn_putOn.onTap(() => this.#carry());
    this.sheet.btn_activate.onTap(() => this.#activate());
    this.#release = whileHeld(
      this.sheet.btn_upgrade,
      () => this.#upgrade(),
      () => Utils.UnlockMgr.isUnlocked(MODULE.Pet),
    );
  }

  override updateView(): void {
    super.updateView();
    NoticeManager.updateNotice(NT.PET);
    const costs = readTriples(Config.petUpgradeConfig()[1]?.costs);
    // The amounts are dropped, as the bar takes type and code: a cost of [3, 7, 50] is passed as
    // [3, 7].
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 156, gap: 12 });
    this.#drawList();
    // Just the first update picks the carried pet; later ones, such as after a changed amount,
    // keep the player's choice and redraw it.
    if (this.#isListed) return this.#drawKind();
    this.#isListed = true;
    // The list answers as to a tap.
    const carried = this.#kinds.findIndex(({ code }) => this.#petOf(code)?.pos === 1);
    this.list_pets.changeTo({ itemIndex: carried });
  }

  get #kind(): PetKind {
    // The assertion holds as long as there is at least one kind and #index stays inside the array.
    return this.#kinds[this.#index]!;
  }

  get #pet(): PetVO | undefined {
    return this.#petOf(this.#kind.code);
  }

  #petOf(code: number): PetVO | undefined {
    return GameMVC.petPy.getInfoByCode(code);
  }

  #choose(index: number): void {
    // The index moves first, because both draws read it; the list is drawn again since the chosen
    // mark is part of its entries.
    this.#index = index;
    this.#drawList();
    this.#drawKind();
  }

  #drawList(): void {
    const { localNotice } = GameMVC.petPy;
    const entries = this.#kinds.map(({ code, activateCosts }, index): Entry => ({
      code,
      pet: this.#petOf(code),
      chose: index === this.#index,
      canActivate: canPay(readTriples(activateCosts)),
      notice: localNotice[index] ?? false,
    }));
    this.list_pets.show(PetItem, entries);
  }

  #drawKind(): void {
    const { petPy } = GameMVC;
    const kind = this.#kind;
    const pet = this.#pet;
    const ladder = ladderOf(kind);
    // Redraws are frequent, so the figure is updated only when the kind has another model.
    if (kind.model !== this.#model.data?.model) this.#model.update({ model: kind.model, isStatic: true });
    UIActionManager.setAbsGrey(this.#model, !pet);
    this.stand.describe(kind.name, pet?.fightCap);
    this.btn_details.visible = this.gp_skillUp.visible = Boolean(pet);
    this.img_skillNotice.visible = petPy.localSkillNotice[this.#index] ?? false;
    // A kind not yet owned shows level 0 and the attributes of ladder.levels[1] as a preview.
    // Skill levels count from 1, so level 1 reads rows[0], and a skill is open from opensAt on:
    // with opensAt 5, a pet of level 4 still has it closed. The way to get the pet is left empty
    // when activation can be paid.
    this.sheet.show({
      icon: { type: EEntityType.EEntityTypePet, code: kind.code },
      desc: kind.desc,
      level: pet?.level ?? 0,
      cap: capOf(ladder, pet?.sectionLevel ?? 0),
      attributes: attributesOf(pet ? pet.attr : String(ladder.levels[1]?.attr ?? '')),
      skills: skillsOf(kind, pet).map(({ rows, level, opensAt }) => ({
        code: rows[level - 1]?.skill,
        isOpen: (pet?.level ?? 0) >= opensAt,
        tips: '',
      })),
      isOwned: Boolean(pet),
      isCarried: pet?.pos === 1,
      step: pet && stepOf(kind, pet),
      way: canPay(readTriples(kind.activateCosts)) ? '' : kind.wayDesc || NOTHING_KNOWN,
    });
  }

  // ---- What the buttons do

  async #upgrade(): Promise<void> {
    const pet = this.#pet;
    if (!pet) return tell('未拥有宠物');
    const step = stepOf(this.#kind, pet);
    // Holding the button repeats this method, so the hold ends at the top of the ladder and before
    // an advance; otherwise it would go on asking for the panel opened below.
    if (!step || step.isAdvance) this.#release();
    if (!step) return;
    if (step.isAdvance) return facade().showSubView('PetMediator', 'UP_SECTION_PANEL', { data: pet });
    // One level per call, and the effect plays just when a reply came.
    if (await GameMVC.petPy.PetUpGrade({ uuid: pet.uuid, num: 1 })) void this.stand.play('common_ty_dj');
  }

  async #carry(): Promise<void> {
    const pet = this.#pet;
    if (!pet) return tell('未拥有');
    if (pet.pos === 1) await GameMVC.petPy.PetPutDown(pet);
    else await GameMVC.petPy.PetPutOn(pet);
  }

  async #activate(): Promise<void> {
    const { code, activateCosts, jumpcode } = this.#kind;
    // The costs are read again at the tap. When they can't be paid, the button leads to the source
    // of the pet instead, and this view hides only if the jump succeeded.
    if (canPay(readTriples(activateCosts))) {
      if (await GameMVC.petPy.PetActivate(code)) void this.stand.play('common_ty_jihuo');
      return;
    }
    if (!jumpcode) return tell(NOTHING_KNOWN);
    if (MainJumpConfig.jumpTo(jumpcode)) this.hide();
  }

  #openMaster(): void {
    // The levels of all owned pets are added up: 3 and 4 give 7, and no pets give 0.
    const levels = [...GameMVC.petPy.allPetByUuid.values()].map(({ level }) => level);
    facade().showSubView('HeroMediator', 'COMMON_LEVEL_MASTER', {
      title: '驯兽大师',
      config: Config.petMasterConfig(),
      totalLevel: levels.reduce((sum, level) => sum + level, 0),
    });
  }

  /** In battle a pet is what the heroes are on average, and what its skills add. */
  #openDetails(): void {
    // The pairs are turned back into a JSON object from id to value, the form in which attr is
    // also kept on heroes and pets, so the panel gets it as it would a hero's.
    const attr = Object.fromEntries(AttrAddAttr(teamAverage(), pairsOf(this.#pet?.skillAttr)));
    facade().showSubView('PetMediator', 'ATTR_DETAIL', { info: { attr: JSON.stringify(attr) } });
  }

  #openSkills(): void {
    // The panel takes its pet in the constructor, so a new one is made for each opening.
    if (this.#pet) PopUpManager.addPopUp({ obj: new PetSkillUpgradePanel(this.#pet) });
    else tell('未激活宠物');
  }
}
