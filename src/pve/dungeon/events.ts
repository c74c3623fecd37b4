import { showIn } from '../../app/AppFacade.ts';
import { fight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { VestageCreepType, VestageEventType, VestagePointStatus } from '../../data/enums/dungeon.ts';
import type { DungeonPointVO } from '../../data/vo/maps.ts';
import { DEPShopUI } from './DEPShopUI.ts';

const E = VestageEventType;
const { Normal, Elite, Boss } = VestageCreepType;
const { UnPassed, Success, Just, Fail } = VestagePointStatus;

export interface EventKind {
  type: number;
  subType?: number;
  name: string;
  icon: string;
}

/** What can wait on the map, in the order of the legend. */
export const eventKinds: readonly EventKind[] = [
  { type: E.Unknown, name: '不明', icon: 'shzyj_icon_buming_png' },
  { type: E.Shop, name: '商人', icon: 'shzyj_icon_shangren_png' },
  { type: E.Box, name: '宝箱', icon: 'shzyj_icon_baoxiang_png' },
  { type: E.Campsite, name: '营地', icon: 'shzyj_icon_yingdi_png' },
  { type: E.Creep, subType: Normal, name: '敌人', icon: 'shzyj_icon_diren_png' },
  { type: E.Creep, subType: Elite, name: '精英', icon: 'shzyj_icon_jingying_png' },
  { type: E.Creep, subType: Boss, name: '头目', icon: 'shzyj_icon_toumu_png' },
];

export const kindOf = ({ eventType, eventSubType }: DungeonPointVO): EventKind | undefined =>
  eventKinds.find(({ type, subType }) => type === eventType && (!subType || subType === eventSubType));

/** Whoever stands there need not finish it to go on. */
const letsPass = ({ status, eventType, fadeType }: DungeonPointVO): boolean =>
  status === Success ||
  eventType === E.Shop ||
  (eventType === E.Unknown && (fadeType === E.Shop || fadeType === E.UpHeroStar));

export function canEnter({ id, status }: DungeonPointVO): boolean {
  if (status === Just || status === Fail) return true;
  if (status !== UnPassed) return false;
  const { curPointId, points, edges } = GameMVC.dungeonPy.mapInfo;
  const before = edges.filter(({ to }) => to === id).map(({ from }) => from);
  // A chapter begins where no way leads to.
  if (curPointId === undefined) return !before.length;
  return before.includes(curPointId) && letsPass(points.get(curPointId)!);
}

export const show = showIn('DungeonMed');

/** Chapters change with a fight only. */
function attack({ id: pointId }: DungeonPointVO): void {
  const { dungeonPy } = GameMVC;
  fight(
    EBattleType.EBattleTypeVestage,
    'vestage',
    'TriggerEvent',
    { mapCode: dungeonPy.mapInfo.code, pointId },
    ({ cbRet, clientReward }) => {
      dungeonPy.lastReward = clientReward.rewards;
      if (!cbRet) return;
      // The reply to a battle need not list the relics.
      const { buffs: _, ...run } = cbRet;
      dungeonPy.take(run);
    },
  );
}

/** Its lid takes a moment. */
const openChest = oneAtATime(async ({ id }: DungeonPointVO) => {
  if (GameMVC.dungeonPy.isBeltFull) return tell('药水栏已满，无法领取奖励');
  await Utils.DragonBoneTools.playOnce({ effectName: 'common_dabaoxiang', parent: layers.popMsgLayer });
  await GameMVC.dungeonPy.TriggerEvent(id, {});
});

/** What was chosen here before. */
function showResult(point: DungeonPointVO): void {
  const { actualEventId, result = [] } = point.eventInfo as { actualEventId: number; result?: number[] };
  const isChosen = (id: number) =>
    readCell<number[]>(Config.vestageResultConfig()[id]?.detail)[0] === actualEventId;
  const found = result.find(isChosen);
  if (found) show('RANDOM_RESULT', { point, result: found });
}

/** Opens an event; unknown ones have turned into their `fadeType`. */
export function openEvent(point: DungeonPointVO, type: number | undefined = point.eventType): void {
  // A riddle's outcome is not closed by a tap beside it.
  const clickDarkClose = type === point.eventType;
  const events: Record<number, () => void> = {
    [E.Creep]: () => attack(point),
    [E.Shop]: () => PopUpManager.addPopUp({ obj: new DEPShopUI(point) }),
    [E.Box]: () => void openChest(point),
    [E.Campsite]: () => show('CAMP', { point, clickDarkClose }),
    [E.UpHeroStar]: () => show('HERO_UP', { point, clickDarkClose }),
    [E.Unknown]: () => (point.eventInfo.actualEventId ? showResult(point) : show('RANDOM_EVENT', { point })),
  };
  if (GameMVC.dungeonMed.isOnMap) events[type ?? 0]?.();
}
