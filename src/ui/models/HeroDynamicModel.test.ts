import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { resources } from '../../engine/resources.ts';
import { settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroDynamicModel } from './HeroDynamicModel.ts';

beforeEach(() => {
  loadGenerated();
  startShell();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((name, done, _context, options, failed) => {
    const figure = Object.assign(new Group(), { name, animation: { play() {} }, dispose() {} });
    arriving.push(() => (options?.parent?.stage ? done(figure as never) : failed?.()));
  });
});

/** Figures on their way, each with the call that lets it arrive. */
const arriving: (() => void)[] = [];

async function arrive(): Promise<void> {
  while (arriving.length) arriving.shift()!();
  await settle();
}

const shown = (model: HeroDynamicModel) => model.gp_root.children.map(({ name }) => name);

test('of several heroes asked for while one is on its way, the last one stands there', async () => {
  for (const [wanted, last] of [
    [['a', 'b', 'c'], 'c'],
    [['a', 'b', 'a'], 'a'],
  ] as const) {
    const model = stage.add(new HeroDynamicModel());
    const heroes = { a: { model: 'a' }, b: { model: 'b' }, c: { model: 'c' } };
    for (const name of wanted) model.update(heroes[name]);
    await arrive();
    expect(shown(model)).toEqual([last]);
  }
});

test('a hero who would arrive after the screen has closed stands there when it comes back', async () => {
  const model = stage.add(new HeroDynamicModel({ model: 'a' }));
  model.removeSelf();
  await arrive();
  expect(shown(model)).toEqual([]);
  stage.add(model);
  await arrive();
  expect(shown(model)).toEqual(['a']);
});

test('a hero falls silent when another one takes the place, and says nothing in their name', async () => {
  const speaking = new Set<string>();
  vi.spyOn(Utils.SoundManager, 'playSound').mockImplementation(voice => {
    speaking.add(voice);
    return { stop: () => speaking.delete(voice) } as never;
  });
  const coming: (() => void)[] = [];
  vi.spyOn(resources, 'has').mockReturnValue(true);
  vi.spyOn(resources, 'load').mockImplementation((_voice, done) => void coming.push(() => done({})));
  Object.assign(Config.pack, { t_hero: { 1: { voice: 'I' }, 2: { voice: 'II' } } });
  const model = stage.add(new HeroDynamicModel({ code: 1 }));
  await arrive();
  Object.assign(model, { width: 200, height: 300 });
  tap(model);
  coming.pop()!();
  expect([...speaking]).toEqual(['I']);
  tap(model);
  model.update({ code: 2 });
  coming.pop()!();
  expect([...speaking]).toEqual([]);
});
