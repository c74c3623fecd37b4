/*
 * Shows what the next star brings and costs, and carries out the rise. A star turns the hero into
 * another config entry, reached through nextCode, so a hero without a cost row is at the end and
 * gets the guardian nodes or a closing text instead. The chosen materials live in the owner's
 * upstarData; #upstar checks them, #rise sends them and then has the owner empty them. update
 * picks the branch anew each time, and title depends on what it left visible.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import type { Body } from '../../app/messages.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { SKILL_CODE } from '../../data/display/heroes.ts';
import { EEntityType, EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { pause } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { SkillItem } from '../../ui/models/skills.ts';
import { askBeforeSpending } from '../../ui/heroes/spending.ts';
import { starLimitOf, type Snapshot } from '../growth.ts';
import { HeroMainView_UpstarItem } from '../materialCells.ts';
import { chosenHeroes, isComplete, openSlots, uuidsOf } from '../materials.ts';
import { checkUpstarNotice, DEFEND_LEVELS, itemCosts, TOP_STAR } from '../notices.ts';
import { HeroUpResultPanel } from '../panels/HeroUpResultPanel.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import type { HeroPage, Stage } from './HeroPage.ts';

/** The star's effect plays first. */
const RESULT_DELAY = 1000;
const TALENTS = 5;
const TALENT_STAR = 10;
/** At this height the heroes that a star takes can be chosen with one tap. */
const ONE_TAP_STAR = 4;
const STAR_STONES = 30_000_002;
/**
 * The order is that of the defend levels, and the words are also part of the icons' names.
 */
const NODES = ['hunxing', 'tianxing', 'mingxing', 'lingxing'] as const;
const NODE_PITCH = 150;

/** One of the four stars that guard a hero behind the last one. */
class DefendNode extends skinned('DefendNodeSkin', Component) {
  constructor(name: string, icon: string, isLit: boolean, isNext: boolean) {
    super();
    this.createParts();
    // The icon ends in 1 when lit and in 2 when not.
    this.img_icon.source = `yingxion_icon_${icon}${isLit ? 1 : 2}_png`;
    this.lb_name.text = name;
    if (isNext)
      void Utils.DragonBoneTools.playOnce({
        effectName: 'common_xingling',
        parent: this.gp_effect,
        loop: true,
      });
  }
}

/** More stars, and the guardians behind the last one. */
export class UpstarPage extends skinned('UpstarPageSkin', Component) implements HeroPage {
  readonly #talents = Array.from({ length: TALENTS }, () => new SkillItem());
  /**
   * The codes drawn last. The two describe functions read them on demand, so the description fits
   * the picture.
   */
  #skills: { before?: number | undefined; after?: number | undefined } = {};

  constructor(private readonly owner: Stage) {
    super();
    this.createParts();
    this.#talents.forEach((item, index) => {
      this.gp_talents.add(Object.assign(item, { scaleX: 0.6, scaleY: 0.6 }));
      owner.describe(item, () => ({ code: this.#talentCode(index + 1) }));
    });
    owner.describe(this.skill_before, () => ({ code: this.#skills.before }));
    owner.describe(this.skill_after, () => ({ code: this.#skills.after }));
    this.btn_upstar.onTap(oneAtATime(() => this.#upstar()));
    this.btn_defendAttr.onTap(() => this.#showDefendAttributes());
  }

  /**
   * Found by the hero's present code; undefined when there is no further star.
   */
  get #row(): Row<'t_hero_upstar_costs'> | undefined {
    return Config.heroAndPetUpstarConfig()[this.owner.hero.code];
  }

  update(): void {
    const { hero } = this.owner;
    const row = this.#row;
    const stars = hero.config?.initStar ?? 0;
    // Without a row the lookup goes by code 0, which stands for no next form.
    const next = Config.allHeroConfig()[row?.nextCode ?? 0];
    fillStars(this.gp_curStar, stars, 0.9);
    this.img_arrow.isPresent = Boolean(next);
    this.gp_nextStar.removeAll();
    if (next) fillStars(this.gp_nextStar, next.initStar, 0.9);
    this.#drawSkills(stars, row);
    this.lb_attr.isPresent = Boolean(row);
    this.lb_attr.text = `全属性 +${row?.attrShow ?? 0}%`;
    this.lb_cap.text = next ? `等级上限提升至：${next.maxLevel}` : `等级上限：${starLimitOf(hero)}`;
    this.gp_upstar.visible = Boolean(row);
    // Both are hidden first, as an earlier hero may have left one of them visible. #drawTop shows
    // one of them again.
    this.lb_maxStar.visible = this.gp_defend.visible = false;
    // The amounts are 0 because this names what to show from the player's holdings, not a price.
    this.owner.showHoldings([
      [EEntityType.EEntityTypeItem, STAR_STONES, 0],
      [EEntityType.EEntityTypeMoney, EPropertyType.EPropertyTypeGold, 0],
    ]);
    if (row) this.#drawCosts(row);
    else this.#drawTop(stars);
  }

  playDefendEffect(): void {
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_shcg', parent: this.gp_defendEffect });
  }

  // ---- What a star brings

  #drawSkills(stars: number, row: Row<'t_hero_upstar_costs'> | undefined): void {
    const hasTalents = stars >= TALENT_STAR;
    this.gp_talents.visible = hasTalents;
    this.gp_skills.visible = !hasTalents;
    if (hasTalents) {
      this.#talents.forEach((item, index) => {
        // The talents belong to stars 10 to 14. At 12 stars the first two are unlocked, the third
        // is lit, and the last two are locked.
        const star = TALENT_STAR + index;
        item.updateItem({ code: this.#talentCode(index + 1), unlock: stars > star, light: stars === star });
      });
      return;
    }
    const heroes = Config.allHeroConfig();
    // The row says which skill the star raises; without a row it is skill 1. The number has to be
    // a key of SKILL_CODE.
    const cell = SKILL_CODE[row?.upSkill ?? 1]!;
    this.#skills = { before: this.owner.hero.config?.[cell], after: heroes[row?.nextCode ?? 0]?.[cell] };
    this.skill_before.updateItem({ code: this.#skills.before });
    this.skill_after.updateItem({ code: this.#skills.after });
  }

  /** All forms show the talents of the last one. */
  #talentCode(talent: number): number | undefined {
    const rises = Config.heroAndPetUpstarConfig();
    let { code } = this.owner.hero;
    // Follows the forms to the last: if A leads to B and B to C, the talents of C are read. The
    // chain must end, for a circle in the config would keep this loop running.
    while (rises[code]?.nextCode) code = rises[code]!.nextCode;
    // An empty cell, such as 0, becomes undefined.
    return Config.allHeroConfig()[code]?.[`talent${talent}`] || undefined;
  }

  // ---- What it costs

  #drawCosts(row: Row<'t_hero_upstar_costs'>): void {
    const { hero, upstarData } = this.owner;
    // Either the required level or the price is shown, not both.
    const isHighEnough = GameMVC.playerPy.playerInfoVO.level >= row.level;
    this.lb_need.text = isHighEnough ? '' : `需求队伍等级：${row.level}`;
    fillCosts(this.gp_costs, isHighEnough ? itemCosts(row) : []);
    // The cells are built anew from the current choice, so a redraw is enough after a material has
    // been picked.
    this.gp_slots.removeAll();
    for (const slot of openSlots(row, upstarData))
      this.gp_slots.add(new HeroMainView_UpstarItem({ data: upstarData, slot, targetUuid: hero.uuid }));
    const isReady = checkUpstarNotice(hero);
    // This also turns the button on again after #rise has turned it off.
    this.btn_upstar.enabled = isReady;
    this.btn_upstar.label = this.#canFill ? '一键放入' : '升星';
  }

  get #canFill(): boolean {
    const { hero, upstarData } = this.owner;
    // True at exactly 4 stars while materials are still open. It decides both the label of the
    // button and what a tap does, so the two agree.
    return hero.config?.initStar === ONE_TAP_STAR && !isComplete(upstarData);
  }

  /**
   * The button has two jobs: with #canFill it chooses materials and spends nothing, otherwise it
   * starts the rise.
   */
  #upstar(): Promise<void> | void {
    const { backpackPy, playerPy } = GameMVC;
    const { hero, upstarData } = this.owner;
    const row = this.#row;
    if (!row) return;
    if (this.#canFill) {
      // The result is not used here. The call gets the owner's own upstarData object, and the
      // redraw below passes no new one, so the choice has to arrive in that same object.
      checkUpstarNotice(hero, upstarData);
      return this.owner.redraw();
    }
    // The first condition that fails is the one told: team level, then items, then heroes.
    if (playerPy.playerInfoVO.level < row.level) return tell('队伍等级不足');
    if (!backpackPy.checkEnough(itemCosts(row))) return tell('道具不足');
    if (!isComplete(upstarData)) return tell('条件不满足');
    Utils.SoundManager.playSound('sound_shengxing_mp3');
    // Gathered once, so the question and the request are about the same heroes.
    const uuidInfos = chosenHeroes(upstarData);
    return askBeforeSpending(uuidsOf(uuidInfos), () => this.#rise({ uuid: hero.uuid, uuidInfos }));
  }

  async #rise(request: Body<'hero', 'HeroUpStar'>): Promise<void> {
    // Until the next star is drawn, the heroes that are spent still lie here.
    this.btn_upstar.enabled = false;
    const rise = await GameMVC.heroPy.HeroUpStar(request);
    // After a failure the materials stay chosen, and the redraw sets the button's state anew.
    if (!rise) return this.owner.redraw();
    // Not awaited: the effects run beside the pause, and the result follows after 1000 even if
    // they last longer.
    void this.#celebrate(rise);
    await pause(RESULT_DELAY);
    // The chosen heroes are spent, so the new form starts with an empty choice. This comes before
    // the panel, so the page behind it is already up to date.
    this.owner.redraw({ upstarData: {} });
    PopUpManager.addPopUp({ obj: new HeroUpResultPanel({ ...rise, type: 'HeroUpStar' }) });
  }

  async #celebrate({ oldData, newData }: { oldData: Snapshot; newData: Snapshot }): Promise<void> {
    if (!this.stage) return;
    this.owner.showGains(oldData.attr, newData.attr);
    const { isMain } = this.owner;
    // On other screens the effect at the feet is enough; touches are not blocked and the cells
    // don't light up.
    if (!isMain) return void this.owner.playAtFeet('common_zhihuanchenggong');
    // Touches stay blocked until playAtFeet resolves and release is called, so a way out between
    // the two would have to release as well.
    const release = GameRootLayer.gameLayer.blockTouches(this);
    for (const cell of this.gp_slots.children as HeroMainView_UpstarItem[]) cell.updateItem({ effect: true });
    await this.owner.playAtFeet('common_zhihuanchenggong');
    release();
  }

  // ---- Behind the last star

  #drawTop(stars: number): void {
    const { hero } = this.owner;
    const rows = Config.heroDefendConfig(hero.config?.subType ?? 0);
    const { allow, ext } = Utils.UnlockMgr.checkPass(MODULE.HeroDefend, false);
    // The guardians need exactly TOP_STAR and at least one config row. Otherwise the text says
    // that the stars are full.
    const isGuarded = stars === TOP_STAR && rows.length > 0;
    this.gp_defend.visible = isGuarded && allow;
    // Exactly one of the two is visible from here on.
    this.lb_maxStar.visible = !this.gp_defend.visible;
    // A required level is told first; if there is none, the tip of the lock is used.
    const opening = ext?.requestLevel ? `神灵守护开启等级：${ext.requestLevel}级` : ext?.tips;
    this.lb_maxStar.text = isGuarded ? opening : '已满星';
    if (this.gp_defend.visible) this.#drawDefend(rows);
  }

  /**
   * Depends on what the last update left visible, so read it after update.
   */
  get title(): string {
    return this.gp_defend.visible ? '神灵守护' : '英雄升星';
  }

  #drawDefend(rows: readonly Row<'t_hero_defend'>[]): void {
    const { defendLevel } = this.owner.hero;
    this.gp_nodes.removeAll();
    NODES.forEach((icon, index) => {
      // Each link leads to the node of the same index, so there is none before the first. With
      // defendLevel 2, links 1 and 2 are lit, nodes 0 and 1 are lit, and node 2 is the next one
      // with the looping effect. Link 1 stands at 150 - 45 = 105.
      if (index) {
        const link = new Image(`juexing_img_xiantiao${index <= defendLevel ? 1 : 3}_png`);
        this.gp_nodes.add(Object.assign(link, { x: index * NODE_PITCH - 45, y: 36 }));
      }
      const node = new DefendNode(rows[index]?.name ?? '', icon, index < defendLevel, index === defendLevel);
      this.gp_nodes.add(Object.assign(node, { x: index * NODE_PITCH })).onTap(() => this.#tapNode(index));
    });
    // A config with fewer rows than DEFEND_LEVELS is done when its own rows are used up.
    const isDone = defendLevel >= Math.min(rows.length, DEFEND_LEVELS);
    this.img_defendTips.source = `yingxion_txt_${isDone ? 'yiquanbu' : 'dianji'}_png`;
  }

  /**
   * With defendLevel 2, nodes 0 and 1 only give a message, node 2 opens its activation, and node 3
   * opens the view of all levels.
   */
  #tapNode(index: number): void {
    const { hero } = this.owner;
    if (index < hero.defendLevel) return tell('已激活');
    if (index === hero.defendLevel)
      return facade().showSubView('HeroMediator', 'HERO_STAR_DEFEND', {
        info: hero,
        // Handed along so that the opened view can start the effect on this page.
        cb: () => this.playDefendEffect(),
      });
    // Levels count from 1, so node index 3 is passed as level 4.
    facade().showSubView('HeroMediator', 'HERO_STAR_DEFEND_ALL', {
      info: hero,
      chooseLevel: index + 1,
    });
  }

  #showDefendAttributes(): void {
    const { hero } = this.owner;
    // At level 0 there are no attributes to list, so a message takes the place of the view.
    if (hero.defendLevel) facade().showSubView('HeroMediator', 'HERO_STAR_DEFEND_ALLATTR', { info: hero });
    else tell('未激活星灵');
  }
}
