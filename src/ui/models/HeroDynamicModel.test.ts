import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { settle } from '../../engine/testing.ts';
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
