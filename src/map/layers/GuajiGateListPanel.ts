import { asking } from '../../app/asking.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { Config, constant } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { Island, showIslands } from '../engine/islands.ts';
import { LackExpView } from './LackExpView.ts';
import { idOf, needsExperience, reachedOf, slotsOf, type Slot } from './slots.ts';

const chapters = ['特莱泽斯', '毁灭深渊', '异界入口', '魔界大陆', '神之世界'];
/** What is left to do in a layer: to explore it, and to take what that brings. */
class LayerSlot extends Island {
  constructor(
    private readonly slot: Slot,
    private readonly type: number,
    choose: () => void,
  ) {
    super(slot, choose);
    const { isOpen, reason, visit } = slot;
    const progress = visit?.progress ?? 0;
    if (!reason && isOpen && progress < 100) this.lb_state.text = `探索度${progress}%`;
    if (progress >= 100) this.#showReward(Boolean(visit?.isGot));
  }

  #showReward(isTaken: boolean): void {
    this.img_star.visible = isTaken;
    this.gp_box.visible = !isTaken;
    if (isTaken) return;
    UIActionManager.jumping(this.gp_box);
    this.gp_box.onTap(this.#claim);
  }

  readonly #claim = oneAtATime(async () => {
    const { visit, isCurrent } = this.slot;
    if (!visit || visit.isGot) return;
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_baoxiangkai', parent: this.gp_box });
    if (!(await GameMVC.guajiPy.GetProgressReward(visit.uuid, this.type))) return;
    visit.isGot = true;
    this.#showReward(true);
    if (isCurrent) GameMVC.guajiMed.guajiUI?.progress.update();
  });
}

/** The layers of a difficulty, chapter by chapter. It is closed with the id of the chosen one. */
export class GuajiGateListPanel extends skinned('GuajiGateListPanelSkin', BasePanel) {
  #chapter = 0;
  /** For which the layers are drawn. */
  #level = 0;

  constructor(private readonly type: number) {
    super();
  }

  protected override childrenCreated(): void {
    const { localType, curLayerInfo, lastCurLayerId } = GameMVC.guajiPy;
    this.frame.title = this.type ? '噩梦世界' : '世界地图';
    this.tabs.dataProvider = chapters;
    this.tabs.onItemTap((_name, index) => this.#open(index + 1));
    // Whoever has all of the first chapter before them needs no choice of chapters.
    const next = Config.risk()[reachedOf(this.type) + 1];
    this.tabs.isPresent = !next || next.chapterId > 1;
    const layerId = this.type === localType ? curLayerInfo.position.layerId : lastCurLayerId[this.type];
    this.updateMap(Config.risk()[layerId ?? 1]?.chapterId ?? 1);
    // What a layer brings may open the next one.
    followAmounts(this, () => GameMVC.playerPy.playerInfoVO.level > this.#level && this.#show());
  }

  #open(chapter: number): void {
    const reached = reachedOf(this.type);
    const next = Config.risk()[idOf(reached + 1, this.type)];
    const last = (next ?? Config.risk()[idOf(reached, this.type)])?.chapterId ?? 1;
    if (chapter > last) tell(next ? '当前章节尚未解锁' : '敬请期待');
    this.updateMap(chapter > last ? this.#chapter : chapter);
  }

  updateMap(chapter: number): void {
    this.tabs.selectedIndex = chapter - 1;
    if (chapter === this.#chapter) return;
    this.#chapter = chapter;
    const slots = this.#show();
    if (this.#level < (constant('ExpHintMaxLevel') ?? 0) && needsExperience(this.type, slots))
      PopUpManager.addPopUp({ obj: new LackExpView(), closeCB: result => result && this.hide() });
  }

  #show(): Slot[] {
    this.#level = GameMVC.playerPy.playerInfoVO.level;
    const slots = slotsOf(this.type, this.#chapter);
    showIslands(
      this.gp_way,
      slots.map(slot => new LayerSlot(slot, this.type, () => this.#choose(slot))),
    );
    return slots;
  }

  #choose({ layerId, isOpen }: Slot): void {
    const row = Config.riskLayer()[layerId];
    if (!row?.isOpen) return tell('暂未开放，敬请期待');
    if (isOpen) this.opperationParams = layerId;
    else if (GameMVC.playerPy.playerInfoVO.level < row.unlockLevel)
      PopUpManager.addPopUp({ obj: new LackExpView() });
    else tell('当前关卡尚未解锁');
    this.hide();
  }
}

/** Lets the player choose a layer; whoever asks decides what becomes of it. */
export const askForLayer = oneAtATime((type: number, chosen: (layerId: number | undefined) => void) =>
  asking(
    () => GameMVC.guajiPy.GetLayerNum(type),
    () => {
      const closeCB = (layerId: unknown) => chosen(layerId as number | undefined);
      PopUpManager.addPopUp({ obj: new GuajiGateListPanel(type), closeCB });
    },
  )(),
);

/** Goes to a layer of the player's choice. */
export const chooseLayer = (type: number): void =>
  void askForLayer(type, layerId => layerId && void GameMVC.guajiPy.MiniTriggerEvent(layerId));
