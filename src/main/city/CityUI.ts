import { notify } from '../../app/AppFacade.ts';
import { BaseTab } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { EFFECT_NAME, type EffectDisplay } from '../../app/effects.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { HeroDynamicModel, ModelData } from '../../ui/models/HeroDynamicModel.ts';
import type { Label } from '../../engine/text/Label.ts';
import { CENTER_BTN_CONFIG, type Building } from './buildings.ts';

/** The middle of the city. */
const START = 1356;
const FIRST_TODAY = 'FIRST_INTO_CITY_FOR_EVERYDAY';

/** Where each strip of scenery lies at the start, and how far it follows the finger: the nearest one most. */
const strips = [
  ['gp_img_1', -1252.2, 1.15],
  ['gp_2', -782.07, 0.805],
  ['gp_3', -492.7, 0.46],
  ['gp_4', -534.71, 0.345],
  ['gp_5', -395.62, 0.115],
] as const;

/** Someone to fight on the square. */
export interface Challenger {
  model: ModelData;
  /** Of a figure that is drawn larger than the heroes. */
  scale?: number;
  /** Seconds until they leave. */
  dt: number;
}

interface Stand extends Button {
  heroModel: HeroDynamicModel;
  time: Label;
}

/** The city: its buildings lead to the features of the game. */
export class CityUI extends skinned('CitySkin', BaseTab) {
  override guideEffectWait = true;
  #openDay = 0;
  /** Until when they stay, in server seconds. */
  readonly #leaving = new Map<Stand, number>();
  /** With the names of the buildings. */
  readonly #plates: Image[] = [];

  protected override childrenCreated(): void {
    for (const building of CENTER_BTN_CONFIG) this.#build(building);
    for (const id of ['btn_3_9', 'btn_3_10', 'btn_3_11'] as const) this.setChallenger(id, undefined);
    this.gp_content.on(Ev.SCROLL, this.#placeStrips, this);
    this.repeat(1000, () => this.#countDown());
    // What was loaded before the city stood.
    this.once(Ev.CREATED, () => {
      notify(CN.EXTREME_CHALLENGE_MODEL_UPDATE);
      notify(CN.HERO_CHALLENGE_MODEL_UPDATE);
      notify(CN.NEWYEARCHALLENGE_UPDATE);
      notify(CN.EGGS_UPDATE);
    });
    this.#center();
  }

  /** Back from another screen: the city stands as it did at first. */
  override perShow(): boolean {
    if (!this.isCreateComplete) return true;
    this.#center();
    this.switchDBClockPause(false);
    return true;
  }

  override perClose(): void {
    this.switchDBClockPause(true);
  }

  override updateView(): void {
    super.updateView();
    this.delay(200, () => this.setGuideAvailable());
    const day = Utils.TimerManager.getServerOpenDays();
    if (day === this.#openDay) return;
    this.#openDay = day;
    if (Utils.LocalStorageUtil.getTodayVaild(FIRST_TODAY)) return;
    Utils.LocalStorageUtil.setTodayVaild(FIRST_TODAY);
    notify(CN.FIRST_INTO_CITY_FOR_EVERYDAY);
  }

  /** A name belongs to its building, also where a neighbour reaches over it. */
  override hitTest(x: number, y: number, isPart = false): DisplayObject | undefined {
    const at = this.localToStage(x, y);
    const plate = this.#plates.find(plate => plate.coversStagePoint(at.x, at.y));
    const hit = super.hitTest(x, y, isPart);
    return hit && (plate?.parent ?? hit);
  }

  updateBtns(): void {
    for (const building of CENTER_BTN_CONFIG) this.#updateBtn(building);
  }

  switchDBClockPause(paused: boolean): void {
    for (const { btnId } of CENTER_BTN_CONFIG) {
      const effect = effectIn(this[btnId]);
      if (effect) Utils.DragonBoneTools.switchDBClockPause(effect, paused);
    }
  }

  /** An empty chest stays where it is, but gives nothing. */
  emptyChest(id: 'btn_3_6' | 'btn_3_7'): void {
    Object.assign(this[id], { visible: false, enabled: false });
  }

  setChallenger(id: 'btn_3_9' | 'btn_3_10' | 'btn_3_11', challenger: Challenger | undefined): void {
    const stand = this[id] as Stand;
    stand.visible = stand.enabled = Boolean(challenger);
    if (!challenger) return void this.#leaving.delete(stand);
    const { model, scale } = challenger;
    if (scale) stand.heroModel.scaleX = stand.heroModel.scaleY = scale;
    stand.heroModel.update({ ...model, isStatic: true });
    this.#leaving.set(stand, serverTime() + challenger.dt);
    this.#countDown();
  }

  #build(building: Building): void {
    const button = this[building.btnId];
    button.onTap(building.clickFunc);
    const { eff, effPos = [0, 0], effScale = [1, 1], effNamePic, effNamePos, staticPic } = building;
    if (staticPic && Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)) {
      const still = button.add(new Image(staticPic), 0);
      Object.assign(still, { horizontalCenter: 0, bottom: 0 });
    } else if (eff) {
      void Utils.DragonBoneTools.playOnce({
        effectName: eff,
        parent: button,
        x: effPos[0],
        y: effPos[1],
        scaleX: effScale[0],
        scaleY: effScale[1],
        z: 0,
        loop: true,
        notWait: true,
        noCleanAfterRemove: false,
        loadFinishCB: () => this.#updateBtn(building),
      });
    }
    if (effNamePic && effNamePos) {
      const plate = button.add(new Image(effNamePic));
      Object.assign(plate, { x: effNamePos[0], y: effNamePos[1] });
      this.#plates.push(plate);
    }
    this.#updateBtn(building);
    const notice = building.noticeType?.();
    if (!notice || !building.noticePos) return;
    const [percentX, percentY] = building.noticePos;
    NoticeManager.addNoticeListener(notice, button.childAt(0) ?? button.add(new Image()), this, {
      percentX,
      percentY,
    });
  }

  /** What is still closed is grey, and its fires are out. */
  #updateBtn({ btnId, module, eff }: Building): void {
    const button = this[btnId];
    const isLocked = Boolean(module) && !Utils.UnlockMgr.isUnlocked(module!);
    // Figures on stands arrive later than their stands.
    if (eff) UIActionManager.setPicturesGrey(button, isLocked);
    else UIActionManager.setAbsGrey(button, isLocked);
    const animation = effectIn(button)?.animation;
    if (!animation || !eff) return;
    const asleep = `${eff}_daiji`;
    if (!isLocked) animation.play(eff, 0);
    else if (animation.hasAnimation(asleep)) animation.play(asleep, 0);
    else animation.gotoAndStopByFrame(eff);
  }

  #center(): void {
    this.sl_root.stop();
    this.gp_content.scrollX = START;
    this.#placeStrips();
  }

  #placeStrips(): void {
    const d = START - this.gp_content.scrollX;
    // They lie in the scrolled content, but follow it less.
    for (const [name, x, speed] of strips) this[name].x = this.gp_content.scrollX + x + speed * d;
  }

  #countDown(): void {
    for (const [stand, until] of this.#leaving)
      stand.time.text = Utils.TimerManager.getFormatBySecond2(until - serverTime());
  }
}

const effectIn = (button: Button): EffectDisplay | undefined =>
  button.childByName(EFFECT_NAME) as EffectDisplay | undefined;
