import { beforeEach, expect, test, vi } from 'vitest';
import { Picture } from './display/Picture.ts';
import { device, LostError, type FetchKind } from './fetch.ts';
import { ResourceEvent, resources, type ResourceConfig } from './resources.ts';
import { settle, startStage } from './testing.ts';
import { Image } from './ui/Image.ts';

type File = unknown | Promise<unknown>;

let files: Record<string, File>;
let asked: string[];

const bitmap = (width: number) => ({ width, height: width, density: 1 });
const config: ResourceConfig = {
  resources: [
    { name: 'a_png', type: 'image', url: 'a.png?v=1' },
    { name: 'b_png', type: 'image', url: 'b.png' },
    { name: 'lost_json', type: 'json', url: 'lost.json' },
    { name: 'icons_json', type: 'sheet', url: 'ui/icons.json?v=2', subkeys: 'star,moon' },
  ],
  groups: [
    { name: 'good', keys: 'a_png,icons_json' },
    { name: 'bad', keys: 'lost_json,b_png' },
  ],
};

beforeEach(async () => {
  startStage();
  for (const { name } of config.resources) resources.destroy(name);
  asked = [];
  files = {
    '/res/default.res.json': config,
    '/res/a.png?v=1': bitmap(10),
    '/res/b.png': bitmap(20),
    '/res/ui/icons.json?v=2': { file: 'icons.png', frames: { star: { x: 0, y: 0, w: 5, h: 6 } } },
    '/res/ui/icons.png?v=2': bitmap(64),
    'https://faces.example/me.png': bitmap(30),
  };
  device.fetch = async (url: string, _kind: FetchKind) => {
    asked.push(url);
    const file = await files[url];
    if (!file) throw new Error(`404 ${url}`);
    return file;
  };
  await resources.loadConfig('default.res.json', '/res/');
  asked = [];
});

const load = (name: string) =>
  new Promise<any>(resolve => resources.load(name, resolve, error => resolve(error.message)));

test('every load answers: at once when the thing is there, with a reason when it fails', async () => {
  expect(await load('a_png')).toBeInstanceOf(Picture);
  let now: unknown;
  resources.load('a_png', data => (now = data));
  expect(now).toBeInstanceOf(Picture);
  expect(asked).toEqual(['/res/a.png?v=1']);

  expect(await load('lost_json')).toBe('404 /res/lost.json');
  expect(await load('nothing_png')).toContain('nothing_png');
  expect(await load('icons_json.moon')).toBe('icons_json has no picture moon');
  files['/res/ui/icons.png?v=2'] = undefined;
  resources.destroy('icons_json');
  expect(await load('icons_json.star')).toBe('404 /res/ui/icons.png?v=2');
  // What has failed can be asked for again.
  files['/res/lost.json'] = { found: true };
  expect(await load('lost_json')).toEqual({ found: true });
});

test('what was lost on the way or is of no use comes again, past the caches that keep it', async () => {
  const caches: boolean[] = [];
  device.fetch = async (_url, _kind, again = false) => {
    caches.push(!again);
    if (caches.length < 3) throw new LostError();
    return bitmap(10);
  };
  const loading = load('a_png');
  for (const wait of [0, 500, 2000]) await settle(wait);
  expect([(await loading).width, caches]).toEqual([10, [true, false, false]]);
  resources.refuse('a_png');
  await load('a_png');
  expect(caches.at(-1)).toBe(false);
});

test('who was told that something is lost still gets it when the line is back; what was refused stays away', async () => {
  const told: unknown[] = [];
  let isAway = true;
  const { fetch } = device;
  device.fetch = async (url, kind) => {
    if (isAway) throw new LostError(url);
    return fetch(url, kind);
  };
  resources.load(
    'a_png',
    picture => told.push(picture.width),
    () => told.push('lost'),
  );
  for (const wait of [0, 500, 2000, 6000, 30_000]) await settle(wait);
  expect(told).toEqual(['lost']);
  isAway = false;
  const back = resources.whenBack();
  for (let second = 0; second < 60; second++) await settle(1000);
  expect([told, await back]).toEqual([['lost', 10], true]);
  asked = [];
  expect(await load('lost_json')).toBe('404 /res/lost.json');
  await settle(60_000);
  expect([asked, await resources.whenBack()]).toEqual([['/res/lost.json'], false]);
});

test('what does not come is asked for once a minute while there is no line, and given up after some minutes with one', async () => {
  let hasLine = false;
  device.fetch = async url => {
    asked.push(url);
    if (!hasLine || url === '/res/lost.json') throw new LostError(url);
  };
  const askedIn = async (minutes: number) => {
    asked = [];
    for (let second = 0; second < 60 * minutes; second++) await settle(1000);
    return asked.filter(url => url === '/res/lost.json').length;
  };
  resources.load('lost_json', vi.fn(), vi.fn());
  await askedIn(40);
  const back = resources.whenBack();
  expect(await askedIn(1)).toBe(1);
  hasLine = true;
  await askedIn(16);
  expect([await askedIn(10), await back, await resources.whenBack()]).toEqual([0, false, false]);
});

test('what is lost for a moment still comes, though the wait for another file is about to end', async () => {
  let hasLine = true;
  const { fetch } = device;
  device.fetch = async (url, kind) => {
    if (!hasLine || url === '/res/lost.json') throw new LostError(url);
    return fetch(url, kind);
  };
  const wait = async (seconds: number) => {
    for (let second = 0; second < seconds; second++) await settle(1000);
  };
  resources.load('lost_json', vi.fn(), vi.fn());
  await wait(640);
  hasLine = false;
  const done = vi.fn();
  resources.load('b_png', done, vi.fn());
  await wait(10);
  hasLine = true;
  await wait(1000);
  expect([done.mock.calls.length, await resources.whenBack()]).toEqual([1, false]);
});

test('a picture in a sheet is found by both of its names', async () => {
  expect([resources.has('icons_json.star'), resources.has('star'), resources.has('sun')]).toEqual([
    true,
    true,
    false,
  ]);
  const star = await load('star');
  expect([star.width, star.height]).toEqual([5, 6]);
  expect(resources.get('icons_json.star')).toBe(star);
  expect(asked).toEqual(['/res/ui/icons.json?v=2', '/res/ui/icons.png?v=2']);
});

test('a group finishes whatever fails in it, and says what did', async () => {
  const told: unknown[] = [];
  for (const type of Object.values(ResourceEvent))
    resources.events.on(type, ({ data }) => told.push([type, data]));
  const first = resources.loadGroup('bad');
  // Whoever joins it hears how far it is as well.
  const steps: number[][] = [];
  expect(resources.loadGroup('bad', { onProgress: (...step) => steps.push(step) })).toBe(first);
  expect(await first).toBe(false);
  expect(steps).toEqual([
    [1, 2],
    [2, 2],
  ]);
  expect(told).toContainEqual(['itemError', { name: 'lost_json', url: '/res/lost.json' }]);
  expect(told.at(-1)).toEqual(['groupError', { name: 'bad' }]);
  expect([resources.isGroupLoaded('bad'), await resources.loadGroup('none')]).toEqual([false, false]);

  expect(await resources.loadGroup('good')).toBe(true);
  expect([told.at(-1), resources.isGroupLoaded('good')]).toEqual([['groupComplete', { name: 'good' }], true]);
  expect(resources.createGroup('good', ['b_png'])).toBe(false);
  expect(resources.createGroup('good', ['b_png', 'star', 'unknown'], true)).toBe(true);
  expect(resources.isGroupLoaded('good')).toBe(true);
  resources.destroyGroup('good');
  expect(resources.get('b_png')).toBeUndefined();
});

test('no more files than allowed are on their way', async () => {
  resources.maxParallel = 2;
  let running = 0;
  let most = 0;
  device.fetch = async () => {
    most = Math.max(most, ++running);
    await new Promise(resolve => setTimeout(resolve, 1));
    running--;
    return bitmap(1);
  };
  const urls = Array.from({ length: 9 }, (_, i) => `https://faces.example/${i}.png`);
  await Promise.all(urls.map(url => new Promise(resolve => resources.loadUrl(url, resolve, resolve))));
  expect(most).toBe(2);
  resources.maxParallel = 6;
});

test('an image shows what was asked for last, and nothing where nothing came', async () => {
  let arrive!: (file: unknown) => void;
  files['/res/a.png?v=1'] = new Promise(resolve => (arrive = resolve));
  const image = new Image('a_png');
  image.source = 'b_png';
  await vi.waitFor(() => expect(image.width).toBe(20));
  arrive(bitmap(10));
  await load('a_png');
  expect(image.width).toBe(20);
  image.source = 'https://faces.example/me.png';
  await vi.waitFor(() => expect(image.width).toBe(30));
  image.source = 'https://faces.example/gone.png';
  await vi.waitFor(() => expect(asked.at(-1)).toContain('gone'));
  expect(image.picture).toBeUndefined();
  image.source = 'b_png';
  image.source = '';
  expect(image.width).toBe(0);
});
