import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config, constant } from '../../data/Config.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import { Shape } from '../../engine/display/Shape.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../ui/colors.ts';
import { RoleDynamicModel } from '../../ui/models/RoleDynamicModel.ts';
import { LackExpView } from './LackExpView.ts';
import { idOf, needsExperience, reachedOf, slotsOf, type Slot } from './slots.ts';

const chapters = ['特莱泽斯', '毁灭深渊', '异界入口', '魔界大陆', '神之世界'];
const COLUMNS = 4;
const CELL = { width: 156, height: 170 };
const EDGE = { x: 4, y: 8 };

/** The way turns at the end of each row. */
function placeOf(place: number): { x: number; y: number } {
  const [row, column] = [Math.floor((place - 1) / COLUMNS), (place - 1) % COLUMNS];
  const across = row % 2 ? COLUMNS - 1 - column : column;
  return { x: EDGE.x + across * CELL.width, y: EDGE.y + row * CELL.height };
}

/** One layer on the way: an island with its name, and what is left to do there. */
class LayerSlot extends skinned('LayerSlotSkin', Component) {
  constructor(
    private readonly slot: Slot,
    private readonly type: number,
    private readonly choose: (slot: Slot) => void,
  ) {
    super();
    this.createParts();
    this.#draw();
  }

  #draw(): void {
    const { layerId, name, isOpen, isCurrent, reason, visit } = this.slot;
    const progress = visit?.progress ?? 0;
    const theme = Config.riskLayer()[layerId]?.theme ?? 1;
    this.img_map.source = `_guaji_m_json.mx_ditu_${theme}`;
    this.img_map.alpha = isOpen ? 1 : 0.55;
    if (!isOpen) UIActionManager.setGrey(this.img_map, true);
    this.img_lock.visible = Boolean(reason);
    this.lb_name.text = name;
    this.lb_state.text = reason ?? (isOpen && progress < 100 ? `探索度${progress}%` : '');
    if (reason) this.lb_state.textColor = colors.danger;
    this.#showReward(progress >= 100, Boolean(visit?.isGot));
    if (isCurrent) {
      const me = new RoleDynamicModel({ vo: GameMVC.playerPy.playerInfoVO, reqStyle: ROLE_STYLE.Fashion });
      this.gp_me.add(Object.assign(me, { scaleX: 0.62, scaleY: 0.62 }));
      return;
    }
    this.img_map.onTap(() => this.choose(this.slot));
  }

  #showReward(isWhole: boolean, isTaken: boolean): void {
    this.img_star.visible = isWhole && isTaken;
    this.gp_box.visible = isWhole && !isTaken;
    if (!this.gp_box.visible) return;
    UIActionManager.jumping(this.gp_box);
    this.gp_box.onTap(() => {
      const { visit } = this.slot;
      if (!visit || visit.isGot) return;
      void GameMVC.guajiPy.GetProgressReward(
        visit.uuid,
        () => {
          visit.isGot = true;
          this.#showReward(true, true);
          if (this.slot.isCurrent) GameMVC.guajiMed.guajiUI?.progress.update();
        },
        this.type,
      );
    });
  }
}

/** The layers of a difficulty, chapter by chapter. It is closed with the id of the chosen one. */
export class GuajiGateListPanel extends skinned('GuajiGateListPanelSkin', BasePanel) {
  #chapter = 0;

  constructor(private readonly type: number) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    const { localType, curLayerInfo, lastCurLayerId } = GameMVC.guajiPy;
    this.btn_close.onTap(() => this.hide());
    this.frame.title = this.type ? '噩梦世界' : '世界地图';
    this.tabs.dataProvider = chapters;
    this.tabs.onItemTap((_name, index) => this.#open(index + 1));
    const layerId = this.type === localType ? curLayerInfo.position.layerId : lastCurLayerId[this.type];
    this.updateMap(Config.risk()[layerId ?? 1]?.chapterId ?? 1);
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
    const slots = slotsOf(this.type, chapter);
    this.gp_slots.removeAll();
    this.gp_lines.removeAll();
    const way = this.gp_lines.add(new Shape());
    slots.forEach((slot, index) => {
      const place = placeOf(slot.place);
      const next = slots[index + 1];
      if (next) way.line([...middleOf(place), ...middleOf(placeOf(next.place))], 8, ...wayTo(next));
      const view = new LayerSlot(slot, this.type, chosen => this.#choose(chosen));
      this.gp_slots.add(Object.assign(view, place));
    });
    const { level } = GameMVC.playerPy.playerInfoVO;
    if (level < Number(constant('ExpHintMaxLevel') ?? 0) && needsExperience(this.type, slots))
      PopUpManager.addPopUp({ obj: new LackExpView(), closeCB: result => result && this.hide() });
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

const middleOf = ({ x, y }: { x: number; y: number }): [number, number] => [x + 75, y + 70];
const wayTo = ({ isOpen }: Slot): [color: number, alpha: number] =>
  isOpen ? [colors.amber, 1] : [colors.line, 1];

/** Lets the player choose a layer; whoever asks decides what becomes of it. */
export function askForLayer(type: number, chosen: (layerId: number | undefined) => void): void {
  void GameMVC.guajiPy.GetLayerNum(() => {
    const closeCB = (layerId: unknown) => chosen(layerId as number | undefined);
    PopUpManager.addPopUp({ obj: new GuajiGateListPanel(type), closeCB });
  }, type);
}

/** Goes to a layer of the player's choice. */
export const chooseLayer = (type: number): void =>
  askForLayer(type, layerId => layerId && void GameMVC.guajiPy.MiniTriggerEvent(layerId));
