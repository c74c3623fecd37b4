/*
 * Logs one player in three times through loginGame and then pushes through the first context, with
 * an expectation on the third connection.
 */
import { expect, test, vi } from 'vitest';
import type { Context } from '../handlers.ts';
import { loginGame } from './login.ts';

test('what watches a player reaches them on their newest connection', () => {
  // isToken accepts every key here, so the session check cannot refuse a login.
  const world = { players: [{ id: 1 }], isToken: () => true } as never;
  const connect = () => {
    const connection = vi.fn();
    const context = { world, push: connection, close: vi.fn() } as unknown as Context;
    loginGame.LoginGame!({ playerId: 1, sessionkey: '' }, context);
    return { context, connection };
  };
  const [first, , third] = [connect(), connect(), connect()];
  first.context.push('playerInfo.PushErrorP', { err: 7 });
  expect(third.connection).toHaveBeenCalledWith('playerInfo.PushErrorP', { err: 7 });
});
