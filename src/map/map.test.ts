import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { GuajiPy } from './GuajiPy.ts';
import { Terrain } from './terrain.ts';

// Columns run to the right, rows down: 1 ground, 2 raised ground, 0 nothing; a rock stands at 1, 1.
const terrain = new Terrain(4, 3, {
  layers: [
    { name: 'tiled', data: [1, 1, 1, 1, 1, 1, 0, 2, 1, 1, 1, 1] },
    { name: 'hinder', data: [0, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0] },
  ],
  tilesets: [
    { firstgid: 1, tiles: [{ id: 1, properties: [{ name: 'deep', value: 2 }] }] },
    { firstgid: 9, tiles: [{ id: 0, properties: [{ name: 'hinderIndex', value: 0 }] }] },
  ],
});

test('every cell is found again where it is drawn', () => {
  for (let y = 0; y < 3; y++)
    for (let x = 0; x < 4; x++) expect(terrain.tileAt(terrain.placeOf({ x, y }))).toEqual({ x, y });
  expect(terrain.placeOf({ x: 3, y: 1 }).y).toBe(175 - 16);
  expect([terrain.at(4, 0), terrain.at(2, 1), terrain.at(-1, 1)]).toEqual([undefined, undefined, undefined]);
});

test('a walk goes around what blocks it and ends before the first thing on its way', () => {
  const walk = (to: { x: number; y: number }, ...things: { position: { x: number; y: number } }[]) => {
    const { path, meets } = terrain.route({ x: 0, y: 1 }, to, things);
    return [path.map(({ x, y }) => `${x}${y}`).join(' '), meets];
  };
  const chest = { position: { x: 2, y: 0 } };
  const herb = { position: { x: 1, y: 2 } };
  expect(walk({ x: 2, y: 0 })).toEqual(['00 10 20', undefined]);
  expect(walk({ x: 2, y: 0 }, chest)).toEqual(['00 10', chest]);
  // The long way is free.
  expect(walk({ x: 3, y: 1 }, chest)).toEqual(['02 12 22 32 31', undefined]);
  expect(walk({ x: 3, y: 1 }, chest, herb)[1]).toBeDefined();
  // Nothing leads onto the rock; the player comes as near as possible.
  expect(walk({ x: 1, y: 1 })).toEqual(['', undefined]);
});

let guajiPy: GuajiPy;
let reply: object | undefined;
const layer = {
  uuid: 'a',
  position: { x: 1, y: 1, type: 1 },
  events: [{ type: RiskEventType.Box, eventId: 1, position: { x: 2, y: 2 } }],
  grids: [],
};

beforeEach(() => {
  startShell();
  Object.assign(Config.pack, { t_risk_event: { 1: { descId: 1 } }, t_risk: {} });
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async () => reply) as never);
  GameMVC.backpackPy = { handleClientReward: vi.fn() } as never;
  guajiPy = GameMVC.guajiPy = new GuajiPy();
});

test('a chest goes when the server says so, and only from its own layer', async () => {
  const { curLayerInfo } = guajiPy;
  guajiPy.updateLayerInfo(layer);
  const gone = { type: RiskEventType.None, position: { x: 2, y: 2 } };
  guajiPy.updateEventInfo('b', gone);
  expect(curLayerInfo.events).toHaveLength(1);
  const done = vi.fn();
  reply = undefined;
  await guajiPy.TriggerEvent({ x: 2, y: 2 }, undefined, done);
  expect(done).not.toHaveBeenCalled();
  reply = {};
  await guajiPy.TriggerEvent({ x: 2, y: 2 }, undefined, done);
  expect(done).toHaveBeenCalledTimes(1);
  guajiPy.updateEventInfo('a', gone);
  expect(curLayerInfo.events).toEqual([]);
});
