import { expect, test, vi } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { TIMEOUT } from '../app/oneAtATime.ts';
import { Utils } from '../app/Utils.ts';
import { nextMidnight, serverTime } from '../data/calendar.ts';
import { WeChatTargetType } from '../data/enums/social.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { host } from '../engine/page.ts';
import { socketDevice } from '../engine/socket.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { tileOf } from '../map/engine/terrain.ts';
import { NetCheckingPanel } from '../net/NetCheckingPanel.ts';

/** From now on connections neither open nor fail, until the result is called. */
function loseNetwork(): () => void {
  const { open } = socketDevice;
  socketDevice.open = () => ({ readyState: 0, close() {} }) as WebSocket;
  return () => (socketDevice.open = open);
}

test('without a network the choice stays, whatever the screens below ask for', async () => {
  const game = await playGame();
  const findNetwork = loseNetwork();
  await game.disconnect();
  await settle(5000);
  const panel = stage.children.find(child => child instanceof NetCheckingPanel)!;
  for (let second = 0; second < 6; second++) {
    void GameMVC.mailPy.getMailList();
    await settle(1000);
    expect(panel.gp_btns.visible).toBe(true);
  }
  findNetwork();
  tap(panel.btn_exit);
  await settle(500);
  expect([panel.stage, Utils.Socket.isConnecting]).toEqual([undefined, true]);
});

test('who shares and comes back over a broken line gets the reward once', async () => {
  const game = await playGame();
  host.share = (_params: object, answer: (code: number) => void) => answer(0);
  GameMVC.activityMed.showViewByCode(EActivityType.WeChatShare, {
    type: WeChatTargetType.ObtainFiveStarHero,
  });
  await settle(600);
  const before = game.player.money[0]!;
  game.drop(name => name === 'activity.WeChatShare');
  await game.tap('ActivityWeChatShareCommonPanelSkin#btn_share');
  game.drop(() => false);
  for (const _login of [1, 2]) {
    await game.disconnect();
    await settle(500);
  }
  expect(game.player.money[0]! - before).toBe(50);
  expect(game.sent.filter(([name]) => name === 'activity.WeChatShare')).toHaveLength(2);
  delete host.share;
});

test('who was offline over midnight gets the new day, once: a minor may play again', async () => {
  const game = await playGame();
  const { loginPy, battleZoneArenaPy } = GameMVC;
  const { userVO } = loginPy;
  Utils.agentConfig.isChecking = { SWITCH_CERTIFICATE: true };
  const comeBackAfter = async (seconds: number) => {
    const findNetwork = loseNetwork();
    await game.disconnect();
    clock.sleep(seconds * 1000);
    await settle(5000);
    findNetwork();
    Utils.Socket.reconnect(true);
    await settle(500);
  };
  Object.assign(userVO, { age: 15, loginTime: 5400 });
  battleZoneArenaPy.groupInfos = [];
  game.sent.length = 0;
  const nine = nextMidnight(serverTime()) + 9 * 3600;
  await comeBackAfter(nine - serverTime());
  expect([userVO.loginTime, battleZoneArenaPy.groupInfos]).toEqual([0, undefined]);
  expect(game.sent.map(([name]) => name)).toContain('friend.GetFriendList');
  userVO.loginTime = 1000;
  await comeBackAfter(3600);
  expect(userVO.loginTime).toBe(1000);
  game.drop(name => name === 'loginGame.GetServerInfo');
  await game.passMidnight();
  userVO.loginTime = 500;
  await comeBackAfter(3600);
  expect(userVO.loginTime).toBe(500);
});

test('what a login asks for may be answered late: that brings no other login', async () => {
  const game = await playGame();
  const answer = game.holdReplies();
  notify(CN.LOGIN_FINAL_DONE);
  await settle();
  clock.sleep(TIMEOUT);
  await settle();
  const reconnect = vi.spyOn(Utils.Socket, 'reconnect');
  await answer();
  expect(reconnect).not.toHaveBeenCalled();
  reconnect.mockRestore();
});

test('a game server that does not answer the door leaves a way out, and may open after all', async () => {
  await playGame();
  const QUESTION = '游戏数据加载失败，是否重新登录？';
  facade().showSubView('LoginMediator', 'BEFORE_LOGIN');
  await settle(500);
  const findNetwork = loseNetwork();
  GameMVC.playerPy.loginStatusVO.state = 150;
  notify(CN.LOGIN_GO_LOGIN_LOGIN_SUCESS);
  await settle(5000);
  expect(texts()).not.toContain(QUESTION);
  clock.sleep(TIMEOUT);
  await settle();
  expect(texts()).toContain(QUESTION);
  findNetwork();
  Utils.Socket.connect();
  await settle(500);
  expect(texts()).not.toContain(QUESTION);
});

test('what a team has dug is paid at the next visit, if nobody heard that it has left', async () => {
  const game = await playGame(player => {
    const [uuid] = player.heroes.keys();
    player.teams.set(MODULE.Manor, { teams: [{ teamNo: 1, heros: [{ uuid, battlePos: 1 }] }] });
  });
  const visit = async () => {
    Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.Manor, true);
    MainJumpConfig.jumpTo(MODULE.Manor);
    await settle(2000);
  };
  await visit();
  const { manorPy } = GameMVC;
  const { coordinateInfo, manorId } = manorPy.manorList.find(({ num }) => !num)!;
  await manorPy.Walk(tileOf(coordinateInfo), tileOf(coordinateInfo), 1, 0);
  await manorPy.Capture(manorId);
  clock.sleep(600_000);
  await settle();
  game.holdReplies();
  void manorPy.LeaveManor();
  await game.disconnect();
  game.sent.length = 0;
  await visit();
  expect(game.sent).toContainEqual(['manor.AccountRewards', { entityIndex: 1 }]);
  expect(manorPy.selfEntity!.rewards).toEqual([]);
});
