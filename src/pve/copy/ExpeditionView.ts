import { facade, notify } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { expedition } from '../../gen/messages.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';

/** Where each section lies on the map; the last one is the castle's gate. */
const places = [
  [130, 1130],
  [330, 1160],
  [560, 1110],
  [600, 970],
  [400, 940],
  [190, 975],
  [120, 840],
  [310, 790],
  [520, 820],
  [610, 690],
  [430, 640],
  [230, 670],
  [130, 540],
  [300, 500],
  [380, 390],
] as const;
/** Of the road between two sections. */
const STEPS = 3;
const STEP = 500;

const effects = [
  ['yuanzheng_bg_ditu_1', 560, 470],
  ['yuanzheng_bg_ditu_2', 600, 1230],
] as const;

/** A section on the map: behind the player, or the next one. */
class SectionMarker extends skinned('ExpeditionMarkerSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(isNext: boolean): void {
    this.img_done.visible = !isNext;
    this.gp_next.visible = isNext;
    if (!isNext) return;
    this.img_avatar.source = ResourceUtils.png(GameMVC.playerPy.playerInfoVO.avatar);
    UIActionManager.jumping(this.gp_head);
  }
}

/** The day's march through other players' teams, up to the castle. */
export class ExpeditionView extends skinned('HearExpeditionSkin', BaseFull) {
  readonly #markers: SectionMarker[] = [];
  /** The steps that lead to each section. */
  readonly #roads: Image[][] = [];
  #isDrawn = false;
  #isWalking = false;

  protected override childrenCreated(): void {
    const moduleId = MODULE.Expedition;
    for (const index of places.keys()) this.#build(index);
    for (const [effectName, x, y] of effects)
      void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effs, x, y, loop: true });
    this.btn_back.onTap(() => this.leave());
    this.btn_help.onTap(showHelp(moduleId));
    this.btn_reward.onTap(() => facade().showSubView('CopyEntranceMediator', 'ACHIEVE_REWARD'));
    this.btn_shop.onTap(() => notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ShopType.ShopTypeExpedition }));
    this.btn_mopUp.onTap(() => this.#mopUp());
    NoticeManager.addNoticeListener(
      NT.EXPEDITION_REWARD,
      this.btn_reward.childAt(0),
      this,
      BTN_ICON_NOTICE_POS,
    );
    void GameMVC.copyEntrancePy.GetExpeditionInfo();
  }

  override updateView(): void {
    super.updateView();
    const { copyEntrancePy } = GameMVC;
    const { sectionId } = copyEntrancePy;
    if (sectionId === undefined) return;
    const isOpen = Utils.UnlockMgr.isUnlocked(MODULE.ExpeditionSaoDang);
    UIActionManager.setAbsGrey(this.btn_mopUp, !isOpen || sectionId >= places.length);
    // Each day the march begins again.
    const shown = Math.min(sectionId, copyEntrancePy.curSectionId ?? sectionId);
    if (!this.#isDrawn || shown !== copyEntrancePy.curSectionId) this.#draw(shown);
    if (!this.#isWalking) this.#walk();
  }

  #build(index: number): void {
    const [x, y] = places[index]!;
    const [fromX, fromY] = places[index - 1] ?? [x - 130, y + 60];
    this.#roads[index] = Array.from({ length: STEPS }, (_, step) => {
      const share = (step + 1) / (STEPS + 1);
      const stone = this.gp_road.add(new Image('yuanzheng_img_lu_png'));
      return Object.assign(stone, {
        x: fromX + (x - fromX) * share - 14,
        y: fromY + (y - fromY) * share - 8,
      });
    });
    const marker = this.gp_road.add(new SectionMarker());
    this.#markers[index] = Object.assign(marker, { x: x - 60, y: y - 110 });
    marker.onTap(() => this.#open(index));
  }

  /** The road lies open as far as the player has come. */
  #draw(sections: number): void {
    this.#isDrawn = true;
    GameMVC.copyEntrancePy.curSectionId = sections;
    this.#markers.forEach((marker, index) => {
      marker.visible = index <= sections;
      for (const step of this.#roads[index]!) step.visible = index <= sections;
      marker.show(index === sections);
    });
    const isConquered = sections >= places.length;
    this.img_castle.source = `yuanzheng_bg_chengbao${isConquered ? 1 : ''}_png`;
  }

  /** Section by section to where the player is now. */
  #walk(): void {
    const { curSectionId: shown = 0, sectionId = 0 } = GameMVC.copyEntrancePy;
    this.#isWalking = shown < sectionId;
    if (!this.#isWalking) return;
    this.#draw(shown + 1);
    const marker = this.#markers[shown + 1];
    if (!marker) return void (this.#isWalking = false);
    this.#roads[shown + 1]!.forEach((step, index) => {
      step.alpha = 0;
      Tween.get(step)
        .wait(index * STEP)
        .to({ alpha: 1 }, STEP, 'backOut');
    });
    marker.alpha = 0;
    Tween.get(marker)
      .wait((STEPS - 1) * STEP)
      .to({ alpha: 1 }, STEP, 'backOut')
      .call(() => this.stage && this.#walk());
  }

  #open(index: number): void {
    const cu = index === GameMVC.copyEntrancePy.sectionId;
    facade().showSubView('CopyEntranceMediator', 'EXPEDITION_CHALLENGE', { id: index + 1, cu });
  }

  #mopUp(): void {
    const { copyEntrancePy } = GameMVC;
    if (!Utils.UnlockMgr.checkPass(MODULE.ExpeditionSaoDang).allow) return;
    const isDone = () => (copyEntrancePy.sectionId ?? 0) >= places.length;
    if (isDone()) return tell('已通关');
    facade().showSubView('CommonMediator', 'MOP_UP', {
      pb1: 'expedition',
      pb2: 'MopUpExpedition',
      tipsFunc: () => `第${(copyEntrancePy.sectionId ?? 0) + 1}关`,
      cb: ({ info }: expedition.MopUpExpeditionR) => {
        copyEntrancePy.rememberExpedition();
        copyEntrancePy.updateExpeditionInfo(info);
        return !isDone();
      },
    });
  }
}
