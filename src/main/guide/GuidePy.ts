import { BaseProxy } from '../../app/BaseProxy.ts';
import { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { ask } from '../../app/messages.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { ComponentUtils, TouchUtils } from '../../app/touch.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GuideConditionType, GuideOperationType as Operation } from '../../data/enums/guide.ts';
import { clock } from '../../engine/clock.ts';
import type { DisplayObject, Point } from '../../engine/display/DisplayObject.ts';
import { Ev } from '../../engine/events.ts';
import { readRecord } from '../../engine/json.ts';
import { Button } from '../../engine/ui/Button.ts';
import { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { checkAllCondition, checkAllTarget, checkCondition, explorationMap } from './conditions.ts';
import { makeFlow, recordOf, type GuideFlow, type GuideStep } from './flows.ts';
import { GuideEffectManager } from './GuideEffectManager.ts';
import { StoryView } from './stories.ts';

const FINGER = 1;
/** A battle's end needs a moment until the map takes taps again. */
const SETTLE = 100;

interface Told {
  storyConfig: readonly number[];
  /** To its last line. */
  read?: () => void;
  cb: () => void;
}

const groupOf = (kind: number): number => Math.floor(kind / 10);

/** One listener for a step, however often it is shown. */
function keyTapped(this: GuideStep): void {
  void GameMVC.guidePy.onKeyOperateStep(this);
}

/** The tutorial: which flows are pending, which of their steps are shown, and what was done for good. */
export class GuidePy extends BaseProxy {
  static readonly N = 'GuideProxy';

  /** Records of the player, kept by the server. */
  serverGuideInfo: Record<string, unknown> = {};
  curTodoFlow: GuideFlow[] = [];
  curTodoStep: GuideStep[] = [];
  /** What is left of flows whose key step is done; shown while no flow has a step. */
  uselessSteps: GuideStep[] = [];
  readonly waitingServerSteps = new Map<number, GuideStep>();
  readonly effectManager = new GuideEffectManager();
  isInMapGuide = false;
  /** The screen that the present steps are on. */
  #host: BaseView | undefined;
  /** Its lines are told before a step points anywhere. */
  #isTalking = false;
  /** Steps whose lines were told: whoever looks around first doesn't hear them again with every level. */
  readonly #told = new Set<number>();
  /** Flows that need no more looking at while the page lives. */
  readonly #done = new Set<string>();

  constructor() {
    super(GuidePy.N);
  }

  setServerGuideInfo(text: string | undefined): void {
    this.serverGuideInfo = readRecord(text);
  }

  /** False if the server did not keep it. */
  async setGuideInfo(id: number | string): Promise<boolean> {
    const reply = await ask('loginGame', 'SetGuideInfo', { guide: String(id) });
    if (reply) this.serverGuideInfo[id] = 1;
    return Boolean(reply);
  }

  setInMapGuide(on: boolean): void {
    this.isInMapGuide = on;
  }

  checkCondition = checkCondition;
  checkAllCondition = checkAllCondition;
  checkAllTarget = checkAllTarget;

  makeTodoFlow(): void {
    this.curTodoFlow = [];
    const { level } = GameMVC.playerPy.playerInfoVO;
    console.log('--------------------MAKE FLOW(BEGIN)----------------------');
    for (const [id, row] of Object.entries(Config.guideFlowConfig())) {
      if (!row.enable || (row.levelLimit !== 0 && level >= row.levelLimit) || this.#done.has(id)) continue;
      const target = readCell(row.target);
      const isDone = checkAllTarget(target);
      // What depends on the map may be undone again.
      if (isDone && target.every(([kind]) => groupOf(kind) !== GuideConditionType.RISK)) this.#done.add(id);
      const isPending = !isDone && checkAllCondition(readCell(row.cond));
      console.log(id, row.remarks, isPending);
      if (isPending) this.curTodoFlow.push(makeFlow(Number(id)));
    }
    console.log('--------------------MAKE FLOW(END)----------------------');
    this.checkCurStep(true);
  }

  checkCurStep(force = false): void {
    const isCurrent = ({ cond, target }: GuideStep) => checkAllCondition(cond) && !checkAllTarget(target);
    let steps = this.curTodoFlow.flatMap(flow => flow.steps).filter(isCurrent);
    if (steps.length) this.uselessSteps = [];
    else {
      for (const step of this.uselessSteps) step.showTimes = 0;
      steps = this.uselessSteps.filter(isCurrent);
    }
    this.curTodoStep = steps.some(({ isForce }) => isForce) ? steps.filter(({ isForce }) => isForce) : steps;
    this.clearCurEffect(force);
    this.handleTodoSteps();
  }

  clearCurEffect(force = false): void {
    this.effectManager.clearCurEffect(this.curTodoStep, force);
  }

  handleTodoSteps(): void {
    const steps = this.curTodoStep;
    this.#host?.adaptForGuide(false);
    this.#host = undefined;
    const [first] = steps;
    if (!first) return;
    // A step from before its flow was done.
    if (steps.some(step => step.isForce && step.showTimes > 0 && checkAllTarget(step.flowTarget)))
      return this.makeTodoFlow();
    const root = GameRootLayer.gameLayer;
    const [kind, parameters] = first.operation;
    const skin =
      kind === Operation.BUTTON_TAP ? String(parameters?.[0]).split('#')[0] : root.getCurViewSkinName();
    const host = skin ? root.getViewBySkinName(skin) : undefined;
    if (!(host instanceof BaseView)) return;
    this.#host = host;
    host.adaptForGuide(steps.some(({ isForce }) => isForce));
    const release = root.blockTouches(host);
    host.setGuideCB(() => {
      for (const step of steps) if (this.curTodoStep.includes(step)) this.#begin(step);
      release();
    });
  }

  /** The player has tapped what a key step points at: the server keeps it. If it can't, the next tap tries again. */
  async onKeyOperateStep(step: GuideStep): Promise<void> {
    if (this.waitingServerSteps.has(step.id)) return;
    this.#waitFor(step);
    const record = recordOf(step);
    if (!record || (await this.setGuideInfo(record))) return;
    this.waitingServerSteps.delete(step.id);
    this.checkCurStep();
  }

  /** Goes on when the story has left the screen: until then it hides the screen that the next step looks for. */
  showStoryViewWithoutCheck({ storyConfig, read, cb }: Told): void {
    const obj = new StoryView({ storyConfig, cb: read });
    obj.checkForGuide = false;
    PopUpManager.addPopUp({ obj, effectType: obj.popActionType(), clickDarkClose: false, closeCB: cb });
  }

  registerEffectForStep(step: GuideStep): void {
    const [kind, parameters = []] = step.operation;
    if (!kind) return;
    step.showTimes++;
    this.effectManager.clearStep(step.id);
    const find = (path: unknown) => ComponentUtils.getComponentByName(String(path));
    if (kind === Operation.BUTTON_TAP) this.#pointAtButton(step, find(parameters[0]));
    else if (kind === Operation.DRAG) {
      const [from, to] = parameters.map(find);
      if (from && to) this.effectManager.showDrag(from, to, step.id);
    } else if (kind === Operation.MAP_GUIDE) this.#pointAtTile(step, { x: parameters[0], y: parameters[1] });
    else if (kind === Operation.EVENT_INTERACT) this.#pointAtEvent(step, parameters[0]);
  }

  /** For authors: the path of what was tapped. */
  checkComponentName(component: DisplayObject): string {
    const named = this.getValidCompForGuide(component);
    console.log('有效控件：', named);
    return ComponentUtils.getBaseView(named) ? ComponentUtils.getNameOfComponent(named) : '无可用BaseView';
  }

  /** Pictures stand for the row that they lie in. */
  getValidCompForGuide(component: DisplayObject): DisplayObject {
    if (component instanceof Button || !(component instanceof Image)) return component;
    for (let above = component.parent; above; above = above.parent)
      if (above instanceof ItemRenderer) return above;
    return component;
  }

  #begin(step: GuideStep): void {
    if (!step.tips.length || this.#told.has(step.id)) return this.registerEffectForStep(step);
    if (this.#isTalking) return;
    this.#isTalking = true;
    this.showStoryViewWithoutCheck({
      storyConfig: step.tips,
      // A lost connection closes it half read.
      read: () => this.#told.add(step.id),
      cb: () => {
        this.#isTalking = false;
        // While the story was told, the steps may have been made anew.
        if (this.curTodoStep.includes(step)) this.registerEffectForStep(step);
        else this.checkCurStep();
      },
    });
  }

  #pointAtButton(step: GuideStep, component: DisplayObject | undefined): void {
    // A mask around what is hidden would leave the player nothing to tap.
    if (!component?.parent || !component.isSeen) return;
    if (step.isForce) this.effectManager.showGuideMask({ component });
    this.effectManager.pointAt({ component }, step);
    if (step.isKeyOppr) component.once(Ev.TAP, keyTapped, step);
  }

  /** The player is to walk there. Beside a forced step's tile, taps count as taps on it. */
  #pointAtTile(step: GuideStep, tile: Point): void {
    const map = explorationMap();
    if (!map?.terrain) return;
    const target = { component: map, map, at: map.terrain.placeOf(tile) };
    if (step.isForce) {
      map.curValidTouchPosXY.push({ tileX: tile.x, tileY: tile.y });
      this.effectManager.showGuideMask(target, () => map.handleTouchTap(tile));
    } else this.#saveAtNextTap(recordOf(step));
    this.effectManager.pointAt(target, { ...step, figType: FINGER });
    if (!this.waitingServerSteps.has(step.id)) this.#waitFor(step);
  }

  #pointAtEvent(step: GuideStep, eventId: number): void {
    const map = explorationMap();
    const component = map?.getEpByEventId(eventId);
    if (!map || !component) return;
    if (step.isForce) {
      map.curValidTouchPosXY.push({ tileX: component.tile.x, tileY: component.tile.y });
      // It may stand where the player doesn't see it: any tap leads there.
      this.effectManager.showGuideMask({ component }, () => map.handleTouchTap(component.tile));
    }
    this.effectManager.pointAt({ component, map }, step);
  }

  /** A hint on the map has been seen, once the player does anything after the present battle. */
  #saveAtNextTap(record: number | undefined): void {
    if (!record) return;
    const key = `MapGuide_${record}`;
    const { fightPy } = GameMVC;
    fightPy.addDelayCBAfterFightExit(() => {
      clock.setTimeout(() => {
        TouchUtils.addGlobalTouch(() => {
          TouchUtils.removeGlobalTouch(key);
          void this.setGuideInfo(record);
        }, key);
        fightPy.queueExceExitCB();
      }, SETTLE);
    }, 'MAP_GUIDE');
  }

  #waitFor(step: GuideStep): void {
    console.log(`id${step.id}加入等待队列`);
    this.waitingServerSteps.set(step.id, step);
  }
}
