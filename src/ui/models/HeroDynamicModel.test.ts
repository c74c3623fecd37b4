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
});

test('of several heroes asked for while one is on its way, the last one stands there', async () => {
  const arriving: (() => void)[] = [];
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((name, done) => {
    const figure = Object.assign(new Group(), { name, animation: { play() {} }, dispose() {} });
    arriving.push(() => done(figure as never));
  });
  for (const [wanted, shown] of [
    [['a', 'b', 'c'], 'c'],
    [['a', 'b', 'a'], 'a'],
  ] as const) {
    const model = stage.add(new HeroDynamicModel());
    const heroes = { a: { model: 'a' }, b: { model: 'b' }, c: { model: 'c' } };
    for (const name of wanted) model.update(heroes[name]);
    while (arriving.length) arriving.shift()!();
    await settle();
    expect(model.gp_root.children.map(({ name }) => name)).toEqual([shown]);
  }
});
