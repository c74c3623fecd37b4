import { beforeEach, expect, test, vi } from 'vitest';
import { onError } from '../engine/clock.ts';
import { Group } from '../engine/display/Group.ts';
import { advance, tap } from '../engine/testing.ts';
import { BasePanel } from './BaseFull.ts';
import { layers, scenes } from './layers.ts';
import { PopUpManager } from './PopUpManager.ts';
import { startShell } from './testing.ts';
import { POP_ACTION_SPEED } from './UIActionManager.ts';

class Panel extends BasePanel {
  constructor(name: string, closing = 0) {
    super();
    this.name = name;
    this._removeActionType = closing;
    this.add(Object.assign(new Group(), { width: 200, height: 200, horizontalCenter: 0, verticalCenter: 0 }));
  }
}

beforeEach(() => startShell());

/** The layer from the bottom to the top; the mask with its opacity if it can be seen. */
const layer = () =>
  layers.panelLayer.children
    .filter(child => child.visible)
    .map(child => child.name || `mask${child.alpha}`)
    .join(' ');
const besidePanel = [20, 20] as const;

test('one mask lies under the top panel that wants it, and closes that panel when it is tapped', () => {
  const closed = vi.fn();
  const [dark, light, firm] = [new Panel('dark'), new Panel('light'), new Panel('firm')];
  PopUpManager.addPopUp({ obj: dark, closeCB: closed });
  expect(dark.enabled).toBe(false);
  tap(besidePanel);
  advance(600);
  expect([layer(), dark.enabled]).toEqual(['mask1 dark', true]);
  PopUpManager.addPopUp({ obj: light, dark: false });
  advance(600);
  expect(layer()).toBe('dark light');
  PopUpManager.removePopUp(light);
  advance(600);
  expect(layer()).toBe('mask1 dark');
  PopUpManager.addPopUp({ obj: firm, clickDarkClose: false });
  advance(600);
  tap(besidePanel);
  advance(600);
  expect(layer()).toBe('dark mask1 firm');
  PopUpManager.removePopUp(firm);
  expect(closed).not.toHaveBeenCalled();
  dark.opperationParams = 'chosen';
  tap(besidePanel);
  advance(600);
  expect([layer(), closed.mock.calls]).toEqual(['', [['chosen']]]);
});

test('a double tap that closes a panel does nothing to what lies below', () => {
  const [below, panel] = [vi.fn(), new Panel('panel')];
  layers.mainLayer.add(new Group()).onTap(below);
  Object.assign(layers.mainLayer.children[0]!, { width: 720, height: 1280, touchEnabled: true });
  panel.onTap(() => PopUpManager.removePopUp(panel));
  PopUpManager.addPopUp({ obj: panel });
  advance(600);
  const tapped = [0, 150, 300].map(wait => {
    advance(wait);
    tap([360, 640]);
    return below.mock.calls.length;
  });
  expect(tapped).toEqual([0, 0, 1]);
});

test('scenes stand still only while a mask covers them', () => {
  const panels = [new Panel('first'), new Panel('second')] as const;
  for (const obj of panels) PopUpManager.addPopUp({ obj });
  const seen = [scenes.still];
  for (const obj of panels) {
    advance(600);
    seen.push(scenes.still);
    PopUpManager.removePopUp(obj);
  }
  expect([...seen, scenes.still]).toEqual([false, true, true, false]);
});

test('what waits opens one after the other, when nothing else is open, and whatever a callback does', () => {
  const logged = vi.fn();
  onError(logged);
  const [first, second, third] = ['first', 'second', 'third'].map(name => new Panel(name)) as [
    Panel,
    Panel,
    Panel,
  ];
  const battle = layers.panelLayer.add(new Panel('battle'));
  for (const obj of [first, second, third])
    PopUpManager.addPopUpQueue({
      obj,
      dark: obj !== second,
      closeCB: () => {
        throw new Error('faulty');
      },
    });
  advance(2000);
  expect(layer()).toBe('battle');
  battle.removeSelf();
  for (const [panel, expected] of [
    [first, 'mask1 first'],
    [second, 'second'],
    [third, 'mask1 third'],
  ] as const) {
    advance(1500);
    expect(layer()).toBe(expected);
    PopUpManager.removePopUp(panel);
  }
  advance(600);
  expect(layer()).toBe('');
  PopUpManager.addPopUpQueue({ obj: new Panel('at once') });
  expect(layer()).toContain('at once');
  expect(logged).toHaveBeenCalledTimes(3);
});

test('a panel closed while it opens goes, and a panel that closes answers no more', () => {
  const panel = new Panel('sliding', 4);
  PopUpManager.addPopUp({ obj: panel, effectType: 3 });
  advance(200);
  PopUpManager.removePopUp(panel);
  advance(100);
  expect([panel.enabled, panel.parent]).toEqual([false, layers.panelLayer]);
  advance(600);
  expect(layer()).toBe('');
  PopUpManager.addPopUp({ obj: panel, effectType: 3 });
  advance(600);
  expect([panel.x, panel.width, panel.enabled]).toEqual([0, 720, true]);
  PopUpManager.removePopUp(panel);
  advance(600);
});

test('a second tap on what led from one panel to the next leaves that one open', () => {
  const [asking, telling] = [new Panel('asking'), new Panel('telling')];
  PopUpManager.addPopUp({ obj: asking });
  advance(600);
  PopUpManager.addPopUp({ obj: telling });
  PopUpManager.removePopUp(asking);
  tap(besidePanel);
  advance(600);
  expect(layer()).toBe('mask1 telling');
  tap(besidePanel);
  advance(600);
  expect(layer()).toBe('');
});

test('of panels that open one right after the other, none is closed by a tap before it stands', () => {
  for (const name of ['first', 'second']) {
    PopUpManager.addPopUp({ obj: new Panel(name) });
    advance(POP_ACTION_SPEED * 0.6);
  }
  tap(besidePanel);
  advance(600);
  expect(layer()).toBe('first mask1 second');
});

test('a panel with nothing to show closes itself while it is made, and whoever waits for it hears of that', () => {
  const closed = vi.fn();
  class Empty extends Panel {
    protected override childrenCreated(): void {
      super.childrenCreated();
      this.hide();
    }
  }
  for (const closing of [0, 1]) PopUpManager.addPopUp({ obj: new Empty('empty', closing), closeCB: closed });
  advance(1000);
  expect([layer(), closed.mock.calls.length]).toEqual(['', 2]);
});
