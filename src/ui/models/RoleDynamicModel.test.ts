import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_STYLE } from '../../data/display/animations.ts';
import { Group } from '../../engine/display/Group.ts';
import { stage } from '../../engine/display/Stage.ts';
import { settle } from '../../engine/testing.ts';
import { RoleDynamicModel } from './RoleDynamicModel.ts';

/** Stands for an animation of that name. */
class Figure extends Group {
  plays = '';
  readonly animation = {
    hasAnimation: (action: string) => action !== 'gongji',
    play: (action: string) => void (this.plays = action),
  };

  constructor(readonly file: string) {
    super();
    inUse.add(this);
  }

  bonePosition = () => ({ x: 10, y: -100 });
  dispose = () => {
    inUse.delete(this);
    this.removeSelf();
  };
}

const inUse = new Set<Figure>();

/** Animations in the order in which they were asked for, with the way to hand them out. */
const asked: [string, (figure: unknown) => void][] = [];

async function deliver(): Promise<void> {
  for (let next = asked.shift(); next; next = asked.shift()) {
    next[1](new Figure(next[0]));
    await settle();
  }
  await settle();
}

const shown = (model: RoleDynamicModel) =>
  model.children
    .filter(({ visible }) => visible)
    .map(child => [(child as Figure).file, (child as Figure).plays]);

beforeEach(() => {
  startShell();
  asked.length = 0;
  inUse.clear();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((name, done) => {
    asked.push([name, done as never]);
  });
  GameMVC.playerPy = {
    playerInfoVO: { fashionCode: 1, horseCode: 2, titleCode: 0, magicalCode: 0 },
  } as never;
  Object.assign(Config.pack, {
    t_fashion: { 1: { model: 'red', ol_height: 200 }, 3: { model: 'blue' } },
    t_horse: { 2: { modelId: 'pony' } },
  });
});

test('the own player rides: the rider sits between the layers of the horse and turns with it', async () => {
  const model = stage.add(new RoleDynamicModel({}));
  model.curModelAct = 'paobu';
  model.onChangingDir(1);
  const loaded = vi.fn();
  model.onArmatureLoadCB = loaded;
  expect(model.scaleX).toBe(1);
  // Costume and mount come together.
  expect(asked.length).toBe(6);
  await deliver();
  expect(loaded).toHaveBeenCalledTimes(1);
  expect(shown(model)).toEqual([
    ['pony_z_s', 'paobu'],
    ['red_z', 'daiji_h'],
    ['pony_z_t', 'paobu'],
  ]);
  expect(model.scaleX).toBe(-1);
  expect(model.ead_model1!.y).toBeCloseTo(-55);
  expect(model.getHeadNameBottom()).toBeCloseTo(55 + 82.5);
  model.onChangingDir(0);
  model.curModelAct = 'gongji';
  expect(shown(model)).toEqual([
    ['pony_b_s', 'daiji'],
    ['red_b', 'gongji_h'],
    ['pony_b_t', 'daiji'],
  ]);
});

test('only the last of several looks is built, and a code without a row changes nothing', async () => {
  const model = stage.add(new RoleDynamicModel({}));
  void model.update({ fashionCode: 3, reqStyle: ROLE_STYLE.Fashion });
  void model.update({ vo: { fashionCode: 99 } });
  await deliver();
  expect(shown(model)).toEqual([['blue_z', 'daiji']]);
  expect([...inUse]).toEqual(model.children);
  expect(model.getHeadNameBottom()).toBeCloseTo(121);
  // Away and back: what was freed is there again.
  model.removeSelf();
  model.removeAll();
  stage.add(model);
  await deliver();
  expect(shown(model)).toEqual([['blue_z', 'daiji']]);
});
