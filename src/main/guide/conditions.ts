import { ComponentUtils } from '../../app/touch.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { Utils } from '../../app/Utils.ts';
import { viewStack } from '../../app/viewStack.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GuideConditionSubType as C } from '../../data/enums/guide.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TaskStatus, TaskType } from '../../data/enums/task.ts';
import type { GuideCondition as Condition } from '../../data/tables.ts';

type Test = (a: any, b: any, c: any) => unknown;

const heroes = () => [...GameMVC.heroPy.allHeroByUuid.values()];
const topView = () => GameRootLayer.gameLayer.getCurViewSkinName();
export const explorationMap = () => GameMVC.guajiMed?.guajiUI?.map;
const isUnworn = (things: ReadonlyMap<string, { code: number; heroUuid?: string }>, code: number): boolean =>
  [...things.values()].some(thing => !thing.heroUuid && (!code || thing.code === code));

/** A member of a screen, if that screen is on top: [does it have to be so, its value]. */
const inTopView = (skin: string, member: string, flag: number, wanted: unknown): boolean => {
  if (topView() !== skin) return false;
  const view: any = ComponentUtils.getComponentByName(skin);
  return view && (flag === 1) === (view[member] === wanted);
};

/** Modules that are open only in some hours. */
const windows: Record<number, () => { isOpen: boolean }> = {
  [MODULE.WorldKing]: () => GameMVC.worldKingPy.getOpenInfo(),
  [MODULE.TeamArena]: () => GameMVC.battleZoneArenaPy.getOpenInfo(),
  [MODULE.ServerBoss]: () => GameMVC.worldBossPy.getOpenInfo(),
};

/** The server no longer tells of main tasks that were done long ago. */
function statusOfTask(code: number): TaskStatus {
  const { taskPy } = GameMVC;
  const held = taskPy.allTasks.flat().find(record => record?.code === code);
  if (held) return held.status;
  const current = taskPy.getCurGuideTask();
  const isPast = Config.taskConfig()[code]?.type === TaskType.Guide && (!current || current.code > code);
  return isPast ? TaskStatus.RECEIVE : TaskStatus.UNDONE;
}

/** Mines and fortresses stay on the map; what else can be settled leaves it. */
function isEventComplete(id: number): boolean | undefined {
  const point = explorationMap()?.getEpByEventId(id);
  const type: number = Config.riskEvent()[id]!.type;
  if (type === RiskEventType.Mine) return point && !point.checkNotice();
  if (type === RiskEventType.Fortress) return point?.vo.info.hasEnter;
  return leavers.includes(type) && !point;
}
const leavers: readonly number[] = [
  RiskEventType.Tavern,
  RiskEventType.Box,
  RiskEventType.Quora,
  RiskEventType.Creep,
];

/** How each kind is judged. A kind without a test never holds. */
const tests: Partial<Record<number, Test>> = {
  [C.PLAYER_LEVEL_MATCH]: (mode, a, b) => {
    const { level } = GameMVC.playerPy.playerInfoVO;
    return [false, level === a, level < a, level >= a, level >= a && level <= b][mode];
  },
  [C.VIEW_STACK]: skin => topView() === skin,
  [C.VIEW_STACK_NOT]: skin => {
    const { panelLayer, mainLayer } = viewStack.current();
    return !panelLayer.length && mainLayer.length <= 1 && topView() !== skin;
  },
  [C.VIEW_CUR_RISK_TYPE]: type => {
    const position = GameMVC.guajiPy.curLayerInfo.position.type;
    return type === 0 ? Boolean(position) : type === 1 && position === 1;
  },
  [C.HERO_HAS_HERO_LEVEL_GREATER]: least => heroes().some(({ level }) => level >= least),
  [C.HERO_HAS_HERO_SECTION_GREATER]: least => heroes().some(({ sectionLevel }) => sectionLevel >= least),
  [C.HERO_POS_OCCUPY]: (slot, wanted) => (GameMVC.heroPy.heroAt(slot) ? 1 : 0) === wanted,
  [C.HERO_CUR_SELECTED]: (flag, slot) =>
    inTopView('HeroMainViewSkin', 'curUuid', flag, GameMVC.heroPy.heroAt(slot)?.uuid),
  [C.HERO_VIEW_CUR_INDEX]: (flag, tab) => inTopView('HeroMainViewSkin', 'curType', flag, tab),
  [C.HERO_HAS_FREE]: least => {
    const placed = new Set([1, 2, 3, 4, 5, 6].map(slot => GameMVC.heroPy.heroAt(slot)?.uuid));
    return heroes().filter(({ uuid }) => !placed.has(uuid)).length >= Math.max(1, least);
  },
  [C.HERO_NO_SUBTYPE_ON_FORM]: subType =>
    ![1, 2, 3, 4, 5, 6].some(slot => GameMVC.heroPy.heroAt(slot)?.config?.subType === subType),
  [C.BAG_HAS_ENOUGH]: (type, code, num) => GameMVC.backpackPy.checkEnough([[type, code, num]]),
  [C.BAG_VIEW_CUR_INDEX]: (flag, tab) => inTopView('BackpackUISkin', 'curTab', flag, tab),
  [C.BAG_CHIP_AVAILABLE]: code => GameMVC.backpackPy.checkChipNotice(code || undefined),
  [C.BAG_EQUIP_AVAILABLE]: code => isUnworn(GameMVC.heroThingPy.AllEquipInfo, code),
  [C.BAG_ARTIFACT_AVAILABLE]: code => isUnworn(GameMVC.heroThingPy.AllArtiInfo, code),
  [C.TASK_GUIDE_TASK_CUR_CODE]: code => GameMVC.taskPy.getCurGuideTask()?.code === code,
  [C.TASK_GUIDE_TASK_STATUS]: (code, status) => statusOfTask(code) === status,
  [C.GACHA_HTIMES]: (kind, least) => (GameMVC.heroPy.summons.gashaponInfo.get(kind)?.hTimes ?? -1) >= least,
  [C.GUIDE_RECODRD]: id => GameMVC.guidePy?.serverGuideInfo[id],
  [C.GUIDE_FLOW_TARGET]: id => {
    const flow = Config.guideFlowConfig()[id]!;
    const grown = flow.levelLimit !== 0 && GameMVC.playerPy.playerInfoVO.level >= flow.levelLimit;
    return grown || checkAllTarget(readCell(flow.target));
  },
  [C.GUIDE_FLOW_COND]: id => checkAllTarget(readCell(Config.guideFlowConfig()[id]!.cond)),
  [C.RISK_EVENT_EXIST]: id => explorationMap()?.getEpByEventId(id),
  [C.RISK_EVENT_COMPLETE]: isEventComplete,
  [C.RISK_CUR_POS]: (x, y) => {
    const tile = explorationMap()?.me.tile;
    return tile?.x === x && tile?.y === y;
  },
  [C.ACTIVITY_OPEN]: code => GameMVC.activityPy.allActivityData[code],
  [C.TOWER_LEVEL_PASS]: floor => {
    const { id, passed } = GameMVC.championPy.championInfo;
    return id > 0 && passed >= floor;
  },
  [C.UNLOCK_ID_UNLOCK]: (module, wanted) => {
    const { allow } = Utils.UnlockMgr.checkPass(module, false);
    const openInfo = wanted === 1 ? windows[module]?.() : undefined;
    return allow === (wanted === 1) && openInfo?.isOpen !== false;
  },
  [C.FIRST_RECHARGE_OPEN]: wanted => (wanted === 1) === GameMVC.rechargePy.isFirstRechargeOpen(),
};

export function checkCondition(kind: number, parameters: readonly any[]): boolean {
  try {
    const [a, b, c] = parameters;
    return Boolean(tests[kind]?.(a, b, c));
  } catch (error) {
    console.log('checkCondition exception', kind, parameters, error);
    return false;
  }
}

export const checkAllCondition = (list: readonly Condition[]): boolean =>
  list.every(([kind, parameters]) => checkCondition(kind, parameters));

/** Nothing to reach is never reached; a saved record decides alone. */
export function checkAllTarget(list: readonly Condition[]): boolean {
  const record = list.find(([kind]) => kind === C.GUIDE_RECODRD);
  return list.length > 0 && checkAllCondition(record ? [record] : list);
}
