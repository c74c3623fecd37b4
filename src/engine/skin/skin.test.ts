/*
 * Checks how a skin's values, children and states reach a component, and what happens when the
 * skin or state changes. Every test starts with a new stage and two button skins that differ in
 * width and text colour, so either number tells which skin is in force.
 */
import { beforeEach, expect, test } from 'vitest';
import '../kit.ts';
import { stage } from '../display/Stage.ts';
import { startStage, tap, texts } from '../testing.ts';
import { Button } from '../ui/Button.ts';
import { Component } from '../ui/Component.ts';
import { theme, type SkinFile } from './theme.ts';

/**
 * The colour 1 for `disabled` differs from both skins' own colours, 7 and 9, so it can only come
 * from the state.
 */
const button = (width: number, color: number): SkinFile => ({
  values: { width, height: 60 },
  children: [
    {
      type: 'Label',
      id: 'labelDisplay',
      values: { textColor: color },
      states: { disabled: { textColor: 1 }, down: { alpha: 0.5 } },
    },
  ],
});

beforeEach(() => {
  startStage();
  theme.load({ skins: { SmallSkin: button(100, 7), LargeSkin: button(300, 9) } });
});

const shown = (skinName: string, more: Partial<Button> = {}) =>
  stage.add(Object.assign(new Button(), { skinName, label: '领取' }, more));

test('a state changes what it names, and leaving it restores that', () => {
  const one = shown('SmallSkin');
  one.enabled = false;
  expect(one.labelDisplay!.textColor).toBe(1);
  one.enabled = true;
  expect(one.labelDisplay!.textColor).toBe(7);
});

test('another skin takes over text and state, and brings its own size', () => {
  const one = shown('SmallSkin', { enabled: false });
  // The button is still disabled here, so the new label must get the old text and the state's
  // colour, not its plain 9.
  one.skinName = 'LargeSkin';
  stage.validateNow();
  expect(texts(one)).toEqual(['领取']);
  expect(one.labelDisplay!.textColor).toBe(1);
  expect(one.width).toBe(300);
  let taps = 0;
  one.onTap(() => taps++);
  one.enabled = true;
  tap(one);
  expect(taps).toBe(1);
});

// Both skins bring a width, 100 and 300, and neither may replace the 222.
test('a size given from outside outlives every skin', () => {
  const one = shown('SmallSkin', { width: 222 });
  one.skinName = 'LargeSkin';
  stage.validateNow();
  expect(one.width).toBe(222);
});

test.each([
  [null, 'no skins'],
  [{ skins: null }, 'no skins'],
  [{ skins: {} }, 'no skin BrokenSkin'],
  [{ skins: { BrokenSkin: { children: [{ type: 'Lable' }] } } }, '"Lable"'],
  [{ skins: { BrokenSkin: { values: { layout: { layout: 'vertcal' } } } } }, '"vertcal"'],
])('a broken theme says what is wrong: %j', (file, message) => {
  // Loading and building share one closure, since an error may come from either step.
  expect(() => {
    theme.load(file as never);
    stage.add(Object.assign(new Component(), { skinName: 'BrokenSkin' }));
  }).toThrow(message);
});
