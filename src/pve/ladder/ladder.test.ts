import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { startShell } from '../../app/testing.ts';
import { serverTime } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { HeroChallengeModel } from '../../data/enums/pve.ts';
import { HeroVO } from '../../data/vo/gear.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import type { List } from '../../engine/ui/List.ts';
import type { heroChallenge } from '../../gen/messages.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroChallenge2BuffSelectPanel } from './HeroChallenge2BuffSelectPanel.ts';
import type { HeroChallenge2MainView } from './HeroChallenge2MainView.ts';
import { HeroChallenge2Mediator } from './HeroChallenge2Mediator.ts';
import { HeroChallenge2Py } from './HeroChallenge2Py.ts';

loadGenerated();

const { N, SV } = HeroChallenge2Mediator;
const STAGE = 201;
const OFFERS = 'HeroChallenge2BuffSelectSkin';
let ladder: HeroChallenge2Py;
const send = vi.fn();
const toast = vi.fn();

beforeEach(() => {
  startShell();
  const team = ['a', 'b', 'c', 'd'].map(uuid => Object.assign(new HeroVO(), { uuid, code: 105, level: 1 }));
  GameMVC.heroPy = {
    allHeroByUuid: new Map(team.map(hero => [hero.uuid, hero])),
    heroUuid22Pos: new Map(team.map(({ uuid }, index) => [uuid, index + 1])),
    heroAt: (slot: number) => team[slot - 1],
  } as never;
  for (const store of ['petPy', 'heroThingPy', 'magicalArtifactPy', 'guajiPy', 'dungeonPy'] as const)
    GameMVC[store] = {} as never;
  GameMVC.playerPy = { playerInfoVO: { level: 30 } } as never;
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send.mockReset().mockResolvedValue(undefined));
  Object.assign(Config.pack, {
    t_const: {},
    t_hero: { 105: { code: 105, name: '', race: 1 } },
    t_hero_challenge_stage: {
      [STAGE]: { code: STAGE, num: 1, model: HeroChallengeModel.ThreeVsThree, rewards: '[]' },
    },
    t_hero_challenge_buff: { 7: { id: 7, attrType: 1, value: 50 }, 8: { id: 8, attrType: 2, value: 100 } },
  });
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  GameMVC.shopPy = { GetShopInfo: vi.fn() } as never;
  ladder = GameMVC.heroChallenge2Py = new HeroChallenge2Py();
  facade().registerMediator(new HeroChallenge2Mediator());
});

const info = (more: Partial<heroChallenge.SHeroChallengeInfo> = {}): heroChallenge.SHeroChallengeInfo => ({
  code: STAGE,
  creeps: [105],
  heros: [],
  waitSelect: [],
  ...more,
});

function open(): HeroChallenge2MainView | undefined {
  facade().showSubView(N, 'MAIN');
  advance(1000);
  return facade().retrieveMediator<HeroChallenge2Mediator>(N)!.getSubView<HeroChallenge2MainView>(SV.MAIN);
}

const chosen = () => ladder.challengeInfo.heros.map(({ uuid, battlePos }) => `${uuid}${battlePos}`);

test('as many heroes of the main team fight as the mode says', () => {
  ladder.updateInfo(info({ heros: [{ uuid: 'left', battlePos: 1 }] }));
  const view = open()!;
  expect([chosen(), view.btn_battle.enabled]).toEqual([[], false]);
  const places = [0, 1, 2, 3].map(index => view.gp_formation.childAt(index)!);
  for (const place of places) tap(place);
  expect([chosen(), view.blb_maxNum.text]).toEqual([['a1', 'b2', 'c3'], '3/3']);
  // The free place is taken by the next.
  tap(places[0]!);
  tap(places[3]!);
  expect([chosen(), view.btn_battle.enabled]).toEqual([['b2', 'c3', 'd1'], true]);
  view.hide();
  advance(1000);
});

test('advantages are chosen before the ladder goes on, one after the other', async () => {
  ladder.updateInfo(info({ waitSelect: [8, 7] }));
  open();
  const offers = () => ComponentUtils.getComponentByName(`${OFFERS}#list_buffs`) as List | undefined;
  send
    .mockResolvedValueOnce({ info: info({ waitSelect: [7] }) })
    .mockResolvedValue({ info: info({ buffs: '{"1":50}' }) });
  for (const place of [1, 0]) {
    await settle(500);
    tap(offers()!.childAt(place)!);
    await settle(500);
  }
  expect(send.mock.calls.map(([, name, body]) => [name, body])).toEqual([
    ['SelectBuff', { index: 2 }],
    ['SelectBuff', { index: 1 }],
  ]);
  expect([offers(), ladder.challengeInfo.buffs]).toEqual([undefined, '{"1":50}']);
});

test.each([
  ['not open yet', undefined, '暂未开启', 0],
  ['finished', info({ clear: true }), '本周挑战已全部通关', 1],
])('nothing to see while the ladder is %s', (_case, record, message, saved) => {
  ladder.updateInfo(record);
  open();
  expect(toast.mock.calls).toEqual([[message]]);
  expect(send).toHaveBeenCalledTimes(saved);
});

test.each([
  [1, false],
  [3, true],
])('the ladder begins some days after the server: after %i it has %s', async (days, hasBegun) => {
  const serverOpenDt = serverTime() - days * 86_400;
  await playGame(undefined, body => ('serverOpenDt' in body ? { ...body, serverOpenDt } : body));
  expect(Boolean(GameMVC.heroChallenge2Py.challengeInfo.code)).toBe(hasBegun);
});

test('an advantage that nobody has chosen yet is offered once when the player comes back', async () => {
  const game = await playGame(player => (player.level = 60));
  const { challengeInfo } = GameMVC.heroChallenge2Py;
  game.push('heroChallenge.HeroChallengeInfoP', { info: { ...challengeInfo, waitSelect: [1, 2, 3] } });
  const choices = () =>
    layers.panelLayer.children.filter(panel => panel instanceof HeroChallenge2BuffSelectPanel).length;
  const seen: number[] = [];
  // A battle may lead away, too: a ranked match has found an opponent.
  for (const place of [MODULE.HeroChallenge, 'CITY', MODULE.HeroChallenge]) {
    MainJumpConfig.jumpTo(place);
    await settle(2000);
    seen.push(choices());
  }
  expect(seen).toEqual([1, 0, 1]);
});
