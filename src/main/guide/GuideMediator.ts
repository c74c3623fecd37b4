import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC, type BodyArgs } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import {
  GuideConditionSubType,
  GuideConditionType as Group,
  GuideOperationType,
} from '../../data/enums/guide.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { OperationType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { clock, guard, pause } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { pageParams } from '../../net/pageParams.ts';
import { checkAllTarget, explorationMap } from './conditions.ts';
import { recordOf, targetOf, type GuideStep } from './flows.ts';
import type { GuidePy } from './GuidePy.ts';

/** Whose messages can complete a step, by the group of its conditions. */
const packages: Record<number, string> = {
  [Group.HERO]: 'hero',
  [Group.BAG]: 'bag',
  [Group.TASK]: 'task',
  [Group.GACHA]: 'gashapon',
  [Group.RISK]: 'risk',
  [Group.GUIDE]: 'loginGame',
};
const packageOf = (kind: number): string | undefined =>
  Math.floor(kind / 10) === Group.GUIDE && kind !== GuideConditionSubType.GUIDE_RECODRD
    ? undefined
    : packages[Math.floor(kind / 10)];

/** Reply handlers run after the notification. */
const SETTLE = 100;
const POP_AFTER = 600;
const FIRST_CHAPTER_END = 1142;
const GUIDE_TASK = 1;
const HIDDEN_ACHIEVEMENT = 5;

/** Only the server knows whether the player has the gift for it. */
async function offerBookmark(): Promise<void> {
  const [isDone] = await Promise.all([
    GameMVC.activityPy.platform.isOperationDone(OperationType.Act_ShouCangYouLi),
    pause(POP_AFTER),
  ]);
  if (!isDone) notify(CN.QQZONE_POPUP_VIEW, { type: 2 });
}

/** Looks after the tutorial whenever something happens that may move it on. */
export class GuideMediator extends BaseMediator {
  static readonly N = 'GuideMediator';
  static readonly SV = {} as const;

  /** The first tasks come while the opening comic still covers the screen. */
  #hasBegun = false;
  /** Ends the walk on which a forced step has sent the player: until then nothing else can be tapped. */
  #release = () => {};

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.TASK_UPDATE]: ({ type, newTask }: { type?: number; newTask?: unknown } = {}) => {
      if (this.#hasBegun && ((type === GUIDE_TASK && newTask) || type === HIDDEN_ACHIEVEMENT))
        this.#rebuild();
    },
    [CN.GUAJI_ENTER_LAYER]: () => {
      this.#release();
      this.#rebuild();
    },
    [CN.PLAYER_LEVEL_UP]: () => this.#rebuild(),
    [CN.GUIDE_MAKE_FLOW]: () => this.#rebuild(),
    [CN.GUIDE_VIEW_STACK_CHANGE]: () => this.#guide(py => py.checkCurStep()),
    [CN.GUIDE_CHECK_CUR_STEP]: () => this.#guide(py => py.checkCurStep()),
    [CN.GUIDE_NET_RESP]: (name: string) => this.#guide(py => this.#heard(py, name.split('.')[0]!)),
    [CN.GUAJI_ON_ME_STOP_ON]: () => this.#guide(py => this.#stopped(py)),
    [CN.GUAJI_MAP_ON_TOUCH_TILE_POS]: ({ source }: { source?: number } = {}) =>
      this.#guide(py => {
        const map = explorationMap();
        if (source !== MODULE.Risk || !map?.curValidTouchPosXY.length) return;
        py.clearCurEffect(true);
        this.#release = GameRootLayer.gameLayer.blockTouches(map);
      }),
  };

  constructor() {
    super(GuideMediator.N);
    // A phone that is turned has everything elsewhere, once its screens have found their places.
    const pointAnew = () => this.#guide(py => py.checkCurStep());
    GameRootLayer.gameLayer.on(Ev.RESIZE, () => clock.setTimeout(pointAnew, SETTLE));
  }

  /** A broken step of the tutorial must not stop what happened. */
  #guide(act: (guidePy: GuidePy) => void): void {
    if (Utils.isNeedGuide) guard(() => act(GameMVC.guidePy));
  }

  #rebuild(): void {
    this.#hasBegun = true;
    this.#guide(py => py.makeTodoFlow());
  }

  #heard(guidePy: GuidePy, name: string): void {
    for (const step of guidePy.waitingServerSteps.values()) {
      if (!targetOf(step).some(([kind]) => packageOf(kind) === name)) continue;
      clock.setTimeout(() => {
        if (guidePy.waitingServerSteps.get(step.id) === step && checkAllTarget(targetOf(step)))
          this.#complete(guidePy, step);
      }, SETTLE);
    }
  }

  #complete(guidePy: GuidePy, step: GuideStep): void {
    guidePy.waitingServerSteps.delete(step.id);
    console.log(`stepId:${step.id}条件已完成，移除等待队列`);
    // On a slow line its screen has opened long before: the mask would lie over the closing words.
    guidePy.clearCurEffect(true);
    this.autoPopupView(step);
    const goOn = () =>
      this.#guide(py => {
        py.uselessSteps.push(...step.stepsCache);
        py.makeTodoFlow();
      });
    if (step.tipsAfter.length) guidePy.showStoryViewWithoutCheck({ storyConfig: step.tipsAfter, cb: goOn });
    else goOn();
  }

  /** Some steps end with an offer. */
  autoPopupView({ id }: GuideStep): void {
    const later = <Name extends CN>(name: Name, ...body: BodyArgs<Name>) =>
      clock.setTimeout(() => notify(name, ...body), POP_AFTER);
    if (id === FIRST_CHAPTER_END) later(CN.GUIDE_FIRST_CHARPTER_END);
    if (!Utils.SDKMgr.getPerformConfig(SWITCH.isExtra)) return;
    const { channel } = pageParams();
    if (id === 260 && channel) void offerBookmark();
    if (id === 111 && channel === 'QQLive') later(CN.QQZONE_POPUP_VIEW, { type: 1 });
    if (id === FIRST_CHAPTER_END) later(CN.QQZONE_POPUP_VIEW, { type: 3 });
  }

  #stopped(guidePy: GuidePy): void {
    this.#release();
    for (const step of guidePy.waitingServerSteps.values()) {
      const record = step.operation[0] === GuideOperationType.MAP_GUIDE ? recordOf(step) : undefined;
      if (record) void guidePy.setGuideInfo(record);
    }
  }
}
