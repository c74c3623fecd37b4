/*
 * Checks component paths, global taps and shaking on a stage that is set up anew before each test.
 * The skins are loaded once and shared; the tap handlers live in a module-wide map, so a test
 * removes its own.
 */
import { beforeEach, expect, test } from 'vitest';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { theme } from '../engine/skin/theme.ts';
import { advance, tap } from '../engine/testing.ts';
import { Button } from '../engine/ui/Button.ts';
import { Component } from '../engine/ui/Component.ts';
import { BaseFull } from './BaseFull.ts';
import { layers } from './layers.ts';
import { startShell } from './testing.ts';
import { ComponentUtils, ShakeUtils, TouchUtils } from './touch.ts';

// The last group and its children have no id, so a path can reach them by child index only.
theme.load({
  skins: {
    PathsSkin: {
      children: [
        { type: 'Button', id: 'btn_ok', values: { width: 80, height: 40 } },
        { type: 'Group', id: 'list_items', values: { y: 100 } },
        { type: 'Group', children: [{ type: 'Group' }, { type: 'Image' }] },
      ],
    },
    RowSkin: { children: [{ type: 'Button', id: 'btn', values: { width: 80, height: 40 } }] },
  },
});

beforeEach(() => startShell());

test("the tutorial's paths lead to a component and back", () => {
  const view = Object.assign(new BaseFull(), { skinName: 'PathsSkin' }) as any;
  layers.mainLayer.add(view);
  const rows = Array.from({ length: 3 }, () =>
    view.list_items.add(Object.assign(new Component(), { skinName: 'RowSkin' })),
  );
  const nameless = view.childAt(2).childAt(1);
  for (const [component, path] of [
    [view.btn_ok, 'PathsSkin#btn_ok'],
    [rows[2], 'PathsSkin#list_items#2'],
    [rows[2].btn, 'PathsSkin#list_items#2#btn'],
    [nameless, 'PathsSkin#2#1'],
  ]) {
    expect(ComponentUtils.getNameOfComponent(component)).toBe(path);
    expect(ComponentUtils.getComponentByName(path)).toBe(component);
  }
  // The view has no `btn` itself, so the search goes down level by level and meets the first row's
  // button before the others.
  expect(ComponentUtils.getComponentByName('PathsSkin#btn')).toBe(rows[0].btn);
  for (const path of ['OtherSkin#btn_ok', 'PathsSkin#list_items#9', 'PathsSkin#btn_no#btn'])
    expect(ComponentUtils.getComponentByName(path)).toBeUndefined();
  expect(ComponentUtils.getNameOfComponent(layers.mainLayer)).toBe('');
});

test('a handler that another takes away in the same tap is passed over', () => {
  const heard: string[] = [];
  // The tap walks over a copy of the handlers, so the second is still in it; it is skipped because
  // the map no longer holds it.
  TouchUtils.addGlobalTouch(() => (heard.push('first'), TouchUtils.removeGlobalTouch('second')), 'first');
  TouchUtils.addGlobalTouch(() => heard.push('second'), 'second');
  const button = layers.mainLayer.add(Object.assign(new Button(), { width: 50, height: 50 }));
  tap(button);
  expect(heard).toEqual(['first']);
  TouchUtils.removeGlobalTouch('first');
  button.removeSelf();
});

test('a shaken object comes to rest where it stood, also when a stronger shake takes over', () => {
  const target = stage.add(Object.assign(new Group(), { x: 100, y: 50 }));
  const places = new Set<number>();
  ShakeUtils.shakeObj(target, 0.2, 60, 30);
  // The shake makes 12 ticks in 0.2 seconds; five steps of 17 ms are 85 ms, so it is still under
  // way here.
  for (let i = 0; i < 5; i++) {
    advance(17);
    places.add(target.x);
    expect(Math.abs(target.x - 100)).toBeLessThanOrEqual(30);
  }
  expect(places.size).toBeGreaterThan(1);
  // The running shake is stopped first and puts the target back. Without that, the new one would
  // take a shifted place for the place of rest.
  ShakeUtils.shakeObj(target, 0.2, 60, 60);
  advance(1000);
  expect([target.x, target.y]).toEqual([100, 50]);
});
