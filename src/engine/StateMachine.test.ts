import { expect, test } from 'vitest';
import { StateMachine } from './StateMachine.ts';

test('each transition is told after it happened; what the state does not know is ignored', () => {
  const told: string[] = [];
  const battle: StateMachine<'ready' | 'playing'> = new StateMachine(
    { ready: { start: 'playing' }, playing: { start: 'playing', stop: 'ready' } },
    'ready',
    (state, from, action) => told.push(`${from} ${action} ${state} ${battle.state}`),
  );
  expect(['stop', 'start', 'start'].map(action => battle.act(action))).toEqual([false, true, true]);
  expect(told).toEqual(['ready start playing playing', 'playing start playing playing']);
});
