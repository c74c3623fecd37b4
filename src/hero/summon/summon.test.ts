import { expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { Group } from '../../engine/display/Group.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { replies, startHeroes } from '../testing.ts';
import type { HeroGachaResultView } from './HeroGachaResultView.ts';
import type { HeroGachaView } from './HeroGachaView.ts';

loadGenerated();

const SCROLL = 30000001;
/** Pays for the better summons of the sample world. */
const SUMMON_SCROLL = 30000007;
const entry = (code: number, type: number, times: number, moneyCosts = '[]') => ({
  code,
  type,
  subType: 0,
  times,
  itemCosts: `[[3,${SCROLL},${times}]]`,
  moneyCosts,
});

function open() {
  const heroPy = startHeroes();
  GameMVC.taskPy = { getBraveTask: () => undefined } as never;
  Config.pack.t_gashapon_entry = {
    1: entry(1, 1, 1),
    2: entry(2, 1, 10),
    4: entry(4, 2, 1, '[[1,2,250]]'),
    5: entry(5, 2, 10, '[[1,2,900]]'),
  } as never;
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'preload').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((name, done) => {
    if (name.startsWith('common_chouka_'))
      done(Object.assign(new Group(), { name, animation: { play() {} } }) as never);
  });
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  facade().removeMediator(HeroMediator.N);
  facade().registerMediator((GameMVC.heroMed = new HeroMediator()));
  const asked = () =>
    vi
      .mocked(Utils.Socket.send)
      .mock.calls.filter(([, name]) => name === 'MakeGashapon')
      .map(([, , body]) => (body as { entryCode: number }).entryCode);
  const { money } = GameMVC.backpackPy as unknown as { money: Record<number, number> };
  GameMVC.heroMed.showSubView(HeroMediator.SV.GACHA);
  advance(1000);
  const view = GameMVC.heroMed.getSubView<HeroGachaView>(HeroMediator.SV.GACHA)!;
  return { heroPy, toast, asked, money, view };
}

test.each([
  // type, times, scrolls, money, free summons: entry sent, toast, question
  { pool: 'low', times: 1, scrolls: 1, money: 0, free: 0, sent: [1] },
  { pool: 'low', times: 1, scrolls: 0, money: 999, free: 0, toast: '您的低级币不足' },
  { pool: 'low', times: 1, scrolls: 0, money: 0, free: 1, sent: [1] },
  { pool: 'low', times: 10, scrolls: 9, money: 0, free: 9, toast: '您的低级币不足' },
  { pool: 'high', times: 10, scrolls: 10, money: 999, free: 0, sent: [5] },
  { pool: 'high', times: 1, scrolls: 0, money: 249, free: 0, toast: '您的钻石不足' },
  { pool: 'high', times: 1, scrolls: 0, money: 250, free: 0, asks: true },
] as const)('$pool ×$times with $scrolls scrolls, $money diamonds, $free free', async row => {
  const { heroPy, toast, asked, money, view } = open();
  const question = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  Object.assign(money, { [SCROLL]: row.scrolls, 2: row.money });
  const type = row.pool === 'low' ? 1 : 2;
  heroPy.summons.updateGashaInfo({ type, freeTimes: row.free, timesTargeted: [] });
  tap(view[`btn_gacha_${row.times}_${row.pool}`]);
  await settle();
  expect(asked()).toEqual('sent' in row ? row.sent : []);
  expect(toast.mock.calls.map(([text]) => text)).toEqual('toast' in row ? [row.toast] : []);
  expect(question.mock.calls.some(([, id]) => id === 'TIPS_DIALOG')).toBe('asks' in row);
});

test('one summon at a time, until the last reward is shown; a refusal frees the button', async () => {
  const { heroPy, asked, view } = open();
  tap(view.btn_gacha_1_low);
  await settle();
  expect([asked(), heroPy.summons.canMakeGasha]).toEqual([[1], true]);

  const rewardShow = [104, 105, 204].map(code => ({ type: 4, code, num: 1 }));
  replies.MakeGashapon = { rewardShow, info: { type: 1, freeTimes: 0, timesTargeted: [] } };
  tap(view.btn_gacha_10_low);
  tap(view.btn_gacha_10_low);
  await settle();
  tap(view.btn_gacha_1_low);
  expect(asked()).toEqual([1, 2]);

  const result = GameMVC.heroMed.getSubView<HeroGachaResultView>(HeroMediator.SV.GACHA_RESULT)!;
  const pass = async (ms: number) => {
    for (let time = 0; time < ms; time += 100) {
      advance(100);
      await settle();
    }
  };
  await pass(1500);
  // The hero of five stars has a card of its own first.
  expect([result.gp_result.numChildren, result.gp_cardEffect.visible]).toEqual([1, true]);
  const lights = () => result.gp_effect.children.map(({ name }) => name);
  expect(lights()).toEqual(['common_chouka_1']);
  await pass(9000);
  expect([result.gp_result.numChildren, result.gp_component.visible, lights()]).toEqual([3, true, []]);
  expect(heroPy.summons.canMakeGasha).toBe(true);

  // Closed in the middle, it must not keep the next summon from starting.
  tap(result.btn_gacha_10);
  await settle();
  expect(heroPy.summons.canMakeGasha).toBe(false);
  result.hide();
  await pass(2000);
  expect(heroPy.summons.canMakeGasha).toBe(true);
});

test('the next summon names its price by what the player has, also if that has just come', async () => {
  const game = await playGame(player => {
    player.items.delete(SUMMON_SCROLL);
    player.money.fill(3000);
  });
  const rewards = [{ type: 3, code: SCROLL, num: 5 }];
  const result = await game.open('HeroMediator', 'GACHA_RESULT', {
    type: GashaponType.High,
    subType: 0,
    isGacha: false,
    rewards,
  });
  await settle(3000);
  const price = () => texts(result.icon_cost_10);
  expect(price()).toEqual(['2200']);
  game.push('playerInfo.PushRechargeP', { clientReward: game.player.earn([[3, SUMMON_SCROLL, 10]]) });
  await settle();
  expect(price()).toEqual(['10']);
});
