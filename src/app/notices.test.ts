import { beforeEach, expect, test, vi } from 'vitest';
import { EEntityType } from '../data/enums/economy.ts';
import { onError } from '../engine/clock.ts';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance } from '../engine/testing.ts';
import { NoticeManager } from './NoticeManager.ts';
import { NT } from './NT.ts';
import { startShell } from './testing.ts';
import { Utils } from './Utils.ts';

const { updateNotice, isNoticeShow } = NoticeManager;
const ids = { hall: 0, city: 0, mail: 0, gift: 0, shop: 0 };
const lit = new Set<string>();

beforeEach(() => {
  startShell();
  lit.clear();
  for (const name of ['hall', 'city', 'mail', 'gift', 'shop'] as const) ids[name] = NT.getId();
  NoticeManager.setChildType(ids.hall, [ids.mail, ids.gift]);
  NoticeManager.setChildType(ids.city, [ids.mail, ids.shop]);
  for (const name of ['mail', 'gift', 'shop'] as const)
    NoticeManager.registerCB(ids[name], () => lit.has(name));
});

const shown = () =>
  Object.entries(ids)
    .filter(([, id]) => isNoticeShow(id))
    .map(([name]) => name)
    .join(' ');

test('a lit dot lights all above it; they go dark with the last one below them', () => {
  const steps: [change: () => void, expected: string][] = [
    [() => lit.add('mail').add('gift'), 'hall city mail gift'],
    [() => lit.delete('mail'), 'hall gift'],
    [() => lit.delete('gift'), ''],
    [() => lit.add('shop'), 'city shop'],
  ];
  for (const [change, expected] of steps) {
    change();
    updateNotice([ids.hall, ids.city]);
    expect(shown()).toBe(expected);
  }
  // While its module is closed a dot keeps its state.
  const open = vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ id: 7, allow: false });
  NoticeManager.registerCB(ids.gift, () => true, undefined, 7);
  updateNotice(ids.gift);
  expect(shown()).toBe('city shop');
  open.mockReturnValue({ id: 7, allow: true });
  updateNotice(ids.gift);
  expect(shown()).toBe('hall city gift shop');
  open.mockRestore();
  // Channels under review show none.
  Utils.agentConfig.isChecking!.closeNotice = true;
  updateNotice([ids.gift, ids.shop]);
  expect(shown()).toBe('');
});

test('a faulty rule is logged and stops neither its screen nor the other dots', () => {
  const logged = vi.fn();
  onError(logged);
  NoticeManager.registerCB(ids.mail, () => {
    throw new Error('faulty');
  });
  lit.add('gift');
  updateNotice(ids.hall);
  expect([shown(), logged.mock.calls.length]).toEqual(['hall gift', 1]);
});

test('the one badge of a dot moves to the newest screen, and only that one takes it away', () => {
  const screens = [1, 2].map(() => {
    const view = stage.add(Object.assign(new Group(), { width: 720, height: 1280 }));
    const button = view.add(Object.assign(new Group(), { width: 100, height: 100, right: 20, top: 40 }));
    return { view, button, registerNotices: [] as number[] };
  }) as [any, any];
  const [old, newest] = screens;
  lit.add('mail');
  updateNotice(ids.mail);
  for (const screen of screens) NoticeManager.addNoticeListener(ids.mail, screen.button, screen);
  expect([old.view.numChildren, newest.view.numChildren]).toEqual([1, 2]);
  const badge = newest.view.childAt(1);
  expect([badge.x, badge.y, badge.visible]).toEqual([600, 40, true]);
  NoticeManager.removeNoticeListener(ids.mail, old);
  expect(newest.view.numChildren).toBe(2);
  NoticeManager.removeNoticeListener(ids.mail, newest);
  expect(newest.view.numChildren).toBe(1);
});

test('a dot at a share of the width stays there when its group is filled later', () => {
  const bar = stage.add(new Group());
  const content = bar.add(new Group());
  lit.add('mail');
  updateNotice(ids.mail);
  const place = { percentX: 0.5, percentY: 0 };
  NoticeManager.addNoticeListener(ids.mail, content, { registerNotices: [] } as never, place);
  content.width = 300;
  advance(20);
  expect(bar.childAt(1)!.x).toBe(150);
});

test('changes of the backpack are looked at once a second, and a faulty dot stops no other one', () => {
  const logged = vi.fn();
  onError(logged);
  const good = vi.fn();
  const [first, second] = [NT.getId(), NT.getId()];
  NoticeManager.registerCB(first, () => {
    throw new Error('faulty');
  });
  NoticeManager.registerCB(second, good);
  NoticeManager.followAmounts([first, second]);
  for (const codes of [[901], [902]]) NoticeManager.localResUpdate({ [EEntityType.EEntityTypeItem]: codes });
  NoticeManager.intervalUpdate(400);
  expect(good).not.toHaveBeenCalled();
  NoticeManager.intervalUpdate(600);
  NoticeManager.intervalUpdate(1000);
  expect([good.mock.calls.length, logged.mock.calls.length]).toEqual([1, 1]);
});
