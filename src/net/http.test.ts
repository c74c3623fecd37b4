import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { installErrorReporter } from '../app/GlobalErrorReporter.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { guard } from '../engine/clock.ts';
import { device } from '../engine/fetch.ts';
import { settle } from '../engine/testing.ts';

const { fetch } = device;
const log = vi.fn();

beforeEach(() => {
  startShell();
  for (const name of ['log', 'error'] as const) vi.spyOn(console, name).mockImplementation(log);
  log.mockClear();
});
afterEach(() => {
  device.fetch = fetch;
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a login that fails tells the log neither password nor token', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 502 }));
  const params = { action: 'login', username: 'player', password: 'secret', token: 'secret', ext: 'secret' };
  expect(await Utils.Http.toGet(params)).toBeUndefined();
  const logged = JSON.stringify(log.mock.calls);
  expect([logged.includes('action=login'), logged.includes('502'), logged.includes('secret')]).toEqual([
    true,
    true,
    false,
  ]);
});

test('half an emoji in a text is a failure like any other', async () => {
  expect(await Utils.Http.toGet({ action: 'player_feedback', content: '\ud83d' })).toBeUndefined();
});

test('the report of an error holds nothing that the player has logged in with', async () => {
  vi.stubGlobal('addEventListener', () => {});
  installErrorReporter();
  Utils.isInit = true;
  const toGet = vi.spyOn(Utils.Http, 'toGet').mockResolvedValue(undefined);
  const address = 'https://game.test/index.html?game_uin=p1&token=secret#secret';
  guard(() => {
    throw Object.assign(new Error(`Lost: ${address}`), { stack: `at start (${address}:12:30)` });
  });
  const { detail } = toGet.mock.calls[0]![0] as { detail: string };
  expect(JSON.parse(detail)).toEqual({
    errorMessage: 'Lost: https://game.test/index.html',
    scriptURI: 'https://game.test/index.html',
    lineNumber: 12,
    columnNumber: 30,
    errorObj: 'at start (https://game.test/index.html:12:30)',
  });
});

test('a fault that comes with every frame is reported once, and many faults not without end', async () => {
  vi.stubGlobal('addEventListener', () => {});
  installErrorReporter();
  Utils.isInit = true;
  const toGet = vi.spyOn(Utils.Http, 'toGet').mockResolvedValue(undefined);
  const fail = (message: string) =>
    guard(() => {
      throw Object.assign(new Error(message), { stack: '' });
    });
  for (let frame = 0; frame < 9; frame++) fail(frame % 2 ? 'one' : 'other');
  await settle();
  expect(toGet).toHaveBeenCalledTimes(2);
  for (let fault = 0; fault < 99; fault++) fail(`${fault}`);
  await settle();
  expect(toGet.mock.calls.length).toBeLessThan(20);
});
