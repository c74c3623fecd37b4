import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { layers } from '../../app/layers.ts';
import { Config } from '../../data/Config.ts';
import { VestageEventType, VestagePointStatus } from '../../data/enums/dungeon.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Group } from '../../engine/display/Group.ts';
import type { vestage } from '../../gen/messages.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import type { Label } from '../../engine/text/Label.ts';

async function beginRun(say?: (body: any) => object) {
  const game = await playGame(undefined, say);
  Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.Vestage, true);
  // The next heartbeat asks for what has opened: later it would bring the map by chance.
  await settle(16_000);
  MainJumpConfig.jumpTo(MODULE.Vestage);
  await settle(2000);
  await game.tap('DungeonMainSkin#btn_start');
  await settle(1000);
  for (const hero of [0, 1, 2]) await game.tap(`DungeonChoosePanelSkin#list_hero#${hero}`);
  await game.tap('DungeonChoosePanelSkin#btn_yes');
  await settle(1000);
  await game.tap('DungeonMainSkin#img_dice');
  // The elder tells the story, and the map unfolds.
  await settle(20_000);
  // The last point is among those where the way begins.
  const points = ComponentUtils.getComponentByName('DungeonMapSkin#gp_points') as Group;
  return { game, first: `DungeonMapSkin#gp_points#${points.numChildren - 1}` };
}

test('a run leads past its first guards, and back to the map', async () => {
  const { game, first } = await beginRun();
  await game.tap(first);
  await game.winBattle();
  await settle(5000);
  const { points: passed, curPointId } = GameMVC.dungeonPy.mapInfo;
  expect(passed.get(curPointId!)?.status).toBe(VestagePointStatus.Success);
  expect(MainJumpConfig.getCurEvent()).toBe(String(MODULE.Vestage));
});

test('a map that the server draws only when the run begins is there after the story', async () => {
  await beginRun(body => (body.base?.processStatus < 3 ? { ...body, info: undefined } : body));
  expect(GameMVC.dungeonPy.mapInfo.points.size).toBeGreaterThan(0);
});

test('a map that comes later than the story ends is announced by its own name', async () => {
  let isDrawn = false;
  await beginRun(body =>
    'info' in body && 'items' in body && !isDrawn ? { ...body, info: undefined } : body,
  );
  const announced = () => (ComponentUtils.getComponentByName('DungeonMapSkin#lb_chapter') as Label).text;
  expect(announced()).toBe('');
  isDrawn = true;
  await GameMVC.dungeonPy.GetVestageMapInfo();
  expect(announced()).toBe('第一章');
});

test('a riddle that the server forgets with its answer still tells what came of it', async () => {
  const NOTHING = 4;
  const untold = JSON.stringify({ result: [NOTHING, NOTHING, NOTHING] });
  // The sample tells it the other way round: only with the answer.
  const turn = (point: vestage.SPoint) => ({ ...point, eventInfo: point.eventInfo === '{}' ? untold : '' });
  const { game } = await beginRun(body =>
    body.map ? { ...body, map: { ...body.map, points: body.map.points.map(turn) } } : body,
  );
  const points = [...GameMVC.dungeonPy.mapInfo.points.values()];
  const point = points.find(({ eventType }) => eventType === VestageEventType.Unknown)!;
  await GameMVC.dungeonPy.EnterPoint(point.id);
  const riddle = await game.open('DungeonMed', 'RANDOM_EVENT', { point });
  tap(riddle.gp_answers.childAt(0)!);
  await settle(1000);
  expect(texts(layers.panelLayer)).toContain(Config.vestageResultConfig()[NOTHING]!.desc);
});

test('whoever has left the ruins before the answer comes stays where they are', async () => {
  const { game, first } = await beginRun();
  for (const taps of [[first], ['DungeonMapSkin#btn_reset', 'CommonTipsDialogSkin#btn_confirm']]) {
    const answer = game.holdReplies();
    for (const part of [...taps, 'DungeonMapSkin#btn_back']) await game.tap(part);
    await answer();
    await settle(3000);
    expect([taps, MainJumpConfig.getCurEvent(), GameMVC.fightPy.isInFight]).toEqual([taps, 'CITY', false]);
    MainJumpConfig.jumpTo(MODULE.Vestage);
    await settle(2000);
  }
});
