import { beforeEach, expect, test } from 'vitest';
import { registerClass } from '../engine/classes.ts';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance, startStage } from '../engine/testing.ts';
import { FrameUpdateMgr, ObjectPoolMgr, pooledFactory, type Pooled } from './pools.ts';

beforeEach(() => startStage());

class Icon extends Group implements Pooled<string> {
  shown = '';
  onOPComeBack(params: string | undefined, isNew: boolean): void {
    this.shown += `${isNew ? 'new' : 'again'} ${params}`;
  }
  onOPReset(): void {
    this.shown = '';
  }
}
registerClass('TestIcon', Icon);

test('a widget that leaves the stage is handed out again, cleared, until its pool is emptied', () => {
  const factory = pooledFactory<Icon, string>('TestIcon');
  const [a, b] = [stage.add(factory.create('a')), stage.add(factory.create('b'))];
  Object.assign(a, { x: 5, scaleX: 2, bottom: 0 });
  for (const icon of [a, b]) icon.removeSelf();
  expect(ObjectPoolMgr.push(a)).toBe(false);
  const [second, first] = [factory.create('c'), factory.create('d')];
  expect([second === b, first === a, second.shown]).toEqual([true, true, 'again c']);
  // Another owner places it otherwise.
  expect([first.x, first.scaleX, first.bottom]).toEqual([0, 1, undefined]);
  ObjectPoolMgr.clearClass('TestIcon');
  stage.add(first).removeSelf();
  expect(factory.create('e').shown).toBe('new e');
});

test('a pool keeps a few of many', () => {
  const factory = pooledFactory<Icon, string>('TestIcon');
  const icons = Array.from({ length: 100 }, () => stage.add(factory.create('first')));
  for (const icon of icons) icon.removeSelf();
  const again = icons.map(() => factory.create('next').shown).filter(shown => shown === 'again next');
  expect([again.length, icons.every(({ shown }) => !shown || shown === 'again next')]).toEqual([16, true]);
});

test('work is spread over the frames that were asked for', () => {
  const ran: string[] = [];
  const add = (name: string, delayFrame?: number, then?: () => void) =>
    FrameUpdateMgr.insert({
      cb: () => (ran.push(name), then?.()),
      ...(delayFrame !== undefined && { delayFrame }),
    });
  add('third', 3);
  add('first', undefined, () => {
    add('same frame', 1);
    add('second', 2);
  });
  add('also third', 3);
  add('never', 0);
  FrameUpdateMgr.insert({});
  const frames = Array.from({ length: 4 }, () => (advance(1000 / 60), ran.splice(0)));
  expect(frames).toEqual([['first', 'same frame'], ['second'], ['third', 'also third'], []]);
});
