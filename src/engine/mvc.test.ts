/*
 * Checks how Facade delivers notifications: in order of registration, before sendNotification
 * returns, and with removals taking effect while a delivery runs. Commands and mediators write to
 * one shared list, `ran`, which each test empties first, so one comparison shows both who ran and
 * in what order.
 */
import { expect, test, vi } from 'vitest';
import { onError } from './guard.ts';
import { Facade, MacroCommand, SimpleCommand, type Notification } from './mvc.ts';

const ran: string[] = [];

class Note extends SimpleCommand {
  /**
   * Kept per instance: a command reused for the second notification would log 'command 1,2'
   * instead of 'command 2'.
   */
  private readonly seen: string[] = [];
  execute(notification: Notification): void {
    this.seen.push(notification.getBody());
    ran.push(`command ${this.seen.join()}`);
  }
}

const mediator = (name: string, handle: () => void = () => {}) => ({
  getMediatorName: () => name,
  listNotificationInterests: () => ['news'],
  handleNotification: (notification: Notification) => {
    ran.push(`${name} ${notification.getBody()}`);
    handle();
  },
});

test('every observer has run when the sender goes on: commands and mediators, as they registered', () => {
  ran.length = 0;
  const facade = new Facade();
  facade.registerMediator(mediator('first'));
  facade.registerCommand('news', Note);
  facade.registerMediator(
    mediator('second', () => {
      // The list being walked still holds 'third', but sendNotification looks each observer up
      // again before its turn and skips it. 'fourth' goes into a new list, so the first it hears
      // is notification 2.
      facade.removeMediator('second');
      facade.removeMediator('third');
      facade.registerMediator(mediator('fourth'));
    }),
  );
  facade.registerMediator(mediator('third'));
  facade.sendNotification('news', 1);
  expect(ran).toEqual(['first 1', 'command 1', 'second 1']);

  // Each notification gets a fresh command, and similar names are other names.
  ran.length = 0;
  facade.sendNotification('news', 2);
  facade.sendNotification('new', 3);
  expect(ran).toEqual(['first 2', 'command 2', 'fourth 2']);
});

test('a faulty mediator does not keep the news from those behind it; a command tells its sender', () => {
  ran.length = 0;
  const reported = vi.fn();
  onError(reported);
  const fail = () => {
    throw new Error('broken');
  };
  const facade = new Facade();
  facade.registerMediator(mediator('faulty', fail));
  facade.registerMediator(mediator('next'));
  facade.sendNotification('news', 1);
  expect([ran, reported.mock.calls.length]).toEqual([['faulty 1', 'next 1'], 1]);
  facade.registerCommand(
    'order',
    class extends SimpleCommand {
      execute = fail;
    },
  );
  // Commands run without the guard that wraps mediators, so the same error comes out of
  // sendNotification itself.
  expect(() => facade.sendNotification('order')).toThrow('broken');
});

test('a macro command runs its parts in order; commands are known while the facade is built', () => {
  ran.length = 0;
  const part = (name: string) =>
    class extends SimpleCommand {
      execute = () => void ran.push(name);
    };
  class Startup extends MacroCommand {
    protected readonly parts = [part('data'), part('screens')];
  }
  class Core extends Facade {
    /**
     * Runs inside the constructor of Facade, whose maps exist by then; fields declared in Core
     * would not be set yet.
     */
    protected override initializeController(): void {
      this.registerCommand('startup', Startup);
    }
  }
  const core = new Core();
  core.sendNotification('startup');
  // With its last observer gone, 'startup' has no list any more, and the second sending returns at
  // once.
  core.removeCommand('startup');
  core.sendNotification('startup');
  expect(ran).toEqual(['data', 'screens']);
});
