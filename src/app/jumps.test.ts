import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from './AppFacade.ts';
import { BaseMediator } from './BaseMediator.ts';
import { BaseFull } from './BaseFull.ts';
import { CN } from './CN.ts';
import { history } from './history.ts';
import { MainJumpConfig, ModuleStyle } from './MainJumpConfig.ts';
import { startShell } from './testing.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { Utils } from './Utils.ts';

const sent: string[] = [];
const opened: string[] = [];

class Watcher extends BaseMediator {
  static readonly N = 'HeroMediator';
  static readonly SV = { GACHA: 2, FORMATION: 3, STARDOOR: 4, HERO_REPLACEMENT: 5 };
  override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => sent.push('close all'),
    [CN.CHANGE_STYLE]: (style: number) => sent.push(`style ${style}`),
  };
  protected override initSubView(): void {
    for (const id of [2, 3, 4, 5]) this.addSubView(id, BaseFull);
  }
}
const mediator = new Watcher(Watcher.N);
facade().registerMediator(mediator);

/** A destination whose screen opens at once. */
const open = (name: string) => (param?: unknown) => {
  opened.push(param === undefined ? name : `${name} ${param}`);
  history.confirmPush();
};

MainJumpConfig.registerViews(MODULE.Hero, Watcher, 'GACHA', 'FORMATION', 'STARDOOR', 'HERO_REPLACEMENT');
MainJumpConfig.register({
  CITY: { clickFunc: open('CITY'), moduleStyle: ModuleStyle.CITY },
  GUAJI: { clickFunc: open('GUAJI'), moduleStyle: ModuleStyle.GUAJI },
  CHESS: { clickFunc: open('CHESS'), moduleStyle: ModuleStyle.ZZQ, isOpen: () => false },
  1801: { clickFunc: open('pet') },
  100000: { clickFunc: open('activity') },
});

beforeEach(() => {
  startShell();
  sent.length = opened.length = 0;
  vi.restoreAllMocks();
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockImplementation(id => ({ id, allow: id !== '1702' }));
});

test('back leads to the screen before, and to the map when there is none', () => {
  for (const key of ['CITY', 1801]) MainJumpConfig.jumpTo(key);
  expect([opened, sent]).toEqual([
    ['CITY', 'pet'],
    ['style 65535', 'close all'],
  ]);
  expect(MainJumpConfig.jumpTo('1801')).toBe(false);
  MainJumpConfig.jumpTo();
  MainJumpConfig.jumpTo();
  expect([opened.slice(2), history.lastEvents]).toEqual([['CITY', 'GUAJI'], ['GUAJI']]);
  for (let i = 0; i < 9; i++) MainJumpConfig.jumpTo(i % 2 ? 'CITY' : 1801);
  expect(history.lastEvents.length).toBe(8);
});

test('back closes what it leaves, and passes by what has ended; what ends elsewhere moves nobody', () => {
  const shown = () => [3, 4, 5].filter(id => mediator.getSubView(id)?.stage);
  for (const key of ['CITY', 1703, 1704, 1705]) MainJumpConfig.jumpTo(key);
  expect(shown()).toEqual([3, 4, 5]);
  MainJumpConfig.jumpTo();
  expect([shown(), history.lastEvents]).toEqual([
    [3, 4],
    ['CITY', '1703', '1704'],
  ]);
  MainJumpConfig.jumpTo(1705);
  expect(mediator.getSubView(4)!.leave()).toBe(false);
  expect([shown(), history.lastEvents]).toEqual([
    [3, 5],
    ['CITY', '1703', '1705'],
  ]);
  vi.mocked(Utils.UnlockMgr.checkPass).mockImplementation(id => ({ id, allow: id !== '1703' }));
  expect(mediator.getSubView(5)!.leave()).toBe(true);
  expect([shown(), history.lastEvents]).toEqual([[], ['CITY']]);
});

test('back from a main screen, the one before comes back below what lay over it', () => {
  for (const key of ['CITY', 1801, 'GUAJI']) MainJumpConfig.jumpTo(key);
  opened.length = 0;
  MainJumpConfig.jumpTo();
  expect([opened, history.lastEvents]).toEqual([
    ['CITY', 'pet'],
    ['CITY', '1801'],
  ]);
});

test('a refused jump changes nothing', () => {
  const told = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(() => {});
  const refused: [key: string | number, text?: string][] = [
    ['CHESS'],
    [1702],
    // Not built yet: no screen, no mediator, no entry; chat links may name anything.
    [1713, '敬请期待'],
    [201, '敬请期待'],
    ['constructor', '敬请期待'],
  ];
  for (const [key, text] of refused) {
    told.mockClear();
    expect([key, MainJumpConfig.jumpTo(key), told.mock.calls[0]?.[0]]).toEqual([key, false, text]);
  }
  expect([opened, sent, history.lastEvent, history.lastEvents]).toEqual([[], [], '', []]);
});

test('a destination that the server refuses is no step of the way', async () => {
  MainJumpConfig.register({ SHOP: { clickFunc: () => Promise.resolve() } });
  for (const key of ['GUAJI', 'CITY', 'SHOP']) MainJumpConfig.jumpTo(key);
  expect(history.lastEvent).toBe('SHOP');
  // Back before it has opened.
  MainJumpConfig.jumpTo();
  expect(history.lastEvents).toEqual(['GUAJI', 'CITY']);
  MainJumpConfig.jumpTo('SHOP');
  await Promise.resolve();
  await Promise.resolve();
  expect([history.lastEvent, history.lastEvents]).toEqual(['', ['GUAJI', 'CITY']]);
});

test('of two taps the first, which leads nowhere any more, leaves the step to the second', async () => {
  const answers = [Promise.resolve(), new Promise(() => {})];
  MainJumpConfig.register({ SHOP: { clickFunc: () => answers.shift() } });
  for (const _tap of [1, 2]) MainJumpConfig.jumpTo('SHOP');
  await new Promise(resolve => setImmediate(resolve));
  expect(history.lastEvent).toBe('SHOP');
});

test('activities open by 100,000 and their code', () => {
  expect(MainJumpConfig.jumpTo(100_128)).toBe(true);
  expect(opened).toEqual(['activity 100128']);
});
