/*
 * Draws the team slots and hands one chosen hero to the growth panel. updateView settles curUuid
 * and the chosen star materials first, because the team cells, the panel and the red dots then
 * read that choice in turn. childrenCreated runs the wiring: slots, side buttons and dot
 * listeners, and then the entrance, which hides the parts until the next frame. updateOneHeroInfo
 * stands apart: it changes how a hero looks without changing who is chosen.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseTab } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { HeroEquipType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { HeroMainView_HeroListItem } from '../../ui/heroes/cells.ts';
import type { UpstarData } from '../materials.ts';
import { fillSide, SIDE_BUTTONS } from './sideButtons.ts';

/**
 * Team places count from 1, array indexes from 0, hence the `+ 1` and `- 1` further down.
 */
const SLOTS = [1, 2, 3, 4, 5, 6] as const;
const PITCH = 98;
const GUIDE_DELAY = 100;
const FROM = { left: 3, right: 4, above: 5, below: 6 } as const;
const DOT_ON_CELL = { percentX: 0.84, percentY: -0.06 };
const DOT_ON_BOX = { percentX: 74 / 105, percentY: 0 };

interface Params {
  uuid?: string;
  upstarData?: UpstarData;
}

/** The main team, and the one of its heroes who is to grow. */
export class HeroMainView extends skinned('HeroMainViewSkin', BaseTab)<Params> {
  override guideEffectWait = true;
  curUuid: string | undefined;
  /**
   * Belongs to the hero in curUuid and is replaced by an empty object when another hero is asked
   * for.
   */
  #upstarData: UpstarData = {};
  readonly #slots = SLOTS.map(() => new HeroMainView_HeroListItem());

  /** The page that is shown; the tutorial asks. */
  get curType(): number {
    return this.growth.curType;
  }

  protected override childrenCreated(): void {
    // The third cell gets the name "3" and x = 2 * 98 = 196.
    this.#slots.forEach((cell, index) =>
      this.gp_heroList.add(Object.assign(cell, { name: String(index + 1), x: index * PITCH })),
    );
    this.growth.owner = this;
    this.growth.onPage = () => this.#checkGuide();
    // Passed as a function, so a call made later gets the hero who is shown then, not the one of
    // this moment.
    const hero = () => this.growth.curInfo;
    fillSide(this.growth.gp_left, SIDE_BUTTONS.main.left, this, hero);
    fillSide(this.growth.gp_right, SIDE_BUTTONS.main.right, this, hero);
    fillSide(this.gp_team, SIDE_BUTTONS.main.team, this, hero, 'TeamToolSkin');
    this.#placeDots();
    this.#enter();
  }

  /**
   * Without a uuid this is a redraw of the current hero, and counts as a change only while none
   * has been chosen yet.
   */
  override updateView({ uuid, upstarData }: Params = {}): void {
    const { allHeroByUuid, team } = GameMVC.heroPy;
    const isOther = uuid ? uuid !== this.curUuid : !this.curUuid;
    this.curUuid = uuid || this.curUuid;
    // A hero may have been given away meanwhile.
    if (!allHeroByUuid.has(this.curUuid ?? '')) this.curUuid = team[0]?.uuid;
    // Another hero starts with no materials, even if upstarData came along in the same call. For
    // the same hero a given choice wins, and without one the old choice survives the redraw.
    this.#upstarData = isOther ? {} : (upstarData ?? this.#upstarData);
    this.#drawTeam();
    this.growth.show(allHeroByUuid.get(this.curUuid ?? ''), this.#upstarData);
    if (isOther) this.#checkGuide();
    this.#updateDots();
  }

  /**
   * A slot is redrawn only for a hero with a place: pos 3 goes to slot index 2, while pos 0 means
   * there is no cell to change.
   */
  updateOneHeroInfo(info: HeroVO, dermaUuid: string): void {
    const oneAvatar = this.growth.changeSkin(info, dermaUuid);
    if (info.pos)
      this.#slots[info.pos - 1]?.updateItem({ uuid: info.uuid, unlock: { allow: true }, info, oneAvatar });
  }

  #drawTeam(): void {
    const { heroPy } = GameMVC;
    this.#slots.forEach((cell, index) => {
      const info = heroPy.heroAt(index + 1);
      cell.updateItem({ uuid: info?.uuid, unlock: Utils.UnlockMgr.checkPass(index + 1, false), info });
      // Without the first test an empty slot would be marked while curUuid is undefined, since
      // both sides of the comparison would then be undefined.
      cell.img_chosen.visible = Boolean(info) && info?.uuid === this.curUuid;
    });
  }

  /** On the next frame, when everything has its place. */
  #enter(): void {
    const { gp_left, gp_right, gp_heroInfo } = this.growth;
    const parts = [
      [gp_right, FROM.right],
      [gp_left, FROM.left],
      [this.gp_heroList, FROM.above],
      [gp_heroInfo, FROM.below],
    ] as const;
    // Hidden at once, so that the parts don't stand at their final places for a frame before they
    // move in.
    for (const [part] of parts) part.visible = false;
    clock.nextFrame(() => {
      // The screen may have been closed within that frame.
      if (!this.stage) return;
      for (const [part, from] of parts) {
        part.visible = true;
        // Only the hero info part reports its end, so the guide is told once and not four times.
        const done = part === gp_heroInfo ? () => this.setGuideAvailable() : undefined;
        UIActionManager.playUIAction(part, from, done);
      }
    });
  }

  #checkGuide(): void {
    this.delay(GUIDE_DELAY, () => notify(CN.GUIDE_CHECK_CUR_STEP));
  }

  // ---- Red dots

  #placeDots(): void {
    // Lays everything out now, because the dots are placed at shares of their parents' size.
    this.validateNow();
    const { things } = this.growth;
    this.#slots.forEach((cell, index) =>
      NoticeManager.addNoticeListenerAtParent(NT.HERO_CAN_FORMATION[index], cell, this, DOT_ON_CELL),
    );
    // The index of a box has to equal its type minus 1, because #updateDots finds the same notices
    // by type.
    things.equipment.forEach((box, index) =>
      NoticeManager.addNoticeListenerAtParent(NT.HERO_EQUIP[index], box, this, DOT_ON_BOX),
    );
    NoticeManager.addNoticeListenerAtParent(NT.HERO_TREASURE, things.treasure, this, DOT_ON_BOX);
    NoticeManager.addNoticeListenerAtParent(NT.HERO_ARTIFACT, things.artifact, this, DOT_ON_BOX);
    NoticeManager.updateNotice(NT.GUAJI_GZGZH3);
  }

  #updateDots(): void {
    // Reads the hero from the growth panel, so growth.show has to run before this.
    const info = this.growth.curInfo;
    // Taken off the manager and called bare, so updateNotice gets no `this`.
    const { updateNotice } = NoticeManager;
    for (const id of [
      NT.HERO_ARTIFACT,
      NT.HERO_RESONATE_RESONATE,
      NT.HERO_RESONATE_UNLOCK,
      NT.HERO_TREASURE,
      NT.HERO_UPSECTION,
      NT.HERO_UPSTAIR,
    ])
      updateNotice(id, info);
    // The shape of the argument differs by notice: the bare hero above, then an object with
    // heroInfo, a slot number, or an object with info.
    updateNotice(NT.HERO_ARTIFACT_RESONATE, { heroInfo: info });
    for (const slot of SLOTS) updateNotice(NT.HERO_CAN_FORMATION[slot - 1], slot);
    for (const type of Object.values(HeroEquipType)) updateNotice(NT.HERO_EQUIP[type - 1], { info, type });
    updateNotice(NT.HERO_DERMA, { info });
  }
}
