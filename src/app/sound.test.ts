/*
 * Runs the sound manager on sounds that make no noise: `resources` is mocked so that a name gives
 * a `Sound` whose `play` puts a `Channel` into `playing`. `heard()` turns that list into text,
 * which the tests compare after moving the held clock. A name that starts with "late" is not
 * handed over at once; its callback waits in `late` until the test calls it. The list, the map,
 * the mocks and the manager are set up anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { stage } from '../engine/display/Stage.ts';
import { Emitter, Ev } from '../engine/events.ts';
import { resources } from '../engine/resources.ts';
import { Sound } from '../engine/sound.ts';
import { storage } from '../engine/storage.ts';
import { advance, settle } from '../engine/testing.ts';
import { SoundManager } from './SoundManager.ts';
import { startShell } from './testing.ts';

/** Sounds of ten seconds that can be heard by reading `playing`. */
class Channel extends Emitter {
  constructor(
    readonly name: string,
    public volume: number,
  ) {
    super();
    playing.push(this);
  }
  /**
   * Over means no longer in the list, so assigning a new `playing` ends channels just as `stop()`
   * does.
   */
  get isOver(): boolean {
    return !playing.includes(this);
  }
  stop(): void {
    playing = playing.filter(channel => channel !== this);
  }
}

let playing: Channel[] = [];
let sounds: SoundManager;

const sound = (name: string) =>
  Object.assign(new Sound(new Uint8Array()), {
    play: ({ volume = 1 }) => new Channel(name, volume),
  });
const heard = () => playing.map(({ name, volume }) => `${name} ${volume.toFixed(1)}`).join(', ');

/** The track has come to its end. */
function finish(): void {
  // The list is emptied before the event goes out, so a channel that a listener starts at once
  // stays in it. Only the first channel is told of its end.
  const [channel] = playing.splice(0);
  channel!.emit(Ev.COMPLETE);
}

/**
 * Waiting after each second lets promises go on in between, so that a timer they set can still run
 * within the span.
 */
async function pass(seconds: number): Promise<void> {
  for (; seconds > 0; seconds--) await settle(1000);
}

/**
 * Callbacks by name; a second request for the same name replaces the first.
 */
const late = new Map<string, (sound: Sound) => void>();

beforeEach(() => {
  startShell();
  playing = [];
  late.clear();
  vi.restoreAllMocks();
  vi.spyOn(resources, 'get').mockImplementation(name => sound(name));
  vi.spyOn(resources, 'load').mockImplementation((name, done) =>
    name.startsWith('late') ? void late.set(name, done) : done(sound(name)),
  );
  sounds = new SoundManager();
  sounds.init();
});

// The music starts between 4 and 6 seconds after the call, and again between 24 and 27 seconds
// after its end.
test('the music of a scene comes, goes and comes again; battle music ends it for good', async () => {
  sounds.playDelayBg('city');
  await pass(4);
  expect(heard()).toBe('');
  await pass(2);
  expect(heard()).toBe('city 0.5');
  finish();
  await pass(24);
  expect(heard()).toBe('');
  await pass(3);
  expect(heard()).toBe('city 0.5');
  finish();
  sounds.playBg('battle');
  advance(3100);
  expect(heard()).toBe('battle 0.5');
  advance(60_000);
  expect(heard()).toBe('battle 0.5');
});

test('music that arrives after another was asked for is not played', () => {
  sounds.playBg('late city');
  sounds.playBg('battle');
  late.get('late city')!(sound('late city'));
  advance(3100);
  expect(heard()).toBe('battle 0.5');
});

test('all is silent while the page is in the background, also what begins then', () => {
  sounds.preloadEffect();
  sounds.playBg('battle');
  advance(3100);
  stage.emit(Ev.DEACTIVATE);
  // The blow leaves no channel in the list, while the battle music stays there at volume 0.0 and
  // is not stopped.
  sounds.playSound('blow');
  expect(heard()).toBe('battle 0.0');
  sounds.playBg('late city');
  late.get('late city')!(sound('late city'));
  advance(5000);
  expect(heard()).toBe('late city 0.0');
  stage.emit(Ev.ACTIVATE);
  advance(3100);
  expect(heard()).toBe('late city 0.5');
});

test('who leaves before the first music hears none', () => {
  stage.emit(Ev.DEACTIVATE);
  sounds.playBg('battle');
  advance(3100);
  expect(heard()).toBe('battle 0.0');
});

test('the switches are kept, and off means off', () => {
  sounds.playBg('battle');
  expect(sounds.playSound('tap')).toBeUndefined();
  sounds.preloadEffect();
  expect(sounds.playSound('tap')).toBeDefined();
  sounds.enableBG = sounds.enableEff = false;
  playing = playing.filter(({ name }) => name !== 'tap');
  sounds.playBg('city');
  expect([heard(), sounds.playSound('tap')]).toEqual(['', undefined]);
  const again = new SoundManager();
  again.init();
  expect([again.enableBG, again.enableEff]).toEqual([false, false]);
  expect(storage.get('game.test_test_SOUND_BG_ENABLE')).toBe('0');
});

test('music that is switched off and on again is that of the place where the player is now', async () => {
  sounds.playDelayBg('city');
  await pass(6);
  sounds.enableBG = false;
  expect(heard()).toBe('');
  sounds.enableBG = true;
  await pass(1);
  expect(heard()).toBe('city 0.5');
  sounds.enableBG = false;
  sounds.playBg('late battle');
  sounds.enableBG = true;
  // Switched off before the music has come: its arrival must stay silent, and switching on again
  // makes it heard.
  sounds.enableBG = false;
  late.get('late battle')!(sound('late battle'));
  expect(heard()).toBe('');
  sounds.enableBG = true;
  late.get('late battle')!(sound('late battle'));
  advance(3100);
  expect(heard()).toBe('late battle 0.5');
  sounds.enableBG = false;
  sounds.stopBg();
  sounds.enableBG = true;
  await pass(6);
  expect(heard()).toBe('');
});

test('the more sounds there are at once, the softer is the next', () => {
  sounds.enableEff = true;
  sounds.preloadEffect();
  for (let blow = 0; blow < 4; blow++) sounds.playSound('blow');
  // The values fit 1/√n for the n-th sound: 1/√2 is 0.71, 1/√3 is 0.58 and 1/√4 is 0.5. Those
  // already playing keep their volume.
  expect(heard()).toBe('blow 1.0, blow 0.7, blow 0.6, blow 0.5');
  finish();
  playing = [];
  sounds.playSound('blow');
  expect(heard()).toBe('blow 1.0');
});
