import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { stage } from '../../engine/display/Stage.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Group } from '../../engine/display/Group.ts';
import { clock } from '../../engine/clock.ts';
import { advance, settle } from '../../engine/testing.ts';
import { field, type Point } from '../field.ts';
import { FightTools } from '../FightTools.ts';
import type { SkillDisplay, TargetEffect } from './display.ts';
import type { FightObject } from './FightObject.ts';
import { Hits } from './Hits.ts';

/** Stands where it is told and writes down when it is hit. */
class Puppet extends Group implements FightObject {
  readonly side;
  readonly home: Point;
  readonly isFightMagical = false;
  readonly reach = 10;
  readonly allAttkDelay = 0;
  readonly flyBackDelay = 600;
  readonly modelName = '';
  readonly modelScale = 1;
  isComboing = false;
  readonly hits: (readonly [time: number, hit: number | undefined])[] = [];

  constructor(
    readonly camp: number,
    x: number,
  ) {
    super();
    this.side = camp === 1 ? (1 as const) : (-1 as const);
    this.home = { x, y: 500 };
    Object.assign(this, this.home);
    field.gp_battle.add(this);
  }

  place(): Point {
    return { x: this.x, y: this.y };
  }
  playAction(): void {}
  updataSpeed(): void {}
  setZOrder(): void {}
  pushCurOnAttackFrame(): void {}
  onAttackFrame(hit?: number): void {
    this.hits.push([passed(), hit]);
  }
}

let begin = 0;
/** Every step costs a frame or two. */
const passed = () => Math.floor((clock.time - begin) / 50) * 50;
let effect: Group & { animation: object; dispose: () => void };

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  Utils.TimerManager.setTimeScale(1);
  field.bindView(Object.assign(new Group(), { width: 720, height: 1000 }), new Group());
  stage.add(field.gp_battle);
  effect = Object.assign(new Group(), { width: 100, animation: { play: vi.fn() }, dispose: vi.fn() });
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((_name, done) => done(effect as never));
});

async function strike(skill: SkillDisplay, attacker: Puppet, targets: Puppet[], hits?: Map<Puppet, number>) {
  begin = clock.time;
  let landed: number | undefined;
  let done: number | undefined;
  void FightTools.handleSkill(attacker, targets, skill, () => (landed ??= passed()), hits).then(
    () => (done = passed()),
  );
  for (let step = 0; step < 400 && done === undefined; step++) {
    advance(10);
    await settle();
  }
  return { landed, done };
}

test.each([
  // results, hits: results that each hit brings
  [2, 4, [0, 1, 0, 1]],
  [2, 3, [1, 1, 0]],
  [3, 1, [3]],
  [5, 2, [1, 4]],
])('%i results over %i hits', (results, count, expected) => {
  const hits = new Hits();
  for (let index = 0; index < results; index++) hits.push({} as never);
  expect(Array.from({ length: count }, (_, hit) => hits.take(hit + 1, count).length)).toEqual(expected);
});

test('a blow: there, hit, and home again; in a combo the attacker stays', async () => {
  const skill: SkillDisplay = { meFlyConfig: [2], attackFrameDelay: 300, attackDoneDelay: 1000 };
  const [attacker, target] = [new Puppet(1, 200), new Puppet(2, 500)];
  const { done } = await strike(skill, attacker, [target]);
  expect([attacker.x, target.hits[0]![0], done]).toEqual([200, 300, 1000]);
  attacker.isComboing = true;
  await strike(skill, attacker, [target]);
  expect(attacker.x).toBe(490);
});

test.each<[name: string, effect: Partial<TargetEffect>, end: { x?: number; scaleX?: number }, time: number]>([
  ['an arrow’s tip arrives', { type: 1, dt: 200 }, { x: 400 }, 200],
  ['what comes back begins at the target', { type: 4, dt: 200 }, { x: 200 }, 200],
  ['a beam reaches from hand to target', { type: 2, dt: 200, fixedWidth: 50 }, { x: 200, scaleX: 6 }, 200],
  ['one that grows shrinks again', { type: 3, dt: 200 }, { x: 200, scaleX: 0 }, 400],
  ['some play at the target', { type: 0, piaDelay: 150 }, {}, 150],
])('%s', async (_name, more, end, time) => {
  const [attacker, target] = [new Puppet(1, 200), new Puppet(2, 500)];
  const skill = { noGJ: true, effectsTar: [{ src: ['x'], ...more } as TargetEffect] };
  const { landed } = await strike(skill, attacker, [target]);
  expect(effect).toMatchObject(end);
  expect([target.hits[0]![0], landed]).toEqual([time, time]);
});

test('hits come one by one, each sooner than the one before; the attack ends with the last', async () => {
  const [attacker, first, second] = [new Puppet(1, 200), new Puppet(2, 500), new Puppet(2, 600)];
  const skill: SkillDisplay = {
    noGJ: true,
    attackFrameDelay: 100,
    delyEachTar: 100,
    speedUpEveryHurt: 1,
    effectsTar: [{ type: 0, src: ['x'] }],
  };
  const { done } = await strike(skill, attacker, [first, second], new Map([[first, 2], [second, 1]])); // prettier-ignore
  expect([first.hits.slice(0, 2), second.hits[0]]).toEqual([
    [
      [100, 1],
      [100, 2],
    ],
    [100, 1],
  ]);
  expect(done).toBe(100);
});

test('without its effects an attack still hits and ends', async () => {
  vi.mocked(Utils.DragonBoneTools.create).mockImplementation((_name, _done, _context, _options, failed) =>
    failed?.(),
  );
  const [attacker, target] = [new Puppet(1, 200), new Puppet(2, 500)];
  const skill: SkillDisplay = { delyByPia: true, effectQP: [{ src: ['x'] }] };
  const { landed, done } = await strike(skill, attacker, [target]);
  expect([target.hits.length, landed, done]).toEqual([1, 0, 0]);
});

test('who moves changes places with other fighters only: effects stay where they were', () => {
  const names: Record<number, DisplayObject> = {};
  const stand = (y: number) => (names[y] = Object.assign(new Puppet(1, 0), { y }));
  stand(300);
  const spark = field.gp_battle.add(new Group());
  stand(100);
  const weapon = field.gp_battle.add(Object.assign(new Group(), { isFightMagical: true }));
  stand(200);
  field.resortZOrder();
  expect(field.gp_battle.children).toEqual([names[100], spark, names[200], names[300], weapon]);
});
