import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import type { risk } from '../../gen/messages.ts';
import type { Stop } from '../engine/islands.ts';
import { guideTypeOf } from '../guideTasks.ts';
import { DIFFICULTY_LAYERS } from '../GuajiPy.ts';

/** Layers of a chapter. */
export const CHAPTER = 20;

export interface Slot extends Stop {
  layerId: number;
  /** What the server knows of an open one. */
  visit?: risk.Layer | undefined;
}

export const idOf = (number: number, type: number): number => number + DIFFICULTY_LAYERS * type;

/** How many layers of a difficulty were reached. */
export const reachedOf = (type: number): number => GameMVC.guajiPy.allLayersInfo[type]?.length || 1;

const isDone = (code: number | undefined, type: number): boolean =>
  !code || Boolean(GameMVC.taskPy.TaskDone[guideTypeOf(type)]?.some(task => task.code === code));

function reasonOf(layerId: number, type: number): string | undefined {
  const row = Config.riskLayer()[layerId];
  if (!row?.isOpen) return '(暂未开放，敬请期待)';
  if (GameMVC.playerPy.playerInfoVO.level < row.unlockLevel) return `(${row.unlockLevel}级后解锁)`;
  if (layerId % DIFFICULTY_LAYERS > reachedOf(type) + 1) return '(通过前一关解锁)';
  return isDone(row.taskUnlock, type) ? undefined : '(完成当前地图任务解锁)';
}

/** The layers of a chapter as the player knows them. */
export function slotsOf(type: number, chapter: number): Slot[] {
  const { curLayerInfo, allLayersInfo } = GameMVC.guajiPy;
  const first = CHAPTER * (chapter - 1);
  let isLocked = false;
  return Object.entries(Config.risk())
    .filter(([, row]) => row.type === type && row.chapterId === chapter)
    .map(([id]) => Number(id))
    .sort((a, b) => a - b)
    .map(layerId => {
      const place = (layerId % DIFFICULTY_LAYERS) - first;
      const isCurrent = curLayerInfo.position.layerId === layerId;
      const theme = Config.riskLayer()[layerId]?.theme ?? 1;
      const slot = { layerId, place, theme, isCurrent, name: Config.risk()[layerId]!.name };
      if (isLocked) return { ...slot, name: '', isOpen: false };
      const reason = reasonOf(layerId, type);
      if (reason) {
        isLocked = true;
        return { ...slot, isOpen: false, reason };
      }
      return { ...slot, isOpen: true, visit: allLayersInfo[type]?.[first + place - 1] };
    });
}

/** The next layer waits for the player's level alone. */
export function needsExperience(type: number, slots: readonly Slot[]): boolean {
  const { level } = GameMVC.playerPy.playerInfoVO;
  const task = GameMVC.taskPy.getCurGuideTask(guideTypeOf(type));
  const last = slots.findLast(({ isOpen }) => isOpen);
  if (!task || !last) return false;
  const unlocked = Object.entries(Config.riskLayer()).find(([, row]) => row.taskUnlock === task.code);
  if (unlocked && slots.some(({ layerId, isOpen }) => isOpen && layerId === Number(unlocked[0])))
    return false;
  const next = Config.riskLayer()[last.layerId + 1];
  return Boolean(
    next?.isOpen && next.taskUnlock && isDone(next.taskUnlock, type) && level < next.unlockLevel,
  );
}
