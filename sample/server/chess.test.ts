/*
 * Plays whole games of ChessGame on a held clock, so that minutes of rounds pass at once, whenever
 * clock.advance is called. Plain closures catch what the game pushes and the moment it ends.
 */
import { expect, test } from 'vitest';
import { EWchessRoomStatus as Status } from '../../src/data/enums/chess.ts';
import { clock } from '../../src/engine/clock.ts';
import { heroCode } from '../tables/heroes.ts';
import { Career, ChessGame } from './chess.ts';
import { Player } from './World.ts';

test('a game goes from the room through its rounds to a place for everybody', () => {
  clock.hold();
  const career = new Career();
  const battles: object[] = [];
  let isOver = false;
  const push = (name: string, body: object) => void (name === 'wchess.BattleResultP' && battles.push(body));
  const game = new ChessGame(
    new Player(1, 'tester', 1),
    career,
    push,
    () => {},
    () => (isOver = true),
  );
  game.admit({ name: 'guest' });
  game.match();
  // Three seconds of matching and two with the filled room make 5000 ms; at their end the first
  // #prepare has dealt the cards.
  clock.advance(5000);
  expect([game.status, game.info.players.length, game.cards.length]).toEqual([Status.Handle, 6, 5]);
  expect(game.info.players[1]!.name).toBe('guest');
  const { gold = 0 } = game.player;
  game.buy(game.cards[0]!.pos!);
  const [hero] = game.heroList;
  expect(game.player.gold).toBeLessThan(gold);
  game.move(hero!.pos!, 1);
  // At level 1 only place 1 of the board is open, so place 8 is refused.
  expect(() => game.move(1, 8)).toThrow();
  for (let minutes = 0; !isOver && minutes < 60; minutes++) clock.advance(60_000);
  expect(game.status).toBe(Status.ChickenDinner);
  expect(battles.length).toBeGreaterThan(0);
  const [log] = career.logs.values();
  expect(log!.players.map(({ rank }) => rank)).toEqual([1, 2, 3, 4, 5, 6]);
  // Fallen seats travel with a life of 1000 or more, so the one below that is the winner.
  expect(game.info.players.filter(({ life = 0 }) => life < 1000)).toHaveLength(1);
});

test('two demons that became one sell for what they cost', () => {
  clock.hold();
  const nothing = () => {};
  const game = new ChessGame(new Player(1, 'tester', 1), new Career(), nothing, nothing, nothing);
  game.match();
  clock.advance(5000);
  const { gold } = game.player;
  // Drawn cards are random; two equal ones force the merge.
  game.cards = [1, 2].map(pos => ({ pos, code: heroCode(11, 3) }));
  for (const pos of [1, 2]) game.buy(pos);
  expect(game.heroList).toHaveLength(1);
  game.sell(game.heroList[0]!.uuid!);
  expect(game.player.gold).toBe(gold);
});
