/*
 * Tests the platform's activities from the tap to the words that the player reads. The game
 * server's replies come from world.replies and the web API's from answers, while world.sent and
 * asked keep what went out. Tests of panels start an activity with run, open its panel, tap, let
 * things settle and compare told with the expected words. The records are fresh for every test,
 * but marks in the page's parameters are set on an object shared with the code under test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { device } from '../../engine/fetch.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { pageParams } from '../../net/pageParams.ts';
import { refreshAmounts } from '../../ui/money/amounts.ts';
import { run, startActivities, type World } from '../testing.ts';
import type { Activity194 } from './Activity194.ts';
import type { Activity210 } from './Activity210.ts';
import type { ActivityExchangeCode } from './ActivityExchangeCode.ts';
import type { Activity208 } from './platformGifts.ts';

let world: World;
let told: string[];
/** Answers of the web API and of the scripts, by a part of the address; what was asked comes with its query. */
let answers: Record<string, object>;
let asked: [address: string, query: URLSearchParams][];

beforeEach(() => {
  world = startActivities({ t_gift: { 1: { vipRange: 3, qqZoneVip: 0, rewards: '[]' } } });
  Utils.agentConfig = { ...Utils.agentConfig, HttpUnitServer: '/unit' };
  told = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void told.push(String(text)));
  [answers, asked] = [{}, []];
  vi.spyOn(device, 'fetch').mockImplementation(async (address: string) => {
    const url = new URL(address, 'http://game.test');
    // Thrown before the address is noted, so loads of pictures never show up in asked.
    if (url.pathname.startsWith('/resource')) throw new Error('No pictures');
    asked.push([url.pathname, url.searchParams]);
    // The first key of answers that occurs in the address wins; without one the reply is an empty
    // string, which is how silence looks to the caller.
    return JSON.stringify(Object.entries(answers).find(([part]) => address.includes(part))?.[1] ?? '');
  });
});

const open = async <View>(code: number): Promise<View> => {
  GameMVC.activityMed.showViewByCode(code);
  await settle(1000);
  return GameMVC.activityMed.getViewByCode(code) as View;
};

test('whether something was done on the platform is asked once, and nothing is offered before', async () => {
  world.replies.HasExec = { ret: 0 };
  const { platform } = GameMVC.activityPy;
  // Both calls come before the reply, and unknown counts as done, so nothing is offered too early.
  // The reply with ret 0 then turns it to false.
  expect([platform.operationHasExec(3), platform.operationHasExec(3)]).toEqual([true, true]);
  await settle();
  expect(platform.operationHasExec(3)).toBe(false);
  expect(world.sent.filter(([message]) => message === 'HasExec')).toHaveLength(1);
});

test('a reward counts as given unless the channel refuses it or stays silent', async () => {
  const { platform } = GameMVC.activityPy;
  world.replies.HasExec = { ret: 0 };
  platform.operationHasExec(3);
  await settle();
  const done = vi.fn();
  // The granted case must stay last: done is shared by the rounds and has to have been called 0, 0
  // and 1 times, and after a grant the operation counts as done.
  for (const [answer, isGiven] of [
    ['', false],
    [{ ret: 1, msg: '稍后再来' }, false],
    [{ success: 1 }, true],
  ] as const) {
    answers.get_reward = answer as object;
    await platform.getOperationReward(3, done);
    expect([platform.operationHasExec(3), done.mock.calls.length]).toEqual([isGiven, Number(isGiven)]);
  }
  expect(told).toEqual(['稍后再来']);
  // At every start the page's address claims once more what was given before.
  answers.get_reward = { ret: 1, msg: '已领取' };
  pageParams().Act_ShiMingRenZheng = 1;
  platform.checkAllSDKReward();
  await settle();
  delete pageParams().Act_ShiMingRenZheng;
  // The last request was for reward 5, and told still holds only the earlier message: a refusal of
  // this automatic claim isn't shown to the player.
  expect([asked.at(-1)![1].get('rewardId'), told]).toEqual(['5', ['稍后再来']]);
});

test('the panel of the bookmark says nothing before the server has', async () => {
  vi.spyOn(Utils.SDKMgr, 'getPerformConfig').mockReturnValue(true);
  // The promise hands out its resolver, so the test itself decides when the server answers.
  let answer: (reply: object) => void = () => {};
  world.replies.HasExec = new Promise(done => (answer = done));
  run(A.ShouCangYouLi, [3]);
  const panel = await open<any>(A.ShouCangYouLi);
  expect(panel.lb_getTips.visible).toBe(false);
  answer({ ret: 0 });
  await settle();
  expect([panel.lb_getTips.visible, panel.lb_getTips.text]).toEqual([true, '收藏后可在邮件中领取']);
});

test('codes of a series are checked before and reported after; others go straight to the channel', async () => {
  run(A.ExchangeCode, []);
  const view = await open<ActivityExchangeCode>(A.ExchangeCode);
  const free = { code: 3 };
  const taken = { success: 1 };
  // An empty entry is refused, but a single space is sent on as an empty code. Of 'T2021 A B' only
  // the first space goes, leaving 'T2021A B'. The T2021 codes are checked with status 0 and, after
  // a success, reported with status 1; t2021A and T2024A skip both. A code found used stays in the
  // field, while one that the channel refuses is cleared.
  const cases: [
    typed: string,
    check: object,
    answer: object,
    asked: string[],
    left: string,
    told: string[],
  ][] = [
    ['', free, taken, [], '', ['请输入内容']],
    [' ', free, taken, ['get_code:'], '', []],
    ['T2021 A B', free, taken, ['check0:T2021A B', 'get_code:T2021A B', 'check1:T2021A B'], '', []],
    ['T2021A', free, { success: 0, msg: '无效' }, ['check0:T2021A', 'get_code:T2021A'], '', ['无效']],
    ['T2021A', { code: 2 }, taken, ['check0:T2021A'], 'T2021A', ['兑换码已经被使用']],
    ['t2021A', free, taken, ['get_code:t2021A'], '', []],
    ['T2024A', free, taken, ['get_code:T2024A'], '', []],
  ];
  for (const [typed, check, answer, requests, left, words] of cases) {
    answers = { get_AllCode: check, get_code: answer };
    [asked, told] = [[], []];
    view.edt_input.text = typed;
    tap(view.btn_exchange);
    await settle(20);
    // Requests of the check carry no action, so they are labelled by their status.
    const seen = asked.map(([, query]) => `${query.get('action') ?? `check${query.get('status')}`}:${query.get('code_id')}`); // prettier-ignore
    expect([typed, seen, view.edt_input.text, told]).toEqual([typed, requests, left, words]);
  }
});

/**
 * These entries must pass, although the date in the number is 30 February and its last sign a
 * small x; the refused numbers below have month 13 and day 32.
 */
const PERSON = {
  et_phone: '13912345678',
  et_name: '张三',
  et_cerNum: '11010119900230123x',
  et_cerCode: '4821',
};

test('a form of a real name is checked field by field, and its entries are never logged', async () => {
  run(A.CertificationReward, [[[1, 1, 5]]], {});
  const form = await open<Activity194>(A.CertificationReward);
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  // Starts from valid entries and changes only those given, so that a refusal points at them. With
  // a short phone number and no name, the phone is reported, as it is checked first.
  const submit = async (entries: Partial<typeof PERSON>) => {
    told = [];
    for (const [field, text] of Object.entries({ ...PERSON, ...entries }))
      form[field as keyof typeof PERSON].text = text;
    tap(form.btn_get);
    await settle(20);
    return told[0];
  };
  const badPhone = '手机号码格式不符合规则，请重填';
  const badNumber = '身份证号格式不符合规则，请重填';
  for (const [entries, refusal] of [
    [{ et_phone: '12912345678' }, badPhone],
    [{ et_phone: '1391234567', et_name: '' }, badPhone],
    [{ et_name: '' }, '请输入名字'],
    [{ et_cerNum: '110101199013011234' }, badNumber],
    [{ et_cerNum: '110101199001321234' }, badNumber],
    [{ et_cerCode: '' }, '请填写验证码'],
  ] as const)
    expect([entries, await submit(entries)]).toEqual([entries, refusal]);
  expect(asked).toEqual([]);
  // For the code sent by SMS, success 1 means a wrong code and 0 a right one, even as text.
  answers = { sms_VerificationApi: { success: 1 } };
  expect(await submit({})).toBe('验证码错误');
  answers = { sms_VerificationApi: { success: '0' } };
  world.replies.DoCommonOperation = { info: '{"isTargeted":true}' };
  await submit({});
  const claim = world.sent.find(([message]) => message === 'DoCommonOperation')![1];
  expect(JSON.parse(claim.info)).toMatchObject({ name: '张三', IdentificationNumber: PERSON.et_cerNum });
  await settle(1000);
  expect(layers.panelLayer.children).not.toContain(form);
  expect(layers.panelLayer.children).not.toContain(await open(A.CertificationReward));
  const logged = JSON.stringify(log.mock.calls);
  // An entry found in the logged arguments would remain in this list. The spy was set before the
  // first submit, so it has seen them all.
  expect(Object.values(PERSON).filter(text => logged.includes(text))).toEqual([]);
  log.mockRestore();
});

test('a host answers some commands by the function that they carry', async () => {
  // Sets the mark in the page's parameters before it calls back. The form goes by the code 500
  // that it is handed, while the two panels below ignore it and look for the mark.
  const host = vi.spyOn(Utils.SDKMgr, 'cmd').mockImplementation(({ type, cb }: any) => {
    pageParams()[`Act_${type}`] = 1;
    cb?.({ code: 500 });
  });
  run(A.CertificationReward, [[[1, 1, 5]]], {});
  const form = await open<Activity194>(A.CertificationReward);
  form.et_phone.text = PERSON.et_phone;
  tap(form.btn_send);
  expect(told).toEqual(['发送失败']);
  for (const code of [A.ShiMingRenZheng, A.WeiDuanXiaZai]) {
    // For the small client cb runs twice: at the tap, still without a mark, and then from the
    // host. The single message shows that only the second run claims.
    [answers, told] = [{ get_reward: { ret: 0 } }, []];
    run(code, [1]);
    tap((await open<any>(code)).btn_ok);
    await settle(20);
    expect(told).toEqual(['奖励已通过邮件发放，请查收']);
  }
  host.mockRestore();
});

test('gifts of a platform are for who has the level, or is its member', async () => {
  const content = [[[1, [], 0]], [[2, [], 10], [3, [], 11]], [[4, [], 1], [5, [], 3]]]; // prettier-ignore
  run(A.BlueDiamondGift, content, { targeted: [1] });
  pageParams().blueVip = '{"is_blue_vip":1}';
  const view = await open<Activity208>(A.BlueDiamondGift);
  const rows = view.list_itemList.dataProvider;
  expect(rows.map(({ title }) => title)).toEqual([
    '新手注册礼包',
    '专属10级礼包',
    '专属11级礼包',
    '蓝钻每日活跃礼包',
    '年费蓝钻每日活跃礼包',
  ]);
  told = [];
  for (const cell of view.list_itemList.shownCells) tap((cell as any).btn_operate);
  await settle(20);
  // Row 1 has been taken, row 3 needs level 11 and row 5 another membership. Rows 2 and 4 are both
  // due and say nothing, but row 4 is tapped while the claim of row 2 is pending, so only id 2 is
  // sent.
  expect(told).toEqual(['已领取', '等级不足', '年费蓝钻用户可领取']);
  // One claim at a time.
  expect(world.sent.filter(([message]) => message === 'DoCommonOperation')).toEqual([
    ['DoCommonOperation', { code: A.BlueDiamondGift, id: 2, num: 0 }],
  ]);
  world.level = 11;
  // The change of level has to be announced: that redraws the list, and row 3 becomes due.
  refreshAmounts();
  await settle(20);
  tap((view.list_itemList.cellAt(2) as any).btn_operate);
  expect(world.sent.at(-1)).toEqual(['DoCommonOperation', { code: A.BlueDiamondGift, id: 3, num: 0 }]);
});

test('a red bag pays out what is left, of its own activity', async () => {
  const tasks = [[1, 5, 1000, 302], [2, 1, 550, 221]]; // prettier-ignore
  run(A.RedBag, [tasks, 300, []], { totalMoney: 0, targeted: [] });
  // Sums are in hundredths: the finished tasks are worth 1000 + 550 = 1550, of which 1000 is left,
  // so 550 has been withdrawn and lb_hasGet tells 5.5元.
  run(A.RedBag1, [tasks, 300, []], { totalMoney: 1000, targeted: [1, 2] });
  const other = await open<Activity210>(A.RedBag);
  tap(other.btn_get);
  other.hide();
  await settle(1000);
  const panel = await open<Activity210>(A.RedBag1);
  tap(panel.lb_hasGet);
  expect(texts(panel.list_tasks)).toEqual(['升到5级', '10元', '已完成', '加入1个公会', '5.5元', '已完成']);
  // Nothing is left after this reply, so the second tap is refused; the claim itself adds no
  // words.
  world.replies.DoCommonOperation = { info: '{"totalMoney":0,"targeted":[1,2]}' };
  tap(panel.btn_get);
  await settle(20);
  tap(panel.btn_get);
  expect(told).toEqual(['无可提取金额', '已提现5.5元', '无可提取金额']);
});
