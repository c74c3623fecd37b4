import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import { EventVO } from '../../data/vo/maps.ts';
import { stage } from '../../engine/display/Stage.ts';
import { resources } from '../../engine/resources.ts';
import { onError } from '../../engine/guard.ts';
import { advance, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { FOG } from './Fog.ts';
import { DEAR, EventPoint, EventPointFactory } from './EventPoint.ts';
import { MultiLayerScroller } from './MultiLayerScroller.ts';
import { Terrain, type Tile } from './terrain.ts';
import { PlayerNpc } from './PlayerNpc.ts';
import { TileMap, type MapOptions } from './TileMap.ts';

// Columns run to the right, rows down: 1 ground, 2 raised ground, 0 nothing; a rock stands at 1, 1.
const file = {
  layers: [
    { name: 'tiled', data: [1, 1, 1, 1, 1, 1, 0, 2, 1, 1, 1, 1] },
    { name: 'hinder', data: [0, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0] },
  ],
  tilesets: [
    { firstgid: 1, tiles: [{ id: 0 }, { id: 1, properties: [{ name: 'deep', value: 2 }] }] },
    { firstgid: 9, tiles: [{ id: 0, properties: [{ name: 'hinderIndex', value: 0 }] }] },
  ],
};

const triggered: string[] = [];

class Chest extends EventPoint {
  override aStarCost = DEAR;
  override onTrigger(): void {
    triggered.push(`${this.tile.x}${this.tile.y}`);
  }
}

const chestAt = (x: number, y: number, type: number = RiskEventType.Box) =>
  new EventVO({ type, eventId: 1, position: { x, y } });

function makeMap(options: Partial<MapOptions> = {}): TileMap {
  const view = stage.add(Object.assign(new MultiLayerScroller(), { width: 720, height: 1280 }));
  return new TileMap({ source: 1, view, ...options });
}

/** The layer's file is there at once; its entry takes a second. */
function load(map: TileMap, events: EventVO[], start: Tile = { x: 0, y: 1 }): void {
  map.update({ w: 4, h: 3, tiled: 'land', theme: 1, start });
  map.updateLayerEvent(events);
  advance(1500);
}

beforeEach(() => {
  loadGenerated();
  startShell();
  triggered.length = 0;
  vi.restoreAllMocks();
  Object.assign(Config.pack, {
    t_risk_layer_theme: { 1: { deep: '[[],[],[],[],["grass"]]', hinder: '["rock"]', bg: 'sky' } },
    t_risk_event: {},
    t_fashion: {},
  });
  GameMVC.playerPy = { playerInfoVO: {} } as never;
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
  vi.spyOn(resources, 'load').mockImplementation((name, done) => void (name === 'land' && done?.(file)));
  EventPointFactory.register({ [RiskEventType.Box]: (map, vo) => new Chest(map, vo) });
});

test('every tile is found again where it is drawn', () => {
  const terrain = new Terrain(4, 3, file);
  for (const tile of terrain.tiles) expect(terrain.tileAt(terrain.placeOf(tile))).toEqual(tile);
  expect(terrain.placeOf({ x: 3, y: 1 }).y).toBe(175 - 16);
  expect([terrain.at({ x: 4, y: 0 }), terrain.at({ x: 2, y: 1 })]).toEqual([undefined, undefined]);
});

test.each([
  // Nothing is in the way.
  [[2, 0], [], '00 10 20', []],
  [[2, 0], [[2, 0]], '00 10', ['20']],
  // The long way is free.
  [[3, 1], [[2, 0]], '02 12 22 32 31', []],
  [
    [3, 1],
    [
      [2, 0],
      [2, 2],
    ],
    '00 10',
    ['20'],
  ],
  // What stands next to the player is opened without a step.
  [[0, 0], [[0, 0]], '', ['00']],
  // Nothing leads onto the rock: the player is as near as possible.
  [[1, 1], [], '', []],
] as [number[], number[][], string, string[]][])('to %j past %j', (to, chests, way, opened) => {
  const walked: Tile[] = [];
  const map = makeMap({ onWalked: tiles => walked.push(...tiles) });
  load(
    map,
    chests.map(([x, y]) => chestAt(x!, y!)),
  );
  map.handleTouchTap({ x: to[0]!, y: to[1]! });
  advance(2000);
  expect([walked.map(({ x, y }) => `${x}${y}`).join(' '), triggered]).toEqual([way, opened]);
});

test('a sign that nobody sees takes no taps from the ground beside it', () => {
  const map = makeMap();
  load(map, [chestAt(2, 0, RiskEventType.Start)], { x: 0, y: 0 });
  const { x, y } = map.points[0]!.localToStage(3, 3);
  tap([x, y]);
  advance(1000);
  expect(map.me.tile).toEqual({ x: 1, y: 0 });
});

test('a tap that comes before the layer stands is done when it does', () => {
  const map = makeMap();
  map.handleTouchTap({ x: 1, y: 0 });
  load(map, []);
  advance(1000);
  expect(map.me.tile).toEqual({ x: 1, y: 0 });
});

test('another walk begins where the present step ends, and nobody hears of the first', () => {
  const map = makeMap();
  load(map, []);
  const [first, second] = [vi.fn(), vi.fn()];
  map.me.walkByPath(
    [
      { x: 0, y: 0 },
      { x: 1, y: 0 },
    ],
    first,
  );
  advance(100);
  map.me.walkByPath([{ x: 0, y: 1 }], second);
  advance(1000);
  expect([map.me.tile, first.mock.calls.length, second.mock.calls.length]).toEqual([{ x: 0, y: 1 }, 0, 1]);
});

test('others who are on their way when a layer ends walk no further', () => {
  const map = makeMap({ makeAvatar: (own, look) => new PlayerNpc(own, look) });
  load(map, []);
  for (const x of [0, 3]) map.updateOthers([{ key: 5, coordinate: { x, y: 0 } }]);
  const failed = vi.fn();
  onError(failed);
  advance(50);
  map.reset();
  advance(2000);
  expect(failed).not.toHaveBeenCalled();
});

test('whoever stays on a tile stands on it on the next land, too', () => {
  const map = makeMap();
  for (const h of [3, 2]) {
    map.update({ w: 4, h, tiled: 'land', theme: 1, start: { x: 0, y: 1 } });
    map.updateOthers([{ key: 5, coordinate: { x: 3, y: 1 } }]);
    advance(1500);
  }
  const { x, y } = map.others.get(5)!;
  expect({ x, y }).toEqual(map.terrain!.placeOf({ x: 3, y: 1 }));
});

test('things stay while their kind does, and go with their records', () => {
  const map = makeMap();
  const chest = chestAt(2, 0);
  load(map, [chest, chestAt(3, 0)]);
  const [point] = map.points;
  map.updateLayerEvent([chest]);
  expect([map.points.length, map.points[0] === point]).toEqual([1, true]);
  chest.update({ type: RiskEventType.Start, position: { x: 2, y: 0 } });
  map.updateLayerEvent([chest]);
  expect(map.points[0]).not.toBe(point);
  chest.update({ type: RiskEventType.None, position: { x: 2, y: 0 } });
  map.updateLayerEvent([chest]);
  expect(map.points).toEqual([]);
});

test('where something stood in place of a rock, the way is free when it has gone', () => {
  const map = makeMap();
  const rock = { x: 1, y: 1 };
  load(map, [chestAt(1, 1)]);
  map.updateLayerEvent([]);
  expect(map.pathTo(rock).at(-1)).toEqual(rock);
});

test('clouds lie over all panels: a story begins when they have opened', () => {
  const seen: string[] = [];
  vi.spyOn(GameRootLayer.gameLayer, 'switchCloudLoading').mockImplementation((isClosing, done) => {
    seen.push(isClosing ? 'closed' : 'open');
    done?.();
  });
  TileMap.firstEnterMapAfterLogin = false;
  load(makeMap({ beforeEntry: () => seen.push('story') }), []);
  expect(seen).toEqual(['closed', 'open', 'story']);
});

test('whoever stops on the way opens nothing from afar', () => {
  const map = makeMap();
  load(map, [chestAt(3, 0)]);
  map.handleTouchTap({ x: 3, y: 0 });
  advance(100);
  map.me.forceStop();
  advance(2000);
  expect([map.me.tile, triggered]).toEqual([{ x: 0, y: 0 }, []]);
});

test('team mates stand beside their leader, not inside', () => {
  const map = makeMap();
  load(map, []);
  const avatars = vi.spyOn(PlayerNpc.prototype, 'setTilePos');
  const members = [1, 2, 3].map(playerId => ({ baseInfo: { playerId }, isLeader: playerId === 1 }));
  map.updateFollowers(members);
  expect(avatars.mock.calls).toEqual([[{ x: 0, y: 0 }], [{ x: 1, y: 0 }]]);
});

test('places that were visited are looked for on the map only, however large they are said to be', () => {
  const map = makeMap({ hasFog: true });
  load(map, []);
  map.updateMWInfo([{ x: 0, y: 0, long: 4e9, wide: 4e9 }]);
  expect(map.mwArr).not.toContain(FOG.HIDDEN);
});

test('the player uncovers the land, and far things fade again', () => {
  const map = makeMap({ hasFog: true });
  map.update({ w: 4, h: 3, tiled: 'land', theme: 1, start: { x: 0, y: 0 }, radius: 1 });
  map.updateLayerEvent([chestAt(3, 0)]);
  advance(1500);
  const known = () =>
    Array.from(map.mwArr, state => (state === undefined ? ' ' : state ? '+' : '-')).join('');
  expect([known(), map.points[0]!.visible]).toEqual(['++--+- -----', false]);
  map.handleTouchTap({ x: 2, y: 0 });
  advance(1000);
  expect([known(), map.points[0]!.visible]).toEqual(['++++++ -----', true]);
});
