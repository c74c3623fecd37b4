/*
 * Runs small skeletons through the factory and checks what can be seen from outside: where bones
 * and mesh corners lie, which pictures show, and which events are told. `build` parses an armature
 * and an atlas under one key, builds the skeleton and collects its events in `heard`. The tests
 * then play an animation and move time on with `factory.advance`, in seconds. At 10 frames a
 * second, a duration of 10 is one second. Most positions are those of the hand, which hangs 40
 * points out on the arm and so shows each turn, shift or stretch of it.
 */
import { beforeEach, expect, test } from 'vitest';
import { Group } from '../display/Group.ts';
import { Picture } from '../display/Picture.ts';
import { stage } from '../display/Stage.ts';
import { Ev, type GameEvent } from '../events.ts';
import { startStage, tap } from '../testing.ts';
import type { Image } from '../ui/Image.ts';
import { SkeletonFactory } from './SkeletonFactory.ts';

/** An arm of 40 points with a hand at its end; the hand's picture is 10 × 20. */
const armature = {
  name: 'arm',
  bone: [
    { name: 'hand', parent: 'arm', transform: { x: 40 } },
    { name: 'arm', transform: { x: 100 } },
  ],
  slot: [
    { name: 'arm', parent: 'arm' },
    { name: 'hand', parent: 'hand' },
  ],
  skin: [
    { slot: [{ name: 'hand', display: [{ type: 'boundingBox' }, { name: 'hand' }, { name: 'fist' }] }] },
  ],
  animation: [] as object[],
};

const atlas = {
  SubTexture: [
    { name: 'hand', x: 0, y: 0, width: 10, height: 20 },
    { name: 'fist', x: 10, y: 0, width: 10, height: 10 },
  ],
};

/**
 * Frames go to the arm alone; the hand has none of its own and is merely carried along.
 */
const bone = (frames: object) => [{ name: 'arm', ...frames }];

/**
 * `changes` is spread last, so a test can replace the bones, slots or skin of the armature as a
 * whole.
 */
function build(animations: object[], changes: object = {}) {
  const factory = new SkeletonFactory();
  // The first display of the hand is a bounding box, so index 1 is what makes its picture show at
  // the start.
  const slot = [armature.slot[0], { ...armature.slot[1], displayIndex: 1 }];
  factory.parseSkeleton(
    { frameRate: 10, armature: [{ ...armature, slot, animation: animations, ...changes }] },
    'arm',
  );
  factory.parseAtlas(atlas, new Picture({ width: 64, height: 64, density: 1 }), 'arm');
  const skeleton = factory.build('arm')!;
  const heard: string[] = [];
  for (const type of [Ev.LOOP, Ev.COMPLETE])
    skeleton.animation.on(type, ({ data }: GameEvent) => heard.push(`${type} ${data}`));
  // Name and numbers run together, so an event `pz` with ints [3] is heard as `pz3`.
  skeleton.animation.on(Ev.FRAME_LABEL, ({ data }: GameEvent) => heard.push(data.name + data.ints.join()));
  // Rounded, because sines and cosines leave small remainders: an even turn to 45° puts the hand
  // at 128.28, 28.28.
  const handAt = () => {
    const { x, y } = skeleton.bonePosition('hand')!;
    return [Math.round(x), Math.round(y)];
  };
  return { factory, skeleton, animation: skeleton.animation, heard, handAt };
}

beforeEach(() => startStage());

// Each case gives the arm's frames, the seconds to advance and the place of the hand, which is
// 140, 0 at rest. The curve case reaches 0.991 of the way at half the time, hence 140 + 99; the
// slow start reaches 0.5² = 0.25 of it, hence 140 + 25.
test.each([
  [
    'moves evenly',
    { rotateFrame: [{ duration: 10, rotate: 0, tweenEasing: 0 }, { rotate: 90 }] },
    0.5,
    [128, 28],
  ],
  ['holds without easing', { rotateFrame: [{ duration: 10, rotate: 0 }, { rotate: 90 }] }, 0.9, [140, 0]],
  [
    'turns the shorter way',
    { rotateFrame: [{ duration: 10, rotate: 170, tweenEasing: 0 }, { rotate: -170 }] },
    0.5,
    [60, 0],
  ],
  [
    'turns a whole circle when asked',
    { rotateFrame: [{ duration: 10, tweenEasing: 0, clockwise: 1 }, {}] },
    0.25,
    [100, 40],
  ],
  [
    'turns to the left when asked',
    { rotateFrame: [{ duration: 10, tweenEasing: 0, clockwise: -1 }, {}] },
    0.25,
    [100, -40],
  ],
  ['follows a curve', { translateFrame: [{ duration: 10, curve: [0, 1, 0, 1] }, { x: 100 }] }, 0.5, [239, 0]],
  ['starts slowly', { translateFrame: [{ duration: 10, tweenEasing: -1 }, { x: 100 }] }, 0.5, [165, 0]],
  ['scales what hangs on it', { scaleFrame: [{ duration: 10, x: 2 }] }, 0.5, [180, 0]],
  [
    'reads frames of older files',
    { frame: [{ duration: 10, tweenEasing: 0 }, { transform: { x: 10, skX: 180, skY: 180 } }] },
    0.5,
    [105, 40],
  ],
])('a bone %s', (_, frames, time, expected) => {
  const { factory, animation, handAt } = build([{ name: 'a', duration: 10, bone: bone(frames) }]);
  animation.play('a', 1);
  factory.advance(time);
  expect(handAt()).toEqual(expected);
});

test('tells each loop, then completion, then nothing more', () => {
  const { factory, animation, heard } = build([
    { name: 'hit', duration: 10, frame: [{ duration: 5 }, { events: [{ name: 'pz', ints: [3] }] }] },
  ]);
  animation.play('hit', 2);
  animation.timeScale = 2;
  // These are 1.67 seconds, or 3.3 of the animation at double speed: more than the two loops need,
  // so anything told after completion would be heard as well.
  for (let frame = 0; frame < 100; frame++) factory.advance(1 / 60);
  expect(heard).toEqual(['pz3', 'loop hit', 'pz3', 'loop hit', 'complete hit']);
  // Screens that come back resume what they hold.
  animation.resume();
  // Resuming what has completed must not start it again, so the five entries stay five.
  factory.advance(5);
  expect(heard).toHaveLength(5);
});

test('an animation that was replaced never completes, also when the end of its loop replaces it', () => {
  const { factory, animation, heard } = build([
    { name: 'a', duration: 10 },
    { name: 'b', duration: 10 },
  ]);
  animation.play('a', 1);
  factory.advance(0.5);
  animation.play('b', 1);
  // Replaces `b` from within its own loop event, at the moment when its single play would
  // otherwise be complete.
  animation.once(Ev.LOOP, () => animation.play('a', 1));
  factory.advance(1);
  expect([heard, animation.lastAnimationName]).toEqual([['loop b'], 'a']);
  factory.advance(0.9);
  // An unknown name leaves the current animation running: `a` has had 0.9 seconds and still
  // completes within the next 0.2.
  animation.play('unknown');
  factory.advance(0.2);
  expect(heard).toEqual(['loop b', 'loop a', 'complete a']);
});

// The hand moves 100 points a second from 140, so its x tells how much time has counted within the
// loop.
test('endless play survives pauses of any length, and stops and resumes in place', () => {
  const { factory, animation, skeleton, handAt, heard } = build([
    {
      name: 'a',
      duration: 10,
      bone: bone({ translateFrame: [{ duration: 10, tweenEasing: 0 }, { x: 100 }] }),
    },
  ]);
  animation.play('a', 0);
  // One step over 3600 loops tells a single loop event, not thousands, and keeps the remaining
  // 0.25 seconds: 140 + 25.
  factory.advance(3600.25);
  expect([heard.length, handAt()]).toEqual([1, [165, 0]]);
  animation.stop();
  factory.advance(0.5);
  animation.resume();
  skeleton.lockUpdate = true;
  factory.advance(0.5);
  // Neither the half second while stopped nor the one under the lock has counted.
  expect(handAt()).toEqual([165, 0]);
  skeleton.lockUpdate = false;
  factory.advance(0.25);
  // Only this quarter second is added to the earlier one, which gives 140 + 50; the lock leaves
  // nothing to catch up on.
  expect(handAt()).toEqual([190, 0]);
});

// Both ways of writing the frames must look the same: the fist for the first second while the
// colour fades, then no picture.
test.each([
  [
    'in lists of their own',
    {
      displayFrame: [{ duration: 10, value: 2 }, { value: -1 }],
      colorFrame: [{ duration: 10, tweenEasing: 0 }, { value: { aM: 0 } }],
    },
  ],
  [
    'with the colours, as in older files',
    {
      frame: [
        { duration: 10, tweenEasing: 0, displayIndex: 2 },
        { displayIndex: -1, color: { aM: 0 } },
      ],
    },
  ],
])('shows, hides and replaces the pictures of its slots: %s', (_, looks) => {
  const { factory, animation, skeleton } = build([
    { name: 'a', duration: 20, slot: [{ name: 'hand', ...looks }] },
  ]);
  const hand = skeleton.childByName('hand') as unknown as {
    picture?: Picture;
    alpha: number;
    matrix: object;
  };
  // Before anything plays, the slot shows the hand, 20 high; the fist that the animation puts
  // there is 10 high.
  expect(hand.picture!.height).toBe(20);
  animation.play('a', 1);
  factory.advance(0.5);
  expect([hand.picture!.height, hand.alpha]).toEqual([10, 0.5]);

  const sword = new Picture({ width: 50, height: 80, density: 1 });
  // Stopped, so that the frames do not interfere while the picture is replaced by hand.
  animation.stop();
  expect(skeleton.setSlotPicture('hand', sword, { scale: 0.5, anchorX: 10, anchorY: 80 })).toBe(true);
  expect(hand.picture).toBe(sword);
  // The anchor comes to lie on the hand's bone at 140, 0: 140 - 0.5 × 10 = 135 and 0 - 0.5 × 80 =
  // -40.
  expect(hand.matrix).toMatchObject({ a: 0.5, x: 135, y: -40 });
  expect(skeleton.setSlotPicture('wing', sword)).toBe(false);

  animation.resume();
  // Now at 1.1 seconds, past the key with index -1, which hides a picture set from outside too.
  factory.advance(0.6);
  expect(hand.picture).toBeUndefined();
});

test('draws its slots in the order that the animation asks for, under what others put into it', () => {
  const slot = ['a', 'b', 'c'].map(name => ({ name, parent: 'arm' }));
  // The numbers are a slot and how far it moves: slot 0 goes up by 2, so `abc` becomes `bca`.
  const frame = [{ duration: 10 }, { duration: 10, zOrder: [0, 2] }];
  const { factory, animation, skeleton } = build([{ name: 'a', duration: 20, zOrder: { frame } }], { slot });
  // A child from outside stays behind the slots in the list, and so above them, however they are
  // reordered.
  skeleton.add(new Group()).name = 'bar';
  const order = () => skeleton.children.map(({ name }) => name).join('');
  animation.play('a', 1);
  expect(order()).toBe('abcbar');
  factory.advance(1.5);
  expect(order()).toBe('bcabar');
  // Playing again starts at the first key, which has no order of its own, so the slots return to
  // that of the file.
  animation.play('a');
  expect(order()).toBe('abcbar');
});

test('is touched where its first pose stood, not at the corner of its pictures', () => {
  const { skeleton } = build([]);
  expect([skeleton.width, skeleton.height]).toEqual([10, 20]);
  skeleton.x = 200;
  skeleton.y = 500;
  stage.add(skeleton);
  let taps = 0;
  skeleton.onTap(() => taps++);
  // This is 5, 5 from the skeleton's origin: inside a box of 10 × 20 placed there, but far from
  // the hand.
  tap([205, 505]);
  expect(taps).toBe(0);
  // This is 138, -5 from the origin, close to the hand's bone at 140, 0.
  tap([338, 495]);
  expect(taps).toBe(1);
});

// The hand's picture lies along the arm, from the shoulder at 100 to 20 points beyond the wrist at 140.
const shoulder = [1, 0, 0, 1, 100, 0];
const wrist = [1, 0, 0, 1, 140, 0];
const sleeve = { type: 'mesh', name: 'hand', uvs: [0, 0, 0, 1, 1, 1], triangles: [0, 1, 2] };

// All three describe the same sleeve at rest. With the arm turned by 90° and the hand by -90°, the
// hand lies unturned at 100, 40. A mesh on that bone moves there whole, while the weighted one
// keeps its first corner at the shoulder.
test.each([
  ['follows its bone', { vertices: [-40, 0, 0, 0, 20, 0] }, [60, 40, 100, 40, 120, 40]],
  [
    'lies beside its bone',
    { transform: { x: -40 }, vertices: [0, 0, 40, 0, 60, 0] },
    [60, 40, 100, 40, 120, 40],
  ],
  [
    'bends between two bones',
    {
      vertices: [0, 0, 40, 0, 60, 0],
      slotPose: shoulder,
      // Bones by their place in the file: the hand is the first.
      bonePose: [0, ...wrist, 1, ...shoulder],
      weights: [1, 1, 1, 2, 0, 0.5, 1, 0.5, 1, 0, 1],
    },
    [100, 0, 100, 40, 120, 40],
  ],
])('a mesh %s', (_, mesh, expected) => {
  const { factory, skeleton, animation } = build(
    [
      {
        name: 'a',
        duration: 10,
        bone: [
          { name: 'arm', rotateFrame: [{ rotate: 90 }] },
          { name: 'hand', rotateFrame: [{ rotate: -90 }] },
        ],
        ffd: [
          {
            slot: 'hand',
            name: 'hand',
            frame: [
              { duration: 5, tweenEasing: 0 },
              { duration: 5, offset: 4, vertices: [0, 10] },
            ],
          },
        ],
      },
    ],
    { skin: [{ slot: [{ name: 'hand', display: [{}, { ...sleeve, ...mesh }] }] }] },
  );
  // The mesh is the second display in the skin because `build` selects index 1.
  const { net } = skeleton.childByName('hand') as Image;
  expect([...net!.corners]).toEqual([100, 0, 140, 0, 160, 0]);
  expect([skeleton.width, skeleton.height]).toEqual([60, 0]);
  animation.play('a', 1);
  expect([...net!.corners].map(Math.round)).toEqual(expected);
  // Its animation moves the last corner sideways.
  factory.advance(0.25);
  // The offset of 4 skips two corners, so 0, 10 belongs to the third. Halfway to that key it has
  // moved by 5, from 40 to 45.
  expect([...net!.corners].slice(4).map(Math.round)).toEqual([120, 45]);
});

// An arm of 40 and a hand of 30 points; the finger is at its end.
test.each([
  ['bends to one side', {}, {}, [150, 0], [132, -24], [150, 0]],
  ['bends to the other', { bendPositive: false }, {}, [150, 0], [132, 24], [150, 0]],
  ['bends in a mirrored figure too', {}, { scY: -1 }, [150, 0], [132, 24], [150, 0]],
  ['goes as far as it can', {}, {}, [100, 200], [100, 40], [100, 70]],
  ['goes half the way', { weight: 0.5 }, {}, [100, 200], [128, 28], [149, 49]],
  ['turns alone', { chain: 0 }, {}, [140, 200], [140, 0], [140, 30]],
])('a hand that follows a target %s', (_, reach, figure, [x, y], hand, finger) => {
  // Nothing is played, so the reach has to act on the resting pose. In the first case the sides
  // are 40, 30 and 50, a right angle at the hand: the arm turns by -36.87°, which puts the hand at
  // 100 + 32, -24 and the finger on the target.
  const { skeleton, handAt } = build([], {
    bone: [
      { name: 'figure', transform: figure },
      { name: 'target', transform: { x, y } },
      { name: 'arm', parent: 'figure', transform: { x: 100 } },
      { name: 'hand', parent: 'arm', length: 30, transform: { x: 40 } },
      { name: 'finger', parent: 'hand', transform: { x: 30 } },
    ],
    ik: [{ name: 'reach', bone: 'hand', target: 'target', chain: 1, ...reach }],
  });
  const end = skeleton.bonePosition('finger')!;
  expect([handAt(), [end.x, end.y].map(Math.round)]).toEqual([hand, finger]);
});

test('what cannot be read is refused, and what does not exist is not built', () => {
  const { factory } = build([]);
  expect(() => factory.parseSkeleton(new Uint8Array([1]), 'x')).toThrow('x: binary');
  expect(() => factory.parseSkeleton({}, 'x')).toThrow('no skeleton');
  expect(() => factory.parseAtlas({}, new Picture({ width: 1, height: 1, density: 1 }), 'x')).toThrow(
    'x is no atlas',
  );
  // A refused file leaves nothing under its key, and a known file without the wanted armature
  // gives undefined instead of throwing.
  expect([factory.has('x'), factory.build('x'), factory.build('leg', 'arm')]).toEqual([
    false,
    undefined,
    undefined,
  ]);
});
