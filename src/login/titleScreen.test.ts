import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { pause } from '../engine/clock.ts';
import { drag, settle, tap, texts } from '../engine/testing.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { BeforeLoginUI } from './BeforeLoginUI.ts';
import { CertificatePanel } from '../net/CertificatePanel.ts';
import { GameMgr } from '../net/GameMgr.ts';
import { LoginPy } from './LoginPy.ts';
import { NoticeBoardPanel } from './NoticeBoardPanel.ts';
import { pageParams } from '../net/pageParams.ts';

const asked = vi.fn(async () => undefined);

async function show(config: object): Promise<BeforeLoginUI> {
  startShell({ thirdUserSystem: 1, ...config });
  const screen = layers.mainLayer.add(new BeforeLoginUI());
  await settle();
  return screen;
}

beforeEach(() => {
  loadGenerated();
  startShell();
  vi.restoreAllMocks();
  asked.mockClear();
  vi.spyOn(Utils.Http, 'toGet').mockImplementation(asked);
  vi.spyOn(Utils.SDKMgr, 'goLogin').mockImplementation(() => {});
  // The screen reads it while nobody is in a hurry.
  vi.spyOn(GameMgr, 'readProtocol').mockReturnValue({} as never);
  GameMVC.playerPy = { loginStatusVO: { state: 0 }, playerInfoVO: { name: '' } } as never;
  GameMVC.loginPy = new LoginPy();
});

test('a password that an older client left in the clear is known, and lies there no longer', async () => {
  Utils.LocalStorageUtil.setItem('LoginHistory', '[{"acc":"old","pwd":"secret"}]', true);
  await show({ thirdUserSystem: 0 });
  expect(asked).toHaveBeenCalledWith(expect.objectContaining({ action: 'login', password: 'secret' }));
  expect(Utils.LocalStorageUtil.getItem('LoginHistory', true)).toBe('[{"acc":"old"}]');
  GameMVC.loginPy.saveUserHistory('old', 'changed');
  expect(GameMVC.loginPy.passwordOf({ acc: 'old' })).toBe('changed');
});

test("testers' keys work only where the channel's configuration names them", async () => {
  for (const [other, isDebug] of [
    [{}, false],
    [{ debugKeys: '012' }, true],
  ] as const) {
    Utils.DebugUtils.setDebug(false);
    const { lb_health, lb_version, btn_notice, btn_account } = await show({ other });
    for (let i = 0; i < 10; i++) tap(lb_health);
    expect(lb_version.visible).toBe(true);
    tap(btn_notice);
    tap(btn_account);
    expect(Utils.DebugUtils.isDebug).toBe(isDebug);
    // Keys are no buttons.
    expect(layers.panelLayer.children.filter(({ visible }) => visible)).toEqual([]);
  }
});

test('a refused login gives the title screen back, whatever the device has kept', async () => {
  for (const [key, deviceWide] of [
    ['LoginHistory', true],
    ['ServersList', false],
  ] as const)
    // prettier-ignore
    for (const text of ['{"acc":1}', '[null,5]', 'torn']) Utils.LocalStorageUtil.setItem(key, text, deviceWide);
  const screen = await show({});
  GameMVC.playerPy.loginStatusVO.state = 1;
  GameMVC.loginPy.userVO.uuid = 'player';
  GameMVC.loginPy.serverList = [{ s_id: '1', s_ip: 'game.test' }] as never;
  vi.spyOn(Utils.Socket, 'connect').mockImplementation(() => {});
  const canEnter = () => [screen.img_startGame.touchEnabled, screen.gp_info.visible];
  screen.startGame();
  expect(canEnter()).toEqual([false, false]);
  screen.updateView({ type: CN.LOGIN_GO_LOGIN_LOGIN_FAIL });
  expect(canEnter()).toEqual([true, true]);
});

const LOST = 'no answer';

test.each([
  ['a new player enters without a tap, and no notice flashes up before', undefined, false, [1, 0]],
  ['who has played before reads the notice and taps', '[{}]', false, [0, 1]],
  ['who taps before the notice has come is not followed by it', '[{}]', true, [1, 0]],
  ['without an answer nobody is taken for a new player', LOST, false, [0, 1]],
  ['nobody enters a game that is closed', undefined, false, [0, 1], { ForceMaintainTips: '维护中' }],
])('%s', async (_case, playerList, isQuick, [connections, notices], isChecking: object = {}) => {
  const server = {
    s_id: '1',
    s_ip: 'game.test',
    list_name: '大陆',
    area: 1,
    s_healthStatus: '2',
    playerList,
  };
  vi.spyOn(Utils.Http, 'toGet').mockImplementation((async ({ action }: { action: string }) => {
    if (action !== 'game_notice') return playerList === LOST ? undefined : [server];
    await pause(50);
    return { status: 1, notice: '欢迎' };
  }) as never);
  const connect = vi.spyOn(GameMgr, 'connectLoginSev').mockImplementation(() => {});
  const screen = await show({ isChecking });
  GameMVC.loginPy.userVO.uuid = 'player';
  GameMVC.loginPy.serverList = [server] as never;
  screen.updateView({ type: CN.LOGIN_UPDATE_SERVER });
  await settle();
  if (isQuick) screen.onEnterBtnClick();
  await settle(100);
  expect(connect).toHaveBeenCalledTimes(connections!);
  expect(layers.panelLayer.children.filter(panel => panel instanceof NoticeBoardPanel)).toHaveLength(
    notices!,
  );
  // The connection fails, and the page loads anew.
  connect.mockClear();
  const again = await show({ isChecking });
  again.updateView({ type: CN.LOGIN_UPDATE_SERVER });
  await settle(100);
  expect(connect).not.toHaveBeenCalled();
});

test('whoever waits for a closed server gets in when it has opened', async () => {
  const server = { s_id: '1', s_ip: 'game.test', list_name: '大陆', area: 1, s_healthStatus: '4' };
  vi.spyOn(Utils.Http, 'toGet').mockImplementation((async ({ action }: { action: string }) => {
    if (action === 'get_player_server') return { svrListT: [{ ...server }] };
    return action === 'get_AllServerList' ? [{ ...server, playerList: '[{}]' }] : undefined;
  }) as never);
  const connect = vi.spyOn(GameMgr, 'connectLoginSev').mockImplementation(() => {});
  const screen = await show({});
  const { loginPy, playerPy } = GameMVC;
  playerPy.loginStatusVO.state = 1;
  loginPy.userVO.uuid = 'player';
  loginPy.serverList = [{ ...server }] as never;
  const isClosed = () => texts(layers.panelLayer).join().includes('服务器正在维护中');
  screen.startGame();
  await settle();
  expect(isClosed()).toBe(true);
  server.s_healthStatus = '2';
  screen.startGame();
  await settle();
  screen.updateView({ type: CN.LOGIN_UPDATE_SERVER });
  await settle(600);
  expect(isClosed()).toBe(false);
  screen.startGame();
  await settle();
  expect(connect).toHaveBeenCalled();
});

test('whoever changes the account while a login is on its way enters with the new one', async () => {
  const answers: ((reply: object) => void)[] = [];
  vi.spyOn(Utils.Http, 'toGet').mockImplementation(() => new Promise(resolve => answers.push(resolve)));
  const { loginPy, playerPy } = GameMVC;
  for (const account of ['old', 'new']) {
    loginPy.useAccount(account, 'secret');
    void loginPy.goHttpLogin();
  }
  answers[1]!({ success: 0, t_token: 'of the new' });
  await settle();
  answers[0]!({ success: 0, t_token: 'of the old' });
  await settle();
  expect([loginPy.userVO.uuid, loginPy.userVO.t_token]).toEqual(['new', 'of the new']);
  loginPy.useAccount('third', 'wrong');
  expect(playerPy.loginStatusVO.state).toBe(0);
  playerPy.loginStatusVO.state = 1;
  Utils.SDKMgr.callJS('{"method":"loginCB","game_uin":"of the host","verify_token":"new"}');
  expect(playerPy.loginStatusVO.state).toBe(0);

  void loginPy.getPlayerServer();
  loginPy.useAccount('fourth', 'secret');
  void loginPy.getPlayerServer();
  const [ofThird, ofFourth] = answers.splice(-2);
  ofFourth!({ svrListT: [{ s_id: 4 }] });
  await settle();
  ofThird!({ svrListT: [{ s_id: 3 }] });
  await settle();
  expect(loginPy.serverList).toEqual([{ s_id: 4 }]);
});

test('a test build logs in as whom the page names', async () => {
  Object.assign(pageParams(), { uuid: 7, fadeAgentCode: 'other' });
  await show({ clientPasswd: 'open' });
  const { userVO, clientPasswd } = GameMVC.loginPy;
  expect([userVO.uuid, clientPasswd, Utils.agentConfig.AgentCode]).toEqual(['7', 'open', 'other']);
  expect(GameMVC.playerPy.loginStatusVO.state).toBe(1);
  expect(asked).not.toHaveBeenCalledWith(expect.objectContaining({ action: 'login' }));
});

test('the way to the customer service is dragged aside, and opens it when tapped', async () => {
  const cmd = vi.spyOn(Utils.SDKMgr, 'cmd');
  await show({ isChecking: { SWITCH_FLOW_WINDOW: 1 } });
  const button = layers.loadLayer.children.at(-1)!;
  drag(button, 500, 100);
  expect([button.x, button.y, cmd.mock.calls.some(([{ type }]) => type === 'PopKeFu')]).toEqual([
    720 - button.width,
    300,
    false,
  ]);
  tap(button);
  expect(cmd).toHaveBeenCalledWith({ type: 'PopKeFu' });
});

test('identity numbers are checked before the host sees them', async () => {
  startShell();
  const confirm = vi.fn();
  const panel = layers.panelLayer.add(new CertificatePanel({ realName: '洛岚' }, confirm));
  await settle();
  const isAccepted = (num: string) => {
    confirm.mockClear();
    panel.ed_num.text = num;
    tap(panel.btn_ok);
    return confirm.mock.calls.length > 0;
  };
  const right = ['11010119900307123x', '110101199012311234'];
  const wrong = ['1101011990030712', '010101199003071234', '110101210003071234', '110101199013071234'];
  expect([right.map(isAccepted), wrong.map(isAccepted)]).toEqual([
    [true, true],
    [false, false, false, false],
  ]);
});
