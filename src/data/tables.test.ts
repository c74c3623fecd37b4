/*
 * Runs the unpacking of the game tables against an archive built in memory and a clock moved by
 * hand. The helper asks for the unpacking twice before time advances, so each test can check what
 * both callers are told.
 */
import { strToU8, zipSync } from 'fflate';
import { beforeEach, expect, test, vi } from 'vitest';
import { startShell } from '../app/testing.ts';
import { onError } from '../engine/clock.ts';
import { resources } from '../engine/resources.ts';
import { advance } from '../engine/testing.ts';
import { Config } from './Config.ts';

const unpack = (entries: Record<string, string> | undefined) => {
  const files = Object.entries(entries ?? {}).map(([name, text]) => [`config/${name}.json`, strToU8(text)]);
  // Undefined entries pass through as undefined, which stands for a missing archive.
  vi.spyOn(resources, 'get').mockReturnValue(entries && zipSync(Object.fromEntries(files)));
  vi.spyOn(resources, 'useUp').mockImplementation(() => {});
  const done = vi.fn();
  const progress: number[] = [];
  // Config is shared between the tests, so the flag must not carry over.
  Config.unzipFinish = false;
  Config.unzipSync(({ itemsLoaded }) => progress.push(itemsLoaded), done);
  // The title screen and the login may both ask.
  Config.unzipSync(undefined, done);
  advance(1000);
  return { done, progress };
};

beforeEach(() => startShell());

test('a broken table costs itself only', () => {
  const errors = vi.fn();
  onError(errors);
  // The text of t_hero breaks off, so parsing it gives the one expected error.
  const { done, progress } = unpack({ t_item: '{"1":{"name":"药"}}', t_hero: '{"1":', t_pet: '{"5":{}}' });
  expect(done.mock.calls).toEqual([[true], [true]]);
  expect([Config.itemConfig()[1]!.name, Object.keys(Config.allPetConfig())]).toEqual(['药', ['5']]);
  expect(errors).toHaveBeenCalledTimes(1);
  // Equal neighbours pass; only a falling count fails.
  expect(progress).toEqual([...progress].sort((a, b) => a - b));
});

test('without the archive there is no game, and the caller knows', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { done } = unpack(undefined);
  expect([done.mock.calls, Config.unzipFinish]).toEqual([[[false], [false]], false]);
});
