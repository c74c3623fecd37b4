import { beforeEach, expect, test } from 'vitest';
import { clock } from '../clock.ts';
import { Picture } from '../display/Picture.ts';
import { stage } from '../display/Stage.ts';
import { Ev, type GameEvent } from '../events.ts';
import { advance, startStage } from '../testing.ts';
import { Clip } from './Clip.ts';

const names = ['a', 'b', 'c', 'd'];
const pictures = new Map(names.map(name => [name, new Picture({ width: 8, height: 8, density: 1 })]));
const data = {
  frameRate: 10,
  frames: names.map(res => ({ res })),
  labels: [
    { name: 'start', frame: 0 },
    { name: 'burn', frame: 2 },
  ],
};

let clip: Clip;
let heard: string[];
const shown = () => names[clip.animation.currentFrame];

beforeEach(() => {
  startStage();
  clip = stage.add(new Clip(data, pictures));
  heard = [];
  clip.animation.on(Ev.FRAME_LABEL, ({ data: label }: GameEvent) => heard.push(label));
  clip.animation.on(Ev.COMPLETE, () => heard.push('complete'));
});

test('plays a piece as often as asked, then completes and keeps its last picture', () => {
  clip.animation.play('burn', 2);
  advance(350);
  expect(shown()).toBe('d');
  expect(heard).toEqual(['burn', 'burn']);
  advance(500);
  expect(heard).toEqual(['burn', 'burn', 'complete']);
  expect(clip.source).toBe(pictures.get('d'));
});

test.each([0, -1])('%i times is without end, but for the time that it is off the stage', times => {
  clip.animation.play('start', times);
  advance(10_100);
  expect([shown(), heard.includes('complete')]).toEqual(['b', false]);
  clip.removeSelf();
  advance(100);
  expect(shown()).toBe('b');
  stage.add(clip);
  advance(100);
  expect(shown()).toBe('a');
});

test('whoever hears of a label may stop it there, even after a long frame', () => {
  clip.animation.on(
    Ev.FRAME_LABEL,
    ({ data: label }: GameEvent) => label === 'burn' && clip.animation.stop(),
  );
  clip.animation.frameRate = 1000;
  clip.animation.play();
  advance(50);
  expect(shown()).toBe('c');
});

test('a phone that wakes up does not play what it missed', () => {
  clip.animation.play('start', 0);
  clock.sleep(10 * 3600 * 1000);
  expect(heard.length).toBeLessThan(5);
});

test('pictures may stay longer than a frame lasts', () => {
  clip.animation.frameRate = 1;
  clip.animation.play('burn', 0);
  advance(1100);
  expect(shown()).toBe('d');
});
