import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { playGame } from './playGame.ts';

const VIAL = 30_000_001;

test('a test plays with what it has earned, however the servers behave', async () => {
  const game = await playGame(player => player.earn([[3, VIAL, 5]]));
  const owned = () => GameMVC.backpackPy.getInfoByCode(VIAL).haveNum;
  expect(owned()).toBe(game.player.items.get(VIAL));

  const mails = await game.open('MailMediator', 'MAIN');
  game.refuse(name => name === 'mail.ReadMail');
  await game.tap('MailUISkin#btn_getAll');
  expect(mails.btn_getAll.enabled).toBe(true);

  game.refuse(() => false);
  const release = game.holdReplies();
  await game.tap('MailUISkin#btn_getAll');
  expect(mails.btn_getAll.enabled).toBe(true);

  await release();
  expect(mails.btn_getAll.enabled).toBe(false);
  expect(game.sent.map(([name]) => name)).toEqual(['mail.ReadMail', 'mail.ReadMail']);

  await game.disconnect();
  expect(game.toasts()).toContain('连接已断开，重新连接中');
  game.sent.length = 0;
  await game.passMidnight();
  expect(game.sent.map(([name]) => name)).toContain('friend.GetFriendList');
});
