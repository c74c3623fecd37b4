import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { serverTime } from '../src/data/calendar.ts';
import { EChatChannelType } from '../src/data/enums/social.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { settle, tap, texts } from '../src/engine/testing.ts';
import { playGame, type Game } from './playGame.ts';
import { everybody } from './server/neighbours.ts';

// Servers have many more players than the sample world.

const { SameServer, EChatChannelTypePrivate } = EChatChannelType;
let last = 100_000;
const say = (game: Game, channelType: number, author = everybody[last % 100]!) =>
  game.push('chat.NewMessageP', {
    message: {
      channelType,
      content: `消息${++last}`,
      msgId: last,
      sendDt: serverTime(),
      fromPlayer: author,
      toPlayer: game.player.card,
    },
  });

test('whoever writes to the fifth partner goes on doing so when a sixth one writes', async () => {
  const game = await playGame(player => (player.level = 60));
  const [friend, ...others] = everybody.map(({ playerId }) => playerId!);
  for (const playerId of [friend!, ...others.slice(0, 4)]) {
    await GameMVC.mainPy.addPrivatePlayer(playerId);
    await settle(1000);
  }
  const chat = await game.open('ChatMediator', 'CHAT', {
    NextChannelType: EChatChannelTypePrivate,
    playerId: friend!,
  });
  chat.ed_text.text = '只告诉你';
  say(game, EChatChannelTypePrivate, everybody[5]);
  await settle(1000);
  game.sent.length = 0;
  await game.tap('ChatMainSkin#btn_send');
  expect(game.sent[0]![1]).toMatchObject({ playerId: friend });
});

test('what is read in a busy channel stays in its place', async () => {
  const game = await playGame(player => (player.level = 60));
  for (let count = 0; count < 60; count++) say(game, SameServer);
  const chat = await game.open('ChatMediator', 'CHAT', { NextChannelType: SameServer });
  await settle(500);
  chat.list_chat.scrollY = 1500;
  stage.layOutNow();
  const cell = chat.list_chat.shownCells.find(({ y }) => y > 1500)!;
  const [text, place] = [texts(cell).at(-1), cell.localToStage(0, 0).y];
  for (let count = 0; count < 5; count++) say(game, SameServer);
  await settle(500);
  stage.layOutNow();
  expect([texts(cell).at(-1), Math.round(cell.localToStage(0, 0).y)]).toEqual([text, Math.round(place)]);
});

test('a full server takes back whoever plays there', async () => {
  const game = await playGame();
  const { account } = game.player;
  game.world.accounts.set(account, { password: '', serverId: 1 });
  // The third one is full.
  game.world.create(account, 3);
  const servers = await game.open('PlayerMediator', 'SERVER_LIST');
  tap(servers.list_server.shownCells.find(({ data }) => data.info.area === 3)!);
  await settle(500);
  expect(game.world.accounts.get(account)!.serverId).toBe(3);
});

test('a place far down is written on one line', async () => {
  const selfRank = { rank: 12_345 };
  const game = await playGame(undefined, body => ('ranks' in body ? { ...body, selfRank } : body));
  const board = await game.open('RankMediator', 'MAIN');
  await settle(500);
  stage.layOutNow();
  const { lb_rank } = board.gp_self.children[0] as any;
  expect([lb_rank.text, lb_rank.numLines]).toEqual(['12345', 1]);
});
