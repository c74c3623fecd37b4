import { beforeEach, expect, test } from 'vitest';
import { clock, Timer } from './clock.ts';
import { Group } from './display/Group.ts';
import { stage } from './display/Stage.ts';
import { Ev } from './events.ts';
import { advance, startStage } from './testing.ts';
import { Tween } from './tween.ts';
import { Component } from './ui/Component.ts';

beforeEach(() => startStage());

test('a frame runs timers, tweens, frame events, layout, creation and calls for this frame', () => {
  const told: string[] = [];
  const view = new Component();
  view.on(Ev.CREATED, () => told.push('created'));
  const mark = (name: string) => () => told.push(name);
  const frame = () => {
    told.push('frame');
    if (!view.parent) stage.add(view).add(Object.assign(new Group(), { width: 50 }));
    clock.nextFrame(mark('next frame'));
  };
  view.on(Ev.RESIZE, () => told.push(`layout ${view.width}`));
  clock.onFrame(frame);
  Tween.get(view).call(mark('tween'));
  clock.setTimeout(mark('timer'), 10);
  clock.nextFrame(mark('called before'));
  advance(20);
  clock.offFrame(frame);
  expect(told).toEqual(['timer', 'tween', 'frame', 'layout 50', 'created', 'called before']);
  advance(20);
  expect(told.slice(6)).toEqual(['next frame']);
});

test.each([60, 30])('at %i frames a second everything takes as long', frames => {
  clock.frameRate = frames;
  const ticks: number[] = [];
  const timer = new Timer(100, 3);
  timer.on('tick', () => ticks.push(Math.round(clock.time)));
  timer.on(Ev.COMPLETE, () => ticks.push(-1));
  timer.start();
  const ball = new Group();
  Tween.get(ball).to({ x: 100 }, 400);
  advance(200);
  expect(ball.x).toBeCloseTo(50, -1);
  timer.stop();
  advance(300);
  expect([ball.x, ticks.length]).toEqual([100, 2]);
  timer.start();
  advance(200);
  expect(ticks).toEqual([100, 200, 600, -1]);
});
